/*
 * Fills the rows that announce gains and moves them sideways. The base class slides any row by its
 * anchored position, and the four derived classes only set icons and texts. Rows are filled after
 * they have been switched on, so two of the setters can hide their row again when there is nothing
 * to show.
 */
#include "home/blacksmith/forge/BlacksmithTextAnimUI.h"

#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/SkillLevel.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(ParameterAnimUI)
REGISTER_COMPONENT(ElementAnimUI)
REGISTER_COMPONENT(SkillAnimUI)
REGISTER_COMPONENT(AwakeAnimUI)

using namespace Ostravins;

namespace {

/// Nothing where nothing was gained.
std::string Gain(std::string_view name, int size, int gain) { return gain < 1 ? "" : MessageText(name, size, gain); }

}  // namespace

void BlacksmithTextAnimUI::SetStartPosition(float startPos) {
    // Changes x only; the height at which the row stands is kept.
    rectTransform->SetAnchoredPosition({startPos, rectTransform->AnchoredPosition().y});
}

void BlacksmithTextAnimUI::Slide(float slidePos, float duration, float delay, engine::Action callback) {
    // The current y is read once as part of the target, so the row must have its place in the list
    // before it slides. The callback may be null, as it is for every row but the last of a list.
    engine::Play(engine::MoveAnchored(rectTransform, {slidePos, rectTransform->AnchoredPosition().y}, duration)
                     .Delay(delay)
                     .OnComplete(std::move(callback)));
}

void ParameterAnimUI::SetParam(ParamType paramType, int param, int addParam) {
    paramIcon->SetImageSprite(static_cast<int>(paramType));
    // Cri goes through message templates for both value and gain; any other type prints the bare
    // number, so 120 appears as "120".
    const bool isShare = paramType == ParamType::Cri;
    paramText->SetText(isShare ? MessageText("Msg_Public_10003000", param) : std::to_string(param));
    // A gain below 1 gives an empty text, which also clears what a reused row said before.
    addParamText->SetText(Gain(isShare ? "Msg_Public_10030900" : "Msg_Public_10030800", 12, addParam));
}

void ElementAnimUI::SetElemData(ElementalType elementType, bool isStatusType, int param, int addParam) {
    elementIcon->SetImageSprite(static_cast<int>(elementType));
    // Image 1 stands for attack, 0 for resistance.
    paramIcon->SetImageSprite(isStatusType ? 1 : 0);
    elementName->SetText(MessageText(isStatusType ? "Msg_Public_10030100" : "Msg_Public_10030200",
                                     OstravinsSystemUtil::GetElementName(elementType)));
    paramText->SetText(MessageText("Msg_Public_10003000", param));
    addParamText->SetText(Gain("Msg_Public_10030900", 18, addParam));
    // Overrides the switching on done when the row was handed out: a value of 0 or less hides it.
    Object()->SetActive(param > 0);
}

void SkillAnimUI::SetSkillData(const TableContainer& container,
                               const std::shared_ptr<SpriteScriptableObject>& iconSprites, std::uint32_t id,
                               std::uint32_t lv, SkillKind skillKind) {
    const bool isPassive = skillKind == SkillKind::Passive;
    // Any other kind hides the row. It has already been counted into its list by then, so its
    // place stays blank.
    if (!isPassive && skillKind != SkillKind::Active) return Object()->SetActive(false);
    const SkillLevel skill(container, skillKind, id, lv);
    engine::SpritePtr sprite;
    // The material is written straight into the image, while the sprite goes through a local
    // because it has to be set by SetSprite.
    OstravinsSystemUtil::GetIcon(
        container, iconSprites, isPassive ? IconCategory::PassiveSkill : IconCategory::ActiveSkill, id, sprite,
        skillIcon->material);
    skillIcon->SetSprite(sprite);
    // Look serves directly as the frame's image number.
    skillIconFrame->SetImageSprite(skill.Look);
    skillUpText->SetText(MessageText("Msg_Blacksmith_10015000", skill.Name, lv));
}

void AwakeAnimUI::SetLevelCapReleaseMessage(LevelCapType type, std::uint32_t beforeLv, std::uint32_t afterLv) {
    // Every type other than Powerup gets the Composite message.
    message->SetText(MessageText(
        type == LevelCapType::Powerup ? "Msg_Blacksmith_10018900" : "Msg_Blacksmith_10018600", beforeLv, afterLv));
}

void AwakeAnimUI::SetRuneSlotReleaseMessage(int num) { message->SetText(MessageText("Msg_Blacksmith_10018700", num)); }
