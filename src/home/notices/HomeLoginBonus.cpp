/*
 * Drives the login bonus window page by page. Setup fills the week panels and the totals, and
 * OpenBonus stamps today's cell and shows its reward. From then on OnBackKey, which the page
 * buttons call too, picks the next page from curViewState, isLastDay and isNextTotalDisp. While an
 * animation runs the state is Tweening and presses are ignored; ThenView sets that and hands back
 * the action that ends it. CreateWeeks and Init must both have run before either setup method,
 * which need the week panels and the item template.
 */
#include "home/notices/HomeLoginBonus.h"

#include <algorithm>

#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Strings.h"
#include "engine/Tween.h"
#include "framework/TimeBase.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/notices/HomeLoginBonusItem.h"
#include "home/town/HomeShare.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"
#include "ui/ResultAnim.h"

REGISTER_TEMPLATE("UI/Home/HomeLoginBonus", HomeLoginBonus)

using namespace Ostravins;

namespace {

constexpr std::uint32_t totalSize = 30;  // of the number in the texts on total logins

// Turns a Unix time into local ticks, the form ToDate and FormatDate are given in SetWeekData.
std::int64_t LocalDate(std::uint32_t unixTime) {
    return engine::Clock::ToLocalTicks(Quon::TimeBase::GetDateTimeFromUnixTime(unixTime));
}

}  // namespace

void HomeLoginBonus::SetResolutionScale(float scale) {
    for (const auto& object : scaleObj) object->SetLocalScale({scale, scale, scale});
}

void HomeLoginBonus::CreateWeeks(const engine::Template& weekPrefab) {
    // A panel already placed in the template is kept; otherwise one is made. A second call changes
    // nothing.
    if (!NowWeek) NowWeek = weekPrefab.Make<HomeLoginBonusWeekPanel>(NowWeekRoot);
    if (!NextWeek) NextWeek = weekPrefab.Make<HomeLoginBonusWeekPanel>(NextWeekRoot);
}

void HomeLoginBonus::Init(SceneHome* homeScene, std::shared_ptr<engine::Template> itemSetPrefab,
                          const engine::Template& shinePrefab, const engine::Template& glitterPrefab) {
    Object()->SetActive(false);
    getRect->SetActive(false);
    home = homeScene;
    // Kept because the item cells need it whenever they are set up, long after Init.
    itemPrefab = std::move(itemSetPrefab);
    totalTitle->SetText(MessageText("Msg_Guild_10021900"));
    totalRewardText->SetText(MessageText("Msg_Guild_10022000"));
    nextTotalTitle->SetText(MessageText("Msg_Guild_10022400"));
    nextWeekTableText->SetText(MessageText("Msg_Guild_10030700"));
    for (FlipButton* button : {nowWeekButton.Get(), nextWeekButton.Get(), nextTotalButton.Get()}) {
        button->Setup(engine::Bind(this, &HomeLoginBonus::OnBackKey));
        button->SetButtonText(MessageText("Msg_Public_10000100"));
    }
    // This is the resting place of the current week's panel. SlideWeekPanel moves the panel away
    // and Finish puts it back here, so Init must run while it is at rest.
    nextWeekPos = NowWeekRoot->LocalPosition();
    if (!getShineAnim) getShineAnim = shinePrefab.Make<ResultAnim>(shineRoot);
    if (!getGlitterAnim) getGlitterAnim = glitterPrefab.Make<ResultAnim>(glitterRoot);
}

void HomeLoginBonus::SetButtonActive(bool active) {
    for (FlipButton* button : {nowWeekButton.Get(), nextWeekButton.Get(), nextTotalButton.Get()})
        button->Object()->SetActive(active);
}

// --- what it shows

bool HomeLoginBonus::IsCheckLast(const LoginBonus& bonus) const { return bonus.day == NowWeek->Items.size(); }

bool HomeLoginBonus::FindWeek(std::uint32_t lbID, Master::LoginBonus& row) const {
    return HomeShare::Tables()->Find(lbID, row);
}

