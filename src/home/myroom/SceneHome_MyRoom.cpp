/*
 * Holds the scene's ways into the player's room: the top, the equipment, the sub-equipment and the
 * details of a piece. The top goes through EntryTop, the others through EntryUI with a suspend
 * type, and some set values on the new controller in a callback.
 */
#include "framework/FadeController.h"
#include "home/myroom/HomeEquipmentDetail.h"
#include "home/myroom/HomeMyRoomEquip.h"
#include "home/myroom/HomeMyRoomSubEquip.h"
#include "home/myroom/HomeMyRoomTop.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"
#include "ui/InputMask.h"

void SceneHome::ToMyRoom() { EntryTop<HomeMyRoomTopCtrl>(); }

void SceneHome::ToMyRoomEquip(bool isDispType) {
    // A lobby that it was opened from stays: lists that it opened lead back this way, too.
    EntryUI<HomeMyRoomEquipCtrl>(
        UIControllType::InvisibleSuspend, [=](HomeMyRoomEquipCtrl& screen) { screen.SetIsDispType(isDispType); });
}

void SceneHome::ToMyRoomEquipFromLobby() {
    EntryUI<HomeMyRoomEquipCtrl>(UIControllType::InvisibleSuspend, [this](HomeMyRoomEquipCtrl& screen) {
        screen.SetIsDispType(true);
        screen.SetRelayData(PlayMode());
    });
}

void SceneHome::ToMyRoomSubEquip() { EntryUI<HomeMyRoomSubEquipCtrl>(UIControllType::InvisibleSuspend); }

void SceneHome::ToEquipDetail(const Equipment& equipment, bool isBackground, bool isLockButton) {
    // Whoever left for another screen meanwhile would end on none.
    const auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage);
    // The lambda runs after the fade, so it holds its own copy of the equipment; the caller's
    // reference may be gone by then. The lock is shared with it and keeps input masked until the
    // release, just before the detail screen is entered.
    CommonUI::Instance()->FadeCtrl()->FadeOut(
        EquipmentDetailFadeOutTime, engine::Bind(this, [this, lock, equipment, isBackground, isLockButton] {
            lock->Release();
            EntryUI<HomeEquipmentDetailCtrl>(UIControllType::InvisibleSuspend, [&](HomeEquipmentDetailCtrl& screen) {
                screen.SetEquipment(equipment);
                screen.SetIsBackground(isBackground);
                screen.SetIsLockButton(isLockButton);
            });
        }));
}
