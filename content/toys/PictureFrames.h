#pragma once
#include "framework/core/Draggable.h"
#include "framework/events/DynamicEventParameter.h"

// Stands for the picture frame that lies where its photos appear. Without one, its spawner makes a new one.
class PictureFrames : public DynamicEventParameter {
public:
    static constexpr TypeName Stored{"Content", "Content.PictureFrames"};
    static void Describe(Description<PictureFrames>& type);
    Value GetObject() override;
    const Type* GetObjectType() override { return &TypeOf<Draggable>(); }

private:
    Draggable* FindNearest(GameObject& empty) const;
};
