/*
 * Runs the screen of one gacha, from its pages and choices to the draw itself. Init reads the
 * gacha's rows into gachaData, and the parts of the screen are filled from the current selection,
 * which curDataIndex marks. A move of the carousel changes that index and rebuilds pages and
 * buttons. A press on a draw button goes through GachaConfirm and the popup to GachaExcute, whose
 * answer opens the result screen. The controller at the end hands over the templates and keeps the
 * front layers in step with the enter and exit animations.
 */
#include "home/shop/gacha/HomeGachaDetail.h"

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/shop/gacha/GachaExecuteButton.h"
#include "home/shop/gacha/GachaSelectRoutableList.h"
#include "home/shop/gacha/HomeGachaConfirmPopup.h"
#include "home/shop/gacha/HomeGachaPageListItem.h"
#include "home/shop/gacha/HomeGachaWebView.h"
#include "home/town/HomeUIFooter.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeUIController.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "ui/FrontCanvasManager.h"
#include "ui/HelpButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/PagedScrollRect.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/Gacha.h"

REGISTER_TEMPLATE("UI/Home/HomeGachaDetail", HomeGachaDetail)

using Ostravins::IconCategory;
using Ostravins::OstravinsSystemUtil;
using Tavro::NameId;

namespace {

// From this number of visible buttons on, each takes the narrow width.
constexpr std::size_t ButtonResizeCount = 3;
// The flick distance is measured in the units of the pointer event's position.
constexpr float flickJudgeDistance = 100, arrowSwing = 10, arrowTime = 1;
constexpr std::uint32_t DragSeReqNo = 1100060;
constexpr const char *TitleBgNameFormat = "kx_gacha_label_{0:D3}",
                     *SelectButtonImgNameFormat = "kx_gacha_window_select_{0:D3}";
constexpr const char *equipModelName = "UI/EquipmentModel", *pageName = "UI/Home/HomeGachaPageListItem",
                     *buttonName = "UI/Home/GachaExecuteButton", *iconName = "UI/Home/GachaSelectRoutableListItem",
                     *popupName = "UI/Home/HomeGachaConfirmPopup", *webViewName = "UI/Home/HomeGachaWebView";
// The way of payment, sent along with the draw request.
enum GachaPaymentType : std::uint32_t { Ticket = 1, Crystal = 2 };

}  // namespace

// --- setting up

void HomeGachaDetail::SetData(std::uint32_t gId, bool isTl, Templates value) {
    // The screen's object serves every gacha in turn: a new one begins with its first choice and page.
    if (gId != gachaGroupId) ResetRoutableList(), currentPageViewIndex = 0;
    // Stored after the comparison above, which needs the old ID. The same gacha again keeps its
    // choice and page.
    gachaGroupId = gId;
    isTutorial = isTl;
    templates = std::move(value);
}

// Prepares the whole screen each time it is entered. ReadGroup has to run before the parts below
// it, as they read gachaData and the current choice. The page index is cleared after
// SetupPageViewList has used it.
void HomeGachaDetail::Init(SceneHome* home) {
    Object()->SetActive(true);
    CommonUI::Instance()->Header()->SetPlayerInfoActive(false);
    homeScene = home;
    sndCmnPlayer = Ostravins::GameSound::FindSoundPlayer(Ostravins::GameSound::PlayerType::Common);
    home->SetActiveToModelCamera(true, SceneHome::ModelViewWidth(), true);
    RegisterFront();
    ReadGroup();
    ShowTitle();
    for (const auto& page : pageViewListItems) page->Object()->SetActive(false);
    for (const auto& moved : moveCtrls) moved->MovePosition(gachaData->Type(), 0, engine::Ease::Linear);
    // The resting places are read at the first Init alone, before a tween has moved the arrows.
    // Later an arrow may stand in mid-swing, because ClearArrowTween stops it without putting it
    // back.
    if (!std::exchange(areArrowsKnown, true))
        for (std::size_t i = 0; i < arrows.size(); ++i) {
            arrows[i].leftRest = leftButtons[i]->Object()->LocalPosition();
            arrows[i].rightRest = rightButtons[i]->Object()->LocalPosition();
        }
    SetupSelections();
    SetHeadline();
    SetupPageViewList();
    SetupExecuteButton();
    currentPageViewIndex = 0;  // a page is remembered for one return
    // The keys' callbacks look up webView when pressed, so they can be set before MakeWindows
    // creates it.
    SetupPageButtons();
    MakeWindows();
    SetSideInStartPosition();
}

