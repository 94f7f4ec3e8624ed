/*
 * Feeds a reader with files that were spoiled at random, to see whether it crashes or hangs.
 * ReadDamaged seeds the chance with the number of each copy, spoils a copy one to four times and
 * hands it over under a time limit. The signal handler reads the same number to name the copy that
 * went wrong.
 */
#include "tests/Damage.h"

#include <sys/time.h>
#include <unistd.h>
#include <functional>

#include <algorithm>
#include <csignal>
#include <cstring>
#include <ctime>
#include <exception>
#include <random>
#include <string>

// The checks of the sanitized build end in a signal, so that the copy can be named, and mind the memory
// taken.
extern "C" const char* __asan_default_options() { return "abort_on_error=1:max_allocation_size_mb=512"; }
extern "C" const char* __ubsan_default_options() { return "abort_on_error=1"; }

namespace {

using Bytes = std::vector<std::uint8_t>;

unsigned copyNumber = 0;

void NameTheCopy(int signal) {
    std::string text = "That was damaged copy " + std::to_string(copyNumber) + "\n";
    // After SIGABRT the abort goes on when the handler returns. After SIGPROF returning would
    // resume the reader that hangs, so the process ends here.
    if (write(STDERR_FILENO, text.data(), text.size()) < 0 || signal == SIGPROF) _exit(1);
}

// What readers trip over when it stands for a length or a count.
std::uint32_t DangerousNumber(std::mt19937& random, std::size_t fileSize) {
    switch (random() % 5) {
        case 0:
            return random() % 20;
        case 1:
            // Small negative numbers, seen as unsigned: 3 becomes 4294967293.
            return -(random() % 20);
        case 2:
            return INT32_MAX - random() % 20;
        case 3:
            return static_cast<std::uint32_t>(random() % (fileSize + 1));
        default:
            return random();
    }
}

void Damage(Bytes& file, const Bytes& other, std::mt19937& random) {
    // The place may also be the very end, so an empty file can be damaged too, and cases that need
    // bytes there look at `left` first.
    auto at = file.begin() + random() % (file.size() + 1);
    std::size_t left = file.end() - at;
    switch (random() % 8) {
        case 0:
            file.erase(at, file.end());
            break;
        case 1:
            file.erase(at, at + std::min<std::size_t>(random() % 64, left));
            break;
        case 2: {
            std::size_t start = random() % (other.size() + 1);
            std::size_t size = std::min<std::size_t>(random() % 64, other.size() - start);
            file.insert(at, other.begin() + start, other.begin() + start + size);
            break;
        }
        case 3:
            if (left > 0) *at ^= 1 << random() % 8;
            break;
        // Four of the eight cases land here, so about half of all damage is a number written over
        // four bytes at any offset, aligned or not.
        default:
            std::uint32_t number = DangerousNumber(random, file.size());
            if (left >= sizeof number) std::memcpy(&*at, &number, sizeof number);
    }
}

unsigned Setting(const char* name) {
    const char* value = std::getenv(name);
    return value ? std::stoul(value) : 0;
}

}  // namespace

void ReadDamaged(const std::vector<Bytes>& files, const std::function<void(Bytes& damaged)>& read) {
    std::signal(SIGABRT, NameTheCopy);
    std::signal(SIGPROF, NameTheCopy);  // it hangs
    std::time_t end = std::time(nullptr) + Setting("DAMAGE_SECONDS");
    unsigned first = Setting("DAMAGE_FROM");
    const itimerval none{}, limit{{}, {10, 0}};  // seconds of work: others may keep the machine busy
    // Runs at least 3000 copies, and more until the time is up. With DAMAGE_FROM=500 and no
    // seconds these are 500 to 3499.
    for (copyNumber = first; copyNumber < first + 3000 || std::time(nullptr) < end; ++copyNumber) {
        std::mt19937 random(copyNumber);
        // There must be at least one file, since the remainder is taken by their count.
        Bytes damaged = files[random() % files.size()];
        const Bytes& other = files[random() % files.size()];
        for (auto times = 1 + random() % 4; times > 0; --times) Damage(damaged, other, random);
        setitimer(ITIMER_PROF, &limit, nullptr);
        try {
            read(damaged);
        } catch (const std::exception&) {
        }
    }
    // Without this the last limit would still run and could end the process in a later test.
    setitimer(ITIMER_PROF, &none, nullptr);
}
