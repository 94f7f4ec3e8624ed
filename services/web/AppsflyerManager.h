/*
 * Asks an attribution service where the install came from and keeps the media source it names.
 * Initialize starts the request, and OnFinnished tells when an answer or an error has come.
 */
#pragma once
#include "services/start/BaseManager.h"

// Learns what led the player to this app.
class AppsflyerManager : public BaseManager<AppsflyerManager> {
public:
    struct ConversionData {
        static constexpr TypeName Stored{"Services", "Services.AppsflyerManager+ConversionData"};
        static void Describe(Description<ConversionData>& type);

        Text media_source;
    };

    static constexpr TypeName Stored{"Services", "Services.AppsflyerManager"};
    static void Describe(Description<AppsflyerManager>& type);

    void Initialize() override;
    const std::string& GetMediaSource() const { return mediaSource; }  // empty until somebody knows

    // Raised after errors too, so a listener has to cope with an empty source.
    Event<std::string> OnFinnished;  // with the media source

private:
    void didReceiveConversionData(const std::string& conversionData);
    void didReceiveConversionDataWithError(const std::string& error);

    std::string mediaSource;
};
