#include "engine/Canvas.h"
#include "home/clan/ClanRequests.h"
#include "home/clan/HomeClanEntry.h"
#include "home/clan/HomeClanMaking.h"
#include "home/clan/HomeClanManage.h"
#include "home/clan/HomeClanRoom.h"
#include "home/clan/HomeClanSearch.h"
#include "home/clan/HomeClanShop.h"
#include "home/clan/HomeClanSkillSelect.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "tests/support/TownWitness.h"
#include "tests/support/Transcript.h"

namespace {

using engine::Driver;

class ClanTest : public TownTest {};

TEST_F(ClanTest, IsFoundedLedAndLeft) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("clan");
    TownWitness witness(*home, local.Game());
    Transcript transcript("clan");
    ASSERT_TRUE(Press("clanButton"));
    ASSERT_TRUE(Settle<HomeClanEntryCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows header/gradation, leftSideObjs0/returnButton title, uiRoot/HomeClanEntry; hides "
              "floatingRoot/HomeFloating, ltdRoot/ltdEffView, uiRoot/HomeMainUI; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, header/ltdRoot playerRoot");
    transcript.Note("No clan");
    ASSERT_TRUE(Press("makingBtn"));
    ASSERT_TRUE(Settle<HomeClanMakingCtrl>());
    StepSeconds(0.5);
    EXPECT_EQ(
        witness.Tell(),
        "shows uiRoot/HomeClanMaking; hides uiRoot/HomeClanEntry; slides commonHeader/leftSideObjs0 rightSideObjs0");
    transcript.Note("Founding one");
    EXPECT_EQ(StateOf("HomeClanMaking"),
              "Clan name | Enter a name | Up to 8 characters | Emblem | (Symbol) | (Frame) | "
              "Recruitment | You can leave / this as it is. | OK");
    ASSERT_TRUE(PressAndWait("HomeClanMaking/okBtn"));
    EXPECT_EQ(witness.Tell(), "shows dialogRoot/HomeDialog; grows HomeDialog/messageDialog");
    transcript.Note("No name");
    EXPECT_TRUE(Driver::Shows("Enter a name first."));
    ASSERT_TRUE(PressAndWait("OK"));
    EXPECT_EQ(witness.Tell(), "hides dialogRoot/HomeDialog");
    ASSERT_TRUE(PressAndWait("recruitBtn"));
    EXPECT_EQ(witness.Tell(), "shows RecruitWindow/bg; grows RecruitWindow/bg");
    transcript.Note("Whom it looks for");
    ASSERT_TRUE(PressAndWait("greetingBtn"));
    ASSERT_TRUE(Driver::Type("inputMessage/bg/inputField", "<b>Kind ones"));
    ASSERT_TRUE(PressAndWait("inputMessage/bg/buttons/yesButton"));
    ASSERT_TRUE(PressAndWait("RecruitWindow/bg/okBtn"));
    ASSERT_TRUE(PressAndWait("recruitBtn"));
    transcript.Note("What it says of itself");
    Driver::Back();
    StepSeconds(0.8);
    EXPECT_FALSE(Driver::Shows("Open to"));
    EXPECT_TRUE(home->GetUIManager()->IsCurCtrlType<HomeClanMakingCtrl>()) << "one thing at a time";
    ASSERT_TRUE(PressAndWait("recruitBtn"));
    home->ToClanEntry();
    ASSERT_TRUE(Settle<HomeClanEntryCtrl>());
    ASSERT_TRUE(Press("makingBtn"));
    ASSERT_TRUE(Settle<HomeClanMakingCtrl>());
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("Open to")) << "it closed as he was called away";
    witness.Tell();
    ASSERT_TRUE(Driver::Type("HomeClanMaking/input", "<b>Foxes"));
    ASSERT_TRUE(Press("HomeClanMaking/okBtn"));
    ASSERT_TRUE(Settle<HomeClanRoomCtrl>(20));
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(),
              "shows title/topTitleObj, uiRoot/HomeClanRoom, uiRoots0/ClanFooterUI; hides HomeCommonUI/footer, "
              "leftSideObjs0/returnButton, mainUiRoot/floatingRoot, title/titleObj, uiRoot/HomeClanMaking; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0; asks clan/set, clan/pendingList");
    transcript.Note("The room");
    EXPECT_NE(MyClanId(), 0u);
    EXPECT_TRUE(Driver::Shows("1/20"));
    EXPECT_EQ(StateOf("HomeClanRoom"), "Foxes | Members | 1/20");
    ASSERT_TRUE(Press("toGuild"));
    ASSERT_TRUE(Settle<HomeGuildTopCtrl>());
    StepSeconds(0.5);
    EXPECT_TRUE(Driver::Shows("clanRequests/mark")) << "somebody would like to join";
    ASSERT_TRUE(Press("clanButton"));
    ASSERT_TRUE(Settle<HomeClanRoomCtrl>(20)) << "to his own";
    StepSeconds(1);
    witness.Tell();

    ASSERT_TRUE(Press("toClanInfo"));
    ASSERT_TRUE(Settle<HomeClanInfoCtrl>());
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(),
              "shows leftSideObjs0/returnButton, title/titleObj, uiRoot/HomeClanInfo; hides title/topTitleObj, "
              "uiRoot/HomeClanRoom; slides commonHeader/leftSideObjs0 rightSideObjs0");
    transcript.Note("About it");
    EXPECT_EQ(StateOf("HomeClanInfo"), "Foxes | Members | 1/20 | Greeting | Kind ones | Members | ! | Leave");
    ASSERT_TRUE(Press("mngBtn"));
    ASSERT_TRUE(Settle<HomeClanManageCtrl>());
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeClanManage; hides uiRoot/HomeClanInfo; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, scroll/0; asks clan/member");
    transcript.Note("Its members");
    EXPECT_EQ(StateOf("scroll"), "Traveller | (Remove) | (Role)") << "he leaves by another key";
    EXPECT_FALSE(Driver::Shows("Nobody here yet."));
    ASSERT_TRUE(PressAndWait("Requests"));
    EXPECT_EQ(witness.Tell(), "shows scroll/0; hides scroll/0; asks clan/pendingList");
    transcript.Note("Who asks to join");
    EXPECT_EQ(StateOf("scroll"), "Tilde | Accept | Decline");
    EXPECT_FALSE(Driver::Shows("Role"));
    ASSERT_TRUE(Press("toClanSkill"));
    ASSERT_TRUE(Settle<HomeClanSkillSelectCtrl>());
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeClanSkillSelect; hides uiRoot/HomeClanManage; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, skillList/0 1 2 3 4 5");
    transcript.Note("Skills");
    Driver::Back();
    ASSERT_TRUE(Settle<HomeClanManageCtrl>());
    ASSERT_TRUE(Until([] { return Driver::Shows("Role"); })) << "the members again";
    ASSERT_TRUE(PressAndWait("Requests"));
    ASSERT_TRUE(PressAndWait("Decline"));
    transcript.Note("Whether to turn him down");
    ASSERT_TRUE(PressAndWait("Yes"));
    ASSERT_TRUE(Until([] { return Driver::Shows("Nobody here yet."); }));
    constexpr std::uint32_t tilde = 1003, ned = 1004;
    local.Game().Change([](localworld::Accounts& accounts, auto&) {
        EXPECT_EQ(accounts.ById(tilde)->clanAsked, 0u);
        for (const std::uint32_t asking : {tilde, ned}) accounts.ById(asking)->clanAsked = MyClanId();
    });
    ASSERT_TRUE(PressAndWait("Members"));
    ASSERT_TRUE(PressAndWait("Requests"));
    for (const char* row : {"1", "0"}) {
        ASSERT_TRUE(PressAndWait(std::string(row) + "/topBtn"));
        ASSERT_TRUE(PressAndWait("Yes"));
    }
    ASSERT_TRUE(Until([] { return Driver::Shows("Nobody here yet."); })) << "nobody else has asked";
    ASSERT_TRUE(PressAndWait("Members"));
    for (const char* answer : {"No", "Yes"}) {
        EXPECT_EQ(
            StateOf("scroll"), "Traveller | (Remove) | (Role) | Tilde | Remove | (Role) | Old Ned | Remove | (Role)");
        ASSERT_TRUE(PressAndWait("2/topBtn"));
        transcript.NoteNews(std::string("Whether to expel him: ") + answer);
        ASSERT_TRUE(PressAndWait(answer));
    }
    EXPECT_TRUE(Until([] { return !Driver::Shows("Old Ned"); }));
    StepSeconds(0.5);
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeClanManage; hides requests/mark, uiRoot/HomeClanSkillSelect; slides "
              "commonHeader/leftSideObjs0 "
              "rightSideObjs0, scroll/0; asks clan/member, clan/pendingList, clan/denial, clan/pendingList, "
              "clan/member, clan/pendingList, clan/approval, clan/pendingList, clan/approval, clan/pendingList, "
              "clan/member, clan/expulsion, clan/member");
    Driver::Back();
    ASSERT_TRUE(Settle<HomeClanInfoCtrl>());
    EXPECT_TRUE(Driver::Shows("2/20"));
    ASSERT_TRUE(Press("mngBtn"));
    ASSERT_TRUE(Settle<HomeClanManageCtrl>());
    EXPECT_TRUE(Until([] { return Driver::Shows("Role"); })) << "each visit begins with the members";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeClanInfoCtrl>());

    ClanRequests::Instance()->SetWaiting(1);
    ASSERT_TRUE(PressAndWait("leaveBtn"));
    ASSERT_TRUE(PressAndWait("Yes"));
    ASSERT_TRUE(Until([] { return MyClanId() == 0; }));
    StepSeconds(1);
    EXPECT_EQ(ClanRequests::Instance()->Waiting(), 0u) << "not for him";
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeClanInfo; hides uiRoot/HomeClanManage; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0; asks clan/member, clan/leave");
    EXPECT_EQ(transcript.Changes(), "");
}

