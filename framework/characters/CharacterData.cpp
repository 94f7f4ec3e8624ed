/*
 * Puts a character's parts into the standing or sitting pose from stored lists of names and
 * values. LoadStateTargets walks the hierarchy once and maps the wanted names to transforms; the
 * private Load takes such a map, looks each name up in the lists of the given state and applies
 * what it finds. LoadSprites changes the arm and leg pictures by the same state. Neither of the
 * two touches anything for a sleeper.
 */
#include "framework/characters/CharacterData.h"

#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/BoxCollider2D.h"
#include "engine/physics/CircleCollider2D.h"
#include "engine/sound/AudioClip.h"
#include "framework/core/Socket.h"
#include "framework/utility/PairedLists.h"

void CharacterData::ValuePosition::Describe(Description<ValuePosition>& type) {
    type.Saved("position", &ValuePosition::position);
}

void CharacterData::ValueCollider::Describe(Description<ValueCollider>& type) {
    type.Saved("position", &ValueCollider::position)
        .Saved("rotation", &ValueCollider::rotation)
        .Saved("center", &ValueCollider::center)
        .Saved("size", &ValueCollider::size);
}

void CharacterData::StateSprites::Describe(Description<StateSprites>& type) {
    type.Saved("state1", &StateSprites::state1).Saved("state2", &StateSprites::state2);
}

void CharacterData::Describe(Description<CharacterData>& type) {
    using Self = CharacterData;
    // Each pose list is stored as keys and values apart, and Load hands both to FindPaired, so a
    // key added to one needs its value in the other.
    type.Extends<DataAsset>()
        .Saved("gender", &Self::gender)
        .Saved("age", &Self::age)
        .Saved("bodyScale", &Self::bodyScale)
        .Saved("headScale", &Self::headScale)
        .Saved("nonUniformBodyY", &Self::nonUniformBodyY)
        .Saved("emotionsAudio", &Self::emotionsAudio)
        .Saved("standingSprites", &Self::standingSprites)
        .Saved("sittingSprites", &Self::sittingSprites)
        .Saved("underwearSprites", &Self::underwearSprites)
        .SceneOnly("skin", &Self::skin)
        .Saved("standingPositionsKeys", &Self::standingPositionsKeys)
        .Saved("standingPositionsValues", &Self::standingPositionsValues)
        .Saved("sittingPositionsKeys", &Self::sittingPositionsKeys)
        .Saved("sittingPositionsValues", &Self::sittingPositionsValues)
        .Saved("standingCollidersKeys", &Self::standingCollidersKeys)
        .Saved("standingCollidersValues", &Self::standingCollidersValues)
        .Saved("sittingCollidersKeys", &Self::sittingCollidersKeys)
        .Saved("sittingCollidersValues", &Self::sittingCollidersValues);
}

// The parts

// Also in a bag on somebody's back.
static bool LiesIn(const Transform& part, const std::vector<Socket*>& sockets) {
    // The walk starts at the parent, so a part that is itself one of these sockets is not left out
    // on its own account. The list must hold no null, since a holder without a Socket would match
    // it.
    for (const Transform* holder = part.GetParent(); holder; holder = holder->GetParent())
        if (std::ranges::find(sockets, holder->GetComponent<Socket>()) != sockets.end()) return true;
    return false;
}

static void Report(const CharacterData::Names& names, const char* kind, const Transform& root) {
    if (names.empty()) return;
    std::string text = std::to_string(names.size()) + " unused CharacterData " + kind + " Targets found on " +
                       root.GetName() + "\n";
    for (std::string_view name : names) text.append(name).append(name == names.back() ? "" : ",");
    Log::Info(text);
}

