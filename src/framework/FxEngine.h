#pragma once

#include <optional>
#include <set>
#include <unordered_map>
#include <vector>

#include "framework/Fx.h"
#include "framework/PlayPool.h"

namespace AssetBundles {
class AssetBundleLoadAssetOperation;
}

namespace Quon::FX {

using FxPool = PlayPool<Fx>;

/// Plays registered effects by their request numbers. A call only notes what is wanted; UpdateLogic carries it out.
class FxEngine final : public FxPlays {
public:
    static constexpr auto MakeID = MakePlayID;

    FxEngine() = default;
    FxEngine(const FxEngine&) = delete;
    ~FxEngine() { Destroy(); }

    void Setup(engine::SceneObject* parent, int nEntry, int nBuffer);
    void UpdateLogic(float deltaTime);
    void Destroy();

    // --- effects; their templates load after LoadCurrentStateAsync
    void AddParam(std::uint32_t reqNo, FxParam param) { theParams.try_emplace(reqNo, std::move(param)); }
    bool ContainsParam(std::uint32_t reqNo) const { return theParams.contains(reqNo); }
    bool RemoveParam(std::uint32_t reqNo);
    /// With the wildcard, which is always there.
    std::set<std::uint32_t> GetAllParamKeys() const;
    void LoadCurrentStateAsync();
    /// No template is on its way.
    bool IsReady() const { return operations.empty(); }

    using FxPlays::Play;
    std::uint32_t Play(std::uint32_t reqNo, std::uint32_t thisId, const FxCoord& coord, Expression expression,
                       FxComplete complete) override;

    // --- all effects, those of one number and tag, or whatever has the number and tag of a handle
    std::uint32_t Stop() { return Stop(Fx::WildCard, Fx::WildCard); }
    std::uint32_t Stop(std::uint32_t reqNo, std::uint32_t thisId);
    std::uint32_t StopHandleID(std::uint32_t handleId);
    void Pause(std::uint32_t pauseFlag) { Pause(Fx::WildCard, Fx::WildCard, pauseFlag); }
    void Pause(std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t pauseFlag) {
        Control(Command::Pause, Key{reqNo, thisId}, pauseFlag);
    }
    void PauseHandleID(std::uint32_t handleId, std::uint32_t pauseFlag) {
        Control(Command::Pause, KeyOf(handleId), pauseFlag);
    }
    void Resume(std::uint32_t pauseFlag) { Resume(Fx::WildCard, Fx::WildCard, pauseFlag); }
    void Resume(std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t pauseFlag) {
        Control(Command::Resume, Key{reqNo, thisId}, pauseFlag);
    }
    void ResumeHandleID(std::uint32_t handleId, std::uint32_t pauseFlag) {
        Control(Command::Resume, KeyOf(handleId), pauseFlag);
    }
    void KickTrigger(std::uint32_t trigger) { KickTrigger(Fx::WildCard, Fx::WildCard, trigger); }
    void KickTrigger(std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t trigger) {
        Control(Command::KickTrigger, Key{reqNo, thisId}, trigger);
    }
    void KickTriggerHandleID(std::uint32_t handleId, std::uint32_t trigger) {
        Control(Command::KickTrigger, KeyOf(handleId), trigger);
    }

    /// One that has started and is not back yet.
    bool TryGetFx(Fx*& fx, std::uint32_t handleId) const { return (fx = notes.FindActive(handleId)) != nullptr; }
    FxPool* Pool() const { return efx.get(); }

    // --- for its instances
    void AddActiveHandle(std::uint32_t handleId, Fx* fx) { notes.AddActive(handleId, fx); }
    void RemoveActiveHandle(std::uint32_t handleId) { notes.RemoveActive(handleId); }
    /// None while it is on its way; `isLoading` tells whether one may still come.
    std::shared_ptr<engine::Template> SourceOf(std::uint32_t reqNo, bool& isLoading) const;

private:
    using Command = Fx::Command;
    struct Key {
        std::uint32_t reqNo, thisId;
    };
    struct Entry {
        std::uint32_t HandleId = 0;
        Fx::Command Command = Fx::Command::Init;
        Key key{};
        std::uint32_t UValue0 = 0;
        FxCoord Coord;
        std::optional<FxExpression> Expression;
        FxComplete CallbackFxComplete;
    };

    std::optional<Key> KeyOf(std::uint32_t handleId) const;
    Entry* Append(Command command, Key key);
    std::uint32_t Note(Command command, Key key);
    void Control(Command command, std::optional<Key> key, std::uint32_t value);
    void ExtractPlay(const Entry& entry);
    void FinishLoads();

    std::unordered_map<std::uint32_t, FxParam> theParams{{Fx::WildCard, {}}};
    std::unordered_map<std::uint32_t, std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation>> operations;
    engine::Ref<engine::SceneObject> node;
    std::unique_ptr<FxPool> efx;
    PlayNotes<Entry, Fx> notes;
    std::vector<Fx*> tmpWorkFxs;
};

}  // namespace Quon::FX
