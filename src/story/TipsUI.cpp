#include "story/TipsUI.h"

#include "app/AppDelegator.h"
#include "engine/Crypto.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/Accessor.h"
#include "masterdata/MessageRows.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableContainer.h"
#include "story/TipsPageItem.h"
#include "ui/CommonWindow.h"
#include "ui/FlipButton.h"
#include "ui/ISpriteCollection.h"
#include "ui/LimitedScrollList.h"
#include "ui/PageIndexer.h"
#include "ui/PagedScrollRect.h"

REGISTER_COMPONENT(TipsUI)
REGISTER_COMPONENT(TipsPageItem)

namespace {
constexpr std::uint32_t swipeSeRequestId = 1100060;
constexpr float WindowTweenDuration = 0.2f;
}  // namespace

// --- data

void TipsUI::PageData::Refresh(const Tavro::UI::ISpriteCollection& spriteCollection) {
    spriteCollection.GetSpriteAndMaterial(ImageName, Sprite, Material);
}

void TipsUI::PageData::CutResourceReference() {
    Sprite = nullptr;
    Material = nullptr;
}

void TipsUI::WindowData::CutResourceReferences() {
    for (PageData& page : PageDatas) page.CutResourceReference();
}

std::uint32_t TipsUI::GetRandomTipsID(const TableContainer& tableContainer) {
    const auto sheet = tableContainer.TipsRandomIdListAccessor();
    Ostravins::Master::TipsRandomIdList row;
    if (!sheet || !sheet->FindUInt32(1, row)) return 0;
    const auto ids = row.TipsIdsValue(*sheet);
    return ids.empty() ? 0 : ids[engine::RandomNumber() % ids.size()];
}

bool TipsUI::GetTipsList(const TipsListAccessor* tipsAccessor, std::uint32_t tipsId, Ostravins::Master::TipsList& row,
                         std::vector<std::uint32_t>& titleMsgIds, std::vector<std::uint32_t>& descMsgIds,
                         std::vector<std::string>& imageNames) {
    const bool isFound = tipsAccessor && tipsAccessor->FindUInt32(tipsId, row);
    titleMsgIds = isFound ? row.MsgTitleIdValue(*tipsAccessor) : std::vector<std::uint32_t>();
    descMsgIds = isFound ? row.MsgDescIdsValue(*tipsAccessor) : std::vector<std::uint32_t>();
    imageNames = isFound ? row.TipsImagesValue(*tipsAccessor) : std::vector<std::string>();
    return isFound;
}

TipsUI::WindowDataPtr TipsUI::MakeWindowData(
    const TableContainer& tableContainer, const std::vector<std::uint32_t>& titleMsgIds,
    const std::vector<std::uint32_t>& descMsgIds, const std::vector<std::string>& imageNames,
    const Tavro::UI::ISpriteCollection& spriteCollection) {
    auto data = std::make_shared<WindowData>();
    if (descMsgIds.size() != imageNames.size()) return data;
    const auto text = [](const auto& sheet, std::uint32_t id) {
        return sheet ? GameMessageUtil::GetMessage(*sheet, id) : "";
    };
    const auto titles = tableContainer.TipsTitleAccessor(), descs = tableContainer.TipsDescAccessor();
    for (std::size_t i = 0; i < descMsgIds.size(); ++i) {
        PageData page{.DescMsg = text(descs, descMsgIds[i]), .ImageName = imageNames[i]};
        if (!titleMsgIds.empty()) page.TitleMsg = text(titles, titleMsgIds[i < titleMsgIds.size() ? i : 0]);
        page.Refresh(spriteCollection);
        data->PageDatas.push_back(std::move(page));
    }
    return data;
}

void TipsPageItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (!Object()->IsActiveSelf() || !windowData) return CutResourceReference();
    const TipsUI::PageData& page = windowData->PageDatas.at(static_cast<std::size_t>(index));
    image->SetSprite(page.Sprite);
    image->material = page.Material;
}

void TipsPageItem::CutResourceReference() {
    image->SetSprite(nullptr);
    image->material = nullptr;
}

// --- the window

