#include "services/screens/CPParentalControl.h"

#include "services/screens/CPMathBoard.h"
#include "services/start/BaseManager.h"

void CPParentalControl::Describe(Description<CPParentalControl>& type) {
    type.Extends<UIObject>().SceneOnly("MathBoard", &CPParentalControl::MathBoard);
}

void CPParentalControl::OnCreated() {
    UIObject::OnCreated();
    Survive(GetGameObject());
    if (!Instance) Instance = this;
}

void CPParentalControl::OnApplicationFocus(bool) { Hide(); }

void CPParentalControl::Show() {
    UIObject::Show();
    MathBoard->Show();
}

void CPParentalControl::Hide() {
    UIObject::Hide();
    MathBoard->Hide();
}

void CPParentalControl::ReTry() { MathBoard->Retry(); }
