/*
 * Turns a character into a picture in a scrolling row, and back into the character when a finger
 * pulls the picture up. Init ties the element to its character, then Show starts a routine that
 * poses and photographs the character, makes the picture selectable and has the row scaled afresh.
 * From then on a drag that rises far enough ends in Select, which brings the character out, hides
 * the element and reports its removal. The flag selectable guards the drags and the scaling, while
 * isShown tells a delayed clean-up whether the element has been shown again meanwhile.
 */
#include "framework/menus/MenuCharacterElement.h"

#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/time/Blend.h"
#include "engine/time/Calls.h"
#include "engine/time/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "framework/menus/CharacterPosed.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/Shareable.h"
#include "framework/utility/GameObjectCapture.h"

constexpr float Duration = 0.3f;
constexpr float Spacing = 10;
constexpr float PullHeight = 15;  // pixels of the screen
constexpr Vector2Int Samples{15, 10};
constexpr float VisibleAlpha = 0.01f;

void MenuCharacterElement::Describe(Description<MenuCharacterElement>& type) {
    type.Extends<Component>()
        .Needs<RectTransform>()
        .SceneOnly("captureImage", &MenuCharacterElement::captureImage)
        .Designers("ToggleFavourite", &MenuCharacterElement::ToggleFavourite)
        .Raises("OnFavouriteSet", &MenuCharacterElement::OnFavouriteSet)
        .Raises("OnElementRemoved", &MenuCharacterElement::OnElementRemoved);
}

void MenuCharacterElement::Init(CharacterController& newCharacter, int newMenuIndex, Sprite* favOnSprite,
                                Sprite* favOffSprite) {
    character = &newCharacter;
    menuIndex = newMenuIndex;
    // It stays inactive until Show, and Hide returns early for an element in this state.
    GetGameObject().SetActive(false);
    GetTransform().SetLocalScale({1, 1, 1});
    layoutElement = GetComponent<LayoutElement>();
    scrollRect = GetGameObject().GetComponentInParent<ScrollView>(true);
    auto* star = GetGameObject().GetComponentInChildren<Button>(true);
    // Without a button that has two children the element simply has no star; the images stay null,
    // and SetFavouriteButton skips them.
    if (!star || star->GetTransform().GetChildren().size() < 2) return;
    star->onClick += {this, &MenuCharacterElement::ToggleFavourite};
    favOnImage = star->GetTransform().GetChildren()[0]->GetComponent<Image>();
    favOffImage = star->GetTransform().GetChildren()[1]->GetComponent<Image>();
    if (favOnImage) favOnImage->sprite = favOnSprite;
    if (favOffImage) favOffImage->sprite = favOffSprite;
}

// It appears

void MenuCharacterElement::Show(float scale, int index) {
    isShown = true;
    if (captureImage) captureImage->SetAlpha(0);
    SetFavouriteButton(0, true);
    GetGameObject().SetActive(true);
    // A narrowing left over from Hide would otherwise run on and destroy this object at its end,
    // and an earlier ShowCharacter would run beside the new one.
    StopRoutines(*this);
    StartRoutine(*this, ShowCharacter(scale, index));
}

// The answer is empty as soon as there is something to see.
static std::string IsCaptureValid(const Texture2D& texture) {
    // Only a grid of 15 by 10 points is read, not each pixel: in a texture of 300 by 200 these are
    // the columns 0, 20 to 280 and the rows 0, 20 to 180. The threshold is 0.01 * 255 = 2.55, so
    // an alpha of 3 already counts as visible.
    const int width = texture.GetWidth(), height = texture.GetHeight();
    if (width >= 2 && height >= 2)
        for (int column = 0; column < Samples.x; ++column)
            for (int row = 0; row < Samples.y; ++row)
                if (texture.GetPixel(column * width / Samples.x, row * height / Samples.y).a >
                    VisibleAlpha * 255)
                    return "";
    return "Captured texture width: " + std::to_string(width) + ", height: " + std::to_string(height) +
           ", Check resolution: (" + std::to_string(Samples.x) + ", " + std::to_string(Samples.y) + ")";
}

