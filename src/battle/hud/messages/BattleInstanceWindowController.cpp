#include "battle/hud/messages/BattleInstanceWindowController.h"

#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/BattleInstanceWindow.h"
#include "battle/hud/messages/BattleLevelUp.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/scene/WorldPartyManager.h"
#include "social/PartyPlayerInfo.h"
#include "ui/WidgetSound.h"

REGISTER_COMPONENT(BattleInstanceWindowController)

BattleInstanceWindow* BattleInstanceWindowController::CreateWindow(const char* resourceName) {
    auto* window = OstravinsBattleUtil::InstantiateObj<BattleInstanceWindow>(resourceName, Object(), false);
    if (window) window->SetCloseCallback(engine::Bind(this, &BattleInstanceWindowController::OpenNext));
    return window;
}

void BattleInstanceWindowController::HomeInit() {
    if (IsInitialized()) return;
    isActive = true;
    normalWindow = CreateWindow("UI/Battle/BattleInstanceWindow");
}

void BattleInstanceWindowController::Init(BattleSceneManager& hub) {
    if (IsInitialized()) return;
    bsm = &hub;
    if (auto* banner = hub.BattleUI()->Object()->Find("levelUp")) levelUp = banner->Get<BattleLevelUp>();
    HomeInit();
    partylWindow = CreateWindow("UI/Battle/BattleInstancePartyWindow");
    achievementlWindow = CreateWindow("UI/Battle/BattleInstanceAchievementWindow");
    partyPlayerInfo =
        OstravinsBattleUtil::InstantiateObj<PartyPlayerInfo>("UI/PartyPlayerInfo", partylWindow->ObjRoot(), true);
    if (partyPlayerInfo)
        partyPlayerInfo->Init(
            hub.BattleUI()->GetIconScriptable(BattleUI::AssetType::JobIcon), true, hub.TableContainer());
}

void BattleInstanceWindowController::RegisterWindow(const InstanceWindowData& data) {
    if (!isActive) return;
    dataQueue.push_back(data);
    if (!activeWnd) OpenNext();
}

bool BattleInstanceWindowController::IsLevelTold() const { return levelUp && levelUp->IsTelling(); }

void BattleInstanceWindowController::OnFrame() {
    if (!activeWnd) OpenNext();
}

bool BattleInstanceWindowController::OpenWindow(const InstanceWindowData& data) {
    BattleInstanceWindow* window = nullptr;
    switch (data.WindowType) {
        case WindowType::NormalOneBtn:
        case WindowType::NormalTwoBtn: window = normalWindow; break;
        case WindowType::Party: window = ShowParty(data.ActorId) ? partylWindow.Get() : nullptr; break;
        case WindowType::AchievementOneBtn:
        case WindowType::AchievementTwoBtn: window = achievementlWindow; break;
    }
    if (!window) {
        data.BtnRejectCallback();  // who asks waits for an answer, also if the other player has left meanwhile
        return false;
    }
    activeWnd = window;
    window->SetData(data);
    window->Open();
    // A party shows at his own press, all others come by themselves.
    if (window != partylWindow) Quon::UI::PlayWidgetSound(Quon::UI::CallSound);
    return true;
}

bool BattleInstanceWindowController::ShowParty(std::uint32_t actorId) {
    const auto* user = bsm->PlayerManager()->GetUserInfo(actorId);
    if (!user || !partyPlayerInfo) return false;
    partyPlayerInfo->SetWorldUser(bsm->WorldPartyManager()->GetPartyMemberInfo(*user));
    return true;
}

void BattleInstanceWindowController::OpenNext() {
    activeWnd = nullptr;
    // Who has left the battle meanwhile must not hold up the others, nor what was settled while it waited.
    while (isActive && !activeWnd && !IsLevelTold() && !dataQueue.empty()) {
        const InstanceWindowData data = std::move(dataQueue.front());
        dataQueue.pop_front();
        if (!data.IsSettled()) OpenWindow(data);
    }
}

void BattleInstanceWindowController::Reset() {
    dataQueue.clear();
    if (activeWnd) activeWnd->Hide();
    activeWnd = nullptr;
}

void BattleInstanceWindowController::Stop() {
    isActive = false;
    Object()->SetActive(false);
}

void BattleInstanceWindowController::OnBackKey() {
    if (activeWnd) activeWnd->OnBackKey();
}
