#pragma once

#include <string>

#include "engine/Device.h"
#include "engine/Http.h"
#include "framework/CustomBehaviour.h"

namespace engine {
class Camera;
class PictureArea;
}

namespace Tavro {

/// Shows pages of the game's own web folder over the game.
class WebView : public CustomBehaviour {
public:
    void Init();
    bool IsInitialized() const { return isInitialized; }

    /// Margins, despite the names: left, top, right, bottom, in the device's native pixels.
    void SetInsets(int x, int y, int width, int height);
    /// Covers `rect`, which lies in `canvas`.
    void SetInsets(const engine::SceneObject* rect, const engine::Camera* camera, const engine::SceneObject* canvas);
    void SetFullScreen() { SetInsets(0, 0, 0, 0); }
    void LoadContents(const std::string& url);
    void ChangeVisible(bool visible);
    /// Its object goes with it.
    void Destroy();

    /// What is read of the page, where the device's browser would lay it out.
    void OnPicture(engine::PictureArea& area);

    engine::Action BackKeyCallback;  // kept for the owner

private:
    engine::HttpRequestPtr page;  // only fetched while somebody looks
    engine::Own<engine::WebView> viewComponent;
    bool isInitialized = false;
};

}  // namespace Tavro
