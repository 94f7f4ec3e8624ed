#pragma once
#include <functional>
#include <string>

// A measurement makes itself known by existing, in a file of its own:
//     const Benchmark drawing{"draw-vs-sdl", [] { ...; return Ratio(ours, plain); }};
struct Benchmark {
    enum class Better { Less, More };
    Benchmark(std::string name, std::function<double()> measure, std::string unit = "times",
              Better better = Better::Less);
};

// What is done to tidy up after each call does not count.
double Seconds(const std::function<void()>& call, int times = 1, const std::function<void()>& tidyUp = {});

// How many times as long ours takes as the plain way to the same end. Both are called equally often and in
// turns, so that whatever else the machine does troubles them alike.
double Ratio(const std::function<void()>& ours, const std::function<void()>& plain,
             const std::function<void()>& tidyUp = {});
