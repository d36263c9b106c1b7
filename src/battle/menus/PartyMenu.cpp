#include "battle/menus/PartyMenu.h"

#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/players/RoomMembers.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/scene/WorldPartyManager.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/PartyType.h"
#include "realtime/ActionHistoryManager.h"
#include "ui/BaseToggle.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Battle/PartyMenu", PartyMenu)

using Ostravins::PartyOrderType;

namespace {

constexpr const char* soloCaptions[] = {
    "Msg_Battle_10016700", "Msg_Battle_10016800", "Msg_Battle_10016900", "Msg_Battle_10017000"};
constexpr const char* partyCaptions[] = {"Msg_Battle_10017100", "Msg_Battle_10017200"};
// What each style means, alone and in a party.
constexpr const char* soloStyles[] = {
    "Msg_Battle_10017300", "Msg_Battle_10017400", "Msg_Battle_10017500", "Msg_Battle_10017600"};
constexpr const char* partyStyles[] = {
    "Msg_Battle_10017700", "Msg_Battle_10017800", "Msg_Battle_10017500", "Msg_Battle_10017600"};

}  // namespace

void PartyMenu::Init(BattleSceneManager& hub, engine::Callback<void(PartyPlayStyle)> onStyleChanged) {
    BattleWindowBase::Init(hub);
    changeStyleCallback = std::move(onStyleChanged);
    title->SetText(MessageText("Msg_Battle_10001800"));
    playStyleText->SetText(MessageText("Msg_Battle_10016600"));
    memberAtenttionText->SetText(MessageText("Msg_Battle_10017900"));
    curPlayStyeText->SetText(MessageText(soloStyles[0]));
    SetToggles(soloToggles, soloCaptions);
    SetToggles(partyToggles, partyCaptions);
    for (const auto& toggle : soloToggles) toggle->SetGroup(soloRow);
    for (const auto& toggle : partyToggles) toggle->SetGroup(partyRow);
    soloToggles.front()->SetIsOn(true);
    partyRow->Object()->SetActive(false);

    const auto setUp = [this](FlipButton& button, const char* text, auto action) {
        button.SetButtonText(MessageText(text));
        button.Setup(engine::Bind(this, action));
    };
    setUp(*partyInfoBtn, "Msg_Battle_10018000", &PartyMenu::OnPartyInfoBtn);
    setUp(*playerSearchBtn, "Msg_Battle_10018100", &PartyMenu::SearchPlayerBtnCallback);
    setUp(*friendRequestBtn, "Msg_Battle_10018200", &PartyMenu::UpdateFriendListCallback);
    setUp(*leavePartyBtn, "Msg_Battle_10014300", &PartyMenu::OnPartyLeave);
    leaderLabel->Object()->SetActive(false);
    memberAtenttionText->Object()->SetActive(false);
    OstravinsBattleUtil::SetButtonActive(*leavePartyBtn, false);
}

void PartyMenu::SetToggles(const Toggles& toggles, const char* const* captions) {
    for (std::size_t i = 0; i < toggles.size(); ++i) {
        toggles[i]->SetWord(MessageText(captions[i]));
        toggles[i]->SetCallback(engine::Bind(this, [this, i](bool isOn) {
            if (isOn && IsOpen()) SetPlayStyle(static_cast<PartyPlayStyle>(i));
        }));
    }
}

void PartyMenu::Open(bool doImmediate, engine::Action backCallback) {
    BattleWindowBase::Open(doImmediate, std::move(backCallback));
    if (const auto* me = bsm->PlayerManager()->MyUserInfo()) SwitchLayout(*me);
}

void PartyMenu::Close(bool doImmediate) {
    if (curPlayStyle != lastPlayStyle) changeStyleCallback(curPlayStyle);
    lastPlayStyle = curPlayStyle;
    BattleWindowBase::Close(doImmediate);
}

// --- the player's style

void PartyMenu::SetPlayStyle(PartyPlayStyle style) {
    curPlayStyle = style;
    const auto index = static_cast<std::size_t>(style);
    if (index < std::size(soloStyles))
        curPlayStyeText->SetText(MessageText((partyRow->Object()->IsActiveSelf() ? partyStyles : soloStyles)[index]));
}

/// What was touched before counts only if it was told.
void PartyMenu::SwitchLayout(const PlayerManager_UserInfo& userInfo) {
    lastPlayStyle = curPlayStyle = userInfo.PlayStyle;
    const bool isInParty = userInfo.PartyId() != 0, isMember = isInParty && !userInfo.IsLeader(),
               isFull = userInfo.PartySize() >= bsm->BattleDefine().WorldPartyMemberMax;
    const Toggles& toggles = isInParty ? partyToggles : soloToggles;
    // Who has looked for a party is in one, and only its leader closes it: the others hear of it as the menu closes.
    if (isMember || static_cast<std::size_t>(curPlayStyle) >= toggles.size()) curPlayStyle = PartyPlayStyle::Default;
    soloRow->Object()->SetActive(!isInParty);
    partyRow->Object()->SetActive(isInParty);
    playStyleText->SetText(MessageText(isMember ? "Msg_Battle_10021300" : "Msg_Battle_10016600"));
    leaderLabel->Object()->SetActive(userInfo.IsLeader());
    memberAtenttionText->Object()->SetActive(isMember);
    OstravinsBattleUtil::SetButtonActive(*leavePartyBtn, isInParty);

    const bool canChoose = !isMember && !isFull;
    const PartyPlayStyle style = curPlayStyle;
    toggles.at(canChoose ? static_cast<std::size_t>(style) : 0)->SetIsOn(true);
    for (const auto& toggle : toggles) toggle->SetInteractable(canChoose || toggle == toggles.front());
    if (isFull && !isMember) curPlayStyeText->SetText(MessageText("Msg_Battle_10021400"));
    else SetPlayStyle(style);
}

// --- the ways from here, which lead back

void PartyMenu::OnPartyInfoBtn() {
    Close(false);
    bsm->BattleUI()->OpenPartyMemberMenu(engine::Bind(this, &PartyMenu::BackCallback));
}

void PartyMenu::SearchPlayerBtnCallback() {
    Close(false);
    bsm->BattleUI()->OpenSearchPlayerView(
        BattleSearchPlayerView_ListType{}, engine::Bind(this, &PartyMenu::BackCallback));
}

void PartyMenu::UpdateFriendListCallback() {
    Close(true);
    bsm->UpdateFriendList(engine::Bind(this, [this] {
        bsm->BattleUI()->OpenFriendList(
            Ostravins::FriendDispType::Request, engine::Bind(this, &PartyMenu::BackCallback));
    }));
}

void PartyMenu::OnPartyLeave() {
    const auto* me = bsm->PlayerManager()->MyUserInfo();
    if (!me || me->PartyId() == 0) return;
    bsm->BattleUI()->OpenLeavePartyConfirmWindow(engine::Bind(this, [this] {
        bsm->ActionHistoryManager()->RegistWorldPartyOrderCommand(
            bsm->GameFrame(), static_cast<std::uint8_t>(PartyOrderType::Leave), 0, 0);
        bsm->WorldPartyManager()->LeaveParty(true);
    }));
}
