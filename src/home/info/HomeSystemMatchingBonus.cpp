#include "home/info/HomeSystemMatchingBonus.h"

#include "engine/Assets.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/SceneHome.h"
#include "masterdata/TableContainer.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeSystemMatchingBonus", HomeSystemMatchingBonus)

namespace {
constexpr const char *MatchingName = "UI/MatchingBonus", *DetailName = "UI/MatchingDetail",
                     *ItemSetName = "UI/Item/ItemSetIcon";
}

void HomeSystemMatchingBonus::Init(SceneHome* homeScene) {
    SetHeaderInfoActive(true);
    if (!matching) {
        matching = templates.bonus->Make<ResultMatchingBonus>(root);
        detailWindow = templates.detail->Make<MatchingDetailWindow>(detailRoot);
        detailWindow->Object()->SetActive(false);
    }
    detailMask->SetActive(false);
    const MatchingSource source{homeScene->TableContainer(), templates.icon.get(),
                                engine::Bind(homeScene, [homeScene](Ostravins::IconCategory category) {
                                    return homeScene->GetSpriteIconCategory(category);
                                })};
    detailWindow->SetCloseCallback(engine::Bind(this, [this] { detailMask->SetActive(false); }));
    detailWindow->OnInit(source);
    matching->OpenDetailCallback = engine::Bind(this, [this](bool isDayily) {
        detailMask->SetActive(true);
        detailWindow->Open(isDayily);
    });
    Ostravins::WebApi::Container::MatchingPoint points;
    Ostravins::Database::ClientDatabase::MyAccount()->GetMatchingPoint(points);
    matching->SetUp(points, points, source);  // nothing is gained here
    SetSideInStartPosition();
}

void HomeSystemMatchingBonus::UpdateLogic() {
    if (detailWindow && detailWindow->Object()->IsActive()) detailWindow->UpdateLogic();
}

void HomeSystemMatchingBonus::Finish(SceneHome*) {
    SetOriginalPosition();
    if (matching) matching->HomeFinish();
    SetHeaderInfoActive(false);
}

HomeSystemMatchingBonusCtrl::HomeSystemMatchingBonusCtrl()
    : HomeScreenCtrl({.Place = GroupType::Common,
                      .MainUI = "HomeSystemMatchingBonus",
                      .Title = "Msg_System_10009900",
                      .Templates = {MatchingName, DetailName, ItemSetName}}) {}

void HomeSystemMatchingBonusCtrl::HandOver(HomeSystemMatchingBonus& ui) {
    ui.SetTemplates({Template(MatchingName), Template(DetailName), Template(ItemSetName)});
}

void HomeSystemMatchingBonusCtrl::OnInfo() {
    Ostravins::OstravinsSystemUtil::TipsInfo(Ostravins::TipsGuideCategory::Matching);
}
