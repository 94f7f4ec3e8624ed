#pragma once
#include "engine/drawing/TextMesh.h"
#include "engine/ui/Graphic.h"

// A text within its rectangle: what is too long for a line goes on in the next one.
class TextBox : public Graphic {
public:
    static constexpr TypeName Stored{"Engine", "Engine.TextBox"};
    static void Describe(Description<TextBox>& type);

    Text text;
    Ref<Font> font;     // none: the shipped one
    int fontSize = 32;  // in the panel's units
    float lineSpacing = 1;
    FontStyle fontStyle = FontStyle::Normal;
    TextAnchor alignment = TextAnchor::MiddleCenter;

protected:
    void Paint(Brush& brush) const override;

private:
    mutable TextPicture picture;
};
