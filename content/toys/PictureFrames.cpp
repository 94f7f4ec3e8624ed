#include "content/toys/PictureFrames.h"

#include "engine/objects/Scene.h"
#include "framework/items/SimpleSpawner.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"

constexpr float Reach = 7;  // half a screen: beyond that, nobody sees what happens to a frame

void PictureFrames::Describe(Description<PictureFrames>& type) {
    type.Extends<DynamicEventParameter, WithoutSavedForm>();
}

Value PictureFrames::GetObject() {
    auto& supply = Need<SimpleSpawner>();
    Draggable* frame = FindNearest(supply.item->GetName());
    if (!frame) {
        supply.SpawnItem();
        frame = supply.GetLastSpawned()->GetComponent<Draggable>();
    }
    return Value(static_cast<Object*>(frame));
}

// Copies have the name, too, and more.
Draggable* PictureFrames::FindNearest(std::string_view name) const {
    Draggable* nearest = nullptr;
    float reach = Reach;
    for (Draggable* thing : FindComponents<Draggable>(Scene::GetOpen(), false)) {
        const float distance = (thing->GetTransform().GetPosition() - GetTransform().GetPosition()).Length();
        if (distance >= reach || !thing->GetName().starts_with(name)) continue;
        nearest = thing;
        reach = distance;
    }
    return nearest;
}
