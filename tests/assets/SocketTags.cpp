/*
 * Looks up four socket tags by name and expects null for a lower-case spelling, so names must
 * match in upper and lower case.
 */
#include "framework/core/SocketTag.h"
#include "tests/Game.h"

using SocketTags = Game;

TEST_F(SocketTags, AreFoundByTheNamesThatCodeAsksFor) {
    for (const char* name : {"AREA_CHARACTER_SITTING", "CHARACTER_MOUTH", "KITCHEN_OVEN", "SANITARY_TRASHCAN"}) {
        SocketTag* tag = SocketTagValues::GetSocketTag(name);
        ASSERT_TRUE(tag) << name;
        EXPECT_EQ(tag->GetName(), name);
    }
    EXPECT_EQ(SocketTagValues::GetSocketTag("character_mouth"), nullptr);
}
