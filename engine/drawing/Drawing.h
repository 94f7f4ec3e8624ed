#pragma once
#include <optional>
#include <string>

#include "engine/math/Vectors.h"

// The screen: a window, or only memory that looks like one.
class Drawing {
public:
    enum class Place {
        Window,
        Hidden,  // the graphics device without a screen, or memory where there is none
        Memory,  // no device at all: the processor draws
    };
    struct Settings {
        Place place = Place::Window;
        int width = 1366, height = 768;
        std::string title{};
        float narrowest = 0;  // width over height: a narrower window gets a border above and below the screen
    };

    static void Open(const Settings& settings);
    static void Reopen();  // after the graphics device was lost, with all that it held
    static void Close();
    static bool IsOpen();

    static void Draw();             // all cameras; nothing while no screen is open, or none of it can be seen
    static bool HasAllPictures();   // that the last frame needed: those from files come a few in each frame
    static void ReleasePictures();  // from files, but for what is to be seen now
    static void Screenshot(const std::string& pngFile);

    static Vector2Int GetScreenSize();           // in pixels, without the border
    // SDL tells touches as shares of the screen, from its upper left, and those on the border as at its edge.
    static std::optional<Vector2> ToScreen(Vector2 touch);
    static void SetScreenSize(Vector2Int size);  // for tests without a screen
    static float GetScreenHeightInInches();
};
