#include "home/temple/job/HomeTempleUI.h"

#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeUITempleGroup.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeTemple", HomeTempleUI)

void HomeTempleTopCtrl::OnInfo() {
    Ostravins::OstravinsSystemUtil::TipsInfo(Ostravins::TipsGuideCategory::Temple);
}

void HomeTempleUI::Init(SceneHome* homeScene) {
    TownTopUI::Init(homeScene);
    SetHeaderInfoActive(true);
    home->CommonBackgroundSetActive(false);
    const auto* temple = home->GetUIManager()->GetCurGroup<HomeUITempleGroup>();
    const auto setBadge = [](engine::Text* text, int count) {
        text->SetText(std::to_string(count));
        text->Object()->Parent()->SetActive(count > 0);
    };
    setBadge(jobChangeBatch, temple ? temple->GetNewJobCount() : 0);
    setBadge(skillLearningBatch, temple ? temple->GetNewSkillCount() : 0);
    jobChangeButton->Setup(engine::Bind(home, &SceneHome::ToTempleJobSelect));
    skillLearningButton->Setup(engine::Bind(
        this, [this, temple] { home->ToTempleSkillSelect(temple ? temple->MyJobId() : 0, true); }));
}
