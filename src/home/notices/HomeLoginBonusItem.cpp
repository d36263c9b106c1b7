#include "home/notices/HomeLoginBonusItem.h"

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "engine/Tween.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/TableContainer.h"

REGISTER_COMPONENT(HomeLoginBonusItem)
REGISTER_TEMPLATE("UI/Home/HomeLoginBonusWeek", HomeLoginBonusWeekPanel)

using Ostravins::OstravinsSystemUtil;

namespace {
constexpr std::uint32_t numSize = 20;
constexpr float stampTime = 0.2f, popTime = 0.3f;
}  // namespace

void HomeLoginBonusItem::Setup(const ItemSetData& itemSet, int index, const SceneHome* home,
                               const engine::Template& iconPrefab) {
    const TableContainer& tables = *HomeShare::Tables();
    Object()->SetActive(true);
    SetItemSet(itemSet);
    SetSelectFrame(false);
    maskImage->Object()->SetActive(false);
    day->SetText(MessageText("Msg_Guild_10021600", index + 1));
    SetItemName(OstravinsSystemUtil::GetItemSetName(tables, itemSet));
    itemName->SetText(ItemName());
    if (!icon) icon = iconPrefab.Make<itemSetIcon>(itemSetRoot);
    icon->SetIcon(home, itemSet);
    SetNum(icon->GetNum());
    num->SetText(
        MessageText("Msg_Public_10011900", GameMessageUtil::GetSizeAdjustMessage(std::to_string(Num()), numSize)));
}

void HomeLoginBonusItem::SetGetIcon() {
    maskImage->Object()->SetActive(true);
    SetIsGetAnimEnd(true);
}

void HomeLoginBonusItem::IconGetAction(float delay, engine::Action callback) {
    maskRect->SetLocalScale({2, 2, 1});
    SetIsGetAnimEnd(false);
    engine::Play(engine::Scale(maskRect, {1, 1, 1}, stampTime)
                     .Delay(delay)
                     .OnStart(engine::Bind(this, [this] { maskImage->Object()->SetActive(true); }))
                     .OnComplete(engine::Bind(this, [this, callback] {
                         callback();
                         SetIsGetAnimEnd(true);
                     })));
}

void HomeLoginBonusItem::PopIcon() {
    Object()->SetLocalScale({0.8f, 0.8f, 1});
    engine::Play(engine::Scale(Object(), {1, 1, 1}, popTime).SetEase(engine::Ease::OutBack));
}
