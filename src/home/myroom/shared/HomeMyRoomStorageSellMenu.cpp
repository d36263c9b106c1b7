/*
 * Runs the footer that sums up what is chosen for sale and the window that lists it before the
 * sale. A choice comes in through ShowChoice, which updates count, gold and buttons and keeps the
 * chosen things. Decide then fills the window's list for the present category, tells the footer
 * callback and opens the window; going back closes it and tells the same callback with false. The
 * list cells are shared by equipment and runes, so Init has to be called with the category before
 * either is shown. The cell templates must be set before Decide.
 */
#include "home/myroom/shared/HomeMyRoomStorageSellMenu.h"

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/skillrune/SkillRuneListItem.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "ui/HomeBaseUI.h"
#include "ui/LimitedScrollListGrid.h"
#include "ui/UIScrollRectEx.h"

REGISTER_TEMPLATE("UI/Home/HomeSellMenu", HomeMyRoomStorageSellMenu)

using Ostravins::OstravinsSystemUtil;

namespace {

constexpr int sellMax = OstravinsSystemUtil::SellEquipmentMaxNum;
// More than this many make the list scroll; see ShowPrice.
constexpr std::size_t cellsInView = 10;
constexpr float slideTime = 0.2f, cellScale = 0.834f;
constexpr engine::Vec2 runeCell{280, 84};

std::string GoldText(std::uint32_t gold) { return engine::FormatText("{0:#,0}", gold); }

}  // namespace

void HomeMyRoomStorageSellMenu::SetEquipListItem(EquipmentListItem* listItem) { scrollEquipList = listItem; }
void HomeMyRoomStorageSellMenu::SetRuneListItem(SkillRuneListItem* listItem) { scrollRuneList = listItem; }

void HomeMyRoomStorageSellMenu::Init(SceneHome* home, SellCategory category) {
    if (category != sellCategory) {  // its cells are of another kind
        // SetSellEquip and SetSellRune cast the cells without checking, so none of the former kind
        // may remain. DestroyNow is needed for the loop, which ends when the child count reaches
        // 0.
        engine::SceneObject* content = scrollContent->Object();
        while (content->ChildCount()) engine::DestroyNow(content->Child(0));
        scrollContent->Reset();
        if (category == SellCategory::SkillRune) scrollContent->SetCells(2, runeCell);
        else scrollContent->SetCells(5, {0, 0});
    }
    sellCategory = category;
    footerSelectText->SetText(MessageText("Msg_MyRoom_10006600"));
    footerGoldText->SetText(MessageText("Msg_MyRoom_10006800"));
    footerSellResetButton->SetButtonText(MessageText("Msg_MyRoom_10007000"));
    footerSellDecisionButton->SetButtonText(MessageText("Msg_MyRoom_10006900"));
    sellPopUpReturnButton->SetButtonText(MessageText("Msg_Public_10002500"));
    sellPopUpDecisionButton->SetButtonText(MessageText("Msg_MyRoom_10006900"));
    popUpTitle->SetText(MessageText("Msg_MyRoom_10007100"));
    // Both lists are emptied, whatever the category, because ShowPrice looks at the sizes of both.
    SetSellEquips({});
    SetSellRunes({});
    scrollContent->SetIsScrollPos(false);
    footerSellDecisionButton->Setup(engine::Bind(this, &HomeMyRoomStorageSellMenu::Decide));
    sellPopUpReturnButton->Setup(engine::Bind(this, &HomeMyRoomStorageSellMenu::ReturnFromPopup));
    // The action is fetched when the button is pressed, so it may be set or replaced after Init.
    sellPopUpDecisionButton->Setup(engine::Bind(this, [this] { PopupDecisionAction()(); }));
    Reset();
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    OstravinsSystemUtil::GetIcon(home, Ostravins::IconCategory::Gold, 0, sprite, material);
    for (engine::Image* icon : {goldNotIcon.Get(), footerGoldIcon.Get()}) {
        icon->SetSprite(sprite);
        icon->material = material;
    }
}

