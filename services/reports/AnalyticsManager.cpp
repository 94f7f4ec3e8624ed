/*
 * Listens to menus, rooms and mini games and passes what happens on to the Analytics port, whose
 * default does nothing. On the first frame the sign-in handler is hooked up, and
 * StartLoggingEvents hooks up the rest when it is given a MenuManager. Each loaded room is then
 * logged as a screen and searched for a mini game; the game's start handler in turn hooks up the
 * stop handler. These handlers share the game through _miniGame.
 */
#include "services/reports/AnalyticsManager.h"

#include "framework/characters/CharacterController.h"
#include "framework/core/ContextMenu.h"
#include "framework/core/MiniGameBase.h"
#include "framework/menus/MenuCharacter.h"
#include "framework/menus/MenuCharacterElement.h"
#include "framework/menus/MenuMain.h"
#include "framework/menus/MenuManager.h"
#include "framework/menus/MenuReset.h"
#include "framework/rooms/RoomManager.h"
#include "framework/utility/ComponentExtensions.h"
#include "serializer/WithoutSavedForm.h"
#include "services/device/TimeText.h"
#include "services/start/GameInformations.h"
#include "services/start/TaskManager.h"
#include "services/web/AuthenticationManager.h"
#include "services/web/ServiceSettings.h"

namespace {

// The text comes from the EnumerationOf table in the header, so changing a name there changes the
// event that goes out.
std::string EventName(AnalyticsManager::EventTypes type) {
    return Enumerator{&TypeOf<AnalyticsManager::EventTypes>(), static_cast<int>(type)}.ToText();
}

// Spaces become underscores and don't vanish: "Big Room" gives "Big_Room". Tabs and line ends stay
// as they are.
std::string RemoveWhitespaces(std::string input) {
    std::ranges::replace(input, ' ', '_');
    return input;
}

// Takes out each occurrence that it meets from left to right: "CH_Bear" without "CH_" gives
// "Bear". The search goes on where the last cut was made. The part must not be empty, because
// empty text is found everywhere and the loop would not end.
std::string Without(std::string text, std::string_view part) {
    for (std::size_t at = 0; (at = text.find(part, at)) != std::string::npos;) text.erase(at, part.size());
    return text;
}

// "15:45"
Analytics::Parameter GetTime() { return {"time", ToText(Machine::GetTime()).substr(11, 5)}; }

}  // namespace

