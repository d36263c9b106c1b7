#include "tests/support/TownTest.h"

#include <algorithm>

#include "engine/Canvas.h"
#include "engine/Strings.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "framework/FadeController.h"
#include "framework/SoundManager.h"
#include "gameplay_common/IconCategory.h"
#include "localworld/game/GameServer.h"
#include "tests/support/Pictures.h"
#include "tests/support/Senses.h"
#include "tests/support/Shots.h"
#include "ui/BaseToggle.h"
#include "ui/CommonUI.h"
#include "ui/InputMask.h"

namespace {

std::string Read(const engine::SceneObject& object) {
    if (!object.IsActive()) return "";
    const auto* text = object.Get<engine::Text>();
    const std::string plain = text && text->IsEnabled() ? text->PlainText() : "";
    std::string texts = engine::ReplaceAll(engine::Trim(plain), "\n", " / ");
    for (const engine::SceneObject* part : PartsOf(object))
        if (const std::string words = Read(*part); !words.empty()) texts += (texts.empty() ? "" : " | ") + words;

    bool hearsTaps = false, isOff = false;
    for (const auto& component : object.Components()) {
        if (!component->Type().pointerDown && !component->Type().pointerClick) continue;
        hearsTaps = hearsTaps || component->IsEnabled();
        isOff = isOff || !component->IsEnabled();
    }
    const auto* toggle = object.Get<engine::Toggle>();
    if (toggle && toggle->IsOn()) return "[" + texts + "]";
    return isOff && !hearsTaps && !texts.empty() ? "(" + texts + ")" : texts;
}

}  // namespace

/// Hears also what sounds while a finger is down.
class TownEars : public engine::Component {
public:
    void OnLateFrame() {
        for (const std::uint32_t sound : ears.Listen()) heard.push_back(sound);
    }
    std::string Tell(bool withPresses) {
        if (!withPresses) std::erase_if(heard, Ears::IsPress);
        std::vector<std::string> sounds;
        for (std::size_t i = 0, next; i < heard.size(); i = next) {
            for (next = i; next < heard.size() && heard[next] == heard[i];) ++next;
            sounds.push_back(std::to_string(heard[i]) + (next - i > 1 ? " x" + std::to_string(next - i) : ""));
        }
        heard.clear();
        return engine::Join(sounds, ", ");
    }

private:
    Ears ears;
    std::vector<std::uint32_t> heard;
};
REGISTER_COMPONENT(TownEars)

std::string TownTest::Heard(bool withPresses) {
    if (ears) return ears->Get<TownEars>()->Tell(withPresses);
    ears = engine::SceneObject::Make("TownEars");
    ears->Add<TownEars>()->OnLateFrame();
    ears->Get<TownEars>()->Tell(false);  // what sounded before
    return "";
}

testing::AssertionResult TownTest::ToTown() {
    Start();
    const auto result = PlayTo("Home");
    home = world.Find<SceneHome>();
    return result;
}

testing::AssertionResult TownTest::ToTownWith(const std::function<void(localworld::Account&)>& change) {
    if (auto came = ToTown(); !came) return came;
    Change(change);
    return ToTown();
}

