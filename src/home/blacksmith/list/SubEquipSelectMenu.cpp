#include "home/blacksmith/list/SubEquipSelectMenu.h"

#include "gameplay_common/MessageText.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(SubEquipSelectMenu)

void SubEquipSelectMenu::Init(engine::Action decision, engine::Action reset) {
    decisionButton->SetButtonText(MessageText("Msg_MyRoom_10017300"));
    resetButton->SetButtonText(MessageText("Msg_MyRoom_10017200"));
    selectText->SetText(MessageText("Msg_MyRoom_10004700"));
    decisionButton->Setup(engine::Bind(this, [decision = std::move(decision)] { decision(); }));
    resetButton->Setup(engine::Bind(this, [reset = std::move(reset)] { reset(); }));
}

void SubEquipSelectMenu::SetSelectCount(int now, int max) {
    constexpr int nowSize = 25, maxSize = 20;
    selectValue->SetText(
        GameMessageUtil::GetFractionMessage(std::to_string(now), nowSize, std::to_string(max), maxSize));
    CommonUIHeader::SetButtonEnable(resetButton, now > 0);
}
