/*
 * Turns text into JSON, and JSON into described types and back. Read and Write follow the type and
 * not the JSON: they call themselves for elements and fields, by way of the helpers above them,
 * until a bool, a whole number or a text is left. A value that doesn't fit throws, and each field
 * on the way out puts its name before the message. The messages made here quote no value.
 */
#include "services/web/JsonRecord.h"

#include <stdexcept>

namespace {

using Json = JsonRecord::Json;

constexpr int DeepestNesting = 20;   // more than any record has, less than what exhausts a stack
constexpr int MostMembers = 20'000;  // likewise: each new one is compared with all before it

void Want(bool isThere, const char* what) {
    if (!isThere) throw std::invalid_argument(std::string(what) + " is wanted");
}

// The error tells where it was.
void ReadField(const Json& json, const Field& field, void* to) {
    try {
        JsonRecord::Read(json, *field.type, field.In(to));
    } catch (const std::exception& error) {
        // Nested fields chain up, as in "details: last_played: A text is wanted".
        throw std::invalid_argument(std::string(field.name) + ": " + error.what());
    }
}

template <class T>
T Number(const Json& json) {
    // Numbers without a sign are kept as another type, so each is compared in its own. 4294967295
    // is refused for 32 bits and doesn't wrap to -1; 3.0 doesn't count as whole.
    Want(json.is_number_integer() && (json.is_number_unsigned() ? std::in_range<T>(json.get<std::uint64_t>())
                                                                : std::in_range<T>(json.get<std::int64_t>())),
         "A smaller whole number");
    return json.get<T>();
}

void ReadSequence(const Json& json, const Type& type, void* to) {
    Want(json.is_array(), "A list");
    type.sequence->renew(to, json.size());
    // Elements are known only by their size: at 4 bytes each, the third starts at byte 8. The
    // place is asked for after renew, which is told the new count.
    auto* place = static_cast<std::byte*>(type.sequence->data(to));
    for (const Json& element : json) {
        JsonRecord::Read(element, *type.element, place);
        place += type.element->size;
    }
}

Json WriteSequence(const Type& type, const void* from) {
    void* sequence = const_cast<void*>(from);  // which only tells where its elements are
    Json list = Json::array();
    const auto* place = static_cast<const std::byte*>(type.sequence->data(sequence));
    for (std::size_t i = 0; i < type.sequence->count(from); ++i, place += type.element->size)
        list.push_back(JsonRecord::Write(*type.element, place));
    return list;
}

}  // namespace

Json JsonRecord::Parse(std::string_view text) {
    // Counts the names in the whole text, at whatever depth, repeated ones too. What it throws is
    // no Json::exception, so it passes the catch below with its own message.
    auto checkSize = [members = 0](int depth, Json::parse_event_t event, const Json&) mutable {
        if (depth > DeepestNesting) throw std::invalid_argument("It is nested too deeply");
        if (event == Json::parse_event_t::key && ++members > MostMembers)
            throw std::invalid_argument("It has too many members");
        return true;
    };
    try {
        return Json::parse(text, checkSize);
    } catch (const Json::exception&) {  // which repeats what it read: no log may tell that
        throw std::invalid_argument("It is no JSON");
    }
}

// A throw midway leaves in the target what was read until then; whoever wants all or nothing reads
// into a copy, as FirebaseUser::Read does.
void JsonRecord::Read(const Json& json, const Type& type, void* to) {
    switch (type.kind) {
        case Kind::Bool:
            Want(json.is_boolean(), "True or false");
            *static_cast<bool*>(to) = json.get<bool>();
            break;
        case Kind::Int:
            *static_cast<std::int32_t*>(to) = Number<std::int32_t>(json);
            break;
        case Kind::Text:
            // Null stands for an empty text, while the other kinds refuse it.
            Want(json.is_null() || json.is_string(), "A text");
            *static_cast<Text*>(to) = json.is_null() ? std::string() : json.get<std::string>();
            break;
        case Kind::Array:
        case Kind::List:
            ReadSequence(json, type, to);
            break;
        case Kind::Record:
            Want(json.is_object(), "A record");
            // Members that the type doesn't know are passed over, and fields without a member keep
            // the value they had.
            for (const Field& field : type.Details().fields)
                if (auto found = json.find(field.name); found != json.end()) ReadField(*found, field, to);
            break;
        default:
            throw std::logic_error("JSON has no form for " + std::string(type.name.full));
    }
}

Json JsonRecord::Write(const Type& type, const void* from) {
    switch (type.kind) {
        case Kind::Bool:
            return *static_cast<const bool*>(from);
        case Kind::Int:
            return *static_cast<const std::int32_t*>(from);
        case Kind::Text:
            return std::string(*static_cast<const Text*>(from));
        case Kind::Array:
        case Kind::List:
            return WriteSequence(type, from);
        case Kind::Record: {
            Json json = Json::object();
            for (const Field& field : type.Details().fields)
                json[std::string(field.name)] = Write(*field.type, field.In(from));
            return json;
        }
        default:
            throw std::logic_error("JSON has no form for " + std::string(type.name.full));
    }
}

std::string JsonRecord::ToText(const Json& json) {
    // Bytes that are no UTF-8 become the replacement character, where the default would throw.
    return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}
