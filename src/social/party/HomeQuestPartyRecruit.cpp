#include "social/party/HomeQuestPartyRecruit.h"

#include "app/AppDelegator.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Device.h"
#include "engine/Dressing.h"
#include "engine/Strings.h"
#include "framework/ConstConfig.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/QuestData.h"
#include "home/hall/HomeTopBackground.h"
#include "home/quest/rooms/RoomGuest.h"
#include "home/town/SceneHome.h"
#include "masterdata/TableContainer.h"
#include "social/party/PartyRecruitPlayerInfo.h"
#include "social/party/PartyRecruitTggle.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Quest.h"
#include "webapi/WebApiError.h"

REGISTER_TEMPLATE("UI/Home/HomeQuestPartyRecruit", HomeQuestPartyRecruit)

using namespace Ostravins;
using Database::ClientDatabase;
using WebApi::WebApiError;

namespace {

constexpr const char *okText = "Msg_Public_10000100", *greetingText = "Msg_Guild_10000842";
constexpr std::uint32_t vemo = static_cast<std::uint32_t>(RecruitCondition::Vemo),
                        everybody = static_cast<std::uint32_t>(RecruitCondition::All);

std::uint32_t OwnScore() {
    WebApi::Container::UserMain user;
    ClientDatabase::MyAccount()->GetUserMain(user);
    return user.score;
}

/// The one with that value goes on, and the others off.
template <class T>
void Choose(const std::vector<engine::Ref<PartyRecruitTggle>>& toggles, T value) {
    for (const auto& toggle : toggles)
        if (toggle->GetRecruitType() == static_cast<std::uint32_t>(value)) toggle->SetIsOn(true);
}

}  // namespace

void HomeQuestPartyRecruit::OnMade() {
    const auto join = [](const Toggles& toggles, engine::ToggleGroup* group) {
        for (const auto& toggle : toggles) toggle->SetGroup(group);
    };
    join(conditionToggles, conditionRow);
    join(levelToggles, levelRow);
    join(passwordToggles, passwordRow);
    join(jobTypeToggles, jobTypeRow);
    jobSelectRoot->OnClick().Add(engine::Bind(this, &HomeQuestPartyRecruit::CloseJobSelect));  // beside the window
}

// --- where it is used

void HomeQuestPartyRecruit::Init(SceneHome* homeScene) {
    home = homeScene;
    uiDialog = home->Dialog();
    if (auto* hall = home->GetUIManager()->GetBackground<HomeTopBackground>()) hall->BlackBoardActive(true);
    sheet->SetActive(true);
    if (auto* backdrop = menuBg->Object()->Get<engine::Backdrop>()) backdrop->SetEnabled(false);  // a page, no window
    blackBoard->Object()->SetActive(false);
    SetWindow(false);
    ToggleReset();
    RecReset();
    toQuest = engine::Bind(this, [this] { ToQuest(static_cast<std::uint32_t>(condition), nullptr); });
    Setup(home->TableContainer(), home->GetSpriteScriptable(SceneHome::IconType::JobIcon),
          engine::Bind(home, &SceneHome::ReturnUILevel), true, false);
    SetUserDataInfo(*ClientDatabase::MyAccount());
    SetComment(MessageText(greetingText));
    SetSideInStartPosition();
}

void HomeQuestPartyRecruit::Finish(SceneHome*) {
    Reset();
    ToggleReset();
}

bool HomeQuestPartyRecruit::IsVemoRecruit() const {
    if (PopUpRec().condition != vemo) return false;
    CommonUI::Instance()->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Guild_10034100"), MessageText("Msg_Guild_10034200"), MessageText(okText), nullptr);
    return true;
}

