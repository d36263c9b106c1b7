#include "home/shop/gacha/HomeGachaWebView.h"

#include <utility>

#include "engine/Assets.h"
#include "engine/Camera.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "ui/FlipButton.h"
#include "ui/WebViewManager.h"

REGISTER_TEMPLATE("UI/Home/HomeGachaWebView", HomeGachaWebView)

void HomeGachaWebView::Open(std::uint32_t titleId, const std::string& url, engine::Camera* uiCamera,
                            engine::SceneObject* canvasRect, engine::Action callback) {
    title->SetText(GameMessageUtil::GetMessage(titleId));
    onClosed = std::move(callback);
    // The page takes the size that the window has then.
    window.OpenOver(Object(), bg, engine::Bind(this, &HomeGachaWebView::Close),
                    engine::Bind(this, [this, url, camera = engine::Ref(uiCamera), canvas = engine::Ref(canvasRect)] {
                        if (isOpen()) Set(url, camera, canvas, onClosed);
                    }));
}

void HomeGachaWebView::Set(const std::string& url, engine::Camera* uiCamera, engine::SceneObject* canvasRect,
                           engine::Action callback) {
    closeButton->SetButtonText(MessageText("Msg_Public_10001700"));
    onClosed = std::move(callback);
    closeButton->Setup(engine::Bind(this, &HomeGachaWebView::Close));
    auto* pages = Quon::WebViewManager::Instance();
    pages->ShowUniViewInsets(url, webViewRect, uiCamera, canvasRect);
    pages->SetBackKeyCallback(engine::Bind(this, &HomeGachaWebView::Close));
    pages->Open(nullptr);
}

void HomeGachaWebView::Close() {
    if (!isOpen()) return;
    std::exchange(onClosed, nullptr)();
    window.Close(engine::Bind(this, [this] { title->SetText(""); }));
    Quon::WebViewManager::Instance()->Close();  // afterwards: a window that still opened has just shown its page
}
