/*
 * Parses JSON into a tree of WrittenValue. Reader feeds the text to the parser and counts lines
 * into Builder::line. Builder receives the parser's events, gives each value the current line and
 * the pending name, and puts it into the innermost record or list that is still open. The
 * functions at the end build, change and query such trees, and the getters throw when the kind is
 * wrong.
 */
#include "engine/assets/WrittenValue.h"

#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <utility>

#include "engine/assets/Assets.h"

namespace {

using Json = nlohmann::json;

// Walks through the text and counts its lines.
struct Reader {
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    reference operator*() const { return *at; }
    // Adds 1 when it steps past a newline and 0 otherwise.
    Reader& operator++() {
        *line += *at++ == '\n';
        return *this;
    }
    friend bool operator==(const Reader& a, const Reader& b) { return a.at == b.at; }

    const char* at;
    // A pointer, so that all copies of the iterator count into the same place.
    int* line;
};

class Builder : public Json::json_sax_t {
public:
    explicit Builder(const std::string& file) : file(file) {}

    WrittenValue result;
    int line = 1;

    bool null() override { return Add({}); }
    bool boolean(bool value) override { return Add(value); }
    bool number_integer(std::int64_t value) override { return Add(value); }
    // The parser reports integers without a minus sign here, so 5 comes this way and stays Whole.
    // From 2^63 on the value no longer fits and becomes a Number, with the precision of a double.
    bool number_unsigned(std::uint64_t value) override {
        if (std::in_range<std::int64_t>(value)) return Add(value);
        return Add(static_cast<double>(value));
    }
    bool number_float(double value, const std::string&) override { return Add(value); }
    bool string(std::string& value) override { return Add(std::move(value)); }
    bool binary(Json::binary_t&) override { return false; }

    bool start_object(std::size_t) override { return Open(WrittenValue::Record({})); }
    bool start_array(std::size_t) override { return Open(WrittenValue::List({})); }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }
    // The key comes before its value, so it waits in name until Begun takes it. The member before
    // it is already placed by then, so Find sees it.
    bool key(std::string& key) override {
        if (open.back().Find(key)) Fail("\"" + key + "\" stands twice in one record");
        name = std::move(key);
        return true;
    }

    bool parse_error(std::size_t, const std::string&, const Json::exception& error) override {
        std::string what = error.what();
        Fail(what.substr(what.find(": ") + 2));  // after its own idea of the place
    }

private:
    [[noreturn]] void Fail(const std::string& why) const {
        throw std::runtime_error(file + ":" + std::to_string(line) + ": " + why);
    }

    // Taking the name leaves it empty, so the items of a list have none. Records and lists take
    // theirs when they open, before their first member could.
    WrittenValue Begun(WrittenValue value) {
        value.line = line;
        value.name = std::exchange(name, {});
        return value;
    }
    bool Add(WrittenValue value) { return Place(Begun(std::move(value))); }
    bool Open(WrittenValue value) {
        open.push_back(Begun(std::move(value)));
        return true;
    }
    bool Close() {
        // Moved out and popped before Place, which must find the parent at the back.
        WrittenValue value = std::move(open.back());
        open.pop_back();
        return Place(std::move(value));
    }
    // In [[1, 2], 3] the inner list goes into the outer one when it closes. The outer one finds
    // nothing open and becomes the result.
    bool Place(WrittenValue value) {
        (open.empty() ? result : open.back().parts.emplace_back()) = std::move(value);
        return true;
    }

    // A reference, so the string must outlive the Builder, as the argument of Read does.
    const std::string& file;
    std::vector<WrittenValue> open;  // the records and lists that are not complete
    std::string name;                // of the member that comes next
};

}  // namespace

WrittenValue WrittenValue::List(std::vector<WrittenValue> parts) {
    WrittenValue list;
    list.kind = Kind::List;
    list.parts = std::move(parts);
    return list;
}

WrittenValue WrittenValue::Record(std::vector<std::pair<const char*, WrittenValue>> members) {
    WrittenValue record;
    record.kind = Kind::Record;
    for (auto& [name, value] : members) record.parts.emplace_back(std::move(value)).name = name;
    return record;
}

WrittenValue WrittenValue::Read(const std::string& assetPath) {
    std::ifstream stream(Assets::GetFile(assetPath), std::ios::binary);
    std::string text(std::istreambuf_iterator<char>(stream), {});
    Builder builder(assetPath);
    Reader begin{text.data(), &builder.line}, end{text.data() + text.size(), &builder.line};
    constexpr bool toTheEnd = true, withComments = true;
    // The returned bool needs no look, as a parse error leaves as an exception from Builder.
    Json::sax_parse(begin, end, &builder, Json::input_format_t::json, toTheEnd, withComments);
    return std::move(builder.result);
}

// Lets a list stand for a record: [1, 2] with the names x, y and z becomes x = 1 and y = 2, and z
// is not there. Other kinds stay as they are.
void WrittenValue::NameParts(std::initializer_list<const char*> names) {
    if (kind != Kind::List) return;
    if (parts.size() > names.size()) throw std::invalid_argument("The list is too long");
    kind = Kind::Record;
    // Stops at the shorter range, which is parts after the check above.
    std::ranges::transform(parts, names, parts.begin(), [](WrittenValue& part, const char* name) {
        part.name = name;
        return std::move(part);
    });
}

void WrittenValue::StandAt(int newLine) {
    if (line == 0) line = newLine;
    for (WrittenValue& part : parts) part.StandAt(line);
}

// Gives null instead of throwing, also for a value that has no parts. The pointer leads into parts
// and holds until they change.
const WrittenValue* WrittenValue::Find(std::string_view member) const {
    auto found = std::ranges::find(parts, member, &WrittenValue::name);
    return found == parts.end() ? nullptr : &*found;
}

const std::string& WrittenValue::GetText() const {
    if (kind != Kind::Text) throw std::invalid_argument("A text is wanted here");
    return text;
}

const std::vector<WrittenValue>& WrittenValue::GetList() const {
    if (kind != Kind::List) throw std::invalid_argument("A list is wanted here");
    return parts;
}

const std::vector<WrittenValue>& WrittenValue::GetMembers() const {
    if (kind != Kind::Record) throw std::invalid_argument("A record is wanted here");
    return parts;
}
