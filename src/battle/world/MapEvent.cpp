#include "battle/world/MapEvent.h"

#include "battle/scene/BattlePicture.h"
#include "battle/world/GatewayLinePoint.h"
#include "gameplay_common/GameEffectPlayer.h"

REGISTER_COMPONENT(MapEvent)
REGISTER_COMPONENT(BasePoint)
REGISTER_COMPONENT(AreaChangePoint)

void MapEvent::SetTouchable(bool isTouchable) {
    if (auto* trigger = Object()->Get<engine::Collider>()) trigger->SetEnabled(isTouchable);
}

void MapEvent::OnPicture(engine::PictureArea& area) {
    constexpr const char* words[] = {"Exit", "Base", "", "Gather", "Chest"};
    const auto* trigger = Object()->Get<engine::Collider>();
    if (!trigger || !trigger->IsEnabled()) return;
    engine::Vec3 middle, reach;
    trigger->Bounds(middle, reach);
    BattlePicture::DrawPlace(area, Object()->Position(), reach.x, words[static_cast<std::size_t>(eventType)]);
}

void BasePoint::PlayBaseEffect() {
    if (effectHandle == 0)
        effectHandle = Ostravins::GameEffectPlayer::Instance()->Play(BaseEffectId, 0, Object()->Position());
}

void BasePoint::StopBaseEffect() {
    if (const std::uint32_t playing = std::exchange(effectHandle, 0); playing != 0)
        Ostravins::GameEffectPlayer::Instance()->StopHandleID(playing);
}
