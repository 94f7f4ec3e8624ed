/*
 * Fills runners with small managers and checks in which order they are called, which ones are
 * copied, how they are found and which runner answers for a scene. Helper notes its hooks in one
 * shared list and throws on request. The list and Helper::failing outlive a test, so the fixture
 * clears the one before a test and resets the other after it.
 */
#include "framework/core/ManagerRunner.h"

#include "engine/input/Input.h"
#include "engine/objects/Lifecycle.h"
#include "framework/core/QualitySettingsManager.h"
#include "framework/rooms/RoomManager.h"
#include "tests/Game.h"

namespace {

using Calls = std::vector<std::string>;
// Shared by all helpers, so that it shows their order among each other. An entry is the hook and
// the helper's order, such as "awake -30".
Calls calls;

struct Helper : ManagerBase {
    static constexpr TypeName Stored{"Tests", "Tests.Helper"};
    static void Describe(Description<Helper>& type) {
        type.Extends<ManagerBase>().SceneOnly("order", &Helper::order);
    }
    int GetOrder() const override { return order; }
    void HandleAwake(ManagerRunner& runner) override { Note("awake", runner); }
    void HandleStart(ManagerRunner& runner) override { Note("start", runner); }
    void HandleUpdate(ManagerRunner& runner) override { Note("update", runner); }
    void HandleLateUpdate(ManagerRunner& runner) override { Note("late", runner); }
    void Note(const std::string& hook, ManagerRunner& runner) {
        managerRunner = &runner;
        // Noted before the exception is thrown, so a failing helper still shows that it had its
        // turn.
        calls.push_back(hook + " " + std::to_string(order));
        if (order == failing) throw std::runtime_error("a helper failed");
    }

    int order = 0;
    // No helper here has the order -1, so none fails unless a test asks for it.
    static inline int failing = -1;
};

struct SpecialHelper : Helper {
    static constexpr TypeName Stored{"Tests", "Tests.SpecialHelper"};
    static void Describe(Description<SpecialHelper>& type) { type.Extends<Helper>(); }
};

// Made when the runner is there already, whatever the order in the scene.
struct Seeker : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Seeker"};
    static void Describe(Description<Seeker>& type) { type.Extends<Component>(); }
    void OnCreated() override { found = ManagerRunner::FindManagerRunner(); }
    Ref<ManagerRunner> found;
};

class Managers : public Game {
protected:
    Managers() { calls.clear(); }
    ~Managers() override { Helper::failing = -1; }

    template <class T = Helper>
    static T* MakeHelper(int order) {
        T* helper = New<T>();
        helper->order = order;
        return helper;
    }
    // Filled as scene data would fill it.
    static ManagerRunner& MakeRunner(List<Ref<ManagerBase>> unique, List<Ref<ManagerBase>> instances = {}) {
        // Keeps the runner from waking until both lists are filled. It wakes when this goes out of
        // scope, so the managers have had their awake call by the time the caller has the runner.
        HooksHeld held;
        auto& runner = GameObject::Make("runner").AddComponent<ManagerRunner>();
        runner.uniqueManagers = unique;
        runner.instanceManagers = instances;
        return runner;
    }
};

}  // namespace

TEST_F(Managers, AreCalledInTheirOrderInEveryPass) {
    // Neither the place in a list nor the kind of list decides: 20 and -30 are unique and 0 is an
    // instance, yet the calls go -30, 0, 20.
    MakeRunner({MakeHelper(20), MakeHelper(-30)}, {MakeHelper(0)});
    EXPECT_EQ(calls, (Calls{"awake -30", "awake 0", "awake 20"}));
    calls.clear();
    Helper::failing = -30;  // and one that fails keeps no other from its turn
    errorsExpected = true;
    Play(1 / 60.f);
    EXPECT_EQ(calls, (Calls{"start -30", "start 0", "start 20", "update -30", "update 0", "update 20",
                            "late -30", "late 0", "late 20"}));
    // The helper with -30 fails once each in start, update and late update.
    EXPECT_EQ(log.Count(LogLevel::Error), 3);
}

