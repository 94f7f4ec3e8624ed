#pragma once
#include "engine/time/Routine.h"
#include "engine/time/Tween.h"
#include "framework/core/Zone.h"

class CharacterController;
class Clickable;
class IInput;
class InputManager;
class MenuCharacterElement;
class MenuManager;
class RectTransform;
class Room;
class RoomManager;
class Socket;
class Sprite;
struct DownInputData;
struct UpInputData;

// The panel at the bottom with pictures of everybody who is elsewhere. Who is dropped on it is put away, and
// who is pulled up from it comes out.
class MenuCharacter : public Component {
public:
    static constexpr int Favourites = 7, Everybody = -1;  // after one category for each kind of character

    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.MenuCharacter"};
    static void Describe(Description<MenuCharacter>& type);

    void Init(MenuManager& manager);  // the first room is there

    void Open(int index, bool force);  // a second time it closes
    void Close() { Close(-1, false); }
    void Close(bool force) { Close(-1, force); }
    void Close(int reopenIndex, bool force);
    void CloseInstant(bool force);
    void AddCharacter(Draggable* draggable);
    void PutAway(CharacterController& character);  // also while the panel is closed
    void ShowLastPutAway();                        // once, so that the child knows where they are

    const std::vector<Ref<CharacterController>>& GetLoadedCharacters() const { return loadedCharacters; }
    bool IsOpen() const { return isOpen; }

    Event<int> OnOpened, OnClosed;  // with the category
    Event<MenuCharacterElement*> onFavouriteSet;
    Event<const std::vector<Ref<CharacterController>>&> OnMenuCharactersLoaded;
    Interogation<> shouldOpen, shouldClose;

    Ref<Transform> elementsParent;
    Ref<MenuCharacterElement> elementSample;
    float showHideDuration = 0.5f;
    float elementShowDelay = 0.15f;
    float openCameraPosition = 1.1f;
    float maineCameraYSlideOffset = -2.74f;  // in rooms that slide up and down
    Ref<Sprite> favOnSprite, favOffSprite;
    Array<Ref<CharacterController>> family;  // can be called before the child has been in their rooms

private:
    void LookLower();
    void CloseMenuCompleteHandler();
    void DestroyElements();

    void LoadAllCharacters();
    void LoadFamily();
    bool IsNewcomer(CharacterController* character) const;
    void FilterCharactersByCurrentCategory();
    Routine RefreshCharacterElements();
    MenuCharacterElement& InstantiateElementFromCharacter(CharacterController& character);
    float GetCanvasScale() const;

    bool IsOnPanel(const DraggableEventData& drag) const;
    void Zone_OnDraggableDrop(const ZoneEventData& stay, const DraggableEventData& drag);
    bool MayGoElsewhere(Socket*, const ZoneEventData*, const DraggableEventData* drag);
    MenuCharacterElement& PutAway(CharacterController& character, float x);
    void TakeOutOfPlay(CharacterController& character);
    void OnElementRemovedHandler(MenuCharacterElement* element);
    void OnFavouriteSet(MenuCharacterElement* element, int);
    void Character_onPointerUp(const UpInputData& up);
    Routine ComeForward(Draggable& who);
    static void StepIntoView(Draggable& who, const Transform& floor);

    bool ShouldIgnore(IInput* input, Vector2);
    void PointerDown(Vector2, int, int);
    void ButtonClicked(const DownInputData& down);
    void ResetAutoClose();
    void RoomManager_OnRoomLoaded(Room*);
    void RoomManager_OnRoomBeforeSave(Room*) { CloseInstant(true); }

    Ref<MenuManager> menuManager;
    Ref<RoomManager> roomManager;
    Ref<InputManager> inputManager;
    Ref<Zone> zone;
    Ref<Transform> characterHolder;  // of those whom other rooms and apps have sent
    std::vector<Ref<Clickable>> clickables;
    std::vector<Ref<CharacterController>> loadedCharacters;
    std::vector<Ref<CharacterController>> newcomers;  // of the family, whom nobody has called yet
    std::vector<Ref<MenuCharacterElement>> elements;
    Tween tweener, viewTweener;
    std::string lastPutAway;  // by name, for rooms may have changed since
    int currentCategory = 0;
    bool isOpen = false, isAnimating = false, inited = false;
};
