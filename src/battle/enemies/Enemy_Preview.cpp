// An enemy on an empty stage: no room, no other actors, nobody who decides for it.

#include <set>

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyAnimationController.h"
#include "battle/enemies/EnemyRecords.h"
#include "battle/enemies/ZakoAI.h"
#include "battle/world/HitCollisionController.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/SoundRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"

using Ostravins::GameSound;
using Ostravins::TableDefines;
namespace Master = Ostravins::Master;

bool Enemy::SetupPreview(TimeLinePreviewManager& previewMng, std::uint32_t newActorId, std::uint32_t masterId,
                         std::uint32_t level, Vec3 position, engine::Quat rotation, Vec3 scale, std::int32_t spawnHp,
                         std::uint8_t areaId, bool isBoss) {
    ResetLife(previewMng);
    xorShift = Ostravins::OstravinsXorShift(0);
    const TableContainer& tables = *previewMng.TableContainer();
    if (!TakeMasterData(tables, masterId, level)) return false;
    if (!InitialHateStatus()) return false;
    SetActorId(newActorId);
    SetAreaId(areaId);
    SetIsBoss(isBoss);
    SetRand(previewMng.XorShift().Rand());
    TakeParameters(spawnHp);

    if (!TakeModel(engine::Instantiate(previewMng.GetModel(ModelName(tables))))) return false;
    hitCollisionController->SetupAttackHitCollision(
        this, engine::Bind(&previewMng, &TimeLinePreviewManager::OnRiseHitEvent), nullptr, nullptr, 0);
    TakeCoprocessor();

    efxPlayer = previewMng.EfxPlayerBattle();
    sndPlayer = previewMng.GetSoundPlayer(GameSound::PlayerType::Battle);
    const auto& sheets = *::BattleSceneManager::TableAccessorManager();
    const auto effects = MasterEnemyParam().EffectRequestTagValue(*tables.EnemyListAccessor());
    if (!effects.empty() && efxPlayer)
        efxPlayer->AddFxAsync(sheets.GetAccessor<Master::EffectRequest>(TableDefines::EffectRequestMainNameCrc32),
                              {effects.begin(), effects.end()});
    const auto sounds = MasterEnemyParam().SoundRequestTagValue(*tables.EnemyListAccessor());
    if (!sounds.empty() && sndPlayer)
        sndPlayer->AddRequest(sheets.GetAccessor<Master::SoundRequest>(TableDefines::SoundRequestMainNameCrc32),
                              {sounds.begin(), sounds.end()});

    Stand(position, rotation, scale, false);
    nextStateReserv = State::Idle;
    SetIsEnableAI(true);
    SetIsAIRequest(true);
    SetIsActive(true);
    if (!isBoss) zako->ZakoAISetup(false);
    DisableRigidbody();
    EnableRigidbody();
    SetCurrentActionLevel(1);
    return true;
}

void Enemy::UpdatePreview(RoomFrame battleFrame) { animationController->UpdateLogic(battleFrame); }

/// At once: in a preview nobody takes up what is asked for.
void Enemy::ToIdleForPreview() { TransitionState(State::Idle); }
