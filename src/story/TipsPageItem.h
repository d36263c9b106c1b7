#pragma once

#include <memory>

#include "story/TipsUI.h"
#include "ui/LimitedScrollItem.h"

/// The picture of one page.
class TipsPageItem : public LimitedScrollItem {
public:
    void Setup(std::shared_ptr<TipsUI::WindowData> data) { windowData = std::move(data); }
    void UpdateItem(int index) override;
    void CutResourceReference() override;

private:
    PART(engine::Image, image, ".");
    std::shared_ptr<TipsUI::WindowData> windowData;
};
