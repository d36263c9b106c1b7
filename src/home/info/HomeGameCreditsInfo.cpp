#include "home/info/HomeGameCreditsInfo.h"

#include "engine/Assets.h"
#include "gameplay_common/MessageText.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeGameCreditsInfoWindow", HomeGameCreditsInfo)

void HomeGameCreditsInfo::Init(SceneHome*) {
    titleText->SetText(MessageText("Msg_System_10000501"));
    descText->SetText(MessageText("Msg_System_10000506"));
    purchaseGemLabelText->SetText(MessageText("Msg_System_10000502"));
    freeGemLabelText->SetText(MessageText("Msg_System_10000503"));
    purchaseGoldLabelText->SetText(MessageText("Msg_System_10000504"));
    freeGoldLabelText->SetText(MessageText("Msg_System_10000505"));
    const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    if (Ostravins::WebApi::Container::Gem gems; account->GetGem(gems)) {
        purchaseGenValueText->SetText(GameMessageUtil::GetDigitSeparator(gems.gemP));
        freeGemValueText->SetText(GameMessageUtil::GetDigitSeparator(gems.gemF));
    }
    if (Ostravins::WebApi::Container::Gold golds; account->GetGold(golds)) {
        purchaseGoldValueText->SetText(GameMessageUtil::GetDigitSeparator(golds.goldP));
        freeGoldValueText->SetText(GameMessageUtil::GetDigitSeparator(golds.goldF));
    }
    SetSideInStartPosition();
}
