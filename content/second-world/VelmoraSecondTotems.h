#pragma once
#include "content/second-world/GivingMouth.h"

// Each tap gives a totem its next colour. When all have the same, a thing of that colour comes out of the
// mouth.
class VelmoraSecondTotems : public GivingMouth {
public:
    struct TotemIndex {
        static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondTotems+TotemIndex"};
        static void Describe(Description<TotemIndex>& type);

        Ref<Clickable> clickable;
        int index = 0;  // of its colour
    };

    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondTotems"};
    static void Describe(Description<VelmoraSecondTotems>& type);

    List<Color> allColors;
    List<TotemIndex> totems;

protected:
    void Begin() override;

private:
    void Clickable_onPointerTap(const UpInputData& tap);
    void SpawningPoint_onRemovedHandlerBase(Socket*, SocketHandlerBase*);
    bool CheckIfSameColor() const;
};