void HomeQuestPartyRecruit::PopUpRecruit(const RecruitInfo& rec) {
    SetPopUpRec(rec);
    ToggleSetNull();  // nobody chooses here
    SortBySeat();
    const bool isFriends = rec.condition == static_cast<std::uint32_t>(RecruitCondition::Friend);
    condition = isFriends ? RecruitCondition::Friend : RecruitCondition::All;
    Choose(conditionToggles, condition);
    for (const auto& toggle : conditionToggles) toggle->Object()->SetActive(toggle->GetRecruitType() != vemo);
    for (std::size_t i = 0; i < std::min(playersInfo.size(), rec.jobs.size()); ++i)
        playersInfo[i]->ChangeType(static_cast<RecruitJobType>(rec.jobs[i]));
    levelType = static_cast<RecruitLevelType>(rec.level);
    Choose(levelToggles, levelType);
    EnablePassword(rec.isLock, rec.pass);
    SetComment(rec.comment);
}

void HomeQuestPartyRecruit::SetCloseCallback(engine::Action callback) {
    closeButton->Setup(engine::Bind(this, [callback] { callback(); }));
}

void HomeQuestPartyRecruit::InitPopUp(SceneHome* homeScene, std::uint32_t roomID, RecruitAction callback) {
    home = homeScene;
    uiDialog = home->Dialog();
    roomId = roomID;
    blackBoard->Object()->SetActive(false);
    SetIsCreateRoom(false);
    SetWindow(true);
    toQuest = engine::Bind(this, [this, callback] { ToQuest(static_cast<std::uint32_t>(condition), callback); });
    Setup(home->TableContainer(), home->GetSpriteScriptable(SceneHome::IconType::JobIcon), nullptr, false, true);
    InObjects(nullptr);
    SetUserDataInfo(*ClientDatabase::MyAccount());
}

void HomeQuestPartyRecruit::OnPlayersChanged(UserList players) {
    CloseJobSelect();
    SetPlayers(std::move(players));
    SetUserDataInfo(*ClientDatabase::MyAccount());
}

void HomeQuestPartyRecruit::OnBackKey() {
    if (jobSelect.IsOpen()) CloseJobSelect();
    else returnBtnCallback();
}

// --- how it begins and ends

void HomeQuestPartyRecruit::Setup(TableContainer* tables, const SpriteTable& jobIcons, engine::Action returnAction,
                                  bool isSlideAction, bool isAnimActive) {
    container = tables;
    if (home) SetHeaderProfileActive();
    Object()->SetActive(true);
    aloneHint->Object()->SetActive(IsCreateRoom());
    SetTextWord(!isSlideAction);
    returnBtnCallback = std::move(returnAction);
    recruitButton->Setup(engine::Bind(this, [this] { toQuest(); }));
    passwordButton->Setup(engine::Bind(this, &HomeQuestPartyRecruit::PasswordInput));
    commentButton->Setup(engine::Bind(this, &HomeQuestPartyRecruit::CommentInput));
    SetToggleCallbacks();

    jobTypes.resize(playersInfo.size());
    for (std::size_t i = 0; i < playersInfo.size(); ++i) {
        PartyRecruitPlayerInfo& place = *playersInfo[i];
        place.Init(static_cast<int>(i), jobIcons, container, isAnimActive);
        place.SetButtonAction(engine::Bind(this, &HomeQuestPartyRecruit::JobSelectButtonAction));
        jobTypes[i] = static_cast<std::uint32_t>(place.JobType());
    }
    if (isSlideAction) SetSideInStartPosition();
}

void HomeQuestPartyRecruit::SetTextWord(bool isPopUp) {
    menuTitle->SetText(MessageText("Msg_Guild_10029700"));
    recruitButton->SetButtonText(MessageText(isPopUp ? "Msg_Public_10029000" : "Msg_Guild_10000850"));
    closeButton->SetButtonText(MessageText("Msg_Public_10001700"));
    conditionCaption->SetText(MessageText("Msg_Guild_10000810"));
    jobCaption->SetText(MessageText("Msg_Guild_10000820"));
    jobSelectCaption->SetText(MessageText("Msg_Guild_10000826"));
    warning->SetText(MessageText("Msg_Guild_10000827"));
    levelCaption->SetText(MessageText("Msg_Guild_10000830"));
    passwordCaption->SetText(MessageText("Msg_Guild_10013600"));
    commentCaption->SetText(MessageText("Msg_Guild_10013700"));
    defaultComment->SetText(MessageText(greetingText));
}

