/*
 * Keeps one bit for each feature, built from rows that pair a story step with a mask. Setup starts
 * from zero and takes in what the player's stories have reached; ReleaseFunction then adds what
 * one further step opens, and no bit is cleared before the next Setup. FuncType, the bits of Flg
 * and the entries of messageIds share one numbering, so a change in one has to be made in all
 * three.
 */
#include "home/town/FunctionRestrictionManager.h"

#include <vector>

#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/ShopRows.h"
#include "webapi/PlayerRecords.h"

using Ostravins::Master::FunctionRestriction;
using Tavro::NameId;

namespace {

/// What tells of each feature's release.
const std::vector<std::uint32_t> messageIds[] = {
    {NameId("Msg_Tutorial_10000406")}, {NameId("Msg_Tutorial_10000406")}, {NameId("Msg_Tutorial_10000401")},
    {NameId("Msg_Tutorial_10000402")}, {NameId("Msg_Tutorial_10000400"), NameId("Msg_Tutorial_10000412")},
    {NameId("Msg_Tutorial_10000408")}, {NameId("Msg_Tutorial_10000403")}, {NameId("Msg_Tutorial_10000409")},
    {NameId("Msg_Tutorial_10000410")}, {NameId("Msg_Tutorial_10000411")}};

template <class F>
void EachRow(const FunctionRestrictionManager::Accessor& accessor, F use) {
    for (int i = 0; i < accessor.NumOfRows(); ++i)
        if (FunctionRestriction row{}; accessor.GetRow(i, row)) use(row);
}

}  // namespace

void FunctionRestrictionManager::Setup(const Accessor& accessor,
                                       const engine::List<Ostravins::WebApi::Container::Story>& stories) {
    releaseFunctionFlg = 0;
    EachRow(accessor, [&](const FunctionRestriction& row) {
        if (Ostravins::OstravinsSystemUtil::IsOnEventStoryStep(row.ReleaseEventID, stories))
            releaseFunctionFlg |= row.Flg;
    });
}

void FunctionRestrictionManager::ReleaseFunction(std::uint32_t eventStoryId, const Accessor& accessor) {
    EachRow(accessor, [&](const FunctionRestriction& row) {
        if (row.ReleaseEventID == eventStoryId) releaseFunctionFlg |= row.Flg;
    });
}

std::string FunctionRestrictionManager::GetFunctionName(FuncType type) {
    // The first message doubles as the feature's name. Max has no entry and must not come in here.
    return GameMessageUtil::GetMessage(messageIds[static_cast<std::size_t>(type)].front());
}

std::string FunctionRestrictionManager::GetReleaseFunctionMsg(std::uint32_t eventStoryId,
                                                              const Accessor& accessor) const {
    std::string text;
    bool isFound = false;
    EachRow(accessor, [&](const FunctionRestriction& row) {
        // Only the first row of a step gives the text, whereas ReleaseFunction takes in every row
        // of it.
        if (isFound || row.ReleaseEventID != eventStoryId) return;
        isFound = true;
        for (std::size_t feature = 0; feature < std::size(messageIds); ++feature) {
            // A Flg of 0x18 has bits 3 and 4 set, so it gives the one message of Shop and then the
            // two of BlackSmith.
            if (!(row.Flg >> feature & 1)) continue;
            for (const std::uint32_t id : messageIds[feature])
                text += (text.empty() ? "" : "\n") + GameMessageUtil::GetMessage(id);
        }
    });
    return text;
}
