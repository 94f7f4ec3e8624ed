#pragma once
#include "engine/time/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointers.h"

class CharacterController;
class LayoutElement;
class ScrollView;

// A picture of a character, taken out of sight. Pulled upwards, it becomes the character itself, under the
// same finger; other drags scroll the row.
class MenuCharacterElement : public Component, public IPointerDrag {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.MenuCharacterElement"};
    static void Describe(Description<MenuCharacterElement>& type);
    void OnDragBegan(const Pointer& pointer) override;
    void OnDragged(const Pointer& pointer) override;
    void OnDragEnded(const Pointer& pointer) override;

    void Init(CharacterController& newCharacter, int newMenuIndex, Sprite* favOnSprite, Sprite* favOffSprite);
    void Show(float scale, int index);  // canvas units in one of the world's, and its place in the row
    void Hide(bool animate, bool fade);
    void SetFavorite(bool fav, int index, bool dispatchEvent);
    void ToggleFavourite() { SetFavorite(!IsFavourite(), -1, true); }

    bool IsSelectable() const { return selectable; }
    bool IsFavourite() const;

    Event<MenuCharacterElement*, int> OnFavouriteSet;
    Event<MenuCharacterElement*> OnElementRemoved;

    Ref<Image> captureImage;
    Ref<CharacterController> character;
    int menuIndex = 0;

protected:
    void BeforeDestruction() override;

private:
    Routine ShowCharacter(float scale, int index);
    float GetRowHeight() const;
    void FillRow() const;
    void Enlarge(float times);
    Routine ScaleLayout(float width, float seconds);
    void SetFavouriteButton(float seconds, bool forceBothOff);
    void CleanUp();
    void Select(const Pointer& pointer);

    Ref<LayoutElement> layoutElement;
    Ref<ScrollView> scrollRect;
    Ref<Image> favOnImage, favOffImage;
    Ref<Sprite> photograph;
    RoutineHandle widening;
    float magnification = 0;  // of the picture, as soon as there is one
    Vector2 dragPoint;
    int finger = 0;  // that began there
    bool selectable = false, isShown = false, isDragged = false;
};
