/*
 * Starts the install attribution with the key from the settings and turns its answer into a media
 * source. Both callbacks raise OnFinnished, also when the data can't be read or an error came. The
 * event then carries the source known so far, which may be empty.
 */
#include "services/web/AppsflyerManager.h"

#include "serializer/WithoutSavedForm.h"
#include "services/device/Ports.h"
#include "services/start/GameInformations.h"
#include "services/web/Http.h"
#include "services/web/JsonRecord.h"
#include "services/web/ServiceSettings.h"

void AppsflyerManager::ConversionData::Describe(Description<ConversionData>& type) {
    type.Saved("media_source", &ConversionData::media_source);
}

void AppsflyerManager::Describe(Description<AppsflyerManager>& type) {
    type.Extends<Component, WithoutSavedForm>().Raises("OnFinnished", &AppsflyerManager::OnFinnished);
}

void AppsflyerManager::Initialize() {
    BaseManager::Initialize();
    const GameInformations* game = GameInformations::GetInstance();
    const std::string& key = ServiceSettings::Get().attributionKey;
    // Without a key nothing is started, so no callback comes and OnFinnished isn't raised from
    // here.
    if (key.empty()) return Log::Info(Tag + "There is no such service");
    Port<InstallAttribution>::Get().Start(key, game ? game->AppsflyerId : Text(),
                                          {{this, &AppsflyerManager::didReceiveConversionData},
                                           {this, &AppsflyerManager::didReceiveConversionDataWithError}});
}

void AppsflyerManager::didReceiveConversionData(const std::string& conversionData) {
    Log::Info(Tag + "Conversion data callback received...");
    try {
        const JsonRecord::Json json = JsonRecord::Parse(conversionData);
        // A missing entry throws here and ends in the warning below, with mediaSource unchanged.
        json.at("media_source");  // must be there
        const std::string source = JsonRecord::Read<ConversionData>(json).media_source;
        Log::Info(Tag + "Media source: " + source);
        // An empty source doesn't wipe out one that an earlier answer brought.
        if (!source.empty()) mediaSource = source;
    } catch (const std::exception& error) {
        Log::Warning(Tag + "Conversation data exception\n" + error.what());
    }
    // Outside the try, so that listeners hear of it after unreadable data too.
    OnFinnished(mediaSource);
    Port<InstallAttribution>::Get().SetDeviceTracking(false);
}

void AppsflyerManager::didReceiveConversionDataWithError(const std::string& error) {
    Log::Warning(Tag + "Got conversion data error = " + Http::WithoutQueries(error));
    OnFinnished(mediaSource);
}
