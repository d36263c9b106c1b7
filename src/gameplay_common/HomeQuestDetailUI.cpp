#include "gameplay_common/HomeQuestDetailUI.h"

#include "engine/Assets.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/HomeQuestRewardListItem.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/hall/HomeTopBackground.h"
#include "home/quest/QuestPicture.h"
#include "home/town/SceneHome.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/Home/HomeQuestDetail", HomeQuestDetailUI)

using Ostravins::IconCategory;
using Ostravins::OstravinsSystemUtil;

void HomeQuestDetailUI::Init(SceneHome* homeScene) {
    SetHeaderProfileActive();
    home = homeScene;
    Object()->SetActive(true);
    if (!IsCheck()) {
        if (auto* background = home->GetUIManager()->GetBackground<HomeTopBackground>())
            background->BlackBoardActive(true);
        SetSideInStartPosition();
    }
    SetTitles();
    returnButtonBottom->SetButtonText(MessageText("Msg_Guild_10010100"));
    returnButtonBottom->Setup(engine::Bind(this, &HomeQuestDetailUI::OnBackKey));
    closeButton->SetButtonText(MessageText("Msg_Public_10001700"));
    closeButton->Setup(engine::Bind(this, [this] { CloseCallback()(); }));
    goQuestButton->SetButtonText(MessageText("Msg_Guild_10010000"));
    goQuestButton->Setup(engine::Bind(this, [this] { home->ToQuestPartyRecruit(questData, true, engine::Absent); }));
}

void HomeQuestDetailUI::SetTitles() {
    diffText->SetText(MessageText("Msg_Guild_10000711"));
    averageText->SetText(MessageText("Msg_Guild_10008300"));
    areaText->SetText(MessageText("Msg_Guild_10000712"));
    targetNameText->SetText(MessageText("Msg_Guild_10000713"));
    timeText->SetText(MessageText("Msg_Guild_10008600"));
    besttimeText->SetText(MessageText("Msg_Guild_10008800"));
    rewardPlate->SetText(MessageText("Msg_Guild_10009700"));
    contentText->SetText(MessageText("Msg_Guild_10009600"));
}

void HomeQuestDetailUI::SetLayout(engine::Vec2 size, const engine::SceneObject* infoPlace) {
    bg->SetSize(size);
    bottomInfoTrans->SetLocalPosition(infoPlace->LocalPosition());
}

void HomeQuestDetailUI::SetQuest(const Quest& quest, bool isCheckOnly) {
    questData = quest;
    const TableContainer& tables = *home->TableContainer();
    const bool isCleared = !quest->IsNew && quest->ClearCount != 0;
    for (engine::SceneObject* mark : {stamp->Object(), clearIcon->Object(), clearRank->Object(), bestTimeRow.Get()})
        mark->SetActive(isCleared);
    const bool hasFirstRewards = !isCleared && !quest->FirstRewardCategory.empty();
    firstClearRow->SetActive(hasFirstRewards);
    SetLayout(hasFirstRewards ? bgRectNotClear : bgRectClear, hasFirstRewards ? bottomTrans : bottomClearTrans);
    if (isCleared) clearRank->SetImageSprite(quest->GetClearRank(tables));
    bestTime->SetText(MessageText("Msg_Guild_10008900", quest->BestTime / 60, quest->BestTime % 60));
    ShowQuest(
        *quest, tables, home->MonsterIconScriptable(), home->GetSpriteScriptable(SceneHome::IconType::QuestSelectArea));
    home->SetDeckManager();  // since he last looked, the smith or the temple may have made him stronger
    average->SetText(MessageText("Msg_Guild_10008401", quest->AverageLevel, home->DeckManager()->GetTotalParameter()));

    const auto showIcon = [&](engine::Image& image, IconCategory category) {
        engine::SpritePtr sprite;
        OstravinsSystemUtil::GetIcon(home, category, 0, sprite, image.material);
        image.SetSprite(std::move(sprite));
        image.SetNativeSize();
    };
    goldText->SetText(MessageText("Msg_Guild_10009900", quest->Gold));
    showIcon(*goldIcon, IconCategory::Gold);
    crystalText->SetText(MessageText("Msg_Guild_10009800", quest->Crystal));
    showIcon(*crystalIcon, IconCategory::Gem);

    const bool isEvent = quest->Type == Ostravins::QuestType::Event;
    bgImage->SetImageSprite(isEvent ? 1 : 0);
    limitTimeRow->SetActive(isEvent && QuestData::EndsSoon(quest->EndTime));
    limitTimeText->SetText(MessageText("Msg_Guild_10009100"));
    limitTime->SetText(QuestData::GetRestTime(quest->EndTime, true));

    closeButton->Object()->SetActive(isCheckOnly);
    returnButtonBottom->Object()->SetActive(!isCheckOnly);
    goQuestButton->Object()->SetActive(!isCheckOnly);
}

