#include "home/lobby/HomeLobbyBase.h"

#include "battle/hud/messages/BattleUIActionMsgManager.h"
#include "battle/players/AvatarFactory.h"
#include "engine/Assets.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/hall/HomeTopBackground.h"
#include "home/town/ScreenModes.h"
#include "social/PartyPlayerInfo.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "realtime/HomeQuestRelay.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

using Ostravins::OstravinsSystemUtil;
using Ostravins::Database::ClientDatabase;

HomeLobbyBase::HomeLobbyBase() = default;
HomeLobbyBase::~HomeLobbyBase() = default;

void HomeLobbyBase::Init(SceneHome* homeScene) {
    sceneHome = homeScene;
    CommonUI* common = CommonUI::Instance();
    common->SetLimitedEffectStatusActive(true);
    backGround = homeScene->GetUIManager()->GetBackground<HomeTopBackground>();
    if (backGround) backGround->BlackBoardActive(false);

    if (!msgManager && foodLogRoot) {
        msgManager = engine::MakeOwn<BattleUIActionMsgManager>();
        msgManager->Init(foodLogRoot);
        // Its lines begin there.
        foodLogRoot->SetAnchoredPosition({-msgManager->MessageObjectWidth() / 2, foodLogRoot->AnchoredPosition().y});
    }
    SetHeaderProfileActive();
    common->SetHeaderActive(true);
    common->SetFooterActive(false);
    common->Header()->SetToShopButton(false);
    common->Header()->SetHeaderMask(false);
    partyInfoPage->SetActive(false);
    Object()->SetActive(true);
    // Not below the lobby: it goes on while the player is in another screen.
    if (!avatarFactory) avatarFactory = AvatarFactory::CreateInstance(homeScene->Object());

    Ostravins::WebApi::Container::UserMain user;
    ClientDatabase::MyAccount()->GetUserMain(user);
    activeFoodId = user.fmID;
    if (away == Away::No) {
        for (std::size_t i = 0; i < playerFloatings.size(); ++i) {
            playerFloatings[i]->SetPlayerIndex(static_cast<int>(i));
            playerFloatings[i]->Init(homeScene, engine::Bind(this, &HomeLobbyBase::ToProfile));
        }
        foodActedViewerIdList.clear();
        foodActAppointmentList.clear();
        isEntered = false;
        alreadyAte = activeFoodId != 0;
    }
    if (away == Away::Dressing) isCreateAvator = true;

    SetUpButton(openBoardButton, "Msg_Guild_10014700", engine::Bind(this, &HomeLobbyBase::OnPushEditUI));
    SetUpButton(orderButton, "Msg_Guild_10014800", engine::Bind(this, [this] {
                    away = Away::Elsewhere;
                    sceneHome->ToFoodOrder(isWorld);
                }));
    SetUpPartyInfo();
    recruitButton->SetButtonText(MessageText("Msg_Guild_10000918"));
}

void HomeLobbyBase::SetUpButton(FlipButton* button, const char* text, engine::Action action) {
    button->SetButtonText(MessageText(text));
    button->Setup(engine::Bind(button, [action] { action(); }));
}

void HomeLobbyBase::UpdateLogic() {
    if (realtime) realtime->UpdateLogic();
    const std::uint32_t changes = ClientDatabase::MyAccount()->Changes();
    if (std::exchange(shownChanges, changes) != changes) OnMyselfChanged();
    if (msgManager) msgManager->UpdateLogic();
    PlayAppointmentFoodAct();
    PlayDrinkAction();
}

void HomeLobbyBase::Finish(SceneHome*) {
    SetOriginalPosition();
    Object()->SetActive(false);
    CloseFooter();
    CommonUI::Instance()->SetLimitedEffectStatusActive(false);
    CommonUI::Instance()->Header()->SetHeaderMask(false);
}

void HomeLobbyBase::AllButtonActive(bool isActive) {
    for (FlipButton* button : {detailButton.Get(), openBoardButton.Get(), partyInfoButton.Get(), orderButton.Get()})
        OstravinsSystemUtil::SetButtonEnabled(*button, isActive);
}

void HomeLobbyBase::SetMaskActive(bool isMaskActive) {
    CommonUI::Instance()->Header()->SetHeaderMask(isMaskActive);
    CommonUI::Instance()->SetLimitedEffectStatusActive(!isMaskActive);
}

// --- the party's window

