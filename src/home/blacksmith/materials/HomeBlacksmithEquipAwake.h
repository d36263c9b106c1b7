#pragma once

#include "gameplay_common/ServerCall.h"
#include "home/blacksmith/forge/HomeBlacksmithWorkUI.h"
#include "home/blacksmith/materials/SmithMaterials.h"
#include "home/town/HomeScreenCtrl.h"

class ChangeSpriteImage;
class EquipmentListItem;
class itemSetIcon;

/// A place for one material: empty, open, or with what was chosen.
class AwakeMaterialIcon : public Tavro::CustomBehaviour {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;

    void Init(const engine::Template& equipListItemObj, const engine::Template& itemSetItemObj, engine::Action select);
    void SetupEquip(const SceneHome& home, const Equipment& piece);
    void SetupItem(const SceneHome& home, std::uint32_t id);
    void SetSelectIcon() { Show(true, nullptr); }
    void SetEmpty() { Show(false, nullptr); }

private:
    void Show(bool isInUse, engine::Component* content);

    PART(ChangeSpriteImage, bg);
    PART(FlipButton, selectIcon);
    PART(engine::SceneObject, iconRoot, "selectIcon/");
    engine::Ref<EquipmentListItem> equipListItem;
    engine::Ref<::itemSetIcon> itemSetIcon;
};

/// One step of awakening for a piece, which takes others like it, or stones.
class HomeBlacksmithEquipAwake : public HomeBlacksmithWorkUI {
public:
    using Record = Ostravins::WebApi::Container::Equipment;
    using Resource = std::shared_ptr<engine::Template>;
    struct Resources {
        Resource status, equipIcon, skill, skillDetail, itemIcon, runeSlot;
    };
    /// Shared with the screen where they are chosen.
    struct Materials {
        std::shared_ptr<std::vector<Record>> pieces;
        std::shared_ptr<std::vector<std::uint32_t>> stones;  // one entry a stone
        std::size_t agreed = 0;                              // the player knows that so many are more than needed
        std::size_t Count() const { return pieces->size() + stones->size(); }
    };

    void SetResources(Resources value) { resources = std::move(value); }
    void SetMaterials(Materials value) { materials = std::move(value); }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;
    PROPERTY(Record, Equipment)

private:
    void ShowStatus();
    void CountPossessions();
    void ChooseMaterials();
    void SetMaterial();
    void SetAwakeButton();
    void Reset();
    /// One question after the other, then the work.
    void AskCostOver();
    void AskUse();
    void SynthesisEquip();

    PART(engine::SceneObject, statusUIRoot);
    PART(engine::Text, needMaterialTitle);
    PART(engine::Text, needMaterialText);
    PART(engine::LayoutGroup, materialRoot);
    PARTS(AwakeMaterialIcon, materialIcons, "materialRoot/");
    PART(engine::SceneObject, possessionRoot);
    PART(engine::Text, equipPosText, "possessionRoot/");
    PART(engine::Text, equipPosValue, "possessionRoot/");
    PART(engine::Text, awakePosText, "possessionRoot/");
    PART(engine::Text, awakePosValue, "possessionRoot/");
    PART(engine::SceneObject, priceRoot);
    PART(engine::Text, goMoneyText, "priceRoot/");
    PART(engine::Image, goMoneyImg, "priceRoot/");
    PART(engine::Text, goMoneyValue, "priceRoot/");
    PART(FlipButton, resetBtn);
    PART(FlipButton, goldAndOrbButton);

    Resources resources;
    Materials materials;
    EquipUse use;
    Ostravins::EquipGroup equipGroup{};
    std::uint8_t rarity = 0;
    std::uint32_t requireQuantity = 0, requireGold = 0;
    ServerCall synthesis;
};

class HomeBlacksmithEquipAwakeCtrl : public HomeScreenCtrl<HomeBlacksmithEquipAwake> {
public:
    HomeBlacksmithEquipAwakeCtrl();
    void HandOver(HomeBlacksmithEquipAwake& ui) override;
    void OnBackKey() override { MainUI()->OnBackKey(); }
    void SetMaterials(HomeBlacksmithEquipAwake::Materials value) { materials = std::move(value); }
    PROPERTY(Ostravins::WebApi::Container::Equipment, Equipment)

private:
    HomeBlacksmithEquipAwake::Materials materials;
};
