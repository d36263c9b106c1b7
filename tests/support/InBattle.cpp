#include "tests/support/InBattle.h"

#include <algorithm>

#include <fmt/format.h>

#include "battle/enemies/EnemyManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/players/WeaponModelController.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/GameMain.h"
#include "engine/Driver.h"
#include "engine/Media.h"
#include "engine/Strings.h"
#include "engine/World.h"

BattleSceneManager* InBattle::Battle() {
    const GameMain* scene = engine::World::Get().Find<GameMain>();
    return scene ? scene->BattleSceneManager() : nullptr;
}

::Player* InBattle::Own() {
    const PlayerManager* players = Battle() ? Battle()->PlayerManager() : nullptr;
    return players ? players->GetControlPlayer() : nullptr;
}

int InBattle::Weapons(const ::Player& player) {
    const auto parts = player.Object()->AllInChildren<engine::Renderer>();
    return static_cast<int>(std::ranges::count_if(
        parts, [](const auto* part) { return part->Object()->Parent()->Name().ends_with("Hand"); }));
}

std::string InBattle::Figure(const ::Player& player) {
    std::vector<std::string> parts;
    for (const auto* part : player.Object()->AllInChildren<engine::Renderer>()) {
        if (!part->IsEnabled() || !part->isVisible) continue;
        std::string words = part->Object()->Name();
        if (!part->materials.empty()) {
            const engine::Color tint = part->materials[0]->GetColor("_TintColor");
            words += fmt::format(" {:.1f}/{:.1f}/{:.1f}", tint.r, tint.g, tint.b);
        }
        parts.push_back(words);
    }
    for (const auto* weapon : player.Object()->AllInChildren<WeaponModelController>())
        for (std::size_t i = 0; i < weapon->Object()->ChildCount(); ++i)
            parts.push_back(weapon->Object()->Child(i)->Name());
    return engine::Join(parts, ", ");
}

bool InBattle::Strike(std::uint32_t actorId) {
    const Enemy* enemy = Battle()->EnemyManager()->GetActor(actorId);
    if (!enemy || enemy->ActorParameter()->Hp <= 0) return false;
    if (Own()->CurState() == ::Player::State::Idle) {
        Own()->SetPosition(enemy->Position() + engine::Vec3{-1.2f, 0, 0});
        Own()->AttackByInput(enemy->Position());
    }
    return true;
}

std::uint32_t InBattle::Boss() {
    std::uint32_t boss = 0;
    for (const Enemy* enemy : Battle()->EnemyManager()->GetActiveActors()) boss = std::max(boss, enemy->ActorId());
    return boss;
}

void InBattle::FightBoss() {
    if (engine::Driver::Shows("Tap to continue")) engine::Driver::Press("tapAction");
    else if (Own()) Strike(Boss());
}
