#include <SDL.h>
#include <signal.h>
#include <stdlib.h>

#include <chrono>
#include <filesystem>
#include <iostream>
#include <thread>

#include "app/Options.h"
#include "content/ContentTypes.h"
#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/assets/Assets.h"
#include "engine/assets/ProjectSettings.h"
#include "engine/assets/SceneFile.h"
#include "engine/device/Application.h"
#include "engine/device/FileLock.h"
#include "engine/device/Files.h"
#include "engine/device/Machine.h"
#include "engine/device/WebAddress.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Drawing.h"
#include "engine/input/Input.h"
#include "engine/sound/SoundDevice.h"
#include "framework/FrameworkTypes.h"
#include "framework/rooms/RoomManager.h"
#include "framework/rooms/SaveManager.h"
#include "services/ServiceTypes.h"
#include "services/web/Http.h"
#include "services/web/ServiceSettings.h"

namespace {

constexpr const char* Title = "Play World";

// The system may suspend the process as soon as this returns, before the loop runs again.
int OnSystemEvent(void*, SDL_Event* event) {
    if (event->type == SDL_APP_WILLENTERBACKGROUND || event->type == SDL_APP_TERMINATING) Engine::Pause();
    if (event->type == SDL_APP_DIDENTERFOREGROUND) Engine::Resume();
    return 1;
}

using Clock = std::chrono::steady_clock;

void Take(const SDL_TouchFingerEvent& finger, Clock::time_point lastFrame) {
    const std::optional<Vector2> position = Drawing::ToScreen({finger.x, finger.y});
    int id = static_cast<int>(finger.fingerId);
    const std::chrono::milliseconds ago(SDL_GetTicks() - finger.timestamp);
    const float sinceFrame = std::chrono::duration<float>(Clock::now() - ago - lastFrame).count();
    if (finger.type == SDL_FINGERDOWN && position) Input::Down(id, *position, sinceFrame);
    if (finger.type == SDL_FINGERMOTION && position) Input::Move(id, *position);
    if (finger.type == SDL_FINGERUP) Input::Up(id, sinceFrame);
}

// False when the player wants to leave.
bool TakeEvents(Clock::time_point lastFrame) {
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
            case SDL_QUIT:
                return false;
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP:
                Take(event.tfinger, lastFrame);
                break;
            case SDL_KEYDOWN:
                if (event.key.keysym.sym == SDLK_AC_BACK || event.key.keysym.sym == SDLK_ESCAPE)
                    Input::Back();
                break;
            case SDL_RENDER_DEVICE_RESET:
                Drawing::Reopen();
                break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Engine::SetFocus(false);
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) Engine::SetFocus(true);
                if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) Engine::Pause();
                if (event.window.event == SDL_WINDOWEVENT_RESTORED) Engine::Resume();
                break;
        }
    }
    return true;
}

// A place for saves that goes with this run.
class NewHouse {
public:
    NewHouse() {
        if (!mkdtemp(folder.data())) throw std::runtime_error("There is no place for a new house");
        Application::SetPersistentDataPath(folder + "/data/playworld/files");
    }
    ~NewHouse() {
        std::error_code error;
        std::filesystem::remove_all(folder, error);
    }

private:
    std::string folder = std::filesystem::temp_directory_path() / "playworld-XXXXXX";
};

// Beside the log, which nobody reads who plays in a window.
void Show(const std::string& message, const Options& options) {
    if (options.isHeadless) return;
    // A box waits for its button alone: nobody would hear that the program is asked to end.
    const auto onTerminate = signal(SIGTERM, SIG_DFL), onInterrupt = signal(SIGINT, SIG_DFL);
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, Title, message.c_str(), nullptr);
    signal(SIGTERM, onTerminate);
    signal(SIGINT, onInterrupt);
}

void WarnOfLoss(const std::string& reason, const Options& options) {
    const std::string message = reason + ": nothing will be kept";
    Log::Warning(message);
    Show(message, options);
}

// SDL treats the end of the program like that of its window, and here that of the terminal counts as much.
// Whoever started the game with nohup wants it to stay.
void OutliveTheTerminal() {
    if (signal(SIGHUP, [](int) { raise(SIGTERM); }) == SIG_IGN) signal(SIGHUP, SIG_IGN);
    signal(SIGPIPE, SIG_IGN);  // whoever reads the log may end first
}

// Two runs of one app would overwrite each other's settings, and only one of them could keep its rooms. Where
// nothing can be written, nothing is taken.
void TakeSaves(std::optional<FileLock>& lock) {
    const std::string folder = Application::GetPersistentDataPath();
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    try {
        lock.emplace(folder + "/Playing.lock");
    } catch (const std::system_error& error) {
        if (error.code() == std::errc::operation_would_block)
            throw std::runtime_error("The game is open already");
    }
}

