// The list of quests, and standing up again in one.

#include "localworld/game/Routes.h"
#include "webapi/Quest.h"

namespace localworld {

using namespace Ostravins::WebApi::Quest;

void Routes::AddQuests() {
    Add<QuestCheckRequest, QuestCheckResponse>("quest/check");
    Add<QuestReviveRequest, QuestReviveResponse>("quest/revive", [](Visit& visit, const auto&, auto&) {
        PayGems(*visit.player, Price("SystemDefinesMaster", {1}, "QuestReviveCost"));
    });
    Add<QuestRestandRequest, QuestRestandResponse>("quest/restand", [](Visit& visit, const auto&, auto&) {
        PayGems(*visit.player, Price("SystemDefinesMaster", {1}, "QuestContinueCost"));
        visit.town.paidLives.insert(visit.player->viewerID);
    });
}

}  // namespace localworld
