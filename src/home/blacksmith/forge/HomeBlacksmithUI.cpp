#include "home/blacksmith/forge/HomeBlacksmithUI.h"

#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/FunctionRestrictionManager.h"
#include "home/town/LockedFeature.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeBlacksmith", HomeBlacksmithUI)

using Ostravins::EquipFuncType;

void HomeBlackSmithTopCtrl::HandOver(HomeBlacksmithUI& ui) {
    using FuncType = FunctionRestrictionManager::FuncType;
    ui.SetIsLockPowerup(!Home()->FunctionRestrictionManager()->IsReleaseFunction(FuncType::WeaponPowerup));
}

void HomeBlackSmithTopCtrl::OnInfo() {
    Ostravins::OstravinsSystemUtil::TipsInfo(Ostravins::TipsGuideCategory::Blacksmith);
}

void HomeBlacksmithUI::Init(SceneHome* homeScene) {
    TownTopUI::Init(homeScene);
    SetHeaderTitleActive(true, CommonHeaderTitle_TitleType::BlacksmithTop);
    SetHeaderInfoActive(true);
    powerupLockObj->SetActive(IsLockPowerup());
    ButtonActive(powerupBtn, !IsLockPowerup());
    LockedFeature::Set(powerupBtn, LockedFeature::FuncType::WeaponPowerup, IsLockPowerup());
    const auto open = [this](FlipButton* button, EquipFuncType function, std::uint32_t bgState) {
        button->Setup(engine::Bind(this, [this, function, bgState] {
            home->ToBlacksmithEquipSelect(function, Ostravins::EquipGroup::Weapon, bgState);
        }));
    };
    open(compositeBtn, EquipFuncType::Composite, 1);
    open(powerupBtn, EquipFuncType::Powerup, 2);
    open(awakeBtn, EquipFuncType::Awake, 3);
}
