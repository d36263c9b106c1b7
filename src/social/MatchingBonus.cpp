#include "social/MatchingBonus.h"

#include <algorithm>
#include <cmath>

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"
#include "ui/LimitedScrollList.h"
#include "ui/ResultAnim.h"
#include "webapi/ClientDatabase.h"

REGISTER_COMPONENT(MatchinBonus)
REGISTER_COMPONENT(MatchingDetailItem)
REGISTER_TEMPLATE("UI/MatchingBonus", ResultMatchingBonus)
REGISTER_TEMPLATE("UI/ResultMatchingItem", ResultMatchingItem)
REGISTER_TEMPLATE("UI/MatchingDetail", MatchingDetailWindow)

using Ostravins::OstravinsSystemUtil;
namespace Master = Ostravins::Master;

itemSetIcon* MatchingSource::MakeIcon(engine::SceneObject* root) const {
    return iconPrefab ? iconPrefab->Make<itemSetIcon>(root) : nullptr;
}

bool MatchingSource::Show(std::uint32_t itemSetId, itemSetIcon* icon, Master::ItemSetData& row, int& quantity) const {
    if (!container->Find(itemSetId, row)) return false;
    const auto categories = OstravinsSystemUtil::GetItemSetCategory(*container, row);
    const auto ids = OstravinsSystemUtil::GetItemSetID(*container, row);
    if (categories.empty() || ids.empty()) return false;
    quantity = static_cast<int>(OstravinsSystemUtil::GetItemSetCount(*container, row));
    const auto category = static_cast<Ostravins::RewardCategory>(categories[0]);
    if (icon)
        icon->SetIcon(*container, getSprite(OstravinsSystemUtil::ConvertToIconFromReward(category)),
                      getSprite(Ostravins::IconCategory::EquipTypeIcon), ids[0], category, 1);
    return true;
}

MatchingLadder::MatchingLadder(const TableContainer& tables, bool isDayily, std::uint32_t id) {
    const auto take = [&](const auto& sheet, auto row) {
        if (!sheet || !sheet->FindUInt32(id, row)) return;
        MPoint = row.MPointValue(sheet);
        ItemSetDataId = row.ItemSetDataIdValue(sheet);
        MPoint.resize(std::min(MPoint.size(), ItemSetDataId.size()));
    };
    if (isDayily) take(tables.QuestMatchBDAccessor(), Master::QuestMatchingBonusDaily{});
    else take(tables.QUestMatchBWAccessor(), Master::QuestMatchingBonusWeekly{});
}

// --- a reward on the way

void ResultMatchingItem::SetUp(std::uint32_t itemSetId, const MatchingSource& source) {
    constexpr int numSize = 18;
    if (!icon) icon = source.MakeIcon(iconRoot);
    int quantity = 0;
    if (Master::ItemSetData row{}; source.Show(itemSetId, icon, row, quantity))
        for (const auto& number : {numText, numMask})
            number->SetText(MessageText("Msg_Battle_10026900", numSize, quantity));
    Finish();
}

void ResultMatchingItem::SetNeed(std::uint32_t points) {
    needText->SetText(MessageText("Msg_Public_10014300", points));
}

void ResultMatchingItem::SetGet(bool isGet) {
    SetIsGet(isGet);
    mask->Object()->SetActive(isGet);
    numMask->Object()->SetActive(isGet);
    getStamp->Object()->SetActive(isGet);
}

void ResultMatchingItem::SetGetAnimDone() { SetGet(true); }

void ResultMatchingItem::GetAnim() {
    SetGet(true);
    getStamp->StartAnim(false);
}

// --- the way

void MatchinBonus::SetUpDayily(const MatchingPoint& before, const MatchingPoint& after, const MatchingSource& source) {
    isDayily = true;
    SetUp(before.mPointD, after.mPointD, after.mBonusIDD, source);
}

void MatchinBonus::SetUpWeekly(const MatchingPoint& before, const MatchingPoint& after, const MatchingSource& source) {
    isDayily = false;
    SetUp(before.mPointW, after.mPointW, after.mBonusIDW, source);
}

void MatchinBonus::SetDetailBtn(const engine::Callback<void(bool)>& openDetail) {
    detailBtn->SetButtonText(MessageText("Msg_Battle_10026600"));
    detailBtn->Setup(engine::Bind(this, [this, openDetail] { openDetail(isDayily); }));
}

void MatchinBonus::HomeFinish() {
    for (const auto& item : bonusItems) {
        item->Finish();
        item->Object()->SetActive(false);
    }
}

void MatchinBonus::SetUp(std::uint32_t before, std::uint32_t after, std::uint32_t ladderId,
                         const MatchingSource& source) {
    beforeP = static_cast<float>(before), afterP = static_cast<float>(after);
    MatchingLadder found(*source.container, isDayily, ladderId);
    if (found.Max() == 0) return;  // the whole view stays as it was
    ladder = std::move(found);
    for (const auto& item : bonusItems) item->Object()->SetActive(false);
    nowPointText->SetText(MessageText("Msg_Battle_10026200"));
    nextPointText->SetText(MessageText("Msg_Battle_10026300"));
    constexpr float way = 1440, lastPlace = 1380;
    while (bonusItems.size() < ladder.MPoint.size())
        bonusItems.push_back(
            engine::Resources::Load<engine::Template>("UI/ResultMatchingItem")->Make<ResultMatchingItem>(strip));
    for (std::size_t i = 0; i < ladder.MPoint.size(); ++i) {
        ResultMatchingItem* item = bonusItems[i];
        const float part = static_cast<float>(ladder.MPoint[i]) / static_cast<float>(ladder.Max());
        item->Object()->SetActive(true);
        item->Object()->SetLocalPosition({std::min(part * way, lastPlace), 0, 0});
        item->SetPoint(part);
        item->SetUp(ladder.ItemSetDataId[i], source);
        item->SetNeed(ladder.MPoint[i]);
        if (before >= ladder.MPoint[i]) item->SetGetAnimDone();
    }
    Draw(beforeP);
}

