/*
 * Opens the one profile window over the home screens or the battle result, and closes it again.
 * Both ways in take the same path: Begin makes or reuses the contents, the setters fill them, Init
 * follows, and Open shows the window and lets it grow. Close shrinks it, and only the end of that
 * animation hides the window and resets the state. The tween in `growing` links these steps, since
 * Begin, Close and TakeAway finish it early.
 */
#include "ui/CommonUIProfile.h"

#include "engine/Assets.h"
#include "home/town/SceneHome.h"
#include "social/ReleaseEffect.h"
#include "social/profile/ProfileUI.h"
#include "ui/CommonUI.h"

REGISTER_COMPONENT(CommonUIProfile)

void CommonUIProfile::CreateUiObject() {
    // Repeated calls make only one light. If the template doesn't load, modelLight stays empty and
    // SetModelLightActive does nothing.
    if (modelLight) return;
    if (const auto light = engine::Resources::Load<engine::Template>("UI/ModelLight"))
        modelLight = light->Make(Object());
}

void CommonUIProfile::SetModelLightActive(bool isActive) {
    if (modelLight) modelLight->SetActive(isActive);
}

void CommonUIProfile::MakeContents() {
    if (profileUI) return;
    profileUIRoot->SetLocalScale({});  // it grows the first time, too
    const auto load = [](const char* name) { return engine::Resources::Load<engine::Template>(name); };
    profileUI = load(ProfileUiResourceName)->Make<::ProfileUI>(profileUIRoot);
    profileUI->SetUIObject(*load(SkillIconResourceName), *load(SkillDataListResourceName));
}

void CommonUIProfile::GrowTo(float scale, engine::Action callback) {
    growing = engine::Play(
        engine::Scale(profileUIRoot, {scale, scale, scale}, OpenCloseDuration)
            .OnStep(engine::Bind(this,
                                 [this] {
                                     if (profileUI) profileUI->FixScrollContentPosition(profileUIRoot->LocalScale());
                                 }))
            .OnComplete(std::move(callback)));
}

ProfileUI& CommonUIProfile::Begin() {
    engine::Complete(growing);  // the end of a close on its way would hide the new one
    MakeContents();
    TellOpener();
    BeginVisit();
    Object()->SetActive(true);
    return *profileUI;
}

void CommonUIProfile::Open(engine::Action callback, engine::Action closed) {
    isOpen = true;
    // Begin has to run before this: it tells the former opener, whose action would be lost here.
    onClosed = std::move(closed);
    open = OpenWindow(
        Object(), engine::Bind(this, &CommonUIProfile::OnBackKey), engine::Bind(this, &CommonUIProfile::TakeAway));
    mask->SetActive(true);
    SetModelLightActive(true);
    // Dialogs go to the root above Front while the profile is open; the end of Close puts them
    // back.
    CommonUI::Instance()->SetDialogRoot(CommonUI::UIRoot::ProfileFront);
    modelCamera->Object()->SetActive(true);
    // The model stands in an upright column, centred on wide screens.
    const float width = SceneHome::ModelViewWidth();
    // A width of 0.6 gives x = 0.2, so 0.2 stays free on each side; a width of 1 fills the screen.
    modelCamera->viewport = {(1 - width) / 2, 0, width, 1};
    GrowTo(OpenScale, std::move(callback));
}

void CommonUIProfile::Close(engine::Action callback) {
    if (!isOpen) return callback();
    // Stored before the test below, so that a second Close during the shrinking adds its callback
    // without starting another animation.
    afterClose.Add(std::move(callback));
    if (std::exchange(isClosing, true)) return;
    if (profileUI) profileUI->WithdrawQuestion();
    // The opener is told before Finish runs on the contents, because the home profile's action
    // reads the user out of profileUI.
    TellOpener();
    EndVisit();
    engine::Complete(growing);
    GrowTo(CloseScale, engine::Bind(this, [this] {
               if (profileUI) profileUI->Finish();
               SetModelLightActive(false);
               CommonUI::Instance()->SetDialogRoot(CommonUI::UIRoot::Front);
               Object()->SetActive(false);
               // The flags are reset before the callbacks run, so one of them may open the profile
               // again. The list is emptied first, too, so what a callback adds waits for the next
               // close.
               isOpen = isClosing = false;
               mask->SetActive(false);
               std::exchange(afterClose, {}).Raise();
           }));
    open.Leave(growing);
}

void CommonUIProfile::TakeAway() {
    Close(nullptr);
    // Finishes the shrinking at once, so the window is already hidden and the waiting callbacks
    // have run when this returns.
    engine::Complete(growing);
}

void CommonUIProfile::OnBackKey() {
    // The first press closes only an open medal dialog, the next one the profile.
    if (profileUI && profileUI->IsOpenMedalDialog()) profileUI->CloseMedalDialog();
    else Close(nullptr);
}

void CommonUIProfile::OpenHomeProfile(
    SceneHome* home, const UserData& userData, const List<Ostravins::WebApi::Container::UserJob>& userJobs,
    const List<Ostravins::WebApi::Container::Medal>& userMedals,
    const List<Ostravins::WebApi::Container::UserSkill>& userSkills, bool isOwnProfile, UserDataAction callback,
    engine::Action equipCallback, engine::Callback<void(std::uint32_t)> onLobbyAction, std::uint32_t reqest,
    bool isList) {
    Begin();
    home->SetModelLight(false, false);
    profileUI->SetEquipCallback(std::move(equipCallback));
    profileUI->SetUserData(userData);
    profileUI->SetUserJobs(userJobs);
    profileUI->SetUserMedals(userMedals);
    profileUI->SetUserSkills(userSkills);
    profileUI->SetIsOwnProfile(isOwnProfile);
    profileUI->SetRequest(reqest);
    profileUI->SetIsList(isList);
    profileUI->SetOnLobbyAction(std::move(onLobbyAction));
    // The contents are reused, so these two clear what an earlier opening may have left.
    profileUI->SetFriendListUpdateCallback(nullptr);
    profileUI->SetResultCloseCallBack(nullptr);
    profileUI->Init(home);
    profileUI->SetCloseCallBack(engine::Bind(this, [this] { Close(nullptr); }));
    Open(engine::Bind(this,
                      [] {
                          // ReleaseEffect() makes the part on first use, hence the question
                          // whether it exists.
                          if (CommonUI* common = CommonUI::Existing(); common && common->IsReleaseEffect())
                              common->ReleaseEffect()->EffectStart();
                      }),
         engine::Bind(home, [this, home, callback] {
             callback(profileUI->UserData());
             home->SetModelLight(false, true);
         }));
}

void CommonUIProfile::OpenBattleResultProfile(SceneBattleResult* sbr, const UserData& userData,
                                              UserDataAction callback) {
    Begin();
    profileUI->SetUserData(userData);
    profileUI->SetUserJobs(engine::Absent);
    profileUI->SetUserMedals(engine::Absent);
    profileUI->SetUserSkills(engine::Absent);
    profileUI->SetIsOwnProfile(false);
    profileUI->SetRequest(0);
    profileUI->SetFriendListUpdateCallback(nullptr);
    profileUI->Init(sbr);
    profileUI->SetCloseCallBack(engine::Bind(this, [this] { Close(nullptr); }));
    // The caller is told through the contents, so Open gets no closed action.
    profileUI->SetResultCloseCallBack(std::move(callback));
    Open(nullptr, nullptr);
}
