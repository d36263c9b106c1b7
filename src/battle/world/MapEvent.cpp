/*
 * Switches the triggers of map events, and gives the base point its drawn zone and an effect that
 * plays at most once at a time.
 */
#include "battle/world/MapEvent.h"

#include "battle/scene/BattlePicture.h"
#include "gameplay_common/GameEffectPlayer.h"

REGISTER_COMPONENT(MapEvent)
REGISTER_COMPONENT(BasePoint)
REGISTER_COMPONENT(AreaChangePoint)

void MapEvent::SetTouchable(bool isTouchable) {
    if (auto* trigger = Object()->Get<engine::Collider>()) trigger->SetEnabled(isTouchable);
}

/// Where one recovers; exits, herbs and chests show by themselves.
void BasePoint::OnGround(engine::PictureArea& area) {
    constexpr engine::Color safe{0.55f, 1, 0.72f, 0.8f};
    if (!hitCollider || !hitCollider->IsEnabled()) return;
    engine::Vec3 middle, reach;
    hitCollider->Bounds(middle, reach);
    BattlePicture::DrawZone(area, Object()->Position(), reach.x, safe);
}

void BasePoint::PlayBaseEffect() {
    // A handle other than 0 means it is playing already; starting again would lose the handle
    // needed to stop the first.
    if (effectHandle == 0)
        effectHandle = Ostravins::GameEffectPlayer::Instance()->Play(BaseEffectId, 0, Object()->Position());
}

void BasePoint::StopBaseEffect() {
    // The handle is cleared as it is read, so a second stop does nothing.
    if (const std::uint32_t playing = std::exchange(effectHandle, 0); playing != 0)
        Ostravins::GameEffectPlayer::Instance()->StopHandleID(playing);
}
