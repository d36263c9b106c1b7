// The lobby's screen: its texts, buttons and windows.

#include "home/lobby/HomeQuestLobbyUI.h"

#include <algorithm>

#include "battle/hud/messages/BattleInstanceMessageController.h"
#include "battle/hud/messages/BattleInstanceWindowController.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Assets.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "realtime/HomeQuestRelay.h"
#include "social/ChatManager.h"
#include "social/party/HomeQuestPartyRecruit.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeQuestLobby", HomeQuestLobbyUI)

using Ostravins::OstravinsSystemUtil;
using Ostravins::Database::ClientDatabase;

HomeQuestLobbyUI::HomeQuestLobbyUI() = default;
HomeQuestLobbyUI::~HomeQuestLobbyUI() = default;

void HomeQuestLobbyUI::SetRecruit(const RecruitInfo& info, bool isChange) {
    using Who = Ostravins::RecruitCondition;
    constexpr auto allJobs = static_cast<std::uint32_t>(Ostravins::RecruitJobType::All);
    if (info.jobs.empty()) return;
    recruitInfo = info;
    const auto who = static_cast<Who>(info.condition & ~static_cast<std::uint32_t>(Who::Password));
    const bool isAnyJob = std::ranges::all_of(info.jobs, [](std::uint32_t job) { return job == allJobs; });
    condition->SetText(who == Who::All      ? MessageText("Msg_Guild_10000911")
                       : who == Who::Friend ? MessageText("Msg_Guild_10000912")
                       : who == Who::Vemo   ? MessageText("Msg_Guild_10000913")
                                            : "");
    jobComp->SetText(MessageText(isAnyJob ? "Msg_Guild_10000914" : "Msg_Guild_10000915"));
    levelRest->SetText(MessageText(info.level == 0 ? "Msg_Guild_10000916" : "Msg_Guild_10000917"));
    lockText->SetText(MessageText(info.isLock ? "Msg_Public_10002801" : "Msg_Public_10002800"));
    if (isChange) SendChangeRecruit(info);
}

void HomeQuestLobbyUI::SendChangeRecruit(const RecruitInfo& info) {
    if (Socket* socket = Joined()) socket->SendRecruit(info);
}

void HomeQuestLobbyUI::CreateRecruit(const engine::Template& recruit) {
    if (!PartyRecruit) {
        PartyRecruit = recruit.Make<HomeQuestPartyRecruit>(recruitPage);
        PartyRecruit->SetParent(recruitPage);
    }
    recruitPage->SetActive(false);
}

void HomeQuestLobbyUI::Init(SceneHome* homeScene) {
    const bool isBack = away != Away::No;
    isStart = isDisconnected = hasBegun = isWorld = false;
    CommonUI::Instance()->Header()->SetPositionLES(HomeUIHeader::LtdRootPosType::Lobby);
    constexpr float width = 720;
    if (instanceMsgCtl->IsInitialized()) instanceMsgCtl->Reset();
    instanceMsgCtl->Init(width);
    instanceWindowCtrl->HomeInit();
    if (!isBack) instanceWindowCtrl->Reset(), questions = 0, unread.clear();  // else he may still be asked something
    SetTexts();
    HomeLobbyBase::Init(homeScene);
    if (room && !isBack) hasLead = room->isRoomCreate;
    SetUpButtons();
    if (!room) return TellKick();  // while he was in another screen
    if (isBack) return ComeBack();
    SetUpDetail();
    EnterRoom();
}

void HomeQuestLobbyUI::SetTexts() {
    const auto title = [](engine::Text* text, const char* name) {
        text->SetText(GameMessageUtil::GetAccsentMessage(MessageText(name)));
    };
    lockTitle->SetText(MessageText("Msg_Guild_10025200"));
    playerCountTitle->SetText(MessageText("Msg_Guild_10030500"));
    title(conditionTitle, "Msg_Guild_10000810");
    title(jobTitle, "Msg_Guild_10000820");
    title(levelTitle, "Msg_Guild_10000830");
}

void HomeQuestLobbyUI::SetUpButtons() {
    SetUpButton(releaseRoom, "Msg_Guild_10014100", engine::Bind(this, &HomeQuestLobbyUI::ReleaseRoom));
    SetUpButton(leaveRoom, "Msg_Guild_10014100", engine::Bind(this, &HomeQuestLobbyUI::Leave));
    SetUpButton(toQuestButton, "Msg_Guild_10014900", engine::Bind(this, &HomeQuestLobbyUI::CheckRealityConfirm));
    SetUpButton(toReady, "Msg_Guild_10015000", engine::Bind(this, [this] { SetMyReady(true); }));
    SetUpButton(toPrepared, "Msg_Guild_10015100", engine::Bind(this, [this] { SetMyReady(false); }));
    SetButton(hasLead);
    SetButtonsUsable(false);
}

