/*
 * Collects the benchmarks that register themselves while the program starts, then runs those named
 * on the command line, or all when none is named, each in a forked child. The child prints its
 * result, and its exit status tells the parent whether it succeeded. Seconds does the timing, and
 * Ratio builds on it to compare two calls.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <functional>
#include <span>
#include <string_view>
#include <vector>

#include "bench/Bench.h"
#include "content/ContentTypes.h"
#include "engine/Engine.h"
#include "engine/Log.h"
#include "framework/FrameworkTypes.h"
#include "services/ServiceTypes.h"

namespace {

struct Entry {
    std::string name, unit;
    std::function<double()> measure;
    const char* better;
};

// A local static, for a Benchmark in another file may be constructed before the globals of this
// one. Whichever registers first creates the list.
std::vector<Entry>& All() {
    static std::vector<Entry> all;
    return all;
}

// In a process of its own, for nothing that others left behind may count. What logs an error did not do what
// is to be measured.
bool Run(const Entry& entry) {
    const pid_t process = fork();
    if (process == 0) {
        LogRecorder log;
        const double value = entry.measure();
        for (const LogLine& line : log.lines)
            if (line.level == LogLevel::Error) {
                std::fprintf(stderr, "%s failed: %s\n", entry.name.c_str(), line.text.c_str());
                std::exit(1);
            }
        std::printf("%s %.3g %s (%s is better)\n", entry.name.c_str(), value, entry.unit.c_str(),
                    entry.better);
        // Without leaving here the child would return into main's count and run the remaining
        // benchmarks itself. exit also flushes what was printed.
        std::exit(0);
    }
    // Stays -1 if fork failed and there is no child to wait for, so that this too counts as a
    // failure.
    int status = -1;
    waitpid(process, &status, 0);
    if (WIFSIGNALED(status)) std::fprintf(stderr, "%s crashed\n", entry.name.c_str());
    return status == 0;
}

}  // namespace

Benchmark::Benchmark(std::string name, std::function<double()> measure, std::string unit, Better better) {
    All().push_back(
        {std::move(name), std::move(unit), std::move(measure), better == Better::More ? "more" : "less"});
}

double Seconds(const std::function<void()>& call, int times, const std::function<void()>& tidyUp) {
    double seconds = 0;
    // Without tidyUp, ten calls are one turn timed in one stretch. With it they are ten turns of
    // one call, so that the clock stands still while tidying.
    for (int turn = 0; turn < (tidyUp ? times : 1); ++turn) {
        auto start = std::chrono::steady_clock::now();
        for (int i = 0; i < (tidyUp ? 1 : times); ++i) call();
        seconds += std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        if (tidyUp) tidyUp();
    }
    return seconds;
}

double Ratio(const std::function<void()>& ours, const std::function<void()>& plain,
             const std::function<void()>& tidyUp) {
    constexpr double Turn = 0.002;  // seconds: long beside the clock's steps, short beside what disturbs
    constexpr int Turns = 301;

    // Doubled until the slower side fills a turn. Both sides get the same count, so the quotient
    // is still that of single calls.
    int times = 1;
    while (std::max(Seconds(ours, times, tidyUp), Seconds(plain, times, tidyUp)) < Turn) times *= 2;
    std::vector<double> ratios;
    for (int i = 0; i < Turns; ++i) {
        double taken = Seconds(ours, times, tidyUp);
        ratios.push_back(taken / Seconds(plain, times, tidyUp));
    }
    // The median, at index 150 of 301, hardly moves when a few turns are disturbed, as a mean
    // would.
    std::ranges::nth_element(ratios, ratios.begin() + Turns / 2);
    return ratios[Turns / 2];
}

int main(int argc, char** argv) {
    Engine::RegisterTypes();
    RegisterFrameworkTypes();
    RegisterContentTypes();
    RegisterServiceTypes();
    std::ranges::sort(All(), {}, &Entry::name);
    std::vector<Entry> chosen;
    // Names are all looked up before the first measurement, so a misspelt one is refused at once.
    for (std::string_view name : std::span(argv + 1, argv + argc)) {
        const auto entry = std::ranges::find(All(), name, &Entry::name);
        if (entry == All().end()) {
            std::fprintf(stderr, "No benchmark is called %s. There are:\n", name.data());
            for (const Entry& each : All()) std::fprintf(stderr, "  %s\n", each.name.c_str());
            return 2;
        }
        chosen.push_back(*entry);
    }
    // Run is the projection: count calls it for each entry and counts the failures, so one failure
    // does not keep the next from running.
    return std::ranges::count(chosen.empty() ? All() : chosen, false, Run) > 0;
}
