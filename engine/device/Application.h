#pragma once
#include <string>

// Facts of the program, and the folder that the system gives it for its data.
class Application {
public:
    static const std::string& GetVersion() { return version; }
    static void SetVersion(std::string newVersion) { version = std::move(newVersion); }

    static const std::string& GetPersistentDataPath();
    static void SetPersistentDataPath(std::string path) { persistentDataPath = std::move(path); }

    static void Quit() { isQuitting = true; }  // after this frame
    static bool IsQuitting() { return isQuitting; }

private:
    static inline std::string version = "0.0.0", persistentDataPath;
    static inline bool isQuitting = false;
};
