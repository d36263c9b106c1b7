#include "home/myroom/shared/HomeShopBoxExtension.h"

#include <algorithm>

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/IconCategory.h"
#include "home/myroom/shared/BoxExtension.h"
#include "home/town/SceneHome.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeShopBoxExtension", HomeShopBoxExtension)

static constexpr const char* windowName = "BoxExtensionWindow";

HomeShopBoxExtensionCtrl::HomeShopBoxExtensionCtrl()
    : HomeScreenCtrl({.Place = GroupType::Shop,
                      .MainUI = "HomeShopBoxExtension",
                      .BgState = 1,
                      .Title = "Msg_Shop_10006000",
                      .Templates = {windowName}}) {}

void HomeShopBoxExtensionCtrl::HandOver(HomeShopBoxExtension& ui) {
    if (!ui.BoxExtension()) ui.SetWindow(*Template(windowName));
}

void HomeShopBoxExtensionCtrl::OnBackKey() {
    if (MainUI() && MainUI()->BoxExtension()->IsPlay()) return MainUI()->BoxExtension()->Close();
    Home()->ReturnUILevel();
}

void HomeShopBoxExtensionCtrl::OnDelete() {
    if (MainUI()) MainUI()->Reset();
    HomeScreenCtrl::OnDelete();
}

void HomeShopBoxExtension::SetWindow(const engine::Template& window) {
    boxExtension = window.Make<::BoxExtension>(DialogRoot());
}

void HomeShopBoxExtension::Init(SceneHome* homeScene) {
    static constexpr std::pair<const char*, BoxCategory> boxes[] = {
        {"Msg_Shop_10006600", BoxCategory::Weapon},
        {"Msg_Shop_10006700", BoxCategory::Armor},
        {"Msg_Shop_10006800", BoxCategory::Accessary},
        {"Msg_Shop_10006900", BoxCategory::SkillRune},
        {"Msg_Shop_10007000", BoxCategory::Item}};
    constexpr int fontSize = 24;
    Object()->SetActive(true);
    if (boxExtension) boxExtension->Init(homeScene);
    for (std::size_t i = 0; i < std::min(buttons.size(), std::size(boxes)); ++i) {
        const auto& [text, box] = boxes[i];
        buttons[i]->SetButtonText(MessageText(text, fontSize));
        buttons[i]->Setup(engine::Bind(this, [this, box = box] { boxExtension->Open(box, true, nullptr); }));
    }
    SetSideInStartPosition();
}

void HomeShopBoxExtension::Finish(SceneHome*) {
    SetOriginalPosition();
    Reset();
}
void HomeShopBoxExtension::Reset() {
    if (boxExtension) boxExtension->Close();
}
