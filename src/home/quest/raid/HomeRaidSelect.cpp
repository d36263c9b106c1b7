#include "home/quest/raid/HomeRaidSelect.h"

#include "gameplay_common/MessageText.h"
#include "home/quest/raid/HomeRaidPanels.h"
#include "home/town/SceneHome.h"

REGISTER_TEMPLATE("UI/Home/HomeRaidSelect", HomeRaidSelectUI)

static const auto& [bossName, bossRowName, configName, detailName, entryName, entryRowName] =
    HomeRaidSelectUI::PanelNames;

void HomeRaidSelectUI::Init(SceneHome* homeScene) {
    SetHeaderProfileActive();
    Object()->SetActive(true);
    const auto setWay = [homeScene](FlipButton& button, Scene scene) {
        button.Setup(engine::Bind(homeScene, [homeScene, scene] { homeScene->ChangeCurrentUILevel(scene, 0); }));
    };
    setWay(*createButton, Scene::CreateList);
    setWay(*entryButton, Scene::Entry);
    returnButton->SetButtonText(MessageText("Msg_Public_10002500"));
    returnButton->Setup(engine::Bind(homeScene, &SceneHome::ReturnUILevel));
    SetSideInStartPosition();
}

void HomeRaidSelectUI::UpdateLogic() {
    for (const auto& panel : SelectUI)
        if (panel && panel->Object()->IsActiveSelf()) panel->UpdateLogic();
}

void HomeRaidSelectUI::Finish(SceneHome* homeScene) {
    for (const auto& panel : SelectUI)
        if (panel) panel->Finish(homeScene);
    SetOriginalPosition();
    Object()->SetActive(false);
}

void HomeRaidSelectUI::InitStageSelect(SceneHome* home, Scene scene, int index, const Templates& templateOf) {
    switch (scene) {
        case Scene::CreateList: {
            auto* bosses = GetScene<HomeRaidBossSelectUI>(scene, *templateOf(bossName));
            bosses->Init(home);
            return bosses->ListSetup(*templateOf(bossRowName), home);
        }
        case Scene::Config:
            selectIndex = index;
            return GetScene<HomeRaidConfigUI>(scene, *templateOf(configName))->Init(home);
        case Scene::Detail: {
            auto* detail = GetScene<HomeRaidDetailUI>(scene, *templateOf(detailName));
            if (selectIndex >= 0) {
                const auto* config =
                    static_cast<const HomeRaidConfigUI*>(SelectUI[static_cast<std::size_t>(Scene::Config)].Get());
                detail->SetCreate(selectIndex, config->Comment());
            } else if (static_cast<std::size_t>(index) < participate.size()) {
                const auto& raid = participate[static_cast<std::size_t>(index)];
                detail->SetJoin(raid.rNum, raid.rb_id);
            }
            return detail->Init(home);
        }
        case Scene::Entry: return OpenEntry(home, templateOf);
    }
}

void HomeRaidSelectUI::SetSceneVisible(Scene scene) const {
    const auto& shown = SelectUI[static_cast<std::size_t>(scene)];
    for (const auto& panel : SelectUI)
        if (panel) panel->Object()->SetActive(panel == shown);
}

void HomeRaidSelectUI::OpenEntry(SceneHome* home, const Templates& templateOf) {
    using Answer = Ostravins::WebApi::Raid::List::Response;
    list.Send<Answer>(this, Ostravins::WebApi::Raid::List::Send, [this, home, templateOf](const Answer* answer) {
        if (!answer) return;
        selectIndex = -1;
        participate = answer->participate;
        auto* raids = GetScene<HomeRaidEntryUI>(Scene::Entry, *templateOf(entryName));
        raids->Init(home);
        raids->ListSetup(*templateOf(entryRowName), participate, home);
    });
}

HomeRaidSelectCtrl::HomeRaidSelectCtrl()
    : HomeScreenCtrl(
          {.Place = GroupType::Guild,
           .MainUI = "HomeRaidSelect",
           .BgState = 1,
           .HasReturn = false,
           .Templates = {std::begin(HomeRaidSelectUI::PanelNames), std::end(HomeRaidSelectUI::PanelNames)}}) {}

void HomeRaidSelectCtrl::InitStageSelect(Scene scene, int index) {
    MainUI()->InitStageSelect(
        Home(), scene, index, engine::Bind(this, [this](const char* name) { return Template(name); }));
}
