/*
 * Numbers objects through the manager, saves it to a stream, loads it back and compares
 * identifiers and bytes. Loaded and Saved keep all of this in strings. The saved form is a counter
 * followed by pairs of an identifier and a remapped id, four bytes each with the lowest byte
 * first.
 */
#include "serializer/ObjectIdentifierManager.h"

#include <gtest/gtest.h>

#include <sstream>

namespace {

using namespace std::string_literals;

// The bytes include zeros, so literals passed here need the s suffix to keep their full length.
ObjectIdentifierManager Loaded(const std::string& file) {
    std::istringstream stream(file);
    return ObjectIdentifierManager::Load(stream);
}

std::string Saved(const ObjectIdentifierManager& manager) {
    std::ostringstream stream;
    manager.Save(stream);
    return stream.str();
}

}  // namespace

TEST(ObjectIdentifierManager, NumbersObjectsOnce) {
    auto manager = ObjectIdentifierManager::Empty();
    // An empty manager's counter stands at 1, so the first number given out is 2.
    EXPECT_EQ(manager.GetUpdatedIdentifier(-7), 2u);
    EXPECT_EQ(manager.GetUpdatedIdentifier(-8), 3u);
    EXPECT_EQ(manager.GetUpdatedIdentifier(-7), 2u);
    // Replacing 2 by 90 forgets 2 but leaves the counter at 3, so after the removal the object
    // gets 4.
    manager.AddExistingIdentifier(-7, 90);
    EXPECT_EQ(manager.GetUpdatedIdentifier(-7), 90u);
    EXPECT_TRUE(manager.ContainsIdentifier(90));
    EXPECT_FALSE(manager.ContainsIdentifier(2));
    EXPECT_TRUE(manager.RemoveIdentifier(-7));
    EXPECT_EQ(manager.GetUpdatedIdentifier(-7), 4u);
}

TEST(ObjectIdentifierManager, KeepsItsCounterAndAssetsInAFile) {
    auto empty = ObjectIdentifierManager::Empty();
    EXPECT_TRUE(empty.RequiresSave());
    EXPECT_EQ(Saved(empty), "\1\0\0\0"s);

    // The counter is 57, then come 5 for 12345 and 6 for -1. The next new number is therefore 58.
    std::string file =
        "\x39\0\0\0"
        "\5\0\0\0"
        "\x39\x30\0\0"
        "\6\0\0\0"
        "\xFF\xFF\xFF\xFF"s;
    auto manager = Loaded(file);
    std::uint32_t identifier = 0;
    EXPECT_TRUE(manager.GetRemappedId(12345, identifier));
    EXPECT_EQ(identifier, 5u);
    EXPECT_FALSE(manager.RequiresSave());
    EXPECT_EQ(Saved(manager), file);
    EXPECT_EQ(manager.GetUpdatedIdentifier(1), 58u);
    EXPECT_TRUE(manager.RequiresSave());

    // These are too short for the counter or have one byte left over.
    for (const std::string& damaged : {""s, "123"s, "12345"s, file + "1"})
        EXPECT_THROW(Loaded(damaged), std::runtime_error);
}

TEST(ObjectIdentifierManager, NeverGivesOutWhatMayBeInUse) {
    auto manager = ObjectIdentifierManager::Empty();
    manager.RaiseCounter(500);
    manager.RaiseCounter(400);
    EXPECT_EQ(manager.GetUpdatedIdentifier(1), 501u);
    constexpr std::uint32_t highest = ObjectIdentifierManager::Highest;
    // One number is left. After it new objects fail, while a known one still gets its own.
    manager.RaiseCounter(highest - 1);
    EXPECT_EQ(manager.GetUpdatedIdentifier(2), highest);
    EXPECT_THROW(manager.GetUpdatedIdentifier(3), std::overflow_error);
    EXPECT_EQ(manager.GetUpdatedIdentifier(2), highest);
}

TEST(ObjectIdentifierManager, TakesImpossibleNumbersInItsFileForDamage) {
    // 0xFFFFFFFE lies above the highest number, so its pair is dropped and counting goes on from
    // 5, the largest that remains.
    auto manager = Loaded(
        "\0\xCA\x9A\x3B"  // the highest of all
        "\5\0\0\0"
        "\1\0\0\0"
        "\xFE\xFF\xFF\xFF"
        "\2\0\0\0"s);
    std::uint32_t identifier = 0;
    EXPECT_FALSE(manager.GetRemappedId(2, identifier));
    EXPECT_TRUE(manager.GetRemappedId(1, identifier));
    EXPECT_EQ(manager.GetUpdatedIdentifier(70), 6u);
    EXPECT_TRUE(manager.RequiresSave());
}

TEST(ObjectIdentifierManager, TakesInWhatAnotherAppWrote) {
    auto manager = Loaded(
        "\x10\0\0\0"
        "\5\0\0\0"
        "\1\0\0\0"s);
    manager.AddExistingIdentifier(-3, 9);
    // Object 70 gets 0x11, one above the counter. The merge takes the larger counter, 0x20, and
    // puts the pair that the file lacks behind the file's own.
    manager.AddRemappedId(2, manager.GetUpdatedIdentifier(70));
    std::string file =
        "\x20\0\0\0"
        "\5\0\0\0"
        "\1\0\0\0"
        "\x1F\0\0\0"
        "\3\0\0\0"s;
    manager.Merge(Loaded(file));
    EXPECT_EQ(Saved(manager), file +
                                  "\x11\0\0\0"
                                  "\2\0\0\0"s);
    EXPECT_TRUE(manager.RequiresSave());
    EXPECT_EQ(manager.GetUpdatedIdentifier(-3), 9u);
    EXPECT_EQ(manager.GetUpdatedIdentifier(-4), 0x21u);
}
