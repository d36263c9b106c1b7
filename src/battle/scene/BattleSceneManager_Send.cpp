#include "app/AppDelegator.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleChatManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "gameplay_common/GameSound.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/CommandFields.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/SyncBlob.h"

using namespace Ostravins;

namespace {

constexpr std::int32_t stepsPerBlob = 10, moveTailFrames = 6;
constexpr std::uint8_t escapedOutOfRange = 255;

template <class T>
std::uint8_t Byte(T value) {
    return static_cast<std::uint8_t>(value);
}

/// Writes what a client did since its last blob.
class Packer {
public:
    Packer(const BattleSceneManager& bsm, engine::Vec3 position, const std::vector<std::int64_t>& mapped)
        : bsm(bsm), position(position), mapped(mapped) {}

    std::vector<std::uint8_t> Pack(std::span<const ActionCommandData> commands) {
        if (!commands.empty()) base = commands.front().RiseFrame;
        for (std::size_t i = 0; i < commands.size(); ++i)
            if (commands[i].ActionType == ActionType::Move) i = PutMoves(commands, i);
            else Put(commands[i]);
        PutPosition(0, 0, {0, 0, 0});
        return std::move(blob.bytes);
    }

private:
    std::int32_t Offset(const ActionCommandData& command) const { return Count(command.RiseFrame) - Count(base); }

    template <class Record, class Fill>
    void Add(const ActionCommandData& command, Fill&& fill) {
        Record record;
        record.ActorNr = bsm.MyActorNr();
        record.ClientRoomFrame = Offset(command);
        fill(record);
        SyncBlob::Add(blob, record);
    }

    /// What the command and its record have in common, and what else the record says.
    template <class Record, class Told, class Fill>
    void Put(const ActionCommandData& command, const Told& told, Fill&& fill) {
        Add<Record>(command, [&](Record& record) {
            Exchange(ToMessage{}, told, record);
            fill(record);
        });
    }
    template <class Record, class Told>
    void Put(const ActionCommandData& command, const Told& told) {
        Put<Record>(command, told, [](Record&) {});
    }

    void PutPosition(std::int32_t frame, std::int32_t arrivalFrame, engine::Vec3 target) {
        ActorCoordinateForMySelfElementSocketType record;
        record.ActorNr = bsm.MyActorNr();
        record.ClientRoomFrame = frame;
        record.ArrivalFrame = arrivalFrame;
        record.TargetPosition = target;
        record.CurrentPosition = position;
        SyncBlob::Add(blob, record);
    }

    /// Moves without anything between them are one, to where the player is now. Returns the last one's index.
    std::size_t PutMoves(std::span<const ActionCommandData> commands, std::size_t first) {
        std::size_t last = first;
        while (last + 1 < commands.size() && commands[last + 1].ActionType == ActionType::Move) ++last;
        const bool isAvoidNext = last + 1 < commands.size() && commands[last + 1].ActionType == ActionType::Avoid;
        const std::int32_t duration =
            Offset(commands[last]) + commands[last].MoveCommand.ActionTime - Offset(commands[first]);
        PutPosition(Offset(commands[first]), duration + (isAvoidNext ? 0 : moveTailFrames), position);
        return last;
    }

    void Put(const ActionCommandData& command);

