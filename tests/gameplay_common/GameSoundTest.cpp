/*
 * Runs the sound and effect players on small request sheets built in the tests. The fixture brings
 * up the master manager, the sound manager and the effect player. Tests then register rows under a
 * table's id, or hand a sheet over directly, and ask the players for request numbers to learn
 * which rows they took: a result of zero or false means the number isn't known. The managers are
 * shared by the whole program, so what one test sets up has to be gone before the next begins.
 */
#include "gameplay_common/GameSound.h"

#include "framework/SoundManager.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "masterdata/MasterManager.h"
#include "masterdata/SoundRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"
#include "tests/support/WorldTest.h"

using namespace Ostravins;
using Type = GameSound::PlayerType;

namespace {

/// The sound and effect players over sheets of the test's own.
class GameSoundTest : public WorldTest {
protected:
    // The master manager has to exist before BeginSheets can attach a set to it, and leftover
    // players go before the new sound manager starts.
    void SetUp() override {
        Quon::MasterManager::New();
        BeginSheets();
        GameSound::RemoveSoundPlayers();  // buttons of other tests may have made some
        Quon::Sys::SoundManager::New()->OnStart();
        GameEffectPlayer::Instance()->Init(false);
    }
    // Players go first, then the managers they worked with, and the base fixture last.
    void TearDown() override {
        GameSound::RemoveSoundPlayers();
        GameEffectPlayer::Instance()->Destroy();
        Quon::Sys::SoundManager::Instance()->OnDestroy();
        Quon::Sys::SoundManager::Destroy();
        Quon::MasterManager::Destroy();
        WorldTest::TearDown();
    }
    // Attaches a set without sheets, so rows registered earlier can no longer be reached through
    // Current().
    static void BeginSheets() {
        Quon::MasterManager::Instance()->Attach(std::make_shared<Quon::MasterSet>(std::vector<Quon::MasterSetInfo>{}));
    }
    template <class Row>
    static std::shared_ptr<Quon::BinarySheet::Accessor<Row>> Sheet(std::string_view rows) {
        return std::make_shared<Quon::BinarySheet::Accessor<Row>>(
            localworld::MakeSheet(Row::Table(), Row::Table().name, rows));
    }
    template <class Row>
    static void SetSheet(std::uint32_t id, std::string_view rows) {
        Quon::MasterManager::Instance()->Current()->RegisterAccessor(id, Sheet<Row>(rows));
    }
    // The request list counts one entry more than the rows taken, so it says 3 when two rows
    // matched.
    static int Count(GameSoundPlayer* player) { return player->SoundRequest()->Count() - 1; }
};

TEST_F(GameSoundTest, EachTypeTakesItsRows) {
    SetSheet<Master::SoundRequest>(
        TableDefines::SoundRequestMainNameCrc32,
        R"([{"ReqNo": 1}, {"ReqNo": 2, "Tag": "Common"}, {"ReqNo": 3, "Tag": "Battle"}, {"ReqNo": 4, "Tag": "Wolf"}])");
    SetSheet<Master::SoundRequest>(
        TableDefines::SoundRequestBgmNameCrc32, R"([{"ReqNo": 1, "Tag": "Any"}, {"ReqNo": 2}])");
    EXPECT_EQ(GameSound::FindSoundPlayer(Type::Common), nullptr);
    GameSoundPlayer* common = GameSound::CreateSoundPlayer(Type::Common);
    // Request 1 has no tag and 2 has the player's own; 3 and 4 belong to others, which is why
    // Request(3) gives 0 below.
    EXPECT_EQ(Count(common), 2);
    // Asking again for a type that has a player returns that same player, even with other tags.
    EXPECT_EQ(GameSound::CreateSoundPlayer(Type::Common, {Tavro::NameId("Wolf")}), common);
    EXPECT_EQ(GameSound::FindSoundPlayer("Common"), common);
    // The untagged row, the Battle row and, through the extra tag, the Wolf row make 3.
    EXPECT_EQ(Count(GameSound::CreateSoundPlayer(Type::Battle, {Tavro::NameId("Wolf")})), 3);
    EXPECT_EQ(Count(GameSound::CreateSoundPlayer(Type::Bgm)), 2);
    // These types find no rows here and give null instead of an empty player. The two built-in
    // ones take their sheet as an argument, as a later test does.
    for (const Type type : {Type::Enemy, Type::BuildinBgm, Type::BuildinSe})
        EXPECT_EQ(GameSound::CreateSoundPlayer(type), nullptr);
    EXPECT_TRUE(common->IsReady());
    EXPECT_NE(common->Request(2), 0u);
    EXPECT_EQ(common->Request(3), 0u);
    // The Ref turns false once its player is destroyed; the plain pointer would give no sign of it
    // and must not be used after the removal.
    const engine::Ref<GameSoundPlayer> kept = common;
    GameSound::RemoveSoundPlayer(Type::Common);
    EXPECT_FALSE(kept);
}

TEST_F(GameSoundTest, FormerRowsAreHeardUntilTheNewClipsHaveCome) {
    constexpr std::uint32_t id = TableDefines::SoundRequestMainNameCrc32;
    SetSheet<Master::SoundRequest>(id, R"([{"ReqNo": 1}])");
    GameSoundPlayer* common = GameSound::CreateSoundPlayer(Type::Common);
    // A fresh set replaces the first, so request 1 is now in no registered sheet and can be heard
    // just because the player still holds its former rows.
    BeginSheets();
    SetSheet<Master::SoundRequest>(id, R"([{"ReqNo": 2, "Resource": "bell.wav"}])");
    // In the first pass the new clip hasn't come, so 1 still plays and 2 doesn't. After one update
    // of the sound manager the second pass finds it the other way round, in the same player
    // object.
    for (const bool isNew : {false, true}) {
        EXPECT_EQ(GameSound::CreateSoundPlayer(Type::Common), common);
        EXPECT_EQ(common->Request(1) == 0, isNew);
        EXPECT_EQ(common->Request(2) != 0, isNew);
        Quon::Sys::SoundManager::Instance()->OnUpdate();
    }
}

TEST_F(GameSoundTest, TheSoundsOfTheTitleComeWithTheProgram) {
    // The sheet files have to be in place before Load can find the one named below.
    localworld::InstallBuiltinSheets(testing::TempDir() + "GameSoundTest");
    const auto bytes = engine::Resources::Load<engine::BytesAsset>("Master/BuildinSoundRequest.bin");
    ASSERT_TRUE(bytes);
    const auto sheet = std::make_shared<Quon::BinarySheet::Accessor<Master::SoundRequest>>(bytes->bytes);
    // Both players are made from the same sheet, handed over directly and not looked up in the
    // master manager.
    GameSoundPlayer* music = GameSound::CreateSoundPlayer(Type::BuildinBgm, sheet);
    GameSoundPlayer* effects = GameSound::CreateSoundPlayer(Type::BuildinSe, sheet);
    Quon::Sys::SoundManager::Instance()->OnUpdate();
    EXPECT_TRUE(music->IsReady() && effects->IsReady());
    EXPECT_NE(music->Request(3100090), 0u);
    EXPECT_NE(effects->Request(1100010), 0u);
    Quon::Sys::SoundManager::Instance()->OnUpdate();
    // One request was made to each player, and each pool has one voice: music and effects don't
    // compete for the same voices.
    EXPECT_EQ(Quon::Sys::SoundManager::Instance()->GetStreamVoicePool()->ActiveCount(), 1);
    EXPECT_EQ(Quon::Sys::SoundManager::Instance()->GetOnMemoryVoicePool()->ActiveCount(), 1);
}

TEST_F(GameSoundTest, ARowBecomesAnElement) {
    const auto sheet = Sheet<Master::SoundRequest>(R"([
        {"ReqNo": 7, "Command": "FADEIN", "Category": "BGM", "Volume": 255, "Pan": -127, "Pitch": -100, "FadeTime": 1500,
         "Limits": 2, "Priority": 3, "PrioMode": 1, "Id1": 4, "Id2": 5, "Id3": 6, "GlobalId": 7, "DelayTime": 250,
         "IsLeadInLoop": 1, "Bundle": "bgm", "Resource": "bgm_01.v2.ogg"},
        {"ReqNo": 8, "Command": "Nothing", "Category": "Nothing", "Resource": "bell.wav"}])");
    // Elements come in the order of the numbers asked for, not of the sheet, and a number without
    // a row is left out: 8, 9, 7 gives the elements of 8 and 7.
    const auto elements = GameSoundPlayer::ExtractRequestElementsFromReqNo(sheet, {8, 9, 7});
    ASSERT_EQ(elements.size(), 2u);
    // Words that aren't known don't fail the row; they fall back to None and Se.
    EXPECT_EQ(elements[0].Command, Quon::Snd::SoundCommand::None);
    EXPECT_EQ(elements[0].Category, Quon::Snd::SoundCategory::Se);
    EXPECT_EQ(elements[0].AudioClipName, "bell.wav");
    const auto& music = elements[1];
    EXPECT_EQ(music.Command, Quon::Snd::SoundCommand::FadeIn);
    EXPECT_EQ(music.Category, Quon::Snd::SoundCategory::Bgm);
    // Volume 255 and pan -127 are the ends of their ranges in the sheet and become 1 and -1. Times
    // are in milliseconds there and in seconds here, so 1500 becomes 1.5.
    EXPECT_EQ(music.Volume, 1);
    EXPECT_EQ(music.Pan, -1);
    EXPECT_EQ(music.FadeTime, 1.5f);
    EXPECT_EQ(music.DelayTime, 0.25f);
    const std::array<std::uint32_t, 7> places{
        music.Limits, music.Priority, music.PrioMode, music.ID1, music.ID2, music.ID3, music.GlobalID};
    EXPECT_EQ(places, (std::array<std::uint32_t, 7>{2, 3, 1, 4, 5, 6, 7})) << "who makes room for whom";
    // A row with a Bundle gets a full asset path, while the row without one kept its bare
    // "bell.wav".
    EXPECT_EQ(music.AudioClipName, "Assets/AssetBundle/sound/bgm_01.v2.ogg");
    // The name is cut at its first dot, not its last, before ".asset" is added: "bgm_01.v2.ogg"
    // gives "bgm_01".
    EXPECT_EQ(music.LeadInLoopName, "Assets/AssetBundle/sound/bgm_01.asset");
}