void HomeLoginBonus::Setup(const LoginBonus& bonus, const LoginData& data, const Weeks& weekly,
                           engine::Action onClosedCallback) {
    closedCallback = std::move(onClosedCallback);
    Master::LoginBonus now, next;
    // The reward row is found by the bonus's own id, while the dates come from weekly[0]; both are
    // needed to show anything.
    if (weekly.empty() || !FindWeek(bonus.lbID, now)) {
        Object()->SetActive(false);
        return closedCallback();  // what else there is to tell waits for it
    }
    SetWeekData(now, weekly[0], NowWeek);
    // The size test comes first so that weekly[1] is read only if it exists. FindWeek also fills
    // `next`, which the following line uses.
    const bool hasNext = weekly.size() > 1 && FindWeek(weekly[1].lbID, next);
    if (hasNext) SetWeekData(next, weekly[1], NextWeek);
    // Counts as the last day only if there is a next week to slide to. On day 7 of 7 with a single
    // week in the list it stays false.
    isLastDay = hasNext && IsCheckLast(bonus);
    SetTotalData(data, false);
    open = OpenWindow(Object(), engine::Bind(this, &HomeLoginBonus::OnBackKey));
    // `num` counts from 1 and becomes an index in OpenBonus. The clamp turns 0 into day 1 and,
    // with seven cells, 9 into day 7.
    OpenBonus(std::clamp<std::size_t>(bonus.num, 1, NowWeek->Items.size()));
}

// Fills the same panels but opens no window, plays no stamp and stores no callback. curViewState
// is left alone, so in its resting state, Finish, OnBackKey does nothing.
void HomeLoginBonus::SetupSystemMenu(const LoginBonus& bonus, const LoginData& data, const Weeks& weekly) {
    Master::LoginBonus now;
    const bool isThere = !weekly.empty() && FindWeek(bonus.lbID, now);
    Object()->SetActive(isThere);
    if (!isThere) return;
    SetWeekData(now, weekly[0], NowWeek);
    // Here the flag only keeps MarkDays from framing a day, so no next week is asked for.
    isLastDay = IsCheckLast(bonus);
    SetTotalData(data, true);
    // Today counts as received already: with `num` 3, cells 0 to 2 are stamped and cell 3 is
    // framed.
    MarkDays(bonus.num, bonus.num);
    background->Object()->SetActive(false);
}

void HomeLoginBonus::SetWeekData(const Master::LoginBonus& login, const Week& weekly, HomeLoginBonusWeekPanel* week) {
    // The start is the week's own, but a Fraction ends at the time in its master row.
    const std::int64_t start = LocalDate(weekly.tStart),
                       end = LocalDate(static_cast<LoginCategory>(login.Category) == LoginCategory::Fraction
                                           ? login.EndTime
                                           : weekly.tEnd);
    const engine::Date from = engine::ToDate(start), to = engine::ToDate(end);
    week->WeekTerm->SetText(MessageText(
        "Msg_Guild_10021800", from.year, from.month, from.day, engine::FormatDate(start, "H:mm"), to.year, to.month,
        to.day, engine::FormatDate(end, "H:mm")));
    // Gathers the seven day columns so that they can be indexed along with the cells.
    const std::uint32_t itemSets[] = {login.ItemSetDay1, login.ItemSetDay2, login.ItemSetDay3, login.ItemSetDay4,
                                      login.ItemSetDay5, login.ItemSetDay6, login.ItemSetDay7};
    const TableContainer& tables = *HomeShare::Tables();
    // Stops at the shorter of the two, so a panel with fewer than seven cells is not overrun.
    for (std::size_t i = 0; i < std::min(std::size(itemSets), week->Items.size()); ++i) {
        HomeLoginBonusItem* cell = week->Items[i];
        Master::ItemSetData itemSet;
        // A day without an item set is masked, and the remaining days still get filled.
        if (!tables.Find(itemSets[i], itemSet)) {
            cell->SetNoneMask();
            continue;
        }
        cell->Setup(itemSet, static_cast<int>(i), home, *itemPrefab);
        const auto categories = OstravinsSystemUtil::GetItemSetCategory(tables, itemSet);
        const auto first = categories.empty() ? RewardCategory{} : static_cast<RewardCategory>(categories.front());
        // Only the first category of the set decides; for gold and free crystals the flag passed
        // is false.
        cell->SetAvciveName(first != RewardCategory::Gold && first != RewardCategory::FreeCrystal);
    }
}

