#pragma once

#include <vector>

#include "gameplay_common/ServerCall.h"
#include "home/blacksmith/forge/HomeBlacksmithWorkUI.h"
#include "home/town/HomeScreenCtrl.h"
#include "webapi/PlayerRecords.h"

class HomeBlacksmithMaterialButton;
class HomeItemDetailPopup;
namespace Ostravins {
enum class RewardCategory : int;
namespace Master {
struct EquipUpgradeMaterial;
}
}  // namespace Ostravins

/// One level more for a piece of equipment: what it gives, and what it takes.
class HomeBlacksmithEquipPowerupInfo : public HomeBlacksmithWorkUI {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;
    struct Templates {
        std::shared_ptr<engine::Template> status, equipIcon, skill, skillDetail, itemIcon, itemDetail;
    };

    void SetTemplates(Templates value) { templates = std::move(value); }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;
    PROPERTY(Equipment, PowerupEquipment)

private:
    using UpgradeRow = Ostravins::Master::EquipUpgradeMaterial;
    void MakeParts();
    void ShowStatus(const UpgradeRow& next);
    /// True when some of it is missing.
    bool SetMaterial(const UpgradeRow& next);
    void SetUpgradeButton(bool isEmptyMaterial, std::uint32_t money);
    void OpenMaterialDetailDialog(std::uint32_t itemId, Ostravins::RewardCategory category, bool isUnknown);
    void UpgradeEquip();

    PART(engine::SceneObject, statusUIRoot);
    PART(engine::Text, materialTitle);
    PART(engine::LayoutGroup, materialRoot);
    PART(HomeBlacksmithMaterialButton, materialIcon, "materialRoot/");
    PART(engine::SceneObject, priceRoot);
    PART(engine::Text, priceText, "priceRoot/");
    PART(engine::Image, priceImg, "priceRoot/");
    PART(engine::Text, priceValue, "priceRoot/");
    PART(FlipButton, upgradeButton);

    Templates templates;
    engine::Ref<HomeItemDetailPopup> itemDetailPopup;
    std::vector<engine::Ref<HomeBlacksmithMaterialButton>> materialItemObjects;
    ServerCall upgrade;
};

class HomeBlacksmithEquipPowerupCtrl : public HomeScreenCtrl<HomeBlacksmithEquipPowerupInfo> {
public:
    HomeBlacksmithEquipPowerupCtrl();
    void HandOver(HomeBlacksmithEquipPowerupInfo& ui) override;
    void OnBackKey() override { MainUI()->OnBackKey(); }
    PROPERTY(Ostravins::WebApi::Container::Equipment, PowerupEquipment)
    PROPERTY(Ostravins::EquipGroup, EquipType, Ostravins::EquipGroup{})
};