// Puts the screen's front parts under the FrontCanvasManager, listed by this class's type. The
// mask is placed below the front root, so the root is registered first.
void HomeGachaDetail::RegisterFront() {
    FrontCanvasManager* front = homeScene->FrontCanvasManager();
    const std::type_index own = typeid(HomeGachaDetail);
    front->SetFrontUI(own, frontRoot, FrontRootName);
    front->SetTransform(own, FrontRootName, uiRoot);
    front->SetActiveUI(own, FrontRootName, true);
    front->SetFrontUI(own, frontMaskRoot, FrontMaskName, own, FrontRootName, true, false);
    front->SetTransform(own, FrontMaskName, pagedScrollRect->Object(), own, FrontRootName);
    front->SetActiveUI(own, FrontMaskName, true);
}

void HomeGachaDetail::ReadGroup() {
    // A fresh object each time: Add appends buttons to a selection it already knows, so reading
    // the rows again into the old one would double them.
    gachaData = std::make_unique<Ostravins::GachaDataMng>();
    const TableContainer& tables = *homeScene->TableContainer();
    Ostravins::Master::GachaNormalSetting row;
    // Menus are numbered from 1 without gaps; the first missing number ends the loop. With menus
    // 1, 2 and 4, the fourth would not be read.
    for (std::uint16_t menu = 1; tables.GetGachaNormalSetting(gachaGroupId, menu, row); ++menu)
        gachaData->Add(tables, row);
    // The choice is kept from the last visit and may be too high for the rows read now: 3 with two
    // selections becomes 0.
    if (curDataIndex >= gachaData->Count()) curDataIndex = 0;
}

void HomeGachaDetail::ShowTitle() {
    const auto& captions = homeScene->TableContainer()->GachaNormalCaptionListAccessor();
    // The name is kept because GachaConfirm shows it again in the popup. Without a caption table
    // it stays empty.
    gachaNameText = captions ? GameMessageUtil::GetMessage(*captions, Selection().MsgCaptionID) : "";
    titleName->SetText(gachaNameText);
    const std::string plate = engine::FormatText(TitleBgNameFormat, Selection().TitleColorID);
    for (const auto& image : titleBg)
        homeScene->GachaBannerUIScriptable()->GetSpriteAndMaterial(plate, image->sprite, image->material);
}

void HomeGachaDetail::SetupSelections() {
    const bool isSelect = gachaData->IsSelect();
    const auto selectArrow = static_cast<std::size_t>(ArrowType::SelectArrow);
    routableList->Object()->SetActive(isSelect);
    ShowArrows(ArrowType::SelectArrow, isSelect);
    for (const auto& npc : npcMoveCtrls) npc->Object()->SetActive(isSelect);
    // A normal gacha has a single selection, so nothing below applies to it.
    if (!isSelect) return;
    // The carousel is built once and then kept until ResetRoutableList clears the flag. Coming
    // back from another screen thus finds it turned to the same choice.
    if (!std::exchange(isRoutableListCreate, true)) {
        // The points get their roles before Create places the items on them.
        routableList->SetupPoints(gachaData->Count());
        routableList->Create(templates.selectIcon->Root(), gachaData->Count());
        routableList->SetDragEvent(engine::Bind(this, &HomeGachaDetail::OnBeginDrag), nullptr,
                                   engine::Bind(this, &HomeGachaDetail::OnEndDrag));
        for (const auto& item : routableList->GetItems()) {
            // The cast holds because the items are made from the selectIcon template.
            auto* choice = static_cast<GachaSelectRoutableListItem*>(item.Get());
            choice->SetUpdateAction(engine::Bind(this, &HomeGachaDetail::UpdateSelectButton));
            choice->SetPushAction(engine::Bind(this, &HomeGachaDetail::OnPushSelection));
            // Fetches the icon at once through UpdateSelectButton, which is why the callback is
            // set first.
            choice->UpdateItem();
        }
    }
    const int place = Selection().ButtonDatas.size() > 1 ? 1 : 0;
    for (const auto& npc : npcMoveCtrls) npc->MovePosition(place, 0, engine::Ease::Linear);
    leftButtons[selectArrow]->Setup(engine::Bind(this, [this] { SelectButtonMove(-1); }));
    rightButtons[selectArrow]->Setup(engine::Bind(this, [this] { SelectButtonMove(1); }));
    StartArrowTween(ArrowType::SelectArrow);
}

