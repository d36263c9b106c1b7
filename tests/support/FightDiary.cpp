#include "tests/support/FightDiary.h"

#include <array>
#include <map>
#include <utility>

#include <fmt/format.h>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/players/ShadowController.h"
#include "battle/hud/messages/BattleUIActionMsgObject.h"
#include "battle/hud/messages/EnemySkillMessageDraw.h"
#include "battle/hud/plates/BattleFloating.h"
#include "battle/hud/plates/HpBar.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/BulletManager.h"
#include "battle/world/GimmickManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/StatusEffectContainer.h"
#include "battle/world/SummonMonsterManager.h"
#include "engine/Animation.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Strings.h"
#include "engine/World.h"
#include "framework/Fx.h"
#include "gameplay_common/CameraShaker.h"
#include "looks/Standing.h"
#include "masterdata/MasterEnumerations.h"
#include "tests/support/BattleSenses.h"
#include "tests/support/InBattle.h"
#include "tests/support/Senses.h"
#include "tests/support/Witness.h"

using Ostravins::ActorType;

namespace {

/// As it is called in the code.
template <auto value>
std::string Name() {
    std::string name = __PRETTY_FUNCTION__;
    name = name.substr(name.find("value = "));
    name = name.substr(0, name.find_first_of(";]"));
    return name.substr(name.rfind(':') + 1);
}
template <class Enum, int... values>
std::string Find(Enum value, std::integer_sequence<int, values...>) {
    static const std::array names{Name<static_cast<Enum>(values)>()...};
    const auto index = static_cast<std::size_t>(value);
    return index < names.size() ? names[index] : "?";
}
template <int count, class Enum>
std::string NameOf(Enum value) {
    return Find(value, std::make_integer_sequence<int, count>());
}

struct LastStriker : ActorBase {
    static std::uint32_t Of(const ActorBase& actor) { return actor.*(&LastStriker::offenseId); }
};

std::string StateOf(const ActorBase& actor) {
    if (const auto* player = dynamic_cast<const Player*>(&actor)) return NameOf<22>(player->CurState());
    if (const auto* enemy = dynamic_cast<const Enemy*>(&actor)) return NameOf<28>(enemy->CurrentMainState());
    if (const auto* building = dynamic_cast<const BattleBuilding*>(&actor)) return NameOf<6>(building->CurState());
    if (const auto* monster = dynamic_cast<const SummonMonster*>(&actor)) return NameOf<8>(monster->CurState());
    if (const auto* gimmick = dynamic_cast<const Gimmick*>(&actor)) return NameOf<2>(gimmick->CurrentMainState());
    return "";
}

/// With its pace, where that isn't the usual one: "Run at 150%".
std::string PacedMotionOf(const ActorBase& actor) {
    const std::string motion = MotionOf(actor);
    const auto* body = actor.Object()->GetInChildren<engine::Animator>(true);
    return !body || body->Speed() == 1 || motion == "?"
               ? motion
               : fmt::format("{} at {:.0f}%", motion, body->Speed() * 100);
}

/// How he can be met just now.
std::vector<std::string> SignsOf(const ActorBase& actor) {
    std::vector<std::string> signs;
    if (const auto* hits = actor.HitCollisionController();
        hits && !hits->DefenseHitTriggers().empty() &&
        std::ranges::none_of(hits->DefenseHitTriggers(), [](const auto& one) { return one && one->IsEnabled(); }))
        signs.emplace_back("out of reach");
    if (actor.IsInvincible()) signs.emplace_back("invincible");
    if (actor.IsSuperArmor()) signs.emplace_back("unshaken");
    if (!actor.Object()->IsActive()) signs.emplace_back("away");
    if (const auto* player = dynamic_cast<const Player*>(&actor); player && InBattle::Weapons(*player) == 0)
        signs.emplace_back("empty-handed");
    const auto* enemy = dynamic_cast<const Enemy*>(&actor);
    if (!enemy) return signs;
    if (!enemy->IsModelVisible()) signs.emplace_back("unseen");
    if (const auto* shadow = enemy->ShadowController(); shadow && !shadow->Object()->Find("shadowSprite")->IsActive())
        signs.emplace_back("shadowless");
    if (enemy->IsHideFloating()) signs.emplace_back("unnamed");
    if (!enemy->IsCanTargetLockOn()) signs.emplace_back("beyond aim");
    if (!enemy->GetMoveCollider()->IsEnabled()) signs.emplace_back("in nobody's way");
    return signs;
}

/// What affects him, for good or bad.
std::vector<std::string> EffectsOn(const ActorBase& actor) {
    using Category = StatusEffectContainer::BuffCategory;
    static constexpr std::array ailments{"poisoned", "paralysed", "blind", "cursed", "silenced", "sealed", "dizzy"};
    std::vector<std::string> effects = SignsOf(actor);
    const auto all = actor.StAilmentController()->StAilmentDatas();
    for (std::size_t i = 0; i < all.size(); ++i)
        if (all[i]->IsActive) effects.emplace_back(ailments[i]);
    const auto& container = actor.ParamContainer()->StatusEffectContainer();
    for (const Category category : {Category::Skill, Category::Item, Category::Special})
        for (const auto& buff : container.GetBuffController(category).GetBuffDatas()) {
            if (!buff.IsActive) continue;
            effects.push_back(
                NameOf<126>(static_cast<decltype(Ostravins::Master::StatusEffectType::Str)>(buff.TargetType)));
            if (buff.Value != 0) effects.back() += fmt::format(" {:+}", buff.Value);
            if (buff.Percent != 0) effects.back() += fmt::format(" {:+}%", buff.Percent);
        }
    for (const auto& buff : container.BuildingBuffController().GetBuffDatas())
        if (buff.IsEnabled) effects.push_back("strengthened by " + std::to_string(buff.SourceMasterId));
    return effects;
}

/// Numbers of sounds and of effects; steps are not worth a word.
std::string SoundOf(std::uint32_t number) {
    static const std::map<std::uint32_t, std::string> words{
        {4, ""},
        {40001, ""},
        {40002, ""},
        {40003, ""},
        {1601310, ""},
        {1601320, ""},
        {1601330, ""},
        {1601340, ""},
        {1100010, ""},
        {1100120, ""},
        {43, "shield"},
        {44, "shield under a heavy blow"},
        {49, "lifting"},
        {1100090, "jingle"},
        {1101010, "call"},
        {1101020, "word"},
        {1600010, "level up"},
        {1600020, "picking"},
        {1600030, "pocketed"},
        {1600040, "loot falls"},
        {1600050, "loot flies"},
        {1600070, "defeat"},
        {1600080, "aims"},
        {1600980, "it is lost"},
        {1600990, "tick"},
        {1601010, "sword"},
        {1601020, "blade"},
        {1601030, "lance"},
        {1601040, "axe"},
        {1601050, "bow"},
        {1601060, "rod"},
        {1601110, "cut"},
        {1601120, "heavy blow"},
        {1601130, "stab"},
        {1601140, "fire"},
        {1601150, "ice"},
        {1601160, "thud"},
        {1601170, "bite"},
        {1601210, "strong skill"},
        {1601220, "spell"},
        {1601230, "healing"},
        {1601240, "strength"},
        {1601250, "weakness"},
        {1601260, "roar"},
        {1601270, "click"},
        {1601280, "new skill"},
        {1601290, "way home"},
        {1601300, "gulp"},
        {1601410, "leap"},
        {1601420, "snarl"},
        {1601430, "thunder"},
        {1601440, "lash"},
        {1601450, "heavy landing"},
        {1601460, "wings"},
        {1601470, "swelling"},
        {1601480, "litter"},
        {1601490, "spores"},
    };
    static constexpr std::uint32_t firstVoice = 2000000;
    static constexpr std::array voices{
        "", "shout", "loud shout", "war cry", "heave", "ouch", "groan", "scream", "pant"};
    const auto word = words.find(number);
    if (word != words.end()) return word->second;
    return number > firstVoice && number % 100 < voices.size() ? voices[number % 100] : std::to_string(number);
}
std::string EffectOf(std::uint32_t number) {
    static const std::map<std::uint32_t, std::string> words{
        {1, "spark"},          {2, "crash"},        {94, "pillar"},          {98, "poison"},
        {118, "stars"},        {131, "zaps"},       {201, "slash"},          {315, "cloud"},
        {401, "arrow"},        {402, "dark orb"},   {403, "fire ball"},      {404, "new strength"},
        {405, "sand"},         {406, "ring"},       {408, "sword wave"},     {412, "rain of arrows"},
        {413, "whirl"},        {414, "flames"},     {415, "frost"},          {416, "explosion"},
        {417, "magic circle"}, {418, "blessing"},   {419, "curse"},          {420, "dust"},
        {676, "rest"},         {703, "barrier"},    {704, "broken barrier"}, {744, "shield"},
        {752, "revival"},      {757, "protection"}, {95, "shimmer"},         {409, "opened chest"},
        {407, "thunder ball"}, {10003, "sparkle"},  {10004, "herbs"},        {10005, "caught sparkle"},
        {10000, "smoke"},      {10001, "loot"},     {10002, "rare loot"},
    };
    const auto word = words.find(number);
    return word == words.end() ? std::to_string(number) : word->second;
}

std::string Direction(engine::Vec3 way) {
    static constexpr std::array names{
        "north", "northeast", "east", "southeast", "south", "southwest", "west", "northwest"};
    constexpr float eighth = 3.14159265f / 4;
    return names[static_cast<std::size_t>(std::lround(std::atan2(way.x, way.z) / eighth) + 8) % names.size()];
}
std::string Place(engine::Vec3 place) { return fmt::format("{} {}", std::lround(place.x), std::lround(place.z)); }

}  // namespace

