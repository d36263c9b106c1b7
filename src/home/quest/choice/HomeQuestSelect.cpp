#include "home/quest/choice/HomeQuestSelect.h"

#include <algorithm>

#include "engine/Assets.h"
#include "framework/CRC32.h"
#include "gameplay_common/MessageText.h"
#include "home/quest/QuestPicture.h"
#include "home/quest/choice/QuestChapter.h"
#include "home/shop/gacha/HomeGachaWebView.h"
#include "home/top/HomeBanner.h"
#include "home/town/SceneHome.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/LimitedScrollList.h"
#include "ui/ResultAnim.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/Home/HomeQuestStageSelectListItem", HomeQuestSelectListItem)
REGISTER_COMPONENT(HomeQuestSelectUI)

using Ostravins::QuestType;

namespace {
constexpr const char* eventDetailText = "Msg_Guild_10022600";
}

void HomeQuestSelectListItem::SetCallback(engine::Callback<void(const QuestData::Ptr&)> onTap) {
    bgButton->Setup(engine::Bind(this, [this, onTap] { onTap(questData); }));
}

void HomeQuestSelectListItem::Show(const QuestData::Ptr& quest, const SceneHome* home) {
    questData = quest;
    const TableContainer& tables = *home->TableContainer();
    questName->SetText(quest->Name);
    diffText->SetText(MessageText("Msg_Guild_10000711"));
    QuestPicture::ShowStars(difficulty, quest->Difficulty);
    levelText->SetText(MessageText("Msg_Guild_10008300"));
    level->SetText(MessageText("Msg_Guild_10008400", quest->AverageLevel));
    areaText->SetText(MessageText("Msg_Guild_10000712"));
    area->SetText(quest->Place);
    quest->SetDetailText(tables);
    targetNameText->SetText(MessageText("Msg_Guild_10000713"));
    targetName->SetText(quest->IsBossNone
                            ? MessageText("Msg_Guild_10007200", quest->Destination, quest->TargetDefeateNum)
                            : quest->Destination);
    timeText->SetText(MessageText("Msg_Public_10002606"));
    time->SetText(MessageText("Msg_Public_10002605", quest->Time / 60));
    QuestPicture::ShowMonster(*icon, home->MonsterIconScriptable().get(), quest->ThumbnailName, quest->IsNew);
    QuestPicture::Show(
        *mapImage, home->GetSpriteScriptable(SceneHome::IconType::QuestSelectArea).get(), quest->MapImageName);
    bg->SetImageSprite(quest->Type == QuestType::Event ? 1 : 0);
    const bool isDaily = quest->Type == QuestType::Daily;
    limitPanel->SetActive(isDaily);
    if (isDaily) {
        limited->SetText(MessageText("Msg_Guild_10009100"));
        limitedText->SetText(GameMessageUtil::GetColorMessage(MessageText("Msg_Guild_10009000"), "green"));
        limitTime->SetText(QuestData::GetRestTime(quest->EndTime, false));
    }
    ShowProgress(tables);
}

void HomeQuestSelectListItem::ShowProgress(const TableContainer& tables) {
    ActiveAnimStart();
    const bool isCleared = questData->ClearCount != 0;
    for (engine::SceneObject* mark :
         {clearImage->Object(), clearStamp->Object(), clearRank->Object(), bestTimePanel.Get()})
        mark->SetActive(isCleared);
    if (!isCleared) return;
    bestTimeText->SetText(MessageText("Msg_Guild_10008800"));
    bestTime->SetText(MessageText("Msg_Guild_10008900", questData->BestTime / 60, questData->BestTime % 60));
    clearRank->SetImageSprite(questData->GetClearRank(tables));
}

void HomeQuestSelectListItem::ActiveAnimStart() {
    newAnim->Object()->SetActive(questData->IsNew);
    if (questData->IsNew) newAnim->StartAnim(false);
}

void HomeQuestSelectUI::ListSetup(const engine::Template& questRow, const QuestChapter& chapter, OnQuest onQuest) {
    questData = chapter.Quests;
    toQuest = std::move(onQuest);
    std::ranges::stable_sort(questData, [](const QuestData::Ptr& a, const QuestData::Ptr& b) {
        return a->IsNew != b->IsNew ? a->IsNew : a->SortId > b->SortId;
    });
    const std::string page = chapter.IsEvent() ? HomeBanner::EventPage(*home->TableContainer(), chapter.Id) : "";
    const float buttonRoom = page.empty() ? 0 : 70;
    scrollFrame->SetSizeDelta({0, -buttonRoom});
    scrollFrame->SetAnchoredPosition({0, buttonRoom / 2});
    scrollList->SetScrollPos(1);
    scrollList->Fill<HomeQuestSelectListItem>(
        questRow, static_cast<int>(questData.size()), engine::Bind(this, &HomeQuestSelectUI::ShowRow));
    eventDetailButton->Object()->SetActive(!page.empty());
    eventDetailButton->SetButtonText(MessageText(eventDetailText));
    eventDetailButton->Setup(engine::Bind(this, [this, page] { OpenEventPage(page); }));
}

void HomeQuestSelectUI::OpenEventPage(const std::string& url) {
    if (!eventPage)
        eventPage = engine::Resources::Load<engine::Template>("UI/Home/HomeGachaWebView")
                        ->Make<HomeGachaWebView>(home->SystemUiRoot());
    eventPage->Open(Tavro::NameId(eventDetailText), url, home->UICamera(), home->CanvasRect());
}

void HomeQuestSelectUI::ShowRow(HomeQuestSelectListItem& row, int index) {
    row.Show(questData[static_cast<std::size_t>(index)], home);
    row.SetCallback(toQuest);
}

void HomeQuestSelectUI::Open() {
    Object()->SetActive(true);
    MaskScrollOpen();
    ScalingItemsOpen();
}

void HomeQuestSelectUI::Close(engine::Action callback) {
    ScalingItemsClose();
    MaskScrollClose(engine::Bind(this, [this, callback = std::move(callback)] {
        scrollList->SetScrollPos(1);
        callback();
    }));
}

void HomeQuestSelectUI::OnBackKey() { Close(engine::Bind(home, &SceneHome::ReturnUILevel)); }
