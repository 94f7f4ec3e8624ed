/*
 * Checks that events keep working when their listeners misbehave. Bells ring each other through
 * their events: a listener is an object with one of its methods, and ringing a bell calls those
 * added to it. Failures of listeners must end up in the log, while misuse through the type's
 * description throws at the caller.
 */
#include "engine/events/Event.h"

#include "tests/Game.h"

namespace {

struct Bell : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Bell"};
    // The last test takes methods[0] and events[0] from this description, so Ring and rung must
    // stay the first of their kind.
    static void Describe(Description<Bell>& type) {
        type.Extends<Component>().Raises("rung", &Bell::rung).Designers("Ring", &Bell::Ring);
    }
    void Ring() {
        // Counted before the event is raised, so a ring that leads back here is counted at every
        // level.
        ++timesRung;
        rung();
    }
    void Crack() { throw std::runtime_error("It cracked"); }

    Event<> rung;
    int timesRung = 0;
};

class Events : public Game {
protected:
    Events() { errorsExpected = true; }
    static Bell& Make(std::string name) { return GameObject::Make(std::move(name)).AddComponent<Bell>(); }
    Bell &bell = Make("bell"), &second = Make("second"), &last = Make("last");
};

}  // namespace

TEST_F(Events, OneListenerThatFailsCostsNoOther) {
    bell.rung += {&second, &Bell::Crack};
    bell.rung += {&last, &Bell::Ring};
    bell.Ring();
    EXPECT_EQ(last.timesRung, 1);
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
    // The message names who raised the event, what went wrong and, in brackets, who failed.
    EXPECT_TRUE(log.Has(LogLevel::Error, "bell (Bell): It cracked [second (Bell)]"));
}

TEST_F(Events, ThatRaiseEachOtherEndAndLetTheRestHear) {
    // Each ring leads to three more, so cutting off every branch only at a fixed depth would not
    // do: at depth 20 there are already over three billion calls.
    for (int time = 0; time < 3; ++time) {  // three ways on at each step: only one may be gone to its end
        bell.rung += {&second, &Bell::Ring};
        second.rung += {&bell, &Bell::Ring};
    }
    bell.rung += {&last, &Bell::Ring};
    bell.Ring();
    EXPECT_GE(last.timesRung, 1);
    EXPECT_LT(bell.timesRung, 1000);
    // The chain may be stopped at either of the two bells.
    EXPECT_TRUE(log.Has(LogLevel::Error, "Its events raise each other without end [bell (Bell)]") ||
                log.Has(LogLevel::Error, "Its events raise each other without end [second (Bell)]"));

    bell.rung -= {&second, &Bell::Ring};
    const int before = last.timesRung;
    // Only this listener can log the crack, so the message shows that events raised after the
    // stopped chain are heard as usual.
    last.rung += {&second, &Bell::Crack};
    last.Ring();
    EXPECT_EQ(last.timesRung, before + 1);
    EXPECT_TRUE(log.Has(LogLevel::Error, "It cracked"));  // all is well again
}

TEST_F(Events, AMethodOrEventOfOneTypeIsNotUsedOnAnother) {
    const TypeDetails& details = TypeOf<Bell>().Details();
    GameObject& stone = bell.GetGameObject();
    // A described method takes any Object, so it must check the type itself before it uses one as
    // a Bell.
    EXPECT_THROW(details.methods[0].Call(&stone, {}), std::invalid_argument);
    EXPECT_THROW(details.methods[0].Call(nullptr, {}), std::invalid_argument);
    // This cast is unchecked, so the target beside it must really be a Bell.
    const AnyListener listener{&last,
                               [](Object& self, std::span<const Value>) { static_cast<Bell&>(self).Ring(); }};
    EXPECT_THROW(details.events[0].Subscribe(stone, listener), std::invalid_argument);
    details.events[0].Subscribe(bell, listener);
    details.methods[0].Call(&bell, {});
    EXPECT_EQ(last.timesRung, 1);
}
