/*
 * Drives the dialogs as a player would, with presses, typing, drags and the back key, and compares
 * what they told. The fixture hands them callbacks that append short marks to one string, so a
 * single comparison checks which ran, in what order and how often. Reading the string empties it,
 * so an expectation covers what came since the last reading. Animations advance with stepped
 * frames, so an opening or a closing needs some waiting before its end can be checked.
 */
#include "engine/Driver.h"
#include "framework/TimeBase.h"
#include "tests/support/WorldTest.h"
#include "ui/CommonAchieveWindowAnim.h"
#include "ui/CommonButton.h"
#include "ui/CommonWindow.h"
#include "ui/FlipButton.h"
#include "ui/HomeSortFilter.h"
#include "ui/InputFieldDialog.h"
#include "ui/InputFieldWindow.h"
#include "ui/InputNumberWindow.h"
#include "ui/MessageDialog.h"
#include "ui/SellOrToExtentionWindow.h"
#include "ui/ShopDialog.h"

using engine::Bind;
using engine::Driver;

class Dialogs : public WorldTest {
protected:
    Dialogs() {
        Quon::TimeBase::Init();
        world.SetTargetFrameRate(60);
        owner = engine::SceneObject::Make("owner");
    }
    // Init() is called just on types that have one without arguments. That is decided while
    // compiling, so windows of both kinds can share this helper.
    template <class T>
    T* Open() {
        T* made = engine::Build<T>();
        if constexpr (requires { made->Init(); }) made->Init();
        Step();
        return made;
    }
    // Keeps the pointer, not a copy, so name must outlive the action, as a string literal does.
    // Marks have no separator: "RLD" means R, then L, then D.
    engine::Action Tell(const char* name) {
        return Bind(owner, [this, name] { told += name; });
    }
    engine::Callback<void(const std::string&)> TellText() {
        return Bind(owner, [this](const std::string& text) { told += '[' + text + ']'; });
    }
    std::string Told() { return std::exchange(told, ""); }
    // Waits 0.3 s, 18 frames, after the press, since a button takes no other for a while after a
    // click and the next press could get lost.
    void Press(const char* name) {
        Step();  // what was shown anew finds its place at the end of a frame
        EXPECT_TRUE(Driver::Press(name)) << name << '\n' << Driver::Describe();
        StepSeconds(0.3);
    }
    engine::SceneObject* owner;
    std::string told;
};

TEST_F(Dialogs, AMessageRunsWhatItsButtonsStandFor) {
    auto* dialog = Open<MessageDialog>();
    // Runs the back key first, then returns what it told. The key stands for the last button
    // given: down of three, left of two, the only one of one.
    const auto back = [&] { return dialog->OnBackKey(), Told(); };
    dialog->SetTripleDialog("right", Tell("R"), "left", Tell("L"), "down", Tell("D"));
    Press("right");
    Press("left");
    Press("down");
    EXPECT_EQ(Told(), "RLD");
    EXPECT_EQ(back(), "D");
    dialog->SetDoubleDialog("right", Tell("r"), "left", Tell("l"));
    Press("right");
    EXPECT_EQ(Told(), "r");
    EXPECT_EQ(back(), "l");
    dialog->SetSingleDialog("one", Tell("o"));
    Press("one");
    EXPECT_EQ(Told(), "o");
    EXPECT_EQ(back(), "o");
    dialog->CallCachedCallback(1);  // nothing is left of the earlier layouts
    dialog->CallCachedCallback(2);
    dialog->SetNoneDialog();
    EXPECT_EQ(back(), "");
    EXPECT_TRUE(dialog->Object()->IsActive());
}

