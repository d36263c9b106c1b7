// What the profile lets a player do with the one it shows, and change of his own.

#include <algorithm>

#include "gameplay_common/FriendSendType.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/StoreAnswer.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableContainer.h"
#include "social/profile/ProfilePlayerStatus.h"
#include "social/profile/ProfileUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Friend.h"
#include "webapi/Player.h"
#include "webapi/User.h"
#include "webapi/WebApiError.h"

using namespace Ostravins;
using Database::ClientDatabase;
using WebApi::WebApiError;
namespace Friend = WebApi::Friend;
namespace User = WebApi::User;

namespace {

constexpr const char *friendTitle = "Msg_Friend_10003100", *okText = "Msg_Public_10000100",
                     *backText = "Msg_Public_10002500", *reportTitle = "Msg_Friend_10005000",
                     *nameTitle = "Msg_Guild_10024600", *cannotUse = "Msg_Public_10024400",
                     *badWord = "Msg_Public_10024500";

/// Friends and blocked players both: so many can be on one list.
int ListLimit(const TableContainer& tables) {
    const auto defines = tables.All<Master::SystemDefinesMaster>();
    return defines.empty() ? 0 : defines.front().FriendCount;
}

/// The keys of all records, one after the other, as lists of deleted ones have them.
template <class T, class... Key>
engine::List<std::int64_t> KeysOf(const engine::List<T>& records, Key T::*... keys) {
    std::vector<std::int64_t> all;
    for (const T& record : records) (all.push_back(record.*keys), ...);
    return all;
}

void StoreBlocked(const User::UserSetNgResponse& answer, bool isNg) {
    using Database::DBMyNgUserList;
    using namespace WebApi::Container;
    DBMyNgUserList* blocked = ClientDatabase::MyNgUserList();
    if (answer.updatednglist == 1)
        isNg ? blocked->OverwriteUserDatas(answer.nglist)
             : blocked->DeleteUserDatas(KeysOf(answer.nglist, &UserData::uID));
    if (answer.updateduJobs == 1)
        isNg ? blocked->OverwriteUserJobs(answer.uJobs)
             : blocked->DeleteUserJobs(KeysOf(answer.uJobs, &UserJob::uID, &UserJob::jID));
    if (answer.updateduMedals == 1)
        isNg ? blocked->OverwriteUserMedals(answer.uMedals)
             : blocked->DeleteUserMedals(KeysOf(answer.uMedals, &UserMedal::uID, &UserMedal::mdID));
}

}  // namespace

void ProfileUI::Tell(const char* title, const char* word, engine::Action callback) {
    dialog->OpenMessageSingleDialogAfterCloseMessage(
        MessageText(title), MessageText(word, userName->GetText()), MessageText(okText), std::move(callback));
    question = dialog->Asked();
}

bool ProfileUI::TellRefused(const char* title, const char* word, engine::Action callback) {
    dialog->OpenMessageSingleDialogAfterCloseMessage(
        MessageText(title), MessageText(word), MessageText(backText), std::move(callback));
    question = dialog->Asked();
    return true;
}

void ProfileUI::TakeData(const List<Data>& users) {
    const auto shown = std::ranges::find(users, UserData().uID, &Data::uID);
    if (shown != users.end()) SetUserData(Data(*shown));
}

// --- friends

bool ProfileUI::IsLimitFriendCount(const char* word) {
    const int friends = ClientDatabase::MyFriend()->GetFittingUserDataCount(FriendDispType::List);
    if (friends < ListLimit(*container)) return false;
    Tell(friendTitle, word);
    return true;
}

void ProfileUI::FriendRequest(engine::Action callback) {
    if (IsLimitFriendCount("Msg_Friend_10003110")) return;
    Send(FriendSendType::Request, friendTitle, "Msg_Friend_10003102", std::move(callback));
}

