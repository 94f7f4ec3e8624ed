#pragma once
#include "engine/objects/Object.h"

// A file of text, as it stands.
class TextAsset : public Object {
public:
    static void Describe(Description<TextAsset>& type) { type.Extends<Object>(); }
    void LoadFile(const std::string& file);

    std::string text;
};
