#pragma once
// How players see each other: in lists of friends, in rooms, in battles.

#include "localworld/game/Routes.h"

namespace localworld {

/// How other players see this one, and reckon with him in a battle.
Container::UserData Portrait(const Account& account, const Account* viewer);
std::uint32_t FriendState(const Account* viewer, std::uint32_t other);

std::vector<std::uint32_t> Only(const std::vector<std::uint32_t>& members, const List<std::uint32_t>& wanted);

template <class Answer>
void ShowMembers(Visit& visit, const std::vector<std::uint32_t>& ids, Answer& answer) {
    std::vector<Container::UserData> members;
    std::vector<Container::UserJob> jobs;
    for (const std::uint32_t id : ids)
        if (const Account* account = visit.accounts.ById(id)) {
            members.push_back(Portrait(*account, visit.player));
            for (const auto& job : account->jobs) jobs.push_back({.uID = id, .jID = job.jID, .jLV = job.jLV});
        }
    if constexpr (requires { answer.roommembers; }) answer.roommembers = members;
    else answer.users = members;
    if constexpr (requires { answer.uJobs; }) answer.uJobs = jobs;
}

}  // namespace localworld
