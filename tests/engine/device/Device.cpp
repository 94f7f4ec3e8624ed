/*
 * Checks what the engine keeps on and asks of the machine it runs on: stored settings, files,
 * dates, the device's ID, the data folder and the opening of links. The fixture points the app's
 * data path at a temporary folder, and Restart makes the settings be read from their file again.
 * Some tests change environment variables, which belong to the whole process, and put them back
 * before they end.
 */
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/device/Application.h"
#include "engine/device/Files.h"
#include "engine/device/Machine.h"
#include "engine/device/StoredSettings.h"
#include "tests/Game.h"

namespace {

class Device_ : public testing::Test {
protected:
    Device_() { Application::SetPersistentDataPath(folder / "app"); }
    ~Device_() override {
        // The path is reset first, so that nothing is looked up in a folder that is about to go.
        Application::SetPersistentDataPath("");
        std::filesystem::remove_all(folder);
    }
    // As if the app had been started again.
    void Restart() {
        // Going to another folder and asking there makes the settings let go of what they hold, so
        // later answers have to come from the file.
        Application::SetPersistentDataPath(folder / "other");
        StoredSettings::Has("");
        Application::SetPersistentDataPath(folder / "app");
    }

    LogRecorder log;
    std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("device" + std::to_string(getpid()));
};

}  // namespace

TEST_F(Device_, SettingsOutliveTheRun) {
    // Quotes, a line break and a letter of two bytes have to come through the writing and reading
    // unchanged.
    const std::string name = "Zo\xC3\xAB \"1\"\n";
    StoredSettings::Set("HIGHSCORE", 12);
    StoredSettings::Set("name", name);
    StoredSettings::Set("gone", 1);
    StoredSettings::Delete("gone");
    Restart();
    EXPECT_EQ(StoredSettings::Get("HIGHSCORE", 0), 12);
    EXPECT_EQ(StoredSettings::Get("name", ""), name);
    // The kind of the default decides which kind is wanted; a stored value of another kind counts
    // as missing.
    EXPECT_EQ(StoredSettings::Get("name", 7), 7) << "a text is no number";
    EXPECT_FALSE(StoredSettings::Has("gone"));
    StoredSettings::DeleteAll();
    Restart();
    EXPECT_FALSE(StoredSettings::Has("HIGHSCORE"));
    EXPECT_TRUE(log.lines.empty());
}

TEST_F(Device_, DamagedSettingsAreNone) {
    // This also creates the app's folder, into which the damaged files are written below.
    StoredSettings::Set("HIGHSCORE", 12);
    // JSON that breaks off, JSON that is no record, and a byte that can't occur in UTF-8. Each
    // gives one warning and the default value.
    for (const char* damaged : {"{\"HIGHSCORE\": 1", "[1]", "\xFF"}) {
        std::ofstream(folder / "app/settings.json") << damaged;
        Restart();
        EXPECT_EQ(StoredSettings::Get("HIGHSCORE", 0), 0);
    }
    EXPECT_EQ(log.Count(LogLevel::Warning), 3);
    // A damaged file must not stand in the way of new settings.
    StoredSettings::Set("HIGHSCORE", 13);
    Restart();
    EXPECT_EQ(StoredSettings::Get("HIGHSCORE", 0), 13);
}

TEST_F(Device_, AppsThatWriteTheSameFileDontMeet) {
    const std::string path = folder / "shared/news", victim = folder / "victim";
    std::filesystem::create_directories(folder / "shared");
    std::ofstream(victim) << "precious";
    // Both the file and a likely name for its unfinished version are links to the victim. Whoever
    // wrote through them would change it, so a replacement has to put a new file in the link's
    // place.
    for (const char* link : {"/shared/news", "/shared/news.new"})
        std::filesystem::create_symlink(victim, folder.string() + link);

    // The lengths differ, so a mixture of both writers or a text cut short would equal neither.
    // Both texts outlive the threads, which hold references to them.
    const std::string texts[] = {std::string(100'000, 'a'), std::string(300'000, 'b')};
    std::vector<std::thread> apps;
    for (const std::string& text : texts)
        apps.emplace_back([&] {
            for (int time = 0; time < 50; ++time) EXPECT_TRUE(Files::ReplaceText(path, text));
        });
    for (std::thread& app : apps) app.join();
    EXPECT_TRUE(std::ranges::count(texts, Files::ReadText(path)));
    EXPECT_EQ(Files::ReadText(victim), "precious");
}

