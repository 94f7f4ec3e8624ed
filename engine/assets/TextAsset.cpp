/*
 * Reads a whole file into text, which is empty when the file can't be opened.
 */
#include "engine/assets/TextAsset.h"

#include <fstream>
#include <iterator>

void TextAsset::LoadFile(const std::string& file) {
    std::ifstream stream(file);
    text.assign(std::istreambuf_iterator<char>(stream), {});
}