void MatchinBonus::Draw(float points) {
    constexpr int nowSize = 22, nextSize = 20;
    constexpr float leastBar = 0.017f;
    const auto reached = static_cast<std::uint32_t>(std::nearbyint(points));
    const auto next = std::ranges::upper_bound(ladder.MPoint, reached);
    nowPoint->SetText(MessageText("Msg_Battle_10026400", nowSize, reached, ladder.Max()));
    nextPoint->SetText(MessageText("Msg_Battle_10026500", nextSize, next == ladder.MPoint.end() ? 0 : *next - reached));
    const float part = points / static_cast<float>(ladder.Max());
    pointSlider->SetValue(part > 0 ? std::max(part, leastBar) : 0);
    scroll->SetNormalized({std::clamp(2 * part - 0.5f, 0.0f, 1.0f), 0});
}

void MatchinBonus::PageAction(engine::Action callback) {
    constexpr double duration = 1.5;
    if (ladder.Max() == 0) return callback();
    engine::Play(engine::Tween(this, duration,
                               engine::Bind(this,
                                            [this](float done) {
                                                const float points = std::lerp(beforeP, afterP, done);
                                                Draw(points);
                                                for (std::size_t i = 0; i < ladder.MPoint.size(); ++i)
                                                    if (!bonusItems[i]->IsGet() && points >= ladder.MPoint[i])
                                                        bonusItems[i]->GetAnim();
                                            }))
                     .OnComplete(std::move(callback)));
}

void ResultMatchingBonus::SetUp(const Ostravins::WebApi::Container::MatchingPoint& before,
                                const Ostravins::WebApi::Container::MatchingPoint& after,
                                const MatchingSource& source) {
    dayilyBonus->SetUpDayily(before, after, source);
    weeklyBonus->SetUpWeekly(before, after, source);
    for (const auto& bonus : {dayilyBonus, weeklyBonus}) bonus->SetDetailBtn(OpenDetailCallback);
}
void ResultMatchingBonus::PageAction(engine::Action callback) {
    dayilyBonus->PageAction(std::move(callback));
    weeklyBonus->PageAction(nullptr);
}
void ResultMatchingBonus::HomeFinish() {
    dayilyBonus->HomeFinish();
    weeklyBonus->HomeFinish();
}

// --- all rewards

void MatchingDetailItem::SetUp(const MatchingLadder& allRewards, std::uint32_t points, const MatchingSource& pictures) {
    ladder = allRewards;
    nowPoint = points;
    source = pictures;
    if (!itemSet) itemSet = source.MakeIcon(iconRoot);
}

void MatchingDetailItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (!Object()->IsActiveSelf()) return;
    const std::uint32_t point = ladder.MPoint[static_cast<std::size_t>(index)];
    title->SetText(MessageText("Msg_Battle_10027400", point));
    stamp->SetActive(nowPoint >= point);
    int quantity = 0;
    if (Master::ItemSetData row{};
        source.Show(ladder.ItemSetDataId[static_cast<std::size_t>(index)], itemSet, row, quantity))
        word->SetText(MessageText(
            "Msg_Battle_10027500",
            OstravinsSystemUtil::GetItemSetName(*source.container, row, Ostravins::MsgAttribute::Indent), quantity));
}

void MatchingDetailWindow::OnInit(MatchingSource pictures) {
    source = std::move(pictures);
    nowPointText->SetText(MessageText("Msg_Battle_10027200"));
    warningText->SetText(MessageText("Msg_Battle_10027600"));
    closeBtn->SetButtonText(MessageText("Msg_Public_10001700"));
    closeBtn->Setup(engine::Bind(this, [this] { Close(CloseCallback()); }));
    listItem->Object()->SetActive(false);
}

void MatchingDetailWindow::Fill(bool isDayily) {
    constexpr int pointSize = 45;
    Ostravins::WebApi::Container::MatchingPoint points;
    Ostravins::Database::ClientDatabase::MyAccount()->GetMatchingPoint(points);
    title->SetText(MessageText(isDayily ? "Msg_Battle_10027100" : "Msg_Battle_10027000"));
    const MatchingLadder ladder(*source.container, isDayily, isDayily ? points.mBonusIDD : points.mBonusIDW);
    const std::uint32_t now = isDayily ? points.mPointD : points.mPointW;
    if (ladder.Max() == 0) return;
    nowPoint->SetText(MessageText("Msg_Battle_10027300", pointSize, now, ladder.Max()));
    scrollList->SetIsScrollPos(false);
    scrollList->Init();
    scrollList->Setup(listItem->Object(), static_cast<int>(ladder.MPoint.size()), 0);
    for (int i = 0; const auto& item : scrollList->ScrollItems()) {
        auto* row = static_cast<MatchingDetailItem*>(item.Get());
        row->SetUp(ladder, now, source);
        row->UpdateItem(i++);
    }
}

void MatchingDetailWindow::Open(bool isDayily) {
    Fill(isDayily);
    window.OpenOver(Object(), bg, engine::Bind(this, [this] { Close(CloseCallback()); }));
    Object()->Parent()->SetActive(true);
}
void MatchingDetailWindow::Close(engine::Action callback) {
    window.Close(engine::Bind(this, [this, callback = std::move(callback)] {
        Object()->Parent()->SetActive(false);
        callback();
    }));
}
void MatchingDetailWindow::UpdateLogic() { scrollList->UpdateLogic(); }
