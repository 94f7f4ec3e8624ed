#pragma once
#include "engine/types/Description.h"

// Where the services outside are, and what opens them. It stands in a file of its own, which is never shared.
// What is empty there is not asked.
struct ServiceSettings {
    static constexpr TypeName Stored{"Services", "Services.ServiceSettings"};
    static void Describe(Description<ServiceSettings>& type);

    static const ServiceSettings& Get() { return current; }
    static void Set(ServiceSettings settings) { current = std::move(settings); }
    static void Load(const std::string& file);  // throws when it can't

    Text databaseAddress, databaseToken;
    Text imageStore;
    Text clickLinkAddress, clickLinkHost;  // of links that tell the store where players come from
    Text attributionKey;
    Text signUpLabel;

private:
    static ServiceSettings current;
};
