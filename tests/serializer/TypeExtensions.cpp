/*
 * Looks types up by identifier and back, and formats their names for generated code. A nested type
 * that has a name but is never registered serves as the counterexample for the lookup and as the
 * sample for the formats.
 */
#include "serializer/TypeExtensions.h"

#include <gtest/gtest.h>

#include "engine/objects/GameObject.h"

namespace {

struct Particles {
    struct Settings {
        static constexpr TypeName Stored{"Core", "Framework.Core.EnvironmentParticles+Settings"};
    };
};

}  // namespace

TEST(TypeExtensions, KnowRegisteredTypesByIdentifier) {
    const Type& type = TypeOf<GameObject>();
    EXPECT_EQ(TypeExtensions::GetTypeID(type), type.name.Id());
    EXPECT_EQ(TypeExtensions::GetTypeFromID(type.name.Id()), &type);
    // Types that aren't registered give 0, and 0 leads to no type, so it can stand for "unknown".
    EXPECT_EQ(TypeExtensions::GetTypeID(TypeOf<Particles::Settings>()), 0);
    EXPECT_EQ(TypeExtensions::GetTypeID(TypeOf<List<int>>()), 0);
    EXPECT_EQ(TypeExtensions::GetTypeFromID(0), nullptr);
}

TEST(TypeExtensions, MakeNamesForGeneratedCode) {
    const Type& type = TypeOf<Particles::Settings>();
    EXPECT_EQ(TypeExtensions::FullNameSafeFormat(type), "Framework_Core_EnvironmentParticles_Settings");
    EXPECT_EQ(TypeExtensions::FullNameNiceFormat(type), "Framework.Core.EnvironmentParticles.Settings");
    // The namespace is put before a name that already contains it, so it appears twice.
    EXPECT_EQ(TypeExtensions::FullNameNiceFormatAndNamespace(type),
              "Framework.Core.Framework.Core.EnvironmentParticles.Settings");
    EXPECT_TRUE(TypeExtensions::CanGenerateSerializer(type));
    EXPECT_FALSE(TypeExtensions::CanGenerateSerializer(TypeOf<Text>()));
}