void TownTest::PlayForLong(localworld::Account& player) {
    using enum localworld::Deed;
    constexpr std::uint32_t archer = 210100, quest = 10100;
    player.Learn(20'000);
    player.Begin(archer);
    player.golds.goldF = 1'234'567;
    player.user.gPoint = 1200, player.user.gRank = 4;
    for (const auto& [deed, what, times] : {std::tuple(QuestWon, quest, 12u), std::tuple(EnemyBeaten, 0u, 1500u),
                                            std::tuple(Upgraded, 0u, 100u), std::tuple(FriendWon, 0u, 6u)})
        player.Did(deed, what, times);
    for (const std::uint32_t weapon : {11010002, 15010002, 16010002})
        player.Give(static_cast<std::uint32_t>(Ostravins::RewardCategory::Weapon), weapon, 1, {5, 3, 8});
    for (auto& world : player.worlds) std::ranges::fill(world.maps, -1);
}

void TownTest::Change(const std::function<void(localworld::Account&)>& change) {
    local.Game().Change([&](localworld::Accounts& accounts, localworld::Town&) {
        for (const auto& account : accounts.All())
            if (!account->IsResident()) {
                change(*account);
                accounts.Save(*account);
            }
    });
}

bool TownTest::IsSettled() const {
    const CommonUI& common = *CommonUI::Instance();
    return home->GetUIManager()->IsIdleState() && !common.InputMask()->IsMaskActive() &&
           common.FadeCtrl()->IsFadeState() == FadeController::FadeState::None;
}

testing::AssertionResult TownTest::Until(const std::function<bool()>& holds, double seconds) {
    for (const Deadline deadline(seconds); deadline.IsAhead(); Step()) {
        if (!holds()) continue;
        SavePicture();
        return testing::AssertionSuccess();
    }
    return testing::AssertionFailure() << "the town showed:\n" << engine::Driver::Describe();
}

void TownTest::SavePicture() {
    const auto* test = testing::UnitTest::GetInstance()->current_test_info();  // none while the speed is measured
    SaveShot((test ? test->name() : "Town") + std::to_string(100 + pictures++));
}

bool TownTest::IsHeard(std::uint32_t sound) {
    const auto* voices = Quon::Sys::SoundManager::Instance()->GetOnMemoryVoicePool();
    for (int i = 0; i < voices->ActiveCount(); ++i)
        if (voices->AtActive(i)->ReqNo == sound) return true;
    return false;
}

std::string TownTest::Screen() {
    const engine::SceneObject* layer = engine::Driver::Find("UILayer/uiRoot");
    for (std::size_t i = layer ? layer->ChildCount() : 0; i-- > 0;)
        if (layer->Child(i)->IsActive()) return layer->Child(i)->Name();
    return "";
}

std::string TownTest::Rows(const std::string& list, const std::string& part) {
    std::string all;
    for (int row = 0;; ++row) {
        const auto* object = engine::Driver::Find(list + "/" + std::to_string(row) + "/" + part);
        if (!object) return all;
        all += (row == 0 ? "" : ", ") + object->Get<engine::Text>()->PlainText();
    }
}

testing::AssertionResult TownTest::Say(const std::string& text) {
    if (const auto pressed = Press("inputMessageButton"); !pressed) return pressed;
    engine::Input::FeedText(text);
    StepSeconds(0.1);
    engine::Input::FeedKey(engine::Key::Enter, true);
    StepSeconds(0.1);
    engine::Input::FeedKey(engine::Key::Enter, false);
    return testing::AssertionSuccess();
}

testing::AssertionResult TownTest::CloseNotices() {
    return Until(
        [this] {
            StepSeconds(0.5);
            for (const char* window : {"HomeCampeignBonus", "HomeLoginBonus", "HomeAnnounce", "ReleaseEffectUI"})
                if (engine::Driver::Shows(window)) return engine::Driver::Back(), false;
            return IsSettled();
        },
        30);
}

std::string TownTest::StateOf(std::string_view name) {
    const engine::SceneObject* object = engine::Driver::Find(name);
    return object ? Read(*object) : "it doesn't show";
}

std::string TownTest::Passing(const engine::SceneObject& panel,
                              const std::function<std::vector<std::int64_t>()>& listed) {
    const engine::SceneObject& rows = *panel.Find("bg/scrollRect/Viewport/Content");
    std::string text;
    for (std::size_t i = 0; i < rows.ChildCount(); ++i) {
        if (!rows.Child(i)->IsActiveSelf()) continue;
        text += TextsOf(*rows.Child(i)->Find("title")) + ":";
        for (BaseToggle* choice : rows.Child(i)->AllInChildren<BaseToggle>()) {
            choice->SetIsOn(true);
            const std::vector<std::int64_t> ids = listed();
            choice->SetIsOn(false);
            if (ids.empty()) continue;
            text += " " + TextsOf(*choice->Object());
            for (const std::int64_t id : ids) text += (id == ids.front() ? " " : ",") + std::to_string(id);
        }
        text += "; ";
    }
    return text;
}

std::string TownTest::PicturesOf(std::string_view name) {
    const engine::SceneObject* object = engine::Driver::Find(name);
    return object ? ::PicturesOf(*object) : "";
}

void TownTest::Record(const std::string& name) {
    record.emplace(name);
    NoteScreen();
}

void TownTest::NoteScreen() {
    if (!record || !home || world.Find<SceneHome>() != home || !IsSettled()) return;
    if (Screen() == "HomeMainUI") return;  // the hall has texts of its own
    record->NoteNews(Screen() + (lastPress.empty() ? "" : ", " + lastPress));
    lastPress.clear();
}

void TownTest::StepSeconds(double seconds) {
    PlayTest::StepSeconds(seconds);
    NoteScreen();
}

void TownTest::TearDown() {
    NoteScreen();
    if (record) EXPECT_EQ(record->Changes(), "");
    PlayTest::TearDown();
}

testing::AssertionResult TownTest::Press(std::string_view nameOrText) {
    if (record) StepSeconds(0.5);  // what he sees before comes to rest
    lastPress = nameOrText;
    auto result = Until([nameOrText] { return engine::Driver::Press(nameOrText); }, 3);
    return result ? result : result << "\nnobody could press " << nameOrText;
}

testing::AssertionResult TownTest::PressAndWait(std::string_view nameOrText) {
    auto result = Press(nameOrText);
    StepSeconds(0.6);
    return result;
}
