#include "battle/hud/plates/BattleFloatingManager.h"

#include <algorithm>

#include "battle/scene/BattleDataContainer.h"
#include "engine/Assets.h"
#include "gameplay_common/ActorType.h"

void BattleFloatingManager::BattleFloatingSet::SetFromSyncSettings(const BattleSyncSettings& settings) {
    PlayerCount = settings.PlayerSyncNum;
    ZakoCount = settings.EnemySyncNum;
    BossCount = settings.BossSyncNum;
    OtherCount = static_cast<int>(std::int64_t{settings.BuildingSyncNum} + settings.SMonsterSyncNum);
    GOCount = settings.GateOstravinSyncNum;
}

void BattleFloatingManager::Init(const BattleFloatingSet& set, engine::SceneObject* freeParent,
                                 engine::SceneObject* usedParent, engine::Camera* uiCamera,
                                 engine::Camera* battleCamera, engine::Vec3 scale, float z,
                                 const std::shared_ptr<SpriteScriptableObject>& statusIcons) {
    constexpr int mostOfAKind = 256;  // the counts come from the room
    parent = freeParent;
    activeParent = usedParent;
    const std::pair<const BattleFloatingSet::Prefab&, int> kinds[] = {{set.PlayerPrefab, set.PlayerCount},
                                                                      {set.ZakoPrefab, set.ZakoCount},
                                                                      {set.BossPrefab, set.BossCount},
                                                                      {set.OtherPrefab, set.OtherCount},
                                                                      {set.GOPrefab, set.GOCount}};
    for (std::size_t kind = 0; kind < freeLists.size(); ++kind) {
        const auto& [prefab, count] = kinds[kind];
        for (int i = 0; prefab && i < std::min(count, mostOfAKind); ++i) {
            auto* plate = prefab->Make<BattleFloating>(parent);
            plate->Init(static_cast<FloatingType>(kind), uiCamera, battleCamera, scale, parent, z, statusIcons);
            freeLists[kind].push_back(plate);
        }
    }
}

BattleFloatingManager::FloatingType BattleFloatingManager::GetFloatingTypeFromActorType(Ostravins::ActorType actorType,
                                                                                        bool isBoss) {
    switch (actorType) {
        case Ostravins::ActorType::Player: return FloatingType::Player;
        case Ostravins::ActorType::Enemy: return isBoss ? FloatingType::Boss : FloatingType::Zako;
        case Ostravins::ActorType::Building:
        case Ostravins::ActorType::SummonMonster: return FloatingType::Other;
        default: return FloatingType::GO;
    }
}

BattleFloatingManager::Plates* BattleFloatingManager::FreeList(FloatingType kind) {
    const auto index = static_cast<std::size_t>(kind);
    return index < freeLists.size() ? &freeLists[index] : nullptr;
}

BattleFloating* BattleFloatingManager::AllocObject(FloatingType kind) {
    Plates* plates = FreeList(kind);
    if (!plates || plates->empty()) return nullptr;
    BattleFloating* plate = plates->back();
    plates->pop_back();
    plate->SetParent(activeParent);
    activeList.push_back(plate);
    return plate;
}

void BattleFloatingManager::FreeObject(BattleFloating* plate) {
    if (!plate) return;
    std::erase_if(activeList, [&](const auto& used) { return used.Get() == plate; });
    FreeList(plate->Type())->push_back(plate);
    plate->SetParent(parent);
}

/// Those who stand together would cover each other's names, and the keys at the right those behind them.
void BattleFloatingManager::UpdateLogic() {
    constexpr int most = 5;
    constexpr float gap = 2, keysWidth = 96, farthest = 130;
    const float right = activeParent ? activeParent->Size().x / 2 - keysWidth : 0;
    std::vector<engine::Rect> taken;
    for (const auto& plate : activeList) {
        plate->UpdatePosition();
        engine::Rect box = plate->Covered();
        if (box.width <= 0) continue;
        const engine::Vec2 own(box.x, box.y);
        bool hasRoom = false;
        if (const float hidden = box.x + box.width - right; hidden > 0 && hidden < farthest) box.x -= hidden;
        for (int i = 0; i < most; ++i) {
            const auto other = std::ranges::find_if(taken, [&](const engine::Rect& at) {
                return box.x < at.x + at.width && at.x < box.x + box.width && box.y < at.y + at.height &&
                       at.y < box.y + box.height;
            });
            hasRoom = other == taken.end();
            if (hasRoom) break;
            box.y = other->y + other->height + gap;
        }
        // In a crowd nobody could read it.
        if (!hasRoom) {
            plate->HideContent();
            continue;
        }
        taken.push_back(box);
        plate->MoveContent(engine::Vec2(box.x, box.y) - own);
    }
}
