/*
 * Carries out the tutorial rows that need the town: moving between scenes and screens, pointing at
 * rows of lists, sending the deck, opening functions. A CommandAction method starts a row, and
 * where a check exists it is polled until the row is done; the two meet in flags such as
 * isFinishApi and readyHomeScene. SetSceneHome has to come first, because the screen commands
 * reach the town through sceneHome. A CheckInConnect row lets the player roam and tests its
 * condition when he returns. If that row asks for a job level, a battle with daily missions shows
 * the level as one more goal.
 */
#include "story/tutorial/TutorialHomeSequencer.h"

#include "app/AppDelegator.h"
#include "app/UserDataContainer.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Storage.h"
#include "engine/World.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/blacksmith/list/HomeBlacksmithEquipSelectCtrl.h"
#include "home/blacksmith/materials/HomeBlacksmithEquipCompositeMaterial.h"
#include "home/blacksmith/parts/MaterialListItem.h"
#include "home/quest/orders/HomeDrinkMenu.h"
#include "home/town/FunctionRestrictionManager.h"
#include "home/town/HomeUIFooter.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/SceneHome.h"
#include "masterdata/BattleRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"

using Ostravins::Database::ClientDatabase, Quon::Sys::LevelManager;
namespace Container = Ostravins::WebApi::Container;
namespace Master = Ostravins::Master;
namespace Word = Master::TutorialHomeSequenceCommandEnumerate;
namespace Event = Master::TutorialHomeSequenceWaitTypeEnumerate;
namespace Entry = Master::TutorialHomeSequenceEntryUITypeEnumerate;
namespace Condition = Master::TutorialHomeSequenceCheckTypeEnumerate;

namespace {

constexpr float deckFadeTime = 0.5f;

/// The row of a list that was asked for; none if there is no such row.
engine::SceneObject* ObjectOf(engine::SceneObject* object) { return object; }
// A plain SceneObject pointer takes the overload above, since a non-template wins on an equal
// match; other row types come here and are asked for their Object().
template <class Row>
engine::SceneObject* ObjectOf(Row* row) {
    return row ? row->Object() : nullptr;
}

}  // namespace

// Without master data GetRows gives null. Start then finds no row and ends the sequence at once.
void TutorialHomeSequencer::Init() {
    readyHomeScene = isFinishApi = isFinishFadeout = false;
    accessor = GetRows(Ostravins::TableDefines::TutorialHomeSequenceCrc32);
    TutorialSequencer::Init();
}

// Raising readyHomeScene is what ends a waiting ToHomeScene row, through CheckFinishToHome.
void TutorialHomeSequencer::SetSceneHome(SceneHome* scene) {
    sceneHome = scene;
    readyHomeScene = true;
}

// Null while no town is known. The callers test for it, and then either keep waiting or do
// nothing.
HomeUIManager* TutorialHomeSequencer::Navigator() const { return sceneHome ? sceneHome->GetUIManager() : nullptr; }

// --- from scene to scene

void TutorialHomeSequencer::CommandActionAdventure(const Data& data) {
    using ReturnType = Ostravins::OstravinsSystemUtil::FacilityAdvType;
    // From the town the scene itself changes over to the story; from elsewhere the base class
    // jumps by the scene's name.
    if (sceneHome) sceneHome->ToAdventure(data.ArgUint, Ostravins::AdventureEndActionType::Tutorial, ReturnType::None);
    else TutorialSequencer::CommandActionAdventure(data);
    // The town goes away with this change, so a ToHomeScene row that follows has to wait for a new
    // SetSceneHome.
    isFinishAdv = readyHomeScene = false;
    sceneHome = nullptr;
}

