#include "home/system/HomeSystemDataTransfer.h"
#include "home/system/HomeSystemMenu.h"
#include "home/town/SceneHome.h"

void SceneHome::ToSystemMenu() { EntryUI<HomeSystemMenuCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToSystemDataTransfer(engine::Action linkage) {
    EntryUI<HomeSystemDataTransferCtrl>(UIControllType::InvisibleSuspend, [&](HomeSystemDataTransferCtrl& screen) {
        screen.SetLinkage(std::move(linkage));
    });
}
