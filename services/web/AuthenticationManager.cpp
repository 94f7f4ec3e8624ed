#include "services/web/AuthenticationManager.h"

#include "engine/device/Machine.h"
#include "serializer/WithoutSavedForm.h"
#include "services/device/TimeText.h"
#include "services/web/CrossPromoManager.h"
#include "services/web/FirebaseManager.h"

namespace {

constexpr int MostTries = 4;   // of a new user
constexpr float Patience = 1;  // between them, in seconds

// Others would lead to nodes that aren't this user's.
bool IsNodeName(const std::string& id) {
    constexpr std::size_t Longest = 128;
    return !id.empty() && id.size() <= Longest && std::ranges::all_of(id, [](unsigned char letter) {
        return (letter < 0x80 && std::isalnum(letter)) || letter == '-' || letter == '_';
    });
}

}  // namespace

void AuthenticationManager::Describe(Description<AuthenticationManager>& type) {
    type.Extends<Component, WithoutSavedForm>().Raises("AuthenticationFinnished",
                                                       &AuthenticationManager::AuthenticationFinnished);
}

void AuthenticationManager::Initialize() {
    BaseManager::Initialize();
    CurrentUser = {};
    CurrentUser.id = Machine::GetID();
    IsInitialized = true;
}

void AuthenticationManager::StartUp() { run = StartRoutine(*this, TryLoadUserData()); }

// A known user is updated, once. A new one is set and then updated, each with a few tries.
Routine AuthenticationManager::TryLoadUserData() {
    co_await Until(&Machine::IsNetworkReachable);
    Log::Info(Tag + "Trying to load user data");
    if (!IsNodeName(CurrentUser.id)) {
        Log::Warning(Tag + "Loading user faild: this device has no proper name");
        co_return Fail();
    }
    const std::string node = "users/" + CurrentUser.id;
    const FirebaseManager::Talk stored = FirebaseManager::Read(node);
    co_await Answered(stored);
    if (!stored.GetAnswer().IsGood()) {
        stored.GetAnswer().Report(Tag + "Loading user faild ");
        co_return Fail();
    }

    const bool isKnown = stored.GetNode().is_object() && !stored.GetNode().empty();
    Log::Info(Tag + (isKnown ? "Updating user" : "Registering user"));
    if (!UpdateUser(stored.GetNode())) co_return Fail();
    const FirebaseUser::Json user = CurrentUser.Write();
    for (int tries = 1; !isKnown; ++tries) {
        const FirebaseManager::Talk set = FirebaseManager::Set(node, user);
        co_await Answered(set);
        if (set.GetAnswer().IsGood()) break;
        set.GetAnswer().Report("Could not register user. Error: ");
        if (tries == MostTries) co_return Fail();
        co_await Seconds(Patience);
    }
    for (int tries = 1;; ++tries) {
        const FirebaseManager::Talk update = FirebaseManager::Update(node, user);
        co_await Answered(update);
        if (update.GetAnswer().IsGood()) break;
        update.GetAnswer().Report("Could not register user. Error: ");
        Fail();  // others wait for the first news
        if (isKnown || tries == MostTries) co_return;
        co_await Seconds(Patience);
    }
    Log::Info(Tag + "Authentication Succeeded");
    AuthenticationFinnished(ResponseCodes::AuthenticationSucceeded, CurrentUser);
}

// False when somebody wrote what this app can't read: then it is left alone.
bool AuthenticationManager::UpdateUser(const FirebaseUser::Json& stored) {
    try {
        FirebaseUser user = CurrentUser;
        if (!stored.is_null()) user.Read(stored);
        user.id = CurrentUser.id;  // it leads to the node, whatever stands there
        user.last_played = ToText(Machine::GetTime());
        user.AddNewGame(CrossPromoManager::Instance->GetThisGame());
        CurrentUser = std::move(user);
        return true;
    } catch (const std::exception&) {  // its text may hold what no log may tell
        Log::Warning(Tag + "The user's data can't be read");
        return false;
    }
}
