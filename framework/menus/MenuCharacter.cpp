/*
 * Runs a panel that rises from the bottom with a row of elements, one for each person who could be
 * called into the room. Open and Close move the panel and shift the camera's lens, and Open fills
 * the row from loadedCharacters, which is rebuilt for each loaded room. A person dropped on the
 * panel goes through PutAway and becomes an element; one taken out is followed by ComeForward
 * until they stand in view. Init has to run first, as it finds the managers and characterHolder.
 * The flag isAnimating blocks Open while the panel moves, and isOpen decides how touches and drops
 * are understood.
 */
#include "framework/menus/MenuCharacter.h"

#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/DrawOrder.h"
#include "engine/drawing/SeenAt.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/Ease.h"
#include "engine/objects/Copy.h"
#include "engine/objects/RectTransform.h"
#include "engine/ui/Canvas.h"
#include "framework/characters/CharacterController.h"
#include "framework/characters/CharacterData.h"
#include "framework/core/Clickable.h"
#include "framework/core/ContextMenu.h"
#include "framework/core/Holding.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/core/PlacementCollider.h"
#include "framework/core/SocketHandlerBase.h"
#include "framework/menus/MenuCharacterElement.h"
#include "framework/menus/MenuMain.h"
#include "framework/menus/MenuManager.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/RoomNavigator.h"
#include "framework/rooms/RoomSaver.h"
#include "framework/rooms/Shareable.h"
#include "framework/utility/Bounds.h"
#include "framework/utility/ComponentExtensions.h"

constexpr float ClosingDelay = 0.1f;  // a share of how long it takes
constexpr float FarLeft = -1000;
constexpr float Fins = 0.3f;       // below what somebody stands on
constexpr float Footing = 0.05f;   // of the floor below somebody's feet
constexpr float Hair = 0.4f;       // above what a finger touches of somebody
constexpr float LeastRise = 1.7f;  // so that the floor is seen above the panel
constexpr float TimeToSit = 0.25f;
constexpr const char* HolderName = "ComponentsHolder";

void MenuCharacter::Describe(Description<MenuCharacter>& type) {
    using Self = MenuCharacter;
    // Close is overloaded, so it is registered once for each form, and the casts pick which one is
    // meant.
    type.Extends<Component>()
        .SceneOnly("elementsParent", &Self::elementsParent)
        .SceneOnly("elementSample", &Self::elementSample)
        .SceneOnly("showHideDuration", &Self::showHideDuration)
        .SceneOnly("elementShowDelay", &Self::elementShowDelay)
        .SceneOnly("openCameraPosition", &Self::openCameraPosition)
        .SceneOnly("maineCameraYSlideOffset", &Self::maineCameraYSlideOffset)
        .SceneOnly("family", &Self::family)
        .Designers("Open", &Self::Open)
        .Designers("Close", static_cast<void (Self::*)()>(&Self::Close))
        .Designers("Close", static_cast<void (Self::*)(bool)>(&Self::Close))
        .Designers("AddCharacter", &Self::AddCharacter)
        .Raises("OnOpened", &Self::OnOpened)
        .Raises("OnClosed", &Self::OnClosed)
        .Raises("onFavouriteSet", &Self::onFavouriteSet)
        .Raises("OnMenuCharactersLoaded", &Self::OnMenuCharactersLoaded);
}

static Transform& FindComponentsHolder(Scene& scene) {
    // The holder is looked up by name in the open scene. If there is none, an empty one is made in
    // the given scene, so callers always get something to put people under.
    if (auto* holder = FindNamed<Transform>(Scene::GetOpen(), HolderName)) return *holder;
    Log::Warning(
        "ComponentsHolder not found. Generated an emtpy one to be able to run the game."
        "Find someone who knows what's going on to fix it! Now, please. Thank you.");
    return GameObject::Make(HolderName, &scene).GetTransform();
}

