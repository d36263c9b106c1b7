#pragma once

#include <cstdint>
#include <memory>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "webapi/PlayerRecords.h"

class ChangeSpriteImage;
class SpriteScriptableObject;

/// An effect that lasts for a while, with the time it has left.
class LimitedEffectStatus : public Tavro::CustomBehaviour {
public:
    using LimitedEffect = Ostravins::WebApi::Container::LimitedEffect;
    using FinishCallback = engine::Callback<void(LimitedEffectStatus*)>;

    void Setup(const std::shared_ptr<SpriteScriptableObject>& iconSprite, const LimitedEffect& effect,
               FinishCallback callback);
    const LimitedEffect& Effect() const { return effect; }
    void OnFrame();

private:
    enum class AlertType : int { None, First, Second };
    void ShowEffect(const std::shared_ptr<SpriteScriptableObject>& iconSprite);

    PART(engine::LayoutGroup, columns, ".");
    PART(ChangeSpriteImage, icon);
    PART(engine::Text, effectText);
    PART(engine::Text, timeText);

    LimitedEffect effect;
    std::int64_t endDate = 0, shownSeconds = -1;
    FinishCallback finishCallback;
    bool isFinish = false;
    AlertType alertType = AlertType::None;
};
