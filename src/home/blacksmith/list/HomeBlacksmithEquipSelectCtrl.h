#pragma once

#include "gameplay_common/EquipmentType.h"
#include "home/blacksmith/list/HomeBlacksmithEquipSelect.h"
#include "home/town/HomeScreenCtrl.h"

/// The one list of equipment: for what the smith does, for the player's storage, and to choose what to wear.
class HomeBlacksmithEquipSelectCtrl : public HomeScreenCtrl<HomeBlacksmithEquipSelect> {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using ChangeAction = engine::Callback<void(Ostravins::EquipParts)>;

    HomeBlacksmithEquipSelectCtrl();
    PROPERTY(Ostravins::EquipFuncType, BsType, Ostravins::EquipFuncType{})
    PROPERTY(Ostravins::EquipGroup, EqType, Ostravins::EquipGroup::None)
    PROPERTY(bool, IsScrollReset, false)

public:
    void SetChangeEquipData(Ostravins::EquipParts value, const Equipment& worn, ChangeAction onChange);

    void OnInitializeHeaderSetting() override;
    void HandOver(HomeBlacksmithEquipSelect& ui) override;
    void OnExitAnimateFinish() override;
    void OnDelete() override;
    void OnBackKey() override;
    void OnSort() override { MainUI()->OnSort(); }

    // --- what the tutorial points at
    EquipmentListItem* GetTutorialFocusEquipListItem() { return MainUI()->GetTutorialFocusEquipListItem(); }
    EquipmentListItem* GetTutorialFocusCompositeListItem() { return MainUI()->GetTutorialFocusCompositeListItem(); }

private:
    Ostravins::EquipParts parts{};
    Equipment equipment;
    ChangeAction onChangeEquipAction;
};