void HomeQuestPartyRecruit::SetWindow(bool isPopUp) {
    menuTitle->Object()->SetActive(isPopUp);
    closeButton->Object()->SetActive(isPopUp);
    engine::SceneObject* panel = menuBg->Object();
    panel->SetSizeDelta({panel->SizeDelta().x, isPopUp ? menuPopSize : menuSize});
    engine::SceneObject* button = recruitButton->Object();
    button->SetAnchoredPosition({isPopUp ? recBtPos : 0, button->AnchoredPosition().y});
}

void HomeQuestPartyRecruit::Reset() {
    Object()->SetActive(false);
    SetOriginalPosition();
    CloseJobSelect();
    for (const auto& place : playersInfo) place->SetPopIcon(false);
}

void HomeQuestPartyRecruit::ToggleReset() {
    ToggleSetNull();
    for (const Toggles* toggles : {&conditionToggles, &levelToggles, &passwordToggles, &jobTypeToggles})
        toggles->front()->SetIsOn(true);
    for (const auto& place : playersInfo) place->ChangeType(RecruitJobType::All);
    SetComment("");
    inputPassword->SetText("");
}

void HomeQuestPartyRecruit::RecReset() {
    condition = RecruitCondition::All;
    jobTypes.assign(playersInfo.size(), static_cast<std::uint32_t>(RecruitJobType::All));
    levelType = RecruitLevelType::All;
    EnablePassword(false, "");
    SetComment("");
}

void HomeQuestPartyRecruit::SetToggleCallbacks() {
    const auto listen = [this](const Toggles& toggles, auto choose) {
        for (const auto& toggle : toggles)
            toggle->SetCallback(engine::Bind(this, [choose](RecruitSettingType, std::uint32_t type) { choose(type); }));
    };
    listen(conditionToggles, [this](std::uint32_t type) { condition = static_cast<RecruitCondition>(type); });
    listen(levelToggles, [this](std::uint32_t type) { levelType = static_cast<RecruitLevelType>(type); });
    listen(passwordToggles, [this](std::uint32_t type) {
        if (type == 0) EnablePassword(false, "");
        else if (!isPassword) PasswordInput();
    });
    listen(jobTypeToggles, [this](std::uint32_t type) { OnJobChosen(static_cast<RecruitJobType>(type)); });
}

void HomeQuestPartyRecruit::ToggleSetNull() {
    for (const Toggles* toggles : {&conditionToggles, &levelToggles, &passwordToggles, &jobTypeToggles})
        for (const auto& toggle : *toggles) toggle->SetCallback(nullptr);
}

// --- what the server is told

void HomeQuestPartyRecruit::ToQuest(std::uint32_t recruitState, RecruitAction callback) {
    const std::string& comment = inputComment->GetText();
    const std::string greeting = comment.empty() ? MessageText(greetingText) : comment;
    const RecruitInfo sent{
        .condition = recruitState,
        .jobs = jobTypes,
        .level = static_cast<std::uint32_t>(levelType),
        .isLock = isPassword,
        .pass = password,
        .comment = greeting};
    // Who was told through the messenger finds the room like everybody else.
    const std::uint32_t rState = (recruitState & vemo) != 0 ? (recruitState & ~vemo) | everybody : recruitState;
    const std::uint32_t rFP = levelType == RecruitLevelType::Near ? OwnScore() : 0;
    const engine::List<std::uint32_t> rFlags = jobTypes;
    if (IsCreateRoom()) {
        recruiting.Send<WebApi::Quest::QuestRecruitResponse>(
            this,
            [&](auto received, auto failed) {
                WebApi::Quest::Recruit(quest->ID, rState, rFlags, rFP, password, greeting, received, failed);
            },
            [this, sent](const WebApi::Quest::QuestRecruitResponse* answer) {
                if (answer) OnRecruited(answer->room.rNum, sent);
            },
            [this] { return CheckNgWord(); });
    } else {
        recruiting.Send<WebApi::Quest::QuestSetRecruitResponse>(
            this,
            [&](auto received, auto failed) {
                WebApi::Quest::SetRecruit(
                    roomId, rState, rFlags, rFP, password, greeting, quest->FinishDate, received, failed);
            },
            [this, sent, callback](const WebApi::Quest::QuestSetRecruitResponse* answer) {
                if (!answer) return;
                SetPopUpRec(sent);
                callback(sent);
            },
            [this] { return CheckNgWord(); });
    }
}

