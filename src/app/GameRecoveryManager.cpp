#include "app/GameRecoveryManager.h"

#include "app/AppDelegator.h"
#include "battle/scene/BattleDataContainer.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"
#include "webapi/Quest.h"
#include "webapi/World.h"

using Ostravins::Database::ClientDatabase;
using Ostravins::Database::DBQuestGroup;
using Ostravins::Database::DBWorldGroup;
using namespace Ostravins::WebApi;

namespace {

constexpr std::uint32_t unfinished = 2, tutorialWorldId = 1;

/// The first one that is unfinished, told to the callback. A missing list has none: nobody may be left waiting.
template <class Body, class Callback>
void Tell(const engine::List<Body>& bodies, std::uint32_t Body::*state, const Callback& callback) {
    for (const Body& body : bodies)
        if (body.*state == unfinished) return engine::RunGuarded("unfinished battle", callback, true, body), void();
    engine::RunGuarded("unfinished battle", callback, false, Body{});
}

}  // namespace

void GameRecoveryManager::CheckUnfinishedQuestBattle(engine::Callback<void(bool, const QuestBody&)> callback, engine::Action errorCallback) {
    Quest::Check(engine::Bind(AppDelegator::Instance(), [callback, errorCallback](const Bytes& bytes) {
        Quest::QuestCheckResponse answer;
        if (!Quest::QuestCheckResponse::Deserialize(answer, bytes)) return engine::RunGuarded("unfinished battle", errorCallback), void();
        Tell(answer.quests, &QuestBody::qState, callback);
        ClientDatabase::GetDBQuest(DBQuestGroup::Type::Default)->SetQuestBodys(answer.quests);
    }), nullptr);
}

void GameRecoveryManager::CheckUnfinishedWorldBattle(engine::Callback<void(bool, const WorldBody&)> callback, engine::Action errorCallback) {
    World::Check(engine::Bind(AppDelegator::Instance(), [callback, errorCallback](const Bytes& bytes) {
        World::WorldCheckResponse answer;
        if (!World::WorldCheckResponse::Deserialize(answer, bytes)) return engine::RunGuarded("unfinished battle", errorCallback), void();
        Tell(answer.worlds, &WorldBody::wState, callback);
        ClientDatabase::GetDBWorld(DBWorldGroup::Type::Default)->SetWorldBodys(answer.worlds);
    }), nullptr);
}

void GameRecoveryManager::Remember(bool isFound, const QuestBody& quest) {
    if (!isFound || BattleDataContainer::UnfinishBattleType != Ostravins::BattleType::None) return;
    BattleDataContainer::UnfinishBattleType = Ostravins::BattleType::Quest;
    BattleDataContainer::UnfinishQuest = quest;
}

void GameRecoveryManager::Remember(bool isFound, const WorldBody& world) {
    if (!isFound || BattleDataContainer::UnfinishBattleType != Ostravins::BattleType::None || world.wID == tutorialWorldId) return;
    BattleDataContainer::UnfinishBattleType = Ostravins::BattleType::World;
    BattleDataContainer::UnfinishWorld = world;
}

void GameRecoveryManager::StorePlayer(const Player::PlayerCheckResponse& answer) {
    auto* account = ClientDatabase::MyAccount();
    if (answer.responseduser) account->SetUserMain(answer.user);
    if (answer.responsedinfo) account->SetUserInfo(answer.info);
    if (answer.responsedgolds) account->SetGold(answer.golds);
    if (answer.responsedgems) account->SetGem(answer.gems);
    account->SetJobs(answer.jobs);
    account->SetSkills(answer.skills);
    account->SetActiveSkills(answer.askills);
    account->SetPassiveSkills(answer.pskills);
    account->SetLaunchers(answer.launchers);
    account->SetEquipments(answer.equipments);
    account->SetSkillRunes(answer.srunes);
    account->SetDecks(answer.decks);
    account->SetSubDecks(answer.subdecks);
    account->SetDeckSrunes(answer.decksrunes);
    account->SetItems(answer.items);
    account->SetPortableItems(answer.portables);
    account->SetCompoundRecipes(answer.recipes);
    account->SetStories(answer.stories);
    account->SetHistories(answer.histories);
    account->SetLimitedEffects(answer.leffects);
    account->SetFittingEquipments();
}
