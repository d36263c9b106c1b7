/*
 * Declares the button for one way to draw. Setup fills it and may be called again to reuse the
 * object for other data; Resize then fits it to the number of buttons beside it. UpdateLogic
 * drives the balloon while the button shows, and Finish puts the balloon to rest when the screen
 * closes.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class FlipButton;
class SceneHome;
class UIMoveController;
namespace Ostravins {
struct GachaExecuteButtonData;
}

/// Draws so and so often for so and so much, with a balloon that recommends it.
class GachaExecuteButton : public Tavro::CustomBehaviour {
public:
    // The values are positions in widthValues, so a new entry here needs a width there.
    enum class ResizeIndex : int { Normal, Triple };
    using PressAction = engine::Callback<void(int dataIndex, std::uint32_t possession)>;

    /// A ticket's button hides where the player lacks the tickets.
    void Setup(SceneHome* home, int index, const Ostravins::GachaExecuteButtonData& data, PressAction btnCallback);
    void Resize(ResizeIndex index);
    void StartSpeechBalloonTween();
    void EndSpeechBalloonTween();
    void UpdateLogic();
    void Finish() { EndSpeechBalloonTween(); }

private:
    // Returns false if the tickets don't suffice; Setup then hides the button.
    bool ShowTicket(SceneHome* home, const Ostravins::GachaExecuteButtonData& data);
    void ShowCrystals(SceneHome* home, const Ostravins::GachaExecuteButtonData& data);

    PART(engine::SceneObject, thisRect, ".");
    PARTS(engine::SceneObject, bgImgRects);
    // By default 300 for Normal and 200 for Triple.
    FIELD(std::vector<float>, widthValues, {300.0f, 200.0f});
    PART(FlipButton, button);
    PART(engine::Image, btnTextImg);
    PART(engine::SceneObject, costRoot);
    PART(engine::Image, itemIcon, "costRoot/");
    PART(engine::Text, costText, "costRoot/");
    PART(engine::SceneObject, speechBalloon);
    PART(engine::Image, speechBalloonImage, "speechBalloon/");
    PART(engine::Text, speechText, "speechBalloon/");
    PART(UIMoveController, spchBlnMvCtrl, "speechBalloon");
    int dataIndex = 0;
    // What the player owned at the last Setup, in tickets or crystals; a later change shows after
    // another Setup.
    std::uint32_t posCnt = 0;
    engine::TweenHandle tween;
    // Kept from Setup so that EndSpeechBalloonTween can find the balloon's place again.
    std::uint8_t gachaType = 0;
};
