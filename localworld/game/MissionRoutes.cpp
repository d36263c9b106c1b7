// Missions, medals and achievements.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Home.h"

namespace localworld {

using namespace Ostravins::WebApi::Home;

namespace {

constexpr std::uint32_t received = 3;

template <class T, class Is>
void Reward(Visit& visit, const List<T>& list, std::uint32_t T::*state, const char* sheet, std::uint32_t id, Is is) {
    T* entry = Find(list, is);
    if (!entry || entry->*state != 1) throw Refusal(notPossible);
    entry->*state = received;
    visit.player->GiveItemSet(Number(sheet, {id}, "ItemSetId"));
}

}  // namespace

void Routes::AddMissions() {
    Add<HomeCheckMissionRequest, HomeCheckMissionResponse>("home/checkmission");
    Add<HomeMissionRewardRequest, HomeMissionRewardResponse>(
        "home/missionreward", [](Visit& visit, const auto& request, auto&) {
            Reward(visit, visit.player->missions, &Container::Mission::msState, "MissionList", request.msID,
                   [&](const auto& mission) { return mission.msID == request.msID; });
        });
    Add<HomeCheckMedalRequest, HomeCheckMedalResponse>("home/checkmedal");
    Add<HomeMedalRewardRequest, HomeMedalRewardResponse>(
        "home/medalreward", [](Visit& visit, const auto& request, auto&) {
            Reward(visit, visit.player->medals, &Container::Medal::mdState, "MedalList", request.mdID,
                   [&](const auto& medal) { return medal.mdID == request.mdID; });
        });
    Add<HomeAchievementRequest, HomeAchievementResponse>("home/achievement");
}

}  // namespace localworld
