#pragma once

#include <array>

#include "gameplay_common/ServerCall.h"
#include "home/quest/raid/HomeRaidLists.h"
#include "home/town/HomeScreenCtrl.h"
#include "home/town/ScreenModes.h"
#include "ui/FlipButton.h"

/// Raids: call a boss, or join somebody who has. What the player chooses stands in panels over it, one at a time.
class HomeRaidSelectUI : public HomeBaseUI {
public:
    using Scene = LevelHomeRaidSelect_Scene;
    using Templates = engine::Callback<std::shared_ptr<engine::Template>(const char*)>;
    /// Whoever opens the screen loads them.
    static constexpr const char* PanelNames[] = {
        "HomeRaidBossSelect", "HomeRaidBossSelectListItem", "HomeRaidConfig", "HomeRaidDetail",
        "HomeRaidEntry",      "HomeRaidEntryListItem"};

    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void InitStageSelect(SceneHome* home, Scene scene, int index, const Templates& templateOf);

private:
    /// Made at the first call. The others are hidden.
    template <class T>
    T* GetScene(Scene scene, const engine::Template& panel) {
        engine::Ref<HomeBaseUI>& made = SelectUI[static_cast<std::size_t>(scene)];
        if (!made) made = panel.Make<T>(panels);
        SetSceneVisible(scene);
        auto* shown = static_cast<T*>(made.Get());
        open = ::OpenWindow(
            shown->Object(), engine::Bind(shown, [shown] { shown->ReturnButton()->GetButtonAction()({}); }),
            engine::Bind(shown, [shown] { shown->Object()->SetActive(false); }), ::OpenWindow::Layer::Own);
        return shown;
    }
    void SetSceneVisible(Scene scene) const;
    void OpenEntry(SceneHome* home, const Templates& templateOf);

    PART(FlipButton, createButton);
    PART(FlipButton, entryButton);
    PART(FlipButton, returnButton);
    PART(engine::SceneObject, panels);
    std::array<engine::Ref<HomeBaseUI>, 4> SelectUI;
    ::OpenWindow open;     // of them
    int selectIndex = -1;  // the boss; -1 while the player joins others
    HomeRaidEntryUI::Participates participate{engine::Absent};
    ServerCall list;
};

class HomeRaidSelectCtrl : public HomeScreenCtrl<HomeRaidSelectUI> {
public:
    using Scene = LevelHomeRaidSelect_Scene;
    HomeRaidSelectCtrl();
    void InitStageSelect(Scene scene, int index);
};
