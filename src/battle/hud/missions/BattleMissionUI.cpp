#include "battle/hud/missions/BattleMissionUI.h"

#include <algorithm>

#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleAnim.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Assets.h"
#include "engine/Tween.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableDefines.h"
#include "story/daily/DailyMissionManager.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_TEMPLATE("UI/Battle/BattleMissionUI", BattleMissionUI)
REGISTER_TEMPLATE("UI/Battle/BattleGoalUI", BattleMissionUI)
REGISTER_TEMPLATE("UI/Battle/DailyMissionClear", BattleAnim)
REGISTER_COMPONENT(BattleMissionUIController)

using Ostravins::DailyMissionType;

namespace {

constexpr double slideTime = 0.2;
constexpr std::size_t ActionSwitchNum = 3;  // from the top; each more pushes them all up by a row

engine::Tween Slide(engine::SceneObject* object, engine::Vec3 to) { return engine::Move(object, to, slideTime); }

}  // namespace

// --- one

void BattleMissionUI::InitDailyMission(const DailyMissionData& data, engine::Action finishCallback) {
    finish = std::move(finishCallback);
    SetMissionId(data.MissionId());
    const DailyMissionType type = data.MissionType();
    icon->SetImageSprite(type == DailyMissionType::GetSpecificItem ? 1
                         : type == DailyMissionType::TutorialJobLv ? 2
                                                                   : 0);
    nameText->SetText(data.MissionName());
    clearAnim =
        engine::Resources::Load<engine::Template>("UI/Battle/DailyMissionClear")->Make<BattleAnim>(icon->Object());
    clearAnim->Init();
    clearAnim->SetFinishCallback(engine::Bind(this, &BattleMissionUI::Leave));
    clearAnim->Object()->SetActive(false);
    UpdateDailyMission(data);
}

void BattleMissionUI::UpdateDailyMission(const DailyMissionData& data) {
    progressText->SetText(MessageText("Msg_Public_10027700", data.CurCount(), data.ClearAmount()));
    if (!data.IsCleared() || clearAnim->Object()->IsActiveSelf()) return;
    clearAnim->Object()->SetActive(true);
    clearAnim->StartAnim(false, false);
}

void BattleMissionUI::InitGoal(const std::string& goal, engine::Action finishCallback) {
    finish = std::move(finishCallback);
    icon->SetImageSprite(0);
    nameText->SetText(goal);
}

void BattleMissionUI::Leave() {
    const engine::Vec3 place = Object()->LocalPosition();
    engine::Play(Slide(Object(), {OutX(), place.y, place.z}).OnComplete(engine::Bind(this, [this] {
        Object()->SetActive(false);
        finish();
    })));
}

void BattleMissionUI::AnimInsert() {
    const engine::Vec3 place = Object()->LocalPosition();
    Object()->SetLocalPosition({OutX(), place.y, place.z});
    engine::Play(Slide(Object(), place));
}

void BattleMissionUI::Fold(bool folds) {
    if (folds == std::exchange(isFolded, folds)) return;
    const engine::Vec2 size = bgRect->Object()->Size();
    if (wholeWidth == 0) wholeWidth = size.x;
    if (folds) nameText->Object()->SetActive(false);
    engine::Play(engine::Resize(bgRect->Object(), {folds ? foldedWidth : wholeWidth, size.y}, slideTime)
                     .OnComplete(engine::Bind(this, [this] { nameText->Object()->SetActive(!isFolded); })));
}

// --- all of them

void BattleMissionUIController::SetIsFight(bool isFight) {
    const engine::Time now = engine::Clock::Get().Now();
    if (isFight) foldedUntil = now + engine::Time::Seconds(2);
    for (const auto& mission : missionUIList)
        if (mission != goalUI) mission->Fold(now < foldedUntil);
}

void BattleMissionUIController::ForEachPanel(const std::function<void(const engine::SceneObject*)>& look) const {
    for (const auto& mission : missionUIList) look(mission->BgRect());
}

void BattleMissionUIController::SetupMission(const DailyMissions& missions, bool isAnim) {
    for (const auto& gone : missionUIList) engine::Destroy(gone->Object());
    missionUIList.clear();
    const auto prefab = engine::Resources::Load<engine::Template>("UI/Battle/BattleMissionUI");
    for (const auto& data : missions) {
        if (data->IsCleared() || !data->IsActiveArea()) continue;
        auto* mission = prefab->Make<BattleMissionUI>(Object());
        mission->InitDailyMission(*data, engine::Bind(this, [this, mission] { FinishCallback(mission); }));
        missionUIList.push_back(mission);
    }
    if (missionUIList.empty()) return;
    constexpr float Spacing = 5;
    row = missionUIList.front()->Height() + Spacing;
    const std::size_t above = missionUIList.size() - std::min(missionUIList.size(), ActionSwitchNum);
    top = above == 0 ? 0 : row * static_cast<float>(above) - Spacing;
    for (std::size_t i = 0; i < missionUIList.size(); ++i) {
        missionUIList[i]->Object()->SetLocalPosition(PlaceOf(i));
        if (isAnim) missionUIList[i]->AnimInsert();
    }
}

void BattleMissionUIController::UpdateDailyMission(const DailyMissionManager_DailyMissionData& data) {
    const auto mission =
        std::ranges::find(missionUIList, data.MissionId(), [](const auto& each) { return each->MissionId(); });
    if (mission != missionUIList.end()) (*mission)->UpdateDailyMission(data);
}

void BattleMissionUIController::SetupGoal(const BattleSceneManager& bsm) {
    Ostravins::Master::QuestBattleList quest;
    std::vector<Ostravins::Master::QuestClearTarget> targets;
    const auto names =
        bsm.TableAccessorManager()->GetAccessor<Ostravins::Master::Message>(Ostravins::TableDefines::MessageQuestCrc32);
    if (!names || !bsm.TryGetQuestBattleList(BattleDataContainer::QuestId, quest) ||
        !bsm.TryGetQuestClearTargetArray(quest, targets))
        return;
    goalUI = engine::Resources::Load<engine::Template>("UI/Battle/BattleGoalUI")->Make<BattleMissionUI>(Object());
    goalUI->InitGoal(OstravinsAccessorUtil::GetMessage(targets.front().MsgNameId, *names),
                     engine::Bind(this, [this, goal = goalUI] { FinishCallback(goal); }));
    missionUIList.push_back(goalUI);
}

void BattleMissionUIController::UpdateGoal(const BattleSceneManager& bsm) {
    const Player* me = goalUI ? bsm.PlayerManager()->GetControlPlayer() : nullptr;
    const auto isFound = [me](const Enemy* enemy) { return enemy->IsBoss() && enemy->AreaId() == me->AreaId(); };
    if (!me || std::ranges::none_of(bsm.EnemyManager()->GetActiveActors(), isFound)) return;
    goalUI->Leave();
    goalUI = nullptr;
}

void BattleMissionUIController::FinishCallback(BattleMissionUI* mission) {
    if (std::erase(missionUIList, mission) == 0) return;  // of a former list
    if (missionUIList.size() >= ActionSwitchNum) top -= row;
    engine::Destroy(mission->Object());
    for (std::size_t i = 0; i < missionUIList.size(); ++i) engine::Play(Slide(missionUIList[i]->Object(), PlaceOf(i)));
}
