#pragma once

#include <cstdint>

namespace Ostravins {

/// Numbers that every client and the relay service agree on.
class SocketConstants {
public:
    // Events.
    static constexpr std::uint8_t EvReadyBattleScene = 1;
    static constexpr std::uint8_t EvSyncBattleScene = 16;
    static constexpr std::uint8_t EvStartBattle = 32;
    static constexpr std::uint8_t EvLobbyAction = 33;
    static constexpr std::uint8_t EvCheckBattleRecovery = 34;

    // Keys of their parameters.
    static constexpr std::uint8_t EvRoomFrame = 128;
    static constexpr std::uint8_t EvRoomCreatedUtcFrame = 129;
    static constexpr std::uint8_t EvRoomBattleStartFrame = 130;
    static constexpr std::uint8_t EvMyActorRoomFrame = 131;
    static constexpr std::uint8_t EvSyncBlob = 143;
    static constexpr std::uint8_t EvActor = 144;
    static constexpr std::uint8_t EvActors = 145;
    static constexpr std::uint8_t EvSeed = 146;
    static constexpr std::uint8_t EvStartTime = 147;
    static constexpr std::uint8_t EvCampaigns = 148;
    static constexpr std::uint8_t EvHostActorId = 149;
    static constexpr std::uint8_t EvPartyMemberId = 150;
    static constexpr std::uint8_t EvFood = 160;
    static constexpr std::uint8_t EvPartyFoodId = 161;
    static constexpr std::uint8_t EvOpenDoor = 162;
    static constexpr std::uint8_t EvLobbyActionOwnerId = 163;
    static constexpr std::uint8_t EvLobbyActionType = 164;
    static constexpr std::uint8_t EvLobbyActionParam = 165;
    static constexpr std::uint8_t EvBattleRecoverable = 166;
    static constexpr std::uint8_t EvPlayerSyncNum = 176;
    static constexpr std::uint8_t EvEnemySyncNum = 177;
    static constexpr std::uint8_t EvBossSyncNum = 178;
    static constexpr std::uint8_t EvBuildingSyncNum = 179;
    static constexpr std::uint8_t EvSMonsterSyncNum = 180;
    static constexpr std::uint8_t EvOstravinSyncNum = 181;
    static constexpr std::uint8_t EvEnemySyncDistanceIn = 184;
    static constexpr std::uint8_t EvEnemySyncDistanceOut = 185;
    static constexpr std::uint8_t EvEnemyDesyncDistance = 186;
    static constexpr std::uint8_t EvErrorCode = 240;
    static constexpr std::uint8_t EvErrorMsg = 241;

    // What the room itself tells of its battle, as properties.
    static constexpr const char* RoomPropertyPartyLife = "RoomPropertyPartyLife";
    static constexpr const char* RoomPropertyQuestStartMember = "RoomPropertyQuestStartMember";

    /// The relay's type code of a member's state record.
    static constexpr std::uint8_t ActorSocketType = 1;

    enum class LobbyAction : std::uint8_t {
        None, PreLeave, Kick, FriendRequest, FriendApproval, Disconnect, HeartBeat, HostChange, Kicked
    };

    /// Kinds of battle message.
    enum class Kind : std::uint8_t {
        None,
        PlayerJoinBattle,
        ServerRoomFrame,
        SpawnActor,
        SpawnEnemy,
        DestroyActor,
        EliminateActor,
        ActorCoordinateForMySelf,
        ActorGiveDamage,
        ActorStartAttack,
        ActorStartAvoid,
        ActorHitAttack,
        GameResult,
        ActorReadySkill,
        ActorUseSkill,
        SyncBuilding,
        BossActionDecide,
        SummonMonsterActionDecide,
        ActorBuffRequest,
        ActorBuffUpdate,
        ActorUseItem,
        ActorStAilmentRequest,
        ActorStAilmentUpdate,
        ActorAreaChange,
        AreaOwenerChange,
        SkillPanelChange,
        RiseHate,
        ActorHealAtHome,
        ActorLevelUp,
        ActorBattleFinish,
        ActorGoSpecialState,
        ActorRevive,
        ActorContinue,
        MapActivatePickingPoint,
        MapActivateQuestTreasureBox,
        ActorPicking,
        ActorGetReward,
        ActorTreasureBox,
        ActorDiscardTreasure,
        BattleChat,
        BattleCampaign,
        WorldCheckSyncPlayers,
        WorldRequestSyncActor,
        WorldSyncPlayer,
        WorldSyncEnemy,
        WorldDesyncActor,
        WorldGetAllEnemiesInArea,
        WorldGetAllPlayerIds,
        UpdatePartySetting,
        UpdatePartyCondition,
        WorldPartyOrder,
        WorldGetAllPartyInfos,
        WorldPlayerSearch,
        SpawnTutorialEnemy,
        EnemySpecialAction,
        EnemyDestroyBuilding,
        ZakoTargetLockSocketType,
        FriendRankUp,
        DailyMissionClear,
        FriendAction,
        BuildingAction,
        ActorModeChange,
        RecoverPlayer,
        KickPlayer,
        MappingDataUpdate,
        NoticeEvent,
    };
    static_assert(static_cast<int>(Kind::NoticeEvent) == 65);
};

}  // namespace Ostravins
