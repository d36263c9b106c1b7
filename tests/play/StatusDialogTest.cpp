#include "engine/Canvas.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"

namespace {

using engine::Driver;

TEST_F(TownTest, TheRoomTellsWhatThePlayerWearsAndCanDo) {
    ASSERT_TRUE(ToTownWith([](localworld::Account& player) {
        localworld::Append(player.equipments, {.eAid = 9, .iID = 31010001, .eLV = 2, .syLV = 1, .coLV = 10});
        player.decks[0].ac1 = 9;
    }));
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("toMyRoom"));
    ASSERT_TRUE(Until([this] { return home->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>() != nullptr; }, 20));
    ASSERT_TRUE(Until([] { return Driver::Press("tapBtn"); }, 20));
    ASSERT_TRUE(Until([] { return Driver::Shows("Iron sword"); }));
    StepSeconds(0.5);
    Transcript transcript("status");
    transcript.Note("Status");
    EXPECT_EQ(TextsOf("UserStatusDetailDialog"),
              "Can equip | + comes from equipment and skills | Warrior Lv.1 | Next 100 EXP | Skill points | 4pt | "
              "Sub-equipment | 0/0 | Power | 233 | 715 "
              "| (+115) | 78 | (+43) | 43 | (+13) | 12 | (+2) | 28 | (+13) | 25 | (+5) | 8% | (+2%) | Element: None | "
              "Right hand | "
              "Iron sword | Lv. | 1 | Left hand | Nothing equipped | Head | Felt hat | Lv. | 1 | Body | Traveller's "
              "clothes | Lv. | 1 | Accessory 1 | Ring of strength | Accessory 2 | From Lv.5 | Accessory 3 | From Lv.10 "
              "| Skills: 5 | Passive skills: 4 | Close");
    ASSERT_TRUE(Press("activeBtn"));
    ASSERT_TRUE(Until([] { return Driver::Shows("A heavy blow of 120% power."); }));
    StepSeconds(0.5);
    transcript.Note("Skills");
    for (const char* fewer : {"passiveBtn", ""}) {
        Driver::Back();
        ASSERT_TRUE(Until([] { return Driver::Shows("Iron sword"); }));
        StepSeconds(0.5);
        if (!*fewer) break;
        ASSERT_TRUE(Press(fewer));
        StepSeconds(1);
        transcript.Note("Passive skills");
    }
    Driver::Back();
    EXPECT_TRUE(Until([] { return !Driver::Shows("Iron sword"); }));
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(TownTest, TheRoomTellsHowFarThePlayerCame) {
    ASSERT_TRUE(ToTown());
    local.Game().Change([](localworld::Accounts& accounts, localworld::Town&) {
        localworld::Account& player = *accounts.All()[0];
        player.equipments[0].coLV = 4;
        player.equipments[1].coLV = 10, player.equipments[2].coLV = 10;  // as far as they go
        player.PresentJob()->jExp = 99999999;
        player.equipments[0].eLV = 3;
        constexpr std::int64_t edge = 3, antidote = 6;
        player.decksrunes = {{.jID = player.user.jID, .dID = 1, .slot = 1, .sr1 = edge},
                             {.jID = player.user.jID, .dID = 1, .slot = 4, .sr1 = antidote}};
        player.pskills = {{.jID = player.user.jID, .sID = 5001, .sLV = 1}};
    });
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToMyRoom();
    ASSERT_TRUE(Until([] { return Driver::Press("tapBtn"); }, 20));
    StepSeconds(0.5);
    const auto shown = [](const char* name) {
        return Driver::Find("equipmentParamaters0/useRoot/" + std::string(name))->Get<engine::Text>()->PlainText();
    };
    EXPECT_NE(shown("equipName").find('3'), std::string::npos) << shown("equipName");
    EXPECT_EQ(shown("levelValue"), "4");
    Transcript transcript("status_later");
    transcript.Note("Status");
    ASSERT_TRUE(Press("passiveBtn"));
    EXPECT_TRUE(Until([] { return Driver::Shows("All job skills: 1"); }));
    StepSeconds(0.5);
    transcript.Note("Its only passive skill");
    ASSERT_TRUE(PressAndWait("skillCloseBtn"));
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("skillDialogRect"));
    EXPECT_EQ(transcript.Changes(), "");
}

}  // namespace
