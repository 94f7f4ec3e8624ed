#pragma once
#include <filesystem>

#include "engine/drawing/Drawing.h"
#include "engine/drawing/Texture2D.h"
#include "tests/Game.h"

// A game with a screen in memory that the test can look at.
class Screen : public Game {
protected:
    Screen(int width, int height) {
        Drawing::Open({.place = Drawing::Place::Memory, .width = width, .height = height});
    }
    ~Screen() override {
        Drawing::Close();
        Drawing::SetScreenSize({1366, 768});
    }

    static Ref<Texture2D> Look() {
        const std::string file =
            std::filesystem::temp_directory_path() / ("screen" + std::to_string(getpid()) + ".png");
        Drawing::Screenshot(file);
        Ref<Texture2D> picture = New<Texture2D>();
        picture->LoadFile(file);
        std::filesystem::remove(file);
        return picture;
    }
    static Color32 At(int x, int y) { return Look()->GetPixel(x, y); }  // from the lower left
};
