#pragma once
#include "services/start/BaseManager.h"

// Starts everything that talks to the world outside.
class ServicesManager : public BaseManager<ServicesManager> {
public:
    enum class ResponseCodes {
        AuthenticationSucceeded,
        AuthenticationFailed,
        Ok,
        ServerError,
        NoInternetConnection,
        Pending,
        NoGameFound,
    };
    static constexpr std::string_view CrossPromoFolder = "CrossPromoData";

    static constexpr TypeName Stored{"Services", "Services.ServicesManager"};
    static void Describe(Description<ServicesManager>& type);

    void Initialize() override;
    static void ContinueRunning();

    // The folder that all apps of the group keep news of each other in. It ends with "/".
    static const std::string& GetLocalDataPath() { return localDataPath; }
    static std::string NameFolder(std::string_view key);  // all apps of the group must name theirs like this

private:
    static std::string MakeLocalFolder(std::string_view key);
    void ServicesChecked(int status);

    static inline std::string localDataPath;
};
