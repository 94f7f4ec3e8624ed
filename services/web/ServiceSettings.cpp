/*
 * Fills the one set of settings that everybody reads through Get. Load parses the file, copies the
 * described members and evens out the addresses before it calls Set, so a file that fails leaves
 * the earlier settings in place.
 */
#include "services/web/ServiceSettings.h"

#include <filesystem>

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
    if (!std::filesystem::exists(file)) throw std::runtime_error("There is no file " + file);
    try {
        auto settings = JsonRecord::Read<ServiceSettings>(JsonRecord::Parse(Files::ReadText(file)));
        // Callers append names directly, so "host/a" becomes "host/a/". An empty one must stay
        // empty to count as unset, and after a '?' the slash would land in the query.
        for (Text* address : {&settings.databaseAddress, &settings.imageStore, &settings.clickLinkAddress})
            if (!address->empty() && !address->ends_with('/') && address->find('?') == Text::npos)
                *address += '/';
        Set(std::move(settings));
    } catch (const std::exception& error) {
        throw std::runtime_error(file + " can't be used: " + error.what());
    }
}
