/*
 * Checks two components that subscribe to another component's event by its name and pass it on to
 * a configurable event of their own. EventListener stores the passed values for later reading and
 * is switched by StartListen and EndListen, while RuntimeEventListener is told its source and
 * event in code and hands on the sender. Both rely on the names given in Describe. The tests raise
 * Radio's events directly and see from its counter and its list of senders what arrived.
 */
#include "framework/events/EventListener.h"
#include "framework/events/RuntimeEventListener.h"
#include "tests/Game.h"

namespace {

// Both the source of events and the receiver of calls. Its events differ in what they pass: a
// sender with a number, a text, nothing, and five numbers, so that the listeners can be tried with
// signatures they take and refuse.
struct Radio : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Radio"};
    static void Describe(Description<Radio>& type) {
        type.Extends<Component>()
            .Raises("played", &Radio::played)
            .Raises("tuned", &Radio::tuned)
            .Raises("stopped", &Radio::stopped)
            .Raises("noise", &Radio::noise)
            .Designers("Hear", &Radio::Hear)
            .Designers("Count", &Radio::Count);
    }
    // Keeps null senders too, so a call without a living sender would still show in the list.
    void Hear(Object* sender) { heard.push_back(sender); }
    void Count() { ++counted; }

    Event<Radio*, int> played;
    Event<Text> tuned;
    Event<> stopped;
    Event<int, int, int, int, int> noise;
    std::vector<Object*> heard;
    int counted = 0;
};

// Stands for a radio that may not exist yet. The type is known from the start, while GetObject has
// nothing to give until radio is set.
struct Tuner : DynamicEventParameter {
    static constexpr TypeName Stored{"Tests", "Tests.Tuner"};
    static void Describe(Description<Tuner>& type) { type.Extends<DynamicEventParameter>(); }
    Value GetObject() override { return radio; }
    const Type* GetObjectType() override { return &TypeOf<Radio>(); }
    Ref<Radio> radio;  // made after the listener
};

class EventBridges : public Game {
protected:
    static Radio& Make() { return GameObject::Make("radio").AddComponent<Radio>(); }
    EventListener& Bridge(const char* event) { return Bridge(event, radio); }
    EventListener& Bridge(const char* event, Object& source) {
        // Built in the backstage scene so that the listener does not wake with empty fields.
        // Taking the object into the active scene has to come last.
        GameObject& object =
            GameObject::Make("bridge", &Scene::Backstage());  // awake once its fields are set
        EventListener& listener = object.AddComponent<EventListener>();
        listener.targetObject = &source;
        listener.eventName = event;
        // Calls are counted on the fixture's radio whatever the source is, so a test that listens
        // to another radio still reads radio.counted.
        listener.eventCalled.listeners = {{&radio, "Count"}};
        Scene::GetActive().Take(object);
        return listener;
    }
    Radio& radio = Make();
};

}  // namespace

TEST_F(EventBridges, KeepWhatTheEventPassed) {
    EventListener& listener = Bridge("played");
    // Naming the event is not enough: nothing is heard before StartListen.
    radio.played(&radio, 1);
    EXPECT_EQ(radio.counted, 0);
    listener.StartListen();
    radio.played(&radio, 7);
    EXPECT_EQ(radio.counted, 1);
    EXPECT_EQ(listener.ParamOne().To<Radio*>(), &radio);
    EXPECT_EQ(listener.ParamTwo().To<int>(), 7);
    EXPECT_TRUE(listener.ParamThree().IsNone());

    // Starting twice subscribes twice, so one event now counts double and 1 becomes 3.
    listener.StartListen();
    radio.played(&radio, 7);
    EXPECT_EQ(radio.counted, 3);
    listener.EndListen();
    DestroyNow(&listener);
    radio.played(&radio, 7);
    EXPECT_EQ(radio.counted, 3);
}

TEST_F(EventBridges, HearWhatIsOnlyKnownWhenTheyBegin) {
    Tuner& tuner = GameObject::Make("tuner").AddComponent<Tuner>();
    EventListener& listener = Bridge("stopped", tuner);
    // The tuner has no radio yet, so this start finds nothing to subscribe to. The second one
    // does, and the final count of 1 shows that just one subscription came of the two.
    listener.StartListen();
    tuner.radio = &Make();
    listener.StartListen();
    tuner.radio->stopped();
    listener.EndListen();
    tuner.radio->stopped();
    EXPECT_EQ(radio.counted, 1);
}

TEST_F(EventBridges, RefuseMoreThanTheyCanKeep) {
    // Both starts fail, each in its own way: noise passes too many values and silence is not an
    // event of Radio.
    Bridge("noise").StartListen();
    Bridge("silence").StartListen();
    radio.noise(1, 2, 3, 4, 5);
    EXPECT_EQ(radio.counted, 0);
    EXPECT_TRUE(log.Has(LogLevel::Info, "Event have too manny params"));
    EXPECT_TRUE(log.Has(LogLevel::Warning, "radio (Radio) has no event silence"));
}

TEST_F(EventBridges, PassTheSenderOn) {
    errorsExpected = true;
    RuntimeEventListener& listener = GameObject::Make("bridge").AddComponent<RuntimeEventListener>();
    FrameworkEventListener hear(&radio, "Hear", {&listener});
    // The stored argument is the listener itself; the remap replaces it with the first value of
    // the event, which is the sender.
    hear.SetRemap(0, 0);
    listener.WhenEventCalled.listeners = {hear};

    // Ending a subscription that was never made is no error.
    listener.UnsubscribeToEvent(&radio, "played");
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
    // Of Radio's events, played alone passes an object first. These four and the null source below
    // make five errors.
    for (const char* refused : {"tuned", "stopped", "noise", "silence"})
        listener.SubscribeToEvent(&radio, refused);
    listener.SubscribeToEvent(nullptr, "played");
    EXPECT_EQ(log.Count(LogLevel::Error), 5);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Tests.Radiohave no event calledsilence"));

    Radio& second = Make();
    // One listener can follow several sources, and unsubscribing from radio later leaves second
    // connected.
    for (Radio* sender : {&radio, &second}) listener.SubscribeToEvent(sender, "played");
    radio.played(&radio, 1);
    second.played(&second, 1);
    // An event raised with a null sender is not passed on, so the list stays at two entries.
    second.played(nullptr, 1);
    listener.UnsubscribeToEvent(&radio, "played");
    radio.played(&radio, 1);
    EXPECT_EQ(radio.heard, (std::vector<Object*>{&radio, &second}));

    // Destroying the source does not end the subscription: its event still arrives and adds the
    // third entry.
    DestroyNow(&second);
    second.played(&second, 1);
    EXPECT_EQ(radio.heard.size(), 3u);  // it ended before the news came
}
