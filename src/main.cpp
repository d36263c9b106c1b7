// The game's program: the client, or the local world where clients play.

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <string>

#include "AutoPlay.h"
#include "PlayersFolder.h"
#include "engine/Assets.h"
#include "engine/Device.h"
#include "engine/Driver.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Speaker.h"
#include "engine/Storage.h"
#include "engine/TemplateData.h"
#include "engine/World.h"
#include "home/town/HomeUIManager.h"
#include "home/town/SceneHome.h"
#include "localworld/Stay.h"
#include "localworld/sdk/LocalSdk.h"
#include "tools/DeveloperScenes.h"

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
    "  --town                 new players begin in the town, without the tutorial, and have their profile's name\n"
    "  --invitation ADDRESS   follows a friend's link to his room, \"...?qid=...\"\n"
    "  --scene NAME           opens a scene for whoever works on the game; the names stand below\n"
    "  --help                 tells this\n"
    "\n"
    "It ends with 0 when it got where it was going, otherwise with a reason and another status.\n"
    "\n"
    "Scenes for whoever works on the game:\n";

struct Options {
    bool isAuto = false, isFresh = false, hasTutorial = true;
    std::string shots, profile = "player", scene, world, invitation;
    std::uint32_t quest = 0;
};

std::string Help() {
    std::string text = help;
    for (const DeveloperScene& scene : DeveloperScenes()) {
        std::string line = "  " + std::string(scene.name);
        line.resize(std::max<std::size_t>(line.size() + 1, 25), ' ');
        text += line + std::string(scene.purpose) + '\n';
    }
    return text;
}

/// None when the program has nothing to do; `status` is what it ends with.
std::optional<Options> ReadOptions(int count, char** arguments, int& status) {
    Options options;
    std::string quest = "0";
    for (int i = 1; i < count; ++i) {
        const std::string option = arguments[i];
        std::string* value =
            option == "--shots"        ? &options.shots
            : option == "--profile"    ? &options.profile
            : option == "--quest"      ? &quest
            : option == "--scene"      ? &options.scene
            : option == "--world"      ? &options.world
            : option == "--invitation" ? &options.invitation
                                       : nullptr;
        if (value && i + 1 < count) {
            *value = arguments[++i];
        } else if (option == "--auto") {
            options.isAuto = true;
        } else if (option == "--fresh") {
            options.isFresh = true;
        } else if (option == "--town") {
            options.hasTutorial = false;
        } else {
            const bool isHelp = option == "--help" || option == "-h";
            std::fputs(((isHelp ? "" : "unknown or incomplete option: " + option + "\n\n") + Help()).c_str(),
                       isHelp ? stdout : stderr);
            status = isHelp ? 0 : 2;
            return std::nullopt;
        }
    }
    // The name becomes a folder, beside that of the local world and each player's lock.
    if (options.profile.empty() || options.profile.find_first_of("/\\") != std::string::npos ||
        options.profile.front() == '.' || options.profile == "world" || options.profile.ends_with(".lock")) {
        std::fputs("a profile's name can't hold slashes, begin with a dot, end in \".lock\" or be \"world\"\n", stderr);
        status = 2;
        return std::nullopt;
    }
    if (!engine::ParseNumber(quest, options.quest)) {
        std::fputs(("a quest's ID is a number: " + quest + "\n").c_str(), stderr);
        status = 2;
        return std::nullopt;
    }
    const auto isAsked = [&](const DeveloperScene& scene) { return scene.name == options.scene; };
    if (!options.scene.empty() && std::ranges::none_of(DeveloperScenes(), isAsked)) {
        std::fputs(("there is no such scene: " + options.scene + "\n\n" + Help()).c_str(), stderr);
        status = 2;
        return std::nullopt;
    }
    return options;
}

/// Where nobody can play, a developer's scene is looked at: for ten seconds of its time.
int LookAt(localworld::Stay& stay, const std::string& scene, const std::string& shots) {
    for (int frames = 0; frames < 600; ++frames) {
        engine::World::Get().Step();
        stay.KeepUp();
    }
    std::puts(engine::Driver::Describe().c_str());
    if (shots.empty()) return 0;
    std::filesystem::create_directories(shots);
    return engine::Picture::Save(shots + "/" + scene + ".png") ? 0 : 1;
}

