#include "home/charamake/NameError.h"

#include "gameplay_common/MessageText.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/WebApiError.h"

bool TellNameError() {
    using Ostravins::WebApi::WebApiError;
    const bool isEmpty = WebApiError::WasRefusedFor(WebApiError::Supported::InputNone);
    if (!isEmpty && !WebApiError::WasRefusedFor(WebApiError::Supported::NgWord)) return false;
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Public_10024400"), MessageText(isEmpty ? "Msg_Public_10024600" : "Msg_Public_10024500"),
        MessageText("Msg_Public_10002500"), nullptr, 0.1f);
    return true;
}
