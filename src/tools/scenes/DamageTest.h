#pragma once

#include "framework/CustomBehaviour.h"
#include "gameplay_common/OstravinsXorShift.h"

class DamageNumbers;

/// Shows each kind of number that a battle can show over an actor.
class DamageTest : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void OnStart();
    void OnFrame();
    void OnGui();

private:
    void Damage(int attributes);

    engine::Ref<DamageNumbers> damageNumber;
    Ostravins::OstravinsXorShift random{0};
};
