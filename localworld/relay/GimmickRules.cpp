#include "localworld/relay/GimmickRules.h"

#include <nlohmann/json.hpp>

#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/relay/RoomTables.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"

using namespace Ostravins;

namespace localworld {

void GimmickRules::OnBegin() {
    if (room.Type() != BattleType::Quest) return;
    const TableContainer& tables = RoomTables();
    std::uint32_t number = 0;
    for (const nlohmann::json& place : room.Script()["gimmicks"]) {
        const std::uint32_t id = OstravinsSharedUtil::ConvertActorIdToWithType(++number, ActorType::Gimmick);
        Fighter& gimmick = gimmicks[id];
        gimmick.id = id;
        gimmick.master = place["id"];
        gimmick.level = place["level"];
        gimmick.area = place["area"];
        gimmick.position = {place["place"][0], 0, place["place"][1]};
        gimmick.numbers = engine::MakeOwn<ActorParamContainer>(false, 100, 100, 0);
        gimmick.numbers->SetDamageCalcLevel(gimmick.level);
        gimmick.numbers->SetDefenseOption(ActorParamContainer::DamageOption::CriticalWince, false);
        Master::GimmickTuningData tuning;
        Master::MasterParameter row;
        if (tables.GetGimmickTuningData(gimmick.master, gimmick.level, tuning) &&
            tables.GetMasterParameter(tuning.ID, row))
            gimmick.numbers->JobParameter().SetFromMaster(row);
        gimmick.numbers->Calculation(false);
    }
}

void GimmickRules::OnReady(std::int32_t member, const ActorSocketType&) {
    for (const auto& [id, gimmick] : gimmicks) {
        SpawnActorElementSocketType spawn;
        spawn.SpawnActorId = id;
        spawn.SpawnActorMasterId = gimmick.master;
        spawn.SpawnActorLevel = gimmick.level;
        spawn.AreaId = gimmick.area;
        spawn.Position = gimmick.position;
        spawn.SpawnHp = gimmick.Hp();
        spawn.SpawnFrame = room.Now();
        room.Tell(spawn, member);
    }
}

Fighter* GimmickRules::Find(std::uint32_t id) {
    const auto gimmick = gimmicks.find(id);
    return gimmick == gimmicks.end() ? nullptr : &gimmick->second;
}

}  // namespace localworld
