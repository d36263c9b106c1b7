#include "home/story/TutorialManager.h"

#include <algorithm>
#include <bit>

#include "engine/Unbuilt.h"
#include "home/story/TutorialSequencerBase.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"

using Ostravins::Database::ClientDatabase;
using Ostravins::Database::DBMyAccount;

TutorialManager::TutorialManager() = default;
TutorialManager::~TutorialManager() = default;

bool TutorialManager::TryGetStory(const engine::List<Story>& stories, std::uint32_t eventId, Story& story) {
    const auto found = std::ranges::find(stories, eventId, &Story::evID);
    story = found == stories.end() ? Story{} : *found;
    return found != stories.end();
}

std::uint32_t TutorialManager::GetStep(const Story& story) {
    return std::min<std::uint32_t>(static_cast<std::uint32_t>(std::countr_one(story.steps)), stepBitArea);
}

bool TutorialManager::IsFinishTutorial(const engine::List<Story>& stories) {
    Story story;
    return TryGetStory(stories, tutorialEventId, story) && GetStep(story) >= static_cast<std::uint32_t>(Step::End);
}

void TutorialManager::Init() { engine::Unbuilt(); }
void TutorialManager::StartSequence() { engine::Unbuilt(); }
void TutorialManager::UpdateLogic() {}

void TutorialManager::OnFinishStep(std::uint32_t step) {
    CallSetRead(step);
    curStep = step + 1;
}

void TutorialManager::CallSetRead(std::uint32_t) { engine::Unbuilt(); }

void TutorialManager::UpdateClientDatabaseStories(const Ostravins::WebApi::Player::PlayerSetReadResponse&) {
    engine::Unbuilt();
}

void TutorialManager::SetSceneCharacterMaking(SceneCharacterMaking* scene) {
    if (sequencer) sequencer->SetSceneCharacterMaking(scene);
}
void TutorialManager::SetSceneHome(SceneHome* scene) {
    if (sequencer) sequencer->SetSceneHome(scene);
}
void TutorialManager::SetBattleSceneManager(BattleSceneManager* bsm) {
    if (sequencer) sequencer->SetBattleSceneManager(bsm);
}
void TutorialManager::OnReadyBattleStart() {
    if (sequencer) sequencer->OnReadyBattleStart();
}
void TutorialManager::OnLevelUp() {
    if (sequencer) sequencer->OnLevelUp();
}
void TutorialManager::DefeatEnemy(std::uint32_t masterId) {
    if (sequencer) sequencer->DefeatEnemy(masterId);
}
void TutorialManager::OnFinishAdv() {
    if (sequencer) sequencer->OnFinishAdv();
}
void TutorialManager::OnEndBattleScene() {
    if (sequencer) sequencer->OnEndBattleScene();
}
void TutorialManager::OnFinishBattle() {
    if (sequencer) sequencer->OnFinishBattle();
}
void TutorialManager::OnLogicEvent(std::uint32_t eventType) {
    if (sequencer) sequencer->OnLogicEvent(eventType);
}
bool TutorialManager::OnJumpConnect() { return sequencer && sequencer->OnJumpConnect(); }
