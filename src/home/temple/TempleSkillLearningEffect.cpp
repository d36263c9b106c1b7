#include "home/temple/TempleSkillLearningEffect.h"

#include "engine/Tween.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/temple/SkillLevel.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/TempleSkillLearningEffect", TempleSkillLearningEffect)

using namespace Ostravins;

void TempleSkillLearningEffect::Open(const TableContainer& container,
                                     const std::shared_ptr<SpriteScriptableObject>& skillIconSprite, bool isMastery,
                                     SkillKind skillKind, std::uint32_t id, std::uint32_t level,
                                     engine::Action closeCallback) {
    constexpr std::uint32_t AnimationSE = 1100800;
    const SkillLevel skill(container, skillKind, id, level, !isMastery);
    OstravinsSystemUtil::GetIcon(
        container, skillIconSprite,
        skillKind == SkillKind::Passive ? IconCategory::PassiveSkill : IconCategory::ActiveSkill, id, icon->sprite,
        icon->material);
    title->SetText(MessageText(isMastery ? "Msg_Temple_10003200" : "Msg_Temple_10003600"));
    levelText->SetText(GameMessageUtil::FormatColorMessage(MsgColorCode::Green,
                                                           MessageText("Msg_Public_10012000") + std::to_string(level)));
    levelText->Object()->SetActive(!isMastery);
    skillName->SetText(skill.Name);
    skillDesc->SetText(skill.Desc);
    coolTimeValue->SetText(MessageText("Msg_MyRoom_10013700") + " " + skill.CoolTimeText);
    coolTimeValue->Object()->SetActive(skill.CoolTime > 0);
    titleImgCG->alpha = footerUI->alpha = 0;
    tapButton->SetEnabled(false);
    tapButton->Setup(engine::Bind(this, [this, closeCallback] {
        Object()->SetActive(false);
        closeCallback();
    }));
    Object()->SetActive(true);
    iconAnim->Stop();
    iconAnim->Play();
    if (auto* sounds = GameSound::FindSoundPlayer(GameSound::PlayerType::Home)) sounds->Request(AnimationSE);
}

void TempleSkillLearningEffect::OnClipEvent(const engine::ClipEvent& event) {
    constexpr double SequenceDuration = 1;
    if (event.name != "OnNext") return;
    engine::Play(engine::Fade(titleImgCG, 1, SequenceDuration));
    engine::Play(
        engine::Fade(footerUI, 1, SequenceDuration).Delay(SequenceDuration).OnComplete(engine::Bind(this, [this] {
            tapButton->SetEnabled(true);
        })));
}
