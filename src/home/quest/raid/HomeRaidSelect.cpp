#include "home/quest/raid/HomeRaidSelect.h"

#include "gameplay_common/MessageText.h"
#include "home/quest/raid/HomeRaidPanels.h"
#include "home/town/SceneHome.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeRaidSelect", HomeRaidSelectUI)

namespace {
constexpr const char *bossName = "HomeRaidBossSelect", *bossRowName = "HomeRaidBossSelectListItem",
                     *configName = "HomeRaidConfig", *detailName = "HomeRaidDetail", *entryName = "HomeRaidEntry",
                     *entryRowName = "HomeRaidEntryListItem";
}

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

HomeRaidSelectCtrl::HomeRaidSelectCtrl()
    : HomeScreenCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomeRaidSelect",
                      .BgState = 1,
                      .HasReturn = false,
                      .Templates = {bossName, bossRowName, configName, detailName, entryName, entryRowName}}) {}

void HomeRaidSelectCtrl::InitStageSelect(Scene scene, int index) {
    switch (scene) {
        case Scene::CreateList: {
            auto* bosses = MainUI()->GetScene<HomeRaidBossSelectUI>(scene, *Template(bossName));
            bosses->Init(Home());
            bosses->ListSetup(*Template(bossRowName), Home());
            return;
        }
        case Scene::Config:
            selectIndex = index;
            return MainUI()->GetScene<HomeRaidConfigUI>(scene, *Template(configName))->Init(Home());
        case Scene::Detail: {
            auto* detail = MainUI()->GetScene<HomeRaidDetailUI>(scene, *Template(detailName));
            if (selectIndex >= 0) detail->SetCreate(selectIndex);
            else if (static_cast<std::size_t>(index) < participate.size())
                detail->SetJoin(participate[static_cast<std::size_t>(index)].rNum);
            return detail->Init(Home());
        }
        case Scene::Entry: return OpenEntry();
    }
}

void HomeRaidSelectCtrl::OpenEntry() {
    using Answer = Ostravins::WebApi::Raid::List::Response;
    list.Send<Answer>(this, Ostravins::WebApi::Raid::List::Send, [this](const Answer* answer) {
        if (!answer) return;
        selectIndex = -1;
        participate = answer->participate;
        auto* raids = MainUI()->GetScene<HomeRaidEntryUI>(Scene::Entry, *Template(entryName));
        raids->Init(Home());
        raids->ListSetup(*Template(entryRowName), participate, Home());
    });
}