TEST_F(Dialogs, AMessageIsAsHighAsItsTextAtOnce) {
    auto* dialog = Open<MessageDialog>();
    const auto* pane = dialog->Object()->Find("messageDialogRect");
    dialog->SetSingleDialog("OK", nullptr);
    dialog->SetWordTextLayout("title", "one", false, false);
    const float height = pane->Size().y;
    dialog->SetWordTextLayout("title", "one\ntwo\nthree", false, true);
    // Two more rows of 24 * 1.2 = 28.8 add 57.6. No frame passes in between, so the height must be
    // right when SetWordTextLayout() returns.
    EXPECT_FLOAT_EQ(pane->Size().y, height + 2 * 24 * 1.2f);
    EXPECT_TRUE(Driver::Shows("title"));
    dialog->SetWordTextLayout("title", "one", true, false);
    Step();
    EXPECT_FALSE(Driver::Shows("title"));
    EXPECT_TRUE(Driver::Shows("alertIcon"));
}

TEST_F(Dialogs, APopUpClosesOnceAndThenTells) {
    auto* dialog = Open<DialogBase>();
    dialog->SetCloseCompleteCallback(Tell("closed"));
    dialog->Close();
    StepSeconds(0.3);
    EXPECT_EQ(Told(), "");
    dialog->Open();
    StepSeconds(0.3);
    EXPECT_EQ(dialog->Object()->LocalScale(), engine::Vec3(1, 1, 1));
    dialog->Close();
    StepSeconds(0.1);
    dialog->Close();
    EXPECT_TRUE(dialog->IsOpen());
    StepSeconds(0.4);
    EXPECT_EQ(Told(), "closed");
    EXPECT_FALSE(dialog->IsOpen() || dialog->Object()->IsActive());
    dialog->Open();
    dialog->Close();
    dialog->Open();  // in the middle of the close
    // Opening ends the interrupted close at once, so its callback has run without a frame in
    // between. The wait below shows that the old closing doesn't take the dialog away later.
    EXPECT_EQ(Told(), "closed");
    StepSeconds(0.4);
    EXPECT_TRUE(dialog->IsOpen());
    dialog->Hide();
    EXPECT_EQ(Told(), "");
}

TEST_F(Dialogs, TextsAreCutWhenTheirEditEnds) {
    auto* window = Open<InputFieldWindow>();
    auto* dialog = Open<InputFieldDialog>();
    engine::InputField* field = window->Object()->Find("bg/inputField")->Get<engine::InputField>();
    // A single row is cut to 12 characters first and loses its line break afterwards:
    // "12345\n789012345" gives "12345\n789012", then "12345789012", which is 11. Opened for rows,
    // the field keeps the break and up to 20 characters, whatever the 12 says. The four-byte UTF-8
    // character is dropped in both modes.
    const struct { const char *typed, *kept, *inRows; } cases[] = {
        {"12345678901234567890+", "123456789012", "12345678901234567890"},
        {"12345\n789012345", "12345789012", "12345\n789012345"},
        {"\xF0\x9F\x98\x80\xE3\x81\x82", "\xE3\x81\x82", "\xE3\x81\x82"},
    };
    // Multiline is on while typing, so that a line break reaches even a field of a single row. The
    // field's own mode is put back before EndEdit(), which has to cut by that mode.
    const auto edit = [](engine::InputField* edited, const char* typed) {
        engine::PointerEvent click;
        edited->OnPointerClick(click);
        const bool takesRows = std::exchange(edited->multiline, true);
        edited->Type(typed);
        edited->multiline = takesRows;
        edited->EndEdit();
        return edited->GetText();
    };
    for (const auto& c : cases) {
        for (const bool inRows : {false, true}) {
            window->OpenWindow("title", "warning", 12, "", "empty", inRows);
            EXPECT_EQ(edit(field, c.typed), inRows ? c.inRows : c.kept) << c.typed;
        }
    }
    dialog->Open({.titleMsg = "Name", .placeHolderMsg = "Anna"});
    EXPECT_EQ(TextsOf(*dialog->Object()).find("Anna"), std::string::npos) << "he can type at once";
    dialog->Object()->GetInChildren<engine::InputField>()->EndEdit();
    EXPECT_NE(TextsOf(*dialog->Object()).find("Anna"), std::string::npos) << TextsOf(*dialog->Object());
    dialog->Open({.titleMsg = "Name",
                  .characterLimit = 8,
                  .validation = engine::InputField::Validation::LettersAndDigits,
                  .decideCallback = TellText()});
    // Here the refused space doesn't count towards the limit of 8: "No" and six digits remain.
    // Deciding passes the text on but leaves the dialog open.
    edit(dialog->Object()->GetInChildren<engine::InputField>(), "No 1234567890");
    dialog->OnDecide();
    EXPECT_EQ(Told(), "[No123456]");
    EXPECT_TRUE(dialog->Object()->IsActive());
}

