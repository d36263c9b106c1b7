#include "localworld/game/Members.h"

#include "gameplay_common/OstravinsSharedUtil.h"

namespace localworld {

std::uint32_t FriendState(const Account* viewer, std::uint32_t other) {
    const auto* relation =
        viewer ? Find(viewer->relations, [&](const auto& one) { return one.uID == other; }) : nullptr;
    return relation ? relation->fState : 0;
}

Container::UserData Portrait(const Account& account, const Account* viewer) {
    const Container::UserMain& user = account.user;
    const auto* job = Find(account.jobs, [&](const auto& one) { return one.jID == user.jID; });
    const auto* deck =
        Find(account.decks, [&](const auto& one) { return job && one.jID == job->jID && one.dID == job->dID; });
    const auto piece = [&](std::int64_t eAid) -> List<std::uint32_t> {
        const auto* found = Find(account.equipments, [&](const auto& one) { return one.eAid == eAid; });
        return found ? List<std::uint32_t>{found->iID, found->eLV, found->syLV, found->coLV}
                     : List<std::uint32_t>{0u, 0u, 0u, 0u};
    };
    const Container::Deck worn = deck ? *deck : Container::Deck{};
    const auto runes = [&](std::uint32_t slot) -> List<std::uint32_t> {
        const auto* set = Find(account.decksrunes, [&](const auto& one) {
            return one.jID == worn.jID && one.dID == worn.dID && one.slot == slot;
        });
        const auto rune = [&](std::int64_t srAid) {
            const auto* found = Find(account.srunes, [&](const auto& one) { return srAid != 0 && one.srAid == srAid; });
            return found ? found->iID : 0;
        };
        return set ? List<std::uint32_t>{rune(set->sr1), rune(set->sr2), rune(set->sr3)}
                   : List<std::uint32_t>{0u, 0u, 0u};
    };
    std::vector<std::int64_t> passives;
    for (const auto& skill : account.pskills)
        if (skill.sLV != 0)
            passives.push_back(static_cast<std::int64_t>(
                OstravinsSharedUtil::GenerateIdFromGroupAndLevel(skill.sID, skill.sLV)));
    return {.uID = account.Id(),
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
            .tOL = account.login.lastlogin,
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
            .fState = FriendState(viewer, account.Id()),
            .fmID = user.fmID};
}

std::vector<std::uint32_t> Only(const std::vector<std::uint32_t>& members, const List<std::uint32_t>& wanted) {
    std::vector<std::uint32_t> found;
    for (const std::uint32_t id : members)
        if (std::ranges::find(wanted, id) != wanted.end()) found.push_back(id);
    return found;
}

}  // namespace localworld
