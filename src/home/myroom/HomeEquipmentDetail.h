#pragma once

#include "home/town/HomeScreenCtrl.h"
#include "webapi/PlayerRecords.h"

class EquipmentDetail;

/// One piece of equipment on the whole screen.
class HomeEquipmentDetail : public HomeBaseUI {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;

    void SetData(std::shared_ptr<engine::Template> detail, const Equipment& shown, bool background, bool lockButton);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void OnBackKey();

private:
    PART(engine::SceneObject, equipDetailRoot);
    engine::Ref<EquipmentDetail> equipmentDetail;
    std::shared_ptr<engine::Template> equipDetailResource;
    Equipment equipment;
    bool isBackground = false, isLockButton = false;
    bool isOpen = false, prevHeaderState = false, prevFooterState = false;
};

class HomeEquipmentDetailCtrl : public HomeScreenCtrl<HomeEquipmentDetail> {
public:
    HomeEquipmentDetailCtrl();
    PROPERTY(HomeEquipmentDetail::Equipment, Equipment)
    PROPERTY(bool, IsBackground, false)
    PROPERTY(bool, IsLockButton, false)

    void HandOver(HomeEquipmentDetail& ui) override;
    void OnInitializeObject() override;
    void OnExitAnimateFinish() override;
    void OnBackKey() override { MainUI()->OnBackKey(); }

private:
    bool isChatUIActive = false;  // before it opened
};
