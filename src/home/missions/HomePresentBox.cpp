/*
 * Runs the present box: a list with two tabs, a window for details, and the calls that receive one
 * present or all of them. SetData must come before Init, which uses its templates and its list.
 * presentListDatas holds the presents of both tabs, and nowTypeDatas holds the indexes of those on
 * the current tab, through which the rows are drawn. After a successful receive the local entries
 * are marked, and ListSetUp rebuilds the indexes, the button state and the rows.
 */
#include "home/missions/HomePresentBox.h"

#include <algorithm>

#include "ui/WidgetSound.h"
#include "battle/hud/NewMark.h"
#include "engine/Assets.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "ui/BaseToggle.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/ChangeUIController.h"
#include "ui/CommonUI.h"
#include "ui/HelpButton.h"
#include "ui/InputMask.h"
#include "ui/Tab.h"
#include "webapi/Home.h"
#include "webapi/Pbox.h"

REGISTER_TEMPLATE("UI/Home/HomePresentBox", HomePresentBox)
REGISTER_TEMPLATE("UI/Home/HomePresentListItem", HomePresentListItem)
REGISTER_COMPONENT(HomePresentBoxDetailWindow)

using Ostravins::OstravinsSystemUtil;
namespace Pbox = Ostravins::WebApi::Pbox;

namespace {
// The controller's constructor lists these names and HandOver asks for the templates by them, so
// both places must use the same ones.
constexpr const char *iconName = "UI/Item/ItemSetIcon", *rowName = "HomePresentListItem";
}

// --- a row

void HomePresentListItem::Show(const PresentListData& present, const SceneHome& home,
                               const engine::Template& iconPrefab) {
    const bool hasTitle = !present.Title.empty();
    // Without a title the item name moves up into its place. The second line is then cleared,
    // since a reused row would otherwise keep the text of the present it showed before.
    titleText->SetText(hasTitle ? present.Title : present.ItemNameWithNum);
    itemNameText->SetText(hasTitle ? present.ItemNameWithNum : "");
    timeText->SetText(OstravinsSystemUtil::GetDiffTimeTextFromLastLogin(present.ReceivedTime));
    newIcon->Show(present.IsNew);
    stateImage->SetImageSprite(present.IsReceived ? 1 : 0);
    stateText->SetText(MessageText(present.IsReceived ? "Msg_Guild_10025500" : "Msg_Guild_10025600"));
    if (!icon) icon = iconPrefab.Make<itemSetIcon>(iconRoot);
    icon->SetItemIcon(&home, present.ItemId, present.Category, present.syLV);
    levels->Show(present, *home.TableContainer());
}

void HomePresentListItem::SetOnClickButton(engine::Action callback) {
    button->Setup(engine::Bind(this, [callback] { callback(); }));
}

// --- the window

void HomePresentBoxDetailWindow::Init(const TableContainer&, const engine::Template& iconPrefab) {
    if (!icon) icon = iconPrefab.Make<itemSetIcon>(iconRoot);
    receivedText->SetText(MessageText("Msg_Guild_10025800"));
    footerText->SetText(MessageText("Msg_Guild_10033900"));
    button->Setup(engine::Bind(this, &HomePresentBoxDetailWindow::Close));
}

// Needs the icon made by Init. isFirst is true right after the present was received: it shows the
// received text and gives the button its OK form. A present opened again later gets the closing
// form.
void HomePresentBoxDetailWindow::SetSingleMode(const PresentListData& present, const itemSetIcon& look,
                                               const TableContainer& tables, bool isFirst) {
    singleRoot->SetActive(true);
    allRoot->SetActive(false);
    title->SetText(MessageText("Msg_Guild_10025700"));
    itemName->SetText(present.ItemNameWithNum);
    icon->SetIcon(look);
    levels->Show(present, tables);
    // Compares by order, so it relies on the enum keeping the equipment categories together, with
    // Weapon first and Accessory last. A category placed between them would show the footer too.
    footerText->Object()->SetActive(present.Category >= Ostravins::RewardCategory::Weapon &&
                                    present.Category <= Ostravins::RewardCategory::Accessory);
    receivedText->Object()->SetActive(isFirst);
    singleTitle->SetText(present.Title);
    singleDetail->SetText(present.Description);
    OpenWith(isFirst);
}