void ProfileUI::FriendAgreement(engine::Action onAccesptCallback) {
    if (IsLimitFriendCount("Msg_Friend_10003112")) return;
    Send(FriendSendType::Agreement, friendTitle, "Msg_Friend_10003101", engine::Bind(this, [this, onAccesptCallback] {
             ToUpdateFriendList(engine::Bind(this, [this, onAccesptCallback] {
                 onAccesptCallback();
                 EndFriendAction();
             }));
         }));
}

void ProfileUI::FriendBlock(engine::Action callback) {
    Send(FriendSendType::Rejection, "Msg_Friend_10003103", "Msg_Friend_10003107", engine::Bind(this, [this, callback] {
             ToUpdateFriendList(engine::Bind(this, [this, callback] {
                 EndFriendAction();
                 callback();
             }));
         }));
}

void ProfileUI::OpenFriendReleaseWindow() {
    constexpr const char* title = "Msg_Friend_10003103";
    dialog->OpenMessageDoubleDialogAfterCloseMessage(
        MessageText(title), MessageText("Msg_Friend_10003104", userName->GetText()), MessageText("Msg_Friend_10003106"),
        engine::Bind(this,
                     [this] {
                         Send(FriendSendType::Release, title, "Msg_Friend_10003105", engine::Bind(this, [this] {
                                  ToUpdateFriendList(engine::Bind(this, &ProfileUI::EndFriendAction));
                              }));
                     }),
        MessageText(backText), nullptr);
    question = dialog->Asked();
}

void ProfileUI::EndFriendAction() {
    if (IsList()) FriendListUpdateCallback()(UserData());
    else CloseCallBack()();
}

void ProfileUI::Send(FriendSendType actionId, const char* title, const char* word, engine::Action callback) {
    call.SendAndStore<Friend::FriendSendResponse>(
        this,
        [&](auto received, auto failed) {
            Friend::Send(UserData().uID, static_cast<std::uint32_t>(actionId), received, failed);
        },
        [=, this](const Friend::FriendSendResponse* answer) {
            if (!answer) return;
            TakeData(answer->friends);
            // Each of the two has asked the other one.
            const bool isMutual = actionId == FriendSendType::Request && IsFriend(UserData().uID);
            Tell(title, isMutual ? "Msg_Friend_10003101" : word, callback);
            OnLobbyAction()(UserData().uID);
        },
        [=, this] { return TellRefusal(actionId, callback); });
}

bool ProfileUI::TellRefusal(FriendSendType actionId, engine::Action callback) {
    const bool isGone = WebApiError::WasRefusedFor(WebApiError::Supported::FriendSendNone);
    // By whom he was removed a moment ago.
    if (isGone && actionId == FriendSendType::Release)
        return Tell("Msg_Friend_10003103", "Msg_Friend_10003105", std::move(callback)), true;
    const char* text = FriendRefusalText(actionId);
    // Somebody else was faster, or the other one has thought better of it: the lists are to show that.
    return text && TellRefused(friendTitle, text, isGone ? std::move(callback) : engine::Action());
}

void ProfileUI::ToUpdateFriendList(engine::Action callback) {
    call.SendAndStore<Friend::FriendListResponse>(
        this, Friend::List, [callback](const Friend::FriendListResponse* answer) {
            if (answer) callback();
        });
}

// --- blocked players

bool ProfileUI::IsNgListOver(bool isError) {
    List<Data> blocked{};
    ClientDatabase::MyNgUserList()->GetUserDatas(blocked);
    if (!isError && (blocked.IsAbsent() || static_cast<int>(blocked.size()) < ListLimit(*container))) return false;
    Tell(friendTitle, "Msg_Friend_10007700");
    return true;
}

void ProfileUI::NgApi(bool isNgState) {
    if (!isNgState && IsNgListOver(false)) return;
    call.Send<User::UserSetNgResponse>(
        this,
        [&](auto received, auto failed) {
            (isNgState ? User::ClearNg : User::SetNg)(UserData().uID, received, failed);
        },
        [this, isNgState](const User::UserSetNgResponse* answer) {
            if (!answer) return;
            StoreBlocked(*answer, !isNgState);
            TakeData(answer->nglist);
            const engine::Action end = engine::Bind(this, [this, isNgState] { EndNg(!isNgState); });
            if (isNgState) Tell("Msg_Friend_10008100", "Msg_Friend_10003113", end);
            else Tell("Msg_Friend_10008000", "Msg_Friend_10003108", end);
        },
        [this, isNgState] {
            return !isNgState && WebApiError::WasRefusedFor(WebApiError::Supported::NgLimit) && IsNgListOver(true);
        });
}

