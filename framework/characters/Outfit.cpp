/*
 * Dresses a character by copying the garment's sprite sets onto its body parts, while the garment
 * itself sits in the outfit socket. Equip makes the copies, listens to the wearer and sends
 * clashing garments away; Unequip undoes this. Body and hand events then choose between two
 * sprites for each layer. On a hook the garment shows its own sprite sets instead of copies.
 * GetParts ties the layers, the source of their looks and the clones together, and almost every
 * step goes through it.
 */
#include "framework/characters/Outfit.h"

#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/objects/Copy.h"
#include "engine/physics/BoxCollider2D.h"
#include "framework/characters/CharacterMannequin.h"
#include "framework/characters/HidingGroup.h"
#include "framework/utility/Bounds.h"
#include "framework/utility/Names.h"

enum { Torso, ArmRight, ArmLeft, LegRight, LegLeft };  // as GetParts and OutfitData list them

void Outfit::SpriteLayer::Describe(Description<SpriteLayer>& type) {
    type.Saved("renderer", &SpriteLayer::renderer)
        .Saved("spriteZeroAdult", &SpriteLayer::spriteZeroAdult)
        .Saved("spriteOneAdult", &SpriteLayer::spriteOneAdult)
        .Saved("tintable", &SpriteLayer::tintable)
        .Saved("channel", &SpriteLayer::channel)
        .Saved("special", &SpriteLayer::special)
        .Saved("offset", &SpriteLayer::offset);
}

void Outfit::TintedRenderer::Describe(Description<TintedRenderer>& type) {
    type.Saved("renderer", &TintedRenderer::renderer)
        .Saved("tintable", &TintedRenderer::tintable)
        .Saved("channel", &TintedRenderer::channel);
}

void Outfit::Describe(Description<Outfit>& type) {
    type.Extends<DraggableEventSubscriber>()
        .Saved("isShirt", &Outfit::isShirt)
        .Saved("isJacket", &Outfit::isJacket)
        .Saved("isPants", &Outfit::isPants)
        .Saved("isBaby", &Outfit::isBaby)
        .Saved("mirrorArms", &Outfit::mirrorArms)
        .Saved("mirrorLegs", &Outfit::mirrorLegs)
        .Saved("foldedParent", &Outfit::foldedParent)
        .Saved("spriteSetsParent", &Outfit::spriteSetsParent)
        .Saved("torso", &Outfit::torso)
        .Saved("armRight", &Outfit::armRight)
        .Saved("armLeft", &Outfit::armLeft)
        .Saved("legRight", &Outfit::legRight)
        .Saved("legLeft", &Outfit::legLeft)
        .Saved("folded", &Outfit::folded)
        .Saved("character", &Outfit::character)
        .Saved("isPreview", &Outfit::isPreview)
        .Saved("tintChannels", &Outfit::tintChannels)
        .Saved("torsoClone", &Outfit::torsoClone)
        .Saved("armRightClone", &Outfit::armRightClone)
        .Saved("armLeftClone", &Outfit::armLeftClone)
        .Saved("legRightClone", &Outfit::legRightClone)
        .Saved("legLeftClone", &Outfit::legLeftClone)
        .Saved("originalDraggableCollider", &Outfit::originalDraggableCollider)
        .Designers("Equip", &Outfit::Equip)
        .Designers("Unequip", &Outfit::Unequip)
        .Designers("TintLayers", &Outfit::TintLayers);
}

// Each part names its own layers, the layers that supply its looks and its clones. With mirrorArms
// the left arm keeps its own renderers but takes sprites, offset and channel from the right one;
// mirrorLegs does the same for the legs. The order must match the enumeration above.
std::array<Outfit::Part, 5> Outfit::GetParts() {
    return {Part{torso, torso, torsoClone}, Part{armRight, armRight, armRightClone},
            Part{armLeft, mirrorArms ? armRight : armLeft, armLeftClone},
            Part{legRight, legRight, legRightClone},
            Part{legLeft, mirrorLegs ? legRight : legLeft, legLeftClone}};
}

