#include "home/system/HomeSystemMenu.h"

#include "engine/Assets.h"
#include "framework/FadeController.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "home/system/AccountLink.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/WebApiError.h"

REGISTER_TEMPLATE("UI/Home/HomeSystemMenu", HomeSystemMenu)
REGISTER_TEMPLATE("UI/Home/HomeSystemMenuItem", HomeSystemMenuItem)

namespace {

constexpr const char *cellName = "HomeSystemMenuItem", *linkTitle = "Msg_System_10004600",
                     *back = "Msg_Public_10002500";
constexpr float fadeTime = 1.5f, musicFadeTime = 2;

struct Entry {
    const char* label;
    void (HomeSystemMenuCtrl::*action)();
};
using Menu = HomeSystemMenuCtrl;
constexpr Entry entries[] = {
    {"Msg_System_10006300", &Menu::ToNews},           {"Msg_System_10000102", &Menu::ToHelp},
    {"Msg_System_10009700", &Menu::ToProfile},        {"Msg_System_10009900", &Menu::ToMatching},
    {"Msg_System_10010000", &Menu::ToLoginBonus},     {"Msg_System_10009800", &Menu::ToCollection},
    {"Msg_System_10000200", &Menu::ToOption},         {"Msg_System_10000300", &Menu::ToLinkage},
    {"Msg_System_10000103", &Menu::ToContactUs},      {"Msg_System_10000500", &Menu::ToCrystalInfo},
    {"Msg_System_10000600", &Menu::ToCommonInfoMenu}, {"Msg_System_10000700", &Menu::ToTitle}};

/// News and help stand before what is the player's own, and that before the game and his account.
constexpr int firstOwn = 2, firstOfGame = 6;

}  // namespace

// --- the list

void HomeSystemMenuItem::SetSystemMenu(HomeSystemMenuCtrl* ctrl) { systemMenuCtrl = ctrl; }
std::string HomeSystemMenuItem::GetLabel(int index) const {
    return systemMenuCtrl ? systemMenuCtrl->GetLabel(index) : "";
}
engine::Action HomeSystemMenuItem::GetAction(int index) const {
    return systemMenuCtrl ? systemMenuCtrl->GetAction(index) : nullptr;
}

void HomeSystemMenuItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (!Object()->IsActiveSelf()) return;
    // The cells are equally high: those of a group move together within them.
    constexpr float closer = 9, apart = closer * 11 / 2;
    const int group = (index >= firstOwn) + (index >= firstOfGame);
    button->Object()->SetAnchoredPosition({0, closer * static_cast<float>(index) - apart * static_cast<float>(group)});
    SetLabel(GetLabel(index));
    SetIcon(index);
    SetCallback(GetAction(index));
}

void HomeSystemMenuItem::SetIcon(int index) { icon->SetImageSprite(index); }
void HomeSystemMenuItem::SetCallback(engine::Action callback) {
    button->Setup(engine::Bind(this, [callback] { callback(); }));
}

void HomeSystemMenu::ListSetup(HomeSystemMenuCtrl* ctrl, const engine::Template& cell,
                               const std::vector<std::string>& labels) {
    scrollList->Init();
    scrollList->Setup(cell.Root(), static_cast<int>(labels.size()), 0);
    int index = 0;
    for (const auto& item : scrollList->ScrollItems()) {
        static_cast<HomeSystemMenuItem*>(item.Get())->SetSystemMenu(ctrl);
        item->UpdateItem(index++);
    }
}

void HomeSystemMenu::Init(SceneHome*) {
    SetSideInStartPosition();
    scrollList->SetListOutPos();
}

// --- the menu

HomeSystemMenuCtrl::HomeSystemMenuCtrl()
    : ListScreenCtrl({.Place = GroupType::Common,
                      .MainUI = "HomeSystemMenu",
                      .Title = "Msg_System_10006200",
                      .Templates = {cellName}}) {}

void HomeSystemMenuCtrl::OnInitialize(HomeUIManager* uiMng, AssetLoadManager* inAssetLoadManager) {
    if (menuLabels.empty())
        for (const Entry& entry : entries) {
            menuLabels.push_back(MessageText(entry.label));
            menuBtnActions.push_back(engine::Bind(this, entry.action));
        }
    ListScreenCtrl::OnInitialize(uiMng, inAssetLoadManager);
}

void HomeSystemMenuCtrl::HandOver(HomeSystemMenu& ui) {
    CommonUI::Instance()->Header()->SetPlayerInfoActive(false);
    ui.ListSetup(this, *Template(cellName), menuLabels);
}

void HomeSystemMenuCtrl::OnBackKey() { Home()->ToHomeMain(true); }

void HomeSystemMenuCtrl::ToNews() { Home()->ToSystemCommonInfo(false); }
void HomeSystemMenuCtrl::ToHelp() { MorvathUtil::Instance()->ShowHelp(); }
void HomeSystemMenuCtrl::ToMatching() { Home()->ToMatching(); }
void HomeSystemMenuCtrl::ToLoginBonus() { Home()->ToLoginBonus(); }
void HomeSystemMenuCtrl::ToCollection() { Home()->ToCollectionTop(); }
void HomeSystemMenuCtrl::ToOption() { Home()->ToSystemOption(); }
void HomeSystemMenuCtrl::ToCrystalInfo() { Home()->ToCrystalInfo(); }
void HomeSystemMenuCtrl::ToCommonInfoMenu() { Home()->ToSystemCommonInfo(true); }
void HomeSystemMenuCtrl::ToDataTransfer() {
    Home()->ToSystemDataTransfer(engine::Bind(this, &HomeSystemMenuCtrl::ToLinkage));
}

// --- an account for several devices

void HomeSystemMenuCtrl::ToLinkage() {
    HomeUIDialog* dialog = Home()->Dialog();
    const engine::Action close = engine::Bind(dialog, [dialog] { dialog->CloseMessageDialog(); });
    if (Morvath::AuthManager::getInstance()->getProviderId() == Morvath::AuthProvider::AuthProviderVemo) {
        dialog->OpenMessageSingleDialogAfterCloseMessage(
            MessageText(linkTitle), MessageText("Msg_System_10005100"), MessageText(back), close);
        return;
    }
    dialog->OpenMessageDoubleDialogAfterCloseMessage(
        MessageText(linkTitle), MessageText("Msg_System_10005200"), MessageText("Msg_System_10004901"),
        engine::Bind(this,
                     [this, close] {
                         close();
                         AccountLink::Start(engine::Bind(this, &HomeSystemMenuCtrl::ToTitleScene));
                     }),
        MessageText(back), close);
}

void HomeSystemMenuCtrl::ToTitleScene() {
    CommonUI* common = CommonUI::Instance();
    common->InputMask()->LockInput(InputMask::LockType::NoneImage);
    common->CommonHeader()->OutObjects();
    MainUI()->ScrollList()->OutList(engine::Bind(common, [common] {
        using Ostravins::GameSound;
        if (auto* music = GameSound::FindSoundPlayer(GameSound::PlayerType::Bgm)) music->FadeOut(musicFadeTime);
        common->FadeCtrl()->FadeOut(fadeTime, engine::Bind(common, &Ostravins::WebApi::WebApiError::LoadTitle));
    }));
}
