/*
 * Declares a banner whose texts, symbol and height are set from outside before StartAnim plays it,
 * and whose end is learned by asking IsFinish.
 */
#pragma once

#include <string>

#include "engine/Animation.h"
#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;

/// The banner for a new medal, job or map.
class CommonAchieveWindowAnim : public Tavro::CustomBehaviour {
public:
    // The values are used as indices into the symbol's sprites, so the order here must match the
    // order there.
    enum class SymbolMark : int { Medal, Job, WorldMap };

    // Changes the height only; the width stays.
    void SetHeghtSize(float height);
    void SetChangeSpriteImage(SymbolMark mark);
    void SetTItle(const std::string& text) { title->SetText(text); }
    void SetItemName(const std::string& text) { itemName->SetText(text); }
    void SetMessage(const std::string& text) { message->SetText(text); }
    void StartAnim();
    void OnFinish() { isFinish = true; }
    void Reset() { isFinish = false; }
    bool IsFinish() const { return isFinish; }
    /// Where the picture of what was won goes.
    engine::SceneObject* IconRoot() const { return iconRoot; }
    void OnClipEvent(const engine::ClipEvent& event);

private:
    // Without it StartAnim does nothing, and the banner is not even activated.
    PART(engine::ClipPlayer, myAnimation, ".");
    PART(engine::Image, window);
    PART(engine::LayoutGroup, rows, "window");
    PART(ChangeSpriteImage, symbol, "window/");
    PART(engine::Text, title, "window/");
    PART(engine::SceneObject, iconRoot, "window/");
    PART(engine::Text, itemName, "window/");
    PART(engine::Text, message, "window/");
    bool isFinish = false;
};