void ProfileUI::EndNg(bool isNg) {
    const Data user = UserData();
    const DataAction result = ResultCloseCallBack();
    if (!isNg && IsList() && FriendListUpdateCallback()) FriendListUpdateCallback()(UserData());
    else CloseCallBack()();
    result(user);
}

void ProfileUI::OpenReportWindow() {
    constexpr int limit = 100;
    dialog->SetInputReportCallback(
        MessageText("Msg_Friend_10005400"),
        engine::Bind(this,
                     [this](const std::string& text) {
                         dialog->CloseMessageDialog(engine::Bind(this, [this, text] { ReportApi(text); }));
                     }),
        MessageText(backText), nullptr);
    dialog->OpenInputReport(MessageText(reportTitle), MessageText("Msg_Friend_10005100"),
                            MessageText("Msg_Friend_10005200") + "\n" + MessageText("Msg_Friend_10005300"), "", limit);
    question = dialog->Asked();
}

void ProfileUI::ReportApi(const std::string& reportWord) {
    if (reportWord.empty()) return Tell(reportTitle, "Msg_Friend_10007500");
    call.Send<User::UserReportResponse>(
        this, [&](auto received, auto failed) { User::Report(UserData().uID, reportWord, received, failed); },
        [this](const User::UserReportResponse* answer) {
            if (answer) Tell(reportTitle, "Msg_Friend_10005500");
        },
        [this] {
            return WebApiError::WasRefusedFor(WebApiError::Supported::NgWord) && TellRefused(cannotUse, badWord);
        });
}

// --- the player's own texts

void ProfileUI::OpenNameChangeInputWindow() {
    constexpr int limit = 8;
    OpenInput(nameTitle, userName->GetText(), "", limit,
              [this](const std::string& name) { SetPlayer(name, profPlayerStatus->Greeting()); });
}

void ProfileUI::OpenGreetingChangeInputWindow() {
    constexpr int InsertFontCount = 34;
    OpenInput("Msg_Guild_10024800", profPlayerStatus->Greeting(), "Msg_Guild_10030600", InsertFontCount,
              [this](const std::string& greeting) { SetPlayer(userName->GetText(), greeting); });
}

void ProfileUI::OpenInput(const char* title, const std::string& text, const char* emptyText, int limit,
                          std::function<void(const std::string&)> done) {
    dialog->SetInputMessageCallbak(
        engine::Bind(this,
                     [this, done](const std::string& written) {
                         // The window has to be gone before a refusal can be told.
                         dialog->CloseMessageDialog(engine::Bind(
                             this, [done, written] { done(GameMessageUtil::GetReplaceRichTextString(written, "")); }));
                     }),
        nullptr);
    dialog->OpenInputMessage(
        MessageText(title), MessageText("Msg_Public_10024300", limit), text, MessageText(emptyText), limit);
    question = dialog->Asked();
}

void ProfileUI::SetPlayer(const std::string& name, const std::string& greeting) {
    using Answer = WebApi::Player::PlayerSetResponse;
    call.SendAndStore<Answer>(
        this,
        [&](auto received, auto failed) { WebApi::Player::Set(name, 0, 0, 0, 0, 0, 0, greeting, received, failed); },
        [=, this](const Answer* answer) {
            if (!answer) return;
            userName->SetText(name);
            profPlayerStatus->SetGreeting(greeting);
        },
        [this] {
            if (WebApiError::WasRefusedFor(WebApiError::Supported::InputNone))
                return TellRefused(cannotUse, "Msg_Public_10024600");
            return WebApiError::WasRefusedFor(WebApiError::Supported::NgWord) && TellRefused(cannotUse, badWord);
        });
}