TEST_F(Device_, WhatAKillLeftUnfinishedGoes) {
    // One is unfinished and old, one unfinished but new, one old but whole. Just the first may go,
    // as the second could still be in the making by another app.
    const std::filesystem::path old = folder / "a/old.room.new-1", fresh = folder / "fresh.new-2",
                                whole = folder / "a/old.room";
    std::filesystem::create_directories(folder / "a");
    for (const auto& path : {old, fresh, whole}) std::ofstream(path) << "text";
    for (const auto& path : {old, whole})
        std::filesystem::last_write_time(path,
                                         std::filesystem::last_write_time(path) - std::chrono::hours(2));
    Files::RemoveUnfinished(folder);
    EXPECT_FALSE(std::filesystem::exists(old));
    EXPECT_TRUE(std::filesystem::exists(fresh) && std::filesystem::exists(whole));
}

TEST_F(Device_, DatesAreWrittenAndReadBack) {
    using namespace std::chrono;
    const local_days date(2024y / December / 18);
    EXPECT_EQ(ToText(date), "12/18/2024");
    EXPECT_EQ(ParseDate("12/18/2024"), date);
    // Nothing, a month 18, a day that February lacks, a space too many, and no date at all.
    for (const char* wrong : {"", "18/12/2024", "2/30/2024", "12/18/2024 ", "yesterday"})
        EXPECT_EQ(ParseDate(wrong), std::nullopt) << wrong;
    // An hour before midnight is still the same day, so the time must be cut down to the day and
    // not rounded.
    Machine::SetTime(date + 23h);
    EXPECT_EQ(Machine::GetDate(), date);
    // This gives the real clock back, which the tests after this one need as well.
    Machine::SetTime({});
    EXPECT_GT(Machine::GetDate(), date);
}

TEST_F(Device_, ItStaysTheSameDevice) {
    const std::string id = Machine::GetID();
    EXPECT_EQ(id.size(), 32u);
    StoredSettings::DeleteAll();
    // The ID must not depend on the stored settings, which were just deleted.
    EXPECT_EQ(Machine::GetID(), id);
    EXPECT_EQ(Machine::GetAcceleration(), Vector3());
}

TEST_F(Device_, AnEmptyNameIsNoHome) {
    // A variable that isn't set can't be made into a string, so it is read as an empty one.
    auto get = [](const char* name) { return std::string(getenv(name) ? getenv(name) : ""); };
    const std::string data = get("XDG_DATA_HOME"), home = get("HOME");
    setenv("XDG_DATA_HOME", "", true);
    setenv("HOME", folder.c_str(), true);
    // An empty path makes the folder be worked out anew from the environment. An empty
    // XDG_DATA_HOME counts as not set, so HOME is used, and when that is empty too there is no
    // folder.
    Application::SetPersistentDataPath("");
    EXPECT_EQ(Application::GetPersistentDataPath(), folder / ".local/share/PlayWorld/data/playworld/files");
    setenv("HOME", "", true);
    Application::SetPersistentDataPath("");
    EXPECT_EQ(Application::GetPersistentDataPath(), "");
    setenv("XDG_DATA_HOME", data.c_str(), true);
    setenv("HOME", home.c_str(), true);
}

TEST_F(Device_, ALinkIsOneArgument) {
    std::filesystem::create_directories(folder / "bin");
    const std::string opened = folder / "opened", program = folder / "bin/xdg-open";
    // Stands in for the system's program and writes each argument with a bar after it. The file is
    // moved to its name when done, so once it exists it is whole.
    std::ofstream(program) << "#!/bin/sh\nprintf '%s|' \"$@\" > " << opened << ".new && mv " << opened
                           << ".new " << opened;
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    const std::string path = getenv("PATH");
    // The folder goes to the front, so that this program is found before the system's own.
    setenv("PATH", (folder / "bin:").string().append(path).c_str(), true);

    // A shell would cut this at the signs or run parts of it; arriving as one argument, it leaves
    // a single bar at the end.
    const std::string link = "https://example.org/?a=1&b='x y';touch$(id)";
    EXPECT_TRUE(Machine::OpenLink(link));
    // The program runs on its own, so its file is waited for, up to 500 times 10 milliseconds, or
    // 5 seconds.
    for (int i = 0; i < 500 && !std::filesystem::exists(opened); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_EQ(Files::ReadText(opened), link + "|");
    // None of these may reach the program: no web address, an option, a file, a path, and three in
    // which the numbers aren't plainly the host.
    for (const char* wrong :
         {"", "--version", "file:///etc/passwd", "/bin/sh", "http://127.0.0.1:80@elsewhere/",
          "http://elsewhere\\@127.0.0.1/", "http://127.0.0.1.elsewhere/"})
        EXPECT_FALSE(Machine::OpenLink(wrong)) << wrong;
    setenv("PATH", path.c_str(), true);
}
