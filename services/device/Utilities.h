#pragma once
#include <SDL.h>

class Utilities {
public:
    // The level of the Android that the app runs on; 0 elsewhere.
    static int GetAndroidSDKVersion() {
#ifdef __ANDROID__
        return SDL_GetAndroidSDKVersion();
#else
        return 0;
#endif
    }
};
