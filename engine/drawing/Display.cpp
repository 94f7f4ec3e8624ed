/*
 * Replaces what Xlib does when its connection to the display breaks, which is to end the process,
 * with an SDL quit event that the event loop meets like any other. Under other video drivers it
 * changes nothing.
 */
#include "engine/drawing/Display.h"

#include <SDL.h>
#include <SDL_syswm.h>

void OutliveDisplay(SDL_Window& window) {
#ifdef SDL_VIDEO_DRIVER_X11
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(&window, &info) || info.subsystem != SDL_SYSWM_X11) return;
    void* library = SDL_LoadObject("libX11.so.6");  // as SDL does
    if (!library) return;
    // Looked up while running, so the program also starts where the library lacks them.
    const auto setHandler =
        reinterpret_cast<decltype(&XSetIOErrorHandler)>(SDL_LoadFunction(library, "XSetIOErrorHandler"));
    const auto setExit = reinterpret_cast<decltype(&XSetIOErrorExitHandler)>(
        SDL_LoadFunction(library, "XSetIOErrorExitHandler"));
    if (!setHandler || !setExit) return;  // an older one always ends the program
    setHandler([](Display*) { return 0; });
    setExit(
        info.info.x11.display,
        [](Display*, void*) {
            SDL_Event event{SDL_QUIT};
            SDL_PushEvent(&event);
        },
        nullptr);
#endif
}
