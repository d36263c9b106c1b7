#include "home/blacksmith/list/HomeBlacksmithEquipSelectCtrl.h"

#include "app/UserDataContainer.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/SceneHome.h"

static constexpr const char *cellName = "HomeEquipListItemObj", *skillName = "HomeSkillListItemObj",
                            *dialogName = "EquipSkillDetailDialog", *slotName = "SkillRuneSlotUI";

HomeBlacksmithEquipSelectCtrl::HomeBlacksmithEquipSelectCtrl()
    : HomeScreenCtrl({.MainUI = "HomeBlacksmithEquipSelect",
                      .BgState = BgStateOfEntry,
                      .Templates = {cellName, skillName, dialogName, slotName}}) {}

void HomeBlacksmithEquipSelectCtrl::SetChangeEquipData(Ostravins::EquipParts value, const Equipment& worn,
                                                       ChangeAction onChange) {
    parts = value;
    equipment = worn;
    onChangeEquipAction = std::move(onChange);
}

void HomeBlacksmithEquipSelectCtrl::OnInitializeHeaderSetting() {
    HomeScreenCtrl::OnInitializeHeaderSetting();
    headerSetting->TitleActive = headerSetting->SortActive = true;
    headerSetting->AttachmentData = std::make_shared<HeaderSortData>();
}

void HomeBlacksmithEquipSelectCtrl::HandOver(HomeBlacksmithEquipSelect& ui) {
    ui.SetBsType(BsType());
    ui.SetEqType(EqType());
    ui.SetTemplates({Template(cellName), Template(skillName), Template(dialogName), Template(slotName)});
    if (IsScrollReset()) ui.InitScrollReset();
    SetIsScrollReset(false);
    ui.SetChangeEquipData(parts, equipment);
    ui.SetChangeEquipAction(onChangeEquipAction);
    ui.SetIsTutorial(UserDataContainer::Instance()->IsTutorialSequencing());
    ui.ForgetDetail();
}

void HomeBlacksmithEquipSelectCtrl::OnExitAnimateFinish() {
    HomeScreenCtrl::OnExitAnimateFinish();
    Home()->CommonBackgroundSetActive(false);
}

void HomeBlacksmithEquipSelectCtrl::OnDelete() {
    if (HomeBlacksmithEquipSelect* ui = MainUI()) {
        ui->ToggleReset();
        ui->InitScrollReset();
        ui->SetChangeEquipAction(nullptr);
    }
    onChangeEquipAction = nullptr;
    HomeScreenCtrl::OnDelete();
}

void HomeBlacksmithEquipSelectCtrl::OnBackKey() { MainUI()->OnBackKey(); }
