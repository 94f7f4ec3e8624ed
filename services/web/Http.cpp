/*
 * Carries HTTP requests and file reads on one worker thread, while the game merely asks whether a
 * transfer is done. Send queues a transfer, TakeNew fetches it, Begin hands it to curl, Run drives
 * all of them together, and Finish, End and Answer bring the result back. The queue, the count of
 * unanswered transfers and the files folder are shared under the mutex; the talks belong to the
 * thread. Setting isDone hands the answer over, and nothing here changes it afterwards. A transfer
 * whose last outside holder lets go is given up.
 */
#include "services/web/Http.h"

#include <curl/curl.h>

#include <condition_variable>
#include <filesystem>
#include <fstream>
#include <list>
#include <mutex>
#include <thread>

#include "engine/Log.h"
#include "engine/device/WebAddress.h"

namespace {

constexpr long PatienceInSeconds = 30;  // without any progress
constexpr int MostRedirects = 5;
constexpr const char* Forgotten = "Nobody waits for it";

int sent = 0;

}  // namespace

// One thread for all that is under way.
class HttpWorker {
public:
    static HttpWorker& Get() {
        static HttpWorker worker;
        return worker;
    }

    // Queue and count change under one lock, so the thread can't answer a transfer before it is
    // counted. The wake-up cuts short a poll that may sleep for a second.
    void Take(std::shared_ptr<HttpTransfer> transfer) {
        {
            std::lock_guard lock(mutex);
            waiting.push_back(std::move(transfer));
            ++unanswered;
        }
        curl_multi_wakeup(curl);
    }

    void WaitForAll() {
        std::unique_lock lock(mutex);
        answered.wait(lock, [this] { return unanswered == 0; });
    }

    void SetFilesFolder(std::string folder) {
        std::lock_guard lock(mutex);
        filesFolder = std::move(folder);
    }

private:
    struct Talk {
        std::shared_ptr<HttpTransfer> transfer;
        std::string address;  // after redirects another one than was asked for
        int redirects = 0;
        std::unique_ptr<CURL, void (*)(CURL*)> handle{nullptr, curl_easy_cleanup};
        std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers{nullptr, curl_slist_free_all};
        char error[CURL_ERROR_SIZE] = "";
    };

    HttpWorker()
        : curl((curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init())),
          thread([this] { Run(); }) {}
    ~HttpWorker() {
        isEnding = true;
        curl_multi_wakeup(curl);
        thread.join();
        curl_multi_cleanup(curl);
    }

    void Run() {
        while (!isEnding) {
            TakeNew();
            int running = 0;
            curl_multi_perform(curl, &running);
            int left = 0;
            // Both values are read from the message before Finish removes the handle, which makes
            // the message invalid.
            while (CURLMsg* message = curl_multi_info_read(curl, &left))
                if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
            GiveUpForgotten();
            // Nobody wakes the thread when a transfer is dropped, so the limit of a second keeps
            // that from going unnoticed for long.
            curl_multi_poll(curl, nullptr, 0, 1000, nullptr);
        }
        while (!talks.empty()) GiveUp(talks.begin());
    }

    void TakeNew() {
        std::vector<std::shared_ptr<HttpTransfer>> newcomers;
        {
            std::lock_guard lock(mutex);
            // The lock must be free again below, since Answer and ReadFile take it too.
            newcomers.swap(waiting);
        }
        for (std::shared_ptr<HttpTransfer>& newcomer : newcomers) {
            std::shared_ptr<HttpTransfer> transfer = std::move(newcomer);  // with an answer it may be large
            const std::string address = transfer->request.address;
            // This is the last reference, so nobody is left who could copy it, and the count can't
            // rise again.
            if (transfer.use_count() == 1) {
                transfer->answer.error = Forgotten;
                Answer(*transfer);
            } else if (address.starts_with("file://")) {
                ReadFile(*transfer, address.substr(7));
                Answer(*transfer);
            } else {
                Begin({std::move(transfer), address});
            }
        }
    }

