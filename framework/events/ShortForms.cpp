/*
 * Rewrites the short forms of scene data into full records, in place. A written call is split into
 * target and method name, the target's type is found, and the method's parameters on that type
 * tell which array each argument goes to and how it is stored. What can't be resolved throws, and
 * a call is replaced only at the end, so a failed one stays as written.
 */
#include <map>

#include "engine/assets/Assets.h"
#include "engine/assets/Reference.h"
#include "engine/assets/WrittenValue.h"
#include "engine/types/Methods.h"
#include "framework/events/FrameworkEventListener.h"
#include "framework/utility/ObjectPath.h"
#include "framework/utility/SerializableType.h"

// What scene files may write in place of all the fields of these records; docs/scenes.md tells the forms.

namespace {

using Written = WrittenValue;
using Members = std::vector<std::pair<const char*, Written>>;

const Type& TypeNamed(std::string_view name) {
    if (const Type* type = Types::Find(name)) return *type;
    throw std::invalid_argument("There is no type " + std::string(name));
}

const Type& TypeOfTarget(const Reference& reference) {
    if (!reference.component.empty()) return TypeNamed(reference.component);
    // An object of the scene needs no lookup, but an asset has to be fetched to learn its type.
    if (!Assets::IsPath(reference.object)) return TypeOf<GameObject>();
    return Assets::Get(reference.object, TypeOf<Object>()).GetType();
}

// The listener's array for arguments of this type.
const char* ArrayFor(const Type& parameter) {
// Tests in the same order as AddHolder, so calls from scene files and calls made in code use the
// same arrays.
#define HOLDER(Holder, array) \
    if (parameter.Is(*TypeOfValue<decltype(Holder::value)>())) return #array;
    FOR_EACH_HOLDER(HOLDER)
#undef HOLDER
    throw std::invalid_argument("A call can't store a " + std::string(parameter.name.Simple()));
}

// An object's name as that of its component.
std::string MentionAs(const Type& component, const std::string& object) {
    return Reference(object).component.empty() ? object + "#" + std::string(component.name.full) : object;
}

Written MakeHolder(const Written& argument, const Type& parameter, int index) {
    Members fields{{"index", index}};
    if (argument.Is(Written::Kind::None)) throw std::invalid_argument("A call can't pass nothing");
    // These two forms come first, since they replace a value of whatever type and must not be
    // parsed as one. For "event" just the index is stored: Collect counts holders, so the argument
    // still needs one.
    if (const Written* provider = argument.Find("from")) {
        fields.emplace_back("valueProvider", *provider);
    } else if (argument.Find("event")) {
        // the event brings it
    } else if (parameter.kind == Kind::Enumeration) {
        fields.emplace_back("typeID", parameter.name.Id());
        fields.emplace_back("stringValue", Enumerator::Parse(parameter, argument.GetText()).ToText());
    } else if (&parameter == &TypeOf<Type>()) {
        fields.emplace_back("typeID", TypeNamed(argument.GetText()).name.Id());
    } else if (parameter.Is(TypeOf<Component>())) {
        fields.emplace_back("value", MentionAs(parameter, argument.GetText()));
    } else {
        fields.emplace_back("value", argument);
    }
    return Written::Record(std::move(fields));
}

void AddArguments(Members& fields, const Method& method, const std::vector<Written>& arguments) {
    // Keyed by address, not by text, which works because ArrayFor returns the same literal for an
    // array each time.
    std::map<const char*, std::vector<Written>> arrays;
    std::vector<Written> remap;
    for (int i = 0; const Written& argument : arguments) {
        const Type& parameter = *method.parameters[i];
        arrays[ArrayFor(parameter)].push_back(MakeHolder(argument, parameter, i));
        // If the second argument is {"event": 0}, the pair 1, 0 is added: argument 1 gets the
        // event's first value.
        if (const Written* passed = argument.Find("event")) remap.insert(remap.end(), {i, *passed});
        ++i;
    }
    for (auto& [array, holders] : arrays) fields.emplace_back(array, Written::List(std::move(holders)));
    fields.emplace_back("remap", Written::List(std::move(remap)));
}

}  // namespace

// {"call": "Lamp#Light.SetColor", "with": ["#FFCC00"]}
void FrameworkEventListener::FromShort(Written& value) {
    const Written *call = value.Find("call"), *with = value.Find("with"), *of = value.Find("of");
    if (!call) return;  // the fields are written out
    for (const Written& member : value.parts)
        if (member.name != "call" && member.name != "with" && member.name != "of")
            throw std::invalid_argument("A call has no \"" + member.name + "\"");
    const std::string& text = call->GetText();
    // The last dot, since the target may be a path with dots of its own.
    std::size_t dot = text.rfind('.');
    if (dot == text.npos) throw std::invalid_argument("A call is written like \"Lamp#Light.SetColor\"");
    std::string target = text.substr(0, dot), name = text.substr(dot + 1);
    const std::vector<Written> arguments = with ? with->GetList() : std::vector<Written>();
    const Type& type = of ? TypeNamed(of->GetText()) : TypeOfTarget(Reference(target));
    if (of) target = MentionAs(TypeOf<DynamicEventParameter>(), target);

    Members fields{{"useDynamicParameter", of != nullptr}, {"targetObject", target}, {"methodName", name}};
    AddArguments(fields, GetMethod(type, name, arguments.size()), arguments);
    // The pointers call, with and of lead into value, so it can be overwritten only now.
    value = Written::Record(std::move(fields));
}

void ListenersFromShort(Written& event) {
    if (event.Is(Written::Kind::List)) event = Written::Record({{"listeners", event}});
}

// "SpriteRenderer"
void SerializableType::FromShort(Written& value) {
    if (value.Is(Written::Kind::Text))
        value = Written::Record({{"_typeId", TypeNamed(value.text).name.Id()}});
}

// "rooms/Kitchen.json"
void ObjectPath::FromShort(Written& value) {
    if (value.Is(Written::Kind::Text)) value = Written::Record({{"_objectPath", value}});
}