void Outfit::OnCreated() {
    DraggableEventSubscriber::OnCreated();
    if (GetHandler()) GetHandler()->shouldBeReceivedBySocket += {this, &Outfit::ShouldBeReceived};
    // A layer without a second sprite uses the first for both, so that switching never leaves it
    // without one.
    for (Layers* layers : {&torso, &armRight, &armLeft, &legRight, &legLeft})
        for (SpriteLayer& layer : *layers)
            if (!layer.spriteOneAdult) layer.spriteOneAdult = layer.spriteZeroAdult;
    if (spriteSetsParent) {
        spriteSetsParent->GetGameObject().SetActive(false);
    } else {
        Log::Warning("Sprite Sets Parent not set for Outfit <b>" + GetName() + "</b>!", this);
    }
    // Inactive parents are searched too, as the garment may lie under something hidden. A hook is
    // settled by Hang; a worn garment only resumes its listening and its collider, and no new
    // clones are made.
    const auto* socket = GetGameObject().GetComponentInParent<Socket>(true);  // since a save
    if (socket && socket->IsHook() && GetHandler()->InSocket()) return Hang();
    if (!IsWorn()) return;
    Wear(true);
    FitToMannequin();
}

// The one that wore it last may have taken it off long ago.
bool Outfit::IsWorn() const {
    // Both must agree: the socket that holds the garment now and the outfit socket of the
    // remembered character. Unequip does not clear the character, so that alone proves nothing.
    const auto* socket = GetGameObject().GetComponentInParent<Socket>(true);
    return socket && character && character->socketData.outfit == socket;
}

void Outfit::OnEnabled() { UpdateOutfitClones(); }

// The clones hang on the character and not on the garment, so they must be removed here. A preview
// also tells its socket that it has gone.
void Outfit::OnDestroyed() {
    Unequip();
    auto* socket = isPreview ? GetGameObject().GetComponentInParent<Socket>(true) : nullptr;
    if (socket) socket->DispatchRemovedEvent(GetHandler());
}

// Put on

bool Outfit::ShouldBeReceived(Socket* socket, const ZoneEventData*, const DraggableEventData* drag) {
    // Sockets other than a character's outfit socket take anything. On a character the age must
    // fit, and trousers are refused when there are no legs to show them, but only when they come
    // by dragging.
    const auto* wearer = socket->GetGameObject().GetComponentInParent<CharacterBase>(true);
    if (!wearer || !socket->IsFor("CHARACTER_OUTFIT")) return true;
    const bool wouldVanish = isPants && drag && !wearer->HasLegs();
    return AgeCompatible(wearer->GetAge()) && !wouldVanish;
}

void Outfit::OnSocketReceived(Socket* socket) {
    if (socket->IsHook()) return Hang();
    // Must be known before Equip, which ends by hiding or removing other garments depending on it.
    isPreview = ContainsIgnoringCase(GetName(), "preview");
    Equip(socket->GetGameObject().GetComponentInParent<CharacterBase>(true), socket);
}

// Moves the garment onto a character; without a socket it uses the character's own. The clones
// must exist before sprites are chosen for them and before the mannequin's collider is measured
// from them. A change of wearer first takes the garment off the old one.
void Outfit::Equip(CharacterBase* characterBase, Socket* socket) {
    if (!socket && characterBase) socket = characterBase->socketData.outfit;
    if (!characterBase || !socket || !socket->IsFor("CHARACTER_OUTFIT")) return;
    if (character && character != characterBase) Unequip();
    character = characterBase;
    if (!AgeCompatible(character->GetAge())) return;
    if (GetOwner()) GetOwner()->GetTransform().SetLocalPosition({});
    const auto parts = GetParts();
    for (int i = 0; i < 5; ++i) Copy(parts[i], character->outfitData.GetByIndex(i));
    // All torso layers are set once here, because later changes of the body touch only its special
    // ones.
    SwitchSprites(parts[Torso], character->state == CharacterState::Sitting, false);
    Wear(true);
    // The events report changes only, so the present state is applied by hand.
    OnBodyStateChanged(character, character->state);
    OnHandStateChanged(character, character->handRightFull, character->handLeftFull);
    FitToMannequin();
    SettleOthers(*socket);
}