void HomeMyRoomStorageSellMenu::SetFooterResetButton(engine::Action resetAction) {
    // Of the four buttons this is the one Init gives no handler, since what a reset means is up to
    // the caller.
    footerSellResetButton->Setup(engine::Bind(this, [resetAction = std::move(resetAction)] { resetAction(); }));
}

// --- the footer

void HomeMyRoomStorageSellMenu::FooterChangeDisp(bool isEnable, engine::Color color) {
    for (FlipButton* button : {footerSellDecisionButton.Get(), footerSellResetButton.Get()}) {
        button->SetEnabled(isEnable);
        button->SetTint(color);
    }
}
void HomeMyRoomStorageSellMenu::FooterEnable() {
    // The two buttons are switched together, so the state of one stands for both, and nothing is
    // redone while they are on.
    if (!footerSellResetButton->IsEnabled()) FooterChangeDisp(true, engine::White);
}
void HomeMyRoomStorageSellMenu::FooterDisable(int count) {
    // A count above 0 changes nothing; it does not turn the buttons on.
    if (count <= 0) FooterChangeDisp(false, engine::Grey);
}
void HomeMyRoomStorageSellMenu::SetFooterTotalGoldOrb(std::uint32_t gold) { footerTotalGold->SetText(GoldText(gold)); }
void HomeMyRoomStorageSellMenu::FooterSelectValue(int count) {
    footerSelectValue->SetText(engine::FormatText("{0}<size=20>/{1}</size>", count, sellMax));
}

void HomeMyRoomStorageSellMenu::ShowTotal(std::size_t count, std::uint32_t gold) {
    if (count > 0) FooterEnable();
    else FooterDisable(0);
    // The total is kept for the window, where ShowPrice reads it; the next line shows it in the
    // footer.
    SetTotalGold(gold);
    SetFooterTotalGoldOrb(gold);
    FooterSelectValue(static_cast<int>(count));
}
void HomeMyRoomStorageSellMenu::ShowChoice(std::vector<SellEquipment> chosen, std::uint32_t gold) {
    // Must come before the move below, after which the size of chosen can no longer be relied on.
    ShowTotal(chosen.size(), gold);
    SetSellEquips(std::move(chosen));
}
void HomeMyRoomStorageSellMenu::ShowChoice(std::vector<SellRune> chosen, std::uint32_t gold) {
    ShowTotal(chosen.size(), gold);
    SetSellRunes(std::move(chosen));
}
// Clears the count, the gold and the buttons, but not the chosen things, which is why Init empties
// those itself.
void HomeMyRoomStorageSellMenu::Reset() { ShowTotal(0, 0); }

void HomeMyRoomStorageSellMenu::Slide(float to, engine::Action callback) {
    // Finishes a slide still under way before the footer's place is read, so two slides never pull
    // at it together.
    engine::Complete(sliding);
    engine::Vec2 place = footerRect->AnchoredPosition();
    place.x = to;
    sliding = engine::Play(engine::MoveAnchored(footerRect, place, slideTime).OnComplete(std::move(callback)));
}

void HomeMyRoomStorageSellMenu::OpenFooter() {
    // A closing slide hides the footer when it completes. It has to do so before the footer is
    // shown, or it would hide the one just opened.
    engine::Complete(sliding);
    footer->SetActive(true);
    // Starts one canvas width to the right and slides in to x = 0; the height stays as laid out.
    footerRect->SetAnchoredPosition({HomeBaseUI::canvasRefarenceResolutionX, footerRect->AnchoredPosition().y});
    Slide(0, nullptr);
}
void HomeMyRoomStorageSellMenu::CloseFooter() {
    // A footer that is already hidden is left alone.
    if (footer->IsActiveSelf())
        Slide(HomeBaseUI::canvasRefarenceResolutionX, engine::Bind(this, [this] { footer->SetActive(false); }));
}

