/*
 * Joins the modules that change a transform to two kinds of component, plain and draggable
 * actions. The classes add no state of their own: their setters write goals and origins straight
 * into the module that the base class keeps, where commands given through the base can use them.
 * Setting a value starts nothing, so it has to come before the command that is meant to use it.
 * Each class goes through LastingAction, whose creation step connects the module to room saves.
 */
#pragma once
#include "framework/actions/ModuleAction.h"
#include "framework/actions/modules/ActionModuleTransform.h"
#include "framework/actions/modules/ActionModuleTransformCurves.h"

class Socket;

// Actions whose change is taken up again when a save interrupted it.
template <class Base, class Module>
class LastingAction : public ModuleAction<Base, Module> {
public:
    void OnCreated() override {
        ModuleAction<Base, Module>::OnCreated();
        // Comes after the base step because InitSaveLoad hands the module's owner to the room
        // events, so the owner has to be set by then. A subclass that overrides OnCreated must
        // call this one, or an interrupted change is not taken up again.
        this->module.InitSaveLoad();
    }
};

// Move, turn and resize the target in any combination.
template <class Base>
class TransformAction : public LastingAction<Base, ActionModuleTransform> {
public:
    // Goal and origin are separate fields, so setting one leaves the other as it was.
    void SetExecutePositionValue(Vector2 value) { this->module.position.offset = value; }
    void SetRevertPositionValue(Vector2 value) { this->module.position.origin = value; }
    void SetExecuteRotationValue(float value) { this->module.rotation.rotation = value; }
    void SetRevertRotationValue(float value) { this->module.rotation.origin = value; }
    // One number serves both axes: 1.5 is stored as {1.5, 1.5, 0}. The z part is written as 0, not
    // 1, by the setters for both goal and origin.
    void SetExecuteScaleValue(float value) { this->module.scale.scale = {value, value, 0}; }
    void SetExecuteScaleValue(Vector2 value) { this->module.scale.scale = {value.x, value.y, 0}; }
    void SetRevertScaleValue(float value) { this->module.scale.origin = {value, value, 0}; }
    void SetRevertScaleValue(Vector2 value) { this->module.scale.origin = {value.x, value.y, 0}; }
};

class ActionTransform : public TransformAction<ActionBase> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionTransform"};
    static void Describe(Description<ActionTransform>& type);
    using TransformAction::Execute;
    // An Execute declared here hides the inherited ones, so the using line above is needed to keep
    // them callable.
    void Execute(Socket* socket);  // only says that it can't
};

class DraggableActionTransform : public TransformAction<DraggableActionBase> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.DraggableActions.DraggableActionTransform"};
    static void Describe(Description<DraggableActionTransform>& type);
};

class ActionTransformCurves : public LastingAction<ActionBase, ActionModuleTransformCurves> {
public:
    static constexpr TypeName Stored{"Extensions", "Framework.Actions.ActionTransformCurves"};
    static void Describe(Description<ActionTransformCurves>& type);
};

class DraggableActionTransformCurves
    : public LastingAction<DraggableActionBase, ActionModuleTransformCurves> {
public:
    static constexpr TypeName Stored{"Extensions",
                                     "Framework.DraggableActions.DraggableActionTransformCurves"};
    static void Describe(Description<DraggableActionTransformCurves>& type);
    // Passes false for finish: ActionModule::Halt then kills the tweens where they are instead of
    // completing them.
    void Halt() { module.Halt(false); }
};

class DraggableActionTransformPosition
    : public LastingAction<DraggableActionBase, ActionModuleTransformPosition> {
public:
    static constexpr TypeName Stored{"Extensions",
                                     "Framework.DraggableActions.DraggableActionTransformPosition"};
    static void Describe(Description<DraggableActionTransformPosition>& type);
    // The base is a concrete class here, so module is found without the this-> that the templates
    // above need.
    void SetExecuteValue(Vector2 value) { module.offset = value; }
    void SetRevertValue(Vector2 value) { module.origin = value; }
};

class DraggableActionTransformRotation
    : public LastingAction<DraggableActionBase, ActionModuleTransformRotation> {
public:
    static constexpr TypeName Stored{"Extensions",
                                     "Framework.DraggableActions.DraggableActionTransformRotation"};
    static void Describe(Description<DraggableActionTransformRotation>& type);
    void SetExecuteValue(float value) { module.rotation = value; }
    void SetRevertValue(float value) { module.origin = value; }
};

class DraggableActionTransformScale : public LastingAction<DraggableActionBase, ActionModuleTransformScale> {
public:
    static constexpr TypeName Stored{"Extensions",
                                     "Framework.DraggableActions.DraggableActionTransformScale"};
    static void Describe(Description<DraggableActionTransformScale>& type);
    // A single 2 is stored as {2, 2, 0}; the Vector2 overload sets the axes apart, so {2, 3} gives
    // {2, 3, 0}.
    void SetExecuteValue(float value) { module.scale = {value, value, 0}; }
    void SetExecuteValue(Vector2 value) { module.scale = {value.x, value.y, 0}; }
    void SetRevertValue(float value) { module.origin = {value, value, 0}; }
    void SetRevertValue(Vector2 value) { module.origin = {value.x, value.y, 0}; }
};
