#include "engine/particles/ParticleSystem.h"

#include "engine/objects/Lifecycle.h"
#include "tests/Game.h"

class Particles : public Game {
protected:
    // Ten a second, each for a second, straight up; nothing plays yet.
    static ParticleSystem& Make(Transform* parent = nullptr) {
        HooksHeld held;
        GameObject& object = parent ? GameObject::Make("system", *parent) : GameObject::Make("system");
        auto& system = object.AddComponent<ParticleSystem>();
        system.playOnAwake = false;
        system.startLifetime = {1, 1};
        system.emitter.shape = EmitterShape::Cone;
        system.emitter.radius = system.emitter.angle = 0;
        return system;
    }
    static Vector2 HighestOf(const ParticleSystem& system) { return system.GetBounds().Max(); }
};

TEST_F(Particles, FlowWhileTheirSystemPlaysAndFadeWhenItStops) {
    ParticleSystem& system = Make();
    Play(1);
    EXPECT_EQ(system.GetParticleCount(), 0);
    system.Play();
    Play(3);
    EXPECT_NEAR(system.GetParticleCount(), 10, 1);
    EXPECT_NEAR(HighestOf(system).y, 1, 0.2);
    system.Pause();
    const Rect frozen = system.GetBounds();
    Play(2);
    EXPECT_EQ(system.GetBounds(), frozen);
    EXPECT_FALSE(system.IsPlaying());
    system.Play();
    EXPECT_TRUE(system.IsPlaying() && system.IsEmitting());

    system.Stop();
    EXPECT_FALSE(system.IsPlaying());
    Play(0.5f);
    EXPECT_NEAR(system.GetParticleCount(), 5, 1);
    EXPECT_TRUE(system.IsAlive());
    Play(0.6f);
    EXPECT_FALSE(system.IsAlive());

    system.Play();
    Play(1);
    system.StopAndClear();
    EXPECT_EQ(system.GetParticleCount(), 0);
    Play(1);
    EXPECT_EQ(system.GetParticleCount(), 0);
}

// However short the frames are.
TEST_F(Particles, OnceIsOnceUnlessTheyLoop) {
    for (float frame : {0.01f, 0.1f}) {
        ParticleSystem& system = Make();
        system.loop = false;
        system.duration = 0.25f;
        system.rateOverTime = {200, 200};
        system.Play();
        Play(0.8f, frame);
        EXPECT_NEAR(system.GetParticleCount(), 50, 1);
        EXPECT_TRUE(system.IsPlaying());
        EXPECT_FALSE(system.IsEmitting());
        Play(1, frame);
        EXPECT_FALSE(system.IsPlaying());
        system.Play();
        Play(0.1f, frame);
        EXPECT_GT(system.GetParticleCount(), 0);
    }
}

TEST_F(Particles, CommandsReachTheSystemsBelowWhenAsked) {
    ParticleSystem &top = Make(), &below = Make(&top.GetTransform()), &off = Make(&below.GetTransform());
    off.GetGameObject().SetActive(false);
    top.Play(false);
    EXPECT_FALSE(below.IsPlaying());
    top.Play();
    EXPECT_TRUE(below.IsPlaying());
    Play(0.5f);
    EXPECT_EQ(off.GetParticleCount(), 0);
    off.GetGameObject().SetActive(true);
    EXPECT_FALSE(off.IsPlaying());
    top.Stop(false);
    top.Clear(false);
    EXPECT_TRUE(below.IsPlaying());
    EXPECT_FALSE(top.IsAlive(false));
    EXPECT_TRUE(top.IsAlive());
    top.StopAndClear();
    EXPECT_FALSE(top.IsAlive());
}

TEST_F(Particles, WhatIsOverDoesAsToldOnceAllBelowItHasFaded) {
    for (StopAction action : {StopAction::None, StopAction::Disable, StopAction::Destroy}) {
        Ref<ParticleSystem> system = &Make(), below = &Make(&system->GetTransform());
        below->startLifetime = {2, 2};
        system->stopAction = action;
        system->Play();
        Play(1);
        system->Stop();
        Play(1.5f);
        ASSERT_TRUE(system && system->GetGameObject().IsActive());
        Play(1);
        EXPECT_EQ(!system, action == StopAction::Destroy);
        EXPECT_EQ(system && system->GetGameObject().IsActive(), action == StopAction::None);
    }
}

