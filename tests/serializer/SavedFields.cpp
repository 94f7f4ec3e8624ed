/*
 * Compares the fields that types write into a save with those listed in a text table. Table reads
 * the expected lines by heading. Tell saves a new object, reads the field ids back in their
 * written order and stores a line for each in told, then goes on to the structs, classes and
 * enumerations inside. The test at the end compares told with the table in both directions and
 * prints what differs.
 */
#include <fstream>
#include <iomanip>
#include <set>
#include <sstream>

#include "engine/math/AnimationCurve.h"
#include "tests/serializer/engine/Saves.h"

namespace {

using Lines = std::vector<std::string>;

// "Socket+ReceiveData" for "Framework.Core.Sockets.Socket+ReceiveData"
std::string WithoutNamespace(std::string_view name) {
    // Looking for the dot only before the plus keeps a nested name together. Without a dot rfind
    // gives npos, and adding 1 wraps to 0, so the name stays whole.
    return std::string(name.substr(name.substr(0, name.find('+')).rfind('.') + 1));
}

// saved-fields.txt, with a line for each field.
class Table {
public:
    // A line that starts with a space belongs to the last heading read, so a heading has to come
    // first. Its two leading spaces are cut off. If the file can't be opened, the table stays
    // empty.
    Table() {
        std::ifstream file("tests/serializer/saved-fields.txt");
        for (std::string line; std::getline(file, line);) {
            if (line.empty() || line[0] == '#') continue;
            if (line[0] == ' ') {
                written[headings.back()].push_back(line.substr(2));
                continue;
            }
            headings.push_back(line);
            // The key is the short name, which is what a "+ " line gives. A later heading with the
            // same short name would replace this one.
            headingOf[NameIn(line)] = line;
        }
    }

    // Drops the module after the comma and the word before the name: "base A.B.C, Core" gives "C".
    static std::string NameIn(std::string_view heading) {
        heading = heading.substr(0, heading.find(','));
        return WithoutNamespace(heading.substr(heading.rfind(' ') + 1));
    }

    // Gives one entry for each field, in the table's order, which the comparison depends on. A
    // heading without lines gives an empty list.
    Lines Below(const std::string& heading) const {
        Lines fields;
        if (auto lines = written.find(heading); lines != written.end())
            for (const std::string& line : lines->second) {
                // The fields of the named heading are put in right here, so that they keep their
                // place in the order. A name without a heading makes at() throw.
                if (line.starts_with("+ ")) {
                    std::ranges::copy(Below(headingOf.at(line.substr(2))), std::back_inserter(fields));
                    continue;
                }
                // "Int32: a b" becomes "Int32: a" and "Int32: b". Without a colon the prefix is
                // empty, so each word stands for itself, as with the members of an enumeration.
                std::size_t colon = line.find(": "), names = colon == line.npos ? 0 : colon + 2;
                std::istringstream rest(line.substr(names));
                for (std::string name; rest >> name;) fields.push_back(line.substr(0, names) + name);
            }
        return fields;
    }

