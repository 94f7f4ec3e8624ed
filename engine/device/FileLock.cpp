/*
 * Holds an exclusive flock on a file as long as the object lives; closing the descriptor gives it
 * up.
 */
#include "engine/device/FileLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <system_error>

static std::system_error LastError(const std::string& path) { return {errno, std::generic_category(), path}; }

FileLock::FileLock(const std::string& path) : file(open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0660)) {
    if (file < 0) throw LastError(path);
    if (flock(file, LOCK_EX | LOCK_NB) == 0) return;
    // Made before close, which may change errno.
    const std::system_error error = LastError(path);
    close(file);
    throw error;
}

FileLock::~FileLock() { close(file); }