// What being worn means, however it came to it.
void Outfit::Wear(bool worn) {
    // Switches between folded and worn: the folded look and the garment's own collider are on only
    // when it is not worn. The listeners follow the same flag, so Wear(false) takes off what
    // Wear(true) put on.
    if (foldedParent) {
        foldedParent->GetGameObject().SetActive(!worn);
    } else if (worn) {
        Log::Warning("Folded Parent not set for Outift <b> " + GetName() + "</b>.", this);
    }
    if (GetOwner() && GetOwner()->draggableCollider) GetOwner()->draggableCollider->SetEnabled(!worn);
    // A garment that never had a wearer still gets its folded look and collider back above.
    if (!character) return;
    character->onBodyStateChanged.Toggle({this, &Outfit::OnBodyStateChanged}, worn);
    character->onHandsStateChanged.Toggle({this, &Outfit::OnHandStateChanged}, worn);
    // Only a jacket listens to where its wearer is dropped, since only it can be left on a hook
    // that way.
    auto* wearer = isJacket ? character->GetComponent<Draggable>() : nullptr;
    if (wearer) wearer->onZoneDrop.Toggle({this, &Outfit::Wearer_onZoneDrop}, worn);
}

void Outfit::Copy(const Part& part, Transform* anchor) {
    // The first clone sits on the copied root and the others lie below it, so destroying that one
    // object removes them all. It happens at once, before the new copy is made.
    if (!part.clones.empty() && part.clones.front()) DestroyNow(&part.clones.front()->GetGameObject());
    part.clones.clear();
    // Parts that the garment does not cover, or that the body does not have, end up with an empty
    // clone list.
    if (part.layers.empty() || !anchor || !part.layers.front().renderer) return;
    // Only the object of the first layer is copied, so the renderers of all other layers must lie
    // below it. Otherwise they are missing from the clones and the counts differ further down.
    GameObject& copy = ::Copy(part.layers.front().renderer->GetGameObject(), anchor);
    copy.SetName(part.layers.front().renderer->GetName() + "(Outfit Clone)");
    // The offset comes from the source, so a mirrored limb sits where the other side's settings
    // put it.
    copy.GetTransform().SetLocalPosition(
        Vector3(part.source.empty() ? Vector2() : part.source.front().offset));
    copy.GetTransform().SetLocalAngle(0);
    copy.GetTransform().SetLocalScale({1, 1, 1});
    copy.SetActive(true);
    for (auto* renderer : copy.GetComponentsInChildren<SpriteRenderer>(true)) part.clones.push_back(renderer);
    // Clones and layers are paired by index from here on, so equal counts matter. A mismatch is
    // reported with both lists of names, but the clones are kept.
    if (part.clones.size() == part.layers.size()) return;
    auto list = [](const auto& things, auto nameOf) {
        std::string text;
        for (const auto& thing : things) text += (text.empty() ? "" : ", ") + nameOf(thing);
        return text;
    };
    auto nameOf = [](SpriteRenderer* renderer) { return renderer ? renderer->GetName() : "<i>NULL</i>"; };
    Log::Error("Cloning Outfit SpriteRenderers got an Unexpected Error on <b>" + GetName() +
                   "</b>.\nParent: <b>" + anchor->GetName() + "</b>, Lengths: <b>" +
                   std::to_string(part.clones.size()) + "</b>/<b>" + std::to_string(part.layers.size()) +
                   "</b> (See description below.)\n" +
                   list(part.layers, [&](const SpriteLayer& layer) { return nameOf(layer.renderer); }) +
                   "\n" + list(part.clones, nameOf),
               this);
}

