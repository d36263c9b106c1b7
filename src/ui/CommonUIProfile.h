#pragma once

#include "engine/Camera.h"
#include "engine/Tween.h"
#include "ui/OpenWindow.h"
#include "ui/Visit.h"
#include "webapi/ProgressRecords.h"
#include "webapi/SocialRecords.h"

class ProfileUI;
class SceneBattleResult;
class SceneHome;

/// The player profile over the screens: it grows out of its mask, with a camera for the player's model.
class CommonUIProfile : public Visited {
public:
    static constexpr float OpenCloseDuration = 0.2f, OpenScale = 1, CloseScale = 0;
    static constexpr const char *ProfileUiResourceName = "UI/ProfileUI",
                                *SkillIconResourceName = "UI/Home/HomeSkillListItemObj",
                                *SkillDataListResourceName = "UI/Home/HomeSkillDataListObj";
    template <class T>
    using List = engine::List<T>;
    using UserData = Ostravins::WebApi::Container::UserData;
    using UserDataAction = engine::Callback<void(const UserData&)>;

    void CreateUiObject();
    /// Makes it ready to be filled. Whoever opened it before is told first, of the player that he knows.
    ::ProfileUI& Begin();
    /// `closed` runs once, however the profile ends: by its buttons, by the back key, or because the screen goes.
    void Open(engine::Action callback, engine::Action closed);
    void Close(engine::Action callback);
    void OnBackKey();
    /// Made when it is first asked for.
    ::ProfileUI* ProfileUI() {
        MakeContents();
        return profileUI;
    }
    /// `callback` runs with the user as the profile left him; `reqest` opens it for accepting (2) or refusing (8) a
    /// friend.
    void OpenHomeProfile(
        SceneHome* home, const UserData& userData, const List<Ostravins::WebApi::Container::UserJob>& userJobs,
        const List<Ostravins::WebApi::Container::Medal>& userMedals,
        const List<Ostravins::WebApi::Container::UserSkill>& userSkills, bool isOwnProfile,
        UserDataAction callback = nullptr, engine::Action equipCallback = nullptr,
        engine::Callback<void(std::uint32_t)> onLobbyAction = nullptr, std::uint32_t reqest = 0, bool isList = false);
    void OpenBattleResultProfile(SceneBattleResult* sbr, const UserData& userData, UserDataAction callback);
    bool IsOpen() const { return isOpen; }
    void SetModelLightActive(bool isActive);

private:
    PART(engine::SceneObject, mask);
    PART(engine::Camera, modelCamera);
    PART(engine::SceneObject, profileUIRoot);
    void MakeContents();
    void GrowTo(float scale, engine::Action callback);
    void TellOpener() { std::exchange(onClosed, nullptr)(); }
    void TakeAway();
    engine::Ref<::ProfileUI> profileUI;
    engine::Ref<engine::SceneObject> modelLight;
    engine::Action onClosed;
    engine::Event<> afterClose;
    engine::TweenHandle growing;
    OpenWindow open;
    bool isOpen = false, isClosing = false;
};
