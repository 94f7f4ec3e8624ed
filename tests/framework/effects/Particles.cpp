/*
 * Checks how a ParticleSystemEntity comes by its particle system and how a
 * ShapedParticleSystemPlayer steers such an entity. The entity builds a system from its own
 * fields, clones a template or adopts a system found among its children, and this happens once
 * time runs, so the tests set fields first and call Play afterwards. From then on the tests read
 * the system itself to see what reached it. The player fills a shape with particles and later
 * thins them out by halving the emission rate step by step.
 */
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Lifecycle.h"
#include "engine/physics/PolygonCollider2D.h"
#include "framework/items/ShapedParticleSystemPlayer.h"
#include "tests/Game.h"

class ParticleEntities : public Game {
protected:
    // With a parent the system becomes a child object, which is how the tests build a nested
    // template and a system for the entity to find.
    static ParticleSystem& MakeSystem(const std::string& name, Transform* parent = nullptr) {
        GameObject& object = parent ? GameObject::Make(name, *parent) : GameObject::Make(name);
        return object.AddComponent<ParticleSystem>();
    }

    // Held by Ref because the entity may destroy its own object; the Ref then tests false instead
    // of dangling. It must be declared before entity, whose initializer uses it.
    Ref<GameObject> object = &GameObject::Make("fountain");
    Ref<ParticleSystemEntity> entity = &object->AddComponent<ParticleSystemEntity>();
};

TEST_F(ParticleEntities, MakeASystemAsTheirFieldsSay) {
    entity->lifetime = {2, 2};
    entity->ChangeColor(Color::White());
    // A colour without an index is accepted before the system exists, but an index needs the list
    // of systems that Init sets up.
    entity->ChangeColor(Color::White(), 0);
    EXPECT_TRUE(log.Has(LogLevel::Error, "can not change colors by index before Init on fountain!"));
    log.lines.clear();
    Play(0.5f);
    ParticleSystem& system = entity->GetParticleSystem();
    EXPECT_EQ(system.GetName(), "ParticleSystem");
    EXPECT_EQ(system.GetHideFlags(), DoNotSave);
    EXPECT_EQ(system.startLifetime, Vector2(2, 2));
    EXPECT_EQ(system.startColor.to, Color::White());
    EXPECT_EQ(system.lengthScale, 1);  // what nobody set
    EXPECT_GT(system.GetParticleCount(), 10);

    entity->simulationSpeed = 3;
    // The factor applies to the entity's own speed of 3 and not to the current one, so two calls
    // give 6 and not 12.
    for (int twice = 0; twice < 2; ++twice) entity->MultiplySimulationSpeed(2);
    EXPECT_EQ(system.simulationSpeed, 6);
    entity->SetEnabled(false);
    // A disabled entity ignores this call, so the system goes on playing.
    entity->StopAndClear();
    EXPECT_TRUE(entity->IsPlaying());
}

TEST_F(ParticleEntities, CopyATemplate) {
    ParticleSystem& drops = MakeSystem("drops");
    MakeSystem("splash", &drops.GetTransform()).startColor = Color::White();
    // The template itself is switched off, yet its clone has to be able to emit.
    drops.GetGameObject().SetActive(false);
    drops.renderMode = ParticleRenderMode::Stretch;
    entity->templateSystem = &drops;
    entity->start = false;
    // The clone must survive half a second of standing still, although its stop action is Destroy.
    entity->stop = StopAction::Destroy;
    Play(0.5f);
    ParticleSystem& system = entity->GetParticleSystem();
    EXPECT_EQ(system.GetName(), "drops (Entity Clone)");
    EXPECT_EQ(system.renderMode, ParticleRenderMode::Stretch);
    EXPECT_EQ(system.GetParticleCount(), 0);
    // This starts the entity, while the Play with a number on the next line lets time pass.
    entity->Play();
    Play(0.5f);
    EXPECT_GT(system.GetParticleCount(), 0);

    auto* splash = system.GetTransform().GetChildren()[0]->GetGameObject().GetComponent<ParticleSystem>();
    const Color green{0, 1, 0, 1}, blue{0, 0, 1, 1};
    // Without an index just the top system changes; the child keeps the white of its template.
    entity->ChangeColor(green);
    EXPECT_EQ(system.startColor.from, green);
    EXPECT_EQ(splash->startColor.from, Color::White());
    entity->ChangeColorRecursive(green, blue);
    EXPECT_EQ(splash->startColor.to, blue);
    // Index 1 reaches the child and leaves the top system blue. Index 5 is past the end and is
    // ignored.
    entity->ChangeColor(green, 1);
    entity->ChangeColor(green, 5);
    EXPECT_EQ(splash->startColor.to, green);
    EXPECT_EQ(system.startColor.to, blue);
}

