#include "localworld/game/Members.h"

#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/ActorUtility.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/relay/RoomTables.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"

namespace localworld {

FriendState StateOf(const Account* viewer, std::uint32_t other) {
    const auto* bond = viewer ? Find(viewer->bonds, [&](const auto& one) { return one.uID == other; }) : nullptr;
    if (!bond || (bond->fState == Asking && std::ranges::count(viewer->blocked, other) > 0)) return Stranger;
    return static_cast<FriendState>(bond->fState);
}

Container::UserData Portrait(const Account& account, const Account* viewer) {
    const Container::UserMain& user = account.user;
    const auto* job = Find(account.jobs, [&](const auto& one) { return one.jID == user.jID; });
    const std::uint32_t dID = job ? job->dID : 0;
    const auto* deck = Find(account.decks, [&](const auto& one) { return one.jID == user.jID && one.dID == dID; });
    const auto piece = [&](std::int64_t eAid) -> List<std::uint32_t> {
        const auto* found = Find(account.equipments, [&](const auto& one) { return one.eAid == eAid; });
        return found ? List<std::uint32_t>{found->iID, found->eLV, found->syLV, found->coLV}
                     : List<std::uint32_t>{0u, 0u, 0u, 0u};
    };
    const auto runes = [&](std::uint32_t position) -> List<std::uint32_t> {
        const auto* set = Find(account.decksrunes, [&](const auto& one) {
            return one.jID == user.jID && one.dID == dID && one.slot == position;
        });
        const auto item = [&](std::int64_t srAid) {
            const auto* rune = Find(account.srunes, [&](const auto& one) { return one.srAid == srAid; });
            return rune ? rune->iID : 0u;
        };
        return set ? List<std::uint32_t>{item(set->sr1), item(set->sr2), item(set->sr3)}
                   : List<std::uint32_t>{0u, 0u, 0u};
    };
    std::vector<std::int64_t> passives;
    for (const auto& skill : account.pskills)
        if (skill.sLV > 0)
            passives.push_back(
                static_cast<std::int64_t>(OstravinsSharedUtil::GenerateIdFromGroupAndLevel(skill.sID, skill.sLV)));
    const auto* bond = viewer ? Find(viewer->bonds, [&](const auto& one) { return one.uID == account.Id(); }) : nullptr;
    const FriendState state = StateOf(viewer, account.Id());
    const Container::Deck worn = deck ? *deck : Container::Deck{};
    return {
        .uID = account.Id(),
        .uName = user.uName,
        .geID = user.geID,
        .hID = user.hID,
        .hcID = user.hcID,
        .scID = user.scID,
        .ecID = user.ecID,
        .voID = user.voID,
        .hidehelm = worn.IsHideHacs(),
        .jID = user.jID,
        .jLV = job ? job->jLV : 1,
        .score = user.score,
        .gRank = user.gRank,
        .gPoint = user.gPoint,
        .greeting = user.greeting,
        .tOL = account.IsResident() ? Now() : account.login.lastlogin,  // residents are always about
        .slot1 = piece(worn.slot1),
        .slot2 = piece(worn.slot2),
        .slot3 = piece(worn.slot3),
        .slot4 = piece(worn.slot4),
        .ac1 = piece(worn.ac1),
        .ac2 = piece(worn.ac2),
        .ac3 = piece(worn.ac3),
        .srunes1 = runes(1),
        .srunes2 = runes(2),
        .srunes3 = runes(3),
        .srunes4 = runes(4),
        .pskills = passives,
        .fState = state,
        .fPoint = bond ? bond->fPoint : 0,
        .nu = state != Stranger ? bond->nu : 0,  // of a blocked player's request nothing shows
        .userKey = account.publisherID,
        .lTime = user.lTime,
        .fmID = user.fmID,
        .tRcv = bond ? bond->tRcv : 0};
}

void ShowRises(const Visit& visit, const Room& room, std::vector<Container::UserData>& users) {
    for (Container::UserData& user : users)
        if (const Room::Member* member = room.Find(user.uID);
            member && member->level != 0 && user.uID != visit.player->Id())
            user.jLV = member->level, user.score = member->power;
}

List<Container::Equipment> SubEquipsOf(const Account& account) {
    std::vector<Container::Equipment> carried;
    const auto* job = Find(account.jobs, [&](const auto& one) { return one.jID == account.user.jID; });
    for (const Container::SubDeck& sub : account.subdecks)
        if (job && sub.jID == job->jID && sub.dID == job->dID)
            if (const auto* piece = Find(account.equipments, [&](const auto& one) { return one.eAid == sub.eAid; }))
                carried.push_back(*piece);
    return carried;
}

std::uint32_t PowerOf(std::uint32_t jobID, Ostravins::ActorParamContainer& numbers) {
    const TableContainer& tables = RoomTables();
    Ostravins::Master::JobList job;
    Ostravins::Master::BattlePowerCalcParam factors;
    if (!tables.GetJobList(jobID, job) || !tables.GetBattlePowerCalcParamData(job.BattlePowerCalcId, factors)) return 0;
    numbers.CalcBattlePower(factors);
    return numbers.GetBattlePower();
}

std::uint32_t PowerOf(const Account& account) {
    const auto numbers = ActorUtility::CreateActorParameterFromAPIResponse(
        Portrait(account, nullptr), SubEquipsOf(account), RoomTables());
    numbers->Calculation(false);
    return PowerOf(account.user.jID, *numbers);
}

}  // namespace localworld
