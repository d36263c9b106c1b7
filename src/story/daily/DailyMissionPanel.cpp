#include "story/daily/DailyMissionPanel.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/MessageText.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/DailyMissionListItem", DailyMissionListItem)
REGISTER_COMPONENT(DailyMissionInfo)
REGISTER_COMPONENT(DailyMissionPanel)

using Ostravins::DailyMissionType;
using Ostravins::RewardCategory;

// --- a row

void DailyMissionListItem::ShowCleared(bool isCleared) {
    clearIcon->Object()->SetActive(isCleared);
    missionNameText->Object()->SetActive(!isCleared);
    areaNameText->Object()->SetActive(!isCleared);
    infoRoot->SetActive(!isCleared);
    if (isCleared) blackMask->Object()->SetActive(false);
}

void DailyMissionListItem::Init(const DailyMissionData& data) {
    constexpr engine::Color grey{0.5f, 0.5f, 0.5f, 1}, red{1, 0, 0, 1};
    SetMissionId(data.MissionId());
    const DailyMissionType type = data.MissionType();
    const bool isEnemy = type == DailyMissionType::DefeatSpecificEnemy || type == DailyMissionType::DefeatEnemy;
    if (isEnemy || type == DailyMissionType::GetSpecificItem) icon->SetImageSprite(isEnemy ? 0 : 1);
    ShowCleared(data.IsCleared());
    if (data.IsCleared()) return;
    progressText->SetText(MessageText("Msg_Public_10027800"));
    UpdateProgress(data);
    const auto reward = static_cast<RewardCategory>(data.RewardType());
    rewardText->SetText(reward == RewardCategory::FreeCrystal ? MessageText("Msg_Public_10031400", data.RewardValue())
                        : reward == RewardCategory::Exp       ? MessageText("Msg_Public_10027900", data.RewardValue())
                                                              : "");
    missionNameText->SetText(data.MissionName());
    areaNameText->SetText(data.AreaId() == 0 ? MessageText("Msg_Public_10028100")
                                             : MessageText("Msg_Public_10028200", data.AreaName(), data.LevelName()));
    icon->Image()->color = data.IsActiveArea() ? engine::White : grey;
    areaNameText->color = data.IsActiveArea() ? engine::White : red;
    blackMask->Object()->SetActive(data.IsUnreleasedArea());
    areaNameText->Object()->SetActive(!data.IsUnreleasedArea());  // the lock names it
    message->SetText(MessageText("Msg_Guild_10033100", MessageText("Msg_Public_10028200", data.UnreleasedAreaName(),
                                                                   data.UnreleasedLevelName())));
}

void DailyMissionListItem::UpdateProgress(const DailyMissionData& data) {
    constexpr int fontSize = 20;
    if (data.IsCleared()) return ShowCleared(true);
    progressValueText->SetText(MessageText("Msg_Public_10027200", data.CurCount(), data.ClearAmount(), fontSize));
}

// --- all of them

void DailyMissionInfo::CreatecItem(const engine::Template& item, std::size_t num) {
    while (itemList.size() < num) itemList.emplace_back(item.Make<DailyMissionListItem>(itemRoot->Object()));
}

void DailyMissionInfo::SetData(const engine::Template& item, const DataList& dataList) {
    CreatecItem(item, dataList.size());
    for (std::size_t i = 0; i < itemList.size(); ++i) {
        itemList[i]->Object()->SetActive(i < dataList.size());
        if (i < dataList.size()) itemList[i]->Init(*dataList[i]);
    }
}

void DailyMissionInfo::UpdateProgress(const DailyMissionManager_DailyMissionData& data) {
    const auto row = std::ranges::find(itemList, data.MissionId(), [](const auto& item) { return item->MissionId(); });
    if (row != itemList.end()) (*row)->UpdateProgress(data);
}

void DailyMissionPanel::Init() {
    title->SetText(MessageText("Msg_Public_10028000"));
    closeButton->SetButtonText(MessageText("Msg_Public_10001700"));
    closeButton->Setup(engine::Bind(this, [this] { Close(false); }));
}

void DailyMissionPanel::Open(bool doImmediate) {
    window.OpenOver(Object(), tweenTf->Object(), engine::Bind(this, [this] { Close(false); }));
    if (doImmediate) window.Finish();
}

void DailyMissionPanel::Close(bool doImmediate) {
    if (!window.IsOpen()) return;
    window.Close(doImmediate ? nullptr : closedCallback);
    if (doImmediate) window.Finish();
}