TEST_F(ParticleEntities, TakeTheSystemThatIsThere) {
    ParticleSystem& own = MakeSystem("own", &object->GetTransform());
    Play(0.1f);
    EXPECT_EQ(&entity->GetParticleSystem(), &own);
    // The entity notes the colour in its own field, but a system it merely adopted keeps the
    // colours it came with.
    entity->ChangeColor({0, 1, 0, 1});
    EXPECT_EQ(entity->color1, (Color{0, 1, 0, 1}));
    EXPECT_EQ(own.startColor.from, Color::White());
}

// They live while anything flies, and go with the last particle.
TEST_F(ParticleEntities, GoWithTheirSystem) {
    entity->lifetime = {1, 1};
    entity->loop = false;
    entity->stop = StopAction::Destroy;
    entity->destroyEntityToo = true;
    // The two checks enclose the two-second mark: the object is still there at 1.8 seconds and
    // gone by 2.2.
    Play(1.8f);
    EXPECT_TRUE(object);
    Play(0.4f);
    EXPECT_FALSE(object);
}

TEST_F(ParticleEntities, FillAShapeAndThinOut) {
    entity->start = false;
    entity->lifetime = {0.5f, 0.5f};
    // Without speed the particles stay where they are born, so the bounds checked further down
    // tell where the shape put them.
    entity->speed = {};
    entity->rate = {40, 40};
    ShapedParticleSystemPlayer player;
    // The player has no entity yet and the inputs are empty, so both calls should end in a warning
    // and nothing more.
    player.PlayParticle(Mesh());
    player.PlayParticle(static_cast<SpriteRenderer*>(nullptr));
    EXPECT_TRUE(log.Has(LogLevel::Warning, "null Mesh received. Particle will not be played!"));
    EXPECT_TRUE(log.Has(LogLevel::Warning, "null SpriteRenderer or ParticleEntity received."));

    auto& head = GameObject::Make("head").AddComponent<PolygonCollider2D>();
    head.GetTransform().SetPosition({10, 0});
    head.SetPoints({{0, 0}, {4, 0}, {4, 4}, {2, 1}, {0, 4}});  // with a dent
    const Mesh mesh = ShapedParticleSystemPlayer::PolygonToMesh(head);
    float area = 0;
    // Each cross product is twice the signed area of a triangle. The square of 16 less the dent of
    // 4 * 3 / 2 = 6 leaves 10. A triangle across the dent or one wound the other way would spoil
    // the sum.
    for (std::size_t i = 0; i < mesh.triangles.size(); i += 3) {
        const Vector2 corner = mesh.vertices[mesh.triangles[i]];
        area += (mesh.vertices[mesh.triangles[i + 1]] - corner)
                    .Cross(mesh.vertices[mesh.triangles[i + 2]] - corner);
    }
    EXPECT_NEAR(area / 2, 10, 0.001f);

    player.particleEntity = entity;
    player.stopDelay = 1;
    player.PlayParticle(&head);
    Play(0.4f);
    ParticleSystem& system = entity->GetParticleSystem();
    EXPECT_GT(system.GetParticleCount(), 5);
    EXPECT_GE(system.GetBounds().x, 9);

    // The first halving comes at once, from 40 to 20. The repeated call must not halve again, and
    // the next step to 10 waits for stopDelay.
    for (int twice = 0; twice < 2; ++twice) player.StopParticle(false, &head);
    EXPECT_EQ(system.rateOverTime, Vector2(20, 20));
    Play(1.1f);
    EXPECT_EQ(system.rateOverTime, Vector2(10, 10));
    // Cancelling ends the halving but does not give back what was lost: the rate stays at 10.
    player.CancelStopParticle();
    Play(3);
    EXPECT_EQ(system.rateOverTime, Vector2(10, 10));
    EXPECT_TRUE(system.IsPlaying());

    player.StopParticle(false, &head);
    Play(15);
    EXPECT_FALSE(system.IsPlaying());
    // Playing again restores the full rate of 40, so the thinning must not have overwritten the
    // entity's own setting.
    player.PlayParticle(&head);  // as rich as ever
    EXPECT_EQ(system.rateOverTime, Vector2(40, 40));
    player.StopParticle(false, nullptr);
    EXPECT_EQ(system.GetParticleCount(), 0);
}