void TutorialHomeSequencer::CommandActionToHome(const Data&) {
    // The flag alone is not enough. It is lowered by Init and by the commands that leave the town,
    // so it can still be up after the player went to a battle by himself.
    if (readyHomeScene && sceneHome) return;  // the player may have left it for a battle
    // Lowered before the jump, so that the row waits until the new town reports itself; left up,
    // CheckFinishToHome would pass at once.
    readyHomeScene = false;
    sceneHome = nullptr;
    LevelManager::JumpScene("Home", false, true, true);
}

// --- screens

void TutorialHomeSequencer::CommandActionEntryUI(const Data& data) {
    // The action runs once and is not repeated when a town appears later, so a ToHomeScene row has
    // to come before this one.
    if (!sceneHome) return;
    if (data.ArgCrc == Entry::TutorialNone) sceneHome->ToTutorialHomeMain();
    if (data.ArgCrc == Entry::BlacksmithTop) sceneHome->ToBlacksmith();
    if (data.ArgCrc == Entry::TutorialGacha) sceneHome->ToTutorialGacha();
    if (data.ArgCrc == Entry::GuildTop) sceneHome->ToHomeMain(false);
}

// Without a town the answer is no, and the script stands until there is one. WaitEntryUI rows
// share this test but start no change of screen themselves.
bool TutorialHomeSequencer::CheckFinishEntryUI() {
    HomeUIManager* navigator = Navigator();
    return navigator && navigator->IsIdleState();
}

// ArgUint goes to the front screen as it is, and the screen decides what it means. The command has
// no check, so the next row follows without a wait.
void TutorialHomeSequencer::CommandActionUICtrlEvent(const Data& data) {
    HomeUIManager* navigator = Navigator();
    if (const auto screen = navigator ? navigator->GetCurController<UIControllerBase>() : nullptr)
        screen->OnTutorialEvent(data.ArgUint);
}

bool TutorialHomeSequencer::CheckFinishCheckUIParam() {
    HomeUIManager* navigator = Navigator();
    const auto screen = navigator ? navigator->GetCurController<UIControllerBase>() : nullptr;
    if (!screen) return false;
    // Checks take no arguments, so the row is read from cacheMasterData, where RunCommand left it.
    const int value = screen->GetTutorialParam(cacheMasterData.ArgUint), wanted = cacheMasterData.ArgInt;
    // ArgInt2 picks the comparison. With ArgInt 3, a 0 wants exactly 3, a 1 wants 3 or more, and a
    // -1 wants 3 or fewer. With another number the row never finishes.
    switch (cacheMasterData.ArgInt2) {
        case 0: return value == wanted;
        case 1: return value >= wanted;
        case -1: return value <= wanted;
        default: return false;
    }
}

void TutorialHomeSequencer::CommandActionOverrideBtnAction(const Data& data) {
    engine::SceneObject* object = engine::World::Get().FindObject(data.ArgStr);
    auto* button = object ? object->GetInChildren<FlipButton>() : nullptr;
    if (!button || !sceneHome || data.ArgCrc != Master::TutorialMethodTypeEnumerate::RemoveUI) return;
    // The press comes later, when the sequencer may have moved on to other rows. That is why the
    // lambda uses the scene and nothing of the sequencer.
    button->Setup(engine::Bind(sceneHome, [scene = sceneHome.Get()] { scene->GetUIManager()->RemoveUI(); }));
}

void TutorialHomeSequencer::CommandActionFooterActive(const Data& data) {
    using Flag = HomeUIFooter::ButtonFlg;
    // A text other than these two, an empty one included, falls to Flag::None.
    CommonUI::Instance()->Footer()->SetFooterActive(
        data.ArgStr == "all"     ? Flag::All
        : data.ArgStr == "guild" ? Flag::Guild
                                 : Flag::None);
}

// --- rows of the front screen's list

void TutorialHomeSequencer::CommandActionFocusEquipItem(const Data& data) {
    // The type is tested before the controller is fetched as that type. On another screen the
    // command points at nothing. Which row is meant is left to the screen.
    if (auto* navigator = Navigator(); navigator && navigator->IsCurCtrlType<HomeBlacksmithEquipSelectCtrl>())
        FocusButton(
            ObjectOf(navigator->GetCurController<HomeBlacksmithEquipSelectCtrl>()->GetTutorialFocusEquipListItem()),
            data);
}

