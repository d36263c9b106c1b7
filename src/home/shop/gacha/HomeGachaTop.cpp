#include "home/shop/gacha/HomeGachaTop.h"

#include "engine/Assets.h"
#include "framework/CRC32.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ServerCall.h"
#include "home/shop/gacha/GachaDataMng.h"
#include "home/town/SceneHome.h"
#include "masterdata/Accessor.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/LimitedScrollList.h"
#include "ui/SpriteCollection.h"
#include "ui/UIScrollRectEx.h"
#include "webapi/Gacha.h"

REGISTER_COMPONENT(HomeGachaListItem)
REGISTER_TEMPLATE("UI/Home/HomeGachaTop", HomeGachaTop)

using Ostravins::GachaMenuId;
using Ostravins::Master::GachaNormalSetting;
using Ostravins::WebApi::Gacha::GachaCheckResponse;

// --- the rows

void HomeGachaListItem::Init(int maxItemCount) {
    LimitedScrollItem::Init(maxItemCount);
    button->Setup(engine::Bind(this, [this] { toPushCallback(Index()); }));
    durationFormat = MessageText("Msg_Gacha_10000200");
}

void HomeGachaListItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (!Object()->IsActiveSelf()) return;
    SetIndex(index);
    setDataCallback(this);
}

void HomeGachaListItem::SetFunc(PushAction push, DataAction setData) {
    toPushCallback = std::move(push);
    setDataCallback = std::move(setData);
}

void HomeGachaListItem::SetGachaList(engine::SpritePtr sprite, engine::MaterialPtr material, std::uint32_t start,
                                     std::uint32_t end) {
    banner->sprite = std::move(sprite);
    banner->material = std::move(material);
    const bool hasPeriod = start != 0 && end != 0;
    durationTime->Object()->Parent()->SetActive(hasPeriod);
    if (hasPeriod)
        durationTime->SetText(
            Ostravins::OstravinsSystemUtil::GetDurationText(start, end, durationFormat, "MM/dd HH:mm"));
}

// --- the list

void HomeGachaTop::Init(SceneHome* home) {
    homeScene = home;
    const TableContainer& tables = *home->TableContainer();
    SetHeaderProfileActive();
    SetHeaderTitleActive(true, CommonHeaderTitle::TitleType::GachaTop);
    tables.GetSystemDefines(sysDef);
    gachaScrollList->Init();
    gachaDatas.clear();
    for (const std::int64_t gmID : GachaMenu().gmID) {
        const GachaMenuId menu(gmID);
        GachaNormalSetting row;
        if (!tables.GetGachaNormalSetting(menu.gachaId, menu.menuId, row)) continue;
        if (std::ranges::find(gachaDatas, row.gachaId, &GachaNormalSetting::gachaId) == gachaDatas.end())
            gachaDatas.push_back(row);
    }
    noneText->Object()->SetActive(gachaDatas.empty());
    noneText->SetText(MessageText("Msg_Public_10028300"));
    gachaScrollList->Setup(baseGachaListItemObj->Object(), static_cast<int>(gachaDatas.size()), 0);
    int index = 0;
    for (const auto& cell : gachaScrollList->ScrollItems()) {
        static_cast<HomeGachaListItem*>(cell.Get())
            ->SetFunc(
                engine::Bind(this, &HomeGachaTop::ToPushCallback), engine::Bind(this, &HomeGachaTop::SetGachaListData));
        cell->UpdateItem(index++);
    }
    SetSideInStartPosition();
    Object()->SetActive(true);
    gachaScrollList->SetListOutPos();
}

void HomeGachaTop::ToPushCallback(int index) {
    homeScene->ToGachaDetail(gachaDatas.at(static_cast<std::size_t>(index)).gachaId, false);
}

void HomeGachaTop::SetGachaListData(HomeGachaListItem* listItem) {
    const GachaNormalSetting& row = gachaDatas.at(static_cast<std::size_t>(listItem->Index()));
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    if (const auto& banners = homeScene->GetHomeBannerScriptable())
        banners->GetSpriteAndMaterial(
            row.BannerJAValue(homeScene->TableContainer()->GachaNormalSettingAccessor()), sprite, material);
    listItem->SetGachaList(std::move(sprite), std::move(material), row.EventStartDateTime, row.EventEndDateTime);
}

