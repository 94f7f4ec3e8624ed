#include "content/second-world/VelmoraSecondCauldron.h"

#include "content/Sockets.h"
#include "engine/math/Random.h"
#include "engine/objects/Copy.h"
#include "engine/time/Blend.h"
#include "engine/time/Calls.h"
#include "framework/actions/TransformActions.h"
#include "framework/characters/CharacterBase.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/wiring/DataHolders.h"
#include "serializer/WithoutSavedForm.h"

constexpr float SummonDelay = 7;
constexpr float Appetite = 0.5f;  // seconds between two looks at what swims in the brew
constexpr float FloatingHeight = 0.3f;
constexpr Vector2 FloatingSpeed{0.3f, 0.5f};  // ways up or down in a second

void CauldronIngredientSprites::Describe(Description<CauldronIngredientSprites>& type) {
    type.SceneOnly("name", &CauldronIngredientSprites::name)
        .SceneOnly("ingr", &CauldronIngredientSprites::ingr)
        .SceneOnly("ingrSprite", &CauldronIngredientSprites::ingrSprite)
        .SceneOnly("item", &CauldronIngredientSprites::item);
}

void VelmoraSecondCauldron::Describe(Description<VelmoraSecondCauldron>& type) {
    using Self = VelmoraSecondCauldron;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("cauldronSocket", &Self::cauldronSocket)
        .SceneOnly("bookAnimation", &Self::bookAnimation)
        .SceneOnly("pageNumber", &Self::pageNumber)
        .SceneOnly("ingredientSockets", &Self::ingredientSockets)
        .SceneOnly("floatingIngredients", &Self::floatingIngredients)
        .SceneOnly("allIngredients", &Self::allIngredients)
        .SceneOnly("shelf", &Self::shelf)
        .SceneOnly("books", &Self::books)
        .SceneOnly("hereSpawner", &Self::hereSpawner)
        .SceneOnly("splashParticle", &Self::splashParticle)
        .SceneOnly("smokescreen", &Self::smokescreen)
        .SceneOnly("isPreparingToSummon", &Self::isPreparingToSummon);
}

void VelmoraSecondCauldron::Begin() {
    for (const Ref<SpriteRenderer>& picture : floatingIngredients)
        defaultPosition.push_back(picture->GetTransform().GetLocalPosition());
    Recall();
    RefillShelf();
    RefillStand();
    for (const CauldronIngredientSprites& ingredient : allIngredients)
        if (auto* item = FindNamed<SocketHandlerBase>(GetGameObject().GetScene(), ingredient.name))
            item->shouldBeReceivedBySocket += {this, &VelmoraSecondCauldron::ShouldReceiveIngredient};
    cauldronSocket->onReceivedHandlerBase +=
        {this, &VelmoraSecondCauldron::CauldronSocket_onReceivedHandlerBase};
    cauldronSocket->onRemovedHandlerBase +=
        {this, &VelmoraSecondCauldron::CauldronSocket_onRemovedHandlerBase};
}

void VelmoraSecondCauldron::Rest() {
    Remember();
    ResetPositions();
    FinishPageTurn();
    if (!currentBook) SetOpen(false);
}

// A book that was in the cauldron before this visit is opened like a new one.
void VelmoraSecondCauldron::GoOn() {
    if (currentBook) {
        StartFloatingAnimation();
    } else if (SocketHandlerBase* book = ContentOf(cauldronSocket)) {
        CauldronSocket_onReceivedHandlerBase(cauldronSocket, book);
    }
    if (isPreparingToSummon) PrepareToSummon();
    CallRepeatedly(this, &VelmoraSecondCauldron::CookAll, Appetite, Appetite);
}

