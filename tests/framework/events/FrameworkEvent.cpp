/*
 * Checks FrameworkEvent and its listeners, which call a component's method by name with stored
 * arguments. Each argument sits in a holder for its kind together with its position, and at the
 * call it can be replaced by a value of the event or by one from a provider. Lamp is the usual
 * target and leaves a trace of each call in its fields, and Supplier plays the object that stands
 * for another value. The later tests cover how enum values are saved as text and how bool results
 * are combined into one answer.
 */
#include "framework/events/FrameworkEvent.h"

#include "framework/events/FrameworkBoolEvent.h"
#include "tests/Game.h"

// The values are out of order so that the lowest differs from the first declared, and they are
// single bits so that 1 | 2 = 3 can be written as two names.
enum class Mood { Sleepy = 4, Hungry = 1, Merry = 2 };
template <>
inline constexpr auto EnumerationOf<Mood> = Enumeration({"Tests", "Tests.Mood"},
                                                        {{"Sleepy", 4}, {"Hungry", 1}, {"Merry", 2}});

namespace {

// The methods are found by the names listed in Describe, so a method missing there cannot be
// called by a listener.
struct Lamp : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Lamp"};
    static void Describe(Description<Lamp>& type) {
        type.Extends<Component>()
            .Saved("tapped", &Lamp::tapped)
            .Designers("SetColor", &Lamp::SetColor)
            .Designers("GetColor", &Lamp::GetColor)
            .Designers("IsWarm", &Lamp::IsWarm)
            .Designers("Watch", &Lamp::Watch)
            .Designers("Move", &Lamp::Move)
            .Designers("Feel", &Lamp::Feel)
            .Designers("Fail", &Lamp::Fail)
            .Designers("End", &Lamp::End);
    }

    void SetColor(Color newColor) { color = newColor; }
    Color GetColor() const { return color; }
    // Returns its own argument, so a listener decides the answer by what it stores, while the
    // counter shows how many listeners were asked.
    bool IsWarm(bool answer) {
        ++asked;
        return answer;
    }
    // Takes the base class, so a lamp, a supplier or a transform will do.
    void Watch(Component* whom, float seconds) { watched = whom, time = seconds; }
    void Move(Vector2 to) { position = to; }
    void Feel(Mood newMood) { mood = newMood; }
    void Fail() { throw std::runtime_error("The bulb burst"); }
    // Empties the event and destroys its object in the middle of the very call that runs it.
    void End() {
        tapped.listeners = {};
        DestroyNow(&GetGameObject());
    }

    FrameworkEvent<> tapped;
    Color color;
    Ref<Component> watched;
    float time = 0;
    Vector2 position;
    Mood mood{};
    int asked = 0;
};

// As a target it stands for the value it holds, and as a provider it delivers that value. Its
// reported type follows the value and so changes with it.
struct Supplier : DynamicEventParameter {
    static constexpr TypeName Stored{"Tests", "Tests.Supplier"};
    static void Describe(Description<Supplier>& type) { type.Extends<DynamicEventParameter>(); }
    Value GetObject() override { return supplied; }
    const Type* GetObjectType() override { return supplied.GetType(); }
    // Does nothing and is not listed in Describe.
    void SetColor(Color) {}

    Value supplied;
};

constexpr Color Red{1, 0, 0, 1}, Blue{0, 0, 1, 1};

class FrameworkEvents : public Game {
protected:
    static Lamp& Make(std::string name) { return GameObject::Make(std::move(name)).AddComponent<Lamp>(); }
    Lamp &lamp = Make("lamp"), &other = Make("other");
    Supplier& supplier = GameObject::Make("supplier").AddComponent<Supplier>();
};

}  // namespace

TEST_F(FrameworkEvents, CallMethodsByNameWithStoredArguments) {
    lamp.tapped.listeners = {{&lamp, "SetColor", {Red}},
                             {&lamp, "Watch", {&supplier, 3}},  // fits a component and a wider number
                             {&lamp, "Feel", {Mood::Merry}},
                             {&lamp, "GetColor"},
                             {&lamp, "NoSuchMethod"},
                             {nullptr, "GetColor"}};
    // The listeners run in list order: GetColor returns Red because SetColor ran before it.
    std::vector<Value> results = lamp.tapped.Invoke();
    // Each listener has its place among the results, even one without a target or with an unknown
    // method; those places stay empty.
    ASSERT_EQ(results.size(), 6u);
    EXPECT_TRUE(results[0].IsNone());
    EXPECT_EQ(results[3].To<Color>(), Red);
    EXPECT_TRUE(results[4].IsNone() && results[5].IsNone());
    EXPECT_EQ(lamp.watched, &supplier);
    EXPECT_EQ(lamp.time, 3);
    EXPECT_EQ(lamp.mood, Mood::Merry);

    // The lamp's event is still raised after its object is gone, but its listeners no longer reach
    // the target, so GetColor yields nothing.
    DestroyNow(&lamp);
    EXPECT_TRUE(other.tapped.Invoke().empty());
    EXPECT_TRUE(lamp.tapped.Invoke()[3].IsNone());
}

