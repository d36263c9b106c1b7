#pragma once

#include "engine/Callback.h"
#include "engine/Ref.h"
#include "engine/Tween.h"
#include "ui/OpenWindow.h"

/// Opens and closes a window by its size: each once, however often it is asked for. Who asks for what already is or
/// happens is told when it is done.
///
///   bonusWindow.Open(bonusPanel);   ...   bonusWindow.Close(Bind(this, &HomeLoginBonus::Gone));
class ScalingWindow : public engine::Referable {
public:
    explicit ScalingWindow(float duration = 0.2f) : duration(duration) {}

    /// Shows the object, which grows after that delay. `onStart` runs when it begins to grow.
    void Open(engine::SceneObject* window, engine::Action callback = nullptr, float delay = 0,
              engine::Action onStart = nullptr);
    /// For a window that lies over a screen: `cover`, which holds it, shows and goes with it, and the back key does
    /// what its close button does.
    void OpenOver(engine::SceneObject* cover, engine::SceneObject* window, engine::Action closeButton,
                  engine::Action callback = nullptr, float delay = 0, engine::Action onStart = nullptr);
    /// The object is hidden when it has shrunk.
    void Close(engine::Action callback = nullptr);
    /// What is left of its growing or shrinking happens now.
    void Finish() { engine::Complete(scaling); }
    /// Also while it grows.
    bool IsOpen() const { return isOpen; }

private:
    void Run(engine::Tween tween, engine::Action callback);

    engine::Ref<engine::SceneObject> object, cover;
    engine::TweenHandle scaling;
    engine::Event<> finished;
    OpenWindow open;
    const float duration;
    bool isOpen = false;
};
