#include "battle/scene/BattleStaging.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include <fmt/format.h>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattlePicture.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/FollowCamera.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/SummonMonsterManager.h"
#include "engine/Camera.h"
#include "looks/Scene.h"
#include "looks/Standing.h"

using engine::Color, engine::Vec2, engine::Vec3;

namespace {

constexpr float sight = 6, personWidth = 0.4f;

struct Standing {
    const ActorBase* actor;
    float width;  // half of what is drawn
    bool isFixed, isDead = false;
    Vec2 from = {actor->Position().x, actor->Position().z}, at = from;  // on the ground
};

/// The player stays in the middle of his fight, a building where it was built.
std::vector<Standing> ThoseNear(const BattleSceneManager& bsm, const ::Player& me) {
    std::vector<Standing> all{{&me, personWidth, true}};
    const auto add = [&](const ActorBase& actor, float width, bool isFixed = false) {
        const float distance = engine::Distance(actor.Position(), me.Position());
        // Who has him in his mouth stays there.
        const bool isInside = width > 1 && distance < 0.5f;
        if (&actor != &me && actor.IsActive() && distance <= sight && !isInside)
            all.push_back({&actor, width, isFixed, actor.IsDead()});
    };
    for (const auto& player : bsm.PlayerManager()->GetActiveActors()) add(*player, personWidth);
    for (const auto& enemy : bsm.EnemyManager()->GetActiveActors())
        if (!enemy->IsHidden()) add(*enemy, enemy->GetBaseRadius());
    for (const auto& monster : bsm.SummonMonsterManager()->GetActiveActors()) add(*monster, monster->MoveHitSize());
    for (const auto& building : bsm.BattleBuildingManager()->GetActiveActors())
        add(*building, building->MoveHitSize(), true);
    return all;
}

/// Seen from above all who touch would cover each other: it takes more room behind somebody than beside him.
void SetApart(std::vector<Standing>& all) {
    constexpr int rounds = 6;
    constexpr float room = 1.1f, depth = 2, most = 1.4f, slant = 0.8f, side = 0.25f, least = 0.05f;
    const auto push = [&](Standing& one, Standing& other) {
        Vec2 way = (other.at - one.at) / Vec2(1, depth);
        const float need = (one.width + other.width) * room, length = engine::Length(way);
        if (length >= need || (one.isFixed && other.isFixed) || one.isDead || other.isDead) return;
        // Who was shown on one side of him stays there.
        if (const float before = looks::StagingOf(*other.actor->Object()).aside.x;
            before != 0 && std::abs(way.x) < side)
            way.x = std::copysign(std::max(std::abs(way.x), least), before);
        if (way.x == 0) way.x = least;
        if (std::abs(way.x) < std::abs(way.y)) way.x += std::copysign(slant * way.y, way.x);
        const Vec2 missing = way * ((need - length) / engine::Length(way)) * Vec2(1, depth);
        const float share = one.isFixed ? 1 : other.isFixed ? 0 : 0.5f;
        other.at += missing * share;
        one.at -= missing * (1 - share);
    };
    for (int round = 0; round < rounds; ++round)
        for (std::size_t i = 0; i < all.size(); ++i)
            for (std::size_t j = i + 1; j < all.size(); ++j) push(all[i], all[j]);
    for (Standing& each : all) {
        if (each.isDead) {  // he lies where he fell
            const Vec3 aside = looks::StagingOf(*each.actor->Object()).aside;
            each.at = each.from + Vec2(aside.x, aside.z);
        }
        const Vec2 aside = each.at - each.from;
        if (const float length = engine::Length(aside); length > most) each.at = each.from + aside * (most / length);
    }
}

/// So that he goes on facing whom he faces: degrees.
float TurnTo(const Standing& who, const Standing& opponent) {
    constexpr float none = 0.3f, full = 0.8f;
    const Vec2 way = opponent.from - who.from, shown = opponent.at - who.at;
    const Vec3 forward = who.actor->Object()->Forward();
    const float length = engine::Length(way) * std::hypot(forward.x, forward.z);
    if (length < 0.01f) return 0;
    const float facing = (way.x * forward.x + way.y * forward.z) / length;
    const float turn = glm::degrees(std::atan2(shown.x, shown.y) - std::atan2(way.x, way.y));
    return std::remainder(turn, 360.0f) * std::clamp((facing - none) / (full - none), 0.0f, 1.0f);
}

/// From left to right, in parts of what the camera sees.
struct Span {
    float left = 1, right = 0;
    void Take(const engine::Camera& camera, const ActorBase& actor, float width) {
        for (const float edge : {-width, width}) {
            const float at = camera.WorldToViewport(actor.Position() + Vec3(edge, 0, 0)).x;
            left = std::min(left, at), right = std::max(right, at);
        }
    }
};

/// The picture slides until the player, whom he strikes and a boss are in it, and shrinks as far as they stay clear.
void TakeIn(const BattleSceneManager& bsm, const ::Player& me, const ActorBase* target) {
    constexpr float middle = 0.46f, leftEdge = 0.08f, rightEdge = 0.86f, smallest = 0.7f;
    FollowCamera& follower = *bsm.BattleCameraManager()->GetFollowCamera();
    const engine::Camera& camera = *follower.GetCamera();
    Span two, all;
    two.Take(camera, me, personWidth);
    for (const auto& enemy : bsm.EnemyManager()->GetActiveActors()) {
        const float distance = engine::Distance(enemy->Position(), me.Position());
        if (enemy->IsDead() || !enemy->IsActive() || enemy->IsHidden() || distance > 1.5f * sight) continue;
        if (enemy == target && distance <= sight) two.Take(camera, *enemy, enemy->GetBaseRadius() + personWidth);
        if (enemy == target || enemy->IsBoss()) all.Take(camera, *enemy, enemy->GetBaseRadius() * 1.1f);
    }
    if (all.left > all.right) return follower.SlidePicture(0, 1);
    all = {std::min(all.left, two.left), std::max(all.right, two.right)};
    const float size = std::clamp((rightEdge - leftEdge) / (all.right - all.left), smallest, 1.0f);
    const float least = leftEdge - two.left * size, most = rightEdge - two.right * size;
    follower.SlidePicture(
        least > most ? (least + most) / 2 : std::clamp(middle - (all.left + all.right) / 2 * size, least, most), size);
}

}  // namespace

