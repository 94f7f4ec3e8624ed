#pragma once
#include <limits>

#include "framework/core/Draggable.h"
#include "framework/events/DynamicEventParameter.h"

// Stands for the picture frame in which the next photo appears: an empty one, or that of the last try.
// Without one, its spawner makes a new one.
class PictureFrames : public DynamicEventParameter {
public:
    static constexpr TypeName Stored{"Content", "Content.PictureFrames"};
    static void Describe(Description<PictureFrames>& type);
    Value GetObject() override;
    const Type* GetObjectType() override { return &TypeOf<Draggable>(); }

private:
    Draggable* FindNearest(GameObject& empty) const;

    double lastPhoto = -std::numeric_limits<double>::infinity();
};