    const BattleSceneManager& bsm;
    const engine::Vec3 position;
    const std::vector<std::int64_t>& mapped;
    BattleStep base{};
    engine::ByteWriter blob;
};

void Packer::Put(const ActionCommandData& command) {
    switch (command.ActionType) {
        case ActionType::Attack:
            return Put<ActorStartAttackElementSocketType>(command, command.AttackCommand, [this](auto& to) {
                to.OffenseActorId = static_cast<std::uint32_t>(bsm.MyActorNr());
            });
        case ActionType::Avoid: return Put<ActorStartAvoidElementSocketType>(command, command.AvoidCommand);
        case ActionType::HitEvent:
            return Put<ActorHitAttackElementSocketType>(command, command.HitCommand, [&](auto& to) {
                to.CalcTime = command.ClientTime;
                to.HitPosition = ShortVector2::FromPosition(command.HitCommand.HitPosition);
            });
        case ActionType::BossAIDecide:
            return Put<BossActionDecideElementSocketType>(command, command.BossAICommand, [&](auto& to) {
                const auto& from = command.BossAICommand;
                to.BossActorId = from.ActorId;
                const auto* way = from.PathId == -1 ? nullptr : bsm.PathFinderManager()->GetPath(from.PathId);
                if (!way) return;
                to.PathNum = Byte(way->PathNum());
                to.Paths = std::vector(way->Path.begin(), way->Path.begin() + to.PathNum);
                bsm.PathFinderManager()->ClearPath(from.PathId);
            });
        case ActionType::ReadySkill: return Put<ActorReadySkillElementSocketType>(command, command.ReadySkillCommand);
        case ActionType::UseSkill: return Put<ActorUseSkillElementSocketType>(command, command.UseSkillCommand);
        case ActionType::RiseHate: return Put<ActorRiseHateElementSocketType>(command, command.HateCommand);
        case ActionType::SpawnActor:
            return Put<SpawnActorElementSocketType>(command, command.SpawnActorCommand, [&](auto& to) {
                const auto& from = command.SpawnActorCommand;
                to.Position = from.SpawnPosition;
                to.SpawnRotationY = from.SpawnRotationY;
                to.SpawnFrame = from.SpawnFrame;
            });
        case ActionType::SummonMonsterAIDecide:
            return Put<SummonMonsterActionDecideElementSocketType>(command, command.SummonMonsterAICommand);
        case ActionType::BuffRequest:
            return Put<ActorBuffRequestElementSocketType>(command, command.BuffCommand, [&](auto& to) {
                to.ClientRoomFrame = 0;
                to.EnemySignature = Byte(command.BuffCommand.EnemySignature);
                to.BuildingOff = command.BuffCommand.BuildingOff;
            });
        case ActionType::UseItem: return Put<ActorUseItemElementSocketType>(command, command.UseItemCommand);
        case ActionType::StAilmentRequest:
            return Put<ActorStAilmentRequestElementSocketType>(
                command, command.StAilmentCommand, [](auto& to) { to.ClientRoomFrame = 0; });
        case ActionType::AreaChange: return Put<ActorAreaChangeElementSocketType>(command, command.AreaChangeCommand);
        case ActionType::SkillChange:
            return Put<ActorSkillPanelChangeElementSocketType>(command, command.SkillChangeCommand);
        case ActionType::HealAtHome: return Add<ActorHealAtHomeElementSocketType>(command, [](auto&) {});
        case ActionType::BattleFinishByActor:
            return Put<ActorBattleFinishSocketType>(command, command.BattleFinishByActorCommand);
        case ActionType::GoSpecialState:
            return Add<ActorGoSpecialStateSocketType>(command, [&](auto& to) {
                const auto& from = command.SpecialStateCommand;
                to.ClientRoomFrame = Count(from.RoomFrame);
                to.TargetActorId = from.TargetActorId;
                to.StateType = from.StateType;
                to.Vec3Params = {from.Vec3Param1, from.Vec3Param2, from.Vec3Param3};
                to.Vec3ParamNum = Byte(to.Vec3Params.size());
                to.IntParams = {from.IntParam1, from.IntParam2, from.IntParam3, from.IntParam4, from.IntParam5};
                to.IntParamNum = Byte(to.IntParams.size());
            });
        case ActionType::Revive: return Put<ActorReviveSocketType>(command, command.ReviveCommand);
        case ActionType::Continue: return Put<ActorContinueSocketType>(command, command.ContinueCommand);
        case ActionType::Picking: return Put<ActorPickingSocketType>(command, command.PickingCommand);
        case ActionType::TreasureBox: return Put<ActorTreasureBoxSocketType>(command, command.TreasureBoxCommand);
        case ActionType::DiscardTreasure:
            return Put<ActorDiscardTreasureSocketType>(command, command.DiscardTreasureCommand);
        case ActionType::BattleChat:
            return Put<BattleChatSocketType>(command, command.BattleChatCommand, [&](auto& to) {
                to.Message = bsm.BattleChatManager()->GetMessage(command.BattleChatCommand.MessageHandle);
            });
        case ActionType::WorldSyncActor:
            return Put<WorldRequestSyncActorSocketType>(command, command.WorldSyncActorCommand, [&](auto& to) {
                to.ClientRoomFrame = Count(command.RiseFrame);
            });
        case ActionType::UpdatePartySetting:
            return Put<UpdatePartySettingSocketType>(command, command.UpdatePartySettingCommand);
        case ActionType::WorldPartyOrder:
            return Put<WorldPartyOrderSocketType>(command, command.WorldPartyOrderCommand);
        case ActionType::WorldPlayerSearch:
            return Put<WorldPlayerSearchSocketType>(command, command.WorldPlayerSearchCommand);
        case ActionType::SpawnTutorialEnemy:
            return Put<SpawnTutorialEnemySocketType>(command, command.SpawnTutorialEnemyCommand);
        case ActionType::EliminateActor:
            return Put<ElininateActorElementSocketType>(command, command.EliminateActorCommand);
        case ActionType::DestroyBuilding:
            return Put<EnemyDestroyBuildingSocketType>(command, command.EnemyBuildingDestroyCommand);
        case ActionType::ZakoTargetLock: return Put<ZakoTargetLockSocketType>(command, command.ZakoTargetLock);
        case ActionType::FriendAction: return Put<FriendActionSocketType>(command, command.FriendActionCommand);
        case ActionType::BuildingAction:
            return Put<BuildingActionElementSocketType>(command, command.BuildingActionCommand);
        case ActionType::ActorModeChange:
            return Put<ModeChangeActionSocketType>(command, command.ActorModeChangeCommand);
        case ActionType::KickPlayer: return Put<KickPlayerSocketType>(command, command.KickPlayerCommand);
        case ActionType::MappingDataUpdate:
            return Add<MappingDataUpdateSocketType>(command, [this](auto& to) { to.MappingData = mapped; });
        case ActionType::EnemyEscpaeOutRange:
            return Put<EnemySpecialActionSocketType>(
                command, command.EnemyEscapeOutRangeCommand, [](auto& to) { to.PlayTimeLineId = escapedOutOfRange; });
        default: return;  // the room knows it by itself
    }
}

}  // namespace

