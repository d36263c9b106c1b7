#include "home/temple/job/HomeTempleUI.h"

#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeUITempleGroup.h"
#include "home/town/SceneHome.h"
#include "social/ReleaseEffect.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeTemple", HomeTempleUI)

void HomeTempleTopCtrl::OnEnterAnimateFinish() {
    if (CommonUI::Instance()->IsReleaseEffect()) CommonUI::Instance()->ReleaseEffect()->EffectStart();
}

void HomeTempleTopCtrl::OnInfo() { Ostravins::OstravinsSystemUtil::TipsInfo(Ostravins::TipsGuideCategory::Temple); }

void HomeTempleUI::Init(SceneHome* homeScene) {
    TownTopUI::Init(homeScene);
    SetHeaderTitleActive(true, CommonHeaderTitle_TitleType::TempleTop);
    SetHeaderInfoActive(true);
    home->CommonBackgroundSetActive(false);
    ShowBadges();
    CelebrateJobs();
    jobChangeButton->Setup(engine::Bind(home, &SceneHome::ToTempleJobSelect));
    skillLearningButton->Setup(engine::Bind(this, [this] {
        const HomeUITempleGroup* temple = Temple();
        home->ToTempleSkillSelect(temple ? temple->MyJobId() : 0, true);
    }));
}

HomeUITempleGroup* HomeTempleUI::Temple() const { return home->GetUIManager()->GetCurGroup<HomeUITempleGroup>(); }

void HomeTempleUI::ShowBadges() {
    const HomeUITempleGroup* temple = Temple();
    const auto setBadge = [](engine::Text* text, int count) {
        text->SetText(std::to_string(count));
        text->Object()->Parent()->SetActive(count > 0);
    };
    setBadge(jobChangeBatch, temple ? temple->GetNewJobCount() : 0);
    setBadge(skillLearningBatch, temple ? temple->GetNewSkillCount() : 0);
}

void HomeTempleUI::CelebrateJobs() {
    const HomeUITempleGroup* temple = Temple();
    if (!temple || temple->GetNewJobIds().empty()) return;
    CommonUI& common = *CommonUI::Instance();
    ReleaseEffect& effect = *common.ReleaseEffect();
    for (const std::uint32_t id : temple->GetNewJobIds())
        effect.SetFirstJobData(*home->TableContainer(), id, temple->JobImage());
    effect.SetPreantRoot(common.GetUiRoot(CommonUI::UIRoot::Front));
    effect.SetCloseCallback(engine::Bind(this, [this] {
        if (HomeUITempleGroup* place = Temple()) place->TempleNewInit();
        ShowBadges();
    }));
}