// Finds the first milestone the player has not passed and the one after it. Take milestones 10, 20
// and 30 and 10 logins. On arrival 10 is chosen, 20 follows, and isNextTotalDisp becomes true as
// 10 is hit exactly. With `isNext` the search starts at 11, so 20 is chosen, 30 follows, and the
// flag stays false. The table has to be in ascending order of Logins.
void HomeLoginBonus::SetTotalData(const LoginData& data, bool isNext) {
    const TableContainer& tables = *HomeShare::Tables();
    const auto ladder = tables.All<Master::LoginBonusDays>();
    // Reset first, because the loop may end without setting it.
    isNextTotalDisp = false;
    Master::LoginBonusDays chosen;
    Master::ItemSetData itemSet;
    // The last one shows only as what comes after another.
    for (std::size_t i = 0; i + 1 < ladder.size(); ++i) {
        if (ladder[i].Logins < data.logins + (isNext ? 1 : 0)) continue;
        chosen = ladder[i];
        const Master::LoginBonusDays& following = ladder[i + 1];
        // The chosen milestone is still shown below, but no page for the following one will be
        // offered.
        if (!tables.Find(following.ItemSetId, itemSet)) break;
        nextTotalItem->Setup(itemSet, 0, home, *itemPrefab);
        nextTotalWord->SetText(MessageText(
            "Msg_Guild_10022500", totalSize, following.Logins, nextTotalItem->ItemName(), nextTotalItem->Num()));
        // True only on the very login that reaches the milestone, not on the days leading up to
        // it.
        isNextTotalDisp = chosen.Logins == data.logins;
        break;
    }
    nowTotalText->SetText(MessageText("Msg_Guild_10022100", totalSize, data.logins));
    nextTotalText->SetText(MessageText("Msg_Guild_10022200", totalSize, chosen.Logins));
    if (!tables.Find(chosen.ItemSetId, itemSet)) return;
    totalItem->Setup(itemSet, 0, home, *itemPrefab);
    totalItemName->SetText(MessageText("Msg_Guild_10022300", totalItem->ItemName(), totalItem->Num()));
}

// `received` is a count and `today` an index, which, as days count from 1, points at tomorrow's
// cell. OpenBonus on day 3 passes 2 and 3: cells 0 and 1 are stamped, cell 3 is framed, and cell 2
// waits for its animation.
void HomeLoginBonus::MarkDays(std::size_t received, std::size_t today) {
    const auto& days = NowWeek->Items;
    for (std::size_t i = 0; i < std::min(received, days.size()); ++i) days[i]->SetGetIcon();
    // On the last day the frame goes to the next week's first cell instead, in SlideWeekPanel.
    if (!isLastDay && today < days.size()) days[today]->SetSelectFrame(true);
}

// --- page after page

engine::Action HomeLoginBonus::ThenView(ViewState state) {
    // Takes effect as soon as ThenView is called, not when the returned action runs. Call it only
    // when the animation that will run the action is about to start, or presses stay ignored.
    curViewState = ViewState::Tweening;
    return engine::Bind(this, [this, state] { curViewState = state; });
}

// `today` counts from 1 and must lie within the week's cells. The panel grows after a delay,
// today's cell is stamped, and the reward box follows shortly after the stamp; the buttons stay
// hidden until then.
void HomeLoginBonus::OpenBonus(std::size_t today) {
    constexpr float openDelay = 0.3f, stampDelay = 0.3f, boxDelay = 0.2f;
    // Presses are ignored from here until the reward box appears, through all the chained steps.
    const auto opened = ThenView(ViewState::NowWeek);
    HomeLoginBonusItem* cell = NowWeek->Items[today - 1];
    const auto stamped = engine::Bind(this, [this, cell, opened] {
        PlaySound(stampId);
        engine::After(boxDelay, engine::Bind(this, [this, cell, opened] {
                          // Sets the state before the buttons appear, so the first press already
                          // finds NowWeek.
                          opened();
                          SetButtonActive(true);
                          SetGetItem(cell->ItemSet());
                      }));
    });
    SetButtonActive(false);
    Object()->SetActive(true);
    bonusPanel->SetLocalScale({0, 0, 0});
    engine::Play(engine::Scale(bonusPanel, {1, 1, 1}, duration)
                     .Delay(openDelay)
                     .OnStart(engine::Bind(this, [this, today, cell, stamped] {
                         // Only the days before today are stamped here; today's cell gets its
                         // stamp from the animation on the next line.
                         MarkDays(today - 1, today);
                         cell->IconGetAction(stampDelay, stamped);
                     })));
}

void HomeLoginBonus::PlaySound(std::uint32_t id) {
    // Without a player for the home sounds, the request is dropped silently.
    if (auto* player = GameSound::FindSoundPlayer(GameSound::PlayerType::Home)) player->Request(id);
}