void HomeQuestLobbyUI::SetButton(bool isRoomHost) {
    leaveRoom->Object()->SetActive(!isRoomHost);
    releaseRoom->Object()->SetActive(isRoomHost);
    toReady->Object()->SetActive(!isRoomHost);
    toPrepared->Object()->SetActive(false);
    toQuestButton->Object()->SetActive(isRoomHost);
    OstravinsSystemUtil::SetButtonEnabled(*recruitButton, isRoomHost);
    recruitButton->Setup(engine::Bind(this, &HomeQuestLobbyUI::OpenRecruit));
}

void HomeQuestLobbyUI::SetButtonsUsable(bool isUsable) {
    AllButtonActive(isUsable && !toPrepared->Object()->IsActiveSelf());
    OstravinsSystemUtil::SetButtonEnabled(*toReady, isUsable);
}

void HomeQuestLobbyUI::AllButtonActive(bool isActive) {
    HomeLobbyBase::AllButtonActive(isActive);
    OstravinsSystemUtil::SetButtonEnabled(*leaveRoom, isActive);
}

void HomeQuestLobbyUI::SetMyReady(bool isReady) {
    toReady->Object()->SetActive(!isReady);
    toPrepared->Object()->SetActive(isReady);
    AllButtonActive(!isReady);
    SendStatus(MyStatus());
    UpdatePlayers(false);
}

void HomeQuestLobbyUI::CheckRealityConfirm() {
    if (!isStart) return;
    if (CheckReady()) return sceneHome->OnPusehdToQuestButton();
    CommonUI::Instance()->SetLimitedEffectStatusActive(false);
    sceneHome->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Guild_10015200"), MessageText("Msg_Guild_10015300"), MessageText("Msg_Public_10000100"),
        engine::Bind(this, [] { CommonUI::Instance()->SetLimitedEffectStatusActive(true); }));
}

void HomeQuestLobbyUI::UpdateLogic() {
    if (room) room->Chat.UpdateLogic();
    if (!unread.empty() && !instanceMsgCtl->IsHidden())
        for (const std::string& message : std::exchange(unread, {})) OnInstanceMessage(message, nullptr);
    instanceMsgCtl->UpdateLogic();
    QuestLobbyBase::UpdateLogic();
}

bool HomeQuestLobbyUI::IsKnownOtherwise() const {
    Ostravins::WebApi::Container::UserMain me;
    ClientDatabase::MyAccount()->GetUserMain(me);
    const UserData* known = room ? room->FindUser(static_cast<std::uint32_t>(MyViewerId())) : nullptr;
    return known && (known->fmID != me.fmID ||
                     known->uName.Get() != GameMessageUtil::GetReplaceRichTextString(me.uName.Get(), ""));
}

void HomeQuestLobbyUI::OnMyselfChanged() {
    if (IsKnownOtherwise()) TellOfMyself();
}

void HomeQuestLobbyUI::Finish(SceneHome* homeScene) {
    CommonUI::Instance()->Header()->SetPositionLES(HomeUIHeader::LtdRootPosType::Common);
    HomeLobbyBase::Finish(homeScene);
    instanceMsgCtl->Reset();
    PartyRecruit->ToggleReset();
    PartyRecruit->RecReset();
    if (away != Away::No) return;
    DeleteAllPlayers();
    avatarDatas.clear();
    if (room) {  // he was called away
        LeaveRoom(nullptr);
        EndRoom(Exit::Left);
    }
    CommonUI::Instance()->SetFooterActive(true);
}

void HomeQuestLobbyUI::OnBackKey() {
    if (releaseRoom->Object()->IsActive()) return ReleaseRoom();
    if (leaveRoom->Object()->IsActive() && leaveRoom->IsEnabled()) Leave();
}

// --- whom it looks for

void HomeQuestLobbyUI::OpenRecruit() {
    PartyRecruit->SetPopUpRec(recruitInfo);
    if (PartyRecruit->IsVemoRecruit()) return;
    SetMaskActive(true);
    PartyRecruit->SetPlayers(room->UserDatas());
    PartyRecruit->SetQuest(quest);
    PartyRecruit->PopUpRecruit(recruitInfo);
    PartyRecruit->SetCloseCallback(engine::Bind(this, &HomeQuestLobbyUI::CloseRecruit));
    PartyRecruit->InitPopUp(sceneHome, room->Number, engine::Bind(this, [this](const RecruitInfo& chosen) {
                                CloseRecruit();
                                SetRecruit(chosen, true);
                            }));
    OpenFooter(PartyRecruit->Object(), engine::Bind(this, &HomeQuestLobbyUI::CloseRecruit));
}

void HomeQuestLobbyUI::CloseRecruit() {
    CloseFooter(engine::Bind(this, [this] {
        PartyRecruit->Reset();
        SetMaskActive(false);
    }));
}

// --- notices

void HomeQuestLobbyUI::OnInstanceMessage(const std::string& message, engine::Action callback) {
    if (!Object()->IsActive()) return;  // in another screen he would wait for a message that doesn't play
    if (!callback && instanceMsgCtl->IsHidden()) return unread.push_back(message);  // behind it nobody reads
    // The message may be taken away before it has played; the lock goes with its callback then.
    const auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage);
    instanceMsgCtl->RegisterMessage(message, engine::Bind(this, [lock, callback] {
                                        lock->Release();
                                        callback();
                                    }));
}
