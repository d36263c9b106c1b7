#pragma once

#include <cstdint>

#include "engine/Media.h"
#include "framework/CustomBehaviour.h"
#include "framework/FxParam.h"
#include "framework/IEffectPlayer.h"

namespace Quon::FX {

class FxEngine;

/// Shows one effect at a time: it makes a copy of the effect's template and takes it away at its end.
class Fx : public Tavro::CustomBehaviour {
public:
    static constexpr std::uint32_t WildCard = 0xFFFFFFFF;
    enum class Status : int { Stop, Play, Pause };
    enum class Command : int { Init, Play, Stop, Pause, Resume, KickTrigger };

    int Index = 0;
    std::uint32_t HandleId = 0, ReqNo = 0, ThisId = 0;
    std::uint32_t Priority = 0, Trigger = 0;
    float DelayTimer = 0, PlaySpeed = 1;
    FxCoord Coord;
    FxComplete CallbackFxComplete;

    Status StatusValue() const { return status; }
    /// A play that is pending stays so: a pause only holds it back, and a trigger follows it.
    void SetCommand(Command value);
    void SetPauseFlag(std::uint32_t flag) { pauseFlag |= flag; }
    void ClrPauseFlag(std::uint32_t flag) { pauseFlag &= ~flag; }
    bool IsPause() const { return pauseFlag != 0; }
    bool IsActivating() const;
    bool IsRequestKeyMatching(std::uint32_t reqNo, std::uint32_t thisId) const;
    /// The effect itself and its object, while it shows.
    engine::EffectEmitter* FxSource() const { return fxSource; }
    engine::SceneObject* FxSourceObj() const { return fxSource ? fxSource->Object() : nullptr; }

    void Clear();
    void OnMove(float deltaTime);
    void OnSync(FxEngine& engine);
    void Destroy();

private:
    void Toggle(bool isAllowed, Status next);
    bool Start(FxEngine& engine);
    void Follow();
    void End();

    Status status = Status::Stop;
    Command command = Command::Init;
    bool statusTrg = false, kickTriggerTrg = false;
    std::uint32_t pauseFlag = 0;
    engine::Ref<engine::EffectEmitter> fxSource;
};

}  // namespace Quon::FX