// It stays only with garments of other kinds. A mere preview hides the others for as long as it is there.
void Outfit::SettleOthers(const Socket& socket) {
    hidingGroups.clear();
    for (auto* other : socket.GetGameObject().GetComponentsInChildren<Outfit>(true)) {
        // Baby clothes clash with every other garment. Otherwise two garments clash when they
        // share a kind, so a shirt and a jacket can be worn together.
        const bool clashes = isBaby || other->IsOneOf(isShirt, isJacket, isPants, false);
        if (other == this || !clashes) continue;
        if (isPreview) {
            // Remembered so that Unequip can leave the groups and let the others show again.
            hidingGroups.push_back(
                &HidingGroup::AddTransformToHidingGroup(other->GetTransform(), GetTransform()));
        } else if (!other->isPreview && other->GetHandler() && other->GetHandler()->InSocket()) {
            // It may still be hidden, by a preview for example, so it is switched on before it
            // leaves the socket.
            other->GetGameObject().SetActive(true);
            other->GetHandler()->GetCurrentSocket()->TryToRemove(*other->GetHandler(), true);
        }
    }
}

// Worn

void Outfit::SwitchSprites(const Part& part, bool one, bool specialOnly) {
    // Goes only as far as both lists reach, since a mirrored source may have another number of
    // layers. With three clones and two sources the third clone keeps its sprite. Setting
    // specialOnly leaves ordinary layers alone.
    for (std::size_t i = 0; i < std::min(part.clones.size(), part.source.size()); ++i)
        if (part.clones[i] && (!specialOnly || part.source[i].special != 0))
            part.clones[i]->sprite = one ? part.source[i].spriteOneAdult : part.source[i].spriteZeroAdult;
}

void Outfit::OnBodyStateChanged(CharacterBase*, CharacterState state) {
    const auto parts = GetParts();
    // Only sitting has sprites of its own; a sleeping character wears the same ones as a standing
    // one. Legs change completely, the torso only in its special layers.
    const bool isSitting = state == CharacterState::Sitting;
    SwitchSprites(parts[LegRight], isSitting, false);
    SwitchSprites(parts[LegLeft], isSitting, false);
    SwitchSprites(parts[Torso], isSitting, true);
    UpdateOutfitClones();
}

// A full hand takes the second sprite and an empty one the first, each arm for itself.
void Outfit::OnHandStateChanged(CharacterBase*, bool right, bool left) {
    const auto parts = GetParts();
    SwitchSprites(parts[ArmRight], right, false);
    SwitchSprites(parts[ArmLeft], left, false);
    UpdateOutfitClones();
}

static void SetShown(const Outfit::Clones& clones, bool shown) {
    for (SpriteRenderer* clone : clones)
        if (clone && clone->GetGameObject().IsActive() != shown) clone->GetGameObject().SetActive(shown);
}

void Outfit::UpdateOutfitClones() {
    // Clones do not lie below the garment, so they would stay visible when it is switched off.
    if (!IsActiveAndEnabled()) return SetClonesActive(false);  // a preview hides it
    // The kinds decide which limbs are covered: a jacket shows arms but no legs, trousers the
    // reverse, and baby clothes both. The torso shows too, except for trousers on a character
    // without legs.
    const bool coversArms = isShirt || isJacket || isBaby, coversLegs = isPants || isBaby;
    SetShown(torsoClone, !isPants || !character || character->HasLegs());
    for (const Clones* clones : {&armRightClone, &armLeftClone}) SetShown(*clones, coversArms);
    for (const Clones* clones : {&legRightClone, &legLeftClone}) SetShown(*clones, coversLegs);
}

