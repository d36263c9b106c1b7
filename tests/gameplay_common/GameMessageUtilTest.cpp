/*
 * Checks line cutting and the stripping of rich text tags against small tables of input and
 * expected output.
 */
#include "gameplay_common/GameMessageUtil.h"

#include <gtest/gtest.h>

using Util = GameMessageUtil;

TEST(GameMessageUtil, CutsTextsIntoLines) {
    const struct {
        std::string text;
        int length;
        std::vector<std::string> lines;
    } cases[] = {{"abcdefghij", 5, {"abcde", "fghij"}},
                 {"abc", 5, {"abc"}},
                 {"", 3, {""}},
                 {"ab。cdefgh", 3, {"ab。", "cde", "fgh"}},
                 {"abc。defghij", 3, {"abc。", "defg", "hij"}},
                 {"abc。", 3, {"abc。", ""}}};
    for (const auto& [text, length, lines] : cases) EXPECT_EQ(Util::SubstringByLength(text, length), lines) << text;
}

// Taking a tag out can join what stood around it into a new tag, so stripping must go on until
// none is left: "<<b>b>x" turns into "<b>x" and then into "x".
TEST(GameMessageUtil, LeavesNoTagInWhatUsersTyped) {
    const struct {
        std::string typed, left;
    } cases[] = {{"<color=#fff>hi</color><b>!</b>", "hi!"},
                 {"<<b>b>x", "x"},
                 {"a < b <u>c</u>", "a < b <u>c</u>"},
                 {"<size=>x", "<size=>x"},
                 {"<color=>>", ""},
                 {"<co<i>lor=red>x", "x"},
                 {"<size=\n>", "<size=\n>"}};
    for (const auto& [typed, left] : cases) EXPECT_EQ(Util::GetReplaceRichTextString(typed, ""), left) << typed;
    // The replacement is itself a tag and stays, so text that was put in isn't searched again.
    EXPECT_EQ(Util::GetReplaceRichTextString("<b>x", "<b>"), "<b>x");
    std::string nested(16000, '<');  // from another player, and the game must not stand still over it
    // Removing the innermost pair brings the next one together, 16000 times over, so a search that
    // began again from the front each time would take quadratic time.
    for (int i = 0; i < 16000; ++i) nested += "b>";
    EXPECT_EQ(Util::GetReplaceRichTextString(nested, ""), "");
    EXPECT_EQ(Util::GetRichTextLengthWithoutTag("<b>x</b>"), 3u);
}
