#include "home/myroom/HomeEquipmentDetail.h"

#include "engine/Assets.h"
#include "framework/FadeController.h"
#include "gameplay_common/EquipmentDetail.h"
#include "home/town/HomeUIFooter.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"

REGISTER_TEMPLATE("UI/Home/HomeEquipmentDetail", HomeEquipmentDetail)

namespace {

constexpr const char* EquipDetailResourceName = "UI/EquipmentDetail";

/// The room, if the chat of a lobby is shown in it.
HomeUIMyRoomGroup* RoomWithChat(const HomeUIManager& screens) {
    auto* room = screens.GetCurGroup<HomeUIMyRoomGroup>();
    return room && room->IsChatUI() ? room : nullptr;
}

}  // namespace

HomeEquipmentDetailCtrl::HomeEquipmentDetailCtrl()
    : HomeScreenCtrl(
          {.MainUI = "HomeEquipmentDetail", .BgState = 1, .HasReturn = false, .Templates = {EquipDetailResourceName}}) {
}

void HomeEquipmentDetailCtrl::HandOver(HomeEquipmentDetail& ui) {
    ui.SetData(Template(EquipDetailResourceName), Equipment(), IsBackground(), IsLockButton());
}

void HomeEquipmentDetailCtrl::OnInitializeObject() {
    HomeScreenCtrl::OnInitializeObject();
    FadeController* fade = CommonUI::Instance()->FadeCtrl();
    if (fade->IsFadeState() == FadeController::FadeState::Fading) fade->FadeIn(0);
    if (auto* room = RoomWithChat(*UIManager)) {
        isChatUIActive = room->GetChatUIActive();
        room->SetChatUIActive(false);
    }
}

void HomeEquipmentDetailCtrl::OnExitAnimateFinish() {
    HomeScreenCtrl::OnExitAnimateFinish();
    if (auto* room = RoomWithChat(*UIManager)) room->SetChatUIActive(std::exchange(isChatUIActive, false));
}

void HomeEquipmentDetail::SetData(std::shared_ptr<engine::Template> detail, const Equipment& shown, bool background,
                                  bool lockButton) {
    equipDetailResource = std::move(detail);
    equipment = shown;
    isBackground = background;
    isLockButton = lockButton;
}

void HomeEquipmentDetail::Init(SceneHome* homeScene) {
    CommonUI& common = *CommonUI::Instance();
    if (!std::exchange(isOpen, true)) {
        prevHeaderState = common.Header()->Object()->IsActiveSelf();
        prevFooterState = common.Footer()->Object()->IsActiveSelf();
    }
    common.SetHeaderActive(false);
    common.SetFooterActive(false);
    homeScene->SetActiveToModelCamera(true, 1, false);
    if (auto* room = homeScene->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>()) room->SetSimpleStatusUI(false);
    Object()->SetActive(true);
    if (!equipmentDetail) {
        equipmentDetail = equipDetailResource->Make<EquipmentDetail>(equipDetailRoot);
        equipmentDetail->Init();
    }
    equipmentDetail->Setup(
        homeScene, equipment, engine::Bind(homeScene, [homeScene](const Equipment&) { homeScene->ReturnUILevel(); }),
        true);
    equipmentDetail->IsBackground(isBackground);
    equipmentDetail->IsLockButton(isLockButton);
}

void HomeEquipmentDetail::UpdateLogic() { equipmentDetail->UpdateLogic(); }

void HomeEquipmentDetail::Finish(SceneHome* homeScene) {
    if (!std::exchange(isOpen, false)) return;
    equipmentDetail->Finish();  // parts of it lie on the front canvas, and would stay there
    CommonUI::Instance()->SetHeaderActive(prevHeaderState);
    CommonUI::Instance()->SetFooterActive(prevFooterState);
    homeScene->SetActiveToModelCamera(false, 1, false);
}

void HomeEquipmentDetail::OnBackKey() {
    if (equipmentDetail) equipmentDetail->OnBack();
}
