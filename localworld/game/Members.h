#pragma once
// How players see each other: in lists of friends, in rooms, in battles.

#include "localworld/game/Routes.h"

namespace Ostravins {
class ActorParamContainer;
}

namespace localworld {

/// What one player is to another.
enum FriendState : std::uint32_t { Stranger = 0, Asked = 1, Asking = 2, Friend = 3 };
/// How other players see this one, and reckon with him in a battle.
Container::UserData Portrait(const Account& account, const Account* viewer);
/// As the viewer knows it: nobody hears of a request while he has blocked who asks.
FriendState StateOf(const Account* viewer, std::uint32_t other);
/// Those of a room, as strong as its battle has made the others by now. He himself is told by the battle.
void ShowRises(const Visit& visit, const Room& room, std::vector<Container::UserData>& users);
/// The pieces that he carries besides what he wears.
List<Container::Equipment> SubEquipsOf(const Account& account);
/// What he is worth in a battle now.
std::uint32_t PowerOf(const Account& account);
std::uint32_t PowerOf(std::uint32_t jobID, Ostravins::ActorParamContainer& numbers);

/// Fills what the answer tells of these players besides their portraits: jobs, medals, skills, further equipment.
template <class Answer>
std::vector<Container::UserData> Show(const Visit& visit, const std::vector<const Account*>& accounts, Answer& answer) {
    std::vector<Container::UserData> users;
    std::vector<Container::UserJob> jobs;
    std::vector<Container::UserMedal> medals;
    std::vector<Container::UserSkill> skills;
    std::vector<Container::UserSubDeck> pieces;
    for (const Account* account : accounts) {
        const std::uint32_t uID = account->Id();
        users.push_back(Portrait(*account, visit.player));
        for (const auto& job : account->jobs) jobs.push_back({.uID = uID, .jID = job.jID, .jLV = job.jLV});
        for (const auto& medal : account->medals) medals.push_back({.uID = uID, .mdID = medal.mdID});
        for (const auto* learned : {&account->askills, &account->pskills})
            for (const auto& skill : *learned)
                if (skill.sLV > 0) skills.push_back({.uID = uID, .jID = skill.jID, .sID = skill.sID, .sLV = skill.sLV});
        for (const auto& piece : SubEquipsOf(*account))
            pieces.push_back({uID, piece.iID, piece.eLV, piece.syLV, piece.coLV});
    }
    if constexpr (requires { answer.uJobs; }) answer.uJobs = jobs;
    if constexpr (requires { answer.uMedals; }) answer.uMedals = medals;
    if constexpr (requires { answer.uSkills; }) answer.uSkills = skills;
    if constexpr (requires { answer.uSubdecks; }) answer.uSubdecks = pieces;
    return users;
}

/// All players of whom it is so, but the visitor.
template <class Is>
std::vector<const Account*> Others(const Visit& visit, Is is) {
    std::vector<const Account*> others;
    for (const auto& account : visit.accounts.All())
        if (account.get() != visit.player && is(*account)) others.push_back(account.get());
    return others;
}

}  // namespace localworld