void OpenScene(const std::string& name) {
    Scene& scene = SceneFile::Read(name);
    auto hasCamera = [](GameObject* root) { return root->GetComponentInChildren<Camera>(true); };
    if (std::ranges::none_of(scene.GetRoots(), hasCamera))
        throw std::invalid_argument("The scene " + name +
                                    " has no camera. Rooms are opened with --room NAME");
    Scene::Open(scene);
}

// Managers are made from their assets when the house opens, which the loader does later.
void StartInRoom(const std::string& name) {
    auto& manager = dynamic_cast<RoomManager&>(Assets::Get("managers/rooms.json", TypeOf<RoomManager>()));
    std::string known;
    for (Room* room : manager.Rooms) {
        if (!room) continue;
        if (room->GetName() == name) manager.StartRoom = room;
        known += "\n" + room->GetName();
    }
    if (!manager.StartRoom || manager.StartRoom->GetName() != name)
        throw std::invalid_argument("There is no room " + name + " in assets/managers/rooms.json, only" +
                                    known);
}

// The game does without, but who asks for a file should hear that it is none.
void ReadServices(const std::string& asked) {
    constexpr const char* Usual = "services.json";
    if (!asked.empty()) {
        ServiceSettings::Load(asked);
    } else if (std::filesystem::exists(Usual)) {
        Guarded(nullptr, [] { ServiceSettings::Load(Usual); });
    }
    const auto database = WebAddress::Parse(ServiceSettings::Get().databaseAddress);
    if (database && database->IsHere()) Machine::SetNetworkReachable(true);
}

void OpenDevices(const Options& options) {
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "1");  // the mouse is a finger
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    setenv("ALSOFT_CONF", "assets/sounds/openal.conf", 0);
    // Rooms and menus are made for wide screens.
    Drawing::Open({.place = options.isHeadless ? Drawing::Place::Hidden : Drawing::Place::Window,
                   .title = Title,
                   .narrowest = 4.f / 3});
    if (!options.isHeadless) SoundDevice::Open();
}

void TurnTheLoop(const Options& options) {
    Clock::time_point last = Clock::now();
    for (int frame = 0; frame != options.frames && !Application::IsQuitting(); ++frame) {
        std::chrono::duration<float> steady(1.f / static_cast<float>(Engine::targetFrameRate));
        if (!options.isHeadless) std::this_thread::sleep_until(last + steady);
        if (!TakeEvents(last)) break;
        if (options.isHeadless) {
            Http::WaitForAll();  // as frames pass faster than letters travel
            Engine::Step(steady.count());
            continue;
        }
        Clock::time_point now = Clock::now();
        Engine::Step(std::chrono::duration<float>(now - last).count());
        last = now;
    }
}

void Play(const Options& options) {
    std::optional<NewHouse> newHouse;
    const bool hasHome = !Application::GetPersistentDataPath().empty();
    if (!hasHome) WarnOfLoss("There is no home folder for saves", options);
    if (options.isNew || !hasHome) newHouse.emplace();
    std::optional<FileLock> lock;
    TakeSaves(lock);
    OpenDevices(options);
    SDL_SetEventFilter(OnSystemEvent, nullptr);
    OutliveTheTerminal();

    auto& settings = dynamic_cast<ProjectSettings&>(Assets::Get("settings.json", TypeOf<ProjectSettings>()));
    auto& saves = dynamic_cast<SaveManager&>(Assets::Get("managers/saves.json", TypeOf<SaveManager>()));
    if (const std::string problem = saves.FindProblem(); !problem.empty()) WarnOfLoss(problem, options);
    if (!options.room.empty()) StartInRoom(options.room);
    OpenScene(options.scene.empty() ? settings.scenes.at(0) : options.scene);
    TurnTheLoop(options);
    if (!options.screenshot.empty()) Guarded(nullptr, [&] { Drawing::Screenshot(options.screenshot); });
    if (Engine::IsPaused()) {  // it was minimised, and its disk may have been full then
        SoundDevice::Close();
        Engine::Resume();
    }
    Engine::Pause();  // the game keeps what was changed
    SoundDevice::Close();
    Drawing::Close();
}

}  // namespace

int main(int argc, char** argv) {
    Options options;
    try {
        options = Options::Read({argv, static_cast<std::size_t>(argc)});
    } catch (const std::invalid_argument& error) {
        std::cerr << error.what() << ". --help tells what there is.\n";
        return 2;
    }
    if (options.isHelp) {
        std::cout << Files::ReadText("app/help.txt");
        return 0;
    }
    Engine::RegisterTypes();
    RegisterFrameworkTypes();
    RegisterContentTypes();
    RegisterServiceTypes();
    try {
        if (!options.log.empty()) Log::KeepIn(options.log);
        ReadServices(options.services);
        Play(options);
    } catch (const std::exception& error) {
        Log::Error(error.what());
        Show(error.what(), options);
        return 1;
    }
    return options.isHeadless && Log::GetErrorCount() > 0;
}
