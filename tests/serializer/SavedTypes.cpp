/*
 * Checks the list of saved types against the text table, the serializer cache against the general
 * lookup, and the registered types against both. The first two compare order as well as content,
 * so moving an entry in a list fails here even if nothing is missing.
 */
#include "serializer/SavedTypes.h"

#include <fstream>

#include "engine/objects/Scene.h"
#include "serializer/SerializerMethodsAndroid.h"
#include "serializer/WithoutSavedForm.h"
#include "tests/serializer/engine/Saves.h"

class SavedTypesOfAllFloors : public Saves {};

// The table's first part names them, each with its module.
TEST_F(SavedTypesOfAllFloors, ComeInTheOrderThatLasts) {
    std::vector<std::string> expected, found;
    std::ifstream table("tests/serializer/saved-fields.txt");
    for (std::string line; std::getline(table, line);)
        if (!line.starts_with('#') && !line.starts_with(' ') && line.find(", ") != line.npos)
            expected.push_back(line);
    for (const Type* type : SavedTypes::All()) {
        std::string name = std::string(type->name.full) + ", " + std::string(type->name.module);
        // Types outside the table are passed over, so they may stand anywhere in the list without
        // disturbing the comparison.
        if (std::ranges::count(expected, name)) found.push_back(std::move(name));  // others are ours alone
    }
    // If the table couldn't be read, both lists would be empty and equal. The fixed number catches
    // that, and has to change along with the table.
    EXPECT_EQ(expected.size(), 188);
    EXPECT_EQ(found, expected);
}

TEST_F(SavedTypesOfAllFloors, AreKnownWithoutLookingWhereNothingDerivesFromThem) {
    std::string cached;
    for (const auto* data : SerializerMethodsAndroid::GetCache()) {
        // The cache has to hold the very same entry that the lookup finds, not an equal one.
        EXPECT_EQ(data, SerializationMappings::GetObjectSerializer(*data->type));
        cached += std::string(data->type->name.Simple()) + " ";
    }
    EXPECT_EQ(cached,
              "AudioSource AudioClip GameObject Draggable Rigidbody2D SortingGroup SkinTag SpriteRenderer "
              "SocketTag "
              "Sprite CharacterTag Outfit CharacterFace KeyTag ParticleSystemEntity ParticleSystem Texture2D "
              "Camera "
              "LiquidPouringMachine DraggableInteractionsCustomizer PolygonCollider2D SocketQueueDisplay "
              "Scrollable "
              "CircleCollider2D BoxCollider2D VelmoraFirstHauntingCurtain ActionGameObjectAnimator "
              "ActionParticleSystemControl VelmoraFirstSwimmingFish VelmoraFirstSmoothTransformMovement ");
}

// Whoever describes a saved field wants it saved. Either a list names the type, or the type says why not.
TEST_F(SavedTypesOfAllFloors, ForgetNobodyWhoHasSavedFields) {
    // Goes up through the bases until one has a field that isn't kept for scenes alone. Running
    // out of bases means that there is none.
    const auto savesFields = [](const Type* type) {
        const auto isSaved = [](const Field& field) { return field.keep != Keep::SceneOnly; };
        while (type && std::ranges::none_of(type->Details().fields, isSaved)) type = type->Base();
        return type != nullptr;
    };
    // Types that can't be made and those of the tests are exempt. The loop goes on after a
    // failure, so one run names all that are forgotten.
    for (const Type* type : Types::All())
        if (type->make && type->name.module != "Tests" && savesFields(type) &&
            !SerializationMappings::GetObjectSerializer(*type) && !type->Offers(TypeOf<WithoutSavedForm>()))
            ADD_FAILURE() << type->name.full << " has saved fields, but no list of saved types names it";
}