// The name lists are copies that are worked down as parts turn up, and what remains at the end is
// reported. They hold views, so the strings behind them must outlive the call.
CharacterData::Parts CharacterData::LoadStateTargets(const Transform& root, Names positions, Names colliders,
                                                     const std::vector<Socket*>& excludeIfChildOfSockets) {
    Parts parts;
    // A root without children returns before the reports, so its missing names are not logged.
    if (root.GetChildren().empty()) return parts;
    for (const GameObject* object : root.GetGameObject().GetHierarchy()) {
        const std::string& name = object->GetName();
        const bool isWanted = std::ranges::find(positions, name) != positions.end() ||
                              std::ranges::find(colliders, name) != colliders.end();
        // A part skipped for lying in a socket keeps its name on the lists, so a later one of the
        // same name outside the sockets can still be found.
        if (!isWanted || LiesIn(object->GetTransform(), excludeIfChildOfSockets)) continue;
        parts.emplace(name, &object->GetTransform());
        // Erasing from both lists makes the first match final: a second object of this name is no
        // longer wanted.
        std::erase(positions, name);
        std::erase(colliders, name);
    }
    Report(positions, "Position", root);
    Report(colliders, "Collider", root);
    return parts;
}

// The poses

void CharacterData::Load(const Parts& parts, CharacterState state, const Names& blacklist,
                         const Names& whitelist) const {
    if (state == CharacterState::Sleeping) return;
    const bool isSitting = state == CharacterState::Sitting;
    auto contains = [](const Names& names, std::string_view name) {
        return std::ranges::find(names, name) != names.end();
    };
    for (const auto& [name, part] : parts) {
        // The blacklist wins over the whitelist, and an empty whitelist lets every name through.
        if (!part || contains(blacklist, name) || (!whitelist.empty() && !contains(whitelist, name)))
            continue;
        const auto* position = isSitting ? FindPaired(sittingPositionsKeys, sittingPositionsValues, name)
                                         : FindPaired(standingPositionsKeys, standingPositionsValues, name);
        const auto* collider = isSitting ? FindPaired(sittingCollidersKeys, sittingCollidersValues, name)
                                         : FindPaired(standingCollidersKeys, standingCollidersValues, name);
        // A name with both kinds of entry gets only its position; the collider entry, with its
        // rotation and size, is then ignored. With neither, the part stays as the last pose left
        // it.
        if (position) {
            position->Apply(*part);
        } else if (collider) {
            collider->Apply(*part);
        } else {
            Log::Info(std::string(isSitting ? "Sitting" : "Standing") + " key not found: " + name);
        }
    }
}

void CharacterData::ValuePosition::Apply(Transform& part) const { part.SetLocalPosition(Vector3(position)); }

void CharacterData::ValueCollider::Apply(Transform& part) const {
    part.SetLocalPosition(Vector3(position));
    part.SetLocalAngle(rotation);
    // A box is looked for first, and a circle only where there is none. A size of {0.5, 0.2} gives
    // a circle the radius 0.5; the second number is not used. A part with neither is still moved
    // and turned.
    if (auto* box = part.GetComponent<BoxCollider2D>()) {
        box->SetOffset(center);
        box->SetSize(size);
    } else if (auto* circle = part.GetComponent<CircleCollider2D>()) {
        circle->SetOffset(center);
        circle->SetRadius(size.x);
    }
}

void CharacterData::LoadSprites(SpriteRenderer* arm, SpriteRenderer* leg, CharacterState state) const {
    if (state == CharacterState::Sleeping) return;
    (state == CharacterState::Sitting ? sittingSprites : standingSprites).Apply(arm, leg);
}

void CharacterData::StateSprites::Apply(SpriteRenderer* arm, SpriteRenderer* leg) const {
    // A missing renderer is skipped, but a missing sprite is assigned like any other.
    if (arm) arm->sprite = state1;
    if (leg) leg->sprite = state2;
}

// Age number 2 with gender number 1 gives 5. The gender is checked before the age, so a baby with
// neither gender also gets -1 instead of 6.
int CharacterData::GetMenuCategory() const {
    if (gender != CharacterGender::Male && gender != CharacterGender::Female) {
        Log::Warning(GetTypeName() + " can not set category for character!");
        return -1;
    }
    if (age == CharacterAge::Baby) return 6;
    return 2 * static_cast<int>(age) + static_cast<int>(gender);
}
