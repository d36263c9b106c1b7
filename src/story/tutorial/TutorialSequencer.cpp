/*
 * Plays a script kept as rows of a master data sheet, each a command with arguments. Start looks
 * up where the step begins and runs that row; UpdateLogic runs the following ones as long as the
 * current row's check passes, and the first id without a row ends the script. The table in Find
 * joins a command to the action that starts it and the check that is polled afterwards. Checks
 * read the current row from cacheMasterData, and reports from outside gather in
 * ariseLogicEventTypeList. Derived classes override the commands that need a scene.
 */
#include "story/tutorial/TutorialSequencer.h"

#include <algorithm>

#include "app/UserDataContainer.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "framework/LevelManager.h"
#include "masterdata/Accessor.h"
#include "masterdata/Keywords.h"
#include "masterdata/MasterManager.h"
#include "masterdata/StoryRows.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"

using Ostravins::Database::ClientDatabase, Quon::Sys::LevelManager;
namespace Container = Ostravins::WebApi::Container;
namespace Master = Ostravins::Master;
namespace Word = Master::TutorialHomeSequenceCommandEnumerate;
namespace Event = Master::TutorialHomeSequenceWaitTypeEnumerate;
namespace SkipCheck = Master::TutorialSkipCheckTypeEnumerate;
namespace Param = Master::TutorialParamTypeEnumerate;

/// What a command does, and what it waits for. Without the one it does nothing, without the other it is done at once.
struct TutorialSequencer::Command {
    std::uint32_t id = 0;
    // Called through ->*, a pointer to a virtual method still reaches the derived class's
    // override, so one table serves the derived sequencers too.
    void (TutorialSequencer::*action)(const Data&) = nullptr;
    bool (TutorialSequencer::*check)() = nullptr;
};

const TutorialSequencer::Command& TutorialSequencer::Find(std::uint32_t command) {
    using T = TutorialSequencer;
    // An entry with two values leaves check at null: SendRead, for example, goes on without
    // waiting for the server.
    static constexpr Command none,
        commands[] = {
            {Word::SendRead, &T::CommandActionSendRead},
            {Word::Adventure, &T::CommandActionAdventure, &T::CheckFinishAdventure},
            {Word::Tips, &T::CommandActionTips, &T::CheckFinishTips},
            {Word::ToHomeScene, &T::CommandActionToHome, &T::CheckFinishToHome},
            {Word::EntryUI, &T::CommandActionEntryUI, &T::CheckFinishEntryUI},
            {Word::WaitEntryUI, nullptr, &T::CheckFinishEntryUI},
            {Word::FocusObj, &T::CommandActionFocusUI, &T::CheckFinishFocusObj},
            {Word::WaitEvent, &T::CommandActionWaitEvent, &T::CheckFinishWaitEvent},
            {Word::SendDeckSet, &T::CommandActionSendDeckSet, &T::CheckFinishSendDeckSet},
            {Word::ReleaseFuncWindow, &T::CommandActionReleaseFuncWindow, &T::CheckFinishReleaseFuncWindow},
            {Word::RemovePlayerPrefsKey, &T::CommandActionRemovePlayerPrefsKey},
            {Word::ActiveHeaderAndFooter, &T::CommandActionActiveHeaderAndFooter},
            {Word::FocusEquipItem, &T::CommandActionFocusEquipItem, &T::CheckFinishFocusObj},
            {Word::FocusCompositeItem, &T::CommandActionFocusCompositeItem, &T::CheckFinishFocusObj},
            {Word::FocusMaterialItem, &T::CommandActionFocusMaterialItem},
            {Word::FocusDrinkItem, &T::CommandActionFocusDrinkItem, &T::CheckFinishFocusObj},
            {Word::NameEdit, &T::CommandActionNameEdit, &T::CheckFinishNameEdit},
            {Word::AvatarEdit, &T::CommandActionAvatarEdit, &T::CheckFinishAvatarEdit},
            {Word::UICtrlEvent, &T::CommandActionUICtrlEvent},
            {Word::SetParam, &T::CommandActionSetParam},
            {Word::OverrideBtnAction, &T::CommandActionOverrideBtnAction},
            {Word::FooterActive, &T::CommandActionFooterActive},
            {Word::CheckUIParam, nullptr, &T::CheckFinishCheckUIParam},
            {Word::FocusClose, &T::CommandActionFocusClose},
            {Word::CheckInConnect, &T::CommandActionCheckInConnect, &T::CheckFinishCheckInConnect},
            {Word::BackKeyEnable, &T::CommandActionBackKeyEnable}};
    const auto* found = std::ranges::find(commands, command, &Command::id);
    // A word that is not in the table is passed over. RestartPoint is one of them, so the script
    // runs from one step straight into the next.
    return found == std::end(commands) ? none : *found;
}