TEST_F(Dialogs, AskingForATextEndsWithEitherButton) {
    auto* window = Open<InputFieldWindow>();
    window->SetCallback(TellText(), Tell("cancel"));
    window->SetButtonText("ok", "no");
    window->OpenWindow("title", "top", "warning", 4, "text", "empty", false);
    EXPECT_TRUE(Driver::Type("inputField", "longer"));
    // The press ends the edit, which cuts "longer" to 4 characters, and is used up by that;
    // deciding takes another press.
    Press("ok");
    EXPECT_EQ(Told(), "") << "it cut the text, which the player shall read first";
    StepSeconds(0.3);
    EXPECT_TRUE(Driver::Type("inputField", "longer"));
    Driver::Drag(engine::Vec2(Driver::Find("yesButton")->Position()), {0, 0});
    StepSeconds(0.3);
    Press("ok");
    EXPECT_EQ(Told(), "[long]") << "the finger had slid off the key, but he has read it";
    EXPECT_FALSE(window->Object()->IsActive());
    window->OpenWindow("title", "warning", 4, "", "empty", false);
    StepSeconds(0.3);
    window->ChangeWindowSize();
    EXPECT_FLOAT_EQ(window->Bg()->Size().y, 30 + 12 + 28 * 1.2f + 60 + 80);
    Press("no");
    EXPECT_FALSE(window->Object()->IsActive());
    // The callback runs although the window has closed already, so the mark appears twice.
    window->OnBackKey();
    EXPECT_EQ(Told(), "cancelcancel");
}

TEST_F(Dialogs, ANumberGoesToWhoeverAsked) {
    auto* window = Open<InputNumberWindow>();
    window->SetCallback(TellText(), Tell("cancel"));
    window->SetWord("title", "top", "bottom", "1");
    // Typing replaces the "1" and the x is left out, which gives 42. Neither button closes this
    // window, unlike those of InputFieldWindow.
    EXPECT_TRUE(Driver::Type("inputField", "4x2"));
    Press("yesButton");
    Press("cancelButton");
    EXPECT_EQ(Told(), "[42]cancel");
    EXPECT_TRUE(window->Object()->IsActive());
}

TEST_F(Dialogs, AFullBoxOffersThreeWays) {
    Open<SellOrToExtentionWindow>()->Setup("Full", "What now?", Tell("s"), Tell("e"), Tell("c"));
    Press("Sell");
    Press("Extend");
    Press("Cancel");
    EXPECT_EQ(Told(), "sec");
}

TEST_F(Dialogs, AShopShowsTheRowsThatItNeeds) {
    auto* shop = Open<ShopDialog>();
    const auto gem = std::make_shared<engine::Sprite>("gem", engine::Vec2(60, 60));
    shop->SetButtonCallback("Buy", Tell("buy"), "Not now", Tell("no"));
    shop->SetDouble("Shop", "Buy it?", "Price", "100", "50", gem, "Gems", "10", "5", gem, nullptr, "No way back");
    Step();
    EXPECT_TRUE(Driver::Shows("Gems") && Driver::Shows("Price") && Driver::Shows("No way back"));
    // The same dialog goes from two rows to one, so the second row and the note must be hidden
    // again, while the button callbacks set above stay.
    shop->SetSingle("Shop", "Buy it?", "Price", "100", "50", gem, nullptr);
    Step();
    EXPECT_TRUE(Driver::Shows("Price"));
    EXPECT_FALSE(Driver::Shows("Gems") || Driver::Shows("No way back"));
    EXPECT_EQ(shop->Object()->Find("bg")->Size(), engine::Vec2(640, 560));
    Press("Buy");
    Press("Not now");
    shop->OnBackKey();
    EXPECT_EQ(Told(), "buynono");
}

