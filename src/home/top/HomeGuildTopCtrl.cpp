#include "home/top/HomeGuildTopCtrl.h"

#include "app/AppDelegator.h"
#include "app/UserDataContainer.h"
#include "engine/Assets.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/QuestType.h"
#include "gameplay_common/StoreAnswer.h"
#include "home/hall/HomeTopBackground.h"
#include "home/myroom/shared/BoxExtension.h"
#include "home/notices/HomeCampeignBonus.h"
#include "home/notices/HomeLoginBonus.h"
#include "home/notices/HomeLoginPackBonus.h"
#include "home/top/HomeBanner.h"
#include "home/town/FunctionRestrictionManager.h"
#include "home/town/HomeAnnounce.h"
#include "home/town/HomeUIGuildGroup.h"
#include "home/town/LockedFeature.h"
#include "home/town/SceneHome.h"
#include "social/GameInvitation.h"
#include "social/ReleaseEffect.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIStatusBarCtrl.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Home.h"
#include "webapi/WebApiClient.h"
#include "webapi/WebApiError.h"

using namespace Ostravins::WebApi;
using Ostravins::Database::ClientDatabase;

namespace {
constexpr const char *campaignName = "HomeCampeignBonus", *loginName = "HomeLoginBonus",
                     *weekName = "HomeLoginBonusWeek", *packName = "HomeShopPack",
                     *packBonusName = "HomeLoginPackBonus", *iconName = "UI/Item/ItemSetIcon",
                     *announceName = "HomeAnnounce", *bannerName = "HomeBanner",
                     *shineName = "UI/CommonShineLoopRainbowAnim", *glitterName = "UI/CommonGlitterAnim_3";
constexpr float nextCampaignDelay = 0.2f;
}  // namespace

HomeGuildTopCtrl::HomeGuildTopCtrl()
    : HomeScreenCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomeMainUI",
                      .HasReturn = false,
                      .Templates = {campaignName, loginName, weekName, packName, packBonusName, iconName, announceName,
                                    bannerName, shineName, glitterName}}) {}

bool HomeGuildTopCtrl::IsGuideMode() { return UserDataContainer::Instance()->isGuideWorldMode(); }

// --- what the server has to tell

void HomeGuildTopCtrl::OnLoadStart() {
    if (!UserDataContainer::Instance()->IsSkipNews())
        check.Send<Home::HomeCheckResponce>(
            this, Home::CheckAll, [this](const Home::HomeCheckResponce* answer) { OnChecked(answer); });
    HomeScreenCtrl::OnLoadStart();
}

void HomeGuildTopCtrl::OnChecked(const Home::HomeCheckResponce* sent) {
    if (!sent) return;
    Home::HomeCheckResponce answer = *sent;
    // Empty records stand for those that didn't change.
    answer.responsedgems = answer.gems.Total() != 0;
    answer.responsedgolds = answer.golds.Total() != 0;
    answer.responseduser = answer.user.sOrb != 0;
    // What greets the player is told whole each time: what is left out has ended.
    auto* account = ClientDatabase::MyAccount();
    account->SetNews(answer.news);
    account->SetAnnounce(answer.announces);
    account->SetWeeklyLoginBonus(answer.wbonuses);
    account->SetLoginPackBonus(answer.lpbonuses);
    account->SetCampaignLoginBonus(answer.lcbonuses);
    Ostravins::Store(answer);
    AppDelegator::Instance()->SetServerTimeBase(answer.timeBase);
    account->SetMatchingPoint(answer.resultMP);
    account->SetLoginBonus(answer.bonus);
    account->SetLoginData(answer.login);
    ClientDatabase::MyClan()->SetClanDetail(answer.clandetail);
    loginBonus = answer.bonus;
    loginData = answer.login;
    weeklyData = answer.wbonuses;
    campaignData = answer.lcbonuses;
    campeignIndex = 0;
    isGetLoginBonus = !answer.bonus.isID.IsAbsent();
}

// --- the screen

template <class Window>
Window* HomeGuildTopCtrl::MakeWindow(const char* name, engine::SceneObject* parent) {
    Window* window = Template(name)->Make<Window>(parent);
    window->Object()->SetActive(false);
    return window;
}

void HomeGuildTopCtrl::OnInitializeObject() {
    selectBannerId = 0;
    Home()->SetPlayMode(Ostravins::QuestPlayMode::None);
    HomeScreenCtrl::OnInitializeObject();
    fsm = Quon::BattleFSM();
    stateSequence.clear();
    if (MainUI()->Banner() && std::exchange(isFromBanner, false)) MainUI()->Banner()->OnHome(bannerData);
    else RegisterFirstStateSequence();
    CommonUI::Instance()->StatusBarCtrl()->Disp();
    isResuming = false;
}

