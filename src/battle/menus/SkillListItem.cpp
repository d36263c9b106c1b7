/*
 * Draws one skill as an icon with its frame, level plate, badge and cool time, and passes presses
 * on it to the owner. One SetSkill overload looks the skill up in the master tables, the other
 * takes a ready IconData, and both finish through the same small setters. As a list cell,
 * UpdateItem stores the skill of its index, and the press handlers hand that stored skill back.
 * Initialize wires the button and has to run before presses can arrive.
 */
#include "battle/menus/SkillListItem.h"

#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/JobRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/LongPressButton.h"

REGISTER_TEMPLATE("UI/Home/HomeSkillListItemObj", SkillListItem)

using Ostravins::OstravinsSystemUtil;

static std::string Number(std::uint32_t value, bool isUp) {
    const std::string text = std::to_string(value);
    return isUp ? GameMessageUtil::FormatColorMessage(MsgColorCode::Green, text) : text;
}

void SkillListItem::Init(int maxItemCount) {
    LimitedScrollItem::Init(maxItemCount);
    Initialize();
}

void SkillListItem::SetUseFunc(GetSkillFunc getSkill, SkillAction push, SkillAction longPress,
                               SkillAction pointerExit) {
    getSkillFunc = std::move(getSkill);
    buttonAction = std::move(push);
    buttonLongAction = std::move(longPress);
    buttonPointerExitAction = std::move(pointerExit);
}

void SkillListItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    // A cell that is inactive after the base call keeps its former index and skill, and
    // getSkillFunc is not asked about it.
    if (!Object()->IsActiveSelf()) return;
    SetIndex(index);
    // The cell goes along with the index so that the owner can draw on it from inside the
    // callback; here the returned skill is merely stored.
    Setskill(getSkillFunc(index, this));
}

// The handlers look up the stored callbacks when they fire, not when they are bound, so SetUseFunc
// may be called after this or called again later.
void SkillListItem::Initialize() {
    longPressButton->SetPushAction(engine::Bind(this, [this] { buttonAction(skill(), this); }));
    longPressButton->SetLongPressAction(engine::Bind(this, [this] { buttonLongAction(skill(), this); }));
    longPressButton->SetPointerExitAction(engine::Bind(this, [this] { buttonPointerExitAction(skill(), this); }));
    coolTimeRoot->SetActive(false);
}

// Tint and cool time are not touched here, so a cell last drawn from a greyed IconData stays grey.
void SkillListItem::SetSkill(const TableContainer& tables, std::uint32_t id, std::uint32_t lv,
                             Ostravins::SkillKind kind, const std::shared_ptr<SpriteScriptableObject>& sprites,
                             bool isUp) {
    using Ostravins::DataCategory, Ostravins::IconCategory, Ostravins::SkillKind;
    const bool isPassive = kind == SkillKind::Passive;
    FrameType frame = isPassive ? FrameType::Passive : FrameType::Stunt;
    DedicatedType dedicated = DedicatedType::None;
    bool isMax = false;
    Ostravins::Master::SkillMasterData active;
    Ostravins::Master::PassiveMasterData passive;
    if (isPassive) {
        // MaxLevel counts only if the row was found, so an unknown id is drawn as not yet at its
        // maximum.
        isMax = tables.GetPassive(id, passive) && passive.MaxLevel == lv;
    } else if (kind == SkillKind::Active && tables.GetSkill(id, active)) {
        frame = GetActiveSkillFrameType(active);
        dedicated = GetActiveSkillDedicatedType(active);
        isMax = active.MaxLevel == lv;
    }
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    OstravinsSystemUtil::GetIcon(
        tables, sprites, isPassive ? IconCategory::PassiveSkill : IconCategory::ActiveSkill, id, sprite, material);
    skillIcon->SetSprite(std::move(sprite));
    skillIcon->material = std::move(material);
    SetFrame(frame);
    iconName->SetText(OstravinsSystemUtil::GetDataName(
        tables, isPassive ? DataCategory::Passive : DataCategory::Skill, id, Ostravins::MsgAttribute::None));
    SetNameActive(true);
    SetLevel(lv, isUp, isMax);
    SetDedicatedType(dedicated);
}

