#pragma once

#include <cstdint>

#include "engine/Media.h"
#include "framework/CustomBehaviour.h"
#include "framework/FxParam.h"
#include "framework/IEffectPlayer.h"
#include "framework/PlayState.h"

namespace Quon::FX {

class FxEngine;

/// Shows one effect at a time: it makes a copy of the effect's template and takes it away at its end.
class Fx : public Tavro::CustomBehaviour, public PlayState {
public:
    std::uint32_t Priority = 0;
    float PlaySpeed = 1;
    FxCoord Coord;
    FxComplete CallbackFxComplete;

    /// The effect gets the last one of a step, as soon as it shows.
    void KickTrigger(std::uint32_t trigger);
    /// The effect itself and the copy of its template, while it shows.
    engine::EffectEmitter* FxSource() const { return fxSource; }
    engine::SceneObject* FxSourceObj() const { return fxSourceObj; }

    void Clear();
    void OnMove(float deltaTime);
    void OnSync(FxEngine& engine);
    void Destroy();

private:
    bool Start(FxEngine& engine);
    void Follow();
    void End();

    std::uint32_t trigger = 0;
    bool kickTriggerTrg = false;
    engine::Ref<engine::EffectEmitter> fxSource;
    engine::Ref<engine::SceneObject> fxSourceObj;  // the whole copy; the emitter may lie below its root
};

}  // namespace Quon::FX
