// What belongs to an actor: its plate, for players of the party a panel, and the marks on them.

#include <algorithm>

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/BattleLevelUp.h"
#include "battle/hud/minimap/Minimap.h"
#include "battle/hud/palette/BattlePaletteManager.h"
#include "battle/hud/plates/BattleDamageUIManager.h"
#include "battle/hud/plates/BattleFloatingManager.h"
#include "battle/hud/plates/BattleTargetMarker.h"
#include "battle/hud/plates/BattleUIPlayer.h"
#include "battle/hud/plates/BattleUISinglePlayerTarget.h"
#include "battle/hud/plates/HpBar.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/JobRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "social/ChatBalloon.h"
#include "social/ChatManager.h"
#include "ui/ChangeSpriteImage.h"
#include "webapi/ClientDatabase.h"

using FloatingType = BattleFloating::FloatingType;
using Ostravins::ActorType;

namespace {

constexpr float playerUIOffset = -35;  // sets the player's own panel apart from the others
constexpr float LimitedEffectOffsetSolo = -121, LimitedEffectOffsetParty = -82;

std::uint32_t Typed(ActorType type, std::uint32_t id) {
    return OstravinsSharedUtil::ConvertActorIdToWithType(id, type);
}
/// There is but one, and it has no id.
std::uint32_t GateGuard() { return Typed(ActorType::NPC, 0); }

/// In one line.
std::string NameOf(const TableContainer& tables, Ostravins::DataCategory category, std::uint32_t id) {
    using Ostravins::OstravinsSystemUtil;
    return OstravinsSystemUtil::GetDataName(
        tables, category, OstravinsSystemUtil::GetDataNameID(tables, category, id), Ostravins::MsgAttribute::Indent);
}

}  // namespace

// --- plates

BattleFloating* BattleUI::FindFloating(std::uint32_t typedActorId) const {
    const auto plate = std::ranges::find(floatingObjects, typedActorId, &Plate::first);
    return plate == floatingObjects.end() ? nullptr : plate->second.Get();
}

/// None when all of that kind are in use: then nothing shows of the actor.
BattleFloating* BattleUI::AllocFloating(std::uint32_t typedActorId, FloatingType kind) {
    BattleFloating* plate = FindFloating(typedActorId);
    if (!plate && floatingManager) {
        plate = floatingManager->AllocObject(kind);
        if (plate) floatingObjects.emplace_back(typedActorId, plate);
    }
    if (plate) plate->SetParent(activeFloatingObjectRoot);
    return plate;
}

void BattleUI::SetEnemy(Enemy& enemy, std::uint32_t masterId, std::uint32_t level, std::int64_t hp, std::int64_t maxHp,
                        bool isBoss) {
    Ostravins::Master::EnemyList row{};
    if (!tableContainer || !tableContainer->GetEnemyListData(masterId, row)) return;
    const auto& names = tableContainer->EnemyNameAccessor();
    std::string name = names ? OstravinsAccessorUtil::GetMessage(row.MsgNameId, *names) : "";
    if (name.empty()) name = std::to_string(masterId);
    if (isBoss) {
        AddBossFloating(enemy, name, level, hp, maxHp);
    } else {
        AddEnemyFloating(enemy, name, level, hp, maxHp);
        minimap->AddEnemy(enemy.ActorId(), false);
    }
}
void BattleUI::AddBossFloating(Enemy& enemy, const std::string& name, std::uint32_t level, std::int64_t hp,
                               std::int64_t maxHp) {
    const std::uint32_t key = Typed(ActorType::Enemy, enemy.ActorId());
    bossConvertKeys.push_back(key);
    BattleFloating* plate = AllocFloating(key, FloatingType::Boss);
    if (!plate) return;
    plate->SetBoss(name, hp, maxHp, level);
    plate->SetTarget(enemy.Object(), enemy.InfoRoot(), enemy.BodyCenter(), 0);
}
void BattleUI::AddEnemyFloating(Enemy& enemy, const std::string& name, std::uint32_t level, std::int64_t hp,
                                std::int64_t maxHp) {
    BattleFloating* plate = AllocFloating(Typed(ActorType::Enemy, enemy.ActorId()), FloatingType::Zako);
    if (!plate) return;
    plate->SetEnemy(name, hp, maxHp, level, enemy.StrengthType());
    plate->SetTarget(enemy.Object(), enemy.InfoRoot(), enemy.BodyCenter(), 0);
}

