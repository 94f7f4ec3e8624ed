/*
 * Offers three ways to log an event, by bare name, by type and name, or by type and parameters,
 * and one way to log a screen. The private handlers use the same methods for what they observe.
 * Logging changes nothing in the manager; what the class itself adds as state is the mini game of
 * the present room.
 */
#pragma once
#include "services/device/Ports.h"
#include "services/start/BaseManager.h"
#include "services/web/ResponseCodes.h"

// The names are enough here, since these types appear only behind pointers, references and Ref.
// Their headers are needed where the methods are written.
class ContextMenuBase;
class MenuCharacterElement;
class MenuManager;
class MiniGameBase;
class Room;
struct FirebaseUser;

// Reports what is played with.
class AnalyticsManager : public BaseManager<AnalyticsManager> {
public:
    enum class EventTypes {  // events go by these names
        SmallBanner,
        InGameBanner,
        PromoGame,
        Game,
        RoomChange,
        FavoriteCharacter,
        Menu,
        Reset,
        Play,
        MiniGameStart,
        MiniGameStop,
    };
    using Parameters = std::vector<Analytics::Parameter>;

    static constexpr TypeName Stored{"Services", "Services.AnalyticsManager"};
    static void Describe(Description<AnalyticsManager>& type);
    void OnFirstFrame() override;

    void Initialize() override;
    void LogEvent(const std::string& eventName) const;
    void LogEvent(EventTypes eventType, const std::string& eventName) const;
    void LogEvent(EventTypes eventType, Parameters parameters) const;  // after the user's id
    // Spaces in the name go out as underscores, and the kind of screen is given as "Room" for
    // each.
    void LogScreen(const std::string& screenName) const;

private:
    void AuthenticationManager_OnAuthenticationFinnished(ResponseCodes code, const FirebaseUser& user);
    void StartLoggingEvents(MenuManager& menus);
    void HandleResetEnd();
    void HandleFavoriteCharacterSet(MenuCharacterElement* element);
    void HandleMainMenu_Open();
    void HandleMenuButton_OnTap(ContextMenuBase* button, int index);
    void HandleRoomLoaded(Room* room);
    void MiniGame_OnGameStart(Text gameName);
    void MiniGame_onGameStop(int score, int highscore);

    // Empty in a room without a mini game, so the handlers check it before they use it.
    Ref<MiniGameBase> _miniGame;  // in the present room
};

// Turns the number of an event type into the name that is sent. The numbers follow the order of
// the enumerators, which count from 0: MiniGameStart is the tenth and has 9. An enumerator put in
// the middle shifts those after it, and the table has to follow.
template <>
inline constexpr auto EnumerationOf<AnalyticsManager::EventTypes> =
    Enumeration({"Services", "Services.AnalyticsManager+EventTypes"}, {{"SmallBanner", 0},
                                                                       {"InGameBanner", 1},
                                                                       {"PromoGame", 2},
                                                                       {"Game", 3},
                                                                       {"RoomChange", 4},
                                                                       {"FavoriteCharacter", 5},
                                                                       {"Menu", 6},
                                                                       {"Reset", 7},
                                                                       {"Play", 8},
                                                                       {"MiniGameStart", 9},
                                                                       {"MiniGameStop", 10}});
