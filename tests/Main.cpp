#include <gtest/gtest.h>
#include <stdlib.h>
#include <unistd.h>

#include <filesystem>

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
    // The player's own saves are out of reach, also for a test that says nothing of saves.
    const std::string home = std::filesystem::temp_directory_path() / ("home-" + std::to_string(getpid()));
    setenv("XDG_DATA_HOME", home.c_str(), true);
    setenv("ALSOFT_DRIVERS", "null", true);  // nobody listens
    const int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(home);
    return result;
}
