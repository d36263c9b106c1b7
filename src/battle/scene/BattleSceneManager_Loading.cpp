#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/UserDataContainer.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/ActorUtility.h"
#include "battle/actors/PassiveController.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleCompany.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/GateOstravinManager.h"
#include "battle/world/MapManager.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/SoundRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "realtime/OstravinsSocket.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Quest.h"
#include "webapi/World.h"

using Ostravins::BattleType;
using namespace Ostravins::Database;
using namespace Ostravins::WebApi;

namespace {

std::int32_t RemainingSeconds(const BattleSceneManager& bsm) {
    return static_cast<std::int32_t>(bsm.QuestRemainTime());
}

/// Each step comes here until the notice is read: opened anew each time, no finger would ever meet it.
void GiveUp(BattleSceneManager& bsm) {
    if (!AppDelegator::IsNoticeOpen()) bsm.FinishBattleByRelayError(false, 0);
}

void ShowGateOstravin(const BattleSceneManager& bsm) {
    Ostravins::Master::WorldBattleList battle;
    const ActorBase* guard = bsm.GateOstravinManager()->GetActor(0);
    if (!guard || !BattleSceneManager::TryGetWorldBattleList(bsm.StageId(), battle)) return;
    const auto& texts = bsm.TableContainer()->WorldBattleMsgAccessor();
    bsm.BattleUI()->SetGateOstravinUI(
        guard->Object(), guard->InfoRoot(), MessageText("Msg_Battle_10014700"),
        texts ? OstravinsAccessorUtil::GetMessage(battle.GateOstravinMsg, *texts) : std::string());
}

void TakeMembers(const BattleSceneManager& bsm, const World::WorldRoomMemberResponse& answer) {
    bsm.PlayerManager()->SetStartRoomMembersData(answer.users, answer.uJobs, answer.uMedals);
}

void TakeMembers(const BattleSceneManager& bsm, const Quest::QuestRoomMemberResponse& answer) {
    const auto* socket = BattleSceneManager::Socket();
    const auto* room = socket ? socket->LocalRoom() : nullptr;
    const std::int64_t me = AppDelegator::Instance()->ConfigInstance()->ViewerID();
    for (const auto& user : answer.roommembers) {
        if (!room || user.uID == 0 || user.uID == me) continue;
        const auto at = std::ranges::find_if(room->Players, [&](const auto& player) {
            return Ostravins::Relay::ViewerIdOf(*player.second) == user.uID;
        });
        if (at == room->Players.end()) continue;
        const auto actorNr = static_cast<std::uint32_t>(at->first);
        BattleDataContainer::SetPartyMember(RemainingSeconds(bsm), user);
        bsm.PlayerManager()->AddQuestUserData(actorNr, -1);
        if (auto* member = bsm.PlayerManager()->GetQuestUserDataByActorId(actorNr)) member->ViewerId = user.uID;
    }
}

void CreatePartyMembers(BattleSceneManager& bsm) {
    const auto* socket = BattleSceneManager::Socket();
    const auto* room = socket ? socket->LocalRoom() : nullptr;
    if (!room) return;
    const auto* start =
        Ostravins::Relay::Find<std::vector<std::int32_t>>(room->CustomProperties, "RoomPropertyQuestStartMember");
    const bool isIntermediate = BattleDataContainer::IsIntermediatePlayer;
    for (const auto& [number, member] : room->Players) {
        const auto actorNr = static_cast<std::uint32_t>(number);
        const auto record = ClientDatabase::PartyPlayerGroup()->GetMember(actorNr);
        if (isIntermediate && number != bsm.MyActorNr()) continue;
        if (!record) {  // he entered the lobby as it began
            bsm.PlayerManager()->AskAgain(actorNr);
            continue;
        }
        if (BattleDataContainer::battleType == BattleType::Quest && isIntermediate) {
            bsm.PlayerManager()->AddQuestUserData(actorNr, -1);
        } else if (BattleDataContainer::battleType == BattleType::Quest) {
            const auto place = start ? std::ranges::find(*start, number) : std::vector<std::int32_t>::const_iterator{};
            const bool isKnown = start && place != start->end();
            bsm.PlayerManager()->SetQuestUserData(
                actorNr, isKnown ? static_cast<std::int32_t>(place - start->begin()) : 0);
        } else {  // the room tells of the others
            bsm.PlayerManager()->AddQuestUserData(actorNr, -1);
        }
        ::Player* player = bsm.CreateFirstPlayer(actorNr);
        if (!player || number == bsm.MyActorNr()) continue;
        bsm.SetActorUI(*player);
        bsm.BattleUI()->UpdatePlayerJoin(actorNr, bsm.BattleCompany()->HasJoined(actorNr));
        if (Container::UserData user; record->GetUsersData(user))
            BattleDataContainer::SetPartyMember(RemainingSeconds(bsm), user);
    }
}

}  // namespace

