#include "framework/FadeController.h"
#include "home/myroom/HomeEquipmentDetail.h"
#include "home/myroom/HomeMyRoomEquip.h"
#include "home/myroom/HomeMyRoomSubEquip.h"
#include "home/myroom/HomeMyRoomTop.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"

void SceneHome::ToMyRoom() { EntryTop<HomeMyRoomTopCtrl>(); }

void SceneHome::ToMyRoomEquip(bool isDispType, bool isRelay, Ostravins::QuestPlayMode mode, const std::string& rName,
                              std::uint32_t rNum, std::uint32_t cNum, const ChatLog& logs) {
    EntryUI<HomeMyRoomEquipCtrl>(UIControllType::InvisibleSuspend, [&](HomeMyRoomEquipCtrl& screen) {
        screen.SetIsDispType(isDispType);
        // Without a lobby it keeps what it has: lists that it opened lead back this way, too.
        if (isRelay) screen.SetRelayData({mode, rName, rNum, cNum, logs});
    });
}

void SceneHome::ToMyRoomSubEquip() { EntryUI<HomeMyRoomSubEquipCtrl>(UIControllType::InvisibleSuspend); }

void SceneHome::ToEquipDetail(const Equipment& equipment, bool isBackground, bool isLockButton) {
    CommonUI::Instance()->FadeCtrl()->FadeOut(
        EquipmentDetailFadeOutTime, engine::Bind(this, [this, equipment, isBackground, isLockButton] {
            EntryUI<HomeEquipmentDetailCtrl>(UIControllType::InvisibleSuspend, [&](HomeEquipmentDetailCtrl& screen) {
                screen.SetEquipment(equipment);
                screen.SetIsBackground(isBackground);
                screen.SetIsLockButton(isLockButton);
            });
        }));
}
