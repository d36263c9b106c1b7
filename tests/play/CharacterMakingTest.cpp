#include "battle/players/AvatarGenerator.h"
#include "engine/Input.h"
#include "engine/Picture.h"
#include "home/charamake/SceneCharacterMaking.h"
#include "tests/support/PlayTest.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;
using Ostravins::Database::ClientDatabase;

/// What the tutorial does with the scene: it enters it for the name, and once more for the character.
class CharacterMakingTest : public PlayTest {
protected:
    SceneCharacterMaking* Enter() {
        world.LoadScene("CharacterMaking");
        Step(3);
        return world.Find<SceneCharacterMaking>();
    }
    testing::AssertionResult Until(const std::function<bool()>& holds) {
        if (world.StepUntil(holds, 900)) return testing::AssertionSuccess();
        return testing::AssertionFailure() << Driver::Describe();
    }
    testing::AssertionResult Press(const char* name) {
        return Until([name] { return Driver::Press(name); });
    }
    static Ostravins::WebApi::Container::UserMain User() {
        Ostravins::WebApi::Container::UserMain user;
        ClientDatabase::MyAccount()->GetUserMain(user);
        return user;
    }
    void Shoot(const char* name) {
        if (const char* to = std::getenv("SHOTS")) engine::Picture::Save(std::string(to) + "/" + name + ".png");
    }
};

TEST_F(CharacterMakingTest, ANameAndLooksAreChosenAndKept) {
    Start();
    ASSERT_TRUE(PlayTo("Home"));
    SceneCharacterMaking* scene = Enter();
    ASSERT_TRUE(scene);
    scene->OpenNameEdit();
    ASSERT_TRUE(Until([] { return Driver::Type("inputField", "<b>Mira"); }));
    Shoot("charamake-name");
    ASSERT_TRUE(Press("inputDialog/baseRect/contentRect/button"));
    ASSERT_TRUE(Until([&] { return scene->IsFinishEditName(); }));
    const std::string name = User().uName;
    EXPECT_EQ(name, "Mira");

    scene = Enter();
    ASSERT_TRUE(scene);
    scene->StartRoutine(scene->Initialize());
    ASSERT_TRUE(Press("jobSelect/rightButton"));
    Shoot("charamake-job");
    ASSERT_TRUE(Press("jobSelect/okButton"));
    ASSERT_TRUE(Until([&] { return world.Find<AvatarGenerator>(); }));
    const auto turned = [this] { return world.Find<AvatarGenerator>()->Object()->Forward().x; };
    const float before = turned();
    ASSERT_TRUE(Until([] { return Driver::DragOn("playerDragCollider", {120, 0}); }));
    EXPECT_GT(std::abs(turned() - before), 0.1f);
    ASSERT_TRUE(Press("Female"));
    Shoot("charamake-gender");
    ASSERT_TRUE(Press("nextButton"));
    ASSERT_TRUE(Press("optionGroups1/toggle1"));
    ASSERT_TRUE(Press("optionGroups2/toggle2"));
    Shoot("charamake-hair");
    const auto isAtHair = [] { return Driver::Shows("optionGroups1/toggle1"); };
    StepSeconds(0.5);
    engine::Input::FeedKey(engine::Key::Back, true);
    Step();
    scene->UpdateLogic();  // as the tutorial does
    engine::Input::FeedKey(engine::Key::Back, false);
    ASSERT_TRUE(Until([&] { return !isAtHair(); })) << "a page back";
    StepSeconds(0.5);
    ASSERT_TRUE(Press("nextButton"));
    ASSERT_TRUE(Until(isAtHair));
    StepSeconds(0.5);
    for (const char* page : {"Eyes", "Play", "These looks?"}) {
        ASSERT_TRUE(Press("nextButton"));
        ASSERT_TRUE(Until([page] { return Driver::Shows(page); }));
        StepSeconds(0.3);  // a button takes no second click at once
    }
    Shoot("charamake-decision");
    ASSERT_TRUE(Press("decideButton"));
    ASSERT_TRUE(Until([&] { return scene->IsFinishCharacterMaking(); }));
    EXPECT_EQ(User().uName, name);
    EXPECT_EQ(User().geID, 2u);
    EXPECT_EQ(User().hID, 202u);
    EXPECT_EQ(User().hcID, 3u);
}

}  // namespace