void HomeQuestPartyRecruit::OnRecruited(std::uint32_t roomNumber, const RecruitInfo& sent) {
    SetPopUpRec(sent);
    BattleDataContainer::battleType = BattleType::Quest;
    BattleDataContainer::IsIntermediatePlayer = false;
    const engine::Action enter = engine::Bind(this, [this, roomNumber, sent] {
        home->ToQuestLobby(quest, RoomGuest::RoomName(roomNumber), roomNumber, true, sent, false);
    });
    if (sent.condition == vemo) SendMessageForVemo(quest->Name, roomNumber, enter);
    else enter();
}

bool HomeQuestPartyRecruit::CheckNgWord() {
    const bool isBadWord = WebApiError::WasRefusedFor(WebApiError::Supported::NgWord);
    if (isBadWord) SetComment(MessageText(greetingText));
    uiDialog->OpenMessageSingleDialogAfterCloseMessage(
        MessageText(isBadWord ? "Msg_Public_10024400" : "Msg_Guild_10000800"),
        MessageText(isBadWord ? "Msg_Public_10024500" : "Msg_Battle_10020800"), MessageText("Msg_Public_10002500"),
        nullptr);
    return true;
}

// --- the messenger, which opens outside the game

void HomeQuestPartyRecruit::SendMessageForVemo(const std::string& questName, std::uint32_t questId,
                                               engine::Action callback) {
    constexpr double patience = 1;  // where the messenger doesn't take the game's place
    const auto& boot = AppDelegator::Instance()->ConstConfigInstance()->Current();
    const std::string text =
        MessageText("Msg_System_10012600", questName, engine::FormatText(boot.PartyRecruitUrlFormat, questId),
                    engine::FormatText(boot.InviteUrl));
    vemoSendMessageFinishedCallback = std::move(callback);
    sharing = InputMask::Lock(InputMask::LockType::ConnectingImage);  // one room is enough
    const bool isOpened = engine::Device::Get().OpenPage(MessageText("Msg_System_10005800") + engine::EscapeUrl(text));
    if (isOpened) engine::After(patience, engine::Bind(this, &HomeQuestPartyRecruit::FinishSharing));
    else FinishSharing();
}

void HomeQuestPartyRecruit::OnPause(bool paused) {
    if (!paused) FinishSharing();
}

void HomeQuestPartyRecruit::FinishSharing() {
    sharing.Release();
    std::exchange(vemoSendMessageFinishedCallback, nullptr)();
}

// --- password and comment

void HomeQuestPartyRecruit::PasswordInput() {
    uiDialog->SetInputNumberCallbak(engine::Bind(this, &HomeQuestPartyRecruit::OnPassword), engine::Bind(this, [this] {
                                        if (!isPassword) EnablePassword(false, "");
                                    }));
    uiDialog->OpenInputNumber(MessageText("Msg_Guild_10000840"), "", MessageText("Msg_Guild_10013900"), password);
}

void HomeQuestPartyRecruit::OnPassword(const std::string& text) {
    if (text.size() >= OstravinsSystemUtil::RoomPasswordMaxNum) {
        uiDialog->CloseMessageDialog();
        return EnablePassword(true, text);
    }
    EnablePassword(false, "");
    uiDialog->OpenMessageSingleDialog(MessageText("Msg_Guild_10012800"), MessageText("Msg_Guild_10012900"),
                                      MessageText(okText), engine::Bind(this, &HomeQuestPartyRecruit::PasswordInput));
}

