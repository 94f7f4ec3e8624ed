#pragma once
#include <memory>

#include "engine/objects/Object.h"

struct _TTF_Font;  // the library's own name

class Font : public Object {
public:
    static void Describe(Description<Font>& type) { type.Extends<Object>(); }
    static Font& GetDefault();
    void LoadFile(const std::string& file);  // throws when it can't

    // In that size and style until somebody asks for another.
    _TTF_Font* In(int pixels, int style) const;

private:
    std::shared_ptr<_TTF_Font> font;
};
