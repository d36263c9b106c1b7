#include "framework/FxEngine.h"

#include <algorithm>

#include "app/AssetBundleManager.h"
#include "app/AssetBundleVirtualStorage.h"

namespace Quon::FX {

void FxEngine::Setup(engine::SceneObject* parent, int nEntry, int nBuffer) {
    notes.Setup(nEntry);
    tmpWorkFxs.reserve(static_cast<std::size_t>(nBuffer));
    node = engine::SceneObject::Make("Buffer", parent);
    efx = std::make_unique<FxPool>(node, "fx_", nBuffer, [](Fx&) {});
}

void FxEngine::Destroy() {
    for (const auto& [reqNo, operation] : operations) operation->Dispose();
    operations.clear();
    theParams.clear();
    if (efx) efx->Destroy();
    efx.reset();
    engine::Destroy(node.Get());
    notes.Clear();
}

// --- effects

bool FxEngine::RemoveParam(std::uint32_t reqNo) {
    if (const auto loading = operations.find(reqNo); loading != operations.end()) {
        const std::string bundle = loading->second->AssetBundleName();
        loading->second->Dispose();
        operations.erase(loading);
        AssetBundles::AssetBundleManager::UnloadAssetBundle(bundle);
    }
    return theParams.erase(reqNo) > 0;
}

std::set<std::uint32_t> FxEngine::GetAllParamKeys() const {
    std::set<std::uint32_t> keys;
    for (const auto& [reqNo, param] : theParams) keys.insert(reqNo);
    return keys;
}

void FxEngine::LoadCurrentStateAsync() {
    const auto* storage = AssetBundles::AssetBundleManager::VirtualStorage();
    for (auto& [reqNo, param] : theParams) {
        if (reqNo == Fx::WildCard || param.FxSource || operations.contains(reqNo) || param.AssetName.empty()) continue;
        if (param.AssetBundleName.empty())
            param.FxSource =
                engine::Resources::Load<engine::Template>(param.AssetName.substr(0, param.AssetName.find('.')));
        else if (storage && !storage->IsKnown(param.AssetBundleName))
            engine::LogWarning(
                "there is no effect " + std::exchange(param.AssetName, {}) + " in " + param.AssetBundleName);
        else if (auto operation = AssetBundles::AssetBundleManager::LoadAssetAsync(
                     param.AssetBundleName, param.AssetName, engine::IsA<engine::Template>))
            operations.emplace(reqNo, std::move(operation));
    }
}

void FxEngine::FinishLoads() {
    std::erase_if(operations, [this](const auto& loading) {
        const auto& [reqNo, operation] = loading;
        if (!operation->IsDone()) return false;
        if (const auto param = theParams.find(reqNo); param != theParams.end() && !param->second.FxSource)
            param->second.FxSource = operation->template GetAsset<engine::Template>();
        AssetBundles::AssetBundleManager::UnloadAssetBundle(operation->AssetBundleName());
        return true;
    });
}

std::shared_ptr<engine::Template> FxEngine::SourceOf(std::uint32_t reqNo, bool& isLoading) const {
    const auto param = theParams.find(reqNo);
    isLoading = operations.contains(reqNo);
    return param == theParams.end() ? nullptr : param->second.FxSource;
}

// --- noting

FxEngine::Entry* FxEngine::Append(Command command, Key key) {
    Entry* entry = notes.Append();
    if (entry) entry->Command = command, entry->key = key;
    return entry;
}

std::uint32_t FxEngine::Note(Command command, Key key) {
    if (!ContainsParam(key.reqNo) || !Append(command, key)) return 0;
    return notes.GiveHandle("FxEngine", [this](std::uint32_t id) { return efx->Find(id) != nullptr; });
}

std::uint32_t FxEngine::Play(std::uint32_t reqNo, std::uint32_t thisId, const FxCoord& coord, Expression expression,
                             FxComplete complete) {
    const std::uint32_t handle = Note(Command::Play, {reqNo, thisId});
    if (!handle) return 0;
    Entry& entry = notes.Last();
    entry.Coord = coord;
    if (expression) entry.Expression = *expression;
    entry.CallbackFxComplete = std::move(complete);
    return handle;
}

std::optional<FxEngine::Key> FxEngine::KeyOf(std::uint32_t handleId) const {
    if (const Fx* fx = efx ? efx->Find(handleId) : nullptr) return Key{fx->ReqNo, fx->ThisId};
    const Entry* entry = notes.FindNoted(handleId);
    return entry ? std::optional(entry->key) : std::nullopt;
}

std::uint32_t FxEngine::Stop(std::uint32_t reqNo, std::uint32_t thisId) { return Note(Command::Stop, {reqNo, thisId}); }
std::uint32_t FxEngine::StopHandleID(std::uint32_t handleId) {
    const auto key = KeyOf(handleId);
    return key ? Note(Command::Stop, *key) : 0;
}

void FxEngine::Control(Command command, std::optional<Key> key, std::uint32_t value) {
    if (!key || (value == 0 && command != Command::KickTrigger)) return;
    if (Entry* entry = Append(command, *key)) entry->UValue0 = value;
}

// --- carrying out

void FxEngine::UpdateLogic(float deltaTime) {
    if (!efx) return;
    FinishLoads();
    notes.CarryOut([this](const Entry& entry) {
        if (entry.Command == Command::Play) return ExtractPlay(entry);
        efx->ForEachActive([&entry](Fx& fx) {
            if (!fx.IsRequestKeyMatching(entry.key.reqNo, entry.key.thisId)) return;
            if (entry.Command == Command::Pause) fx.SetPauseFlag(entry.UValue0);
            if (entry.Command == Command::Resume) fx.ClrPauseFlag(entry.UValue0);
            if (entry.Command == Command::KickTrigger) fx.KickTrigger(entry.UValue0);
            if (entry.Command == Command::Stop) fx.SetCommand(Command::Stop);
        });
    });
    efx->ForEachActive([deltaTime](Fx& fx) { fx.OnMove(deltaTime); });
    efx->ForEachActive([this](Fx& fx) { fx.OnSync(*this); });
}

void FxEngine::ExtractPlay(const Entry& entry) {
    const auto found = theParams.find(entry.key.reqNo);
    if (entry.key.reqNo == Fx::WildCard || found == theParams.end()) return;
    const FxParam& param = found->second;

    tmpWorkFxs.clear();
    efx->ForEachActive([&](Fx& fx) {
        if (fx.IsActivating() && fx.IsRequestKeyMatching(entry.key.reqNo, entry.key.thisId)) tmpWorkFxs.push_back(&fx);
    });
    if (!MakeRoom(tmpWorkFxs, param.Limits, param.PrioMode, [](const Fx* fx) { return fx->Priority; })) return;
    Fx* fx = efx->Pop(*this);
    if (!fx) return;

    fx->Clear();
    const auto& expression = entry.Expression;
    fx->HandleId = entry.HandleId;
    fx->ReqNo = entry.key.reqNo;
    fx->ThisId = entry.key.thisId;
    fx->Priority = param.Priority;
    fx->DelayTimer = expression && expression->IsSetDelayTime ? expression->DelayTime() : param.DelayTime;
    fx->PlaySpeed = expression && expression->IsSetPlaySpeed ? expression->PlaySpeed() : param.PlaySpeed;
    fx->KickTrigger(expression && expression->IsSetTrigger ? expression->Trigger() : param.Trigger);
    fx->Coord = entry.Coord;
    fx->CallbackFxComplete = entry.CallbackFxComplete;
    fx->SetCommand(Command::Play);
}

}  // namespace Quon::FX
