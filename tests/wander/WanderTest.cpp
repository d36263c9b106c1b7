// Players without a plan, on bad days. `scripts/wander` goes on with it.

#include <cstdlib>
#include <filesystem>
#include <iostream>

#include "engine/Strings.h"
#include "tests/wander/Evening.h"

namespace {

/// The second of them. What he has on his device outlives his program.
class DISABLED_MateTest : public Wanderer {
protected:
    DISABLED_MateTest() {
        std::filesystem::create_directories(folder);
        std::filesystem::create_directories(Partner::Folder() + "/player");
        std::filesystem::create_directory_symlink(Partner::Folder() + "/player", folder + "/player");
    }
    localworld::Connection GetConnection() const override { return *localworld::World::Join(Partner::World()); }
    bool IsAlone() const override { return false; }
};

TEST_F(DISABLED_MateTest, SpendsIt) {
    for (std::string command = Partner::NextCommand(); !command.empty(); command = Partner::NextCommand())
        Partner::Reply(Do(command));
}

class WanderTest : public Evening, public testing::WithParamInterface<std::uint32_t> {};

/// Numbers that reach much without a known breach, so that whatever breaks here was broken by the last change.
TEST_P(WanderTest, WhateverHappensTheRulesHold) {
    std::string path;
    onStep = [&](const Step& step) { path += step.Words() + "\n"; };
    const std::string broken = Spend(GetParam(), 14);
    EXPECT_TRUE(broken.empty()) << broken << "\nafter these steps:\n"
                                << path << "scripts/wander " << GetParam() << " finds the shortest way there.";
    engine::ForgetCaughtErrors();
}
INSTANTIATE_TEST_SUITE_P(Evenings, WanderTest, testing::Values(9, 18));

/// For scripts/wander, which reads what it prints: each step before it is done, and at last the rule that broke.
class DISABLED_WalkTest : public Evening {
protected:
    static std::string Setting(const char* name) {
        const char* value = std::getenv(name);
        return value ? value : "";
    }
};
TEST_F(DISABLED_WalkTest, Goes) {
    onStep = [](const Step& step) { std::cout << "> " << step.Words() << std::endl; };
    const auto seed = static_cast<std::uint32_t>(std::stoul(Setting("WANDER_SEED")));
    const std::string path = Setting("WANDER_PATH");
    const std::string broken =
        path.empty() ? Spend(seed, std::stoi(Setting("WANDER_STEPS"))) : Repeat(Read(path), seed);
    for (const std::string& line : engine::Split(Tally(), '\n')) std::cout << "# " << line << "\n";
    std::cout << (broken.empty() ? "." : "! " + broken) << std::endl;
    engine::ForgetCaughtErrors();
}

}  // namespace
