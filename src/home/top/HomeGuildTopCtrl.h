#pragma once

#include <deque>

#include "framework/StateMachine.h"
#include "gameplay_common/ServerCall.h"
#include "home/top/HomeTopUI.h"
#include "home/town/HomeScreenCtrl.h"
#include "masterdata/ShopRows.h"
#include "webapi/PlayerRecords.h"
#include "webapi/ProgressRecords.h"

namespace Ostravins::WebApi::Home {
struct HomeCheckResponce;
struct HomeReceivelpbonusResponse;
}  // namespace Ostravins::WebApi::Home

/// The guild hall's top screen: greets the player with what is new, one window after the other, and then waits for him.
class HomeGuildTopCtrl : public HomeScreenCtrl<HomeTopUI> {
public:
    using BannerData = Ostravins::Master::BannerData;

    HomeGuildTopCtrl();
    /// The player comes by a banner, and goes on to where it leads.
    void SetBannerData(const BannerData& banner) {
        bannerData = banner;
        isFromBanner = true;
    }

    void OnLoadStart() override;
    void OnInitializeObject() override;
    void OnEnterAnimateStart() override;
    void OnStartMain() override;
    void OnMain() override;
    void OnDeactivating() override;
    void OnExitAnimateFinish() override;
    void OnResumeStart() override;
    void OnBackKey() override;

    void ShowPackBonus();
    /// Once a run.
    void ShowFirstAnnounce();

protected:
    bool IsWaiting() override { return check.IsWaiting(); }
    void HandOver(HomeTopUI& ui) override;

private:
    using State = Quon::BattleFSM::State;
    using Signal = Quon::BattleFSM::Signal;
    using StateMethod = bool (HomeGuildTopCtrl::*)(Signal);

    void OnChecked(const Ostravins::WebApi::Home::HomeCheckResponce* answer);
    void OnPackReceived(const Ostravins::WebApi::Home::HomeReceivelpbonusResponse& answer,
                        const Ostravins::WebApi::Container::LoginPackageBonus& claimed);
    bool TellPackOver();
    /// A window of the top screen, made once.
    template <class Window>
    Window* MakeWindow(const char* name, engine::SceneObject* parent);
    void RegisterFirstStateSequence();
    void Requeue(std::initializer_list<StateMethod> states);
    void CheckShowWorldGuide();
    static bool IsGuideMode();
    /// True for the first who asks in a run.
    static bool IsFirstAnnounce();
    engine::Action ThenGoOn();

    void QuestButtonAction();
    void WorldButtonAction();
    void NewsButtonAction();
    void CharaTapModeButtonAction();
    /// False when a box is overfull; the player is told then.
    bool HasRoomForRewards();
    /// The guide to the world map waits for that state's end.
    void GuideThrough(StateMethod state);
    void BannerAction(std::uint32_t bannerId);

    bool StateCampeignBonus(Signal signal);
    bool StateLoginBonus(Signal signal);
    bool StateAnnounce(Signal signal);
    bool StateReleaseWorld(Signal signal);
    bool StateInvitation(Signal signal);
    bool StateIdle(Signal signal);
    bool StateCharaTapMode(Signal signal);
    bool StateShowBoxExtension(Signal signal);

    ServerCall check, packCall;
    Ostravins::WebApi::Container::LoginBonus loginBonus;
    Ostravins::WebApi::Container::LoginData loginData;
    engine::List<Ostravins::WebApi::Container::WeeklyLoginBonus> weeklyData{};
    engine::List<Ostravins::WebApi::Container::CampaignLoginBonus> campaignData{};
    std::size_t campeignIndex = 0;  // the next one to show
    bool isGetLoginBonus = false;

    Quon::BattleFSM fsm;
    std::deque<State> stateSequence;
    bool isRunningState = false;  // a window is still open
    bool isResuming = false, isFromBanner = false, isQuestLock = false, isPressBackKey = false;
    std::uint32_t selectBannerId = 0;  // whose announcement opens next
    BannerData bannerData;
};

/// Keeps the place while the tutorial leads through the town.
class HomeTutorialGuildTopCtrl : public UIControllerBase {
public:
    GroupType GetGroupType() override { return GroupType::Guild; }
    void OnInitialize(HomeUIManager* uiMng, AssetLoadManager* inAssetLoadManager) override;
    void OnBackKey() override {}
    void OnDelete() override;
};
