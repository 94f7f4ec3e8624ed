/*
 * Shows blossoms on a bush while a known flower is in its socket. Receiving one looks up its
 * sprite, gives it to the renderers and fades them in; removing it fades them out. The two routine
 * handles keep the fades from running against each other.
 */
#include "content/second-world/VelmoraSecondBushFlowers.h"

#include "engine/drawing/Sprite.h"
#include "engine/time/Blend.h"
#include "framework/wiring/DataHolders.h"
#include "serializer/WithoutSavedForm.h"

constexpr float FadeDuration = 1;

void StringWithFlowerType::Describe(Description<StringWithFlowerType>& type) {
    type.SceneOnly("name", &StringWithFlowerType::name)
        .SceneOnly("flowertype", &StringWithFlowerType::flowertype);
}

void VelmoraSecondBushFlowers::Describe(Description<VelmoraSecondBushFlowers>& type) {
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("flowers", &VelmoraSecondBushFlowers::flowers)
        .SceneOnly("flowerTypes", &VelmoraSecondBushFlowers::flowerTypes);
}

void VelmoraSecondBushFlowers::Begin() {
    auto& sock = Need<Socket>();
    sock.onReceivedHandlerBase += {this, &VelmoraSecondBushFlowers::Sock_onReceivedHandlerBase};
    sock.onRemovedHandlerBase += {this, &VelmoraSecondBushFlowers::Sock_onRemovedHandlerBase};
}

// A flower is known by the word in its DataHolderString. Null comes back for a flower without that
// holder or with a word not in the list, and both handlers then leave the bush as it is.
Sprite* VelmoraSecondBushFlowers::GetSpriteByName(const SocketHandlerBase* flower) const {
    auto* kind = flower ? flower->GetComponent<DataHolderString>() : nullptr;
    for (const StringWithFlowerType& known : flowerTypes)
        if (kind && known.name == kind->GetValue()) return known.flowertype;
    return nullptr;
}

void VelmoraSecondBushFlowers::Sock_onReceivedHandlerBase(Socket*, SocketHandlerBase* flower) {
    Sprite* blossom = GetSpriteByName(flower);
    if (!blossom) return;
    // A fade-out that is stopped jumps to its end, so the blossoms are unseen when their sprite
    // changes.
    fadeOut.Stop();
    // A fade-in under way goes on with the sprite it began with.
    if (fadeIn.IsRunning()) return;
    for (SpriteRenderer* look : flowers)
        if (look) look->sprite = blossom;
    fadeIn = StartRoutine(*this, Fade(true));
}

void VelmoraSecondBushFlowers::Sock_onRemovedHandlerBase(Socket*, SocketHandlerBase* flower) {
    if (!GetSpriteByName(flower)) return;
    // This jumps to full opacity, from which the fade-out starts.
    fadeIn.Stop();
    if (!fadeOut.IsRunning()) fadeOut = StartRoutine(*this, Fade(false));
}

// However it ends, it is completed.
Routine VelmoraSecondBushFlowers::Fade(bool in) {
    struct Looks {
        // Runs when the routine finishes and also when it is stopped, so no blossom is left half
        // faded.
        ~Looks() { Show(1); }
        void Show(float share) const {
            for (SpriteRenderer* look : flowers)
                if (look) look->color = {1, 1, 1, in ? share : 1 - share};
        }
        Array<Ref<SpriteRenderer>> flowers;
        bool in;
    };
    const Looks looks(flowers, in);
    for (const TimedBlend way(FadeDuration); way.Step(); co_await NextFrame()) looks.Show(way);
}
