#pragma once

#include <limits>

#include "ui/UIControl.h"
#include "ui/UISelectableAnimation.h"

/// A pane whose background is stretched to a size, at once or over time. Its owner steps it.
class FlexiblePane : public Quon::UI::UIPane {
public:
    void OnUIEvent(const Quon::UI::UIEvent& ev) override;

    engine::Image* GetPaneImage() const { return PaneImage; }
    engine::Vec2 CurrentPaneSize() const;
    /// Ends a stretch that runs.
    void SetPaneSize(engine::Vec2 size);
    /// The size is kept between the least and the largest; `complete` runs at the end.
    void DoStretch(engine::Vec2 destSize, float timespan, float delay, engine::Action complete);
    virtual void UpdateLogic(float deltaTime);
    PROPERTY(engine::Vec2, MaxStretchSize, std::numeric_limits<float>::max(), std::numeric_limits<float>::max())
    PROPERTY(engine::Vec2, MinStretchSize, 0, 0)

private:
    struct UILocalEventStretch;
    struct StretchWork {
        engine::Vec2 DstSize{0, 0}, SrcSize{0, 0};
        float Timespan = 0, ElapsedTime = 0, Delay = 0;
        engine::Action Complete;
    };
    void ResizePane(engine::Vec2 size);
    void Stretch(float deltaTime);

    PART(engine::Image, PaneImage);
    PART(Quon::UI::UISelectableAnimation, Anime, engine::Optional);
    StretchWork stretchWork;
    bool isStretchWorking = false;
};
