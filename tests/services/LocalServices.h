/*
 * Starts local-services.py as a child process and points the game's global web settings at it for
 * as long as the object lives. The constructor waits for the file the script writes, loads the
 * settings from it and keeps a copy. Have derives spoiled addresses from that copy, while Read and
 * Write bring the unspoiled copy back for one request. Settings and network state are global, so
 * two living objects would overwrite each other's.
 */
#pragma once
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/device/Machine.h"
#include "services/web/FirebaseManager.h"
#include "services/web/ServiceSettings.h"

// The services outside, on this machine and for as long as this lives.
class LocalServices {
public:
    using Json = FirebaseManager::Json;

    LocalServices() {
        const std::string file =
            std::filesystem::temp_directory_path() / ("services-" + std::to_string(getpid()));
        // With exec the script takes the shell's place, so pclose waits for the script itself. The
        // write pipe is the script's input, which ends when pclose shuts it; "e" keeps other child
        // processes from inheriting the pipe and holding it open.
        server = popen(("exec tests/services/local-services.py " + file + " cat").c_str(), "we");
        // 3000 tries of 10 ms each give the script about 30 seconds.
        for (int tries = 0; !std::filesystem::exists(file); ++tries) {
            if (tries == 3000) throw std::runtime_error("The services don't start");
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        ServiceSettings::Load(file);
        // The name holds only the process id, so a file left behind would be taken at once by the
        // next object in this process.
        std::filesystem::remove(file);
        settings = ServiceSettings::Get();
        Machine::SetNetworkReachable(true);
    }
    ~LocalServices() {
        pclose(server);
        ServiceSettings::Set({});
        Machine::SetNetworkReachable({});
    }

    // How they answer from now on: the server has a list of bad days, and "away" is one more.
    void Have(const std::string& day = "") const {
        ServiceSettings bad = settings;
        for (Text* address : {&bad.databaseAddress, &bad.imageStore}) {
            const std::size_t path = address->find('/', std::string("http://").size());
            if (day == "away") {
                address->replace(0, path, "http://127.0.0.1:1");
            } else if (!day.empty()) {
                address->insert(path, "/" + day);
            }
        }
        ServiceSettings::Set(bad);
    }

    // What the database holds, whatever the day.
    Json Read(const std::string& path) const {
        return OnAGoodDay([&] { return FirebaseManager::Read(path); });
    }
    void Write(const std::string& path, const std::string& json) const {
        OnAGoodDay([&] { return FirebaseManager::Set(path, Json::parse(json)); });
    }
    const std::string& GetToken() const { return settings.databaseToken; }

private:
    template <class Ask>
    Json OnAGoodDay(const Ask& ask) const {
        // Today's settings come back as soon as ask has made its request. The answer is read only
        // after WaitForAll, and a bad one throws instead of passing for an empty node.
        const ServiceSettings today = ServiceSettings::Get();
        ServiceSettings::Set(settings);
        const FirebaseManager::Talk talk = ask();
        ServiceSettings::Set(today);
        Http::WaitForAll();
        if (!talk.GetAnswer().IsGood()) throw std::runtime_error(talk.GetAnswer().error);
        return talk.GetNode();
    }

    FILE* server;
    ServiceSettings settings;
};
