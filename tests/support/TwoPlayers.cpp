/*
 * Lets two game programs play together in one test. The test's own process steps its world and
 * sends commands as lines of text; the partner's process runs Play, which hands each command to Do
 * and sends back one answer. PassTogether keeps both in step by small spans, and the waiting and
 * the way into battle are built on it. Both sides share the paced stepping, which also collects
 * the texts on screen for News.
 */
#include "tests/support/TwoPlayers.h"

#include <fmt/ranges.h>

#include <regex>
#include <set>
#include <sstream>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/players/PlayerManager.h"
#include "battle/players/RoomMembers.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/GimmickManager.h"
#include "battle/world/HitEventManager.h"
#include "engine/Canvas.h"
#include "engine/Shown.h"
#include "engine/Strings.h"
#include "home/quest/QuestShortcut.h"
#include "localworld/game/GameServer.h"

using engine::Driver;

void PacedTest::Pass(double seconds) {
    constexpr double look = 0.2;
    // What is left over stays in due for the next call, so that short spans aren't lost. At a pace
    // of 8, a step is 0.125 s: Pass(0.2) makes one step and leaves 0.075, and the next Pass(0.2)
    // makes two.
    for (due += seconds; due >= 1.0 / pace; due -= 1.0 / pace) {
        world.Step(engine::Time::Seconds(1.0 / pace));
        // Texts are gathered in passing only after News was asked once, and then about every 0.2
        // s, as not every step needs a look at the whole screen.
        if (known && (unread += 1.0 / pace) >= look) Read(), unread = 0;
    }
}

void PacedTest::Read() {
    static const std::regex numbers("[0-9]+"), prizes("# (EXP|zell).*|Material: .*");  // by lot
    for (const engine::Shown& item : engine::WhatShows()) {
        const auto* text = item.object->Get<engine::Text>();
        if (!text || item.alpha <= 0) continue;
        // Numbers become "#", so that a running count isn't news at every look. What then has
        // nothing but signs, as "12:30" has with "#:#", is left out below.
        const std::string plain = std::regex_replace(text->PlainText(), numbers, "#");
        if (plain.find_first_not_of("#:/- x") != plain.npos && !std::regex_match(plain, prizes))
            read.insert(engine::ReplaceAll(engine::Trim(plain), "\n", " / "));
    }
}

std::string PacedTest::News() {
    Read();
    std::vector<std::string> news;
    const std::set<std::string> before = known.value_or(std::set<std::string>());
    std::ranges::set_difference(read, before, std::back_inserter(news));
    // Reads the screen once more into an empty set: known becomes what stands there now, not what
    // was ever seen, so a text that goes and comes back is news again. The first call has nothing
    // to compare with and tells everything.
    read.clear();
    Read();
    known = std::exchange(read, {});
    return engine::Join(news, " | ");
}

std::string DISABLED_PartnerTest::Do(const std::string& command) {
    std::istringstream words(command);
    std::string verb;
    std::uint32_t number = 0;
    // Without a number behind the verb, number is 0.
    words >> verb >> number;
    if (verb == "home") return Start(), PlayTo("Home") ? "home" : "lost on the way home";
    if (verb == "who") return std::to_string(AppDelegator::Instance()->ConfigInstance()->ViewerID());
    if (verb == "open") return QuestShortcut::Take(firstQuest, number), "opening";
    if (verb == "join") return QuestShortcut::Join(firstQuest, number), "joining";
    if (verb == "world") return QuestShortcut::TakeWorld(number), "entering";
    if (verb == "stand") {
        const auto place = static_cast<float>(number);
        return Own()->SetPosition({place, 0, place}), "there";
    }
    if (verb == "pace") return pace = static_cast<int>(number), "done";
    if (verb == "pass") return Pass(number / 1000.0), "done";
    if (verb == "watch") {  // how that player fares, step by step
        std::set<int> states;
        // A tenth of a second, step by step. The states come out sorted and once each, so the
        // answer doesn't tell their order.
        for (int i = 0; i < pace / 10; ++i) {
            Pass(1.0 / pace);
            if (const auto* player = Battle()->PlayerManager()->GetActor(number))
                states.insert(static_cast<int>(player->CurState()));
        }
        return fmt::format("{} ", fmt::join(states, " "));
    }
    if (verb == "place") {  // where he sees that player or enemy, by its number with the type
        const auto* actor = Battle()->GetActor(number);
        return actor ? fmt::format("{} {}", actor->Position().x, actor->Position().z) : "";
    }
    if (verb == "bond")  // what he takes that player for
        return std::to_string(Battle()->PlayerManager()->GetUserInfoByViewerId(number)->FriendState());
    // Here, as for "bond" and "figure", the player must be there already, since the pointer is
    // followed unchecked; "place" answers with nothing instead.
    if (verb == "meet") return witness.emplace(*Battle()->PlayerManager()->GetActor(number)), "there he is";
    if (verb == "tell") return witness ? witness->Tell() : "nobody";
    if (verb == "figure") return Figure(*Battle()->PlayerManager()->GetActor(number));
    // The words are cut out behind the verb and its blank, so 5 fits "read " and 6 fits "press ".
    // A bare verb would make substr throw.
    if (verb == "read") return TextsOf(command.substr(5));
    if (verb == "news") return News();
    if (verb == "strike") return Strike(number) ? "struck" : "felled";
    if (verb == "fall") return FallUntil([] { return Own()->IsDead(); }) ? "fallen" : "unhurt";
    if (verb == "smash") {  // the first thing that can be
        Own()->AttackByInput(Own()->Position() + engine::Forward);
        Pass(0.1);  // only who is in the middle of it can hurt anything
        ActorBase& thing = *Battle()->GimmickManager()->GetActiveActors().front();
        Battle()->HitEventManager()->OnRiseHitEventWithoutCollision(
            number, 1, false, *Own(), thing, thing.Position(), thing.Position(),
            Ostravins::UseDamageEquipParamType::Total, 0);
        return "struck";
    }
    if (verb == "press") return Driver::Press(command.substr(6)) ? "pressed" : Driver::Describe();
    if (verb == "back") return Driver::Back(), "done";
    if (verb == "sees") return Driver::Shows(command.substr(5)) ? "yes" : "no";
    if (verb == "standing") return Battle() && Battle()->PlayerManager() ? Standing() : "no battle";
    return "what is " + command + "?";
}

