/*
 * Keeps which looks a piece of furniture has received and puts the current one on its sprite
 * renderers. The received tags and the index are saved; the sprites come from the skins manager
 * each time Show runs. A tap on the icon asks that manager to open or close the choice, and the
 * manager calls back into Show with the chosen tag.
 */
#include "framework/world/Skin.h"

#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/ManagerRunner.h"
#include "framework/world/SkinsManager.h"

// Tags are compared by name, so two different objects with one name count as the same look.
bool AreSame(const SkinTag* a, const SkinTag* b) { return a && b ? a->GetName() == b->GetName() : a == b; }

void Skin::Describe(Description<Skin>& type) {
    type.Extends<Component>()
        .Saved("skinTags", &Skin::skinTags)
        .Saved("spriteRenderers", &Skin::spriteRenderers)
        .Saved("skinReceivedIcon", &Skin::skinReceivedIcon)
        .Saved("SkinReceived", &Skin::SkinReceived)
        .Saved("SkinChanged", &Skin::SkinChanged)
        .Saved("_currentIndex", &Skin::_currentIndex)
        .Saved("_skinsReceived", &Skin::_skinsReceived)
        .Designers("Show", static_cast<void (Skin::*)()>(&Skin::Show))
        .Designers("Show", static_cast<void (Skin::*)(const SkinTag*)>(&Skin::Show))
        .Raises("OnSkinReceived", &Skin::OnSkinReceived)
        .Raises("OnSkinChanged", &Skin::OnSkinChanged);
}

void Skin::OnFirstFrame() {
    const ManagerRunner* runner = ManagerRunner::FindManagerRunner(GetGameObject().GetScene());
    if (!runner) return Log::Warning(GetTypeName() + " null manager runner. Find a framework dev! ", this);
    _skinsManager = runner->GetManager<SkinsManager>();
    // The received list is saved, so the default goes in only where nothing was received before.
    if (_skinsReceived.empty()) AddDefaultSkin();
    if (skinReceivedIcon) {
        skinReceivedIcon->GetGameObject().SetActive(HasChoice());
        if (auto* icon = skinReceivedIcon->GetComponent<Clickable>())
            icon->onPointerTap += {this, &Skin::SkinIcon_OnPointerTap};
    }
    Show();
}

void Skin::AddDefaultSkin() {
    if (!skinTags.empty() && skinTags.front()) return _skinsReceived.push_back(skinTags.front());
    Log::Warning(GetTypeName() + " No default skin for " + GetName() +
                     " Make sure the first skin tag is set and the skin manager is setup properly!",
                 this);
}

static auto IsLike(const SkinTag* tag) {
    return [tag](const Ref<SkinTag>& other) { return AreSame(tag, other); };
}

bool Skin::HasTag(const SkinTag* tag) const { return std::ranges::any_of(skinTags, IsLike(tag)); }

bool Skin::AddSkin(SkinTag* tag) {
    // Only a look listed in skinTags can be received. The events go out before the tag is in the
    // list, so a listener still counts the looks without it.
    if (!HasTag(tag)) return false;
    OnSkinReceived();
    SkinReceived();
    _skinsReceived.push_back(tag);
    EnableReceivedIcon();
    if (_skinsManager) _skinsManager->Check();
    return true;
}

// What it looks like

void Skin::Show() {
    const int count = GetReceivedSkinsCount();
    if (count == 0) return;
    // The index wraps at both ends: with 3 looks received, 3 becomes 0 and -1 becomes 2.
    if (_currentIndex >= count) _currentIndex = 0;
    if (_currentIndex < 0) _currentIndex = count - 1;
    const Array<Ref<Sprite>> sprites =
        _skinsManager ? _skinsManager->GetSprites(_skinsReceived[_currentIndex]) : Array<Ref<Sprite>>();
    // The shorter list decides, so surplus sprites or renderers are left alone. A look without
    // sprites changes nothing and raises no event.
    const std::size_t changed = std::min(sprites.size(), spriteRenderers.size());
    if (changed == 0) return;
    OnSkinChanged();
    SkinChanged();
    for (std::size_t i = 0; i < changed; ++i)
        if (spriteRenderers[i]) spriteRenderers[i]->sprite = sprites[i];
}

void Skin::Show(int index) {
    _currentIndex = index;
    if (index >= 0) Show();
}

void Skin::Show(const SkinTag* tag) {
    // The search runs from the back. With three tags and a match at index 1, rend - last is 2,
    // which gives 1; without a match it is 0, which gives -1, and nothing is drawn.
    const auto last = std::find_if(_skinsReceived.rbegin(), _skinsReceived.rend(), IsLike(tag));
    Show(static_cast<int>(_skinsReceived.rend() - last) - 1);
}

// The way to the choice

void Skin::EnableReceivedIcon() {
    if (skinReceivedIcon) skinReceivedIcon->GetGameObject().SetActive(true);
}

void Skin::ToggleReceivedIcon() {
    if (!skinReceivedIcon) return;
    GameObject& icon = skinReceivedIcon->GetGameObject();
    icon.SetActive(!icon.IsActiveInHierarchy() && HasChoice());
}

void Skin::SkinIcon_OnPointerTap(const UpInputData&) {
    if (!_skinsManager) return;
    const Vector3 place = GetTransform().GetPosition();
    _skinsManager->IsControllerOf(*this)
        ? _skinsManager->HideController()
        : _skinsManager->ShowController(*this, place.x, place.y, _skinsReceived);
}
