#pragma once

#include <memory>

#include "engine/Camera.h"
#include "engine/Clock.h"
#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "story/AdvStageEvents.h"

class AdvCharacterManager;
class AdvLogWindow;
class AdvMessageWindow;
class CameraShaker;
class CommonButton;
class FlipButton;
class TableContainer;

/// Plays the story that UserDataContainer names, and goes on from there as it says.
class AdvScene : public Tavro::CustomBehaviour {
public:
    AdvScene();
    ~AdvScene() override;

    AdvCharacterManager* CharacterManager() const { return characterManager.Get(); }
    AdvBgDataContainer& BgDataContainer() { return bgDataContainer; }
    const TableContainer& Tables() const;
    AdvMessageWindow* GetMessageWindow() const { return messageWindow; }
    engine::Camera* BgCamera() const { return bgCamera; }
    engine::SceneObject* CharModelRoot() const { return charModelRoot; }
    ::CameraShaker* CameraShaker() const { return cameraShaker; }
    AdvLogWindow* LogWindow() const { return logWindow; }

    void Play(std::shared_ptr<const AdvScenario> scenario);
    void SetLogButtonEnable(bool enable);
    void OnFinish();

    void OnStart();
    void OnFrame();

private:
    engine::Routine StartUp();
    void InitButton();
    void OnBackKey();
    void Leave();

    PART(engine::SceneObject, canvasTransform);
    PART(CommonButton, button, "canvasTransform/");
    PART(AdvMessageWindow, messageWindow, "canvasTransform/");
    PART(FlipButton, skipButton, "canvasTransform/");
    PART(FlipButton, logButton, "canvasTransform/");
    PART(AdvLogWindow, logWindow, "canvasTransform/");

    engine::Ref<engine::SceneObject> charModelRoot;
    engine::Ref<::CameraShaker> cameraShaker;
    engine::Ref<engine::Camera> bgCamera;
    engine::Own<AdvCharacterManager> characterManager;
    AdvBgDataContainer bgDataContainer;
    std::unique_ptr<AdvScenarioPlayer> player;
    engine::Time startTime;
    bool isInit = false, enableUpdate = true;
};