BattleStaging::BattleStaging() {
    const auto type = BattleDataContainer::battleType;
    looks::SetOccasion(fmt::format(
        "{} {}",
        type == Ostravins::BattleType::World  ? "world"
        : type == Ostravins::BattleType::Raid ? "raid"
                                              : "quest",
        BattleDataContainer::QuestId));
}

BattleStaging::~BattleStaging() {
    looks::SetOccasion("");
    looks::ShowWeather(true);
    looks::Stage({});
}

void BattleStaging::Arrange(const BattleSceneManager& bsm, const ActorBase* target) {
    looks::ShowWeather(AppDelegator::Instance()->ConfigInstance()->OptionBGEffectIsOn());
    const ::Player* me = bsm.PlayerManager() ? bsm.PlayerManager()->GetControlPlayer() : nullptr;
    if (!me || !bsm.BattleCameraManager()->GetFollowCamera()) return looks::Stage({});
    std::vector<Standing> all = ThoseNear(bsm, *me);
    SetApart(all);
    const auto isEnemy = [me](const Standing& each) { return !each.isDead && each.actor->MySide() != me->MySide(); };
    const auto opponent = std::ranges::find(all, target, &Standing::actor);
    const bool isFight = std::ranges::any_of(all, isEnemy);
    std::vector<looks::Staging> staged;
    for (const Standing& each : all) {
        const bool isMe = each.actor == me;
        const Color rim =
            BattlePicture::IsAboutToStrike(*each.actor) ? BattlePicture::Danger
            : each.actor == target                      ? BattlePicture::Pointing
            : isMe && isFight                           ? engine::White
                                                        : engine::Clear;
        const Standing* faced = isMe            ? (opponent == all.end() ? nullptr : &*opponent)
                                : isEnemy(each) ? &all.front()
                                                : nullptr;
        staged.push_back({each.actor->Object(),
                          each.width,
                          {each.at.x - each.from.x, 0, each.at.y - each.from.y},
                          faced ? TurnTo(each, *faced) : 0,
                          rim});
    }
    looks::Stage(std::move(staged));
    TakeIn(bsm, *me, target);
}
