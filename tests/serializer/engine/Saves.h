/*
 * Save clears the writer and fills it again, while Load reads it through a new reader, so one save
 * can be loaded several times and its bytes altered in between. Both directions share the assets
 * and identifiers, which the constructor has to prepare first.
 */
#pragma once
#include "serializer/ObjectIdentifierManager.h"
#include "serializer/engine/RuntimeAssetDatabase.h"
#include "serializer/engine/RuntimePrefab.h"
#include "tests/Game.h"

// A game that writes scene objects as one stream and reads them back.
class Saves : public Game {
protected:
    Saves() {
        SerializationMappings::Initialize();
        assets.AddContainerData(Assets::List(), identifiers);
    }

    void Save(const std::vector<GameObject*>& roots) {
        writer.Clear();
        SerializationTree tree(writer, assets, identifiers);
        RuntimePrefab::SerializeGameObjects(tree, roots);
    }
    std::vector<GameObject*> Load(std::vector<GameObject*>* unlinked = nullptr) {
        SerializationReader reader = writer.GetReader();
        DeserializationTree tree(reader, assets, identifiers);
        return RuntimePrefab::DeserializeGameObjects(tree, unlinked);
    }
    // Needs a live object, so ask before it is destroyed.
    std::uint32_t IdentifierOf(const Object& object) {
        return identifiers.GetUpdatedIdentifier(object.GetInstanceID());
    }

    RuntimeAssetDatabase assets;
    ObjectIdentifierManager identifiers = ObjectIdentifierManager::Empty();
    SerializationWriter writer;
};
