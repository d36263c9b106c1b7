#include "engine/Driver.h"
#include "framework/SoundManager.h"
#include "gameplay_common/GameSound.h"
#include "tests/support/TownTest.h"

using Ostravins::GameSound;

namespace {

class MusicTest : public TownTest {
protected:
    /// The numbers of the music that has a voice, in order.
    static std::vector<std::uint32_t> Music() {
        const auto& music = GameSound::FindSoundPlayer(GameSound::PlayerType::Bgm)->SoundRequest();
        auto* sounds = Quon::Sys::SoundManager::Instance();
        std::vector<std::uint32_t> numbers;
        for (const auto* pool : {sounds->GetStreamVoicePool(), sounds->GetOnMemoryVoicePool()})
            for (int i = 0; i < pool->ActiveCount(); ++i)
                if (pool->AtActive(i)->Request == music) numbers.push_back(pool->AtActive(i)->ReqNo);
        std::ranges::sort(numbers);
        return numbers;
    }
    static void Play(std::uint32_t number) { GameSound::FindSoundPlayer(GameSound::PlayerType::Bgm)->Request(number); }
};
using Numbers = std::vector<std::uint32_t>;
constexpr std::uint32_t town = 3100020, boss = 3100060, result = 18;

TEST_F(MusicTest, OutlastsTapsAndGivesWayToWhatEndsAFight) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    for (int tap = 0; tap < 6; ++tap) {
        EXPECT_TRUE(engine::Driver::Press(tap % 2 ? "leftArrow" : "rightArrow"));
        StepSeconds(0.15);
    }
    EXPECT_EQ(Music(), Numbers{town});
    Play(boss);  // a fight holds its map's music meanwhile, and comes back to it
    StepSeconds(0.2);
    EXPECT_EQ(Music(), (Numbers{town, boss}));
    Play(result);
    StepSeconds(0.2);
    EXPECT_EQ(Music(), Numbers{result});
}

}  // namespace
