#pragma once
#include "engine/drawing/Sprite.h"
#include "engine/ui/Graphic.h"

enum class ImageType : std::int32_t { Simple, Sliced, Filled };
enum class FillMethod : std::int32_t { Horizontal, Vertical, Radial360 };

template <>
inline constexpr auto EnumerationOf<ImageType> = Enumeration({"Engine", "Engine.ImageType"},
                                                             {{"Simple", 0}, {"Sliced", 1}, {"Filled", 2}});
template <>
inline constexpr auto EnumerationOf<FillMethod> =
    Enumeration({"Engine", "Engine.FillMethod"}, {{"Horizontal", 0}, {"Vertical", 1}, {"Radial360", 2}});

// A picture, or nothing but a colour, as large as its rectangle.
class Image : public Graphic {
public:
    static constexpr TypeName Stored{"Engine", "Engine.Image"};
    static void Describe(Description<Image>& type);

    void SetNativeSize();  // as in the world, under a camera's usual view

    Ref<Sprite> sprite;
    ImageType type = ImageType::Simple;
    // A filled one shows this share: from the left, from below, or clockwise from the middle of the bottom.
    float fillAmount = 1;
    FillMethod fillMethod = FillMethod::Horizontal;

protected:
    void Paint(Brush& brush) const override;

private:
    void PaintPart(Brush& brush, std::span<const Vector2> shares) const;
    void PaintSector(Brush& brush) const;
};