// The text itself picks the mode: an empty one means that nothing was gained, which changes the
// heading as well as the button's text and sound.
void HomePresentBoxDetailWindow::SetAllMode(const std::string& received) {
    singleRoot->SetActive(false);
    allRoot->SetActive(true);
    title->SetText(MessageText("Msg_Guild_10025900"));
    scrollTitle->SetText(MessageText(received.empty() ? "Msg_Guild_10028100" : "Msg_Guild_10025800"));
    scrollText->SetText(received);
    OpenWith(!received.empty());
}

void HomePresentBoxDetailWindow::OpenWith(bool isOk) {
    button->SetButtonText(MessageText(isOk ? "Msg_Public_10000100" : "Msg_Public_10001700"));
    button->SetClickSE(isOk ? Quon::UI::TapSound : Quon::UI::BackSound);
    Open();
}

// --- the box

void HomePresentBox::SetData(std::shared_ptr<engine::Template> icon, std::shared_ptr<engine::Template> row,
                             const BoxList& list) {
    iconPrefab = std::move(icon);
    rowPrefab = std::move(row);
    boxList = list;
    // Makes the next Init build the presents anew from this list. Without it Init would keep the
    // old ones, because it builds only when the vector is empty.
    presentListDatas.clear();
}

void HomePresentBox::Init(SceneHome* homeScene) {
    home = homeScene;
    const TableContainer& tables = *home->TableContainer();
    CommonUI::Instance()->Header()->SetPlayerInfoActive(false);
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    Object()->SetActive(true);
    detailWindow->Init(tables, *iconPrefab);
    allReceiveButton->Setup(engine::Bind(this, &HomePresentBox::AllReceive));
    emptyText->SetText(MessageText("Msg_Guild_10028000"));
    helpButton->SetButtonText(MessageText("Msg_Guild_10005600"));
    helpButton->Setup(engine::Bind(this, &HomePresentBox::ToMissions));
    // Set before the tabs and equal to the one that starts active. ToggleCallback ignores a value
    // that equals type, so a callback for that tab changes nothing.
    type = ReceiveType::NotReceive;
    Tab::Setup(*notReceivedTgl, tabs, MessageText("Msg_Guild_10031400"), true,
               engine::Bind(this, [this] { ToggleCallback(ReceiveType::NotReceive); }));
    Tab::Setup(*receivedTgl, tabs, MessageText("Msg_Guild_10031500"), false,
               engine::Bind(this, [this] { ToggleCallback(ReceiveType::Received); }));
    // A move time of 0 undoes at once the shift that the Received tab may have left on the button.
    allReceiveCtrl->MovePosition(0, 0, engine::Ease::Linear);
    // Who comes back from another screen finds what he received as received.
    if (presentListDatas.empty())
        for (const auto& present : boxList) presentListDatas.emplace_back(present, tables);
    ListSetUp();
    scrollList->SetListOutPos();
    SetSideInStartPosition();
}

void HomePresentBox::ToMissions() {
    using Checked = Ostravins::WebApi::Home::HomeCheckMissionResponse;
    // A null answer means that the call failed, and the player then stays in the box.
    missions.SendAndStore<Checked>(this, Ostravins::WebApi::Home::CheckMission, [this](const Checked* answer) {
        if (answer) home->ToMissionList();
    });
}

// Uses the scene stored by Init and not the argument, so Init must have run before.
void HomePresentBox::Finish(SceneHome*) {
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, false);
    SetOriginalPosition();
}

void HomePresentBox::ToggleCallback(ReceiveType value) {
    if (value == type) return;
    type = value;
    // Changing the tab counts as having seen the presents, so the marks go from both tabs. This
    // touches only the local entries.
    for (PresentListData& present : presentListDatas) present.IsNew = false;
    // Both nested callbacks share the lock, which keeps input blocked while the old rows leave and
    // the new ones come in. It is released only when the second move has ended.
    auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage);
    scrollList->OutList(engine::Bind(this, [this, lock] {
        constexpr float moveTime = 0.2f;
        scrollList->SetScrollPos(1);
        // The rows are refilled between the two moves, while the list is out, so the change of
        // content is not seen.
        ListSetUp();
        scrollList->SetListOutPos();
        scrollList->InList(engine::Bind(this, [lock] { lock->Release(); }));
        // Position 1 is the place away from the list and 0 the normal one, as set in Init.
        const bool isAway = type == ReceiveType::Received;
        allReceiveCtrl->MovePosition(isAway ? 1 : 0, moveTime, isAway ? engine::Ease::InQuad : engine::Ease::OutQuad);
    }));
}

