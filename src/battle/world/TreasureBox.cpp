/*
 * Carries a chest from closed to opened and hands out what is in it. Init and Activate prepare it,
 * a touch leads to GetReward either directly or through the key window, and RecoverBox gets there
 * silently. isTouch stops repeated touches until the player steps away, inProcess covers the time
 * a window is open, and isActive tells whether the chest can still be opened. The model is
 * optional throughout: the state changes without it and is shown once a model is set.
 */
#include "battle/world/TreasureBox.h"

#include <algorithm>

#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/BattleScreenTapAction.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/world/TreasureBoxObject.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "realtime/ActionHistoryManager.h"
#include "story/daily/DailyMissionManager.h"
#include "webapi/ClientDatabase.h"

REGISTER_COMPONENT(TreasureBox)

using Ostravins::Database::ClientDatabase;

void TreasureBox::Init(std::uint8_t areaId, std::uint8_t pointId, TreasureBoxObject* model) {
    SetAreaId(areaId), SetPointId(pointId);
    modelObject = model;
    isTouch = inProcess = false;
    curState = State::Close;
}

void TreasureBox::Activate(std::vector<TreasureItem> items, bool isClosed, bool isNeedKey) {
    itemList = std::move(items);
    SetIsNeedKey(isNeedKey);
    // A chest that was opened earlier is neither active nor touchable, but it keeps its items.
    isActive = isClosed;
    SetTouchable(isClosed);
    if (isClosed) CloseTreasureBox();
    else OpenTreasureBox();
}

void TreasureBox::SetModelObject(TreasureBoxObject* model) {
    modelObject = model;
    if (!model) return;
    // A model that comes later takes on the present state: an open chest goes straight to its open
    // pose instead of playing the opening again.
    if (curState == State::Open) model->OpenIdle();
    else model->Idle();
}

void TreasureBox::CloseTreasureBox() {
    if (modelObject) modelObject->Idle();
    curState = State::Close;
}

void TreasureBox::OpenTreasureBox() {
    if (modelObject) modelObject->Open();
    curState = State::Open;
}

void TreasureBox::TouchTreasureBox(BattleSceneManager& hub) {
    // Both flags are needed: stepping away clears isTouch while the key window may still be open,
    // and inProcess then prevents a second window.
    if (isTouch || inProcess) return;
    isTouch = true;
    if (IsNeedKey()) AskForKey(hub);
    else GetReward(hub, false);
}

void TreasureBox::AskForKey(BattleSceneManager& hub) {
    auto& ui = *hub.BattleUI();
    ui.TapAction()->OnPointerUp();
    Ostravins::Master::SystemDefinesMaster system;
    // Leaves before inProcess is set, so no flag is left waiting for a window that was never
    // opened.
    if (!hub.TableContainer()->GetSystemDefines(system)) return;
    engine::List<Ostravins::WebApi::Container::Item> items;
    ClientDatabase::MyAccount()->GetSpecialItems(items);
    const auto key = std::ranges::find(items, system.MagicKeyID, &Ostravins::WebApi::Container::Item::iID);
    // A key that is not in the bag at all counts the same as a record with 0 left.
    const std::uint32_t keys = key == items.end() ? 0 : key->num;
    constexpr const char *title = "Msg_Battle_10009800", *question = "Msg_Battle_10009900",
                         *yes = "Msg_Public_10000200", *no = "Msg_Public_10000300", *noKey = "Msg_Battle_10010000",
                         *ok = "Msg_Public_10000100";
    inProcess = true;
    // Shared by the notice without keys and by the answer no. Neither clears isTouch, so the
    // player has to step away before the chest asks again.
    const auto end = engine::Bind(this, [this] { inProcess = false; });
    if (keys == 0) return ui.OpenOneButtonWindow(MessageText(noKey), MessageText(ok), end, MessageText(title), true);
    // Takes a copy of the key record, because items ends with this method while the window is
    // still open. It is mutable so that the copy can be counted down.
    auto use = [this, bsm = engine::Ref(&hub), left = *key]() mutable {
        inProcess = false;
        // If the battle has gone in the meantime, no reward is given and no key is used.
        if (!bsm) return;
        GetReward(*bsm, false);
        --left.num;
        // Only this record: all others of the bag stay as they are.
        ClientDatabase::MyAccount()->OverwriteItems({left});
    };
    // With 5 keys the question gets 1, 5 and 4: the price, what is there and what would be left.
    // keys is at least 1 here, so the unsigned subtraction cannot wrap.
    ui.OpenTwoButtonWindow(MessageText(question, 1, keys, keys - 1), MessageText(yes), MessageText(no),
                           engine::Bind(this, std::move(use)), end, MessageText(title), false);
}

void TreasureBox::OnTriggerExit(engine::Collider&) {
    // Once the chest has been opened, isActive is false and leaving no longer resets the touch.
    if (isActive) isTouch = false;
}

/// With their names: the message tells what was in it.
std::vector<RewardUtil::RewardData> TreasureBox::Rewards(BattleSceneManager& hub) const {
    std::vector<RewardUtil::RewardData> rewards;
    const TableContainer& tables = *hub.TableContainer();
    switch (BattleDataContainer::battleType) {
        case Ostravins::BattleType::Quest:
            // In a quest the chest's own items count, and each adds one entry that GetRewardData
            // fills in place.
            for (const TreasureItem& item : itemList)
                RewardUtil::GetRewardData(
                    tables, item.itemId, item.itemNum, static_cast<Ostravins::RewardCategory>(item.itemCategory), 1,
                    false, true, rewards.emplace_back());
            break;
        case Ostravins::BattleType::World: {
            Ostravins::Master::WorldBattleList world;
            BattleSceneManager::Sheet<Ostravins::Master::WorldBattleList> sheet;
            if (!hub.TryGetWorldBattleList(hub.StageId(), world, sheet)) break;
            const auto boxes = world.TreasureListValue(*sheet);
            // Points count from 1 and the list from 0, so point 3 reads entry 2. Point 0 gives -1,
            // which becomes a huge unsigned value and is caught by the check below.
            const auto index = static_cast<std::size_t>(PointId() - 1);
            if (index >= boxes.size()) break;
            RewardUtil::GetRewardBoxData(tables, boxes[index], false, true, rewards);
            // One box can hold several rewards, and each is marked with the id of the box it came
            // from.
            for (auto& reward : rewards) reward.WorldTreasureId = boxes[index];
            break;
        }
        default: break;
    }
    return rewards;
}

void TreasureBox::GetReward(BattleSceneManager& hub, bool isSilent) {
    OpenTreasureBox();
    // Closed to further touches before anything is handed out.
    isActive = false;
    SetTouchable(false);
    const auto rewards = Rewards(hub);
    // Runs for silent recovery too, so a returning player gets the treasures back in the battle's
    // list.
    if (auto* treasures = hub.BattleTreasureManager(); treasures && !rewards.empty()) treasures->AddTreasure(rewards);
    if (isSilent) return;  // what was found before a break has been counted
    if (auto* missions = hub.DailyMissionManager(); missions && !rewards.empty()) missions->GetReward(rewards);
    std::vector<std::string> lines;
    for (const auto& reward : rewards) lines.push_back(RewardUtil::GetRewardMessage(reward));
    if (hub.BattleUI()) hub.BattleUI()->RegisterCommonMessages(lines, true);
    // Recorded only for a fresh opening; a recovered chest has already returned above.
    hub.ActionHistoryManager()->RegistTreasureBoxCommand(hub.GameFrame(), hub.GameTime(), AreaId(), PointId());
    hub.OnTreasureBox(*Object());
}
