#include "framework/utility/Logger.h"

#include "engine/Log.h"
#include "engine/time/Time.h"

namespace {
std::vector<Logger::FrameLog> frameLog;
}

const std::vector<Logger::FrameLog>& Logger::GetFrameLog() { return frameLog; }

void Logger::Add(std::string line, bool gui) {
    if (gui) {
        frameLog.push_back({std::move(line), Time::Frame()});
    } else {
        Log::Info(std::move(line));
    }
}
