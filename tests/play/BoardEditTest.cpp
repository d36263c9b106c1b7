/*
 * Drives the action board with fed touches, once as the battle uses it and once as the town does.
 * Open goes to the town, makes the board, fills it with skills and portable items and keeps what
 * the board hands back. The tests then carry buttons with Carry, which finds them through Place,
 * and press decideButton. In battle the result is read from the callback, in the town from the
 * launchers in the client's database. Open must run before the other helpers, since they read the
 * board and the skill list it sets.
 */
#include "battle/menus/board/BoardEditUI.h"

#include "battle/menus/board/BoardEditButton.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Input.h"
#include "engine/List.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "tests/support/TownTest.h"
#include "tests/support/Transcript.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"

namespace {

using engine::Driver;

/// The action board over the town, with what the player has.
class BoardEditTest : public TownTest {
protected:
    // Leaves the board open with its lists laid out. The same skill list goes to the board and
    // into skills, so an index reported by the board can be looked up here.
    void Open(BoardEditUI::BoardType type) {
        ASSERT_TRUE(ToTown());
        ASSERT_TRUE(CloseNotices());
        ui = engine::Resources::Load<engine::Template>("UI/BoardEdit/BoardEdit2")
                 ->Make<BoardEditUI>(CommonUI::Instance()->GetFixedUiRoot());
        ui->Init();
        ui->SetSpriteDatas(home->SkillIconScriptable(), nullptr, home->ConsumptionIconScriptable());
        const auto datas =
            BoardEditUI::CreateButtonActionDatasFromAPIResponse(*BattleSceneManager::TableAccessorManager(), {});
        // A board has four shortcut places, so five skills leave at least one for Free to find.
        ASSERT_GE(datas.skillList.size(), 5u);
        skills = datas.skillList;
        ui->DataSetup(datas.skillList, datas.portableList, datas.shortCuts);
        // told changes when the board calls back, so it is worth reading only after decideButton.
        ui->Open(type, engine::Bind(&owner, [this](const BoardEditUI::ShortCuts& edited) { told = edited; }));
        StepSeconds(0.3);
    }
    // Gives the middle of a button as a touch position. A skill's name can stand both in the
    // scroll list and on a shortcut, and the one in the list wins. Corners 0 and 2 lie opposite
    // each other: (100, 40) and (180, 120) give (140, 80).
    static engine::Vec2 Place(std::string_view name) {
        const engine::SceneObject* object = Driver::Find(name);
        for (const auto* button : Driver::Find("skillScrollView")->AllInChildren<BoardEditButton>())
            if (!button->IsEmpty() && button->SkillData()->Name == name) object = button->Object();  // not its shortcut
        engine::Vec3 corners[4];
        object->WorldCorners(corners);
        return engine::Vec2(corners[0] + corners[2]) * 0.5f;
    }
    /// Held until it lifts, then carried there.
    void Carry(std::string_view from, std::string_view to, std::string_view over = "") {
        // Both ends are measured before the finger goes down, so nothing that moves during the
        // carrying shifts the goal.
        const engine::Vec2 start = Place(from), end = Place(to);
        engine::Input::FeedTouch(0, start, engine::TouchPhase::Began);
        StepSeconds(0.6);
        // A stop on the way, to show that a button merely passed over is not the one dropped on.
        if (!over.empty()) {
            engine::Input::FeedTouch(0, Place(over), engine::TouchPhase::Moved);
            StepSeconds(0.1);
        }
        engine::Input::FeedTouch(0, end, engine::TouchPhase::Moved);
        StepSeconds(0.1);
        engine::Input::FeedTouch(0, end, engine::TouchPhase::Ended);
        StepSeconds(0.1);
    }
    // Takes the first skill in list order whose id is on no shortcut at this moment, or an empty
    // name if all are laid. The answer changes after each Carry, so it has to be asked for anew.
    std::string Free() const {
        for (std::size_t i = 0; i < skills.size(); ++i)
            if (std::ranges::none_of(
                    ui->GetAfterShortCutDatas(), [&](const auto& shortCut) { return shortCut.Id == skills[i]->Id; }))
                return skills[i]->Name;
        return "";
    }
    struct Owner : engine::Referable {
    } owner;
    BoardEditUI* ui = nullptr;
    BattleActionButtonDatas skills;
    BoardEditUI::ShortCuts told;
};

TEST_F(BoardEditTest, AHeldSkillTellsOfItselfAndIsCarriedToAShortcut) {
    Open(BoardEditUI::BoardType::Battle);
    const std::string wanted = Free();
    ASSERT_NE(wanted, "");
    // Kept from before the first Carry, for the comparison with told at the end.
    const auto before = ui->GetAfterShortCutDatas();
    const auto buttons = Driver::Find("skillScrollView")->AllInChildren<BoardEditButton>();
    EXPECT_EQ(buttons.size(), skills.size());
    for (const auto* button : buttons)
        EXPECT_EQ(button->Object()->Find("button/skillGaugeImage")->IsActive(), button->SkillData()->IsSetShortCut)
            << "grey is what lies on a shortcut";

    StepSeconds(0.5);
    Transcript transcript("board");
    transcript.Note("Board");
    // The last row clears both ailments, so the carrying below starts on a board that is neither
    // sealed nor silent.
    const struct {
        const char* title;
        bool isSealed, isSilent;
    } ailments[] = {{"Sealed", true, false}, {"Silent", false, true}, {"Well again", false, false}};
    for (const auto& [title, isSealed, isSilent] : ailments) {
        ui->SetSeal(isSealed);
        ui->SetSilence(isSilent);
        ui->ChangeSeal();
        transcript.Note(title);
    }
    const std::pair<std::string, const char*> words[] = {
        {wanted, "Flame blade | A spell that sets the air before you on fire, 120% power. | 15 | 1 | Cool time"},
        {"Potion", "Potion | Heals 300 HP."}};
    for (const auto& [held, told] : words) {
        engine::Input::FeedTouch(0, Place(held), engine::TouchPhase::Began);
        // Much shorter than the 0.6 seconds in Carry, and the finger stays where it is: the window
        // must be up by now and go when the finger lifts.
        StepSeconds(0.25);
        EXPECT_TRUE(Driver::Shows("PressUpWindow")) << Driver::Describe();
        EXPECT_EQ(TextsOf("PressUpWindow"), told);
        transcript.Note(held + " held");
        engine::Input::FeedTouch(0, Place(held), engine::TouchPhase::Ended);
        StepSeconds(0.1);
        EXPECT_FALSE(Driver::Shows("PressUpWindow"));
    }

    // With a, b, c, d on the shortcuts and W wanted, the first carry gives a, W, c, d. The second
    // takes a from place 0 past place 2 to place 1 and swaps, giving W, a, c, d. The third drops W
    // where it came from and changes nothing.
    Carry(wanted, "shortCutButtons1");
    Carry("shortCutButtons0", "shortCutButtons1", "shortCutButtons2");
    Carry("shortCutButtons0", "shortCutButtons0");  // and back
    for (int i = 0; i < 4; ++i) {
        const std::string place = "shortCutButtons" + std::to_string(i);
        EXPECT_FALSE(Driver::Shows(place + "/button/skillGaugeImage")) << place << " stays grey";
    }
    StepSeconds(0.5);
    transcript.Note("Edited");
    const auto lay = [&](const char* title, const std::string& what, const char* where) {
        Carry(what, where);
        StepSeconds(0.5);
        transcript.Note(title);
    };
    lay("A potion is laid", "Potion", "shortCutButtons3");
    // The wanted skill lies on a shortcut by now, so this is a different one.
    const std::string other = Free();
    lay("Something else takes its place", other, "shortCutButtons3");
    lay("That lies there already", other, "shortCutButtons2");
    // Sealed only for the last carry; the ones before need a board that accepts changes.
    ui->SetSeal(true);
    ui->ChangeSeal();
    lay("Nothing takes the place of what is sealed", "Potion", "shortCutButtons3");
    EXPECT_EQ(transcript.Changes(), "");
    ASSERT_TRUE(Press("decideButton"));
    EXPECT_FALSE(ui->IsOpen());
    // The swap from above: what lay first is now second, and the wanted skill is first.
    EXPECT_EQ(told[1].Id, before[0].Id);
    EXPECT_EQ(skills[static_cast<std::size_t>(told[0].IndexAtSourceList)]->Name, wanted);
}

TEST_F(BoardEditTest, TheTownsBoardIsSaved) {
    KeepLedger("board");
    Open(BoardEditUI::BoardType::Home);
    const auto before = ui->GetAfterShortCutDatas();
    Carry("shortCutButtons0", "shortCutButtons1");
    ASSERT_TRUE(Press("decideButton"));
    // Unlike the battle's board, this one is given time to close after the press.
    ASSERT_TRUE(Until([this] { return !ui->IsOpen(); }));
    engine::List<Ostravins::WebApi::Container::Launcher> launchers;
    Ostravins::Database::ClientDatabase::MyAccount()->GetLaunchers(launchers);
    // The account may hold several launchers, so one match is enough. Ids 7, 9 at the start must
    // be saved as 9, 7 in a launcher of four.
    EXPECT_TRUE(std::ranges::any_of(launchers, [&](const auto& launcher) {
        return launcher.sID.size() == 4 && launcher.sID[0] == before[1].Id && launcher.sID[1] == before[0].Id;
    }));
}

}  // namespace
