#pragma once
#include "engine/objects/Transform.h"

class DeserializationTree;
class SerializationTree;

// The saved state of a transform: its pose, and the children that make up the hierarchy.
class TransformSerialization {
public:
    static void RegisterTransformSerialization();
    static void SerializeTransform(Transform& transform, SerializationTree& tree);
    static void DeserializeTransform(Transform& transform, DeserializationTree& tree, int end);
    static void DeserializeChildren(Transform& transform, DeserializationTree& tree);
};
