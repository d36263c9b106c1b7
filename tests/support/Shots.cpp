#include "tests/support/Shots.h"

#include <cstdlib>
#include <filesystem>

#include "engine/Picture.h"

void SaveShot(const std::string& name) {
    const char* folder = std::getenv("OSTRAVINS_SHOTS");
    if (!folder) return;
    std::filesystem::create_directories(folder);
    engine::Picture::Save(std::string(folder) + "/" + name + ".png");
}
