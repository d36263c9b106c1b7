#include "home/myroom/HomeEquipmentButton.h"

#include "engine/Strings.h"
#include "gameplay_common/EquipmentType.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_TEMPLATE("UI/Home/HomeEquipmentButton", HomeEquipmentButton)
REGISTER_COMPONENT(HomeEquipmentElementParamater)

using Ostravins::EquipmentType;

void HomeEquipmentButton::SetEquip(engine::SpritePtr sprite, engine::MaterialPtr mat, int rarity,
                                   std::uint32_t enhanceLv, std::uint32_t awakingLevel, std::uint32_t maxEnhanceLevel,
                                   EquipmentType equipmentType) {
    partsRoot->SetActive(true);
    SetIcon(std::move(sprite), std::move(mat));
    SetRare(rarity);
    type->SetImageSprite(static_cast<int>(equipmentType) - 1);
    if (awakingImage) {  // accessories have no such mark
        awakingImage->SetImageSprite(static_cast<int>(awakingLevel));
        awakingImage->Object()->SetActive(equipmentType <= EquipmentType::LightHelm);
    }
    SetEnhanceLevel(enhanceLv, enhanceLv == maxEnhanceLevel);
}

void HomeEquipmentButton::SetEnhanceLevel(std::uint32_t level, bool isMax) {
    if (!enhanceLvBg) return;
    enhanceLvBg->Object()->SetActive(level != 0);
    if (level == 0) return;
    enhanceLvBg->SetImageSprite(isMax ? 1 : 0);
    enhanceLvLabel->SetText(std::to_string(level));
    enhanceLvLabel->SetColor(isMax ? engine::Black : engine::White);
}

void HomeEquipmentButton::SetIcon(engine::SpritePtr sprite, engine::MaterialPtr mat) {
    if (sprite) return iconSprites->SetImageSpriteAndMaterial(std::move(sprite), std::move(mat));
    iconSprites->SetImageSprite(0);
    image->material = nullptr;
}

void HomeEquipmentButton::SetRare(int rarity) {
    if (rare) rare->SetImageSprite(rarity - 1);
}

void HomeEquipmentButton::SetupMaterialEmpty() {
    image->SetSprite(nullptr);
    image->material = nullptr;
    partsRoot->SetActive(false);
    if (rare) rare->SetImageSprite(0);
    if (awakingImage) awakingImage->SetImageSprite(0);
}

void HomeEquipmentButton::SetEquipMark(bool isEquip) {
    if (equipMark) equipMark->Object()->SetActive(isEquip);
}

void HomeEquipmentElementParamater::SetParam(int now, const std::string& format) {
    iconImage->SetColor(now != 0 ? engine::White : engine::Grey);
    arrow->Object()->SetActive(now != 0);
    if (param) param->SetText(now != 0 ? engine::FormatText(format, now) : "");
}
