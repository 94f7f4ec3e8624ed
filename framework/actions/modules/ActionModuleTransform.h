#pragma once
#include "framework/actions/modules/ActionModule.h"

// Moves its target.
class ActionModuleTransformPosition : public ActionModule {
public:
    static constexpr TypeName Stored{"Modules", "Framework.ActionModules.ActionModuleTransformPosition"};
    static void Describe(Description<ActionModuleTransformPosition>& type);

    PosRotType type = PosRotType::Local;
    AnimateType animationType = AnimateType::Simple;
    Vector2 offset, origin;  // where it is executed, and reverted
    Vector2 difference;

protected:
    const Type& GetType() const override { return TypeOf<ActionModuleTransformPosition>(); }
    void Change(Transform& target, ActionWay way) override;
    void StepGoals(float steps) override;

private:
    float savedProgress = 0;  // only stored
};

// Turns its target about z, clockwise.
class ActionModuleTransformRotation : public ActionModule {
public:
    static constexpr TypeName Stored{"Modules", "Framework.ActionModules.ActionModuleTransformRotation"};
    static void Describe(Description<ActionModuleTransformRotation>& type);

    PosRotType type = PosRotType::Local;
    Turn mode = Turn::Shortest;
    AnimateType animationType = AnimateType::Simple;
    float rotation = 90, origin = 0;
    float difference = 0;

protected:
    const Type& GetType() const override { return TypeOf<ActionModuleTransformRotation>(); }
    void Change(Transform& target, ActionWay way) override;
    void StepGoals(float steps) override;

private:
    float savedProgress = 0;  // only stored
};

// Resizes its target, by a factor or until its sprites have a given size.
class ActionModuleTransformScale : public ActionModule {
public:
    static constexpr TypeName Stored{"Modules", "Framework.ActionModules.ActionModuleTransformScale"};
    static void Describe(Description<ActionModuleTransformScale>& type);

    ScaleType scaleType = ScaleType::UniformScale;
    SizingType sizeType = SizingType::ShrinkAndStretch;
    Vector3 scale{1, 1, 1}, origin{1, 1, 1};  // executed, a factor or a size by the type; and reverted

    static Vector3 OriginalSize(Transform& target);  // of its sprites, at scale 1

protected:
    const Type& GetType() const override { return TypeOf<ActionModuleTransformScale>(); }
    void Change(Transform& target, ActionWay way) override;

private:
    std::optional<Vector3> GetGoal(Transform& target) const;  // none where nothing is to change
    bool Valid(float oldValue, float newValue) const;

    // Only stored.
    DynamicType dynamicType = DynamicType::ShrinkOnly;
    AnimateType animationType = AnimateType::Simple;
    Vector3 difference;
    float savedProgress = 0;
};

// Several of these as one command. The first that is wanted speaks for all, and its end is the end.
class ActionModuleTransform : public ActionModule {
public:
    static constexpr TypeName Stored{"Modules", "Framework.ActionModules.ActionModuleTransform"};
    static void Describe(Description<ActionModuleTransform>& type);

    void SetOwner(Component& component) override;
    void Halt(bool finish) override;
    bool IsRunning() const override;
    void BeforeSave(Room* room) override;
    void AfterLoad(Room* room) override;

    bool doPosition = false;
    ActionModuleTransformPosition position;
    bool doRotation = false;
    ActionModuleTransformRotation rotation;
    bool doScale = false;
    ActionModuleTransformScale scale;

protected:
    const Type& GetType() const override { return TypeOf<ActionModuleTransform>(); }
    void Change(Transform& target, ActionWay way) override;
    void GiveAgain(ActionWay way) override;

private:
    struct Part {
        ActionModule* module;
        bool isWanted;
    };
    std::array<Part, 3> GetParts() {
        return {{{&position, doPosition}, {&rotation, doRotation}, {&scale, doScale}}};
    }
    void PartHasEnded() { End(); }
};
