/*
 * Writes values from a file into the fields of an object, led by the type descriptions. ReadFields
 * and ReadField start with an owner, ReadRecord and ReadSequence take nested values apart, and
 * ReadValue chooses by kind, down to the Set overloads that check and convert. While it goes down,
 * the outermost owner stays in object, for finding references and for messages, and path holds the
 * names passed on the way, which Report puts together.
 */
#include "engine/assets/FieldReader.h"

#include <stdexcept>
#include <utility>

#include "engine/Log.h"

namespace {

using Written = WrittenValue;

[[noreturn]] void Want(const std::string& what) { throw std::invalid_argument(what + " is wanted here"); }

bool IsNumber(const Written& written) {
    return written.Is(Written::Kind::Whole) || written.Is(Written::Kind::Number);
}

// SetPlain needs a Set for each plain kind, and this one takes those without a better match. It
// compiles for them but throws when a file tries to set one.
template <class T>
void Set(const Written&, T&) {
    throw std::invalid_argument("A field of this type can't be set in a file");
}

void Set(const Written& written, bool& to) {
    if (!written.Is(Written::Kind::Bool)) Want("true or false");
    to = written.whole;
}

// Leaving out char16_t sends it to the throwing Set above, and bool has its own overload, which
// wins over this template.
template <std::integral T>
requires(!std::same_as<T, char16_t>) void Set(const Written& written, T& to) {
    // in_range compares by value whatever the signs, so an unsigned byte refuses both 300 and -1
    // instead of wrapping them.
    if (!written.Is(Written::Kind::Whole) || !std::in_range<T>(written.whole))
        Want("A whole number from " + std::to_string(std::numeric_limits<T>::min()) + " to " +
             std::to_string(std::numeric_limits<T>::max()));
    to = static_cast<T>(written.whole);
}

template <std::floating_point T>
void Set(const Written& written, T& to) {
    // Whole numbers are welcome too, so 2 needn't be written as 2.0.
    if (!IsNumber(written)) Want("A number");
    to = static_cast<T>(written.number);
}

// Treats the target as a plain row of Parts, so it fits only types that consist of nothing else. A
// Vector3 with least 2 takes [1, 2] and keeps its z, or [1, 2, 3].
template <class Part, class T>
void SetParts(const Written& written, T& to, std::size_t least = sizeof(T) / sizeof(Part)) {
    constexpr std::size_t most = sizeof(T) / sizeof(Part);
    std::size_t count = written.parts.size();
    if (!written.Is(Written::Kind::List) || count < least || count > most)
        Want("A list of " + (least < most ? std::to_string(least) + " to " : "") + std::to_string(most) +
             " numbers");
    for (std::size_t i = 0; i < count; ++i) Set(written.parts[i], reinterpret_cast<Part*>(&to)[i]);
}

// What is not written keeps its value: flat worlds seldom speak of z.
template <class Vector>
void SetVector(const Written& written, Vector& to) {
    // A single number stands for both x and y: 2 gives (2, 2), and a z stays as it was.
    if (!IsNumber(written)) return SetParts<float>(written, to, 2);
    Set(written, to.x);
    to.y = to.x;
}
void Set(const Written& written, Vector2& to) { SetVector(written, to); }
void Set(const Written& written, Vector3& to) { SetVector(written, to); }
void Set(const Written& written, Vector4& to) { SetParts<float>(written, to); }
void Set(const Written& written, Rect& to) { SetParts<float>(written, to); }
void Set(const Written& written, Vector2Int& to) { SetParts<int>(written, to); }
void Set(const Written& written, Vector3Int& to) { SetParts<int>(written, to); }
void Set(const Written& written, RectInt& to) { SetParts<int>(written, to); }

void Set(const Written& written, Quaternion& to) {
    Vector3 degrees;
    if (IsNumber(written)) {
        // A single number is an angle about z, the turn that flat worlds need; a list must give
        // all three angles.
        Set(written, degrees.z);
    } else {
        SetParts<float>(written, degrees);
    }
    to = Quaternion::Euler(degrees);
}

void Set(const Written& written, Color32& to) {
    std::optional<Color32> color = Color32::FromHex(written.text);
    if (!color) Want("A colour like \"#FF8000\", or \"#FF800080\" when half transparent,");
    to = *color;
}

void Set(const Written& written, Color& to) {
    Color32 color;
    // Goes by way of Color32, so both colour types are written in the same hex form.
    Set(written, color);
    to = color;
}

// The pointer must lead to a value of exactly this kind, as each case casts it to the kind's C++
// type unchecked.
void SetPlain(const Written& written, Kind kind, void* to) {
    switch (kind) {
#define KIND(name, type, word) \
    case Kind::name:           \
        return Set(written, *static_cast<type*>(to));
        FOR_EACH_PLAIN_KIND(KIND)
#undef KIND
        default:
            return;
    }
}

const Field& FindField(const Type& type, std::string_view name) {
    // Begins with the type itself, so its own field comes before one of the same name in a base.
    for (const Type* owner = &type; owner; owner = owner->Base())
        for (const Field& field : owner->Details().fields)
            if (field.name == name) return field;
    throw std::invalid_argument(std::string(type.name.Simple()) + " has no such field");
}

}  // namespace

