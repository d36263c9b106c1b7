/*
 * Puts one damage number on its own object and lets a column of buttons set it off as a hit, a
 * miss, a resist or a heal. OnStart makes the number, OnFrame drives its logic, and OnGui shows no
 * buttons until it exists.
 */
#include "tools/scenes/DamageTest.h"

#include "app/AppDelegator.h"
#include "battle/actors/OstravinsDamageParameter.h"
#include "battle/hud/plates/DamageNumbers.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Clock.h"
#include "engine/Gui.h"
#include "gameplay_common/ActorType.h"

REGISTER_SCENE("DamageTest", DamageTest)

using engine::Gui;
using Attributes = Ostravins::OstravinsDamageParameter;

void DamageTest::OnMade() { AppDelegator::Create(false); }

void DamageTest::OnStart() {
    random.ResetSeed(static_cast<std::uint32_t>(engine::Clock::Get().UnixSeconds()));
    damageNumber = OstravinsBattleUtil::InstantiateObj<DamageNumbers>("UI/Battle/DamageNumbers", Object(), true);
}

void DamageTest::OnFrame() {
    if (damageNumber) damageNumber->UpdateLogic();
}

// Has no check of its own for damageNumber: OnGui returns early without one, and a new caller has
// to do the same. Each press rolls a new amount from a range that begins at 1.
void DamageTest::Damage(int attributes) {
    damageNumber->SetDamage(
        random.RandRange(1, DamageNumbers::DispMaxDamage), attributes, Ostravins::ActorType::Player, false);
}

void DamageTest::OnGui() {
    if (!damageNumber) return;
    const Gui::Area area({8, 8, 200, 300});
    if (Gui::Button("Damage")) Damage(0);
    if (Gui::Button("Miss")) damageNumber->SetMiss();
    if (Gui::Button("Critical")) Damage(Attributes::CriticalAttribute);
    if (Gui::Button("Resist")) damageNumber->SetResist();
    if (Gui::Button("Weak")) Damage(Attributes::WeakAttribute);
    if (Gui::Button("Guard")) Damage(Attributes::GuardAttribute);
    if (Gui::Button("Heal")) damageNumber->SetHeal(657);
}
