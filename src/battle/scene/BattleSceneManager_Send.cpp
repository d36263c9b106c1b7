#include "app/AppDelegator.h"
#include "battle/enemies/PathFinderManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleChatManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "gameplay_common/GameSound.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/OstravinsSocket.h"
#include "realtime/SyncBlob.h"

using namespace Ostravins;

namespace {

constexpr std::int32_t stepsPerBlob = 10, moveTailFrames = 6;
constexpr std::uint8_t escapedOutOfRange = 255;

std::uint32_t Typed(std::uint32_t id, ActorType type) {
    return OstravinsSharedUtil::ConvertActorIdToWithType(id, type);
}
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
    void Put(const ActionCommandData& command, Fill&& fill) {
        Record record;
        record.ActorNr = bsm.MyActorNr();
        record.ClientRoomFrame = Offset(command);
        fill(record);
        SyncBlob::Add(blob, record);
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
            return Put<ActorStartAttackElementSocketType>(command, [&](auto& to) {
                const auto& from = command.AttackCommand;
                to.OffenseActorId = static_cast<std::uint32_t>(bsm.MyActorNr());
                to.AttackPatternId = static_cast<std::uint16_t>(from.AttackId);
                to.TargetPosition = from.TargetPosition;
                to.SpawnBulletId = from.SpawnId;
                to.SpawnBulletMasterId = from.SpawnMasterId;
            });
        case ActionType::Avoid:
            return Put<ActorStartAvoidElementSocketType>(command, [&](auto& to) {
                to.ArrivalFrame = command.AvoidCommand.ActionTime;
                to.TargetPosition = command.AvoidCommand.TargetPosition;
            });
        case ActionType::HitEvent:
            return Put<ActorHitAttackElementSocketType>(command, [&](auto& to) {
                const auto& from = command.HitCommand;
                to.OffenseActorNr = Typed(from.OffenseActorId, from.OffenseActorType);
                to.DefenseActorNr = Typed(from.DefenseActorId, from.DefenseActorType);
                to.ActionId = from.AttackId;
                to.ActionLevel = static_cast<std::uint16_t>(from.Level);
                to.CalcTime = command.ClientTime;
                to.IsBackAttack = from.IsBackAttack;
                to.IsHeal = from.IsHeal;
                to.RiseId = from.RiseId;
                to.UseDamageEquipParamType = from.UseDamageEquipParamType;
                to.BossActionCount = from.BossActionCount;
                to.RandCount = from.RandCount;
                to.HitPosition = ShortVector2::FromPosition(from.HitPosition);
            });
        case ActionType::BossAIDecide:
            return Put<BossActionDecideElementSocketType>(command, [&](auto& to) {
                const auto& from = command.BossAICommand;
                to.BossActorId = from.ActorId;
                to.ActionType = from.ActionType;
                to.ActionId = Byte(from.ActionId);
                to.ActionNumber = Byte(from.ActionNumber);
                to.TargetActorId = Typed(from.TargetActorId, from.TargetActorType);
                const auto* way = from.PathId == -1 ? nullptr : bsm.PathFinderManager()->GetPath(from.PathId);
                if (!way) return;
                to.PathNum = Byte(way->PathNum());
                to.Paths = std::vector(way->Path.begin(), way->Path.begin() + to.PathNum);
                bsm.PathFinderManager()->ClearPath(from.PathId);
            });
        case ActionType::ReadySkill:
            return Put<ActorReadySkillElementSocketType>(command, [&](auto& to) {
                const auto& from = command.ReadySkillCommand;
                to.SkillId = from.SkillId;
                to.SkillLevel = static_cast<std::uint16_t>(from.SkillLevel);
                to.SkillOwenerActorId = Typed(from.ActorId, from.ActorType);
                to.SpawnStartId = from.SpawnStartId;
                to.OptionId = from.OptionId;
            });
        case ActionType::UseSkill:
            return Put<ActorUseSkillElementSocketType>(command, [&](auto& to) {
                const auto& from = command.UseSkillCommand;
                to.SkillId = from.SkillId;
                to.SkillLevel = static_cast<std::uint16_t>(from.SkillLevel);
                to.SkillOwenerActorId = Typed(from.ActorId, from.ActorType);
                to.SpawnStartId = from.SpawnStartId;
                to.OptionId = from.OptionId;
                to.TargetActorId = Typed(from.TargetActorId, from.TargetActorType);
                to.TargetPosition = from.TargetPosition;
                to.ActionRiseFrame = from.ActionRiseFrame;
            });
        case ActionType::RiseHate:
            return Put<ActorRiseHateElementSocketType>(command, [&](auto& to) {
                to.HateId = command.HateCommand.HateId;
                to.TargetActorId = Typed(command.HateCommand.TargetActorId, command.HateCommand.TargetActorType);
            });
        case ActionType::SpawnActor:
            return Put<SpawnActorElementSocketType>(command, [&](auto& to) {
                const auto& from = command.SpawnActorCommand;
                to.Position = from.SpawnPosition;
                to.SpawnRotationY = from.SpawnRotationY;
                to.SpawnActorMasterId = from.SpawnActorMasterId;
                to.SpawnActorLevel = static_cast<std::uint16_t>(from.SpawnActorLevel);
                to.SpawnOwenerId = Typed(from.OwenerId, from.OwenerType);
                to.SpawnActorId = Typed(from.SpawnActorId, from.SpawnActorType);
                to.SpawnFrame = from.SpawnFrame;
                to.SpawnHp = from.SpawnHp;
                to.AreaId = from.AreaId;
                to.RiseId = from.RiseId;
            });
        case ActionType::SummonMonsterAIDecide:
            return Put<SummonMonsterActionDecideElementSocketType>(command, [&](auto& to) {
                const auto& from = command.SummonMonsterAICommand;
                to.SummonMonsterId = from.SummonMonsterId;
                to.ActionType = from.ActionType;
                to.ActionId = Byte(from.ActionId);
                to.TargetActorId = Typed(from.TargetActorId, from.TargetActorType);
            });
        case ActionType::BuffRequest:
            return Put<ActorBuffRequestElementSocketType>(command, [&](auto& to) {
                const auto& from = command.BuffCommand;
                to.ClientRoomFrame = 0;
                to.BuffMasterId = from.BuffMasterId;
                to.BuffLevel = Byte(from.Level);
                to.OwnerActorId = Typed(from.OwnerActorId, from.OwnerActorType);
                to.TargetActorId = Typed(from.TargetActorId, from.TargetActorType);
                to.ApplyType = from.ApplyType;
                to.EnemySignature = Byte(from.EnemySignature);
                to.BuildingOff = from.BuildingOff;
            });
        case ActionType::UseItem:
            return Put<ActorUseItemElementSocketType>(
                command, [&](auto& to) { to.ItemMasterId = command.UseItemCommand.ItemId; });
        case ActionType::StAilmentRequest:
            return Put<ActorStAilmentRequestElementSocketType>(command, [&](auto& to) {
                const auto& from = command.StAilmentCommand;
                to.ClientRoomFrame = 0;
                to.StAilmentMasterId = from.StAilmentId;
                to.OwnerActorId = Typed(from.OwnerActorId, from.OwnerActorType);
                to.TargetActorId = Typed(from.TargetActorId, from.TargetActorType);
            });
        case ActionType::AreaChange:
            return Put<ActorAreaChangeElementSocketType>(command, [&](auto& to) {
                const auto& from = command.AreaChangeCommand;
                to.ChangeActorId = Typed(from.ActorId, from.ActorType);
                to.AreaId = from.AreaId;
                to.PointId = from.PointId;
                to.IsRespawnPoint = from.IsRespawnPoint;
            });
        case ActionType::SkillChange:
            return Put<ActorSkillPanelChangeElementSocketType>(
                command, [&](auto& to) { to.ChangeSkillId = command.SkillChangeCommand.SkillId; });
        case ActionType::HealAtHome: return Put<ActorHealAtHomeElementSocketType>(command, [](auto&) {});
        case ActionType::BattleFinishByActor:
            return Put<ActorBattleFinishSocketType>(
                command, [&](auto& to) { to.Type = command.BattleFinishByActorCommand.Type; });
        case ActionType::GoSpecialState:
            return Put<ActorGoSpecialStateSocketType>(command, [&](auto& to) {
                const auto& from = command.SpecialStateCommand;
                to.ClientRoomFrame = Count(from.RoomFrame);
                to.TargetActorId = from.TargetActorId;
                to.StateType = from.StateType;
                to.Vec3Params = {from.Vec3Param1, from.Vec3Param2, from.Vec3Param3};
                to.Vec3ParamNum = Byte(to.Vec3Params.size());
                to.IntParams = {from.IntParam1, from.IntParam2, from.IntParam3, from.IntParam4, from.IntParam5};
                to.IntParamNum = Byte(to.IntParams.size());
            });
        case ActionType::Revive:
            return Put<ActorReviveSocketType>(command,
                                              [&](auto& to) { to.IsUseCrystal = command.ReviveCommand.IsUseCrystal; });
        case ActionType::Continue:
            return Put<ActorContinueSocketType>(command,
                                                [&](auto& to) { to.IsContinue = command.ContinueCommand.IsContinue; });
        case ActionType::Picking:
            return Put<ActorPickingSocketType>(command, [&](auto& to) {
                to.AreaId = command.PickingCommand.AreaId;
                to.PointId = command.PickingCommand.PointId;
            });
        case ActionType::TreasureBox:
            return Put<ActorTreasureBoxSocketType>(command, [&](auto& to) {
                to.AreaId = command.TreasureBoxCommand.AreaId;
                to.PointId = command.TreasureBoxCommand.PointId;
            });
        case ActionType::DiscardTreasure:
            return Put<ActorDiscardTreasureSocketType>(command, [&](auto& to) {
                const auto& from = command.DiscardTreasureCommand;
                to.ItemId = from.ItemId;
                to.CategoryId = from.CategoryId;
                to.Num = from.Num;
                to.WorldTreasureId = from.WorldTreasureId;
            });
        case ActionType::BattleChat:
            return Put<BattleChatSocketType>(command, [&](auto& to) {
                const auto& from = command.BattleChatCommand;
                to.Message = bsm.BattleChatManager()->GetMessage(from.MessageHandle);
                to.StampId = from.StampId;
                to.TargetType = from.TargetType;
                to.Time = from.Time;
                to.OwnMessageId = from.OwnMessageId;
            });
        case ActionType::WorldSyncActor:
            return Put<WorldRequestSyncActorSocketType>(command, [&](auto& to) {
                to.ClientRoomFrame = Count(command.RiseFrame);
                to.ActorId = Typed(command.WorldSyncActorCommand.ActorId, command.WorldSyncActorCommand.ActorType);
            });
        case ActionType::UpdatePartySetting:
            return Put<UpdatePartySettingSocketType>(
                command, [&](auto& to) { to.PlayStyle = command.UpdatePartySettingCommand.PlayStyle; });
        case ActionType::WorldPartyOrder:
            return Put<WorldPartyOrderSocketType>(command, [&](auto& to) {
                const auto& from = command.WorldPartyOrderCommand;
                to.OrderType = static_cast<PartyOrderType>(from.OrderType);
                to.TargetActorId = from.TargetActorId;
                to.PartyId = from.PartyId;
            });
        case ActionType::WorldPlayerSearch:
            return Put<WorldPlayerSearchSocketType>(command, [&](auto& to) {
                to.TargetActorId = command.WorldPlayerSearchCommand.TargetActorId;
                to.CommandType = command.WorldPlayerSearchCommand.CommandType;
            });
        case ActionType::SpawnTutorialEnemy:
            return Put<SpawnTutorialEnemySocketType>(command, [&](auto& to) {
                to.PointId = command.SpawnTutorialEnemyCommand.PointId;
                to.TargetId = command.SpawnTutorialEnemyCommand.TargetActorId;
            });
        case ActionType::EliminateActor:
            return Put<ElininateActorElementSocketType>(
                command, [&](auto& to) { to.TargetActorID = command.EliminateActorCommand.TargetActorId; });
        case ActionType::DestroyBuilding:
            return Put<EnemyDestroyBuildingSocketType>(
                command, [&](auto& to) { to.ActorId = command.EnemyBuildingDestroyCommand.ActorId; });
        case ActionType::ZakoTargetLock:
            return Put<ZakoTargetLockSocketType>(command, [&](auto& to) {
                const auto& from = command.ZakoTargetLock;
                to.ActorId = from.ActorId;
                to.TargetActorId = Typed(from.TargetActorId, from.TargetActorType);
                to.CtrlID = from.CtrlID;
                to.position = from.position;
            });
        case ActionType::FriendAction:
            return Put<FriendActionSocketType>(command, [&](auto& to) {
                const auto& from = command.FriendActionCommand;
                to.ActionType = from.ActionType;
                to.OwnerActorId = from.OwnerActorId;
                to.TargetActorId = from.TargetActorId;
            });
        case ActionType::BuildingAction:
            return Put<BuildingActionElementSocketType>(command, [&](auto& to) {
                const auto& from = command.BuildingActionCommand;
                to.BuildingId = from.BulidingId;
                to.TargetActorId = Typed(from.TargetActorId, from.TargetActorType);
            });
        case ActionType::ActorModeChange:
            return Put<ModeChangeActionSocketType>(command, [&](auto& to) {
                const auto& from = command.ActorModeChangeCommand;
                to.TargetActorId = Typed(from.TargetActorId, from.TargetActorType);
                to.ModeId = from.ModeId;
                to.ActionId = from.ActionNumber;
            });
        case ActionType::KickPlayer:
            return Put<KickPlayerSocketType>(
                command, [&](auto& to) { to.TargetViewerId = command.KickPlayerCommand.TargetViewerId; });
        case ActionType::MappingDataUpdate:
            return Put<MappingDataUpdateSocketType>(command, [&](auto& to) { to.MappingData = mapped; });
        case ActionType::EnemyEscpaeOutRange:
            return Put<EnemySpecialActionSocketType>(command, [&](auto& to) {
                to.TargetActorId = command.EnemyEscapeOutRangeCommand.TargetActorId;
                to.PlayTimeLineId = escapedOutOfRange;
            });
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
    if (socket && socket->IsJoined()) RequestBattleSync(*socket);
}

void BattleSceneManager::UpdateOnlineStatus(Relay::OstravinsSocket* socket) {
    if (AppDelegator::IsNoticeOpen()) return;
    if (socket && battleResult != BattleResultType::None) socket->ResetError();  // what is decided stands
    if (socket && socket->RelayErrorCode() != RelayErrorCode::None && !hasError) {
        hasError = true;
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
    BattleDataContainer::IsEndByRelayError = true;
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