// A period takes precedence over the headline message, but needs both its start and its end. With
// neither a period nor a message the whole line hides.
void HomeGachaDetail::SetHeadline() {
    headlineTextPos->MovePosition(gachaData->IsSelect() ? 1 : 0, 0, engine::Ease::Linear);
    const Ostravins::GachaData& shown = Selection();
    const bool hasPeriod = shown.EventStartDateTime != 0 && shown.EventEndDateTime != 0;
    headlineTextRoot->SetActive(hasPeriod || shown.HeadlineMessageID != 0);
    headlineText->SetText(hasPeriod ? OstravinsSystemUtil::GetDurationText(
                                          shown.EventStartDateTime, shown.EventEndDateTime,
                                          MessageText("Msg_Gacha_10002100"), MessageText("Msg_Gacha_10002200"))
                                    : GameMessageUtil::GetMessage(shown.HeadlineMessageID));
}

void HomeGachaDetail::SetupPageButtons() {
    // In the tutorial the ways out of this screen are closed: the return key, the footer and the
    // shop button. Finish gives footer and shop button back.
    SetHeaderReturnActive(!isTutorial);
    CommonUI* common = CommonUI::Instance();
    common->Footer()->SetFooterActive(isTutorial ? HomeUIFooter::ButtonFlg::None : HomeUIFooter::ButtonFlg::All);
    common->Header()->SetToShopButton(!isTutorial);
    // The page is passed as a pointer to a member, so one lambda serves both keys and the path is
    // read from the current selection at the press.
    const auto setup = [&](FlipButton* button, const char* title, std::string Ostravins::GachaData::*page) {
        button->Object()->SetActive(!isTutorial);
        button->SetButtonText(MessageText(title));
        button->Setup(engine::Bind(this, [this, title, page] {
            webView->Open(NameId(title), Selection().*page, CommonUI::Instance()->CmnCamera(),
                          CommonUI::Instance()->CmnCanvasRect());
        }));
    };
    // Each choice has its own chances, and is made while these keys show.
    setup(detailButton, "Msg_Gacha_10000300", &Ostravins::GachaData::InformationPath);
    setup(percentButton, "Msg_Gacha_10000400", &Ostravins::GachaData::ProbabilityPath);
}

void HomeGachaDetail::MakeWindows() {
    // The windows are made once and reused, since the screen's object is kept between visits.
    if (confirmPopup) return;
    confirmPopup = templates.confirmPopup->Make<HomeGachaConfirmPopup>(Object());
    webView = templates.webView->Make<HomeGachaWebView>(Object());
    for (engine::SceneObject* window : {confirmPopup->Object(), webView->Object()}) window->SetActive(false);
}

// --- pages

