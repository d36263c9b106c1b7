#include "home/quest/rooms/BattleRoomEntry.h"

#include "engine/Clock.h"
#include "webapi/ClientDatabase.h"

namespace {

constexpr double timeLimit = 30;

HomeQuestRelay::Socket* Client() { return dynamic_cast<HomeQuestRelay::Socket*>(Quon::Sys::RelayManager::Client()); }

}  // namespace

void BattleRoomEntry::Enter(const std::string& roomName, std::uint8_t memberMax, engine::Action onJoined,
                            engine::Action toGame, engine::Action failed) {
    joinedAction = std::move(onJoined);
    failedAction = std::move(failed);
    lock = InputMask::Lock(InputMask::LockType::ConnectingImage);
    patience = timeLimit;
    isWaiting = true;
    // A former party's members would stand in for who has their numbers here.
    Ostravins::Database::ClientDatabase::PartyPlayerGroup()->RemoveMembersAll();
    realtime = engine::MakeOwn<HomeQuestRelay>();
    realtime->Setup();
    realtime->ToGameAction = engine::Bind(this, [this, toGame] {
        isWaiting = false;
        // While the screen darkens another press would spoil it.
        lock = InputMask::Lock(InputMask::LockType::NoneImage);
        toGame();
    });
    realtime->ErrorAction.Add(engine::Bind(this, &BattleRoomEntry::Fail));
    if (!realtime->Connect(roomName, memberMax, false)) Fail();
}

void BattleRoomEntry::BeginNow() {
    if (HomeQuestRelay::Socket* client = Client()) client->StartBattle(false);
}

void BattleRoomEntry::Leave() {
    lock.Release();
    realtime->LeaveRobby();
}

void BattleRoomEntry::UpdateLogic() {
    if (!isWaiting) return;
    realtime->UpdateLogic();
    const HomeQuestRelay::Socket* client = Client();
    patience -= engine::Clock::Get().DeltaSeconds();
    // A room that is full only closes the connection.
    if (!client || client->State() == Ostravins::Relay::ClientState::Disconnected || patience <= 0) Fail();
    else if (client->IsJoined()) std::exchange(joinedAction, nullptr)();
}

void BattleRoomEntry::Fail() {
    if (!std::exchange(isWaiting, false)) return;
    realtime->ToGameAction = nullptr;
    realtime->LeaveRobby();
    lock.Release();
    HomeQuestRelay::OnConnectError(std::exchange(failedAction, nullptr));
}
