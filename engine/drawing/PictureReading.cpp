/*
 * Reads pictures one after another on a single thread, which starts with the first Begin. Its
 * queue holds weak pointers, so a reading that nobody keeps is skipped. The thread and Take both
 * go through Read, where the once flag lets one do the work while the other waits.
 */
#include "engine/drawing/PictureReading.h"

#include <condition_variable>
#include <deque>
#include <thread>

class ReadingThread {
public:
    void Add(const std::shared_ptr<PictureReading>& next) {
        {
            const std::lock_guard lock(mutex);
            waiting.push_back(next);
        }
        hasCome.notify_one();
    }

private:
    void Run(const std::stop_token& end) {
        // When told to stop, wait still returns true while something is queued, so the queue is
        // emptied first.
        for (std::unique_lock lock(mutex); hasCome.wait(lock, end, [this] { return !waiting.empty(); });) {
            std::shared_ptr<PictureReading> next = waiting.front().lock();
            waiting.pop_front();
            // Unlocked while reading, so that Add need not wait for a file.
            lock.unlock();
            if (next) next->Read();
            next.reset();
            lock.lock();
        }
    }

    std::mutex mutex;
    std::condition_variable_any hasCome;
    std::deque<std::weak_ptr<PictureReading>> waiting;
    std::jthread thread{
        [this](const std::stop_token& end) { Run(end); }};  // the last, for it uses the others
};

std::shared_ptr<PictureReading> PictureReading::Begin(std::string file) {
    static ReadingThread thread;
    auto reading = std::make_shared<PictureReading>(std::move(file));
    thread.Add(reading);
    return reading;
}

void PictureReading::Read() {
    std::call_once(isBegun, [this] {
        try {
            picture = PictureFile::Read(file);
        } catch (...) {
            // Kept for Take: an exception leaving the thread would end the program.
            error = std::current_exception();
        }
    });
}

Picture PictureReading::Take() {
    Read();
    if (error) std::rethrow_exception(error);
    return std::move(picture);
}
