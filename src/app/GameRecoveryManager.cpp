#include "app/GameRecoveryManager.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Clock.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/ServerCall.h"
#include "gameplay_common/StoreAnswer.h"
#include "home/town/SceneHome.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputMask.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Friend.h"
#include "webapi/Home.h"
#include "webapi/Player.h"
#include "webapi/Quest.h"
#include "webapi/WebApiError.h"
#include "webapi/World.h"

using Ostravins::BattleType;
using Ostravins::Config;
using Quon::Sys::LevelManager;
using namespace Ostravins::Database;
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

engine::Action ToTitle() { return engine::Bind(AppDelegator::Instance(), &WebApiError::JumpToTitle); }

HomeQuestRelay::Socket* Client() { return dynamic_cast<HomeQuestRelay::Socket*>(Quon::Sys::RelayManager::Client()); }

Config* Settings() { return AppDelegator::Instance()->ConfigInstance(); }

void FadeToResult() {
    CommonUI* common = CommonUI::Instance();
    common->FadeCtrl()->FadeOut(
        GameRecoveryManager::fadeTime,
        engine::Bind(common, [] { LevelManager::JumpScene("BattleResult", true, true, false); }));
}

}  // namespace

void GameRecoveryManager::CheckUnfinishedQuestBattle(engine::Callback<void(bool, const QuestBody&)> callback,
                                                     engine::Action errorCallback) {
    ServerCall::AskAndStore<Quest::QuestCheckResponse>(
        AppDelegator::Instance(), Quest::Check, [callback, errorCallback](const auto* answer) {
            if (answer) Tell(answer->quests, &QuestBody::qState, callback);
            else engine::RunGuarded("unfinished battle", errorCallback);
        });
}

void GameRecoveryManager::CheckUnfinishedWorldBattle(engine::Callback<void(bool, const WorldBody&)> callback,
                                                     engine::Action errorCallback) {
    ServerCall::AskAndStore<World::WorldCheckResponse>(
        AppDelegator::Instance(), World::Check, [callback, errorCallback](const auto* answer) {
            if (answer) Tell(answer->worlds, &WorldBody::wState, callback);
            else engine::RunGuarded("unfinished battle", errorCallback);
        });
}

void GameRecoveryManager::Remember(bool isFound, const QuestBody& quest) {
    if (!isFound || BattleDataContainer::UnfinishBattleType != BattleType::None) return;
    BattleDataContainer::UnfinishBattleType = BattleType::Quest;
    BattleDataContainer::UnfinishQuest = quest;
}

void GameRecoveryManager::Remember(bool isFound, const WorldBody& world) {
    const bool isLesson = world.wID == tutorialWorldId && TutorialManager::IsInLesson();
    if (BattleDataContainer::UnfinishBattleType != BattleType::None) return;
    if (isFound && !isLesson) {
        BattleDataContainer::UnfinishBattleType = BattleType::World;
        BattleDataContainer::UnfinishWorld = world;
    } else if (Settings()->UnfinishedBattle() == BattleType::Raid) {
        BattleDataContainer::UnfinishBattleType = BattleType::Raid;  // the server keeps none of them
    }
}

// --- the way back

void GameRecoveryManager::Init() {
    CommonUI* common = CommonUI::Instance();
    common->HomeInit();
    common->FadeCtrl()->FadeOut(0);
    if (BattleDataContainer::UnfinishBattleType == BattleType::World)
        state.Transition({this, &GameRecoveryManager::StateWorld});
    else if (BattleDataContainer::UnfinishBattleType == BattleType::Quest)
        state.Transition({this, &GameRecoveryManager::StateQuest});
    else if (BattleDataContainer::UnfinishBattleType == BattleType::Raid)
        common->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
            MessageText("MsgQuestEnded"), MessageText("MsgRaidBrokenOff"), MessageText("Msg_Public_10000100"),
            engine::Bind(this, &GameRecoveryManager::ToHome));
}

bool GameRecoveryManager::Update() {
    state.UpdateLogic();
    return false;
}

