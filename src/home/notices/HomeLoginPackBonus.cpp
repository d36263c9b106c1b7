#include "home/notices/HomeLoginPackBonus.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/shop/store/HomeShopPack.h"
#include "home/town/HomeShare.h"
#include "masterdata/ItemRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeLoginPackBonus", HomeLoginPackBonus)

using namespace Ostravins;

void HomeLoginPackBonus::SetResolutionScale(float scale) {
    for (const auto& object : scaleObj) object->SetLocalScale({scale, scale, scale});
}

void HomeLoginPackBonus::Init(SceneHome* homeScene, const Prefab& packPrefab, const Prefab& itemSetPrefab) {
    Object()->SetActive(false);
    home = homeScene;
    if (!pack) {
        pack = packPrefab->Make<HomeShopPack>(packRoot);
        icon = itemSetPrefab->Make<itemSetIcon>(iconRoot);
    }
    pack->SetItemSetPrefab(itemSetPrefab);
    pack->Init(home);
    getRoot->SetActive(false);
    getCloseBtn->SetButtonText(MessageText("Msg_Public_10000100"));
    getCloseBtn->Setup(engine::Bind(this, &HomeLoginPackBonus::GetItemClose));
}

void HomeLoginPackBonus::SetUp(const WebApi::Container::LoginPackageBonus& data, engine::Action onClosedCallback,
                               bool isView) {
    constexpr float scrollDownNum = 0.049f;  // a day
    Master::LoginPackage package;
    if (!HomeShare::Tables()->Find(data.lpID, package)) {
        Object()->SetActive(false);
        return onClosedCallback();  // whoever waits for its end goes on
    }
    Object()->SetActive(true);
    SetGetItemData(data);
    pack->SetOnCloseCallback(std::move(onClosedCallback));
    pack->SetPopUpOpen(engine::Bind(this, &HomeLoginPackBonus::GetItemOpen));
    pack->SetUpBonus(data, isView);
    const float daysBefore = static_cast<float>(std::max(data.day, 1u) - 1);
    pack->Open(data.day, std::clamp(1 - daysBefore * scrollDownNum, 0.0f, 1.0f), isView, true);
}

void HomeLoginPackBonus::SetGetItemData(const WebApi::Container::LoginPackageBonus& data) {
    Master::ItemSetData reward;
    if (!HomeShare::Tables()->Find(data.isID, reward)) return;
    icon->SetIcon(home, reward);
    getTitle->SetText(MessageText("Msg_Shop_10010100", data.day));
    getWord->SetText(MessageText(
        "Msg_Shop_10010200", OstravinsSystemUtil::GetItemSetName(*HomeShare::Tables(), reward), icon->GetNum()));
    getWarning->SetText(MessageText("Msg_Shop_10010300"));
}

void HomeLoginPackBonus::UpdateLogic() {
    if (pack && pack->Object()->IsActive()) pack->UpdateLogic();
}

// --- today's reward

void HomeLoginPackBonus::GetItemOpen() {
    constexpr float popUpDelay = 0.5f;
    getWindow.OpenOver(getRoot, getBg->Object(), engine::Bind(this, &HomeLoginPackBonus::GetItemClose), nullptr,
                       popUpDelay, engine::Bind(this, [this] { pack->SetLockMaskActive(false); }));
}

void HomeLoginPackBonus::GetItemClose() { getWindow.Close(); }