void MenuCharacter::Init(MenuManager& manager) {
    if (inited) return;
    menuManager = &manager;
    const ManagerRunner* runner = ManagerRunner::FindManagerRunner(GetGameObject().GetScene());
    if (runner->FillManager(inputManager)) {
        inputManager->pointerDown += {this, &MenuCharacter::PointerDown};
        inputManager->shouldIgnoreIInput += {this, &MenuCharacter::ShouldIgnore};
    }
    if (runner->FillManager(roomManager)) {
        roomManager->OnRoomLoaded += {this, &MenuCharacter::RoomManager_OnRoomLoaded};
        roomManager->OnRoomBeforeSave += {this, &MenuCharacter::RoomManager_OnRoomBeforeSave};
    }
    characterHolder = &FindComponentsHolder(*GetGameObject().GetScene());
    // Whatever is a child of an inactive object is inactive too, so people kept under the holder
    // are neither drawn nor counted as visible.
    characterHolder->GetGameObject().SetActive(false);
    if (const MenuMain* main = manager.menuMain) {
        if (main->menu)
            main->menu->onMenuClose += {this, static_cast<void (MenuCharacter::*)()>(&MenuCharacter::Close)};
        if (!main->GetTransform().GetChildren().empty())
            for (auto* button :
                 main->GetTransform().GetChildren()[0]->GetGameObject().GetComponentsInChildren<Clickable>(
                     true)) {
                // The place in this list is the category that ButtonClicked hands to Open. The
                // order of the buttons below the main menu's first child therefore has to match
                // the numbers of the categories.
                clickables.emplace_back(button);
                button->onPointerDown += {this, &MenuCharacter::ButtonClicked};
            }
    }
    zone = GetComponent<Zone>();
    // Forced, because isOpen is still false here and an unforced Close would return at once. It
    // brings panel and camera to their resting state.
    CloseInstant(true);
    inited = true;
    // Where the game begins in a room to play in, that one's people are expected at once.
    if (roomManager && roomManager->GetCurrentRoom()->GetSaveScene()) LoadAllCharacters();
}

// The panel rises and sinks, and the room with it

void MenuCharacter::Open(int index, bool force) {
    // A call during a movement is dropped, even a forced one.
    if (!enabled || isAnimating) return;
    if (!force && !shouldOpen.AllTrue()) return;
    // Another category needs the panel to sink first. With category 2 open, Open(3, false) calls
    // Close(3, false), whose last step calls Open(3, false) again. If shouldClose refuses,
    // category 2 stays.
    if (isOpen && currentCategory != index) return Close(index, false);
    // The same category again works as a switch and closes the panel. With force it goes on
    // instead and fills the row anew.
    if (isOpen && !force) return Close();

    isAnimating = true;
    tweener.Kill();
    const auto& children = GetTransform().GetChildren();
    const auto* background = children.empty() ? nullptr : As<RectTransform>(children.front());
    // The panel rests at height 0 and rises by the height of its first child. Without such a child
    // it stays where it is, but counts as open all the same.
    tweener =
        TweenLocalPositionY(GetTransform(), background ? background->GetRect().height : 0, showHideDuration)
            .Then(this, [](MenuCharacter* menu) { menu->isAnimating = false; });
    LookLower();
    currentCategory = index;
    isOpen = true;
    OnOpened(index);
    if (zone) zone->onDraggableDrop.Toggle({this, &MenuCharacter::Zone_OnDraggableDrop}, true);
    FilterCharactersByCurrentCategory();
}

// Such as a drawn curtain, and no toy or person.
static bool IsBehindScenery(Vector2 place) {
    // The renderers come from back to front, so the last picture seen at the place is the one that
    // covers it. It is scenery if neither it nor a parent is a Draggable; where no picture is
    // found, nothing covers the place.
    const Renderer* front = nullptr;
    for (Renderer* renderer : DrawOrder::InRoom())
        if (const auto* picture = As<SpriteRenderer>(renderer); picture && IsSeenAt(*picture, place))
            front = renderer;
    return front && !front->GetGameObject().GetComponentInParent<Draggable>(true);
}

