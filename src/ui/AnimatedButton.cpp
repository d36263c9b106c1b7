#include "ui/AnimatedButton.h"

#include "framework/AppManager.h"

void AnimatedButton::InitActions(std::span<const char* const> actionIdNames) {
    for (std::size_t i = 0; i < actionIdNames.size(); ++i)
        actionIds.at(i) = Quon::UI::UISelectableAnimation::GetID(actionIdNames[i]);
    if (anime) anime->FillPresets(actionIdNames);
}

void AnimatedButton::ShowSprite(const engine::SpritePtr& sprite, bool nativeSize) {
    if (!buttonImage || !sprite) return;
    buttonImage->SetSprite(sprite);
    if (nativeSize) buttonImage->SetNativeSize();
}

float AnimatedButton::FrameTime() { return Quon::Sys::AppManager::GetLimitedDeltaTime(2); }
