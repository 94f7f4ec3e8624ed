#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Copy.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterMannequin.h"
#include "framework/characters/Outfit.h"
#include "tests/assets/RealHouse.h"

namespace {

// Somebody stands alone in the wide part of the playroom, and gets dressed by a finger.
class Wardrobe : public RealHouse {
protected:
    Wardrobe() {
        GoTo("playroom");
        LookAt(0);
        mum = Bring("people/mum.json", {-0.2f, 1.5f});
        Play(1);
    }
    ~Wardrobe() override {
        for (const LogLine& line : log.lines) EXPECT_EQ(line.level, LogLevel::Info) << line.text;
    }

    GameObject* Bring(const std::string& path, Vector2 at) {
        Scene::SetActive(*rooms->GetCurrentRoom()->GetSaveScene());
        GameObject& thing = Copy(*Assets::Load<GameObject>(path));
        thing.SetName(Assets::Load<GameObject>(path)->GetName());
        thing.GetTransform().SetPosition(at);
        return &thing;
    }
    // By its middle, which comes to the middle of the place.
    void PutOn(const std::string& thing, const Socket& place) {
        GameObject* worn = Bring("clothes/" + thing + ".json", {1.9f, 0.5f});
        Play(1);
        Carry(worn->GetComponent<Draggable>()->draggableCollider->GetBounds().Center(),
              place.zone->zoneCollider->GetBounds().Center());
    }
    CharacterController& Wearer() const { return *mum->GetComponent<CharacterController>(); }
    static std::string Worn(const Socket& place) {
        std::string names;
        for (const SocketHandlerBase* thing : place.elements)
            if (thing) names += thing->GetName() + " ";
        return names;
    }
    int Pictures(std::string_view part) const {  // that garments lay over her
        int count = 0;
        for (const auto* picture : mum->GetComponentsInChildren<SpriteRenderer>())
            count += picture->sprite && picture->sprite->GetName() == part;
        return count;
    }

    GameObject* mum = nullptr;
};

}  // namespace

TEST_F(Wardrobe, EachPlaceOnTheBodyTakesWhatBelongsThere) {
    const auto& places = Wearer().socketData;
    const std::pair<const char*, const Socket*> cases[] = {
        {"scarf", places.neck},           {"sun-hat", places.hat},          {"wig", places.wig},
        {"dummy", places.mouth},          {"glasses", places.face},         {"glove", places.gloveRight},
        {"glove", places.gloveLeft},      {"shoe", places.shoeRight},       {"shoe", places.shoeLeft},
        {"shirt-stars", places.outfit},
    };
    for (const auto& [thing, place] : cases) {
        PutOn(thing, *place);
        EXPECT_EQ(Worn(*place), std::string(thing) + " ");
    }
}

TEST_F(Wardrobe, GarmentsDressTheBodyAndPushOutTheirKind) {
    const Socket& outfit = *Wearer().socketData.outfit;
    PutOn("shirt-stars", outfit);
    PutOn("jacket-green", outfit);
    PutOn("trousers-blue", outfit);
    EXPECT_EQ(Worn(outfit), "shirt-stars jacket-green trousers-blue ");
    EXPECT_EQ(Pictures("shirt-sleeve"), 2);
    EXPECT_EQ(Pictures("jacket-sleeve"), 2);
    PutOn("shirt-stripes", outfit);
    EXPECT_EQ(Worn(outfit), "jacket-green trousers-blue shirt-stripes ");
    EXPECT_EQ(Pictures("shirt"), 1);
    PutOn("suit-mint", outfit);
    EXPECT_EQ(Pictures("suit"), 0) << "that is for babies";

    mum->SetName("guest");
    Engine::Pause();
    Start();
    GoTo("playroom");
    mum = &Find("guest");
    EXPECT_EQ(Worn(*Wearer().socketData.outfit), "jacket-green trousers-blue shirt-stripes ");
    EXPECT_EQ(Pictures("shirt-sleeve"), 2);
    Wearer().RemoveOutfitAll();
    Play(2);
    EXPECT_EQ(Worn(*Wearer().socketData.outfit), "");
    EXPECT_EQ(Pictures("shirt-sleeve") + Pictures("jacket") + Pictures("trousers"), 0);
}

TEST_F(Wardrobe, SomeHatsCoverTheHair) {
    const auto hair = [&] { return mum->GetTransform().Find("Body/Head/Hair"); };
    const auto front = [&] { return hair()->Find("Front")->GetComponent<SpriteRenderer>()->sprite->GetName(); };
    PutOn("cap", *Wearer().socketData.hat);
    EXPECT_EQ(front(), "hair-safe");
    PutOn("diving-helmet", *Wearer().socketData.hat);
    EXPECT_EQ(Worn(*Wearer().socketData.hat), "diving-helmet ");
    EXPECT_FALSE(hair()->GetGameObject().IsActive());
    PutOn("sun-hat", *Wearer().socketData.hat);
    EXPECT_TRUE(hair()->GetGameObject().IsActive());
    EXPECT_EQ(front(), "hair-mum");
}
