/*
 * Decides whether a component passes a filter that was set up in saved data. Check stores the
 * component as target and then runs the tag test and the character test, which both read target.
 * CheckCharacter looks for the character at or above the target and hands it to the nested module.
 */
#include "framework/wiring/ConditionModule.h"

#include "engine/Log.h"
#include "framework/characters/CharacterBase.h"

void ConditionModule::Describe(Description<ConditionModule>& type) {
    type.Saved("checkTags", &ConditionModule::checkTags)
        .Saved("socketTags", &ConditionModule::socketTags)
        .Saved("character", &ConditionModule::character);
}

void ConditionModule::CheckCharacterModule::Describe(Description<CheckCharacterModule>& type) {
    using Self = CheckCharacterModule;
    type.Saved("checkAge", &Self::checkAge)
        .Saved("age", &Self::age)
        .Saved("checkGender", &Self::checkGender)
        .Saved("gender", &Self::gender)
        .Saved("checkBodyState", &Self::checkBodyState)
        .Saved("bodyState", &Self::bodyState)
        .Saved("checkRightHand", &Self::checkRightHand)
        .Saved("rightHandFUll", &Self::rightHandFUll)
        .Saved("checkLeftHand", &Self::checkLeftHand)
        .Saved("leftHandFUll", &Self::leftHandFUll);
}

bool ConditionModule::Check(Component* about) {
    Log::Info("target " + (about ? about->Object::Describe() : ""));
    target = about;
    // The null test has to come first, as both tests go through target without looking.
    return about && (!checkTags || CheckSocketTags()) && CheckCharacter();
}

bool ConditionModule::CheckSocketTags() const {
    const auto* socket = target->GetComponent<Socket>();
    return socket && socket->HasTag(socketTags);
}

bool ConditionModule::CheckCharacter() const {
    // Without checks no character is looked for, so a target that belongs to none still passes.
    return !character.HasChecks() ||
           character.Check(target->GetGameObject().GetComponentInParent<CharacterBase>(true));
}

bool ConditionModule::CheckCharacterModule::Check(const CharacterBase* characterBase) const {
    if (!characterBase) return false;
    // A check that is off passes. One that is on with an empty list matches nobody, since the
    // count is 0.
    return (!checkAge || std::ranges::count(age, characterBase->GetAge())) &&
           (!checkGender || std::ranges::count(gender, characterBase->GetGender())) &&
           (!checkBodyState || std::ranges::count(bodyState, characterBase->state)) &&
           (!checkRightHand || characterBase->handRightFull == rightHandFUll) &&
           (!checkLeftHand || characterBase->handLeftFull == leftHandFUll);
}
