/*
 * Registers the release effect under its template path and lets a caller hang it below another
 * object.
 */
#include "home/social/ReleaseEffect.h"

#include "engine/Unbuilt.h"

REGISTER_TEMPLATE("UI/ReleaseEffectUI", ReleaseEffect)

void ReleaseEffect::Init() {}
// Moves the effect's own object under the given parent at once, and keeps no pointer to that
// parent here.
void ReleaseEffect::SetPreantRoot(engine::SceneObject* parent) { Object()->SetParent(parent, false); }
void ReleaseEffect::SetFirstJobData(const TableContainer&, std::uint32_t, const SpriteTable&) { engine::Unbuilt(); }
void ReleaseEffect::SetFirstMedalData(const TableContainer&, std::uint8_t, const SpriteTable&) { engine::Unbuilt(); }
void ReleaseEffect::SetReleaseWorldData(const TableContainer&, std::uint32_t, const SpriteTable&) { engine::Unbuilt(); }
void ReleaseEffect::EffectStart() { engine::Unbuilt(); }
void ReleaseEffect::UpdateLogic() {}
void ReleaseEffect::OnBackKey() {}