/// Looks after all else of a frame.
class FightEyes : public engine::Component {
public:
    void Watch(BattleSceneManager& watched) {
        hub = &watched;
        numbers.Find();
        signs.Find();
        if (const auto* effect = engine::World::Get().Find<Quon::FX::Fx>(true)) effectRoot = effect->Object()->Parent();
        for (const engine::SceneObject* root : engine::World::Get().AllRoots()) {
            for (CameraShaker* shaker : root->AllInChildren<CameraShaker>(true)) shakers.emplace_back(shaker);
            for (const auto* entry : root->AllInChildren<BattleUIActionMsgObject>(true)) AddTexts(*entry);
            for (const auto* warning : root->AllInChildren<EnemySkillMessageDraw>(true)) AddTexts(*warning);
            for (BattleFloating* plate : root->AllInChildren<BattleFloating>(true)) plates.push_back({plate});
        }
        Look();
        Begin();
    }
    void OnLateFrame() {
        if (!hub) return;
        Look();
        constexpr double beat = 0.1;
        if (Now() >= beatEnd) WriteDown(), beatEnd = Now() + beat;
    }
    std::vector<std::string> Tell() {
        WriteDown();
        std::vector<std::string> told = std::move(lines);
        Begin();
        return told;
    }

private:
    using Key = std::pair<ActorType, std::uint32_t>;
    static constexpr int moment = 12;  // in which the camera jumps
    struct Plate {
        engine::Ref<BattleFloating> plate;
        int lost = 0;  // frames
    };
    struct Known {
        std::string name, state, motion, hunted;
        std::int64_t hp = 0;
        std::vector<std::string> effects;
        engine::Vec3 place{0, 0, 0}, told{0, 0, 0}, faced{0, 0, 1}, toldFaced{0, 0, 1};
        std::vector<std::string> news;
        bool isHere = false;
        int plateless = 0, misread = 0;  // frames
    };