void Outfit::SetClonesActive(bool active) {
    for (const Part& part : GetParts()) SetShown(part.clones, active);
}

// Collects the clones of the chosen parts whose own objects are active. Despite its name,
// needInactives does not bring in inactive objects; it adds renderers that are disabled.
std::vector<SpriteRenderer*> Outfit::GetClonedRenderers(bool needTorso, bool needArms, bool needLegs,
                                                        bool needInactives) const {
    const std::pair<bool, const Clones*> parts[] = {{needTorso, &torsoClone},
                                                    {needArms, &armRightClone},
                                                    {needArms, &armLeftClone},
                                                    {needLegs, &legRightClone},
                                                    {needLegs, &legLeftClone}};
    std::vector<SpriteRenderer*> renderers;
    for (auto [isNeeded, clones] : parts)
        for (SpriteRenderer* clone : *clones)
            if (isNeeded && clone && clone->GetGameObject().IsActive() &&
                (needInactives || clone->IsEnabled()))
                renderers.push_back(clone);
    return renderers;
}

// Colours the folded look and the garment's own renderers, not the clones on a character. The
// channel is taken from the source, so a mirrored limb follows the other side, but whether it may
// be tinted is its own setting. A layer of that channel that may not be tinted turns white.
void Outfit::TintLayers(int channel, Color tint) {
    for (const TintedRenderer& part : folded)
        if (part.channel == channel && part.renderer) part.renderer->color = tint;
    for (const Part& part : GetParts())
        for (std::size_t i = 0; i < std::min(part.layers.size(), part.source.size()); ++i)
            if (part.source[i].channel == channel && part.layers[i].renderer)
                part.layers[i].renderer->color = part.layers[i].tintable ? tint : Color::White();
}

// Hung up

void Outfit::Hang() {
    // Shows the garment's own sprite sets in place of the folded look. They are set to their first
    // sprites, and the collider is fitted around them, so that it can be grabbed where it is seen.
    // Without both parents nothing changes.
    if (!foldedParent || !spriteSetsParent) return;
    std::vector<SpriteRenderer*> look;
    for (const Part& part : GetParts()) {
        for (std::size_t i = 0; i < std::min(part.layers.size(), part.source.size()); ++i) {
            if (!part.layers[i].renderer) continue;
            part.layers[i].renderer->sprite = part.source[i].spriteZeroAdult;
            look.push_back(part.layers[i].renderer);
        }
    }
    foldedParent->GetGameObject().SetActive(false);
    spriteSetsParent->GetGameObject().SetActive(true);
    FitCollider(look);
}

// Taken off

// Only a chest that is held up to a hook leaves the jacket there: a head may come to rest before any hook,
// and whoever hangs from the finger by legs or tail is only on the way down.
void Outfit::Wearer_onZoneDrop(const ZoneEventData& stay, const DraggableEventData& drag) {
    // Moves the jacket from its wearer to a free coat hook. The hook must lie within the zone of
    // the wearer's outfit socket, and the pointer must not be below the bottom of the jacket's
    // torso: with a bottom at 2, a pointer at 1.5 leaves it on.
    auto* hook = stay.Zone->GetComponent<Socket>();
    const Collider2D* chest = character->socketData.outfit->zone->zoneCollider;
    if (!hook || !hook->HasTag("COAT_RACK", true) || hook->IsFull()) return;
    const Rect look = CalculateBoundsFromRenderers(*this, GetClonedRenderers(true, false, false, false));
    if (!chest->OverlapPoint(hook->GetTransform().GetPosition()) || drag.worldPointerPosition.y < look.y)
        return;
    SocketHandlerBase& handler = *GetHandler();
    // The hook is asked only after the wearer's socket has let go. That it has room was checked
    // above, so the jacket is not taken off for a full hook.
    if (handler.GetCurrentSocket()->TryToRemove(handler, true)) hook->TryToReceive(handler);
}

