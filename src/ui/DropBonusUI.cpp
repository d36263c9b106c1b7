/*
 * Fills the drop bonus display: Init sets the two texts that stay the same, UpdateParam the rate
 * with its colour, both sprites and whether maxText is seen.
 */
#include "ui/DropBonusUI.h"

#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_TEMPLATE("UI/Battle/DropBonusUI", DropBonusUI)

void DropBonusUI::Init() {
    titleText->SetText(GameMessageUtil::FormatColorMessage(MsgColorCode::Green, MessageText("Msg_Battle_10022600")));
    maxText->SetText(MessageText("Msg_Battle_10022700"));
}

void DropBonusUI::UpdateParam(bool isMax, float rate) {
    // Shown with one decimal, so 12.34 reads 12.3.
    rateText->SetText(MessageText("Msg_Battle_10024100", engine::FormatText("{0:F1}", rate)));
    rateText->SetColor(isMax ? engine::Color(1, 0xEA / 255.0f, 0, 1) : engine::White);
    icon->SetImageSprite(isMax ? 1 : 0);
    maxText->Object()->SetActive(isMax);
    rank->SetImageSprite(OstravinsBattleUtil::GetDropBonusRank(rate));
}
