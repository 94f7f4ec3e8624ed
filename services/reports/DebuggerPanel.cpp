/*
 * Builds two pages for the DeveloperConsole port: one shows versions, save state and room and can
 * clear the saves, the other shows and changes the target language. The entries hold functions and
 * not values, so what they show is fetched at the time of reading. Managers are looked up anew at
 * each call, and a missing one gives a message in place of the value.
 */
#include "services/reports/DebuggerPanel.h"

#include "engine/device/Application.h"
#include "framework/core/ManagerRunner.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/SaveManager.h"
#include "framework/texts/LocalizationSettings.h"
#include "serializer/WithoutSavedForm.h"
#include "services/device/Ports.h"
#include "services/device/TimeText.h"
#include "services/start/GameInformations.h"

namespace {

std::string GetDateOfBuild() {
    const GameInformations* game = GameInformations::GetInstance();
    return game ? ToText(game->GetBuildDate()) : "";
}

std::string IsSaveEnabled() {
    const auto* saves = ManagerRunner::Find<SaveManager>();
    if (!saves) return "Save Enabled: Can't find ManagerRunner";
    return saves->saveEnabled ? "True" : "False";
}

// Shares the search for the present room between the entries that show it. The given function runs
// only when there is a room, so it can take a reference; otherwise the text is "None".
template <class Describe>
std::string DescribeRoom(const Describe& describe) {
    const auto* rooms = ManagerRunner::Find<RoomManager>();
    if (!rooms) return "Current room: Can't find ManagerRunner";
    const Room* room = rooms->GetCurrentRoom();
    return room ? describe(*room) : "None";
}

std::string GetRoomName() {
    return DescribeRoom([](const Room& room) { return room.GetName(); });
}

std::string GetRoomContainer() {
    return DescribeRoom([](const Room& room) -> std::string {
        if (!room.ContainerNoRef.IsAssigned()) return "Room container ref is null";
        const std::string& path = room.ContainerNoRef.Path;
        // Keeps what follows the last slash: "Rooms/Kitchen" gives "Kitchen". Without a slash
        // rfind gives npos, and adding 1 wraps round to 0, so the whole path is kept.
        return path.substr(path.rfind('/') + 1);
    });
}

// Without the room manager, the present room would be saved again.
void ClearSaves() {
    if (auto* rooms = ManagerRunner::Find<RoomManager>()) return rooms->ResetAllRooms();
    Log::Warning("Save Clear: Can't delete save beacuse ManagerRunner can't be found.");
}

// Shared by the two functions of the language entry: writing stores the choice here, reading
// applies it. It starts as English, whatever the game is set to.
Language targetLanguage = Language::English;

// The console reads again after each change.
std::string SelectTargetLanguage() {
    // Reading has an effect here: each read selects the stored language, if the settings are
    // there, and then returns its name.
    if (auto* settings = LocalizationSettings::GetInstance()) settings->SelectLanguage(targetLanguage);
    return Enumerator{&TypeOf<Language>(), static_cast<std::int32_t>(targetLanguage)}.ToText();
}

}  // namespace

void DebuggerPanel::Describe(Description<DebuggerPanel>& type) {
    type.Extends<Component, WithoutSavedForm>();
}

void DebuggerPanel::DevelopmentInitializer() {
    Port<DeveloperConsole>::Get().AddPage({
        .entries = {{"MainVersion", Application::GetVersion},
                    {"EngineVersion", Application::GetVersion},  // it is built with the app
                    {"DateOfBuild", GetDateOfBuild},
                    {"Enabled", IsSaveEnabled},
                    {"Name", GetRoomName},
                    {"ContainerRef", GetRoomContainer}},
        .actions = {{"Clear", ClearSaves}},
    });
}

void DebuggerPanel::LocalizataionInitializer() {
    Port<DeveloperConsole>::Get().AddPage({
        .entries = {{"TargetLanguage", SelectTargetLanguage,
                     [](const std::string& language) {
                         // Expects the name of a Language and only stores it; the game changes its
                         // language at the next read.
                         targetLanguage =
                             static_cast<Language>(Enumerator::Parse(TypeOf<Language>(), language).number);
                     }}},
        .actions = {},
    });
}
