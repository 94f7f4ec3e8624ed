/*
 * Gives RawConditions its words for food, liquids, plants and other items. Presence words need
 * only the component's type; questions are small functions bound as template arguments, which read
 * the live component and change nothing. Flags that are plain public members share one template,
 * while computed states have a function of their own.
 */
#include "framework/FrameworkTypes.h"
#include "framework/items/DraggableBreaker.h"
#include "framework/items/DraggableContextualObject.h"
#include "framework/items/DraggableStackable.h"
#include "framework/items/FoodItem.h"
#include "framework/items/LiquidItem.h"
#include "framework/items/Scrollable.h"
#include "framework/items/SeedPlant.h"
#include "framework/wiring/RawConditions.h"

using Answer = RawConditions::Answer;
using Rule = RawConditions::Rule;

// Exact comparison is enough, since GetPercent returns 1 as soon as no more than a thousandth of a
// unit is lacking.
static Answer IsFull(LiquidItem& liquid, const Rule&) { return liquid.GetPercent() == 1; }
static Answer IsEmpty(LiquidItem& liquid, const Rule&) { return liquid.GetPercent() == 0; }
static Answer PercentOf(LiquidItem& liquid, const Rule&) { return liquid.GetPercent(); }

// Food without an animator is never whole; with one, it is whole only while the picture index is
// 0, so the first bite ends it.
static Answer IsWhole(FoodItem& food, const Rule&) { return food.IsFull(); }
static Answer IsCondimented(FoodItem& food, const Rule&) { return food.IsCondimented(); }
// The member pointer is a template argument, so each flag yields a separate function that
// AddQuestion can take without any stored state.
template <class Item, bool Item::*Flag>
static Answer Tell(Item& item, const Rule&) {
    return item.*Flag;
}

void RegisterItemWords() {
    using enum RawConditions::Where;
    RawConditions::AddPresence<FoodItem>("is_fooditem");
    RawConditions::AddQuestion<FoodItem, IsWhole>("food_full");
    RawConditions::AddQuestion<FoodItem, Tell<FoodItem, &FoodItem::isBurned>>("food_burned");
    RawConditions::AddQuestion<FoodItem, Tell<FoodItem, &FoodItem::isCooked>>("food_cooked");
    RawConditions::AddQuestion<FoodItem, Tell<FoodItem, &FoodItem::isPlated>>("food_plated");
    RawConditions::AddQuestion<FoodItem, IsCondimented>("food_condimented");
    RawConditions::AddPresence<Scrollable>("is_scrollable", OrAbove);
    RawConditions::AddPresence<DraggableBreaker>("is_breakable");
    RawConditions::AddPresence<DraggableStackable>("is_stackable");
    RawConditions::AddPresence<SeedPlant>("is_plant", OrBelow);
    RawConditions::AddQuestion<SeedPlant, Tell<SeedPlant, &SeedPlant::growStarted>>("plant_growing");
    RawConditions::AddQuestion<SeedPlant, Tell<SeedPlant, &SeedPlant::grown>>("plant_grown");
    RawConditions::AddPresence<DraggableContextualObject>("is_contextual", OrBelow);
    RawConditions::AddPresence<LiquidItem>("is_liquiditem");
    RawConditions::AddQuestion<LiquidItem, IsFull>("liquid_full");
    RawConditions::AddQuestion<LiquidItem, IsEmpty>("liquid_empty");
    RawConditions::AddQuestion<LiquidItem, PercentOf>("liquid_percent");
}
