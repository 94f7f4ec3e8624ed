/*
 * Answers yes or no to conditions written as text, such as "source name is apple": whose object,
 * which property, a comparer, a value and, for some properties, an extra word. A block holds when
 * one of its modules does, a module when all its conditions do. The property is asked of the
 * object or of a component, and the answer goes to the Compare overload for its type. Further
 * properties come from a shared table, which Add must have filled before they are checked. A
 * condition that can't be read counts as false.
 */
#include "framework/wiring/RawConditions.h"

#include <charconv>
#include <map>
#include <sstream>

#include "engine/Log.h"
#include "engine/objects/Transform.h"
#include "engine/types/Types.h"
#include "framework/utility/MathExtensions.h"
#include "framework/utility/Names.h"

namespace {

using Rule = RawConditions::Rule;
using Answer = RawConditions::Answer;

// There is at least one part, even for an empty text, and neighbouring separators leave an empty
// part between them: "a,,b" gives "a", "" and "b".
std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts(1);
    for (char c : text) {
        if (c == separator) {
            parts.emplace_back();
        } else {
            parts.back() += c;
        }
    }
    return parts;
}

// With a decimal point, whatever the language of the device.
template <class Number>
std::optional<Number> Read(std::string_view text) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be the number: "12px", an empty text, or "1.5" read as an int give
    // nothing, as does a number too large for the type.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

// The exception ends in RawConditions::Check, which logs it and answers false.
template <class Number>
Number ReadValue(const Rule& rule) {
    if (const auto number = Read<Number>(rule.value)) return *number;
    throw std::invalid_argument("\"" + rule.value + "\" is no number");
}

std::string ToText(Color color) {
    std::ostringstream text;
    text << color.r << ',' << color.g << ',' << color.b << ',' << color.a;
    return text.str();
}

// Serves the comparer "print", which shows the examined value in the log. The condition itself
// then comes out false.
void Print(const std::string& examined, const std::string& value = "") {
    Log::Info("CompareString: " + examined + " print" + (value.empty() ? "" : " " + value));
}

// One for each kind of answer

struct Compare {
    // Refers to the rule without copying it, so the rule must outlive the comparison.
    const Rule& rule;
    const std::string& comparer = rule.comparer;

    // Without an answer a condition fails, whatever the comparer, so also with "is_not".
    bool operator()(std::monostate) const { return false; }
    // A Verdict has been judged already, and the comparer isn't applied to it again.
    bool operator()(RawConditions::Verdict answer) const { return answer.holds; }
    bool operator()(bool answer) const { return RawConditions::Judge(answer, comparer).holds; }
    bool operator()(int answer) const {
        // The value is read first, so it must be a number even for "print".
        const int value = ReadValue<int>(rule);
        if (comparer == "print") Print(std::to_string(answer), rule.value);
        return comparer == "==" ? answer == value
                                : Order(answer, value) || (comparer == "!=" && answer != value);
    }
    bool operator()(float answer) const {
        const float value = ReadValue<float>(rule);
        if (comparer == "print") Print(std::to_string(answer), rule.value);
        return Reals(answer, value);
    }
    // The rule is in small letters: a text with capitals may contain it, but is never the same.
    bool operator()(const std::string& answer) const {
        const std::string& value = rule.value;
        if (comparer == "print") Print(answer, value);
        if (comparer == "is") return answer == value;
        if (comparer == "is_not") return answer != value;
        if (comparer == "has" || comparer == "contains") return ContainsIgnoringCase(answer, value);
        return comparer == "has_not" && !ContainsIgnoringCase(answer, value);
    }
    bool operator()(const std::vector<std::string>& answers) const {
        // One fitting text is enough, also for the negative comparers: of "a" and "b", "is_not a"
        // holds because of "b". An empty list fails.
        return std::ranges::any_of(answers, *this);
    }
    // Channel by channel: colours differ when all channels do.
    bool operator()(Color answer) const {
        // Channels that are missing or unreadable count as 0, and those after the fourth are
        // ignored: "1,0.5" becomes 1, 0.5, 0, 0.
        float value[4]{};
        const std::vector<std::string> channels = Split(rule.value, ',');
        for (std::size_t i = 0; i < std::min<std::size_t>(channels.size(), 4); ++i)
            value[i] = Read<float>(channels[i]).value_or(0);
        if (comparer == "print") Print(ToText(answer), ToText({value[0], value[1], value[2], value[3]}));
        const float own[]{answer.r, answer.g, answer.b, answer.a};
        for (int i = 0; i < 4; ++i)
            if (!Reals(MathfExtensions::Simplify(own[i], 2), value[i])) return false;
        return true;
    }

private:
    template <class Number>
    bool Order(Number answer, Number value) const {
        return (comparer == "<" && answer < value) || (comparer == ">" && answer > value);
    }
    bool Reals(float answer, float value) const {
        // Equality allows for rounding, whereas Order compares exactly.
        const bool isEqual = MathfExtensions::Approximately(answer, value);
        return comparer == "==" ? isEqual : Order(answer, value) || (comparer == "!=" && !isEqual);
    }
};

