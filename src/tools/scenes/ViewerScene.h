#pragma once

#include "battle/actors/LoadedAssetBundles.h"
#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "framework/StateMachine.h"

class BattleSceneManager;
class Player;
class ViewerPlayerManager;
struct ActionCommandData;
namespace engine {
class PictureArea;
}

/// Shows one character in three looks, and lets it move, strike and avoid as in a battle.
class ViewerSceneManager : public engine::Referable {
public:
    enum class State : int { Init, ModelLoad, ViewerUpdate };
    using Signal = Quon::FiniteStateMachine::Signal;

    ViewerSceneManager();
    ~ViewerSceneManager() override;
    void Init(const LoadedAssetBundles& loadedAssetBundles);
    void SetUp(const LoadedAssetBundles& loadedAssetBundles);
    void UpdateLogic() { stateMachine.UpdateLogic(); }
    /// Once for each step of the physics, which moves them.
    void FixedUpdateLogic();
    void ViewerGUI();

private:
    void ChangeState();
    void ModelLoad(Signal signal);
    void ViewerUpdate(Signal signal);
    void StepBattle();
    void CreatePlayer();
    Player* Viewed() const;
    void DrawButtons();

    /// The players ask it for what a battle has.
    engine::Own<BattleSceneManager> hub;
    engine::Own<ViewerPlayerManager> commands;
    State curState = State::Init;
    std::size_t ModelIndex = 0;
    Quon::FiniteStateMachine stateMachine;
};

class ViewerScene : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void OnStart();
    void OnFrame();
    void OnStep();
    void OnGui();
    void OnGround(engine::PictureArea& area);

private:
    engine::Routine StartUp();
    engine::Own<ViewerSceneManager> viewerManager;
};