void GameRecoveryManager::CheckPlayer(engine::Action callback) {
    isFinishPlayerCheck = false;
    ServerCall::Ask<Player::PlayerCheckResponse>(this, Player::CheckAll, [this, callback](const auto* answer) {
        // Without the records there is no way on, and nobody else would lead the player out of the dark.
        if (!answer) return GiveUp();
        Ostravins::StoreWhole(*answer);
        isFinishPlayerCheck = true;
        callback();
    });
}

void GameRecoveryManager::CheckFriendAndMission(engine::Action callback) {
    isFinishFriendList = isFinishMissions = false;
    ServerCall::AskAndStore<Friend::FriendListResponse>(this, Friend::List, [this, callback](const auto*) {
        isFinishFriendList = true;
        callback();
    });
    ServerCall::AskAndStore<Home::HomeCheckMissionResponse>(
        this, Home::CheckMission, [this, callback](const auto* answer) {
            if (!answer) return GiveUp();
            isFinishMissions = true;
            callback();
        });
}

void GameRecoveryManager::Refresh(engine::Action next) {
    CheckPlayer(engine::Bind(this, [this, next] {
        CheckFriendAndMission(engine::Bind(this, [this, next] {
            if (isFinishFriendList && isFinishMissions) next();
        }));
    }));
}

void GameRecoveryManager::StateGiveUp(Signal signal) {
    if (signal != Signal::Execute || AppDelegator::IsNoticeOpen()) return;
    Leave();
    WebApiError::JumpToTitle();
}

void GameRecoveryManager::ToHome() {
    Settings()->SaveUnfinishBattle(BattleType::None);
    using Ostravins::GameSound;
    if (auto* music = GameSound::FindSoundPlayer(GameSound::PlayerType::BuildinBgm)) music->FadeOut(fadeTime);
    LevelManager::JumpScene("Home", true, true, false);
    Leave();
}

void GameRecoveryManager::StateQuest(Signal signal) {
    if (signal == Signal::Enter) {
        Refresh(engine::Bind(this, [this] {
            isFoundUnfinishBattle = BattleDataContainer::UnfinishQuest.qID == 0;
            if (isFoundUnfinishBattle) return;
            CheckUnfinishedQuestBattle(
                engine::Bind(this,
                             [this](bool isFound, const QuestBody& quest) {
                                 BattleDataContainer::UnfinishQuest = quest;
                                 isFoundUnfinishBattle = isFound;
                                 if (!isFound) ToHome();
                             }),
                engine::Bind(this, &GameRecoveryManager::GiveUp));
        }));
    } else if (signal == Signal::Execute && IsReady()) {
        BattleDataContainer::battleType = BattleType::Quest;
        BattleDataContainer::QuestId = BattleDataContainer::UnfinishQuest.qID;
        BattleDataContainer::IsEndByRelayError = true;
        FadeToResult();
        Leave();
    }
}

void GameRecoveryManager::CheckWorld() {
    isFoundUnfinishBattle = false;
    CheckUnfinishedWorldBattle(
        engine::Bind(this,
                     [this](bool isFound, const WorldBody& world) {
                         BattleDataContainer::UnfinishWorld = world;
                         isFoundUnfinishBattle = isFound;
                         if (!isFound) ToHome();
                     }),
        engine::Bind(this, &GameRecoveryManager::GiveUp));
}

void GameRecoveryManager::StateWorld(Signal signal) {
    if (signal == Signal::Enter) {
        if (LevelManager::Instance()->LastSceneName() == "GameBattle") {  // its records are fresh
            isFinishPlayerCheck = isFinishFriendList = isFinishMissions = true;
            return CheckWorld();
        }
        Refresh(engine::Bind(this, [this] {
            if (BattleDataContainer::UnfinishWorld.wID != 0) CheckWorld();
            else isFoundUnfinishBattle = true;
        }));
    } else if (signal == Signal::Execute) {
        if (isRelayConnecting) UpdateConnection();
        else if (IsReady()) ConnectToWorld();
    }
}