// Must run after each change to IsReceived or type. If three presents have the flags waiting,
// received, waiting, the first tab gets the indexes 0 and 2 and the second tab gets 1.
void HomePresentBox::ListSetUp() {
    nowTypeDatas.clear();
    for (std::size_t i = 0; i < presentListDatas.size(); ++i)
        if (presentListDatas[i].IsReceived == (type == ReceiveType::Received)) nowTypeDatas.push_back(i);
    emptyText->Object()->SetActive(nowTypeDatas.empty());
    // Looks at all presents and not only at those of the tab, so the button stays usable as long
    // as one is waiting.
    ButtonActive(
        allReceiveButton, std::ranges::any_of(presentListDatas, std::logical_not(), &PresentListData::IsReceived));
    // ShowRow looks up nowTypeDatas by row number, so the indexes must be complete before the list
    // is filled.
    scrollList->Fill<HomePresentListItem>(
        *rowPrefab, static_cast<int>(nowTypeDatas.size()), engine::Bind(this, &HomePresentBox::ShowRow));
}

void HomePresentBox::ShowRow(HomePresentListItem& row, int index) {
    // Turns the row number into an index of presentListDatas. The tap keeps that index and not the
    // row number, whose meaning changes whenever nowTypeDatas is rebuilt.
    const std::size_t present = nowTypeDatas[static_cast<std::size_t>(index)];
    row.Show(presentListDatas[present], *home, *iconPrefab);
    row.SetOnClickButton(engine::Bind(&row, [this, &row, present] { ShowSingleDialog(present, row.Icon()); }));
}

// --- receiving

void HomePresentBox::Receive(const std::vector<std::int64_t>& ids, std::function<void(const Answer&)> done) {
    // A failed call ends here without running done, so the local presents stay as they were.
    receive.SendAndStore<Answer>(
        this, [ids](auto received, auto failed) { Pbox::Receive(ids, received, failed); },
        [done](const Answer* answer) {
            if (!answer) return;
            done(*answer);
        });
}

// A present that was already received opens at once. Any other is first requested from the server,
// and the window opens when the answer comes.
void HomePresentBox::ShowSingleDialog(std::size_t index, itemSetIcon& look) {
    PresentListData& present = presentListDatas[index];
    const TableContainer& tables = *home->TableContainer();
    if (present.IsReceived) return detailWindow->SetSingleMode(present, look, tables, false);
    // The answer comes later, so the present is kept by its id and searched for again, because a
    // reference would dangle if the vector had been rebuilt. The icon is held as a Ref that can be
    // tested.
    Receive({present.PresentId}, [this, id = present.PresentId, look = engine::Ref(&look)](const Answer&) {
        const auto received = std::ranges::find(presentListDatas, id, &PresentListData::PresentId);
        if (received == presentListDatas.end() || !look) return;
        received->OnReceived();
        // Takes its look from the row's icon, so it comes before ListSetUp, which may give that
        // icon to another present.
        detailWindow->SetSingleMode(*received, *look, *home->TableContainer(), true);
        ListSetUp();
    });
}

void HomePresentBox::AllReceive() {
    Receive({}, [this](const Answer& answer) {
        for (PresentListData& present : presentListDatas) present.OnReceived();
        // One line for each blended result. If there are none the string stays empty, and
        // SetAllMode shows its other heading.
        std::string lines;
        for (const auto& result : PresentListData::AllReceiveResultBlend(answer.resultR))
            lines += PresentListData::ResultText(*home->TableContainer(), result) + "\n";
        detailWindow->SetAllMode(lines);
        scrollList->SetScrollPos(1);
        ListSetUp();
    });
}

// --- the controller

HomePresentBoxCtrl::HomePresentBoxCtrl()
    : RewardListCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomePresentBox",
                      .BgState = 4,
                      .Title = "Msg_Guild_10025300",
                      .Templates = {iconName, rowName}}) {}

// Passes on whatever SetPBoxList stored last. Without such a call the box gets an empty list.
void HomePresentBoxCtrl::HandOver(HomePresentBox& ui) { ui.SetData(Template(iconName), Template(rowName), plist); }