TEST_F(ClanTest, ShowsWhatThereIs) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    KeepLedger("clan_member");
    home->ToClan();
    ASSERT_TRUE(Settle<HomeClanRoomCtrl>(20));
    TownWitness witness(*home, local.Game());
    Transcript transcript("clan_places");
    ASSERT_TRUE(Press("toClanSkill"));
    ASSERT_TRUE(Settle<HomeClanSkillSelectCtrl>());
    EXPECT_TRUE(Driver::Shows("Common purse"));
    EXPECT_EQ(StateOf("HomeClanSkillSelect"),
              "Clans can't learn skills yet. | "
              "1 | Common purse | Zell +5% | Requests | 0 | 10 | 1 | Shared lessons | Experience +5% | "
              "Requests | 0 | 10 | 1 | First aid | Heals you or a friend: 200 HP. | Requests | 0 | 2 | 1 | "
              "Strong arm | STR +10% | Requests | 0 | 2 | 2 | Common purse | Zell +10% | Requests | 0 | 20 | 2 "
              "| Shared lessons | Experience +10% | Requests | 0 | 20");
    ASSERT_TRUE(Press("toClanShop"));
    ASSERT_TRUE(Settle<HomeClanShopTopCtrl>());
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(),
              "shows leftSideObjs0/returnButton, uiRoot/HomeClanShopTop; hides uiRoot/HomeClanRoom; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0");
    transcript.Note("Shop");
    ASSERT_TRUE(Press("limitedBtn"));
    ASSERT_TRUE(Settle<HomeClanShopCtrl>());
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(),
              "shows title/titleObj, uiRoot/HomeClanShop; hides title/topTitleObj, uiRoot/HomeClanShopTop; slides "
              "commonHeader/leftSideObjs0 rightSideObjs0");
    transcript.Note("Rewards");
    ASSERT_TRUE(Press("toClanSearch"));
    ASSERT_TRUE(Settle<HomeClanSearchCtrl>());
    StepSeconds(1);
    EXPECT_EQ(witness.Tell(),
              "shows uiRoot/HomeClanSearch; hides uiRoot/HomeClanShop; slides commonHeader/leftSideObjs0 "
              "rightSideObjs0, scroll/0; asks clan/search");
    transcript.Note("Search");
    EXPECT_EQ(StateOf("scroll"), "Slime Brushers | Members: 2 | Everybody is welcome. | Ask to join");
    constexpr std::uint32_t bors = 1002, quill = 1005;
    const auto found = [this](std::uint32_t leader, localworld::Container::ClanDetail clan) {
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            accounts.ById(leader)->user.clAid = clan.clAid;
            std::swap(accounts.ById(leader)->clan, clan);
        });
        return clan;
    };
    const auto brushers = found(bors, {});
    ASSERT_TRUE(PressAndWait("Search again"));
    transcript.Note("No clans");
    found(bors, brushers);
    found(quill, {.clAid = 7, .clName = "<b>Owls"});
    ASSERT_TRUE(PressAndWait("Search again"));
    EXPECT_EQ(StateOf("scroll"),
              "Slime Brushers | Members: 2 | Everybody is welcome. | Ask to join | Owls | Members: 1 | Ask to join");
    found(quill, {});
    ASSERT_TRUE(PressAndWait("1/joinBtn"));
    EXPECT_TRUE(Driver::Shows("You can join as soon as the clan accepts you."));
    ASSERT_TRUE(PressAndWait("OK"));
    EXPECT_EQ(MyClanId(), 0u) << "they are no more";
    ASSERT_TRUE(Press("0/joinBtn"));
    ASSERT_TRUE(Settle<HomeClanRoomCtrl>(20)) << "they are glad to have him";
    EXPECT_NE(MyClanId(), 0u);
    EXPECT_EQ(ClanRequests::Instance()->AskedClan(), 0u);
    ASSERT_TRUE(Press("toClanInfo"));
    ASSERT_TRUE(Settle<HomeClanInfoCtrl>());
    StepSeconds(1);
    transcript.Note("As a member");
    ASSERT_TRUE(Press("mngBtn"));
    ASSERT_TRUE(Settle<HomeClanManageCtrl>());
    StepSeconds(1);
    transcript.Note("Whom he is with");
    ASSERT_TRUE(PressAndWait("2/topBtn"));
    ASSERT_TRUE(PressAndWait("Yes"));
    EXPECT_TRUE(Until([] { return Driver::Shows("Only the leader can change this."); }, 3));
    ASSERT_TRUE(PressAndWait("OK"));
    EXPECT_TRUE(Driver::Shows("Bors"));
    for (const char* tab : {"Requests", "Invited"}) {
        ASSERT_TRUE(PressAndWait(tab));
        StepSeconds(0.5);
        transcript.Note(tab);
    }
    EXPECT_EQ(transcript.Changes(), "");
    Driver::Back();
    ASSERT_TRUE(Settle<HomeClanInfoCtrl>());
    StepSeconds(1);
    ASSERT_TRUE(Press("toClanSearch"));
    ASSERT_TRUE(Settle<HomeClanSearchCtrl>());
    EXPECT_EQ(StateOf("scroll"), "Slime Brushers | Members: 3 | Everybody is welcome. | (Ask to join)")
        << "one is enough";
    ASSERT_TRUE(Press("toClanRoom"));
    ASSERT_TRUE(Settle<HomeClanRoomCtrl>());
    StepSeconds(1);
    Driver::Back();
    EXPECT_TRUE(Settle<HomeGuildTopCtrl>());
}