    void AddTexts(const engine::Component& part) {
        for (engine::Text* text : part.Object()->AllInChildren<engine::Text>(true)) texts.push_back({text, ""});
    }
    /// Whoever walks about farther away is not worth a word.
    bool IsNear(engine::Vec3 place) const {
        constexpr float sight = 16;
        return !hub->ControlPlayer() || engine::Distance(place, hub->ControlPlayer()->Position()) < sight;
    }
    static double Now() { return engine::Clock::Get().RealNow().InSeconds(); }
    /// All who can be seen, in an order that is always the same.
    std::map<Key, ActorBase*> Present(bool withOtherAreas = false) const {
        std::map<Key, ActorBase*> present;
        const ActorBase* own = withOtherAreas ? nullptr : hub->ControlPlayer();
        const auto add = [&](const auto* manager) {
            if (!manager) return;
            for (const auto& actor : manager->GetActiveActors())
                if (actor && actor->IsActive() && (!own || actor->IsAffectToTarget(own->AreaId())))
                    present[{actor->ActorType(), actor->ActorId()}] = actor;
        };
        add(hub->PlayerManager());
        add(hub->EnemyManager());
        add(hub->BattleBuildingManager());
        add(hub->SummonMonsterManager());
        add(hub->GimmickManager());
        return present;
    }
    std::string NameOfActor(const ActorBase& actor) const {
        const auto number = [&actor](const std::string& kind) {
            return kind + " " + std::to_string(actor.ActorId() & 0xFFFF);
        };
        if (&actor == hub->ControlPlayer()) return "hero";
        if (const auto* player = dynamic_cast<const Player*>(&actor)) return player->UserName();
        if (const auto* enemy = dynamic_cast<const Enemy*>(&actor)) return number(enemy->DevelopName());
        if (const auto* thing = dynamic_cast<const Gimmick*>(&actor)) return number(thing->DevelopName());
        if (dynamic_cast<const BattleBuilding*>(&actor)) return number("building");
        if (dynamic_cast<const SummonMonster*>(&actor)) return number("hound");
        return "somebody";
    }
    std::string NameOfActor(ActorType type, std::uint32_t id) const {
        const auto known = actors.find({type, id});
        if (known != actors.end()) return known->second.name;
        const ActorBase* actor = hub->GetActor(type, id);
        return actor ? NameOfActor(*actor) : "nobody";
    }

