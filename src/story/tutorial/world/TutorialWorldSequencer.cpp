#include "story/tutorial/world/TutorialWorldSequencer.h"

#include <algorithm>
#include <utility>

#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapManager.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/Keywords.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/MasterManager.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "story/TipsUI.h"
#include "story/daily/DailyMissionManager.h"
#include "story/tutorial/TutorialManager.h"
#include "story/tutorial/world/TutorialMissionPopup.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"

using Command = Ostravins::Master::TutorialCommandType;
using Ostravins::TableDefines;

void TutorialWorldSequencer::Init() {
    auto* sheets = Quon::MasterManager::Instance()->Current();
    accessor = sheets->GetAccessor<Row>(TableDefines::TutorialWorldSequenceCrc32);
    missionNameAccessor =
        sheets->GetAccessor<Ostravins::Master::TutorialMissionName>(TableDefines::TutorialMissionNameCrc32);
    missionDatas = {std::make_shared<DailyMissionManager::DailyMissionData>()};
}

void TutorialWorldSequencer::SetTutorialManager(TutorialManager* mng) { tutorialManager = mng; }
void TutorialWorldSequencer::SetBattleSceneManager(BattleSceneManager* value) { bsm = value; }

void TutorialWorldSequencer::CreateMissionPopup(const engine::Template& popup) {
    missionPopup = popup.Make<TutorialMissionPopup>(bsm->BattleUI()->Object());
    missionPopup->Object()->SetAsLastSibling();
    missionPopup->Object()->SetActive(false);
}

void TutorialWorldSequencer::Start(std::uint32_t firstId) {
    isEndSequence = false;
    bsm->BattleUI()->SetButtonActive(false);
    RunCommand(curId = FirstIdToCurId(firstId));
}

void TutorialWorldSequencer::UpdateLogic() {
    // Also a battle that was left in the middle of its script; as its step was not read, it is fought again.
    if (isFinishBattle) isEndSequence = true;
    else if (CheckFinish()) CallNextCommand();
}

std::uint32_t TutorialWorldSequencer::FirstIdToCurId(std::uint32_t firstId) const {
    Row row;
    for (int i = 0; firstId > 1 && accessor && accessor->GetRow(i, row); ++i)
        if (row.Command == Command::RestartPoint && row.Arg == firstId) return row.ID + 1;
    return 0;
}

void TutorialWorldSequencer::RunCommand(std::uint32_t id) {
    Row next;
    if (!accessor || !accessor->FindUInt32(id, next)) {
        engine::LogWarning(engine::FormatText("the tutorial's battle has no row {0}", id));
        next = {};
        next.Command = Command::None;  // behind the last one nothing follows
        Row row;
        for (int i = 0; accessor && accessor->GetRow(i, row); ++i)
            if (row.ID > id && (next.Command == Command::None || row.ID < next.ID)) next = row;
        if (next.Command != Command::None) curId = next.ID;
    }
    sequence = next;
    switch (sequence.Command) {
        case Command::TipsWindow: return RunTipsWindow();
        case Command::RegisterDefeatEnemy: return RunRegisterDefeatEnemy();
        case Command::Guide:
            guidePoint = static_cast<std::uint8_t>(sequence.Arg);
            isFar = true;
            return bsm->StartTutorialGuide(guidePoint);
        case Command::SendRead: return tutorialManager->OnFinishStep();
        case Command::WaitSecond: waitTime = sequence.Arg / 1000.0; return;
        case Command::ClearAnim: return RunClearAnim();
        case Command::SetPlayerInvincible: return RunPlayerInvincible();
        case Command::FocusObj: return RunFocusObj();
        case Command::WaitEvent: return RunWaitEvent();
        case Command::ActivateMenuButton: return bsm->BattleUI()->ActivateMenuButton();
        case Command::End: return bsm->BackToHome(true);
        default: return;
    }
}

bool TutorialWorldSequencer::CheckFinish() {
    switch (sequence.Command) {
        case Command::TipsWindow: return !isOpenWindow;
        case Command::WaitDefeatEnemy:
            if (CheckFinishWaitDefeatEnemy()) return true;
            LeadBack();
            return false;
        case Command::WaitSecond: return (waitTime -= engine::Clock::Get().DeltaSeconds()) <= 0;
        case Command::WaitMissionWindow: return isMissionWindowClosed;
        case Command::ClearAnim: return !isRunningAnim;
        case Command::FocusObj: return isClickedFocusButton;
        case Command::WaitEvent: return CheckFinishWaitEvent();
        case Command::None:
        case Command::End: return false;
        default: return true;
    }
}

void TutorialWorldSequencer::RunPlayerInvincible() {
    Player* player = bsm ? bsm->PlayerManager()->GetControlPlayer() : nullptr;
    if (!player) return;
    sequence.Arg == 1 ? player->IncrInvincibleCount() : player->DecrInvincibleCount();
}

void TutorialWorldSequencer::RunWaitEvent() {
    waitLogicEventType = sequence.Arg5;
    ariseLogicEventTypeList.clear();
}

bool TutorialWorldSequencer::CheckFinishWaitEvent() {
    const bool hasCome =
        std::ranges::find(ariseLogicEventTypeList, waitLogicEventType) != ariseLogicEventTypeList.end();
    ariseLogicEventTypeList.clear();
    return hasCome;
}

// --- windows

