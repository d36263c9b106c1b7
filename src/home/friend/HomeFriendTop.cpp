/*
 * Builds the friend menu and the invitation screen. The menu's buttons open other screens through
 * SceneHome, and two of them carry a badge with the number of new entries. The invitation screen
 * either opens a messenger page or copies a text to the clipboard, depending on how the player
 * signed in. Both screens darken the common background in Init and restore it in Finish.
 */
#include "home/friend/HomeFriendTop.h"

#include "app/AppDelegator.h"
#include "engine/Device.h"
#include "engine/Strings.h"
#include "framework/AndroidPluginHelper.h"
#include "framework/ConstConfig.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/town/SceneHome.h"
#include "platform_sdk/binding/AuthManager.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeFriendTop", HomeFriendTop)
REGISTER_TEMPLATE("UI/Home/HomeFriendCall", HomeFriendCall)

using namespace Ostravins;

void HomeFriendTop::Init(SceneHome* home) {
    using News = OstravinsSystemUtil::NewsCategory;
    Object()->SetActive(true);
    SetHeaderProfileActive();
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    // Gives each button its label and its action in one go; the text is a message key.
    const auto setup = [home](FlipButton* button, const char* text, const std::function<void()>& open) {
        button->SetButtonText(MessageText(text));
        button->Setup(engine::Bind(home, open));
    };
    /// What is new counts as seen once its list opens.
    const auto toList = [home](FriendDispType type, engine::Text* badge = nullptr) {
        // Everything is captured by value, since this runs on a button press, long after Init and
        // its locals are gone.
        return [home, type, badge] {
            home->ToFriendList(type);
            // The NG button passes no badge. Hiding the parent takes the whole badge away, not
            // just its number.
            if (badge) badge->Object()->Parent()->SetActive(false);
        };
    };
    setup(invitation, "Msg_Friend_10001100", [home] { home->ToFriendCall(); });
    setup(friends, "Msg_Friend_10001200", toList(FriendDispType::List, newFriend));
    setup(search, "Msg_Friend_10001300", [home] { home->ToFriendSearch(); });
    setup(request, "Msg_Friend_10001400", toList(FriendDispType::Request, newRequest));
    // Blocked players have no news, so this button goes without a badge.
    setup(ng, "Msg_Friend_10001500", toList(FriendDispType::NG));
    // Pairs each badge with the news that it counts. A count of 3 shows "3", while 0 hides the
    // badge. The counts are read again each time Init runs.
    for (const auto& [badge, news] :
         {std::pair(newFriend.Get(), News::NewFriend), std::pair(newRequest.Get(), News::RequestFriend)}) {
        const std::uint32_t count = OstravinsSystemUtil::GetNewBatch(news);
        badge->SetText(std::to_string(count));
        badge->Object()->Parent()->SetActive(count != 0);
    }
    SetSideInStartPosition();
}

void HomeFriendTop::Finish(SceneHome* home) {
    SetOriginalPosition();
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, false);
}

HomeFriendTopCtrl::HomeFriendTopCtrl()
    : HomeScreenCtrl(
          {.Place = GroupType::Guild, .MainUI = "HomeFriendTop", .BgState = 4, .Title = "Msg_Friend_10001000"}) {}

void HomeFriendTopCtrl::OnEnterAnimateStart() {
    HomeScreenCtrl::OnEnterAnimateStart();
    // The header gradation belongs to this menu: it comes on as the enter animation starts and
    // goes off only once the exit animation has finished.
    Home()->SetHeaderGradation(true);
}
void HomeFriendTopCtrl::OnExitAnimateFinish() {
    HomeScreenCtrl::OnExitAnimateFinish();
    Home()->SetHeaderGradation(false);
}
// Goes back to the guild top by its type, instead of by one level as the friend list does.
void HomeFriendTopCtrl::OnBackKey() { Home()->ReturnUI<HomeGuildTopCtrl>(); }

// --- invitations

void HomeFriendCall::Init(SceneHome* home) {
    Object()->SetActive(true);
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    vemoButton->SetButtonText(MessageText("Msg_Friend_10004900"));
    vemoButton->Setup(engine::Bind(home, [home] {
        // The provider is asked at the press, not in Init, so the choice follows the sign-in at
        // that moment.
        if (Morvath::AuthManager::getInstance()->getProviderId() == Morvath::AuthProvider::AuthProviderVemo) {
            const auto& boot = AppDelegator::Instance()->ConstConfigInstance()->Current();
            const std::string text = MessageText("Msg_System_10005900", engine::FormatText(boot.InviteUrl));
            // Only the invitation text is escaped. The first message holds the beginning of the
            // address, which must stay as it is, while spaces or signs in the text would otherwise
            // break it.
            engine::Device::Get().OpenPage(MessageText("Msg_System_10005800") + engine::EscapeUrl(text));
            // Leaves before the clipboard part, so only one of the two ways is taken.
            return;
        }
        // Who isn't at the messenger sends it as he likes.
        WebApi::Container::UserInfo info;
        Database::ClientDatabase::MyAccount()->GetUserInfo(info);
        std::uint32_t number = 0;
        // The user info holds the number as text; it is parsed so that the message can format it
        // as a number.
        engine::ParseNumber(std::string(info.uCode), number);
        ClipBoard::ExportString(MessageText("Msg_Friend_10004902", number));
        // Nothing else on the screen would show that something was copied.
        home->Dialog()->OpenMessageSingleDialog(MessageText("Msg_Friend_10004200"), MessageText("Msg_Friend_10004901"),
                                                MessageText("Msg_Public_10000100"), 0, DialogKey::None);
    }));
    SetSideInStartPosition();
}

void HomeFriendCall::Finish(SceneHome* home) {
    SetOriginalPosition();
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, false);
}

HomeFriendCallCtrl::HomeFriendCallCtrl()
    : HomeScreenCtrl(
          {.Place = GroupType::Guild, .MainUI = "HomeFriendCall", .BgState = 4, .Title = "Msg_Friend_10004200"}) {}
