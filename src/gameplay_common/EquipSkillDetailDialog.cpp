#include "gameplay_common/EquipSkillDetailDialog.h"

#include "framework/CRC32.h"
#include "gameplay_common/HomeSkillDetailItem.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/EquipSkillDetailDialog", EquipSkillDetailDialog)

void EquipSkillDetailDialog::Init(TableContainer& tables, const std::shared_ptr<SpriteScriptableObject>& sprites,
                                  const std::shared_ptr<engine::Template>& iconTemplate, engine::Action closeCallback) {
    title->SetText(MessageText("Msg_Blacksmith_10003400"));
    container = &tables;
    skillIconSprite = sprites;
    SkillListIconObj = iconTemplate;
    HideSkillDetailListItem();
    const auto close = engine::Bind(this, [this, closeCallback] { Close(closeCallback); });
    closeButton->Setup(close);
    closeAction = close;
}

void EquipSkillDetailDialog::HideSkillDetailListItem() {
    for (const auto& row : skillDetailListItem) row->Object()->SetActive(false);
}

void EquipSkillDetailDialog::Setup(int index, std::uint32_t id, std::uint32_t lv, Ostravins::SkillKind skillKind,
                                   bool isUp) {
    if (index < 0 || static_cast<std::size_t>(index) >= skillDetailListItem.size() || !container) return;
    HomeSkillDetailItem& row = *skillDetailListItem[static_cast<std::size_t>(index)];
    row.Object()->SetActive(true);
    row.Setup(*container, id, lv, skillKind, isUp, skillIconSprite, SkillListIconObj);
}

void EquipSkillDetailDialog::Open(engine::Action callback) {
    window.OpenOver(Object(), dialogRect->Object(), closeAction, std::move(callback));
}

void EquipSkillDetailDialog::Close(engine::Action callback) { window.Close(std::move(callback)); }

void EquipSkillDetailDialog::Finish() {
    container = nullptr;
    skillIconSprite = nullptr;
    SkillListIconObj = nullptr;
}
