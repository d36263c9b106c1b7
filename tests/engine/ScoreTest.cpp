/*
 * Feeds small songs in JSON to Score::Read and checks the notes that come out: their keys, times,
 * lengths and force. Tell writes notes as whole numbers, so that most timing can be compared as
 * text whatever the length of a bar. The last test holds the input that has to throw.
 */
#include "engine/Score.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include <gtest/gtest.h>

using engine::Score;

namespace {

/// Each note as "key at lasts", in quarters of a bar.
std::string Tell(const Score& score, double bar) {
    std::string text;
    for (const Score::Note& note : score.notes)
        for (const double part : {note.key + 0.0, note.at / bar * 4, note.lasts / bar * 4})
            text += std::to_string(std::lround(part)) + ' ';
    return text;
}

// Entries split their bar evenly and brackets split one entry again: in "c4 [e f]" c4 gets two
// quarters, e and f one each. A "-" lengthens the note before it, even over the bar line, so e
// lasts 1 + 4 = 5. With chords, "i" is the root from c4 upwards and "v" the fifth above it: G
// gives 67 + 7 = 74. A numeral held across a change of chord sounds again, as "C F" shows.
TEST(ScoreTest, WhatStandsInABarSharesItsTime) {
    struct Case { const char *chords, *line, *notes; };
    for (const Case& c :
         {Case{"C", "c4 - d4 .", "60 0 2 62 2 1 "},
          {"C", "c4 - d e | -", "60 0 2 62 2 1 64 3 5 "},
          {"C", "f#3+bb5", "54 0 4 82 0 4 "},
          {"C", "c4 [e f] | %", "60 0 2 64 2 1 65 3 1 60 4 2 64 6 1 65 7 1 "},
          {"Am G/B", "i v", "69 0 2 74 2 2 "},  // from c4
          {"F", "1 4", "60 0 2 72 2 2 "},
          {"C | F", "*", "60 0 4 64 0 4 67 0 4 60 4 4 65 4 4 69 4 4 "},
          {"C F", "i", "60 0 2 65 2 2 "}}) {
        const Score score = Score::Read(R"({"bar": 2, "band": {"harp": {"touch": 1}}, "play": {"chords": ")" +
                                        std::string(c.chords) + R"(", "harp": ")" + c.line + "\"}}");
        EXPECT_EQ(Tell(score, 2), c.notes) << c.line;
    }
}

TEST(ScoreTest, ASongGoesOnWhereItSays) {
    const Score song = Score::Read(R"({"bar": 1, "order": "start A B A", "again": 1, "parts": {
        "start": {"flute": "c5"}, "A": {"flute": "d5 | e5", "drums": "k"}, "B": {"like": "A", "flute": null}}})");
    // start takes 1 bar and A takes 2; B loses the flute and keeps one bar of drums, so 1 + 2 + 1
    // + 2 = 6. The drums' single bar repeats to fill A, which makes 2 + 1 + 2 = 5 strokes of key
    // 36.
    EXPECT_NEAR(song.length, 6, 0.01);
    EXPECT_NEAR(song.again, 1, 0.01);
    EXPECT_EQ(song.players.size(), 2u);
    EXPECT_EQ(std::ranges::count(song.notes, 36, &Score::Note::key), 5);
    EXPECT_EQ(song.notes.size(), 10u);
    EXPECT_LT(Score::Read(R"({"bar": 1, "play": {"flute": "c5"}})").again, 0);
}

TEST(ScoreTest, APartSaysHowItIsPlayed) {
    const auto play = [](const char* about) {
        return Score::Read(R"({"bar": 2, "band": {"horn": {"touch": 1}, )" + std::string(about));
    };
    // A line taken from another is raised once, not twice: 60 + 12 + 2 = 74.
    EXPECT_EQ(Tell(play(R"("flute": {"touch": 1}}, "play": {"up": 2, "horn": "c4", "flute": "=horn+12"}})"), 2),
              "74 0 4 62 0 4 ");
    EXPECT_EQ(Tell(play(R"("harp": {"touch": 1}}, "play": {"up": 2, "chords": "C", "harp": "i"}})"), 2), "62 0 4 ");
    const Score swinging = play(R"("flute": {"touch": 1}}, "swing": 0.75, "play": {"flute": "c5 d e - f . . ."}})");
    // Eight entries in 2 seconds make pairs of 0.5. Swing puts the second of a pair at 0.75 of it,
    // 0.375, and leaves it 0.125 to last.
    EXPECT_NEAR(swinging.notes[1].at, 0.375, 0.01);
    EXPECT_NEAR(swinging.notes[1].lasts, 0.125, 0.01);
    EXPECT_NEAR(swinging.notes[2].lasts, 0.5, 0.01);
    EXPECT_NEAR(swinging.notes[3].at, 1, 0.01);

    // Two strokes fall in each bar, so strokes 0 and 2 compare "p" with the "-" that holds it, 4
    // lies in the rise, 6 in "f" and 9 in the fall.
    const Score swell = play(R"("drums": {}}, "play": {"force": "p | - | < | f | >", "drums": "k . k ."}})");
    const auto force = [&](int stroke) { return int{swell.notes[static_cast<std::size_t>(stroke)].force}; };
    constexpr int chance = 13;  // between two strokes
    EXPECT_NEAR(force(0), force(2), chance);
    EXPECT_GT(force(6), force(2) + chance);
    EXPECT_LT(force(4), force(6));
    EXPECT_LT(force(9), force(6));
}

/// It may have come from the network.
TEST(ScoreTest, WhatCantBePlayedIsRefused) {
    // Lines must fit into the longest one: two bars don't go into three, though one bar would.
    // Numerals need chords, and "=" needs another player who has a line.
    for (const char* lines :
         {R"({"flute": "c5 | h5"})",
          R"({"flute": "[c5"})",
          R"({"flute": "c5]"})",
          R"({"flute": "%"})",
          R"({"lute": "c5"})",
          R"({"flute": "1"})",
          R"({"chords": "Cx", "flute": "1"})",
          R"({"flute": "c5 | c5", "harp": "c5 | c5 | c5"})",
          R"({"drums": "z"})",
          R"({"flute": "c5+"})",
          R"({"flute": "c5>"})",
          R"({"flute": "[[[[[[[c5]]]]]]]"})",
          R"({"flute": "b9"})",
          R"({"flute": 5})",
          R"({"flute": "=horn"})",
          R"({"flute": "=flute"})",
          R"({"flute": "c5", "horn": "=flute+"})",
          R"({"flute": "c5", "force": "loud"})",
          R"({"flute": "c5", "up": "much"})",
          R"({"flute": "c9", "up": 1e9})"})
        EXPECT_THROW(Score::Read(R"({"bar": 1, "play": )" + std::string(lines) + "}"), std::exception) << lines;
    for (const char* whole :
         {R"({"bar": 0, "play": {}})", R"({"bar": 1e9, "play": {}})", R"({"bar": 1})", "[]", "",
          R"({"bar": 1, "order": "A", "parts": {"A": {"like": "A"}}})", R"({"bar": 1, "swing": 1, "play": {}})"})
        EXPECT_THROW(Score::Read(whole), std::exception) << whole;
}

}  // namespace
