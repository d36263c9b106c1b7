/*
 * Drives a clip player and an animator on one object frame by frame and compares what they report
 * with what should have happened by then. Time passes through Step and StepSeconds, so a test sets
 * something up, steps and reads. The actor on the same object receives the events and logs them as
 * text, which lets one string comparison check their names, number and order. The first tests use
 * no data of their own; the last adds template data for lengths, events and state changes.
 */
#include "engine/Animation.h"

#include "engine/SceneObject.h"
#include "engine/TemplateData.h"
#include "tests/support/WorldTest.h"

using namespace engine;

namespace {

// Logs each event before reacting to it, so one whose reaction stops or destroys the clip is still
// counted. An event with neither text nor number leaves "0 " in the values.
struct Actor : Component {
    std::string told, values;
    std::function<void()> react;
    void OnClipEvent(const ClipEvent& event) {
        told += event.name + " ";
        values += event.text + std::to_string(event.number) + " ";
        if (react) react();
    }
};

class AnimationTest : public WorldTest {
protected:
    // The object comes first because the members below are initialised in this order and add
    // themselves to it.
    SceneObject* object = SceneObject::Make("object");
    Actor* actor = object->Add<Actor>();
    ClipPlayer* clip = object->Add<ClipPlayer>();
    Animator* animator = object->Add<Animator>();
};

TEST_F(AnimationTest, AClipPlaysWhenItIsShownAndTellsItsEnd) {
    EXPECT_TRUE(clip->IsPlaying());
    // Nothing is told after 0.4 seconds and the end is told within 0.2 more, so a clip without
    // data is between 0.4 and 0.6 seconds long.
    StepSeconds(0.4);
    EXPECT_EQ(actor->told, "");
    StepSeconds(0.2);
    EXPECT_EQ(actor->told, "OnFinish ");
    EXPECT_FALSE(clip->IsPlaying());
    // A finished clip stays at its end; Play is what takes it back to 0.
    EXPECT_EQ(clip->Time(), clip->Length());
    clip->Play();
    EXPECT_EQ(clip->Time(), 0);
    Step(2);
    clip->SetTime(clip->Length());  // skipping still tells the end
    Step();
    EXPECT_EQ(actor->told, "OnFinish OnFinish ");
}

TEST_F(AnimationTest, AClipStartsWhereItWasPutAndHoldsWhereItIsPaused) {
    // The clip already plays from being added, so it is stopped before its start is moved.
    clip->Stop();
    clip->SetTime(0.25f);
    clip->Play();
    Step();
    EXPECT_NEAR(clip->Time(), 0.25 + 1 / 60.0, 1e-4);
    clip->Pause();
    // Sixty frames are a second, longer than the whole clip, so a pause that let time through
    // would show.
    Step(60);
    EXPECT_NEAR(clip->Time(), 0.25 + 1 / 60.0, 1e-4);
    clip->Resume();
    StepSeconds(0.3);
    EXPECT_EQ(actor->told, "OnFinish ");
}

TEST_F(AnimationTest, AnEventMayDoAnythingToItsClip) {
    // Destroying the clip has to be the last reaction, since each round begins by using the clip
    // again.
    for (const std::function<void()>& react : std::vector<std::function<void()>>{
             [&] { clip->Stop(); }, [&] { clip->SetTime(0), clip->Play(); }, [&] { object->SetActive(false); },
             [&] { DestroyNow(clip); }}) {
        clip->Stop();
        clip->Play();
        actor->told.clear();
        actor->react = [&] { actor->react = nullptr, react(); };
        StepSeconds(0.6);
        // One end in each round: the clip that restarts itself has under 0.2 of the 0.6 seconds
        // left, too little for a second end.
        EXPECT_EQ(actor->told, "OnFinish ");
        // Undoes the reaction that switches the object off, so that the next round can play.
        object->SetActive(true);
    }
}

TEST_F(AnimationTest, AStateCountsPastItsEndAndIsFoundByPathOrName) {
    animator->Play("Base Layer.Attack.Attack3");
    EXPECT_TRUE(animator->IsState("Attack3"));
    StepSeconds(0.5);
    // The time counts rounds and is not held at 1: about 1 after half a second, about 2 after a
    // whole one.
    EXPECT_GT(animator->NormalizedTime(), 0.99);
    StepSeconds(0.5);
    EXPECT_GT(animator->NormalizedTime(), 1.9);
    animator->CrossFade("Idle", 0.5);
    EXPECT_EQ(animator->NormalizedTime(), 0);
    EXPECT_TRUE(animator->IsInTransition());
    animator->SetEnabled(false);  // a hit stop
    StepSeconds(0.5);
    EXPECT_EQ(animator->NormalizedTime(), 0);
    animator->SetEnabled(true);
    StepSeconds(0.3);
    // 0.3 seconds of a half-second state make 0.6; the time spent disabled is not counted. The
    // fade of 0.5 is over by now too, so that number is not in seconds.
    EXPECT_NEAR(animator->NormalizedTime(), 0.6, 0.05);
    EXPECT_FALSE(animator->IsInTransition());
}

TEST_F(AnimationTest, TriggersReadBackForOneFrame) {
    animator->SetTrigger("Start");
    animator->SetInt("attackId", 3100090);
    // A parameter set by name is read by the hash of that name. The trigger is gone after two
    // steps, while the number stays.
    EXPECT_TRUE(animator->GetBool(Animator::Hash("Start")));
    Step(2);
    EXPECT_FALSE(animator->GetBool(Animator::Hash("Start")));
    EXPECT_EQ(animator->GetInt(Animator::Hash("attackId")), 3100090);
}

TEST_F(AnimationTest, LengthsEventsAndStatesComeFromTheDataFile) {
    // "*" gives the length of clips that are not listed. An event is a time, a name and perhaps a
    // text or number, and "on" says which state a changed parameter starts.
    AddTemplateData(R"({ "AnimationTestActor": {
        "clips": { "*": 0.2, "Open": { "length": 0.3, "events": [[0.25, "OnNext", "x"], [0.25, "OnShow"], [0.1, "OnSE", 3]] },
                   "Blink": { "length": 0.1, "loops": true, "events": [[0, "OnStep"]] },
                   "Attack7": { "length": 0.1, "next": "Idle" } },
        "on": { "attackId": "Attack{}", "damage=5": "Revive", "idle": "Idle", "action": "Act{kind}_{}{kind}" } } })",
                    "test");
    object->SetName("AnimationTestActor");
    auto* fresh = object->Add<ClipPlayer>();
    EXPECT_EQ(fresh->Length("anything"), 0.2f);
    // The added player starts by itself; its end has to pass before the log is cleared.
    StepSeconds(0.6);
    actor->told.clear(), actor->values.clear();
    fresh->Play("Open");
    StepSeconds(0.4);
    // Events come by time, not by their place in the list, and the two at 0.25 keep their listed
    // order. A clip with events of its own tells no OnFinish here.
    EXPECT_EQ(actor->told, "OnSE OnNext OnShow ");
    EXPECT_EQ(actor->values, "3 x0 0 ");
    fresh->Play("Blink");
    StepSeconds(0.35);
    // Rounds of 0.1 seconds begin at 0, 0.1, 0.2 and 0.3, so 0.35 seconds give four events.
    EXPECT_EQ(actor->told, "OnSE OnNext OnShow OnStep OnStep OnStep OnStep ");
    fresh->Stop();

    animator->controller = "AnimationTestActor";
    actor->told.clear();
    animator->Play("Blink");
    StepSeconds(0.35);
    EXPECT_EQ(actor->told, "OnStep OnStep OnStep OnStep ") << "a state's events, in each of its rounds";
    // The value fills the braces, 7 making "Attack7", and the state changes within the call,
    // without a step.
    animator->SetInt("attackId", 7);
    EXPECT_TRUE(animator->IsState("Attack7"));
    // 4 does not match "damage=5" and starts nothing, so after its 0.1 seconds Attack7 goes on to
    // its "next", Idle.
    animator->SetInt("damage", 4);
    StepSeconds(0.15);
    EXPECT_TRUE(animator->IsState("Idle"));
    animator->SetInt("damage", 5);
    EXPECT_TRUE(animator->IsState("Revive"));
    animator->SetBool("idle", false);
    EXPECT_TRUE(animator->IsState("Revive"));
    animator->SetBool("idle", true);
    EXPECT_TRUE(animator->IsState("Idle"));

    animator->SetInt("kind", 12);
    animator->SetTrigger("action");
    // "Act{kind}_{}{kind}" takes 12 for each kind and 1 for the trigger itself: Act, 12, _, 1, 12.
    EXPECT_TRUE(animator->IsState("Act12_112"));
    StepSeconds(0.3);
    animator->SetTrigger("action");
    EXPECT_EQ(animator->NormalizedTime(), 0) << "the same once more begins anew";

    AddTemplateData(R"({ "AnimationTestOther": { "clips": { "Attack7": 0.9 } } })", "test");
    animator->controller = AnimatorOverride("Models/AnimationTestOther.overrideController", "{}").Controller();
    // The parameter still holds 7, so it goes to 0 first to make the next 7 a change.
    animator->SetInt("attackId", 0);
    animator->SetInt("attackId", 7);
    EXPECT_EQ(animator->StateLength(), 0.9f) << "its own length, and what the object's template starts";
}

}  // namespace
