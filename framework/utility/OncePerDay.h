#pragma once
#include <chrono>
#include <optional>
#include <string>

// Something that happens at most once a day.
class OncePerDay {
public:
    explicit OncePerDay(const std::string& stored = "");  // a text that can't be read is no day
    std::string GetText() const;                          // of the last day, to be stored

    bool HasHappened() const { return last.has_value(); }  // ever
    bool IsDue() const;  // not yet today. A clock that was set back makes it wait.
    void Happened();

private:
    std::optional<std::chrono::local_days> last;
};