// What a page has got lasts until the next visit, also when its monster is on the way. Once that came, the
// page can be cooked again by then.
void VelmoraSecondCauldron::Remember() {
    auto* memory = GetComponent<DataHolderBool>();
    if (!memory) memory = &GetGameObject().AddComponent<DataHolderBool>();
    memory->values.clear();
    for (const BookIngredients& book : books)
        for (const int page : {1, 0}) {
            const bool isCalling = isPreparingToSummon && &book == completedBook && page == completedPage;
            for (const CauldronIngredientAccepted& entry : book.GetIngredientList(page))
                memory->values.push_back(entry.accepted && (isCalling || !book.CheckIfDone(page)));
        }
}

void VelmoraSecondCauldron::Recall() {
    const auto* memory = GetComponent<DataHolderBool>();
    if (!memory) return;
    std::size_t next = 0;
    for (BookIngredients& book : books)
        for (const int page : {1, 0}) {
            for (const CauldronIngredientAccepted& entry : book.GetIngredientList(page)) {
                if (next == memory->values.size() || !memory->values[next++]) continue;
                book.SetIngrediantToAccepted(page, entry.ingr);
                pageNumber = page;
            }
            if (!book.CheckIfDone(page)) continue;
            isPreparingToSummon = true;
            completedBook = &book;
            completedPage = page;
        }
}

// Used up elsewhere, it doesn't come back, for there is a new one by then.
static void PutNew(GameObject& original, const Text& name, Socket& place) {
    GameObject& thing = Copy(original, &place.GetTransform());
    thing.SetName(name);
    thing.Need<Draggable>().destroyForever = true;
    place.TryToReceive(&thing);
}

// What was carried into another room has grown back by the next visit.
void VelmoraSecondCauldron::RefillShelf() const {
    if (!shelf) return;
    const std::vector<Socket*> places = shelf->GetComponentsInChildren<Socket>();
    for (const CauldronIngredientSprites& ingredient : allIngredients)
        if (ingredient.item && !IsHere(ingredient.name))
            PutNew(*ingredient.item, ingredient.name, **std::ranges::min_element(places, {}, &Socket::Count));
}

// Without a book there is no brew. While one of them is left, the others may be away.
void VelmoraSecondCauldron::RefillStand() const {
    if (books.empty() || std::ranges::any_of(books, [&](const auto& book) { return IsHere(book.bookName); }))
        return;
    if (const BookIngredients& book = Random::Pick(books); book.item)
        PutNew(*book.item, book.bookName, *cauldronSocket);
}

bool VelmoraSecondCauldron::IsHere(std::string_view thing) const {
    return FindNamed<Draggable>(GetGameObject().GetScene(), thing);
}

// Once a book is open, whoever bathes in the brew leaves the ingredients to it.
bool VelmoraSecondCauldron::ShouldReceiveIngredient(Socket* place, const ZoneEventData*,
                                                    const DraggableEventData*) {
    return !currentBook || !place->IsFor("CHARACTER_MOUTH") ||
           !place->GetTransform().IsChildOf(ingredientSockets->GetTransform());
}

// The book

BookIngredients* VelmoraSecondCauldron::GetBook(std::string_view bookName) {
    const auto book = std::ranges::find(books, bookName, &BookIngredients::bookName);
    return book == books.end() ? nullptr : &*book;
}

void VelmoraSecondCauldron::CauldronSocket_onReceivedHandlerBase(Socket*, SocketHandlerBase* book) {
    currentBook = GetBook(book->GetName());
    if (!currentBook) return;
    const bool isCalling = isPreparingToSummon && currentBook == completedBook;
    if (currentBook->CheckIfDone(pageNumber) && !isCalling) pageNumber = OtherPage();
    if (auto* draggable = book->GetComponent<Draggable>())
        draggable->onPointerTap.Toggle({this, &VelmoraSecondCauldron::Draggable_onPointerTap}, true);
    SetOpen(true);
    StartFloatingAnimation();
    SetSpritesCorrectly();
}