TEST_F(GameSoundTest, ASceneLoadsWhatItNeedsOfTheEffects) {
    SetSheet<Master::EffectRequest>(
        TableDefines::EffectRequestMainNameCrc32,
        R"([{"ReqNo": 1}, {"ReqNo": 2, "Tag": "Home"}, {"ReqNo": 3, "Tag": "Battle"}, {"ReqNo": 4, "Tag": "Wolf"}])");
    GameEffectPlayer* effects = GameEffectPlayer::Instance();
    // Tries the numbers 1 to 5 and keeps those that Play accepts.
    const auto known = [effects] {
        std::vector<std::uint32_t> numbers;
        for (std::uint32_t reqNo = 1; reqNo <= 5; ++reqNo)
            if (effects->Play(reqNo, 0, {0, 0, 0})) numbers.push_back(reqNo);
        return numbers;
    };
    using Numbers = std::vector<std::uint32_t>;
    effects->LoadFxAsync("Home");
    EXPECT_EQ(known(), (Numbers{1, 2}));
    // Loading for another scene replaces the former scene's rows, so 2 is gone, while the untagged
    // 1 is there for both.
    effects->LoadFxAsync("Battle");
    EXPECT_EQ(known(), (Numbers{1, 3}));
    // Adding keeps what is loaded. From the new sheet just the row with the tag asked for joins,
    // so 4 comes in and 5 stays out.
    effects->AddFxAsync(Sheet<Master::EffectRequest>(R"([{"ReqNo": 4, "Tag": 9}, {"ReqNo": 5, "Tag": 8}])"), {9});
    EXPECT_EQ(known(), (Numbers{1, 3, 4}));
    EXPECT_TRUE(effects->IsReady());
}

}  // namespace
