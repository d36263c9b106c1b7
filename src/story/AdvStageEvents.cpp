#include "story/AdvStageEvents.h"

#include <algorithm>
#include <cmath>

#include "app/AssetBundleLoadOperation.h"
#include "app/AssetBundleManager.h"
#include "engine/Camera.h"
#include "engine/Media.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "framework/CRC32.h"
#include "framework/FadeController.h"
#include "gameplay_common/CameraShaker.h"
#include "gameplay_common/GameSound.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/Keywords.h"
#include "masterdata/MasterManager.h"
#include "masterdata/SoundRows.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "story/AdvCharacterManager.h"
#include "story/AdvScene.h"
#include "ui/CommonUI.h"

REGISTER_COMPONENT(AdvLight)

namespace Command = Ostravins::Master::AdvScenarioCommandEnumerate;
using AssetBundles::AssetBundleManager;

namespace {

constexpr float framesPerSecond = 300, bgmFadeoutSec = 1.5f, shakeUnit = 10000;

/// Thousandths; what a short list lacks is 0.
template <class Cells>
float At(const Cells& cells, std::size_t i) {
    return i < cells.size() ? static_cast<float>(cells[i]) / 1000 : 0;
}
template <class Cells>
engine::Vec3 GetVector3(const Cells& cells) {
    return {At(cells, 0), At(cells, 1), At(cells, 2)};
}

}  // namespace

// --- the background

std::string AdvScenarioEventBg::GetSceneName(const Ostravins::Master::AdvBgData& row) {
    return (row.Format == 0 ? "Env_ouf_" : "Env_inf_") + std::to_string(row.Name);
}

AdvTransformData AdvScenarioEventBg::MakeTransformData(const std::vector<std::int32_t>& place) {
    return {GetVector3(place), engine::FromEuler({0, At(place, 3), 0})};
}

AdvScenarioEventBg::LightData AdvScenarioEventBg::MakeLightData(
    const std::vector<std::int32_t>& rotation, const std::vector<std::uint8_t>& color, std::int32_t intensity) {
    const auto channel = [&](std::size_t i) { return i < color.size() ? static_cast<float>(color[i]) / 255 : 0; };
    return {engine::FromEuler(GetVector3(rotation)),
            {channel(0), channel(1), channel(2), 1},
            static_cast<float>(intensity) / 1000};
}

/// Whoever skips the story doesn't wait for its background: what comes too late is for nobody.
AdvScenarioEventBg::~AdvScenarioEventBg() {
    if (!assetBundleLoadOp) return;
    AssetBundleManager::UnloadAssetBundle(assetBundleLoadOp->AssetBundleName());
    assetBundleLoadOp->Dispose();
}

void AdvScenarioEventBg::OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) {
    AdvScenarioEvent::OnStart(player, data, frame);
    AdvBgDataContainer& bg = player.AdvScene()->BgDataContainer();
    // One that is still loading goes when it has come.
    if (engine::World::Get().IsLoaded(bg.CurBgSceneName)) engine::World::Get().UnloadScene(bg.CurBgSceneName);
    const TableContainer& tables = player.AdvScene()->Tables();
    Ostravins::Master::AdvBgData row;
    isFinish = !tables.Find(data.GetUint(1), row);
    if (isFinish) return;
    const auto* sheet = tables.Sheet<Ostravins::Master::AdvBgData>();

    bg.CurBgSceneName = GetSceneName(row);
    assetBundleLoadOp =
        AssetBundleManager::LoadLevelAsync("scenes" + std::to_string(row.Name), bg.CurBgSceneName, true);
    cameraPos = GetVector3(row.CameraPosValue(sheet));
    cameraRot = GetVector3(row.CameraRotValue(sheet));
    fieldOfView = static_cast<float>(row.FieldOfView) / 1000;
    const std::vector<std::int32_t> places[] = {
        row.Transform1Value(sheet), row.Transform2Value(sheet), row.Transform3Value(sheet)};
    bg.TransformDataDict.clear();
    for (std::uint32_t i = 0; i < 3; ++i) bg.TransformDataDict[i + 1] = MakeTransformData(places[i]);
    lightDatas = {MakeLightData(row.LightRot1Value(sheet), row.LightColor1Value(sheet), row.LightIntensity1),
                  MakeLightData(row.LightRot2Value(sheet), row.LightColor2Value(sheet), row.LightIntensity2),
                  MakeLightData(row.LightRot3Value(sheet), row.LightColor3Value(sheet), row.LightIntensity3)};
    bg.AvatarIgnoreProbe = row.AvatarIgnoreProbe == 1;
    bg.NpcIgnoreProbe = row.NpcIgnoreProbe == 1;
}

