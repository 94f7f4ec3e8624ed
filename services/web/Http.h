#pragma once
#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/time/Routine.h"

struct HttpAnswer {
    int status = 0;  // of the other side; 0 when there was no talk
    std::string body;
    std::string error;     // empty when all went well; tells no more of an address than its host
    bool wasAsked = true;  // false where this build lacks the service, which then has no address

    bool IsGood() const { return error.empty(); }
    void Report(const std::string& event) const;  // a failure, to the log: a missing service is none
};

struct HttpRequest {
    std::string address{};  // https, http to this very machine, or a file below the folder for that
    std::string body{};     // with one it is a POST
    std::vector<std::string> headers{};
    std::size_t mostBytes = 1 << 20;
    // What else is long work, done with a good answer before anybody sees it. It may throw: then the answer
    // is an error like any other. It runs beside the game, so it touches nothing that others see meanwhile.
    std::function<void(HttpAnswer&)> digest{};
};

// Something that was asked for. It is given up when nobody holds it any longer.
class HttpTransfer {
public:
    explicit HttpTransfer(HttpRequest request);
    bool IsDone() const { return isDone.load(std::memory_order_acquire); }
    const HttpAnswer& GetAnswer() const { return answer; }  // when it is done

private:
    friend class HttpWorker;

    HttpRequest request;
    HttpAnswer answer;
    std::atomic<bool> isDone = false;
};

// The way out of the house. A thread of its own carries all letters; routines wait for the answers:
// co_await Answered(transfer)
class Http {
public:
    static std::shared_ptr<const HttpTransfer> Send(HttpRequest request);
    static void WaitForAll();  // where frames pass faster than answers come
    static int CountSent();    // since the program began

    static void SetFilesFolder(std::string folder);       // what "file://" may read
    static std::string WithoutQueries(std::string text);  // they hold what no log may tell
    static std::string Encode(const std::string& name);   // as one part of an address

    static inline std::atomic<long> longestTransfer = 120;  // in seconds, however steadily it goes on
};

inline Wait Answered(std::shared_ptr<const HttpTransfer> transfer) {
    return Until([transfer = std::move(transfer)] { return transfer->IsDone(); });
}