void TutorialWorldSequencer::RunTipsWindow() {
    isOpenWindow = true;
    CommonUI::Instance()->OpenWindowModeTips(
        sequence.Arg, engine::Bind(this, &TutorialWorldSequencer::TipsCloseCallback));
}

void TutorialWorldSequencer::TipsCloseCallback() { PopupCloseCallback(); }

void TutorialWorldSequencer::PopupCloseCallback() {
    isOpenWindow = false;
    if (missionPopup) missionPopup->Object()->SetActive(false);
}

void TutorialWorldSequencer::RunGuideDialog(std::uint32_t tipsId, std::uint32_t animIndex) {
    const TableContainer& tables = *bsm->TableContainer();
    Ostravins::Master::TipsList tips;
    std::vector<std::uint32_t> titles, descs;
    std::vector<std::string> images;
    if (!TipsUI::GetTipsList(tables.TipsListAccessor().get(), tipsId, tips, titles, descs, images)) return;
    const auto first = [](const auto& sheet, const std::vector<std::uint32_t>& ids) {
        return sheet && !ids.empty() ? GameMessageUtil::GetMessage(*sheet, ids.front()) : "";
    };
    isOpenWindow = true;
    missionPopup->Object()->SetActive(true);
    missionPopup->SetWindowActive(true);
    missionPopup->SetParam(first(tables.TipsTitleAccessor(), titles), first(tables.TipsDescAccessor(), descs),
                           MessageText("Msg_Public_10000100"), images.empty() ? "" : images.front());
    missionPopup->StartAnim(animIndex);
    missionPopup->SetButtonCallback(engine::Bind(this, &TutorialWorldSequencer::PopupCloseCallback));
}

void TutorialWorldSequencer::RunFocusObj() {
    isClickedFocusButton = false;
    const std::string name = sequence.Arg4Value(*accessor);
    if (!engine::World::Get().FindObject(name)) engine::LogError("the tutorial finds nothing called " + name);
    CommonUI::Instance()->ButtonFocusGuide()->FocusButton(
        name, static_cast<std::int32_t>(sequence.Arg), static_cast<std::int32_t>(sequence.Arg2), true,
        Ostravins::Master::FocusAngleTypeEnumerate::Default,
        engine::Bind(this, &TutorialWorldSequencer::OnClickFocusButton));
}

void TutorialWorldSequencer::OnClickFocusButton() {
    CommonUI::Instance()->ButtonFocusGuide()->Close();
    isClickedFocusButton = true;
}

void TutorialWorldSequencer::RunClearAnim() {
    isRunningAnim = true;
    bsm->ShowMissionClearResult(engine::Bind(this, [this] { isRunningAnim = false; }));
}

// --- whom to beat

void TutorialWorldSequencer::RunRegisterDefeatEnemy() {
    registerDefeatEnemySequence = sequence;
    ReadyDefeatEnemy(sequence.Arg);
    isMissionWindowClosed = false;
    Ostravins::Master::TutorialMissionName name;
    const bool hasName = missionNameAccessor && missionNameAccessor->FindUInt32(sequence.Arg, name);
    missionDatas.front()->Setup(
        {.missionId = sequence.Arg,
         .clearAmount = sequence.Arg2,
         .targetId = sequence.Arg,
         .rewardType = static_cast<std::uint8_t>(Ostravins::RewardCategory::Exp),
         .rewardValue = sequence.Arg3,
         .type = Ostravins::DailyMissionType::DefeatEnemy,
         .isActiveArea = true,
         .missionName = hasName ? name.jaValue(*missionNameAccessor) : ""});
    bsm->BattleUI()->ResetDailyMission(missionDatas, true);
    bsm->DailyMissionManager()->SetTutorialMission(missionDatas);
}

void TutorialWorldSequencer::DefeatEnemy(std::uint32_t masterId) {
    const auto counted = tutorialEnemyDefeatNum.find(masterId);
    if (counted == tutorialEnemyDefeatNum.end()) return;
    ++counted->second;
    if (!CheckFinishWaitDefeatEnemy()) return;
    bsm->DailyMissionManager()->ClearMission(
        registerDefeatEnemySequence.Arg, engine::Bind(this, &TutorialWorldSequencer::OnCloseMissionWindow), true);
}

std::uint32_t TutorialWorldSequencer::GetDefeateEnemyNum(std::uint32_t masterId) const {
    const auto counted = tutorialEnemyDefeatNum.find(masterId);
    return counted == tutorialEnemyDefeatNum.end() ? 0 : counted->second;
}

bool TutorialWorldSequencer::CheckFinishWaitDefeatEnemy() {
    return GetDefeateEnemyNum(registerDefeatEnemySequence.Arg) >= registerDefeatEnemySequence.Arg2;
}

/// The arrow goes once he is there. Blows may drive him off again, to where nothing is to be seen.
void TutorialWorldSequencer::LeadBack() {
    constexpr float far = 20;
    if (!bsm || guidePoint == 0) return;  // the line may have broken
    const Player* player = bsm->PlayerManager()->GetControlPlayer();
    if (!player) return;
    const engine::Vec3 goal = bsm->MapManager()->GetWorldEnemySpawnPosition(guidePoint);
    if (!std::exchange(isFar, engine::Distance(player->Position(), goal) > far) && isFar)
        bsm->StartTutorialGuide(guidePoint);
}

void TutorialWorldSequencer::OnCloseMissionWindow() { isMissionWindowClosed = true; }
