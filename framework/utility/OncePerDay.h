#pragma once
#include <chrono>
#include <optional>
#include <string>

// Something that happens at most once a day.
class OncePerDay {
public:
    explicit OncePerDay(std::string key) : key(std::move(key)) {}  // of the stored setting

    bool HasHappened() const { return GetLast().has_value(); }  // ever
    bool IsDue() const;  // not yet today. A clock that was set back makes it wait.
    void Happened();
    void Keep() const;               // the date of the last time, for all later runs
    void Recall() { last.reset(); }  // what was kept holds again
    void Forget();

private:
    std::optional<std::chrono::local_days> GetLast() const;

    std::string key;
    std::optional<std::chrono::local_days> last;  // in this run
};
