#include <gtest/gtest.h>

#include "content/ContentTypes.h"
#include "engine/Engine.h"
#include "framework/FrameworkTypes.h"
#include "services/ServiceTypes.h"

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    Engine::RegisterTypes();
    RegisterFrameworkTypes();
    RegisterContentTypes();
    RegisterServiceTypes();
    return RUN_ALL_TESTS();
}