static bool IsCharacterVisible(const CharacterController& character) {
    const Camera* camera = Camera::GetMain();
    if (!camera || !character.GetGameObject().IsActiveInHierarchy()) return false;
    const Rect view = camera->GetView(), look = CalculateBoundsFromRenderers(character.GetGameObject());
    if (GetSharedArea(view, look) == 0) return false;  // nor is who sits up in a tree, seen from the lawn
    // Somebody counts as hidden only if scenery covers both the head and the middle of the
    // collider, so a person half behind a curtain is still visible. Without a head there is
    // nothing to test, and they count as visible.
    return !character.head || !IsBehindScenery(character.head->GetTransform().GetPosition()) ||
           !IsBehindScenery(character.Need<Draggable>().draggableCollider->GetBounds().Center());
}

// From wherever the camera stands, be it the top of a tree: the room stays visible above the panel. It rises
// no further than the heads allow, unless the panel would lie over somebody's feet, or over who is called.
void MenuCharacter::LookLower() {
    const Room* room = roomManager ? roomManager->GetCurrentRoom() : nullptr;
    Camera* camera = Camera::GetMain();
    if (!camera) return;
    const bool slidesUp = room && room->enableVerticalSlide;
    // This is the furthest shift, and a lower number lifts the room more. With openCameraPosition
    // 2 and orthographicSize 5 it is -3, which means that the panel covers 3 units. In a room that
    // slides, the loop skips everybody and this value is used unchanged.
    const float most = slidesUp ? maineCameraYSlideOffset : openCameraPosition - camera->orthographicSize;
    const float eye = camera->GetTransform().GetPosition().y, top = eye + camera->orthographicSize;
    float heads = most, feet = -LeastRise;
    for (const CharacterController* character : loadedCharacters) {
        if (slidesUp || !character || !IsCharacterVisible(*character)) continue;
        const auto* person = character->GetComponent<Draggable>();
        if (!person || !person->draggableCollider) continue;
        // The shift at which the upper edge just clears the hair. With the edge at 5 and a
        // collider that ends at 3, it is 3 + 0.4 - 5 = -1.6.
        heads = std::max(heads, person->draggableCollider->GetBounds().Max().y + Hair - top);
        // Somebody in a hand asks for the full rise, whatever the heads would allow.
        if (person->IsInHand()) feet = most;
        // The shift at which the panel ends just below the feet. With most at -3, the lower edge
        // at -5 and feet at -4, it is -3 - 4 - 0.3 + 5 = -2.3. Whoever sits in a socket is left
        // out.
        if (!GetSocketOf(*person))
            feet = std::min(feet, most + person->GetLowestPoint() - Fins - (eye - camera->orthographicSize));
    }
    // The lower of the two wins, so feet go before heads, but never beyond most. With heads -1.6
    // and feet -2.3 the shift is -2.3. In an empty room heads is still most, and the room rises
    // fully.
    const float by = std::max(most, std::min(heads, feet));
    viewTweener = TweenValue<&Camera::lensShift>(*camera, {0, by}, showHideDuration).With(Ease::InOutQuad);
}

void MenuCharacter::Close(int reopenIndex, bool force) {
    // Force skips the question to shouldClose and also works on a closed panel.
    if (!enabled || (!force && (!isOpen || !shouldClose.AllTrue()))) return;
    isAnimating = true;
    tweener.Kill();
    tweener = TweenLocalPositionY(GetTransform(), 0, showHideDuration)
                  .With(Ease::InOutQuad)
                  .After(ClosingDelay * showHideDuration)
                  .Then(this, [reopenIndex](MenuCharacter* menu) {
                      // The handler has to come first: it clears isAnimating, without which Open
                      // would return at once, and it destroys the old row before a new one is
                      // made.
                      menu->CloseMenuCompleteHandler();
                      if (reopenIndex >= 0) menu->Open(reopenIndex, false);
                  });
    // Ends RefreshCharacterElements, which would otherwise go on showing elements while the panel
    // sinks.
    StopRoutines(*this);
    for (MenuCharacterElement* element : elements)
        if (element) element->Hide(false, true);
    if (Camera* camera = Camera::GetMain())
        viewTweener = TweenValue<&Camera::lensShift>(*camera, {}, showHideDuration);
    // A forced closing leaves no camera movement behind. The panel's own tween goes on until
    // CloseInstant completes it.
    if (force) viewTweener.Complete();
    isOpen = false;
    // The category is still the one being closed, for only Open changes it, even when another is
    // about to follow.
    OnClosed(currentCategory);
    if (zone) zone->onDraggableDrop.Toggle({this, &MenuCharacter::Zone_OnDraggableDrop}, false);
}