    void Begin(Talk begun) {
        // A redirect comes through here too, so its new address passes the same check.
        const std::optional<WebAddress> address = WebAddress::Parse(begun.address);
        if (!address || !address->IsSafe()) {
            begun.transfer->answer.error =
                "This is no safe address" + (address ? ": " + address->ToText() : "");
            return Answer(*begun.transfer);
        }
        // Curl keeps bare pointers to the error buffer, the headers, the body and the transfer, so
        // the talk takes its final place in the list before they are set.
        Talk& talk = talks.emplace_back(std::move(begun));
        const HttpRequest& request = talk.transfer->request;
        talk.handle.reset(curl_easy_init());
        talk.transfer->answer = {};
        CURL* handle = talk.handle.get();
        // Appending to a list returns the same head; without release, reset would free what it has
        // just been given.
        for (const std::string& header : request.headers)
            talk.headers.reset(curl_slist_append(talk.headers.release(), header.c_str()));
        curl_easy_setopt(handle, CURLOPT_URL, talk.address.c_str());
        curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, talk.error);
        curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);  // no name that is still looked up delays the end
        curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, PatienceInSeconds);
        // This limits the whole transfer, the low speed limit below one that stands still. A
        // followed redirect starts both anew.
        curl_easy_setopt(handle, CURLOPT_TIMEOUT, Http::longestTransfer.load());
        curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
        curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, PatienceInSeconds);
        if (address->IsHere()) curl_easy_setopt(handle, CURLOPT_PROXY, "");
        if (!request.body.empty()) {
            // With its size given, a body may hold zero bytes. Curl doesn't copy it; it lives in
            // the transfer.
            curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE,
                             static_cast<curl_off_t>(request.body.size()));
            curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.body.c_str());
        }
        curl_easy_setopt(handle, CURLOPT_HTTPHEADER, talk.headers.get());
        curl_easy_setopt(handle, CURLOPT_WRITEDATA, talk.transfer.get());
        curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &HttpWorker::Receive);
        curl_multi_add_handle(curl, handle);
    }

    static std::size_t Receive(const char* bytes, std::size_t, std::size_t count, void* receiver) {
        auto& transfer = *static_cast<HttpTransfer*>(receiver);
        // Taking fewer bytes than came makes curl fail the transfer. Exactly mostBytes still pass.
        if (transfer.answer.body.size() + count > transfer.request.mostBytes) return 0;  // which ends it
        transfer.answer.body.append(bytes, count);
        return count;
    }

    void Finish(CURL* handle, CURLcode result) {
        const auto talk =
            std::ranges::find(talks, handle, [](const Talk& talk) { return talk.handle.get(); });
        HttpAnswer& answer = talk->transfer->answer;
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        answer.status = static_cast<int>(status);
        if (result != CURLE_OK) {
            answer.error = Http::WithoutQueries(*talk->error ? talk->error : curl_easy_strerror(result));
        } else if (status >= 300 && status < 400) {
            // The new talk holds the same transfer and will answer it; if the old one did so too,
            // unanswered would sink twice.
            if (FollowRedirect(*talk)) return End(talk, false);
            answer.error = "It leads elsewhere";
        } else if (status >= 400 || status < 200) {
            answer.error = "Status " + std::to_string(status);
        }
        End(talk);
    }

    // Only within the same place: what is meant for one server is not for another. What was to be written is
    // written again only if the server says so; else a mere look there would count as written.
    bool FollowRedirect(const Talk& talk) {
        char* next = nullptr;
        curl_easy_getinfo(talk.handle.get(), CURLINFO_REDIRECT_URL, &next);
        const int status = talk.transfer->answer.status;
        const bool maySendAgain = talk.transfer->request.body.empty() || status == 307 || status == 308;
        // The count starts at 0, so five redirects are followed, and a sixth ends as an error.
        if (!next || !maySendAgain || talk.redirects == MostRedirects ||
            WebAddress::Parse(talk.address) != WebAddress::Parse(next))
            return false;
        // The next address belongs to the old handle, so it is copied here, before End frees that.
        Begin({talk.transfer, next, talk.redirects + 1});
        return true;
    }

    void GiveUpForgotten() {
        for (auto talk = talks.begin(); talk != talks.end();) {
            const auto next = std::next(talk);
            if (talk->transfer.use_count() == 1) GiveUp(talk);
            talk = next;
        }
    }

    void GiveUp(std::list<Talk>::iterator talk) {
        talk->transfer->answer.error = Forgotten;  // half an answer is none
        End(talk);
    }

    void End(std::list<Talk>::iterator talk, bool isAnswered = true) {
        // The handle has to leave curl's set before erasing destroys it, and the copied pointer
        // keeps the transfer until it is answered.
        curl_multi_remove_handle(curl, talk->handle.get());
        const std::shared_ptr<HttpTransfer> transfer = talk->transfer;
        talks.erase(talk);
        if (isAnswered) Answer(*transfer);
    }

    void ReadFile(HttpTransfer& transfer, const std::string& path) {
        namespace files = std::filesystem;
        std::string folder;
        {
            std::lock_guard lock(mutex);
            folder = filesFolder;
        }
        std::error_code error;
        // Resolved paths hold no links or dots, so comparing them part by part tells what lies
        // below the folder: /data/web contains /data/web/a, but not /data/webs/a. The second call
        // overwrites the error of the first, but a path that failed is empty and doesn't match.
        const files::path file = files::canonical(path, error), top = files::canonical(folder, error);
        const auto [rest, inFile] = std::ranges::mismatch(top, file);
        if (error || folder.empty() || rest != top.end() || !files::is_regular_file(file, error)) {
            transfer.answer.error = "There is no such file";
        } else if (files::file_size(file, error) > transfer.request.mostBytes) {
            transfer.answer.error = "The file is too large";
        } else {
            std::ifstream stream(file, std::ios::binary);
            transfer.answer.body.assign(std::istreambuf_iterator<char>(stream), {});
            // Reading through the buffer leaves the stream's state alone, so this tells of a file
            // that didn't open.
            if (!stream) transfer.answer.error = "The file can't be read";
        }
    }

    void Answer(HttpTransfer& transfer) {
        // Runs without the lock, as the digest may take long. What it throws becomes the error of
        // the answer.
        if (transfer.answer.IsGood() && transfer.request.digest) {
            try {
                transfer.request.digest(transfer.answer);
            } catch (...) {
                transfer.answer.error = Http::WithoutQueries(DescribeCaught());
            }
        }
        transfer.request.digest = nullptr;
        // Pairs with the acquiring load in IsDone, which then sees all that was written before.
        // Nothing may touch the answer after this. The count sinks later, so each transfer that
        // WaitForAll waited for is done.
        transfer.isDone.store(true, std::memory_order_release);
        std::lock_guard lock(mutex);
        --unanswered;
        answered.notify_all();
    }

    std::mutex mutex;
    std::condition_variable answered;
    std::vector<std::shared_ptr<HttpTransfer>> waiting;
    int unanswered = 0;
    // ReadFile finds nothing while this is empty.
    std::string filesFolder;

    CURLM* curl;
    // In a list, iterators stay valid when FollowRedirect adds a talk while Finish still works on
    // another.
    std::list<Talk> talks;  // of the thread alone
    std::atomic<bool> isEnding = false;
    // Declared last, since Run starts at once and uses the members above.
    std::thread thread;
};