TEST_F(ClanTest, TellsWhyItMayNotBeCalledSo) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToClanMaking();
    ASSERT_TRUE(Settle<HomeClanMakingCtrl>());
    for (const auto& [name, why] :
         {std::pair("<b></b>", "Enter a name first."), {"Admins", "This text contains words that cannot be used."}}) {
        ASSERT_TRUE(Until([name] { return Driver::Type("HomeClanMaking/input", name); }));
        ASSERT_TRUE(Press("HomeClanMaking/okBtn"));
        EXPECT_TRUE(Until([why] { return Driver::Shows(why); }, 3)) << name;
        Driver::Back();
    }
    EXPECT_EQ(MyClanId(), 0u);
}

TEST_F(ClanTest, WhoIsTakenWhileHeSearchesFindsHimselfAmongThem) {
    constexpr std::uint32_t bors = 1002;
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToClanSearch();
    ASSERT_TRUE(Settle<HomeClanSearchCtrl>());
    std::uint32_t brushers = 0;
    local.Game().Change([&](localworld::Accounts& accounts, auto&) { brushers = accounts.ById(bors)->clan.clAid; });
    Change([&](localworld::Account& player) { player.user.clAid = brushers; });
    ASSERT_TRUE(Press("Search again"));
    EXPECT_TRUE(Settle<HomeClanRoomCtrl>());
    EXPECT_EQ(MyClanId(), brushers);
}

}  // namespace
