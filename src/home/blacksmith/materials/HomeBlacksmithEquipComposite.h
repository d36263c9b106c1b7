#pragma once

#include <vector>

#include "gameplay_common/EquipCompositeData.h"
#include "gameplay_common/ServerCall.h"
#include "home/blacksmith/forge/HomeBlacksmithWorkUI.h"
#include "home/blacksmith/materials/SmithMaterials.h"
#include "home/town/HomeScreenCtrl.h"
#include "masterdata/ItemRows.h"

class CompositeMaterialItem;

/// Works other pieces and whetstones into one piece, whose composite level rises.
class HomeBlacksmithEquipComposite : public HomeBlacksmithWorkUI {
public:
    using Resource = std::shared_ptr<engine::Template>;
    using Data = std::shared_ptr<Ostravins::EquipCompositeData>;

    void SetData(Data data, const Resource& status, Resource equipIcon, Resource itemIcon);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;
    /// The smith shows how it is done, at his own cost.
    PROPERTY(bool, IsTutorial, false)

private:
    /// What the chosen materials would give.
    void Show(const Ostravins::EquipCompositeData::Result& result);
    void ChooseMaterials();
    void SetMaterial();
    void SetExcuteButton(std::uint32_t requireGold);
    void Reset();
    void ButtonExcute(std::size_t question);
    void ExcuteCompositeApi();

    PART(engine::SceneObject, statusUIRoot);
    PART(engine::SceneObject, expRoot);
    PART(engine::Text, gainExpTitle, "expRoot/");
    PART(engine::Text, gainExpValue, "expRoot/");
    PART(engine::Text, compositeMaterialUiTitle);
    PART(engine::LayoutGroup, materialIconRoot);
    PART(CompositeMaterialItem, baseMaterialItem, "materialIconRoot/");
    PART(engine::SceneObject, priceRoot);
    PART(engine::Text, priceText, "priceRoot/");
    PART(engine::Image, priceImg, "priceRoot/");
    PART(engine::Text, priceValue, "priceRoot/");
    PART(FlipButton, resetBtn);
    PART(FlipButton, excuteBtn);

    Resource equipIconResource, itemIconResource;
    Data equipCompositeData;
    std::vector<engine::Ref<CompositeMaterialItem>> materialIconObjects;
    Ostravins::Master::EquipCompositeDefine compositeDefine;
    std::uint32_t coLvMax = 0;
    Ostravins::EquipGroup equipGroup{};
    EquipUse use;
    ServerCall composite;
};

class HomeBlacksmithEquipCompositeCtrl : public HomeScreenCtrl<HomeBlacksmithEquipComposite> {
public:
    HomeBlacksmithEquipCompositeCtrl();
    void HandOver(HomeBlacksmithEquipComposite& ui) override;
    void OnBackKey() override { MainUI()->OnBackKey(); }
    PROPERTY(HomeBlacksmithEquipComposite::Data, EquipCompositeData)
};