static Sprite* Photograph(CharacterController& character, Vector2Int size, float fineness) {
    const auto refine = [&](int length) { return std::max(1, static_cast<int>(length * fineness)); };
    Texture2D* texture =
        GameObjectCapture::Capture(refine(size.x), refine(size.y), character.GetGameObject(), true, 4);
    // An empty picture is only logged; the sprite is made and used all the same.
    if (const std::string problem = IsCaptureValid(*texture); !problem.empty())
        Log::Info("Character capture seemingly resulted in an empty texture (<b>" + character.GetName() +
                  "</b>)\n" + problem);
    return Sprite::Make(*texture);
}

// The work is spread over frames, and the character is tested again after each wait because it may
// have gone in between.
Routine MenuCharacterElement::ShowCharacter(float scale, int index) {
    if (!captureImage) co_return;
    KillTweens(*captureImage);
    co_await NextFrame();
    if (!character) co_return;
    Vector2Int size;
    {
        // The pose lasts as long as this object, so measuring and photographing must both happen
        // before the block ends.
        CharacterPosed posed(*character);
        co_await NextFrame();
        if (!character) co_return;
        posed.OpenEyes();
        const Rect view = GameObjectCapture::CalculateSpritesView(character->GetGameObject());
        // At least 1 each way, for a size of 0 would also make the division by size.y below fail.
        size = {std::max(1, static_cast<int>(view.width * scale)),
                std::max(1, static_cast<int>(view.height * scale))};
        GameObjectCapture::Discard(photograph);
        // Twice as fine as it is seen when it fills the row, and no finer: drawing it takes time.
        const float fineness = 2 * GetTransform().GetLossyScale().y * scale * GetRowHeight() / size.y;
        // The size cancels out, so the texture is about twice as high as the picture in the row,
        // whatever the character's height. With a row 300 high, a size.y of 150 and the two scales
        // multiplying to 1, fineness is 4 and the texture 600 high.
        photograph = Photograph(*character, size, fineness);
    }
    captureImage->sprite = photograph;
    captureImage->GetPlace().SetSize({static_cast<float>(size.x), static_cast<float>(size.y)});
    captureImage->SetAlpha(0);
    TweenAlpha(*captureImage, 1, Duration);
    // This comes after the size is set, because FillRow counts selectable elements alone and
    // measures their pictures.
    selectable = true;
    SetFavouriteButton(0, false);
    GetTransform().SetSiblingIndex(index);
    FillRow();
}

float MenuCharacterElement::GetRowHeight() const {
    return static_cast<RectTransform&>(GetTransform()).GetRect().height;
}

// The tallest is as high as the row, and beside it the others keep their proportions.
void MenuCharacterElement::FillRow() const {
    auto row = GetTransform().GetParent()->GetGameObject().GetComponentsInChildren<MenuCharacterElement>();
    // Elements that still wait for their picture, or are on their way out, must not influence the
    // scale.
    std::erase_if(row, [](const MenuCharacterElement* element) { return !element->selectable; });
    float tallest = 0;
    for (const MenuCharacterElement* element : row)
        tallest = std::max(tallest, element->captureImage->GetPlace().GetRect().height);
    // In a row 300 high, pictures of 150 and 100 are both enlarged 2 times, to 300 and 200.
    for (MenuCharacterElement* element : row) element->Enlarge(GetRowHeight() / tallest);
}

void MenuCharacterElement::Enlarge(float times) {
    // Those that already have the right scale are left in peace when a neighbour appears. The
    // initial 0 lets the first call through.
    if (magnification == times) return;
    magnification = times;
    TweenLocalScale(captureImage->GetTransform(), {times, times, 1}, Duration);
    // Two routines at once would both write preferredWidth. A picture 100 wide enlarged 2 times
    // gets a place of 210, spacing included.
    widening.Stop();
    widening = StartRoutine(
        *this, ScaleLayout(captureImage->GetPlace().GetRect().width * times + Spacing, Duration));
}

Routine MenuCharacterElement::ScaleLayout(float width, float seconds) {
    if (!layoutElement) co_return;
    const float start = layoutElement->preferredWidth;
    for (Blend t(seconds); t.Step(); co_await NextFrame()) {
        // A curve that starts and ends gently: t of 0.25, 0.5 and 0.75 gives 0.1, 0.5 and 0.9 of
        // the way.
        const float s = t * t;
        layoutElement->preferredWidth = std::lerp(start, width, s / (2 * (s - t) + 1));
    }
    // Only Hide asks for a width of 0, since Enlarge always adds the spacing.
    if (width == 0) Destroy(&GetGameObject());
}

// The star

