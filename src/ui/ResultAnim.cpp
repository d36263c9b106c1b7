#include "ui/ResultAnim.h"

#include <algorithm>
#include <cmath>

#include "engine/Crypto.h"
#include "engine/Strings.h"

REGISTER_TEMPLATE("UI/CommonAnim", ResultAnim)
REGISTER_COMPONENT(ArrowAnim)
REGISTER_COMPONENT(LightAnim)
REGISTER_COMPONENT(IconSetAnim)
REGISTER_COMPONENT(SinglyApperedText)

void ResultAnim::StartAnim(bool inDeactiveOnFinished) {
    deactiveOnFinished = inDeactiveOnFinished;
    if (animator) {
        Object()->SetActive(true);
        animator->Play(startAnimation);
    } else if (myAnimation) {
        Object()->SetActive(true);
        myAnimation->Play();
    }
}

void ResultAnim::StartAnimNomarizedTime(float time, bool inDeactiveOnFinished) {
    deactiveOnFinished = inDeactiveOnFinished;
    if (!myAnimation) return;
    hasClip = myAnimation->IsPlaying();
    Object()->SetActive(true);
    if (hasClip) myAnimation->SetNormalizedTime(time);
    else myAnimation->Play();
}

void ResultAnim::Skip() {
    if (!myAnimation) return;
    hasClip = myAnimation->IsPlaying();
    if (hasClip) myAnimation->SetTime(myAnimation->Length());
}

bool ResultAnim::IsFinish() const { return hasClip && myAnimation && myAnimation->Time() >= myAnimation->Length(); }

void ResultAnim::OnFinish() {
    toFinishCallback();
    if (deactiveOnFinished) Object()->SetActive(false);
}

void ResultAnim::OnClipEvent(const engine::ClipEvent& event) {
    if (event.name == "OnSE") OnSE();
    else if (event.name == "OnNext") OnNext();
    else if (event.name == "OnFinish") OnFinish();
}

void LightAnim::StartAnywhere() {
    constexpr std::uint64_t parts = 1000;
    StartAnimNomarizedTime(static_cast<float>(engine::RandomNumber() % parts) / parts, false);
}

void LightAnim::OnFrame() { group->alpha = 1 - std::abs(1 - 2 * clip->NormalizedTime()); }

void ArrowAnim::StartArrowTween() {
    engine::Stop(tweener);
    Object()->SetAnchoredPosition(originPos);
    const float way = direction == Direction::Left ? 10 : -10;
    tweener = engine::Play(
        engine::MoveAnchored(Object(), {originPos.x + way, originPos.y}, 1).Repeat(-1, engine::Loop::Yoyo));
}

void IconSetAnim::SetIcon(engine::SpritePtr sprite, engine::MaterialPtr material, bool isNativeSize) {
    if (!icon) return;
    icon->SetSprite(std::move(sprite));
    icon->material = std::move(material);
    if (isNativeSize) icon->SetNativeSize();
}

void IconSetAnim::StartAnim() {
    if (!myAnimation) return;
    Object()->SetActive(true);
    isFinish = false;
    myAnimation->Play();
}

void IconSetAnim::OnClipEvent(const engine::ClipEvent& event) {
    if (event.name == "OnFinish") OnFinish();
}

void SinglyApperedText::Init(std::string message) {
    if (message.empty()) {
        isFinish = true;
        return;
    }
    text->SetText("");
    msg = std::move(message);
    length = static_cast<int>(engine::Utf16Length(msg));
    nowCount = 0;
    time = 0;
    isFinish = false;
}

void SinglyApperedText::UpdateLogic(float timedelta) {
    if (isFinish || msg.empty()) return;
    time += timedelta;
    const int shown = apperedTime > 0 ? std::min(engine::ToInt(time / apperedTime), length) : length;
    if (shown <= nowCount) return;
    nowCount = shown;
    text->SetText(engine::Utf16Part(msg, 0, static_cast<std::size_t>(shown)));
    isFinish = shown == length;
}
