/*
 * Checks Interogation, a list of predicates that is asked as a whole whether all or any of them
 * answer true or false. Each Judge adds its name to one shared string when it answers, so the
 * tests can compare both the result and exactly who was asked and in what order. The later tests
 * cover priorities, predicates that throw, and a list that is changed or destroyed while it is
 * being asked.
 */
#include "framework/events/Interogation.h"

#include "tests/Game.h"

namespace {

struct Judge : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Judge"};
    static void Describe(Description<Judge>& type) { type.Extends<Component>(); }

    bool Answer(int) {
        asked += GetName();
        return answer;
    }
    bool Fail(int) { throw std::runtime_error("No idea"); }
    // Destroys the judge that holds the list now being asked; owner must be set before.
    bool EndOwner(int) {
        DestroyNow(&owner->GetGameObject());
        return true;
    }
    // Takes itself off the list and adds Answer for the same judge, both while the list is being
    // walked.
    bool Leave(int) {
        *chain -= {this, &Judge::Leave};
        *chain += {this, &Judge::Answer};
        return answer;
    }

    // Static, so it gathers the names of all judges in one order and outlives a test; the fixture
    // clears it.
    static inline std::string asked;
    bool answer = true;
    Interogation<int> questions;
    Interogation<int>* chain = nullptr;
    Ref<Judge> owner;
};

class Interogations : public Game {
protected:
    Interogations() { Judge::asked.clear(); }
    static Judge& Make(std::string name, bool answer = true) {
        Judge& judge = GameObject::Make(std::move(name)).AddComponent<Judge>();
        judge.answer = answer;
        return judge;
    }

    Judge &yes = Make("y"), &no = Make("n", false);
    Interogation<int> chain;
};

}  // namespace

TEST_F(Interogations, AnswerByTheFirstPredicateThatDecides) {
    const struct {
        std::vector<Judge*> judges;
        bool allTrue, allFalse, anyTrue, anyFalse;
        // The string joins the four checks below. For y and n, AllTrue asks both, AllFalse and
        // AnyTrue stop at y, and AnyFalse needs n: yn, y, y, yn.
        std::string asked;
    } cases[] = {
        {{}, true, true, false, false, ""},
        {{&yes}, true, false, true, false, "yyyy"},
        {{&no}, false, true, false, true, "nnnn"},
        {{&yes, &no}, false, false, true, true, "ynyyyn"},
    };
    for (const auto& c : cases) {
        Judge::asked.clear();
        Interogation<int> asked;
        for (Judge* judge : c.judges) asked += {judge, &Judge::Answer};
        EXPECT_EQ(asked.AllTrue(1), c.allTrue);
        EXPECT_EQ(asked.AllFalse(1), c.allFalse);
        EXPECT_EQ(asked.AnyTrue(1), c.anyTrue);
        EXPECT_EQ(asked.AnyFalse(1), c.anyFalse);
        EXPECT_EQ(Judge::asked, c.asked);
    }
}

TEST_F(Interogations, AskInOrderAndEachOnce) {
    Judge& first = Make("f");
    chain += {&yes, &Judge::Answer};
    // Lower numbers are asked first: f at -1, then y, then n at 5. Had the later -2 counted, n
    // would have come first and ended the round.
    chain.AddListener({&no, &Judge::Answer}, 5);
    chain.AddListener({&first, &Judge::Answer}, -1);
    chain.AddListener({&no, &Judge::Answer}, -2);  // there already: it keeps its place
    EXPECT_FALSE(chain.AllTrue(1));
    EXPECT_EQ(Judge::asked, "fyn");

    chain -= {&no, &Judge::Answer};
    // A destroyed judge drops out without being removed, so this time y alone is asked.
    DestroyNow(&first);
    EXPECT_TRUE(chain.AllTrue(1));
    EXPECT_EQ(Judge::asked, "fyny");
}

TEST_F(Interogations, GiveNoSayToWhoFails) {
    errorsExpected = true;
    chain += {&no, &Judge::Fail};
    // A predicate that throws counts as absent, so both answers are those of an empty list.
    EXPECT_TRUE(chain.AllTrue(1));
    EXPECT_FALSE(chain.AnyTrue(1));
    // The same judge with another method is a predicate of its own and now decides.
    chain += {&no, &Judge::Answer};
    EXPECT_FALSE(chain.AllTrue(1));
}

TEST_F(Interogations, MayChangeOrEndWhileTheyAreAsked) {
    no.owner = &yes;
    no.chain = &yes.questions;
    yes.questions += {&no, &Judge::Leave};
    yes.questions += {&no, &Judge::EndOwner};
    yes.questions += {&Make("last"), &Judge::Answer};
    yes.questions += {&yes, &Judge::Answer};
    // Leave returns this answer, and a false one would end AllTrue before the others had their
    // turn.
    no.answer = true;
    EXPECT_TRUE(yes.questions.AllTrue(1));
    // The n that Leave adds has to wait for another round, and y was destroyed by EndOwner before
    // its turn. The judge between them is still asked, although the list belonged to y.
    EXPECT_EQ(Judge::asked, "last");
}
