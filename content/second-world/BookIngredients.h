#pragma once
#include "framework/core/Socket.h"

enum class CauldronIngredients { water, blood, hands, leaves, eyes, mushrooms, none };

struct CauldronIngredientAccepted {
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.CauldronIngredientAccepted"};
    static void Describe(Description<CauldronIngredientAccepted>& type);

    CauldronIngredients ingr = CauldronIngredients::none;
    bool accepted = false;
};

// What a recipe book asks for on its two pages, and where the monsters wait that come then. Page 1 is the
// first one, any other number the second.
struct BookIngredients {
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.BookIngredients"};
    static void Describe(Description<BookIngredients>& type);

    bool CheckIfDone(int page) const;
    void SetIngrediantToAccepted(int page, CauldronIngredients ingredient);
    void ClearIngredients();
    const List<CauldronIngredientAccepted>& GetIngredientList(int page) const {
        return page == 1 ? ingredients1 : ingredients2;
    }
    Socket* GetSpawner(int page) const { return page == 1 ? monsterSpawner1 : monsterSpawner2; }
    GameObject* GetMonster(int page) const { return page == 1 ? monster1 : monster2; }

    Text bookName;         // of the object
    Ref<GameObject> item;  // a template, for when no book is left
    List<CauldronIngredientAccepted> ingredients1, ingredients2;
    Ref<Socket> monsterSpawner1, monsterSpawner2;
    Ref<GameObject> monster1, monster2;  // templates, for when all monsters are away
};

template <>
inline constexpr auto EnumerationOf<CauldronIngredients> = Enumeration(
    {"_Velmora 2", "Framework.Custom.CauldronIngredients"},
    {{"water", 0}, {"blood", 1}, {"hands", 2}, {"leaves", 3}, {"eyes", 4}, {"mushrooms", 5}, {"none", 6}});
