// The game's program: starts the client, and beside it the local world unless one runs already.

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <string>
#include <thread>

#include "AutoPlay.h"
#include "engine/Assets.h"
#include "engine/Picture.h"
#include "engine/Storage.h"
#include "engine/World.h"
#include "localworld/World.h"
#include "localworld/game/GameServer.h"

namespace {

constexpr const char* help =
    "Plays the game on the local world; no outside server is needed.\n"
    "\n"
    "  ./play                 opens a window to play in with mouse and keys, where there is a display\n"
    "  ./play --auto          plays by itself and tells each scene and screen it comes to\n"
    "  --quest ID             with --auto: fights that quest on the way\n"
    "  --shots DIR            writes a picture of each screen as it settles\n"
    "  --profile NAME         plays as another player and joins the local world that already runs\n"
    "  --fresh                forgets this player and begins anew\n"
    "  --tutorial             new players begin with the tutorial, not in the town\n"
    "  --help                 tells this\n"
    "\n"
    "It ends with 0 when it got where it was going, otherwise with a reason and another status.\n";

struct Options {
    bool isAuto = false, isFresh = false, hasTutorial = false;
    std::string shots, profile = "player", quest = "0";
};

/// None when the program has nothing to do; `status` is what it ends with.
std::optional<Options> ReadOptions(int count, char** arguments, int& status) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string option = arguments[i];
        std::string* value = option == "--shots"     ? &options.shots
                             : option == "--profile" ? &options.profile
                             : option == "--quest"   ? &options.quest
                                                     : nullptr;
        if (value && i + 1 < count) {
            *value = arguments[++i];
        } else if (option == "--auto") {
            options.isAuto = true;
        } else if (option == "--fresh") {
            options.isFresh = true;
        } else if (option == "--tutorial") {
            options.hasTutorial = true;
        } else {
            const bool isHelp = option == "--help" || option == "-h";
            std::fputs(isHelp ? help : ("unknown or incomplete option: " + option + "\n\n" + help).c_str(),
                       isHelp ? stdout : stderr);
            status = isHelp ? 0 : 2;
            return std::nullopt;
        }
    }
    // The name becomes a folder.
    if (options.profile.empty() || options.profile.find_first_of("/\\") != std::string::npos ||
        options.profile.front() == '.') {
        std::fputs("a profile's name can't hold slashes or begin with a dot\n", stderr);
        status = 2;
        return std::nullopt;
    }
    return options;
}

/// Follows the window until the player closes it.
int PlayInWindow() {
    if (!engine::Picture::OpenWindow("Ostravins")) return 1;
    engine::World& world = engine::World::Get();
    world.SetHeadless(false);
    using Clock = std::chrono::steady_clock;
    auto last = Clock::now();
    while (engine::Picture::ShowFrame() && !world.IsQuitting()) {
        const int rate = world.TargetFrameRate() > 0 ? world.TargetFrameRate() : 60;
        std::this_thread::sleep_until(last + std::chrono::microseconds(1'000'000 / rate));
        const auto now = Clock::now();
        world.Step({std::chrono::duration_cast<std::chrono::nanoseconds>(now - last).count()});
        last = now;
    }
    engine::Picture::CloseWindow();
    return 0;
}

int Run(const Options& options) {
    const std::string root = engine::ProgramFolder() + "/run";
    const std::string player = root + "/" + options.profile;
    if (options.isFresh) std::filesystem::remove_all(player);
    engine::Folders::SetRoot(player);

    engine::Own<localworld::World> local;
    const std::string worldFolder = root + "/world";
    if (const auto running = localworld::World::Join(worldFolder)) {
        running->Apply(player);
    } else {
        local = engine::MakeOwn<localworld::World>(worldFolder);
        local->GetConnection().Apply(player);
        local->Game().Change(
            [&](localworld::Accounts&, localworld::Town& town) { town.hasTutorial = options.hasTutorial; });
    }

    engine::World::Get().LoadScene("Splash");
    const auto quest = static_cast<std::uint32_t>(std::strtoul(options.quest.c_str(), nullptr, 10));
    const int status =
        options.isAuto || !engine::Picture::CanOpenWindow() ? AutoPlay(options.shots, quest).Run() : PlayInWindow();
    engine::World::Get().Quit();
    return status;
}

}  // namespace

int main(int count, char** arguments) {
    int status = 0;
    const auto options = ReadOptions(count, arguments, status);
    if (!options) return status;
    try {
        return Run(*options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "the game can't be played: %s\n", error.what());
        return 1;
    }
}
