#include "story/tutorial/world/TutorialSequencerWorldBattle.h"

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/UserDataContainer.h"
#include "battle/scene/BattleDataContainer.h"
#include "framework/LevelManager.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/StoreAnswer.h"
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
    Player::Check(std::vector<std::uint32_t>{1, 11, 12, 13, 14, 15, 16, 22, 32, 41, 42},
                  engine::Bind(this, &TutorialSequencerWorldBattle::OnPlayerCheck), nullptr);
}

void TutorialSequencerWorldBattle::OnPlayerCheck(const Bytes& bytes) {
    Player::PlayerCheckResponse answer;
    if (!Player::PlayerCheckResponse::Deserialize(answer, bytes)) return GiveUp();
    Ostravins::Store(answer);
    World::Check(engine::Bind(this, &TutorialSequencerWorldBattle::OnWorldCheck),
                 engine::Bind(this, &TutorialSequencerWorldBattle::StartWorld));
}

/// The road goes on without its answer.
void TutorialSequencerWorldBattle::OnWorldCheck(const Bytes& bytes) {
    World::WorldCheckResponse answer;
    if (World::WorldCheckResponse::Deserialize(answer, bytes)) Ostravins::Store(answer);
    StartWorld();
}

void TutorialSequencerWorldBattle::StartWorld() {
    World::Start(questId, engine::Bind(this, &TutorialSequencerWorldBattle::OnWorldStart), nullptr);
}

void TutorialSequencerWorldBattle::OnWorldStart(const Bytes& bytes) {
    World::WorldStartResponse answer;
    if (World::WorldStartResponse::Deserialize(answer, bytes)) EnterRoom(answer.rNum);
    else GiveUp();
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

void TutorialSequencerWorldBattle::GiveUp() {
    // Most refusals tell the player themselves and lead back.
    if (!AppDelegator::IsNoticeOpen())
        HomeQuestRelay::OnConnectError(engine::Bind(AppDelegator::Instance(), &WebApiError::JumpToTitle));
}