// Nothing is left to come when it returns: a room may be saved next.
void MenuCharacter::CloseInstant(bool force) {
    Close(-1, force);
    // Jumping to the end also runs the last step, so the elements are gone on return. With -1 as
    // the index, nothing opens again.
    tweener.Complete();
}

void MenuCharacter::CloseMenuCompleteHandler() {
    isAnimating = false;
    DestroyElements();
}

void MenuCharacter::DestroyElements() {
    // Entries may be empty, because PutAway and OnElementRemovedHandler destroy an element without
    // taking it out of the list.
    for (MenuCharacterElement* element : elements)
        if (element) DestroyNow(&element->GetGameObject());
    elements.clear();
}

// Who is on it

void MenuCharacter::RoomManager_OnRoomLoaded(Room*) {
    CloseInstant(true);
    LoadAllCharacters();
}

void MenuCharacter::LoadAllCharacters() {
    loadedCharacters.clear();
    Room* room = roomManager->GetCurrentRoom();
    // Three sources fill the list: people the saver loads, who wait under the holder, people who
    // stand in the room's scene, and the family. The family comes last, since it adds only those
    // whose tag is not yet there.
    for (GameObject* object : room->GetRoomSaver().LoadCharacters()) {
        object->GetTransform().SetParent(characterHolder);
        if (auto* character = object->GetComponent<CharacterController>())
            loadedCharacters.emplace_back(character);
    }
    for (CharacterController* character : FindComponents<CharacterController>(room->GetSaveScene()))
        loadedCharacters.emplace_back(character);
    LoadFamily();
    OnMenuCharactersLoaded(loadedCharacters);
}

static const ShareableTag* TagOf(const CharacterController& character) {
    const auto* shareable = character.GetComponent<Shareable>();
    return shareable ? shareable->shareableTag.Get() : nullptr;
}

// Who is never called stays in the own room, and is found there.
void MenuCharacter::LoadFamily() {
    // Copies still waiting under the holder belong to the previous room's list and are destroyed.
    // Those who were brought into play have another parent by now, so they are left alone.
    for (CharacterController* newcomer : newcomers)
        if (IsNewcomer(newcomer)) DestroyNow(&newcomer->GetGameObject());
    newcomers.clear();
    for (CharacterController* member : family) {
        // Each copy joins loadedCharacters at once, so a second member with the same tag is
        // skipped as well. Somebody without a tag matches anybody else without one.
        if (std::ranges::any_of(loadedCharacters, [member](const CharacterController* known) {
                return TagOf(*known) == TagOf(*member);
            }))
            continue;
        CharacterController& newcomer = Copy(*member, characterHolder);
        // The copy carries the member's own name, as ShowLastPutAway finds people by it.
        newcomer.SetName(member->GetName());
        newcomer.GetGameObject().SetActive(false);
        newcomers.emplace_back(&newcomer);
        loadedCharacters.emplace_back(&newcomer);
    }
}

bool MenuCharacter::IsNewcomer(CharacterController* character) const {
    return character && character->GetTransform().GetParent() == characterHolder &&
           std::ranges::count(newcomers, Ref(character)) > 0;
}