void AdvScenarioEventBg::OnUpdate(int) {
    if (isFinish || !assetBundleLoadOp->IsDone()) return;
    isFinish = true;
    AssetBundleManager::UnloadAssetBundle(assetBundleLoadOp->AssetBundleName());
    const std::string scene = std::exchange(assetBundleLoadOp, nullptr)->LevelName();
    AdvBgDataContainer& bg = senarioPlayer->AdvScene()->BgDataContainer();
    if (bg.CurBgSceneName != scene) {
        engine::World::Get().UnloadScene(scene);  // another row of the batch has taken its place
        return;
    }
    engine::AmbientLight::Get().color = engine::AmbientLight::Get().ground = engine::White;
    engine::Camera* camera = senarioPlayer->AdvScene()->BgCamera();
    engine::StopTweensOf(camera);  // a zoom at the former place
    engine::StopTweensOf(camera->Object());
    camera->fieldOfView = fieldOfView;
    camera->Object()->SetLocalPosition(cameraPos);
    camera->Object()->SetLocalEuler(cameraRot);
    bg.CameraPos = cameraPos, bg.FieldOfView = fieldOfView;
    ReplaceLights();
}

void AdvScenarioEventBg::ReplaceLights() {
    auto& lights = senarioPlayer->AdvScene()->BgDataContainer().Lights;
    for (const auto& old : lights)
        if (old) engine::Destroy(old->Object());
    lights.clear();
    for (const LightData& data : lightDatas) lights.emplace_back(CreateLight(data));
}

AdvLight* AdvScenarioEventBg::CreateLight(const LightData& data) const {
    auto* light = engine::SceneObject::Make("AdvDirectinalLight", senarioPlayer->AdvScene()->Object())->Add<AdvLight>();
    light->SetColor(data.Color);
    light->SetIntensity(data.Intensity);
    light->Object()->SetRotation(data.Rotation);
    return light;
}

// --- who stands there

void AdvScenarioEventChr::OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) {
    AdvScenarioEvent::OnStart(player, data, frame);
    AdvCharacterManager& characters = *player.AdvScene()->CharacterManager();
    const std::uint32_t character = data.GetCrc32(1);
    if (data.Command == Command::CharHide) {
        characters.HideModel(character);
        return;
    }
    characters.ShowModel(character, data.GetUint(2), player.AdvScene()->BgDataContainer());
    characters.PlayAnim(character, data.GetUint(4));
}

// --- camera and screen

void AdvScenarioEventCamera::OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) {
    AdvScenarioEvent::OnStart(player, data, frame);
    const AdvBgDataContainer& bg = player.AdvScene()->BgDataContainer();
    switch (data.Command) {
        case Command::Zoomin: return SetZoom(data.GetCrc32(1), data.GetUint(2));
        case Command::Zoomout: return Glide(bg.CameraPos, bg.FieldOfView);
        default:
            player.AdvScene()->CameraShaker()->ShakePosition(
                static_cast<float>(data.GetUint(1)) / framesPerSecond,
                {static_cast<float>(data.GetUint(2)) / shakeUnit, static_cast<float>(data.GetUint(3)) / shakeUnit, 0},
                10, 90, true);
    }
}