// --- windows of the battle

TEST_F(Dialogs, ABattleWindowPutsItsButtonsWhereTheyBelong) {
    const auto place = [](const char* text) { return Driver::Find(text)->Position().x; };
    for (const bool isInverse : {false, true}) {
        auto* window =
            CommonWindow::OpenWindowTwoButton("Leave?", "Yes", Tell("y"), "No", Tell("n"), nullptr, "Title", isInverse);
        StepSeconds(0.2);
        // Without isInverse "No" has the smaller x, with it "Yes" has.
        EXPECT_EQ(place("No") > place("Yes"), isInverse);
        EXPECT_FALSE(Driver::Shows("alertIcon"));
        Press("Yes");
        Press("No");
        // Answers don't close the window, so the back key still reaches it and answers like "No".
        window->OnBackKey();
        EXPECT_EQ(Told(), "ynn");
        window->Close();
        window->Close();
        // Goes to the driver directly, because Press() would fail the test when the button can't
        // be pressed.
        Driver::Press("No");
        EXPECT_EQ(Told(), "") << "it takes no second answer while it closes";
        StepSeconds(0.2);
        EXPECT_FALSE(Driver::Find("CommonWindow"));
    }
    auto* window = CommonWindow::OpenWindowFixedSize("Done", "OK", Tell("o"), owner, "");
    StepSeconds(0.2);
    EXPECT_TRUE(Driver::Shows("alertIcon"));
    EXPECT_FALSE(Driver::Shows("noButton"));
    window->OnBackKey();
    EXPECT_EQ(Told(), "o");
    CommonWindow::OpenNoButtonWindow("Wait", "Title", owner)->OnBackKey();
}

TEST_F(Dialogs, ABattleWindowGrowsWithItsText) {
    const auto height = [&](const std::string& text) {
        auto* window = CommonWindow::OpenNoButtonWindow(text, "Title", owner);
        return window->Object()->Find("bgRect/bgPanel")->Size().y;
    };
    // One row would need 28.8 + 310 = 338.8, less than the minimum of 405; ten need 288 + 310 =
    // 598 and go beyond it.
    EXPECT_EQ(height("one"), 405);
    EXPECT_FLOAT_EQ(height("1\n2\n3\n4\n5\n6\n7\n8\n9\n10"), 10 * 24 * 1.2f + 310);
}

TEST_F(Dialogs, ARestingFingerIsTold) {
    class Watched : public CommonButton {
    public:
        std::string calls;
        void OnHoverStart() override { calls += 's'; }
        // Notes only the first hover after a start. back() needs a string that isn't empty, so
        // OnHoverStart() has to come first.
        void OnHover() override { calls.back() == 's' ? calls += 'h' : calls; }
        void OnHoverEnd() override { calls += 'e'; }
    };
    auto* button = engine::Build<Watched>();
    Step();
    // A negative threshold turns the hover calls off. With 2.5 s, a hold of 2.4 s gives just the
    // end, and one of 2.6 s the start, the hover and the end.
    for (const float threshold : {-1.0f, 2.5f}) {
        button->SetHoverThreshold(threshold);
        EXPECT_TRUE(Driver::Hold("Watched", 2.4));
        StepSeconds(0.3);  // it takes nothing for a while after a click
        EXPECT_EQ(std::exchange(button->calls, ""), threshold < 0 ? "" : "e");
        EXPECT_TRUE(Driver::Hold("Watched", 2.6));
        StepSeconds(0.3);
        EXPECT_EQ(std::exchange(button->calls, ""), threshold < 0 ? "" : "she");
    }
}

