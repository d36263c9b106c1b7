#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/Math.h"
#include "engine/Ref.h"
#include "gameplay_common/OstravinsXorShift.h"

class BattleFloating;
class DamageNumbers;
namespace engine {
class SceneObject;
}
namespace Ostravins {
enum class ActorType : int;
}

/// Shows numbers over the actors' plates. It has so many, made beforehand, and takes them in turn.
class BattleDamageUIManager : public engine::Referable {
public:
    static constexpr std::size_t numbersCount = 32;

    /// Idle numbers hang under a hidden parent.
    void Init(engine::SceneObject* parent);
    /// Drops it while the next number in turn still shows. `taken`: what it had better not cover.
    void ViewDamage(BattleFloating& plate, int damage, engine::Vec3 position, int damageType,
                    Ostravins::ActorType actorType, bool isPoison, std::span<const engine::Rect> taken = {});
    static float GetDamageScale(int damageType, bool isPoison);
    void UpdateLogic();
    /// What the numbers cover that show just now, measured as the plates are; good until it is asked for again.
    std::vector<engine::Rect>& Shown();

private:
    engine::Rect PlaceOf(std::size_t index) const;

    std::array<engine::Ref<DamageNumbers>, numbersCount> damageNumbers;
    std::array<engine::Rect, numbersCount> boxes{};  // what each covers, seen from where it hangs
    std::array<engine::Vec3, numbersCount> places{};
    std::vector<engine::Rect> occupied;
    std::size_t damageTextIndex = 0;
    Ostravins::OstravinsXorShift random{1};  // its own: the battle's logic counts the draws of the others
};
