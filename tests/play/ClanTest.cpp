#include "engine/Canvas.h"
#include "home/clan/HomeClanEntry.h"
#include "home/clan/HomeClanMaking.h"
#include "home/clan/HomeClanManage.h"
#include "home/clan/HomeClanRoom.h"
#include "home/clan/HomeClanSearch.h"
#include "home/clan/HomeClanShop.h"
#include "home/clan/HomeClanSkillSelect.h"
#include "tests/support/TownTest.h"

namespace {

using engine::Driver;

class ClanTest : public TownTest {};

TEST_F(ClanTest, IsFoundedLedAndLeft) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    ASSERT_TRUE(Press("clanButton"));
    ASSERT_TRUE(Settle<HomeClanEntryCtrl>());
    ASSERT_TRUE(Press("makingBtn"));
    ASSERT_TRUE(Settle<HomeClanMakingCtrl>());
    ASSERT_TRUE(PressAndWait("HomeClanMaking/okBtn"));
    EXPECT_TRUE(Driver::Shows("入力なし"));
    ASSERT_TRUE(PressAndWait("OK"));
    ASSERT_TRUE(PressAndWait("recruitBtn"));
    Driver::Back();
    StepSeconds(0.8);
    EXPECT_FALSE(Driver::Shows("クラン募集設定"));
    EXPECT_TRUE(home->GetUIManager()->IsCurCtrlType<HomeClanMakingCtrl>()) << "one thing at a time";
    ASSERT_TRUE(Driver::Type("HomeClanMaking/input", "<b>Foxes"));
    ASSERT_TRUE(Press("HomeClanMaking/okBtn"));
    ASSERT_TRUE(Settle<HomeClanRoomCtrl>(20));
    EXPECT_NE(MyClanId(), 0u);
    EXPECT_TRUE(Driver::Shows("1/20"));
    EXPECT_EQ(StateOf("HomeClanRoom"), "Foxes | あと124567890 | 人数 | 1/20 | 赤ゼル | 100000000");

    ASSERT_TRUE(Press("toClanInfo"));
    ASSERT_TRUE(Settle<HomeClanInfoCtrl>());
    EXPECT_EQ(
        StateOf("HomeClanInfo"),
        "Foxes | あと124567890 | 人数 | 1/20 | 赤ゼル | 100000000 | ギルドリーダー | - | 募集設定 | (-) | 管理 | 脱退");
    ASSERT_TRUE(Press("mngBtn"));
    ASSERT_TRUE(Settle<HomeClanManageCtrl>());
    EXPECT_EQ(StateOf("scroll"), "Traveller | 除名 | 役職変更");
    EXPECT_FALSE(Driver::Shows("メンバーが見つかりません。"));
    ASSERT_TRUE(PressAndWait("除名")) << "himself";
    ASSERT_TRUE(PressAndWait("はい"));
    ASSERT_TRUE(PressAndWait("加入申請")) << "he plays on";
    EXPECT_EQ(StateOf("scroll"), "Tilde | 承認 | 却下");
    EXPECT_FALSE(Driver::Shows("役職変更"));
    ASSERT_TRUE(Press("toClanSkill"));
    ASSERT_TRUE(Settle<HomeClanSkillSelectCtrl>());
    Driver::Back();
    ASSERT_TRUE(Settle<HomeClanManageCtrl>());
    ASSERT_TRUE(Until([] { return Driver::Shows("役職変更"); })) << "the members again";
    ASSERT_TRUE(PressAndWait("加入申請"));
    ASSERT_TRUE(PressAndWait("承認"));
    ASSERT_TRUE(PressAndWait("はい"));
    ASSERT_TRUE(Until([] { return Driver::Shows("メンバーが見つかりません。"); })) << "nobody else has asked";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeClanInfoCtrl>());
    EXPECT_TRUE(Driver::Shows("2/20"));
    ASSERT_TRUE(Press("mngBtn"));
    ASSERT_TRUE(Settle<HomeClanManageCtrl>());
    EXPECT_TRUE(Until([] { return Driver::Shows("役職変更"); })) << "each visit begins with the members";
    Driver::Back();
    ASSERT_TRUE(Settle<HomeClanInfoCtrl>());

    ASSERT_TRUE(PressAndWait("leaveBtn"));
    ASSERT_TRUE(PressAndWait("はい"));
    ASSERT_TRUE(Until([] { return MyClanId() == 0; }));
}

TEST_F(ClanTest, ShowsWhatThereIs) {
    ASSERT_TRUE(ToTown());
    ASSERT_TRUE(CloseNotices());
    home->ToClan();
    ASSERT_TRUE(Settle<HomeClanRoomCtrl>(20));
    ASSERT_TRUE(Press("toClanSkill"));
    ASSERT_TRUE(Settle<HomeClanSkillSelectCtrl>());
    EXPECT_TRUE(Driver::Shows("Common purse"));
    EXPECT_EQ(StateOf("HomeClanSkillSelect"),
              "1 | Common purse | Zell +5% | リクエスト数 | 0 | 10 | 1 | Shared lessons | Experience +5% | "
              "リクエスト数 | 0 | 10 | 1 | First aid | Binds a friend's wounds: 200 HP. | リクエスト数 | 0 | 2 | 1 | "
              "Strong arm | STR +10% | リクエスト数 | 0 | 2 | 2 | Common purse | Zell +10% | リクエスト数 | 0 | 20 | 2 "
              "| Shared lessons | Experience +10% | リクエスト数 | 0 | 20 | CSP | 1000 | (CSP / リセット)");
    ASSERT_TRUE(Press("toClanShop"));
    ASSERT_TRUE(Settle<HomeClanShopTopCtrl>());
    ASSERT_TRUE(Press("limitedBtn"));
    ASSERT_TRUE(Settle<HomeClanShopCtrl>());
    ASSERT_TRUE(Press("toClanSearch"));
    ASSERT_TRUE(Settle<HomeClanSearchCtrl>());
    EXPECT_EQ(StateOf("scroll"), "Slime Brushers | 人数 2/0 | Everybody is welcome. | 申請");
    for (int time = 0; time < 2; ++time) {  // nothing keeps him from asking again
        ASSERT_TRUE(PressAndWait("申請"));
        EXPECT_TRUE(Driver::Shows("加入申請を送りました。"));
        ASSERT_TRUE(PressAndWait("OK"));
    }
    ASSERT_TRUE(PressAndWait("toGuild"));
    ASSERT_TRUE(Until([this] { return home->GetUIManager()->IsIdleState(); }, 20));
    EXPECT_TRUE(Until([] { return MyClanId() != 0; })) << "they were glad to have him";
}

}  // namespace