void HomeQuestDetailUI::ShowQuest(QuestData& quest, const TableContainer& tables, const SpriteTable& monsters,
                                  const SpriteTable& maps) {
    QuestPicture::ShowMonster(*icon, monsters.get(), quest.ThumbnailName, quest.IsNew);
    QuestPicture::Show(*mapImage, maps.get(), quest.MapImageName);
    QuestPicture::ShowStars(difficulty, quest.Difficulty);
    questName->SetText(quest.Name);
    average->SetText(MessageText("Msg_Guild_10008400", quest.AverageLevel));
    area->SetText(quest.Place);
    content->SetText(quest.Content);
    time->SetText(MessageText("Msg_Public_10002605", quest.Time / 60));
    quest.SetDetailText(tables);
    targetName->SetText(quest.IsBossNone ? MessageText("Msg_Guild_10007200", quest.Destination, quest.TargetDefeateNum)
                                         : MessageText("Msg_Guild_10021200", quest.Destination, quest.BossLevel));
}

void HomeQuestDetailUI::ListSetUp(const engine::Template& listItemPrefab, std::shared_ptr<engine::Template> iconPrefab,
                                  SceneHome* homeScene) {
    for (const auto& item : itemList) item->Object()->SetActive(false);
    if (questData->ClearCount != 0) return;
    for (std::size_t i = 0; i < questData->FirstRewardCategory.size(); ++i)
        GetRewardItemObj(listItemPrefab, i)->SetList(i, *questData, homeScene, *iconPrefab);
}

HomeQuestRewardListItem* HomeQuestDetailUI::GetRewardItemObj(const engine::Template& listItemPrefab,
                                                             std::size_t dispIndex) {
    if (dispIndex >= itemList.size())
        itemList.push_back(listItemPrefab.Make<HomeQuestRewardListItem>(reward->Object()));
    itemList[dispIndex]->Object()->SetActive(true);
    return itemList[dispIndex];
}

void HomeQuestDetailUI::ResultDetail(std::uint32_t questId, const TableContainer& tables, const SpriteTable& sprites,
                                     const std::string& name, const SpriteTable& mapSprite) {
    SetLayout(bgResult, bottomResultTrans);
    for (engine::SceneObject* part : {rewardInfo.Get(), firstClearRow.Get(), bestTimeRow.Get(), limitTimeRow.Get(),
                                      stamp->Object(), clearIcon->Object(), clearRank->Object(), closeButton->Object(),
                                      returnButtonBottom->Object(), goQuestButton->Object()})
        part->SetActive(false);
    if (const Quest quest = QuestData::CreateQuestData(questId, tables)) {
        SetTitles();
        ShowQuest(*quest, tables, sprites, mapSprite);
        time->SetText(MessageText("Msg_Guild_10008700", quest->Time / 60));
    }
    questName->SetText(name);
}

void HomeQuestDetailUI::Reset() {
    Object()->SetActive(false);
    if (!IsCheck()) SetOriginalPosition();
}

void HomeQuestDetailUI::OnBackKey() { home->ReturnUILevel(); }
