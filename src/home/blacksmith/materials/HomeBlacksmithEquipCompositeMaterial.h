#pragma once

#include <array>

#include "gameplay_common/EquipCompositeData.h"
#include "home/blacksmith/materials/HoldToRepeat.h"
#include "home/blacksmith/materials/SmithMaterials.h"
#include "home/blacksmith/parts/HomeEquipSortFilter.h"
#include "home/myroom/EquipmentCell.h"
#include "home/town/HomeScreenCtrl.h"

class CompositeMaterialSelectMenuUI;
class EquipmentListItem;
class LimitedScrollListGrid;
class MaterialListItem;

/// Leads to one page of materials, and counts what is chosen there.
class CompositeMaterialToggle : public Tavro::CustomBehaviour {
public:
    bool IsOn() const { return toggle->IsOn(); }
    void SetGroup(engine::ToggleGroup* group) { toggle->SetGroup(group); }
    /// Without a sound, as nobody pressed it.
    void SetIsOn(bool value);
    void Setup(const std::string& text, engine::Action onChosen);
    void SetSelectCount(std::size_t count);
    void OnMade();

private:
    void OnValueChanged(bool isOn);

    PART(engine::Toggle, toggle, ".");
    PART(engine::Image, onImageFrame);
    PART(engine::Text, toggleText);
    PART(engine::SceneObject, selectCountUI);
    PART(engine::Text, selectCount, "selectCountUI/");
    engine::Action callback;
    bool isQuiet = false;
};

/// Chooses what a composition uses up: whetstones on one page, other pieces on the next. It works on a copy, and shows
/// after each change what would come of it.
class HomeBlacksmithEquipCompositeMaterial : public HomeBaseUI {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using Resource = std::shared_ptr<engine::Template>;
    struct Resources {
        Resource equipmentItem, itemIcon, materialItem, sortFilter;
    };

    void SetResources(Resources value) { resources = std::move(value); }
    void SetCostData(std::shared_ptr<Ostravins::EquipCompositeData> value) { CostData = std::move(value); }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void OnSort();
    /// The next visit begins with new lists, on the first page.
    void ToggleReset();
    MaterialListItem* GetTutorialFocusMaterialListItem(std::uint32_t itemId) const;
    int ChosenAbrasives() const;

private:
    enum Page : std::size_t { Abrasives, Pieces, PageCount };

    void ReadPieces(const Ostravins::Master::EquipList& base);
    void ReadAbrasives();
    void MakeSortFilter();
    void SetSortList();
    void SetSortText();
    void FillAbrasives();
    void ShowPage(Page page, float duration);
    LimitedScrollListGrid& ShownList() const;
    void RefreshList();
    void UpdateUI(bool isReset);
    void SetListItemData(const Equipment& equipment, EquipmentListItem* cell);
    void SelectEquip(const Equipment& equipment, EquipmentListItem* cell);
    void SetSelectEquip(const Equipment& equipment);
    bool CanGo(const Equipment& equipment) const;
    void ToEquipDetail(const Equipment& equipment);
    void SetAbrasiveListData(MaterialListItem* row);
    void PlusButtonCallback(MaterialListItem* row);
    void MinusButtonCallback(MaterialListItem* row);
    void ButtonFinishCallback();
    std::uint32_t CountOf(std::uint32_t id) const;
    void SetCount(std::uint32_t id, std::uint32_t count);
    void ToMenuOKButtonCallback();
    void ToMenuResetButtonCallback();

    PART(engine::ToggleGroup, toggleGroup, "pageTabs");
    PARTS(CompositeMaterialToggle, toggles, "pageTabs/");
    PART(engine::SceneObject, pages);
    PART(engine::SceneObject, abrasivePage, "pages/");
    PART(LimitedScrollListGrid, abrasiveScrollContent, "abrasivePage/");
    PART(engine::Text, notDataDialogText, "abrasivePage/");
    PART(engine::SceneObject, equipPage, "pages/");
    PART(LimitedScrollListGrid, equipScrollContent, "equipPage/");
    PART(engine::Text, noneText, "equipPage/");
    PART(CompositeMaterialSelectMenuUI, menuUI);

    engine::Ref<SceneHome> home;
    EquipmentLooks looks;
    bool isListStale = false;
    Resources resources;
    std::shared_ptr<Ostravins::EquipCompositeData> CostData;
    Ostravins::Master::EquipCompositeDefine compositeDefine;
    std::uint32_t coLvMax = 0;
    Ostravins::EquipGroup equipGroup{};
    std::vector<Equipment> equipmentList;
    HomeEquipSortFilter::EquipDatas sortedEquipDataList;
    std::vector<Ostravins::WebApi::Container::Item> abrasiveDataList;  // also those of which the player has none
    EquipUse use;
    engine::Ref<HomeEquipSortFilter> sortFilter;
    std::uint32_t baseId = 0;
    HoldToRepeat held;
};

class HomeBlacksmithEquipCompositeMaterialCtrl : public HomeScreenCtrl<HomeBlacksmithEquipCompositeMaterial> {
public:
    HomeBlacksmithEquipCompositeMaterialCtrl();
    void OnInitializeHeaderSetting() override;
    void HandOver(HomeBlacksmithEquipCompositeMaterial& ui) override;
    void OnBackKey() override;
    void OnSort() override { MainUI()->OnSort(); }
    /// How many whetstones are chosen, whatever is asked.
    int GetTutorialParam(std::uint32_t) override { return MainUI()->ChosenAbrasives(); }
    MaterialListItem* GetTutorialFocusMaterialListItem(std::uint32_t itemId) const {
        return MainUI()->GetTutorialFocusMaterialListItem(itemId);
    }
    PROPERTY(std::shared_ptr<Ostravins::EquipCompositeData>, EquipCompositeData)
};