    void Look() {
        const auto present = Present();
        if (const auto* bullets = hub->BulletManager())
            for (const auto& bullet : bullets->GetActiveActors())
                if (bullet && shooters.try_emplace(bullet->ActorId()).second) {
                    const auto owner = actors.find({bullet->OwenerActorType(), bullet->OwenerActorId()});
                    if (owner == actors.end()) continue;
                    shooters[bullet->ActorId()] = owner->second.name;
                    owner->second.news.emplace_back("shoots");
                }
        auto over = SignsOver(present);
        for (const auto& [key, actor] : present) LookAt(*actor, actors[key], over[key]);
        for (auto& [key, known] : actors)
            if (!present.contains(key) && std::exchange(known.isHere, false)) known.news.emplace_back("is gone");
        for (const auto& number : numbers.Read()) ReadNumber(number, present);
        LookForLostPlates();
        LookAtEffects(present);
        for (const std::uint32_t sound : ears.Listen())
            if (const std::string word = SoundOf(sound); !word.empty()) sounds.push_back(word);
        for (Line& line : texts) {
            const std::string now = line.text && line.text->Object()->IsActive() ? line.text->PlainText() : "";
            if (std::exchange(line.read, now) != now && !now.empty()) read.push_back('"' + now + '"');
        }
        const std::uint32_t gold = hub->BattleTreasureManager() ? hub->BattleTreasureManager()->ZellAmount() : 0;
        if (const std::uint32_t former = std::exchange(ownGold, gold); former != gold)
            read.push_back(fmt::format("{:+} zell", static_cast<std::int64_t>(gold) - former));
        const bool shakes = std::ranges::any_of(shakers, [](const auto& one) { return one && one->IsShaking(); });
        if (!std::exchange(isShaking, shakes) && shakes) hasShaken = true;
    }
    /// Its colour tells whose blow it was, and so on whom it can't have fallen.
    void ReadNumber(const NumberReader::Number& number, const std::map<Key, ActorBase*>& present) {
        const auto isKind = [&](const char* kind) { return number.text.starts_with(kind); };
        const bool isByPlayer = std::ranges::any_of(std::array{"hurt", "weak", "resist"}, isKind);
        const bool isByEnemy = isKind("hit");
        ActorBase* struck = nullptr;
        float least = 3;
        for (const auto& [key, actor] : present) {
            const bool isEnemy = key.first == ActorType::Enemy || key.first == ActorType::Gimmick;
            const float distance = number.DistanceTo(*actor);
            if (distance < least && !(isEnemy ? isByEnemy : isByPlayer)) struck = actor, least = distance;
        }
        if (!struck) return;
        actors[{struck->ActorType(), struck->ActorId()}].news.push_back(
            number.text + (isByPlayer || isByEnemy ? " by " + StrikerOf(*struck) : ""));
    }
    std::string StrikerOf(const ActorBase& actor) const {
        const std::uint32_t striker = LastStriker::Of(actor),
                            id = OstravinsSharedUtil::ConvertActorIdToWithoutType(striker);
        const ActorType type = OstravinsSharedUtil::GetTypeFromActorId(striker);
        const auto shooter = shooters.find(id);
        return type != ActorType::Bullet   ? NameOfActor(type, id)
               : shooter == shooters.end() ? "a shot"
                                           : "a shot of " + shooter->second;
    }
    static bool IsOver(const BattleFloating& plate, const ActorBase& actor) {
        const engine::Vec3 place = actor.Position() + looks::StagingOf(*actor.Object()).aside,
                           here = plate.WorldToCanvasPoint(place),
                           beside = plate.WorldToCanvasPoint(place + engine::Right);
        return engine::Distance(plate.Object()->Position(), here) < engine::Distance(beside, here) / 2;
    }
    /// Behind the camera nobody looks for it.
    bool HasPlate(const ActorBase& actor, bool withWounds) const {
        return plates.empty() || plates.front().plate->IsBehindCamera(actor.Position()) ||
               std::ranges::any_of(plates, [&](const Plate& one) {
                   return one.plate && one.plate->Object()->IsActive() &&
                          (!withWounds || TellsWounds(*one.plate, actor)) && IsOver(*one.plate, actor);
               });
    }
    void LookForLostPlates() {
        constexpr float farAway = -10000;  // where those wait whose actors are behind the camera
        const auto all = Present(true);
        for (Plate& one : plates) {
            const bool isLost =
                one.plate && one.plate->Type() != BattleFloating::FloatingType::GO && one.plate->Object()->IsActive() &&
                one.plate->Object()->Position().x > farAway &&
                std::ranges::none_of(all, [&](const auto& actor) { return IsOver(*one.plate, *actor.second); });
            one.lost = isLost ? one.lost + 1 : 0;
            if (one.lost == moment) seen.emplace_back("a plate over nobody");
        }
    }
    /// A blow shows there before the room has confirmed it, and goes on to if it never does.
    static bool TellsWounds(const BattleFloating& plate, const ActorBase& actor) {
        const auto* gauge = plate.Object()->GetInChildren<HpBar>(true);
        const auto& numbers = *actor.ActorParameter();
        if (!gauge || numbers.MaxHp <= 0) return true;
        const float share = gauge->Object()->Find("hpBar")->Size().x / gauge->Object()->Size().x;
        return share < static_cast<float>(numbers.Hp) / static_cast<float>(numbers.MaxHp) + 0.02f;
    }
    /// What hangs over each, by who is nearest.
    std::map<Key, std::vector<std::string>> SignsOver(const std::map<Key, ActorBase*>& present) const {
        std::map<Key, std::vector<std::string>> all;
        for (const auto& read : signs.Read()) {
            const auto distance = [&](const auto& one) { return read.DistanceTo(*one.second); };
            const auto nearest = std::ranges::min_element(present, {}, distance);
            constexpr float near = 3;
            if (nearest == present.end() || distance(*nearest) >= near) continue;
            for (const std::string& name : read.names) all[nearest->first].push_back("under " + name);
        }
        return all;
    }
    /// Until he throws it down it stands nowhere.
    bool Carries(const ActorBase& actor) const {
        const auto* buildings = actor.ActorType() == ActorType::Player ? hub->BattleBuildingManager() : nullptr;
        return buildings && std::ranges::any_of(buildings->GetActiveActors(), [&](const auto& building) {
                   return building && building->OwenerActorId() == actor.ActorId() &&
                          !building->IsAffectToTarget(actor.AreaId()) && building->Object()->IsActive() &&
                          engine::Distance(building->Position(), actor.Position()) < 3;
               });
    }
    void LookAt(const ActorBase& actor, Known& known, const std::vector<std::string>& over) {
        const std::string state = StateOf(actor), motion = PacedMotionOf(actor);
        const std::int64_t hp = actor.ActorParameter()->Hp;
        const bool hasTarget = actor.ActorType() != ActorType::Player && actor.TargetActorId() != 0;
        const std::string hunted = hasTarget ? NameOfActor(actor.TargetActorType(), actor.TargetActorId()) : "";
        known.place = actor.Position();
        known.faced = actor.Forward();
        auto effects = EffectsOn(actor);
        if (Carries(actor)) effects.emplace_back("under a building");
        constexpr int roomsWord = 60;  // for which a heal waits, but not its gauge
        known.plateless = HasPlate(actor, false) ? 0 : known.plateless + 1;
        known.misread = HasPlate(actor, true) ? 0 : known.misread + 1;
        if (known.plateless > moment) effects.emplace_back("without a plate");
        else if (known.misread > roomsWord) effects.emplace_back("with fewer wounds on his plate");
        effects.insert(effects.end(), over.begin(), over.end());
        const bool isNew = !std::exchange(known.isHere, true);
        if (isNew) {
            known.name = NameOfActor(actor);
            known.told = known.place, known.toldFaced = known.faced;
            known.news.push_back("comes at " + Place(known.place));
        }
        if (known.hp != hp) known.news.push_back(std::to_string(hp) + " HP");
        const bool isMinded = isNew || !hunted.empty() || IsNear(known.place) || (state != "Move" && state != "Idle");
        if (isMinded && (known.state != state || known.motion != motion)) known.news.push_back(Describe(state, motion));
        if (known.hunted != hunted) known.news.push_back(hunted.empty() ? "hunts nobody" : "hunts " + hunted);
        for (const std::string& effect : effects)
            if (std::ranges::find(known.effects, effect) == known.effects.end()) known.news.push_back(effect);
        for (const std::string& effect : known.effects)
            if (std::ranges::find(effects, effect) == effects.end()) known.news.push_back("no more " + effect);
        known.hp = hp, known.state = state, known.motion = motion, known.hunted = hunted, known.effects = effects;
    }
    static std::string Describe(const std::string& state, const std::string& motion) {
        const bool isPlain = motion == state || motion == "?" || (state == "Move" && motion == "Run");
        return isPlain ? state : state + " (" + motion + ")";
    }
    void LookAtEffects(const std::map<Key, ActorBase*>& present) {
        constexpr float near = 3;
        std::map<std::uint32_t, Shining> now;
        for (std::size_t i = 0; effectRoot && i < effectRoot->ChildCount(); ++i) {
            const auto* effect = effectRoot->Child(i)->Get<Quon::FX::Fx>();
            if (!effect || !effect->FxSource()) continue;
            Shining& shining = now[effect->HandleId];
            shining = {EffectOf(effect->ReqNo), effect->FxSource()->loops};
            for (const int trigger : effect->FxSource()->Triggers())
                if (trigger != 0) shining.told += "/" + std::to_string(trigger);
            const auto known = shinings.find(effect->HandleId);
            if (known != shinings.end() && known->second.told == shining.told) continue;
            const engine::Vec3 place = effect->FxSourceObj()->Position();
            if (!IsNear(place)) continue;
            const auto distance = [&](const auto& one) { return engine::Distance(one.second->Position(), place); };
            const auto nearest = std::ranges::min_element(present, {}, distance);
            const bool isOnSomebody = nearest != present.end() && distance(*nearest) < near;
            seen.push_back(shining.told + (shining.isEndless ? "..." : "") + " at " +
                           (isOnSomebody ? actors[nearest->first].name : Place(place)));
        }
        for (const auto& [handle, shining] : shinings)
            if (shining.isEndless && !now.contains(handle)) seen.push_back("no more " + shining.told);
        shinings = std::move(now);
    }

