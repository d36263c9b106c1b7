/*
 * Drives the sound engine through its request calls and checks the voices, volumes and callbacks
 * that come out. A request only queues work and returns an id, or 0 when it is refused at once;
 * voices change when a frame runs, so tests request, call Frames() and then look into the voice
 * pools. The fixture holds one engine, and its Play() notes in a shared list which sounds reported
 * their end. Many tests loop over cases on that one engine, so each round must stop its sounds and
 * run a frame before the next begins. The last two tests take the request sheet and the manager
 * around the engine by themselves.
 */
#include "framework/SoundEngine.h"

#include "engine/Clock.h"
#include "framework/SoundManager.h"
#include "tests/support/WorldTest.h"

using namespace Quon::Snd;
using engine::Bind;

namespace {

using Element = SoundRequest::Element;

// Completes a row so that a test names only what it cares about. Zero counts as not given: a row
// without a command becomes Play and a Volume of 0 becomes 1, so a mute row can't be made through
// here.
Element Sound(std::uint32_t reqNo, Element changes = {}) {
    changes.ReqNo = reqNo;
    if (changes.Command == SoundCommand::None) changes.Command = SoundCommand::Play;
    if (changes.Volume == 0) changes.Volume = 1;
    // This replaces a clip given in changes too, so a test that needs another clip, or none, must
    // set it on the returned row.
    changes.Audioclip = std::make_shared<engine::SoundClip>("clip", 1.0f);
    return changes;
}

class SoundEngineTest : public WorldTest {
protected:
    // Tests below count on two of these numbers: 128 requests are taken in one frame, and 32
    // voices lie in the on-memory pool.
    void SetUp() override {
        engine.Setup(root, 128, 4, 32,
                     std::make_shared<engine::SoundMixer>("mixer", std::vector<std::string>{"Master", "Bgm", "Se"}));
    }
    static SoundRequestPtr Sheet(std::vector<Element> elements, const char* name = "Common") {
        return std::make_shared<SoundRequest>(name, std::move(elements));
    }
    // Returns the engine's id for the request, 0 if it was refused. The callback is bound to root
    // and adds reqNo to ended.
    std::uint32_t Play(const SoundRequestPtr& sheet, std::uint32_t reqNo, std::uint32_t thisId = 0) {
        return engine.Request(sheet, reqNo, thisId, nullptr, Bind(root, [this, reqNo] { ended.push_back(reqNo); }));
    }
    /// The game's frame, in which the engine is stepped before the sources.
    void Frames(double seconds = 0) {
        // The end is a time on the engine's clock, not a count of frames. The test comes after the
        // body, so Frames() without an argument still runs exactly one frame.
        const auto end = engine::Clock::Get().RealNow() + engine::Time::Seconds(seconds);
        do {
            engine.OnUpdate(1 / 60.0f);
            Step();
        } while (engine::Clock::Get().RealNow() < end);
    }
    // The index counts the active voices only, from 0 to ActiveCount() - 1, so it has to be looked
    // up again once voices have started or ended.
    Voice* At(int index) { return engine.GetOnMemoryVoicePool()->AtActive(index); }
    // Adds each IsPlaying() as 0 or 1. A voice can be active without playing, for example while
    // its sound is held by a pause, so this may be less than ActiveCount().
    int Playing() {
        int count = 0;
        for (int i = 0; i < engine.GetOnMemoryVoicePool()->ActiveCount(); ++i) count += At(i)->AudioSource->IsPlaying();
        return count;
    }

