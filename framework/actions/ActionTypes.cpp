/*
 * Registers a fixed list of concrete action classes with Types in a single call.
 */
#include "engine/types/Types.h"
#include "framework/FrameworkTypes.h"
#include "framework/actions/ActionGameObjectActivator.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/actions/ActionGameObjectSwap.h"
#include "framework/actions/ActionPhysics2D.h"
#include "framework/actions/ActionReaction.h"
#include "framework/actions/ActionSpriteAnimator.h"
#include "framework/actions/ActionSpriteSwap.h"
#include "framework/actions/DraggableAction.h"
#include "framework/actions/EffectActions.h"
#include "framework/actions/TransformActions.h"

// clang-format off
void RegisterActionTypes() {
    // A class is named here at compile time, so its header has to be included above.
    // DraggableActionBase is not listed: its constructor is protected, so it exists just as a part
    // of classes such as DraggableAction. The last name has no comma after it because C++ allows
    // none at the end of template arguments.
    Types::Register<
        ActionAudioControl,
        ActionGameObjectActivator,
        ActionGameObjectAnimator,
        ActionGameObjectSwap,
        ActionParticleSystemControl,
        ActionPhysics2D,
        ActionReaction,
        ActionSpriteAnimator,
        ActionSpriteSwap,
        ActionSpriteTint,
        ActionTransform,
        ActionTransformCurves,
        DraggableAction,
        DraggableActionAudioControl,
        DraggableActionParticleSystemControl,
        DraggableActionSpriteTint,
        DraggableActionTransform,
        DraggableActionTransformCurves,
        DraggableActionTransformPosition,
        DraggableActionTransformRotation,
        DraggableActionTransformScale
        >();
}
