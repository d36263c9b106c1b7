#include "ui/WebViewManager.h"

#include "engine/SceneObject.h"
#include "engine/Tween.h"
#include "framework/WebView.h"

REGISTER_COMPONENT(Quon::WebViewManager)

namespace Quon {

WebViewManager* WebViewManager::Instance() {
    static engine::Ref<WebViewManager> instance;
    if (!instance) instance = engine::SceneObject::Make("WebViewManager")->Add<WebViewManager>();
    return instance;
}

void WebViewManager::Init() {
    if (webView) return;
    webView = engine::SceneObject::Make("WebView", Object())->Add<Tavro::WebView>();
    webView->Init();
}

void WebViewManager::Show(const std::string& url, int x, int y, int width, int height) {
    Init();
    webView->LoadContents(url);
    webView->SetInsets(x, y, width == 0 ? baseWidth : width, height == 0 ? baseHeight : height);
    webView->ChangeVisible(true);
}

void WebViewManager::ShowUniViewInsets(const std::string& url, const engine::SceneObject* rect,
                                       const engine::Camera* camera, const engine::SceneObject* canvas) {
    Init();
    webView->LoadContents(url);
    webView->SetInsets(rect, camera, canvas);
}

void WebViewManager::SetMargins(const engine::SceneObject* rect, const engine::Camera* camera,
                                const engine::SceneObject* canvas) {
    webView->SetInsets(rect, camera, canvas);
}

void WebViewManager::SetBackKeyCallback(engine::Action action) { webView->BackKeyCallback = std::move(action); }

void WebViewManager::Open(engine::Action callback) {
    if (!webView) return;
    OpenWindow::Lift(webView->Object());  // the system draws pages over everything
    if (webView->BackKeyCallback) page = OpenWindow(webView->Object(), webView->BackKeyCallback);
    webView->Object()->SetLocalScale({0, 0, 0});
    engine::Play(engine::Scale(webView->Object(), {1, 1, 1}, duration)
                     .OnComplete(engine::Bind(webView, [view = webView, callback] {
                         view->ChangeVisible(true);
                         callback();
                     })));
}

void WebViewManager::Close() {
    page.Leave();
    if (webView) webView->Destroy();
    webView = nullptr;
}

}  // namespace Quon
