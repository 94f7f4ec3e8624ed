#pragma once

// The engine's components and physics materials in saves: each as its description says, with few exceptions.
class EngineComponentSerializers {
public:
    static void RegisterSerializers();
};