void BattleUI::SetBuilding(Transform transform, Transform infoRoot, bool isAreaEffectBuiding, std::uint32_t id,
                           std::int64_t hp, std::int64_t maxHp, ActorType ownerType, std::uint32_t ownerId) {
    AddBuildingFloating(transform, infoRoot, id, hp, maxHp);
    if (ownerType == ActorType::Player) minimap->AddBuilding(id, isAreaEffectBuiding, ownerId);
}
void BattleUI::SetSummonMonster(Transform transform, Transform infoRoot, std::uint32_t id, std::int64_t hp,
                                std::int64_t maxHp) {
    AddSummonMonsterFloating(transform, infoRoot, id, hp, maxHp);
}
void BattleUI::SetActorHud(ActorType actorType, Transform transform, Transform infoRoot, std::uint32_t id,
                           std::int64_t hp, std::int64_t maxHp) {
    if (!transform) return;
    if (actorType == ActorType::Building) AddBuildingFloating(transform, infoRoot, id, hp, maxHp);
    else if (actorType == ActorType::SummonMonster) AddSummonMonsterFloating(transform, infoRoot, id, hp, maxHp);
}
void BattleUI::SetGimmick(Transform transform, Transform infoRoot, std::uint32_t id, std::int64_t hp,
                          std::int64_t maxHp, float offsetHeight) {
    AddGimmickFloating(transform, infoRoot, id, hp, maxHp, offsetHeight);
}
void BattleUI::SetGateOstravinUI(Transform transform, Transform infoRoot, const std::string& name,
                                 const std::string& message) {
    AddGateOstravinFloating(transform, infoRoot, name, message);
}

void BattleUI::AddBuildingFloating(Transform transform, Transform infoRoot, std::uint32_t id, std::int64_t hp,
                                   std::int64_t maxHp) {
    AddThing(Typed(ActorType::Building, id), transform, infoRoot, hp, maxHp, 0);
}
void BattleUI::AddSummonMonsterFloating(Transform transform, Transform infoRoot, std::uint32_t id, std::int64_t hp,
                                        std::int64_t maxHp) {
    AddThing(Typed(ActorType::SummonMonster, id), transform, infoRoot, hp, maxHp, 0);
}
void BattleUI::AddGimmickFloating(Transform transform, Transform infoRoot, std::uint32_t id, std::int64_t hp,
                                  std::int64_t maxHp, float offsetHeight) {
    AddThing(Typed(ActorType::Gimmick, id), transform, infoRoot, hp, maxHp, offsetHeight);
}
void BattleUI::AddThing(std::uint32_t typedActorId, Transform transform, Transform infoRoot, std::int64_t hp,
                        std::int64_t maxHp, float offsetHeight) {
    BattleFloating* plate = AllocFloating(typedActorId, FloatingType::Other);
    if (!plate) return;
    plate->SetBuilding(hp, maxHp);
    plate->SetTarget(transform, infoRoot, nullptr, offsetHeight);
}
void BattleUI::AddGateOstravinFloating(Transform transform, Transform infoRoot, const std::string& name,
                                       const std::string& message) {
    BattleFloating* plate = AllocFloating(GateGuard(), FloatingType::GO);
    if (!plate) return;
    plate->SetGateOstravin(name, message);
    plate->SetTarget(transform, infoRoot, nullptr, 0);
    plate->SetMessageActive(false);
}
void BattleUI::SetGateOstravinMessageActive(bool isActive) {
    if (BattleFloating* plate = FindFloating(GateGuard())) plate->SetMessageActive(isActive);
}

void BattleUI::UpdateHp(ActorType actorType, std::uint32_t id, std::int64_t hp, std::int64_t maxHp,
                        const StAilmentController* stAilmentDatas) {
    if (BattleFloating* plate = FindFloating(Typed(actorType, id))) {
        if (maxHp <= 0) plate->UpdateHp(hp);
        else plate->InitHp(hp, maxHp, stAilmentDatas);
    }
    if (actorType == ActorType::Player) UpdatePlayerHp(id, hp, maxHp, stAilmentDatas);
}

void BattleUI::ViewDamage(ActorType actorType, std::uint32_t id, int damageType, int damage, engine::Vec3 position,
                          ActorType offenseActorType, bool isPoision) {
    if (BattleFloating* plate = FindFloating(Typed(actorType, id)))
        damageUIManager->ViewDamage(
            *plate, damage, position, damageType, offenseActorType, isPoision, floatingManager->Taken());
}

