#include "battle/actors/Health.h"

#include <gtest/gtest.h>

#include <functional>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"

using namespace Ostravins;
using Kind = Master::StatusEffectType;
using Ailment = Master::StAilmentType;

/// Job 1 has 1000 HP at level 5 and 1200 at level 6. Whoever gets up has half of them.
TEST(Health, IsTheSameOnEachOccasionForDevicesAndRoom) {
    MasterTables tables;
    tables.Set<Master::JobList>(TableDefines::JobListCrc32, R"([{"Id": 1}])");
    tables.Set<Master::JobLevelTable>(TableDefines::JobLevelTableCrc32, R"([{"Level": [1, 5]}, {"Level": [1, 6]}])");
    tables.Set<Master::MasterParameter>(
        TableDefines::MasterParameterDataCrc32, R"([{"Id": [1, 5], "HP": 1000}, {"Id": [1, 6], "HP": 1200}])");
    OstravinsBattleDefine define;
    define.IsRecoverHpPercent = true, define.RecoverHpValue = 50;

    using Numbers = Health::Numbers;
    const auto revive = [&](Numbers& his) { Health::Revive(his, true, define); };
    const auto levelUp = [&](Numbers& his) { Health::LevelUp(his, 1, tables); };
    struct Case {
        const char* what;
        std::int64_t hp;
        std::function<void(Numbers&)> happens;
        std::int64_t left;
        const char* has;  // of what he had: poison, darkness, a weakening, a strengthening and a guard
    };
    const Case cases[] = {
        {"a fall", 30, Health::Fall, 0, ""},
        {"a revival", 0, revive, 500, "sg"},
        {"a revival of who stands", 900, revive, 900, "sg"},
        {"a level", 30, levelUp, 1200, "sg"},
        {"a level of the fallen", 0, levelUp, 0, "sg"},
        {"a cure", 30, [](Numbers& his) { Health::Cure(his, OstravinsDamageParameter::PoisonAttribute); }, 30, "dwsg"},
        {"a drain", 30, [](Numbers& his) { EXPECT_EQ(Health::Drain(his, 20), 20); }, 50, "pdwsg"},
        {"a drain to the full", 990, [](Numbers& his) { Health::Drain(his, 20); }, 1000, "pdwsg"},
        {"a drain of the fallen", 0, [](Numbers& his) { EXPECT_EQ(Health::Drain(his, 20), 0); }, 0, "pdwsg"},
    };
    for (const Case& one : cases) {
        Numbers his(true, 150, 50, 1);
        his.SetBaseParameter(ActorType::Player, 1, 5, tables);
        his.Calculation(false);
        his.GetTotalParameter().Hp = one.hp;
        for (const std::uint32_t type : {Ailment::Poison, Ailment::Drakness})
            his.StAilmentController().GetStAilmentData(type)->Activate();
        auto& buffs = his.StatusEffectContainer().GetBuffController(StatusEffectContainer::BuffCategory::Skill);
        for (const auto& [kind, value] :
             {std::pair(Kind::Def, -10), std::pair(Kind::Str, 10), std::pair(Kind::DamageCut, -10)}) {
            BuffController::BuffData buff;
            buff.TargetType = static_cast<std::uint16_t>(kind), buff.Value = value;
            buffs.Apply(buff);
        }
        one.happens(his);
        EXPECT_EQ(his.GetTotalParameter().Hp, one.left) << one.what;
        std::string has;
        if (his.StAilmentController().IsActive(Ailment::Poison)) has += 'p';
        if (his.StAilmentController().IsActive(Ailment::Drakness)) has += 'd';
        if (buffs.IsActiveCheck(Kind::Def)) has += 'w';
        if (buffs.IsActiveCheck(Kind::Str)) has += 's';
        if (buffs.IsActiveCheck(Kind::DamageCut)) has += 'g';
        EXPECT_EQ(has, one.has) << one.what;
    }
}
