#include "home/quest/choice/HomeQuestMultiSelect.h"

#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/QuestType.h"
#include "home/hall/HomeTopBackground.h"
#include "home/quest/NpcTalk.h"
#include "home/quest/raid/HomeRaidSelect.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeQuestMultiSelect", HomeQuestMultiSelectUI)

using Ostravins::QuestType;

void HomeQuestMultiSelectUI::Init(SceneHome* home) {
    SetHeaderProfileActive();
    Object()->SetActive(true);
    SetHeaderTitleActive(true, CommonHeaderTitle::TitleType::QuestSelectTop);
    talkRoot->In(Ostravins::NpcType::Brand, Ostravins::NpcTalkScene::QuestTop);
    if (auto* background = home->GetUIManager()->GetBackground<HomeTopBackground>())
        background->BlackBoardActive(false);
    const auto leadTo = [this](FlipButton* button, std::function<void()> way) {
        button->Setup(engine::Bind(this, [this, way = std::move(way)] {
            way();
            TalkOut();
        }));
    };
    leadTo(questButton, [home] { home->ToQuestChapterSelect(QuestType::Main, false, false); });
    leadTo(evQuestButton, [home] { home->ToQuestChapterSelect(QuestType::Event, false, false); });
    leadTo(multiButton, [home] { home->ToQuestMultiRoomList(); });
    leadTo(raidButton, [home] { home->EntryUI<HomeRaidSelectCtrl>(SceneHome::UIControllType::InvisibleSuspend); });
    SetSideInStartPosition();
}

void HomeQuestMultiSelectUI::Finish(SceneHome*) {
    SetOriginalPosition();
    Object()->SetActive(false);
}

void HomeQuestMultiSelectUI::TalkOut() { talkRoot->Out(); }

HomeQuestMultiSelectCtrl::HomeQuestMultiSelectCtrl()
    : HomeScreenCtrl(
          {.Place = GroupType::Guild, .MainUI = "HomeQuestMultiSelect", .BgState = 1, .Title = "Msg_Guild_10020900"}) {}

void HomeQuestMultiSelectCtrl::OnBackKey() {
    if (MainUI()) MainUI()->TalkOut();
    Home()->ReturnUI<HomeGuildTopCtrl>();
}
