#include "home/blacksmith/forge/HomeBlacksmithWorkUI.h"

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "framework/FadeController.h"
#include "gameplay_common/EquipSkillDetailDialog.h"
#include "gameplay_common/EquipmentStatusUI.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/blacksmith/list/HomeBlacksmithEquipSelectCtrl.h"
#include "home/town/SceneHome.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/InputMask.h"
#include "ui/Visit.h"
#include "webapi/ClientDatabase.h"

using Ostravins::OstravinsSystemUtil;

void HomeBlacksmithWorkUI::ToEquipmentList(SceneHome* homeScene) {
    homeScene->ReturnUI<HomeBlacksmithEquipSelectCtrl>();
}

void HomeBlacksmithWorkUI::MakeStatusUI(const engine::Template& prefab, engine::SceneObject* root) {
    if (statusUI) return;
    statusUI = prefab.Make<EquipmentStatusUI>(root);
    statusUI->Object()->SetAsFirstSibling();
}

void HomeBlacksmithWorkUI::MakeSkillDetailDialog(const engine::Template& prefab,
                                                 const std::shared_ptr<engine::Template>& skillPrefab) {
    if (skillDetailDialog) return;
    skillDetailDialog = prefab.Make<EquipSkillDetailDialog>(Object());
    skillDetailDialog->Init(*home->TableContainer(), home->SkillIconScriptable(), skillPrefab, nullptr);
    skillDetailDialog->Object()->SetActive(false);
}

void HomeBlacksmithWorkUI::ShowPriceTitle(SceneHome* homeScene, engine::Text& title, engine::Image& icon) {
    title.SetText(MessageText("Msg_Blacksmith_10009800"));
    engine::SpritePtr sprite;
    OstravinsSystemUtil::GetIcon(homeScene, Ostravins::IconCategory::Gold, 0, sprite, icon.material);
    icon.SetSprite(sprite);
}

bool HomeBlacksmithWorkUI::ShowPrice(engine::Text& value, std::uint32_t money) {
    Ostravins::WebApi::Container::Gold gold;
    Ostravins::Database::ClientDatabase::MyAccount()->GetGold(gold);
    const bool isEnough = gold.Total() >= money;
    const std::string text = engine::FormatText("{0:#,0}", money);
    value.SetText(isEnough ? text : GameMessageUtil::FormatColorMessage(MsgColorCode::Red, text));
    return isEnough;
}

bool HomeBlacksmithWorkUI::SetPrice(engine::Text& value, FlipButton& button, std::uint32_t money) {
    if (ShowPrice(value, money)) return true;
    SetWorkButton(
        button, "Msg_Blacksmith_10009900", 30, engine::Bind(this, [this] { OstravinsSystemUtil::NotGold(home); }));
    return false;
}

void HomeBlacksmithWorkUI::SetWorkButton(FlipButton& button, std::string_view textName, int size,
                                         engine::Action action) {
    ButtonActive(&button, static_cast<bool>(action));
    button.SetButtonText(MessageText(textName, size));
    button.Setup(engine::Bind(this, [action] { action(); }));
}

void HomeBlacksmithWorkUI::OnBackKey() { ToEquipmentList(home); }

void HomeBlacksmithWorkUI::HideScreen() {
    SetOriginalPosition();
    Object()->SetActive(false);
}

void HomeBlacksmithWorkUI::LeaveForForge() {
    constexpr float fadeTime = 0.5f;
    CommonUI& common = *CommonUI::Instance();
    forgeLock = InputMask::Lock(InputMask::LockType::ConnectingImage, VisitOf(this));
    common.SetEffectMode(true);
    common.FadeCtrl()->FadeOut(fadeTime);
}
