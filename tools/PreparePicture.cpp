#include <fstream>
#include <iostream>

#include "engine/drawing/PictureFile.h"
#include "engine/drawing/SvgCheck.h"

namespace {

void Check(const std::string& file) {
    std::ifstream stream(file);
    const std::string svg(std::istreambuf_iterator<char>(stream), {});
    std::string faults;
    for (const std::string& fault : SvgCheck::FindFaults(svg)) faults += "\n  " + fault;
    if (!faults.empty()) throw std::runtime_error(file + ":" + faults);
}

}  // namespace

// Draws a picture for the game to read. The build calls it for each one that changed, and stops at a fault.
int main(int count, char** arguments) {
    try {
        if (count != 3) throw std::invalid_argument("Give a picture and the file to write");
        const std::string file = arguments[1];
        if (file.ends_with(".svg")) Check(file);
        PictureFile::Prepare(file, arguments[2]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
