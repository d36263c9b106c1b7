#include "battle/menus/PressUpWindow.h"

#include <algorithm>
#include <cmath>

#include "battle/menus/SkillListItem.h"
#include "battle/menus/SkillMasterUtil.h"
#include "engine/Input.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_COMPONENT(SkillPressUpWindow)
REGISTER_TEMPLATE("UI/Home/PressUpWindow", PressUpWindow)

using Ostravins::DataCategory, Ostravins::IconCategory, Ostravins::MsgAttribute, Ostravins::OstravinsSystemUtil,
    Ostravins::SkillKind;
namespace Master = Ostravins::Master;

namespace {

/// A picture that is not there leaves the one before.
void SetIcon(ChangeSpriteImage& image, const TableContainer& tables,
             const std::shared_ptr<SpriteScriptableObject>& sprites, IconCategory category, std::uint32_t id) {
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    OstravinsSystemUtil::GetIcon(tables, sprites, category, id, sprite, material);
    if (sprite && material) image.SetImageSpriteAndMaterial(std::move(sprite), std::move(material));
}

constexpr int LevelPlate(bool hasNextLevel) { return hasNextLevel ? 0 : 1; }

/// Whether so much of the screen lies above the middle of what was pressed.
bool HasRoomAbove(const engine::SceneObject& pressed, float height) {
    const engine::Rect screen = engine::Screen::Area();
    return pressed.Position().y + height * engine::Screen::UnitScale() <= screen.y + screen.height;
}

}  // namespace

/// The finger that holds it open may lie beneath.
void PressUpWindowBase::OnMade() { Object()->Add<engine::CanvasGroup>()->blocksPointer = false; }

void PressUpWindowBase::SetSkillUI(const TableContainer& tables, std::uint32_t id, std::uint32_t level, SkillKind kind,
                                   const std::shared_ptr<SpriteScriptableObject>& sprites) {
    Words words{.level = level};
    if (kind == SkillKind::Passive) SetPassive(tables, id, words, sprites);
    else if (kind == SkillKind::Active) SetActiveSkill(tables, id, words, sprites);
    Show(words);
}

void PressUpWindowBase::SetPassive(const TableContainer& tables, std::uint32_t id, Words& words,
                                   const std::shared_ptr<SpriteScriptableObject>& sprites) {
    HideAllIconRoot();
    passiveIconRoot->SetActive(true);
    SetIcon(*passiveIcon, tables, sprites, IconCategory::PassiveSkill, id);
    itemNameBg->SetImageSprite(static_cast<int>(Plate::Passive));
    words.name = OstravinsSystemUtil::GetDataName(tables, DataCategory::Passive, id, MsgAttribute::Indent);
    Master::PassiveMasterData passive{};
    Master::PassiveUpgradeData upgrade{};
    if (tables.GetPassive(id, passive))
        words.equip = PassiveMasterUtil::GetPassiveUseEquipName(PassiveMasterUtil::GetPassiveUseEquip(passive));
    levelBg->SetImageSprite(LevelPlate(tables.GetPassiveUpgradeData(id, words.level + 1, upgrade)));
    if (tables.GetPassiveUpgradeData(id, words.level, upgrade))
        words.desc = OstravinsSystemUtil::GetPassiveDesc(tables, upgrade);
}

void PressUpWindowBase::SetActiveSkill(const TableContainer& tables, std::uint32_t id, Words& words,
                                       const std::shared_ptr<SpriteScriptableObject>& sprites) {
    HideAllIconRoot();
    skillIconRoot->SetActive(true);
    auto frame = SkillListItem::FrameType::Stunt;
    words.name = OstravinsSystemUtil::GetDataName(tables, DataCategory::Skill, id, MsgAttribute::Indent);
    Master::SkillMasterData skill{};
    Master::SkillUpgradeData upgrade{};
    if (tables.GetSkill(id, skill)) {
        frame = SkillListItem::GetActiveSkillFrameType(skill);
        SetIcon(*skillIcon, tables, sprites, IconCategory::ActiveSkill, id);
        words.equip = SkillMasterUtil::GetSkillUseWeaponName(static_cast<Ostravins::WeaponType>(skill.MotionType));
        levelBg->SetImageSprite(LevelPlate(tables.GetSkillUpgradeData(id, words.level + 1, upgrade)));
        if (tables.GetSkillUpgradeData(id, words.level, upgrade)) {
            words.desc = OstravinsSystemUtil::GetSkillDesc(tables, upgrade);
            words.coolTime = static_cast<std::uint8_t>(upgrade.CoolTime / 1000);
        }
    }
    skillIconFrame->SetImageSprite(static_cast<int>(frame));
    itemNameBg->SetImageSprite(static_cast<int>(Plate::Skill) + static_cast<int>(frame));
}