// Without a finished page, it has to begin again. A finished book does so from its first page.
void VelmoraSecondCauldron::CauldronSocket_onRemovedHandlerBase(Socket*, SocketHandlerBase* book) {
    if (auto* draggable = book->GetComponent<Draggable>())
        draggable->onPointerTap -= {this, &VelmoraSecondCauldron::Draggable_onPointerTap};
    currentBook = GetBook(book->GetName());
    if (currentBook && currentBook->CheckIfDone(1) == currentBook->CheckIfDone(0)) {
        if (currentBook->CheckIfDone(1)) pageNumber = 1;
        currentBook->ClearIngredients();
    }
    currentBook = nullptr;
    StopRoutines(*this);
    ResetPositions();
    FinishPageTurn();
    SetOpen(false);
}

void VelmoraSecondCauldron::SetOpen(bool isOpen) {
    bookAnimation->GetGameObject().SetActive(isOpen);
    for (const Ref<SpriteRenderer>& picture : floatingIngredients) picture->GetGameObject().SetActive(isOpen);
}

// The animation's next pass leads away from the open page.
void VelmoraSecondCauldron::FinishPageTurn() {
    const bool isFirst = pageNumber == 1;
    bookAnimation->Pause();
    bookAnimation->Display(isFirst ? 0 : bookAnimation->AnimationStatesCount() - 1, isFirst ? 1 : -1);
}

void VelmoraSecondCauldron::TurnPage() {
    if (!currentBook || currentBook->CheckIfDone(OtherPage())) return;
    FinishPageTurn();
    pageNumber = OtherPage();
    bookAnimation->ExecuteRevert();
    SetSpritesCorrectly();
}

// What it still asks for

void VelmoraSecondCauldron::SetSpritesCorrectly() {
    const auto& page = currentBook->GetIngredientList(pageNumber);
    for (std::size_t i = 0; i < std::min(page.size(), floatingIngredients.size()); ++i) {
        SpriteRenderer& picture = *floatingIngredients[i];
        const auto known = std::ranges::find(allIngredients, page[i].ingr, &CauldronIngredientSprites::ingr);
        picture.sprite = known == allIngredients.end() || page[i].accepted ? nullptr : known->ingrSprite;
        if (auto* glitter = picture.GetGameObject().GetComponentInChildren<ParticleSystemEntity>())
            picture.sprite ? glitter->Play() : glitter->Stop();
    }
}

void VelmoraSecondCauldron::StartFloatingAnimation() {
    StopRoutines(*this);
    for (std::size_t i = 0; i < floatingIngredients.size(); ++i)
        StartRoutine(*this, FloatingAnimation(&floatingIngredients[i]->GetTransform(), defaultPosition[i]));
}

Routine VelmoraSecondCauldron::FloatingAnimation(Ref<Transform> picture, Vector3 begin) {
    const float duration = 1 / Random::Range(FloatingSpeed.x, FloatingSpeed.y);
    const Vector3 end = begin + Vector3{0, FloatingHeight, 0};
    for (;; co_await NextFrame()) {
        for (Blend way(duration); way.Step(); co_await NextFrame())
            picture->SetLocalPosition(Lerp(begin, end, way));
        for (Blend way(duration); way.Step(); co_await NextFrame())
            picture->SetLocalPosition(Lerp(end, begin, way));
    }
}

void VelmoraSecondCauldron::ResetPositions() {
    for (std::size_t i = 0; i < floatingIngredients.size(); ++i)
        floatingIngredients[i]->GetTransform().SetLocalPosition(defaultPosition[i]);
}

// Whatever is let go in the brew or falls into it swims there. Once a book is open, ingredients are cooked,
// also those that somebody holds who bathes there.
void VelmoraSecondCauldron::CookAll() {
    for (Draggable* swims : ingredientSockets->GetGameObject().GetComponentsInChildren<Draggable>())
        if (!swims->IsInHand() && !swims->IsFalling()) Cook(*swims);
}

