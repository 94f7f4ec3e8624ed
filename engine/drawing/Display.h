#pragma once

struct SDL_Window;

// A display that is another program may end first, as at a logout. The library that talks to it would then
// end this one at once. After this it is asked to end, as when its window is closed, and can still save.
void OutliveDisplay(SDL_Window& window);