void HomeGachaDetail::SetupPageViewList() {
    const auto& views = Selection().ViewDatas;
    const int viewCount = static_cast<int>(views.size());
    // The content is as wide as its pages together: three pages of 600 make 1800.
    const float width = templates.pageListItem->Root()->Size().x * static_cast<float>(viewCount);
    pagedScrollContent->Place() = {{0, 0}, {0, 1}, {0, 0.5f}, {0, 0}, {width, 0}};
    pagedScrollRect->SetPageNum(viewCount, 1);
    // During Init this is still the page remembered from before; SelectButtonMove sets it to 0
    // first, as the pages of another choice have nothing to do with it.
    pagedScrollRect->ToStartIndex(currentPageViewIndex, 0);
    pagedScrollRect->SetSoundPlayer(sndCmnPlayer);
    // Page objects are kept and reused. After five pages, a choice with two hides them all here
    // and shows the first two again.
    for (const auto& page : pageViewListItems) page->Object()->SetActive(false);
    for (int i = 0; i < viewCount; ++i) {
        const auto at = static_cast<std::size_t>(i);
        // The index grows by one and a missing page is added on the spot, so it can be at most
        // equal to the size.
        if (at == pageViewListItems.size())
            pageViewListItems.emplace_back(templates.pageListItem->Make<HomeGachaPageListItem>(pagedScrollContent));
        pageViewListItems[at]->Object()->SetActive(true);
        // The page reports its own index back, so the screen can return to it later.
        pageViewListItems[at]->Init(*templates.equipmentModel, homeScene, views[at], i,
                                    engine::Bind(this, [this](int page) { currentPageViewIndex = page; }));
    }

    const auto slideArrow = static_cast<std::size_t>(ArrowType::SlideArrow);
    const bool canTurn = viewCount > 1;
    pagedScrollRect->horizontal = canTurn;
    ShowArrows(ArrowType::SlideArrow, canTurn);
    // A single page can't be turned, so its arrows need neither callbacks nor a tween.
    if (!canTurn) return;
    arrowRoots[slideArrow]->SetAsLastSibling();
    // The count is captured by value, which holds because the arrows are set up again whenever the
    // pages change.
    const auto turn = [this, viewCount](int by) {
        return engine::Bind(this, [this, viewCount, by] {
            const int page = pagedScrollRect->HIndex() + by;
            // Turning doesn't wrap around: on page 0 the left arrow asks for -1 and nothing
            // happens.
            if (page >= 0 && page < viewCount) pagedScrollRect->ToIndex(page, 0, true);
        });
    };
    for (FlipButton* button : {leftButtons[slideArrow].Get(), rightButtons[slideArrow].Get()}) button->SetClickSE(0);
    leftButtons[slideArrow]->Setup(turn(-1));
    rightButtons[slideArrow]->Setup(turn(1));
    StartArrowTween(ArrowType::SlideArrow);
}

// The front layers don't move along with this screen by themselves, so they are placed anew after
// every movement. UpdateLogic calls this in normal running, the controller during its animations.
void HomeGachaDetail::UpdatePageView() {
    FrontCanvasManager* front = homeScene->FrontCanvasManager();
    const std::type_index own = typeid(HomeGachaDetail);
    front->SetTransform(own, FrontRootName, uiRoot);
    front->SetTransform(own, FrontMaskName, pagedScrollRect->Object(), own, FrontRootName);
    for (const auto& page : pageViewListItems)
        if (page->Object()->IsActiveSelf()) page->UpdateLogic();
}

// Tells each page which one is current, so that it can set its front parts accordingly. The
// controller calls this as an animation begins; SetObjectActiveAll(true) follows once the screen
// has entered.
void HomeGachaDetail::CheckActiveObject() {
    for (const auto& page : pageViewListItems) page->CheckForntUIActive(pagedScrollRect->HIndex());
}

void HomeGachaDetail::SetObjectActiveAll(bool isActive) {
    for (const auto& page : pageViewListItems) page->SetForntUIActive(isActive);
}

void HomeGachaDetail::ShowArrows(ArrowType index, bool isActive) {
    const auto at = static_cast<std::size_t>(index);
    for (engine::SceneObject* part : {arrowRoots[at].Get(), leftButtons[at]->Object(), rightButtons[at]->Object()})
        part->SetActive(isActive);
}

// May be called while the arrows are swinging: the old tweens are stopped and the arrows put back
// to rest first, so they neither pull twice nor drift. Both swing inwards: a left arrow at x -300
// goes to -290, a right one at 300 to 290.
void HomeGachaDetail::StartArrowTween(ArrowType index) {
    ClearArrowTween(index);
    const auto at = static_cast<std::size_t>(index);
    Arrows& pair = arrows[at];
    const auto swing = [](FlipButton* button, engine::Vec3 rest, float by) {
        button->Object()->SetLocalPosition(rest);
        return engine::Play(
            engine::Move(button->Object(), {rest.x + by, rest.y, rest.z}, arrowTime).Repeat(-1, engine::Loop::Yoyo));
    };
    pair.left = swing(leftButtons[at], pair.leftRest, arrowSwing);
    pair.right = swing(rightButtons[at], pair.rightRest, -arrowSwing);
}

// Leaves the arrows where they are; the next start brings them back to rest.
void HomeGachaDetail::ClearArrowTween(ArrowType index) {
    engine::Stop(arrows[static_cast<std::size_t>(index)].left);
    engine::Stop(arrows[static_cast<std::size_t>(index)].right);
}

