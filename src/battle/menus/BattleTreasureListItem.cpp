#include "battle/menus/BattleTreasureListItem.h"

#include "battle/hud/BattleUI.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/ItemSetIcon.h"
#include "ui/LongPressButton.h"

REGISTER_TEMPLATE("UI/Battle/BattleTreasureListItem", BattleTreasureListItem)

void BattleTreasureListItem::Init(int maxItemCount) {
    LimitedScrollItem::Init(maxItemCount);
    SetSelect(false);
    if (!icon) icon = engine::Build<itemSetIcon>(iconRoot, engine::Form::Full);
}

void BattleTreasureListItem::SetFunc(BattleSceneManager& hub, Callback detail, Callback select) {
    bsm = &hub;
    button->SetPushAction(engine::Bind(this, [this, select = std::move(select)](LongPressButton*, const std::any&) {
        if (!button->IsLongPressed()) select(*this);
    }));
    button->SetLongPressAction(
        engine::Bind(this, [this, detail = std::move(detail)](LongPressButton*, const std::any&) { detail(*this); }));
}

void BattleTreasureListItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    const auto& rewards = bsm->BattleTreasureManager()->RewardList();
    if (!Object()->IsActiveSelf() || index >= std::ssize(rewards)) return;
    reward = rewards[static_cast<std::size_t>(index)];
    icon->SetIcon(
        *bsm->TableContainer(), OstravinsBattleUtil::GetRewardIconScriptable(*bsm->BattleUI(), reward->Category),
        bsm->BattleUI()->GetIconScriptable(BattleUI::AssetType::EquipTypeIcon), reward->ItemId, reward->Category, 1);
    amountText->SetText(MessageText("Msg_Public_10011900", reward->Amount));
    SetSelect(reward->IsSelected);
}
