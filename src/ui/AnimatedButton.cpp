/*
 * Plays the animation preset that belongs to a button's action. Start and Stop in the header turn
 * an action's number into a preset id through IdOf, which learns the ids at its first call and
 * supplies plain presets if the control has none.
 */
#include "ui/AnimatedButton.h"

#include "framework/AppManager.h"

using Quon::UI::UISelectableAnimation;

/// A control without presets gets one for each of its actions that ends at once. Off, it is grey.
static std::vector<UISelectableAnimation::Anime> PlainLooks(std::span<const char* const> actions,
                                                            const engine::Image* image) {
    std::vector<UISelectableAnimation::Anime> looks;
    for (const std::string_view name : actions) {
        UISelectableAnimation::Anime& look = looks.emplace_back(std::string(name));
        // Other actions keep a look without targets, so starting them changes nothing.
        if (!image || (name != "Online" && name != "Offline")) continue;
        UISelectableAnimation::AnimTarget& target = look.targets.emplace_back(image->Object());
        target.animColor.enable = true;
        target.animColor.color = image->GetColor();
        if (name == "Offline") target.animColor.color *= engine::Color(0.5f, 0.5f, 0.5f, 1);
    }
    return looks;
}

std::uint32_t AnimatedButton::IdOf(std::size_t action) {
    // Zero in the first place means not learned yet. The at() below throws if there are more than
    // ten names, the size of actionIds.
    if (actionIds[0] == 0) {
        for (std::size_t i = 0; i < actionIdNames.size(); ++i)
            actionIds.at(i) = UISelectableAnimation::GetID(actionIdNames[i]);
        if (anime->GetAnimePresets().empty()) anime->SetPresets(PlainLooks(actionIdNames, buttonImage));
    }
    return actionIds[action];
}

void AnimatedButton::ShowSprite(const engine::SpritePtr& sprite, bool nativeSize) {
    if (!buttonImage || !sprite) return;
    buttonImage->SetSprite(sprite);
    if (nativeSize) buttonImage->SetNativeSize();
}

float AnimatedButton::FrameTime() { return Quon::Sys::AppManager::GetLimitedDeltaTime(2); }
