#include "battle/menus/BattleMenuWorld.h"

#include "app/UserDataContainer.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Assets.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "story/daily/DailyMissionPanel.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/Battle/BattleMenuWorld", BattleMenuWorld)

using Ostravins::Master::WorldBattleList;

void BattleMenuWorld::SetTexts() {
    title->SetText(MessageText("Msg_Battle_10005200"));
    diffText->SetText(MessageText("Msg_Battle_10005501"));
    dailyMissionLabel->SetText(MessageText("Msg_Public_10028000"));
}

void BattleMenuWorld::SetData(const TableContainer& container, const WorldBattleList& battleList,
                              const SpriteTable& areaSprite) {
    std::string area, world;
    Ostravins::OstravinsSystemUtil::GetWorldAreaName(container, static_cast<std::uint16_t>(battleList.Id), area, world);
    stageName->SetText(MessageText("Msg_Public_10028200", area, world));
    for (std::size_t i = 0; i < difficulty.size(); ++i) difficulty[i]->Object()->SetActive(i < battleList.Difficulty);
    suggestedLevel->SetText(
        MessageText("Msg_Battle_10005502", battleList.SuggestedMinLevel, battleList.SuggestedMaxLevel));
    const auto* sheet = container.Sheet<WorldBattleList>();
    engine::SpritePtr sprite;
    if (areaSprite) areaSprite->GetSpriteAndMaterial(battleList.ImageNameValue(*sheet), sprite, icon->material);
    icon->SetSprite(std::move(sprite));
}

// --- in the battle

void BattleMenuWorld::Init(BattleSceneManager& hub, std::uint32_t stageId, const SpriteTable& areaSprite) {
    BattleWindowBase::Init(hub);
    SetTexts();
    if (WorldBattleList world{}; hub.TryGetWorldBattleList(stageId, world))
        SetData(*hub.TableContainer(), world, areaSprite);
    closeButton->Object()->SetActive(false);
    worldOptionBtn->SetButtonText(MessageText("Msg_Battle_10005100"));
    worldOptionBtn->Setup(engine::Bind(this, [this] {
        Close(true);
        const auto* me = bsm->PlayerManager()->MyUserInfo();
        bsm->BattleUI()->OpenOptionWindow(
            me && me->PartyId() != 0, engine::Bind(this, [this] { Open(true, nullptr); }));
    }));
    // A lesson is fought to its end.
    Ostravins::OstravinsSystemUtil::SetButtonEnabled(*worldBackBtn, !UserDataContainer::Instance()->IsTutorialBattle());
    worldBackBtn->Setup(engine::Bind(this, [this] {
        Close(true);
        bsm->BattleUI()->ToHomeCallback();
    }));
}

void BattleMenuWorld::SetupDailyMission(const DailyMissions& missions) {
    DailyMissions shown = missions;
    std::erase_if(shown, [](const auto& mission) {
        return mission->MissionType() == Ostravins::DailyMissionType::TutorialJobLv;
    });
    CreateMissionList(shown);
}

void BattleMenuWorld::CreateMissionList(const DailyMissions& missions) {
    missionItemRoot->SetData(*engine::Resources::Load<engine::Template>("UI/DailyMissionListItem"), missions);
}

void BattleMenuWorld::UpdateMission(const DailyMissionManager_DailyMissionData& data) {
    missionItemRoot->UpdateProgress(data);
}

// --- in the lobby

void BattleMenuWorld::InitLobby(std::uint32_t stageId, const DailyMissions& missions, const SpriteTable& areaSprite,
                                engine::Action callback) {
    Object()->SetActive(false);
    SetTexts();
    const TableContainer& tables = *HomeShare::Tables();
    if (WorldBattleList world; tables.Find(stageId, world)) SetData(tables, world, areaSprite);
    for (FlipButton* button : {closeBtn.Get(), backBtn.Get(), worldOptionBtn.Get(), worldBackBtn.Get()})
        if (button) button->Object()->SetActive(false);
    closeButton->SetButtonText(MessageText("Msg_Public_10001700"));
    closeButton->Setup(engine::Bind(this, [callback] { callback(); }));
    CreateMissionList(missions);
}