    void Begin() {
        start = beatEnd = Now();
        for (auto& [key, known] : actors) {
            known.news.clear();
            if (!known.isHere) continue;
            known.told = known.place, known.toldFaced = known.faced;
            std::string line = fmt::format(
                "{} at {}, {} HP, {}", known.name, Place(known.place), known.hp, Describe(known.state, known.motion));
            if (!known.hunted.empty()) line += ", hunts " + known.hunted;
            for (const std::string& effect : known.effects) line += ", " + effect;
            lines.push_back(line);
        }
        seen.clear(), sounds.clear(), read.clear();
        hasShaken = false;
    }
    void WriteDown() {
        const std::string time = fmt::format("{:.1f} ", Now() - start);
        const bool isFullSecond = std::exchange(second, static_cast<int>(Now() - start)) != second;
        for (auto& [key, known] : actors) {
            const bool hasMoved =
                engine::Distance(known.place, known.told) > 1 && (IsNear(known.place) || !known.news.empty());
            if (known.news.empty() && !(isFullSecond && hasMoved && known.isHere)) continue;
            if (hasMoved) known.news.push_back("at " + Place(known.place)), known.told = known.place;
            constexpr float aside = 0.5f;  // a cosine
            if (engine::Dot(known.faced, known.toldFaced) < aside)
                known.news.push_back("faces " + Direction(known.faced)), known.toldFaced = known.faced;
            lines.push_back(time + known.name + ": " + engine::Join(known.news, ", "));
            known.news.clear();
        }
        std::vector<std::string> all;
        std::ranges::sort(seen);
        if (!read.empty()) all.push_back("reads " + engine::Join(read, ", "));
        if (!seen.empty()) all.push_back("shines " + engine::Join(seen, ", "));
        if (!sounds.empty()) all.push_back("sounds " + engine::Join(sounds, ", "));
        if (hasShaken) all.emplace_back("shakes");
        if (!all.empty()) lines.push_back(time + engine::Join(all, "; "));
        seen.clear(), sounds.clear(), read.clear();
        hasShaken = false;
    }

