/*
 * Lets the player copy his own number and look up another player by typing one. Init reads the own
 * number from the client database, which both Copy and Search need later. Search checks the input
 * locally first, then asks the server, and ends either in a profile window or in a message dialog.
 */
#include "home/friend/HomeFriendSearch.h"

#include "engine/Strings.h"
#include "framework/AndroidPluginHelper.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"
#include "webapi/User.h"

REGISTER_TEMPLATE("UI/Home/HomeFriendSearch", HomeFriendSearch)

using namespace Ostravins;
using WebApi::User::UserSearchResponse;

namespace {
constexpr const char *titleText = "Msg_Friend_10001300", *notFind = "Msg_Friend_10002800",
                     *notBan = "Msg_Friend_10002900";
}

void HomeFriendSearch::Init(SceneHome* homeScene) {
    // Kept for later, since the dialogs and the profile window are opened from button presses and
    // server answers, after Init is over.
    home = homeScene;
    Object()->SetActive(true);
    SetHeaderProfileActive();
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    WebApi::Container::UserInfo info;
    Database::ClientDatabase::MyAccount()->GetUserInfo(info);
    // Starts from 0, so that the number from an earlier Init is not carried along.
    uCode = 0;
    engine::ParseNumber(std::string(info.uCode), uCode);
    myText->SetText(MessageText("Msg_Friend_10002100"));
    myId->SetText(MessageText("Msg_Friend_10002600", uCode));
    otherText->SetText(MessageText("Msg_Friend_10002200"));
    warningText->SetText(GameMessageUtil::GetColorMessage(MessageText("Msg_Friend_10002400"), "green"));
    input->placeholder->SetText(MessageText("Msg_Friend_10002300"));
    ClearText();
    copyButton->SetButtonText(MessageText("Msg_Friend_10002101"));
    copyButton->Setup(engine::Bind(this, &HomeFriendSearch::Copy));
    searchButton->SetButtonText(MessageText("Msg_Friend_10002500"));
    searchButton->Setup(engine::Bind(this, &HomeFriendSearch::Search));
    SetSideInStartPosition();
}

// Undoes the side position and the dark background that Init set, and empties the input so that
// nothing old shows next time.
void HomeFriendSearch::Finish(SceneHome* homeScene) {
    SetOriginalPosition();
    homeScene->SetCommonBackground(SceneHome::CommonBgType::HideBlack, false);
    ClearText();
}

void HomeFriendSearch::ClearText() { input->SetText(""); }

void HomeFriendSearch::Tell(const char* title, const char* word) {
    home->Dialog()->OpenMessageSingleDialog(
        MessageText(title), MessageText(word), MessageText("Msg_Public_10000100"), 0, DialogKey::None);
}

void HomeFriendSearch::Copy() {
    // Padded with zeros to nine digits: 12345 is copied as "000012345".
    ClipBoard::ExportString(engine::FormatText("{0:D9}", uCode));
    Tell("Msg_Friend_10007800", "Msg_Friend_10007900");
}

/// What was typed stays: most often one digit is wrong.
void HomeFriendSearch::SearchFailure(const char* word) { Tell(titleText, word); }

void HomeFriendSearch::Search() {
    std::uint32_t wanted = 0;
    // The checks run from cheap to costly, and each ends the search with a message of its own.
    // Empty input is told apart from input that isn't a number, and the latter gets the same
    // message as a number that nobody has.
    if (input->GetText().empty()) return SearchFailure("Msg_Friend_10002700");
    if (!engine::ParseNumber(input->GetText(), wanted)) return SearchFailure(notFind);
    // The player's own number is turned down here and never sent.
    if (wanted == uCode) return SearchFailure(notBan);
    // The number is captured by value, because it is a local of this method. The last handler
    // shows the same message for a failed call as for the player's own number.
    search.Send<UserSearchResponse>(
        this, [wanted](auto received, auto failed) { WebApi::User::Search(wanted, received, failed); },
        [this](const UserSearchResponse* answer) {
            if (!answer) return;
            // An empty result is a normal answer, not a failure, and front() must not be called on
            // it.
            if (answer->users.empty()) return SearchFailure(notFind);
            const auto& user = answer->users.front();
            // The answer carries jobs and medals in separate lists, so those of this user are
            // picked out by his id.
            CommonUI::Instance()->CommonProfileUI()->OpenHomeProfile(
                home, user, OstravinsSystemUtil::FindUserIdJobDatas(user.uID, answer->uJobs),
                OstravinsSystemUtil::FindUserIdMedalDatas(user.uID, answer->uMedals), engine::Absent, false);
        },
        [this] { return SearchFailure(notBan), true; });
}

HomeFriendSearchCtrl::HomeFriendSearchCtrl()
    : HomeScreenCtrl({.Place = GroupType::Guild, .MainUI = "HomeFriendSearch", .BgState = 4, .Title = titleText}) {}
