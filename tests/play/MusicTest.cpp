#include <algorithm>
#include <vector>

#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Driver.h"
#include "framework/SoundManager.h"
#include "gameplay_common/GameSound.h"
#include "tests/support/BattleTest.h"
#include "tests/support/TownTest.h"

using Ostravins::GameSound;

namespace {

using Numbers = std::vector<std::uint32_t>;
constexpr std::uint32_t town = 3100020, plain = 3100030, king = 3100060, result = 18;

Ostravins::GameSoundPlayer* Player() { return GameSound::FindSoundPlayer(GameSound::PlayerType::Bgm); }

/// The music that has a voice, in order of its numbers. Some of it may wait in silence.
Numbers Music(bool onlyHeard = false) {
    auto* sounds = Quon::Sys::SoundManager::Instance();
    Numbers numbers;
    for (const auto* pool : {sounds->GetStreamVoicePool(), sounds->GetOnMemoryVoicePool()})
        for (int i = 0; i < pool->ActiveCount(); ++i)
            if (const auto& voice = *pool->AtActive(i); voice.Request == Player()->SoundRequest())
                if (!onlyHeard || voice.GetStatus() == Quon::Snd::Voice::Status::Play) numbers.push_back(voice.ReqNo);
    std::ranges::sort(numbers);
    return numbers;
}

/// Which playing of it that is.
std::uint32_t Handle() {
    const auto* pool = Quon::Sys::SoundManager::Instance()->GetStreamVoicePool();
    std::uint32_t handle = 0;
    for (int i = 0; i < pool->ActiveCount(); ++i)
        if (pool->AtActive(i)->Request == Player()->SoundRequest()) handle = pool->AtActive(i)->HandleId;
    return handle;
}

using TownMusicTest = TownTest;

TEST_F(TownMusicTest, OutlastsTapsAndGivesWayToWhatEndsAFight) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    for (int tap = 0; tap < 6; ++tap) {
        EXPECT_TRUE(engine::Driver::Press(tap % 2 ? "leftArrow" : "rightArrow"));
        StepSeconds(0.15);
    }
    EXPECT_EQ(Music(), Numbers{town});
    const std::uint32_t handle = Handle();
    ASSERT_TRUE(Press("toMyRoom"));
    StepSeconds(2);
    EXPECT_EQ(Handle(), handle) << "the same music goes on";
    Player()->Request(result);
    StepSeconds(0.2);
    EXPECT_EQ(Music(), Numbers{result});
}

using BattleMusicTest = BattleTest;

TEST_F(BattleMusicTest, ABossHasItsOwnAndTheMapsGoesOnLater) {
    ASSERT_TRUE(PlayToBattle());
    Player()->Stop(town, 0);
    StepSeconds(1);
    EXPECT_EQ(Music(), Numbers{plain});
    constexpr std::uint8_t ofTheKing = 2;
    Own()->SetAreaId(ofTheKing);
    StepSeconds(1);
    EXPECT_EQ(Music(), (Numbers{plain, king}));
    EXPECT_EQ(Music(true), Numbers{king});
    Own()->SetAreaId(1);
    StepSeconds(1);
    EXPECT_EQ(Music(true), Numbers{plain});
    Battle()->BackToHome(false);
    ASSERT_TRUE(PlayTo("Home"));
    StepSeconds(1);
    EXPECT_EQ(Music(), Numbers{town});
}

}  // namespace