void BattleUI::SetFloatingObjRelationFlag(std::uint32_t typedActorId, std::uint16_t relationFlag) {
    if (BattleFloating* plate = FindFloating(typedActorId)) plate->SetRelationFlag(relationFlag);
}
void BattleUI::SetFloatingObjPlayStyle(std::uint32_t typedActorId, Ostravins::PartyPlayStyle style, bool inParty) {
    if (BattleFloating* plate = FindFloating(typedActorId)) plate->SetPlayStyle(style, inParty);
}
void BattleUI::DeactiveActorUI(ActorType type, std::uint32_t actorId) {
    if (BattleFloating* plate = FindFloating(Typed(type, actorId))) plate->Object()->SetActive(false);
}
void BattleUI::ActiveActorUI(ActorType type, std::uint32_t actorId) {
    if (BattleFloating* plate = FindFloating(Typed(type, actorId))) plate->Object()->SetActive(true);
}

void BattleUI::RemoveActorFloatingUI(std::uint32_t typedActorId) {
    if (typedActorId == targetActorId) DisableTargetMarker();
    const auto plate = std::ranges::find(floatingObjects, typedActorId, &Plate::first);
    if (plate == floatingObjects.end()) return;
    plate->second->Object()->SetActive(true);
    floatingManager->FreeObject(plate->second);
    floatingObjects.erase(plate);
}
void BattleUI::RemoveAllActorFloatingUI() {
    while (!floatingObjects.empty()) RemoveActorFloatingUI(floatingObjects.back().first);
}
void BattleUI::RemoveZakoFloatingUI() {
    const auto plates = floatingObjects;
    for (const auto& [key, plate] : plates)
        if (plate->Type() == FloatingType::Zako) RemoveActorFloatingUI(key);
}

void BattleUI::RemoveActorUI(ActorType type, std::uint32_t actorId) {
    RemoveActorFloatingUI(Typed(type, actorId));
    if (type == ActorType::Player) {
        if (chatManager) chatManager->RemoveStampRoot(actorId);
        RemovePanel(actorId);
    }
    RemoveMinimapActor(type, actorId);
}

// --- players

void BattleUI::SetMyPlayer(Transform transform, Transform infoRoot, std::uint32_t id, int genderId, std::uint32_t jobId,
                           std::uint32_t jobLevel, std::uint32_t weaponType, const std::string& name, std::int64_t hp,
                           std::int64_t maxHp, int playerIndex) {
    myActorId = id;
    myJobLevel = jobLevel;
    SetPlayer(transform, infoRoot, id, genderId, jobId, weaponType, name, hp, maxHp, true, jobLevel, engine::White,
              playerIndex);
    if (IsWorldMode()) SetMyPlayerIndexPlayerTarget(id, 1);
    minimap->AddMyPlayer(id, playerIndex);
}

void BattleUI::SetPlayer(Transform transform, Transform infoRoot, std::uint32_t id, int genderId, std::uint32_t jobId,
                         std::uint32_t, const std::string& name, std::int64_t hp, std::int64_t maxHp,
                         bool isControlPlayer, std::uint32_t jobLevel, engine::Color nameColor, int playerIndex) {
    SetPlayerStatus(id, genderId, jobId, name, hp, maxHp, isControlPlayer, jobLevel, playerIndex);
    if (BattleUIPlayer* panel = FindPanel(id)) panel->SetActor(transform);
    if (transform && !isControlPlayer) minimap->AddPlayer(id, playerIndex);
    AddPlayerFloating(transform, infoRoot, id, name, hp, maxHp, nameColor);
}

BattleFloating* BattleUI::AddPlayerFloating(Transform transform, Transform infoRoot, std::uint32_t id,
                                            const std::string& name, std::int64_t hp, std::int64_t maxHp,
                                            engine::Color nameColor) {
    BattleFloating* plate = transform ? AllocFloating(id, FloatingType::Player) : nullptr;
    if (!plate) return nullptr;
    plate->SetPlayer(name, hp, maxHp, nameColor);
    plate->SetTarget(transform, infoRoot, nullptr, 0);
    return plate;
}

void BattleUI::SetWorldNonPartyPlayer(Transform transform, Transform infoRoot, std::uint32_t id, int, std::uint32_t,
                                      std::uint32_t, const std::string& name, std::int64_t hp, std::int64_t maxHp,
                                      engine::Color nameColor) {
    const BattleFloating* plate = AddPlayerFloating(transform, infoRoot, id, name, hp, maxHp, nameColor);
    if (plate && chatManager)
        chatManager->AddStampRoot(id, plate->ChatBalloonRoot(), ChatBalloon_ArrowPos::Bottom, false);
}