void TutorialHomeSequencer::CommandActionFocusCompositeItem(const Data& data) {
    // Works on the same screen as CommandActionFocusEquipItem, but asks it for a different row.
    if (auto* navigator = Navigator(); navigator && navigator->IsCurCtrlType<HomeBlacksmithEquipSelectCtrl>())
        FocusButton(
            ObjectOf(navigator->GetCurController<HomeBlacksmithEquipSelectCtrl>()->GetTutorialFocusCompositeListItem()),
            data);
}

void TutorialHomeSequencer::CommandActionFocusDrinkItem(const Data& data) {
    if (auto* navigator = Navigator(); navigator && navigator->IsCurCtrlType<HomeDrinkMenuCtrl>())
        FocusButton(ObjectOf(navigator->GetCurController<HomeDrinkMenuCtrl>()->GetTutorialFocusDrinkItem()), data);
}

/// Only shown: materials are held, not tapped, and the next row waits for how many there are.
void TutorialHomeSequencer::CommandActionFocusMaterialItem(const Data& data) {
    // FocusObject is given no click callback, unlike FocusButton, and the command has no check.
    // The row is therefore over at once, and the guide stays until something closes it, such as a
    // FocusClose row.
    HomeUIManager* navigator = Navigator();
    if (!navigator || !navigator->IsCurCtrlType<HomeBlacksmithEquipCompositeMaterialCtrl>()) return;
    const auto screen = navigator->GetCurController<HomeBlacksmithEquipCompositeMaterialCtrl>();
    engine::SceneObject* row = ObjectOf(screen->GetTutorialFocusMaterialListItem(data.ArgUint));
    if (!row) return;
    isClickedFocusButton = false;
    // ArgUint has been spent on finding the material, so the fourth argument, which FocusButton
    // takes from ArgUint == 0, is fixed at true here.
    CommonUI::Instance()->ButtonFocusGuide()->FocusObject(row, data.ArgInt, data.ArgInt2, true, data.ArgCrc);
}

// --- what is kept

void TutorialHomeSequencer::CommandActionSendDeckSet(const Data&) {
    HomeUIManager* navigator = Navigator();
    auto* room = navigator ? navigator->GetCurGroup<HomeUIMyRoomGroup>() : nullptr;
    // Without a room both flags are up, and CheckFinishSendDeckSet passes at once. With a room
    // both are down, and each is raised by its own callback. This has to happen before the fade
    // and the call start, or a quick callback would be overwritten.
    isFinishApi = isFinishFadeout = !room;
    if (!room) return;  // decks are changed only there
    CommonUI::Instance()->SetHeaderActive(false);
    CommonUI::Instance()->SetFooterActive(false);
    room->DestroyInstance();
    CommonUI::Instance()->FadeCtrl()->FadeOut(deckFadeTime, engine::Bind(this, [this] { isFinishFadeout = true; }));
    // Runs beside the fade, and the row ends with the slower of the two. The room was found
    // through Navigator, so sceneHome is set here.
    sceneHome->DeckManager()->SetDeckApi(engine::Bind(this, [this] { isFinishApi = true; }), 0);
}

