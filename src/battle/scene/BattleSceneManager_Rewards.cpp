#include <algorithm>

#include "app/UserDataContainer.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/SparklingEffectManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/scene/FollowCamera.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "realtime/TreasureMessages.h"
#include "story/daily/DailyMissionManager.h"
#include "story/tutorial/TutorialManager.h"

using Reward = RewardUtil::RewardData;

namespace {

// Texts: who struck last, whom, and what it gave
constexpr const char *attackerText = "Msg_Battle_10016400", *enemyText = "Msg_Battle_10000800",
                     *expText = "Msg_Battle_10000900", *moreExpText = "Msg_Battle_10023100",
                     *lessExpText = "Msg_Battle_10024400", *goldText = "Msg_Battle_10001000";
constexpr std::uint32_t defeatSound = 1600070, dropSound = 1600040, flySound = 1600050, arriveSound = 1600030,
                        pickSound = 1600020;
constexpr std::uint32_t defeatEffect = 10000, dropEffect = 10001, rareDropEffect = 10002;

std::vector<Reward> ReadItems(const Ostravins::ActorGetRewardSocketType& message, const TableContainer& tables) {
    std::vector<Reward> rewards;
    for (std::size_t i = 0; i < message.ItemIds.size(); ++i)
        if (message.ItemIds[i] != 0)
            RewardUtil::GetRewardData(tables, message.ItemIds[i], message.ItemNums[i],
                                      static_cast<Ostravins::RewardCategory>(message.ItemCategories[i]), 1, false,
                                      false, rewards.emplace_back());
    return rewards;
}

void Take(BattleTreasureManager& treasure, std::vector<Reward> rewards, std::uint32_t gold) {
    if (gold != 0) rewards.push_back({.Category = Ostravins::RewardCategory::Gold, .Amount = gold});
    treasure.AddTreasure(rewards);
}

void PlayAt(BattleSceneManager& bsm, engine::Vec3 position, std::uint32_t sound, std::uint32_t effect = 0,
            engine::Quat rotation = engine::NoRotation) {
    if (auto* sounds = bsm.SoundPlayerBattle().Get()) sounds->Request(sound, 0, position);
    if (effect != 0)
        bsm.PlayEffect(nullptr, bsm.EfxPlayerBattle(), effect, 0, nullptr, position, rotation, {1, 1, 1}, false, false,
                       false, nullptr);
}

/// To the bag, where what the player has won arrives.
void FlySparkle(BattleSceneManager& bsm, engine::SceneObject& from, engine::Action onStart, bool isDelayed) {
    const FollowCamera* camera = bsm.BattleCameraManager()->GetFollowCamera();
    bsm.SparklingEffectManager()->StartEffect(
        bsm, &from, camera && camera->IsInView(from.Position(), 0), std::move(onStart),
        engine::Bind(&bsm,
                     [&bsm] {
                         if (auto* sounds = bsm.SoundPlayerBattle().Get()) sounds->Request(arriveSound);
                         bsm.OnGetTreasure();
                     }),
        isDelayed);
}

}  // namespace

// --- what the room says has been won

void BattleSceneManager::GetRewardBackGround(const Ostravins::ActorGetRewardSocketType& message) {
    Take(*BattleTreasureManager(), ReadItems(message, *TableContainer()), message.Gold);
    BattleUI()->UpdateTreasureLimitMark(*this);
    isRecoveredTreasure = true;
}

void BattleSceneManager::GetRewardEnemyDrop(const Ostravins::ActorGetRewardSocketType& message) {
    const ::TableContainer& tables = *TableContainer();
    std::vector<std::string> texts;
    const auto attacker = static_cast<std::int64_t>(message.FinalAttackerId);
    const ::Player* player =
        attacker != 0 && attacker != MyActorNr() ? PlayerManager()->GetActor(message.FinalAttackerId) : nullptr;
    ::Player* me = PlayerManager()->GetControlPlayer();
    if (player && (!IsWorldMode() || (me && std::ranges::count(me->PartyMember(), message.FinalAttackerId) != 0)))
        texts.push_back(MessageText(attackerText, player->UserName()));
    if (Ostravins::Master::EnemyList row; tables.GetEnemyListData(message.EnemyMasterId, row))
        if (const std::string name = OstravinsAccessorUtil::GetMessage(row.MsgNameId, *tables.EnemyNameAccessor());
            !name.empty())
            texts.push_back(MessageText(enemyText, name));
    if (message.BonusExp == 0) texts.push_back(MessageText(expText, message.Exp));
    else texts.push_back(MessageText(message.BonusExp > 0 ? moreExpText : lessExpText, message.Exp, message.BonusExp));
    texts.push_back(MessageText(goldText, message.Gold));
    const std::vector<Reward> items = ReadItems(message, tables);
    for (const Reward& item : items) texts.push_back(RewardUtil::GetRewardMessage(item));
    Take(*BattleTreasureManager(), items, message.Gold);

    Enemy* enemy = EnemyManager()->GetActor(message.EnemyActorId);
    if (enemy) enemy->SetDropInfo(!items.empty(), message.IsRare);
    RegistCommonMessages(texts, true);
    BattleUI()->AddControllPlayerJobExp(message.Exp);
    if (DailyMissionManager()) DailyMissionManager()->DefeatEnemy(message.EnemyMasterId);
    if (UserDataContainer::Instance()->IsTutorialBattle())
        TutorialManager::Instance()->DefeatEnemy(message.EnemyMasterId);
    if (!enemy) OnGetTreasure();  // else when what it drops has been seen
}

void BattleSceneManager::OnGetTreasure() {
    BattleUI()->OnGetTreasure(*this);
    BattleTreasureManager()->CheckLimit();
}

// --- what is seen of it

void BattleSceneManager::PlayerRewardAction(Enemy& enemy) {
    const Vec3 place = enemy.Position();
    PlayAt(*this, place, defeatSound, defeatEffect);
    if (!enemy.IsItemDroped()) return;
    const std::uint32_t drop = enemy.IsRareDroped() ? rareDropEffect : dropEffect;
    AddDelayMethod(
        OstravinsSharedUtil::EnemyDropTreasureBoxDelaySec,
        engine::Bind(this, [this, place, drop, object = engine::Ref(enemy.Object())] {
            PlayAt(*this, place, dropSound, drop, engine::AngleAxis(180, engine::Up));
            if (!object || BattleUI()->IsTreasureOrganizeWindowOpen()) return OnGetTreasure();
            FlySparkle(*this, *object, engine::Bind(this, [this, place] { PlayAt(*this, place, flySound); }), true);
        }));
}

void BattleSceneManager::OnPicking(engine::SceneObject& picked, std::span<const Reward> rewards) {
    FlySparkle(*this, picked, nullptr, false);
    PlayAt(*this, picked.Position(), pickSound);
    if (DailyMissionManager()) DailyMissionManager()->GetReward({rewards.begin(), rewards.end()});
}

void BattleSceneManager::OnTreasureBox(engine::SceneObject& box) {
    FlySparkle(*this, box, nullptr, false);
    PlayAt(*this, box.Position(), flySound, OstravinsBattleUtil::TreasureBoxOpenEffectId);
}