void FieldReader::ReadFields(const WrittenValue& record, Object& owner) {
    object = &owner;
    Try(record, owner, [&] { ReadRecord(record, owner.GetType(), &owner); });
}

void FieldReader::ReadField(const WrittenValue& written, std::string_view field, Object& owner) {
    object = &owner;
    // Only here does "name" lead to SetName; within a nested record, such as an animator state, it
    // is a field like the others.
    if (field != "name") return ReadMember(written, field, owner.GetType(), &owner);
    Try(written, owner, [&] { owner.SetName(written.GetText()); });
}

void FieldReader::ReadMember(const WrittenValue& written, std::string_view field, const Type& ownerType,
                             void* owner) {
    path.push_back(written.name);
    Try(written, *object, [&] {
        const Field& found = FindField(ownerType, field);
        ReadValue(written, *found.type, found.In(owner));
    });
    // Taken off only after Try, so that a report made within it still has the whole path.
    path.pop_back();
}

void FieldReader::ReadValue(const WrittenValue& written, const Type& type, void* to) {
    bool isNone = written.Is(WrittenValue::Kind::None);
    if (IsPlain(type.kind)) {
        SetPlain(written, type.kind, to);
    } else if (type.kind == Kind::Text) {
        *static_cast<Text*>(to) = isNone ? Text(None) : Text(written.GetText());
    } else if (type.kind == Kind::Enumeration) {
        *static_cast<std::int32_t*>(to) = Enumerator::Parse(type, written.GetText()).number;
    } else if (type.kind == Kind::Reference) {
        *static_cast<AnyRef*>(to) =
            AnyRef(isNone ? nullptr : findObject(written.GetText(), *type.element, *object));
    } else if (type.sequence && isNone) {
        // Must come before ReadSequence, which would ask a none for its list.
        type.sequence->setNone(to);
    } else if (type.sequence) {
        ReadSequence(written, type, to);
    } else if (type.fromShort) {
        // Works on a copy because fromShort rewrites the value: [0.5, "Bark"] becomes a record
        // with time and call.
        WrittenValue full = written;
        type.fromShort(full);
        // The record takes the line of the short form, as messages name the line of the value they
        // are about.
        full.StandAt(written.line);
        ReadRecord(full, type, to);
    } else {
        ReadRecord(written, type, to);
    }
}

void FieldReader::ReadRecord(const WrittenValue& written, const Type& type, void* to) {
    for (const WrittenValue& member : written.GetMembers()) ReadMember(member, member.name, type, to);
}

void FieldReader::ReadSequence(const WrittenValue& written, const Type& type, void* to) {
    const Type& element = *type.element;
    if (type.kind == Kind::Optional) {
        // An optional is a sequence of at most one element. One that is there already is not
        // renewed, so a record that names only some fields leaves its others alone.
        if (type.sequence->isNone(to)) type.sequence->renew(to, 1);
        return ReadValue(written, element, type.sequence->data(to));
    }
    type.sequence->renew(to, written.GetList().size());
    // Asked for only after renew, which may put the elements elsewhere.
    auto* place = static_cast<std::byte*>(type.sequence->data(to));
    for (const WrittenValue& part : written.parts) {
        Try(part, *object, [&] { ReadValue(part, element, place); });
        // Steps in bytes, as the element type is known only at run time: with elements of 4 bytes,
        // the third begins at byte 8.
        place += element.size;
    }
}

void FieldReader::Report(const WrittenValue& written, const Object& about, const std::string& what) const {
    std::string text = file + ":" + std::to_string(written.line) + ": ";
    for (const std::string_view& name : path) text.append(name).append(&name == &path.back() ? ": " : ".");
    Log::Error(text + what, &about);
}
