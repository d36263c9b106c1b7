/*
 * Stretches the pane's background by way of events: DoStretch wraps its arguments in a local
 * event, OnUIEvent turns that into stretchWork, and UpdateLogic steps it until the size is reached
 * and the callback runs. There is room for one stretch at a time, and it moves only while
 * UpdateLogic is called.
 */
#include "ui/FlexiblePane.h"

#include <algorithm>

REGISTER_COMPONENT(FlexiblePane)

struct FlexiblePane::UILocalEventStretch : Quon::UI::UIEvent {
    static constexpr std::uint32_t ID = static_cast<std::uint32_t>(Quon::UI::UIEventType::USER) + 1;
    static constexpr const char* Name = "UILocalEventStretch";
    std::uint32_t GetID() const override { return ID; }
    engine::Vec2 DestSize{0, 0};
    float Timespan = 0, Delay = 0;
    engine::Action Callback;
};

void FlexiblePane::OnUIEvent(const Quon::UI::UIEvent& ev) {
    UIPane::OnUIEvent(ev);
    if (ev.GetID() != UILocalEventStretch::ID) return;
    const auto& stretch = static_cast<const UILocalEventStretch&>(ev);
    const engine::Vec2 &least = MinStretchSize(), &most = MaxStretchSize();
    // A width of 500 between 100 and 300 becomes 300. Should the least exceed the most, the most
    // wins.
    const engine::Vec2 size{std::min(std::max(stretch.DestSize.x, least.x), most.x),
                            std::min(std::max(stretch.DestSize.y, least.y), most.y)};
    // Starts from the present size, so a stretch that replaces a running one does not jump. The
    // callback of the replaced one is dropped without being run.
    stretchWork = {size, CurrentPaneSize(), stretch.Timespan, 0, stretch.Delay, stretch.Callback};
    isStretchWorking = true;
}

engine::Vec2 FlexiblePane::CurrentPaneSize() const {
    return PaneImage ? PaneImage->Object()->SizeDelta() : engine::Vec2(0, 0);
}

void FlexiblePane::ResizePane(engine::Vec2 size) {
    if (PaneImage) PaneImage->Object()->SetSizeDelta(size);
}

// The callback of a stretch ended here does not run, and the size is not held to the limits.
void FlexiblePane::SetPaneSize(engine::Vec2 size) {
    ResizePane(size);
    isStretchWorking = false;
}

void FlexiblePane::DoStretch(engine::Vec2 destSize, float timespan, float delay, engine::Action complete) {
    UILocalEventStretch ev;
    ev.DestSize = destSize;
    ev.Timespan = timespan;
    ev.Delay = delay;
    ev.Callback = std::move(complete);
    OnUIEvent(ev);
}

void FlexiblePane::Stretch(float deltaTime) {
    StretchWork& work = stretchWork;
    if (work.Delay > 0) {
        work.Delay -= deltaTime;
        // What the step has left beyond the delay counts as stretching: a delay of 0.01 and a step
        // of 0.03 leave 0.02 elapsed.
        if (work.Delay < 0) work.ElapsedTime -= work.Delay;
    } else {
        work.ElapsedTime += deltaTime;
        if (work.ElapsedTime >= work.Timespan) {
            work.ElapsedTime = work.Timespan;
            ResizePane(work.DstSize);
            isStretchWorking = false;  // first, since the end may begin the next one
            std::exchange(work.Complete, nullptr)();
            return;
        }
    }
    // A Timespan of 0 must not be divided by; such a stretch ends in the branch above instead.
    if (work.Timespan > 0)
        ResizePane(work.SrcSize + (work.DstSize - work.SrcSize) * (work.ElapsedTime / work.Timespan));
}

void FlexiblePane::UpdateLogic(float deltaTime) {
    if (isStretchWorking) Stretch(deltaTime);
    if (Anime) Anime->update(deltaTime);
}
