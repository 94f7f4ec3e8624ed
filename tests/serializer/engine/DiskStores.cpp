/*
 * Saves textures and sounds in files through the disk stores and loads them again, with intact,
 * cut and damaged files and with two stores on one folder. An asset given to SaveAsset stays in
 * memory until SaveChanges writes it, which needs the lock from LockData. The fixture makes a
 * folder for the tests and removes it afterwards.
 */
#include <filesystem>
#include <fstream>

#include "engine/drawing/Texture2D.h"
#include "engine/sound/AudioClip.h"
#include "serializer/engine/AudioClipAssetProvider.h"
#include "serializer/engine/TextureAssetProvider.h"
#include "tests/Damage.h"
#include "tests/Game.h"

namespace {

Texture2D& MakeTexture(Color32 color) {
    Texture2D& texture = *Texture2D::Make(2, 3, color);
    texture.SetName("picture");
    return texture;
}

class DiskStores : public Game {
protected:
    DiskStores() { std::filesystem::create_directories(folder); }
    ~DiskStores() override { std::filesystem::remove_all(folder); }

    Color32 ColorOf(DiskAssetProvider& store, std::uint32_t runtimeIdentifier) {
        auto* texture = static_cast<Texture2D*>(store.LoadAsset(runtimeIdentifier));
        // The default color stands for "not found", so the colors used by the tests have to differ
        // from it.
        return texture ? texture->GetPixel(1, 1) : Color32{};
    }

    // What can't be read any more is written anew, whatever state the file is in.
    template <class Store>
    void MendDamaged(Object& asset, const std::string& path) {
        // A new store each time makes sure that everything is read from the file and not from
        // memory. Loading comes before saving so that the damaged records are really read.
        auto loadAndSave = [&] {
            Store store(folder);
            store.LockData();
            for (std::uint32_t id : {1, 2, 3}) {
                DestroyNow(store.LoadAsset(id));
                store.SaveAsset(asset, id);
            }
            store.SaveChanges();
        };
        loadAndSave();
        // These are the bytes of an intact file, from which each damaged one is made.
        std::ifstream stream(path, std::ios::binary);
        std::vector<std::uint8_t> whole(std::istreambuf_iterator<char>(stream), {});
        ReadDamaged({whole}, [&](auto& damaged) {
            // The stream is a temporary and closes at the end of this statement, so the bytes are
            // in the file before a store opens it.
            std::ofstream(path, std::ios::binary)
                .write(reinterpret_cast<const char*>(damaged.data()), damaged.size());
            loadAndSave();
            Store store(folder);
            store.LockData();
            for (std::uint32_t id : {1, 2, 3}) EXPECT_TRUE(store.LoadAsset(id));
            Objects::EndOfFrame(0);
            log.lines.clear();
        });
    }

    // In memory: thousands of truncated files would wait for the disk.
    const std::string folder = "/dev/shm/play-world-" + std::to_string(getpid());
    const std::string file = folder + "/TextureAssetProvider.bin";
    static constexpr Color32 Red{255, 0, 0, 255}, Green{0, 255, 0, 200}, Blue{0, 0, 255, 255};
};

}  // namespace

TEST_F(DiskStores, KeepTexturesAsTheyAre) {
    TextureAssetProvider store(folder);
    Texture2D& texture = MakeTexture(Green);
    texture.SetPixel(0, 2, Red);
    texture.wrapModeV = TextureWrapMode::Repeat;
    texture.anisoLevel = 4;
    texture.hasMipmaps = true;
    store.SaveAsset(texture, 0);
    // Before the changes are written, the store hands back the very object it was given, and there
    // is no file yet.
    EXPECT_EQ(store.LoadAsset(0), &texture);
    EXPECT_FALSE(std::filesystem::exists(file));

    store.LockData();
    store.SaveChanges();
    auto* loaded = static_cast<Texture2D*>(store.LoadAsset(0));
    // Once written, the texture is read from the file as a new object.
    ASSERT_TRUE(loaded && loaded != &texture);
    EXPECT_EQ(loaded->ReadPixels(), texture.ReadPixels());
    EXPECT_EQ(loaded->GetName(), "picture");
    EXPECT_EQ(loaded->wrapModeU, TextureWrapMode::Clamp);
    EXPECT_EQ(loaded->wrapModeV, TextureWrapMode::Repeat);
    EXPECT_EQ(loaded->anisoLevel, 4);
    EXPECT_TRUE(loaded->hasMipmaps);
    EXPECT_THROW(TextureAssetProvider(folder + "/nowhere"), std::runtime_error);
}

