#pragma once
#include <string>

// A file that one running app has at a time. A kill frees it too.
class FileLock {
public:
    explicit FileLock(const std::string& path);  // throws while another app has it
    ~FileLock();
    FileLock(const FileLock&) = delete;

private:
    int file;
};
