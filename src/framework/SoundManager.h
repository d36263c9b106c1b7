#pragma once

#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "framework/ISystem.h"
#include "framework/Singleton.h"
#include "framework/SoundEngine.h"

namespace AssetBundles {
class AssetBundleLoadAssetOperation;
}

namespace Quon::Sys {

/// Keeps the cue sheets and loads their clips; every request passes through it to the engine.
class SoundManager : public Tavro::Singleton<SoundManager>, public ISystem {
public:
    static constexpr auto MakeID = MakePlayID;
    static constexpr int DefaultEntrySize = 128, DefaultStreamSize = 4, DefaultOnMemorySize = 32;
    using SoundRequestPtr = Snd::SoundRequestPtr;

    // --- cue sheets
    /// Takes the place of one of the same name, whose voices play on.
    void SwapAssetRequest(const SoundRequestPtr& request);
    /// At the next update its voices stop and its clips go.
    void RemoveRequest(const SoundRequestPtr& request);
    SoundRequestPtr FindRequest(std::uint32_t requestHandleID) const;
    const std::unordered_map<std::uint32_t, SoundRequestPtr>& GetManagedSoundRequests() const { return requestBank; }
    void LoadAsign(const SoundRequestPtr& request);

    // --- the engine's calls, with the same arguments; see SoundEngine.h. Before OnStart they do nothing.
    template <class... A>
    std::uint32_t Request(A&&... a) {
        return engine ? engine->Request(std::forward<A>(a)...) : 0;
    }
    template <class... A>
    std::uint32_t Stop(A&&... a) {
        return engine ? engine->Stop(std::forward<A>(a)...) : 0;
    }
    template <class... A>
    void FadeIn(A&&... a) {
        if (engine) engine->FadeIn(std::forward<A>(a)...);
    }
    template <class... A>
    void FadeOut(A&&... a) {
        if (engine) engine->FadeOut(std::forward<A>(a)...);
    }
    template <class... A>
    void MoveVol(A&&... a) {
        if (engine) engine->MoveVol(std::forward<A>(a)...);
    }
    template <class... A>
    void Pause(A&&... a) {
        if (engine) engine->Pause(std::forward<A>(a)...);
    }
    template <class... A>
    void Resume(A&&... a) {
        if (engine) engine->Resume(std::forward<A>(a)...);
    }
    bool IsPlaying(std::uint32_t soundId) const { return engine && engine->IsPlaying(soundId); }

    void SetCategoryMasterVolume(Snd::SoundCategory category, float volume, bool byDecibel = false);
    float GetCategoryMasterVolume(Snd::SoundCategory category, bool byDecibel = false) const;
    void SetMasterVolume(float volume, bool byDecibel = false) {
        SetCategoryMasterVolume(Snd::SoundCategory::None, volume, byDecibel);
    }
    float GetMasterVolume(bool byDecibel = false) const {
        return GetCategoryMasterVolume(Snd::SoundCategory::None, byDecibel);
    }
    Snd::VoicePool* GetStreamVoicePool() const { return engine ? engine->GetStreamVoicePool() : nullptr; }
    Snd::VoicePool* GetOnMemoryVoicePool() const { return engine ? engine->GetOnMemoryVoicePool() : nullptr; }

    void OnSignal(const Signal&) override {}
    void OnInit(AppDelegator* app) override;
    void OnStart() override;
    void OnDestroy() override;
    void OnUpdate() override;

private:
    /// A clip that is on its way out of a bundle.
    struct ReadData {
        SoundRequestPtr Request;
        Snd::SoundRequest::ElementPtr Element;
        void (Snd::SoundRequest::Element::*attach)(engine::SoundClipPtr);
        std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation> Operation;
    };

    void Load(const SoundRequestPtr& request, const Snd::SoundRequest::ElementPtr& element, bool isLeadInLoop);
    void Remove(const SoundRequestPtr& request);

    bool isInitialized = false, isUpdateDirty = false;
    engine::Ref<engine::SceneObject> appRoot, soundRoot;
    std::unique_ptr<Snd::SoundEngine> engine;
    std::vector<ReadData> requestReadDataList;
    std::vector<SoundRequestPtr> requestRemoveQueue;
    std::unordered_map<std::uint32_t, SoundRequestPtr> requestBank;
};

}  // namespace Quon::Sys
