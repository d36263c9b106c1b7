#include "home/town/HomeUIBlackSmithGroup.h"

#include "app/AssetLoadManager.h"
#include "engine/Assets.h"
#include "framework/CRC32.h"
#include "home/blacksmith/forge/HomeBlacksmithBackground.h"
#include "home/town/HomeUIManager.h"

namespace {
constexpr const char *dwarfResourceName = "Chr_npc_0030", *lizardmanResourceName = "Chr_npc_0040";
}

HomeUIBlackSmithGroup::HomeUIBlackSmithGroup()
    : TownPlace({"5010200", Tavro::NameId("Msg_System_10011100"), 0, {dwarfResourceName, lizardmanResourceName}}) {}

HomeBlacksmithBackground* HomeUIBlackSmithGroup::Forge() const {
    return uiManager->GetBackground<HomeBlacksmithBackground>();
}

void HomeUIBlackSmithGroup::OnLoadFinish() {
    HomeBlacksmithBackground* forge = Forge();
    if (!forge) return;
    forge->SetDwarfPrefab(assetLoadManager->GetResource<engine::Template>(npcBundleName, dwarfResourceName));
    forge->SetLizardmanPrefab(assetLoadManager->GetResource<engine::Template>(npcBundleName, lizardmanResourceName));
    forge->CreateNpc();
}

void HomeUIBlackSmithGroup::OnStartBgState(std::uint32_t state) {
    TownPlace::OnStartBgState(state);
    HomeBlacksmithBackground* forge = Forge();
    if (!forge) return;
    switch (static_cast<BgState>(state)) {
        case BgState::ZoomComposite: return forge->ZoomComposite();
        case BgState::ZoomPowerup: return forge->ZoomPowerup();
        case BgState::ZoomAwake: return forge->ZoomAwake();
        default: return;
    }
}

void HomeUIBlackSmithGroup::OnFinalize() {
    if (HomeBlacksmithBackground* forge = Forge()) forge->FadeOutSE();
    TownPlace::OnFinalize();
}
