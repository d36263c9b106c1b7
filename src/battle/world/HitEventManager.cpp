#include "battle/world/HitEventManager.h"

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/AttackHitTrigger.h"
#include "battle/world/HitTimeController.h"
#include "battle/world/MapManager.h"
#include "engine/Log.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionHistoryManager.h"

using Ostravins::ActorType;
using DamageResult = Ostravins::OstravinsDamageParameter_DamageResult;

namespace {

constexpr std::uint32_t KillsAtOnce = 0xFFFFFFFF;  // as an attack id

/// By the order in which hits of one moment are worked out.
enum HitLayer : std::size_t { OnEnemies, OnOwnSide, ShotsOfMobs, ByEnemies, AmongEnemies };

template <class Row>
bool Find(std::uint32_t sheetId, const HitEventManager_HitEvent& event, Row& row) {
    const auto sheet = BattleSceneManager::TableAccessorManager()->GetAccessor<Row>(sheetId);
    return sheet && sheet->FindCompositeKey(event.AttackId, event.Level, row);
}

}  // namespace

HitEventManager::HitEventManager(BattleSceneManager& hub) : bsm(&hub) {}

void HitEventManager::Init() {
    hitEventList = {};
    hitActiveList = {};
    preHitList.clear();
    destroyHitEventIds.clear();
}

// --- hits come in

HitEventManager::HitEvent HitEventManager::MakeEvent(const ActorBase& offense, const ActorBase& defense,
                                                     Vec3 startPosition, Vec3 hitPosition) {
    HitEvent event;
    event.OffenseActorType = offense.ActorType();
    event.OffenseActorId = offense.ActorId();
    event.OffenseActorHitSideFlag = static_cast<std::uint32_t>(offense.CollisionSideFlag());
    event.OffenseActorHitLayerFlag = static_cast<std::uint32_t>(offense.CollisionLayerFlag());
    event.OffenseOwnerActorType = offense.OwenerActorType();
    event.OffenseOwnerActorId = offense.OwenerActorId();
    event.DefenseActorType = defense.ActorType();
    event.DefenseActorId = defense.ActorId();
    event.DefenseActorSide = defense.MySide();
    event.DefenseOwnerActorType = defense.OwenerActorType();
    event.StartPosition = startPosition;
    event.HitPosition = hitPosition;
    event.IsBackAttack = OstravinsBattleUtil::IsBackAttack(startPosition, hitPosition, defense.Forward());
    event.HitNumByUnit = 1;
    return event;
}

void HitEventManager::OnRiseHitEvent(const AttackHitTrigger& hitInfo, ActorBase& defenseActor, Vec3 hitPosition) {
    const ActorBase* offense = hitInfo.Actor();
    if (!offense || hitInfo.HitId() == -1) return;
    HitEvent event = MakeEvent(*offense, defenseActor, hitInfo.StartPosition(), hitPosition);
    event.HitId = hitInfo.HitId();
    event.AttackId = hitInfo.AttackId();
    event.Level = hitInfo.Level();
    event.RiseId = hitInfo.RiseActionId();
    event.Interval = hitInfo.HitInterval();
    event.HitNumByUnit = hitInfo.HitNumByUnit();
    for (std::int32_t i = 0, count = hitInfo.IsAllHit() ? event.HitNumByUnit : 1; i < count; ++i) {
        event.DelayFrame = event.Interval * i;
        preHitList.push_back(event);
    }
}

void HitEventManager::OnRiseHitEventWithoutCollision(
    std::uint32_t attackId, std::uint32_t level, bool isHeal, ActorBase& offenseActor, ActorBase& defenseActor,
    Vec3 startPosition, Vec3 hitPosition, Ostravins::UseDamageEquipParamType paramType, std::int32_t delayFrame) {
    const std::int32_t hitId = OnRiseHitStartEvent();
    if (hitId == -1) return;
    HitEvent event = MakeEvent(offenseActor, defenseActor, startPosition, hitPosition);
    event.HitId = hitId;
    event.DelayFrame = delayFrame;
    event.AttackId = attackId;
    event.Level = level;
    event.IsHeal = isHeal;
    event.Instant = true;
    event.UseDamageEquipParamType = paramType;
    preHitList.push_back(event);
}

std::int32_t HitEventManager::OnRiseHitStartEvent() {
    const auto free = std::ranges::find(hitActiveList, false, &HitList::IsUsed);
    if (free == hitActiveList.end()) return -1;
    free->IsUsed = true;
    return static_cast<std::int32_t>(free - hitActiveList.begin());
}

void HitEventManager::OnRiseHitFinishEvent(std::int32_t hitId) {
    if (hitId != -1) destroyHitEventIds.push_back(hitId);
}

// --- they wait for their time

