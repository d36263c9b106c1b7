#include "engine/Speaker.h"

#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/Camera.h"
#include "engine/Media.h"
#include "engine/SceneObject.h"
#include "engine/Synthesizer.h"
#include "tests/support/WorldTest.h"

using namespace engine;

namespace {

/// What is heard goes into a file, quicker than it would sound.
class SpeakerTest : public WorldTest {
protected:
    SpeakerTest() {
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
        setenv("SDL_DISKAUDIODELAY", "1", 1);
        Speaker::Open();
        WaitFor([] { return Speaker::IsOpen(); });
    }
    ~SpeakerTest() override {
        Speaker::Close();
        for (const char* name : {"SDL_AUDIODRIVER", "SDL_DISKAUDIOFILE", "SDL_DISKAUDIODELAY"}) unsetenv(name);
        std::filesystem::remove(file);
    }
    static bool WaitFor(const std::function<bool()>& holds) {
        for (int i = 0; i < 20000 && !holds(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return holds();
    }
    struct Ears {
        float left = 0, right = 0;
        bool AreDeaf() const { return left < 0.001f && right < 0.001f; }
    };
    /// What follows.
    std::vector<Ears> Record(double seconds) {
        Step(2);
        constexpr std::size_t frame = 2 * sizeof(float), change = 4096 * frame;
        const std::size_t from = std::filesystem::file_size(file) / frame * frame + change;
        const std::size_t to = from + static_cast<std::size_t>(Synthesizer::Rate * seconds) * frame;
        EXPECT_TRUE(WaitFor([&] { return std::filesystem::file_size(file) >= to; }));
        std::ifstream written(file, std::ios::binary);
        written.seekg(static_cast<std::streamoff>(from));
        std::vector<Ears> heard((to - from) / frame);
        written.read(reinterpret_cast<char*>(heard.data()), static_cast<std::streamsize>(to - from));
        return heard;
    }
    /// The loudest moment of what follows.
    Ears Listen(double seconds = 1) {
        Ears loudest;
        for (const Ears& now : Record(seconds))
            loudest = {std::max(loudest.left, std::abs(now.left)), std::max(loudest.right, std::abs(now.right))};
        return loudest;
    }
    /// The file is quicker than the notes are played: there are gaps until all of them are recorded.
    bool SoundsWithoutGaps() {
        return WaitFor([&] {
            int quarters = 0;
            while (quarters < 24 && !Listen(0.25).AreDeaf()) ++quarters;
            return quarters == 24;
        });
    }

    /// Seconds between the strokes of the next ten seconds.
    std::vector<double> Pauses() {
        std::vector<double> pauses;
        const auto samples = Record(10);
        std::size_t last = 0, heard = 0;
        for (std::size_t i = 0; i < samples.size(); ++i) {
            if (std::abs(samples[i].left) < 0.01f) continue;
            if (i - heard > Synthesizer::Rate / 4) {
                if (last > 0) pauses.push_back(static_cast<double>(i - last) / Synthesizer::Rate);
                last = i;
            }
            heard = i;
        }
        return pauses;
    }

    const std::string file = testing::TempDir() + "heard" + std::to_string(getpid());
};

TEST_F(SpeakerTest, ASoundIsHeardWhereItIsAndAsLoudAsItIs) {
    ASSERT_TRUE(Speaker::IsOpen()) << "scripts/setup installs what it needs";
    const auto mixer = std::make_shared<SoundMixer>("mixer", std::vector<std::string>{"Master", "Se"});
    auto* source = SceneObject::Make("sound")->Add<SoundSource>();
    source->clip = std::make_shared<SoundClip>(
        "bells", 1.0f, 1, false, R"({"bar": 1, "echo": 0, "play": {"xylophone": "c6 c6 c6 c6"}})");
    source->output = mixer->FindGroups("Se").front();
    source->loops = true;
    EXPECT_TRUE(Listen().AreDeaf());
    source->Play();
    ASSERT_TRUE(SoundsWithoutGaps());
    const Ears middle = Listen();
    EXPECT_NEAR(middle.left, middle.right, middle.left / 2);

    source->pan = -1;
    Ears now = Listen();
    EXPECT_NEAR(now.left, middle.left, middle.left / 10);
    EXPECT_LT(now.right, 0.001f);
    source->pan = 0;
    auto* ear = SceneObject::Make("camera")->Add<Camera>();
    source->Object()->SetPosition(ear->Object()->Position() + ear->Object()->Right() * 3.0f);
    source->spatialBlend = 1;
    now = Listen();
    EXPECT_GT(now.right, now.left * 10);
    source->maxDistance = 3;
    EXPECT_TRUE(Listen().AreDeaf()) << "too far away";
    source->spatialBlend = 0;

    source->volume = 0.25f;
    now = Listen();
    EXPECT_GT(now.left, middle.left / 8);
    EXPECT_LT(now.left, middle.left / 2);
    const std::pair<std::function<void()>, std::function<void()>> silences[] = {
        {[&] { source->Pause(); }, [&] { source->Resume(); }},
        {[&] { mixer->SetFloat("SeVolume", -80); }, [&] { mixer->SetFloat("SeVolume", 0); }},
        {[&] { mixer->SetFloat("MasterVolume", -80); }, [&] { mixer->SetFloat("MasterVolume", 0); }},
        {[&] { source->Stop(); }, [&] { source->Play(); }}};
    for (const auto& [silence, end] : silences) {
        silence();
        EXPECT_TRUE(Listen().AreDeaf()) << &silence - &silences[0].first;
        end();
        EXPECT_FALSE(Listen().AreDeaf()) << &silence - &silences[0].first;
    }
}

TEST_F(SpeakerTest, ManyAtOnceAreTurnedDownTogether) {
    ASSERT_TRUE(Speaker::IsOpen());
    const auto clip = std::make_shared<SoundClip>(
        "bells", 1.0f, 1, false, R"({"bar": 1, "echo": 0, "play": {"xylophone": "c6 c6 c6 c6"}})");
    for (int i = 0; i < 30; ++i) {
        auto* source = SceneObject::Make("sound")->Add<SoundSource>();
        source->clip = clip;
        source->loops = true;
        source->Play();
    }
    ASSERT_TRUE(SoundsWithoutGaps());
    const Ears loudest = Listen();
    EXPECT_GT(loudest.left, 0.8f);
    EXPECT_LT(loudest.left, 0.95f);
}

TEST_F(SpeakerTest, ASongGoesOnUntilItHasFaded) {
    ASSERT_TRUE(Speaker::IsOpen());
    const auto song = std::make_shared<SoundClip>(
        "song", 1.0f, 2, true,
        R"({"bar": 1, "echo": 0, "order": "A", "again": 0, "parts": {"A": {"xylophone": "c6 c6 c6 c6"}}})");
    auto& music = MusicPlayer::Get();
    const int track = music.Play(song, song, 1);
    ASSERT_TRUE(SoundsWithoutGaps()) << "after its end, too";
    music.Pause(track);
    EXPECT_TRUE(Listen().AreDeaf());
    music.Resume(track);
    EXPECT_FALSE(Listen().AreDeaf());
    music.Stop(track, 0.1f);
    StepSeconds(0.2);
    EXPECT_TRUE(WaitFor([&] { return Listen().AreDeaf(); })) << "it isn't cut off";
}

TEST_F(SpeakerTest, ASongComesAgainInTimeWithoutItsBeginning) {
    ASSERT_TRUE(Speaker::IsOpen());
    const auto song = std::make_shared<SoundClip>("song", 1.0f, 2, true,
                                                  R"({"bar": 2, "echo": 0, "order": "A B", "again": 1, "parts": {
            "A": {"xylophone": "c6 . c6 . | c6 . c6 . | c6 . c6 ."}, "B": {"xylophone": "c6 . . ."}}})");
    MusicPlayer::Get().Play(song, song, 1);
    std::vector<double> pauses;
    const auto isInTime = [](double pause) { return std::abs(pause - 2) < 0.01; };
    for (int tries = 0; tries < 20 && (pauses.size() < 3 || !std::ranges::all_of(pauses, isInTime)); ++tries)
        pauses = Pauses();  // until all of it is recorded there are gaps
    EXPECT_GE(pauses.size(), 3u);
    for (const double pause : pauses) EXPECT_NEAR(pause, 2, 0.01);
}

}  // namespace
