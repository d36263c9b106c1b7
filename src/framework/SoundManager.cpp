#include "framework/SoundManager.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/AssetBundleVirtualStorage.h"
#include "engine/Clock.h"

namespace Quon::Sys {

using Snd::SoundRequest;

void SoundManager::OnInit(AppDelegator* app) { appRoot = app ? app->Object() : nullptr; }

void SoundManager::OnStart() {
    if (isInitialized) return;
    soundRoot = engine::SceneObject::Make("Sound", appRoot);
    engine = std::make_unique<Snd::SoundEngine>();
    engine->Setup(soundRoot, DefaultEntrySize, DefaultStreamSize, DefaultOnMemorySize,
                  engine::Resources::Load<engine::SoundMixer>("Common/Sound/MasterAudioMixer"));
    isInitialized = true;
}

void SoundManager::OnDestroy() {
    requestReadDataList.clear();
    requestRemoveQueue.clear();
    for (const auto& [id, request] : requestBank) request->Destroy();
    requestBank.clear();
    engine.reset();
    engine::Destroy(soundRoot.Get());
    isUpdateDirty = isInitialized = false;
}

void SoundManager::SwapAssetRequest(const SoundRequestPtr& request) {
    if (!request) return;
    requestBank[request->HandleID()] = request;
    LoadAsign(request);
}

void SoundManager::RemoveRequest(const SoundRequestPtr& request) {
    if (!request || !requestBank.contains(request->HandleID())) return;
    if (std::ranges::find(requestRemoveQueue, request) == requestRemoveQueue.end())
        requestRemoveQueue.push_back(request);
}

SoundManager::SoundRequestPtr SoundManager::FindRequest(std::uint32_t requestHandleID) const {
    const auto found = requestBank.find(requestHandleID);
    return found == requestBank.end() ? nullptr : found->second;
}

void SoundManager::LoadAsign(const SoundRequestPtr& request) {
    for (const SoundRequest::ElementPtr& element : request->Elements()) {
        if (element->IsReady()) continue;
        if (!element->AudioClipName.empty() && !element->Audioclip) Load(request, element, false);
        if (!element->LeadInLoopName.empty() && !element->LeadInLoopAudio) Load(request, element, true);
    }
}

void SoundManager::Load(const SoundRequestPtr& request, const SoundRequest::ElementPtr& element, bool isLeadInLoop) {
    const std::string& name = isLeadInLoop ? element->LeadInLoopName : element->AudioClipName;
    const auto attach =
        isLeadInLoop ? &SoundRequest::Element::AttachLeadInLoopAudio : &SoundRequest::Element::AttachAudioclip;
    const auto* storage = AssetBundles::AssetBundleManager::VirtualStorage();
    if (!element->AssetBundleName.empty() && (!storage || storage->IsKnown(element->AssetBundleName))) {
        const bool isUnderWay = std::ranges::any_of(requestReadDataList, [&](const ReadData& read) {
            return read.Element == element && read.attach == attach;
        });
        if (isUnderWay) return;
        auto operation = AssetBundles::AssetBundleManager::LoadAssetAsync(
            element->AssetBundleName, name, engine::IsA<engine::SoundClip>);
        if (operation) requestReadDataList.push_back({request, element, attach, std::move(operation)});
    } else {
        // A missing sound is a silent one: whole scenes wait until all of a sheet are there.
        const auto clip = element->AssetBundleName.empty()
                              ? engine::Resources::Load<engine::SoundClip>(name.substr(0, name.find('.')))
                              : nullptr;
        if (!clip) engine::LogWarning("there is no sound " + name + " for the cue sheet " + request->Name());
        ((*element).*attach)(clip);
        isUpdateDirty = true;
    }
}

void SoundManager::Remove(const SoundRequestPtr& request) {
    // A new sheet of that name may have come since: it stays, and so do its voices.
    if (const auto known = requestBank.find(request->HandleID());
        known != requestBank.end() && known->second == request)
        requestBank.erase(known);
    engine->StopVoices(request);
    request->Destroy();  // loads that are still under way find their element gone
}

void SoundManager::OnUpdate() {
    if (!isInitialized) return;
    for (const SoundRequestPtr& request : std::exchange(requestRemoveQueue, {})) Remove(request);

    std::erase_if(requestReadDataList, [this](const ReadData& read) {
        if (!read.Operation->IsDone()) return false;
        SoundRequest::ElementPtr element;
        if (read.Request->TryGetElement(read.Element->ReqNo, element) && element == read.Element)
            ((*element).*read.attach)(read.Operation->GetAsset<engine::SoundClip>());
        AssetBundles::AssetBundleManager::UnloadAssetBundle(read.Element->AssetBundleName);
        return isUpdateDirty = true;
    });
    if (std::exchange(isUpdateDirty, false))
        for (const auto& [id, request] : requestBank) request->CheckReadyCompleted();
    engine->OnUpdate(engine::Clock::Get().DeltaSeconds());
}

void SoundManager::SetCategoryMasterVolume(Snd::SoundCategory category, float volume, bool byDecibel) {
    if (engine) engine->SetCategoryMasterVolume(category, volume, byDecibel);
}
float SoundManager::GetCategoryMasterVolume(Snd::SoundCategory category, bool byDecibel) const {
    return engine ? engine->GetCategoryMasterVolume(category, byDecibel) : 0;
}

}  // namespace Quon::Sys
