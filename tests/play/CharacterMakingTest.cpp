#include "battle/players/AvatarGenerator.h"
#include "engine/Animation.h"
#include "engine/Input.h"
#include "home/charamake/SceneCharacterMaking.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"
#include "ui/CommonUI.h"
#include "ui/PageIndexer.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;
using Ostravins::Database::ClientDatabase;

/// What the tutorial does with the scene: it enters it for the name, and once more for the character.
class CharacterMakingTest : public TownTest {
protected:
    SceneCharacterMaking* Enter() {
        CommonUI::Instance()->HomeCommonDestroy();  // he has never been in the town
        world.LoadScene("CharacterMaking");
        Step(3);
        return world.Find<SceneCharacterMaking>();
    }
    static Ostravins::WebApi::Container::UserMain User() {
        Ostravins::WebApi::Container::UserMain user;
        ClientDatabase::MyAccount()->GetUserMain(user);
        return user;
    }
};

TEST_F(CharacterMakingTest, ANameAndLooksAreChosenAndKept) {
    ASSERT_TRUE(ToTown());
    KeepLedger("character_making");
    SceneCharacterMaking* scene = Enter();
    ASSERT_TRUE(scene);
    scene->OpenNameEdit();
    ASSERT_TRUE(Until([] { return Driver::Type("inputField", "<b>Miranda"); }));
    ASSERT_TRUE(Press("inputDialog/baseRect/contentRect/button"));
    StepSeconds(0.5);
    EXPECT_EQ(StateOf("inputDialog"), "Your name | Others will call you by it. | Up to 8 characters | Miran | OK")
        << "cut by the press, which therefore decides nothing";
    ASSERT_TRUE(Driver::Type("inputField", "<b>Mira"));
    for (int times = 0; times < 2; ++times) {  // the first ends the typing
        for (const bool isDown : {true, false}) engine::Input::FeedKey(engine::Key::Enter, isDown);
        StepSeconds(0.2);
    }
    ASSERT_TRUE(Until([&] { return scene->IsFinishEditName(); }));
    const std::string name = User().uName;
    EXPECT_EQ(name, "Mira");

    scene = Enter();
    ASSERT_TRUE(scene);
    Heard();
    scene->StartRoutine(scene->Initialize());
    ASSERT_TRUE(Until([] { return Driver::Shows("jobSelect/okButton"); }));
    StepSeconds(0.5);
    Transcript transcript("character_making");
    transcript.Note("A warrior?");
    EXPECT_EQ(StateOf("CharacterMaking/root"),
              "Choose a job | Warrior | Strong with swords, and hard to bring down. | ◀ | ▶ | You can change your job "
              "later. | OK");
    for (const char* button : {"jobSelect/leftButton", "jobSelect/rightButton"}) ASSERT_TRUE(PressAndWait(button));
    EXPECT_EQ(StateOf("view/nameText"), "Warrior") << "round and back";
    ASSERT_TRUE(Press("jobSelect/rightButton"));
    StepSeconds(0.15);
    ASSERT_TRUE(PressAndWait("jobSelect/leftButton")) << "while it still slides";
    transcript.Note("Or an archer?");
    for (const auto& [distance, job] : {std::pair(-150.0f, "Mage"), {150.0f, "Archer"}}) {
        ASSERT_TRUE(Driver::DragOn("flickSelecter", {distance, 0}, 0.1));
        StepSeconds(0.6);
        EXPECT_EQ(StateOf("view/nameText"), job) << "by a flick";
    }
    EXPECT_EQ(StateOf("CharacterMaking/root"),
              "Choose a job | Archer | Hits from far away. | ◀ | ▶ | You can change your job later. | OK");
    EXPECT_EQ(PicturesOf("CharacterMaking/root"), "job_210100, page, page now, page");
    ASSERT_TRUE(Press("jobSelect/okButton"));
    ASSERT_TRUE(Until([&] { return world.Find<AvatarGenerator>(); }));
    StepSeconds(0.5);
    transcript.Note("An archer");
    StepSeconds(3);
    ASSERT_TRUE(PressAndWait("backButton"));
    EXPECT_GT(world.Find<PageIndexer>()->GetCanvasGroupAlpha(), 0.5f) << "the dots have gone meanwhile";
    transcript.Note("Thinks again");
    ASSERT_TRUE(Press("jobSelect/okButton"));
    ASSERT_TRUE(Until([&] { return world.Find<AvatarGenerator>(); }));
    StepSeconds(0.5);
    EXPECT_EQ(StateOf("CharacterMaking/root"),
              "Choose your looks | [Gender] | Hair | Skin and eyes | Voice | Gender | [Male] | Female | Back | Next");
    const auto turned = [this] { return world.Find<AvatarGenerator>()->Object()->Forward().x; };
    const float before = turned();
    ASSERT_TRUE(Until([] { return Driver::DragOn("playerDragCollider", {120, 0}); }));
    EXPECT_GT(std::abs(turned() - before), 0.1f);
    ASSERT_TRUE(PressAndWait("Female"));
    transcript.Note("A woman");
    EXPECT_TRUE(world.Find<AvatarGenerator>()->Object()->Get<engine::Animator>()->controller.ends_with("Wom"))
        << "she moves like one";
    ASSERT_TRUE(PressAndWait("nextButton"));
    transcript.Note("Hair");
    EXPECT_EQ(StateOf("CharacterMaking/root"),
              "Choose your looks | Gender | [Hair] | Skin and eyes | Voice | Hair style | Hair colour | [] | [] | Back "
              "| Next");
    EXPECT_EQ(PicturesOf("CharacterMaking/root"), "Bob, Braids, Curls, Ponytail, Long");
    ASSERT_TRUE(Press("optionGroups1/toggle1"));
    ASSERT_TRUE(Press("optionGroups2/toggle2"));
    EXPECT_TRUE(Until([] { return Driver::Find("hair_202", false) && Driver::Find("face_201", false); }))
        << "the player sees what he chose";
    StepSeconds(0.5);
    transcript.Note("Her hair");
    const auto isAtHair = [] { return Driver::Shows("optionGroups1/toggle1"); };
    StepSeconds(0.5);
    engine::Input::FeedKey(engine::Key::Back, true);
    Step();
    scene->UpdateLogic();  // as the tutorial does
    engine::Input::FeedKey(engine::Key::Back, false);
    ASSERT_TRUE(Until([&] { return !isAtHair(); })) << "a page back";
    StepSeconds(0.5);
    transcript.Note("A page back");
    ASSERT_TRUE(PressAndWait("nextButton"));
    ASSERT_TRUE(Until(isAtHair));
    std::string pages;
    for (int page = 0; page < 3; ++page) {
        ASSERT_TRUE(PressAndWait("nextButton"));  // a button takes no second click at once
        pages += StateOf("CharacterMaking/root") + "; " + PicturesOf("CharacterMaking/root") + "; ";
        transcript.Note("Page " + std::to_string(page + 3));
        if (page == 0) {
            ASSERT_TRUE(PressAndWait("optionGroups3/toggle1"));
            ASSERT_TRUE(PressAndWait("optionGroups4/toggle2"));
            transcript.Note("Her skin and eyes");
        }
        if (page == 1)
            for (const char* press : {"voicePlayButton", "Voice 5", "voicePlayButton"})
                ASSERT_TRUE(PressAndWait(press));
    }
    EXPECT_EQ(
        pages,
        "Choose your looks | Gender | Hair | [Skin and eyes] | Voice | Skin colour | Eyes | [] | [] | Back | Next; "
        "Calm, Bright, Keen, Soft, Round, Narrow, Sleepy, Sly, Bold, Merry; Choose your looks | Gender | Hair | "
        "Skin and eyes | [Voice] | Voice | [Voice 1] | Voice 2 | Voice 3 | Voice 4 | Voice 5 | Play | Back | Next; "
        "; Choose your looks | Keep this look? | Back | Done; ; ");
    ASSERT_TRUE(PressAndWait("backButton"));
    EXPECT_TRUE(Driver::Shows("voicePlayButton")) << "from the decision to the last page";
    ASSERT_TRUE(PressAndWait("nextButton"));
    EXPECT_EQ(Heard(), "1100060 x5, 2010103, 2010502, 2010501");
    ASSERT_TRUE(Press("decideButton"));
    ASSERT_TRUE(Until([&] { return scene->IsFinishCharacterMaking(); }));
    EXPECT_EQ(User().uName, name);
    EXPECT_EQ(User().geID, 2u);
    EXPECT_EQ(User().hID, 202u);
    EXPECT_EQ(User().hcID, 3u);
    EXPECT_EQ(User().jID, 210100u);
    EXPECT_EQ(transcript.Changes(), "");
}

}  // namespace
