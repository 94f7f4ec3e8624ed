/*
 * Sends each line to the innermost living LogRecorder or, when there is none, to the terminal and
 * the file opened for keeping. Recorders form a stack through their outer pointers, so they must
 * die in the reverse order of their making.
 */
#include "engine/Log.h"

#include <algorithm>
#include <fstream>
#include <iostream>
#include <mutex>

#include "engine/objects/Object.h"

namespace {
LogRecorder* recorder = nullptr;
int errors = 0;
std::ofstream kept;
}  // namespace

void Log::KeepIn(const std::string& file) {
    kept.open(file);
    if (!kept) throw std::runtime_error(file + " can't be written");
}

void Log::Write(LogLevel level, std::string text, const Object* context) {
    static std::mutex oneAtATime;  // a thread beside the game may have something to say too
    std::lock_guard lock(oneAtATime);
    if (context) text += " [" + context->Describe() + "]";
    if (recorder) {
        recorder->lines.push_back({level, std::move(text)});
        return;
    }
    // Reached only when no recorder took the line, so recorded errors leave the count as it is.
    errors += level == LogLevel::Error;
    constexpr const char* Names[] = {"info", "warning", "error"};
    const std::string line = std::string(Names[static_cast<int>(level)]) + ": " + text + "\n";
    if (level != LogLevel::Info) std::cerr << line;
    if (kept.is_open()) kept << line << std::flush;
}

int Log::GetErrorCount() { return errors; }

std::string DescribeCaught() {
    try {
        // Throws the exception being handled once more to learn its type. Outside a catch block
        // there is none, and the program would terminate.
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
