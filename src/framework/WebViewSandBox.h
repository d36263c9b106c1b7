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
    void OnStart();

private:
    void Load();
    PART(engine::InputField, url);
    PART(engine::InputField, x);
    PART(engine::InputField, y);
    PART(engine::InputField, width);
    PART(engine::InputField, height);
    PART(engine::Text, urlText, "url/Text");
    PART(engine::Text, xText, "x/Text");
    PART(engine::Text, yText, "y/Text");
    PART(engine::Text, widthText, "width/Text");
    PART(engine::Text, heightText, "height/Text");
    PART(engine::Button, dispButton);
    PART(engine::Button, hideButton);
    PART(engine::Button, fullScreenButton);
    engine::Ref<Tavro::WebView> web;
};
