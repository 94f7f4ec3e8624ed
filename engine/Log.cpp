#include "engine/Log.h"

#include <algorithm>
#include <iostream>
#include <mutex>

#include "engine/objects/Object.h"

namespace {
LogRecorder* recorder = nullptr;
int errors = 0;
}  // namespace

void Log::Write(LogLevel level, std::string text, const Object* context) {
    static std::mutex oneAtATime;  // a thread beside the game may have something to say too
    std::lock_guard lock(oneAtATime);
    if (context) text += " [" + context->Describe() + "]";
    if (recorder) {
        recorder->lines.push_back({level, std::move(text)});
        return;
    }
    errors += level == LogLevel::Error;
    constexpr const char* Names[] = {"info", "warning", "error"};
    std::cerr << Names[static_cast<int>(level)] << ": " << text << std::endl;
}

int Log::GetErrorCount() { return errors; }

std::string DescribeCaught() {
    try {
        throw;
    } catch (const std::exception& error) {
        return error.what();
    } catch (...) {
        return "Something unknown was thrown";
    }
}

LogRecorder::LogRecorder() : outer(recorder) { recorder = this; }
LogRecorder::~LogRecorder() { recorder = outer; }

bool LogRecorder::Has(LogLevel level, const std::string& part) const {
    return std::ranges::any_of(lines, [&](const LogLine& line) {
        return line.level == level && line.text.find(part) != std::string::npos;
    });
}

int LogRecorder::Count(LogLevel level) const {
    return static_cast<int>(std::ranges::count(lines, level, &LogLine::level));
}
