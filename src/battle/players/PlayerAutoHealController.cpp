#include "battle/players/PlayerAutoHealController.h"

#include "engine/Unbuilt.h"

void PlayerAutoHealController::StartHeal(RoomFrame, std::uint32_t, std::uint32_t, std::int32_t, bool) {
    engine::Unbuilt();
}
void PlayerAutoHealController::UpdateLogic(RoomFrame, Ostravins::ActorParameter&, const StAilmentController&,
                                           const engine::Callback<void(std::int32_t)>&) {
    engine::Unbuilt();
}