void AnalyticsManager::Describe(Description<AnalyticsManager>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

void AnalyticsManager::OnFirstFrame() {
    if (AuthenticationManager* authentication = AuthenticationManager::Instance)
        authentication->AuthenticationFinnished +=
            {this, &AnalyticsManager::AuthenticationManager_OnAuthenticationFinnished};
    WhenThere(*this, &AnalyticsManager::StartLoggingEvents);
}

void AnalyticsManager::Initialize() {
    BaseManager::Initialize();
    Log::Info(Tag + "Enabling data collection.");
    Port<Analytics>::Get().SetCollection(true);
    IsInitialized = true;
}

void AnalyticsManager::AuthenticationManager_OnAuthenticationFinnished(ResponseCodes code,
                                                                       const FirebaseUser& user) {
    Analytics& analytics = Port<Analytics>::Get();
    analytics.SetSignUpMethod(ServiceSettings::Get().signUpLabel);
    // The id is passed on only after a successful sign-in, while the sign-up label above goes out
    // whatever the code is.
    if (code == ResponseCodes::AuthenticationSucceeded) analytics.SetUser(user.id);
}

// What goes out

void AnalyticsManager::LogEvent(const std::string& eventName) const {
    Log::Info(Tag + "Logging event: " + eventName);
    Port<Analytics>::Get().LogEvent(RemoveWhitespaces(eventName), {});
}

// Makes the type a part of the name and sends no parameters: Menu with "Open" goes out as
// "Menu_Open".
void AnalyticsManager::LogEvent(EventTypes eventType, const std::string& eventName) const {
    LogEvent(EventName(eventType) + "_" + RemoveWhitespaces(eventName));
}

void AnalyticsManager::LogEvent(EventTypes eventType, Parameters parameters) const {
    Log::Info(Tag + "Logging event " + EventName(eventType) + " with parameters:");
    const AuthenticationManager* authentication = AuthenticationManager::Instance;
    const std::string user = authentication ? authentication->CurrentUser.id : "";
    // The list is this method's own copy, so the caller's stays as it was. Without an
    // AuthenticationManager the id is sent as empty text, which keeps the parameter in each of
    // these events.
    parameters.insert(parameters.begin(), {"user_id", user});
    Port<Analytics>::Get().LogEvent(EventName(eventType), parameters);
}

void AnalyticsManager::LogScreen(const std::string& screenName) const {
    Log::Info(Tag + "Logging screen: " + screenName);
    Port<Analytics>::Get().SetScreen(RemoveWhitespaces(screenName), "Room");
}

// What is played with

void AnalyticsManager::StartLoggingEvents(MenuManager& menus) {
    // Each part of the menus is optional, and a missing one costs only its own events.
    if (menus.menuReset) menus.menuReset->OnResetEnd += {this, &AnalyticsManager::HandleResetEnd};
    if (menus.menuCharacter)
        menus.menuCharacter->onFavouriteSet += {this, &AnalyticsManager::HandleFavoriteCharacterSet};
    // Null when there is no main menu or when it holds no context menu; then neither its opening
    // nor its buttons are watched.
    if (ContextMenu* menu = menus.menuMain ? menus.menuMain->menu.Get() : nullptr) {
        menu->onMenuOpen += {this, &AnalyticsManager::HandleMainMenu_Open};
        // Goes through the modules once, so a button that joins the menu later isn't watched.
        for (const ContextMenu::Module& module : menu->modules)
            if (module.interactionBase)
                module.interactionBase->OnTap += {this, &AnalyticsManager::HandleMenuButton_OnTap};
    }
    if (auto* rooms = ManagerRunner::Find<RoomManager>())
        rooms->OnRoomLoaded += {this, &AnalyticsManager::HandleRoomLoaded};
}

void AnalyticsManager::HandleResetEnd() { LogEvent(EventName(EventTypes::Reset)); }

void AnalyticsManager::HandleFavoriteCharacterSet(MenuCharacterElement* element) {
    const GameInformations* game = GameInformations::GetInstance();
    const std::string gameName = game ? game->AppGroup : "";
    // The prefix goes first, then the spaces: "CH_Brown Bear" becomes "Brown Bear" and then
    // "Brown_Bear". Both the element and its character must be there.
    const std::string character = RemoveWhitespaces(Without(element->character->GetName(), "CH_"));
    const std::string favorite = element->IsFavourite() ? "True" : "False";
    Log::Info(Tag + "Logging event: FavoriteCharacter_" + gameName + "_" + character + " favorite " +
              favorite);
    LogEvent(EventTypes::FavoriteCharacter,
             {{"game_name", gameName}, {"character", character}, {"favorite", favorite}});
}

void AnalyticsManager::HandleMainMenu_Open() { LogEvent(EventTypes::Menu, "Open"); }

void AnalyticsManager::HandleMenuButton_OnTap(ContextMenuBase* button, int) {
    // The part to cut out contains spaces, so it has to go before LogEvent turns them into
    // underscores. A button named "Menu Button Home" is logged as "Menu_Home".
    LogEvent(EventTypes::Menu, Without(button->GetName(), "Menu Button "));
}

void AnalyticsManager::HandleRoomLoaded(Room* room) {
    LogScreen(room->GetName());
    // Set anew for each room, even to nothing, so that the game of the room before is not taken
    // for the present one.
    _miniGame = FindComponent<MiniGameBase>(Scene::GetOpen(), false);
    if (!_miniGame) return;
    Log::Info(Tag + "Mini game found with name: " + _miniGame->GameName);
    _miniGame->OnGameStart.Toggle({this, &AnalyticsManager::MiniGame_OnGameStart}, true);
}

void AnalyticsManager::MiniGame_OnGameStart(Text gameName) {
    LogEvent(EventTypes::MiniGameStart, {{"name", gameName}, GetTime()});
    // Stops are listened for only after a start. The name in the start event comes with the call,
    // so that event goes out even when _miniGame is empty.
    if (_miniGame) _miniGame->OnGameStop.Toggle({this, &AnalyticsManager::MiniGame_onGameStop}, true);
}

void AnalyticsManager::MiniGame_onGameStop(int score, int highscore) {
    if (!_miniGame) return;
    // Ends the listening that the start began, so a further stop without a new start isn't logged.
    // The next start hooks this up again.
    _miniGame->OnGameStop -= {this, &AnalyticsManager::MiniGame_onGameStop};
    LogEvent(EventTypes::MiniGameStop,
             {{"name", _miniGame->GameName}, {"score", score}, {"high_score", highscore}, GetTime()});
}
