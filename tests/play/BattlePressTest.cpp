#include <algorithm>
#include <array>
#include <optional>
#include <set>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/BattleMarker.h"
#include "battle/players/Player.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "engine/Media.h"
#include "engine/Strings.h"
#include "tests/support/BattleTest.h"
#include "tests/support/RoomTalk.h"
#include "tests/support/Transcript.h"
#include "tests/support/Witness.h"

namespace {

using engine::Driver;

/// What a finger does on something that shows.
struct Touch {
    enum class Kind { Press, Hold, FlickUp, FlickDown, Back };
    std::string path;
    int number = 0;  // among all with that path
    Kind kind = Kind::Press;

    auto operator<=>(const Touch&) const = default;
    std::string Name() const {
        static constexpr const char* kinds[]{"", " held", " flicked up", " flicked down", "back"};
        std::size_t begin = path.rfind('/') + 1;
        // A row of a list, what stands in one, and the many that are all called so: they need more of the path.
        while (begin > 2 && (std::isdigit(path[begin]) || path.substr(begin, 6) == "button" ||
                             (std::isdigit(path[begin - 2]) && path[begin - 3] == '/')))
            begin = path.rfind('/', begin - 2) + 1;
        return path.substr(begin) + (number > 0 ? " " + std::to_string(number) : "") + kinds[static_cast<int>(kind)];
    }
    bool Do() const {
        constexpr double longEnough = 0.8;
        constexpr engine::Vec2 up(0, 70);
        if (kind == Kind::Back) return Driver::Back(), true;
        if (kind == Kind::FlickUp) return Driver::DragOn(path, up);
        if (kind == Kind::FlickDown) return Driver::DragOn(path, -up);
        int before = number;
        for (engine::SceneObject* object : Driver::FreeObjects())
            if (object->Path() == path && before-- == 0)
                return Driver::Hold(object, kind == Kind::Hold ? longEnough : 0);
        return false;
    }
};
using Touches = std::vector<Touch>;

/// Does whatever can be done on a battle's screen, and on what that brings, and writes down what comes of it.
class BattlePressTest : public BattleTest {
protected:
    static bool Has(const std::string& path, const char* part) { return path.find(part) != path.npos; }
    /// All that a finger reaches.
    static Touches Reached() {
        Touches touches;
        for (const engine::SceneObject* object : Driver::FreeObjects()) {
            const std::string path = object->Path();
            if (Has(path, "slideMsgRoot")) continue;  // comes and goes by itself
            const auto alike = std::ranges::count_if(
                touches, [&](const Touch& one) { return one.path == path && one.kind == Touch::Kind::Press; });
            touches.push_back({path, static_cast<int>(alike)});
        }
        return touches;
    }
    /// A finger that stays or moves on does something else on some of them.
    static Touches WithHeld(const Touches& reached) {
        Touches touches;
        for (const Touch& touch : reached) {
            const auto add = [&](Touch::Kind kind) { touches.push_back({touch.path, touch.number, kind}); };
            const bool isItem = touch.path.ends_with("mainSlot");
            const std::size_t list = touch.path.find("scrollList/");
            const bool isInList = list != touch.path.npos;
            if (isInList && std::atoi(&touch.path[touch.path.find('/', list) + 1]) > 1) continue;  // two tell enough
            if (!IsLeftOut(touch)) touches.push_back(touch);
            if (isItem || Has(touch.path, "skillSlots") || isInList) add(Touch::Kind::Hold);
            if (isItem) add(Touch::Kind::FlickUp), add(Touch::Kind::FlickDown);
        }
        return touches;
    }
    /// What changes the battle for good, and in a world the options, which are those of a quest.
    static bool IsLeftOut(const Touch& touch) {
        return std::ranges::any_of(
            std::array{"/yesButton", "/recruitButton", "/SkillSelectWindow/bgRect/scroll", "/worldOptionBtn"},
            [&](const char* part) { return Has(touch.path, part); });
    }

