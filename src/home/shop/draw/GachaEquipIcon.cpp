#include "home/shop/draw/GachaEquipIcon.h"

#include "battle/hud/NewMark.h"
#include "engine/Assets.h"
#include "gameplay_common/EquipmentListItem.h"

REGISTER_TEMPLATE("UI/Home/GachaEquipIcon", GachaEquipIcon)

void GachaEquipIcon::SetObject() { newIconAnim->Init(); }

void GachaEquipIcon::Setup(const Equipment& equipment, int rarity, Ostravins::EquipmentType type,
                           engine::SpritePtr sprite, engine::MaterialPtr material,
                           const std::shared_ptr<SpriteScriptableObject>& typeIcons, EquipmentAction toDetail) {
    equipIcon->SetSimpleEquipIcon(std::move(sprite), std::move(material), rarity);
    equipIcon->SetTypeIcon(equipment.iID, 1, type, typeIcons);
    equipIcon->SetCallback(equipment, toDetail, toDetail);
    SetButtonEnable(false);
    SetMask(true);
    SetAlpha(0);
    SetNewIcon(false, 0);
}

void GachaEquipIcon::SetButtonEnable(bool isEnable) { equipIcon->SetButtonEnable(isEnable); }

void GachaEquipIcon::SetNewIcon(bool isActive, float startTime) {
    newIconAnim->Object()->SetActive(isActive);
    if (isActive) newIconAnim->SetTimeStartAnim(startTime, false);
}

float GachaEquipIcon::GetNewIconAnimTime() const { return newIconAnim->GetAnimTime(); }