void BattleSceneManager::NetworkUpdateLogic() {
    if (!isOnline) {
        // Whoever waits for the room would wait for ever.
        const bool needsRoom =
            curState == State::BossStaging || curState == State::ReadyBattleWaiting || curState == State::BattleUpdate;
        if (needsRoom && battleResult == BattleResultType::None && !AppDelegator::IsNoticeOpen())
            FinishBattleByRelayError(true, static_cast<std::int32_t>(RelayErrorCode::DisconnectError));
        return;
    }
    if (curState == State::Init || curState == State::MapLoading || curState == State::MyPlayerLoading ||
        curState == State::OtherPlayerLoading || ++syncCount % stepsPerBlob != 0)
        return;
    Relay::OstravinsSocket* socket = Socket();
    UpdateOnlineStatus(socket);
    if (socket && socket->HasPlace()) RequestBattleSync(*socket);
}

void BattleSceneManager::SendMappingData() {
    if (!worldMapPassData.empty() && BattleUI()->GetWorldMapPassData(worldMapPassData))
        ActionHistoryManager()->RegistMappingDataUpdateCommand(GameFrame());
}

void BattleSceneManager::UpdateOnlineStatus(Relay::OstravinsSocket* socket) {
    if (AppDelegator::IsNoticeOpen()) return;
    if (socket && battleResult != BattleResultType::None) socket->ResetError();  // what is decided stands
    if (socket && socket->RelayErrorCode() != RelayErrorCode::None && !hasError) {
        (IsWorldMode() ? BattleDataContainer::IsBackHome : BattleDataContainer::IsRetire) = true;
        FinishBattleByRelayError(true, static_cast<std::int32_t>(socket->RelayErrorCode()));
        socket->ResetError();
    } else if (socket && socket->IsJoined()) {
        isOnline = socket->MyActorNr() == MyActorNr();  // the battle ignores who came back as another member
    } else {
        isOnline = isOnline && socket && socket->State() != Relay::ClientState::Disconnected;
    }
}

void BattleSceneManager::RequestBattleSync(Relay::OstravinsSocket& socket) {
    const ::Player* player = PlayerManager()->GetControlPlayer();
    Packer packer(*this, player ? player->GetCurrentPosition() : Vec3(0, 0, 0), worldMapPassData);
    std::vector<std::uint8_t> blob = packer.Pack(ActionHistoryManager()->GetRelaySendData());
    ActionHistoryManager()->ClearRelaySendData();
    SetTotalSendBytes(TotalSendBytes() + blob.size());
    socket.SyncBattleScene(std::move(blob), isRaidOpenDoor);
}

void BattleSceneManager::FinishBattleByRelayError(bool isCheckUnfinishBattle, std::int32_t errorCode) {
    hasError = BattleDataContainer::IsEndByRelayError = true;
    // What is missing may be missing because the room has said why it ends.
    if (const auto* socket = Socket(); errorCode == 0 && socket)
        errorCode = static_cast<std::int32_t>(socket->RelayErrorCode());
    OpenOfflineWindow(engine::Bind(this,
                                   [this] {
                                       if (auto* music = SoundPlayerBgm().Get()) music->Stop();
                                       BackToHome(false);
                                   }),
                      isCheckUnfinishBattle, errorCode);
}
