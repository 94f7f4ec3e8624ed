/*
 * Opens a font file through SDL_ttf and hands it out in the size and style asked for. A font that
 * has loaded no file passes the request on to the default one.
 */
#include "engine/drawing/Font.h"

#include <SDL_ttf.h>

#include <stdexcept>

#include "engine/assets/Assets.h"

void Font::LoadFile(const std::string& file) {
    static const bool isReady = TTF_Init() == 0;
    // The deleter checks for null because a shared_ptr runs it even then.
    font = {isReady ? TTF_OpenFont(file.c_str(), 16) : nullptr, [](TTF_Font* open) {
                if (open) TTF_CloseFont(open);
            }};
    if (!font) throw std::runtime_error(file + ": " + TTF_GetError());
}

Font& Font::GetDefault() {
    return static_cast<Font&>(Assets::Get("fonts/Quicksand-Medium.ttf", TypeOf<Font>()));
}

TTF_Font* Font::In(int pixels, int style) const {
    if (!font) return GetDefault().In(pixels, style);
    TTF_SetFontSize(font.get(), pixels);
    TTF_SetFontStyle(font.get(), style);
    return font.get();
}
