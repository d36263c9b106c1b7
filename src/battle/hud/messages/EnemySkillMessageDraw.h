#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class BattleSceneManager;
class ChangeSpriteImage;

/// The banner that names what an enemy is about to do.
class EnemySkillMessageDraw : public Tavro::CustomBehaviour {
public:
    /// To the player himself: why something doesn't go.
    static void Hint(BattleSceneManager& bsm, const std::string& message);

    /// A message of lower priority than the one that shows is dropped. The time is in milliseconds; 0 ends the one that
    /// shows.
    void Draw(const std::string& message, std::uint32_t dispTime, std::uint8_t priority, std::uint8_t msgType);
    void UpdateLogic(float deltaTime);

private:
    enum class State : int { None, Disp };
    PART(engine::SceneObject, rootObject);
    PART(ChangeSpriteImage, bg, "rootObject/");
    PART(engine::Text, msgText, "rootObject/");
    State currentState = State::None;
    float currentTime = 0;  // seconds left
    std::uint8_t currentPriority = 0;
};
