/*
 * Loads the real assets and the examples of the scene guide, so that neither can break unnoticed.
 * One test walks through the asset folder and then judges the log; the other cuts the JSON blocks
 * out of the guide, writes them as files and opens the scene they make up. Paths such as "assets"
 * and "docs/scenes.md" are relative, so the tests have to run from the project's root.
 */
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/Sprite.h"
#include "engine/physics/HingeJoint2D.h"
#include "tests/GameWithFiles.h"

namespace {

std::string ReadAll(const std::filesystem::path& file) {
    std::ifstream stream(file);
    return {std::istreambuf_iterator<char>(stream), {}};
}

}  // namespace

class ShippedAssets : public Game {};

TEST_F(ShippedAssets, AllLoadWithoutAComplaint) {
    ASSERT_TRUE(Assets::Load("settings.json"));
    for (const auto& file : std::filesystem::recursive_directory_iterator("assets")) {
        std::string path = std::filesystem::relative(file, "assets");
        if (file.is_directory()) continue;
        if (path.starts_with("scenes/")) {
            // Scenes are loaded by name, without folder and ending: "scenes/park.json" gives 7 and
            // 11 as the bounds, hence "park".
            const std::size_t name = path.find('/') + 1;
            Scene::Close(SceneFile::Load(path.substr(name, path.rfind('.') - name)));
        } else if (Assets::IsPath(path)) {
            Assets::Load(path);
        }
    }
    for (const LogLine& line : log.lines) {
        if (line.text.starts_with("You're trying to access an AudioController") ||
            line.text.find("Could not find ManagerRunner") != std::string::npos)
            continue;  // no managers here
        EXPECT_EQ(line.level, LogLevel::Info) << line.text;
    }
    log.lines.clear();
}

class Guide : public GameWithFiles {};

// Every block of JSON in the guide begins with the path of the file that it shows.
TEST_F(Guide, ItsExamplesWork) {
    std::string guide = ReadAll("docs/scenes.md");
    const std::string head = "```json\n// ";
    for (std::size_t at = guide.find(head); at != guide.npos; at = guide.find(head, at)) {
        std::size_t path = at + head.size(), text = guide.find('\n', path);
        // From here on, the place is that of the closing fence, which lacks "json" and so isn't
        // taken for the head of another block.
        at = guide.find("```", text);
        // The text keeps the newline after the path, so its lines have the same numbers in the
        // file as in the block.
        Write(guide.substr(path, text - path), guide.substr(text, at - text));
    }
    // The examples use shipped pictures and settings. The links need absolute targets, as a
    // relative one would be looked up from the folder of the link.
    for (const char* shared : {"art", "settings.json"})
        std::filesystem::create_symlink(std::filesystem::absolute("assets") / shared, folder / shared);
    ASSERT_TRUE(Assets::Load("settings.json"));

    Scene& park = SceneFile::Load("park");
    // The test stops here on another count, since the roots are taken by index below.
    ASSERT_EQ(park.GetRoots().size(), 4u);
    GameObject &ball = *park.GetRoots()[2], &tied = *park.GetRoots()[3];
    EXPECT_EQ(ball.GetName(), "ball-in-park");
    EXPECT_EQ(ball.GetComponent<SpriteRenderer>()->sprite, tied.GetComponent<SpriteRenderer>()->sprite);
    EXPECT_EQ(tied.GetComponent<HingeJoint2D>()->connectedBody->GetName(), "Post");
    EXPECT_FALSE(tied.GetTransform().Find("Shine")->GetGameObject().IsActive());
}
