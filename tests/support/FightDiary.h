#pragma once

#include <string>
#include <vector>

#include "engine/Ref.h"

class BattleSceneManager;
namespace engine {
class SceneObject;
}

/// Writes down a battle as somebody would who watches it from beside the player of this device.
///
///   Transcript fight("slimes", "fights");
///   FightDiary diary(*Battle());
///   ... the slime bites ...
///   fight.Write("A slime bites", diary.Tell());
///   EXPECT_EQ(fight.Changes(), "");
///
/// Scenes are best kept short: what changes in one then leaves the others as they were.
class FightDiary {
public:
    explicit FightDiary(BattleSceneManager& hub);
    ~FightDiary();
    FightDiary(const FightDiary&) = delete;
    /// What has happened since the last question, with its seconds, and first who stood where:
    /// "0.4 Slime 2: Attack, hunts hero", "0.9 hero: hit 12 by Slime 2, 488 HP, Wince", "0.9 shines 1 at hero".
    std::vector<std::string> Tell();

private:
    engine::Ref<engine::SceneObject> eyes;
};
