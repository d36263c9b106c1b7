#include "home/quest/UnfoldingListUI.h"

#include "engine/Tween.h"
#include "ui/LimitedScrollList.h"

namespace {
constexpr float folded = 0.2f;
}

void UnfoldingListUI::UpdateLogic() { scrollList->UpdateLogic(); }
void UnfoldingListUI::Finish(SceneHome*) { Object()->SetActive(false); }

void UnfoldingListUI::MaskScrollOpen() { unfolding.Open(scrollFrame); }

void UnfoldingListUI::MaskScrollClose(engine::Action callback) {
    unfolding.Close(engine::Bind(this, [this, callback = std::move(callback)] {
        Object()->SetActive(false);
        callback();
    }));
}

void UnfoldingListUI::ScalingItemsOpen() { ScaleItems(folded, 1); }
void UnfoldingListUI::ScalingItemsClose() { ScaleItems(1, folded); }

void UnfoldingListUI::ScaleItems(float from, float to) {
    constexpr double duration = 0.3;
    for (const auto& item : scrollList->ScrollItems()) {
        item->Object()->SetLocalScale({1, from, 1});
        engine::Play(engine::Scale(item->Object(), {1, to, 1}, duration));
    }
}