// Null while no master data is loaded; the readers of accessor test for that and end the sequence.
std::shared_ptr<const TutorialSequencer::Rows> TutorialSequencer::GetRows(std::uint32_t sheetId) {
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    return sheets ? sheets->GetAccessor<Master::TutorialSequence>(sheetId) : nullptr;
}

void TutorialSequencer::Init() {
    isFinishAdv = isOpenWindow = false;
    ariseLogicEventTypeList.clear();
}

// --- the list

void TutorialSequencer::Start(std::uint32_t firstId) {
    // If no step is left to play, curId is 0, and without a row of that id RunCommand ends the
    // sequence right away.
    isEndSequence = false;
    curId = FirstIdToCurId(firstId);
    UserDataContainer::Instance()->SetIsTutorialSequencing(true);
    RunCommand(curId);
}

/// After the row that marks the step; the step is skipped if the player is past what it teaches.
std::uint32_t TutorialSequencer::FirstIdToCurId(std::uint32_t firstId) {
    Master::TutorialSequence row;
    // Rows are visited by their place in the sheet, not by ID, and the search never turns back.
    // Marks of later steps therefore have to stand further down.
    for (int i = 0; accessor && accessor->GetRow(i, row); ++i) {
        if (row.Command != Word::RestartPoint || row.ArgUint != firstId) continue;
        // A mark with ID 40 starts the script at row 41.
        if (IsPlayed(row)) return row.ID + 1;
        // The skipped step is reported as read, and the search goes on for the next: if step 7 has
        // nothing to teach, the mark of step 8 is looked for below it.
        tutorialManager->OnFinishStep(firstId++);
    }
    return 0;
}

// True means that the step is to be played. HaveItem wants the item to be there still; Drank also
// wants no limited effect to be running. Other marks are always played. If 3 are asked for and 2
// are left, the step is skipped.
bool TutorialSequencer::IsPlayed(const Master::TutorialSequence& restartPoint) const {
    const bool needsItem = restartPoint.ArgCrc == SkipCheck::HaveItem || restartPoint.ArgCrc == SkipCheck::Drank;
    return (!needsItem || HasItem(restartPoint.ArgUint2, restartPoint.ArgInt)) &&
           (restartPoint.ArgCrc != SkipCheck::Drank || !HasLimitedEffect());
}

bool TutorialSequencer::HasItem(std::uint32_t itemId, int num) {
    engine::List<Container::Item> items;
    if (!ClientDatabase::MyAccount()->GetItems(items)) return false;
    const auto item = std::ranges::find(items, itemId, &Container::Item::iID);
    // A negative number asks just for an entry, whatever its count. It is tested before the cast,
    // which would turn -1 into a huge number that nobody owns.
    return item != items.end() && (num < 0 || item->num >= static_cast<std::uint32_t>(num));
}

// Also false when the effects can't be read, so a Drank step is then decided by the item alone.
bool TutorialSequencer::HasLimitedEffect() {
    engine::List<Container::LimitedEffect> effects;
    return ClientDatabase::MyAccount()->GetLimitedEffects(effects) && !effects.empty();
}

void TutorialSequencer::RunCommand(std::uint32_t id) {
    Master::TutorialSequence row;
    if (!accessor || !accessor->FindUInt32(id, row)) {
        // A missing id is the one end of a script, so a gap in the numbering cuts off the rows
        // behind it.
        isEndSequence = true;
        return;
    }
    const Data data{row.Command, row.ArgUint, row.ArgStrValue(accessor.get()), row.ArgInt, row.ArgInt2, row.ArgCrc};
    if (const auto action = Find(data.Command).action) (this->*action)(data);
    // Set after the action, which gets the new row as its argument; until then cacheMasterData
    // still holds the row before it.
    cacheMasterData = data;
}

// Rows that are done at once are worked off in a single call, up to the first that has to wait.
// The end is tested first, because cacheMasterData keeps the last row that ran, and its check
// could pass again.
void TutorialSequencer::UpdateLogic() {
    while (!isEndSequence && CheckFinish()) RunCommand(++curId);
}

bool TutorialSequencer::CheckFinish() {
    const auto check = Find(cacheMasterData.Command).check;
    return !check || (this->*check)();
}

// --- commands that need no scene

void TutorialSequencer::CommandActionSendRead(const Data& data) { tutorialManager->OnFinishStep(data.ArgUint); }