    /// Nobody looks, so that a frame may last longer.
    void Rest() {
        for (int frame = 0; frame < 6; ++frame) world.Step(engine::Time::Seconds(0.1));
    }
    /// To him and on the ground.
    std::string WhatHappens() {
        std::vector<std::string> told = talk->Tell();
        if (const std::string deeds = witness->Tell(); !deeds.empty()) told.insert(told.begin(), deeds);
        if (const auto* place = world.Find<BattleMarker>())
            told.push_back(place->Object()->Get<engine::SpriteRenderer>()->sprite->Name());
        return engine::Join(told, "; ");
    }
    /// Nothing is open, and he is free.
    void ComeToRest() {
        for (int tries = 0; tries < 10; ++tries) {
            if (Own()->HaveReadyBuilding()) Own()->Wince(false);
            else if (Driver::Shows("selectPlayerTarget") && Driver::Press("Cancel")) continue;
            else if (Reached() != hud) Driver::Back();
            else if (Own()->CurState() == ::Player::State::Idle) break;
            Rest();
        }
        EXPECT_EQ(Reached().size(), hud.size()) << Driver::Describe();
        Own()->SetPosition(place);
        Own()->SetSurvivalTimeAtBattleStart(0, Battle()->GameTime());  // or luck comes with the years
    }
    /// What is open stands beside the buttons of the fight.
    bool LeavesRoom() const {
        const Touches here = Reached();
        return std::ranges::find(here, hud.back()) != here.end();
    }
    void TryAll(const Touches& way) {
        const Touches here = Reached();
        const bool isSmall = !way.empty() && LeavesRoom();
        if (!known.insert({here, Own()->HaveReadyBuilding()}).second) return;
        Touches touches = isSmall ? here : WithHeld(here);
        if (!way.empty()) {
            std::ranges::reverse(touches);  // what is switched off is switched on again
            touches.push_back({"", 0, Touch::Kind::Back});
        }
        std::string before;
        for (const Touch& touch : way) before += touch.Name() + " > ";
        for (const Touch& touch : touches) {
            if (way.empty() || Reached() != here) {
                ComeToRest();
                for (const Touch& former : way) former.Do(), Rest();
            }
            Battle()->BattleUI()->ResetSkillCoolTimeAll();
            WhatHappens();
            if (!touch.Do()) {
                transcript->Write(before + touch.Name(), {"is not there any more"});
                continue;
            }
            Rest();
            transcript->NoteNews(before + touch.Name(), WhatHappens());
            if (touch.kind == Touch::Kind::Back || way.size() > 2 || isSmall || LeavesRoom()) continue;
            Touches farther = way;
            farther.push_back(touch);
            TryAll(farther);
        }
    }

    /// With so many things in his bag.
    void Begin(const std::string& name, std::uint32_t things) {
        using enum Ostravins::RewardCategory;
        constexpr std::pair<Ostravins::RewardCategory, std::uint32_t> kinds[]{
            {Weapon, 11010002}, {ConsumableItem, 10010001}, {Material, 20010001}};
        AppDelegator::Instance()->ConfigInstance()->SetIsAgreedChatTerms(true);
        for (std::uint32_t i = 0; i < things; ++i) {
            const auto& [category, id] = kinds[i % std::size(kinds)];
            RewardUtil::RewardData thing;
            RewardUtil::GetRewardData(*Battle()->TableContainer(), id, 1, category, 1, false, false, thing);
            Battle()->BattleTreasureManager()->AddTreasure(std::array{thing});
        }
        Own()->SetPosition(place);
        Own()->IncrInvincibleCount();
        GiveFriend();
        StepSeconds(BattleSceneManager::IsWorldMode() ? 6 : 9);  // a quest has told its goal by then
        hud = Reached();
        witness.emplace(*Own());
        talk.emplace(local.Relay());
        transcript.emplace(name);
        transcript->NoteNews("Battle");
    }

    engine::Vec3 place{40, 0, 0};  // far from everybody
    std::set<std::pair<Touches, bool>> known;
    Touches hud;
    std::optional<Transcript> transcript;
    std::optional<Witness> witness;
    std::optional<RoomTalk> talk;
};

TEST_F(BattlePressTest, AllThatCanBePressedInAQuest) {
    ASSERT_TRUE(PlayToBattle());
    Begin("buttons_of_a_quest", 3);
    TryAll({});
    EXPECT_EQ(transcript->Changes(), "");
}

TEST_F(BattlePressTest, AllThatCanBePressedBesideWhatIsOpen) {
    constexpr std::array openers{"mapButton", "skillSlots1", "skillSlots2", "mainSlot held", "stampButton"};
    ASSERT_TRUE(PlayToBattle());
    Begin("buttons_beside_others", 0);
    for (const Touch& touch : WithHeld(hud)) {
        if (std::ranges::find(openers, touch.Name()) == openers.end()) continue;
        ComeToRest();
        EXPECT_TRUE(touch.Do()) << touch.Name();
        Rest();
        transcript->NoteNews(touch.Name(), WhatHappens());
        TryAll({touch});
    }
    EXPECT_EQ(transcript->Changes(), "");
}

TEST_F(BattlePressTest, AllThatCanBePressedInAWorld) {
    ASSERT_TRUE(PlayToWorld(1));
    place = Own()->Position();
    Begin("buttons_of_a_world", 1);
    TryAll({});
    EXPECT_EQ(transcript->Changes(), "");
}

}  // namespace
