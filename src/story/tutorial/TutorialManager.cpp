/*
 * Leads the tutorial from step to step. Init reads the first unread step from the stored stories
 * and picks a sequencer for it, StartSequence chooses the state to run in, and UpdateLogic drives
 * both until the sequencer is finished. Then the sequencer for the step reached by now takes over,
 * or the object destroys itself after the last one. Progress runs on two tracks: curStep moves at
 * once, while CallSetRead tells the server and stores its answer. What scenes report is handed to
 * the sequencer of the moment.
 */
#include "story/tutorial/TutorialManager.h"

#include <algorithm>
#include <bit>

#include "app/AppDelegator.h"
#include "app/UserDataContainer.h"
#include "engine/Log.h"
#include "framework/LevelManager.h"
#include "gameplay_common/ServerCall.h"
#include "gameplay_common/StoreAnswer.h"
#include "platform_sdk/AttributionManager.h"
#include "story/tutorial/TutorialStepSequencers.h"
#include "story/tutorial/world/TutorialSequencerWorldBattle.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"
#include "webapi/WebApiError.h"

REGISTER_COMPONENT(TutorialManager)

using Ostravins::Database::ClientDatabase, Ostravins::WebApi::WebApiError, Quon::Sys::LevelManager;
namespace Player = Ostravins::WebApi::Player;

engine::Ref<TutorialManager> TutorialManager::instance;

// Defined here and not in the header, which knows TutorialSequencerBase just by a forward
// declaration, while the owned sequencer needs the full type to be deleted.
TutorialManager::TutorialManager() = default;
TutorialManager::~TutorialManager() = default;

TutorialManager* TutorialManager::Instance() {
    if (!instance) {
        engine::SceneObject* object = engine::SceneObject::Make("TutorialManager");
        instance = object->Add<TutorialManager>();
        // The steps stretch over several scenes; without this, curStep and the running sequencer
        // would go with the first change.
        object->KeepAcrossScenes();
    }
    return instance;
}

// --- how far the player came

bool TutorialManager::TryGetStory(const engine::List<Story>& stories, std::uint32_t eventId, Story& story) {
    const auto found = std::ranges::find(stories, eventId, &Story::evID);
    // Without a match the caller's story is emptied, so that no values from before are taken for
    // an answer.
    story = found == stories.end() ? Story{} : *found;
    return found != stories.end();
}

// Bit n stands for step n, and the ones are counted from the lowest bit up to the first gap: steps
// of 0b0111 give 3, and 0b1011 gives 2, although bit 3 is set. Bits from 16 on are left out of
// account.
std::uint32_t TutorialManager::GetStep(const Story& story) {
    return std::min<std::uint32_t>(static_cast<std::uint32_t>(std::countr_one(story.steps)), stepBitArea);
}

// End is 14, so the lowest 14 bits have to be set. No entry for the tutorial means not finished.
bool TutorialManager::IsFinishTutorial(const engine::List<Story>& stories) {
    Story story;
    return TryGetStory(stories, tutorialEventId, story) && GetStep(story) >= static_cast<std::uint32_t>(Step::End);
}

void TutorialManager::CheckStories(engine::Action then, engine::Action failed) {
    constexpr std::uint32_t storiesRequestId = 51;
    ServerCall::Ask<Player::PlayerCheckResponse>(
        AppDelegator::Instance(),
        [](auto received, auto failed) { Player::Check({storiesRequestId}, received, failed); },
        [then, failed](const auto* answer) {
            // An answer without the list counts as a failure. That differs from an empty list,
            // which belongs to a new player.
            if (!answer || answer->stories.IsAbsent()) return failed();
            // Stored before then() runs, because NextStep and so Init read the stories from the
            // client database.
            ClientDatabase::MyAccount()->SetStories(answer->stories);
            UserDataContainer::Instance()->SetIsTutorialPlaying(!IsFinishTutorial(answer->stories));
            then();
        });
}

std::uint32_t TutorialManager::NextStep() {
    Story story;
    engine::List<Story> stories;
    return ClientDatabase::MyAccount()->GetStories(stories) && TryGetStory(stories, tutorialEventId, story)
               ? GetStep(story)
               : 0;
}

