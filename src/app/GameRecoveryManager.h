#pragma once

#include "engine/Callback.h"
#include "framework/StateMachine.h"
#include "realtime/HomeQuestRelay.h"
#include "webapi/SocialRecords.h"

/// Takes the player back to a battle that was left unfinished. A quest only shows its result, of a raid he reads the
/// way back; a battle of the world goes on if its room still accepts the player. Belongs to the scene that stands
/// between the others.
class GameRecoveryManager : public engine::Referable {
public:
    using QuestBody = Ostravins::WebApi::Container::QuestBody;
    using WorldBody = Ostravins::WebApi::Container::WorldBody;

    static constexpr float fadeTime = 1.5f, answerTimeLimit = 15;

    void Init();
    bool Update();

    /// The callback hears whether there is one, and which. The other one runs when the answer can't be read.
    static void CheckUnfinishedQuestBattle(engine::Callback<void(bool, const QuestBody&)> callback,
                                           engine::Action errorCallback);
    static void CheckUnfinishedWorldBattle(engine::Callback<void(bool, const WorldBody&)> callback,
                                           engine::Action errorCallback);

    /// What the title and the download remember of it, for whoever takes the player back. A battle that is already
    /// known stays. Nobody goes back to a lesson; for all others its world is one like any.
    static void Remember(bool isFound, const QuestBody& quest);
    static void Remember(bool isFound, const WorldBody& world);

    /// The world battle counts as ended by a lost connection.
    static void ToResult();

private:
    using Signal = Quon::FiniteStateMachine::Signal;

    void StateQuest(Signal signal);
    void StateWorld(Signal signal);
    /// Fresh records first, so that the result or the battle works on them; then asks for the battle itself.
    void Refresh(engine::Action next);
    void CheckPlayer(engine::Action callback);
    /// The callback runs once for each of the two answers.
    void CheckFriendAndMission(engine::Action callback);
    void CheckWorld();
    void ToHome();
    void Leave() { state.Transition(nullptr); }
    /// Back to the title, once the player has read why.
    void GiveUp() { state.Transition({this, &GameRecoveryManager::StateGiveUp}); }
    void StateGiveUp(Signal signal);
    bool IsReady() const {
        return isFinishPlayerCheck && isFinishFriendList && isFinishMissions && isFoundUnfinishBattle;
    }

    void ConnectToWorld();
    void UpdateConnection();
    void StateAnswer(Signal signal);
    void OnConnectionLost();
    void OnResponseCheckBattle(bool isRecoverable);
    void OnReceivedGameStart();
    void ToWorldBattle();

    Quon::FiniteStateMachine state;
    engine::Own<HomeQuestRelay> relay;
    bool isFinishPlayerCheck = false, isFinishFriendList = false, isFinishMissions = false;
    bool isFoundUnfinishBattle = false, isRelayConnecting = false;
    float answerTime = 0;
};
