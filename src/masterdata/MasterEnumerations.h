/*
 * Names the small integers found in master data columns, with the unnamed enum of each struct
 * fixing the width. The struct only scopes the names, so a column keeps its integer type and is
 * compared with, say, DamageAttribute::Magic. Unlike the words of Keywords.h, most values come
 * from position, so inserting or reordering entries renumbers those after them and no longer
 * matches stored data.
 */
#pragma once
// Small numbers with a meaning in the columns of the master data. Columns are plain integers, so these are too.

#include <cstdint>

namespace Ostravins::Master {

struct BannerAttributeType {
    // HOME is 1, SHOP 2 and FRIEND 4, so HOME_SHOP is 3 and HOME_FRIEND 5. SHOP with FRIEND makes
    // 6, which has no name. Test single flags with &, not with ==.
    enum : std::uint32_t { NONE, HOME, SHOP, HOME_SHOP, FRIEND, HOME_FRIEND, ALL = 7 };  // flags
};
struct BannerTransition {
    // Numbering jumps from 0 to 101 and runs on to Shop_Item_Orb at 115.
    enum : std::uint32_t {
        NONE, Guild = 101, Quest, GR_Quest, EV_Quest, World, MyRoom, Blacksmith, Temple, Gacha, Shop, Shop_Crystal,
        Shop_Zell, Shop_Item_Crystal, Shop_Item_Zell, Shop_Item_Orb
    };
};
struct BuffEffectTypeMasterData { enum : std::int8_t { None, Buff, Debuff }; };
// There is no None, so a zero column means Summon.
struct BuildingType { enum : std::uint8_t { Summon, Wall, Attacker, Decoy, Idol, Clone, Revenge }; };
struct CampaignType {
    // Starts at 1, which leaves 0 without a campaign.
    enum : std::uint16_t {
        WorldSpecialEnemy = 1, WorldIncreaseZell, WorldIncreaseExp, WorldIncreaseEnemyDrop, WorldIncreasePicking
    };
};
struct DamageAttribute { enum : std::uint8_t { Physic, Magic, Breath }; };
// CantKill is 0, so masking with it always gives 0. These are positions, not bit masks.
struct DamageOption { enum : std::uint8_t { CantKill, HoldAttack }; };
// Other takes the largest uint8_t value, so a new source has to go before it.
struct DamageSourceType { enum : std::uint8_t { NormalAttack, Skill, Magic, Building, Item, Other = 255 }; };
struct EnemySearchType { enum : std::uint8_t { Random, Hate, Nearest }; };
struct EnemySpecialActionConditionType { enum : std::uint8_t { None, OnDead, HpLess }; };
struct EnemySpecialActionType {
    enum : std::uint8_t { None, Split, Summon, Suicide, Escape, SupportersTargetLockToPlayer };
};
struct EnemySummonLevelType { enum : std::uint8_t { PerFromParent, DirectValue, MinusFromParent }; };
// Axe is 4 and Bow 5, but StatusEffectConditionType puts SubBow before SubAxe. Adding 4 turns Swd
// into SubSwd, yet Axe into SubBow, so map by name.
struct PlayerMotionType { enum : std::uint8_t { Common, Swd, Ths, Spr, Axe, Bow, Wnd, TwoWeapon }; };
// The order differs from the Atk and Def runs of StatusEffectType. Poison + 22 is PoisonAtk, but
// Paralysis + 22 is SealAtk.
struct StAilmentType { enum : std::uint8_t { None, Poison, Paralysis, Drakness, Curse, Silence, Seal, Faint }; };
struct StatusEffectValueType { enum : std::int8_t { None, Value, Per }; };
struct SummonMonsterTargetType { enum : std::int8_t { None, Boss, Zako }; };
struct TutorialCommandType {
    // End is the int8_t maximum, leaving 14 to 126 free after ActivateMenuButton.
    enum : std::int8_t {
        None, RestartPoint, TipsWindow, RegisterDefeatEnemy, WaitDefeatEnemy, Guide, SendRead, WaitSecond,
        WaitMissionWindow, ClearAnim, SetPlayerInvincible, FocusObj, WaitEvent, ActivateMenuButton, End = 127
    };
};
struct StatusEffectConditionType {
    // HpLess is 23 here but 2 in EnemySpecialActionConditionType.
    enum : std::uint32_t {
        None, SubAll, SubWeapon, SubOneHandWeapon, SubBothHandWeapon, SubSwd, SubThs, SubSpr, SubBow, SubAxe, SubWnd,
        SubArmor, SubHead, SubHHelm, SubLHelm, SubCir, SubHat, SubBody, SubHBody, SubLBody, SubRobe, SubCloth, Map,
        HpLess, HpOver, AfterRevive, DeadSelf, BackAttack, AttackToStAilmentEnemy, ProbabilityAtDamage,
        ProbabilityAtDebuff, AfterQuestStart, SpawnApplyPassive, ActivateBossEncount, LevelLess
    };
};
struct StatusEffectType {
    // Num counts the effects from 0 to 125, so new ones go right before it.
    enum : std::uint16_t {
        None, Hp, Str, Int, Tec, Cri, Def, Mnd, ParamAll, FireAtk, WaterAtk, WindAtk, EarthAtk, LightAtk, DarkAtk,
        ElemAtkAll, FireDef, WaterDef, WindDef, EarthDef, LightDef, DarkDef, ElemDefAll, PoisonAtk, SealAtk,
        ParalysisAtk, BlindAtk, CurseAtk, SilenceAtk, StAllAtk, PoisonDef, SealDef, ParalysisDef, BlindDef, CurseDef,
        SilenceDef, StAllDef, AttackAtk, MoveSpeed, AtkCollision, CoolTime, DamageCut, Regene, BeastRegist,
        HumanRegist, PlantRegist, InsectRegist, BirdRegist, MagicalRegist, ZombieRegist, StoneRegist, MachineRegist,
        ElementsRegist, DragonRegist, GodsRegist, FireAtkAdd, WaterAtkAdd, WindAtkAdd, EarthAtkAdd, LightAtkAdd,
        DarkAtkAdd, FireDefAdd, WaterDefAdd, WindDefAdd, EarthDefAdd, LightDefAdd, DarkDefAdd, ElmAllDefAdd,
        NormalAttackCoolTime, MagicCoolTime, BuildingCoolTime, StAilmentTime, PoisonTime, SealTime, ParalysisTime,
        BlindTime, CurseTime, SilenceTime, PhysicsDamageCut, MagicDamageCut, FaintDef, KnockbackDef, BuffTime,
        DebuffTime, Absorp, HealReceive, HaalGive, HealItemGive, HealSkillGive, PhysicsDamage, ArtsDamage, MagicDamage,
        BuildingDamage, InStAilmentDamage, BackAttackAttack, CriticalAttack, KillerAttack, HateValue, MndToInt,
        TecToStr, ResistDebuff, BuffGiveTime, DebuffGiveTime, BackAttackCritical, GuardDamageCut, Guard, FaintAttack,
        ShowMiniMap, DebuffGiveRatio, DamageBarrier, DrainHp, KillDrainHp, BaskBaffHP, FixedAttackTarget,
        KnockbackInvalid, FaintTime, StAilmentGiveTime, FireDamage, WaterDamage, WindDamage, EarthDamage, LightDamage,
        DarkDamage, ElemAllDamage, Exp, Heal, Num
    };
};
// Catches an added or dropped entry, but not two swapped ones. Appending an effect means raising
// 126 as well.
static_assert(StatusEffectType::Num == 126 && StatusEffectConditionType::LevelLess == 34);

}  // namespace Ostravins::Master
