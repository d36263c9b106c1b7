/*
 * Fills the top screen of the player's room and ties its buttons to the scene's other screens. The
 * controller asks whether mixing is released and stores the answer in the screen; Init reads it,
 * so HandOver has to run before Init.
 */
#include "home/myroom/HomeMyRoomTop.h"

#include "home/town/FunctionRestrictionManager.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/LockedFeature.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeMyRoomTop", HomeMyRoomTop)

void HomeMyRoomTopCtrl::HandOver(HomeMyRoomTop& ui) {
    using FuncType = FunctionRestrictionManager::FuncType;
    ui.SetIsLockCompound(!Home()->FunctionRestrictionManager()->IsReleaseFunction(FuncType::ItemMixing));
}

void HomeMyRoomTop::Init(SceneHome* homeScene) {
    // Comes first, as the lines below use home and nothing here assigns it.
    TownTopUI::Init(homeScene);
    CommonUI::Instance()->Header()->SetPlayerInfoActive(false);
    SetHeaderTitleActive(true, CommonHeaderTitle_TitleType::MyRoomTop);
    home->OnChangedJob();
    // Null when the current group is of another kind; the simple status is then left as it is.
    if (auto* room = home->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>()) {
        room->SetSimpleStatusUI(true);
        room->UpdateSimpleStatusParam(false);
    }
    SetLockActive(IsLockCompound());
    storageButton->Setup(engine::Bind(home, &SceneHome::ToMyRoomStorageTop));
    compoundButon->Setup(engine::Bind(home, &SceneHome::ToMyRoomMixing));
    // A lambda, as a pointer to the method would lose the default argument.
    equipButton->Setup(engine::Bind(this, [this] { home->ToMyRoomEquip(); }));
    palletButton->Setup(engine::Bind(this, [this] { home->ToPalette(HomePaletteEditCtrl_ViewType::MyRoom, nullptr); }));
}

void HomeMyRoomTop::SetLockActive(bool isLock) {
    compoundLockObj->SetActive(isLock);
    ButtonActive(compoundButon, !isLock);
    LockedFeature::Set(compoundButon, LockedFeature::FuncType::ItemMixing, isLock);
}
