#include "framework/WebViewSandBox.h"

#include "app/AppDelegator.h"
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
    AppDelegator::Create(false);
    web = engine::SceneObject::Make("web")->Add<Tavro::WebView>();
    web->Init();
    dispButton->OnClick().Add(engine::Bind(this, &WebViewSandBox::DispWebPage));
    hideButton->OnClick().Add(engine::Bind(this, &WebViewSandBox::HideWebPage));
    fullScreenButton->OnClick().Add(engine::Bind(this, &WebViewSandBox::FullScreen));
}

/// The pages' address stands in a server's configuration.
void WebViewSandBox::OnStart() { StartRoutine(AppDelegator::Instance()->WaitUntilReady()); }

void WebViewSandBox::Load() {
    web->LoadContents(urlText->GetText().empty() ? "index.html" : urlText->GetText());
    web->ChangeVisible(true);
}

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
