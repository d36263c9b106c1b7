#include "tests/support/BattleSenses.h"

#include <algorithm>
#include <limits>
#include <map>

#include "battle/hud/plates/BattleFloating.h"
#include "battle/hud/plates/DamageNumbers.h"
#include "battle/hud/plates/StatusEffectUi.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAnimationController.h"
#include "engine/Canvas.h"
#include "engine/World.h"
#include "looks/Standing.h"

namespace {

/// Their names by their hashes.
std::map<std::uint32_t, std::string> Motions() {
    std::vector<std::string> names{
        "Idle",  "HIdle",     "Run",      "Avoid",     "Wince",       "KnockBack", "Blow",      "WakeUp",   "Guard",
        "Faint", "Death",     "Revive",   "DeathLoop", "Win",         "WinLoop",   "Walk",      "Building", "Stand",
        "Down",  "DownLoop",  "Rise",     "Cast",      "Appear",      "DeadLoop",  "Fly",       "FlyLoop",  "Glide",
        "Land",  "AreaEnter", "AreaExit", "SpRun",     "GuardFinish", "Paralysis", "BuildingUp"};
    for (const char* kind : {"Action", "Attack", "Act0", "Act"})
        for (int number = 1; number < 30; ++number) names.push_back(kind + std::to_string(number));
    std::map<std::uint32_t, std::string> motions;
    for (const std::string& name : names) motions[engine::Animator::Hash(name)] = name;
    return motions;
}

std::string Read(const DamageNumbers& number) {
    std::string digits;
    for (int i = 4; i >= 0; --i) {
        const auto* digit = number.Object()->Find("numbersRoot/numbers" + std::to_string(i));
        if (!digit || !digit->IsActive()) continue;
        const std::string sprite = digit->Get<engine::Image>()->GetSprite()->Name();
        digits += digits.empty() ? sprite : sprite.substr(sprite.size() - 1);
    }
    for (const auto* word : number.Object()->AllInChildren<engine::Text>())
        digits += (digits.empty() ? "" : " ") + word->PlainText();
    return digits;
}

/// 1 as far beside it as a metre looks there.
float DistanceFrom(engine::Vec3 place, const BattleFloating& plate, engine::Vec3 head) {
    const engine::Vec3 there = plate.WorldToCanvasPoint(head);
    return engine::Distance(place, there) / engine::Distance(plate.WorldToCanvasPoint(head + engine::Right), there);
}

/// Where it is seen.
engine::Vec3 HeadOf(const ActorBase& actor) {
    return actor.InfoRoot()->Position() + looks::StagingOf(*actor.Object()).aside;
}

}  // namespace

std::string MotionOf(const ActorBase& actor) {
    static const std::map<std::uint32_t, std::string> motions = Motions();
    const auto* player = dynamic_cast<const Player*>(&actor);
    const auto* body = actor.Object()->GetInChildren<engine::Animator>(true);
    const auto now = std::ranges::find_if(motions, [&](const auto& motion) {
        return player ? player->AnimationController()->IsPlaying(motion.first)
                      : body && body->StateHash() == motion.first;
    });
    return now == motions.end() ? "?" : now->second;
}

float NumberReader::Number::DistanceTo(const ActorBase& actor) const {
    return plate->IsOf(*actor.Object()) ? DistanceFrom(place, *plate, HeadOf(actor))
                                        : std::numeric_limits<float>::infinity();
}

void NumberReader::Find() {
    for (const engine::SceneObject* root : engine::World::Get().AllRoots())
        for (DamageNumbers* number : root->AllInChildren<DamageNumbers>(true)) numbers.push_back({number});
}

std::vector<NumberReader::Number> NumberReader::Read() {
    std::vector<Number> read;
    for (Known& known : numbers) {
        const bool isRunning = known.number && known.number->IsRunning();
        const bool isNew = isRunning && !std::exchange(known.isRunning, isRunning);
        known.isRunning = isRunning;
        auto* plate = isNew ? known.number->Object()->GetInParents<BattleFloating>() : nullptr;
        if (plate) read.push_back({::Read(*known.number), known.number->Object()->Position(), plate});
    }
    return read;
}

float SignReader::Signs::DistanceTo(const ActorBase& actor) const {
    const engine::Vec3 head = HeadOf(actor);
    return plate->IsOf(*actor.Object()) && place.y > plate->WorldToCanvasPoint(head).y
               ? DistanceFrom(place, *plate, head)
               : std::numeric_limits<float>::infinity();
}

void SignReader::Find() {
    for (const engine::SceneObject* root : engine::World::Get().AllRoots())
        for (BattleFloating* plate : root->AllInChildren<BattleFloating>(true))
            plates.emplace_back(plate, plate->Object()->GetInChildren<StatusEffectUi>(true));
}

std::vector<SignReader::Signs> SignReader::Read() const {
    std::vector<Signs> read;
    for (const auto& [plate, strip] : plates) {
        if (!plate || !strip || !strip->Object()->IsActive()) continue;
        Signs signs{{}, strip->Object()->Position(), plate};
        for (const auto* icon : strip->Object()->AllInChildren<engine::Image>())
            if (icon->GetSprite()) signs.names.push_back(icon->GetSprite()->Name());
        if (!signs.names.empty()) read.push_back(std::move(signs));
    }
    return read;
}