TEST_F(Managers, UniqueOnesAreCopiedAndInstancesUsedThemselves) {
    Helper* asset = MakeHelper(1);
    Helper* instance = MakeHelper(2);
    ManagerRunner& first = MakeRunner({asset}, {instance});
    ManagerRunner& second = MakeRunner({asset});
    Ref<Helper> copy = first.GetManager<Helper>();
    ASSERT_TRUE(copy);
    EXPECT_NE(copy, Ref<Helper>(asset));
    // A second runner with the same asset has a copy of its own, so runners don't share the state
    // of unique managers.
    EXPECT_NE(copy, Ref<Helper>(second.GetManager<Helper>()));
    EXPECT_EQ(copy->GetManagerRunner(), &first);
    copy->order = 7;
    EXPECT_EQ(asset->order, 1);
    EXPECT_EQ(first.GetRuntimeManagers()[1], Ref<ManagerBase>(instance));

    DestroyNow(&first.GetGameObject());
    Engine::Step(0.1f);
    // The copy goes with its runner. The asset and the instance were only lent to it and have to
    // live on.
    EXPECT_FALSE(copy);
    EXPECT_TRUE(asset->GetHandle().IsAlive() && instance->GetHandle().IsAlive());
}

TEST_F(Managers, AreFoundByBaseOrByExactType) {
    ManagerRunner& runner = MakeRunner({}, {MakeHelper<SpecialHelper>(1), MakeHelper(2)});
    EXPECT_EQ(runner.GetManager<Helper>()->order, 1);
    // The template accepts derived types and finds the SpecialHelper with order 1. Asking with a
    // type's description wants exactly that type, so it passes over it to the plain Helper, and
    // finds nothing for ManagerBase.
    EXPECT_EQ(runner.GetManager(&TypeOf<Helper>()), runner.GetRuntimeManagers()[1]);
    EXPECT_EQ(runner.GetManager(&TypeOf<ManagerBase>()), nullptr);
    Ref<RoomManager> rooms = New<RoomManager>();
    EXPECT_FALSE(runner.FillManager(rooms));
    // A search that finds nothing leaves the reference as it was instead of clearing it.
    EXPECT_TRUE(rooms);
}

TEST_F(Managers, TheOldestRunnerServesWhoeverHasNoneOfItsOwn) {
    EXPECT_EQ(ManagerRunner::FindManagerRunner(), nullptr);
    Seeker* seeker;
    {
        // Holds back the hooks of both objects. The seeker is made first, but its OnCreated runs
        // after the runner exists and must find it.
        HooksHeld held;
        seeker = &GameObject::Make("seeker").AddComponent<Seeker>();
        MakeRunner({});
    }
    ManagerRunner* first = seeker->found;
    ASSERT_TRUE(first);
    Scene& other = Scene::Open("other");
    Scene& empty = Scene::Open("empty");
    auto& second = GameObject::Make("runner", &other).AddComponent<ManagerRunner>();
    EXPECT_EQ(ManagerRunner::FindManagerRunner(), first);
    EXPECT_EQ(ManagerRunner::FindManagerRunner(&other), &second);
    // A scene without a runner is served by the oldest one, unless the second argument turns that
    // off as in the next check.
    EXPECT_EQ(ManagerRunner::FindManagerRunner(&empty), first);
    EXPECT_EQ(ManagerRunner::FindManagerRunner(&empty, false), nullptr);
    DestroyNow(first);
    EXPECT_EQ(ManagerRunner::FindManagerRunner(), &second);
}

TEST_F(Managers, QualitySettingsSetTheFrameRateOfTheirAsset) {
    auto* settings = New<QualitySettingsManager>();
    MakeRunner({settings});
    EXPECT_EQ(Engine::targetFrameRate, 30);
    // The first runner has read the asset already, so it takes a second one to bring the new rate
    // into force.
    settings->TargetFramerate = 60;
    MakeRunner({settings});
    EXPECT_EQ(Engine::targetFrameRate, 60);
}