void TutorialHomeSequencer::CommandActionReleaseFuncWindow(const Data& data) {
    const auto& sheet = AppDelegator::Instance()->TableContainer()->FunctionRestrictionAccessor();
    if (!sceneHome || !sheet) return;
    FunctionRestrictionManager& functions = *sceneHome->FunctionRestrictionManager();
    // The release comes first, because the footer's locks and the message below are both taken
    // from this state.
    functions.ReleaseFunction(data.ArgUint, *sheet);
    CommonUI::Instance()->Footer()->SetButtonLock(functions);
    // Falls when the dialog has finished closing, not when its button is pressed, so the dialog is
    // gone before the flag says so.
    isOpenWindow = true;
    HomeUIDialog* dialog = sceneHome->Dialog();
    dialog->OpenMessageSingleDialog(
        MessageText("Msg_Tutorial_10000200"),
        MessageText("Msg_Tutorial_10000300", functions.GetReleaseFunctionMsg(data.ArgUint, *sheet)),
        MessageText("Msg_Public_10000100"), engine::Bind(this, [this, dialog] {
            dialog->CloseMessageDialog(engine::Bind(this, [this] { isOpenWindow = false; }));
        }));
}

// Once the mark is deleted, CheckQuestClear has to rely on the quests in the client database.
void TutorialHomeSequencer::CommandActionRemovePlayerPrefsKey(const Data&) {
    auto& settings = engine::Settings::Get();
    if (!settings.Has(questClearPrefsKey)) return;
    settings.Delete(questClearPrefsKey);
    settings.Save();
}

// Saved at once, so that the mark outlasts the end of the program.
void TutorialHomeSequencer::OnQuestClear() {
    auto& settings = engine::Settings::Get();
    settings.SetInt(questClearPrefsKey, 1);
    settings.Save();
}
// The mark on the device answers first. Without it, one quest with a count of clears other than
// zero is enough; an empty list means no.
bool TutorialHomeSequencer::CheckQuestClear() {
    if (engine::Settings::Get().Has(questClearPrefsKey)) return true;
    // The program may have ended before the result was shown.
    engine::List<Container::QuestBody> quests;
    ClientDatabase::GetDBQuest(Ostravins::Database::DBQuestGroup::Type::Default)->GetQuestBodys(quests);
    return std::ranges::any_of(quests, [](const auto& quest) { return quest.clears != 0; });
}

// --- the gate on the way back to the town

void TutorialHomeSequencer::OnLogicEvent(std::uint32_t eventType) {
    // A cleared quest counts whichever row is running. It goes to the settings because the list of
    // events is emptied by the rows that wait.
    if (eventType == Event::QuestClear) OnQuestClear();
    else TutorialSequencer::OnLogicEvent(eventType);
}

// True tells the caller to leave the next move to the tutorial. The event is taken up by the next
// CheckFinishCheckInConnect, which either lets the script go on or calls JumpNextScene itself.
bool TutorialHomeSequencer::OnJumpConnect() {
    if (cacheMasterData.Command != Word::CheckInConnect) return false;
    TutorialSequencer::OnLogicEvent(Event::JumpConnect);
    return true;
}

// An unknown type counts as not met, so the player is let go again on each return and the script
// stays where it is.
bool TutorialHomeSequencer::IsConditionMet() const {
    switch (cacheMasterData.ArgCrc) {
        case Condition::None: return true;
        case Condition::FirstQuestClear: return CheckQuestClear();
        case Condition::JobLv:
            return CheckJobLv(static_cast<Ostravins::TutorialMilestoneLevelId>(cacheMasterData.ArgInt));
        default: return false;
    }
}

/// While it waits the player is free.
bool TutorialHomeSequencer::CheckFinishCheckInConnect() {
    if (bsm && missionData) CheckClearJobLvMission();
    // CheckFinishWaitEvent empties the list of events, so it is called once and its result kept.
    // The condition, which may read the database, is tested just on a return.
    const bool isBack = CheckFinishWaitEvent(), isPassed = isBack && IsConditionMet();
    UserDataContainer::Instance()->SetIsTutorialSequencing(isPassed);
    // He is back too early, say with level 5 where 6 is asked for. He goes on to the next scene,
    // and the row waits for his next return.
    if (isBack && !isPassed) LevelManager::JumpNextScene();
    return isPassed;
}

