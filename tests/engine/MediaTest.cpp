#include "engine/Media.h"

#include "engine/SceneObject.h"
#include "tests/support/WorldTest.h"

using namespace engine;

namespace {

class MediaTest : public WorldTest {
protected:
    SceneObject* object = SceneObject::Make("object");
    std::string told;
    auto Tell(const char* what) {
        return Bind(object, [this, what] { told += what; });
    }
};

TEST_F(MediaTest, ASoundLastsItsLengthByItsPitch) {
    auto* source = object->Add<SoundSource>();
    source->Play();
    EXPECT_FALSE(source->IsPlaying());  // there is nothing to play
    source->clip = std::make_shared<SoundClip>("bell", 1.0f);
    source->pitch = 2;
    source->Play(0.2);
    StepSeconds(0.6);
    EXPECT_TRUE(source->IsPlaying());
    source->Pause();
    StepSeconds(1);
    EXPECT_TRUE(source->IsPlaying());
    source->Resume();
    StepSeconds(0.15);
    EXPECT_FALSE(source->IsPlaying());
    source->loops = true;
    source->Play();
    StepSeconds(5.2);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_NEAR(source->Time(), 0.4, 0.05);
    object->SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(MediaTest, MusicLoopsAfterItsIntroUntilItHasFaded) {
    auto& music = MusicPlayer::Get();
    const auto clip = std::make_shared<SoundClip>("tune", 0.2f);
    const int song = music.Play(clip, clip), jingle = music.Play(clip, nullptr);
    StepSeconds(0.5);
    EXPECT_TRUE(music.IsPlaying(song));
    EXPECT_FALSE(music.IsPlaying(jingle));
    music.Stop(song, 0.3);
    StepSeconds(0.2);
    EXPECT_TRUE(music.IsPlaying(song));
    StepSeconds(0.2);
    EXPECT_FALSE(music.IsPlaying(song));
}

TEST_F(MediaTest, AMixerKnowsItsGroupsAndTheirVolumes) {
    const auto mixer = std::make_shared<SoundMixer>("mixer", std::vector<std::string>{"Master", "Bgm", "Se"});
    ASSERT_EQ(mixer->FindGroups("Bgm").size(), 1u);
    EXPECT_EQ(mixer->FindGroups("Bgm")[0]->Mixer(), mixer);
    float volume = 9;
    EXPECT_TRUE(mixer->GetFloat("SeVolume", volume));
    EXPECT_EQ(volume, 0);
    EXPECT_TRUE(mixer->SetFloat("SeVolume", -80));
    EXPECT_FALSE(mixer->SetFloat("NoVolume", -80));
}

TEST_F(MediaTest, AGroupIsAsLoudAsWhatItLiesIn) {
    const auto mixer = std::make_shared<SoundMixer>(
        "mixer", std::vector<std::string>{"Master", "Bgm", "Voice", "Event"}, SoundMixer::Within{{"Event", "Bgm"}},
        std::vector<SoundMixer::Yield>{{.group = "Bgm", .to = "Voice", .share = 0.5f}});
    const auto loudness = [&](const char* group) { return mixer->Loudness(*mixer->FindGroups(group)[0]); };
    mixer->SetFloat("MasterVolume", -20);
    mixer->SetFloat("BgmVolume", -20);
    EXPECT_NEAR(loudness("Master"), 0.1, 1e-6);
    EXPECT_NEAR(loudness("Voice"), 0.1, 1e-6);
    EXPECT_NEAR(loudness("Event"), 0.01, 1e-6);
    mixer->LetYield({mixer->FindGroups("Voice")[0].get()}, 5);
    EXPECT_NEAR(loudness("Bgm"), 0.005, 1e-6);
    EXPECT_NEAR(loudness("Event"), 0.01, 1e-6);
    mixer->LetYield({}, 5);
    EXPECT_NEAR(loudness("Bgm"), 0.01, 1e-6);
    mixer->SetFloat("BgmVolume", -80);
    EXPECT_EQ(loudness("Event"), 0);
}

TEST_F(MediaTest, AnEffectAlwaysTellsItsEnd) {
    auto* effect = object->Add<EffectEmitter>();
    effect->length = 0.3f;
    effect->Loaded.Add(Tell("loaded "));
    effect->Started.Add(Tell("started "));
    effect->Ended.Add(Tell("ended "));
    effect->Play();
    EXPECT_EQ(told, "");
    Step();
    EXPECT_EQ(told, "loaded started ");
    effect->TogglePause();
    StepSeconds(1);
    EXPECT_TRUE(effect->IsPlaying());
    effect->TogglePause();
    StepSeconds(0.4);
    EXPECT_EQ(told, "loaded started ended ");
    effect->loops = true;
    effect->Play();
    StepSeconds(2);
    object->SetActive(false);
    EXPECT_EQ(told, "loaded started ended started ended ");

    effect->loadsAtOnce = false;
    auto* late = Instantiate(effect);
    Step();
    EXPECT_FALSE(late->IsLoaded());
    late->Play();
    Step();
    EXPECT_TRUE(late->IsLoaded());
}

TEST_F(MediaTest, AVideoIsPreparedPlaysAndEnds) {
    auto* video = object->Add<VideoPlayer>();
    video->PrepareCompleted.Add(Tell("ready "));
    video->Started.Add(Tell("started "));
    video->LoopPointReached.Add(Tell("end "));
    video->ErrorReceived.Add(Tell("error "));
    video->Play();
    Step();
    EXPECT_EQ(told, "error ");
    EXPECT_FALSE(video->IsPlaying());
    told.clear();
    video->clip = std::make_shared<VideoClip>("opening", 0.5, 30);
    video->Prepare();
    EXPECT_FALSE(video->IsPrepared());
    Step();
    EXPECT_TRUE(video->IsPrepared());
    video->Play();
    StepSeconds(0.3);
    EXPECT_NEAR(static_cast<double>(video->Frame()), 9, 1);
    StepSeconds(0.3);
    EXPECT_EQ(told, "ready started end ");
    EXPECT_EQ(video->Frame(), video->FrameCount());
}

}  // namespace