// Goes on from the step that is named, not from curStep, as a row may name its own step.
void TutorialManager::OnFinishStep(std::uint32_t step) {
    CallSetRead(step);
    curStep = step + 1;
}

/// A step that the server didn't hear of is played again in the next run.
void TutorialManager::CallSetRead(std::uint32_t step) {
    // StateSkipEnd sends nothing more while this count is above zero.
    ++waitFinishWebApiCount;
    // The one part of the answer that touches this object, and therefore bound to it; the rest is
    // bound to AppDelegator.
    const engine::Action heard = engine::Bind(this, [this] { --waitFinishWebApiCount; });
    // What the step has brought is the player's, also when the tutorial has ended by then.
    ServerCall::Ask<Player::PlayerSetReadResponse>(
        AppDelegator::Instance(),
        [step](Ostravins::WebApi::ReceivedAction received, auto failed) {
            // The server has heard of it, whether or not its answer can be read.
            const auto answered = [step, received](const Ostravins::WebApi::Reply& reply) {
                if (step == static_cast<std::uint32_t>(Step::GuildToWorldSelect))
                    AttributionManager::MeasureEvent(AttributionManager::EventType::DrinkTutorialFinish);
                received(reply);
            };
            // The id holds the event above the lowest 16 bits and the step within them: event 100
            // and step 8 make 6553608.
            Player::SetRead(
                CreateEventStoryID(tutorialEventId, step), engine::Bind(AppDelegator::Instance(), answered), failed);
        },
        [heard](const auto* answer) {
            // Without an answer nothing is stored, but heard() still runs; otherwise the count
            // would stay up and StateSkipEnd would wait for ever.
            if (answer) UpdateClientDatabaseStories(*answer);
            heard();
        });
}

// Taken by value because three lists are blanked before storing, while the caller's answer is
// const.
void TutorialManager::UpdateClientDatabaseStories(Player::PlayerSetReadResponse response) {
    response.equipments = engine::Absent;
    response.askills = response.pskills = engine::Absent;
    Ostravins::Store(response);
}

// --- the road

engine::Own<TutorialSequencerBase> TutorialManager::GetSequencer(std::uint32_t step) {
    // The bounds are tested in rising order: steps 0 to 2, then 3 to 5, then 6 to 13. From End on
    // there is none.
    const auto at = static_cast<Step>(step);
    if (at < Step::WorldBattle1) return engine::MakeOwn<TutorialSequencerUserInitialize>();
    if (at < Step::Gacha) return engine::MakeOwn<TutorialSequencerWorldBattle>();
    if (at < Step::End) return engine::MakeOwn<TutorialSequencerHome>();
    return nullptr;
}

void TutorialManager::Init() {
    // Relies on the stories that CheckStories has stored, so that has to come first.
    curStep = NextStep();
    fsm = Quon::FiniteStateMachine();
    waitFinishWebApiCount = roundsWithoutProgress = 0;
    sequencer = GetSequencer(curStep);
    if (sequencer) sequencer->Init(this);
    isInit = true;
}

// With the skip flag, a player who has not got past step 2 still makes his character; later on,
// the remaining steps are just marked as read.
void TutorialManager::StartSequence() {
    if (!UserDataContainer::Instance()->IsSkipTutorial()) fsm.Transition({this, &TutorialManager::StateRunSequence});
    else if (curStep <= static_cast<std::uint32_t>(Step::BattleStartAnnounce))
        fsm.Transition({this, &TutorialManager::StateSimpleCharacterMaking});
    else fsm.Transition({this, &TutorialManager::StateSkipEnd});
    UpdateLogic();
}

void TutorialManager::UpdateLogic() {
    if (!isInit) return;
    // Another player may begin there.
    if (LevelManager::CurrentSceneName() == "Title") return engine::Destroy(Object());
    fsm.UpdateLogic();
    if (!sequencer || !sequencer->IsFinish()) return;
    UserDataContainer& run = *UserDataContainer::Instance();
    // Reached here when the short character making is done.
    if (run.IsSkipTutorial()) return fsm.Transition({this, &TutorialManager::StateSkipEnd});
    if (!IsFinishTutorial()) return NextSequencer();
    // These flags are kept in UserDataContainer and would not go away with this object.
    run.SetIsTutorialPlaying(false);
    run.SetIsTutorialSequencing(false);
    engine::Destroy(Object());
}

