#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/Assets.h"
#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "framework/StateMachine.h"
#include "home/town/LevelHome.h"

class AssetLoadManager;
class ChangeSpriteImage;
class FrontCanvasManager;
class FunctionRestrictionManager;
class HomeUI;
class HomeUIDialog;
class HomeUIManager;
class TableContainer;
namespace Ostravins {
class ActorParamContainer;
class DeckManager;
class GameEffectPlayer;
class GameSoundPlayer;
}  // namespace Ostravins

/// The town. It asks the server for all that has changed, brings up what its screens share, and steps them.
class SceneHome : public Tavro::CustomBehaviour {
public:
    enum class CommonBgType : int { General, HideBlack };

    SceneHome();
    ~SceneHome() override;

    HomeUIManager* GetUIManager() const { return uiManager.Get(); }
    engine::SceneObject* MainUiRoot() const { return mainUiRoot; }
    engine::SceneObject* SystemUiRoot() const { return systemUiRoot; }
    HomeUI* HomeUIObject() const { return homeUI; }
    HomeUIDialog* Dialog() const { return dialog; }
    ::TableContainer* TableContainer() const;
    Ostravins::GameEffectPlayer* EffectPlayer() const;
    /// The decks of the player's present job.
    Ostravins::DeckManager* DeckManager() const { return deckManager.Get(); }
    void SetDeckManager();
    /// What the player is worth in battle now, without food.
    Ostravins::ActorParamContainer* ParamContainer() const { return paramContainer.get(); }
    void SetActorParameter();
    void OnChangedJob() {
        SetActorParameter();
        SetDeckManager();
    }
    ::FrontCanvasManager* FrontCanvasManager() const { return frontCanvasMng; }
    /// The light of the models that screens show, from the front or from behind.
    void SetModelLight(bool isBack, bool isActive);
    bool IsModelLightRotation() const { return isModelLightRotation; }
    ::FunctionRestrictionManager* FunctionRestrictionManager() const { return functionRestriction.Get(); }
    float AspectScale() const { return aspectScale; }
    /// Everything is up and the first screen may be shown.
    bool IsStarted() const { return isStarted; }

    const LevelHome::SpriteTable& GetSpriteScriptable(LevelHome::IconScriptableType type) const;
    const LevelHome::SpriteTable& GetSpriteIconCategory(Ostravins::IconCategory category) const;

    void SetCommonBackground(CommonBgType index, bool isActive);
    void CommonBackgroundSetActive(bool isActive);
    void SetHeaderGradation(bool isActive);
    void DialogSetParent(engine::SceneObject* parent);
    void ResetDialog();
    void ScrollMaskSetParent(engine::SceneObject* parent);
    void SetScrollMask(engine::SceneObject* rect);
    void ScrollMaskReset();
    void RequestPlayBgm(std::uint32_t bgmId);
    /// Back to the screen that was suspended last.
    void ReturnUILevel();
    void OnBackKey();
    void OnSort();
    void OnInfo();

    void OnMade();
    void OnStart();
    void OnFrame();
    void OnDestroy();

private:
    engine::Routine StartUp();
    engine::Routine LogIn();
    engine::Routine AskServer();
    void SetAspectScale();
    void BackKeyAction();

    PART(engine::SceneObject, rootCanvas, ".");
    PART(ChangeSpriteImage, commonBg, engine::Optional);
    PART(engine::SceneObject, headerGradation, engine::Optional);
    PART(engine::SceneObject, mainUiRoot);
    PART(engine::SceneObject, systemUiRoot);
    PART(HomeUI, homeUI);
    PART(::FrontCanvasManager, frontCanvasMng, engine::Optional);

    engine::Ref<LevelHome> homeLevel;
    engine::Ref<HomeUIDialog> dialog;
    engine::Ref<engine::SceneObject> scrollMask, modelLight;
    engine::Own<AssetLoadManager> assetLoadManager;
    engine::Own<HomeUIManager> uiManager;
    engine::Own<Ostravins::DeckManager> deckManager;
    std::unique_ptr<Ostravins::ActorParamContainer> paramContainer;
    engine::Own<::FunctionRestrictionManager> functionRestriction;
    engine::Ref<Ostravins::GameSoundPlayer> sndBgmPlayer;
    std::uint32_t nowBgmId = 0;
    float aspectScale = 1;
    bool isStarted = false, isModelLightRotation = false;
};
