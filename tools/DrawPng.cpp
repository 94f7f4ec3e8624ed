/*
 * Turns a picture of the game's own format into a PNG file, and answers 1 with a message when that
 * fails.
 */
#include <fstream>
#include <iostream>

#include "engine/drawing/PictureFile.h"

// Draws a picture of ours for whoever reads only common ones.
int main(int count, char** arguments) {
    try {
        if (count != 3) throw std::invalid_argument("Give a picture and the PNG to write");
        // Encoded before the target is opened, so a picture that can't be read leaves an older PNG
        // untouched.
        const std::vector<std::byte> png = PictureFile::EncodePng(PictureFile::Read(arguments[1]));
        std::ofstream(arguments[2], std::ios::binary)
            .write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
