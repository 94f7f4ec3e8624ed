#include "services/web/ServiceSettings.h"

#include "engine/device/Files.h"
#include "services/web/JsonRecord.h"

ServiceSettings ServiceSettings::current;

void ServiceSettings::Describe(Description<ServiceSettings>& type) {
    type.Saved("databaseAddress", &ServiceSettings::databaseAddress)
        .Saved("databaseToken", &ServiceSettings::databaseToken)
        .Saved("imageStore", &ServiceSettings::imageStore)
        .Saved("clickLinkAddress", &ServiceSettings::clickLinkAddress)
        .Saved("clickLinkHost", &ServiceSettings::clickLinkHost)
        .Saved("attributionKey", &ServiceSettings::attributionKey)
        .Saved("signUpLabel", &ServiceSettings::signUpLabel);
}

void ServiceSettings::Load(const std::string& file) {
    const std::string text = Files::ReadText(file);
    if (!text.empty()) Set(JsonRecord::Read<ServiceSettings>(JsonRecord::Parse(text)));
}
