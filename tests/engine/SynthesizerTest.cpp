#include "engine/Synthesizer.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

#include <gtest/gtest.h>

#include "engine/Score.h"

using namespace engine;

namespace {

int Loudest(const std::vector<std::int16_t>& samples, double from, double to) {
    const auto at = [](double seconds) { return static_cast<long>(seconds * Synthesizer::Rate) * 2; };
    int loudest = 0;
    for (auto sample = samples.begin() + at(from); sample != samples.begin() + at(to); ++sample)
        loudest = std::max(loudest, std::abs(*sample));
    return loudest;
}

/// How often a second it swings from below to above.
double Pitch(const std::vector<std::int16_t>& samples, double from, double to) {
    const auto at = [](double seconds) { return static_cast<std::size_t>(seconds * Synthesizer::Rate) * 2; };
    int swings = 0;
    for (std::size_t i = at(from); i < at(to); i += 2) swings += samples[i] < 0 && samples[i + 2] >= 0;
    return swings / (to - from);
}

TEST(SynthesizerTest, NotesAreHeardWhenTheyAreWritten) {
    const auto synthesizer = Synthesizer::Make();
    ASSERT_TRUE(synthesizer) << "scripts/setup installs what it needs";
    std::vector<std::int16_t> samples(std::size_t{Synthesizer::Rate} * 2 * 6);
    const Score once = Score::Read(R"({"bar": 1, "echo": 0, "play": {"xylophone": ". c6 . ."}})");
    synthesizer->Begin(once);
    synthesizer->Render(samples);
    EXPECT_LT(Loudest(samples, 0, 0.24), 30);
    EXPECT_GT(Loudest(samples, 0.25, 0.35), 1000);
    EXPECT_LT(Loudest(samples, 3, 6), 30);

    // It goes on in its second bar, for ever.
    const Score song = Score::Read(
        R"({"bar": 1, "echo": 0, "order": "A B", "again": 1, "parts": {"A": {"xylophone": "."}, "B": {"xylophone": "c6 . . ."}}})");
    synthesizer->Begin(song);
    synthesizer->Render(samples);
    EXPECT_LT(Loudest(samples, 0, 0.99), 30);
    for (int bar = 1; bar < 6; ++bar) {
        EXPECT_GT(Loudest(samples, bar, bar + 0.1), 1000) << bar;
        EXPECT_LT(Loudest(samples, bar + 0.7, bar + 0.95), 100) << bar;
    }
}

TEST(SynthesizerTest, APieceIsAsLoudAsItSays) {
    const auto synthesizer = Synthesizer::Make();
    ASSERT_TRUE(synthesizer);
    std::vector<std::int16_t> samples(std::size_t{Synthesizer::Rate} * 2);
    const auto play = [&](const char* score) {
        synthesizer->Begin(Score::Read(score));
        synthesizer->Render(samples);
        return Loudest(samples, 0, 1);
    };
    const int usual = play(R"({"bar": 1, "echo": 0, "play": {"xylophone": "c6"}})");
    EXPECT_NEAR(play(R"({"bar": 1, "echo": 0, "loud": 0.5, "play": {"xylophone": "c6"}})"), usual / 2, usual / 20);
    play(R"({"bar": 1, "echo": 1, "loud": 4, "play": {"taiko": "c3+c4 c3+c4 c3+c4 c3+c4"}})");
    EXPECT_LT(play(R"({"bar": 1, "echo": 0, "play": {"xylophone": "."}})"), 10) << "nothing is left of the one before";
}

TEST(SynthesizerTest, ASlideChangesItsOwnNoteOnly) {
    const auto synthesizer = Synthesizer::Make();
    ASSERT_TRUE(synthesizer);
    std::vector<std::int16_t> samples(std::size_t{Synthesizer::Rate} * 2);
    synthesizer->Begin(Score::Read(R"({"bar": 1, "echo": 0, "play": {"flute": "c5>c6 . c5 ."}})"));
    synthesizer->Render(samples);
    EXPECT_NEAR(Pitch(samples, 0.2, 0.25), 1047, 150);
    EXPECT_NEAR(Pitch(samples, 0.6, 0.7), 523, 30);
}

}  // namespace
