#pragma once

#include "social/profile/HomeUserEquipments.h"

class AvatarFactory;
class FlipButton;
class PlayerAnimationController;

/// The player as he stands there, what he wears, what he is worth in battle, and his greeting.
class ProfilePlayerStatus : public Tavro::CustomBehaviour {
public:
    void Init(const TableContainer& container, const Ostravins::WebApi::Container::UserData& userData,
              const HomeUserEquipmentParts::SpriteTable& equipIcons);
    void Finish();
    void SetModelVisible(bool isVisible) { modelRoot->SetActive(isVisible); }
    /// Without an action, the greeting stays as it is.
    void SetGreetingChange(engine::Action action);
    const std::string& Greeting() const { return comment->GetText(); }
    void SetGreeting(const std::string& greeting);

public:
    void OnEnabled();

private:
    void Stand(engine::SceneObject* model, engine::SceneObject* body, std::uint32_t motionType);

    PART(engine::SceneObject, modelRoot);
    PART(HomeUserEquipments, equipments);
    PART(engine::Text, battlePower);
    PART(engine::Text, battlePowerValue);
    PART(engine::Text, comment);
    PART(FlipButton, greetingChangeButton);
    engine::Ref<AvatarFactory> avatarFactory;
    engine::Ref<PlayerAnimationController> motions;
};
