#include "framework/FadeController.h"

#include "app/LoadingUI.h"
#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "framework/Fader.h"
#include "tests/support/WorldTest.h"

using engine::Bind;
using Ostravins::FadeColorType;
using Ostravins::FadePatternType;
using State = FadeController::FadeState;

REGISTER_TEMPLATE("FadeControllerTest", FadeController)

namespace {

class FadeControllerTest : public WorldTest {
protected:
    void SetUp() override { fade->Init(nullptr, nullptr); }
    engine::Action Tell(const char* what) {
        return Bind(fade, [this, what] { told += what; });
    }
    /// As the overlay steps it.
    void Frames(double seconds) {
        for (double at = 0; at < seconds - 1e-6; at += 1 / 60.0) {
            fade->UpdateLogic(1 / 60.0f);
            Step();
        }
    }
    float Cover() const { return fader->CurAlpha(); }

    FadeController* fade = engine::Resources::Load<engine::Template>("FadeControllerTest")->Make<FadeController>();
    Quon::FX::Fader* fader = fade->Object()->GetInChildren<Quon::FX::Fader>(true);
    std::string told;
};

TEST_F(FadeControllerTest, CoversAtOnceWithoutTimeAndClearsAgain) {
    fade->FadeIn(0, Tell("is clear "));
    fade->FadeOut(0, Tell("covered "));
    EXPECT_EQ(told, "is clear covered ");
    EXPECT_EQ(fade->IsFadeState(), State::Fading);
    EXPECT_EQ(Cover(), 1);
    fade->FadeIn(0.5f, Tell("clear "));
    fade->FadeIn(0.1f, Tell("clear too "));
    EXPECT_TRUE(fade->IsStandbyCallback());
    Frames(0.25);
    EXPECT_EQ(fade->IsFadeState(), State::FadeIn);
    EXPECT_NEAR(Cover(), 0.5, 0.05);
    Frames(0.3);
    EXPECT_EQ(told, "is clear covered clear clear too ");
    EXPECT_EQ(fade->IsFadeState(), State::None);
}

TEST_F(FadeControllerTest, AFadeInWaitsForTheCover) {
    fade->FadeOut(1, Tell("covered "), FadePatternType::Normal, FadeColorType::White);
    fade->FadeOut(0, Tell("covered too "));
    fade->FadeIn(0, Tell("clear "));
    Frames(0.5);
    EXPECT_NEAR(Cover(), 0.5, 0.02);
    const auto* material = fade->Object()->GetInChildren<FadeMaterial>(true);
    EXPECT_NEAR(material->material->Float("_Range"), 0.5, 0.02);
    EXPECT_EQ(material->material->GetColor("_Color"), engine::White);
    EXPECT_EQ(told, "");
    Frames(0.6);
    EXPECT_EQ(told, "covered covered too clear ");
}

TEST_F(FadeControllerTest, TipsKeepTheScreenCoveredForAWhile) {
    fade->FadeOut(0, nullptr, FadePatternType::Tips);
    fade->FadeIn(0, Tell("clear"));
    Frames(2.9);
    EXPECT_EQ(Cover(), 1);
    Frames(0.6);
    EXPECT_EQ(told, "clear");
    EXPECT_EQ(Cover(), 0);
}

TEST_F(FadeControllerTest, ANewCoverIsNotUncoveredByAnOldFadeIn) {
    fade->FadeOut(0, nullptr, FadePatternType::Loading);
    fade->FadeIn(0, Tell("old "));
    Frames(0.1);
    EXPECT_EQ(fade->IsFadeState(), State::FadeIn);
    fade->FadeOut(0, Tell("covered "), FadePatternType::Loading);
    Frames(0.5);
    EXPECT_EQ(fade->IsFadeState(), State::Fading);
    EXPECT_EQ(Cover(), 1);
    EXPECT_EQ(fade->Object()->GetInChildren<LoadingUI>(true)->Object()->Get<engine::CanvasGroup>()->alpha, 1);
    fade->FadeIn(0, Tell("new "));
    Frames(0.3);
    EXPECT_EQ(told, "covered old new ");
}

TEST_F(FadeControllerTest, ANewCoverTakesThePlaceOfAFadeInThatStandsBy) {
    fade->FadeOut(0, nullptr, FadePatternType::Tips);
    fade->FadeIn(0, Tell("goes on "));
    Frames(0.5);
    fade->FadeOut(0, Tell("covered "));
    Frames(4);
    EXPECT_EQ(told, "goes on covered ");
    EXPECT_EQ(Cover(), 1);
}

TEST_F(FadeControllerTest, APlainCoverClosesWhatTheOneBeforeItHasOpened) {
    const auto* loading = fade->Object()->GetInChildren<LoadingUI>(true);
    fade->FadeOut(0, nullptr, FadePatternType::Loading);
    Frames(0.1);
    ASSERT_TRUE(loading->IsOpen());
    fade->FadeOut(0);
    fade->FadeIn(0);
    Frames(0.5);
    EXPECT_FALSE(loading->IsOpen());
}

TEST_F(FadeControllerTest, CompletingEveryTweenDoesNotLeaveItCovered) {
    fade->FadeOut(0, nullptr, FadePatternType::Loading);
    fade->FadeIn(0.1f, Tell("clear"));
    Frames(0.05);
    engine::CompleteAll();
    Frames(0.2);
    EXPECT_EQ(told, "clear");
}

TEST_F(FadeControllerTest, EachCoverIsSeenAndCostsNothingAfterwards) {
    const auto* cover = fade->Object()->GetInChildren<FadeMaterial>(true);
    for (int i = 0; i < 2; ++i) {
        fade->FadeOut(0.2f);
        Frames(0.1);
        EXPECT_TRUE(cover->IsActiveAndEnabled()) << i;
        Frames(0.2);
        EXPECT_TRUE(cover->IsActiveAndEnabled()) << i;
        fade->FadeIn(0.2f);
        Frames(0.1);
        EXPECT_NEAR(Cover(), 0.5, 0.1) << i;
        Frames(0.2);
        EXPECT_FALSE(cover->IsActiveAndEnabled()) << i;
    }
}

TEST_F(FadeControllerTest, AFaderEndsAtOnceWhenThereIsNothingToChange) {
    fader->Fade(0.00005f, 5, Tell("same "));
    fader->Stop(Tell("never "));
    fader->Fade(1, 1, Tell("dropped "));
    fader->OnUpdate(0.25f);
    fader->Stop(Tell("stopped "));
    EXPECT_EQ(told, "same stopped ");
    EXPECT_NEAR(Cover(), 0.25, 1e-4);
}

}  // namespace