BattleUIPlayer* BattleUI::FindPanel(std::uint32_t actorId) const {
    const auto panel = std::ranges::find(playerObjectIndex, actorId, &Panel::first);
    return panel == playerObjectIndex.end() ? nullptr : panel->second.Get();
}

/// The first place is the player's own.
BattleUIPlayer* BattleUI::TakePanel(bool isControlPlayer) {
    for (std::size_t i = isControlPlayer ? 0 : 1; i < playerUis.size(); ++i) {
        engine::Ref<BattleUIPlayer>& place = playerUis[i];
        if (!place) {
            place = OstravinsBattleUtil::InstantiateObj<BattleUIPlayer>(
                i == 0 ? "UI/Battle/BattlePlayerOwnerUI" : "UI/Battle/BattlePlayerUI", playersInfoRoot, true);
            if (place) place->Init(GetIconScriptable(AssetType::StatusIcon), tableContainer);
            return place;
        }
        if (!place->Object()->IsActiveSelf()) {
            place->Object()->SetActive(true);
            return place;
        }
    }
    return nullptr;
}

void BattleUI::SetPlayerStatus(std::uint32_t actorId, int genderId, std::uint32_t jobId, const std::string& playerName,
                               std::int64_t hp, std::int64_t maxHp, bool isControlPlayer, std::uint32_t jobLevel,
                               int playerIndex) {
    BattleUIPlayer* panel = FindPanel(actorId);
    if (!panel) {
        panel = TakePanel(isControlPlayer);
        if (!panel) return;
        playerObjectIndex.emplace_back(actorId, panel);
    }
    std::uint32_t jobExp = 0;
    if (isControlPlayer) {
        engine::List<Ostravins::WebApi::Container::Job> jobs;
        Ostravins::Database::ClientDatabase::MyAccount()->GetJobs(jobs);
        for (const auto& job : jobs)
            if (job.jID == jobId) jobExp = job.jExp;
    }
    panel->Setup(actorId, genderId, hp, maxHp, jobId, playerIndex, GetIconScriptable(AssetType::JobIcon), playerName,
                 isControlPlayer, isControlPlayer ? myJobLevel : jobLevel, jobExp);
    OnPartyMemberChange();
    if (selectPlayerTarget)
        selectPlayerTarget->AddPlayer(actorId, genderId, jobId, playerName, GetIconScriptable(AssetType::StatusIcon),
                                      statusIconTables->ailments, playerIndex, isControlPlayer);
    if (chatManager) {
        chatManager->RemoveStampRoot(actorId);
        chatManager->AddStampRoot(actorId, panel->ChatBalloonPos(), ChatBalloon_ArrowPos::LeftCenter, isControlPlayer);
    }
}

void BattleUI::RemovePanel(std::uint32_t actorId) {
    const auto panel = std::ranges::find(playerObjectIndex, actorId, &Panel::first);
    if (panel == playerObjectIndex.end()) return;
    panel->second->Object()->SetActive(false);
    playerObjectIndex.erase(panel);
    if (selectPlayerTarget) selectPlayerTarget->Remove(actorId);
    OnPartyMemberChange();
}

void BattleUI::RemovePartyPlayerObject(std::uint32_t actorId) {
    RemovePanel(actorId);
    if (!chatManager) return;
    chatManager->RemoveStampRoot(actorId);
    if (const BattleFloating* plate = FindFloating(actorId))
        chatManager->AddStampRoot(actorId, plate->ChatBalloonRoot(), ChatBalloon_ArrowPos::Bottom, false);
}

void BattleUI::OnPartyMemberChange() {
    std::ranges::sort(playerObjectIndex, {}, [](const Panel& panel) {
        return std::tuple(!panel.second->IsControllPlayer(), panel.second->PlayerIndex(), panel.first);
    });
    const BattleUIPlayer* lowest = nullptr;
    for (std::size_t i = 0; i < playerObjectIndex.size(); ++i) {
        const BattleUIPlayer& panel = *playerObjectIndex[i].second;
        const float height = panel.Object()->Size().y * static_cast<float>(i);
        panel.Object()->SetLocalPosition({0, -height + (i > 0 ? playerUIOffset : 0), 0});
        panel.Object()->SetAsFirstSibling();  // what sticks out of it lies over the next one
        lowest = &panel;
    }
    if (!limitedEffectRoot || !lowest) return;
    const engine::Vec3 below = limitedEffectRoot->Parent()->PointToLocal(lowest->Object()->Position());
    const engine::Vec3 at = limitedEffectRoot->LocalPosition();
    limitedEffectRoot->SetLocalPosition(
        {at.x, below.y + (lowest->IsControllPlayer() ? LimitedEffectOffsetSolo : LimitedEffectOffsetParty), at.z});
}

