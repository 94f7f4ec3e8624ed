#pragma once
#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "engine/events/Event.h"

// What the services want of a phone and of the kits on it. Each class answers for a computer, which has none
// of it. Whoever brings the app to a device derives from these, and gives all answers on the main thread.

template <class Service>
class Port {
public:
    static Service& Get() { return *current; }
    static void Set(Service* service) { current = service ? service : &none; }  // none: as on a computer

private:
    static inline Service none;
    static inline Service* current = &none;
};

// Permissions are called as the system calls them: "android.permission.CAMERA".
class SystemPermissions {
public:
    enum class Answer { Allow, Deny, DenyAndNeverAskAgain };

    virtual ~SystemPermissions() = default;
    virtual bool IsPermitted(const std::string& /*permission*/) { return true; }
    virtual bool IsBlocked(const std::string& /*permission*/) { return false; }  // the system no longer asks
    virtual void Request(const std::string& /*permission*/, Callback<void(Answer)> answer) {
        answer(Answer::Allow);
    }
};

class OtherApps {
public:
    virtual ~OtherApps() = default;
    virtual std::vector<std::string> GetInstalled() { return {}; }  // whole package names
    virtual void Start(const std::string& /*package*/) {}           // nothing when it can't be started
    virtual std::string GetOwnName() { return "playworld"; }        // the package of this one
};

// The kit that analytics and push messages come with.
class AppServices {
public:
    static constexpr int Available = 0, Missing = 1;

    virtual ~AppServices() = default;
    virtual void Check(Callback<void(int status)> checked) { checked(Missing); }
};

class Analytics {
public:
    using Parameter = std::pair<std::string, std::variant<std::string, std::int64_t>>;

    virtual ~Analytics() = default;
    virtual void SetCollection(bool /*isOn*/) {}
    virtual void LogEvent(const std::string& /*name*/, const std::vector<Parameter>& /*parameters*/) {}
    virtual void SetScreen(const std::string& /*name*/, const std::string& /*kind*/) {}
    virtual void SetUser(const std::string& /*id*/) {}
    virtual void SetSignUpMethod(const std::string& /*method*/) {}
};

class PushMessages {
public:
    struct Message {
        std::string From, MessageId;
    };

    virtual ~PushMessages() = default;
    virtual void SetRegistrationAtStart(bool /*isOn*/) {}
    virtual void RequestPermission() {}

    Event<> TokenReceived;  // which nobody needs to know
    Event<Message> MessageReceived;
};

class InstallAttribution {
public:
    struct Answers {
        Callback<void(const std::string& json)> received;
        Callback<void(const std::string& error)> failed;
    };

    virtual ~InstallAttribution() = default;
    virtual void Start(const std::string& /*key*/, const std::string& /*appId*/, Answers) {}
    virtual void SetDeviceTracking(bool /*isOn*/) {}
};

// Where developers look into the running game.
class DeveloperConsole {
public:
    struct Entry {
        std::string name;
        std::function<std::string()> read;
        std::function<void(const std::string&)> write{};  // none: it can't be changed
    };
    struct Page {
        std::vector<Entry> entries;
        std::vector<std::pair<std::string, std::function<void()>>> actions;  // by what their buttons say
    };

    virtual ~DeveloperConsole() = default;
    virtual void AddPage(const Page&) {}
};