void SkillListItem::SetSkill(const IconData& data) {
    skillIcon->SetSprite(data.IconSprite);
    skillIcon->material = data.IconMaterial;
    SetFrame(data.FrameType);
    SetNameActive(data.IsShow(HideFlg::Name));
    iconName->SetText(data.Name);
    SetLevel(data.Level, false, false);
    // This has to follow SetLevel, which shows the plate again for level 2 and above.
    if (!data.IsShow(HideFlg::Level)) SetLevelActive(false);
    SetDedicatedType(data.IsShow(HideFlg::Dedicated) ? data.DedicatedType : DedicatedType::None);
    SetCoolTime(data.IsShow(HideFlg::CoolTime) ? data.CoolTime : 0);
    const engine::Color tint = data.IsGrayOut ? engine::Grey : engine::White;
    skillIcon->SetColor(tint);
    skillIconFrame->Image()->SetColor(tint);
    iconName->SetColor(tint);
}

void SkillListItem::SetNameActive(bool isActive) {
    iconName->Object()->SetActive(isActive);
    // The place is taken once, before the first move. Read again after the icon was centred, it
    // would give the centre, and showing the name could no longer lift the icon back.
    if (!placeAboveName) placeAboveName = skillIcon->Object()->LocalPosition();
    skillIcon->Object()->SetLocalPosition(isActive ? *placeAboveName : engine::Vec3());
}

void SkillListItem::SetLevelActive(bool isActive) { levelBg->Object()->SetActive(isActive); }
void SkillListItem::SetTypeActive(bool isActive) {
    if (dedicatedImage) dedicatedImage->Object()->SetActive(isActive);
}
void SkillListItem::SetFrame(FrameType type) { skillIconFrame->SetImageSprite(static_cast<int>(type)); }

// Level 0 and 1 show no plate. Level 3 with isUp gives plate 1 and a green 3; if it is the maximum
// as well, isUp is dropped and it gives plate 2 with a plain 3.
void SkillListItem::SetLevel(std::uint32_t lv, bool isUp, bool isMax) {
    SetLevelActive(lv >= 2);
    if (lv < 2) return;
    isUp = isUp && !isMax;
    level->SetText(Number(lv, isUp));
    levelBg->SetImageSprite(isMax ? 2 : isUp ? 1 : 0);
}

void SkillListItem::SetDedicatedType(DedicatedType type) {
    // The badge is an optional part of the layout, so each use of it is guarded.
    if (!dedicatedImage) return;
    SetTypeActive(type != DedicatedType::None);
    // None has no picture of its own; it hides the badge and must not be used as a sprite index.
    if (type != DedicatedType::None) dedicatedImage->SetImageSprite(static_cast<int>(type));
}

void SkillListItem::SetCoolTime(std::uint32_t value, bool isUp) {
    coolTimeRoot->SetActive(value != 0);
    coolTimeText->Object()->SetActive(value != 0);
    if (value != 0) coolTimeText->SetText(Number(value, isUp));
}

void SkillListItem::SetButtonEnable(bool isEnable) { longPressButton->SetEnabled(isEnable); }
void SkillListItem::SetLongPressBtnSE(std::uint32_t id) { longPressButton->SetClickSE(id, id); }
// Replaces the handler bound in Initialize, so buttonAction is no longer called on a push; long
// press and pointer exit keep theirs.
void SkillListItem::SetPushButton(engine::Action action) {
    longPressButton->SetPushAction(engine::Bind(this, [action = std::move(action)] { action(); }));
}

SkillListItem::FrameType SkillListItem::GetActiveSkillFrameType(const Ostravins::Master::SkillMasterData& row) {
    if (row.SkillType == Ostravins::Master::SkillTypeEnumerate::Building) return FrameType::Built;
    return row.IsMagic ? FrameType::Magic : FrameType::Stunt;
}

// Building skills get the Quest badge whatever their motion. Otherwise the motion is read as a
// plain number that matches the enum: 3 gives Spr, while 0 or 7 gives None.
SkillListItem::DedicatedType SkillListItem::GetActiveSkillDedicatedType(const Ostravins::Master::SkillMasterData& row) {
    if (row.SkillType == Ostravins::Master::SkillTypeEnumerate::Building) return DedicatedType::Quest;
    return row.MotionType >= 1 && row.MotionType <= 6
               ? static_cast<DedicatedType>(row.MotionType)
               : DedicatedType::None;
}
