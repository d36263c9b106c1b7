#include <cstdio>
#include <filesystem>
#include <string>
#include <tuple>

#include <sys/wait.h>

namespace {

TEST(ProgramTest, RefusesWhatItCantDoAndTellsWhatItCan) {
    const std::tuple<const char*, int, const char*> cases[] = {
        {"--help", 0, "--quest ID"},
        {"-h", 0, "DamageTest"},
        {"--quest", 2, "unknown or incomplete option: --quest\n"},
        {"--auto --fly", 2, "unknown or incomplete option: --fly\n"},
        {"--scene Nowhere", 2, "there is no such scene: Nowhere\n"},
        {"--fresh --profile ../save", 2, "a profile's name"},
        {"--fresh --profile ..", 2, "a profile's name"},
        {"--fresh --profile world", 2, "a profile's name"},
        {"--fresh --profile ''", 2, "a profile's name"}};
    const std::string folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    for (const auto& [options, status, answer] : cases) {
        const std::string call = folder + "/ostravins " + options + " 2>&1";
        std::FILE* program = popen(call.c_str(), "r");
        ASSERT_TRUE(program);
        std::string told;
        for (int letter = std::fgetc(program); letter != EOF; letter = std::fgetc(program))
            told += static_cast<char>(letter);
        const int end = pclose(program);
        EXPECT_TRUE(WIFEXITED(end) && WEXITSTATUS(end) == status) << options;
        EXPECT_NE(told.find(answer), std::string::npos) << options << ":\n" << told;
    }
}

}  // namespace
