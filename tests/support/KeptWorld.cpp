#include <cstdlib>
#include <ctime>
#include <filesystem>

#include "engine/Assets.h"
#include "localworld/data/SheetWriter.h"
#include "tests/support/EmptyFolder.h"

namespace {

namespace fs = std::filesystem;

/// Tests play in a world that doesn't grow: what stands in tests/world goes before the file or folder of the same name
/// in localworld/data. All else is as it is shipped, and so is everything where there is no tests/world: scripts/wander
/// walks through the world that players have.
class KeptWorld : public testing::Environment {
public:
    void SetUp() override {
        const std::string root = engine::ProgramFolder();
        std::error_code isMissing;
        for (const std::string part : {"/sheets", "/game"}) {
            fs::create_directories(folder + part);
            for (const char* from : {"/tests/world", "/localworld/data"})
                for (const auto& file : fs::directory_iterator(root + from + part, isMissing))
                    if (const fs::path place = fs::path(folder + part) / file.path().filename(); !fs::exists(place))
                        fs::create_symlink(file, place);
        }
        localworld::SheetFolder() = folder + "/sheets";
        // Elsewhere the screens would tell other hours.
        setenv("TZ", "UTC", 1);
        tzset();
    }
    void TearDown() override { fs::remove_all(folder); }

private:
    const std::string folder = EmptyFolder("kept");
};

const auto* const world = testing::AddGlobalTestEnvironment(new KeptWorld);

}  // namespace
