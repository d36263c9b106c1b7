/*
 * Reads the quoted includes of the headers under src and holds them against an order of rooms, a
 * room being the first folder of a path. FloorOf turns a path into a place in that order,
 * ReadHeaders gathers the includes, and the test follows them from header to header, collecting
 * the breaches to show them together.
 */
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <sstream>

#include <gmock/gmock.h>

#include "engine/Assets.h"

namespace {

namespace fs = std::filesystem;

// Lowest first: ui, at 5, may include looks, at 1, but not freely the other way round.
constexpr std::string_view rooms[] = {
    "engine", "looks",  "framework", "masterdata", "webapi", "ui",   "gameplay_common", "realtime", "platform_sdk",
    "app",    "social", "story",     "battle",     "home",   "tools"};

// An unknown folder or a path without a slash gives 15, the size of rooms, and so counts as above
// them all.
std::size_t FloorOf(const std::string& header) {
    return static_cast<std::size_t>(std::ranges::find(rooms, header.substr(0, header.find('/'))) - std::begin(rooms));
}

/// What each header includes of the game's.
std::map<std::string, std::vector<std::string>> ReadHeaders() {
    std::map<std::string, std::vector<std::string>> headers;
    const fs::path source = fs::path(engine::ProgramFolder()) / "src";
    const std::regex include("#include \"([^\"]+)\"");
    for (const auto& file : fs::recursive_directory_iterator(source)) {
        if (file.path().extension() != ".h") continue;
        std::ostringstream text;
        text << std::ifstream(file.path()).rdbuf();
        const std::string words = text.str();
        // Makes an entry even for a header without includes, because at() in the test throws on a
        // missing key.
        auto& included = headers[fs::relative(file.path(), source).generic_string()];
        for (std::sregex_iterator at(words.begin(), words.end(), include), end; at != end; ++at)
            included.push_back((*at)[1]);
    }
    return headers;
}

/// A heavier header would draw its whole room into the one below.
TEST(RoomOrderTest, NoHeaderIncludesOneOfARoomAboveUnlessItStandsByItself) {
    const auto headers = ReadHeaders();
    ASSERT_GT(headers.size(), 500u);
    const std::function<bool(const std::string&, std::size_t)> stands =
        [&](const std::string& header, std::size_t floor) {
            // A header from above passes if all it includes passes for the same floor; with no
            // includes it passes at once.
            return FloorOf(header) <= floor || std::ranges::all_of(headers.at(header), [&](const std::string& next) {
                       return stands(next, floor);
                   });
        };
    std::vector<std::string> wrong;
    for (const auto& [header, included] : headers) {
        if (header.find('/') == std::string::npos) continue;  // the program's own
        ASSERT_LT(FloorOf(header), std::size(rooms)) << header << " stands in a room that has no place yet";
        for (const std::string& other : included)
            if (!stands(other, FloorOf(header))) wrong.push_back(header + " includes " + other);
    }
    EXPECT_THAT(wrong, testing::IsEmpty());
}

}  // namespace
