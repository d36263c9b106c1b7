#pragma once

#include <array>

#include "gameplay_common/GameSound.h"
#include "ui/UIScrollRectEx.h"

/// Comes to rest on whole pages. A drag turns one page at most.
class PagedScrollRect : public UIScrollRectEx {
public:
    using IndexAction = engine::Callback<void(int)>;

    void SetPageNum(int h, int v);
    /// A page that isn't there leaves its axis where it is.
    void ToIndex(int h, int v, bool isSoundPlay);
    /// At once and silently.
    void ToStartIndex(int h, int v);
    engine::Vec3 GetTargetPosition() const;
    void IndextInit();
    int HIndex() const { return axes[0].index; }
    int VIndex() const { return axes[1].index; }
    bool IsOnTap() const { return isOnTap; }

    void SetChangeHorizonIndexCallback(IndexAction callback) { axes[0].onChange = std::move(callback); }
    void SetChangeVerticalIndexCallback(IndexAction callback) { axes[1].onChange = std::move(callback); }
    /// After a drag that turned a page.
    void SetDragEndCallback(engine::Action callback) { onDragEndCallback = std::move(callback); }
    void SetSoundPlayer(Ostravins::GameSoundPlayer* player) { sndCmnPlayer = player; }

    void UpdateLogic() override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    struct Axis {
        int pageNum = 0, index = 0;
        IndexAction onChange;
        /// In the scroll view's own measure, 0 to 1. A single page has none.
        float PerPage() const { return pageNum > 1 ? 1 / static_cast<float>(pageNum - 1) : 0; }
    };
    bool Scrolls(int axis) const { return axis == 0 ? horizontal : vertical; }
    bool UpdateIndex();
    void StartReposition();
    void PlaySound();

    std::array<Axis, 2> axes;
    bool isAutoReposition = false, isOnTap = false;
    engine::Vec2 targetPosition{0, 0};
    engine::Action onDragEndCallback;
    engine::Ref<Ostravins::GameSoundPlayer> sndCmnPlayer;
};