void GameRecoveryManager::ConnectToWorld() {
    InputMask* mask = CommonUI::Instance()->InputMask();
    if (Settings()->UnfinishedBattle() == BattleType::World) {
        using Util = OstravinsSharedUtil;
        mask->LockInput(InputMask::LockType::ConnectingImage);
        relay = engine::MakeOwn<HomeQuestRelay>();
        relay->Setup();
        relay->ToGameAction = engine::Bind(this, &GameRecoveryManager::OnReceivedGameStart);
        isRelayConnecting = true;
        const std::string room =
            Util::MakeRoomName(Settings()->ServerName(), BattleType::World, BattleDataContainer::UnfinishWorld.rNum);
        if (relay->Connect(room, Util::WorldPlayerLimit, false)) return;
    }
    mask->UnlockInput();
    ToResult();
    Leave();
}

void GameRecoveryManager::UpdateConnection() {
    relay->UpdateLogic();
    HomeQuestRelay::Socket* client = Client();
    if (!client) return;
    if (client->IsJoined()) {
        state.Transition({this, &GameRecoveryManager::StateAnswer});
        client->OnResponseCheckBattleRecovery = engine::Bind(this, &GameRecoveryManager::OnResponseCheckBattle);
        client->OnCheckBattleRecovery(static_cast<std::uint32_t>(Settings()->ViewerID()));
    } else if (client->State() == Ostravins::Relay::ClientState::Disconnected) {
        OnConnectionLost();
    }
}

/// The room is asked. Input is locked meanwhile, so a room that falls silent must not go unnoticed.
void GameRecoveryManager::StateAnswer(Signal signal) {
    if (signal == Signal::Enter) answerTime = answerTimeLimit;
    if (signal != Signal::Execute) return;
    answerTime -= engine::Clock::Get().DeltaSeconds();
    const HomeQuestRelay::Socket* client = Client();
    if (!client || !client->HasPlace() || answerTime <= 0) OnConnectionLost();
}

void GameRecoveryManager::OnConnectionLost() {
    relay->ToGameAction = nullptr;
    if (HomeQuestRelay::Socket* client = Client()) {
        client->OnResponseCheckBattleRecovery = nullptr;
        if (client->HasPlace()) client->CallDisconnect();
    }
    HomeQuestRelay::OnConnectError(ToTitle());
    Leave();
}

void GameRecoveryManager::OnResponseCheckBattle(bool isRecoverable) {
    HomeQuestRelay::Socket* client = Client();
    if (client) client->OnResponseCheckBattleRecovery = nullptr;
    if (isRecoverable) {
        if (client) client->StartBattle(false);
        return;
    }
    CommonUI::Instance()->InputMask()->UnlockInput();
    ToResult();
    Leave();
    if (client && client->HasPlace()) client->CallDisconnect();
}

void GameRecoveryManager::OnReceivedGameStart() {
    Leave();
    relay->ToGameAction = nullptr;
    BattleDataContainer::battleType = BattleType::World;
    BattleDataContainer::QuestId = BattleDataContainer::UnfinishWorld.wID;
    BattleDataContainer::IsIntermediatePlayer = false;
    BattleDataContainer::IsWorldRecovery = true;
    BattleDataContainer::WorldRoomNumber = BattleDataContainer::UnfinishWorld.rNum;
    CommonUI::Instance()->InputMask()->UnlockInput();
    ToWorldBattle();
}

void GameRecoveryManager::ToWorldBattle() {
    SceneHome::SetMyData();
    LevelManager::JumpScene("GameBattle", true, true, true);
    FadeController* fade = CommonUI::Instance()->FadeCtrl();
    if (fade->IsFadeState() == FadeController::FadeState::None) fade->FadeOut(0.1f);
}

void GameRecoveryManager::ToResult() {
    BattleDataContainer::battleType = BattleType::World;
    BattleDataContainer::QuestId = BattleDataContainer::UnfinishWorld.wID;
    BattleDataContainer::WorldRoomNumber = BattleDataContainer::UnfinishWorld.rNum;
    const auto& maps = BattleDataContainer::UnfinishWorld.maps;
    auto& way = BattleDataContainer::WorldMapWayData;
    std::copy_n(maps.begin(), std::min(maps.size(), way.size()), way.begin());
    BattleDataContainer::IsBackHome = true;
    BattleDataContainer::IsWorldRecovery = true;
    BattleDataContainer::IsEndByRelayError = true;
    FadeToResult();
}
