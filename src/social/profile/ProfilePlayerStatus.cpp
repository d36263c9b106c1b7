/*
 * Shows a player's model, equipment, greeting and battle power. Init drops the previous factory,
 * orders a new model and fills in the texts without waiting for it; the model arrives through a
 * callback, and Stand then places it and starts its idle motion. Finish removes the factory with
 * everything below it.
 */
#include "social/profile/ProfilePlayerStatus.h"

#include "battle/players/AvatarFactory.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Assets.h"
#include "gameplay_common/EquipmentModelController.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(ProfilePlayerStatus)

void ProfilePlayerStatus::Init(const TableContainer& container, const Ostravins::WebApi::Container::UserData& userData,
                               const HomeUserEquipmentParts::SpriteTable& equipIcons) {
    // Has to come before the new factory is stored, or the old one could no longer be destroyed
    // through this member.
    Finish();
    // A new factory each time: what the last one still builds is not to appear beside this player.
    avatarFactory = AvatarFactory::CreateInstance(modelRoot);
    avatarFactory->CreatePlayer(
        nullptr, AvatarFactory::CreateAvatarData(userData, container), false, false, true,
        engine::Bind(this, [this](engine::SceneObject* model, const AvatarPartsContainer& parts) {
            Stand(model, parts.Body, parts.MotionType);
        }));
    equipments->Init(*engine::Resources::Load<engine::Template>("UI/Home/SkillRuneSlotUI"));
    equipments->SetEquipment(userData, container, equipIcons);
    SetGreeting(std::string(userData.greeting));
    battlePower->SetText(MessageText("Msg_Public_10001500"));
    battlePowerValue->SetText(
        GameMessageUtil::FormatColorMessage(MsgColorCode::Yellow, std::to_string(userData.score)));
}

void ProfilePlayerStatus::Stand(engine::SceneObject* model, engine::SceneObject* body, std::uint32_t motionType) {
    // Without a model nothing is placed and motions isn't set.
    if (!model) return;
    // Hung below the factory so that Finish removes the model together with it. The position,
    // scale and rotation set below are relative to this parent.
    model->SetParent(avatarFactory->Object(), false);
    Ostravins::OstravinsSystemUtil::SetLayer(model, "Water", true);
    model->SetLocalPosition({0, 0, 0});
    model->SetLocalScale(engine::Vec3(EquipmentModelController::UnitsOfAMetre));
    model->SetLocalEuler({0, 180, 0});
    motions = model->Add<PlayerAnimationController>();
    motions->Setup();
    motions->SetBody(body, motionType);
    motions->HIdle();
}

void ProfilePlayerStatus::OnEnabled() {
    // The page can be enabled before the model is there, so motions may still be null.
    if (motions) motions->HIdle();
}

void ProfilePlayerStatus::Finish() {
    // The check lets Finish run before the first Init and twice in a row.
    if (avatarFactory) engine::Destroy(avatarFactory->Object());
    avatarFactory = nullptr;
}

void ProfilePlayerStatus::SetGreeting(const std::string& greeting) {
    comment->SetText(GameMessageUtil::GetReplaceRichTextString(greeting, ""));
}

void ProfilePlayerStatus::SetGreetingChange(engine::Action action) {
    greetingChangeButton->Object()->SetActive(static_cast<bool>(action));
    greetingChangeButton->SetButtonText(MessageText("Msg_Guild_10024800"));
    // An empty action is bound as well, but its button was made inactive above.
    greetingChangeButton->Setup(engine::Bind(this, [action] { action(); }));
}