bool MenuCharacterElement::IsFavourite() const {
    const auto* shareable = character ? character->GetComponent<Shareable>() : nullptr;
    return shareable && shareable->Favorite == 1;
}

// It is stored with the next save of the room.
void MenuCharacterElement::SetFavorite(bool fav, int index, bool dispatchEvent) {
    if (auto* shareable = character ? character->GetComponent<Shareable>() : nullptr)
        shareable->Favorite = fav;
    SetFavouriteButton(Duration, false);
    if (dispatchEvent) OnFavouriteSet(this, index);
}

void MenuCharacterElement::SetFavouriteButton(float seconds, bool forceBothOff) {
    for (Image* star : {favOnImage.Get(), favOffImage.Get()}) {
        if (!star) continue;
        CompleteTweens(*star);
        // For a favourite the "on" image is lit and the "off" image dark, otherwise the reverse;
        // forceBothOff darkens both.
        const bool isLit = !forceBothOff && IsFavourite() == (star == favOnImage);
        if (seconds == 0) {
            star->SetAlpha(isLit);
        } else {
            TweenAlpha(*star, isLit, seconds);
        }
    }
}

// It goes

void MenuCharacterElement::Hide(bool animate, bool fade) {
    isShown = false;
    if (!GetGameObject().IsActive()) return;
    selectable = false;
    // This also ends a ShowCharacter that is still waiting, so that no picture turns up after the
    // element was hidden.
    StopRoutines(*this);
    // CleanUp comes when the narrowing is due to end, and does nothing if Show was called in the
    // meantime.
    CallLater(this, &MenuCharacterElement::CleanUp, Duration);
    SetFavouriteButton(fade ? Duration : 0, true);
    if (animate) {
        StartRoutine(*this, ScaleLayout(0, Duration));
    } else {
        Destroy(&GetGameObject());
    }
}

void MenuCharacterElement::CleanUp() {
    if (isShown) return;
    GetGameObject().SetActive(false);
    GameObjectCapture::Discard(photograph);
}

void MenuCharacterElement::BeforeDestruction() {
    // An element destroyed at once does not wait for CleanUp, so its picture is given back here.
    GameObjectCapture::Discard(photograph);
    Component::BeforeDestruction();
}

// Drags

void MenuCharacterElement::OnDragBegan(const Pointer& pointer) {
    if (scrollRect) scrollRect->OnDragBegan(pointer);
    if (isDragged) return;  // by another finger
    finger = pointer.fingerId;
    dragPoint = pointer.position;
    // A drag that begins before the picture is ready can scroll the row but does not pull anybody
    // out, even if the picture appears under the finger.
    isDragged = selectable;
}

void MenuCharacterElement::OnDragged(const Pointer& pointer) {
    if (scrollRect) scrollRect->OnDragged(pointer);
    // From a start at y 100, 115 is not enough and 116 is. Hide clears selectable, so a successful
    // pull happens once; a Select that returned early is tried again with the next movement.
    if (selectable && isDragged && pointer.fingerId == finger &&
        pointer.position.y - dragPoint.y > PullHeight)
        Select(pointer);
}

void MenuCharacterElement::OnDragEnded(const Pointer& pointer) {
    if (scrollRect) scrollRect->OnDragEnded(pointer);
    if (pointer.fingerId == finger) isDragged = false;
}

void MenuCharacterElement::Select(const Pointer& pointer) {
    const Camera* camera = Camera::GetMain();
    const auto* rooms = ManagerRunner::Find<RoomManager>();
    auto* input = ManagerRunner::Find<InputManager>();
    auto* draggable = character ? character->GetComponent<Draggable>() : nullptr;
    Scene* scene = rooms && rooms->GetCurrentRoom() ? rooms->GetCurrentRoom()->GetSaveScene() : nullptr;
    // Everything is checked before anything changes, so a pull that cannot succeed leaves the
    // picture in the row.
    if (!camera || !input || !draggable || !scene) return;

    Vector3 finger = camera->ScreenToWorld(pointer.position);
    finger.z = 0;
    character->ComeOut(*scene, finger);
    // The same finger now holds the character, which must already be out in the room's scene at
    // that point.
    input->AddExplicitInput(draggable, finger, pointer.fingerId, 0);
    character->ChangeBodyState(CharacterState::Standing);
    character->FlyIn(GetTransform().GetPosition());
    Hide(true, false);
    // Listeners hear of it last, when the character is out and the element is no longer
    // selectable.
    OnElementRemoved(this);
}