void HomeGachaDetail::UpdateLogic() {
    // The scrolling goes first, so that the front layers placed next follow the position of this
    // same frame.
    pagedScrollRect->UpdateLogic();
    UpdatePageView();
    for (const auto& button : exeBtns) button->UpdateLogic();
}

// --- choices

void HomeGachaDetail::UpdateSelectButton(GachaSelectRoutableListItem* selectBtn) {
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    homeScene->GachaBannerUIScriptable()->GetSpriteAndMaterial(
        engine::FormatText(SelectButtonImgNameFormat, gachaData->Get(selectBtn->GetItemIndex()).SelectButtonID), sprite,
        material);
    selectBtn->SetIcon(std::move(sprite), std::move(material));
}

void HomeGachaDetail::OnPushSelection(GachaSelectRoutableListItem* selectBtn) {
    // An item two places right of the centre moves the carousel by 2; a click on the one in the
    // centre does nothing.
    if (const int steps = routableList->StepsTo(*selectBtn); steps != 0) SelectButtonMove(steps);
}

void HomeGachaDetail::OnBeginDrag(engine::PointerEvent& event) { dragStartPos = event.position; }

void HomeGachaDetail::OnEndDrag(engine::PointerEvent& event) {
    // Positive when the pointer went left, which brings the next choice from the right. From x 400
    // to 250 gives 150 and moves by 1; exactly 100 is still too short.
    const float drag = dragStartPos.x - event.position.x;
    if (std::abs(drag) > flickJudgeDistance) SelectButtonMove(drag > 0 ? 1 : -1);
}

void HomeGachaDetail::Move(int sign) { routableList->Move(sign); }

// Each way to change the choice ends here: arrow, click and flick. The new index is read back from
// the carousel after the move, so the wrap at its ends is left to the list. The pages and buttons
// are then rebuilt for that index, which has to be set before them.
void HomeGachaDetail::SelectButtonMove(int moveIndex) {
    Move(moveIndex);
    curDataIndex = routableList->GetCenterItemIndex();
    currentPageViewIndex = 0;
    if (sndCmnPlayer) sndCmnPlayer->Request(DragSeReqNo);
    SetupPageViewList();
    // Pages made just now missed the call at the end of the enter animation, so their front parts
    // are switched on here.
    SetObjectActiveAll(true);
    SetupExecuteButton();
}

// Forgets the choice and has the next SetupSelections build the carousel anew. Called for another
// gacha, on the back key and when the controller is deleted, but not by Finish, so that a screen
// opened over this one doesn't lose the choice.
void HomeGachaDetail::ResetRoutableList() {
    routableList->DeleteItems();
    isRoutableListCreate = false;
    curDataIndex = 0;
}

// --- drawing

void HomeGachaDetail::SetupExecuteButton() {
    // Buttons are kept and reused like the pages. Those beyond the new count stay hidden, while
    // Setup shows the others again.
    for (const auto& button : exeBtns) button->Object()->SetActive(false);
    const auto& datas = Selection().ButtonDatas;
    std::size_t shown = 0;
    for (std::size_t i = 0; i < datas.size(); ++i) {
        if (i == exeBtns.size()) {
            exeBtns.emplace_back(templates.executeButton->Make<GachaExecuteButton>(buttonRoot));
            exeBtns[i]->Object()->SetName("draw" + std::to_string(i));
        }
        // The index passed here comes back to GachaConfirm and finds the same entry in
        // ButtonDatas.
        exeBtns[i]->Setup(homeScene, static_cast<int>(i), datas[i], engine::Bind(this, &HomeGachaDetail::GachaConfirm));
        // Counted after Setup, because a ticket button may have hidden itself there.
        shown += exeBtns[i]->Object()->IsActiveSelf();
    }
    // No button left means that each one asked for tickets the player lacks, or that the selection
    // has none.
    noTicketText->Object()->SetActive(shown == 0);
    helpButton->Object()->SetActive(!isTutorial);
    helpButton->SetButtonText(MessageText("Msg_Shop_10002000"));
    helpButton->Setup(engine::Bind(this, [this] { homeScene->ToShopItem(Ostravins::ShopType::Orb); }));
    // The width depends on the final count, hence a second pass. Of four buttons with one hidden,
    // three remain and get the narrow size; of three with one hidden, two remain and keep the
    // normal one.
    const bool isNarrow = shown >= ButtonResizeCount;
    for (const auto& button : exeBtns)
        if (button->Object()->IsActiveSelf())
            button->Resize(
                isNarrow ? GachaExecuteButton::ResizeIndex::Triple : GachaExecuteButton::ResizeIndex::Normal);
}