void HomeGachaTop::UpdateLogic() {
    Ostravins::OstravinsSystemUtil::CheckSessionKeyRoutine(sysDef);
    gachaScrollList->UpdateLogic();
    gachaListScrollRect->UpdateLogic();
}

void HomeGachaTop::Finish(SceneHome*) {
    homeScene = nullptr;
    SetOriginalPosition();
    Object()->SetActive(false);
}

// --- its controller

void HomeGachaTopCtrl::OnBackKey() { Home()->ToHomeMain(true); }

void HomeGachaTopCtrl::OnLoadStart() {
    ListScreenCtrl::OnLoadStart();
    isFinishApi = isBannerLoad = isBannerLoadFinish = false;
    bannerSprites = Home()->GetHomeBannerScriptable();
    ServerCall::Ask<GachaCheckResponse>(
        this, Ostravins::WebApi::Gacha::Check,
        [this](const auto* answer) {
            if (answer) gachaMenu = answer->menu;
            else isBannerLoadFinish = true;
            isFinishApi = true;
        },
        nullptr);
}

bool HomeGachaTopCtrl::IsWaiting() {
    if (!isFinishApi) return true;
    if (!isBannerLoadFinish) LoadBanners();
    return !isBannerLoadFinish;
}

void HomeGachaTopCtrl::LoadBanners() {
    if (!bannerSprites) {
        isBannerLoadFinish = true;
    } else if (!isBannerLoad) {
        const TableContainer& tables = *Home()->TableContainer();
        Tavro::UI::SpriteCollection::Keys missing;
        for (const std::int64_t gmID : gachaMenu.gmID) {
            const GachaMenuId menu(gmID);
            GachaNormalSetting row;
            if (!tables.GetGachaNormalSetting(menu.gachaId, menu.menuId, row)) continue;
            const std::string banner = row.BannerJAValue(tables.GachaNormalSettingAccessor());
            if (!bannerSprites->ContainsSprite(banner)) missing.insert(banner);
        }
        bannerSprites->LoadAsync("banner", missing);
        isBannerLoad = true;
    } else {
        bannerSprites->UpdateLogic();
        isBannerLoadFinish = bannerSprites->IsLoadDone();
    }
}

void HomeGachaTopCtrl::OnDelete() {
    bannerSprites = nullptr;
    ListScreenCtrl::OnDelete();
}

// --- the tutorial's way in

void HomeTutorialGachaLoad::OnInitialize(HomeUIManager* uiMng, AssetLoadManager* inAssetLoadManager) {
    UIControllerBase::OnInitialize(uiMng, inAssetLoadManager);
    isDone = false;
}

void HomeTutorialGachaLoad::Ask() {
    isFinishApi = false;
    // The tutorial cannot go on without a gacha: the player asks again until the server has one.
    const engine::Action askAgain = engine::Bind(this, [this] {
        CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
            MessageText("Msg_Gacha_10000100"), MessageText("Msg_Blacksmith_10012000"),
            MessageText("Msg_Public_10000100"), engine::Bind(this, &HomeTutorialGachaLoad::Ask));
    });
    ServerCall::Ask<GachaCheckResponse>(
        this, Ostravins::WebApi::Gacha::Check,
        [this, askAgain](const auto* answer) {
            if (!answer) return;
            if (answer->menu.gmID.empty()) return askAgain();
            resGacha = answer->menu;
            isFinishApi = true;
        },
        // No notice that leads away, such as that of a lost session, must be covered.
        [askAgain] { return askAgain(), true; });
}

void HomeTutorialGachaLoad::OnMain() {
    if (std::exchange(isDone, true)) return;
    UIManager->GetSceneHome()->ToGachaDetail(GachaMenuId(resGacha.gmID.front()).gachaId, true);
}
