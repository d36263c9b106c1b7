#include "home/info/HomeSystemCredit.h"

#include "engine/Assets.h"
#include "gameplay_common/MessageText.h"
#include "home/town/SceneHome.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableContainer.h"
#include "ui/WebViewManager.h"

REGISTER_TEMPLATE("UI/Home/HomeSystemCredit", HomeSystemCredit)

void HomeSystemCredit::Init(SceneHome* homeScene) {
    const TableContainer& tables = *homeScene->TableContainer();
    Ostravins::Master::SystemDefinesMaster defines;
    std::string page = "/public/credit/master.html";
    if (tables.GetSystemDefines(defines))
        page = IsCredit() ? defines.CreditAddressValue(tables.SystemDefinesAccessor())
                          : defines.CopywriterAddressValue(tables.SystemDefinesAccessor());
    auto* pages = Quon::WebViewManager::Instance();
    pages->ShowUniViewInsets(page, webViewRect, homeScene->UICamera(), homeScene->CanvasRect());
    opening = InputMask::Lock(InputMask::LockType::ConnectingImage);
    pages->Open(engine::Bind(this, [this] { opening.Release(); }));
    SetSideInStartPosition();
}

void HomeSystemCredit::Finish(SceneHome*) {
    Quon::WebViewManager::Instance()->Close();
    opening.Release();
    SetOriginalPosition();
}

void HomeSystemCreditCtrl::OnInitializeObject() {
    HomeScreenCtrl::OnInitializeObject();
    SetHeaderTitleMsg(MessageText(IsCredit() ? "Msg_System_10000607" : "Msg_System_10000608"));
}
