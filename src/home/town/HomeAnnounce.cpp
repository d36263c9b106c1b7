/*
 * Shows announcements as a list of rows and, after a tap, a web page in the list's place.
 * InitTitle or Init must come before Open, as they set the camera and canvas and build the rows;
 * InitTitle shows what SetAnnounce was given before, while Init fetches the account's records
 * itself. A tap takes away the row's new mark, here and in the stored list, and then brings up the
 * page. ReturnList leads back to the list, and Close also reports the announcements as read.
 */
#include "home/town/HomeAnnounce.h"

#include <algorithm>
#include <iterator>
#include <tuple>

#include "app/AppDelegator.h"
#include "app/BuiltinText.h"
#include "battle/hud/BattleAnim.h"
#include "engine/Camera.h"
#include "engine/Clock.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "framework/TimeBase.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/SpriteCollection.h"
#include "ui/WebViewManager.h"
#include "webapi/ClientDatabase.h"

REGISTER_COMPONENT(HomeAnnounceItem)
REGISTER_TEMPLATE("UI/Home/HomeAnnounce", HomeAnnounce)

using Tavro::NameId;

// --- a row

void HomeAnnounceItem::SetUpTitle(const Record& record, Tapped tapped) {
    static constexpr std::uint32_t tagID[] = {
        NameId("Msg_Buildin_10008100"), NameId("Msg_Buildin_10008200"), NameId("Msg_Buildin_10008300"),
        NameId("Msg_Buildin_10008400"), NameId("Msg_Buildin_10008500")};
    // The row keeps its own copy, because the tap and HideNew need the record long after this
    // call.
    announce = record;
    messageWord->SetText(record.title.Get());
    // Kinds count from 1: kind 3 takes tagID[2] and sprite 2, while 0 or 6 hides the tag.
    const bool hasTag = record.anType >= 1 && record.anType <= std::size(tagID);  // the server may know more kinds
    tagBg->Object()->SetActive(hasTag);
    if (hasTag) {
        tagBg->SetImageSprite(static_cast<int>(record.anType) - 1);
        tagText->SetText(BuiltinText(tagID[record.anType - 1]));
    }
    // Date and time come from the same local ticks, so they can't disagree around midnight.
    const std::int64_t start = engine::Clock::ToLocalTicks(Quon::TimeBase::GetDateTimeFromUnixTime(record.tStart));
    const engine::Date date = engine::ToDate(start);
    dayText->SetText(engine::FormatText(BuiltinText("Msg_Buildin_10008600"), date.year, date.month, date.day));
    timeText->SetText(engine::FormatDate(start, "HH:mm"));
    button->Setup(engine::Bind(this, [this, tapped] { tapped(announce.url.Get(), this); }));
    // A new row is cloned from the hidden listItem, and a reused one may have been hidden by
    // ShowList.
    Object()->SetActive(true);
    newAnim->Object()->SetActive(record.nu == 1);
    bannerLabel->Object()->SetActive(false);
    // Called by hand once the mark has its state, since the animation starts only on an active
    // mark.
    OnEnabled();
}

void HomeAnnounceItem::SetUp(const SceneHome& home, const Record& record, Tapped tapped) {
    // This shows the title and hides the banner; the lines below swap the two where there is a
    // banner.
    SetUpTitle(record, std::move(tapped));
    constexpr float large = 315, small = 145;
    // A baID of 0 stands for no banner. The height and the choice between title and banner follow
    // this id alone, not whether a sprite was found.
    const bool hasBanner = record.baID != 0;
    const TableContainer& tables = *home.TableContainer();
    Ostravins::Master::BannerData banner;
    engine::SpritePtr sprite;
    if (const auto& banners = home.GetHomeBannerScriptable(); banners && hasBanner && tables.Find(record.baID, banner))
        banners->GetSpriteAndMaterial(
            banner.BannerImageValue(tables.Sheet<Ostravins::Master::BannerData>()), sprite, bannerLabel->material);
    if (sprite) bannerLabel->SetSprite(sprite);
    bannerLabel->Object()->SetActive(hasBanner);
    messageWord->Object()->SetActive(!hasBanner);
    Object()->SetSizeDelta({Object()->SizeDelta().x, hasBanner ? large : small});
}

void HomeAnnounceItem::OnEnabled() {
    if (newAnim && newAnim->Object()->IsActive()) newAnim->StartAnim(false, true);
}

void HomeAnnounceItem::HideNew() {
    // The row's own copy and mark change first, so the mark goes even if the account has no list
    // to give.
    announce.nu = 0;
    newAnim->Object()->SetActive(false);
    auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    engine::List<Record> stored{};
    if (!account->GetAnnounce(stored)) return;
    // The stored list is changed in a copy and set again as a whole; anAid finds the entry, and
    // the others stay as they are.
    std::vector<Record> changed = stored.Copy();
    const auto own = std::ranges::find(changed, announce.anAid, &Record::anAid);
    if (own == changed.end()) return;
    own->nu = 0;
    account->SetAnnounce(changed);
}

// --- the window

void HomeAnnounce::SetAnnounce(const engine::List<HomeAnnounceItem::Record>& list) {
    // Only the records change here; the rows follow with the next ShowList.
    announce = list.Copy();
    Sort();
}

void HomeAnnounce::Sort() {
    // Descending by sort, then by anAid: (2, 7) comes before (2, 5), and both before (1, 9).
    std::ranges::sort(announce, std::greater(), [](const auto& entry) { return std::tuple(entry.sort, entry.anAid); });
}