void AdvScenarioEventCamera::SetZoom(std::uint32_t characterId, std::uint32_t percent) const {
    constexpr float headHeight = 0.225f, maxSizeRatio = 2;
    const AdvCharacterManager& characters = *senarioPlayer->AdvScene()->CharacterManager();
    if (!characters.IsCharActive(characterId)) return;
    const AdvBgDataContainer& bg = senarioPlayer->AdvScene()->BgDataContainer();
    const engine::Vec3 right = senarioPlayer->AdvScene()->BgCamera()->Object()->LocalRotation() * engine::Vec3(1, 0, 0);
    const float aside = glm::dot(characters.GetCharLocalPosition(characterId) - bg.CameraPos, right);
    const float size = std::clamp(static_cast<float>(percent) / 100, 1.0f, maxSizeRatio);
    Glide(bg.CameraPos + right * aside + engine::Vec3(0, headHeight, 0),
          2 * glm::degrees(std::atan(std::tan(glm::radians(bg.FieldOfView) / 2) / size)));
}

void AdvScenarioEventCamera::Glide(engine::Vec3 place, float fieldOfView) const {
    constexpr double duration = 0.3;
    engine::Camera* camera = senarioPlayer->AdvScene()->BgCamera();
    engine::StopTweensOf(camera);
    engine::StopTweensOf(camera->Object());
    engine::Play(engine::Move(camera->Object(), place, duration));
    engine::Play(engine::Count(
        camera, [camera] { return camera->fieldOfView; }, [camera](float value) { camera->fieldOfView = value; },
        fieldOfView, duration));
}

void AdvScenarioEventScreenEffect::OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) {
    AdvScenarioEvent::OnStart(player, data, frame);
    isFinish = false;
    const float duration = static_cast<float>(data.GetUint(1)) / framesPerSecond;
    const engine::Action done = engine::Bind(this, [this] { isFinish = true; });
    FadeController* fader = CommonUI::Instance()->FadeCtrl();
    data.Command == Command::Fadeout ? fader->FadeOut(duration, done) : fader->FadeIn(duration, done);
}

// --- sounds

Ostravins::GameSoundPlayer* AdvScenarioEventSound::GetSoundPlayer(const AdvScenarioEventData& data) const {
    using Ostravins::GameSound;
    using Type = GameSound::PlayerType;
    if (data.Command == Command::Bgm || data.Command == Command::BgmStop) return GameSound::FindSoundPlayer(Type::Bgm);
    if (data.Command == Command::Voice) return GameSound::FindSoundPlayer(Type::Voice);
    const auto sounds = Quon::MasterManager::Instance()->Current()->GetAccessor<Ostravins::Master::SoundRequest>(
        Ostravins::TableDefines::SoundRequestMainNameCrc32);
    Ostravins::Master::SoundRequest row;
    if (!sounds || !sounds->FindUInt32(data.GetUint(1), row)) return nullptr;
    constexpr std::pair<const char*, Type> players[] = {
        {"Common", Type::Common}, {"Voice", Type::Voice}, {"Battle", Type::Battle}};
    for (const auto& [name, type] : players)
        if (row.Tag == Tavro::NameId(name)) return GameSound::FindSoundPlayer(type);
    return nullptr;
}

void AdvScenarioEventSound::OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) {
    AdvScenarioEvent::OnStart(player, data, frame);
    soundPlayer = GetSoundPlayer(data);
    if (!soundPlayer) return;
    data.Command == Command::BgmStop ? soundPlayer->Stop() : void(soundPlayer->Request(data.GetUint(1)));
}

void AdvScenarioEventSound::OnStop() {
    if (!soundPlayer) return;
    if (eventData->Command == Command::Bgm) soundPlayer->FadeOut(bgmFadeoutSec);
    if (eventData->Command == Command::Voice) soundPlayer->Stop();
}

// --- waiting

void AdvScenarioEventUtil::OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) {
    AdvScenarioEvent::OnStart(player, data, frame);
    finishFrame = frame + static_cast<int>(data.GetUint(1));
    isFinish = false;
}
