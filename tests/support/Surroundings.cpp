#include "tests/support/Surroundings.h"

#include <cmath>

#include <fmt/ranges.h>

#include "battle/enemies/EnemyManager.h"
#include "battle/players/PlayerManager.h"
#include "battle/players/RoomMembers.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/GateOstravinManager.h"
#include "battle/world/GatewayLinePoint.h"
#include "battle/world/GimmickManager.h"
#include "battle/world/MapManager.h"
#include "battle/world/MapWorld.h"
#include "battle/world/SummonMonsterManager.h"
#include "battle/world/TreasureBoxObject.h"
#include "engine/Camera.h"
#include "engine/Driver.h"
#include "engine/Media.h"
#include "engine/Strings.h"
#include "engine/World.h"
#include "framework/Fx.h"
#include "tests/support/InBattle.h"
#include "tests/support/Witness.h"

namespace {

using engine::SceneObject;

std::string Place(engine::Vec3 place) { return fmt::format("({}, {})", std::lround(place.x), std::lround(place.z)); }
std::string Shade(engine::Color color) { return fmt::format("{:.1f}/{:.1f}/{:.1f}", color.r, color.g, color.b); }
bool IsTouchable(const MapEvent& event) { return event.Object()->Get<engine::Collider>()->IsEnabled(); }

/// Ground and sky.
std::string Scenery() {
    std::vector<std::string> shown;
    for (const SceneObject* root : engine::World::Get().AllRoots())
        if (root->IsActive() && root->GetScene() && root->GetScene()->Name().starts_with("Env_ouf") &&
            !root->Get<engine::Light>() && !root->Get<engine::Camera>())
            shown.push_back(root->GetScene()->Name().substr(8));
    std::ranges::sort(shown);
    return fmt::format("{}", fmt::join(shown, " "));
}

/// From where the camera sees him.
std::string Eye(const Player& me) {
    const auto* camera = engine::Camera::Main();
    if (!camera) return "none";
    const engine::Vec3 way = camera->Object()->Position() - me.Position();
    return fmt::format(
        "{} before him, {} above, {} beside", std::lround(-way.z), std::lround(way.y), std::lround(way.x));
}

/// Drawn across an exit.
bool HasLine(const AreaChangePoint& way) {
    const auto* place = way.GatewayLinePoint();
    return place && place->Object()->ChildCount() > 0 && place->Object()->Child(0)->IsActive();
}

/// Where it heals.
std::string Base(const MapManager& map, const MapArea& home) {
    const auto* base = home.Object()->GetInChildren<BasePoint>();
    const auto* reach = base ? dynamic_cast<const engine::CapsuleCollider*>(base->GetCollision()) : nullptr;
    return fmt::format("{}, {:.1f} m around", Place(map.GetBasePointPos()), reach ? reach->radius : 0);
}

/// What the small map has a mark for.
std::string Marks() {
    std::string marks;
    for (const auto& [root, kind] : {std::pair(0, "monsters "), {1, "buildings "}, {3, "boss "}, {5, "players "}}) {
        const SceneObject* all = engine::Driver::Find(fmt::format("mapTypeRoots{}", root), false);
        for (std::size_t i = 0; all && i < all->ChildCount(); ++i)
            if (all->Child(i)->IsActiveSelf()) {
                marks += kind;
                break;
            }
    }
    return std::string(engine::Trim(marks));
}

/// Names over enemies, and the list of companions that waits for his choice.
std::string Aims() {
    const SceneObject* plates = engine::Driver::Find("activeFloatingObjectRoot", false);
    int named = 0;
    for (std::size_t i = 0; plates && i < plates->ChildCount(); ++i)
        named += plates->Child(i)->Name().starts_with("BattleFloatingZako");
    return fmt::format(
        "{} names{}", named, engine::Driver::Shows("BattleUISinglePlayerTargetObject") ? ", chooses somebody" : "");
}

template <class Manager>
void Count(const char* kind, const Manager& actors, std::map<std::string, std::string>& all) {
    int here = 0, elsewhere = 0;
    for (const auto& actor : actors.GetActiveActors()) ++(actor->IsOutsideMode() ? elsewhere : here);
    if (here + elsewhere > 0) all[kind] = fmt::format("{} here, {} elsewhere", here, elsewhere);
}

std::map<std::string, std::string> Look() {
    const BattleSceneManager& battle = *InBattle::Battle();
    const MapManager& map = *battle.MapManager();
    const Player& me = *InBattle::Own();
    std::map<std::string, std::string> all;
    all["he"] = fmt::format("{}{}", Place(me.Position()), me.IsDead() ? ", fallen" : "");
    all["area"] =
        fmt::format("{}, kept by {}", me.AreaId(), map.GetAreaOwenerId(static_cast<std::uint8_t>(me.AreaId())));
    all["seen"] = Scenery();
    all["music"] = Music();
    all["eye"] = Eye(me);
    if (!battle.IsWorldMode()) all["map"] = Marks(), all["aims"] = Aims();
    const auto& light = engine::AmbientLight::Get();
    all["light"] = fmt::format("{}, on people {}, fog {} from {:.0f} to {:.0f}", Shade(light.color),
                               Shade(light.ground), Shade(light.fog), light.fogStart, light.fogEnd);
    all["lives"] = std::to_string(battle.PartyLife());
    all["leader"] = std::to_string(battle.HostActorId());
    if (const MapArea* home = map.GetHomeArea()) all["base"] = Base(map, *home);
    const auto place = static_cast<std::uint8_t>(me.AreaId());
    if (const MapArea* area = battle.IsWorldMode() ? map.GetHomeArea() : map.GetMapArea(place)) {
        for (const auto& way : area->GetAreaChangePoints())
            all[fmt::format("way {}", way->PointId())] =
                fmt::format("{} to {}.{}{}{}", Place(way->Object()->Position()), way->ToAreaId(), way->ToPointId(),
                            IsTouchable(*way) ? "" : ", closed", HasLine(*way) ? ", with a line" : "");
        for (const auto& place : area->GetAllTreasureBoxSpawnPoints()) {
            const TreasureBox& chest = *place->TreasureBox();
            all[fmt::format("chest {}", place->PointId())] = fmt::format(
                "{} {}{}", Place(place->Position()), chest.CurState() == TreasureBox::State::Open ? "open" : "closed",
                chest.IsNeedKey() ? ", with a lock" : "");
        }
    }
    int chests = 0, locks = 0, herbs = 0;
    for (const SceneObject* root : engine::World::Get().AllRoots()) {
        for (const auto* chest : root->AllInChildren<TreasureBoxObject>()) {
            ++chests;
            for (std::size_t i = 0; i < chest->Object()->ChildCount(); ++i)
                locks += chest->Object()->Child(i)->Name().starts_with("Chr_obj_0011");  // looks as if it had one
        }
        for (const auto* effect : root->AllInChildren<Quon::FX::Fx>())
            herbs += effect->FxSource() && effect->ReqNo == PickingPoint::EffectId;
    }
    all["chests seen"] = fmt::format("{}{}", chests, locks ? fmt::format(", locks on {}", locks) : "");
    all["herbs shine"] = std::to_string(herbs);
    if (!battle.IsWorldMode()) Count("enemies", *battle.EnemyManager(), all);
    else if (!battle.EnemyManager()->GetActiveActors().empty()) all["enemies"] = "some";
    Count("things", *battle.GimmickManager(), all);
    Count("monsters", *battle.SummonMonsterManager(), all);
    Count("buildings", *battle.BattleBuildingManager(), all);
    if (const auto* guard = battle.GateOstravinManager()->GetActor(0)) all["guard"] = Place(guard->Position());
    if (battle.IsWorldMode()) all["map"] = fmt::format("{:x}", fmt::join(BattleDataContainer::WorldMapWayData, " "));
    return all;
}

}  // namespace

std::vector<std::string> Surroundings::Tell() {
    std::vector<std::string> news;
    const auto now = InBattle::Battle() && InBattle::Own() ? Look() : std::map<std::string, std::string>();
    for (const auto& [what, how] : now)
        if (const auto before = last.find(what); before == last.end() || before->second != how)
            news.push_back(what + ": " + how);
    for (const auto& [what, how] : last)
        if (!now.contains(what)) news.push_back(what + " no more");
    last = now;
    return news;
}
