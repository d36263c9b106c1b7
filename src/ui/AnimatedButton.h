#pragma once

#include <array>
#include <span>

#include "ui/UIControl.h"
#include "ui/UISelectableAnimation.h"

/// What the buttons share: an image that changes while they are touched, and a preset for each of their actions.
class AnimatedButton : public Quon::UI::UIButton {
public:
    bool IsAnimPlaying() const { return anime && anime->IsPlaying(); }
    void SetTouchSprites(engine::SpritePtr on, engine::SpritePtr off) {
        touchOnSprite = std::move(on);
        touchOffSprite = std::move(off);
    }

protected:
    /// Each names the preset of the action of its number.
    explicit AnimatedButton(std::span<const char* const> actionIdNames) : actionIdNames(actionIdNames) {}
    template <class Action>
    void Start(Action action, engine::Action cbEnd = nullptr) {
        if (anime) anime->StartAnime(IdOf(static_cast<std::size_t>(action)), std::move(cbEnd));
    }
    template <class Action>
    void StartThen(Action action, Action next) {
        Start(action, engine::Bind(this, [this, next] { Start(next); }));
    }
    template <class Action>
    void Stop(Action action) {
        if (anime) anime->StopAnime(IdOf(static_cast<std::size_t>(action)));
    }
    void ShowSprite(const engine::SpritePtr& sprite, bool nativeSize = false);
    /// Seconds since the last frame, two frames at most.
    static float FrameTime();

    PART(engine::Image, buttonImage, ".");
    PART(Quon::UI::UISelectableAnimation, anime, ".");
    FIELD(engine::SpritePtr, touchOnSprite);
    FIELD(engine::SpritePtr, touchOffSprite);

private:
    /// Learned at the first use: a derived class may have an OnMade of its own.
    std::uint32_t IdOf(std::size_t action);

    const std::span<const char* const> actionIdNames;
    std::array<std::uint32_t, 10> actionIds{};
};
