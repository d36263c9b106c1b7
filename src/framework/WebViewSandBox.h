#pragma once

#include "engine/Canvas.h"
#include "framework/WebView.h"

/// A scene of its own to try the web view by hand.
class WebViewSandBox : public Tavro::CustomBehaviour {
public:
    void DispWebPage();
    void HideWebPage();
    void FullScreen();
    void OnMade();

private:
    void Load();
    PART(engine::Text, urlText);
    PART(engine::Text, xText);
    PART(engine::Text, yText);
    PART(engine::Text, widthText);
    PART(engine::Text, heightText);
    PART(engine::Button, dispButton);
    PART(engine::Button, hideButton);
    PART(engine::Button, fullScreenButton);
    engine::Ref<Tavro::WebView> web;
};
