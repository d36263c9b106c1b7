// The party: who is in it, and whom it looks for.

#include "battle/hud/BattleUI.h"
#include "battle/menus/BattleSearchPlayerView.h"
#include "battle/menus/PartyMemberMenu.h"
#include "battle/menus/PartyMenu.h"
#include "battle/players/PlayerManager.h"
#include "battle/players/RoomMembers.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/PartyType.h"
#include "realtime/ActionHistoryManager.h"
#include "social/party/HomeQuestPartyRecruit.h"
#include "ui/OpenWindow.h"

void BattleUI::MakePartyWindows(BattleSceneManager& bsm) {
    const auto make = [this]<class T>(engine::Ref<T>& window, const char* resource) {
        window = OstravinsBattleUtil::InstantiateUIObj<T>(resource, windowRoot, true);
    };
    if (IsWorldMode()) {
        make(partyMenuObject, "UI/Battle/PartyMenu");
        partyMenuObject->Init(bsm, engine::Bind(this, [this](Ostravins::PartyPlayStyle style) {
                                  hub->ActionHistoryManager()->RegistUpdatePartySettingCommand(hub->GameFrame(), style);
                                  if (auto* me = hub->PlayerManager()->MyUserInfo()) me->PlayStyle = style;
                              }));
        make(partyMemberMenuWorldObj, "UI/Battle/PartyMemberMenuWorld");
        partyMemberMenuWorldObj->Init(bsm);
        return;
    }
    make(partyMemberMenuQuestObj, "UI/Battle/PartyMemberMenuQuest");
    partyMemberMenuQuestObj->Init(bsm);
    if (BattleDataContainer::battleType != Ostravins::BattleType::Quest) return;
    make(questRecruitWindow, "UI/Home/HomeQuestPartyRecruit");
    questRecruitWindow->Init(&bsm, engine::Bind(this, [this] { partyMemberMenuQuestObj->RecruitedCallback(); }));
}

BattleWindowBase* BattleUI::PartyMemberWindow() const {
    if (partyMemberMenuWorldObj) return partyMemberMenuWorldObj;
    return partyMemberMenuQuestObj;
}

void BattleUI::UpdatePartyMemberMenu() {
    if (partyMemberMenuQuestObj && partyMemberMenuQuestObj->IsOpen()) partyMemberMenuQuestObj->UpdateMemberList();
    if (partyMemberMenuWorldObj && partyMemberMenuWorldObj->IsOpen()) partyMemberMenuWorldObj->UpdateMemberList();
}

/// What the player arranges with others stays above what opens by itself.
void BattleUI::RaisePartyWindows() {
    const auto raise = [](const engine::Component* window) {
        if (window) OpenWindow::Raise(window->Object());
    };
    raise(searchPlayerViewObject);
    raise(PartyMemberWindow());
    raise(partyMenuObject);
    raise(questRecruitWindow);
}

void BattleUI::OpenPartyMenu() { partyMenuObject->Open(false, nullptr); }
void BattleUI::OpenPartyMemberMenu(engine::Action backCallback) {
    PartyMemberWindow()->Open(false, std::move(backCallback));
}
bool BattleUI::IsOpenPartyWindow() const { return PartyMemberWindow() && PartyMemberWindow()->IsOpen(); }
void BattleUI::BackPartyWindow() { PartyMemberWindow()->Back(false); }
void BattleUI::ClosePartyWindow() {
    if (partyMenuObject && partyMenuObject->IsOpen()) partyMenuObject->Close(false);
    if (IsOpenPartyWindow()) PartyMemberWindow()->Close(false);
}
void BattleUI::SwitchLayoutPartyMenu(const PlayerManager_UserInfo& userInfo) {
    if (partyMenuObject) partyMenuObject->SwitchLayout(userInfo);
    UpdatePartyMemberMenu();
}
void BattleUI::OpenQuestRecruit(BattleSceneManager&) {
    if (questRecruitWindow) questRecruitWindow->Open();
}
