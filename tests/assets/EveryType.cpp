/*
 * Walks from scene to scene as a child could and checks what it meets on the way. Enter reads the
 * roots of a scene, Meet notes an object and goes on to its parts, LookInto follows the references
 * in its fields back to Meet, and a door leads to Enter again. The sets of the fixture end these
 * circles and hold the result. The tests fill them first and look through them afterwards, except
 * for the last one, which reads the saved scenes directly.
 */
#include <regex>
#include <set>

#include "engine/device/Files.h"
#include "engine/drawing/SortingGroup.h"
#include "engine/types/Types.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/world/NightPicture.h"
#include "serializer/SerializationMappings.h"
#include "tests/assets/RealHouse.h"

// All that a child can meet: what lies in the main scene and in the rooms that doors lead to, with every asset
// that it mentions.
class Tour : public Game {
protected:
    // The name is noted before the scene is read, so two rooms whose doors lead to each other
    // don't send the walk round forever.
    void Enter(const std::string& scene) {
        if (!entered.insert(scene).second) return;
        for (GameObject* root : SceneFile::Read(scene).GetRoots()) Meet(root);
    }
    void Enter(const Room& room) {
        for (const RuntimeSceneReference& scene : {room.SaveHierarchy, room.StaticHierarchy})
            if (scene.IsAssigned()) Enter(scene.GetSceneName());
    }

    // Noted before its parts are visited, since a component leads to its GameObject and that one
    // back to its components. Null ends the walk here, so callers needn't check.
    void Meet(Object* object) {
        if (!object || !met.insert(object).second) return;
        // The bases count as met too: a type passes if only something derived from it lies in the
        // house.
        for (const Type* type = &object->GetType(); type; type = type->Base()) types.insert(type);
        if (auto* part = As<GameObject>(object)) {
            for (Component* component : part->GetComponents()) Meet(component);
            for (Transform* child : part->GetTransform().GetChildren()) Meet(&child->GetGameObject());
        }
        // A reference may name just one component. Its GameObject brings in the other components
        // beside it and the children below.
        if (auto* component = As<Component>(object)) Meet(&component->GetGameObject());
        // The only step by which the walk itself passes from one scene to others.
        if (auto* door = As<RoomNavigator>(object); door && door->goToRoom) Enter(*door->goToRoom);
        LookInto(object->GetType(), object);
    }
    // The value is the memory where something of this type lies, not always an Object: a struct or
    // a list inside an object is passed through as well, without being noted in met. A type with
    // neither elements nor fields ends the descent.
    void LookInto(const Type& type, void* value) {
        if (type.kind == Kind::Reference) return Meet(static_cast<AnyRef*>(value)->GetObject());
        if (type.sequence) {
            // Whether there is a sequence at all is asked before its count, and its data only if
            // the count isn't 0.
            std::size_t count = type.sequence->isNone(value) ? 0 : type.sequence->count(value);
            auto* element = count ? static_cast<std::byte*>(type.sequence->data(value)) : nullptr;
            // The elements lie side by side, so the pointer moves on by the size of one: with 8
            // bytes each, three are read at 0, 8 and 16.
            for (; count > 0; --count, element += type.element->size) LookInto(*type.element, element);
            return;
        }
        // Each type lists only its own fields here, so those of the bases are gathered by climbing
        // up.
        for (const Type* owner = &type; owner; owner = owner->Base())
            for (const Field& field : owner->Details().fields) LookInto(*field.type, field.In(value));
    }

    std::set<std::string> entered;  // scenes
    std::set<const Object*> met;
    std::set<const Type*> types;  // of these, and their bases
};

// What nobody meets in the house, nobody has seen running.
TEST_F(Tour, MeetsEveryType) {
    Assets::Load("settings.json");
    Enter("house");
    Enter(*Assets::Load<RoomManager>("managers/rooms.json")->StartRoom);
    Meet(Assets::Load("tags/SocketTagValues.json"));  // code looks there for its tags

    // Compared by the simple name, so an entry excuses a type of that name in whatever module it
    // is.
    const std::set<std::string_view> others{
        "AudioController", "GoToSpawnPoint", "Logger",  // only the program itself adds them
        "LocalizationSettings",                         // and reads these by itself
        "GameObjectIdentifier", "StructureBase", "StructureData",
        "SceneListSample", "CrossSceneSample", "FrawmeworkEventMonoBehaviourTest", "DictionarySample"};
    SerializationMappings::Initialize();
    for (const Type* type : Types::All()) {
        const std::string_view module = type->name.module;
        const bool isSaved =
            module != "Engine" && module != "Tests" && SerializationMappings::GetObjectSerializer(*type);
        // Such a component has to be met even if no serializer is known for it.
        const bool isForRooms = (module == "Extensions" || module.starts_with("_Velmora")) &&
                                type->Is(TypeOf<Component>()) && type->make;
        if (!isSaved && !isForRooms) continue;
        EXPECT_TRUE(types.contains(type) || others.contains(type->name.Simple()))
            << type->name.full << " is nowhere";
    }
}