void HomeLobbyBase::SetUpPartyInfo() {
    if (!partyInfoRoot) {
        return SetUpButton(partyInfoButton, "Msg_Guild_10029000", engine::Bind(this, [this] {
                               const auto& own = *playerFloatings.front();
                               ToProfile(own.UserData(), own.UserJobs(), own.UserMedals());
                           }));
    }
    SetUpButton(partyInfoButton, "Msg_Guild_10000720", engine::Bind(this, &HomeLobbyBase::PartyInfoCallback));
    partyInfoTitle->SetText(MessageText("Msg_Guild_10000720"));
    if (!partyPlayerInfo)
        partyPlayerInfo =
            engine::Resources::Load<engine::Template>("UI/PartyPlayerInfo")->Make<PartyPlayerInfo>(partyInfoRoot);
    partyPlayerInfo->Init(
        sceneHome->GetSpriteScriptable(SceneHome::IconType::JobIcon), true, sceneHome->TableContainer());
    partyPlayerInfo->InitFriendEffect();
    partyPlayerInfo->SetToProfile(engine::Bind(this, &HomeLobbyBase::ToProfile));
    partyPlayerInfo->SetToKick(engine::Bind(this, &HomeLobbyBase::ToKick));
    SetUpButton(partyInfoCloseButton, "Msg_Public_10001700", engine::Bind(this, &HomeLobbyBase::ClosePartyInfo));
}

void HomeLobbyBase::PartyInfoCallback() {
    PlayerInfoUpdate();
    SetMaskActive(true);
    OpenFooter(partyInfoRect->Object(), engine::Bind(this, &HomeLobbyBase::ClosePartyInfo));
}

void HomeLobbyBase::PlayerInfoUpdate() {
    if (!partyPlayerInfo) return;
    std::vector<UserData> users;
    std::vector<UserJobs> jobs;
    std::vector<Medals> medals;
    std::vector<std::uint32_t> actors;
    for (const auto& floating : playerFloatings) {
        if (floating->UserData().uID == 0) continue;
        users.push_back(floating->UserData());
        jobs.push_back(floating->UserJobs());
        medals.push_back(floating->UserMedals());
        actors.push_back(static_cast<std::uint32_t>(floating->ActorId()));
    }
    partyPlayerInfo->SetRecruit(nullptr);
    partyPlayerInfo->SetUser(users, jobs, medals, actors, IsHost());
}

void HomeLobbyBase::ClosePartyInfo() {
    SetMaskActive(false);
    CloseFooter();
}

void HomeLobbyBase::CloseAbove(engine::Action then) {
    CommonUI::Instance()->CommonProfileUI()->Close(nullptr);
    CloseFooter();
    SetMaskActive(false);
    StartRoutine(CloseLayers(std::move(then)));
}

engine::Routine HomeLobbyBase::CloseLayers(engine::Action then) {
    const InputMask::Lock lock(InputMask::LockType::NoneImage);
    HomeUIManager& screens = *sceneHome->GetUIManager();
    while (screens.GetFrontLayer().Type == HomeUIManager::LayerType::Additive) {
        if (screens.IsIdleState()) sceneHome->ReturnUILevel();  // it saves what was changed
        co_await engine::NextFrame();
    }
    sceneHome->DialogSetParent(DialogRoot());
    then();
}

// --- the ways to other screens

void HomeLobbyBase::OnPushEditUI() {
    OnSkillBtn();
    SetMaskActive(true);
    sceneHome->ToPalette(
        HomePaletteEditCtrl_ViewType::Lobby, engine::Bind(this, &HomeLobbyBase::OnPushedBoardEditCloseButton));
}

void HomeLobbyBase::OnPushedBoardEditCloseButton() {
    sceneHome->DialogSetParent(DialogRoot());
    SetMaskActive(false);
}

void HomeLobbyBase::ToProfile(const UserData& userData, const UserJobs& userJobs, const Medals& medals) {
    const bool isOwn = userData.uID == OstravinsSystemUtil::GetUserId();
    away = Away::Elsewhere;
    CommonUI::Instance()->CommonProfileUI()->OpenHomeProfile(
        sceneHome, userData, userJobs, medals, isOwn ? OstravinsSystemUtil::GetUserSkills() : engine::Absent, isOwn,
        engine::Bind(this,
                     [this](const UserData& data) {
                         if (away != Away::Dressing) away = Away::No;
                         OnProfileClosed(data);
                     }),
        engine::Bind(this,
                     [this] {
                         away = Away::Dressing;
                         sceneHome->SetIsEquipChanged(true);
                         OnDressing();
                     }),
        engine::Bind(this, [this](std::uint32_t viewerId) { FrinedRequestAction(viewerId); }));
}