void HomeQuestPartyRecruit::EnablePassword(bool isEnable, const std::string& pass) {
    isPassword = isEnable;
    password = isEnable ? pass : "";
    inputPassword->SetText(password);
    passwordButton->Object()->SetActive(isEnable);
    passwordToggles[isEnable ? 1 : 0]->SetIsOn(true);
}

void HomeQuestPartyRecruit::CommentInput() {
    uiDialog->SetInputMessageCallbak(
        engine::Bind(this,
                     [this](const std::string& text) {
                         uiDialog->CloseMessageDialog();
                         SetComment(text);
                     }),
        nullptr);
    uiDialog->OpenInputMessage(MessageText("Msg_Guild_10032300"), MessageText("Msg_Guild_10014000"),
                               inputComment->GetText(), "", OstravinsSystemUtil::RoomCommentMaxNum);
}

void HomeQuestPartyRecruit::SetComment(const std::string& comment) {
    inputComment->SetText(GameMessageUtil::GetReplaceRichTextString(comment, ""));
    defaultComment->Object()->SetActive(inputComment->GetText().empty());
}

// --- the party's places

void HomeQuestPartyRecruit::SetUserDataInfo(const Database::DBMyAccount& account) {
    std::vector<const UserData*> members;
    UserData me;
    if (IsCreateRoom()) {
        account.GetMyUserData(me);
        me.slot = 0;
        members.push_back(&me);
    } else {
        for (const UserData& player : Players())
            if (player.uID != 0) members.push_back(&player);
    }
    ShowMembers(members);
}

void HomeQuestPartyRecruit::ShowMembers(const std::vector<const UserData*>& members) {
    SortBySeat();
    for (std::size_t i = 0; i < playersInfo.size(); ++i) playersInfo[i]->SetNotUserData(static_cast<int>(i));
    for (const UserData* member : members)
        if (member->slot < playersInfo.size())
            // Only who leads looks for others.
            playersInfo[member->slot]->SetUserData(*member, member->uID == OstravinsSystemUtil::GetUserId());
    PlayerInfoUISort();
}

/// What is wanted is told by seat; the places lie as they were shown last.
void HomeQuestPartyRecruit::SortBySeat() {
    std::ranges::stable_sort(playersInfo, {}, [](const auto& place) { return place->Slot(); });
}

void HomeQuestPartyRecruit::PlayerInfoUISort() {
    std::ranges::stable_sort(
        playersInfo, {}, [](const auto& place) { return std::pair(place->tStart(), place->Slot()); });
    for (std::size_t i = 0; i < playersInfo.size(); ++i) {
        playersInfo[i]->SetIndex(static_cast<int>(i));
        if (i < playerSlot.size()) playersInfo[i]->SetSlotParent(playerSlot[i]);
    }
}

void HomeQuestPartyRecruit::JobSelectButtonAction(int index) {
    const PartyRecruitPlayerInfo& place = *playersInfo[static_cast<std::size_t>(index)];
    selectIndex = index;
    selectSlot = place.Slot();
    Choose(jobTypeToggles, place.JobType());
    OpenJobSelect();
    playersInfo[static_cast<std::size_t>(index)]->SetPopIcon(true);
}

void HomeQuestPartyRecruit::OpenJobSelect() {
    jobSelect.OpenOver(
        jobSelectRoot->Object(), jobSelectWindow->Object(), engine::Bind(this, &HomeQuestPartyRecruit::CloseJobSelect));
}

void HomeQuestPartyRecruit::OnJobChosen(RecruitJobType type) {
    CloseJobSelect();
    if (selectIndex == 0) return;  // the leader's own place
    playersInfo[static_cast<std::size_t>(selectIndex)]->ChangeType(type);
    jobTypes[static_cast<std::size_t>(selectSlot)] = static_cast<std::uint32_t>(type);
}

void HomeQuestPartyRecruit::CloseJobSelect() {
    if (!jobSelect.IsOpen()) return;
    playersInfo[static_cast<std::size_t>(selectIndex)]->SetPopIcon(false);
    jobSelect.Close();
}
