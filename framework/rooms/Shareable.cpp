/*
 * Stores the sharing settings of an object and tells characters from the rest.
 */
#include "framework/rooms/Shareable.h"

void Shareable::Describe(Description<Shareable>& type) {
    type.Extends<Component>()
        .Saved("ShareOptions", &Shareable::ShareOptions)
        .Saved("_characterCategory", &Shareable::CharacterCategory)
        .Saved("_favorite", &Shareable::Favorite)
        .Saved("shareableTag", &Shareable::shareableTag);
}

bool IsPerson(const Component& who) {
    // An object without a Shareable is no person, nor is one with the default option.
    const auto* person = who.GetComponent<Shareable>();
    return person && person->ShareOptions == ShareableFlags::Character;
}
