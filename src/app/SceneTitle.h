#pragma once

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "framework/StateMachine.h"

class CustomVideoPlayer;
class TitleMenu;
class UITitle;

namespace Morvath {
enum class AuthProvider : int;
}
namespace Ostravins {
class GameSoundPlayer;
}
namespace Ostravins::WebApi::Player {
struct PlayerLoginOrCreateResponse;
}

/// The title: an opening movie for those who wait, and for those who tap the way in: sign-in, login, versions,
/// unfinished battles.
class SceneTitle : public Tavro::CustomBehaviour {
public:
    enum class InputState : int { None, Start, StopVideo };
    enum class AssetBundleVersionCheckState : int { None, WabApiWaitting, RealodingMaster, ReloadedMaster };
    static constexpr float fadeTime = 1.5f, idlingTime = 15, maxVideoPlayWaitingTimeout = 4;
    static constexpr std::uint32_t titleBgmRequestId = 3100090, gameStartRequestId = 1100030,
                                   menuTapRequestId = 1100120;

    void OnPushStartButton();
    void OnPushMenuOpenButton();
    void OnClosedMenu() { isIgnoreMovie = false; }
    void OnBackKey();
    /// Back to the idle title, whatever went wrong.
    void StartUp();
    /// Tells the player, unless something has told him already.
    void LoginFailed();
    void OnLoginAtOtherDevices();
    void ToNextScene();

    void OnMade();
    void OnStart();
    void OnFrame();
    void OnDestroy();

private:
    using Signal = Quon::FiniteStateMachine::Signal;

    engine::Routine Prepare();
    void SetVolumes();
    void GoTo(void (SceneTitle::*state)(Signal)) { fsm.Transition({this, state}); }

    // --- the way in
    void VemoLoginStart(Signal signal);
    void AccessTokenExpireCheck(Signal signal);
    void AuthSignIn(Signal signal);
    void AuthReflesh(Signal signal);
    void SignInAnew();
    void AfterSignIn();
    void SetFriends(Signal signal);
    void SetPushNotification(Signal signal);
    void CheckEventVEMO(Signal signal);
    void LoginOrCreate(Signal signal);
    void AssetBundleVersionCheck(Signal signal);
    void UnfinishBattleCheck(Signal signal);
    void StoriesPlayerCheck(Signal signal);
    void SignInError(Signal signal);
    void CheckUnfinishQuestBattle(Signal signal);
    void CheckUnfinishWorldBattle(Signal signal);
    /// Without a code, the publisher's account tells who plays.
    void Login(const std::string& pcode, const std::string& pass);
    void OnLogin(const Ostravins::WebApi::Player::PlayerLoginOrCreateResponse& answer);
    void OnVersions(int master, int standard, int extra);

    // --- the idle title and its movie
    void StateTitleAnimation(Signal signal);
    void StateFadeOut(Signal signal);
    void StateVideoPlayingWait(Signal signal);
    void StateVideo(Signal signal);
    void StateFadeOutFromVideo(Signal signal);
    void FadeOut();
    /// Whoever taps while the screen fades to the movie or back from it wants to play.
    void LeaveMovie();

    PART(UITitle, uiTitle);
    PART(CustomVideoPlayer, videoPlayer);
    PART(TitleMenu, titleMenu);
    engine::Ref<Ostravins::GameSoundPlayer> sndBgmPlayer, sndCmnPlayer;
    Quon::FiniteStateMachine fsm, subFsm, animFsm;
    Morvath::AuthProvider authProvider{}, prevProviderID{};
    float waitTime = 0;
    bool isFinishFade = false, forceStopVideo = false, isIgnoreMovie = false, isReady = false;
    bool isFinishQuestCheck = false, isFinishWorldCheck = false;
    InputState inputState = InputState::None;
    AssetBundleVersionCheckState AssetBundleVersionCheckStateValue = AssetBundleVersionCheckState::None;
};
