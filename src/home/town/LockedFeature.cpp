/*
 * Marks the buttons of features that aren't released yet and tells the player what releases them.
 * Set puts the component on a button and switches it on or off; LetsIn is the gate to a feature
 * and calls Tell when it is shut. Tell opens a dialog whose text comes from WhatReleases, which
 * follows the tutorial steps in the master data up to the one that releases the feature.
 */
#include "home/town/LockedFeature.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/Accessor.h"
#include "masterdata/Keywords.h"
#include "masterdata/MasterManager.h"
#include "masterdata/ShopRows.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "story/tutorial/TutorialHomeSequencer.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"
#include "webapi/SocialRecords.h"

REGISTER_COMPONENT(LockedFeature)

using namespace Ostravins;

namespace {

// True once at least one world has been started; it chooses between two texts for a player whose
// level is high enough.
bool HasSeenWorld() {
    using Database::ClientDatabase;
    engine::List<WebApi::Container::WorldBody> worlds{};
    ClientDatabase::GetDBWorld(Database::DBWorldGroup::Type::Default)->GetWorldBodys(worlds);
    return std::ranges::any_of(worlds, [](const auto& world) { return world.starts > 0; });
}

}  // namespace

/// The steps of the guide release features, and some of them wait for a job level.
std::string LockedFeature::WhatReleases(FuncType feature) {
    using Command = Master::TutorialHomeSequenceCommandEnumerate::Type;
    namespace Check = Master::TutorialHomeSequenceCheckTypeEnumerate;
    std::uint32_t event = 0;
    const auto& features = AppDelegator::Instance()->TableContainer()->FunctionRestrictionAccessor();
    Master::FunctionRestriction release{};
    // Flg holds one bit for each feature, so one row can release several: 6 is binary 110 and
    // covers features 1 and 2. If more than one row has the bit, the last one counts.
    for (int i = 0; features && features->GetRow(i, release); ++i)
        if (release.Flg >> static_cast<int>(feature) & 1) event = release.ReleaseEventID;

    const auto* sheets = Quon::MasterManager::Instance()->Current();
    const auto steps =
        sheets ? sheets->GetAccessor<Master::TutorialSequence>(TableDefines::TutorialHomeSequenceCrc32) : nullptr;
    // Overwritten by each check on the way, so what is left at the end is the last condition
    // before the release. It stays empty if no such check comes first.
    std::string condition;
    Master::TutorialSequence row{};
    for (int i = 0; steps && steps->GetRow(i, row); ++i) {
        if (row.Command == Command::CheckInConnect && row.ArgCrc == Check::JobLv) {
            const auto id = static_cast<TutorialMilestoneLevelId>(row.ArgInt);
            // The guide looks at the level on the way home from a fight.
            condition = TutorialHomeSequencer::CheckJobLv(id)
                            ? MessageText(HasSeenWorld() ? "MsgVisitWorldAgain" : "MsgVisitWorld")
                            : MessageText("Msg_Tutorial_10000700", TutorialHomeSequencer::GetTargetJobLv(id));
        }
        if (row.Command == Command::CheckInConnect && row.ArgCrc == Check::FirstQuestClear)
            condition = MessageText("Msg_Tutorial_10000701");
        // Just the low 16 bits of the event are compared: 0x10005 matches a step whose ArgUint is
        // 5.
        if (row.Command == Command::SendRead && row.ArgUint == (event & 0xFFFF)) break;
    }
    return condition;
}

void LockedFeature::Set(FlipButton* button, FuncType type, bool isLocked) {
    if (!button) return;
    auto* lock = button->Object()->Get<LockedFeature>();
    // Added once and then reused; unlocking disables the component but leaves it on the button.
    if (!lock) lock = button->Object()->Add<LockedFeature>();
    lock->feature = type;
    lock->SetEnabled(isLocked);
}

void LockedFeature::Tell(FuncType feature) {
    CommonUI::Instance()->SetFixedDialogRoot();
    CommonUI::Instance()->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
        FunctionRestrictionManager::GetFunctionName(feature), WhatReleases(feature), MessageText("Msg_Public_10000100"),
        nullptr);
}

bool LockedFeature::LetsIn(const FunctionRestrictionManager& features, FuncType type) {
    // A released feature passes without a dialog. False means that Tell has already told the
    // player why, so the caller needs no message of its own.
    if (features.IsReleaseFunction(type)) return true;
    Tell(type);
    return false;
}
