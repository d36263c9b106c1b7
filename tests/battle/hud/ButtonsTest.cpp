#include "battle/menus/SkillListItem.h"
#include "battle/menus/buttons/BattleMenuButton.h"
#include "battle/menus/buttons/SkillButton.h"
#include "battle/menus/buttons/SkillPanel.h"
#include "engine/Driver.h"
#include "tests/support/WorldTest.h"

namespace {

using engine::Driver;
using Status = SkillButton::Status;

/// A button that writes down what it asks for.
class ButtonsTest : public WorldTest {
protected:
    SkillButton* Make(BattleActionButtonData data) {
        auto* button = engine::Build<SkillButton>();
        button->SetSkillInfo(std::make_shared<BattleActionButtonData>(std::move(data)), false, nullptr, nullptr, 1);
        button->SetPushAction(
            engine::Bind(
                &owner,
                [this](SkillButton*, std::uint32_t playerId) { said.push_back("use on " + std::to_string(playerId)); }),
            engine::Bind(&owner, [this](SkillButton*) {
                said.push_back("item");
                return accepts;
            }));
        button->SetFlickAction(engine::Bind(&owner, [this](int) { said.push_back("flick"); }));
        engine::Play(engine::Tween(button, 1e6, engine::Bind(button, [button](float) { button->UpdateLogic(); })));
        Step();
        return button;
    }
    std::vector<std::string> Press() {
        EXPECT_TRUE(Driver::Press("SkillButton/button")) << Driver::Describe();
        StepSeconds(0.3);
        return std::exchange(said, {});
    }
    using Said = std::vector<std::string>;
    struct Owner : engine::Referable {
    } owner;
    Said said;
    bool accepts = true;
};

TEST_F(ButtonsTest, ASkillIsUsedAndRecovers) {
    SkillButton* button = Make({.Id = 1, .CooldownTime = 4, .CurCooldownTime = 4, .Name = "Slash"});
    EXPECT_EQ(Press(), Said{"use on 0"});
    button->ReadySkill();
    EXPECT_EQ(Press(), Said{}) << "while it is on its way";
    button->ExecuteSkill();
    button->SealActivate();
    StepSeconds(0.1);
    button->SkillData()->CurCooldownTime = 0;
    StepSeconds(0.1);
    EXPECT_TRUE(button->IsState(Status::Standby));
    EXPECT_EQ(Press(), Said{}) << "sealed";
    button->SealInactivate();
    EXPECT_EQ(Press(), Said{"use on 0"});
}

TEST_F(ButtonsTest, AHealAsksWhomItServes) {
    SkillButton* button = Make({.Id = 1, .IsSingleTarget = true, .HealStAttribute = 5, .Name = "Heal"});
    SkillButton::ChosenAction choose;
    button->SetSingleSelectCall(
        engine::Bind(
            &owner,
            [&](SkillButton::ChosenAction chosen, std::int32_t ailments, const SkillButton::SkillParams& skill) {
                choose = chosen;
                button->SetIsPlayerTarget(true);
                said.push_back(skill.Name + " " + std::to_string(ailments));
            }),
        engine::Bind(&owner, [&] {
            button->SetIsPlayerTarget(false);
            said.push_back("close");
        }));
    EXPECT_EQ(Press(), Said{"Heal 5"});
    EXPECT_EQ(Press(), Said{"close"});
    EXPECT_EQ(Press(), Said{"Heal 5"});
    button->SetIsPlayerTarget(false);
    choose(3);
    EXPECT_EQ(said, Said{"use on 3"});
}

TEST_F(ButtonsTest, TheLastOfAnItemEndsIt) {
    SkillButton* button = Make({.ActionType = BattleActionButtonData::Type::Item, .Id = 5, .Num = 1});
    accepts = false;
    EXPECT_EQ(Press(), Said{"item"});
    EXPECT_EQ(button->SkillData()->Num, 1u) << "it was refused";
    accepts = true;
    EXPECT_EQ(Press(), Said{"item"});
    EXPECT_TRUE(button->IsState(Status::CantUse));
    EXPECT_EQ(Press(), Said{});
}

TEST_F(ButtonsTest, AFlickGoesUpwardsAndIsNoTap) {
    Make({.Id = 1});
    const auto flick = [this](engine::Vec2 way, double seconds) {
        Driver::DragOn("SkillButton/button", way, seconds);
        StepSeconds(0.3);
        return std::exchange(said, {});
    };
    EXPECT_EQ(flick({40, 150}, 0.2), Said{"flick"});
    EXPECT_EQ(flick({90, 150}, 0.2), Said{}) << "to the side";
    EXPECT_EQ(flick({0, 90}, 0.2), Said{}) << "too short";
    EXPECT_EQ(flick({0, 150}, 1.5), Said{}) << "too slow";
    EXPECT_EQ(flick({0, 40}, 0.2), Said{}) << "released over the button";
}

TEST_F(ButtonsTest, APanelOpensAtItsButtonAndClosesAtATouch) {
    SkillButton* button = Make({.Id = 1});
    auto* panel = engine::Build<SkillPanel>();
    panel->Object()->SetActive(false);
    panel->DoOpen(button);
    StepSeconds(0.3);
    EXPECT_EQ(panel->PushedSkillButton(), button);
    EXPECT_NEAR(Driver::Find("SkillPanel/baseObject")->LocalScale().x, 1, 0.01f);
    ASSERT_TRUE(Driver::Press(panel->Object())) << Driver::Describe();
    StepSeconds(0.3);
    EXPECT_FALSE(panel->Object()->IsActiveSelf());
    EXPECT_EQ(panel->PushedSkillButton(), nullptr);
}

TEST_F(ButtonsTest, ASkillsTileShowsNoMoreThanItIsAskedFor) {
    using Hide = SkillListItem::HideFlg;
    auto* tile = engine::Build<SkillListItem>();
    tile->Initialize();
    const engine::SceneObject* icon = Driver::Find("SkillListItem/skillIcon");
    for (const Hide hidden : {Hide{}, Hide::Name, Hide::Level, Hide::CoolTime, Hide::Dedicated}) {
        tile->SetSkill({.Name = "Slash",
                        .Level = 3,
                        .DedicatedType = SkillListItem::DedicatedType::Bow,
                        .CoolTime = 20,
                        .IsGrayOut = hidden == Hide::Level,
                        .HideFlg = static_cast<std::uint8_t>(hidden)});
        EXPECT_EQ(PictureOf("dedicatedImage"), hidden == Hide::Dedicated ? "it doesn't show" : "Bow");
        EXPECT_EQ(icon->Get<engine::Image>()->GetColor(), hidden == Hide::Level ? engine::Grey : engine::White);
        EXPECT_EQ(icon->LocalPosition().y == 0, hidden == Hide::Name) << "without a name it stands in the middle";
        EXPECT_EQ(Driver::Shows("Slash"), hidden != Hide::Name);
        EXPECT_EQ(Driver::Shows("levelBg"), hidden != Hide::Level);
        EXPECT_EQ(Driver::Shows("coolTimeRoot"), hidden != Hide::CoolTime);
    }
}

TEST_F(ButtonsTest, AMenuButtonRestsAfterAClick) {
    auto* button = engine::Build<BattleMenuButton>();
    button->Setup(4, engine::Bind(&owner, [this](int type, const std::any&) { said.push_back(std::to_string(type)); }));
    Step();
    button->OnUIEvent(Quon::UI::UIEventPointerClick());
    button->OnUIEvent(Quon::UI::UIEventPointerClick());
    EXPECT_EQ(std::exchange(said, {}), Said{"4"});
    StepSeconds(0.3);
    button->OnUIEvent(Quon::UI::UIEventOffline());
    button->OnUIEvent(Quon::UI::UIEventPointerClick());
    EXPECT_EQ(said, Said{});
}

}  // namespace
