#include <gtest/gtest.h>

#include "engine/Engine.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    Engine::RegisterTypes();
    return RUN_ALL_TESTS();
}
