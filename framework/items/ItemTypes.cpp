/*
 * Makes the item components known to the type registry, then gives RawConditions the words by
 * which rules ask about contextual objects and liquids. A word either tells whether a component is
 * present or puts a question to it, answered with yes, no or a number.
 */
#include "engine/types/Types.h"
#include "framework/FrameworkTypes.h"
#include "framework/items/DraggableContextualObject.h"
#include "framework/items/DraggableInteractionsCustomizer.h"
#include "framework/items/DraggableLookAt.h"
#include "framework/items/LiquidPouringMachine.h"
#include "framework/items/ShampooReceiver.h"
#include "framework/items/Sink.h"
#include "framework/wiring/RawConditions.h"

using Answer = RawConditions::Answer;
using Rule = RawConditions::Rule;

// Comparing with exactly 1 works because GetPercent rounds to 0 and 1 near the ends: at volume 1,
// an amount of 0.9995 counts as full.
static Answer IsFull(LiquidItem& liquid, Rule&) { return liquid.GetPercent() == 1; }
static Answer IsEmpty(LiquidItem& liquid, Rule&) { return liquid.GetPercent() == 0; }
static Answer PercentOf(LiquidItem& liquid, Rule&) { return liquid.GetPercent(); }

static void RegisterItemWords() {
    using enum RawConditions::Where;
    RawConditions::AddPresence<DraggableContextualObject>("is_contextual", OrBelow);
    RawConditions::AddPresence<LiquidItem>("is_liquiditem");
    RawConditions::AddQuestion<LiquidItem, IsFull>("liquid_full");
    RawConditions::AddQuestion<LiquidItem, IsEmpty>("liquid_empty");
    RawConditions::AddQuestion<LiquidItem, PercentOf>("liquid_percent");
}

// clang-format off
void RegisterItemTypes() {
    Types::Register<
        DraggableContextualObject,
        DraggableInteractionsCustomizer,
        DraggableLookAt,
        LiquidItem,
        LiquidPouringMachine,
        Shampoo,
        ShampooReceiver,
        Sink
        >();
    RegisterItemWords();
}
