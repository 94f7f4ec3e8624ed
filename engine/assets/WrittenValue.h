#pragma once
#include <cstdint>
#include <string>
#include <type_traits>
#include <vector>

// A value as it is written in a scene or asset file.
struct WrittenValue {
    enum class Kind { None, Bool, Whole, Number, Text, List, Record };

    WrittenValue() = default;
    template <class Number>
    requires std::is_arithmetic_v<Number> WrittenValue(Number value)
        : kind(std::is_same_v<Number, bool>       ? Kind::Bool
               : std::is_floating_point_v<Number> ? Kind::Number
                                                  : Kind::Whole),
          whole(kind == Kind::Number ? 0 : static_cast<std::int64_t>(value)),
          number(static_cast<double>(value)) {}
    WrittenValue(std::string text) : kind(Kind::Text), text(std::move(text)) {}
    WrittenValue(const char* text) : WrittenValue(std::string(text)) {}
    static WrittenValue List(std::vector<WrittenValue> parts);
    static WrittenValue Record(std::vector<std::pair<const char*, WrittenValue>> members);

    static WrittenValue Read(const std::string& assetPath);  // throws, with the line, when it is no JSON

    // A list becomes a record of these members; the last ones may be missing.
    void NameParts(std::initializer_list<const char*> names);
    void StandAt(int newLine);  // with all parts that have no line yet

    bool Is(Kind asked) const { return kind == asked; }
    const WrittenValue* Find(std::string_view member) const;
    // These throw when it is something else.
    const std::string& GetText() const;
    const std::vector<WrittenValue>& GetList() const;
    const std::vector<WrittenValue>& GetMembers() const;

    Kind kind = Kind::None;
    int line = 0;
    std::int64_t whole = 0;  // of a whole number, and 1 for true
    double number = 0;       // of any number
    std::string name;        // of a record's member
    std::string text;
    std::vector<WrittenValue> parts;
};
