#pragma once
#include "engine/objects/RectTransform.h"

class DeserializationTree;
class SerializationTree;

// The saved state of a transform on a screen page: its children, then every view of its rectangle.
class RectTransformSerializer {
public:
    static void Serialize(RectTransform& transform, SerializationTree& tree);
    static void Deserialize(RectTransform& transform, DeserializationTree& tree, int end);
};
