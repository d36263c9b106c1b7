#include "home/charamake/NameError.h"

#include "engine/Canvas.h"
#include "gameplay_common/MessageText.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/WebApiError.h"

bool TellNameError(engine::InputField& field) {
    using Ostravins::WebApi::WebApiError;
    const bool isEmpty = WebApiError::WasRefusedFor(WebApiError::Supported::InputNone);
    if (!isEmpty && !WebApiError::WasRefusedFor(WebApiError::Supported::NgWord)) return false;
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Public_10024400"), MessageText(isEmpty ? "Msg_Public_10024600" : "Msg_Public_10024500"),
        MessageText("Msg_Public_10002500"),
        engine::Bind(&field,
                     [&field] {
                         engine::PointerEvent tap;
                         if (field.Object()->IsActive()) field.OnPointerClick(tap);
                     }),
        0.1f);
    return true;
}
