#pragma once
// What a battle's actors and hits are.

namespace Ostravins {

/// None stands for "no actor" in links to owners and targets.
enum class ActorType : int { Player, Enemy, Building, SummonMonster, Gimmick, Bullet, None, NPC };

enum class SpeciesType : int {
    Beast, Human, Plant, Insect, Bird, Creature, Undead, Stone, Mecha, Spirit, Dragon, God, Building
};

/// A hit is Basic or has one of the six elements; the others name what an action may work on.
enum class AttackAttribute : int {
    Basic,
    ElementalFire,
    ElementalWater,
    ElementalWind,
    ElementalEarth,
    ElementalLight,
    ElementalDark,
    StAilmentPoison,
    StAilmentInjury,
    StAilmentParalysis,
    StAilmentBlindness,
    StAilmentCurse,
    StAilmentSilence,
    StAilmentMadness,
    StAilmentFaint,
    StatusHealth,
    StatusTechnique,
    StatusMagic,
    StatusAttack,
    StatusDefense,
    StatusCritical,
    SpeciesBeast,
    SpeciesHuman,
    SpeciesPlant,
    SpeciesInsect,
    SpeciesBird,
    SpeciesCreature,
    SpeciesUndead,
    SpeciesStone,
    SpeciesMecha,
    SpeciesSpirit,
    SpeciesDragon,
    SpeciesGod,
    KnockBack,
    Bash,
    Hate,
    Steal,
    Drain,
    Fatal,
    MAX
};

/// Which of an attacker's parameter sets a hit counts with.
enum class UseDamageEquipParamType : int { Total, RightHand, LeftHand };

}  // namespace Ostravins
