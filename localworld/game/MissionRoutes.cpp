// Missions, medals and achievements.

#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Home.h"

namespace localworld {

using namespace Ostravins::WebApi::Home;

namespace {

/// What was done is rewarded once; whoever asks again, perhaps from another device, hears how it stands. Screens look
/// for the one they asked about, so it comes alone.
template <class T, class Is>
List<T> Reward(Account& player, const List<T>& list, std::uint32_t T::*state, const char* sheet, std::uint32_t id,
               Is is) {
    T* entry = Find(list, is);
    if (!entry || (entry->*state != Done && entry->*state != Taken)) throw Refusal(notPossible);
    if (entry->*state == Done) {
        entry->*state = Taken;
        entry->nu = 0;
        player.GiveItemSet(Price(sheet, {id}, "ItemSetId"));
    }
    return {*entry};
}

}  // namespace

void Routes::AddMissions() {
    Add<HomeCheckMissionRequest, HomeCheckMissionResponse>("home/checkmission");
    Add<HomeMissionRewardRequest, HomeMissionRewardResponse>(
        "home/missionreward", [](Visit& visit, const auto& request, auto& answer) {
            answer.missions = Reward(*visit.player, visit.player->missions, &Container::Mission::msState, "MissionList",
                                     request.msID, [&](const auto& one) { return one.msID == request.msID; });
            answer.updatedmissions = 1;
        });
    Add<HomeCheckMedalRequest, HomeCheckMedalResponse>("home/checkmedal");
    Add<HomeMedalRewardRequest, HomeMedalRewardResponse>(
        "home/medalreward", [](Visit& visit, const auto& request, auto& answer) {
            answer.medals = Reward(*visit.player, visit.player->medals, &Container::Medal::mdState, "MedalList",
                                   request.mdID, [&](const auto& one) { return one.mdID == request.mdID; });
            answer.updatedmedals = 1;
        });
    Add<HomeAchievementRequest, HomeAchievementResponse>("home/achievement");
}

}  // namespace localworld
