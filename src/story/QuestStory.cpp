#include "story/QuestStory.h"

#include "app/AppDelegator.h"
#include "app/UserDataContainer.h"
#include "framework/LevelManager.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/QuestRows.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"

using namespace Ostravins;
using Database::ClientDatabase;

std::uint32_t QuestStory::DueAfter(std::uint32_t questId) {
    const TableContainer& tables = *AppDelegator::Instance()->TableContainer();
    engine::List<WebApi::Container::Story> told;
    Master::QuestBattleList quest{};
    Master::EventStory story{};
    const bool isDue =
        tables.Find(questId, quest) && quest.EventStoryId != 0 && ClientDatabase::MyAccount()->GetStories(told) &&
        !OstravinsSystemUtil::IsOnEventStoryStep(quest.EventStoryId, told) && tables.Find(quest.EventStoryId, story);
    return isDue ? quest.EventStoryId : 0;
}

std::uint32_t QuestStory::Due() {
    engine::List<WebApi::Container::QuestBody> quests;
    ClientDatabase::GetDBQuest(Database::DBQuestGroup::Type::Default)->GetQuestBodys(quests);
    for (const auto& quest : quests)
        if (const std::uint32_t story = quest.clears > 0 ? DueAfter(quest.qID) : 0) return story;
    return 0;
}

engine::Routine QuestStory::Tell(engine::Referable* scene, std::uint32_t eventStoryId) {
    using WebApi::Player::PlayerSetReadResponse;
    const auto isRefused = std::make_shared<bool>(false);
    ServerCall::AskAndStore<PlayerSetReadResponse>(
        scene, [eventStoryId](auto received, auto failed) { WebApi::Player::SetRead(eventStoryId, received, failed); },
        [eventStoryId, isRefused](const PlayerSetReadResponse* answer) {
            Master::EventStory story{};
            *isRefused = !answer || !AppDelegator::Instance()->TableContainer()->Find(eventStoryId, story);
            if (*isRefused) return;
            auto* session = UserDataContainer::Instance();
            session->SetAdvId(story.AdvScenarioID);
            session->SetAdvEndActionType(AdventureEndActionType::ToHome);
            session->SetHomeReturnType({});
            CommonUI::Instance()->SetHeaderActive(false);
            Quon::Sys::LevelManager::JumpScene("Adventure", false, true, false);
        });
    co_await [isRefused] { return *isRefused; };  // else it ends with the scene
}
