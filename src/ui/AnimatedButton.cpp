#include "ui/AnimatedButton.h"

#include "framework/AppManager.h"

std::uint32_t AnimatedButton::IdOf(std::size_t action) {
    if (actionIds[0] == 0) {
        for (std::size_t i = 0; i < actionIdNames.size(); ++i)
            actionIds.at(i) = Quon::UI::UISelectableAnimation::GetID(actionIdNames[i]);
        anime->FillPresets(actionIdNames);
    }
    return actionIds[action];
}

void AnimatedButton::ShowSprite(const engine::SpritePtr& sprite, bool nativeSize) {
    if (!buttonImage || !sprite) return;
    buttonImage->SetSprite(sprite);
    if (nativeSize) buttonImage->SetNativeSize();
}

float AnimatedButton::FrameTime() { return Quon::Sys::AppManager::GetLimitedDeltaTime(2); }
