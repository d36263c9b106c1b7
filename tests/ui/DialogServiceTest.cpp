#include "engine/Driver.h"
#include "framework/TimeBase.h"
#include "tests/support/WorldTest.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputMask.h"
#include "ui/OnlyKey.h"
#include "ui/OpenWindow.h"

using engine::Bind;
using engine::Driver;

namespace {

class DialogService : public WorldTest {
protected:
    DialogService() {
        Quon::TimeBase::Init();
        world.SetTargetFrameRate(60);
        dialog = engine::Build<HomeUIDialog>();
        dialog->Init();
        dialog->Object()->SetActive(false);
        mask = engine::Build<InputMask>();  // above it, as a server error puts the system's dialog
        mask->Object()->Add<engine::Canvas>()->order = std::numeric_limits<int>::max();
        owner = engine::SceneObject::Make("owner");
    }
    engine::Action Tell(const char* name) {
        return Bind(owner, [this, name] { told += name; });
    }
    void Ask(const char* word) {
        dialog->OpenMessageSingleDialogAfterCloseMessage("", word, word, Tell(word));
        StepSeconds(0.5);
    }
    void Press(const char* name) {
        EXPECT_TRUE(Driver::Press(name)) << name << '\n' << Driver::Describe();
        StepSeconds(0.5);
    }
    std::string Told() { return std::exchange(told, ""); }

