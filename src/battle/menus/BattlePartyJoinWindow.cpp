#include "battle/menus/BattlePartyJoinWindow.h"

#include "battle/hud/BattleUI.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Translated.h"
#include "gameplay_common/MessageText.h"
#include "social/PartyPlayerInfo.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(BattlePartyJoinWindow)
REGISTER_TEMPLATE("UI/Battle/PlayerInfoButton", PlayerInfoButton)

void BattlePartyJoinWindow::Init(BattleSceneManager& bsm, ChoiceAction joinCallback, ChoiceAction cancelCallback) {
    titleText->SetText(MessageText("Msg_Guild_10000700"));
    mainMsgText->SetText(MessageText("Msg_Battle_10013500"));
    cancelBtn->SetButtonText(MessageText("Msg_Public_10013802"));
    joinBtn->SetButtonText(MessageText("Msg_Battle_10013600"));
    partyPlayerInfo = OstravinsBattleUtil::InstantiateObj<PartyPlayerInfo>("UI/PartyPlayerInfo", partyInfoRoot, true);
    partyPlayerInfo->Init(bsm.BattleUI()->GetIconScriptable(BattleUI::AssetType::JobIcon), true, bsm.TableContainer());
    cancelBtn->Setup(engine::Bind(this, [this, cancelCallback] { Choose(cancelCallback); }));
    joinBtn->Setup(engine::Bind(this, [this, joinCallback] { Choose(joinCallback); }));
    joinBtn->SetClickSE(ClickSEID);
}

void BattlePartyJoinWindow::SetMember(std::span<const UserInfo* const> userInfos) {
    partyPlayerInfo->SetWorldUser(userInfos);
}

void BattlePartyJoinWindow::Open(int forIndex, const UserInfo& forUser) {
    index = forIndex;
    userInfo = forUser;
    Object()->SetActive(true);
}
void BattlePartyJoinWindow::Close() {
    index = 0;
    userInfo = UserInfo();
    Object()->SetActive(false);
}
void BattlePartyJoinWindow::Choose(const ChoiceAction& callback) {
    callback(index, userInfo);
    Close();
}

// --- a member in a list

void PlayerInfoButton::SetUp(const UserData& user, const UserJobs& userJobs, const Medals& userMedals) {
    userData = user;
    jobs = userJobs;
    medals = userMedals;
    button->Setup(engine::Bind(this, [this] { toProfile()(userData, jobs, medals); }));
    if (!kickButton) return;
    kickButton->SetButtonText(engine::Translated("キック"));
    kickButton->Setup(engine::Bind(this, [this] { toKick()(userData); }));
}

void PlayerInfoButton::SetActiveKickButton(bool isHost) {
    if (kickButton) kickButton->Object()->SetActive(isHost);
}