    struct Shining {
        std::string told;
        bool isEndless = false;
    };
    engine::Ref<BattleSceneManager> hub;
    engine::Ref<engine::SceneObject> effectRoot;
    std::vector<engine::Ref<CameraShaker>> shakers;
    std::vector<Plate> plates;
    NumberReader numbers;
    SignReader signs;
    Ears ears;
    std::map<Key, Known> actors;
    std::map<std::uint32_t, Shining> shinings;      // by their handles
    std::map<std::uint32_t, std::string> shooters;  // by their shots
    std::vector<std::string> seen, sounds, read, lines;
    struct Line {
        engine::Ref<engine::Text> text;
        std::string read;
    };
    std::vector<Line> texts;  // of the fight: what was won, and what an enemy is about to do
    std::uint32_t ownGold = 0;
    bool isShaking = false, hasShaken = false;
    double start = 0, beatEnd = 0;
    int second = 0;
};

REGISTER_COMPONENT(FightEyes)

FightDiary::FightDiary(BattleSceneManager& hub) : eyes(engine::SceneObject::Make("FightDiary")) {
    eyes->Add<FightEyes>()->Watch(hub);
}
FightDiary::~FightDiary() {
    if (eyes) engine::Destroy(eyes);
}
std::vector<std::string> FightDiary::Tell() {
    return eyes ? eyes->Get<FightEyes>()->Tell() : std::vector<std::string>{"the battle is over"};
}