void HomeGuildTopCtrl::HandOver(HomeTopUI& ui) {
    SceneHome* home = Home();
    ui.SetIsCharaTapMode(false);
    const auto make = [&]<class Window>(const engine::Ref<Window>& made, const char* name) {
        if (made) return made;
        auto* window = MakeWindow<Window>(name, home->SystemUiRoot());
        window->SetResolutionScale(home->AspectScale());
        return engine::Ref<Window>(window);
    };
    ui.SetCampeignBonus(make(ui.CampeignBonus(), campaignName));
    ui.CampeignBonus()->Init(home, Template(iconName), Template(shineName), Template(glitterName));
    ui.SetLoginBonus(make(ui.LoginBonus(), loginName));
    ui.LoginBonus()->CreateWeeks(*Template(weekName));
    ui.LoginBonus()->Init(home, Template(iconName), *Template(shineName), *Template(glitterName));
    ui.SetLoginPack(make(ui.LoginPack(), packBonusName));
    ui.LoginPack()->Init(home, Template(packName), Template(iconName));
    if (!ui.Banner()) ui.SetBanner(MakeWindow<HomeBanner>(bannerName, ui.BannerRoot()));
    ui.Banner()->SetBanners(home, Ostravins::BannerAttribute::Home);
    ui.Banner()->SetOnHomeCallback(engine::Bind(this, &HomeGuildTopCtrl::BannerAction));
    if (!ui.Announce()) ui.SetAnnounce(MakeWindow<HomeAnnounce>(announceName, ui.DialogRoot()));

    ui.SetPackViewCallback(engine::Bind(this, &HomeGuildTopCtrl::ShowPackBonus));
    isQuestLock = !home->FunctionRestrictionManager()->IsReleaseFunction(FunctionRestrictionManager::FuncType::Quest);
    ui.SetupQuestLock(isQuestLock);
    ui.SetQuestButtonCallback(engine::Bind(this, &HomeGuildTopCtrl::QuestButtonAction));
    ui.SetWorldButtonCallback(engine::Bind(this, &HomeGuildTopCtrl::WorldButtonAction));
    ui.SetNewsButtonCallback(engine::Bind(this, &HomeGuildTopCtrl::NewsButtonAction));
    ui.SetCharaTapModeButtonCallback(engine::Bind(this, &HomeGuildTopCtrl::CharaTapModeButtonAction));
}

void HomeGuildTopCtrl::OnEnterAnimateStart() {
    if (MainUI()->IsCharaTapMode()) {
        isFinishAnimation = true;
        mainUI->Object()->SetActive(true);
        UIManager->SetMainUIInastanceToFrontLayer(mainUI);
    } else {
        HomeScreenCtrl::OnEnterAnimateStart();
    }
    Home()->SetHeaderGradation(true);
}

void HomeGuildTopCtrl::OnStartMain() {
    if (std::exchange(isResuming, false) && !MainUI()->IsCharaTapMode()) CheckShowWorldGuide();
}

void HomeGuildTopCtrl::OnDeactivating() {
    if (IsGuideMode()) CommonUI::Instance()->ButtonFocusGuide()->ReleaseFucusObj();
}

void HomeGuildTopCtrl::OnExitAnimateFinish() {
    HomeScreenCtrl::OnExitAnimateFinish();
    Home()->SetHeaderGradation(false);
}

void HomeGuildTopCtrl::OnResumeStart() {
    if (auto* background = UIManager->GetBackground<HomeTopBackground>()) background->StartCameraAnim(false);
    if (auto* hall = UIManager->GetCurGroup<HomeUIGuildGroup>()) hall->ResumeExtra();
    isResuming = true;
    HomeScreenCtrl::OnResumeStart();
}

void HomeGuildTopCtrl::OnBackKey() {
    if (MainUI()->IsCharaTapMode()) MainUI()->OutCharaTapMode();
    else isPressBackKey = true;
}

// --- one notice after the other

void HomeGuildTopCtrl::Requeue(std::initializer_list<StateMethod> states) {
    fsm.Transition(nullptr);
    stateSequence.clear();
    for (const StateMethod state : states) stateSequence.push_back({this, state});
}