TEST_F(Particles, GoAlongWithTheirObjectOrStayInTheWorld) {
    Transform& cart = GameObject::Make("cart").GetTransform();
    for (SimulationSpace space : {SimulationSpace::Local, SimulationSpace::World, SimulationSpace::Custom}) {
        ParticleSystem& system = Make();
        system.simulationSpace = space;
        system.customSimulationSpace = &cart;
        cart.SetPosition({5, 5});
        cart.SetLocalScale({3, 3, 1});
        cart.SetAngle(50);
        system.GetTransform().SetLocalScale({2, 2, 1});
        system.GetTransform().SetAngle(90);
        system.loop = false;
        system.duration = 0.1f;
        system.Play();
        Play(0.6f);
        EXPECT_NEAR(system.GetBounds().Min().x, -1.35f, 0.15f);  // twice as fast, to the left
        system.GetTransform().SetPosition({100, 0});
        EXPECT_EQ(system.GetBounds().Min().x > 90, space == SimulationSpace::Local);
        cart.SetPosition({5, 65});
        EXPECT_EQ(system.GetBounds().Max().y > 50, space == SimulationSpace::Custom);

        system.StopAndClear();
        system.GetTransform().SetPosition({});
        system.GetTransform().SetAngle(180);
        system.startSpeed = {};
        system.gravityModifier = {1, 1};  // down stays down
        system.Play();
        Play(0.6f);
        EXPECT_LT(system.GetBounds().Min().y, -1);
        EXPECT_LT(system.GetBounds().Max().y, 0.2f);
    }
}

TEST_F(Particles, BeginOnTheirEmitter) {
    Emitter emitter;
    emitter.radius = 2;
    emitter.SetMesh({{{0, 0}, {4, 0}, {0, 4}}, {0, 1, 2}});
    auto expect = [&](auto isRight) {
        for (int i = 0; i < 200; ++i) {
            const auto [at, direction] = emitter.Pick();
            EXPECT_NEAR(direction.Length(), 1, 1e-4);
            ASSERT_TRUE(isRight(at, direction)) << at.x << " " << at.y;
        }
    };
    emitter.radiusThickness = 0.25f;
    emitter.arc = 180;
    expect([](Vector2 at, Vector2 direction) {
        return at.Length() > 1.49f && at.Length() < 2.01f && at.y > -1e-3f && at.Dot(direction) > 1.49f;
    });
    emitter.shape = EmitterShape::Donut;
    expect([](Vector2 at, Vector2) { return std::abs(at.Length() - 2) < 0.21f; });
    emitter.shape = EmitterShape::Cone;
    emitter.angle = 30;
    expect([](Vector2 at, Vector2 direction) {
        return at.y == 0 && std::abs(at.x) <= 2 && direction.y > 0.86f && at.x * direction.x >= 0;
    });
    emitter.shape = EmitterShape::Mesh;
    expect([](Vector2 at, Vector2) { return at.x > -1e-3f && at.y > -1e-3f && at.x + at.y < 4.001f; });
    emitter.meshEmission = MeshEmission::Edge;
    expect([](Vector2 at, Vector2) { return at.x * at.y * std::abs(at.x + at.y - 4) < 1e-4f; });
    emitter.meshEmission = MeshEmission::Vertex;
    expect([](Vector2 at, Vector2) { return at.x * at.y == 0 && at.x + at.y == 4 * (at != Vector2{}); });
}

// As a damaged save may have it.
TEST_F(Particles, NoNumberBreaksTheGame) {
    for (float bad : {NAN, INFINITY, -INFINITY, 1e30f, -1.f, 0.f}) {
        ParticleSystem& system = Make();
        system.startLifetime = system.startSpeed = system.startSize = system.gravityModifier =
            system.velocityLimit = system.rateOverTime = {bad, bad};
        system.simulationSpeed = system.duration = system.fadeOut = system.emitter.radius = bad;
        system.Play();
        Play(0.1f);
        EXPECT_LE(system.GetParticleCount(), ParticleSystem::MostParticles);
    }
}
