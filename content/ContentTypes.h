#pragma once

// All classes of the things in the rooms. Call it once, before the first scene is loaded.
void RegisterContentTypes();