// --- the map

void BattleSceneManager::MapLoad(Signal signal) {
    if (signal == Signal::Enter) {
        curState = State::MapLoading;
        MapManager()->LoadDatas(stageId);
    }
    if (signal != Signal::Execute) return;
    // Without ground to stand on there is no battle.
    if (MapManager()->IsLoadFailed()) return GiveUp(*this);
    if (BattleUI()->MinimapLoadComlete()) {
        if (IsWorldMode()) SetTreasureBox();
        AddEnemySounds();
        ChangeState();
    } else if (MapManager()->IsLoadCompleted() && !BattleUI()->MinimapInit()) {
        BattleUI()->SetMapData(MapManager()->GetMapRoot(), MapManager()->MinimapId(), MapManager()->GetBasePointPos(),
                               MapManager()->MapHomeAreaId(), MapId());
    }
}

/// Of the enemies that were loaded last.
void BattleSceneManager::AddEnemySounds() {
    const auto requests = TableAccessorManager()->GetAccessor<Ostravins::Master::SoundRequest>(
        Ostravins::TableDefines::SoundRequestMainNameCrc32);
    if (auto* sounds = SoundPlayerBattle().Get(); sounds && requests)
        sounds->AddRequest(requests, EnemyManager::GetSoundTagList());
}

void BattleSceneManager::SetTreasureBox() {
    engine::List<Container::WorldBody> worlds = engine::Absent;
    ClientDatabase::GetDBWorld(DBWorldGroup::Type::Default)->GetWorldBodys(worlds);
    const Container::WorldBody* mine = worlds.empty() ? nullptr : &*worlds.begin();
    for (const auto& world : worlds)
        if (world.wID == stageId) mine = &world;
    Ostravins::Master::WorldBattleList battle;
    Sheet<Ostravins::Master::WorldBattleList> sheet;
    if (!TryGetWorldBattleList(stageId, battle, sheet)) return;
    std::vector<std::uint32_t> treasures = battle.TreasureListValue(*sheet);
    const std::vector<std::uint8_t> keys = battle.TreasureKeyListValue(*sheet);
    std::vector<std::uint8_t> isNeedKeys(treasures.size());
    for (std::size_t i = 0; i < treasures.size(); ++i) {
        isNeedKeys[i] = i < keys.size() && keys[i] == 1;
        const bool isThere = mine && std::ranges::find(mine->rewards, treasures[i]) != mine->rewards.end();
        if (!isThere) treasures[i] = 0;
    }
    if (!treasures.empty()) MapManager()->ActivateWorldTreasureBox(*this, treasures, isNeedKeys);
}

// --- players

void BattleSceneManager::CreateGateOstravin() {
    const engine::SceneObject* point = MapManager()->GetGateOstravinSpawnPoint();
    GateOstravinManager()->CreatePlayer(0, *AvatarFactory(), 1, point ? point->Position() : Vec3(0, 0, 0));
}

void BattleSceneManager::SetControlPlayerAI(::Player& player) { player.SetControlPlayer(); }

::Player* BattleSceneManager::CreateFirstPlayer(std::uint32_t actorNr) {
    PlayerAvatarData looks;
    auto parameters = GetParamContainerAndBaseAvatarData(actorNr, looks);
    looks.SetWeapons(parameters->WeaponParameters(), *TableContainer());
    return PlayerManager()->CreatePlayer(
        actorNr, std::move(parameters), looks, *AvatarFactory(), 1, GetStartPosition(actorNr));
}

engine::Vec3 BattleSceneManager::GetStartPosition(std::uint32_t actorNr) const {
    constexpr float apart = 1.5f;
    constexpr std::int32_t abreast = 7;
    std::int32_t place = (static_cast<std::int32_t>(actorNr) - 1) % abreast;
    if (BattleDataContainer::battleType == BattleType::Quest) {
        const auto* member = PlayerManager()->GetQuestUserDataByActorId(actorNr);
        place = member ? std::max(member->Index, 0) : 0;
    }
    return MapManager()->GetSpawnPos() +
           engine::Right * (static_cast<float>((place + 1) / 2) * (place % 2 == 0 ? -apart : apart));
}