    engine::SceneObject* root = engine::SceneObject::Make("root");
    SoundEngine engine;
    // Request numbers in the order in which their sounds reported an end; a number comes twice if
    // its row ended twice.
    std::vector<std::uint32_t> ended;
};

TEST_F(SoundEngineTest, ASoundPlaysToItsEndAndTellsIt) {
    const auto sheet = Sheet({Sound(1, {.Category = SoundCategory::Se, .Volume = 0.5f, .Pitch = 4000, .Pan = -1})});
    const std::uint32_t id = Play(sheet, 1);
    EXPECT_NE(id, 0u);
    // The sheet has no row 99, so the request is refused at once and no callback will come.
    EXPECT_EQ(Play(sheet, 99), 0u);
    EXPECT_NE(engine.Request(sheet, WildCard, 0, nullptr, nullptr), 0u);  // noted, but plays nothing
    Frames();
    ASSERT_EQ(Playing(), 1);
    EXPECT_EQ(At(0)->AudioSource->volume, 0.5f);
    // 1200 cents are one octave, so the limit of 3600 gives 2^3 = 8. The 4000 asked for would give
    // about 10.1.
    EXPECT_EQ(At(0)->AudioSource->pitch, 8);  // no higher than 3600 cents
    EXPECT_EQ(At(0)->AudioSource->output->Name(), "Se");
    // At eight times the speed the clip of one second is over after 0.125 seconds, so 0.2 is
    // enough for the end, the callback and the return of the voice.
    Frames(0.2);
    EXPECT_EQ(ended, std::vector<std::uint32_t>{1});
    EXPECT_EQ(engine.GetOnMemoryVoicePool()->EmptyCount(), 32);
}

TEST_F(SoundEngineTest, ASoundComesFromWhereItIsMade) {
    auto* bird = engine::SceneObject::Make("bird");
    bird->SetPosition({1, 2, 3});
    const auto sheet = Sheet({Sound(1, {.MaxDistance = 40, .IsLoop = true})});
    const auto place = [this](int voice) { return At(voice)->Object()->Position(); };
    // Three ways to place a sound: at a fixed point, on an object, and nowhere. The checks rely on
    // the active voices standing in the order of these requests.
    engine.Request(sheet, 1, 0, engine::Vec3(4, 5, 6), nullptr, nullptr);
    engine.Request(sheet, 1, 0, bird, nullptr, nullptr);
    Play(sheet, 1);
    Frames();
    EXPECT_EQ(place(0), engine::Vec3(4, 5, 6));
    EXPECT_EQ(place(1), engine::Vec3(1, 2, 3));
    bird->SetPosition({7, 8, 9});
    Frames();
    EXPECT_EQ(place(1), engine::Vec3(7, 8, 9)) << "wherever its maker goes";
    EXPECT_GT(At(0)->AudioSource->spatialBlend, 0);
    EXPECT_EQ(At(0)->AudioSource->maxDistance, 40);
    EXPECT_EQ(At(2)->AudioSource->spatialBlend, 0) << "it belongs to the interface";
    engine.Stop(sheet);
    Frames();
    // These requests have no place, but they take voices of which two were spatial a moment ago. A
    // voice that kept its old blend would show here.
    for (int i = 0; i < 3; ++i) Play(sheet, 1);
    Frames();
    for (int i = 0; i < 3; ++i) EXPECT_EQ(At(i)->AudioSource->spatialBlend, 0) << "the voices are used again";
}

TEST_F(SoundEngineTest, AVoiceWithoutAClipEndsAtOnce) {
    Element silent = Sound(1);
    // Has to come after Sound(), which gives each row a clip. The end must still be told, exactly
    // once, or a caller waiting for it would hang.
    silent.Audioclip = nullptr;
    Play(Sheet({silent}), 1);
    Frames(0.05);
    EXPECT_EQ(ended.size(), 1u);
    EXPECT_EQ(engine.GetOnMemoryVoicePool()->ActiveCount(), 0);
}

// A larger Priority number means a less important sound. With 5 and 9 sounding, the third request
// pushes out the 9 and leaves rows 1 and 3. With 0 and 0 neither is larger than the newcomer's,
// which sets none, so it is refused. With PrioMode 1 the newcomer is refused even though a 9 is
// there.
TEST_F(SoundEngineTest, AtTheLimitTheLargestPriorityMakesRoom) {
    struct Case { std::uint32_t p, q, prioMode; bool isPlayed; };
    for (const Case& c : {Case{5, 9, 0, true}, {0, 0, 0, false}, {5, 9, 1, false}}) {
        // The limit stands on the third row alone, but the sounds of the other two rows count
        // towards it.
        const auto sheet = Sheet({Sound(1, {.Priority = c.p}), Sound(2, {.Priority = c.q}),
                                  Sound(3, {.Limits = 2, .PrioMode = c.prioMode})});
        Play(sheet, 1);
        Play(sheet, 2);
        Frames();
        const std::uint32_t third = Play(sheet, 3);
        // A request gets its id before the limit is looked at, so an id other than 0 doesn't
        // promise a sound. The refusal shows only after frames have run.
        EXPECT_TRUE(engine.IsPlaying(third)) << "as long as nobody has refused it";
        Frames();
        Frames();
        EXPECT_EQ(engine.IsPlaying(third), c.isPlayed);
        std::set<std::uint32_t> now;
        for (int i = 0; i < engine.GetOnMemoryVoicePool()->ActiveCount(); ++i) now.insert(At(i)->ReqNo);
        EXPECT_EQ(now, (c.isPlayed ? std::set<std::uint32_t>{1, 3} : std::set<std::uint32_t>{1, 2}))
            << c.p << c.prioMode;
        engine.Stop(sheet);
        Frames();
    }
}

TEST_F(SoundEngineTest, AVoiceThatIsToStopIsFreeAtOnce) {
    const auto loops = Sheet({Sound(1, {.IsLoop = true})}), other = Sheet({Sound(2)}, "Other");
    for (const bool fades : {false, true}) {
        // Fills the pool to its last voice, so the request after the stop can only sound in a
        // voice that is being given up.
        for (int i = 0; i < engine.GetOnMemoryVoicePool()->Size(); ++i) Play(loops, 1);
        Frames();
        ASSERT_EQ(engine.GetOnMemoryVoicePool()->EmptyCount(), 0);
        // Stop returns a value and FadeOut does not. Both branches of the operator must then be
        // void, hence the cast.
        fades ? engine.FadeOut(loops, 0.5f) : static_cast<void>(engine.Stop(loops));
        const std::uint32_t next = Play(other, 2);
        // One frame is far shorter than the fade of 0.5 seconds, so in the second round the new
        // sound takes a voice that is still fading.
        Frames();
        EXPECT_TRUE(engine.IsPlaying(next)) << fades;
        engine.Stop(loops);
        engine.Stop(other);
        Frames();
    }
}

// The row allows one sound and refuses newcomers. The first is still in its delay of 0.5 seconds
// after 0.2, yet it holds the one place. Once told to stop it no longer counts, even before a
// frame has run, so the second is accepted; otherwise it would be gone after its 0.2 seconds.
TEST_F(SoundEngineTest, WhatWaitsCountsUntilItIsToldToStop) {
    const auto sheet = Sheet({Sound(1, {.Limits = 1, .PrioMode = 1, .DelayTime = 0.5f})});
    const std::uint32_t first = Play(sheet, 1);
    Frames(0.2);
    EXPECT_TRUE(engine.IsPlaying(first));
    engine.Stop(sheet);
    const std::uint32_t second = Play(sheet, 1);
    Frames(0.2);
    EXPECT_TRUE(engine.IsPlaying(second));
}

TEST_F(SoundEngineTest, WhatIsBookedIsNotPlayedTwice) {
    const auto sheet = Sheet({Sound(1, {.DelayTime = 0.5f, .BookingTime = 0.3f}), Sound(2, {.BookingTime = 0.3f})});
    // Both requests fall into the same frame and share one booking, so a single voice comes of
    // them.
    Play(sheet, 1), Play(sheet, 1);
    Frames();
    EXPECT_EQ(engine.GetOnMemoryVoicePool()->ActiveCount(), 1);
    // One frame later the row, which has a delay, does get a second voice, although less than its
    // BookingTime has passed.
    Play(sheet, 1);
    Frames();
    EXPECT_EQ(engine.GetOnMemoryVoicePool()->ActiveCount(), 2);
    // Row 2 has no delay. Its second request comes 0.2 seconds after the first, inside the 0.3
    // booked, and adds nothing: two voices of row 1 and one of row 2 make 3. The next comes after
    // 0.4 seconds and makes 4. The clip lasts a second, so none has ended meanwhile.
    Play(sheet, 2);
    Frames(0.2);
    Play(sheet, 2);
    Frames(0.2);
    EXPECT_EQ(engine.GetOnMemoryVoicePool()->ActiveCount(), 3);
    Play(sheet, 2);
    Frames();
    EXPECT_EQ(engine.GetOnMemoryVoicePool()->ActiveCount(), 4);
}

TEST_F(SoundEngineTest, FadesReachTheirEndAndTellIt) {
    const auto sheet = Sheet({Sound(1, {.Command = SoundCommand::FadeIn, .FadeTime = 0.1f, .IsLoop = true}),
                              Sound(2, {.Command = SoundCommand::FadeOut, .FadeTime = 0.1f})});
    const std::uint32_t id = Play(sheet, 1);
    Frames();
    // One frame is about a sixth of the fade of 0.1 seconds, so the volume must still be low. A
    // sound that began at full volume would fail here.
    EXPECT_LT(At(0)->AudioSource->volume, 0.5f);
    Frames(0.15);
    EXPECT_EQ(At(0)->AudioSource->volume, 1);
    std::uint32_t told = 0;
    engine.MoveVol(
        id, 0, 0.25f, Bind(root, [&](std::uint32_t soundId) { told = soundId; }));  // no time is no reason to stay loud
    Frames();
    EXPECT_EQ(At(0)->AudioSource->volume, 0.25f);
    EXPECT_EQ(told, id);
    // Row 2 is a command: it makes no sound of its own but fades out what its sheet is playing,
    // and the voice is freed at the end of the fade.
    Play(sheet, 2);
    Frames(0.15);
    EXPECT_EQ(engine.GetOnMemoryVoicePool()->ActiveCount(), 0);
    Play(sheet, 1);
    Frames(0.15);
    EXPECT_EQ(Playing(), 1) << "its voice was faded out before";
    engine.FadeIn(sheet, 1, 0, 0.1f);  // also what sounds already
    Frames();
    // The sound was at full volume, so a value below 0.5 shows that the fade starts again from
    // below and not from where the volume was.
    EXPECT_LT(At(0)->AudioSource->volume, 0.5f);
    Frames(0.15);
    EXPECT_EQ(At(0)->AudioSource->volume, 1);
    engine.FadeOut(sheet, 0);
    Frames();
    EXPECT_EQ(engine.GetOnMemoryVoicePool()->ActiveCount(), 0);
    // The end callback belongs to sounds that run out by themselves. These looped and were faded
    // out, so it never came.
    EXPECT_TRUE(ended.empty());
}

TEST_F(SoundEngineTest, APauseHoldsASoundUntilAllItsBitsAreResumed) {
    const auto sheet = Sheet({Sound(1, {.DelayTime = 0.1f, .IsLoop = true}), Sound(2, {.IsLoop = true})});
    for (const std::uint32_t reqNo : {1u, 2u}) {
        Play(sheet, reqNo);
        engine.Pause(sheet, reqNo, 0, 1);  // in the same frame: the sound is only held back
        // This pause passes 0 as its last argument. The one resume with 1 below is enough to let
        // the sound go, so the 0 leaves nothing behind that would have to be resumed.
        engine.Pause(sheet, reqNo, 0, 0);
        // Longer than the delay of row 1, so the silence comes from the pause and not from the
        // delay.
        Frames(0.3);
        EXPECT_EQ(Playing(), 0);
        engine.Resume(sheet, reqNo, 0, 1);
        Frames(0.2);
        EXPECT_EQ(Playing(), 1);
        // Only one sound is there, but a pause through either row reaches it, and each has to be
        // resumed through its own row. After the resume of row 1 the pause of row 2 still holds
        // it.
        engine.Pause(sheet, 1);
        engine.Pause(sheet, 2);
        Frames();
        engine.Resume(sheet, 1);
        Frames();
        EXPECT_TRUE(At(0)->AudioSource->IsPaused());
        engine.Resume(sheet, 2);
        Frames();
        EXPECT_FALSE(At(0)->AudioSource->IsPaused());
        engine.Stop(sheet);
        Frames();
    }
}

// Stop wins over a later Resume or Pause in the same frame, whether the sound was playing, paused,
// or only requested and without a voice so far.
TEST_F(SoundEngineTest, AStopCantBeTakenBackInItsFrame) {
    const auto sheet = Sheet({Sound(1, {.IsLoop = true})});
    for (const bool isPaused : {false, true}) {
        Play(sheet, 1);
        if (isPaused) engine.Pause(sheet, 1);
        Frames();
        engine.Stop(sheet);
        engine.Resume(sheet, 1);
        Frames();
        EXPECT_EQ(engine.GetOnMemoryVoicePool()->ActiveCount(), 0);
        Play(sheet, 1);
        engine.Stop(sheet);
        engine.Pause(sheet, 1);
        Frames();
        EXPECT_EQ(engine.GetOnMemoryVoicePool()->ActiveCount(), 0);
    }
}

// A row that is a command reaches sounds whose ID1 and ID3 equal its own, with WildCardByte
// matching any value. With GlobalID 0 it stays within sheets of its own name; with another
// GlobalID it reaches sounds with that number from other sheets too.
TEST_F(SoundEngineTest, ARowReachesItsGroupInItsSheetAndAGlobalOneInAll) {
    const auto looping = [](std::uint32_t reqNo, std::uint8_t global, std::uint8_t id1, std::uint8_t id3) {
        return Sound(reqNo, {.GlobalID = global, .ID1 = id1, .ID3 = id3, .IsLoop = true});
    };
    const auto quieter = [](std::uint8_t global, std::uint8_t id1, std::uint8_t id3) {
        return Sound(
            9, {.Command = SoundCommand::MoveVol, .GlobalID = global, .ID1 = id1, .ID3 = id3, .Volume = 0.25f});
    };
    const auto sounds = Sheet({looping(1, 5, 1, 0), looping(2, 5, 2, 0), looping(3, 5, 1, 7), looping(4, 0, 1, 0)});
    const struct {
        const char* sheet;
        Element row;
        std::set<std::uint32_t> reached;
    } cases[] = {{"Common", quieter(0, 1, 0), {1, 4}},
                 {"Common", quieter(0, WildCardByte, 0), {1, 2, 4}},
                 {"Common", quieter(0, 1, WildCardByte), {1, 3, 4}},
                 {"Battle", quieter(0, 1, 0), {}},
                 {"Battle", quieter(5, 1, 0), {1}},
                 {"Battle", quieter(6, 1, 0), {}}};
    for (const auto& [name, row, reached] : cases) {
        SCOPED_TRACE(&row - &cases[0].row);
        for (const std::uint32_t reqNo : {1, 2, 3, 4}) Play(sounds, reqNo);
        Frames();
        const auto sheet = Sheet({row}, name);
        Play(sheet, 9);
        Frames();
        Frames();
        std::set<std::uint32_t> quiet;
        for (int i = 0; i < 4; ++i)
            if (At(i)->AudioSource->volume == 0.25f) quiet.insert(At(i)->ReqNo);
        EXPECT_EQ(quiet, reached);
        engine.Stop(sounds);
        Frames();
    }
    Play(sounds, 1), Play(sounds, 2);
    Frames();
    // This is a new sheet object, but it bears the same name as the one that plays, and that is
    // enough to reach its sounds. ID1 = 2 picks out sound 2.
    Play(Sheet({Sound(8, {.Command = SoundCommand::Stop, .ID1 = 2})}), 8);
    Frames();
    ASSERT_EQ(engine.GetOnMemoryVoicePool()->ActiveCount(), 1);
    EXPECT_EQ(At(0)->ReqNo, 1u);
}

TEST_F(SoundEngineTest, AnIdReachesAllOfItsKind) {
    const auto sheet = Sheet({Sound(1, {.IsLoop = true})});
    // Stopping by an id ends each sound with the same row and ThisId, here both with 7, though
    // every request has an id of its own. With nothing left to stop, the same call returns 0.
    const std::uint32_t first = Play(sheet, 1, 7);
    Play(sheet, 1, 7);
    Play(sheet, 1, 8);
    Frames();
    engine.Stop(first);
    Frames();
    ASSERT_EQ(engine.GetOnMemoryVoicePool()->ActiveCount(), 1);
    EXPECT_EQ(At(0)->ThisId, 8u);
    EXPECT_EQ(engine.Stop(first), 0u);
}

TEST_F(SoundEngineTest, OneFrameTakes128Requests) {
    const auto sheet = Sheet({Sound(1)});
    std::set<std::uint32_t> ids;
    for (int i = 0; i < 128; ++i) ids.insert(Play(sheet, 1));
    EXPECT_EQ(ids.size(), 128u);
    // The 129th request of a frame is refused with 0. The frame empties the queue, and of the 128
    // taken only 32 find a voice.
    EXPECT_EQ(Play(sheet, 1), 0u);
    Frames();
    EXPECT_EQ(Playing(), 32);
    EXPECT_NE(Play(sheet, 1), 0u);
}

TEST_F(SoundEngineTest, MusicStreamsAndLoopsUntilItIsStopped) {
    Element music = Sound(1, {.IsLeadInLoop = true});
    // Replaces the clip that Sound() gave. The tune is ten times shorter than the second that
    // follows, so it is still active there only because it loops.
    music.LeadInLoopAudio = music.Audioclip = std::make_shared<engine::SoundClip>("tune", 0.1f, 2, true);
    const auto sheet = Sheet({music}, "Bgm");
    Play(sheet, 1);
    Frames(1);
    ASSERT_EQ(engine.GetStreamVoicePool()->ActiveCount(), 1);
    EXPECT_TRUE(engine::MusicPlayer::Get().IsPlaying(1));
    engine.FadeOut(sheet, 0.2f);
    Frames(0.3);
    EXPECT_EQ(engine.GetStreamVoicePool()->ActiveCount(), 0);
    EXPECT_FALSE(engine::MusicPlayer::Get().IsPlaying(1));
}

TEST_F(SoundEngineTest, VolumesAreKeptInDecibels) {
    struct Case { float volume, decibel, back; };
    // The decibels are 20 * log10(volume), so 2 gives 6.0206. They are held between -80 and 20: a
    // volume of 0 has no logarithm and gets the lower end, and 100 would be 40, is cut to 20 and
    // reads back as 10.
    for (const Case& c : {Case{0, -80, 0}, {2, 6.0206f, 2}, {100, 20, 10}, {1, 0, 1}}) {
        EXPECT_TRUE(engine.SetCategoryMasterVolume(SoundCategory::Bgm, c.volume, false));
        EXPECT_NEAR(engine.GetCategoryMasterVolume(SoundCategory::Bgm, true), c.decibel, 1e-3);
        EXPECT_NEAR(engine.GetCategoryMasterVolume(SoundCategory::Bgm, false), c.back, 1e-3);
    }
    EXPECT_FALSE(engine.SetCategoryMasterVolume(SoundCategory::MAX, 1, false));
}

TEST(SoundRequestTest, AddsAndReplacesElements) {
    SoundRequest sheet("Common", {Sound(10), Sound(20)});
    EXPECT_EQ(sheet.HandleID(), 0xBD1E44B8u);
    EXPECT_TRUE(sheet.IsReady());
    // Two rows were given; the third is the wildcard row that the sheet adds itself, which is why
    // WildCard is found below.
    EXPECT_EQ(sheet.Count(), 3);
    SoundRequest::ElementPtr element;
    EXPECT_FALSE(sheet.TryGetElement(30, element));
    EXPECT_TRUE(sheet.TryGetElement(WildCard, element));
    Element waiting{.ReqNo = 20, .AudioClipName = "later"};
    // With false a row whose number is known is left as it was, so row 20 keeps its clip and only
    // row 30 is added. With true row 20 is replaced, the count stays at 4, and the sheet has to
    // wait for the clip that is so far only a name.
    sheet.AddElements({waiting, Sound(30)}, false);
    EXPECT_TRUE(sheet.IsReady());
    sheet.AddElements({waiting}, true);
    EXPECT_EQ(sheet.Count(), 4);
    EXPECT_FALSE(sheet.IsReady());
    // Attaching nothing also ends the wait: a sheet is ready when no row is waiting, not when each
    // has a clip.
    sheet.Elements()[2]->AttachAudioclip(nullptr);
    EXPECT_TRUE(sheet.CheckReadyCompleted());
}

TEST_F(WorldTest, ASoundSheetCanBeReplacedWhileTheOldOneGoes) {
    auto* manager = Quon::Sys::SoundManager::New();
    manager->OnInit(nullptr);
    manager->OnStart();
    const auto make = [] { return std::make_shared<SoundRequest>("Common", std::vector{Sound(1, {.IsLoop = true})}); };
    // Both sheets have the same name and so the same HandleID. The removal of the old one is still
    // under way when the new one takes its place, and it must end the old loop without taking the
    // new sheet or its sound along.
    const auto old = make(), fresh = make();
    manager->SwapAssetRequest(old);
    manager->Request(old, 1u, 0u, nullptr, nullptr);
    manager->OnUpdate();
    manager->RemoveRequest(old);
    manager->SwapAssetRequest(fresh);
    EXPECT_NE(manager->Request(fresh, 1u, 0u, nullptr, nullptr), 0u);
    manager->OnUpdate();
    manager->OnUpdate();
    EXPECT_EQ(manager->FindRequest(old->HandleID()), fresh);
    ASSERT_EQ(manager->GetOnMemoryVoicePool()->ActiveCount(), 1);
    EXPECT_EQ(manager->GetOnMemoryVoicePool()->AtActive(0)->Request, fresh);
    EXPECT_EQ(manager->Request(old, 1u, 0u, nullptr, nullptr), 0u);
    manager->RemoveRequest(fresh);
    manager->OnUpdate();
    EXPECT_EQ(manager->FindRequest(fresh->HandleID()), nullptr);
    manager->OnDestroy();
    Quon::Sys::SoundManager::Destroy();
}

}  // namespace