void VelmoraSecondCauldron::Cook(Draggable& ingredient) {
    const auto known =
        std::ranges::find(allIngredients, ingredient.GetName(), &CauldronIngredientSprites::name);
    if (!currentBook || known == allIngredients.end()) return;
    currentBook->SetIngrediantToAccepted(pageNumber, known->ingr);
    DisableAcceptedIngredientFloater(known->ingrSprite);
    ingredient.DestroyMe(false, true, true);
    splashParticle->Play();
    if (!currentBook->CheckIfDone(pageNumber)) return;
    completedBook = currentBook;
    completedPage = pageNumber;
    PrepareToSummon();
}

void VelmoraSecondCauldron::DisableAcceptedIngredientFloater(const Sprite* sprite) {
    for (const Ref<SpriteRenderer>& picture : floatingIngredients) {
        if (picture->sprite != sprite) continue;
        picture->sprite = nullptr;
        if (auto* glitter = picture->GetGameObject().GetComponentInChildren<ParticleSystemEntity>())
            glitter->Stop();
    }
}

// Its monster

void VelmoraSecondCauldron::PrepareToSummon() {
    isPreparingToSummon = true;
    smokescreen->Play();
    CallLater(this, &VelmoraSecondCauldron::SpawnMonster, SummonDelay);
}

// The page that is open by now counts. When the book is gone, the one that was completed still does.
void VelmoraSecondCauldron::SpawnMonster() {
    isPreparingToSummon = false;
    const BookIngredients* book = currentBook ? currentBook : completedBook;
    if (!book) return;
    const int page = currentBook ? pageNumber : completedPage;
    SocketHandlerBase* monster = FindMonster(*book, page);
    monster = HandOver(monster ? monster : MakeMonster(*book, page), hereSpawner);
    if (auto* hop = monster ? monster->GetComponent<DraggableActionTransformCurves>() : nullptr)
        hop->Execute();
    if (!currentBook) return;
    if (!currentBook->CheckIfDone(OtherPage())) return TurnPage();
    if (SocketHandlerBase* finished = ContentOf(cauldronSocket))
        cauldronSocket->TryToRemove(*finished, true, true);
}

// It may have left its jar already. Whom the child has carried off is brewed anew. While somebody in the room
// holds it, or it came last, one of the others comes, first of all one that still sleeps.
SocketHandlerBase* VelmoraSecondCauldron::FindMonster(const BookIngredients& wanted, int wantedPage) const {
    const GameObject* original = wanted.GetMonster(wantedPage);
    if (SocketHandlerBase* monster = FindAtLarge(wanted.GetSpawner(wantedPage))) return monster;
    if (original && !IsHere(original->GetName())) return nullptr;
    for (const bool sleeps : {true, false})
        for (const BookIngredients& book : books)
            for (const int page : {1, 0}) {
                const Socket* other = book.GetSpawner(page);
                if (SocketHandlerBase* monster = sleeps ? ContentOf(other) : FindAtLarge(other))
                    return monster;
            }
    return ContentOf(hereSpawner);
}

// Whoever belongs into the jar and stands about in the room.
SocketHandlerBase* VelmoraSecondCauldron::FindAtLarge(const Socket* jar) const {
    if (!jar) return nullptr;
    for (Draggable* thing : FindComponents<Draggable>(GetGameObject().GetScene(), false)) {
        auto* monster = thing->GetComponent<SocketHandlerBase>();
        if (thing->originalParent.GetStoredComponent() == jar && !thing->IsInHand() &&
            !thing->GetGameObject().GetComponentInParent<CharacterBase>() &&
            monster != ContentOf(hereSpawner))
            return monster;
    }
    return nullptr;
}

// It belongs into the jar of the one that is away.
SocketHandlerBase* VelmoraSecondCauldron::MakeMonster(const BookIngredients& book, int page) {
    GameObject* original = book.GetMonster(page);
    Socket* jar = book.GetSpawner(page);
    if (!original || !jar) return nullptr;
    GameObject& monster = Copy(*original, &jar->GetTransform());
    monster.SetName(original->GetName());
    return monster.GetComponent<SocketHandlerBase>();
}
