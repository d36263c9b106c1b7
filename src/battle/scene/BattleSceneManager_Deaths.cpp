#include <fmt/format.h>

#include <algorithm>

#include "app/UserDataContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCompany.h"
#include "battle/scene/BattleContinue.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleExit.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/SummonMonsterManager.h"
#include "engine/Log.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "realtime/ActionHistoryManager.h"
#include "realtime/SpawnMessages.h"
#include "story/tutorial/TutorialManager.h"

namespace {

constexpr const char *ownDeathText = "Msg_Battle_10014800", *deathText = "Msg_Battle_10015000";

}  // namespace

// --- deaths

void BattleSceneManager::OnResponseDestroyActor(const Ostravins::DestroyActorElementSocketType& message) {
    ActorType type{};
    std::uint32_t id = 0;
    OstravinsSharedUtil::ConvertActorIdToTypeAndId(message.DestroyActorID, type, id);
    ActorBase* actor = GetActor(type, id);
    if (!actor && type == ActorType::Player) PlayerManager()->Miss(id);
    if (!actor && !IsWorldMode()) {  // of a world only what is near is here
        engine::LogInfo(
            fmt::format("the room ends an actor that isn't here: type {}, id {}", static_cast<int>(type), id));
        ActionHistoryManager()->ForgetSpawn(type, id);
        if (type == ActorType::Enemy)
            std::erase_if(reserverdEnemy, [id](const auto& one) { return one.SpawnActorId == id; });
    }
    if (!actor || !actor->IsActive()) return;
    if (type == ActorType::Player && !IsMe(id) && actor->IsDead() &&
        ActionHistoryManager()->IsRevivalWaiting(GameFrame(), id)) {
        constexpr float soon = 0.1f;  // he falls again, and a returning line has told all of it at once
        return AddDelayMethod(soon, engine::Bind(this, [this, message] { OnResponseDestroyActor(message); }));
    }
    if (type == ActorType::SummonMonster) OnDeadSummonMonster(id);
    else if (type == ActorType::Enemy) OnDeadEnemy(id);
    else if (type == ActorType::Player) OnDeadPlayer(id, message.Attribute);
    actor->ReceiveDestroyCommand(message.Attribute);
}

void BattleSceneManager::OnDeadPlayer(std::uint32_t actorId, std::uint8_t attribute) {
    const ::Player* player = PlayerManager()->GetActor(actorId);
    ::Player* me = PlayerManager()->GetControlPlayer();
    if (!player) return;
    if (player == me) {
        // Whether the party goes on is for him to say, also as he falls himself.
        if (CurMainState() == MainState::Main) BattleUI()->CloseCommonWindow();
        BattleUI()->RegisterInstanceMessage(MessageText(ownDeathText), nullptr);
        BattleUI()->CloseSingleTarget();
        BattleUI()->ClosePortableItem();
        if (IsWorldMode()) BattleContinue()->ToMainContinue();
    } else if (!IsWorldMode() || (me && std::ranges::count(me->PartyMember(), actorId) != 0)) {
        BattleUI()->RegisterInstanceMessage(MessageText(deathText, player->UserName()), nullptr);
    }
    if (!isUseLife) return;
    SetPartyLife(std::max(0, PartyLife() - 1));
    BattleUI()->OnDecreasePartyLife(PartyLife());
    if (attribute == 1 && PartyLife() < 1 && CurMainState() == MainState::Main) BattleContinue()->ToMainContinue();
}

void BattleSceneManager::OnDeadEnemy(std::uint32_t actorId) {
    if (IsWorldMode()) EnemyManager()->RemoveEnemyData(actorId);
    const Enemy* enemy = isZakoTargetQuest ? EnemyManager()->GetActor(actorId) : nullptr;
    if (enemy && enemy->MasterId() == zakoTargetId) ++currentZakoTargetNum;
}

void BattleSceneManager::OnDeadSummonMonster(std::uint32_t actorId) {
    const SummonMonster* monster = SummonMonsterManager()->GetActor(actorId);
    if (BattleBuilding* summoner = monster ? BattleBuildingManager()->GetActor(monster->OwenerActorId()) : nullptr)
        summoner->DeadSummonMonaster();
}

// --- back to life

void BattleSceneManager::ReviveActor(const ActionCommandData& action) {
    // Outside a quest the player of this device is revived as soon as he has paid.
    if (action.CommandOwenerId == MyActorNr() && BattleDataContainer::battleType != Ostravins::BattleType::Quest)
        return;
    if (::Player* player = PlayerManager()->GetActor(static_cast<std::uint32_t>(action.CommandOwenerId)))
        player->ToRevive(action.ReviveCommand.IsUseCrystal);
}

void BattleSceneManager::QuestContinue(const ActionCommandData& action) {
    BattleUI()->CloseCommonWindow();
    if (action.ContinueCommand.IsContinue) {
        SetPartyLife(PartyLifeMax());
        BattleUI()->ResetPartyLife();
        for (const auto& player : PlayerManager()->GetActiveActors()) {
            if (!player || !player->IsActive()) continue;
            if (player->IsDead()) {
                player->ToRevive(true);
            } else {
                player->QuestContinue(GameTime());
                player->FinishContinueWait();
            }
        }
    }
    BattleContinue()->ToMainBody();
}

// --- levels and healing

void BattleSceneManager::OnLevelUpCommand(const ActionCommandData& action) {
    if (UserDataContainer::Instance()->IsTutorialPlaying() && action.CommandOwenerId == MyActorNr())
        TutorialManager::Instance()->OnLevelUp();
    PlayerManager()->LevelUp(static_cast<std::uint32_t>(action.CommandOwenerId), action.LevelUpCommand.DeltaLevel,
                             action.LevelUpCommand.BattlePower, false);
}

void BattleSceneManager::HealAtHome(const ActionCommandData& action) {
    PlayerManager()->HealAtHome(static_cast<std::uint32_t>(action.CommandOwenerId));
}

// --- leaving

void BattleSceneManager::BattleFinishByActor(const ActionCommandData& action) {
    if (action.CommandOwenerId != MyActorNr()) {
        if (!IsWorldMode()) BattleCompany()->LeaveQuest(static_cast<std::uint32_t>(action.CommandOwenerId));
        return;
    }
    if (UserDataContainer::Instance()->IsTutorialBattle()) return BackToHome(false);
    if (!IsWorldMode()) BattleExit()->Unlock();
    if (battleResult != BattleResultType::None) return;  // too late: that result stands
    const bool isRetire = action.BattleFinishByActorCommand.Type == 0;
    if (auto* music = SoundPlayerBgm().Get(); music && isRetire) {
        music->Stop();
        music->Request(OstravinsBattleUtil::QuestRetireBgmId);
    }
    SetBattleResult(isRetire ? BattleResultType::Retire : BattleResultType::BackHome, 0);
}