void TipsUI::Init() {
    if (isOpen) return;  // the overlay is prepared anew while they show
    indexer->Init();
    nextMsg = MessageText("Msg_Public_10030600");
    okMsg = MessageText("Msg_Public_10000100");
    scrollList->SetDirection(LimitedScrollList::Direction::Horizontal);
    scrollList->SetIsScrollPos(false);
    scrollList->Init();
    pagedRect->SetChangeHorizonIndexCallback(engine::Bind(this, &TipsUI::OnPageChange));
    pagedRect->SetDragEndCallback(engine::Bind(this, &TipsUI::DragEndCallback));
    origItem->Object()->SetActive(false);
    sePlayer = Ostravins::GameSound::CreateSoundPlayer(Ostravins::GameSound::PlayerType::Common);
}

void TipsUI::UpdateLogic() {
    pagedRect->UpdateLogic();
    scrollList->UpdateLogic();
}

bool TipsUI::Setup(std::uint32_t tipsId, const Tavro::UI::ISpriteCollection& spriteCollection) {
    const TableContainer& tables = *AppDelegator::Instance()->TableContainer();
    Ostravins::Master::TipsList row;
    std::vector<std::uint32_t> titleMsgIds, descMsgIds;
    std::vector<std::string> imageNames;
    if (!GetTipsList(tables.TipsListAccessor().get(), tipsId, row, titleMsgIds, descMsgIds, imageNames)) return false;
    Setup(MakeWindowData(tables, titleMsgIds, descMsgIds, imageNames, spriteCollection));
    return GetPageNum() > 0;
}

void TipsUI::Setup(WindowDataPtr winData) {
    windowData = std::move(winData);
    const int pages = GetPageNum();
    scrollList->Setup(origItem->Object(), pages, 0);
    for (int i = 0; const auto& item : scrollList->ScrollItems()) {
        static_cast<TipsPageItem*>(item.Get())->Setup(windowData);
        item->UpdateItem(i++);
    }
    OnPageChange(0);
    const bool hasMore = pages > 1;
    tipsBg->Object()->SetSizeDelta(hasMore ? bgRectIndexer : bgRect);
    indexer->Object()->SetActive(hasMore);
    pagedRect->SetEnabled(hasMore);
    if (hasMore) indexer->Setup(pages);
    pagedRect->SetPageNum(std::max(pages, 1), 1);
    pagedRect->ToStartIndex(0, 0);
}

void TipsUI::OnPageChange(int index) {
    const bool isThere = index >= 0 && index < GetPageNum();
    const PageData page = isThere ? windowData->PageDatas[static_cast<std::size_t>(index)] : PageData();
    title->SetText(page.TitleMsg);
    desc->SetText(page.DescMsg);
    indexer->ActivateIndex(index);
    isClose = index >= GetPageLastIndex();
    button->SetButtonText(isClose ? okMsg : nextMsg);
}

void TipsUI::Ask(std::uint32_t tipsId, bool inWindow, engine::Action closeCallback) {
    if (!inWindow && asked.inWindow) return;
    std::exchange(asked, {}).closeCallback();
    if (tipsId == 0) return closeCallback();
    asked = {tipsId, inWindow, std::move(closeCallback)};
    if (inWindow && !isWindow) Cover();
}

/// Before a window shows.
void TipsUI::Cover() {
    SetWindowObjActive(true);
    const engine::SceneObject* uppermost = OpenWindow::Uppermost();
    const bool isAsked = uppermost && uppermost->Get<CommonWindow>();  // perhaps for some seconds only
    window = OpenWindow(Object(), engine::Bind(this, &TipsUI::OnBackKey), engine::Bind(this, &TipsUI::TakeAway),
                        isAsked ? OpenWindow::Layer::Own : OpenWindow::Layer::Uppermost);
}

std::uint32_t TipsUI::TakeUnloaded() { return std::exchange(asked.isLoading, true) ? 0 : asked.tipsId; }