// Zero stands for no defines or no such place in them; CheckJobLv then lets any level pass.
std::uint32_t TutorialHomeSequencer::GetTargetJobLv(Ostravins::TutorialMilestoneLevelId id) {
    const TableContainer& tables = *AppDelegator::Instance()->TableContainer();
    Master::SystemDefinesMaster defines;
    if (!tables.GetSystemDefines(defines)) return 0;
    const auto levels = defines.TutorialMilestoneLevelValue(tables.Sheet<Master::SystemDefinesMaster>());
    const auto index = static_cast<std::size_t>(id);
    // If the table held 3 and 6, OpenQuest, at place 1, would give 6. A negative id turns into a
    // huge index and fails the same test.
    return index < levels.size() ? levels[index] : 0;
}

// Looks at the one job that the user's record names by jID, not at the best of his jobs.
bool TutorialHomeSequencer::CheckJobLv(Ostravins::TutorialMilestoneLevelId id) {
    Container::UserMain user;
    Container::Job job;
    if (ClientDatabase::MyAccount()->GetUserMain(user)) ClientDatabase::MyAccount()->GetFittingJob(user.jID, job);
    return job.jLV >= GetTargetJobLv(id);
}

// --- the level that is asked for, as a goal of the battle

std::uint32_t TutorialHomeSequencer::BattleLevel() const {
    // The callers make sure that bsm is set. Without a controlled player the level counts as 0.
    const ::Player* player = bsm->PlayerManager()->GetControlPlayer();
    return player ? player->ParamContainer()->Level() : 0;
}

void TutorialHomeSequencer::SetBattleSceneManager(BattleSceneManager* manager) {
    bsm = manager;
    // Quests have no goals of the day.
    if (cacheMasterData.Command == Word::CheckInConnect && cacheMasterData.ArgCrc == Condition::JobLv &&
        bsm->DailyMissionManager())
        SetJobLvMission();
}

// With level 4 and a target of 6 the goal starts at 4 of 6. With level 7 it is entered as cleared
// from the start.
void TutorialHomeSequencer::SetJobLvMission() {
    const std::uint32_t level = BattleLevel(),
                        target =
                            GetTargetJobLv(static_cast<Ostravins::TutorialMilestoneLevelId>(cacheMasterData.ArgInt));
    missionData = std::make_shared<DailyMissionManager::DailyMissionData>();
    missionData->Setup(
        {.missionId = tutorialDailyMissionId,
         .curCount = level,
         .clearAmount = target,
         .type = Ostravins::DailyMissionType::TutorialJobLv,
         .isCleared = level >= target,
         .isActiveArea = true,
         .missionName = MessageText("Msg_Tutorial_10000700", target)});
    bsm->DailyMissionManager()->AddMission(missionData);
    // Comes after AddMission, because the display is given the manager's whole list and would
    // otherwise lack the new goal.
    bsm->BattleUI()->ResetDailyMission(bsm->DailyMissionManager()->MissionDataList(), false);
}

void TutorialHomeSequencer::OnLevelUp() {
    if (!missionData || !bsm) return;
    // UpdateCount gets the difference: a stored 4 and a new level of 6 make 2.
    missionData->UpdateCount(BattleLevel() - missionData->CurCount());  // it may be several at once
    bsm->BattleUI()->UpdateDailyMission(*missionData);
}

// Needs both bsm and missionData, which the caller has tested. Dropping missionData afterwards
// means the goal is cleared once, and later level-ups are ignored.
void TutorialHomeSequencer::CheckClearJobLvMission() {
    if (BattleLevel() < missionData->ClearAmount()) return;
    bsm->DailyMissionManager()->ClearMission(missionData->MissionId(), nullptr, true);
    missionData = nullptr;
}

// The goal belongs to this one battle. The next SetBattleSceneManager makes a new one if the row
// still waits for a level.
void TutorialHomeSequencer::OnEndBattleScene() {
    bsm = nullptr;
    missionData = nullptr;
}
