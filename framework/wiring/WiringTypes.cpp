/*
 * Enters the event-wiring components, the data holders and the structure types in the engine's
 * type registry with a single call, and after them the rule words.
 */
#include "engine/types/Types.h"
#include "framework/FrameworkTypes.h"
#include "framework/wiring/ActionConditions.h"
#include "framework/wiring/ActionTransmiters.h"
#include "framework/wiring/DataHolders.h"
#include "framework/wiring/DynamicGetters.h"
#include "framework/wiring/EventDelayer.h"
#include "framework/wiring/EventSequencer.h"
#include "framework/wiring/ManagerEvents.h"
#include "framework/wiring/MonoBehaviourEvents.h"
#include "framework/wiring/MultiColliderData.h"
#include "framework/wiring/StructureData.h"
#include "framework/wiring/TriggerEvents.h"

// clang-format off
void RegisterWiringTypes() {
    // Kept in alphabetical order. A new type needs its name here and its header above; the last
    // name takes no comma, since a template argument list allows none at its end.
    Types::Register<
        ActionConditions,
        DataHolderAudio,
        DataHolderBool,
        DataHolderColor,
        DataHolderFloat,
        DataHolderInt,
        DataHolderKeyTag,
        DataHolderString,
        DataHolderTransform,
        DataHolderVector2,
        DynamicGetComponent,
        DynamicGetObject,
        DynamicGetReference,
        EventDelayer,
        EventSequencer,
        ManagerEvents,
        MonoBehaviourEvents,
        MultiColliderData,
        SocketActionTransmiter,
        StructureBase,
        StructureData,
        TriggerEvents,
        ZoneActionTransmiter
        >();
    RegisterRuleWords();
}