void HomeGuildTopCtrl::RegisterFirstStateSequence() {
    using Ctrl = HomeGuildTopCtrl;
    Requeue({});
    const auto queue = [this](StateMethod state) { stateSequence.push_back({this, state}); };
    const UserDataContainer* run = UserDataContainer::Instance();
    if (!run->IsSkipNews()) {
        for (std::size_t i = 0; i < campaignData.size(); ++i) queue(&Ctrl::StateCampeignBonus);
        if (isGetLoginBonus) queue(&Ctrl::StateLoginBonus);
        if (IsFirstAnnounce()) queue(&Ctrl::StateAnnounce);
        if (run->ReleaseWorldId() != 0) queue(&Ctrl::StateReleaseWorld);
    }
    if (AppDelegator::Instance()->Invitation()->IsInvitation()) {
        stateSequence.clear();
        queue(&Ctrl::StateInvitation);
    }
    queue(&Ctrl::StateIdle);
}

bool HomeGuildTopCtrl::IsFirstAnnounce() {
    AppDelegator* app = AppDelegator::Instance();
    const bool isFirst = !app->IsCheckFirstAnnounce();
    app->SetIsCheckFirstAnnounce(true);
    return isFirst;
}

void HomeGuildTopCtrl::ShowFirstAnnounce() {
    if (IsFirstAnnounce()) MainUI()->Announce()->Open(nullptr);
}

void HomeGuildTopCtrl::OnMain() {
    for (;;) {
        fsm.UpdateLogic();
        if (fsm.IsRunning() || stateSequence.empty()) break;
        const State next = stateSequence.front();
        stateSequence.pop_front();
        fsm.Transition(next);
    }
    isPressBackKey = false;
}

engine::Action HomeGuildTopCtrl::ThenGoOn() {
    isRunningState = true;
    return engine::Bind(this, [this] { isRunningState = false; });
}

bool HomeGuildTopCtrl::StateCampeignBonus(Signal signal) {
    HomeCampeignBonus* window = MainUI()->CampeignBonus();
    if (signal == Signal::Enter) {
        const std::size_t index = campeignIndex++;
        const auto goOn = ThenGoOn();
        if (index >= campaignData.size()) return goOn(), true;
        window->SetUp(campaignData[index], index == 0 ? 0 : nextCampaignDelay, goOn);
    } else if (signal == Signal::Execute) {
        return isRunningState;
    }
    return true;
}

bool HomeGuildTopCtrl::StateLoginBonus(Signal signal) {
    if (signal == Signal::Enter) {
        isGetLoginBonus = false;
        MainUI()->LoginBonus()->Setup(loginBonus, loginData, weeklyData, ThenGoOn());
    } else if (signal == Signal::Execute) {
        return isRunningState;
    }
    return true;
}

bool HomeGuildTopCtrl::StateAnnounce(Signal signal) {
    HomeAnnounce* window = MainUI()->Announce();
    if (signal == Signal::Enter) {
        if (const std::uint32_t banner = std::exchange(selectBannerId, 0)) window->BannerFromJump(banner);
        else window->Open(nullptr);
    } else if (signal == Signal::Execute) {
        return window->IsShow();
    }
    return true;
}

bool HomeGuildTopCtrl::StateReleaseWorld(Signal signal) {
    ReleaseEffect* effect = CommonUI::Instance()->ReleaseEffect();
    if (signal == Signal::Execute) return effect->Object()->IsActiveSelf();  // its callback waits for the server's yes
    if (signal != Signal::Enter) return true;
    UserDataContainer* run = UserDataContainer::Instance();
    effect->SetReleaseWorldData(*Home()->TableContainer(), run->ReleaseWorldId(),
                                Home()->GetSpriteScriptable(LevelHome::IconScriptableType::WorldImage));
    effect->SetPreantRoot(CommonUI::Instance()->GetUiRoot(CommonUI::UIRoot::Front));
    effect->SetCloseCallback(nullptr);
    effect->SetFirstViewType(Ostravins::FirstViewType::WorldMap);
    effect->EffectStart();
    run->SetReleaseWorldId(0);
    return true;
}

bool HomeGuildTopCtrl::StateInvitation(Signal signal) {
    if (signal == Signal::Enter) AppDelegator::Instance()->Invitation()->SetUp(Home());
    return isRunningState;
}

bool HomeGuildTopCtrl::StateIdle(Signal signal) {
    if (signal == Signal::Enter) CheckShowWorldGuide();
    else if (signal == Signal::Execute && isPressBackKey) AppDelegator::Instance()->ApplicationQuitDialog();
    return true;
}

bool HomeGuildTopCtrl::StateCharaTapMode(Signal signal) {
    return signal != Signal::Execute || MainUI()->IsCharaTapMode();
}

bool HomeGuildTopCtrl::StateShowBoxExtension(Signal signal) {
    CommonUI& common = *CommonUI::Instance();
    return signal != Signal::Execute || Home()->Dialog()->IsOpen() || common.Dialog()->IsOpen() ||
           common.BoxExtension()->Object()->IsActiveSelf();
}

