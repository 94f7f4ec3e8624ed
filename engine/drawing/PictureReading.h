#pragma once
#include <memory>
#include <mutex>

#include "engine/drawing/PictureFile.h"

// A picture that a thread reads while the game goes on. Who needs it sooner reads it at once.
class PictureReading {
public:
    static std::shared_ptr<PictureReading> Begin(std::string file);  // it ends when nobody keeps it

    explicit PictureReading(std::string file) : file(std::move(file)) {}
    Picture Take();  // only once; throws when it can't be read

private:
    friend class ReadingThread;
    void Read();

    std::string file;
    std::once_flag isBegun;
    Picture picture;
    std::exception_ptr error;
};
