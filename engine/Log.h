#pragma once
#include <string>
#include <vector>

class Object;

enum class LogLevel { Info, Warning, Error };

struct LogLine {
    LogLevel level;
    std::string text;
};

// Warnings and errors go to the terminal.
class Log {
public:
    static void KeepIn(const std::string& file);  // all that is told from now on

    static void Info(std::string text, const Object* context = nullptr) {
        Write(LogLevel::Info, std::move(text), context);
    }
    static void Warning(std::string text, const Object* context = nullptr) {
        Write(LogLevel::Warning, std::move(text), context);
    }
    static void Error(std::string text, const Object* context = nullptr) {
        Write(LogLevel::Error, std::move(text), context);
    }

    static int GetErrorCount();  // of those that went to the terminal

private:
    static void Write(LogLevel level, std::string text, const Object* context);
};

// While one lives, lines come here instead of to the terminal.
class LogRecorder {
public:
    LogRecorder();
    ~LogRecorder();
    LogRecorder(const LogRecorder&) = delete;

    bool Has(LogLevel level, const std::string& part) const;
    int Count(LogLevel level) const;

    std::vector<LogLine> lines;

private:
    LogRecorder* outer;
};

std::string DescribeCaught();  // in a catch block: what was thrown

// Every way from the engine into game code leads through here: one mis-wired toy must not end the game.
// Tells whether all went well.
template <class Call>
bool Guarded(const Object* context, Call&& call) noexcept {
    try {
        call();
        return true;
    } catch (...) {
        Log::Error(DescribeCaught(), context);
        return false;
    }
}
