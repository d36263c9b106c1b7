/*
 * Checks which music, voices and effects sound in the town, in a story and in a battle, by looking
 * at the active voices of the sound manager instead of listening. A voice belongs to a player when
 * both have the same request object, and voices are then compared by their numbers. An active
 * voice may be silent, so the tests tell apart what merely has a voice from what is heard. Where
 * the number alone cannot show whether music went on or began again, the handle of the voice does.
 */
#include <algorithm>
#include <vector>

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyCoprocessor.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Driver.h"
#include "framework/CRC32.h"
#include "framework/SoundManager.h"
#include "app/UserDataContainer.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/ItemCategory.h"
#include "home/myroom/storage/HomeMyRoomItemStorage.h"
#include "home/town/ScreenModes.h"
#include "localworld/game/Account.h"
#include "localworld/game/GameServer.h"
#include "tests/support/BattleTest.h"
#include "tests/support/TownTest.h"

using Ostravins::GameSound;

namespace {

using Numbers = std::vector<std::uint32_t>;
constexpr std::uint32_t town = 3100020, plain = 3100030, king = 3100060, result = 18;

// Looked up at every call, so a player that was made anew is found as well. It can be null while
// the game starts, which is why the test of a new player asks for it before calling Music().
Ostravins::GameSoundPlayer* Player() { return GameSound::FindSoundPlayer(GameSound::PlayerType::Bgm); }

/// What has a voice of that player's, in order of its numbers. Some of it may wait in silence.
Numbers Sounds(const Ostravins::GameSoundPlayer* player, bool onlyHeard) {
    // A sound may be streamed or held in memory, so both pools are gone through.
    auto* sounds = Quon::Sys::SoundManager::Instance();
    Numbers numbers;
    for (const auto* pool : {sounds->GetStreamVoicePool(), sounds->GetOnMemoryVoicePool()})
        for (int i = 0; i < pool->ActiveCount(); ++i)
            if (const auto& voice = *pool->AtActive(i); voice.Request == player->SoundRequest())
                if (!onlyHeard || voice.GetStatus() == Quon::Snd::Voice::Status::Play) numbers.push_back(voice.ReqNo);
    // Sorted so that the order in the pools does not matter. Doubles are kept: music that played
    // twice would give its number twice and fail against a list of one.
    std::ranges::sort(numbers);
    return numbers;
}
Numbers Music(bool onlyHeard = false) { return Sounds(Player(), onlyHeard); }

/// Which playing of it that is.
std::uint32_t Handle() {
    // Looks at streamed voices only. With several of them the last one counts, and without any the
    // result is 0, so it tells most when a single piece of music is playing.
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
    // Six taps within 0.9 seconds, right and left in turn, so that he ends on the page he began
    // with. They must leave one voice of the town's music, neither none nor two.
    for (int tap = 0; tap < 6; ++tap) {
        EXPECT_TRUE(engine::Driver::Press(tap % 2 ? "leftArrow" : "rightArrow"));
        StepSeconds(0.15);
    }
    EXPECT_EQ(Music(), Numbers{town});
    // Music that was started again would have the same number but another handle.
    const std::uint32_t handle = Handle();
    ASSERT_TRUE(Press("toMyRoom"));
    StepSeconds(2);
    EXPECT_EQ(Handle(), handle) << "the same music goes on";
    // Asked for directly, without a fight. The town's music must lose its voice altogether, not
    // just fall silent.
    Player()->Request(result);
    StepSeconds(0.2);
    EXPECT_EQ(Music(), Numbers{result});
}

TEST_F(TownMusicTest, EachPressIsHeardOnce) {
    const std::string tap = "1100120", back = "1100010", pageTurn = "1100060";
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    // Clears what has sounded so far, so that the first button is judged by its own sound.
    Heard();
    // Each button is found on the screen that the one before has left, so the order cannot be
    // changed freely.
    for (const auto& [button, sound] :
         {std::pair("rightArrow", pageTurn),
          {"toMyProfile", tap},
          {"Close", back},
          {"toMyRoom", tap},
          {"palletButton", tap},
          {"slots0", tap},
          {"returnButton", back}}) {
        ASSERT_TRUE(PressAndWait(button));
        EXPECT_EQ(Heard(true), sound) << button;
    }
    home->ToItemStorage(Ostravins::ItemCategory::All, Ostravins::StorageMenuType::Detail);
    ASSERT_TRUE(Settle<HomeMyRoomItemStorageCtrl>());
    // Clears what was heard while the storage opened, which is not part of the long press.
    Heard(true);
    ASSERT_TRUE(engine::Driver::Hold("list/0", 0.8));
    StepSeconds(0.5);
    EXPECT_EQ(Heard(true), tap) << "as it opens, and not as the finger leaves";
}

TEST_F(TownMusicTest, AStoryTakesItsMusicAndItsVoicesAlong) {
    constexpr std::uint32_t alarm = 3100110, voice = 2000101, endless = 1100960;
    // Finds the player at each call, since it is removed and made anew below. Silent voices count
    // too.
    const auto voices = [] { return Sounds(GameSound::FindSoundPlayer(GameSound::PlayerType::Voice), false); };
    const auto read = [] { return engine::Driver::Press("canvasTransform/button"); };
    ASSERT_TRUE(ToTown());
    GameSound::RemoveSoundPlayer(GameSound::PlayerType::Voice);
    GameSound::CreateSoundPlayer(GameSound::PlayerType::Voice, {Tavro::NameId("Common")});
    home->ToAdventure(1, Ostravins::AdventureEndActionType::None, {});
    // Reads on until the wanted voice is the only one. As soon as it is there the press is
    // skipped, so the line is not passed over.
    ASSERT_TRUE(Until([&] { return IsAt("Adventure") && (voices() == Numbers{voice} || (read(), false)); }, 60));
    GameSound::FindSoundPlayer(GameSound::PlayerType::Voice)->Request(endless);  // as if he went on and on
    // Presses at every try and then looks. The sound asked for above stands for a line without an
    // end, so the voices go because he reads on and not because they are finished.
    EXPECT_TRUE(Until([&] { return read(), voices().empty(); })) << "the reader has gone on";

    ASSERT_TRUE(ToTown());
    home->ToAdventure(2, Ostravins::AdventureEndActionType::None, {});
    ASSERT_TRUE(Until([] { return Music(true) == Numbers{alarm}; }, 20));
    ASSERT_TRUE(Press("skipButton"));
    StepSeconds(2);
    // Silent voices are counted here as well, so skipping has to end the story's music and not
    // only mute it.
    EXPECT_EQ(Music(), Numbers{});
}

TEST_F(TownMusicTest, ANewPlayerHearsTheTownWhileHeIsMade) {
    // Set before the start, so that the game begins with the making of a character. Inside these
    // braces "town" is the server's town, while below it is the number of the music.
    local.Game().Change([](localworld::Accounts&, localworld::Town& town) { town.hasTutorial = true; });
    Start();
    ASSERT_TRUE(PlayTo("CharacterMaking"));
    EXPECT_TRUE(world.StepUntil([] { return Player() && Music(true) == Numbers{town}; }, 120));
}

using BattleMusicTest = BattleTest;

TEST_F(BattleMusicTest, ABossHasItsOwnAndTheMapsGoesOnLater) {
    ASSERT_TRUE(PlayToBattle());
    // Ends the town's music at once, so that what is counted next is the map's alone.
    Player()->Stop(town, 0);
    StepSeconds(1);
    EXPECT_EQ(Music(), Numbers{plain});
    constexpr std::uint8_t ofTheKing = 2;
    constexpr std::uint32_t slime = 100010001;
    Battle()->EnemyManager()->SpawnEnemy(*Battle(), 700, slime, 1, {}, 0, ofTheKing, false, true, 1, nullptr, 0, 0,
                                         false);  // of no rank
    // The king was put into area 2, and now the player enters it.
    Own()->SetAreaId(ofTheKing);
    StepSeconds(1);
    // The map's music keeps its voice but is not heard, so it can go on when he returns to area 1.
    EXPECT_EQ(Music(), (Numbers{plain, king}));
    EXPECT_EQ(Music(true), Numbers{king});
    Own()->SetAreaId(1);
    StepSeconds(1);
    EXPECT_EQ(Music(true), Numbers{plain});
    constexpr std::uint32_t shield = 43;
    // PlaySe gives 0 when nothing is played. He is in area 1 by now, so the same sound is played
    // for that area and not for the king's.
    const auto hears = [](std::uint8_t area) {
        return Battle()->PlaySe(GameSound::PlayerType::Battle, shield, area, 0.0f) != 0;
    };
    EXPECT_TRUE(hears(1));
    EXPECT_FALSE(hears(ofTheKing)) << "that is far away";
    Battle()->BackToHome(false);
    ASSERT_TRUE(PlayTo("Home"));
    StepSeconds(1);
    // Counts silent voices too: neither the map's nor the king's music may be left over from the
    // battle.
    EXPECT_EQ(Music(), Numbers{town});
}

TEST_F(BattleMusicTest, ABossIsHeardWhereItArrives) {
    constexpr std::uint32_t landing = 1601450;
    ASSERT_TRUE(PlayToBattle());
    Enemy* boss = nullptr;
    ASSERT_TRUE(world.StepUntil(
        [&] {
            for (const auto& enemy : Battle()->EnemyManager()->GetActiveActors())
                if (enemy->IsBoss()) boss = enemy.Get();
            return boss != nullptr;
        },
        300));
    // He is put where the boss is, since a sound from another area would not be played for him.
    Own()->SetAreaId(boss->AreaId());
    boss->ReceiveAreaChange(boss->AreaId(), 1);
    // Taken by reference below, so changing it lets the same check look for the sound of a step.
    std::uint32_t wanted = landing;
    const auto isHeard = [&] {
        const auto* voices = Quon::Sys::SoundManager::Instance()->GetOnMemoryVoicePool();
        for (int i = 0; i < voices->ActiveCount(); ++i)
            if (const auto& voice = *voices->AtActive(i); voice.ReqNo == wanted && voice.AudioSource->IsPlaying()) {
                // Checked on the voice that was found: it has to be within 1 of the boss and at
                // least partly placed in space, or it would sound the same from everywhere.
                EXPECT_LT(engine::Distance(voice.Object()->Position(), boss->Position()), 1) << wanted;
                EXPECT_GT(voice.AudioSource->spatialBlend, 0) << wanted;
                return true;
            }
        return false;
    };
    EXPECT_TRUE(world.StepUntil(isHeard, 120));
    wanted = boss->MoveSoundReqNo();
    // The step must not be heard yet, so that hearing it afterwards can be put down to the event.
    EXPECT_FALSE(isHeard());
    boss->GetCoprocessor()->OnFootStepEvent();
    EXPECT_TRUE(world.StepUntil(isHeard, 30)) << "and at each step";
}

}  // namespace