    HomeUIDialog* dialog;
    InputMask* mask;
    engine::SceneObject* owner;
    std::string told;
};

TEST_F(DialogService, WhoeverAsksIsAnswered) {
    Ask("retry");
    Ask("lost");
    Ask("lost");  // the same once more
    Press("lost");
    EXPECT_EQ(Told(), "lost");
    Press("retry");
    EXPECT_EQ(Told(), "retry");
    EXPECT_FALSE(dialog->IsOpen());

    // Nobody waits any more for the answer of one who has gone.
    Ask("gone");
    engine::DestroyNow(owner);
    owner = engine::SceneObject::Make("next owner");
    Ask("next");
    Press("next");
    EXPECT_FALSE(dialog->IsOpen()) << Driver::Describe();

    Ask("left");
    Ask("open");
    dialog->CloseAll(Tell("closed"));
    StepSeconds(0.5);
    EXPECT_FALSE(dialog->IsOpen());
    EXPECT_EQ(Told(), "nextclosed");
}

TEST_F(DialogService, AWindowsOnlyKeyCanBePressedWithoutAFinger) {
    EXPECT_FALSE(PressOnlyKey());
    dialog->OpenMessageDoubleDialogAfterCloseMessage("", "which?", "yes", Tell("yes"), "no", Tell("no"));
    StepSeconds(0.5);
    EXPECT_FALSE(PressOnlyKey());
    Press("no");
    Ask("read");
    EXPECT_TRUE(PressOnlyKey());
    StepSeconds(0.5);
    EXPECT_EQ(Told(), "noread");
}

TEST_F(DialogService, NobodyAnswersWhatHeHasNotSeen) {
    engine::Dispatcher::Post([this] {
        dialog->OpenMessageSingleDialog("", "retry", "retry", Bind(owner, [this] {
                                            told += "retry";
                                            dialog->CloseMessageDialog();
                                        }));
    });
    Step();
    dialog->OnBackKey();
    StepSeconds(0.5);
    EXPECT_EQ(Told(), "");
    Press("retry");
    EXPECT_EQ(Told(), "retry");
    EXPECT_FALSE(dialog->IsOpen());
}

TEST_F(DialogService, TheNextOneMayOpenBeforeTheFirstCloses) {
    dialog->OpenMessageSingleDialog(
        "", "first", "first", Bind(owner, [this] {
            dialog->OpenMessageSingleDialogAfterCloseMessage("", "second", "second", Tell("second"));
            dialog->CloseMessageDialog(Tell("closed "));
        }));
    EXPECT_TRUE(dialog->IsOpen()) << "or a notice of the same frame would tell the same again";
    StepSeconds(0.5);
    Press("first");
    EXPECT_EQ(Told(), "closed ");
    Press("second");
    EXPECT_EQ(Told(), "second");
    EXPECT_FALSE(dialog->IsOpen()) << "the first was answered";

    Ask("third");
    EXPECT_TRUE(Driver::Press("third"));
    StepSeconds(0.1);
    Ask("while it closes");
    Press("while it closes");
    EXPECT_EQ(Told(), "thirdwhile it closes");
}

TEST_F(DialogService, TheNewestLiesAboveAllThatIsOpen) {
    auto* later = engine::Build<HomeUIDialog>();  // it hangs above the first
    later->Init();
    later->OpenMessageSingleDialogAfterCloseMessage("", "below", "below", Tell("below"));
    StepSeconds(0.5);
    Ask("above");
    EXPECT_FALSE(Driver::Press("below"));
    Press("above");
    Press("below");
    EXPECT_EQ(Told(), "abovebelow");
}

TEST_F(DialogService, AQuestionThatIsTakenAwayWasAnsweredNo) {
    dialog->OpenMessageDoubleDialogAfterCloseMessage("", "sure?", "yes", Tell("yes"), "no", Tell("no"));
    StepSeconds(0.5);
    Ask("notice");
    OpenWindow::TakeAwayAll();
    EXPECT_EQ(Told(), "no");
    EXPECT_FALSE(dialog->IsOpen());
    StepSeconds(0.5);
    EXPECT_FALSE(OpenWindow::Uppermost());
}

TEST_F(DialogService, ALockWaitsForTheAnswer) {
    const InputMask::Lock lock(InputMask::LockType::ConnectingImage);
    Ask("stop?");
    mask->LockInput(InputMask::LockType::NoneImage);
    Press("stop?");
    EXPECT_EQ(Told(), "stop?");
    EXPECT_TRUE(mask->IsMaskActive());
    mask->UnlockInput();
    Ask("hidden");
    EXPECT_FALSE(mask->IsMaskActive());
    dialog->Object()->SetActive(false);
    Step();
    EXPECT_EQ(mask->NowLockType(), InputMask::LockType::ConnectingImage);
    EXPECT_TRUE(mask->IsMaskActive()) << "whoever hides a dialog ends its question";
}

TEST_F(DialogService, AKeyClosesOnlyItsOwn) {
    dialog->OpenMessageDoubleDialog("", "terms", "yes", Tell("yes"), "no", Tell("no"), 0, DialogKey::ChatTerm);
    StepSeconds(0.5);
    Ask("error");
    dialog->CloseMessageDialog(DialogKey::ChatTerm, Tell("closed "));
    StepSeconds(0.5);
    Press("error");
    EXPECT_EQ(Told(), "closed error");
    EXPECT_FALSE(dialog->IsOpen());
    dialog->CloseMessageDialog(DialogKey::ChatTerm, Tell("never"));
    dialog->CloseMessageDialog(Tell("never"));
    EXPECT_EQ(Told(), "");
}

TEST_F(DialogService, AQuestionGoesWithWhoAskedIt) {
    const auto ask = [this] {
        dialog->OpenMessageDoubleDialog("", "buy?", "yes", Tell("yes"), "no", Tell("no"));
        return dialog->Asked();
    };
    HomeUIDialog::Question question = ask();
    question.Withdraw();
    StepSeconds(0.5);
    EXPECT_FALSE(dialog->IsOpen()) << "before it showed";
    question = ask();
    StepSeconds(0.5);
    Ask("notice");
    question = {};
    Press("notice");
    EXPECT_FALSE(dialog->IsOpen()) << "covered";
    question = ask();
    StepSeconds(0.5);
    question = {};
    dialog->OpenMessageSingleDialogAfterCloseMessage("", "sold out", "ok", Tell(" ok"));
    StepSeconds(0.5);
    question.Withdraw();
    Press("ok");
    EXPECT_EQ(Told(), "notice ok");
}

TEST_F(DialogService, APurchaseIsAskedForOnceAndAWarningLooksLikeOne) {
    dialog->SetShopDialogCallback(
        "buy",
        Bind(owner,
             [this] {
                 told += "buy ";
                 dialog->OpenMessageSingleDialogAfterCloseMessage(
                     "", "It can't be sold again.", "understood", Tell("ok"), 0, true);
             }),
        "no", Tell("no"));
    dialog->OpenShopSingleDialog("Sword", "One of them?", "Gold", "100", "90", nullptr, nullptr, 0);
    StepSeconds(0.5);
    EXPECT_FALSE(Driver::Shows("alertIcon"));
    Press("buy");
    EXPECT_TRUE(Driver::Shows("alertIcon"));
    Press("understood");
    EXPECT_EQ(Told(), "buy ok");
    EXPECT_FALSE(dialog->IsOpen()) << Driver::Describe();
}

TEST_F(DialogService, ATextStaysUntilItIsAccepted) {
    InputMask::Lock asked;
    dialog->SetInputMessageCallbak(
        Bind(owner,
             [&](const std::string& text) {
                 told += text;
                 asked = InputMask::Lock(InputMask::LockType::ConnectingImage);
                 if (text == "good") dialog->CloseMessageDialog();
             }),
        Tell("cancel"));
    dialog->OpenInputMessage("title", "bottom", "bad", "", 10);
    StepSeconds(0.5);
    Press("yesButton");
    EXPECT_FALSE(Driver::Press("yesButton")) << "it is already on its way";
    asked.Release();
    EXPECT_TRUE(Driver::Type("inputField", "good"));
    Press("yesButton");
    EXPECT_EQ(Told(), "badgood");
    EXPECT_FALSE(dialog->IsOpen());
}

}  // namespace