    // Kept beside the map because a map would lose the order of the file.
    Lines headings;

private:
    std::map<std::string, Lines> written;
    std::map<std::string, std::string> headingOf;
};

// Builds the type's part of a line in the table's wording. Optional types count as what they hold,
// and a list of structs is told from an array of them: "list struct X[]" against "struct X[]".
std::string KindOf(const Type& type) {
    switch (type.kind) {
        case Kind::Reference:
            return "to " + std::string(type.element->name.Simple());
        case Kind::Enumeration:
            return type.name.module == "Engine" ? "Int32" : "enum " + WithoutNamespace(type.name.full);
        case Kind::Record:
            return "class " + WithoutNamespace(type.name.full);
        case Kind::Struct:
            return "struct " + WithoutNamespace(type.name.full);
        case Kind::Optional:
            return KindOf(*type.element);
        case Kind::Array:
            return KindOf(*type.element) + "[]";
        case Kind::List:
            return (type.element->kind == Kind::Struct ? "list " : "") + KindOf(*type.element) + "[]";
        default:
            return std::string(type.name.Simple());
    }
}

// What a new record holds: nothing for zero, false and none.
std::string ValueOf(const Type& type, const void* value) {
    // None and empty are different here: a sequence that is none gives no text, an empty one gives
    // "=[]". Text works the same way.
    if (type.kind == Kind::Array || type.kind == Kind::List) return type.sequence->isNone(value) ? "" : "=[]";
    if (type.kind == Kind::Text) return static_cast<const Text*>(value)->IsNone() ? "" : "=\"\"";
    if (type.kind == Kind::Bool) return *static_cast<const bool*>(value) ? "=true" : "";
    std::ostringstream text;
    if (&type == &TypeOf<AnimationCurve>()) {
        const Array<Keyframe>& keys = static_cast<const AnimationCurve*>(value)->keys;
        if (keys.empty()) return "";
        const Keyframe &first = keys.front(), &last = keys.back();
        // A curve that starts flat but ends at another value is eased. With equal ends a zero
        // tangent is just a straight line, so that counts as linear.
        text << (first.outTangent == 0 && first.value != last.value ? "=eased(" : "=linear(") << first.time
             << ',' << first.value << ',' << last.time << ',' << last.value << ')';
        return text.str();
    }
    if (!IsPlain(type.kind) && type.kind != Kind::Enumeration) return "";
    // Reads the value as parts of four bytes, whole or floating. Three floats 1, 0 and 2 give
    // "=(1,0,2)", a single 5 gives "=5", and parts that are all zero give nothing.
    bool isWhole = type.kind == Kind::Int || type.kind == Kind::Enumeration, isSet = false;
    for (std::size_t i = 0; i < type.size / 4; ++i) {
        auto part = isWhole ? static_cast<float>(static_cast<const int*>(value)[i])
                            : static_cast<const float*>(value)[i];
        isSet |= part != 0;
        text << (i ? "," : "") << part;
    }
    return !isSet ? "" : type.size > 4 ? "=(" + text.str() + ")" : "=" + text.str();
}

// Its own and those of its bases.
std::vector<const Field*> FieldsOf(const Type& type) {
    // The type's own fields come first, then those of its base, and so on upwards. Fields kept for
    // scenes alone are skipped.
    std::vector<const Field*> fields;
    for (const Type* owner = &type; owner; owner = owner->Base())
        for (const Field& field : owner->Details().fields)
            if (field.keep != Keep::SceneOnly) fields.push_back(&field);
    return fields;
}

// The id normally is the hash of the name followed by the last word of the kind, with Int32 for
// enumerations. Only an id that differs is shown, in eight hex digits: 42 would be "@0000002a".
std::string LineOf(const Field& field) {
    std::string kind = KindOf(*field.type), word = kind.substr(kind.find_last_of(" +") + 1);
    if (kind.starts_with("enum ")) word = "Int32";
    std::ostringstream line;
    line << kind << ": " << field.name;
    if (field.id != GetInt32Hash(std::string(field.name) + word))
        line << '@' << std::hex << std::setfill('0') << std::setw(8) << field.id;
    return line.str();
}

class SavedFields : public Saves {
protected:
    // The heading is entered before anything inside is visited, so a type that contains itself
    // ends here at the second visit.
    void Tell(const std::string& heading, const Type& type, void* value) {
        auto [lines, isNew] = told.try_emplace(heading);
        if (!isNew) return;
        // The save yields only ids, so the lines are looked up by them afterwards.
        std::map<std::int32_t, std::string> lineOf;
        for (const Field* field : FieldsOf(type)) {
            void* place = field->In(value);
            // The default has to be read now, since the next steps overwrite the place with a
            // reference or a remade sequence. Whole objects are listed without defaults.
            lineOf[field->id] =
                LineOf(*field) + (type.kind == Kind::Object ? "" : ValueOf(*field->type, place));
            // References that were never set would be left out.
            if (field->type->kind == Kind::Reference) *static_cast<AnyRef*>(place) = AnyRef(&object);
            if (field->type->sequence) field->type->sequence->renew(place, 0);
        }
        // A save tells the order.
        writer.Clear();
        SerializationTree tree(writer, assets, identifiers);
        SavedForm::Of(type).WriteFields(value, tree);
        SerializationReader reader = writer.GetReader();
        // Lines are added as the ids come out of the save. A field that wasn't written gets no
        // line, and so shows up as a difference.
        reader.ReadFields(reader.Length(), [&](std::int32_t id) { lines->second.push_back(lineOf[id]); });
        // Types inside use the same writer and clear it, so they have to wait until this save has
        // been read.
        for (const Field* field : FieldsOf(type)) {
            void* place = field->In(value);  // nobody may follow a reference to what it doesn't fit
            if (field->type->kind == Kind::Reference) *static_cast<AnyRef*>(place) = AnyRef();
            TellInside(*field->type, place);
        }
    }

