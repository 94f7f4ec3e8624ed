#pragma once
#include "content/Prop.h"

// Shows one figurehead of several; the next one fades in when this one is tapped.
class VelmoraFirstFigureheadChanger : public Prop {
public:
    static constexpr TypeName Stored{"_Velmora 1", "Framework.Custom.VelmoraFirstFigureheadChanger"};
    static void Describe(Description<VelmoraFirstFigureheadChanger>& type);

    void ChangeFigurehead();

    int figureheadIndex = 0;
    List<Ref<Transform>> figureheads;

protected:
    void Rest() override { ShowCurrent(0); }

private:
    void ShowCurrent(float seconds);  // and hides all others
};