void HitEventManager::PreUpdateLogic() {
    takenUp.clear();
    takenUp.swap(preHitList);
    for (HitEvent& event : takenUp) {
        const auto layer = TakeUp(event);
        if (layer) hitEventList[*layer].push_back(event);
        else if (event.Instant) OnRiseHitFinishEvent(event.HitId);
    }
}

std::optional<std::size_t> HitEventManager::TakeUp(HitEvent& event) {
    ActorBase* defender = bsm->GetActor(event.DefenseActorType, event.DefenseActorId);
    if (!defender) return {};
    event.RiseFrame = bsm->ClientRoomFrame() + event.DelayFrame;
    if (!defender->CanHit(event)) return {};
    const bool isOnEnemy = event.DefenseActorType == ActorType::Enemy;
    switch (event.OffenseActorType) {
        case ActorType::Player:
        case ActorType::Building:
        case ActorType::SummonMonster: Book(*defender, event); return isOnEnemy ? OnEnemies : OnOwnSide;
        case ActorType::Enemy: Book(*defender, event); return isOnEnemy ? AmongEnemies : ByEnemies;
        case ActorType::Bullet: break;
        default: return {};
    }
    const auto type = static_cast<std::uint32_t>(event.DefenseActorType);
    if (!(event.OffenseActorHitSideFlag & event.DefenseActorSide) || !(event.OffenseActorHitLayerFlag >> type & 1))
        return {};
    Book(*defender, event);
    switch (event.OffenseOwnerActorType) {
        case ActorType::Player:
        case ActorType::Building: return isOnEnemy ? OnEnemies : OnOwnSide;
        case ActorType::Enemy: {
            const bool isOnPlayers =
                event.DefenseActorType == ActorType::Player || event.DefenseOwnerActorType == ActorType::Player;
            const Enemy* owner = isOnPlayers ? bsm->EnemyManager()->GetActor(event.OffenseOwnerActorId) : nullptr;
            if (!owner) return {};
            return owner->IsBoss() ? ByEnemies : ShotsOfMobs;
        }
        default: return {};
    }
}

/// Remembered with the attack, so that its end frees the defender, whatever becomes of the hit.
void HitEventManager::Book(ActorBase& defender, const HitEvent& event) {
    defender.HitTimeController().Hit(event.HitId, event.RiseFrame, event.Interval, event.HitNumByUnit);
    hitActiveList[static_cast<std::size_t>(event.HitId)].booked.push_back(
        {event.DefenseActorType, event.DefenseActorId});
}

void HitEventManager::LateUpdateLogic() {
    for (const std::int32_t id : destroyHitEventIds) {
        HitList& attack = hitActiveList[static_cast<std::size_t>(id)];
        for (const Defender& defender : attack.booked)
            if (ActorBase* actor = bsm->GetActor(defender.type, defender.id)) actor->HitTimeController().HitFinish(id);
        attack.booked.clear();
        attack.IsUsed = false;
    }
    destroyHitEventIds.clear();
}

// --- they become damage and healing

void HitEventManager::UpdateLogic() {
    const RoomFrame now = bsm->ClientRoomFrame();
    for (auto& layer : hitEventList) {
        std::size_t waiting = 0;
        for (HitEvent& event : layer) {
            if (event.RiseFrame > now) {
                layer[waiting++] = event;
                continue;
            }
            engine::Guard("a hit", [&] { Resolve(event); });
            if (event.Instant) OnRiseHitFinishEvent(event.HitId);
        }
        layer.resize(waiting);
    }
}

void HitEventManager::Resolve(HitEvent& event) {
    const ActorBase* control = bsm->ControlPlayer();
    ActorBase* offense = bsm->GetActor(event.OffenseActorType, event.OffenseActorId);
    ActorBase* defense = bsm->GetActor(event.DefenseActorType, event.DefenseActorId);
    if (!control || !control->ParamContainer() || !offense || !offense->ParamContainer() || !defense ||
        !defense->ParamContainer() || !offense->CanGiveDamageState())
        return;
    // A shot whose shooter is gone hurts nobody any more.
    if (event.OffenseActorType == ActorType::Bullet && !event.IsHeal &&
        !bsm->GetActor(event.OffenseOwnerActorType, event.OffenseOwnerActorId))
        return;
    // The room draws as many numbers as this client has, and comes to the same damage.
    auto& random = control->ParamContainer()->CalcDamageRandom();
    random.RecordCount();
    DamageResult result;
    const bool isReported = !offense->IsIgnoreAddDamage() && IsReportedHere(*offense, *defense);
    if (event.IsHeal) CalcHeal(result, event, *offense, *defense);
    else {
        if (isReported) CalcDamage(result, event, *offense, *defense, random);
        if (event.OffenseActorType == ActorType::Bullet) {
            DamageCommand hasHit{};
            hasHit.Damage = 1;
            offense->ReceivedDamage(hasHit);
        }
    }
    if (!isReported) return;

    bsm->ActionHistoryManager()->RegistDamageCommand(bsm->GameFrame(), event, result);
    std::int32_t bossActions = 0;
    auto* enemy = dynamic_cast<Enemy*>(offense);
    auto* player = dynamic_cast<Player*>(defense);
    if (enemy && enemy->IsBoss()) {
        if (event.IsHeal) bossActions = enemy->BossActionCount++;
        else if (player) {
            bossActions = player->BossActionCount();
            player->SetBossActionCount(bossActions + 1);
        }
    }
    if (!IsImmortal(*defense)) {
        event.RandCount = random.GetRecordCount();
        bsm->ActionHistoryManager()->RegistHitCommand(
            bsm->GameFrame(), bsm->GameTime(), event, static_cast<std::uint8_t>(bossActions));
    }
    // Nobody dies of a heal, known or not.
    if (auto* fallen = dynamic_cast<Enemy*>(defense); fallen && result.RemainHp == 0 && !event.IsHeal)
        fallen->PlayDestroyBlow(offense);
}

