#include <cmath>
#include <regex>
#include <sstream>

#include <fmt/format.h>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/ZakoAI.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/GimmickManager.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/MapManager.h"
#include "engine/Input.h"
#include "gameplay_common/IconCategory.h"
#include "localworld/game/Account.h"
#include "localworld/game/GameServer.h"
#include "localworld/relay/RelayServer.h"
#include "tests/support/RoomTalk.h"
#include "tests/support/Transcript.h"
#include "tests/support/TwoPlayers.h"

namespace {

using engine::Driver;

/// What the devices of two players tell each other, and what the second shows of the first.
class HeardTest : public TwoPlayersTest {
protected:
    void Write(const std::string& title) {
        PassTogether(1000);
        EXPECT_TRUE(Together([] { return Own()->CurState() != ::Player::State::UseSkill; }, 3));
        std::vector<std::string> lines = talk.Tell();
        lines.push_back("2 sees him " + Seen());
        if (const std::string news = partner->Ask("news"); !news.empty()) lines.push_back("2 reads: " + news);
        diary.Write(title, lines);
    }
    /// Where he is for the other, and what he did there.
    std::string Seen() {
        float x = 0, z = 0;
        if (!(std::istringstream(partner->Ask("place " + me)) >> x >> z)) return "no more";
        static const std::regex chance("(hit|heal) [0-9]+");  // of what he reads
        const std::string deeds = std::regex_replace(partner->Ask("tell"), chance, "$1");
        return fmt::format("at ({}, {}){}{}", std::lround(x), std::lround(z), deeds.empty() ? "" : ": ", deeds);
    }
    /// From his next start on he has a sword that glows, and nobody sees his helmet.
    void DressUp(std::int64_t viewer) {
        constexpr std::uint32_t flamingSword = 11010003, awakened = 3;
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            localworld::Account& player = *accounts.ById(viewer);
            const auto weapon = static_cast<std::uint32_t>(Ostravins::RewardCategory::Weapon);
            auto& worn = *std::ranges::find(player.decks, player.user.jID, &Ostravins::WebApi::Container::Deck::jID);
            worn.slot1 = player.Give(weapon, flamingSword, 1);
            worn.SetHacsEnable(false);
            std::ranges::find(player.equipments, worn.slot1, &Ostravins::WebApi::Container::Equipment::eAid)->syLV =
                awakened;
        });
    }
    /// One of them strikes the other, however far away.
    static void Strike(std::uint32_t attack, ActorBase& attacker, ActorBase& victim) {
        Battle()->HitEventManager()->OnRiseHitEventWithoutCollision(
            attack, 1, false, attacker, victim, victim.Position(), victim.Position() + engine::Forward,
            Ostravins::UseDamageEquipParamType::Total, 0);
    }

    std::string me;  // by his number in the battle
    RoomTalk talk{local.Relay()};
    Transcript diary{"quest", "messages"};
};

TEST_F(HeardTest, WhatOneDoesInAQuestTheOtherSees) {
    constexpr std::uint32_t blow = 10032, fatal = 0xFFFFFFFF, warrior = 110100, wave = 7001;
    ASSERT_TRUE(PlayHomeTogether());
    const std::int64_t viewer = AppDelegator::Instance()->ConfigInstance()->ViewerID();
    DressUp(viewer);
    Teach(viewer, warrior, {1001, 6001, 8001, wave});
    ASSERT_TRUE(PlayHomeTogether());
    AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
    ASSERT_TRUE(PlayToBattleTogether(true));
    me = std::to_string(Own()->ActorId());
    partner->Ask("meet " + me);
    partner->Ask("stand 40");
    Write("They come");

    Own()->SetPosition(Battle()->MapManager()->GetHomeArea()->GetTreasureBoxSpawnPosition(1));
    Write("He opens a chest");
    Own()->SetPosition({37, 0, 41});
    Write("He stands elsewhere");
    diary.Write("So he looks there", {partner->Ask("figure " + me), partner->Ask("read BattlePlayerUI")});
    Driver::DragOn("tapAction", {200, 0}, 1);
    Write("He runs");
    Own()->AttackByInput(Own()->Position() + engine::Forward);
    Write("He strikes");
    const auto enemy = []() -> Enemy& { return *Battle()->EnemyManager()->GetActiveActors().front(); };
    Strike(blow, enemy(), *Own());
    Write("He is hurt");
    for (const auto& [title, button] :
         {std::pair("He sends a wave", "skillSlots3"),
          {"He slashes", "skillSlots0"},
          {"He lifts a tower", "skillSlots1"},
          {"He throws it down", "tapAction"},
          {"He binds a wound", "skillSlots2"},
          {"It is the other's", "BattleUISinglePlayerTargetObject"},
          {"He drinks", "itemUI/mainSlot"},
          {"Stamps", "inputRoot/stampButton"},
          {"He shows one", "stampBtnObject"}}) {
        EXPECT_TRUE(Together([&] { return Driver::Press(button); }, 10)) << button << Driver::Describe();
        Write(title);
    }
    enemy().SetIsEnableAI(false);  // it would run to him, too close for the tower
    enemy().SetPosition(Own()->Position() + engine::Vec3(2, 0, 6));
    enemy().SetTargetActorUwagaki(Own()->ActorId(), Ostravins::ActorType::Player, Own()->ActorId());
    enemy().ZakoAI().TellTarget();  // else her device would put it back
    PassTogether(2000);
    Write("His tower shoots at an enemy");
    for (const auto& [title, attack] : {std::pair("He strikes a barrel", blow), {"He fells an enemy", fatal}}) {
        Own()->AttackByInput(Own()->Position() + engine::Forward);
        PassTogether(100);  // only who is in the middle of it can hurt somebody
        if (attack == fatal) Strike(attack, *Own(), enemy());
        else Strike(attack, *Own(), *Battle()->GimmickManager()->GetActiveActors().front());
        Write(title);
    }
    PassTogether(3000);
    partner->Ask("tell");  // by lot it drops something
    ASSERT_TRUE(Together([] { return Driver::Press("inputMessageButton"); }, 10));
    engine::Input::FeedText("Well done!");
    for (const bool isDown : {true, false}) {
        PassTogether(100);
        engine::Input::FeedKey(engine::Key::Enter, isDown);
    }
    Write("He talks");
    Strike(fatal, enemy(), *Own());
    Write("He falls");
    ASSERT_TRUE(Together([] { return Own()->CurState() == ::Player::State::Idle; }, 30));
    Write("He gets up");
    local.Relay().CutLine(viewer);
    Write("His line breaks");
    for (const char* button : {"menuButton", "retireBtn", "Retire"})
        EXPECT_TRUE(Together([&] { return Driver::Press(button); }, 10)) << button;
    Write("He leaves");
    EXPECT_EQ(diary.Changes(), "");
}

}  // namespace