void PressUpWindowBase::Show(const Words& words) {
    itemName->SetText(words.name);
    itemDesc->SetText(words.desc);
    SetEquipType(words.equip);
    levelBg->Object()->SetActive(words.level != 0);
    levelText->SetText(std::to_string(words.level));
    SetCoolTimeText(words.coolTime);
}

void PressUpWindowBase::HideAllIconRoot() {
    skillIconRoot->SetActive(false);
    passiveIconRoot->SetActive(false);
}
void PressUpWindowBase::SetEquipType(const std::string& text) {
    equipText->Object()->SetActive(!text.empty());
    equipText->SetText(text);
}
void PressUpWindowBase::SetCoolTimeText(std::uint8_t seconds) {
    coolTimeValue->SetText(seconds == 0 ? "" : std::to_string(seconds));
    itemDesc->lineSpacing = seconds == 0 ? 1 : 0.85f;  // the cool time needs room as well
}

// --- of the action board

void PressUpWindow::SetBattleItemUI(const engine::SpritePtr& sprite, const engine::MaterialPtr& material,
                                    const std::string& name, const std::string& desc) {
    HideAllIconRoot();
    battleItemIconRoot->SetActive(true);
    valiableItemIconImage->SetSprite(sprite);
    valiableItemIconImage->material = material;
    itemNameBg->SetImageSprite(static_cast<int>(Plate::Item));
    Show({.name = name, .desc = desc});
}

void PressUpWindow::HideAllIconRoot() {
    PressUpWindowBase::HideAllIconRoot();
    battleItemIconRoot->SetActive(false);
}
void PressUpWindow::SetCoolTimeText(std::uint8_t seconds) {
    PressUpWindowBase::SetCoolTimeText(seconds);
    coolTimeText->SetText(seconds == 0 ? "" : MessageText("Msg_MyRoom_10013700"));
}

void PressUpWindow::SetPosition(engine::SceneObject* button, Ostravins::PositionType type) {
    using enum Ostravins::PositionType;
    enum Arrow { Down, Up, AtRight, AtLeft };
    Object()->SetParent(button);
    Object()->SetLocalScale({1, 1, 1});
    const engine::Vec2 size = Object()->Size();
    if (type <= RightTop && !HasRoomAbove(*button, size.y * 1.5f))
        type = static_cast<Ostravins::PositionType>(static_cast<int>(type) + static_cast<int>(LeftBottom));
    const float width = button->Size().x, overhang = (size.x - width) / 2, beside = (size.x + width) / 2;
    const auto place = [&](float x, float y, Arrow arrow, float arrowX) {
        Object()->SetAnchoredPosition({x, y});
        for (std::size_t i = 0; i < arrowList.size(); ++i) {
            engine::SceneObject* image = arrowList[i]->Object();
            image->SetActive(i == arrow);
            if (i == arrow && arrow <= Up) image->SetAnchoredPosition({arrowX, image->AnchoredPosition().y});
        }
    };
    const auto arrowSize = [&](Arrow arrow) { return arrowList[arrow]->Object()->Size(); };
    switch (type) {
        case LeftTop: return place(-overhang, size.y, Down, overhang);
        case Top: return place(0, size.y, Down, 0);
        case RightTop: return place(overhang, size.y, Down, -overhang);
        case Left: return place(-beside - arrowSize(AtLeft).y, 0, AtLeft, 0);
        case Right: return place(beside + arrowSize(AtLeft).y, 0, AtRight, 0);
        case LeftBottom: return place(-overhang, -size.y, Up, overhang);
        case Bottom: return place(0, -size.y, Up, 0);
        case RightBottom: return place(width / 2, -size.y, Up, arrowSize(Down).x - width / 2);
    }
}

// --- of the list

void SkillPressUpWindow::SetCoolTimeText(std::uint8_t seconds) {
    PressUpWindowBase::SetCoolTimeText(seconds);
    coolTimeImage->Object()->SetActive(seconds != 0);
}

void SkillPressUpWindow::SlipWidthPostion(const engine::SceneObject* cell, float width) {
    Object()->SetPosition(cell->Position());
    Object()->SetAnchoredPosition(Object()->AnchoredPosition() + engine::Vec2(cell->Size().x / 2, 0));
    const float room = (width - bgRect->Size().x) / 2, place = Object()->AnchoredPosition().x;
    engine::Vec2 at = bgRect->AnchoredPosition();
    if (room >= 0) at.x = std::clamp(place, -room, room) - place;
    if (rise == 0) rise = at.y;
    at.y = HasRoomAbove(*cell, rise + bgRect->Size().y / 2) ? rise : -rise - cell->Size().y;
    bgRect->SetAnchoredPosition(at);
}