/// The player for whom it fights.
const ActorBase* HitEventManager::PlayerBehind(const ActorBase& actor) const {
    switch (actor.ActorType()) {
        case ActorType::Player: return &actor;
        case ActorType::Building: return bsm->GetActor(ActorType::Player, actor.OwenerActorId());
        case ActorType::Bullet: {
            const ActorBase* shooter = bsm->GetActor(actor.OwenerActorType(), actor.OwenerActorId());
            return shooter && shooter->ActorType() != ActorType::Bullet ? PlayerBehind(*shooter) : nullptr;
        }
        default: return nullptr;
    }
}

/// All clients see a hit, and the room counts each report. So it comes from whoever strikes, else from whoever is
/// struck, and among those who belong to nobody from the player who keeps the area of who is struck (a shot has none),
/// or in a world from whom they hunt.
bool HitEventManager::IsReportedHere(const ActorBase& offense, const ActorBase& defense) const {
    const ActorBase* me = bsm->ControlPlayer();
    if (const ActorBase* player = PlayerBehind(offense)) return player == me;
    if (const ActorBase* player = PlayerBehind(defense)) return player == me;
    if (BattleSceneManager::IsWorldMode()) {
        const auto* enemy = dynamic_cast<const Enemy*>(&offense);
        return !enemy || !enemy->IsDrivenElsewhere();
    }
    const MapManager* map = bsm->MapManager();
    const std::uint32_t keeper = map ? map->GetAreaOwenerId(defense.AreaId()) : 0;
    return keeper == 0 || keeper == me->ActorId();
}

void HitEventManager::CalcDamage(DamageResult& result, const HitEvent& event, ActorBase& offense, ActorBase& defense,
                                 Ostravins::OstravinsXorShift& random) const {
    Ostravins::AttackParameter attack;
    Ostravins::Master::DamageParamMasterData row;
    if (Find(Ostravins::TableDefines::DamageParamDataNameCrc32, event, row)) attack.SetFromMaster(row);
    else attack.Reset();
    attack.RiseId = event.RiseId;
    result.CalcNormalAttack(
        bsm->GameTime(), random, *offense.ParamContainer(), *defense.ParamContainer(), attack, event.IsBackAttack,
        bsm->BattleDefine(), bsm->ClientRoomFrame(), event.UseDamageEquipParamType);
    if (event.AttackId != KillsAtOnce) return;
    result.Damage = static_cast<std::int32_t>(defense.ActorParameter()->Hp);
    result.RemainHp = 0;
}

void HitEventManager::CalcHeal(DamageResult& result, const HitEvent& event, ActorBase& offense,
                               ActorBase& defense) const {
    Ostravins::Master::HealParamMasterData row;
    if (!Find(Ostravins::TableDefines::HealParamDataNameCrc32, event, row)) return;
    Ostravins::HealParameter heal;
    heal.SetFromMaster(row);
    result.CalcHeal(offense.ParamContainer()->CalcDamageRandom(), *offense.ParamContainer(), *defense.ParamContainer(),
                    heal, bsm->ClientRoomFrame());
}

bool HitEventManager::IsImmortal(const ActorBase& actor) const {
    switch (actor.ActorType()) {
        case ActorType::Player: return bsm->IsImmortalPlayer();
        case ActorType::Enemy: {
            const auto* enemy = dynamic_cast<const Enemy*>(&actor);
            return enemy && enemy->IsBoss() ? bsm->IsImmortalBoss() : bsm->IsImmortalZako();
        }
        case ActorType::Building: return bsm->IsImmortalBuilding();
        case ActorType::SummonMonster: return bsm->IsImmortalSummon();
        default: return false;
    }
}
