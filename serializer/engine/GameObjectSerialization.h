#pragma once
#include "engine/objects/GameObject.h"

class DeserializationTree;
class SerializationTree;

// The saved state of a scene object: what differs from a new one, and where its transform is. Its components
// are saved along with it.
class GameObjectSerialization {
public:
    static void RegisterGameObjectSerialization();
    static void SerializeGameObject(GameObject& object, SerializationTree& tree);
    static void DeserializeGameObject(GameObject& object, DeserializationTree& tree, int end);
};
