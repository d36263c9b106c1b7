#pragma once
// The steps whose script is a list of commands. Those in a battle: story/tutorial/world.

#include <vector>

#include "story/tutorial/TutorialCharacterMakingSequencer.h"
#include "story/tutorial/TutorialHomeSequencer.h"
#include "story/tutorial/TutorialSequencerBase.h"

namespace Ostravins {
class GameSoundPlayer;
}

/// Asks the server for what the list needs of the player, then plays it to its end.
class TutorialListSequencer : public TutorialSequencerBase {
public:
    void Init(TutorialManager* mng) override;
    void Start(std::uint32_t firstStep) override;
    void OnFinishAdv() override { List().OnFinishAdv(); }

protected:
    virtual TutorialSequencer& List() = 0;
    virtual std::vector<std::uint32_t> RequestIds() const = 0;
    virtual bool IsReady() const { return true; }
    virtual void OnListStart() {}
    virtual void OnListEnd() {}

private:
    void StateLoadPlayerCheck(Signal signal);
    void StateRunningSequence(Signal signal);
    bool isFinishApi = false;
};

/// Name and looks, and the stories around them.
class TutorialSequencerUserInitialize : public TutorialListSequencer {
public:
    void Init(TutorialManager* mng) override;
    void StartSimpleCharacterMaking() override;
    void SetSceneCharacterMaking(SceneCharacterMaking* scene) override { sequencer.SetSceneCharacterMaking(scene); }

private:
    static constexpr std::uint32_t bgmRequestId = 3100020;
    static constexpr float fadeTime = 1.5f;

    TutorialSequencer& List() override { return sequencer; }
    std::vector<std::uint32_t> RequestIds() const override { return {1}; }
    bool IsReady() const override;
    void OnListStart() override;
    void OnListEnd() override;
    void StateNameEdit(Signal signal);
    void StateAvatarEdit(Signal signal);

    TutorialCharacterMakingSequencer sequencer;
    engine::Ref<Ostravins::GameSoundPlayer> sndBgmPlayer;
};

/// The way through the town, from the first draw to the first quest.
class TutorialSequencerHome : public TutorialListSequencer {
public:
    void OnLogicEvent(std::uint32_t eventType) override { sequencer.OnLogicEvent(eventType); }
    bool OnJumpConnect() override { return sequencer.OnJumpConnect(); }
    void SetBattleSceneManager(BattleSceneManager* bsm) override { sequencer.SetBattleSceneManager(bsm); }
    void OnEndBattleScene() override { sequencer.OnEndBattleScene(); }
    void SetSceneHome(SceneHome* scene) override { sequencer.SetSceneHome(scene); }
    void OnLevelUp() override { sequencer.OnLevelUp(); }

private:
    TutorialSequencer& List() override { return sequencer; }
    std::vector<std::uint32_t> RequestIds() const override { return {1, 8, 11, 13, 15, 16, 22, 31}; }
    void OnListStart() override;

    TutorialHomeSequencer sequencer;
};
