#include "home/system/HomeSystemMenu.h"

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Assets.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "ui/HomeUIDialog.h"
#include "home/town/HomeUIHeader.h"
#include "platform_sdk/binding/AuthManager.h"
#include "platform_sdk/MorvathUtil.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "webapi/Player.h"

REGISTER_TEMPLATE("UI/Home/HomeSystemMenu", HomeSystemMenu)
REGISTER_TEMPLATE("UI/Home/HomeSystemMenuItem", HomeSystemMenuItem)

namespace Player = Ostravins::WebApi::Player;
using MigrationOption = Morvath::AuthUserDataMigrationOption;

namespace {

constexpr const char *cellName = "HomeSystemMenuItem", *linkTitle = "Msg_System_10004600",
                     *back = "Msg_Public_10002500", *ok = "Msg_Public_10000100";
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

void HomeSystemMenuCtrl::Tell(const char* text) {
    HomeUIDialog* dialog = Home()->Dialog();
    dialog->OpenMessageSingleDialogAfterCloseMessage(MessageText(linkTitle), MessageText(text), MessageText(ok),
                                                     engine::Bind(dialog, [dialog] { dialog->CloseMessageDialog(); }));
}

void HomeSystemMenuCtrl::ToLinkage() {
    HomeUIDialog* dialog = Home()->Dialog();
    const engine::Action close = engine::Bind(dialog, [dialog] { dialog->CloseMessageDialog(); });
    if (Morvath::AuthManager::getInstance()->getProviderId() == Morvath::AuthProvider::AuthProviderVemo) {
        dialog->OpenMessageSingleDialogAfterCloseMessage(MessageText(linkTitle), MessageText("Msg_System_10005100"),
                                                         MessageText(back), close);
        return;
    }
    dialog->OpenMessageDoubleDialogAfterCloseMessage(
        MessageText(linkTitle), MessageText("Msg_System_10005200"), MessageText("Msg_System_10004901"),
        engine::Bind(this,
                     [this, close] {
                         close();
                         MorvathUtil::Instance()->ToLinkageAuthSignIn(
                             engine::Bind(this, &HomeSystemMenuCtrl::OnSucceedVemoSignIn),
                             engine::Bind(this, [this] { Tell("Msg_System_10005400"); }));
                     }),
        MessageText(back), close);
}

void HomeSystemMenuCtrl::OnSucceedVemoSignIn() {
    const MigrationOption choice = MorvathUtil::Instance()->UserDataMigrationOption();
    if (choice == MigrationOption::AuthLoadExistingUserData) LoadExistingUser();
    else if (choice == MigrationOption::AuthMigrateCurrentUserData) MigrateCurrentUser();
}

void HomeSystemMenuCtrl::LoadExistingUser() {
    const auto auth = Morvath::AuthManager::getInstance();
    // Whatever becomes of this screen: the account must not be lost on its way.
    AppDelegator* app = AppDelegator::Instance();
    Player::PlayerLoadUserData(auth->getUserKey(), static_cast<std::uint32_t>(auth->getProviderId()),
                               auth->getProviderKey(), auth->getAccessToken(),
                               engine::Bind(app,
                                            [app, menu = engine::Ref(this)](const Ostravins::WebApi::Bytes& bytes) {
                                                Player::PlayerLoadUserDataResponse answer;
                                                if (!Player::PlayerLoadUserDataResponse::Deserialize(answer, bytes))
                                                    return;
                                                const auto& account = answer.rcodeResult;
                                                app->ConfigInstance()->TakeOver(account.viewerID, account.installID,
                                                                                account.pcode, account.pass);
                                                if (menu) menu->OpenBackTitleDialog();
                                            }),
                               nullptr);
}

void HomeSystemMenuCtrl::MigrateCurrentUser() {
    const auto auth = Morvath::AuthManager::getInstance();
    AppDelegator* app = AppDelegator::Instance();
    const Ostravins::Config& past = *app->ConfigInstance();
    const std::string userKey = auth->getUserKey(), providerKey = auth->getProviderKey();
    const auto provider = static_cast<std::uint32_t>(auth->getProviderId());
    Player::PlayerMigrationUser(userKey, provider, providerKey, auth->getAccessToken(), past.VemoUserKey(),
                                past.VemoProviderId(), past.VemoProviderKey(),
                                engine::Bind(app,
                                             [=, menu = engine::Ref(this)](const Ostravins::WebApi::Bytes& bytes) {
                                                 Player::PlayerMigrationUserResponse answer;
                                                 if (!Player::PlayerMigrationUserResponse::Deserialize(answer, bytes))
                                                     return;
                                                 app->ConfigInstance()->SetVemoIds(userKey, provider, providerKey);
                                                 if (menu) menu->OpenBackTitleDialog();
                                             }),
                                nullptr);
}

// --- to the title

void HomeSystemMenuCtrl::OpenBackTitleDialog() {
    HomeUIDialog* dialog = Home()->Dialog();
    dialog->OpenMessageSingleDialog(MessageText(linkTitle), MessageText("Msg_System_10005300"), MessageText(ok),
                                    engine::Bind(this, [this, dialog] {
                                        dialog->CloseMessageDialog();
                                        ToTitleScene();
                                    }));
}

void HomeSystemMenuCtrl::ToTitleScene() {
    CommonUI* common = CommonUI::Instance();
    common->InputMask()->LockInput(InputMask::LockType::NoneImage);
    common->CommonHeader()->OutObjects();
    MainUI()->ScrollList()->OutList(engine::Bind(common, [common] {
        using Ostravins::GameSound;
        if (auto* music = GameSound::FindSoundPlayer(GameSound::PlayerType::Bgm)) music->FadeOut(musicFadeTime);
        common->FadeCtrl()->FadeOut(fadeTime, engine::Bind(common, [common] {
                                        common->SetHeaderActive(false);
                                        common->SetFooterActive(false);
                                        common->CommonHeader()->Clear();
                                        Quon::Sys::LevelManager::JumpScene("Title", false, true, false);
                                        common->InputMask()->UnlockInput();
                                    }));
    }));
}
