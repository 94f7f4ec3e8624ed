/*
 * Tells the type system what the transform actions save and which methods designers may call. The
 * actions come in three groups: whole transforms, curves, and single parts such as position or
 * scale. OfferTransform and OfferPart hold what the first and the last group share, and each
 * Describe adds its base class and whatever differs.
 */
#include "framework/actions/TransformActions.h"

#include "engine/Log.h"

template <class Self>
void OfferTransform(Description<Self>& type) {
    // The scale setters take a float or a Vector2 under one name, so the argument type is spelled
    // out to pick one; the bare member pointer would be ambiguous. The word template is needed
    // there because the description depends on Self.
    OfferTiming(type.Saved("m_transform", &Self::module).Saved("property", &Self::property))
        .Designers("NoEventsNextRound", &Self::NoEventsNextRound)
        .Designers("SetExecutePositionValue", &Self::SetExecutePositionValue)
        .Designers("SetRevertPositionValue", &Self::SetRevertPositionValue)
        .Designers("SetExecuteRotationValue", &Self::SetExecuteRotationValue)
        .Designers("SetRevertRotationValue", &Self::SetRevertRotationValue)
        .template Designers<void, Self, float>("SetExecuteScaleValue", &Self::SetExecuteScaleValue)
        .template Designers<void, Self, Vector2>("SetExecuteScaleValue", &Self::SetExecuteScaleValue)
        .template Designers<void, Self, float>("SetRevertScaleValue", &Self::SetRevertScaleValue)
        .template Designers<void, Self, Vector2>("SetRevertScaleValue", &Self::SetRevertScaleValue);
}

void ActionTransform::Describe(Description<ActionTransform>& type) {
    OfferTransform(type.Extends<ActionBase>());
    // Halt is added here and not in OfferTransform, so DraggableActionTransform does not offer it.
    // The second entry names Socket* because Execute without arguments has the same name.
    type.Designers("Halt", &ActionTransform::Halt)
        .Designers<void, ActionTransform, Socket*>("Execute", &ActionTransform::Execute);
}

void ActionTransform::Execute(Socket* socket) {
    // Object:: picks the Describe that returns text, not the static kind by which a class
    // describes its type. A null socket or target is written as null.
    Log::Info("Execute (Socket) is not working for " + (socket ? socket->Object::Describe() : "null") +
              " on " + (target ? target->Object::Describe() : "null"));
}

void DraggableActionTransform::Describe(Description<DraggableActionTransform>& type) {
    OfferTransform(type.Extends<DraggableActionBase>());
}

void ActionTransformCurves::Describe(Description<ActionTransformCurves>& type) {
    // Without OfferTiming, designers can halt the curves but are not offered a way to set their
    // duration.
    type.Extends<ActionBase>()
        .Saved("curves", &ActionTransformCurves::module)
        .Saved("property", &ActionTransformCurves::property)
        .Designers("Halt", &ActionTransformCurves::Halt);
}

void DraggableActionTransformCurves::Describe(Description<DraggableActionTransformCurves>& type) {
    type.Extends<DraggableActionBase>()
        .Saved("curves", &DraggableActionTransformCurves::module)
        .Saved("property", &DraggableActionTransformCurves::property)
        .Designers("Halt", &DraggableActionTransformCurves::Halt)
        .Designers("NoEventsNextRound", &DraggableActionTransformCurves::NoEventsNextRound);
}

template <class Self>
Description<Self>& OfferPart(Description<Self>& type) {
    // The module is left to the caller, as each part saves it under a name of its own, such as
    // position or rotation.
    return OfferTiming(type.Saved("property", &Self::property))
        .Designers("NoEventsNextRound", &Self::NoEventsNextRound);
}

void DraggableActionTransformPosition::Describe(Description<DraggableActionTransformPosition>& type) {
    using Self = DraggableActionTransformPosition;
    OfferPart(type.Extends<DraggableActionBase>().Saved("position", &Self::module))
        .Designers("SetExecuteValue", &Self::SetExecuteValue)
        .Designers("SetRevertValue", &Self::SetRevertValue);
}

void DraggableActionTransformRotation::Describe(Description<DraggableActionTransformRotation>& type) {
    using Self = DraggableActionTransformRotation;
    OfferPart(type.Extends<DraggableActionBase>().Saved("rotation", &Self::module))
        .Designers("SetExecuteValue", &Self::SetExecuteValue)
        .Designers("SetRevertValue", &Self::SetRevertValue);
}

void DraggableActionTransformScale::Describe(Description<DraggableActionTransformScale>& type) {
    using Self = DraggableActionTransformScale;
    // Self is a concrete class here, so the overloads need no template keyword as they do in
    // OfferTransform.
    OfferPart(type.Extends<DraggableActionBase>().Saved("scale", &Self::module))
        .Designers<void, Self, float>("SetExecuteValue", &Self::SetExecuteValue)
        .Designers<void, Self, Vector2>("SetExecuteValue", &Self::SetExecuteValue)
        .Designers<void, Self, float>("SetRevertValue", &Self::SetRevertValue)
        .Designers<void, Self, Vector2>("SetRevertValue", &Self::SetRevertValue);
}
