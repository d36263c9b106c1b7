#pragma once

#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/Ref.h"

class ActorBase;
class BattleFloating;
class DamageNumbers;
class StatusEffectUi;

/// What his body does, by the name of the motion: "Run", "Action3".
std::string MotionOf(const ActorBase& actor);

/// Reads each number that pops up in a battle once, as it begins.
class NumberReader {
public:
    struct Number {
        std::string text;  // with its colour: "hit 30 Critical!"
        engine::Vec3 place;
        engine::Ref<BattleFloating> plate;
        /// 1 as far beside him as a metre looks there; endless when it isn't his.
        float DistanceTo(const ActorBase& actor) const;
    };
    /// In all of the scene.
    void Find();
    std::vector<Number> Read();

private:
    struct Known {
        engine::Ref<DamageNumbers> number;
        bool isRunning = false;
    };
    std::vector<Known> numbers;
};

/// The signs of ailments and buffs that hang over people's heads.
class SignReader {
public:
    struct Signs {
        std::vector<std::string> names;
        engine::Vec3 place;
        engine::Ref<BattleFloating> plate;
        /// As of numbers; endless to whoever else, and to somebody whose head is above them.
        float DistanceTo(const ActorBase& actor) const;
    };
    /// In all of the scene.
    void Find();
    std::vector<Signs> Read() const;

private:
    std::vector<std::pair<engine::Ref<BattleFloating>, engine::Ref<StatusEffectUi>>> plates;
};
