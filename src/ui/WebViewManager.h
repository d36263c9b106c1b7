#pragma once

#include <string>

#include "framework/CustomBehaviour.h"
#include "ui/OpenWindow.h"

namespace engine {
class Camera;
}
namespace Tavro {
class WebView;
}

namespace Quon {

/// The one place through which screens show a web page: first show it, then set its back key, then open it.
class WebViewManager : public Tavro::CustomBehaviour {
public:
    /// Made when it is asked for; it goes with its scene.
    static WebViewManager* Instance();

    void Init();
    /// Four margins in pixels; a width or height of 0 means the usual size.
    void Show(const std::string& url, int x, int y, int width, int height);
    /// Over `rect`, but not visible before Open.
    void ShowUniViewInsets(const std::string& url, const engine::SceneObject* rect, const engine::Camera* camera,
                           const engine::SceneObject* canvas);
    void SetMargins(const engine::SceneObject* rect, const engine::Camera* camera, const engine::SceneObject* canvas);
    /// Without one the key goes to what lies below the page.
    void SetBackKeyCallback(engine::Action action);
    /// Grows, then shows the page. Without a page nothing happens.
    void Open(engine::Action callback);
    void Close();
    void OnDestroy() { Close(); }
    Tavro::WebView* View() const { return webView; }

private:
    static constexpr float duration = 0.5f;
    FIELD(int, baseWidth, 720);
    FIELD(int, baseHeight, 1280);
    engine::Ref<Tavro::WebView> webView;
    OpenWindow page;
};

}  // namespace Quon
