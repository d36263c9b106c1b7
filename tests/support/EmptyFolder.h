#pragma once

#include <unistd.h>

#include <filesystem>
#include <string>

#include <gtest/gtest.h>

/// For this process alone. A test that was killed may have left its own under the same number.
inline std::string EmptyFolder(const std::string& name) {
    std::string folder = testing::TempDir() + name + "." + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    return folder;
}
