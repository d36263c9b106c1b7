#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/ScalingWindow.h"

/// Base of the windows that show one thing of a list in full. The list behind takes no press meanwhile.
class DetailWindow : public Tavro::CustomBehaviour {
public:
    void Open() { window.OpenOver(Object(), rect, engine::Bind(this, &DetailWindow::Close)); }
    void Close() { window.Close(); }
    /// At once.
    void Hide() {
        Close();
        Object()->SetActive(false);
    }
    bool IsOpen() const { return window.IsOpen(); }

private:
    PART(engine::SceneObject, rect);
    PART(engine::Image, panel, "rect");
    ScalingWindow window;
};
