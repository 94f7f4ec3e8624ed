#include "engine/Engine.h"
#include "engine/assets/DataAsset.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Transform.h"
#include "engine/types/Types.h"

// One type a line.
void Engine::RegisterTypes() {
    Types::Register<  //
        GameObject,   //
        Transform,    //
        Scene,        //
        DataAsset     //
        >();
}
