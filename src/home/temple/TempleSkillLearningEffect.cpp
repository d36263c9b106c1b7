#include "home/temple/TempleSkillLearningEffect.h"

#include "engine/Tween.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/SkillLevel.h"
#include "home/temple/TempleSkillAnim.h"
#include "ui/ChangeUIController.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/TempleSkillLearningEffect", TempleSkillLearningEffect)

using namespace Ostravins;

namespace {
enum FooterUIMoveIndex : int { BeforePos, AfterPos };
constexpr float SequenceDuration = 1;
}  // namespace

void TempleSkillLearningEffect::Open(
    const TableContainer& container, const std::shared_ptr<SpriteScriptableObject>& skillIconSprite, bool isMastery,
    SkillKind skillKind, std::uint32_t id, std::uint32_t level, engine::Action closeCallback) {
    constexpr std::uint32_t AnimationSE = 1100800;
    const SkillLevel skill(container, skillKind, id, level, !isMastery);
    TempleSkillAnim& iconAnim = isMastery ? *masteryIconAnim : *strengthIconAnim;
    engine::CanvasGroup* bgAnim = isMastery ? masteryBgAnim : strengthBgAnim;
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    OstravinsSystemUtil::GetIcon(
        container, skillIconSprite,
        skillKind == SkillKind::Passive ? IconCategory::PassiveSkill : IconCategory::ActiveSkill, id, sprite, material);
    iconAnim.SetIcon(std::move(sprite), std::move(material));
    iconAnim.SetIconFrame(skill.Look);
    const bool isMax = level >= skill.MaxLevel;
    iconAnim.SetLevelFrame(isMax ? 1 : 0);
    iconAnim.SetLevelValue(level, isMax);
    title->SetText(MessageText(isMastery ? "Msg_Temple_10003200" : "Msg_Temple_10003600"));
    skillName->SetText(skill.Name);
    skillDesc->SetText(skill.Desc);
    coolTimeValue->SetText(MessageText("Msg_MyRoom_10013700") + " " + skill.CoolTimeText);
    coolTimeValue->Object()->SetActive(skill.CoolTime > 0);
    bgAnim->alpha = titleImgCG->alpha = footerUI->alpha = 0;
    footerUIMoveCtrl->MovePosition(BeforePos, 0, engine::Ease::Linear);
    tapButton->SetEnabled(false);
    tapButton->Setup(engine::Bind(this, [this, closeCallback] {
        Object()->SetActive(false);
        closeCallback();
    }));
    Object()->SetActive(true);
    iconAnim.StartAnim(engine::Bind(this, [this, bgAnim] { NextAction(bgAnim); }));
    if (auto* sounds = GameSound::FindSoundPlayer(GameSound::PlayerType::Home)) sounds->Request(AnimationSE);
}

void TempleSkillLearningEffect::NextAction(engine::CanvasGroup* bgAnim) {
    bgAnim->Object()->SetActive(true);
    engine::Play(engine::Fade(bgAnim, 1, SequenceDuration));
    engine::Play(engine::Fade(titleImgCG, 1, SequenceDuration).OnComplete(engine::Bind(this, [this] {
        footerUIMoveCtrl->MovePosition(AfterPos, SequenceDuration, engine::Ease::Linear);
        engine::Play(engine::Fade(footerUI, 1, SequenceDuration).OnComplete(engine::Bind(this, [this] {
            tapButton->SetEnabled(true);
        })));
    })));
}