void MenuCharacter::FilterCharactersByCurrentCategory() {
    DestroyElements();
    for (CharacterController* character : std::vector(loadedCharacters)) {
        const auto* shareable = character ? character->GetComponent<Shareable>() : nullptr;
        // Without a Shareable there is neither a favourite mark nor a category to compare, so such
        // people appear only under Everybody.
        if (!character || (!shareable && currentCategory != Everybody)) continue;
        if (currentCategory == Everybody ||
            (currentCategory == Favourites ? shareable->Favorite == 1
                                           : shareable->CharacterCategory == currentCategory))
            InstantiateElementFromCharacter(*character);
    }
    StopRoutines(*this);  // a forced opening may come while the row still fills
    StartRoutine(*this, RefreshCharacterElements());
}

// One after the other: a picture costs time.
Routine MenuCharacter::RefreshCharacterElements() {
    // Counts by index, because PutAway may add to the list during the wait below, which would
    // break an iterator. The size is read again on each round, so late elements are reached too.
    for (int i = 0; i < static_cast<int>(elements.size()); ++i) {
        const Ref<MenuCharacterElement> element = elements[i];
        // Visibility is asked only when an element's turn comes, so somebody who has come into
        // view since the opening is left out. The number i still counts them.
        if (!element || !element->character || IsCharacterVisible(*element->character)) continue;
        element->Show(GetCanvasScale(), i);
        co_await Seconds(elementShowDelay);
    }
}

// From the world's units to the canvas's.
float MenuCharacter::GetCanvasScale() const {
    const auto* canvas = GetGameObject().GetComponentInParent<Canvas>(true);
    const float scale = canvas ? canvas->GetTransform().GetLossyScale().x : 0;
    // A canvas scaled to 0.01 gives 100. Without a canvas, or with a scale of 0, the result is 1,
    // which avoids a division by zero.
    return scale > 0 ? 1 / scale : 1;
}

MenuCharacterElement& MenuCharacter::InstantiateElementFromCharacter(CharacterController& character) {
    // The element is only built and listed here. Callers show it themselves, at once or when its
    // turn comes.
    MenuCharacterElement& element = Copy(*elementSample, elementsParent);
    const int category = character.characterData ? character.characterData->GetMenuCategory() : Favourites;
    element.Init(character, category, favOnSprite, favOffSprite);
    element.SetName("Element: " + character.GetName());
    element.OnFavouriteSet += {this, &MenuCharacter::OnFavouriteSet};
    element.OnElementRemoved += {this, &MenuCharacter::OnElementRemovedHandler};
    elements.emplace_back(&element);
    return element;
}

// Putting away

// Only the finger tells: somebody's feet may hang down over the panel.
bool MenuCharacter::IsOnPanel(const DraggableEventData& drag) const {
    const Collider2D* panel = isOpen && zone ? zone->GetCollider() : nullptr;
    return panel && panel->OverlapPoint(drag.worldPointerPosition);
}

void MenuCharacter::Zone_OnDraggableDrop(const ZoneEventData&, const DraggableEventData& drag) {
    auto* character =
        drag.draggable && IsOnPanel(drag) ? drag.draggable->GetComponent<CharacterController>() : nullptr;
    if (!character) return;  // all else falls
    MenuCharacterElement& element = PutAway(*character, drag.worldPointerPosition.x);
    if (currentCategory == Favourites)
        element.SetFavorite(true, 0, true);  // or they would be gone from there
}

// With the finger on the panel, nothing behind it offers them a place.
bool MenuCharacter::MayGoElsewhere(Socket*, const ZoneEventData*, const DraggableEventData* drag) {
    return !drag || !IsOnPanel(*drag);
}

void MenuCharacter::AddCharacter(Draggable* draggable) {
    auto* character = isOpen && draggable ? draggable->GetComponent<CharacterController>() : nullptr;
    // No element lies left of -1000, so the newcomer gets slot 0 at the front of the row.
    if (character) PutAway(*character, FarLeft);
}

void MenuCharacter::PutAway(CharacterController& character) {
    lastPutAway = character.GetName();
    // With the panel closed there is no row to join. The name kept above lets ShowLastPutAway open
    // the right category later.
    if (!isOpen) return TakeOutOfPlay(character);
    PutAway(character, FarLeft);
}

