#pragma once

#include "ui/HomeBaseUI.h"
#include "ui/ScalingWindow.h"

class LimitedScrollList;

/// A list that unfolds, and its rows with it.
class UnfoldingListUI : public HomeBaseUI {
public:
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void MaskScrollOpen();
    /// It hides when it has folded.
    void MaskScrollClose(engine::Action callback);
    void ScalingItemsOpen();
    void ScalingItemsClose();

protected:
    PART(engine::SceneObject, scrollFrame);
    PART(LimitedScrollList, scrollList, "scrollFrame/");

private:
    void ScaleItems(float from, float to);

    ScalingWindow unfolding;
};