/// Follows the window until the player closes it.
int PlayInWindow(localworld::Stay& stay) {
    if (!engine::Picture::OpenWindow("Ostravins")) return 1;
    engine::Speaker::Open();
    engine::World& world = engine::World::Get();
    world.SetHeadless(false);
    while (engine::Picture::ShowFrame() && !world.IsQuitting()) {
        world.Step();
        stay.KeepUp();
    }
    engine::Picture::CloseWindow();
    engine::Speaker::Close();
    constexpr int framesToLeave = 120;  // the world may not answer
    const engine::Ref<SceneHome> home = world.Find<SceneHome>();
    if (!home || !home->LeaveRoom()) return 0;
    for (int frames = 0; frames < framesToLeave && home && home->GetUIManager()->IsRunning(); ++frames) {
        world.Step();
        stay.KeepUp();
    }
    return 0;
}

void KeepLog(const std::string& path) {
    std::FILE* file = std::fopen(path.c_str(), "w");
    if (!file) return;
    std::setvbuf(file, nullptr, _IOLBF, BUFSIZ);
    engine::SetLogReceiver([file](engine::LogLevel, std::string_view line) {
        std::fprintf(file, "%.*s\n", static_cast<int>(line.size()), line.data());
    });
}

int Run(const Options& options) {
    const std::string root = FindPlayersFolder();
    const std::string player = root + "/" + options.profile;
    const localworld::Attendance seat(player + ".lock");
    if (!seat.Take(localworld::Attendance::Players)) {
        std::fputs(options.invitation.empty()
                       ? "this player plays already; --profile NAME plays as another\n"
                       : "this player plays already; end his game first, and the new one follows the link\n",
                   stderr);
        return 1;
    }
    CheckFiles(root, options.profile);
    if (options.isFresh) std::filesystem::remove_all(player);
    engine::Folders::SetRoot(player);
    engine::Device::Get().launchAddress = options.invitation;

    const bool playsItself = options.isAuto || !engine::Picture::CanOpenWindow();
    if (playsItself && !options.isAuto) std::fputs("there is no display: the game plays by itself\n", stderr);
    const std::string world = root + "/world";
    localworld::Stay stay(world, {"/proc/self/exe", "--world", world}, !playsItself);
    stay.GetConnection().Apply(player);
    if (!options.hasTutorial)
        localworld::LocalSdk::Get().accounts.BeginInTown(options.profile == Options().profile ? "" : options.profile);
    KeepLog(player + "/game.log");
    localworld::LocalSdk::Get().store.SetAsksPlayer(!playsItself);

    if (!engine::TemplateData("CommonUI"))
        throw std::runtime_error("its screens are missing, " + engine::ProgramFolder() + "/src/*/templates*.json");
    for (const std::string& name : engine::StrayTemplateData())
        engine::LogWarning("templates*.json: there is no template or class " + name);
    engine::World::Get().LoadScene(options.scene.empty() ? "Splash" : options.scene);
    const int status = !playsItself            ? PlayInWindow(stay)
                       : options.scene.empty() ? AutoPlay(stay, options.shots, options.quest).Run()
                                               : LookAt(stay, options.scene, options.shots);
    engine::World::Get().Quit();
    return status;
}

}  // namespace

int main(int count, char** arguments) {
    std::signal(SIGXFSZ, SIG_IGN);  // a file that may not grow is a write that fails
    int status = 0;
    const auto options = ReadOptions(count, arguments, status);
    if (!options) return status;
    try {
        if (options->world.empty()) return Run(*options);
        localworld::HostWorld(options->world);
        return 0;
    } catch (const std::exception& error) {
        // What ends the world is read by whoever wanted to play there.
        std::fprintf(stderr, "%s%s\n", options->world.empty() ? "the game can't be played: " : "", error.what());
        return 1;
    }
}
