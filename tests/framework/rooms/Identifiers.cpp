/*
 * Checks that saved things can be found again: objects by Guid, components by a pair of numbers,
 * texts by hash. The first test loads a save beside its original, so that two objects share a key,
 * and follows which of them is found.
 */
#include <unordered_set>

#include "engine/objects/Lifecycle.h"
#include "framework/rooms/ComponentIdentifier.h"
#include "framework/rooms/StaticReference.h"
#include "framework/rooms/StringRemapper.h"
#include "tests/serializer/engine/Saves.h"

using Identifiers = Saves;

TEST_F(Identifiers, AnObjectIsFoundByItsKeyAfterASave) {
    errorsExpected = true;
    constexpr Guid key{1, 2, 3}, other{4};
    StaticReference* piano = nullptr;
    {
        HooksHeld held;
        piano = &GameObject::Make("piano").AddComponent<StaticReference>();
        piano->guid = key;
    }
    EXPECT_EQ(StaticReference::Find(key), piano);
    Save({&piano->GetGameObject()});
    GameObject& copy = *Load().at(0);  // now there are two
    EXPECT_EQ(StaticReference::Find(key), copy.GetComponent<StaticReference>());
    // The entry already belongs to the copy, so the end of the original must not remove it.
    DestroyNow(&piano->GetGameObject());
    EXPECT_EQ(StaticReference::Find(key), copy.GetComponent<StaticReference>());
    EXPECT_EQ(StaticReference::Find(other), nullptr);
    EXPECT_EQ(log.Count(LogLevel::Error), 2);
    DestroyNow(&copy);
    EXPECT_EQ(StaticReference::Find(key), nullptr);
}

TEST_F(Identifiers, ComponentsAndTextsHaveNumbers) {
    EXPECT_EQ((ComponentIdentifier{5, 7}.ToString()), "5:5 7:7");
    std::unordered_set<ComponentIdentifier> known{{5, 7}, ComponentIdentifier::Uninitialized};
    EXPECT_TRUE(known.contains({5, 7}));
    // Both numbers count: sharing the 5 isn't enough.
    EXPECT_FALSE(known.contains({5, 8}) || known.contains(ComponentIdentifier::Invalid));

    EXPECT_TRUE(StringRemapper::GetFromId(StringRemapper::GetHash("never added")).IsNone());
    EXPECT_EQ(StringRemapper::GetFromId(StringRemapper::Add("abc")), "abc");
}
