#include "gameplay_common/GameEffectPlayer.h"

#include "engine/Clock.h"
#include "framework/FxEngine.h"
#include "masterdata/MasterManager.h"
#include "masterdata/SoundRows.h"
#include "masterdata/TableDefines.h"

namespace Ostravins {

using Quon::FX::Fx;
using Quon::FX::FxEngine;

GameEffectPlayer* GameEffectPlayer::Instance() {
    static GameEffectPlayer instance;
    return &instance;
}
GameEffectPlayer::GameEffectPlayer() : fxEngine(std::make_unique<FxEngine>()) {}
GameEffectPlayer::~GameEffectPlayer() = default;

void GameEffectPlayer::Init(bool inIsLowSpecMode) {
    Destroy();
    isLowSpecMode = inIsLowSpecMode;
    fxRoot = engine::SceneObject::Make("Fx");
    fxRoot->KeepAcrossScenes();
    fxEngine->Setup(fxRoot, DefaultFxEntrySize, DefaultFxSize);
}
void GameEffectPlayer::UpdateLogic() { fxEngine->UpdateLogic(engine::Clock::Get().DeltaSeconds()); }
void GameEffectPlayer::Destroy() {
    fxEngine = std::make_unique<FxEngine>();
    engine::Destroy(fxRoot.Get());
    fxRoot = nullptr;
}

// --- what is registered

void GameEffectPlayer::LoadFxAsync(std::string_view baseIdStr, const Tags& addTags) {
    Tags tags = addTags;
    tags.insert(Tavro::NameId(baseIdStr));
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    const auto accessor =
        sheets ? sheets->GetAccessor<Master::EffectRequest>(TableDefines::EffectRequestMainNameCrc32) : nullptr;
    auto stale = fxEngine->GetAllParamKeys();
    stale.erase(Fx::WildCard);
    if (std::exchange(sheet, accessor) != accessor)  // the master data were loaded again
        for (const std::uint32_t reqNo : std::exchange(stale, {})) fxEngine->RemoveParam(reqNo);
    AddParamsByTag(accessor, tags, [&stale](std::uint32_t reqNo, bool isTarget) {
        if (isTarget) stale.erase(reqNo);
    });
    for (const std::uint32_t reqNo : stale) fxEngine->RemoveParam(reqNo);
    fxEngine->LoadCurrentStateAsync();
}

void GameEffectPlayer::AddFxAsync(const EffectRequestAccessor& accessor, const Tags& tags) {
    AddParamsByTag(accessor, tags, nullptr);
    fxEngine->LoadCurrentStateAsync();
}

void GameEffectPlayer::AddParamsByTag(const EffectRequestAccessor& accessor, const Tags& tags,
                                      const std::function<void(std::uint32_t, bool)>& columnCallback) {
    Master::EffectRequest row;
    for (int i = 0; accessor && accessor->GetRow(i, row); ++i) {
        const bool isTarget = row.Tag == 0 || tags.contains(row.Tag);
        if (columnCallback) columnCallback(row.ReqNo, isTarget);
        if (!isTarget || fxEngine->ContainsParam(row.ReqNo)) continue;
        const std::string resource = isLowSpecMode ? row.ResourceLowValue(*accessor) : row.ResourceValue(*accessor);
        fxEngine->AddParam(
            row.ReqNo,
            {.Tag = row.Tag,
             .Limits = row.Limits,
             .Priority = row.Priority,
             .PrioMode = row.PrioMode,
             .DelayTime = static_cast<float>(static_cast<double>(row.DelayTime)) / 1000,
             .DrawLayer = row.DrawLayer,
             .DrawPriority = row.DrawPriority,
             .Opacity = static_cast<float>(row.Opacity) / 1000,
             .PlaySpeed = static_cast<float>(row.PlaySpeed) / 1000,
             .AssetBundleName = row.BundleValue(*accessor),
             .AssetName = resource.empty() ? "" : "Assets/AssetBundle/effect/" + resource});
    }
}

bool GameEffectPlayer::IsReady() const { return fxEngine->IsReady(); }

// --- requests

std::uint32_t GameEffectPlayer::Play(std::uint32_t reqNo, std::uint32_t thisId, const Quon::FX::FxCoord& coord,
                                     Expression expression, Quon::FX::FxComplete complete) {
    return fxEngine->Play(reqNo, thisId, coord, expression, std::move(complete));
}
bool GameEffectPlayer::TryGetFx(Fx*& fxObject, std::uint32_t handleId) const {
    return fxEngine->TryGetFx(fxObject, handleId);
}

void GameEffectPlayer::Stop() { fxEngine->Stop(); }
void GameEffectPlayer::StopReqNo(std::uint32_t reqNo, std::uint32_t thisId) { fxEngine->Stop(reqNo, thisId); }
void GameEffectPlayer::StopHandleID(std::uint32_t handleId) { fxEngine->StopHandleID(handleId); }
void GameEffectPlayer::Pause(std::uint32_t pauseFlag) { fxEngine->Pause(pauseFlag); }
void GameEffectPlayer::PauseReqNo(std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t pauseFlag) {
    fxEngine->Pause(reqNo, thisId, pauseFlag);
}
void GameEffectPlayer::PauseHandleID(std::uint32_t handleId, std::uint32_t pauseFlag) {
    fxEngine->PauseHandleID(handleId, pauseFlag);
}
void GameEffectPlayer::Resume(std::uint32_t pauseFlag) { fxEngine->Resume(pauseFlag); }
void GameEffectPlayer::ResumeReqNo(std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t pauseFlag) {
    fxEngine->Resume(reqNo, thisId, pauseFlag);
}
void GameEffectPlayer::ResumeHandleID(std::uint32_t handleId, std::uint32_t pauseFlag) {
    fxEngine->ResumeHandleID(handleId, pauseFlag);
}
void GameEffectPlayer::KickTrigger(std::uint32_t trigger) { fxEngine->KickTrigger(trigger); }
void GameEffectPlayer::KickTriggerReqNo(std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t trigger) {
    fxEngine->KickTrigger(reqNo, thisId, trigger);
}
void GameEffectPlayer::KickTriggerHandleID(std::uint32_t handleId, std::uint32_t trigger) {
    fxEngine->KickTriggerHandleID(handleId, trigger);
}

}  // namespace Ostravins
