#include "home/quest/QuestShortcut.h"

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/ServerCall.h"
#include "home/town/SceneHome.h"
#include "realtime/RelayManager.h"
#include "social/party/LobbyRoom.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIStatusBarCtrl.h"
#include "webapi/Quest.h"
#include "webapi/World.h"

using Ostravins::BattleType;
namespace Quest = Ostravins::WebApi::Quest;
namespace World = Ostravins::WebApi::World;

QuestShortcut* QuestShortcut::Make(BattleType type, std::uint32_t id) {
    if (const auto* before = engine::World::Get().Find<QuestShortcut>()) engine::Destroy(before->Object());
    auto* shortcut = engine::SceneObject::Make("QuestShortcut")->Add<QuestShortcut>();
    shortcut->type = type;
    shortcut->questId = id;
    return shortcut;
}

void QuestShortcut::Take(std::uint32_t questId, std::size_t players) {
    QuestShortcut* shortcut = Make(BattleType::Quest, questId);
    shortcut->awaited = players;
    ServerCall::Ask<Quest::QuestRecruitResponse>(
        shortcut,
        [&](auto received, auto failed) {
            Quest::Recruit(questId, 0, engine::Absent, 0, engine::Absent, engine::Absent, received, failed);
        },
        [shortcut](const auto* answer) {
            if (answer) shortcut->Connect(answer->room.rNum);
        });
}

void QuestShortcut::Join(std::uint32_t questId, std::uint32_t roomNumber) {
    QuestShortcut* shortcut = Make(BattleType::Quest, questId);
    Quest::Join(roomNumber, engine::Absent,
                engine::Bind(shortcut, [shortcut, roomNumber] { shortcut->Connect(roomNumber); }), nullptr);
}

void QuestShortcut::TakeWorld(std::uint32_t worldId) {
    QuestShortcut* shortcut = Make(BattleType::World, worldId);
    shortcut->awaited = 1;
    ServerCall::Ask<World::WorldStartResponse>(
        shortcut, [&](auto received, auto failed) { World::Start(worldId, received, failed); },
        [shortcut](const auto* answer) {
            if (answer) shortcut->Connect(answer->rNum);
        });
}

void QuestShortcut::Connect(std::uint32_t roomNumber) {
    BattleDataContainer::Reset();
    room = roomNumber;
    relay.Setup();
    relay.ToGameAction = engine::Bind(this, [this] {
        if (type == BattleType::World) return EnterBattle();
        ServerCall::Ask<Quest::QuestRoomMemberResponse>(
            this, [this](auto received, auto failed) { Quest::RoomMember(room, received, failed); },
            [this](const auto* answer) { OnMembers(answer); });
    });
    const std::string server = AppDelegator::Instance()->ConfigInstance()->ServerName();
    const std::uint8_t limit = type == BattleType::World ? OstravinsSharedUtil::WorldPlayerLimit : 4;
    if (!relay.Connect(OstravinsSharedUtil::MakeRoomName(server, type, room), limit, false))
        engine::LogError("the quest's room can't be reached");
}

void QuestShortcut::OnFrame() {
    relay.UpdateLogic();
    const auto* client = dynamic_cast<HomeQuestRelay::Socket*>(Quon::Sys::RelayManager::Client());
    const auto* joined = client ? client->LocalRoom() : nullptr;
    if (awaited == 0 || !joined || joined->Players.size() < awaited) return;
    // Each has told who he is.
    for (const auto& [number, player] : joined->Players)
        if (!player->CustomProperties.contains(HomeQuestRelay::Socket::ActorViewerIdKey)) return;
    awaited = 0;
    relay.StartBattle();
}

void QuestShortcut::OnMembers(const Quest::QuestRoomMemberResponse* answer) {
    if (answer) LobbyRoom::KeepForBattle(*answer);
    // What was never started is not paid at its end.
    ServerCall::Ask<Quest::QuestStartResponse>(
        this, [this](auto received, auto failed) { Quest::Start(questId, received, failed); },
        [this](const auto* started) {
            if (started) EnterBattle();
        });
}

void QuestShortcut::EnterBattle() {
    BattleDataContainer::battleType = type;
    BattleDataContainer::QuestId = questId;
    (type == BattleType::World ? BattleDataContainer::WorldRoomNumber : BattleDataContainer::QuestRoomNumber) = room;
    SceneHome::SetMyData();
    if (auto* music = Ostravins::GameSound::FindSoundPlayer(Ostravins::GameSound::PlayerType::Bgm))
        music->FadeOut(0.5f);
    CommonUI* common = CommonUI::Instance();
    common->StatusBarCtrl()->Hide();
    common->FadeCtrl()->FadeOut(
        0.1f, engine::Bind(common, [] { Quon::Sys::LevelManager::JumpScene("GameBattle", true, true, true); }));
}
