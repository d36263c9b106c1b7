#include "story/tutorial/world/TutorialSequencerWorldBattle.h"

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/UserDataContainer.h"
#include "battle/scene/BattleDataContainer.h"
#include "framework/LevelManager.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/ServerCall.h"
#include "home/quest/rooms/BattleRoomEntry.h"
#include "home/town/SceneHome.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"
#include "webapi/WebApiError.h"
#include "webapi/World.h"

using Ostravins::BattleType;
using namespace Ostravins::Database;
using namespace Ostravins::WebApi;

void TutorialSequencerWorldBattle::Init(TutorialManager* mng) {
    TutorialSequencerBase::Init(mng);
    room = engine::MakeOwn<BattleRoomEntry>();
    readyBattleScene = false;
    sequencer.Init();
}

void TutorialSequencerWorldBattle::Start(std::uint32_t firstStep) {
    TutorialSequencerBase::Start(firstStep);
    UserDataContainer::Instance()->SetIsTutorialBattle(true);
    CommonUI::Instance()->InitTips();
    inputLock = InputMask::Lock(InputMask::LockType::ConnectingImage);
    CheckPlayer();
}

void TutorialSequencerWorldBattle::UpdateLogic() {
    room->UpdateLogic();
    if (!readyBattleScene) return;
    sequencer.UpdateLogic();
    if (!sequencer.IsEndSequence()) return;
    readyBattleScene = false;
    UserDataContainer::Instance()->SetIsTutorialBattle(false);
    SetFinishSequence();
}

void TutorialSequencerWorldBattle::CheckPlayer() {
    ServerCall::AskAndStore<Player::PlayerCheckResponse>(
        this,
        [](auto received, auto failed) {
            Player::Check(std::vector<std::uint32_t>{1, 11, 12, 13, 14, 15, 16, 22, 32, 41, 42}, received, failed);
        },
        [this](const auto* answer) { answer ? CheckWorld() : GiveUp(); });
}

/// The road goes on without its answer.
void TutorialSequencerWorldBattle::CheckWorld() {
    ServerCall::AskAndStore<World::WorldCheckResponse>(this, World::Check, [this](const auto*) { StartWorld(); });
}

void TutorialSequencerWorldBattle::StartWorld() {
    ServerCall::Ask<World::WorldStartResponse>(
        this, [](auto received, auto failed) { World::Start(questId, received, failed); },
        [this](const auto* answer) { answer ? EnterRoom(answer->rNum) : GiveUp(); });
}

void TutorialSequencerWorldBattle::EnterRoom(std::uint32_t rNum) {
    BattleDataContainer::Reset();  // of the battle before
    BattleDataContainer::WorldRoomNumber = rNum;
    const std::string server = AppDelegator::Instance()->ConfigInstance()->ServerName();
    room->Enter(OstravinsSharedUtil::MakeRoomName(server, BattleType::World, rNum),
                OstravinsSharedUtil::WorldPlayerLimit, engine::Bind(room.Get(), &BattleRoomEntry::BeginNow),
                engine::Bind(this, &TutorialSequencerWorldBattle::OnReceivedStartBattle),
                engine::Bind(this, [] { WebApiError::JumpToTitle(); }));
}

void TutorialSequencerWorldBattle::OnReceivedStartBattle() {
    SceneHome::SetMyData();
    BattleDataContainer::battleType = BattleType::World;
    BattleDataContainer::QuestId = questId;
    CommonUI::Instance()->ResetCommonUI();
    inputLock = InputMask::Lock(InputMask::LockType::ConnectingImage);  // the reset has ended the first one
    Quon::Sys::LevelManager::JumpScene("GameBattle", false, true, false);
}

void TutorialSequencerWorldBattle::SetBattleSceneManager(BattleSceneManager* bsm) {
    sequencer.SetTutorialManager(tutorialManager);
    sequencer.SetBattleSceneManager(bsm);
    sequencer.CreateMissionPopup(*engine::Resources::Load<engine::Template>("UI/Home/TutorialMissionPopup"));
    sequencer.Start(step);
    readyBattleScene = true;
}