TEST_F(Dialogs, ABannerTellsWhenItHasPlayed) {
    auto* banner =
        engine::Resources::Load<engine::Template>("UI/CommonAchieveWindowAnim")->Make<CommonAchieveWindowAnim>();
    banner->SetChangeSpriteImage(CommonAchieveWindowAnim::SymbolMark::Job);
    for (int time = 0; time < 2; ++time) {
        banner->StartAnim();
        Step();
        EXPECT_FALSE(banner->IsFinish()) << time;
        StepSeconds(0.6);
        EXPECT_TRUE(banner->IsFinish()) << time;
    }
}

// --- sorting and filtering

class SortPanel : public HomeSortFilter {
public:
    void OnReset() override { ++resets; }
    using HomeSortFilter::scrollPos, HomeSortFilter::SetScrollPos, HomeSortFilter::SetUpModes, HomeSortFilter::sortTgl;
    int resets = 0;
};

TEST_F(Dialogs, ASortPanelOpensAtTheTopAndResetsFiltersOnly) {
    auto* panel = Open<SortPanel>();
    EXPECT_FALSE(panel->Object()->IsActive());
    panel->Open();
    panel->SetScrollPos(HomeSortFilter::Mode::Filter);
    // The press goes unchecked, since the button needn't take it in a mode that has no reset. The
    // counter is set back for the next call.
    const auto reset = [&](HomeSortFilter::Mode mode, bool isActive) {
        panel->SetMode(mode, isActive);
        StepSeconds(0.3);
        Driver::Press("resetButton");
        return std::exchange(panel->resets, 0);
    };
    EXPECT_EQ(reset(HomeSortFilter::Mode::Sort, true), 0);
    EXPECT_EQ(reset(HomeSortFilter::Mode::Filter, false), 0);
    EXPECT_EQ(reset(HomeSortFilter::Mode::Filter, true), 1);
    EXPECT_TRUE(Driver::Shows("filerListItems0"));
    EXPECT_FALSE(Driver::Shows("sortListItems0"));
    panel->Close(Tell("closed"));
    EXPECT_TRUE(panel->IsOpen());
    panel->Open();
    EXPECT_EQ(Told(), "closed");
    StepSeconds(0.3);
    Press("okButton");
    EXPECT_FALSE(panel->Object()->IsActive());
}

TEST_F(Dialogs, ASortPanelForgetsThePageThatItServedBefore) {
    auto* panel = Open<SortPanel>();
    std::string asked;
    // Each round stands for a page. The later callback must replace the earlier one, or the toggle
    // would ask "a" as well.
    for (const char page : {'a', 'b'}) panel->SetUpModes([&asked, page] { return asked += page, true; });
    panel->Open();
    StepSeconds(0.3);
    asked.clear();
    panel->sortTgl[1]->SetIsOn(true);
    EXPECT_EQ(asked, "b");
}

TEST_F(Dialogs, ThreeKeysSortTheHighestFirst) {
    // The first of three pairs that differs decides, by second minus first: 3 - 5 = -2, and 9 - 7
    // = 2 after two equal pairs. A negative result puts the larger key first.
    EXPECT_EQ(HomeSortFilter::Sort(5, 3, 1, 9, 1, 9), -2);
    EXPECT_EQ(HomeSortFilter::Sort(1, 1, 2, 2, 7, 9), 2);
    // The difference, 4294967295, doesn't fit into 32 bits, so a plain int subtraction would
    // overflow; only the sign is asked for.
    EXPECT_LT(HomeSortFilter::Sort(INT32_MAX, INT32_MIN, 0, 0, 0, 0), 0);
    EXPECT_GT(HomeSortFilter::Sort(INT32_MIN, INT32_MAX, 0, 0, 0, 0), 0);
}
