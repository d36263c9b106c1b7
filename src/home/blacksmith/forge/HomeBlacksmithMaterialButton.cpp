#include "home/blacksmith/forge/HomeBlacksmithMaterialButton.h"

#include "engine/Assets.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(HomeBlacksmithMaterialButton)

using namespace Ostravins;

void HomeBlacksmithMaterialButton::Init(SceneHome* homeScene, const engine::Template& baseItemSetIconObj,
                                        ButtonEvent buttonEvent) {
    home = homeScene;
    if (!icon) icon = baseItemSetIconObj.Make<itemSetIcon>(iconRoot);
    warning->SetText(MessageText("Msg_Blacksmith_10014400"));
    needText->SetText(MessageText("Msg_Blacksmith_10014500"));
    possessionText->SetText(MessageText("Msg_Blacksmith_10014600"));
    posWarning->SetText(MessageText("Msg_Blacksmith_10014700"));
    button->Setup(engine::Bind(this, [this, buttonEvent] { buttonEvent(itemId, category, isUnknown); }));
}

void HomeBlacksmithMaterialButton::Show(std::uint32_t id, RewardCategory itemCategory, std::uint32_t amount,
                                        bool isNew) {
    Object()->SetActive(true);
    itemId = id;
    category = itemCategory;
    isUnknown = isNew;
    bg->SetImageSprite(isNew ? 1 : 0);
    unknown->Object()->SetActive(isNew);
    posWarning->Object()->SetActive(isNew);
    iconRoot->SetActive(!isNew);
    possessionText->Object()->SetActive(!isNew);
    const auto& tables = *HomeShare::Tables();
    const std::uint32_t name = OstravinsSystemUtil::GetDataNameID(tables, DataCategory::Item, id);
    itemName->SetText(OstravinsSystemUtil::GetDataName(tables, DataCategory::Item, name, MsgAttribute::None));
    needCount->SetText(MessageText("Msg_Public_10011900", amount));
}

void HomeBlacksmithMaterialButton::Setup(std::uint32_t id, RewardCategory itemCategory, std::uint32_t amount,
                                         std::uint32_t possession) {
    Show(id, itemCategory, amount, false);
    icon->SetItemIcon(home, id, itemCategory);
    const bool isShort = possession < amount;
    mask->Object()->SetActive(isShort);
    warning->Object()->SetActive(isShort);
    const std::string count = std::to_string(possession);
    possessionCount->SetText(isShort ? GameMessageUtil::FormatColorMessage(MsgColorCode::Red, count) : count);
}

void HomeBlacksmithMaterialButton::SetupUnknown(std::uint32_t id, RewardCategory itemCategory, std::uint32_t amount) {
    Show(id, itemCategory, amount, true);
    mask->Object()->SetActive(false);
    warning->Object()->SetActive(false);
    possessionCount->SetText("");
}
