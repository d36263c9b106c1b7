#pragma once

#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/ScalingWindow.h"

class FlipButton;
namespace engine {
class Camera;
}

/// A window with a page of the publisher's: what a gacha holds, its chances, what is in a pack.
class HomeGachaWebView : public Tavro::CustomBehaviour {
public:
    /// `callback` runs when it closes.
    void Open(std::uint32_t titleId, const std::string& url, engine::Camera* uiCamera, engine::SceneObject* canvasRect,
              engine::Action callback = nullptr);
    void Set(const std::string& url, engine::Camera* uiCamera, engine::SceneObject* canvasRect,
             engine::Action callback);
    void Close();
    bool isOpen() const { return window.IsOpen(); }

private:
    PART(engine::Text, title, "bg/");
    PART(engine::SceneObject, bg);
    PART(FlipButton, closeButton, "bg/");
    PART(engine::SceneObject, webViewRect, "bg/");
    ScalingWindow window;
    engine::Action onClosed;
};
