#pragma once
#include "services/screens/UIObject.h"

class CPMathBoard;

// Stands before all links that lead out of the game: a sum that small children can't do yet.
class CPParentalControl : public UIObject {
public:
    static constexpr TypeName Stored{"Services", "Services.CrossPromo.UI.CPParentalControl"};
    static void Describe(Description<CPParentalControl>& type);
    void OnCreated() override;
    void OnApplicationFocus(bool hasFocus) override;

    void Show() override;
    void Hide() override;
    void ReTry();

    static inline Ref<CPParentalControl> Instance;
    Ref<CPMathBoard> MathBoard;
};
