#include "battle/menus/BattleOptionWindow.h"

#include "engine/Assets.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OptionBody.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Battle/BattleOptionWindow", BattleOptionWindow)

void BattleOptionWindow::Init(BattleSceneManager& hub) {
    BattleWindowBase::Init(hub);
    title->SetText(MessageText("Msg_System_10000201"));
    closeBtn->SetButtonText(MessageText("Msg_Public_10002500"));
    closeBtn->Setup(engine::Bind(this, [this] { Back(false); }));
    optionObject = engine::Resources::Load<engine::Template>("UI/OptionBody")->Make<OptionBody>(optionRoot);
    optionObject->Init(false);
}

void BattleOptionWindow::Open(bool doImmediate, engine::Action backCallback) {
    optionObject->UpdateUI();
    BattleWindowBase::Open(doImmediate, std::move(backCallback));
}
void BattleOptionWindow::Close(bool doImmediate) {
    optionObject->SaveSettings();
    BattleWindowBase::Close(doImmediate);
}
void BattleOptionWindow::Back(bool doImmediate) {
    optionObject->SaveSettings();
    BattleWindowBase::Back(doImmediate);
}