// Members of components, by their names. Only what a class says of itself can be reached.

const Type* FindExtension(std::string_view name) {
    // Case is disregarded for the type's name, unlike for the member's in FindMember.
    for (const Type* type : Types::All())
        if (type->name.module == "Extensions" && Lowered(type->name.full) == Lowered(name)) return type;
    return nullptr;
}

const Field* FindMember(const Type& owner, std::string_view name) {
    // Goes from the class itself up through its bases, so a field of the derived class hides one
    // of the same name in a base.
    for (const Type* type = &owner; type; type = type->Base())
        for (const Field& field : type->Details().fields)
            if (field.name == name) return &field;
    return nullptr;
}

Answer AskMember(GameObject& object, const std::string& property, const Rule& rule) {
    if (rule.extra.empty()) return {};
    // The extra word is a type and its member joined by a plus sign, like "Type+member".
    const std::vector<std::string> names = Split(rule.extra, '+');
    const Type* type = FindExtension(names[0]);
    if (!type || names.size() < 2) throw std::invalid_argument("nobody knows " + rule.extra);
    const std::string name(type->name.Simple());
    // These failures are logged as errors and give an empty answer, which Compare takes as false.
    // The exceptions here end as warnings in Check.
    const auto fail = [](const std::string& text) {
        Log::Error(text);
        return Answer();
    };
    if (!type->Is(TypeOf<Component>())) return fail(name + " is not a subclass of Component!");
    Component* component = object.GetComponent(*type);
    if (!component) return fail("Instance of " + name + " not found!");
    // Asks the component for its own type, as it may be derived from the one named and have more
    // fields.
    const Field* field = FindMember(component->GetType(), names[1]);
    if (!field) return fail(names[1] + " is not a Field nor a Property on " + names[0]);
    Log::Info(names[1] + " : ");

    // A bare address: the casts below are right only because the kind is tested before each of
    // them.
    const void* value = field->In(component);
    const Kind kind = field->type->kind;
    if (property == "_string" && kind == Kind::Text) return *static_cast<const Text*>(value);
    if (property == "_bool" && kind == Kind::Bool)
        return RawConditions::Verdict{*static_cast<const bool*>(value)};
    if ((property == "_int" && kind == Kind::Int) || (property == "_enum" && kind == Kind::Enumeration))
        return static_cast<int>(*static_cast<const std::int32_t*>(value));
    if (property == "_float" && kind == Kind::Float) return *static_cast<const float*>(value);
    if (property == "_array_length" && kind == Kind::Array)
        return static_cast<int>(field->type->sequence->count(value));
    throw std::invalid_argument(rule.extra + " is of another kind");
}

// Check sends these words to AskMember, so a new one needs an entry here and a case there.
constexpr std::string_view MemberWords[] = {"_string", "_bool", "_int", "_enum", "_float", "_array_length"};

}  // namespace

void RawConditions::Block::Describe(Description<Block>& type) { type.Saved("modules", &Block::modules); }
void RawConditions::Module::Describe(Description<Module>& type) {
    type.Saved("conditions", &Module::conditions);
}