// Shared by the day's reward and the milestone's; a second call replaces the contents of the same
// box.
void HomeLoginBonus::SetGetItem(const ItemSetData& itemSet) {
    getRect->SetActive(true);
    getItem->Setup(itemSet, 0, home, *itemPrefab);
    itemName->SetText(MessageText("Msg_Guild_10021400", getItem->ItemName(), getItem->Num()));
    getShineAnim->StartAnim(false);
    getGlitterAnim->StartAnim(false);
    PlaySound(burstId);
    getItem->PopIcon();
}

void HomeLoginBonus::OnBackKey() {
    // Where to go once the milestone's reward is out of the way. On a last day that also hits a
    // milestone the pages run NowWeek, TotalItem, NextWeek, TotalPanel, Finish. With a milestone
    // alone NextWeek drops out, with a last day alone both total pages do, and on an ordinary day
    // the first press closes the window.
    const auto afterTotal = [this] { isLastDay ? SlideWeekPanel() : isNextTotalDisp ? SlideTotalPanel() : Finish(); };
    switch (curViewState) {
        case ViewState::NowWeek: return isNextTotalDisp ? ShowTotalItem() : afterTotal();
        case ViewState::TotalItem: return afterTotal();
        case ViewState::NextWeek: return isNextTotalDisp ? SlideTotalPanel() : Finish();
        case ViewState::TotalPanel: return Finish();
        case ViewState::Finish:
        case ViewState::Tweening: return;
    }
}

void HomeLoginBonus::ShowTotalItem() {
    // ThenView runs while the capture is built, before the stamp animation starts, so a second
    // press cannot start it twice.
    totalItem->IconGetAction(0, engine::Bind(this, [this, shown = ThenView(ViewState::TotalItem)] {
                                 SetGetItem(totalItem->ItemSet());
                                 shown();
                             }));
}

void HomeLoginBonus::SlideWeekPanel() {
    // Today was the last day, so the next login falls on the next week's first cell.
    NextWeek->Items.front()->SetSelectFrame(true);
    nextWeekRect->SetActive(true);
    getRect->SetActive(false);
    engine::Vec3 away = NowWeekRoot->LocalPosition();
    // One canvas width to the left; only after that does the next week move in, as the sequence
    // plays its steps one after the other.
    away.x = -canvasSizeX;
    engine::Play(engine::Sequence()
                     .Append(engine::Move(NowWeekRoot, away, duration))
                     .Append(engine::MoveAnchored(nextWeekRect, {0, 0}, duration))
                     .OnComplete(ThenView(ViewState::NextWeek)));
}

void HomeLoginBonus::SlideTotalPanel() {
    getRect->SetActive(false);
    nextTotalPage->SetActive(true);
    // Set to zero before the tween, since Finish leaves the rect at full size.
    nextTotalRect->SetLocalScale({0, 0, 0});
    engine::Play(engine::Scale(nextTotalRect, {1, 1, 1}, duration).OnComplete(ThenView(ViewState::TotalPanel)));
}

void HomeLoginBonus::Finish() {
    // Set first, so further presses are ignored while the window shrinks.
    curViewState = ViewState::Finish;
    // Both pages shrink whether they were shown or not; the completion step below sets them back
    // to full size.
    for (engine::SceneObject* page : {nextWeekRect.Get(), nextTotalRect.Get()})
        engine::Play(engine::Scale(page, {0, 0, 0}, duration));
    open.Leave(engine::Play(engine::Scale(bonusPanel, {0, 0, 0}, duration).OnComplete(engine::Bind(this, [this] {
        for (engine::SceneObject* gone : {Object(), nextWeekRect.Get(), nextTotalPage.Get(), getRect.Get()})
            gone->SetActive(false);
        // Undoes SlideWeekPanel, so that the same window can be opened again: the current week
        // returns to its place and the next week waits one canvas width to the right.
        NowWeekRoot->SetLocalPosition(nextWeekPos);
        nextWeekRect->SetAnchoredPosition({canvasSizeX, 0});
        for (engine::SceneObject* page : {nextWeekRect.Get(), nextTotalRect.Get(), bonusPanel.Get()})
            page->SetLocalScale({1, 1, 1});
    }))));
    // Runs as soon as closing begins, without waiting for the tween. The exchange empties the
    // member first, so the callback cannot run twice and may itself lead to a new Setup that
    // stores another.
    std::exchange(closedCallback, nullptr)();
}