void TutorialManager::NextSequencer() {
    constexpr int mostRounds = 3;
    // A step that is started three times and never moves curStep counts 1, 2, 3 and stops there.
    // Any progress sets the count back to 0.
    roundsWithoutProgress = curStep == startedStep ? roundsWithoutProgress + 1 : 0;
    if (roundsWithoutProgress == mostRounds) {
        // With an incomplete script it would begin again for ever.
        engine::LogError("the tutorial does not get past step " + std::to_string(curStep));
        // Stops UpdateLogic, which would otherwise come back here and open the dialog again.
        isInit = false;
        return WebApiError::ErrorDialog(nullptr);
    }
    // Not null, because UpdateLogic calls this only while curStep is no further than LastStep.
    sequencer = GetSequencer(curStep);
    sequencer->Init(this);
    fsm.Transition({this, &TutorialManager::StateRunSequence});
}

void TutorialManager::StateRunSequence(Signal signal) {
    if (!sequencer) return;
    if (signal == Signal::Enter) {
        // Noted before Start, because a step that is skipped within Start already moves curStep,
        // and that has to count as progress.
        startedStep = curStep;
        sequencer->Start(curStep);
    } else if (signal == Signal::Execute) {
        sequencer->UpdateLogic();
    }
}

void TutorialManager::StateSimpleCharacterMaking(Signal signal) {
    if (signal == Signal::Enter) sequencer->StartSimpleCharacterMaking();
    else if (signal == Signal::Execute) sequencer->UpdateLogic();
}

/// Marks what is left as read, one step after the other.
void TutorialManager::StateSkipEnd(Signal signal) {
    if (signal == Signal::Enter) {
        // A finished sequencer left in place would make UpdateLogic enter this state again and
        // again.
        sequencer = nullptr;
    } else if (signal == Signal::Execute) {
        // One call at a time: from step 9 on, steps 9 to 13 are sent in turn, and then curStep is
        // 14.
        if (waitFinishWebApiCount > 0) return;
        // Leaving for no state brings the last signal, which the branch below uses to clean up and
        // go to the town.
        if (IsFinishTutorial()) fsm.Transition(nullptr);
        else OnFinishStep();
    } else {
        UserDataContainer::Instance()->SetIsTutorialPlaying(false);
        engine::Destroy(Object());
        LevelManager::JumpScene("Home", true, true, false);
    }
}

// --- what is told to the step that runs

void TutorialManager::SetSceneCharacterMaking(SceneCharacterMaking* scene) {
    // Without a sequencer, as after a skip, the report is dropped and not kept for later; the same
    // goes for those below.
    if (sequencer) sequencer->SetSceneCharacterMaking(scene);
}
void TutorialManager::SetSceneHome(SceneHome* scene) {
    if (sequencer) sequencer->SetSceneHome(scene);
}
void TutorialManager::SetBattleSceneManager(BattleSceneManager* bsm) {
    if (sequencer) sequencer->SetBattleSceneManager(bsm);
}
void TutorialManager::OnReadyBattleStart() {
    if (sequencer) sequencer->OnReadyBattleStart();
}
void TutorialManager::OnLevelUp() {
    if (sequencer) sequencer->OnLevelUp();
}
void TutorialManager::DefeatEnemy(std::uint32_t masterId) {
    if (sequencer) sequencer->DefeatEnemy(masterId);
}
void TutorialManager::OnFinishAdv() {
    if (sequencer) sequencer->OnFinishAdv();
}
void TutorialManager::OnEndBattleScene() {
    if (sequencer) sequencer->OnEndBattleScene();
}
void TutorialManager::OnFinishBattle() {
    if (sequencer) sequencer->OnFinishBattle();
}
void TutorialManager::OnLogicEvent(std::uint32_t eventType) {
    if (sequencer) sequencer->OnLogicEvent(eventType);
}
// Without a sequencer the answer is no, and the caller leads on by itself.
bool TutorialManager::OnJumpConnect() { return sequencer && sequencer->OnJumpConnect(); }
