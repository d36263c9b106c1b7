#pragma once

#include <string>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

/// A pop-up that grows out of its middle and shrinks back into it.
class DialogBase : public Tavro::CustomBehaviour {
public:
    virtual void Init();
    virtual void Open();
    virtual void Close();
    virtual void OnCloseComplete();

    /// At once and without a word to whoever waits for the close.
    void Hide();
    void SetTitle(const std::string& title);
    /// The frame takes the size of what it holds.
    void ResizeBase();
    void SetCloseCompleteCallback(engine::Action callback) { onCloseCompleteCallback = std::move(callback); }
    bool IsOpen() const { return isOpen; }

protected:
    PART(engine::SceneObject, scaleRoot, ".");
    PART(engine::Image, baseRect);
    PART(engine::LayoutGroup, contentRect, "baseRect/");
    PART(engine::Text, titleText, "contentRect/");
    bool isOpen = false;

private:
    engine::Action onCloseCompleteCallback;
    engine::TweenHandle scaling;
};
