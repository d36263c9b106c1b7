#include <filesystem>
#include <fstream>
#include <string>
#include <tuple>

#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/Assets.h"
#include "tests/support/EmptyFolder.h"

namespace {

namespace fs = std::filesystem;

struct Told {
    int status;
    std::string words;
};

/// What the program tells until it ends.
Told Call(const std::string& options, const std::string& before = "") {
    const std::string folder = fs::read_symlink("/proc/self/exe").parent_path();
    std::FILE* program = popen((before + "'" + folder + "/ostravins' " + options + " 2>&1").c_str(), "r");
    Told told{-1, ""};
    for (int letter = std::fgetc(program); letter != EOF; letter = std::fgetc(program))
        told.words += static_cast<char>(letter);
    if (const int end = pclose(program); WIFEXITED(end)) told.status = WEXITSTATUS(end);
    return told;
}

TEST(ProgramTest, RefusesWhatItCantDoAndTellsWhatItCan) {
    const std::tuple<const char*, int, const char*> cases[] = {
        {"--help", 0, "--quest ID"},
        {"-h", 0, "DamageTest"},
        {"--quest", 2, "unknown or incomplete option: --quest\n"},
        {"--quest abc", 2, "a quest's ID is a number: abc\n"},
        {"--auto --fly", 2, "unknown or incomplete option: --fly\n"},
        {"--scene Nowhere", 2, "there is no such scene: Nowhere\n"},
        {"--fresh --profile ../save", 2, "a profile's name"},
        {"--fresh --profile ..", 2, "a profile's name"},
        {"--fresh --profile world", 2, "a profile's name"},
        {"--fresh --profile anna.lock", 2, "a profile's name"},
        {"--fresh --profile ''", 2, "a profile's name"}};
    for (const auto& [options, status, answer] : cases) {
        const Told told = Call(options);
        EXPECT_EQ(told.status, status) << options;
        EXPECT_NE(told.words.find(answer), std::string::npos) << options << ":\n" << told.words;
    }
}

/// Whoever adds to the world by hand looks for his mistake there.
TEST(ProgramTest, TheFileThatCantBeReadIsNamed) {
    const std::string folder = EmptyFolder("damaged");
    for (const char* part : {"/data", "/localworld/data"})
        fs::copy(engine::ProgramFolder() + part, (fs::create_directories(folder + part), folder + part),
                 fs::copy_options::recursive);
    fs::create_symlink(engine::ProgramFolder() + "/src", folder + "/src");
    for (const char* file : {"/localworld/data/content/bundles_music.json", "/localworld/data/sheets/ItemList.json",
                             "/localworld/data/relay/battle.json", "/data/builtin/assets.json"}) {
        fs::rename(folder + file, folder + "/whole");
        fs::copy(folder + "/whole", folder + file);
        fs::resize_file(folder + file, fs::file_size(folder + file) / 2);
        const Told told = Call("--auto --scene StoryPreview", "GAME_FOLDER=" + folder + " HOME=" + folder + " ");
        EXPECT_EQ(told.status, 1) << file;
        EXPECT_NE(told.words.find(file), std::string::npos) << file << ":\n" << told.words;
        fs::rename(folder + "/whole", folder + file);
    }
    fs::remove(folder + "/src");
    const Told told = Call("--auto --scene StoryPreview", "GAME_FOLDER=" + folder + " HOME=" + folder + " ");
    EXPECT_NE(told.words.find("templates*.json"), std::string::npos) << told.words;
    fs::remove_all(folder);
}

/// As in a container without any network.
TEST(ProgramTest, WhereTheGameCantReachItsWorldItSaysWhy) {
    const std::string alone = "unshare --map-root-user --net ";
    if (std::system((alone + "true").c_str()) != 0) GTEST_SKIP() << "it takes a right that this player doesn't have";
    const Told told = Call("--auto", "GAME_FOLDER=" + EmptyFolder("alone") + " " + alone);
    EXPECT_EQ(told.status, 1);
    EXPECT_NE(told.words.find("sudo ip link set lo up"), std::string::npos) << told.words;
}

/// After a start as root, or out of a backup, files can be shut to their player.
TEST(ProgramTest, WhoseFilesAreShutReadsHowToOpenThem) {
    const std::string folder = EmptyFolder("shut"), run = folder + "/run";
    fs::create_directories(run);
    for (const char* part : {"src", "data", "localworld"})
        fs::create_symlink(engine::ProgramFolder() + "/" + part, folder + "/" + part);
    std::string who = "GAME_FOLDER=" + folder + " HOME=" + folder + " ";
    if (geteuid() == 0) {  // who may read everything
        who += "setpriv --reuid=65534 --regid=65534 --clear-groups ";
        fs::permissions(fs::path(folder).parent_path(), fs::perms::others_exec, fs::perm_options::add);
        for (const std::string& own : {folder, run}) ASSERT_EQ(chown(own.c_str(), 65534, 65534), 0);
    }
    const auto start = [&] { return Call("--auto --scene StoryPreview", who); };
    ASSERT_EQ(start().status, 0);
    const std::tuple<const char*, ::mode_t, const char*> cases[] = {
        {"/player/game.log", 0, ""},
        {"/world/connection.json", 0444, ""},
        {"/world/connection.json", 0, "/run/world/connection.json' is shut to you"},
        {"/player/persistent", 0, "/run/player/persistent' is shut to you"},
        {"/world", 0555, "chmod -R u+rwX '"},
        {"/world/builtin/Master", 0555, ""},
        {"/world/builtin", 0, ""},
        {"", 0555, "begin anew in your home, mkdir -p '"}};
    for (const auto& [path, mode, answer] : cases) {
        struct stat before{};
        ASSERT_EQ(stat((run + path).c_str(), &before), 0) << path;
        chmod((run + path).c_str(), mode);
        const Told told = start();
        chmod((run + path).c_str(), before.st_mode);
        EXPECT_EQ(told.status, *answer ? 1 : 0) << path << ":\n" << told.words;
        EXPECT_NE(told.words.find(answer), std::string::npos) << path << ":\n" << told.words;
    }
    fs::permissions(run + "/world/builtin.old", fs::perms::owner_all);  // or only root could remove it
    fs::remove_all(run + "/player");
    std::ofstream(run + "/player") << "in the way";
    EXPECT_EQ(start().status, 0);
    fs::remove_all(folder);
}

}  // namespace
