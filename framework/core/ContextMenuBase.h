#pragma once
#include "engine/math/Rect.h"
#include "framework/events/FrameworkEvent.h"

struct DownInputData;

// A button of a ring of buttons.
class ContextMenuBase : public Component {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ContextMenuBase"};
    static void Describe(Description<ContextMenuBase>& type) {
        type.Extends<Component>()
            .Saved("tapped", &ContextMenuBase::tapped)
            .Raises("OnTap", &ContextMenuBase::OnTap);
    }

    void Init(int newIndex) { index = newIndex; }
    virtual void Tap() {
        tapped();
        OnTap(this, index);
    }
    virtual Rect GetBounds() const { return {}; }
    virtual void SetActive(bool /*active*/) {}  // whether it answers to touches

    Event<ContextMenuBase*, int> OnTap;  // with its place in the ring
    FrameworkEvent<> tapped;

protected:
    ContextMenuBase() = default;

private:
    int index = 0;
};

// In the world: it answers when a finger comes down.
class ContextMenuClickable : public ContextMenuBase {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ContextMenuClickable"};
    static void Describe(Description<ContextMenuClickable>& type) { type.Extends<ContextMenuBase>(); }
    void OnCreated() override;
    Rect GetBounds() const override;
    void SetActive(bool active) override;

private:
    void PointerDown(const DownInputData&) { Tap(); }
};

// On a panel.
class ContextMenuUIButton : public ContextMenuBase {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Extensions.ContextMenuUIButton"};
    static void Describe(Description<ContextMenuUIButton>& type) { type.Extends<ContextMenuBase>(); }
    void OnCreated() override;
    void SetActive(bool active) override;
};