void BattleUI::UpdatePlayerHp(std::uint32_t id, std::int64_t hp, std::int64_t maxHp,
                              const StAilmentController* stAilmentDatas) {
    const BattleUIPlayer* panel = FindPanel(id);
    if (!panel) return;
    if (maxHp <= 0) panel->HpBar()->UpdateHp(hp, stAilmentDatas);
    else panel->HpBar()->InitMaxHp(hp, maxHp, stAilmentDatas);
}
void BattleUI::UpdatePlayerJoin(std::uint32_t id, bool join) {
    if (BattleUIPlayer* panel = FindPanel(id)) panel->UpdateJoin(join);
}
void BattleUI::ShowPartyNumbers(PlayerManager& players) {
    bool hasChanged = false;
    for (const auto& [id, panel] : playerObjectIndex) {
        const int number = players.PartyNumber(id);
        if (number == 0 || number == panel->PlayerIndex()) continue;
        SetPlayerIndexToPlayerUI(id, number);
        SetMyPlayerIndexMiniMap(id, number);
        SetMyPlayerIndexPlayerTarget(id, number);
        hasChanged = true;
    }
    if (hasChanged) OnPartyMemberChange();
}
void BattleUI::SetPlayerIndexToPlayerUI(std::uint32_t actorId, int playerIndex) {
    if (BattleUIPlayer* panel = FindPanel(actorId)) panel->SetPlayerIndex(playerIndex);
}
int BattleUI::GetPlayerUIIndex(std::uint32_t actorId) const {
    const auto panel = std::ranges::find_if(playerUis, [&](const auto& place) {
        return place && place->Object()->IsActiveSelf() && place->ActorId() == actorId;
    });
    return panel == playerUis.end() ? -1 : static_cast<int>(panel - playerUis.begin());
}
void BattleUI::SetMyPlayerIndexPlayerTarget(std::uint32_t actorId, int playerIndex) {
    if (selectPlayerTarget) selectPlayerTarget->SetMyPlayerIndex(actorId, playerIndex, actorId == myActorId);
}

// --- the target

void BattleUI::EnableTargetMarker(BattleSceneManager& bsm, std::uint32_t actorId, ActorType actorType,
                                  BattleTargetMarker_Type targetType) {
    const std::uint32_t key = Typed(actorType, actorId);
    if (actorType != ActorType::Enemy || !targetMarker ||
        (key == targetActorId && targetType == targetMarker->CurType()))
        return;
    const Enemy* enemy = bsm.EnemyManager() ? bsm.EnemyManager()->GetActor(actorId) : nullptr;
    if (!enemy) return;
    targetActorId = key;
    targetMarker->InitType(targetType);
    targetMarker->SetTargetParams(enemy->Object(), enemy->SizeRank());
    targetMarker->Object()->SetActive(true);
    if (targetType == BattleTargetMarker::Type::Lock) minimap->LockEnemy();
    else minimap->UnlockEnemy();
    SetChangeTargetButtonImage(true);
}

void BattleUI::UpdateTargetMarker(BattleSceneManager& bsm, BattleTargetMarker_Type targetType, std::uint32_t actorId,
                                  ActorType actorType) {
    if (targetType == BattleTargetMarker_Type::None) return DisableTargetMarker();
    EnableTargetMarker(bsm, actorId, actorType, targetType);
    if (targetMarker) targetMarker->UpdatePosition();
}

void BattleUI::DisableTargetMarker() {
    targetActorId = 0;
    if (targetMarker) targetMarker->InitType(BattleTargetMarker_Type::None);
    minimap->UnlockEnemy();
    SetChangeTargetButtonImage(false);
}

void BattleUI::SetChangeTargetButtonImage(bool isLockOn) {
    if (changeTargetImage) changeTargetImage->SetImageSprite(isLockOn ? 1 : 0);
}