void TipsUI::OnLoaded(const Tavro::UI::ISpriteCollection& spriteCollection) {
    if (!IsAsked() || isWindow) return;
    const Request request = std::exchange(asked, {});
    if (!Setup(request.tipsId, spriteCollection)) {
        // Nothing to read, and nothing that could be closed.
        if (request.inWindow) SetWindowObjActive(false);
        window.Leave();
        return request.closeCallback();
    }
    if (request.inWindow) SetWindowMode(request.closeCallback);
    else SetTipsOnlyMode();
    Open(0);
}

/// Whoever waits for them isn't told: they count as unread, and come again. The loading screen keeps its own.
void TipsUI::TakeAway() {
    engine::Stop(scaling);
    asked = {};
    cacheCloseCallback = nullptr;
    if (isWindow) Close(false, 0);
    SetTipsOnlyMode();
    window.Leave();
}

void TipsUI::Open(float duration) {
    if (std::exchange(isOpen, true)) return;
    engine::Stop(fading);  // a close on its way would take the input from the new window
    fading = engine::Play(engine::Fade(canvasGroup, 1, duration));
}

void TipsUI::Close(bool isUnloadSprites, float duration) {
    if (!std::exchange(isOpen, false)) return;
    isWindow = false;
    engine::Stop(fading);
    fading = engine::Play(engine::Fade(canvasGroup, 0, duration).OnComplete(engine::Bind(this, [this] {
        if (!isWindow && !asked.inWindow) SetTakesInput(false);
    })));
    if (isUnloadSprites) UnloadSprites();
    if (asked.inWindow) Cover();
    else window.Leave();
}

bool TipsUI::CloseLoading(float duration) {
    const bool isThere = (isOpen && !isWindow) || (IsAsked() && !asked.inWindow);
    if (!asked.inWindow) asked = {};
    if (!isWindow) Close(false, duration);
    return isThere;
}

void TipsUI::UnloadSprites() {
    scrollList->CutResourceReferences();
    origItem->CutResourceReference();
    if (windowData) windowData->CutResourceReferences();
}

void TipsUI::SetTakesInput(bool takes) { canvasGroup->blocksPointer = canvasGroup->isInteractable = takes; }

void TipsUI::SetWindowObjActive(bool active) {
    windowObjRoot->SetActive(active);
    SetTakesInput(active);
}

void TipsUI::SetWindowMode(engine::Action closeCallback) {
    isWindow = true;
    SetWindowObjActive(true);
    cacheCloseCallback = std::move(closeCallback);
    button->Setup(engine::Bind(this, &TipsUI::OnButton));
    engine::Stop(scaling);
    tipsRect->SetLocalScale({0, 0, 0});
    scaling = engine::Play(engine::Scale(tipsRect, {1, 1, 1}, WindowTweenDuration).OnStep(engine::Bind(this, [this] {
        scrollList->Object()->SetAnchoredPosition({0, 0});
    })));
}

void TipsUI::SetTipsOnlyMode() {
    isWindow = false;
    SetWindowObjActive(false);
    engine::Stop(scaling);
    tipsRect->SetLocalScale({1, 1, 1});
}

void TipsUI::OnButton() {
    if (!isClose) return TurnTo(pagedRect->HIndex() + 1);
    CloseWindowMode();
}

void TipsUI::TurnTo(int index) {
    if (index < 0 || index > GetPageLastIndex()) return;
    pagedRect->ToIndex(index, 0, false);
    DragEndCallback();
    OnPageChange(index);
}

void TipsUI::ShrinkThen(engine::Action action) {
    engine::Stop(scaling);
    scaling = engine::Play(engine::Scale(tipsRect, {0, 0, 0}, WindowTweenDuration).OnComplete(std::move(action)));
}

void TipsUI::RunCloseCallback() {
    const engine::Action action = std::exchange(cacheCloseCallback, nullptr);
    Close(false, 0);
    action();
}

void TipsUI::CloseWindowMode() {
    if (!isOpen) return;
    ShrinkThen(engine::Bind(this, &TipsUI::RunCloseCallback));
}

void TipsUI::DragEndCallback() {
    if (sePlayer) sePlayer->Request(swipeSeRequestId, 0);
}

void TipsUI::OnBackKey() {
    if (!isOpen) return;  // their pictures still load
    if (GetPageNum() < 2) CloseWindowMode();
    else TurnTo(pagedRect->HIndex() - 1);
}