TEST_F(FrameworkEvents, PassTheirOwnValuesWhereAListenerWantsThem) {
    FrameworkEventTransform received;
    FrameworkEventListener watch(&lamp, "Watch", {&supplier, 5.f});
    watch.SetRemap(0, 7);  // there is no eighth value: the stored one stands in
    received.listeners = {watch};
    // Called by hand as it would be after loading. The vector event further down goes without it
    // and must work too.
    received.OnAfterDeserialize();
    received(&other.GetTransform());
    EXPECT_EQ(lamp.watched, &supplier);

    // The event holds a copy of watch, so the change has to be made in its list. Argument 0 now
    // takes the event's first value, and the seconds keep the stored 5.
    received.listeners[0].SetRemap(0, 0);
    received(&other.GetTransform());
    EXPECT_EQ(lamp.watched, &other.GetTransform());
    EXPECT_EQ(lamp.time, 5);

    received.listeners[0].RemoveRemap(1);  // which has none
    // Without the remap the stored argument counts again; it was never overwritten.
    received.listeners[0].RemoveRemap(0);
    received(&other.GetTransform());
    EXPECT_EQ(lamp.watched, &supplier);

    FrameworkEventVector2 moved;
    moved.listeners = {{&lamp, "Move", {Vector2{1, 1}}}};
    moved.listeners[0].SetRemap(0, 0);
    moved({3, 4});  // built in code, the listener knows no types but its holders'
    EXPECT_EQ(lamp.position, (Vector2{3, 4}));
}

TEST_F(FrameworkEvents, CallThoseWhoListenedWhenTheyWereRaised) {
    // End clears this list and destroys the lamp while the second of three calls runs. The third
    // must still happen, so the event cannot walk the live list.
    lamp.tapped.listeners = {{&other, "SetColor", {Red}}, {&lamp, "End"}, {&other, "SetColor", {Blue}}};
    EXPECT_EQ(lamp.tapped.Invoke().size(), 3u);
    EXPECT_EQ(other.color, Blue);
}

TEST_F(FrameworkEvents, LogWhoFailsAndGoOn) {
    errorsExpected = true;
    // The holders have positions 0 for the component and 1 for the number. Moving the number to 2
    // leaves a hole at 1.
    FrameworkEventListener gap(&lamp, "Watch", {&supplier, 1});
    gap.intParameters[0].index = 2;  // no holder has position 1
    FrameworkEventListener crowd(&lamp, "GetColor");
    // GetColor takes no arguments at all, yet here come 256 holders.
    crowd.boolParameters.resize(256);
    for (const FrameworkEventListener& failing : {FrameworkEventListener(&lamp, "Fail"), gap, crowd}) {
        lamp.tapped.listeners = {failing, {&other, "SetColor", {Red}}};
        // Reset in each round, so that Red proves the second listener ran this time and not in the
        // round before.
        other.color = Blue;
        EXPECT_EQ(lamp.tapped.Invoke().size(), 2u);
        EXPECT_EQ(other.color, Red);
        EXPECT_ANY_THROW(failing.Invoke());  // who calls it directly hears of it
    }
    // One error for each of the three raised events. The direct calls throw and add nothing to the
    // log.
    EXPECT_EQ(log.Count(LogLevel::Error), 3);
    EXPECT_TRUE(log.Has(LogLevel::Error, "lamp (Lamp): The bulb burst"));
}

TEST_F(FrameworkEvents, ReachWhatATargetStandsFor) {
    FrameworkEventListener paint(&supplier, "SetColor", {Red});
    // The supplier stands for nothing yet, so the call comes to nothing without an error.
    EXPECT_TRUE(paint.Invoke().IsNone());
    supplier.supplied = &lamp;
    // The target's type is that of the supplied lamp, and so methods are looked up on Lamp rather
    // than on Supplier.
    EXPECT_EQ(paint.GetTargetObjectType(), &TypeOf<Lamp>());
    paint.Invoke();
    EXPECT_EQ(lamp.color, Red);
    EXPECT_EQ(FrameworkEventListener(&supplier, "GetColor").GetReturnType(), &TypeOf<Color>());

    // Now the supplier itself is the target and the lamp is out of reach: it stays red although
    // the argument is blue.
    paint.useDynamicParameter = false;
    paint.colorParameters[0].value = Blue;
    paint.Invoke();
    EXPECT_EQ(lamp.color, Red);
}