std::unique_ptr<Ostravins::ActorParamContainer> BattleSceneManager::GetParamContainerAndBaseAvatarData(
    std::uint32_t actorNr, PlayerAvatarData& avatarData) {
    auto parameters = std::make_unique<Ostravins::ActorParamContainer>(
        true, SystemDefine().PassivePerMax, BattleDefine().TwoWeaponReducePercent, 0u);
    const auto member = ClientDatabase::PartyPlayerGroup()->GetMember(actorNr);
    Container::UserData user;
    engine::List<Container::Equipment> subEquips = engine::Absent;
    if (member && member->GetUsersData(user) && member->GetSubEquips(subEquips)) {
        if (auto* quest = PlayerManager()->GetQuestUserDataByActorId(actorNr)) {
            quest->ViewerId = user.uID;
            BattleDataContainer::SetUser(user);
            member->GetMedals(quest->Medals);
        }
        const ::TableContainer& tables = *TableContainer();
        parameters = ActorUtility::CreateActorParameterFromAPIResponse(user, subEquips, tables);
        avatarData.SetBaseParts(std::string(user.uName), static_cast<Ostravins::GenderType>(user.geID), 0, user.hID,
                                user.hcID, user.scID, user.ecID, user.voID, tables);
        avatarData.IsHideHacs = user.hidehelm == 1;
    }
    parameters->SetCurrentMapId(MapId());
    parameters->Calculation(true);  // everybody's meal counts, also on the others' devices
    return parameters;
}

void BattleSceneManager::MyPlayerLoad(Signal signal) {
    if (signal == Signal::Enter) {
        curState = State::MyPlayerLoading;
        if (IsWorldMode()) {
            CreateFirstPlayer(PlayerManager()->ControlPlayerActorNr());
            if (MapManager()->GateOstravinBase()) CreateGateOstravin();
        } else {
            CreatePartyMembers(*this);
        }
    }
    if (signal != Signal::Execute) return;
    ::Player* player = PlayerManager()->GetControlPlayer();
    // Nobody can play without a character, and none will come: the account's record of him is missing.
    if (!player) return GiveUp(*this);
    if (!SoundPlayerVoice()->IsReady() || !SoundPlayerBattle()->IsReady() || !EfxPlayerBattle()->IsReady() ||
        !player->IsAvatarLoaded())
        return;
    BattleCameraManager()->SetTarget(player->Object());
    SetControlPlayerAI(*player);
    if (IsWorldMode()) {
        if (!UserDataContainer::Instance()->IsTutorialBattle()) ShowGateOstravin(*this);
        SetMyPlayerUI(*player, PlayerManager()->GetAllSkillTimeLine(), 1);
    } else if (const auto* quest = PlayerManager()->GetQuestUserDataByActorId(player->ActorId());
               quest && !BattleDataContainer::IsIntermediatePlayer) {
        SetMyPlayerUI(*player, PlayerManager()->GetAllSkillTimeLine(), quest->Index + 1);
    }
    player->SetupCollision(*this);
    if (!IsWorldMode() && !BattleDataContainer::IsIntermediatePlayer) SendReadyBattle();
    ChangeState();
}

// --- those who are in the room already

void BattleSceneManager::OtherPlayerLoad(Signal signal) {
    if (signal != Signal::Enter) return;
    curState = State::OtherPlayerLoading;
    const std::uint32_t room = OstravinsSharedUtil::GetRoomIdFromRoomName(RoomName());
    const auto ask = [&]<class Answer>(const auto& members, const Answer&) {
        ServerCall::Ask<Answer>(
            this, [&](auto received, auto failed) { members(room, received, failed); },
            [this, visit = stateMachine.Visit()](const Answer* answer) {
                if (stateMachine.Visit() != visit) return;
                // Nobody would ask again: the player would look at the loading screen for ever.
                if (!answer) return FinishBattleByRelayError(false, 0);
                TakeMembers(*this, *answer);
                SendReadyBattle();
                ChangeState();
            });
    };
    if (IsWorldMode()) ask(World::RoomMember, World::WorldRoomMemberResponse());
    else ask(Quest::RoomMember, Quest::QuestRoomMemberResponse());
}
