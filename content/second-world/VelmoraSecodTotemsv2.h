/*
 * Declares the totem puzzle with its scene data and the state of the current round. Each totem
 * points into colorList by index, and its colorEnum is compared with spawnedDraggableColor to
 * decide whether the item may go.
 */
#pragma once
#include "content/second-world/GivingMouth.h"
#include "engine/time/Tween.h"

// The mouth holds a thing fast until all totems have its colour.
class VelmoraSecodTotemsv2 : public GivingMouth {
public:
    // Names and values have to agree with the table at the end of the file: GetEnumColor looks a
    // word up there and casts the value found back to this type.
    enum class Colors { green, purple, red, blue, yellow };

    struct ColorWithEnum {
        static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecodTotemsv2+ColorWithEnum"};
        static void Describe(Description<ColorWithEnum>& type);

        Color colorValue;
        Colors colorEnum{};
    };

    struct Totem {
        static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecodTotemsv2+Totem"};
        static void Describe(Description<Totem>& type);

        Ref<Clickable> totemClickable;
        // Follows from index: Show overwrites it with the colour at that place in the list.
        Colors colorEnum{};
        int index = 0;  // of its colour
    };

    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecodTotemsv2"};
    static void Describe(Description<VelmoraSecodTotemsv2>& type);

    List<ColorWithEnum> colorList;
    List<Totem> totemList;
    Ref<Clickable> maskClick;  // asks for a hint
    // Read anew from each item that is given out.
    Colors spawnedDraggableColor{};

protected:
    void Begin() override;
    void Rest() override;

private:
    bool SpawnItem();
    void Lock(Draggable& item, bool isFast) const;
    Draggable* GetItem() const;
    static Colors GetEnumColor(const Draggable& draggable);
    void Show(Totem& totem);
    void TotemClickable_onPointerTap(const UpInputData& tap);
    bool CheckColors() const;
    void Shake(Draggable& item, float strength);
    void Hop(Draggable& item);  // it is free
    void MaskClick_onPointerDown(const DownInputData&);
    void EndHint();
    void SpawningPoint_onRemovedHandlerBase(Socket*, SocketHandlerBase*);
    void Spawner_onReceivedHandlerBase(Socket*, SocketHandlerBase*);

    // Shared by Shake and Hop, so that just one of them moves the item at a time.
    Tween shaking;
};

template <>
inline constexpr auto EnumerationOf<VelmoraSecodTotemsv2::Colors> =
    Enumeration({"_Velmora 2", "Framework.Custom.VelmoraSecodTotemsv2+Colors"},
                {{"green", 0}, {"purple", 1}, {"red", 2}, {"blue", 3}, {"yellow", 4}});
