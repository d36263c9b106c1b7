/*
 * Drives the town's stack of screens through entering, suspending, returning, resuming and
 * removing, with header, tips and input locks checked along the way. The fixture plays the program
 * up to the home scene, and small screens named by a letter write every hook they receive into one
 * shared list. A test makes a request, settles the world until the stack is idle and then takes
 * the list to compare calls. Requests made without a step between them are meant to cut each other
 * short. The last test needs no world and uses the same list.
 */
#include <gmock/gmock.h>

#include "engine/Strings.h"
#include "home/town/HomeUIManager.h"
#include "home/town/SceneHome.h"
#include "tests/support/PlayTest.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/InputMask.h"
#include "ui/UIControllerManager.h"
#include "ui/UIGroupBase.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Type = UIControllerManager::UIControllType;

// Shared by all screens and tests, so it has to be emptied before a test counts or compares.
std::vector<std::string> calls;

/// Tells what is asked of it; it has neither an interface nor a place in the header.
template <char name>
struct Screen : UIControllerBase {
    // Notes the letter of the type and not the object, so two screens of type A look alike in the
    // list.
    static void Say(const char* what) { calls.push_back(std::string(1, name) + "." + what); }
// Writes down the hook's name and then passes the call on, so the base class still does its part
// of the work.
#define TELL(type, hook)                 \
    type hook() override {               \
        Say(#hook);                      \
        return UIControllerBase::hook(); \
    }
    TELL(void, OnInitializeHeaderSetting)
    TELL(void, OnLoadStart)
    bool OnLoading() override { return Say("OnLoading"), isLoading; }
    TELL(void, OnLoadFinish)
    TELL(void, OnInitializeObject)
    TELL(void, OnActivating)
    TELL(void, OnStartMain)
    TELL(void, OnDeactivating)
    TELL(void, OnSuspendFinish)
    TELL(void, OnResumeStart)
    TELL(void, OnDelete)
#undef TELL
    void OnMain() override {
        // The action is taken out before it runs. It therefore runs once, and may remove this very
        // screen or set a new action.
        if (const auto act = std::exchange(onMain, nullptr)) act();
    }
    // While this is true OnLoading asks to be called again, which holds the entry in its loading
    // phase.
    bool isLoading = false;
    std::function<void()> onMain;
};
using A = Screen<'A'>;
using B = Screen<'B'>;
using C = Screen<'C'>;

/// Screens whose title has something beside it.
struct SortedScreen : UIControllerBase {
    void OnInitializeHeaderSetting() override {
        // The base goes first because the next line already uses headerSetting.
        UIControllerBase::OnInitializeHeaderSetting();
        headerSetting->AttachmentData = std::make_shared<HeaderSortData>();
    }
};
struct RankedScreen : UIControllerBase {
    void OnInitializeHeaderSetting() override {
        UIControllerBase::OnInitializeHeaderSetting();
        headerSetting->AttachmentData = std::make_shared<HeaderOstravinsRankData>();
    }
};

/// The town's front layer, which the navigator steps.
class ScreenStackTest : public PlayTest {
protected:
    ScreenStackTest() {
        Start();
        EXPECT_TRUE(PlayTo("Home"));
        StepSeconds(1);
        // Drops what an earlier test left behind, as the list outlives the fixture.
        calls.clear();
    }
    std::vector<std::string> Take() { return std::exchange(calls, {}); }
    // Looked up afresh on each call, since adding or closing a layer changes which one is in
    // front.
    UIControllerManager& Stack() { return *world.Find<SceneHome>()->GetUIManager()->GetFrontLayer().ControllerManager; }
    static bool IsInputFree() { return !CommonUI::Instance()->InputMask()->IsMaskActive(); }
    // Not for a screen that is kept loading or a stack that is blocked: neither gets idle, and the
    // wait would run into its limit of 120. It also checks each time that no lock was left behind.
    void Settle() {
        Step();
        EXPECT_TRUE(world.StepUntil([&] { return Stack().IsIdleState(); }, 120));
        EXPECT_TRUE(IsInputFree());
    }
    /// B, for as long as A keeps its place.
    void LetAnotherWait() {
        Stack().EntryUI<A>(Type::Close);
        Settle();
        Take();
        // Blocking keeps B from taking over after A has been asked to leave. Fixed steps are used
        // because the stack cannot become idle in this state, and the list was emptied before so
        // that A's end can be counted.
        Stack().SetBlock(true);
        Stack().EntryUI<B>(Type::Close);
        Step(60);
    }
    std::shared_ptr<A> SuspendABelowB() {
        const auto first = Stack().EntryUI<A>(Type::Close);
        Settle();
        // The type given on entry decides what happens to the screen that is already there: A is
        // suspended, where Close would have ended it.
        Stack().EntryUI<B>(Type::InvisibleSuspend);
        Settle();
        return first;
    }
};

TEST_F(ScreenStackTest, AScreenIsUpWhenItsEntryReturns) {
    const auto screen = Stack().EntryUI<A>(Type::Close);
    Settle();
    // Checks that the calls came, not their order, and allows others in between.
    EXPECT_THAT(
        Take(), testing::IsSupersetOf({"A.OnInitializeHeaderSetting", "A.OnLoadStart", "A.OnLoading", "A.OnLoadFinish",
                                       "A.OnInitializeObject", "A.OnActivating", "A.OnStartMain"}));
    EXPECT_TRUE(Stack().IsCurCtrlType<A>());
    EXPECT_EQ(Stack().GetCurController<A>(), screen);
}

TEST_F(ScreenStackTest, TheHeaderSlidesOutAndInWithTheScreens) {
    const auto* side = CommonUI::Instance()->CommonHeader()->Object()->Find("leftSideObjs0");
    Stack().EntryUI<A>(Type::Close);
    float furthest = 0;
    EXPECT_TRUE(world.StepUntil(
        [&] {
            // The header is back at 0 when all is over, so the way out can only be seen by keeping
            // the lowest value during the change.
            furthest = std::min(furthest, side->AnchoredPosition().x);
            return Stack().IsIdleState();
        },
        120));
    EXPECT_LT(furthest, -700);
    EXPECT_EQ(side->AnchoredPosition().x, 0);
}

TEST_F(ScreenStackTest, ASuspendedScreenComesBackAsItWas) {
    const auto first = SuspendABelowB();
    EXPECT_TRUE(Stack().IsCurCtrlType<B>());
    EXPECT_EQ(first->Status(), UIControllerBase::UIStatus::InvisibleSuspend);
    Take();
    EXPECT_EQ(Stack().ReturnUI(), first);
    Settle();
    const auto seen = Take();
    // Position of a call in the list, or the list's length if it never came. The check on
    // A.OnLoadStart uses this to show that loading was not repeated.
    const auto at = [&](const char* call) { return std::ranges::find(seen, call) - seen.begin(); };
    EXPECT_LT(at("B.OnDeactivating"), at("B.OnDelete"));
    EXPECT_LT(at("B.OnDelete"), at("A.OnResumeStart"));
    EXPECT_LT(at("A.OnResumeStart"), at("A.OnActivating"));
    EXPECT_LT(at("A.OnActivating"), at("A.OnStartMain"));
    EXPECT_EQ(at("A.OnLoadStart"), static_cast<std::ptrdiff_t>(seen.size())) << "it was loaded before";
    EXPECT_EQ(Stack().GetCurController<A>(), first);
    EXPECT_FALSE(Stack().GetManagedController<B>());
}

TEST_F(ScreenStackTest, AnEntryThatIsCutShortLeavesTheInputFree) {
    // The function given to EntryUI sets the screen up before it loads, so A is stuck in loading
    // from the start and holds its lock.
    Stack().EntryUI<A>(Type::Close, [](A& screen) { screen.isLoading = true; });
    Step();
    EXPECT_FALSE(IsInputFree());
    EXPECT_FALSE(Stack().IsIdleState());
    // B overtakes A, whose loading never ends by itself. The lock A took has to go with it; Settle
    // checks that.
    Stack().EntryUI<B>(Type::Close);
    Settle();
    EXPECT_TRUE(Stack().IsCurCtrlType<B>());
}

TEST_F(ScreenStackTest, AScreenThatIsEnteredAgainIsAnotherOne) {
    const auto first = Stack().EntryUI<A>(Type::Close);
    Settle();
    Take();
    const auto second = Stack().EntryUI<A>(Type::Close, [](A& screen) { screen.SetHeaderTitleMsg("again"); });
    Settle();
    // OnDelete belongs to the first object and OnStartMain to the second, though both are noted as
    // A.
    EXPECT_THAT(Take(), testing::IsSupersetOf({"A.OnDelete", "A.OnStartMain"}));
    EXPECT_NE(second, first);
    EXPECT_EQ(second->GetHeaderSetting().TitleMsg, "again");
    EXPECT_EQ(Stack().GetManagedController<A>(), second) << "the end of the first must not take it away";
}

TEST_F(ScreenStackTest, AReturnThatCutsAnEntryLeavesTheSuspendedScreenAsItWas) {
    const auto first = SuspendABelowB();
    Take();
    // No step lies between entry and return, so the new B is cut off at once. A must come back
    // through resume; setting its header up anew would lose what it had set.
    Stack().EntryUI<B>(Type::Close);
    EXPECT_EQ(Stack().ReturnUI(), first);
    Settle();
    EXPECT_THAT(Take(), testing::AllOf(testing::Contains("A.OnResumeStart"),
                                       testing::Not(testing::Contains("A.OnInitializeHeaderSetting"))));
}

TEST_F(ScreenStackTest, AnEntryThatCutsAReturnLeavesItsScreenOnTheWayBack) {
    const auto first = SuspendABelowB();
    Stack().ReturnUI();
    // The return to A has begun but not finished. C replaces it, and A has to go back on the stack
    // or the later return would find nothing.
    Stack().EntryUI<C>(Type::Close);
    Settle();
    EXPECT_EQ(Stack().ReturnUI(), first);
}

TEST_F(ScreenStackTest, AResumedScreenIsNotReturnedToOnceMore) {
    const auto first = SuspendABelowB();
    Take();
    // Resuming takes A off the stack and ends B. Nothing is suspended afterwards, so a further
    // return yields null.
    EXPECT_EQ(Stack().ResumeUI<A>(Type::Close), first);
    Settle();
    EXPECT_THAT(Take(), testing::IsSupersetOf({"B.OnDeactivating", "B.OnDelete", "A.OnResumeStart", "A.OnActivating"}));
    EXPECT_TRUE(Stack().IsCurCtrlType<A>());
    EXPECT_EQ(Stack().ReturnUI(), nullptr);
}

TEST_F(ScreenStackTest, SuspendedScreensHearThatTheyAreDropped) {
    SuspendABelowB();
    Take();
    Stack().ClearStack();
    // The dropped screen hears of it within the call, without a step. Exactly this one call is
    // expected, so the current screen is not disturbed.
    EXPECT_THAT(Take(), ElementsAre("A.OnDelete"));
    EXPECT_TRUE(Stack().IsCurCtrlType<B>());
}

TEST_F(ScreenStackTest, AScreenMayLeaveOutOfItsOwnStep) {
    const auto first = SuspendABelowB();
    // The request comes from inside B's own OnMain, so the stack must not destroy the screen while
    // its function is still running.
    Stack().GetCurController<B>()->onMain = [&] { Stack().ReturnUI(); };
    Settle();
    EXPECT_TRUE(Stack().IsCurCtrlType<A>());
    first->onMain = [&] { Stack().RemoveUI(); };
    Step(60);
    EXPECT_TRUE(Stack().IsEmpty());
    EXPECT_TRUE(IsInputFree());
}

TEST_F(ScreenStackTest, AScreenThatWaitsForAPlaceEndsOnce) {
    LetAnotherWait();
    EXPECT_TRUE(Stack().IsBlockingState());
    // B is still waiting when C is asked for. Once the block is lifted C takes the place, and A,
    // which both requests wanted gone, is deleted a single time.
    Stack().EntryUI<C>(Type::Close);
    Step(10);
    Stack().SetBlock(false);
    Settle();
    EXPECT_TRUE(Stack().IsCurCtrlType<C>());
    EXPECT_EQ(std::ranges::count(Take(), "A.OnDelete"), 1);
}

TEST_F(ScreenStackTest, EachScreensHeaderComesBackWithIt) {
    /// What it says, and what can be pressed.
    const auto header = [] {
        std::string lines;
        // Keeps the lines of the description that belong to the header, so two states can be
        // compared as plain text.
        for (const std::string& line : engine::Split(engine::Driver::Describe(), '\n'))
            if (line.find("CommonUI/commonHeader") != line.npos) lines += line + '\n';
        return lines;
    };
    const auto sorted = Stack().EntryUI<SortedScreen>(Type::Close);
    Settle();
    sorted->SetHeaderTitleActive(true, CommonHeaderTitle_TitleType::Normal);
    sorted->SetHeaderTitleMsg("Swords");
    sorted->SetHeaderSortMsg("by their edge");
    sorted->SetHeaderRefineOn(true);
    for (const auto show : {&UIControllerBase::SetHeaderReturnActive, &UIControllerBase::SetHeaderSortActive,
                            &UIControllerBase::SetHeaderInfoActive})
        ((*sorted).*show)(true);
    // The info button is visible but switched off, a state that has to survive the suspension as
    // well.
    sorted->SetHeaderInfoEnable(false);
    const std::string before = header();
    for (const char* part : {"Swords", "by their edge", "returnButton", "sortButton", "infoButton"})
        EXPECT_THAT(before, testing::HasSubstr(part));

    const auto ranked = Stack().EntryUI<RankedScreen>(Type::InvisibleSuspend);
    Settle();
    ranked->SetHeaderTitleActive(true, CommonHeaderTitle_TitleType::Normal);
    ranked->SetHeaderTitleMsg("Guild");
    ranked->SetHeaderOstravinsRank(7);
    ranked->SetHeaderOstravinsPoint(1234);
    const std::string other = header();
    for (const char* part : {"Guild", "7", "1234"}) EXPECT_THAT(other, testing::HasSubstr(part));
    // Nothing of the suspended screen's header may shine through while the other one is up.
    for (const char* part : {"by their edge", "sortButton", "infoButton"})
        EXPECT_THAT(other, testing::Not(testing::HasSubstr(part)));
    Stack().ReturnUI();
    Settle();
    // The whole text is compared, so a line too many counts as much as one that is missing.
    EXPECT_EQ(header(), before);
    CommonUI::Instance()->ResetCommonUI();
    EXPECT_EQ(header(), "") << "the title has none";
}

TEST_F(ScreenStackTest, ALayerThatComesBackSetsItsHeaderUpAgain) {
    HomeUIManager& manager = *world.Find<SceneHome>()->GetUIManager();
    const auto title = [] { return CommonUI::Instance()->CommonHeader()->Title()->Object()->Find("titleObj/text"); };
    Stack().EntryUI<A>(Type::Close, [](A& screen) { screen.SetHeaderTitleMsg("below"); });
    Settle();
    // From here on Stack() means the new layer, and B is entered there while A stays in the layer
    // below.
    manager.AddLayer();
    Stack().EntryUI<B>(Type::Close, [](B& screen) { screen.SetHeaderTitleMsg("above"); });
    Settle();
    ASSERT_TRUE(title());
    EXPECT_EQ(title()->Get<engine::Text>()->GetText(), "above");
    // B has nothing to return to, so its layer closes and Stack() is the lower one again. That
    // layer's header must be set again, as B had written over it.
    Stack().ReturnUI();
    Step(60);
    EXPECT_TRUE(Stack().IsCurCtrlType<A>());
    EXPECT_EQ(title()->Get<engine::Text>()->GetText(), "below");
}

TEST_F(ScreenStackTest, APlaceHasATitleOfItsOwn) {
    const auto* title = CommonUI::Instance()->CommonHeader()->Title();
    const auto isShown = [&](const char* part) { return title->Object()->Find(part)->IsActiveSelf(); };
    Stack().EntryUI<A>(Type::Close, [](A& screen) { screen.SetHeaderTitleMsg("My Room"); });
    Settle();
    // The place's own title uses a different object but carries the same message, and the two are
    // never up together.
    CommonUI::Instance()->CommonHeader()->SetTitleActive(true, CommonHeaderTitle_TitleType::MyRoomTop);
    EXPECT_TRUE(isShown("topTitleObj"));
    EXPECT_FALSE(isShown("titleObj"));
    EXPECT_EQ(title->Object()->Find("topTitleObj/topTitleText")->Get<engine::Text>()->GetText(), "My Room");
    CommonUI::Instance()->CommonHeader()->SetTitleActive(true, CommonHeaderTitle_TitleType::Normal);
    EXPECT_FALSE(isShown("topTitleObj"));
    EXPECT_TRUE(isShown("titleObj"));
}

TEST_F(ScreenStackTest, TipsWithoutAPageEndAtOnceAndBlockNothing) {
    CommonUI* common = CommonUI::Instance();
    int ended = 0;
    // The number of buttons that can be pressed must be the same afterwards; an invisible window
    // left open would lower it.
    const std::size_t free = engine::Driver::FreeButtons().size();
    common->OpenWindowModeTips(999999, engine::Bind(common, [&] { ++ended; }));
    Step(60);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(common->IsOpenTips());
    EXPECT_EQ(engine::Driver::FreeButtons().size(), free);
}

TEST_F(ScreenStackTest, TipsWaitUntilTheLastOnesAreRead) {
    CommonUI* common = CommonUI::Instance();
    int read = 0;
    for (int i = 0; i < 2; ++i) {
        // The second request comes while the first window is still open, so it has to wait its
        // turn.
        common->OpenWindowModeTips(1, engine::Bind(common, [&] { ++read; }));
        Step(60);
    }
    for (int expected = 1; expected <= 2; ++expected) {
        // Turns pages until the current tips are read, with nine presses as a limit. The steps
        // after each press also give the next window time to open.
        for (int page = 0; page < 9 && read < expected; ++page, Step(60)) {
            EXPECT_TRUE(common->IsOpenTips());
            EXPECT_TRUE(engine::Driver::Press("windowObjRoot/button"));
        }
        EXPECT_EQ(read, expected);
    }
    EXPECT_FALSE(common->IsOpenTips());
}

TEST_F(ScreenStackTest, TheEndOfTheTownEndsItsLocks) {
    Stack().EntryUI<A>(Type::Close, [](A& screen) { screen.isLoading = true; });
    Step();
    EXPECT_FALSE(IsInputFree());
    // Leaving the scene while A is still loading must release its lock, or the next scene could
    // not be used.
    world.LoadScene("Connect");
    Step(60);
    EXPECT_TRUE(IsInputFree());
}

TEST_F(ScreenStackTest, WhatHasLeftEndsOnceThoughTheTownEndsToo) {
    // A has been asked to leave while B waits for its place. The end of the scene finishes both
    // and must not delete A a second time.
    LetAnotherWait();
    world.LoadScene("Connect");
    Step(60);
    EXPECT_EQ(std::ranges::count(Take(), "A.OnDelete"), 1);
}

TEST_F(ScreenStackTest, TheLastOneLeavesAnEmptyLayer) {
    // The back key on an empty stack must do no harm.
    Stack().OnBackKey();
    Stack().EntryUI<A>(Type::Close);
    Settle();
    EXPECT_FALSE(Stack().IsEmpty());
    // Null means that no screen comes back, yet A still leaves and the layer ends up empty.
    EXPECT_EQ(Stack().ReturnUI(), nullptr);
    Step(60);
    EXPECT_TRUE(Stack().IsEmpty());
    EXPECT_EQ(Stack().ReturnUI<B>(), nullptr);
    EXPECT_TRUE(IsInputFree());
}

TEST(UIGroupBase, ChangesItsBackgroundOnce) {
    struct Place : UIGroupBase {
        void OnStartBgState(std::uint32_t state) override { calls.push_back("start " + std::to_string(state)); }
        void OnFinishBgState(std::uint32_t state) override { calls.push_back("finish " + std::to_string(state)); }
    } place;
    calls.clear();
    // The state starts at 0, so setting 0 is no change. Going to 2 first finishes 0 and then
    // starts 2, and asking for 2 again stays silent.
    place.OnSetBgState(0);
    EXPECT_THAT(calls, IsEmpty());
    place.OnSetBgState(2);
    place.OnSetBgState(2);
    EXPECT_THAT(calls, ElementsAre("finish 0", "start 2"));
}

}  // namespace