// Undoes Equip and Hang alike: sprite sets off, collider back, clones and hiding groups gone,
// folded look on. It also runs for garments that were never worn, where the lists are simply
// empty.
void Outfit::Unequip() {
    if (spriteSetsParent) spriteSetsParent->GetGameObject().SetActive(false);
    RestoreCollider();
    for (const Part& part : GetParts()) {
        if (!part.clones.empty() && part.clones.front()) Destroy(&part.clones.front()->GetGameObject());
        // Destroy need not take effect at once, unlike the DestroyNow in Copy, so the clones are
        // hidden before they are forgotten.
        SetShown(part.clones, false);
        part.clones.clear();
    }
    for (const Ref<HidingGroup>& group : std::exchange(hidingGroups, {}))
        if (group) group->Remove(GetTransform());
    // Uses the remembered character to stop listening, which is why it must still be set here.
    Wear(false);
}

// On a mannequin or a hook it can be picked off where it is seen.

void Outfit::FitToMannequin() {
    // On other characters the garment's collider stays off, so there is nothing to fit.
    if (!As<CharacterMannequin>(character.Get())) return;
    FitCollider(GetClonedRenderers(true, false, true, false));
    // A coat lies before the trousers, whichever came first.
    Socket& worn = *character->socketData.outfit;
    // Lowest first, by the foremost sprite of each garment: trousers at 12 come before a coat at
    // 20, and things that are no garment count as 0. Being stable, the sort keeps equal ones in
    // the order they came. UpdateSorting must follow, so that the new order is applied.
    std::ranges::stable_sort(worn.elements, {}, [](const SocketHandlerBase* element) {
        const auto* garment = element ? element->GetComponent<Outfit>() : nullptr;
        return garment ? garment->GetForemost() : 0;
    });
    worn.UpdateSorting();
}

int Outfit::GetForemost() const {
    // Without a visible torso or leg clone this lowest value remains, so such a garment sorts
    // before all others.
    int foremost = std::numeric_limits<int>::min();
    for (const SpriteRenderer* part : GetClonedRenderers(true, false, true, false))
        foremost = std::max(foremost, part->sortingOrder);
    return foremost;
}

// Lays the owner's collider around what is visible. Only a box is also resized; other shapes are
// just moved.
void Outfit::FitCollider(const std::vector<SpriteRenderer*>& renderers) {
    Collider2D* outline = GetOwner() ? GetOwner()->draggableCollider.Get() : nullptr;
    if (!outline) return;
    auto* box = As<BoxCollider2D>(outline);
    // The original is noted only the first time, since fitting again, on a hook and then a
    // mannequin, would otherwise record an already fitted shape.
    if (originalDraggableCollider == Vector4()) {
        // Other shapes have no size to remember, but all zero would mean that there is nothing to restore.
        const Vector2 offset = outline->GetOffset(), size = box ? box->GetSize() : Vector2{1, 1};
        originalDraggableCollider = {offset.x, offset.y, size.x, size.y};
    }
    const Rect look = CalculateBoundsFromRenderers(*this, renderers);
    // The offset counts from the collider's own place: a look centred at (3, 2) with the collider
    // at (1, 2) gives (2, 0).
    outline->SetOffset(look.Center() - Vector2(outline->GetTransform().GetPosition()));
    if (box) box->SetSize(look.Size());
}

void Outfit::RestoreCollider() {
    // Emptied as it is read, so that a second call does nothing and the next fitting notes the
    // shape afresh.
    const Vector4 original = std::exchange(originalDraggableCollider, {});
    Collider2D* outline = GetOwner() ? GetOwner()->draggableCollider.Get() : nullptr;
    if (original == Vector4() || !outline) return;
    outline->SetOffset({original.x, original.y});
    if (auto* box = As<BoxCollider2D>(outline)) box->SetSize({original.z, original.w});
}