TEST_F(FrameworkEvents, TakeArgumentsFromAProviderOfTheSameType) {
    FrameworkEventListener watch(&lamp, "Watch", {&other, 2.f});
    watch.floatParameters[0].valueProvider = &supplier;
    // A provider's value must have exactly the holder's type. The whole number 9 is not converted,
    // although a stored whole number may fill a float argument, so the stored 2 is used.
    supplier.supplied = 9;  // not a float
    watch.Invoke();
    EXPECT_EQ(lamp.time, 2);
    supplier.supplied = 9.f;
    watch.Invoke();
    EXPECT_EQ(lamp.time, 9);
    // A destroyed provider is treated like a missing one.
    DestroyNow(&supplier);
    watch.Invoke();
    EXPECT_EQ(lamp.time, 2);
}

TEST_F(FrameworkEvents, HoldEachKindOfValue) {
    FrameworkEventListener listener(&lamp, "Move");
    // The values are sorted into lists by kind, and each holder's index remembers the place in
    // this array: 0 for the number, 1 for the bool.
    const Value held[] = {1, true, Mood::Hungry, &lamp, "text", &TypeOf<Lamp>()};
    EXPECT_TRUE(listener.CreateFromValues(held));
    EXPECT_EQ(listener.intParameters[0].index, 0);
    EXPECT_EQ(listener.boolParameters[0].index, 1);
    EXPECT_EQ(listener.objectParameters[0].GetSerializedType(), &TypeOf<Lamp>());
    EXPECT_EQ(listener.typeParameters[0].value, &TypeOf<Lamp>());
    // No holder exists for these four. A refusal leaves the holders made before as they were.
    for (const Value& alien : {Value(1.0), Value(u'c'), Value(Quaternion()), Value()})
        EXPECT_FALSE(listener.CreateFromValues({&alien, 1}));
    EXPECT_EQ(listener.intParameters.size(), 1u);

    const Type* types[] = {&TypeOf<Mood>(), &TypeOf<Component>()};
    // From types alone the holders get default values, and those made earlier are replaced.
    EXPECT_TRUE(listener.CreateFromTypes(types));
    EXPECT_EQ(listener.enumParameters[0].GetValue().To<Mood>(), Mood::Hungry);  // the lowest
    // The holder made from a type asks for no more than Object, unlike the one above that was made
    // from a lamp and took its type.
    EXPECT_EQ(listener.objectParameters[0].GetSerializedType(), &TypeOf<Object>());
    EXPECT_TRUE(listener.intParameters.empty());
}

TEST(EnumValueHolder, TravelsByNames) {
    // The loading side has just an id and a text, so the enum must be registered to be found by
    // its id.
    Types::Register<Mood>();
    const struct {
        // 3 is 1 | 2 and becomes both names. 8 and 0 match no name and are written as numbers.
        int value;
        std::string text;
    } cases[] = {{4, "Sleepy"}, {3, "Hungry, Merry"}, {8, "8"}, {0, "0"}};
    for (const auto& [value, text] : cases) {
        EnumValueHolder saved, loaded;
        saved.value = {&TypeOf<Mood>(), value};
        saved.OnBeforeSerialize();
        EXPECT_EQ(saved.stringValue, text);
        loaded.typeID = saved.typeID;
        loaded.stringValue = saved.stringValue;
        loaded.OnAfterDeserialize();
        EXPECT_EQ(loaded.value, saved.value);
        // An unknown name throws, and the value read before stays untouched.
        loaded.stringValue = "Gone";
        EXPECT_THROW(loaded.OnAfterDeserialize(), std::invalid_argument);
        EXPECT_EQ(loaded.value, saved.value);
    }
}

TEST_F(FrameworkEvents, AskForTrueOrFalse) {
    errorsExpected = true;
    FrameworkEventListener yes(&lamp, "IsWarm", {true}), no(&lamp, "IsWarm", {false}),
        color(&lamp, "GetColor");
    const struct {
        std::vector<FrameworkEventListener> listeners;
        // With no listeners both All checks hold and both Any checks fail.
        bool allTrue, allFalse, anyTrue, anyFalse;
        // The sum follows the order of the checks below. For yes and no, CheckAllFalse asks both
        // although the first already decides, while CheckAnyTrue stops after one: 2 + 2 + 1 + 2.
        // In the last case GetColor returns no bool, which makes each check false before yes is
        // asked.
        int asked;
    } cases[] = {{{}, true, true, false, false, 0},
                 {{yes, no}, false, false, true, true, 2 + 2 + 1 + 2},
                 {{no}, false, true, false, true, 4},
                 {{color, yes}, false, false, false, false, 0}};
    for (const auto& c : cases) {
        lamp.asked = 0;
        FrameworkBoolEvent question;
        question.listeners = c.listeners;
        EXPECT_EQ(question.CheckAllTrue(), c.allTrue);
        EXPECT_EQ(question.CheckAllFalse(), c.allFalse);
        EXPECT_EQ(question.CheckAnyTrue(), c.anyTrue);
        EXPECT_EQ(question.CheckAnyFalse(), c.anyFalse);
        EXPECT_EQ(lamp.asked, c.asked);
    }
    EXPECT_TRUE(log.Has(LogLevel::Error, "Invalid return from listener expected bool:GetColor"));
}
