#include "framework/WebViewSandBox.h"

#include "engine/Strings.h"

REGISTER_SCENE("WebViewSandBox", WebViewSandBox)

namespace {
/// 0 for what is no whole number.
int NumberIn(const engine::Text* label) {
    int number = 0;
    engine::ParseNumber(label->GetText(), number);
    return number;
}
}  // namespace

void WebViewSandBox::OnMade() {
    web = engine::SceneObject::Make("web")->Add<Tavro::WebView>();
    web->Init();
    dispButton->OnClick().Add(engine::Bind(this, &WebViewSandBox::DispWebPage));
    hideButton->OnClick().Add(engine::Bind(this, &WebViewSandBox::HideWebPage));
    fullScreenButton->OnClick().Add(engine::Bind(this, &WebViewSandBox::FullScreen));
}

void WebViewSandBox::Load() { web->LoadContents(urlText->GetText().empty() ? "index.html" : urlText->GetText()); }

void WebViewSandBox::DispWebPage() {
    web->SetInsets(NumberIn(xText), NumberIn(yText), NumberIn(widthText), NumberIn(heightText));
    Load();
}

void WebViewSandBox::HideWebPage() {
    if (web) web->ChangeVisible(false);
}

void WebViewSandBox::FullScreen() {
    web->SetFullScreen();
    Load();
}