void HomeGachaDetail::GachaConfirm(int index, std::uint32_t posCnt) {
    // The reference points into gachaData, which ReadGroup replaces; what the later callback needs
    // is therefore copied into it. An index out of range throws.
    const Ostravins::GachaExecuteButtonData& wanted = Selection().ButtonDatas.at(static_cast<std::size_t>(index));
    const bool isCrystal = wanted.RequireTicketID == 0;
    // A crystal button can be pressed without enough crystals, so the shortage is caught here. A
    // ticket button needs no such check, as it hides itself in that case.
    if (isCrystal && posCnt < wanted.NeedCount) {
        OstravinsSystemUtil::NotGem(homeScene);
        return;
    }
    // The pair for the other currency stays null; the popup hides that image.
    engine::SpritePtr crystalSprite, ticketSprite;
    engine::MaterialPtr crystalMaterial, ticketMaterial;
    std::string ticketName;
    if (isCrystal) {
        OstravinsSystemUtil::GetIcon(homeScene, IconCategory::Gem, 0, crystalSprite, crystalMaterial);
    } else {
        const TableContainer& tables = *homeScene->TableContainer();
        Ostravins::Master::ItemList ticket;
        tables.GetItemList(wanted.RequireTicketID, ticket);
        ticketName = OstravinsSystemUtil::GetDataName(
            tables, Ostravins::DataCategory::Item, ticket.NameMsgId, Ostravins::MsgAttribute::Indent);
        OstravinsSystemUtil::GetIcon(
            homeScene, IconCategory::SpecialItem, wanted.RequireTicketID, ticketSprite, ticketMaterial);
    }
    // Init stores the ticket name that Setup puts into its text, and Open needs the cancel action
    // from Setup.
    confirmPopup->Init(crystalSprite, crystalMaterial, ticketSprite, ticketMaterial, ticketName);
    confirmPopup->Setup(
        gachaNameText, wanted.ExecuteCount, posCnt, wanted.NeedCount, isCrystal,
        engine::Bind(this, [this, id = wanted.GachaId, isCrystal] { GachaExcute(id, isCrystal ? Crystal : Ticket); }),
        nullptr);
    confirmPopup->Open(nullptr);
}

// Sends the draw with the menu's ID and the way of payment, after the popup has closed. A good
// answer leads to the result screen, which stays away if the result has no items; a failure brings
// a dialog.
void HomeGachaDetail::GachaExcute(std::int64_t id, std::uint32_t pType) {
    using Ostravins::WebApi::Gacha::GachaExecuteResponse;
    execute.SendAndStore<GachaExecuteResponse>(
        this, [=](auto received, auto failed) { Ostravins::WebApi::Gacha::Execute(id, pType, received, failed); },
        [this](const GachaExecuteResponse* answer) {
            // The answer may be null and is checked before its result is used.
            if (answer) homeScene->ToGachaEffect(answer->gachaResult);
        },
        [this] {
            homeScene->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
                MessageText("Msg_Shop_10001406"), MessageText("Msg_Shop_10001407"), MessageText("Msg_Public_10000100"),
                nullptr);
            return true;
        },
        InputMask::LockType::NoneImage);
}

// --- leaving

void HomeGachaDetail::OnBackKey() {
    // SetData resets for a different gacha only, so without this the same one would open again on
    // the last choice.
    ResetRoutableList();
    homeScene->ReturnUILevel();
}