void MenuCharacter::ShowLastPutAway() {
    // The name is taken and cleared in one step, so it serves for one call, even if the panel is
    // already open. Somebody who is active again no longer counts as put away.
    const std::string name = std::exchange(lastPutAway, {});
    if (isOpen) return;
    for (const CharacterController* character : loadedCharacters)
        if (character && character->GetName() == name && !character->GetGameObject().IsActive())
            return Open(character->characterData->GetMenuCategory(), false);
}

MenuCharacterElement& MenuCharacter::PutAway(CharacterController& character, float x) {
    for (MenuCharacterElement* older : elements)  // was ready for whoever would be out of sight
        if (older && older->character == &character) DestroyNow(&older->GetGameObject());
    // The slot is found before the new element exists, so that one cannot count itself. Among
    // favourites it is the number of selectable elements left of x: with three at 1, 2 and 3, a
    // drop at 2.5 gives 2. In other categories it is the sibling index after the last one found
    // there.
    int slot = 0;
    for (const auto* other : GetGameObject().GetComponentsInChildren<MenuCharacterElement>())
        if (other->IsSelectable() && other->GetTransform().GetPosition().x < x)
            slot = currentCategory == Favourites ? slot + 1 : other->GetTransform().GetSiblingIndex() + 1;
    MenuCharacterElement& element = InstantiateElementFromCharacter(character);
    TakeOutOfPlay(character);
    element.Show(GetCanvasScale(), slot);
    ResetAutoClose();
    return element;
}

void MenuCharacter::TakeOutOfPlay(CharacterController& character) {
    // Somebody who was not loaded with the room is added once, so that later fillings of the row
    // and ShowLastPutAway find them.
    if (!std::ranges::count(loadedCharacters, Ref(&character))) loadedCharacters.emplace_back(&character);
    if (Scene* room = roomManager->GetCurrentRoom()->GetSaveScene()) character.PutAway(*room);
}

// Taking out

void MenuCharacter::OnElementRemovedHandler(MenuCharacterElement* element) {
    DestroyNow(&element->GetGameObject());  // the others keep their numbers: the row may still fill
    // Who is visible or in a hand may have changed, so the lift is worked out anew.
    LookLower();
    ResetAutoClose();
}

void MenuCharacter::Character_onPointerUp(const UpInputData& up) {
    auto* draggable = dynamic_cast<Draggable*>(up.target.Get());
    if (!draggable) return;
    // PointerDown adds this handler with each press on a person, and it takes itself off here, so
    // it runs once for each press.
    draggable->onPointerUp -= {this, &MenuCharacter::Character_onPointerUp};
    const auto* shareable = draggable->GetComponent<Shareable>();
    if (shareable && draggable->GetTransform().GetParent() != characterHolder)
        roomManager->AddCharacterToLoadedList(As<CharacterTag>(shareable->shareableTag.Get()));
    // The routine runs on the person and not on the menu, so the StopRoutines calls for the menu
    // do not end it.
    if (isOpen && draggable->IsActiveAndEnabled()) StartRoutine(*draggable, ComeForward(*draggable));
}

// The panel lifts the room, and the edge of the screen would cut off the head of whoever stands far back.
// They come forward on the floor, and the room sinks as far as all others allow.
Routine MenuCharacter::ComeForward(Draggable& who) {
    co_await Until([&] { return !who.IsFalling(); });
    const Transform* place = who.GetTransform().GetParent();
    // Only somebody whose parent is a strip with a PlacementCollider stands on a floor. Anybody
    // else, such as a person on a seat, is given a moment to settle and is not moved.
    const Transform* floor = place && place->GetComponent<PlacementCollider>() ? place->GetParent() : nullptr;
    if (floor) {
        StepIntoView(who, *floor);
    } else {
        co_await Seconds(TimeToSit);
    }
    // Asked again, because the panel may have closed during the waits, and the camera must not be
    // shifted then.
    if (isOpen) LookLower();
}

