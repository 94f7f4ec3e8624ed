#pragma once
#include "framework/characters/CharacterController.h"

class CharacterFace;
class Limbs;

// A character that stands for its photograph, far from the room and untouched by it. Whatever happens
// meanwhile, it is back afterwards as it was.
class CharacterPosed {
public:
    explicit CharacterPosed(CharacterController& character);
    ~CharacterPosed();
    CharacterPosed(const CharacterPosed&) = delete;
    void OpenEyes();  // right before the picture is taken: people blink

private:
    Ref<CharacterController> character;
    Ref<Transform> parent;
    Ref<SortingGroup> sortingGroup;
    Ref<CharacterFace> face;
    Ref<Sprite> eyes;                                // when they were closed
    std::vector<std::pair<Ref<Limbs>, bool>> limbs;  // and whether they were swinging
    Vector3 position, scale;
    CharacterState state;
    int siblingIndex, sortingOrder = 0;
    bool isActive, isDraggable = false, isWithinReach = false;
};
