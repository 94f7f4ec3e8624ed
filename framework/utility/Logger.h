#pragma once
#include <sstream>
#include <vector>

#include "engine/objects/Component.h"

// Remarks for developers, such as EditorLog(speed, "Start", 12): "Caller:Start Line:12 :5". In a build with
// NDEBUG the calls are gone, and their arguments with them.
#ifdef NDEBUG
#define EditorLog(...) static_cast<void>(0)
#else
#define EditorLog(...) Logger::Write(__VA_ARGS__)
#endif

// Keeps the remarks for the screen. It comes with the first of them, and outlives all scenes.
class Logger : public Component {
public:
    struct FrameLog {
        std::string text;
        int frame;
    };

    static constexpr TypeName Stored{"FrameworkUtility", "Framework.Utility.Logger"};
    static void Describe(Description<Logger>& type) { type.Extends<Component>(); }
    static Logger& GetInstance();

    // With `gui` the line is kept for the screen, with the number of its frame, instead of going to the log.
    static void Write(const auto& remark, std::string_view caller, int line = 0, bool gui = false) {
        std::ostringstream text;
        text << "Caller:" << caller << " Line:" << line << " :" << remark;
        Add(text.str(), gui);
    }

    std::vector<FrameLog> frameLog;

private:
    static void Add(std::string line, bool gui);
};
