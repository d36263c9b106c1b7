#include "battle/result/BattleResultRewardItem.h"

#include <algorithm>

#include "battle/result/BattleResultRewardPanel.h"
#include "engine/Assets.h"
#include "engine/Strings.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/RewardItem", BattleResultRewardItem)

namespace Container = Ostravins::WebApi::Container;

void BattleResultRewardItem::Init(const engine::Template* iconTemplate) {
    if (!item && iconTemplate) item = iconTemplate->Make<itemSetIcon>(itemRoot);
}

void BattleResultRewardItem::SetItem(const BattleResultRewardPanel& panel, int amount, std::uint32_t id,
                                     Ostravins::RewardCategory category, const std::string& name, bool isOnece,
                                     bool isBgActive) {
    using Ostravins::IconCategory;
    if (item)
        item->SetIcon(
            *panel.TableContainer(),
            panel.GetSpriteScriptableObject(Ostravins::OstravinsSystemUtil::ConvertToIconFromReward(category)),
            panel.GetSpriteScriptableObject(IconCategory::EquipTypeIcon), id, category, 1);
    if (amount >= 0) itemAmountText->SetText(engine::FormatText("x{0}", amount));
    itemAmountText->Object()->SetActive(!isOnece);
    itemName->SetText(name);
    bg->SetActive(isBgActive);
    itemRect->SetLocalScale(isSkip ? engine::Vec3(1, 1, 1) : engine::Vec3(0, 0, 0));
}

void BattleResultRewardItem::SetCallback(engine::Callback<RewardData(int)> dataFunc, BattleResultRewardPanel& panel) {
    getItemDataFunc = std::move(dataFunc);
    brrp = &panel;
}

void BattleResultRewardItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (!Object()->IsActiveSelf()) return;
    data = getItemDataFunc(index);
    SetItem(*brrp, static_cast<int>(data.Amount), data.ID, data.Category, data.Name, data.IsOnece, true);
}

// --- popping in

void BattleResultRewardItem::Open(int index, engine::Action callback) {
    constexpr double duration = 0.2, delay = 0.2;
    isSkip = false;
    Object()->SetActive(true);
    sequense = engine::Play(
        engine::Scale(itemRect, {1, 1, 1}, duration)
            .Delay(index * delay)
            .SetEase(engine::Ease::OutBack)
            .OnComplete(engine::Bind(this, [this, callback = std::move(callback)] {
                isSkip = true;
                callback();
            })));
}
void BattleResultRewardItem::SkipOpenAction() {
    if (!isSkip) engine::Complete(sequense);
}

// --- what it is

void BattleResultRewardItem::SetButtonCallback(Details details) {
    btn->Setup(engine::Bind(this, [this, details = std::move(details)] { ShowDetail(details); }));
}

/// As the player owns it now, else as it comes.
void BattleResultRewardItem::ShowDetail(const Details& details) const {
    using Category = Ostravins::RewardCategory;
    const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    switch (data.Category) {
        case Category::Weapon:
        case Category::Armor:
        case Category::Accessory: {
            engine::List<Container::Equipment> owned;
            account->GetEquipments(owned);
            const auto found = std::ranges::find(owned, data.Aid, &Container::Equipment::eAid);
            Container::Equipment fresh;
            fresh.iID = data.ID, fresh.eLV = fresh.syNum = fresh.syLV = fresh.coLV = 1;
            return details.equipment(found == owned.end() ? fresh : *found);
        }
        case Category::Material:
        case Category::ConsumableItem:
        case Category::Special: {
            Container::Item won;
            won.iID = data.ID, won.num = data.Amount;
            return details.item(won, data.Category);
        }
        case Category::SkillRune: {
            engine::List<Container::SkillRune> owned;
            account->GetSkillRunes(owned);
            const auto found = std::ranges::find(owned, data.Aid, &Container::SkillRune::srAid);
            Container::SkillRune fresh;
            fresh.iID = data.ID, fresh.srLV = 1;
            return details.rune(found == owned.end() ? fresh : *found);
        }
        default: return;
    }
}
