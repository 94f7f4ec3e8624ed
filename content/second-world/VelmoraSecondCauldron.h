#pragma once
#include "content/Prop.h"
#include "content/second-world/BookIngredients.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/core/Draggable.h"
#include "framework/effects/ParticleSystemEntity.h"

struct CauldronIngredientSprites {
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.CauldronIngredientSprites"};
    static void Describe(Description<CauldronIngredientSprites>& type);

    Text name;  // of the object
    CauldronIngredients ingr = CauldronIngredients::none;
    Ref<Sprite> ingrSprite;
    Ref<GameObject> item;  // a template, for when it was carried off
};

// A witch's cauldron. A recipe book put into it shows what its open page asks for. When all of that is in, it
// smokes, and the page's monster comes.
class VelmoraSecondCauldron : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondCauldron"};
    static void Describe(Description<VelmoraSecondCauldron>& type);

    Ref<Socket> cauldronSocket;                   // takes the book
    Ref<ActionGameObjectAnimator> bookAnimation;  // from the first page to the second
    int pageNumber = 1;
    Ref<Socket> ingredientSockets;                  // the brew, where all things can swim
    List<Ref<SpriteRenderer>> floatingIngredients;  // what the page asks for, above the cauldron
    List<CauldronIngredientSprites> allIngredients;
    Ref<GameObject> shelf;  // where they stand
    List<BookIngredients> books;
    Ref<Socket> hereSpawner;  // where a monster appears
    Ref<ParticleSystemEntity> splashParticle, smokescreen;
    BookIngredients* currentBook = nullptr;
    bool isPreparingToSummon = false;

protected:
    void Begin() override;
    void Rest() override;
    void GoOn() override;

private:
    void CauldronSocket_onReceivedHandlerBase(Socket*, SocketHandlerBase* book);
    void CauldronSocket_onRemovedHandlerBase(Socket*, SocketHandlerBase* book);
    void Draggable_onPointerTap(const UpInputData&) { TurnPage(); }
    void RefillShelf() const;
    void RefillStand() const;
    bool IsHere(std::string_view thing) const;
    bool ShouldReceiveIngredient(Socket* place, const ZoneEventData*, const DraggableEventData*);
    void CookAll();
    void Cook(Draggable& ingredient);
    void SpawnMonster();
    SocketHandlerBase* FindMonster(const BookIngredients& wanted, int wantedPage) const;
    SocketHandlerBase* FindAtLarge(const Socket* jar) const;
    static SocketHandlerBase* MakeMonster(const BookIngredients& book, int page);

    void Remember();
    void Recall();

    BookIngredients* GetBook(std::string_view bookName);
    void SetOpen(bool isOpen);
    void FinishPageTurn();
    void TurnPage();
    int OtherPage() const { return (pageNumber + 1) % 2; }
    void SetSpritesCorrectly();
    void StartFloatingAnimation();
    Routine FloatingAnimation(Ref<Transform> picture, Vector3 begin);
    void DisableAcceptedIngredientFloater(const Sprite* sprite);
    void ResetPositions();
    void PrepareToSummon();

    std::vector<Vector3> defaultPosition;      // of the floating pictures
    BookIngredients* completedBook = nullptr;  // for it the cauldron smokes
    int completedPage = 1;
};
