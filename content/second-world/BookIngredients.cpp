/*
 * Keeps count of what has gone into the cauldron for each page of a recipe. Ingredients are ticked
 * off one by one, a page is done when all its entries are ticked, and clearing unticks both pages
 * so the recipe can be used again.
 */
#include "content/second-world/BookIngredients.h"

void CauldronIngredientAccepted::Describe(Description<CauldronIngredientAccepted>& type) {
    type.SceneOnly("ingr", &CauldronIngredientAccepted::ingr)
        .SceneOnly("accepted", &CauldronIngredientAccepted::accepted);
}

void BookIngredients::Describe(Description<BookIngredients>& type) {
    type.SceneOnly("bookName", &BookIngredients::bookName)
        .SceneOnly("item", &BookIngredients::item)
        .SceneOnly("ingredients1", &BookIngredients::ingredients1)
        .SceneOnly("ingredients2", &BookIngredients::ingredients2)
        .SceneOnly("monsterSpawner1", &BookIngredients::monsterSpawner1)
        .SceneOnly("monsterSpawner2", &BookIngredients::monsterSpawner2)
        .SceneOnly("monster1", &BookIngredients::monster1)
        .SceneOnly("monster2", &BookIngredients::monster2);
}

bool BookIngredients::CheckIfDone(int page) const {
    // A page without ingredients counts as done.
    return std::ranges::all_of(GetIngredientList(page), &CauldronIngredientAccepted::accepted);
}

void BookIngredients::SetIngrediantToAccepted(int page, CauldronIngredients ingredient) {
    // Earlier ticks stay, and an ingredient listed twice on the page is ticked in both entries at
    // once.
    for (CauldronIngredientAccepted& entry : page == 1 ? ingredients1 : ingredients2)
        entry.accepted |= entry.ingr == ingredient;
}

void BookIngredients::ClearIngredients() {
    for (auto* page : {&ingredients1, &ingredients2})
        for (CauldronIngredientAccepted& entry : *page) entry.accepted = false;
}
