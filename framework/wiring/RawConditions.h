#pragma once
#include <variant>

#include "engine/objects/Component.h"

// Rules that designers write, like "target socket_tag has oven": who is asked, what, how the answer is
// compared, and with what. A fifth word says which value of a data holder, or which member of a component.
class RawConditions {
public:
    // All of its rules hold.
    struct Module {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.RawConditions+Module"};
        static void Describe(Description<Module>& type);
        bool Check(GameObject* source, GameObject* target, Transform*& result) const;
        void AddConditions(const Array<Text>& more);

        Array<Text> conditions = None;
    };

    // One of its modules holds. The result is what the last rule looked at: callers may make it their target.
    struct Block {
        static constexpr TypeName Stored{"Extensions", "Framework.Extensions.RawConditions+Block"};
        static void Describe(Description<Block>& type);
        bool Check(GameObject* source, GameObject* target, Transform*& result) const;
        bool Check(GameObject* source, GameObject* target) const;

        Array<Module> modules = None;
    };

    // What can't be understood is false, with a warning. An empty rule holds.
    static bool Check(GameObject* source, GameObject* target, const std::string& condition,
                      Transform*& result);

    struct Rule {
        std::string comparer, value, extra;
        std::size_t GetIndex() const;  // the extra word; 0 when it is no number
    };
    // An answer that is compared already.
    struct Verdict {
        bool holds;
    };
    // What a word finds out; its kind decides how it is compared. Of several texts one must do. None is
    // false.
    using Answer =
        std::variant<std::monostate, Verdict, bool, int, float, std::string, std::vector<std::string>, Color>;
    static Verdict Judge(bool answer, const std::string& comparer);
    enum class Where { OnObject, OrBelow, OrAbove };

    // Words are made known where the types are that they ask about, once, at start.
    template <class T>
    static void AddPresence(std::string_view word, Where where = Where::OnObject) {
        Add(word, {&Find<T>, where, nullptr});
    }
    template <class T, Answer (*Ask)(T&, const Rule&)>
    static void AddQuestion(std::string_view word, Where where = Where::OnObject) {
        Add(word,
            {&Find<T>, where, [](Component& found, const Rule& rule) { return Ask(*As<T>(&found), rule); }});
    }

    struct Word {
        Component* (*find)(GameObject& object, Where where);
        Where where;
        Answer (*ask)(Component& found, const Rule& rule);  // none: whether there is one
    };

private:
    template <class T>
    static Component* Find(GameObject& object, Where where) {
        if (T* own = object.GetComponent<T>()) return own;
        if (where == Where::OrBelow) return object.GetComponentInChildren<T>();
        return where == Where::OrAbove ? object.GetComponentInParent<T>() : nullptr;
    }
    static void Add(std::string_view name, Word word);
};

void RegisterRuleWords();  // about the engine, sockets and data