// A floor is made of strips.
void MenuCharacter::StepIntoView(Draggable& who, const Transform& floor) {
    const Rect look = CalculateBoundsFromRenderers(who.GetGameObject());
    // How far the head sticks out above the view is also how far the feet have to come down. At 0
    // or less the whole person is seen and nobody moves.
    const float hidden = look.Max().y - CalculateMainCameraBounds().Max().y, base = who.GetLowestPoint();
    if (hidden <= 0) return;
    PlacementCollider* nearer = nullptr;
    float front = base;
    for (const Transform* child : floor.GetChildren()) {
        auto* strip = child->GetComponent<PlacementCollider>();
        if (!strip) continue;
        const Rect area = strip->GetEventCollider()->GetBounds();
        // Feet at -1 with 0.5 hidden aim for -1.5. A strip from -2 to -1.2 contains that and wins
        // over one from -1.2 to -0.5, which offers only -1.15. A strip that lies wholly below -1.5
        // does not contain the point and is skipped.
        const Vector2 there{look.Center().x, std::max(base - hidden, area.y + Footing)};
        if (there.y >= front || !area.Contains(there)) continue;
        front = there.y;
        nearer = strip;
    }
    if (!nearer) return;
    // Moves by the distance between old and new footing, since the position itself need not lie at
    // the feet. The new parent makes the strip the one that ComeForward finds next time.
    SetYPosition(who, who.GetTransform().GetPosition().y + front - base);
    who.GetTransform().SetParent(&nearer->GetTransform());
    nearer->UpdateOrder(who);
}

void MenuCharacter::OnFavouriteSet(MenuCharacterElement* element, int) {
    // The star would be gone with the room: from now on they wait in this one, not in their own.
    if (IsNewcomer(element->character)) TakeOutOfPlay(*element->character);
    onFavouriteSet(element);
    ResetAutoClose();
}

// Touches beside it

// The touch that closes it leads through no door.
bool MenuCharacter::ShouldIgnore(IInput* input, Vector2) {
    const auto* touched = dynamic_cast<const Component*>(input);
    return isOpen && touched && touched->GetComponent<RoomNavigator>();
}

void MenuCharacter::PointerDown(Vector2, int, int) {
    if (!isOpen) return;
    bool concernsMe = false;
    for (IInput* input : inputManager->GetInputs()) {
        // The buttons count as part of the menu. If a press on one closed the panel here,
        // isAnimating would be set and the Open in ButtonClicked would be dropped.
        concernsMe |= std::ranges::count(clickables, Ref(dynamic_cast<Clickable*>(input))) > 0;
        auto* draggable = dynamic_cast<Draggable*>(input);
        if (!draggable || !draggable->GetComponent<CharacterController>()) continue;
        draggable->onPointerUp.Toggle({this, &MenuCharacter::Character_onPointerUp}, true);
        // While this person is dragged, sockets ask MayGoElsewhere, so a drop on the panel does
        // not end in a seat behind it.
        if (auto* handler = draggable->GetComponent<SocketHandlerBase>())
            handler->shouldBeReceivedBySocket += {this, &MenuCharacter::MayGoElsewhere};
        concernsMe = true;
    }
    if (!concernsMe && !isAnimating) Close();  // whoever taps a face twice wants it open
    // Asked again, since the line above may just have closed it.
    if (isOpen) ResetAutoClose();
}

void MenuCharacter::ButtonClicked(const DownInputData& down) {
    const auto button = std::ranges::find(clickables, Ref(dynamic_cast<Clickable*>(down.target.Get())));
    // The handler is attached only to buttons in this list, so the search finds one and its index
    // is the category.
    Open(static_cast<int>(button - clickables.begin()), false);
    ResetAutoClose();
}

void MenuCharacter::ResetAutoClose() {
    if (menuManager->menuMain && menuManager->menuMain->menu) menuManager->menuMain->menu->ResetAutoClose();
}
