#include "localworld/relay/PlayerRules.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "battle/actors/ActorUtility.h"
#include "battle/actors/Health.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/Members.h"
#include "localworld/game/SheetNumbers.h"
#include "localworld/relay/LobbyRules.h"
#include "localworld/relay/RewardRules.h"
#include "localworld/relay/RoomTables.h"
#include "localworld/relay/StatusRules.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"
#include "realtime/SpecialStateCommand.h"

using namespace Ostravins;
using Keys = SocketConstants;

namespace localworld {

namespace {

std::int64_t Quest(const BattleRoom& room, const char* column) {
    return room.Type() == BattleType::Quest ? SheetNumber("QuestBattleList", {room.BattleID()}, column) : 0;
}

/// What others can't reckon from the four pieces that the message names: his other equipment, skills and meal. With it
/// all know the same most.
std::int16_t HpBeyond(const WorldSyncPlayerSocketType& shown, std::int64_t maxHp) {
    const TableContainer& tables = RoomTables();
    Master::SystemDefinesMaster system;
    tables.GetSystemDefines(system);
    ActorParamContainer numbers(true, system.PassivePerMax, RoomConstants().TwoWeaponReducePercent, 0);
    numbers.SetBaseParameter(ActorType::Player, shown.JobId, shown.JobLevel, tables);
    const std::pair<EquipParts, std::uint32_t> pieces[] = {
        {EquipParts::LeftHand, shown.LeftHand},
        {EquipParts::RightHand, shown.RightHand},
        {EquipParts::Head, shown.Head},
        {EquipParts::Body, shown.Body}};
    for (const auto& [part, id] : pieces) numbers.SetEquipment(part, id, 1, 0, 1, tables);
    numbers.Calculation(false);
    const std::int64_t most = std::numeric_limits<std::int16_t>::max();
    return static_cast<std::int16_t>(std::clamp<std::int64_t>(maxHp - numbers.GetTotalParameter().MaxHp, 0, most));
}

}  // namespace

PlayerRules::PlayerRules(BattleRoom& battle) : RoomRules(battle) {
    room.On<ActorCoordinateForMySelfElementSocketType>([this](std::int32_t member, const auto& place) {
        if (PlayerFighter* player = Of(member)) player->position = place.CurrentPosition, player->hasMoved = true;
        room.Tell(place);
    });
    room.On<ActorReviveSocketType>([this](std::int32_t member, const auto& revival) {
        PlayerFighter* player = Of(member);
        if (!player || !player->IsDead()) return;
        if (revival.IsUseCrystal && room.link.game) room.link.game->TakePaidLife(player->viewerID);
        const bool isMealLost = player->who.user.fmID != 0 && !revival.IsUseCrystal;
        Revive(*player, revival.IsUseCrystal);
        if (isMealLost)
            for (const auto& [other, fighter] : players)
                if (other != member && !AreFromLobby(*player, fighter)) Describe(member, other);
        room.Tell(revival);
    });
    room.On<ActorContinueSocketType>([this](std::int32_t member, const auto& answer) {
        // Once no life is left, the leader decides for all.
        const PlayerFighter* leader = member == room.Host() ? Of(member) : nullptr;
        if (!leader || !std::exchange(isContinueAsked, false)) return;
        if (room.link.game) room.link.game->TakePaidLife(leader->viewerID);
        Continue(answer);
    });
    room.On<ActorHealAtHomeElementSocketType>([this](std::int32_t member, const auto& heal) {
        if (PlayerFighter* player = Of(member); player && !player->IsDead()) player->Total().Hp = player->Total().MaxHp;
        room.Tell(heal);
    });
    room.On<ActorGoSpecialStateSocketType>([this](std::int32_t member, auto& state) {
        const auto what = static_cast<ActorSpecialState>(state.StateType);
        if (what == ActorSpecialState::PlayerAutoHealStart || what == ActorSpecialState::PlayerAutoHealEnd)
            state.TargetActorId = static_cast<std::uint32_t>(member);  // nobody rests for another
        if (PlayerFighter* player = Of(member)) Rest(*player, state);
        room.Tell(state);
    });
    room.On<ActorBattleFinishSocketType>([this](std::int32_t member, const auto& end) {
        room.rewards->Report(member, false);
        room.Tell(end);
        room.OnFinish(member);
    });
    room.On<MappingDataUpdateSocketType>([this](std::int32_t member, const auto& map) {
        if (PlayerFighter* player = Of(member))
            std::copy_n(map.MappingData.begin(), std::min(map.MappingData.size(), std::size(player->explored)),
                        player->explored);
    });
    // Only the room knows who is lost. Each receiver answers its word with one of his own.
    room.On<KickPlayerSocketType>([](std::int32_t, const auto&) {});
}

std::int32_t PlayerRules::PartyLife() {
    if (partyLife < 0 && room.BattleID() != 0) partyLife = static_cast<std::int32_t>(Quest(room, "PartyLife"));
    return std::max(partyLife, 0);
}

void PlayerRules::SetPartyLife(std::int32_t value) {
    partyLife = value;
    room.link.publish({{Keys::RoomPropertyPartyLife, partyLife}});
}

void PlayerRules::OnBegin() {
    SetPartyLife(PartyLife());
    timeLimit = static_cast<std::int32_t>(
        room.Type() == BattleType::Raid ? SheetNumber("RaidBattleList", {room.BattleID()}, "LimitTime")
                                        : Quest(room, "LimitTime"));
}

void PlayerRules::OnStep() {
    for (auto& [member, player] : players) Heal(player, room.Now());
    if (timeLimit > 0 && Count(room.Now()) >= timeLimit * OstravinsSharedUtil::FramePerSecond)
        room.End(BattleResultType::TimeUp);
}

void PlayerRules::OnReady(std::int32_t member, const ActorSocketType& actor) {
    // Only whose visit broke off goes on with it.
    if (auto before = gone.extract(actor.ViewerId); before && actor.JoinType == BattleJoinType::WorldRecovery)
        players[member] = std::move(before.mapped());
    const auto [at, isNew] = players.try_emplace(member);
    PlayerFighter& player = at->second;
    player.id = BattleRoom::IdOf(member);
    if (!player.numbers) {
        player.viewerID = actor.ViewerId;
        std::optional<Combatant> known;
        if (room.link.game) known = room.link.game->FindCombatant(actor.ViewerId);
        const nlohmann::json& newcomer = room.Script()["newcomer"];
        player.who = known ? *known : Combatant{.user = {.jID = newcomer["job"], .jLV = newcomer["level"]}};
        player.level = static_cast<std::uint16_t>(player.who.user.jLV);
        // He tells only of new ground.
        const auto& maps = player.who.maps;
        std::copy_n(maps.begin(), std::min(maps.size(), std::size(player.explored)), player.explored);
        auto numbers =
            ActorUtility::CreateActorParameterFromAPIResponse(player.who.user, player.who.subEquips, RoomTables());
        numbers->SetDamageCalcLevel(player.level);
        numbers->SetOffenseOption(ActorParamContainer::DamageOption::CriticalWince, true);
        numbers->SetDefenseOption(ActorParamContainer::DamageOption::ForceHealFaint, true);
        numbers->SetCurrentMapId(ActorUtility::GetBaseMapId(&RoomSheets(), room.Type(), room.BattleID()));
        numbers->Calculation(player.who.user.fmID != 0);
        player.numbers = {numbers.release(), [](ActorParamContainer* end) { delete end; }};
    }
    player.numbers->SetRandSeed(room.Seed());  // from now on client and room draw the same numbers
    player.numbers->SetQuestStartTime(room.Now());
    if (actor.JoinType == BattleJoinType::WorldRecovery) ReturnTo(member);
    player.isLate = actor.JoinType == BattleJoinType::QuestIntermediate || room.Type() != BattleType::Quest;
    for (const auto& [other, fighter] : players) {
        if (other == member) continue;
        if (AreFromLobby(player, fighter)) continue;
        Describe(member, other), Describe(other, member);
        if (room.Type() == BattleType::World || !player.isLate) continue;
        // He has not heard that they were ready.
        PlayerJoinBattleElementSocketType joined;
        joined.ActorNr = other;
        joined.ViewerId = fighter.viewerID;
        room.Tell(joined, member);
    }
}

/// They know each other's numbers, and what they have eaten.
bool PlayerRules::AreFromLobby(const PlayerFighter& one, const PlayerFighter& other) {
    return !one.isLate && !other.isLate;
}

/// What the client of a player who comes back has forgotten.
void PlayerRules::ReturnTo(std::int32_t member) {
    PlayerFighter& player = players.at(member);
    // His line may have broken before he could say that he has paid.
    if (player.IsDead() && room.link.game && room.link.game->TakePaidLife(player.viewerID)) Revive(player, true);
    RecoverPlayerSocketType state;
    state.ActorNr = member;
    state.Hp = player.Total().Hp;
    state.DeltaLevel = player.levelsGained;
    state.Exp = player.who.experience;
    state.BattlePower = PowerOf(player.who.user.jID, *player.numbers);
    state.FoodId = static_cast<std::uint16_t>(player.who.user.fmID);
    state.Position = {static_cast<std::int16_t>(player.position.x), static_cast<std::int16_t>(player.position.z)};
    state.MappingData = std::vector<std::int64_t>(std::begin(player.explored), std::end(player.explored));
    room.rewards->Recall(player.viewerID, player.who.magicKeys, state);
    room.Tell(state, member);
    room.rewards->Recall(member, player.viewerID);
}

void PlayerRules::Describe(std::int32_t member, std::int32_t receiver) {
    const PlayerFighter* player = Of(member);
    if (!player) return;
    const auto& user = player->who.user;
    const auto piece = [](const engine::List<std::uint32_t>& slot) { return slot.empty() ? 0 : slot[0]; };
    WorldSyncPlayerSocketType state;
    state.ActorNr = receiver;
    state.ActorId = static_cast<std::uint32_t>(member);
    StatusRules::Show(*player, state);
    state.ViewerId = static_cast<std::uint32_t>(player->viewerID);
    state.IsSetAvatar = true;
    state.UserName = std::string(user.uName);
    state.JobId = user.jID;
    state.JobLevel = player->level;
    state.GenderId = static_cast<GenderType>(user.geID);
    state.RightHand = piece(user.slot1), state.LeftHand = piece(user.slot2);
    state.Head = piece(user.slot3), state.Body = piece(user.slot4);
    state.IsHacsEnable = !user.hidehelm;
    state.AreaId = player->area;
    state.IsIntermediate = !player->hasMoved;  // he stands where all begin
    state.subwaponCount = engine::List<std::uint8_t>(std::size_t{3});
    state.PartyMemberId = room.lobby->PlaceOf(member);
    state.subwaponHp = HpBeyond(state, player->Total().MaxHp);
    if (player->rest.IsActive()) {
        state.AutoHealNextFrame = player->rest.NextHealFrame();
        state.AutoHealCurAmount = player->rest.CurHealAmount();
        state.AutoHealInBase = player->rest.InBase();
    }
    room.Tell(state, receiver);
}

PlayerFighter* PlayerRules::Find(std::uint32_t id) {
    if (OstravinsSharedUtil::GetTypeFromActorId(id) != ActorType::Player) return nullptr;
    const auto player = players.find(static_cast<std::int32_t>(OstravinsSharedUtil::ConvertActorIdToWithoutType(id)));
    return player == players.end() ? nullptr : &player->second;
}

void PlayerRules::OnLeave(std::int32_t member) {
    const auto player = players.find(member);
    if (player == players.end()) return;
    // Coming back, he tells when he rests again, and nothing works on him.
    player->second.rest.EndHeal();
    Health::Clear(*player->second.numbers);
    const std::int64_t viewerID = player->second.viewerID;
    gone[viewerID] = std::move(player->second);
    players.erase(player);
    EndLostRaid();
    // His line may have broken before he could say that he has paid for them.
    if (!isContinueAsked || member != room.Host() || !room.link.game || !room.link.game->TakePaidLife(viewerID)) return;
    isContinueAsked = false;
    ActorContinueSocketType paid;
    paid.ActorNr = member;
    paid.IsContinue = true;
    Continue(paid);
}

/// The others see to it that the game server knows.
void PlayerRules::OnLost(std::int64_t viewerID) {
    KickPlayerSocketType kick;
    kick.TargetViewerId = static_cast<std::uint32_t>(viewerID);
    if (room.HasBegun() && !room.IsOver()) room.Tell(kick);
}

void PlayerRules::OnHurt(Fighter& fighter, std::int32_t, std::int32_t) {
    static_cast<PlayerFighter&>(fighter).rest.EndHeal();
}

void PlayerRules::OnFall(Fighter& fighter, std::int32_t) {
    DestroyActorElementSocketType death;
    death.DestroyActorID = fighter.id;
    if (room.Type() == BattleType::Quest) {
        death.Attribute = PartyLife() > 0 ? 0 : 1;  // 1: he can't get up by himself
        isContinueAsked |= death.Attribute == 1;
        SetPartyLife(std::max(PartyLife() - 1, 0));
    }
    room.Tell(death);
    EndLostRaid();
}

/// In a raid nobody gets up again.
void PlayerRules::EndLostRaid() {
    if (room.Type() == BattleType::Raid && !players.empty() &&
        std::ranges::all_of(players, [](const auto& one) { return one.second.IsDead(); }))
        room.End(BattleResultType::Failed);
}

void PlayerRules::Heal(PlayerFighter& player, RoomFrame until) {
    player.rest.UpdateLogic(until, player.Total(), player.numbers->StAilmentController(), nullptr);
}

/// A player tells when he begins to heal at rest, and when he is disturbed. How far he came is the room's to tell.
void PlayerRules::Rest(PlayerFighter& player, ActorGoSpecialStateSocketType& state) const {
    const auto what = static_cast<ActorSpecialState>(state.StateType);
    if (what == ActorSpecialState::PlayerAutoHealStart && !player.IsDead()) {
        const bool isInBase = !state.IntParams.empty() && state.IntParams[0] == 1;
        const auto plan = OstravinsBattleUtil::GetAutoHealParams(RoomConstants(), isInBase, room.Type());
        if (plan.size() >= 4)
            player.rest.StartHeal(RoomFrame{state.ClientRoomFrame}, plan[0], plan[1], plan[3], isInBase);
    } else if (what == ActorSpecialState::PlayerAutoHealEnd) {
        // What he healed in his last steps counts, too: a small wound heals in one.
        Heal(player, RoomFrame{state.ClientRoomFrame});
        player.rest.EndHeal();
        state.IntParams = std::vector<std::int32_t>{player.Hp()};
        state.IntParamNum = 1;
    }
}

void PlayerRules::Revive(PlayerFighter& player, bool isPaid) {
    if (!isPaid) player.who.user.fmID = 0;
    Health::Revive(*player.numbers, !isPaid, RoomConstants());
}

void PlayerRules::Continue(const ActorContinueSocketType& answer) {
    room.Tell(answer);
    if (!answer.IsContinue) return room.End(BattleResultType::Failed);
    partyLife = -1;
    SetPartyLife(PartyLife());
    room.rewards->CountContinue();
    // The fallen tell when they are up again.
    for (auto& [member, player] : players)
        if (!player.IsDead()) Revive(player, true);
}

void PlayerRules::Learn(std::int32_t member, std::uint32_t experience) {
    PlayerFighter* player = Of(member);
    if (!player) return;
    player->who.experience += experience;
    std::uint8_t levels = 0;
    Master::JobLevelTable row;
    Master::JobList job;
    RoomTables().GetJobList(player->who.user.jID, job);
    while (player->level < job.MaxLevel && RoomTables().GetJobLevelData(player->who.user.jID, player->level, row) &&
           row.RequestExp > 0 && player->who.experience >= row.RequestExp)
        ++player->level, ++levels;
    if (levels == 0) return;
    player->levelsGained += levels;
    ActorParamContainer& numbers = *player->numbers;
    Health::LevelUp(numbers, levels, RoomTables());
    ActorLevelUpSocketType up;
    up.ActorNr = member;
    up.DeltaLevel = levels;
    up.BattlePower = PowerOf(player->who.user.jID, numbers);
    room.Tell(up);
    if (room.link.game)
        room.link.game->Rise(OstravinsSharedUtil::GetRoomIdFromRoomName(room.link.name), player->viewerID,
                             player->level, up.BattlePower);
}

}  // namespace localworld
