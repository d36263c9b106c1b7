#include "battle/hud/messages/BattleUIActionMsgObject.h"

#include "ui/FlexiblePane.h"

REGISTER_TEMPLATE("UI/Battle/BattleUIActionMsgObject", BattleUIActionMsgObject)

using engine::Vec3;

namespace {

constexpr Vec3 StartPos1{800, 0, 0}, OffsetPos{0, 10, 0};
constexpr double SlideTime = 0.3, LifeTime = 6, fadeTime = 0.5;

}  // namespace

float BattleUIActionMsgObject::UnitSizeW() const { return BgPabel->CurrentPaneSize().x; }

float BattleUIActionMsgObject::Init(const std::string& text, engine::Action onEnd, int rows) {
    const float width = UnitSizeW();
    moveUpTotal = 0;
    endCallback = std::move(onEnd);
    shownSince = engine::Clock::Get().Now();
    MessageText->SetText(text);
    const float height = MessageText->PreferredHeight() * MessageText->Object()->LocalScale().y + 2 * UnitMarginSizeH;
    BgPabel->SetPaneSize({width, height});
    BgPabel->GetPaneImage()->SetAlpha(1);
    MessageText->SetAlpha(1);

    destPos = OffsetPos * static_cast<float>(rows);
    Object()->SetLocalPosition(StartPos1 + destPos);
    Object()->SetActive(true);
    SlideTo(destPos);
    curState = State::Active;
    return height + Gap;
}

void BattleUIActionMsgObject::SlideTo(Vec3 position) {
    engine::Stop(seq);
    seq = engine::Play(engine::Move(Object(), position, SlideTime));
}

void BattleUIActionMsgObject::MoveUp(float value) {
    moveUpTotal += value;
    SlideTo(destPos + Vec3(0, moveUpTotal, 0));
}

void BattleUIActionMsgObject::UpdateLogic() {
    if (curState != State::Active || (engine::Clock::Get().Now() - shownSince).InSeconds() < LifeTime) return;
    curState = State::EndFade;
    engine::Play(engine::Fade(BgPabel->GetPaneImage(), 0, fadeTime));
    fading = engine::Play(engine::Fade(MessageText, 0, fadeTime).OnComplete(engine::Bind(this, [this] {
        Hide();
        endCallback();
    })));
}

bool BattleUIActionMsgObject::IsComing() const {
    return curState == State::Active && (engine::Clock::Get().Now() - shownSince).InSeconds() < SlideTime;
}

void BattleUIActionMsgObject::Hide() {
    engine::Stop(fading);
    curState = State::None;
    Object()->SetActive(false);
}
