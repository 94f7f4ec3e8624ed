#pragma once
#include <span>
#include <string>

// What whoever starts the game may ask for. help.txt explains it.
struct Options {
    static Options Read(std::span<char*> arguments);  // the first is the program's own name

    bool isHelp = false, isHeadless = false;
    bool isNew = false;  // nothing was ever changed in this house, and nothing is kept
    int frames = -1;     // as long as the window is open
    std::string screenshot, log;
    std::string scene, room;  // none: those that the project starts with
    std::string services;     // where it is told how to reach them; none: the usual file, if it is there
};
