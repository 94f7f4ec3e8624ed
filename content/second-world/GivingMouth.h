#pragma once
#include "content/Prop.h"
#include "framework/actions/ActionGameObjectAnimator.h"
#include "framework/core/Clickable.h"
#include "framework/core/Socket.h"
#include "serializer/WithoutSavedForm.h"

// A stone mouth among totems, which gives out things from a hidden store.
class GivingMouth : public Prop {
public:
    Ref<Socket> spawningPoint;  // in the mouth
    Ref<Socket> spawner;        // the store
    Ref<Socket> appetite;       // takes back what it gave, unless its mouth is full
    Ref<ActionGameObjectAnimator> mouth;

protected:
    void Begin() override;

    template <class Self>
    static Description<Self>& DescribeMouth(Description<Self>& type) {
        return type.template Extends<Component, WithoutSavedForm>()
            .SceneOnly("spawningPoint", &Self::spawningPoint)
            .SceneOnly("spawner", &Self::spawner)
            .SceneOnly("appetite", &Self::appetite)
            .SceneOnly("mouth", &Self::mouth);
    }

    SocketHandlerBase* GiveOut();  // the next thing; none when the store is empty
    void Beg(bool begs);           // for what it gave, once nothing is left
    static void Glow(const Clickable* totem, Color color);

private:
    bool HasRoom(SocketHandlerBase*, const ZoneEventData*, const DraggableEventData*);
};