// JumpScene is given no story, so the id and what follows the story are left in UserDataContainer
// before the jump.
void TutorialSequencer::CommandActionAdventure(const Data& data) {
    UserDataContainer& next = *UserDataContainer::Instance();
    next.SetAdvId(data.ArgUint);
    next.SetAdvEndActionType(Ostravins::AdventureEndActionType::Tutorial);
    LevelManager::JumpScene("Adventure", false, true, false);
    isFinishAdv = false;
}

void TutorialSequencer::CommandActionTips(const Data& data) {
    // Raised before the window opens, so that a callback which comes early is not overwritten.
    isOpenWindow = true;
    CommonUI::Instance()->OpenWindowModeTips(data.ArgUint, engine::Bind(this, [this] { isOpenWindow = false; }));
}

void TutorialSequencer::CommandActionToHome(const Data&) { LevelManager::JumpScene("Home", false, true, false); }

void TutorialSequencer::CommandActionFocusUI(const Data& data) {
    // Lowered before the search as well, since FocusButton leaves the flag alone when there is no
    // object, and a click on an earlier button would still stand.
    isClickedFocusButton = false;
    engine::SceneObject* object = engine::World::Get().FindObject(data.ArgStr);
    // The commonest cause of a script that stands still.
    if (!object) engine::LogWarning("the tutorial points at \"" + data.ArgStr + "\", which isn't there");
    FocusButton(object, data);
}

// Shared with the commands that point at rows of a list, which pass null when the row isn't there;
// then no guide is shown.
void TutorialSequencer::FocusButton(engine::SceneObject* object, const Data& data) {
    if (!object) return;
    isClickedFocusButton = false;
    CommonUI::Instance()->ButtonFocusGuide()->FocusButton(
        object, data.ArgInt, data.ArgInt2, data.ArgUint == 0, data.ArgCrc,
        engine::Bind(this, &TutorialSequencer::OnClickFocusButton));
}

// Closes the guide first; the raised flag then records the click for the check of the row.
void TutorialSequencer::OnClickFocusButton() {
    CommonUI::Instance()->ButtonFocusGuide()->Close();
    isClickedFocusButton = true;
}

void TutorialSequencer::CommandActionFocusClose(const Data&) { CommonUI::Instance()->ButtonFocusGuide()->Close(); }

// What was reported before this row began doesn't count, so an old event can't end the wait.
void TutorialSequencer::CommandActionWaitEvent(const Data& data) {
    waitLogicEventType = data.ArgCrc;
    ariseLogicEventTypeList.clear();
}

bool TutorialSequencer::CheckFinishWaitEvent() {
    // Takes the whole list, including events that nobody waits for. With A and B in it and B
    // awaited, the first call says yes and a second says no, so call it once per update.
    return std::ranges::count(std::exchange(ariseLogicEventTypeList, {}), waitLogicEventType) > 0;
}

void TutorialSequencer::CommandActionActiveHeaderAndFooter(const Data& data) {
    // Only 1 shows them; 0 and any other number hide both.
    CommonUI::Instance()->SetHeaderActive(data.ArgUint == 1);
    CommonUI::Instance()->SetFooterActive(data.ArgUint == 1);
}

void TutorialSequencer::CommandActionSetParam(const Data& data) {
    UserDataContainer& flags = *UserDataContainer::Instance();
    // Here any number but 0 counts as yes. An unknown ArgCrc changes nothing.
    const bool value = data.ArgUint != 0;
    if (data.ArgCrc == Param::GuideWorldMode) flags.SetisGuideWorldMode(value);
    if (data.ArgCrc == Param::SkipNews) flags.SetIsSkipNews(value);
    if (data.ArgCrc == Param::CheckJobLv) flags.SetIsCheckJobLv(value);
}

void TutorialSequencer::CommandActionCheckInConnect(const Data&) {
    // The event is fixed here and not taken from ArgCrc, which holds the condition for this
    // command.
    waitLogicEventType = Event::JumpConnect;
    // Emptied before the event may be added below; the other way round it would be lost, and the
    // player would stand in that scene.
    ariseLogicEventTypeList.clear();
    // That scene has handed over already.
    if (LevelManager::CurrentSceneName() == LevelManager::ConnectSceneName)
        ariseLogicEventTypeList.push_back(Event::JumpConnect);
}

void TutorialSequencer::CommandActionBackKeyEnable(const Data& data) {
    UserDataContainer::Instance()->SetIsTutorialBackKeyEnable(data.ArgUint == 1);
}
