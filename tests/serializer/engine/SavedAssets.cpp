/*
 * Sends a toy from one app to another and back, and checks that its sprites, sounds, materials and
 * prefabs are still right. Save writes the toy and its assets and destroys it, Start opens the
 * asset database of an app, and Load makes the toy again from the bytes in save. The two apps have
 * different asset folders but share the disk stores and the identifiers. That is why an asset can
 * be shown where its file is lacking and become the app's own again at home.
 */
#include <optional>
#include <sstream>

#include "engine/drawing/Material.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextMesh.h"
#include "engine/sound/AudioSource.h"
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/engine/AudioClipAssetProvider.h"
#include "serializer/engine/RuntimeAssetDatabase.h"
#include "serializer/engine/RuntimePrefab.h"
#include "serializer/engine/TextureAssetProvider.h"
#include "tests/GameWithFiles.h"

namespace {

// Remembers what toys are made from.
struct Workshop : Component {
    static constexpr TypeName Stored{"Tests", "Tests.Workshop"};
    static void Describe(Description<Workshop>& type) {
        type.Extends<Component>().Saved("plan", &Workshop::plan).Saved("sounds", &Workshop::sounds);
    }
    Ref<GameObject> plan;
    // Points at a component within a prefab, not at the prefab itself.
    Ref<AudioSource> sounds;
};

// Runs before the tests start. The type is registered first, then gets its methods for saving.
// Only these effects matter, the value itself is never used.
[[maybe_unused]] const bool isKnown = [] {
    Types::Register<Workshop>();
    SerializationMappings::RegisterObjectSerializeDeserializeMethods(TypeOf<Workshop>());
    return true;
}();

// A toy in a save that goes from app to app. Each has its own assets; they share one folder.
class SavedAssets : public GameWithFiles {
protected:
    // Only the first app has the ball and the toy. The toy has two AudioSources, and the second
    // can be told by its volume of 0.5. Start comes last because it lists the files written above.
    SavedAssets() {
        SerializationMappings::Initialize();
        std::filesystem::create_directories(shared);
        Write("ours/ball.svg", R"(<svg width="2" height="3"><rect width="2" height="3" fill="#F00"/></svg>)");
        Write("ours/toy.json", R"({"AudioSource": [{}, {"volume": 0.5}]})");
        Write("theirs/settings.json", R"({"type": "ProjectSettings"})");
        Start("ours");
    }

    // Replacing the database destroys the old one before the new one asks for the lock. The
    // identifiers are kept, as they belong to the save and not to the app.
    void Start(const std::string& app) {
        assets.emplace(MakeProviders());
        // The builder has to be there before the first sprite is loaded, so a change of
        // packSprites takes effect at the next Start.
        if (packSprites) assets->sprites.atlassBuilder.emplace(64, 64);
        assets->LockData();
        // The list below is that of the current folder, so the folder has to be set first.
        Assets::SetFolder(folder / app);
        assets->AddContainerData(Assets::List(), identifiers);
    }
    RuntimeAssetDatabase::Providers MakeProviders() const {
        RuntimeAssetDatabase::Providers providers;
        providers.push_back(std::make_unique<AudioClipAssetProvider>(shared));
        providers.push_back(std::make_unique<TextureAssetProvider>(shared));
        return providers;
    }

    // The toy is gone afterwards, so callers mustn't use their reference any more.
    void Save(GameObject& toy) {
        SerializationWriter writer;
        SerializationTree tree(writer, *assets, identifiers);
        GameObject* roots[]{&toy};
        RuntimePrefab::SerializeGameObjects(tree, roots);
        save = writer.GetBytes();
        assets->SaveChanges();
        DestroyNow(&toy);
        std::stringstream file;
        identifiers.Save(file);
        // The file holds just the counter and the remapped ids, so the numbers of living objects
        // are forgotten as they would be at a new start. The database then brings the fresh
        // manager up to date.
        identifiers = ObjectIdentifierManager::Load(file);
        assets->UpdateObjectIdentifierManager(identifiers);
    }
    // The bytes in save stay as they are, so a test may load the same toy several times.
    GameObject& Load() {
        SerializationReader reader(save);
        DeserializationTree tree(reader, *assets, identifiers);
        return *RuntimePrefab::DeserializeGameObjects(tree).at(0);
    }
    // Saved here and opened there.
    GameObject& Send(GameObject& toy, const std::string& app) {
        // Saving comes first, as it needs the database of the app that the toy leaves.
        Save(toy);
        Start(app);
        return Load();
    }

    static GameObject& MakeToy(Sprite* sprite) {
        GameObject& toy = GameObject::Make("toy");
        toy.AddComponent<SpriteRenderer>().sprite = sprite;
        return toy;
    }
    static Sprite* SpriteOf(GameObject& toy) { return toy.GetComponent<SpriteRenderer>()->sprite; }

    const std::string shared = folder / "shared";
    bool packSprites = false;
    // Optional, so that Start can replace it and a test can move it away and keep it.
    std::optional<RuntimeAssetDatabase> assets;
    ObjectIdentifierManager identifiers = ObjectIdentifierManager::Empty();
    Bytes save;
};

}  // namespace

TEST_F(SavedAssets, OfTheGameAreFoundAgain) {
    // Start has already added these assets, so a second time changes nothing.
    EXPECT_FALSE(assets->AddContainerData(Assets::List(), identifiers));
    GameObject& toy = MakeToy(Assets::Load<Sprite>("ball.svg"));
    auto& workshop = toy.AddComponent<Workshop>();
    workshop.plan = Assets::Load<GameObject>("toy.json");
    // Index 1 is the second AudioSource. Saving just the type of the component would lead back to
    // the first one.
    workshop.sounds = As<AudioSource>(workshop.plan->GetComponent(TypeOf<AudioSource>(), 1));

    GameObject& loaded = Send(toy, "ours");
    // The app has the file, so the sprite has to be the same object and not a copy from the
    // stores.
    EXPECT_EQ(SpriteOf(loaded), Assets::Load<Sprite>("ball.svg"));
    auto* found = loaded.GetComponent<Workshop>();
    EXPECT_EQ(found->plan, Assets::Load<GameObject>("toy.json"));
    // Both references have to end in one prefab, not in two copies of it.
    EXPECT_EQ(&found->sounds->GetGameObject(), found->plan);
    EXPECT_EQ(found->sounds->volume, 0.5f);
}

TEST_F(SavedAssets, WithOneHashAreAnError) {
    Assets::SetFolder("assets");
    assets->AddContainerData(Assets::List(), identifiers);
    // The game's own assets have no two names with the same hash.
    EXPECT_EQ(log.Count(LogLevel::Error), 0);

    Assets::SetFolder(folder / "ours");
    errorsExpected = true;
    // With a hash that multiplies by 31 and adds the next letter, 65 * 31 + 97 and 66 * 31 + 66
    // are both 2112. The rest of the two names is equal, so the whole hashes are too.
    Write("ours/Aa.json", "{}");
    Write("ours/BB.json", "{}");
    assets->AddContainerData(Assets::List(), identifiers);
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
}

TEST_F(SavedAssets, TravelToAppsThatLackThem) {
    GameObject& toy = MakeToy(Assets::Load<Sprite>("ball.svg"));
    auto& source = toy.AddComponent<AudioSource>();
    source.clip = New<AudioClip>();
    source.clip->SetSamples({1, 0, 1}, 1, 100);
    auto& workshop = toy.AddComponent<Workshop>();
    workshop.plan = Assets::Load<GameObject>("toy.json");
    workshop.sounds = As<AudioSource>(workshop.plan->GetComponent(TypeOf<AudioSource>(), 1));

    GameObject* there = &Send(toy, "theirs");
    Sprite* sprite = SpriteOf(*there);
    EXPECT_EQ(sprite->GetName(), "ball");
    // The drawing is 2 by 3 and the sprite has twice as many pixels each way. It comes from the
    // stores here, since this app has no such file.
    EXPECT_EQ(sprite->GetRectangle(), (Rect{0, 0, 4, 6}));
    EXPECT_EQ(sprite->GetTexture()->GetPixel(3, 5), (Color32{255, 0, 0, 255}));
    EXPECT_EQ(there->GetComponent<AudioSource>()->clip->GetSamples(), (std::vector<float>{1, 0, 1}));

    // Back home the app's own assets are used again. The prefab returns too, although the other
    // app had no file for it, and so does the reference to its second AudioSource.
    GameObject& back = Send(*there, "ours");
    EXPECT_EQ(SpriteOf(back), Assets::Load<Sprite>("ball.svg"));
    GameObject* plan = back.GetComponent<Workshop>()->plan;
    EXPECT_EQ(plan, Assets::Load<GameObject>("toy.json"));
    EXPECT_EQ(back.GetComponent<Workshop>()->sounds, plan->GetComponent(TypeOf<AudioSource>(), 1));
}

TEST_F(SavedAssets, EndWhenNothingShowsThem) {
    GameObject& toy = MakeToy(Assets::Load<Sprite>("ball.svg"));
    toy.GetComponent<SpriteRenderer>()->sharedMaterial = Material::Make(*Shader::Find("Sprites"), "shiny");
    GameObject& there = Send(toy, "theirs");
    // These references turn false once their object is destroyed, and they don't keep it alive.
    Ref<Sprite> sprite = SpriteOf(there);
    Ref<Texture2D> texture = sprite->GetTexture();
    Ref<Material> material = there.GetComponent<SpriteRenderer>()->sharedMaterial;
    // The toy still shows all three, so nothing may go. After the toy is destroyed, all of them
    // do.
    assets->DestroyUnused();
    EXPECT_TRUE(sprite && texture && material);
    DestroyNow(&there);
    assets->DestroyUnused();
    EXPECT_FALSE(sprite || texture || material);
    // Destroying the objects leaves the stores alone, so the same save can be loaded again.
    EXPECT_EQ(SpriteOf(Load())->GetTexture()->GetHeight(), 6);
}

// In split screen, say.
TEST_F(SavedAssets, AreNotForgottenWhileAnotherAppHasTheDisk) {
    GameObject& toy = MakeToy(Assets::Load<Sprite>("ball.svg"));
    toy.AddComponent<TextMesh>().font = New<Font>();
    toy.GetComponent<TextMesh>()->text = "toy";
    toy.AddComponent<AudioSource>().clip = New<AudioClip>();
    Save(toy);
    // The moved database keeps its lock on the stores. The next Start therefore opens an app that
    // can't get at the disk.
    std::optional<RuntimeAssetDatabase> other = std::move(assets);
    // The other app needs font files to give the text a height. The target is absolute because a
    // relative one would be looked up from the folder of the link.
    std::filesystem::create_directory_symlink(std::filesystem::absolute("assets/fonts"),
                                              folder / "theirs/fonts");
    Start("theirs");
    GameObject& there = Load();
    EXPECT_TRUE(SpriteOf(there));
    EXPECT_TRUE(there.GetComponent<TextMesh>()->font);
    EXPECT_GT(there.GetComponent<TextMesh>()->GetLocalBounds().height, 0);
    // This app couldn't read the texture, but saving the toy again mustn't lose the reference to
    // it.
    Save(there);
    // With the disk free again the real picture appears, 6 pixels high.
    other->UnlockData();
    EXPECT_EQ(SpriteOf(Load())->GetTexture()->GetHeight(), 6);
}

TEST_F(SavedAssets, SpritesCutFromSheetsStayWhereTheyAre) {
    packSprites = true;
    Texture2D& sheet = *Texture2D::Make(16, 8);
    sheet.SetPixel(9, 2, {1, 2, 3, 255});
    // The sprite takes a quarter of a sheet of 16 by 8. As it isn't a whole texture, it isn't
    // moved into an atlas even though packing is on.
    GameObject* toy = &MakeToy(Sprite::Make(sheet, {8, 0, 8, 4}, {0.25f, 0.75f}, 50, {1, 0, 2, 0}));
    // Several journeys would show a rectangle, pivot or border that shifts a little each time.
    for (int i = 0; i < 3; ++i) {
        toy = &Send(*toy, "theirs");
        Sprite* sprite = SpriteOf(*toy);
        EXPECT_EQ(sprite->GetRectangle(), (Rect{8, 0, 8, 4}));
        // 0.25 of the width 8 and 0.75 of the height 4.
        EXPECT_EQ(sprite->GetPivot(), (Vector2{2, 3}));
        EXPECT_EQ(sprite->GetPixelsPerUnit(), 50);
        EXPECT_EQ(sprite->GetBorder(), (Vector4{1, 0, 2, 0}));
        EXPECT_EQ(sprite->GetTexture()->GetPixel(9, 2), (Color32{1, 2, 3, 255}));
    }
}

TEST_F(SavedAssets, SmallSpritesArePackedWhileARoomLoads) {
    GameObject& toy = MakeToy(Assets::Load<Sprite>("ball.svg"));
    Material* material = Material::Make(*Shader::Find("Sprites"), "shiny");
    // The material uses the sprite's texture directly. It needs the whole texture and couldn't do
    // with a place in an atlas.
    material->Set(Shader::PropertyToID("texture"), TextureSlot{SpriteOf(toy)->GetTexture(), {}, {1, 1}});
    toy.GetComponent<SpriteRenderer>()->sharedMaterial = material;
    Save(toy);

    packSprites = true;
    Start("theirs");
    GameObject& there = Load();
    Sprite* sprite = SpriteOf(there);
    // The place starts at 2, 2 because of the border around each packed sprite. The pivot counts
    // from the sprite's own corner and stays in the middle.
    EXPECT_EQ(sprite->GetRectangle(), (Rect{2, 2, 4, 6}));
    EXPECT_EQ(sprite->GetPivot(), (Vector2{2, 3}));
    // A second toy shares the packed sprite instead of taking up more room.
    EXPECT_EQ(SpriteOf(Load()), sprite);
    // The atlas is 64 wide. The sprite ends at column 2 + 4 - 1 = 5 and row 2 + 6 - 1 = 7, so row
    // 8 already is empty border.
    EXPECT_EQ(sprite->GetTexture()->ReadPixels()[7 * 64 + 5], (Color32{255, 0, 0, 255}));
    EXPECT_EQ(sprite->GetTexture()->ReadPixels()[8 * 64 + 5], (Color32{0, 0, 0, 0}));

    material = there.GetComponent<SpriteRenderer>()->sharedMaterial;
    auto& slot = std::get<TextureSlot>(*material->Find(Shader::PropertyToID("texture")));
    ASSERT_TRUE(slot.texture);
    // A height of 6 shows that this is the texture itself, as the atlas would have 64.
    EXPECT_EQ(slot.texture->GetHeight(), 6);

    // Saving a packed sprite keeps its own picture and not its place in the atlas, so without
    // packing it starts at 0, 0 again.
    packSprites = false;
    EXPECT_EQ(SpriteOf(Send(there, "theirs"))->GetRectangle(), (Rect{0, 0, 4, 6}));
}

TEST_F(SavedAssets, MaterialsComeBackAsTheyWere) {
    int color = Shader::PropertyToID("color"), texture = Shader::PropertyToID("texture");
    Material* material = Material::Make(*Shader::Find("Water/Deep"), "pond");
    material->Set(color, Color{0.1f, 0.2f, 0.3f, 0.4f});
    // A slot without a texture still has to keep its offset and scale.
    material->Set(texture, TextureSlot{nullptr, {1, 2}, {3, 4}});
    material->keywords = {{"WAVES", true}, {"FOAM", false}};
    material->renderQueue = 2000;
    material->enableInstancing = true;
    GameObject& toy = MakeToy(nullptr);
    toy.GetComponent<SpriteRenderer>()->sharedMaterial = material;

    Material* loaded = Send(toy, "theirs").GetComponent<SpriteRenderer>()->sharedMaterial;
    // This material was made in play and has no file, so it comes back as a new object.
    ASSERT_TRUE(loaded && loaded != material);
    EXPECT_EQ(loaded->GetName(), "pond");
    EXPECT_EQ(loaded->GetShader()->GetName(), "Water/Deep");
    EXPECT_EQ(loaded->GetColor(), material->GetColor());
    EXPECT_EQ(std::get<TextureSlot>(*loaded->Find(texture)).scale, (Vector2{3, 4}));
    ASSERT_EQ(loaded->keywords.size(), 2u);
    EXPECT_TRUE(loaded->keywords[0].isEnabled);
    EXPECT_EQ(loaded->keywords[1].name, "FOAM");
    EXPECT_FALSE(loaded->keywords[1].isEnabled);
    EXPECT_EQ(loaded->renderQueue, 2000);
    EXPECT_TRUE(loaded->enableInstancing);
}

TEST_F(SavedAssets, AMaterialOfTheGameStaysItselfAndKeepsOnlyWhatPlayChanged) {
    Write("ours/pond.json", R"({"type": "Material", "shader": "Water/Deep", "color": "#0000FF"})");
    // The file was written after the first start, so the app has to start again to list it.
    Start("ours");
    auto* pond = Assets::Load<Material>("pond.json");
    const int color = Shader::PropertyToID("color");
    const Color blue = pond->GetColor(), green{0, 1, 0, 1}, red{1, 0, 0, 1};
    // Saves the toy with one color in the material and changes it to another before loading. The
    // color afterwards tells whether the save or the material had its way.
    const auto saveAndLoad = [&](Color saved, Color now) {
        GameObject& toy = MakeToy(nullptr);
        toy.GetComponent<SpriteRenderer>()->sharedMaterial = pond;
        pond->Set(color, saved);
        Save(toy);
        pond->Set(color, now);
        EXPECT_EQ(Load().GetComponent<SpriteRenderer>()->sharedMaterial, pond);
        return pond->GetColor();
    };
    // Green differs from the blue in the file, so it was saved and replaces what the material has
    // now.
    EXPECT_EQ(saveAndLoad(green, blue), green);
    // Blue is what the file says, so no color was saved and the present red stays.
    EXPECT_EQ(saveAndLoad(blue, red), red);  // as a newer version of the game has it
}