// The search ends at the first module that holds, and result comes from that one. If none holds,
// it comes from the last module, and without modules the block holds with a null result.
bool RawConditions::Block::Check(GameObject* source, GameObject* target, Transform*& result) const {
    result = nullptr;
    return modules.empty() || std::ranges::any_of(modules, [&](const Module& module) {
               return module.Check(source, target, result);
           });
}

bool RawConditions::Block::Check(GameObject* source, GameObject* target) const {
    Transform* result = nullptr;
    return Check(source, target, result);
}

void RawConditions::Module::AddConditions(const Array<Text>& more) {
    conditions.insert(conditions.end(), more.begin(), more.end());
}

// Conditions are checked in order up to the first that fails. Each one overwrites result, so their
// order decides which transform the caller gets.
bool RawConditions::Module::Check(GameObject* source, GameObject* target, Transform*& result) const {
    result = nullptr;
    return std::ranges::all_of(conditions, [&](const std::string& condition) {
        return RawConditions::Check(source, target, condition, result);
    });
}

RawConditions::Verdict RawConditions::Judge(bool answer, const std::string& comparer) {
    if (comparer == "print") Print(answer ? "True" : "False");
    // Comparers other than "is" and "is_not" give false for a yes or no, "==" too.
    return {comparer == "is" ? answer : comparer == "is_not" && !answer};
}

// The table is made on first use, so Add can be called while other static objects are still being
// set up.
static auto& Words() {
    static std::map<std::string, RawConditions::Word, std::less<>> words;
    return words;
}

// The name must be in small letters, since Check lowers the property before it looks here. A
// second word of the same name replaces the first.
void RawConditions::Add(std::string_view name, Word word) {
    Words().insert_or_assign(std::string(name), word);
}

bool RawConditions::Check(GameObject* source, GameObject* target, const std::string& condition,
                          Transform*& result) {
    result = nullptr;
    // An empty condition holds even without an object, and leaves result null.
    if (condition.empty()) return true;
    std::vector<std::string> words = Split(condition, ' ');
    // Missing words become empty ones, so the first five can be read without further checks.
    words.resize(std::max<std::size_t>(words.size(), 5));
    // The fifth word keeps its capitals, because FindMember compares the member's name exactly.
    for (int i = 0; i < 4; ++i) words[i] = Lowered(words[i]);
    // Any first word but "source" means the target.
    GameObject* object = words[0] == "source" ? source : target;
    if (!object) return false;
    // Set before anything is compared, so result may point to the object although the condition
    // fails.
    result = &object->GetTransform();

    try {
        // The value is required even where it plays no part, as when a component is merely looked
        // for.
        if (words[3].empty()) throw std::invalid_argument("a word is missing");
        const std::string& property = words[1];
        const Rule rule{words[2], words[3], words[4]};
        if (std::ranges::count(MemberWords, property)) {
            const Answer answer = AskMember(*object, property, rule);
            return std::visit(Compare{rule}, answer);
        }
        if (property == "name") return Compare{rule}(object->GetName());
        if (property == "gameobject_active") return Compare{rule}(object->IsActive());
        const auto word = Words().find(property);
        if (word == Words().end()) return false;
        Component* found = word->second.find(*object, word->second.where);
        if (found) result = &found->GetTransform();
        // A word without a question asks whether the component is there: "is" holds when it was
        // found, "is_not" when it wasn't.
        if (!word->second.ask) return Compare{rule}(found != nullptr);
        // Where there is a question but no component, the condition fails, with a negative
        // comparer too.
        if (!found) return false;
        const Answer answer = word->second.ask(*found, rule);
        return std::visit(Compare{rule}, answer);
    } catch (const std::exception& error) {
        // The error stops here, so a badly written condition doesn't end the caller's work.
        Log::Warning("\"" + condition + "\" can't be checked: " + error.what(), object);
        return false;
    }
}

// One below 0 becomes one that no list has.
std::size_t RawConditions::Rule::GetIndex() const {
    // An extra word that is missing or no whole number gives 0, the first.
    return static_cast<std::size_t>(Read<int>(extra).value_or(0));
}
