#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "framework/FrameworkTypes.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    Engine::RegisterTypes();
    RegisterFrameworkTypes();
    return RUN_ALL_TESTS();
}
