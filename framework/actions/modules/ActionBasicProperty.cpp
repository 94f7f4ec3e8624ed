/*
 * Holds the timing that a command hands to its module: it names the saved fields, fills in the
 * delays, turns ease types into curves and shortens a way that has partly passed.
 */
#include "framework/actions/modules/ActionBasicProperty.h"

void ActionBasicProperty::Describe(Description<ActionBasicProperty>& type) {
    type.Saved("duration", &ActionBasicProperty::duration)
        .Saved("inDelay", &ActionBasicProperty::inDelay)
        .Saved("inEase", &ActionBasicProperty::inEase)
        .Saved("outDelay", &ActionBasicProperty::outDelay)
        .Saved("outEase", &ActionBasicProperty::outEase);
}

// A negative outDelay copies inDelay: (2, 0.5, -1) waits 0.5 either way, for a total of 3.
ActionBasicProperty::ActionBasicProperty(float duration, float inDelay, float outDelay)
    : duration(duration),
      inDelay(inDelay),
      outDelay(outDelay < 0 ? inDelay : outDelay) {}

// A number without a case, such as 5, ends up as Linear too.
Ease ActionBasicProperty::GetEase(EaseType type) {
    switch (type) {
        // clang-format off
        case EaseType::EaseInOut: return Ease::InOutCirc;
        case EaseType::EaseIn: return Ease::InCirc;
        case EaseType::EaseOut: return Ease::OutCirc;
        case EaseType::BackInOut: return Ease::InOutBack;
        case EaseType::BackIn: return Ease::InBack;
        case EaseType::BackOut: return Ease::OutBack;
        case EaseType::ElasticInOut: return Ease::InOutElastic;
        case EaseType::ElasticIn: return Ease::InElastic;
        case EaseType::ElasticOut: return Ease::OutElastic;
        case EaseType::BounceInOut: return Ease::InOutBounce;
        case EaseType::BounceIn: return Ease::InBounce;
        case EaseType::BounceOut: return Ease::OutBounce;
        case EaseType::Linear: break;
            // clang-format on
    }
    return Ease::Linear;
}

// With inDelay 0.5 and duration 2, CutExecuteDuration(1) empties the delay, passes on 0.5 and
// leaves a duration of 1.5.
float ActionBasicProperty::Cut(float& value, float cut) {
    // A negative cut would otherwise lengthen the value.
    if (cut <= 0) return 0;
    // Must be worked out before value is overwritten.
    const float rest = std::max(cut - value, 0.f);
    value = std::max(value - cut, 0.f);
    return rest;
}
