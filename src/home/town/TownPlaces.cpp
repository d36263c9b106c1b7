// The places that need little beyond what all have in common. The others have sources of their own.

#include "app/AssetLoadManager.h"
#include "engine/Assets.h"
#include "engine/World.h"
#include "framework/CRC32.h"
#include "home/shop/draw/HomeGachaBackground.h"
#include "home/shop/HomeShopBackground.h"
#include "home/clan/HomeClanBackground.h"
#include "home/town/HomeUIBlackSmithGroup.h"
#include "home/town/HomeUIClanGroup.h"
#include "home/town/HomeUICommonGroup.h"
#include "home/town/HomeUIGachaGroup.h"
#include "home/town/HomeUIGuildGroup.h"
#include "home/town/HomeUIManager.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/HomeUIShopGroup.h"
#include "home/town/HomeUITempleGroup.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"

using Tavro::NameId;

std::unique_ptr<UIGroupBase> HomeUIManager::MakeGroup(GroupType type) {
    switch (type) {
        case GroupType::Common: return std::make_unique<HomeUICommonGroup>();
        case GroupType::Guild: return std::make_unique<HomeUIGuildGroup>();
        case GroupType::MyRoom: return std::make_unique<HomeUIMyRoomGroup>();
        case GroupType::BlackSmith: return std::make_unique<HomeUIBlackSmithGroup>();
        case GroupType::Temple: return std::make_unique<HomeUITempleGroup>();
        case GroupType::Gacha: return std::make_unique<HomeUIGachaGroup>();
        case GroupType::Shop: return std::make_unique<HomeUIShopGroup>();
        case GroupType::Clan: return std::make_unique<HomeUIClanGroup>();
        case GroupType::None: break;
    }
    return nullptr;
}

void HomeUICommonGroup::OnLoadStart() {
    uiManager->GetSceneHome()->SetCommonBackground(SceneHome::CommonBgType::General, true);
}
void HomeUICommonGroup::OnFinalize() {
    uiManager->GetSceneHome()->CommonBackgroundSetActive(false);
    UIGroupBase::OnFinalize();
}

HomeUIShopGroup::HomeUIShopGroup() : TownPlace({"5010700", NameId("Msg_System_10011400"), 1100970, {"Chr_Npc_0070"}}) {}

void HomeUIShopGroup::OnLoadFinish() {
    auto* shop = uiManager->GetBackground<HomeShopBackground>();
    const auto clerk = assetLoadManager->GetResource<engine::Template>(npcBundleName, site.people[0]);
    if (shop && clerk) shop->CreateNpc(*clerk);
}

void HomeUIShopGroup::OnStartBgState(std::uint32_t state) {
    auto* shop = uiManager->GetBackground<HomeShopBackground>();
    if (shop && static_cast<BgState>(state) == BgState::ZoomClerk) shop->ZoomClerk();
    else TownPlace::OnStartBgState(state);
}

HomeUIGachaGroup::HomeUIGachaGroup()
    : TownPlace({"5010400", NameId("Msg_System_10011300"), 0, {"Chr_npc_0090", "Chr_npc_0100"}}) {}

void HomeUIGachaGroup::OnLoadFinish() {
    const auto find = [](const char* name) {
        const engine::SceneObject* object = engine::World::Get().FindObject(name);
        return object ? object->Get<engine::Animator>() : nullptr;
    };
    waterfallAnimator = find("Env_inf_5010400_model");
    cloudAnimator = find("cloud");
    SceneHome* home = uiManager->GetSceneHome();
    if (auto* stage = uiManager->GetBackground<HomeGachaBackground>()) {
        stage->SetNormalNpcPrefab(assetLoadManager->GetResource<engine::Template>(npcBundleName, site.people[0]));
        stage->SetRareNpcPrefab(assetLoadManager->GetResource<engine::Template>(npcBundleName, site.people[1]));
        stage->CreateNpc();
        if (auto* effects = home->EffectPlayer()) stage->PreLoadEffect(*effects);
    }
    home->SetModelLight(false, true);
}

HomeUIClanGroup::HomeUIClanGroup() : TownPlace({"5010500", 0, 0, {"Chr_npc_0050"}}) {}

void HomeUIClanGroup::OnLoadFinish() {
    auto* hall = uiManager->GetBackground<HomeClanBackground>();
    const auto sister = assetLoadManager->GetResource<engine::Template>(npcBundleName, site.people[0]);
    if (hall && sister) hall->CreateNpc(*sister, *sister);
    if (footer) return;
    footer = engine::Resources::Load<engine::Template>("UI/Home/ClanFooterUI")
                 ->Make<ClanFooterUI>(CommonUI::Instance()->GetUiRoot(CommonUI::UIRoot::Back));
    footer->Init(uiManager->GetSceneHome());
}

void HomeUIClanGroup::OnStart() { CommonUI::Instance()->SetFooterActive(false); }

void HomeUIClanGroup::OnStartBgState(std::uint32_t state) {
    auto* hall = uiManager->GetBackground<HomeClanBackground>();
    const bool isZoom = state >= static_cast<std::uint32_t>(BgState::ZoomSister) &&
                        state <= static_cast<std::uint32_t>(BgState::ZoomDesk);
    if (hall && isZoom) hall->ZoomSister(nullptr, nullptr);
    else TownPlace::OnStartBgState(state);
}

void HomeUIClanGroup::OnFinalize() {
    if (footer) engine::Destroy(footer->Object());
    uiManager->GetSceneHome()->CommonBackgroundSetActive(false);
    // For the next place; where the town ends its overlay has gone already.
    if (CommonUI::Instance()->IsHomeCommonUI()) CommonUI::Instance()->SetFooterActive(true);
    TownPlace::OnFinalize();
}
