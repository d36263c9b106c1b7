#pragma once

#include <cstdint>

#include "framework/CustomBehaviour.h"
#include "framework/StateMachine.h"
#include "webapi/PlayerRecords.h"

class BattleSceneManager;
class SceneCharacterMaking;
class SceneHome;
class TutorialSequencerBase;
namespace Ostravins::WebApi::Player {
struct PlayerSetReadResponse;
}

/// Leads a new player from the name to the first quest, through all scenes. Scenes, screens and windows tell it of the
/// moments that it waits for; without a tutorial it takes no notice.
class TutorialManager : public Tavro::CustomBehaviour {
public:
    using Story = Ostravins::WebApi::Container::Story;
    enum class Step : std::uint32_t {
        NameEdit,
        CharacterMaking,
        BattleStartAnnounce,
        WorldBattle1,
        WorldBattle2,
        WorldBattle3,
        Gacha,
        Equip,
        GuildToWorldSelect,
        CheckJobLv3,
        BlackSmith,
        CheckJobLv6,
        CheckFristQuestClear,
        LastStep,
        End
    };
    static constexpr std::uint32_t tutorialEventId = 100, stepBitArea = 16;

    TutorialManager();
    ~TutorialManager() override;
    /// Made on first use. It stays when scenes change, and goes with the last step or with a return to the title.
    static TutorialManager* Instance();

    static bool TryGetStory(const engine::List<Story>& stories, std::uint32_t eventId, Story& story);
    /// The first step that was not read.
    static std::uint32_t GetStep(const Story& story);
    static bool IsFinishTutorial(const engine::List<Story>& stories);
    /// Asks the game server how far the player is. Without an answer to that he must not go on: somebody of long
    /// standing would be asked for his name.
    static void CheckStories(engine::Action then, engine::Action failed);
    /// The first step that the account hasn't read.
    static std::uint32_t NextStep();
    /// Whether the next battle belongs to the lessons. Without his stories everybody is a new player.
    static bool IsInLesson() { return NextStep() < static_cast<std::uint32_t>(Step::Gacha); }
    bool IsFinishTutorial() const { return curStep > static_cast<std::uint32_t>(Step::LastStep); }
    /// None for a step that there is nothing to play for.
    static engine::Own<TutorialSequencerBase> GetSequencer(std::uint32_t step);
    static constexpr std::uint32_t CreateEventStoryID(std::uint32_t eventId, std::uint32_t step) {
        return eventId << 16 | step;
    }
    std::uint32_t CurStep() const { return curStep; }

    void Init();
    void StartSequence();
    void UpdateLogic();
    void OnFrame() { UpdateLogic(); }
    /// Marks a step as read on the game server, and goes on with the next one at once.
    void OnFinishStep() { OnFinishStep(curStep); }
    void OnFinishStep(std::uint32_t step);
    void CallSetRead(std::uint32_t step);
    /// Equipment and skill slots come with the calls that change them.
    static void UpdateClientDatabaseStories(Ostravins::WebApi::Player::PlayerSetReadResponse response);

    // --- what is told to the step that runs
    void SetSceneCharacterMaking(SceneCharacterMaking* scene);
    void SetSceneHome(SceneHome* scene);
    void SetBattleSceneManager(BattleSceneManager* bsm);
    void OnReadyBattleStart();
    void OnLevelUp();
    void DefeatEnemy(std::uint32_t masterId);
    void OnFinishAdv();
    void OnEndBattleScene();
    void OnFinishBattle();
    /// By the id of the moment's name.
    void OnLogicEvent(std::uint32_t eventType);
    /// Whether the tutorial itself leads on from the scene between the others.
    bool OnJumpConnect();

private:
    using Signal = Quon::FiniteStateMachine::Signal;
    void StateRunSequence(Signal signal);
    void StateSimpleCharacterMaking(Signal signal);
    void StateSkipEnd(Signal signal);
    void NextSequencer();

    static engine::Ref<TutorialManager> instance;
    Quon::FiniteStateMachine fsm;
    engine::Own<TutorialSequencerBase> sequencer;
    std::uint32_t curStep = 0;
    std::uint32_t startedStep = 0;
    int roundsWithoutProgress = 0;
    int waitFinishWebApiCount = 0;
    bool isInit = false;
};