// --- the window

void HomeMyRoomStorageSellMenu::Decide() {
    // The list is filled first, so the window opens with its cells and price in place.
    if (sellCategory == SellCategory::Equip) SetSellEquip();
    if (sellCategory == SellCategory::SkillRune) SetSellRune();
    // True means that the window is coming up; ReturnFromPopup passes false when the player goes
    // back.
    FooterDecisionCallback()(true);
    OpenPopup();
}

void HomeMyRoomStorageSellMenu::SetSellEquip() {
    popup->SetActive(true);
    scrollContent->Setup(scrollEquipList.Get(), static_cast<int>(SellEquips().size()));
    // Cells ask for their piece by index, so the chosen list must not shrink while the window
    // shows it: at() throws beyond its end.
    const auto pieceOf =
        engine::Bind(this, [this](int index) { return SellEquips().at(static_cast<std::size_t>(index)).equip; });
    int index = 0;
    for (const auto& cell : scrollContent->ScrollItems()) {
        // Holds because Init cleared the cells when the category changed and Setup was given the
        // equipment template.
        auto* item = static_cast<EquipmentListItem*>(cell.Get());
        item->Object()->SetLocalScale({cellScale, cellScale, 1});
        item->SetFunc(nullptr, pieceOf, setSellItemListData, nullptr);
        item->SetButtonEnable(true);
        // The cells present take the first entries in order: the first shows index 0, the next 1.
        item->UpdateItem(index++);
    }
    ShowPrice();
}

void HomeMyRoomStorageSellMenu::SetSellRune() {
    popup->SetActive(true);
    scrollContent->Setup(scrollRuneList.Get(), static_cast<int>(SellRunes().size()));
    int index = 0;
    for (const auto& cell : scrollContent->ScrollItems()) {
        // Relies on the category in the same way as the cast in SetSellEquip.
        auto* item = static_cast<SkillRuneListItem*>(cell.Get());
        item->Object()->SetLocalScale({cellScale, cellScale, 1});
        item->SetUseFunc(setSellRuneListData, nullptr, nullptr);
        item->SetBottonEnable(true);
        item->UpdateItem(index++);
    }
    ShowPrice();
}

void HomeMyRoomStorageSellMenu::ShowPrice() {
    // A category fills one of the two lists, so the larger size is the number shown. With 10 the
    // list stays still, with 11 it scrolls.
    scrollContent->ScrollRect()->SetEnabled(std::max(SellEquips().size(), SellRunes().size()) > cellsInView);
    notOrbTopText->SetText(MessageText("Msg_MyRoom_10007204"));
    notOrbZellText->SetText(MessageText("Msg_MyRoom_10007205", TotalGold()));
    notOrbBottomText->SetText(MessageText("Msg_MyRoom_10007206"));
}

void HomeMyRoomStorageSellMenu::OpenPopup() {
    // Sorting is barred while the window is open; ClosePopup gives it back, so the window should
    // be closed through that method.
    CommonUI::Instance()->CommonHeader()->SetSortButtonEnable(false);
    popupWindow.OpenOver(popup, popupRect, engine::Bind(this, &HomeMyRoomStorageSellMenu::ReturnFromPopup));
}

void HomeMyRoomStorageSellMenu::ReturnFromPopup() {
    // The callback goes along with the closing instead of being called here, so it is the window
    // that decides when it runs.
    ClosePopup(engine::Bind(this, [this] { FooterDecisionCallback()(false); }));
}

void HomeMyRoomStorageSellMenu::ClosePopup(engine::Action callback) {
    CommonUI::Instance()->CommonHeader()->SetSortButtonEnable(true);
    popupWindow.Close(std::move(callback));
}

void HomeMyRoomStorageSellMenu::UpdateLogic() {
    // The list needs its updates only while the window is shown.
    if (popup->IsActiveSelf()) scrollContent->UpdateLogic();
}
