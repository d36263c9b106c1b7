#include "battle/hud/messages/LevelUpSlideObject.h"

#include "gameplay_common/MessageText.h"
#include "ui/FlexiblePane.h"

REGISTER_TEMPLATE("UI/Battle/LevelUpSlideObject", LevelUpSlideObject)

namespace {

constexpr float Gap = 3, StartX = 800, TopY = 10;
constexpr double SlideTime = 0.2, fadeTime = 0.3;

}  // namespace

void LevelUpSlideObject::Init(const std::string& name, std::int32_t value, std::uint32_t slot, engine::Action onEnd) {
    curIndex = slot;
    moveUpTotal = 0;
    endCallback = std::move(onEnd);
    ParamName->SetText(name);
    valueText->SetText(MessageText("Msg_Public_10003001", value));
    BgPanel->GetPaneImage()->SetAlpha(1);
    valueText->SetAlpha(1);
    moveUpValue = BgPanel->CurrentPaneSize().y + Gap;
    destPos = {0, TopY - static_cast<float>(slot) * moveUpValue, 0};
    Object()->SetLocalPosition(destPos + engine::Vec3(StartX, 0, 0));
    Object()->SetActive(true);
    SlideTo(destPos);
    isFading = false;
}

void LevelUpSlideObject::SlideTo(engine::Vec3 position) {
    engine::Stop(seq);
    seq = engine::Play(engine::Move(Object(), position, SlideTime));
}

void LevelUpSlideObject::MoveUp() {
    moveUpTotal += moveUpValue;
    SlideTo(destPos + engine::Vec3(0, moveUpTotal, 0));
    if (curIndex > 0) {
        --curIndex;
        return;
    }
    if (std::exchange(isFading, true)) return;
    engine::Play(engine::Fade(BgPanel->GetPaneImage(), 0, fadeTime));
    fading = engine::Play(engine::Fade(valueText, 0, fadeTime).OnComplete(engine::Bind(this, [this] {
        Hide();
        endCallback();
    })));
}

void LevelUpSlideObject::Hide() {
    engine::Stop(fading);
    Object()->SetActive(false);
}