// Whatever drawing has the blue of the sky shows the sky, also through a window or a gate. Only toys may be as
// blue.
TEST_F(Tour, MeetsNoSkyWithoutANight) {
    // Searched for as plain text, so a drawing that spells the same colour in small letters isn't
    // noticed.
    constexpr const char* DaysBlue = "#BDE6F8";
    Assets::Load("settings.json");
    for (const Room* room : Assets::Load<RoomManager>("managers/rooms.json")->Rooms) Enter(*room);
    int skies = 0;
    for (const Object* object : met) {
        const auto* picture = dynamic_cast<const SpriteRenderer*>(object);
        // Whatever is no picture, or has no sprite, gets an empty path. That fails the test for
        // .svg in the next line before the null picture would be used.
        const std::string path = picture && picture->sprite ? Assets::GetPath(*picture->sprite) : "";
        if (!path.ends_with(".svg") || picture->GetGameObject().GetComponentInParent<Draggable>(true)) continue;
        if (Files::ReadText(Assets::GetFile(path)).find(DaysBlue) == std::string::npos) continue;
        ++skies;
        EXPECT_TRUE(picture->GetComponent<NightPicture>()) << path << " of " << picture->GetName();
    }
    // Without this the test would also pass if the walk or the search found nothing.
    EXPECT_GT(skies, 8);
}

// What shines does so by night, and buttons that stand in a room don't look switched off.
TEST_F(Tour, MeetsNoLightOrButtonThatNightDarkens) {
    // The whole path has to match, and the word must stand between separators: "art/lamp-glow.svg"
    // is a light, "art/slit.svg" is none, since an s comes before its "lit".
    const std::regex light("(.*[/-])?(lit|lights?|glow|flames|sunbeam|moonbeam|spark|firefly|bulb|toys/gem|"
                           "glade-fairy|chest-fairy)([.-].*)");
    Assets::Load("settings.json");
    for (const Room* room : Assets::Load<RoomManager>("managers/rooms.json")->Rooms) Enter(*room);
    int lights = 0, buttons = 0;
    // A part without a material fails as well.
    const auto expectToShine = [](const Component& part, const Material* material) {
        EXPECT_TRUE(material && material->GetShader()->darkness == 0)
            << part.GetTypeName() << " of " << part.GetName() << " needs the material weather/shining.json";
    };
    const auto isLight = [&](const Object* drawing) {
        return drawing && std::regex_match(Assets::GetPath(*drawing), light);
    };
    // A button is what comes from art/ui/, or what is sorted into the foremost layer, the last one
    // in BackToFront, unless its file is a "-dark." one.
    const auto isButton = [](const SpriteRenderer& picture) {
        const std::string path = picture.sprite ? Assets::GetPath(*picture.sprite) : "";
        const auto* group = picture.GetGameObject().GetComponentInParent<SortingGroup>(true);
        const bool isBeforeAll = group && group->GetSortingLayerName() == SortingLayers::BackToFront.back();
        return path.starts_with("art/ui/") || (isBeforeAll && path.find("-dark.") == std::string::npos);
    };
    for (const Object* object : met) {
        if (auto* picture = dynamic_cast<const SpriteRenderer*>(object)) {
            const bool shines = isLight(picture->sprite), isTapped = isButton(*picture);
            lights += shines;
            buttons += isTapped;
            if (shines || isTapped) expectToShine(*picture, picture->sharedMaterial);
        }
        if (auto* flying = dynamic_cast<const ParticleSystem*>(object); flying && isLight(flying->sprite)) {
            // If a ParticleSystemEntity owns the particles, its material is the one that counts,
            // not that of the system.
            const auto* owner = flying->GetGameObject().GetComponentInParent<ParticleSystemEntity>(true);
            expectToShine(*flying, owner ? owner->material : flying->sharedMaterial);
        }
        if (auto* flying = dynamic_cast<const ParticleSystemEntity*>(object); flying && isLight(flying->image))
            expectToShine(*flying, flying->material);
    }
    EXPECT_GT(lights, 20);
    EXPECT_GT(buttons, 20);
}

// In another room, and in other apps, nobody knows how a toy was authored. What saves lack of it is lost there.
// Particles come from a ParticleSystemEntity.
TEST_F(Tour, MeetsOnlyToysThatCanTravel) {
    Assets::Load("settings.json");
    SerializationMappings::Initialize();
    for (const Room* room : Assets::Load<RoomManager>("managers/rooms.json")->Rooms) {
        if (!room->SaveHierarchy.IsAssigned()) continue;
        const Scene& scene = SceneFile::Read(room->SaveHierarchy.GetSceneName());
        // Everything on the toy and below it is asked, since one part that loses its fields is
        // enough to spoil the toy.
        for (const Draggable* toy : FindComponents<Draggable>(&scene))
            for (const Component* part : toy->GetGameObject().GetComponentsInChildren<Component>(true))
                EXPECT_TRUE(SerializationMappings::KeepsFields(part->GetType()))
                    << toy->GetName() << " in " << scene.GetName() << " carries a " << part->GetTypeName();
    }
}