void HttpAnswer::Report(const std::string& event) const {
    wasAsked ? Log::Warning(event + error) : Log::Info(event + error);
}

HttpTransfer::HttpTransfer(HttpRequest request) : request(std::move(request)) {
    // Without an address the transfer is done from birth and doesn't reach the thread. The
    // parameter of the same name has been moved from, so the member is asked.
    if (!this->request.address.empty()) return;
    answer.error = "There is no such service";
    answer.wasAsked = false;
    isDone = true;
}

std::shared_ptr<const HttpTransfer> Http::Send(HttpRequest request) {
    auto transfer = std::make_shared<HttpTransfer>(std::move(request));
    if (transfer->IsDone()) return transfer;
    HttpWorker::Get().Take(transfer);
    ++sent;
    return transfer;
}

int Http::CountSent() { return sent; }
void Http::WaitForAll() {
    if (sent > 0) HttpWorker::Get().WaitForAll();  // who asks for nothing needs no thread
}
void Http::SetFilesFolder(std::string folder) { HttpWorker::Get().SetFilesFolder(std::move(folder)); }

std::string Http::WithoutQueries(std::string text) {
    // Cuts from the question mark to the next blank, quote or angle bracket: "a.json?auth=1
    // failed" becomes "a.json failed".
    for (std::size_t start = 0; (start = text.find('?', start)) != std::string::npos;)
        text.erase(start, text.find_first_of(" \t\r\n'\"<>", start) - start);
    return text;
}

std::string Http::Encode(const std::string& name) {
    const std::unique_ptr<char, void (*)(void*)> encoded(
        curl_easy_escape(nullptr, name.c_str(), static_cast<int>(name.size())), curl_free);
    return encoded.get();
}
