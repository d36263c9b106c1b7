/*
 * Fills in the two texts and gives each of the three buttons a lambda with its own copy of its
 * callback, which a press merely runs: hiding the window is not part of it.
 */
#include "ui/SellOrToExtentionWindow.h"

#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/SellOrToExtentionWindow", SellOrToExtentionWindow)

void SellOrToExtentionWindow::Setup(const std::string& title, const std::string& text, engine::Action sellCallback,
                                    engine::Action extentionCallback, engine::Action cancelCallback) {
    titleText->SetText(title);
    messageText->SetText(text);
    sellButton->Setup(engine::Bind(this, [sellCallback] { sellCallback(); }));
    extentionButton->Setup(engine::Bind(this, [extentionCallback] { extentionCallback(); }));
    cancelButton->Setup(engine::Bind(this, [cancelCallback] { cancelCallback(); }));
}
