#include "engine/device/Machine.h"

#include <SDL.h>

namespace {
int memory = 0;  // none was set
}

int Machine::GetMemory() { return memory ? memory : SDL_GetSystemRAM(); }
void Machine::SetMemory(int megabytes) { memory = megabytes; }
