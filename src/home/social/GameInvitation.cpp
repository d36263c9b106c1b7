/*
 * Ends an invitation by clearing its room number and password, and brings back the town's header
 * and footer unless the player has joined.
 */
#include "home/social/GameInvitation.h"

#include "engine/Unbuilt.h"
#include "framework/FadeController.h"
#include "ui/CommonUI.h"

void GameInvitation::SetUp(SceneHome*) {
    engine::Unbuilt();
    CommonUI::Instance()->FadeCtrl()->FadeIn(0.2f);
    NoneInvitation(false);
}

void GameInvitation::NoneInvitation(bool isSuccess) {
    Init(false, 0, "");
    if (isSuccess) return;
    CommonUI::Instance()->SetHeaderActive(true);
    CommonUI::Instance()->SetFooterActive(true);
}
