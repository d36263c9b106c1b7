#include "battle/hud/plates/BattleFloatingManager.h"

#include <algorithm>
#include <cmath>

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
    const std::pair<const BattleFloatingSet::Prefab&, int> kinds[] = {
        {set.PlayerPrefab, set.PlayerCount},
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

namespace {

using engine::Rect;

constexpr float gap = 4;

/// What lies there, if anything does.
const Rect* FindIn(std::span<const Rect> all, const Rect& box) {
    const auto found = std::ranges::find_if(all, [&](const Rect& each) {
        return box.x < each.x + each.width && each.x < box.x + box.width && box.y < each.y + each.height &&
               each.y < box.y + box.height;
    });
    return found == all.end() ? nullptr : &*found;
}

/// Moves the box beside the keys, and on past what else lies there; false when it finds no room nearby.
bool FindRoom(Rect& box, float way, std::span<const Rect> keys, std::span<const Rect> taken) {
    constexpr int most = 5;
    constexpr float farthestUp = 130, farthestDown = 60;
    const engine::Vec2 start(box.x, box.y);
    for (int i = 0; i < most; ++i) {
        if (const Rect* key = FindIn(keys, box)) {
            box.x = key->Center().x < 0 ? key->x + key->width + gap : key->x - box.width - gap;
        } else if (const Rect* other = FindIn(taken, box)) {
            box.y = way > 0 ? other->y + other->height + gap : other->y - box.height - gap;
        } else {
            return engine::Length(engine::Vec2(box.x, box.y) - start) < (way > 0 ? farthestUp : farthestDown);
        }
    }
    return false;
}

/// Hardly anything of him is to be seen behind somebody who stands before him.
bool IsCovered(const BattleFloating& plate, std::span<BattleFloating* const> all) {
    constexpr float most = 0.75f;
    const Rect body = plate.Body();
    return std::ranges::any_of(all, [&](const BattleFloating* other) {
        if (other == &plate || other->Feet().y >= plate.Feet().y || !other->IsAlive()) return false;
        const Rect before = other->Body();
        const float width = std::min(body.x + body.width, before.x + before.width) - std::max(body.x, before.x),
                    height = std::min(body.y + body.height, before.y + before.height) - std::max(body.y, before.y);
        return width > 0 && height > 0 && width * height > most * body.width * body.height;
    });
}

/// How much of what is told of him shows. A bar whose owner is beaten or can't be seen would belong to somebody else.
float AlphaOf(const BattleFloating& plate, std::span<BattleFloating* const> all, const Rect& box,
              std::span<const Rect> numbers) {
    constexpr float underNumbers = 0.15f;
    using Kind = BattleFloating::FloatingType;
    const bool isEnemy = plate.Type() == Kind::Zako || plate.Type() == Kind::Boss;
    if (isEnemy && !plate.IsAlive()) return 0;
    if (plate.RankOfActor() == BattleFloating::Rank::Others && isEnemy && IsCovered(plate, all)) return 0;
    return FindIn(numbers, box) ? underNumbers : 1;
}

}  // namespace

/// Numbers fly up from heads, so names and HP stand at the feet, or else above. Only the aim's may lie across somebody
/// who stands before him. In a crowd nobody could read them all, and whose don't matter are left out.
void BattleFloatingManager::UpdateLogic(std::span<const Rect> keys, std::span<const Rect> numbers) {
    std::vector<BattleFloating*> all;
    taken.clear();
    for (const auto& plate : activeList) {
        plate->UpdatePosition();
        all.push_back(plate);
        if (plate->RankOfActor() == BattleFloating::Rank::Mine) taken.push_back(plate->Body());
    }
    std::ranges::stable_sort(all, {}, [](const BattleFloating* plate) { return plate->RankOfActor(); });
    const float edge = activeParent ? activeParent->Size().x / 2 - gap : 0;
    for (BattleFloating* plate : all) {
        const Rect over = plate->ContentBox();
        if (over.width <= 0) {
            plate->MoveContent({0, 0});
            continue;
        }
        const std::size_t count = taken.size();
        for (const BattleFloating* other : all)
            if (other->Feet().y < plate->Feet().y - gap && plate->RankOfActor() != BattleFloating::Rank::Target &&
                other->IsAlive())
                taken.push_back(other->Body());
        Rect box = over;
        // Who is half out of the picture still has his name in it.
        if (std::abs(plate->Feet().x) < edge) box.x = std::clamp(box.x, -edge, std::max(edge - box.width, -edge));
        Rect under = box;
        under.y = plate->Feet().y - 3 * gap - box.height;
        const bool isUnder = FindRoom(under, -1, keys, taken), hasRoom = isUnder || FindRoom(box, 1, keys, taken);
        taken.resize(count);
        if (!hasRoom) {
            plate->HideContent();
            continue;
        }
        taken.push_back(isUnder ? under : box);
        plate->FadeContent(AlphaOf(*plate, all, taken.back(), numbers));
        plate->MoveContent(engine::Vec2(taken.back().x, taken.back().y) - engine::Vec2(over.x, over.y));
    }
    taken.insert(taken.end(), keys.begin(), keys.end());
}
