#include "home/temple/TempleSkillAnim.h"

#include <string>
#include <utility>

#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(TempleSkillAnim)

void TempleSkillAnim::SetIcon(engine::SpritePtr sprite, engine::MaterialPtr material) {
    icon->SetSprite(std::move(sprite));
    icon->material = std::move(material);
}

void TempleSkillAnim::SetIconFrame(int index) { iconFrame->SetImageSprite(index); }

void TempleSkillAnim::SetLevelFrame(int index) { levelFrame->SetImageSprite(index); }

void TempleSkillAnim::SetLevelValue(std::uint32_t level, bool isMax) {
    levelText->SetText(isMax ? "MAX"
                             : GameMessageUtil::FormatColorMessage(
                                   MsgColorCode::Green, MessageText("Msg_Public_10012000") + std::to_string(level)));
}

void TempleSkillAnim::StartAnim(engine::Action arrived) {
    onNext = std::move(arrived);
    Object()->SetActive(true);
    myAnimation->Stop();
    myAnimation->Play();
}

void TempleSkillAnim::OnClipEvent(const engine::ClipEvent& event) {
    constexpr float FrameCount = 30;  // a second
    if (event.name == "OnNext") std::exchange(onNext, nullptr)();
    if (event.name == "OnFinish" && isLoop) myAnimation->SetTime(loopFrame / FrameCount);
}
