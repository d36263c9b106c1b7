#pragma once

#include <optional>

#include "home/town/HomeUIManager.h"
#include "home/town/SceneHome.h"
#include "tests/support/PlayTest.h"
#include "tests/support/Transcript.h"

namespace localworld {
struct Account;
}

/// The game as it stands in the town.
///
///   ASSERT_TRUE(ToTown());
///   home->ToLoginBonus();
///   ASSERT_TRUE(Settle<HomeSystemLoginBonusCtrl>());
///   EXPECT_TRUE(Driver::Shows("Day 1"));
/// With OSTRAVINS_SHOTS=DIR it writes a picture there of whatever it waited for.
class TownTest : public PlayTest {
protected:
    testing::AssertionResult ToTown();
    /// With other things than a new player has.
    testing::AssertionResult ToTownWith(const std::function<void(localworld::Account&)>& change);
    /// With that he has another job, good weapons, feats, and the whole world on his map.
    static void PlayForLong(localworld::Account& player);
    /// What the game server has of him; the game learns of it when it asks again.
    void Change(const std::function<void(localworld::Account&)>& change);
    /// What greets the player on arrival was looked at.
    testing::AssertionResult CloseNotices();
    /// That screen is in front and awaits the player.
    template <class Screen>
    testing::AssertionResult Settle(double seconds = 10) {
        return Until([this] { return home->GetUIManager()->IsCurCtrlType<Screen>() && IsSettled(); }, seconds);
    }
    /// Nothing is on its way, and the player may touch.
    bool IsSettled() const;
    /// Waits until it holds; tells what showed when it never did.
    testing::AssertionResult Until(const std::function<bool()>& holds, double seconds = 10);
    /// As a finger would, as soon as it can; tells what showed when it never could.
    testing::AssertionResult Press(std::string_view nameOrText);
    /// The name of what is in front.
    static std::string Screen();
    /// What that part of each row says, from the first that shows: "Mira, Bors".
    static std::string Rows(const std::string& list, const std::string& part);
    /// And what it opens or moves has come to rest.
    testing::AssertionResult PressAndWait(std::string_view nameOrText);
    /// As TextsOf, with what is chosen and what is switched off: "[All] | Swords | Sword | Lv. 4 | (Sell)".
    static std::string StateOf(std::string_view name);
    /// What its pictures are called, in the order of its parts: "Iron sword, Ring".
    static std::string PicturesOf(std::string_view name);
    /// Each choice of a filter by itself, with the numbers of what passes it: "Kind: Attack 1 Defence 12,11; ".
    static std::string Passing(const engine::SceneObject& panel,
                               const std::function<std::vector<std::int64_t>()>& listed);
    /// By its number.
    static bool IsHeard(std::uint32_t sound);
    /// All that was heard since it was last asked, in its order, without music: "1100120 x2, 1100090".
    std::string Heard(bool withPresses = false);
    /// In the chat, whose rules he has read.
    testing::AssertionResult Say(const std::string& text);

    /// From now on all that he sees is held against tests/play/screens/NAME.txt, whenever the town is at rest.
    void Record(const std::string& name);
    void StepSeconds(double seconds);
    void TearDown() override;

    /// Only with OSTRAVINS_SHOTS, also by itself.
    void SavePicture();

    SceneHome* home = nullptr;

private:
    void NoteScreen();
    int pictures = 0;
    engine::Ref<engine::SceneObject> ears;
    std::optional<Transcript> record;
    std::string lastPress;  // since the last note
};