// --- buttons

void HomeGuildTopCtrl::QuestButtonAction() {
    if (!isQuestLock && HasRoomForRewards()) Home()->ToQuestMultiSelect();
}
void HomeGuildTopCtrl::WorldButtonAction() {
    if (HasRoomForRewards()) Home()->ToWorldMap();
}

bool HomeGuildTopCtrl::HasRoomForRewards() {
    if (!CommonUI::Instance()->BoxExtension()->IsCheckExcessAll()) return true;
    if (IsGuideMode()) GuideThrough(&HomeGuildTopCtrl::StateShowBoxExtension);
    return false;
}

void HomeGuildTopCtrl::GuideThrough(StateMethod state) {
    CommonUI::Instance()->ButtonFocusGuide()->ReleaseFucusObj();
    Requeue({state, &HomeGuildTopCtrl::StateIdle});
}

void HomeGuildTopCtrl::NewsButtonAction() {
    if (IsGuideMode()) GuideThrough(&HomeGuildTopCtrl::StateAnnounce);
    else MainUI()->Announce()->Open(nullptr);
}

void HomeGuildTopCtrl::BannerAction(std::uint32_t bannerId) {
    if (!IsGuideMode()) return MainUI()->Announce()->BannerFromJump(bannerId);
    selectBannerId = bannerId;
    NewsButtonAction();
}

void HomeGuildTopCtrl::CharaTapModeButtonAction() {
    if (MainUI()->IsCharaTapMode()) return MainUI()->OutCharaTapMode();
    MainUI()->ToCharaTapMode();
    if (IsGuideMode()) GuideThrough(&HomeGuildTopCtrl::StateCharaTapMode);
}

void HomeGuildTopCtrl::CheckShowWorldGuide() {
    using Feature = FunctionRestrictionManager::FuncType;
    MainUI()->ShowGoal(IsGuideMode() ? LockedFeature::WhatReleases(Feature::BlackSmith) : "");
    if (!IsGuideMode()) return;
    MainUI()->BannerRoot()->SetAsFirstSibling();  // below the arrow
    CommonUI::Instance()->ButtonFocusGuide()->PointAt(MainUI()->WorldButton()->Object());
}

// --- bought packs

void HomeGuildTopCtrl::ShowPackBonus() {
    engine::List<Container::LoginPackageBonus> packs{};
    ClientDatabase::MyAccount()->GetLoginPackBonus(packs);
    const auto first = std::ranges::find_if(packs, [](const auto& pack) { return pack.lpID != 0; });
    if (first != packs.end() && first->received == 0)
        return packCall.SendAndStore<Home::HomeReceivelpbonusResponse>(
            this, Home::HomeReceivelpbonus,
            [this, claimed = *first](const Home::HomeReceivelpbonusResponse* answer) {
                if (answer) OnPackReceived(*answer, claimed);
            },
            [this] { return TellPackOver(); });
    if (packs.empty()) return;
    HomeLoginPackBonus* window = MainUI()->LoginPack();
    window->SetUp(packs[0], engine::Bind(window, [window] { window->Object()->SetActive(false); }), true);
}

void HomeGuildTopCtrl::OnPackReceived(const Home::HomeReceivelpbonusResponse& answer,
                                      const Container::LoginPackageBonus& claimed) {
    HomeLoginPackBonus* window = MainUI()->LoginPack();
    window->SetUp(answer.lpbonuses.empty() ? claimed : answer.lpbonuses[0],
                  engine::Bind(window, [window] { window->Object()->SetActive(false); }), false);
}

bool HomeGuildTopCtrl::TellPackOver() {
    if (!WebApiError::WasRefusedFor(WebApiError::Supported::PackLimitOver)) return false;
    Home()->Dialog()->OpenMessageSingleDialog(MessageText("Msg_Shop_10010500"), MessageText("Msg_Shop_10010400"),
                                              MessageText("Msg_Public_10000100"), 0, DialogKey::None);
    MainUI()->PackButtonNotActive();
    return true;
}

// --- while the tutorial leads

void HomeTutorialGuildTopCtrl::OnInitialize(HomeUIManager* uiMng, AssetLoadManager* inAssetLoadManager) {
    UIControllerBase::OnInitialize(uiMng, inAssetLoadManager);
    CommonUI::Instance()->SetHeaderActive(false);
    CommonUI::Instance()->SetFooterActive(false);
}

void HomeTutorialGuildTopCtrl::OnDelete() {
    CommonUI::Instance()->SetHeaderActive(true);
    CommonUI::Instance()->SetFooterActive(true);
    DeleteReferences();
}
