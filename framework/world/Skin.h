#pragma once
#include "framework/core/Clickable.h"
#include "framework/rooms/Shareable.h"

class SkinsManager;
class SpriteRenderer;

// A look that furniture can have.
class SkinTag final : public ShareableTag {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.SkinTag"};
    static void Describe(Description<SkinTag>& type) { type.Extends<ShareableTag>(); }
};
bool AreSame(const SkinTag* a, const SkinTag* b);  // none is like none

// A piece of furniture that can change its look. As soon as it has received another one, an icon on it leads
// to the choice.
class Skin : public Component {
public:
    static constexpr TypeName Stored{"Core", "Framework.Core.Skin"};
    static void Describe(Description<Skin>& type);
    void OnFirstFrame() override;

    int GetCurrentIndex() const { return _currentIndex; }
    int GetReceivedSkinsCount() const { return static_cast<int>(_skinsReceived.size()); }
    bool HasTag(const SkinTag* tag) const;  // it has that look, given or not
    bool HasChoice() const { return _skinsReceived.size() > 1; }

    bool AddSkin(SkinTag* tag);
    void Show();
    void Show(int index);
    void Show(const SkinTag* tag);
    void EnableReceivedIcon();
    void ToggleReceivedIcon();

    Event<> OnSkinReceived, OnSkinChanged;
    FrameworkEvent<> SkinReceived, SkinChanged;
    Array<Ref<SkinTag>> skinTags;  // the first is the one that it has from the start
    Array<Ref<SpriteRenderer>> spriteRenderers;
    Ref<SpriteRenderer> skinReceivedIcon;

private:
    void AddDefaultSkin();
    void SkinIcon_OnPointerTap(const UpInputData&);

    int _currentIndex = 0;
    Array<Ref<SkinTag>> _skinsReceived;
    Ref<SkinsManager> _skinsManager;
};
