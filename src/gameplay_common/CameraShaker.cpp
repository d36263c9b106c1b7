#include "gameplay_common/CameraShaker.h"

#include "engine/SceneObject.h"

REGISTER_COMPONENT(CameraShaker)

void CameraShaker::ShakePosition(float duration, engine::Vec3 shakeStrength, int vibrato, float random,
                                 bool keepStartPosition) {
    Shake& shake = shakes.emplace_back(Shake{Object()->LocalPosition(), {0, 0, 0}, keepStartPosition, {}});
    const auto write = engine::Bind(this, [&shake](engine::Vec3 offset) { shake.offset = offset; });
    shake.tween = last = engine::Play(engine::Shake(this, write, shakeStrength, duration, vibrato, random));
}

void CameraShaker::ForceStop() {
    if (!last.IsPlaying()) return;  // older ones go on
    engine::Stop(last);
    shakes.pop_back();
}

void CameraShaker::AddStartPosition(engine::Vec3 startPosition, engine::Vec3 shakeVec) {
    Object()->SetLocalPosition(startPosition + shakeVec);
}
void CameraShaker::AddUpdatePositon(engine::Vec3 shakeVec) {
    Object()->SetLocalPosition(Object()->LocalPosition() + shakeVec);
}

void CameraShaker::OnLateFrame() {
    for (auto shake = shakes.begin(); shake != shakes.end();) {
        if (shake->keepStartPosition) AddStartPosition(shake->startPosition, shake->offset);
        else AddUpdatePositon(shake->offset);
        shake = shake->tween.IsPlaying() ? std::next(shake) : shakes.erase(shake);
    }
}
