#pragma once
#include <nlohmann/json.hpp>

#include "engine/types/Description.h"

// Records as JSON objects, with one member for each described field, in their order.
class JsonRecord {
public:
    using Json = nlohmann::ordered_json;

    // These throw when it is no JSON, or something else than the record wants. What is missing keeps its
    // value.
    static Json Parse(std::string_view text);
    static void Read(const Json& json, const Type& type, void* to);
    template <class Record>
    static Record Read(const Json& json) {
        Record record;
        Read(json, TypeOf<Record>(), &record);
        return record;
    }

    static Json Write(const Type& type, const void* from);
    template <class Record>
    static Json Write(const Record& record) {
        return Write(TypeOf<Record>(), &record);
    }
    static std::string ToText(const Json& json);  // on one line, without spaces
};