void HomeAnnounce::InitTitle(engine::Camera* camera, engine::SceneObject* canvas) {
    uiCamera = camera;
    canvasRect = canvas;
    SetTextMessage();
    for (FlipButton* button : {closeButton.Get(), returnButton.Get()})
        button->SetSoundPlayerType(Ostravins::GameSound::PlayerType::BuildinSe);
    // Without a scene the rows show titles only, as banners are looked up through SceneHome.
    ShowList(nullptr);
}

void HomeAnnounce::Init(SceneHome* home, engine::Action readCallback) {
    isInTown = true;
    newsBatchCallback = std::move(readCallback);
    uiCamera = home->UICamera();
    canvasRect = home->CanvasRect();
    SetTextMessage();
    engine::List<HomeAnnounceItem::Record> stored{};
    Ostravins::Database::ClientDatabase::MyAccount()->GetAnnounce(stored);
    SetAnnounce(stored);
    ShowList(home);
}

void HomeAnnounce::ShowList(const SceneHome* home) {
    SetButtonPosition(false);
    closeButton->Setup(engine::Bind(this, &HomeAnnounce::Close));
    returnButton->Setup(engine::Bind(this, &HomeAnnounce::ReturnList));
    // The pattern for the clones, never a row itself.
    listItem->Object()->SetActive(false);
    const auto tapped = engine::Bind(this, &HomeAnnounce::SetButtonCallback);
    std::size_t rows = 0;
    for (const auto& record : announce) {
        // `rows` counts the rows in use, not the records: with kinds 1, 6 and 2, the third record
        // takes objectPool[1].
        if (record.anType == bannerObly) continue;
        if (rows == objectPool.size()) objectPool.push_back(engine::Instantiate(listItem.Get(), vlg->Object()));
        HomeAnnounceItem& row = *objectPool[rows++];
        if (home) row.SetUp(*home, record, tapped);
        else row.SetUpTitle(record, tapped);
    }
    // Rows left over from a longer list are kept for reuse, still holding their old records.
    for (; rows < objectPool.size(); ++rows) objectPool[rows]->Object()->SetActive(false);
}

void HomeAnnounce::SetFrameActive(bool isActive) {
    // Only Init sets isInTown, so the title never touches the town's header.
    if (!isInTown) return;
    CommonUI::Instance()->SetLimitedEffectStatusActive(isActive);
    CommonUI::Instance()->Header()->SetPlayerInfoActive(isActive);
}

void HomeAnnounce::BannerFromJump(std::uint32_t bannerId) {
    for (const auto& row : objectPool) {
        // Hidden rows may hold records of an earlier list and don't count. The row's own flag is
        // asked, because the window around it may still be closed.
        if (!row->Object()->IsActiveSelf() || row->Announce().baID != bannerId) continue;
        // Opening comes first, since Open puts the buttons back into their places for the list.
        Open(nullptr);
        return SetButtonCallback(row->Announce().url.Get(), row);
    }
}

void HomeAnnounce::SetTextMessage() {
    title->SetText(BuiltinText("Msg_Buildin_10008000"));
    closeButton->SetButtonText(BuiltinText("Msg_Buildin_10000100"));
    returnButton->SetButtonText(BuiltinText("Msg_Buildin_10008700"));
}

void HomeAnnounce::SetButtonPosition(bool open) {
    const engine::SceneObject* place = open ? closeRightPos : closeCenterPos;
    closeButton->Object()->SetLocalPosition(place->LocalPosition());
    returnButton->Object()->SetActive(open);
    scroll->Object()->SetActive(!open);
}

void HomeAnnounce::Open(engine::Action opened) {
    SetFrameActive(false);
    window.OpenOver(Object(), bg->Object(), engine::Bind(this, &HomeAnnounce::Close), std::move(opened));
    LayoutUpdate();
    SetButtonPosition(false);
}

void HomeAnnounce::Close() {
    // A page that is still up is closed first, which also frees the input and sets the buttons
    // back for the next opening.
    ReturnList();
    SetFrameActive(true);
    window.Close();
    ClearNews();
}

void HomeAnnounce::SetButtonCallback(const std::string& url, HomeAnnounceItem* row) {
    row->HideNew();
    window.Finish();  // the page takes the size that the window has now
    SetButtonPosition(true);
    auto* pages = Quon::WebViewManager::Instance();
    pages->ShowUniViewInsets(url, webViewRect, uiCamera, canvasRect);
    // With a page up, the back key leads to the list and doesn't close the window.
    pages->SetBackKeyCallback(engine::Bind(this, &HomeAnnounce::ReturnList));
    // Taken before Open, so that the callback finds a lock to release however soon it comes.
    // ReturnList releases it too, for a page that is left before it has come up.
    pageLock = InputMask::Lock(InputMask::LockType::ConnectingImage);
    pages->Open(engine::Bind(this, [this] { pageLock.Release(); }));
}

void HomeAnnounce::ReturnList() {
    Quon::WebViewManager::Instance()->Close();
    pageLock.Release();
    LayoutUpdate();
    SetButtonPosition(false);
}

void HomeAnnounce::LayoutUpdate() {
    // Rows differ in height, so they are placed first, then the content is fitted to them, and
    // only then does the list scroll to its top.
    vlg->Apply();
    listSize->Apply();
    scroll->SetNormalized({0, 1});
}

void HomeAnnounce::ClearNews() {
    std::vector<std::uint32_t> ids;
    // Every record goes in, also the untapped ones and those of kind bannerObly, which have no
    // row: closing the window is what counts as reading.
    for (const auto& record : announce) ids.push_back(record.anAid);
    using Ostravins::OstravinsSystemUtil;
    OstravinsSystemUtil::ClearNewsApi(
        OstravinsSystemUtil::NewsCategory::Announce, newsBatchCallback, 0, engine::Absent, ids);
}