void DISABLED_PartnerTest::Play() {
    // An empty command ends the partner's play.
    for (std::string command = Partner::NextCommand(); !command.empty(); command = Partner::NextCommand())
        Partner::Reply(Do(command));
}

void TwoPlayersTest::PassTogether(int milliseconds) {
    // The room's clock is in this program: in a longer span the other one would run ahead of it.
    constexpr int span = 100;
    for (; milliseconds > 0; milliseconds -= span) {
        const int step = std::min(milliseconds, span);
        // The command goes out before our own Pass and its answer is fetched after it, so both
        // programs run at the same time. 250 ms go as 100, 100 and 50.
        if (partner) partner->Tell("pass " + std::to_string(step));
        Pass(step / 1000.0);
        if (partner) partner->Answer();
    }
}

testing::AssertionResult TwoPlayersTest::Together(const std::function<bool()>& holds, double seconds) {
    constexpr int span = 100;
    // The condition is tried before any time passes, so what holds already costs nothing. With 1
    // second it is tried ten times, at 0 to 900 ms; that is time passed in the game, not by a
    // clock.
    for (int time = 0; time < static_cast<int>(seconds * 1000); time += span) {
        if (holds()) return testing::AssertionSuccess();
        PassTogether(span);
    }
    return testing::AssertionFailure() << "it stands so: " << (Battle() ? Standing() : "no battle")
                                       << "\nand there: " << (partner ? partner->Ask("standing") : "nobody");
}

bool TwoPlayersTest::IsFighting() {
    return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate;
}

testing::AssertionResult TwoPlayersTest::PlayHomeTogether() {
    if (!partner) partner.emplace("DISABLED_PartnerTest.Plays", local.Folder(), folder + "/partner");
    // Sent before our own start, so that both go home side by side; the answer is waited for only
    // once we are there.
    partner->Tell("home");
    Start();
    if (auto arrived = PlayTo("Home"); !arrived) return arrived;
    const std::string answer = partner->Answer();
    return answer == "home" ? testing::AssertionSuccess() : testing::AssertionFailure() << answer;
}

testing::AssertionResult TwoPlayersTest::PlayToBattleTogether(bool isHost) {
    if (!partner)
        if (auto arrived = PlayHomeTogether(); !arrived) return arrived;
    if (isHost) QuestShortcut::Take(firstQuest, 2);
    else partner->Ask("open 2");
    // The room has no number until the server lists it, and the other player needs that number to
    // join.
    if (auto made = Together([&] { return RoomNumber() != 0; }, 10); !made) return made;
    PassTogether(1000);  // who opened it is in it first
    if (isHost) partner->Ask("join " + std::to_string(RoomNumber()));
    else QuestShortcut::Join(firstQuest, RoomNumber());
    if (auto begun = Together(IsFighting, 60); !begun) return begun;
    return Together(
        [&] {
            // Fighting may begin before both have the same picture, so this waits until there are
            // enemies and both programs describe the battle in the same words. The partner is
            // asked only once there are enemies here.
            const std::string seen = Standing();
            return seen.find("enemy") != std::string::npos && seen == partner->Ask("standing");
        },
        30);
}

std::uint32_t TwoPlayersTest::RoomNumber() {
    // Stays 0 if no room fits, which is what the wait in PlayToBattleTogether goes by. Rooms count
    // only if their first member's number is at least firstPlayer; of several, the last one
    // visited wins.
    std::uint32_t number = 0;
    local.Game().Change([&](localworld::Accounts&, localworld::Town& town) {
        for (const auto& [rNum, room] : town.rooms)
            if (room.shown.qID == firstQuest && room.members.front().uID >= localworld::firstPlayer) number = rNum;
    });
    return number;
}
