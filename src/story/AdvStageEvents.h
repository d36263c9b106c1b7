#pragma once
// The commands that set the stage of a story.

#include <map>
#include <vector>

#include "engine/Math.h"
#include "framework/CustomBehaviour.h"
#include "story/AdvScenario.h"

namespace AssetBundles {
class AssetBundleLoadLevelBaseOperation;
}

namespace Ostravins::Master {
struct AdvBgData;
}

struct AdvTransformData {
    engine::Vec3 Position{0, 0, 0};
    engine::Quat Rotation = engine::NoRotation;
};

/// A light of a story's background.
class AdvLight : public Tavro::CustomBehaviour {
public:
    PROPERTY(engine::Color, Color, engine::White)
    PROPERTY(float, Intensity, 1)
};

/// What the present background says of places and lights.
struct AdvBgDataContainer {
    std::string CurBgSceneName;
    std::map<std::uint32_t, AdvTransformData> TransformDataDict;
    std::vector<engine::Ref<AdvLight>> Lights;
    engine::Vec3 CameraPos{0, 0, 0};  // without a zoom
    float FieldOfView = 60;
    bool AvatarIgnoreProbe = false, NpcIgnoreProbe = false;
};

class AdvScenarioEventBg : public AdvScenarioEvent {
public:
    ~AdvScenarioEventBg() override;
    void OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) override;
    void OnUpdate(int frame) override;
    bool IsFinish() override { return isFinish; }

private:
    struct LightData {
        engine::Quat Rotation;
        engine::Color Color;
        float Intensity;
    };
    static std::string GetSceneName(const Ostravins::Master::AdvBgData& row);
    static AdvTransformData MakeTransformData(const std::vector<std::int32_t>& place);
    static LightData MakeLightData(const std::vector<std::int32_t>& rotation, const std::vector<std::uint8_t>& color,
                                   std::int32_t intensity);
    void ReplaceLights();
    AdvLight* CreateLight(const LightData& data) const;

    engine::Vec3 cameraPos{0, 0, 0}, cameraRot{0, 0, 0};
    float fieldOfView = 60;
    std::shared_ptr<AssetBundles::AssetBundleLoadLevelBaseOperation> assetBundleLoadOp;
    std::vector<LightData> lightDatas;
    bool isFinish = false;
};

class AdvScenarioEventChr : public AdvScenarioEvent {
public:
    void OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) override;
};

class AdvScenarioEventCamera : public AdvScenarioEvent {
public:
    void OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) override;

private:
    /// To the head of somebody who is there, who then looks that much bigger.
    void SetZoom(std::uint32_t characterId, std::uint32_t percent) const;
    void Glide(engine::Vec3 place, float fieldOfView) const;
};

class AdvScenarioEventScreenEffect : public AdvScenarioEvent {
public:
    void OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) override;
    bool IsFinish() override { return isFinish; }

private:
    bool isFinish = false;
};

class AdvScenarioEventSound : public AdvScenarioEvent {
public:
    void OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) override;
    void OnStop() override;

private:
    Ostravins::GameSoundPlayer* GetSoundPlayer(const AdvScenarioEventData& data) const;
    engine::Ref<Ostravins::GameSoundPlayer> soundPlayer;
};

class AdvScenarioEventUtil : public AdvScenarioEvent {
public:
    void OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) override;
    void OnUpdate(int frame) override { isFinish = frame >= finishFrame; }
    bool IsFinish() override { return isFinish; }

private:
    int finishFrame = 0;
    bool isFinish = false;
};
