#include "framework/FrameworkTypes.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "tests/Game.h"

class Components : public Game {
protected:
    Components() { Drawing::Open({Drawing::Place::Memory, 64, 36}); }
    ~Components() override { Drawing::Close(); }

    static bool TellsWhatIsMissing(const std::string& text, const Type& type) {
        return text.find(type.name.Simple()) != std::string::npos || text.starts_with("Manager Runner not found!") ||
               text.starts_with("Something went wrong with ActionModule");  // no picture to colour
    }
};

// Whoever adds one in a scene file has yet to wire it, and a save may have lost what it needs. It may say
// what it misses, but not fail.
TEST_F(Components, EachLivesAlone) {
    for (const Type* type : Types::All()) {
        if (!type->Is(TypeOf<Component>()) || !type->make || type == &TypeOf<Transform>()) continue;
        SCOPED_TRACE(type->name.full);
        log.lines.clear();
        GameObject::Make("camera").AddComponent<Camera>();
        GameObject::Make("lone").AddComponent(*type);
        Play(0.5f);
        Engine::Pause();
        Engine::Resume();
        Play(0.5f);
        Engine::Reset();
        for (const LogLine& line : log.lines)
            EXPECT_TRUE(line.level != LogLevel::Error || TellsWhatIsMissing(line.text, *type)) << line.text;
    }
    log.lines.clear();
}