void BattleUI::UpdateBossTarget(const BattleSceneManager& bsm) {
    const auto isTarget = [&](std::uint32_t actorId) {
        return std::ranges::any_of(bossConvertKeys, [&](std::uint32_t key) {
            const ActorBase* boss = bsm.GetActor(key);
            return boss && !boss->IsDead() && boss->TargetActorType() == ActorType::Player &&
                   boss->TargetActorId() == actorId;
        });
    };
    for (const auto& panel : playerUis)
        if (panel) panel->SetTargetFromBoss(isTarget(panel->ActorId()));
}

// --- what players do and win

void BattleUI::StartSkillCutin(std::uint32_t actorId, std::uint32_t targetPlayerId, std::uint32_t skillId,
                               std::uint8_t rarity) {
    using Ostravins::OstravinsSystemUtil;
    Ostravins::Master::SkillMasterData skill{};
    if (!tableContainer->GetSkill(skillId, skill)) return;
    std::string name = OstravinsSystemUtil::GetDataName(
        *tableContainer, Ostravins::DataCategory::Skill, skill.NameId, Ostravins::MsgAttribute::Indent);
    if (name.empty()) return;
    for (const auto& [id, panel] : playerObjectIndex)
        if (targetPlayerId != 0 && panel->PlayerIndex() == static_cast<int>(targetPlayerId))
            name = MessageText("Msg_Battle_10024000", panel->UserName(), name);
    RegisterActivityWindowMsg(actorId, name, rarity);
}

void BattleUI::StartItemCutin(std::uint32_t actorId, std::uint32_t itemId) {
    if (const std::string name = NameOf(*tableContainer, Ostravins::DataCategory::Item, itemId); !name.empty())
        RegisterActivityWindowMsg(actorId, name, 0);
}

void BattleUI::RegisterActivityWindowMsg(std::uint32_t actorId, const std::string& message, std::uint8_t rarity) {
    if (BattleUIPlayer* panel = FindPanel(actorId)) panel->RegisterActivityWindowMsg(message, rarity);
}

void BattleUI::StartLevelUpSequence(std::uint32_t actorId, const BattleLevelUp_LevelUpParam& param,
                                    engine::Action onFinished) {
    if (BattleUIPlayer* panel = FindPanel(actorId)) panel->SetLevelText(static_cast<std::uint32_t>(param.CurLv));
    if (levelUp) levelUp->StartSequence(param, this, std::move(onFinished));
    else onFinished();
}

void BattleUI::HideLevelUp() {
    if (levelUp) levelUp->Hide();
}

void BattleUI::StartLevelUpPortraitSequence(std::uint32_t playerActorId, std::uint32_t level) {
    BattleUIPlayer* panel = FindPanel(playerActorId);
    if (!panel) return;
    panel->SetLevelText(level);
    panel->StartLevelUpSequence();
}

void BattleUI::AddControllPlayerJobExp(std::uint32_t exp) {
    if (!playerUis.empty() && playerUis[0]) playerUis[0]->AddExp(exp);
}
void BattleUI::SetControllPlayerJobExp(std::uint32_t exp) {
    if (!playerUis.empty() && playerUis[0]) playerUis[0]->SetExp(exp);
}

void BattleUI::OnRecoverPlayer(std::uint32_t actorId, std::int64_t hp, std::uint32_t exp,
                               std::span<const std::uint32_t> portableIds,
                               std::span<const std::uint32_t> portableNums) {
    SetControllPlayerJobExp(exp);
    UpdatePlayerHp(actorId, hp, 0, nullptr);
    paletteManager->SetPortableItemNum(portableIds, portableNums);
    minimap->UpdateMapEffectPass();
}

// --- pointers on the map

void BattleUI::AddBossMinimapIcon(const ActorBase& actor) { minimap->AddEnemy(actor.ActorId(), true); }
void BattleUI::SetMyPlayerIndexMiniMap(std::uint32_t actorId, int index) {
    minimap->SetMyPlayerIndex(actorId, index - 1);
}
void BattleUI::AddSearchPlayerMinimapIcon(std::uint32_t actorId) { minimap->AddSearchPlayer(actorId); }
void BattleUI::RemoveSearchPlayerMinimapIcon(std::uint32_t actorId) { RemoveMinimapActor(ActorType::Player, actorId); }
void BattleUI::RemoveMinimapActor(ActorType type, std::uint32_t actorId) { minimap->RemoveActor(Typed(type, actorId)); }
void BattleUI::ShowMapPointer(std::uint32_t id, ActorType type) { minimap->ShowPointer(id, type); }
void BattleUI::HideMapPointer(std::uint32_t id, ActorType type) { minimap->HidePointer(id, type); }
