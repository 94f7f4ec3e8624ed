#include <iostream>

#include "engine/drawing/PictureFile.h"

// Draws a picture for the game to read. The build calls it for each one that changed.
int main(int count, char** arguments) {
    try {
        if (count != 3) throw std::invalid_argument("Give a picture and the file to write");
        PictureFile::Prepare(arguments[1], arguments[2]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
