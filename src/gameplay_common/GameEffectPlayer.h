#pragma once

#include <memory>
#include <set>
#include <string_view>

#include "framework/IEffectPlayer.h"

namespace Quon {
namespace BinarySheet {
template <class T>
class Accessor;
}
namespace FX {
class Fx;
class FxEngine;
}  // namespace FX
}  // namespace Quon

namespace Ostravins {
namespace Master {
struct EffectRequest;
}

/// Plays the effects of the master data by their numbers. Each scene says which ones it needs; the root steps it.
class GameEffectPlayer final : public engine::Referable, public Quon::FX::IEffectPlayer, public Quon::FX::FxPlays {
public:
    static constexpr int DefaultFxEntrySize = 128, DefaultFxSize = 64;
    using Tags = std::set<std::uint32_t>;
    using EffectRequestAccessor = std::shared_ptr<Quon::BinarySheet::Accessor<Master::EffectRequest>>;

    static GameEffectPlayer* Instance();
    ~GameEffectPlayer() override;

    /// Once, at the start of the program. With low detail each effect has its smaller form.
    void Init(bool inIsLowSpecMode);
    void UpdateLogic() override;
    void Destroy() override;

    /// Registers exactly the effects without a tag, with that of the base id ("Home", "Battle") or one of `addTags`,
    /// and loads what is missing.
    void LoadFxAsync(std::string_view baseIdStr, const Tags& addTags = {});
    /// Adds to what is registered.
    void AddFxAsync(const EffectRequestAccessor& accessor, const Tags& tags);
    /// Tells of each row whether it was meant.
    void AddParamsByTag(const EffectRequestAccessor& accessor, const Tags& tags,
                        const std::function<void(std::uint32_t, bool)>& columnCallback);
    /// Nothing is on its way.
    bool IsReady() const;

    using FxPlays::Play;
    std::uint32_t Play(std::uint32_t reqNo, std::uint32_t thisId, const Quon::FX::FxCoord& coord, Expression expression,
                       Quon::FX::FxComplete complete) override;
    /// One that has started and not ended.
    bool TryGetFx(Quon::FX::Fx*& fxObject, std::uint32_t handleId) const;

    // --- every effect, those of one number and tag, or whatever has the number and tag of a handle
    void Stop();
    void StopReqNo(std::uint32_t reqNo, std::uint32_t thisId);
    void StopHandleID(std::uint32_t handleId);
    void Pause(std::uint32_t pauseFlag);
    void PauseReqNo(std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t pauseFlag);
    void PauseHandleID(std::uint32_t handleId, std::uint32_t pauseFlag);
    void Resume(std::uint32_t pauseFlag);
    void ResumeReqNo(std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t pauseFlag);
    void ResumeHandleID(std::uint32_t handleId, std::uint32_t pauseFlag);
    void KickTrigger(std::uint32_t trigger);
    void KickTriggerReqNo(std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t trigger);
    void KickTriggerHandleID(std::uint32_t handleId, std::uint32_t trigger);

private:
    GameEffectPlayer();
    std::unique_ptr<Quon::FX::FxEngine> fxEngine;  // set up by Init; until then it refuses everything
    engine::Ref<engine::SceneObject> fxRoot;
    EffectRequestAccessor sheet;  // whose rows are registered
    bool isLowSpecMode = false;
};

}  // namespace Ostravins