    // Works through sequences down to their element, then describes it if it is a type of our own.
    // References aren't followed.
    void TellInside(const Type& type, void* value) {
        if (type.sequence && type.element->kind != Kind::Reference) {
            // A sequence needs one element to give the recursion a place to work on.
            type.sequence->renew(value, 1);
            return TellInside(*type.element, type.sequence->data(value));
        }
        std::string name = WithoutNamespace(type.name.full);
        if (type.name.module == "Engine" || name == "RComponent") return;
        if (type.kind == Kind::Enumeration) {
            Lines members;
            for (const EnumMember& member : type.Details().members)
                members.push_back(std::string(member.name) + "=" + std::to_string(member.value));
            told["enum " + name] = members;
        } else if (type.kind == Kind::Record || type.kind == Kind::Struct) {
            // Brings the value back to its defaults, as Tell takes its lines from the value it
            // finds.
            type.reset(value);
            Tell((type.kind == Kind::Record ? "class " : "struct ") + std::string(type.name.full), type,
                 value);
        }
    }

    std::map<std::string, Lines> told;  // what our types say, by the table's headings
    GameObject& object = GameObject::Make("object");
};

}  // namespace

TEST_F(SavedFields, AreThoseThatPlayersHaveInTheirSaves) {
    object.SetActive(false);
    Table table;
    for (const std::string& heading : table.headings) {
        // Headings with a comma name a type and its module. The others describe structs, classes,
        // enumerations or bases and are reached from within.
        std::size_t comma = heading.find(", ");
        const Type* type = comma == heading.npos ? nullptr : Types::Find(heading.substr(0, comma));
        if (!type || !SerializationMappings::GetObjectSerializer(*type)) continue;
        // The name is put together from the type itself, so a wrong module in the table shows up
        // as a difference.
        std::string found = std::string(type->name.full) + ", " + std::string(type->name.module);
        if (!type->make)
            told[found];
        else
            Tell(found, *type,
                 type->Is(TypeOf<Component>()) ? &object.AddComponent(*type) : Objects::Make(*type));
    }

    std::ostringstream differences;
    // Lists what one side has and the other lacks. If only the order differs, both lists stay
    // empty and the line above them tells it.
    auto list = [&](const char* sign, const Lines& these, const Lines& those) {
        for (const std::string& line : these)
            if (!std::ranges::count(those, line)) differences << sign << line << "\n";
    };
    for (const std::string& heading : table.headings) {
        // Bases serve the "+ " lines and are never told by themselves.
        if (heading.starts_with("base ")) continue;
        if (!told.contains(heading)) {
            differences << heading << " is missing\n";
            continue;
        }
        if (told[heading] == table.Below(heading)) continue;
        differences << heading << " differs, if only in the order\n";
        list("  - ", table.Below(heading), told[heading]);
        list("  + ", told[heading], table.Below(heading));
    }
    // The other direction finds types that are saved but that the table doesn't know.
    for (const auto& [heading, fields] : told)
        if (!std::ranges::count(table.headings, heading)) differences << heading << " is not in the table\n";
    EXPECT_TRUE(differences.view().empty()) << differences.view();
}