// Undoes what Init switched on and stops what still moves. It works with the home it is given, as
// homeScene is already cleared; UpdatePageView and the other methods that need homeScene must wait
// for the next Init. The carousel and the page objects are kept for that.
void HomeGachaDetail::Finish(SceneHome* home) {
    homeScene = nullptr;
    home->SetActiveToModelCamera(false, 1, false);
    if (auto* effects = home->EffectPlayer()) effects->Stop();
    for (const auto& page : pageViewListItems) page->Finish();
    for (const auto& button : exeBtns) button->Finish();
    // The tweens repeat without end, so they have to be stopped here.
    ClearArrowTween(ArrowType::SlideArrow);
    ClearArrowTween(ArrowType::SelectArrow);
    home->FrontCanvasManager()->SetActiveUI(typeid(HomeGachaDetail), false);
    CommonUI::Instance()->Footer()->SetFooterActive(HomeUIFooter::ButtonFlg::All);
    CommonUI::Instance()->Header()->SetToShopButton(true);
    SetOriginalPosition();
    Object()->SetActive(false);
}

// --- its controller

HomeGachaDetailCtrl::HomeGachaDetailCtrl()
    : HomeScreenCtrl({.Place = GroupType::Gacha,
                      .MainUI = "HomeGachaDetail",
                      .Templates = {equipModelName, pageName, buttonName, iconName, popupName, webViewName}}) {}

void HomeGachaDetailCtrl::OnInitializeHeaderSetting() {
    HomeScreenCtrl::OnInitializeHeaderSetting();
    // Set after the base has run, so that the base can't overwrite it.
    headerSetting->TitleActive = true;
}

// The braces fill Templates by position, so the order must be that of its fields; as the values
// come from the same call, a swapped pair would compile. It has to happen before Init, which makes
// pages, buttons and windows from them.
void HomeGachaDetailCtrl::HandOver(HomeGachaDetail& ui) {
    ui.SetData(gachaGroupId, isTutorial,
               {Template(equipModelName), Template(pageName), Template(buttonName), Template(iconName),
                Template(popupName), Template(webViewName)});
}

void HomeGachaDetailCtrl::OnInitializeObject() {
    HomeScreenCtrl::OnInitializeObject();
    SetHeaderTitleActive(false, CommonHeaderTitle::TitleType::Normal);
}

void HomeGachaDetailCtrl::OnActivating() {
    // The screen may be missing here, so each step of this controller checks for it.
    if (mainUI) mainUI->DialogSetParent(Home());
}

void HomeGachaDetailCtrl::OnEnterAnimateStart() {
    HomeScreenCtrl::OnEnterAnimateStart();
    if (!mainUI) return;
    // The front layers are put in place before the first step of the animation, then each page
    // learns which one is current.
    MainUI()->UpdatePageView();
    MainUI()->CheckActiveObject();
    Home()->SetHeaderGradation(true);
}

bool HomeGachaDetailCtrl::OnEnterAnimating() {
    // The screen moves during the animation, so the layers are placed again at each step.
    if (mainUI) MainUI()->UpdatePageView();
    return HomeScreenCtrl::OnEnterAnimating();
}

void HomeGachaDetailCtrl::OnEnterAnimateFinish() {
    // From here on every page may show its front parts, so that they are there when the player
    // scrolls.
    if (mainUI) MainUI()->SetObjectActiveAll(true);
}

void HomeGachaDetailCtrl::OnExitAnimateStart() {
    HomeScreenCtrl::OnExitAnimateStart();
    // Back to the current page's view before the screen moves out, as on entering.
    if (mainUI) MainUI()->CheckActiveObject();
}

bool HomeGachaDetailCtrl::OnExitAnimating() {
    if (mainUI) MainUI()->UpdatePageView();
    return HomeScreenCtrl::OnExitAnimating();
}

void HomeGachaDetailCtrl::OnExitAnimateFinish() {
    // The front parts are switched off before the base finishes the exit, while the screen can
    // still be reached.
    if (mainUI) MainUI()->SetObjectActiveAll(false);
    HomeScreenCtrl::OnExitAnimateFinish();
    Home()->SetHeaderGradation(false);
}

void HomeGachaDetailCtrl::OnDelete() {
    // The carousel's items are dropped while the screen is still at hand, before the base deletes.
    if (mainUI) MainUI()->ResetRoutableList();
    HomeScreenCtrl::OnDelete();
}

void HomeGachaDetailCtrl::OnBackKey() {
    // The screen clears its carousel before it goes back a level, so the key is passed to it and
    // not to the base.
    if (mainUI) MainUI()->OnBackKey();
}
