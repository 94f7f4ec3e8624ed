#pragma once
#include "content/Prop.h"
#include "engine/drawing/SpriteRenderer.h"
#include "framework/core/Socket.h"

// A kind of flower, and how the bush blossoms in it.
struct StringWithFlowerType {
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.StringWithFlowerType"};
    static void Describe(Description<StringWithFlowerType>& type);

    Text name;
    Ref<Sprite> flowertype;
};

// Blossoms in the kind of flower that is put into it.
class VelmoraSecondBushFlowers : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondBushFlowers"};
    static void Describe(Description<VelmoraSecondBushFlowers>& type);

    Array<Ref<SpriteRenderer>> flowers;
    Array<StringWithFlowerType> flowerTypes;

protected:
    void Begin() override;

private:
    void Sock_onReceivedHandlerBase(Socket*, SocketHandlerBase* flower);
    void Sock_onRemovedHandlerBase(Socket*, SocketHandlerBase* flower);
    Sprite* GetSpriteByName(const SocketHandlerBase* flower) const;
    Routine Fade(bool in);

    RoutineHandle fadeIn, fadeOut;
};
