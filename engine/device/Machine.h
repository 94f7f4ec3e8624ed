#pragma once

// What the game runs on.
class Machine {
public:
    static int GetMemory();                // in megabytes
    static void SetMemory(int megabytes);  // for tests
};
