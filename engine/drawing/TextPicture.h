#pragma once
#include "engine/drawing/Font.h"
#include "engine/drawing/Texture2D.h"

enum class TextAlignment : std::int32_t { Left, Center, Right };
enum class FontStyle : std::int32_t { Normal, Bold, Italic, BoldAndItalic };

template <>
inline constexpr auto EnumerationOf<TextAlignment> = Enumeration({"Engine", "Engine.TextAlignment"},
                                                                 {{"Left", 0}, {"Center", 1}, {"Right", 2}});
template <>
inline constexpr auto EnumerationOf<FontStyle> = Enumeration(
    {"Engine", "Engine.FontStyle"}, {{"Normal", 0}, {"Bold", 1}, {"Italic", 2}, {"BoldAndItalic", 3}});

struct TextSettings {
    std::string text;
    Ref<Font> font;  // none: the shipped one
    int size = 0;    // in pixels; 0: the usual one
    FontStyle style = FontStyle::Normal;
    TextAlignment alignment = TextAlignment::Left;
    float lineSpacing = 1, tabSize = 4;  // in lines and spaces
    bool isRich = true;                  // heeds the tags b, i, size and color
    int width = 0;  // in pixels: what is too long goes on in the next line; 0: as long as it is

    friend bool operator==(const TextSettings&, const TextSettings&) = default;
};

// A text as it was written into a texture: white, to be coloured when it is drawn.
class TextPicture {
public:
    struct Piece {
        Rect area;  // of the texture, in texels
        std::optional<Color> color;
    };

    ~TextPicture() { Destroy(texture); }

    void Write(const TextSettings& settings);  // only when they changed
    Texture2D* GetTexture() const { return texture; }
    Vector2 GetSize() const { return size; }  // in pixels
    const std::vector<Piece>& GetPieces() const { return pieces; }

private:
    std::optional<TextSettings> written;
    Ref<Texture2D> texture;
    Vector2 size;
    std::vector<Piece> pieces;
};