TEST_F(DiskStores, KeepSoundsAsTheyAre) {
    AudioClipAssetProvider store(folder);
    AudioClip& clip = *New<AudioClip>();
    clip.SetName("bell");
    clip.SetSamples({1, -1, 0.5f, 0, 7, -7}, 2, 100);
    store.SaveAsset(clip, 5);
    store.LockData();
    store.SaveChanges();
    auto* loaded = static_cast<AudioClip*>(store.LoadAsset(5));
    ASSERT_TRUE(loaded);
    // Samples are stored as whole numbers up to 32767. 0.5 becomes 16383.5, is cut to 16383 and
    // comes back slightly smaller, while 7 and -7 are limited to 1 and -1.
    EXPECT_EQ(loaded->GetSamples(), (std::vector<float>{1, -1, 16383 / 32767.f, 0, 1, -1}));
    EXPECT_EQ(loaded->GetName(), "bell");
    EXPECT_EQ(loaded->GetChannels(), 2);
    // Six samples in two channels are three moments, at 100 a second.
    EXPECT_FLOAT_EQ(loaded->GetLength(), 0.03f);
}

TEST_F(DiskStores, LoseNothingWhenAnAppDiesWhileWriting) {
    // Each call is like an app that starts, saves one texture and ends.
    auto write = [&](Color32 color, std::uint32_t runtimeIdentifier) {
        TextureAssetProvider store(folder);
        store.LockData();
        store.SaveAsset(MakeTexture(color), runtimeIdentifier);
        store.SaveChanges();
    };
    write(Red, 1);
    // The first record ends at this size. All sizes from here up to the full one cut into the
    // second record or leave it out.
    auto whole = std::filesystem::file_size(file);
    write(Green, 2);
    auto all = std::filesystem::file_size(file);
    // Whatever the cut, the record before it has to survive, the cut one is gone, and a new one
    // can be added and read.
    for (auto size = all - 1; size >= whole; --size) {
        std::filesystem::resize_file(file, size);
        write(Blue, 3);
        TextureAssetProvider store(folder);
        store.LockData();
        ASSERT_EQ(ColorOf(store, 1), Red) << size;
        ASSERT_EQ(ColorOf(store, 2), Color32()) << size;
        ASSERT_EQ(ColorOf(store, 3), Blue) << size;
        // Puts the file back to two complete records before the next cut.
        std::filesystem::resize_file(file, whole);
        write(Green, 2);
    }
    log.lines.clear();
    std::filesystem::resize_file(file, all - 1);
    // The first start warns and mends the file, so the next two find nothing to warn about.
    for (int start = 0; start < 3; ++start) TextureAssetProvider(folder).LockData();
    EXPECT_EQ(log.Count(LogLevel::Warning), 1);
}

TEST_F(DiskStores, AreUsedInTurns) {
    TextureAssetProvider ours(folder), theirs(folder);
    theirs.LockData();
    // The other store has the lock, so this one gets none and warns.
    ours.LockData();
    EXPECT_EQ(log.Count(LogLevel::Warning), 1);
    ours.SaveAsset(MakeTexture(Red), 1);
    ours.SaveAsset(MakeTexture(Red), 2);
    // Without the lock nothing reaches the file, but what was saved here can still be loaded from
    // memory.
    ours.SaveChanges();
    EXPECT_EQ(ColorOf(ours, 1), Red);
    theirs.SaveAsset(MakeTexture(Blue), 2);
    theirs.SaveChanges();
    EXPECT_EQ(ColorOf(ours, 3), Color32());

    theirs.UnLockData();
    // With the lock free, the waiting texture 1 is written. For 2 the file already has the other
    // store's blue one, which wins over the red one waiting here.
    ours.SaveChanges();
    EXPECT_EQ(ColorOf(ours, 1), Red);
    EXPECT_EQ(ColorOf(ours, 2), Blue);
    ours.UnLockData();
    // After unlocking, the store no longer finds what it wrote.
    EXPECT_EQ(ColorOf(ours, 1), Color32());
    EXPECT_EQ(log.Count(LogLevel::Warning), 1);
}

TEST_F(DiskStores, DropBrokenRecords) {
    errorsExpected = true;
    TextureAssetProvider store(folder);
    store.LockData();
    store.SaveAsset(MakeTexture(Red), 1);
    store.SaveAsset(MakeTexture(Green), 2);
    store.SaveChanges();
    // Opening for both reading and writing keeps the rest of the file, where writing alone would
    // empty it. The four bytes fall into the first record, and the length stays the same.
    std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(70).write("oops", 4);
    EXPECT_EQ(store.LoadAsset(1), nullptr);
    EXPECT_TRUE(log.Has(LogLevel::Error, "record 1"));
    // One broken record doesn't stop the store from reading those behind it.
    EXPECT_EQ(ColorOf(store, 2), Green);

    store.SaveAsset(MakeTexture(Blue), 1);
    store.SaveChanges();
    // Locking again shows that the new record is found in the file in place of the broken one.
    store.UnLockData();
    store.LockData();
    EXPECT_EQ(ColorOf(store, 1), Blue);
}

TEST_F(DiskStores, MendDamagedFiles) {
    errorsExpected = true;
    AudioClip& clip = *New<AudioClip>();
    clip.SetSamples({0, 1, 0, 1}, 2, 100);
    MendDamaged<AudioClipAssetProvider>(clip, folder + "/AudioClipAssetProvider.bin");
    MendDamaged<TextureAssetProvider>(MakeTexture(Red), file);
}
