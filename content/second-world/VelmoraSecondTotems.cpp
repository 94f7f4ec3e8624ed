/*
 * Makes a puzzle of totems that must all show one colour. A tap moves its totem on to the next
 * entry of allColors, and then the colour indices are compared; if they agree, the base class is
 * asked for an item, which is painted in that colour. When the last item has left the spawning
 * point, the mouth goes back and the point is put out of view.
 */
#include "content/second-world/VelmoraSecondTotems.h"

#include <algorithm>

#include "engine/drawing/SpriteRenderer.h"
#include "framework/wiring/DataHolders.h"

constexpr Vector3 OutOfView{0, 100, 0};

void VelmoraSecondTotems::TotemIndex::Describe(Description<TotemIndex>& type) {
    type.SceneOnly("clickable", &TotemIndex::clickable).SceneOnly("index", &TotemIndex::index);
}

void VelmoraSecondTotems::Describe(Description<VelmoraSecondTotems>& type) {
    DescribeMouth(type)
        .SceneOnly("allColors", &VelmoraSecondTotems::allColors)
        .SceneOnly("totems", &VelmoraSecondTotems::totems);
}

void VelmoraSecondTotems::Begin() {
    GivingMouth::Begin();
    // Without colours nothing gets subscribed, so the handlers below can rely on a list that isn't
    // empty.
    if (allColors.empty()) return;
    for (TotemIndex& totem : totems) {
        if (!totem.clickable) continue;
        totem.clickable->onPointerTap += {this, &VelmoraSecondTotems::Clickable_onPointerTap};
        // An index from the scene may lie outside the list: with 3 colours, 5 becomes 2 and -1
        // becomes 0.
        totem.index = std::clamp(totem.index, 0, static_cast<int>(allColors.size()) - 1);
        Glow(totem.clickable, allColors[totem.index]);
    }
    if (spawningPoint)
        spawningPoint->onRemovedHandlerBase +=
            {this, &VelmoraSecondTotems::SpawningPoint_onRemovedHandlerBase};
}

void VelmoraSecondTotems::Clickable_onPointerTap(const UpInputData& tap) {
    auto totem =
        std::ranges::find(totems, Ref(dynamic_cast<Clickable*>(tap.target.Get())), &TotemIndex::clickable);
    if (totem == totems.end()) return;
    // Wraps round: with 3 colours, index 2 is followed by 0.
    totem->index = (totem->index + 1) % static_cast<int>(allColors.size());
    const Color color = allColors[totem->index];
    Glow(totem->clickable, color);
    const bool isRight = CheckIfSameColor();
    // GiveOut may return null even for matching colours, so Beg is told which of the two cases it
    // is.
    SocketHandlerBase* item = isRight ? GiveOut() : nullptr;
    if (!item) return Beg(isRight);
    for (auto* picture : item->GetGameObject().GetComponentsInChildren<SpriteRenderer>(true))
        picture->color = color;
    if (auto* holder = item->GetComponent<DataHolderColor>()) holder->SetValue(color, 0, true);
}

bool VelmoraSecondTotems::CheckIfSameColor() const {
    // Looks for the first two neighbours that differ: 1, 1, 2 has such a pair, 1, 1, 1 has none.
    // Indices are compared, so a colour that is listed twice counts as two different ones.
    return std::ranges::adjacent_find(totems, std::not_equal_to(), &TotemIndex::index) == totems.end();
}

// The mouth may have given out more than one by then.
void VelmoraSecondTotems::SpawningPoint_onRemovedHandlerBase(Socket*, SocketHandlerBase*) {
    // The event comes for each item that goes; only the last one closes the mouth.
    if (spawningPoint->Count() > 0) return;
    if (mouth) mouth->Revert();
    spawningPoint->GetTransform().SetLocalPosition(OutOfView);
}
