#pragma once

#include "engine/Canvas.h"
#include "home/blacksmith/materials/HoldToRepeat.h"
#include "home/blacksmith/materials/SmithMaterials.h"
#include "home/town/HomeScreenCtrl.h"
#include "ui/UIScrollRectEx.h"

class FlipButton;
class MaterialListItem;

/// A heading with pieces below it that can be used up.
class HomeBlacksmithMaterialDataList : public Tavro::CustomBehaviour {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using Equipments = std::vector<Equipment>;
    using SelectEvent = engine::Callback<void(const Equipment&, EquipmentListItem*)>;
    using DetailEvent = engine::Callback<void(const Equipment&)>;

    /// `targetId`: of the piece that is to be awakened, which stands among them.
    void Set(std::string_view titleMsg, std::int64_t targetId, const Equipments& pieces, const EquipUse& use,
             const SceneHome& home, const engine::Template& equipIconObj, SelectEvent selectEvent,
             DetailEvent toEquipDetail);
    void UpdateIconStatus(const Equipments& costEquipments, const EquipUse& use, bool isFull);

private:
    PART(engine::LayoutGroup, rootRect, ".");
    PART(engine::ContentSizeFitter, rootSize, ".");
    PART(engine::Text, title);
    PART(engine::LayoutGroup, iconFieldRect);
    PART(engine::ContentSizeFitter, iconFieldSize, "iconFieldRect");
    std::vector<engine::Ref<EquipmentListItem>> equipIconList;
    std::size_t shown = 0;
    std::int64_t target = 0;
};

/// The same for stones.
class AwakeStoneMaterialSelectList : public Tavro::CustomBehaviour {
public:
    using Items = std::vector<Ostravins::WebApi::Container::Item>;
    using RowAction = engine::Callback<void(MaterialListItem*)>;

    void Set(std::string_view titleMsg, const Items& stones, RowAction minus, RowAction plus, engine::Action release,
             const std::shared_ptr<engine::Template>& itemSetIcObj);
    void UpdateListItemStatus(SceneHome* home, const std::vector<std::uint32_t>& cost, const Items& stones,
                              bool isFull);

private:
    PART(engine::LayoutGroup, rootRect, ".");
    PART(engine::ContentSizeFitter, rootSize, ".");
    PART(engine::Text, title);
    PART(engine::LayoutGroup, iconFieldRect);
    PART(engine::ContentSizeFitter, iconFieldSize, "iconFieldRect");
    PART(MaterialListItem, baseMaterialListItem, "iconFieldRect/");
    std::vector<engine::Ref<MaterialListItem>> awakeStoneList;
};

/// Chooses what an awakening uses up: pieces like the one to be awakened, and stones.
class HomeBlacksmithMaterialSelect : public HomeBaseUI {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using Equipments = std::vector<Equipment>;
    using Stones = std::shared_ptr<std::vector<std::uint32_t>>;

    void SetResources(std::shared_ptr<engine::Template> equipmentItem, std::shared_ptr<engine::Template> itemIcon) {
        EquipmentItemResource = std::move(equipmentItem);
        ItemSetIconResource = std::move(itemIcon);
    }
    /// Works on a copy of the pieces, but on the stones themselves.
    void SetData(const Equipment& reqEquipment, const Equipments& reqCostEquipments, Stones reqCostAwakeStone);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;

private:
    std::uint32_t Chosen() const { return static_cast<std::uint32_t>(costEquipments.size() + costStones->size()); }
    void ShowPrice(std::uint32_t gold);
    void ShowPieces();
    void UpdateStatus();
    void UpdateButton();
    void UpdateMaterialDataList();
    void SelectEquip(const Equipment& equipment, EquipmentListItem* cell);
    void ToEquipmentDetail(const Equipment& equipment);
    void MinusButtonCallback(std::uint32_t id);
    void PlusButtonCallback(std::uint32_t id);
    void FinishAutoLogic();
    bool AddStone(std::uint32_t id);
    bool RemoveStone(std::uint32_t id);
    void Ok();
    void Reset();

    PART(engine::SceneObject, countRoot);
    PART(engine::Text, materialCountText, "countRoot/");
    PART(engine::Text, materialCountValue, "countRoot/");
    PART(engine::Text, needGoldText, "countRoot/");
    PART(engine::Image, needGoldImg, "countRoot/");
    PART(engine::Text, needGoldValue, "countRoot/");
    PART(UIScrollRectEx, listScrollRect);
    PART(engine::LayoutGroup, scrollContent, "listScrollRect/Viewport/Content");
    PART(engine::ContentSizeFitter, scrollContentSize, "scrollContent");
    PART(HomeBlacksmithMaterialDataList, materialList, "scrollContent/");
    PART(HomeBlacksmithMaterialDataList, enhancedMaterialList, "scrollContent/");
    PART(AwakeStoneMaterialSelectList, awakeStoneList, "scrollContent/");
    PART(FlipButton, resetButton);
    PART(FlipButton, okButton);

    engine::Ref<SceneHome> home;
    std::shared_ptr<engine::Template> EquipmentItemResource, ItemSetIconResource;
    Equipment awakeEquipment;
    Equipments costEquipments;
    Stones costStones;
    AwakeStoneMaterialSelectList::Items possessionStones;
    EquipUse use;
    std::uint32_t maxNeedCost = 0;
    std::int64_t equipmentDetailId = 0;  // looked at last; coming back from there it isn't chosen any more
    HoldToRepeat held;
};

class HomeBlacksmithMaterialSelectCtrl : public HomeScreenCtrl<HomeBlacksmithMaterialSelect> {
public:
    HomeBlacksmithMaterialSelectCtrl();
    void HandOver(HomeBlacksmithMaterialSelect& ui) override;
    void SetCost(std::shared_ptr<HomeBlacksmithMaterialSelect::Equipments> pieces,
                 HomeBlacksmithMaterialSelect::Stones stones) {
        CostEquipments = std::move(pieces);
        CostAwakeStone = std::move(stones);
    }
    PROPERTY(Ostravins::WebApi::Container::Equipment, Equipment)

private:
    std::shared_ptr<HomeBlacksmithMaterialSelect::Equipments> CostEquipments;
    HomeBlacksmithMaterialSelect::Stones CostAwakeStone;
};
