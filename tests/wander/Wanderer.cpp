#include "tests/wander/Wanderer.h"

#include <algorithm>
#include <array>
#include <random>
#include <set>
#include <sstream>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/enemies/EnemyMisc.h"
#include "battle/enemies/HateController.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/AutoFight.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/HitCollisionController.h"
#include "battle/world/HitEventManager.h"
#include "battle/world/SummonMonsterManager.h"
#include "engine/Driver.h"
#include "engine/Input.h"
#include "engine/NearLine.h"
#include "engine/Strings.h"
#include "engine/Trail.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "home/lobby/HomeQuestLobbyPlayerFloating.h"
#include "home/town/SceneHome.h"
#include "realtime/OstravinsSocket.h"
#include "story/daily/DailyMissionManager.h"
#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "ui/CommonUI.h"
#include "ui/InputMask.h"
#include "tests/support/Chance.h"
#include "ui/OpenWindow.h"
#include "webapi/ClientDatabase.h"
#include "webapi/WebApiClient.h"

using engine::Driver;
using engine::Vec2;

namespace {

/// What is known to break: buttons that he doesn't press, and facts that he doesn't compare.
bool IsAvoided(const std::string& thing) {
    static const std::vector<std::string> all = [] {
        const char* names = std::getenv("WANDER_AVOID");
        return engine::Split(names ? names : "", ',');
    }();
    return std::ranges::any_of(all, [&](const auto& name) { return !name.empty() && thing.find(name) != name.npos; });
}

/// The buttons of a road into a fight or to something done in town, the last one first: whoever presses the first that
/// he finds gets there. A field is followed by what is written into it.
const std::map<std::string, std::vector<std::string>> roads{
    {"lead",
     {"toQuestButton", "menuBg/recruitButton", "goQuestButton", "scrollFrame/scrollListView/Viewport/scrollList/0",
      "Chapter", "HomeQuestMultiSelect/questButton", "questButton"}},
    {"hunt",
     {"toQuestButton", "menuBg/recruitButton", "goQuestButton", "scrollFrame/scrollListView/Viewport/scrollList/1",
      "scrollFrame/scrollListView/Viewport/scrollList/0", "Chapter", "HomeQuestMultiSelect/questButton",
      "questButton"}},
    {"follow", {"toReady", "0/bgButton", "researchButton", "multiButton", "questButton"}},
    {"call", {"goQuestButton", "recruitButton", "0/bgButton", "createButton", "raidButton", "questButton"}},
    {"help", {"goQuestButton", "0/bgButton", "entryButton", "raidButton", "questButton"}},
    {"roam", {"goButton", "decideButton", "worldButton"}},
    {"explore", {"goButton", "decideButton", "HomeWorldSelectUI/rightButtons0", "worldButton"}},
    {"powerUp", {"upgradeButton", "Content/0", "powerupBtn", "toBlacksmith"}},
    {"awaken",
     {"goldAndOrbButton", "okButton", "plusBtn", "materialIcons0/selectIcon", "Content/0", "awakeBtn", "toBlacksmith"}},
    {"compose",
     {"excuteBtn", "okBtn", "plusBtn", "materialIconRoot/baseMaterialItem", "Content/0", "compositeBtn",
      "toBlacksmith"}},
    {"draw", {"HomeGachaConfirmPopup/dialog/okButton", "draw0/button", "Content/0/button", "toGacha"}},
    {"buy", {"buttons/ok", "list/2", "zellButton", "footer/toFriend"}},
    {"exchange", {"buttons/ok", "list/1", "orbButton", "footer/toFriend"}},
    {"pay", {"buttons/yesButton", "Yes", "x10", "toCrystalCharge"}},
    {"learn", {"tapButton", "okButton", "Raise", "skillLearningButton", "toTemple"}},
    {"change", {"doubleRightButton", "changeButton", "2/button", "jobChangeButton", "toTemple"}},
    {"sell",
     {"check/yesButton", "sellSelect/okButton", "sellSelect/plus", "footer/sellButton", "Fire bomb", "itemButton",
      "storageButton", "toMyRoom"}},
    {"mix", {"HomeMyRoomMixingCountWindow/bg/yesButton", "0/selectButton", "compoundButon", "toMyRoom"}},
    {"dress",
     {"recommendedPopup/rect/okButton", "recommendButton", "subEquipButton", "HomeMyRoomTop/equipButton", "toMyRoom"}},
    {"receive", {"Receive", "Well dressed", "allReceiveButton", "missionButton"}},
    {"unpack", {"allReceiveButton", "presentboxButton"}},
    {"found",
     {"Yes", "HomeClanMaking/input=Foxes", "HomeClanMaking/okBtn", "makingBtn", "mngBtn", "toClanInfo", "clanButton"}},
    {"join", {"Ask to join", "searchBtn", "toClanSearch", "clanButton"}},
    // The first player asks the second one.
    {"befriend",
     {"singleRect/singleButton", "doubleRect/doubleRightButton", "leftRightButtonRoot/rightButton", "input=10000002",
      "searchButton", "HomeFriendTop/search", "friendButton"}},
    {"agree",
     {"singleRect/singleButton", "doubleRect/doubleRightButton", "leftRightButtonRoot/rightButton", "friendList/0",
      "HomeFriendTop/request", "friendButton"}}};

/// What closes a window or leaves a screen when the back key doesn't.
constexpr std::array waysBack{
    "uiTitle/screenButton",    "singleRect/singleButton",
    "dialogRect/okBtn",        "HomeGachaEffect/okBtn",
    "leftObj/backBtn",         "footer/toAdventure",
    "windowRoot/closeButton",  "doubleRect/doubleRightButton",
    "dataTransferCloseButton", "toPrepared"};

void Hit(std::uint32_t attack, ActorBase& from, ActorBase& to) {
    InBattle::Battle()->HitEventManager()->OnRiseHitEventWithoutCollision(
        attack, 1, false, from, to, to.Position(), to.Position() + engine::Forward,
        Ostravins::UseDamageEquipParamType::Total, 0);
}

bool CanBeFought() {
    const Player* own = InBattle::Own();
    return own && !own->IsDead() && !InBattle::Battle()->EnemyManager()->GetActiveActors().empty();
}

constexpr std::uint32_t fatal = 0xFFFFFFFF;
constexpr const char* typedMark = "~{0}";  // whole, or cut before it is a place

}  // namespace

Move::Move(const std::string& words) {
    std::istringstream parts(words);
    std::getline(parts >> kind >> number >> std::ws, what);
}

Facts::Facts(const std::string& written) {
    for (const std::string& line : engine::Split(written, '\n'))
        if (const auto end = line.find(": "); end != line.npos) (*this)[line.substr(0, end)] = line.substr(end + 2);
}

std::string Facts::Written() const {
    std::string all;
    for (const auto& [name, value] : *this) all += name + ": " + value + "\n";
    return all;
}

/// A line for each record, by its keys, without what is only marked as new, the clan, for which its screens ask, as do
/// those of missions and medals, and ends: the next day moves them.
template <class T>
static void Tell(Facts& facts, const std::string& list, const engine::List<T>& records) {
    for (const T& record : records) {
        std::string name = list, values;
        for (const engine::FieldInfo& field : T::Table().fields) {
            if (std::ranges::count(std::array<std::string_view, 3>{"nu", "clAid", "tEnd"}, field.name) > 0) continue;
            const std::string text = Quon::Serialization::DebugText(field, &record);
            (field.key != 0 ? name : values) += " " + (field.key != 0 ? text : field.name + (" " + text));
        }
        facts[name] = values;
    }
}

Facts Facts::Owned(const localworld::Account& account) {
    Facts facts;
    facts["gold"] = std::to_string(account.golds.Total());
    facts["crystals"] = std::to_string(account.gems.Total());
    Tell(facts, "user", engine::List<localworld::Container::UserMain>{account.user});
    Tell(facts, "info", engine::List<localworld::Container::UserInfo>{account.info});
    Tell(facts, "equipment", account.equipments), Tell(facts, "rune", account.srunes);
    Tell(facts, "item", account.items), Tell(facts, "taken along", account.portables);
    Tell(facts, "job", account.jobs), Tell(facts, "skill", account.skills),
        Tell(facts, "active skill", account.askills);
    Tell(facts, "passive skill", account.pskills), Tell(facts, "palette", account.launchers);
    Tell(facts, "deck", account.decks), Tell(facts, "deck's spare", account.subdecks);
    Tell(facts, "deck's rune", account.decksrunes), Tell(facts, "recipe", account.recipes);
    Tell(facts, "day's mission", account.dmissions);
    if (!account.dmissions.empty()) facts["day's end"] = std::to_string(account.dmissions[0].tEnd);
    Tell(facts, "story", account.stories);
    Tell(facts, "history", account.histories);
    Tell(facts, "quest", account.quests), Tell(facts, "world", account.worlds);
    std::erase_if(facts, [](const auto& fact) { return fact.first.starts_with("item ") && fact.second == " num 0"; });
    return facts;
}

localworld::Account Wanderer::Mine() {
    using Ostravins::Database::ClientDatabase;
    const auto* me = ClientDatabase::MyAccount();
    localworld::Account account;
    me->GetUserMain(account.user), me->GetUserInfo(account.info);
    me->GetGold(account.golds), me->GetGem(account.gems), me->GetItems(account.items), me->GetJobs(account.jobs);
    me->GetEquipments(account.equipments), me->GetSkillRunes(account.srunes);
    me->GetPortableItems(account.portables), me->GetSkills(account.skills), me->GetActiveSkills(account.askills);
    me->GetPassiveSkills(account.pskills), me->GetLaunchers(account.launchers), me->GetDecks(account.decks);
    me->GetSubDecks(account.subdecks), me->GetDeckSrunes(account.decksrunes);
    me->GetCompoundRecipes(account.recipes), me->GetDailyMissions(account.dmissions);
    me->GetStories(account.stories), me->GetHistories(account.histories);
    if (const auto* quests = ClientDatabase::GetDBQuest(Ostravins::Database::DBQuestGroup::Type::Default))
        quests->GetQuestBodys(account.quests);
    if (const auto* worlds = ClientDatabase::GetDBWorld(Ostravins::Database::DBWorldGroup::Type::Default))
        worlds->GetWorldBodys(account.worlds);
    return account;
}

std::string Wanderer::Do(const std::string& command) {
    CountHaul();
    const std::size_t space = std::min(command.find(' '), command.size());
    const std::string verb = command.substr(0, space), what = command.substr(std::min(space + 1, command.size()));
    const int number = std::atoi(what.c_str());
    const auto tell = [](bool is) { return is ? "yes" : "no"; };
    if (verb == "begin") {
        SetChance(static_cast<std::uint32_t>(number) + 2);  // the game server takes the very same bytes for a repeat
        return Begin(number), "";
    }
    if (verb == "until") return PassUntil(number), "";
    if (verb == "now") return std::to_string(Now());
    if (verb == "choose") return Choose(static_cast<std::uint32_t>(number)).Words();
    if (verb == "road") return road = what, "";
    if (verb == "on") return wakesAt == 0 ? On(what) : void(), "";
    if (verb == "goOn") return wakesAt == 0 && !road.empty() ? On(road) : void(), "";
    if (verb == "ask") return Ask();
    if (verb == "excuse") return excusedUntil = number, "";
    if (verb == "noEntry") return noEntryUntil = number, "";
    if (verb == "seen") return wakesAt == 0 ? Seen().Written() : "";
    if (verb == "company") return wakesAt == 0 ? Company().Written() : "";
    if (verb == "owned") return Facts::Owned(Mine()).Written();
    if (verb == "who") return std::to_string(AppDelegator::Instance()->ConfigInstance()->ViewerID());
    if (verb == "objects") return CountObjects().Written();
    if (verb == "home?") return tell(IsHome());
    if (verb == "fights?") return tell(IsFighting());
    if (verb == "returns?") return tell(IsReturning());
    if (verb == "retry") return tell(wakesAt == 0 && Driver::Press("Retry"));
    if (verb == "free?") return tell(wakesAt != 0 || !Driver::FreeButtons().empty());
    if (verb == "shows?") return tell(Driver::Shows(what));
    if (verb == "tally") return CountTrail(), tally.Written();
    if (verb == "describe") {
        const engine::SceneObject* window = OpenWindow::Uppermost();
        return engine::Trail() + Driver::Describe() + "open window: " + (window ? window->Path() : "none") + "\n";
    }
    const Move move(command);
    for (const Kind& kind : Kinds())
        if (kind.name == move.kind && wakesAt == 0) (this->*kind.run)(move);
    return "";
}

// --- time

int Wanderer::Now() const { return start + static_cast<int>(engine::Neighbour::Now().nanos / 1'000'000); }

void Wanderer::PassUntil(int moment) {
    const auto frame = engine::Time::Seconds(1.0 / pace);
    while (Now() < moment) {
        if (wakesAt != 0 && Now() >= wakesAt) WakeUp();
        if (wakesAt == 0) world.Step(frame);
        else Sleep(frame), engine::Neighbour::StepAll(frame);  // for all others time goes on
    }
    CountTrail();
}

void Wanderer::Note(const std::string& what) {
    std::string& times = tally[what];
    times = std::to_string(std::atoi(times.c_str()) + 1);
}

/// How often he came to each scene and screen, called the server, and won or lost: rules mean little where nobody goes.
void Wanderer::CountTrail() {
    std::vector<std::string> news;
    std::int64_t last = 0;
    for (const std::string& line : engine::Split(engine::Trail(), '\n')) {
        std::istringstream words(line);
        std::string frame, kind, name, number;
        std::int64_t at = 0;
        if (!(words >> frame >> at >> kind >> name >> number)) continue;
        if (at < last) news.clear();  // the program began anew
        last = at;
        if (at > countedUntil && kind != "command")
            news.push_back(kind + " " + name + (kind == "request" && number != "200" ? " failed" : ""));
    }
    for (const std::string& what : news) Note(what);
    countedUntil = static_cast<std::int64_t>(engine::Clock::Get().FrameCount());
    const int result = Battle() ? static_cast<int>(Battle()->BattleResult()) : 0;
    if (std::exchange(lastResult, result) != result && result != 0)
        Note("battle " + std::to_string(static_cast<int>(BattleDataContainer::battleType)) + " ended " +
             std::to_string(result));
}

void Wanderer::Begin(int moment) {
    start += moment - Now();
    patience = wakesAt = 0;
    haul.isSure = false;  // what he had not been paid yet
    CountTrail();
    countedUntil = -1;
    Start();
}

// --- what he does

std::span<const Wanderer::Kind> Wanderer::Kinds() {
    static constexpr Kind all[] = {
        {"press", 60, 20, &Wanderer::Press}, {"twice", 8, 4, &Wanderer::PressTwice}, {"hold", 4, 2, &Wanderer::Hold},
        {"drag", 5, 3, &Wanderer::Drag},     {"back", 8, 3, &Wanderer::Back},        {"type", 2, 1, &Wanderer::Type},
        {"away", 1, 1, &Wanderer::BeAway},   {"follow", 45, 0, &Wanderer::Follow},   {"fight", 0, 30, &Wanderer::Fight},
        {"suffer", 0, 15, &Wanderer::Suffer}, {"fell", 0, 8, &Wanderer::Fell},       {"leave", 0, 6, &Wanderer::Leave}};
    return all;
}

Move Wanderer::Choose(std::uint32_t seed) {
    std::mt19937 dice(seed);
    const auto weight = [isFighting = IsFighting(), this](const Kind& kind) {
        return isFighting ? kind.inBattle : road.empty() && kind.run == &Wanderer::Follow ? 0 : kind.inTown;
    };
    int all = 0;
    for (const Kind& kind : Kinds()) all += weight(kind);
    int at = static_cast<int>(dice() % static_cast<unsigned>(all));
    const Kind* chosen = Kinds().data();
    while ((at -= weight(*chosen)) >= 0) ++chosen;
    const int number = static_cast<int>(dice() % 1000);
    return {chosen->name, number, chosen->run == &Wanderer::Follow ? road : ChooseButton(dice())};
}

/// Without what stands on them.
static std::vector<std::string> FreeButtons() {
    std::vector<std::string> free = Driver::FreeButtons();
    for (std::string& button : free) button.resize(std::min(button.find(" \""), button.size()));
    return free;
}

/// What he has pressed least draws him most, and what the screen is about more than what frames it.
std::string Wanderer::ChooseButton(std::uint32_t dice) {
    const std::vector<std::string> free = FreeButtons();
    std::vector<double> weights;
    double all = 0;
    for (const std::string& button : free) {
        const int times = 1 + pressed[button];
        const double interest = IsAvoided(button) ? 0 : button.find("HomeCommonUI/") != button.npos ? 0.15 : 1;
        all += weights.emplace_back(interest / (times * times));
    }
    double at = all * dice / 4294967296.0;
    for (std::size_t i = 0; i < free.size(); ++i)
        if ((at -= weights[i]) < 0) return ++pressed[free[i]], free[i];
    return "";
}

void Wanderer::Press(const Move& move) { Driver::Press(move.what); }
void Wanderer::PressTwice(const Move& move) {
    Driver::Press(move.what);
    Step(1 + move.number % 12);
    Driver::Press(move.what);
}
void Wanderer::Hold(const Move& move) { Driver::Hold(move.what, 0.5 + move.number % 3); }
void Wanderer::Drag(const Move& move) {
    constexpr Vec2 ways[] = {{0, 300}, {0, -300}, {300, 0}, {-300, 0}};
    Driver::DragOn(move.what, ways[move.number % 4]);
}
void Wanderer::Back(const Move& move) {
    for (int i = 0; i <= move.number % 2; ++i) {
        Driver::Back();
        Step(1 + move.number % 40);
    }
}
void Wanderer::Type(const Move& move) {
    constexpr const char* texts[] = {"", "Ben", "0", "999999", typedMark, "<b>bold", "a text that is too long"};
    engine::Input::FeedText(texts[static_cast<std::size_t>(move.number) % std::size(texts)]);
    for (const bool down : {true, false}) {
        Step(2);
        engine::Input::FeedKey(engine::Key::Enter, down);
    }
}
/// Up to half a day. Whoever has company is missed, and sleeps no longer than half a minute.
void Wanderer::BeAway(const Move& move) {
    world.Pause(true);
    Step();
    if (!IsAlone()) return void(wakesAt = Now() + move.number * 30);
    Sleep(engine::Time::Seconds(move.number * 45.0));
    WakeUp();
}

void Wanderer::Sleep(engine::Time span) {
    engine::Clock& clock = engine::Clock::Get();
    clock.SetWall(clock.UtcTicks() + span.nanos / 100);
}

void Wanderer::WakeUp() {
    wakesAt = lifeBought = 0;
    haul.isSure = false;
    lastingSince.clear();
    excusedUntil = std::max(excusedUntil, Now() + 30'000);  // he may have lost his place
    world.Pause(false);
}
/// Not always by the shortest way.
void Wanderer::Follow(const Move& move) { On(move.what, move.number % 4 == 0 ? 1 : 0); }
void Wanderer::Fight(const Move&) {
    if (IsFighting()) AutoFight::Act(*Battle());
}
void Wanderer::Suffer(const Move& move) {
    constexpr std::uint32_t attack = 10054;
    if (IsFighting() && CanBeFought())
        Hit(move.number % 3 ? attack : fatal, *Battle()->EnemyManager()->GetActiveActors().front(), *Own());
}
/// The boss, or whoever is there.
void Wanderer::Fell(const Move& move) {
    if (!IsFighting() || !CanBeFought()) return;
    Enemy* enemy = Battle()->EnemyManager()->GetActor(Boss());
    if (!enemy || move.number % 2) enemy = Battle()->EnemyManager()->GetActiveActors().front();
    if (Own()->CurState() == ::Player::State::Idle) Own()->AttackByInput(enemy->Position()), Step(10);
    if (IsFighting() && CanBeFought() && Own()->CanGiveDamageState()) Hit(fatal, *Own(), *enemy);
}
void Wanderer::Leave(const Move&) { LeaveBattle(); }

// --- roads

bool Wanderer::IsFighting() { return Battle() && Battle()->CurState() == BattleSceneManager::State::BattleUpdate; }

/// Writes into a field in which that doesn't stand yet, or presses.
static bool Use(const std::string& thing) {
    const auto text = thing.find('=');
    if (text == thing.npos) return Driver::Press(thing);
    const std::string field = thing.substr(0, text), words = thing.substr(text + 1);
    return Driver::Shows(field) && !Driver::Shows(words) && Driver::Type(field, words);
}

void Wanderer::On(const std::string& towards, int passed) {
    if (Now() < patience) return;
    const std::string place = Where();
    if (Driver::Press("uiTitle/screenButton")) return;
    if (world.IsQuitting()) return Begin(Now());
    if (Battle()) {
        if (towards.empty()) LeaveBattle();
        else FightOn();
        return;
    }
    if (place == "BattleResult" && AutoFight::LeafOn()) return;
    if (const auto found = roads.find(towards); found != roads.end())
        for (const std::string& button : found->second)
            if ((passed == 0 || !Driver::Find(button) || --passed < 0) && Use(button)) {
                // While the screen darkens there is nothing to do.
                if (button == found->second.front() || button == "0/bgButton") patience = Now() + 3000;
                return;
            }
    // Asked whether to leave, the back key says no.
    if (const std::string before = Driver::Describe(); place == "Home" && Now() / 700 % 4 != 3) {
        Driver::Back();
        Step(20);
        if (before != Driver::Describe()) return;
    }
    const bool isClosed = std::ranges::any_of(waysBack, [](const char* way) { return Driver::Press(way); });
    if (!isClosed && place != "Title") Close();
}

bool Wanderer::LeaveBattle() {
    // An empty password would only be asked for again.
    for (const char* button : {"Go back", "Give up", "inputNumber/bg/buttons/cancelButton", "buttons/yesButton",
                               "worldBackBtn", "retireBtn", "menuButton"})
        if (Driver::Press(button)) return true;
    return FightOn();
}

/// Not behind a window.
bool Wanderer::FightOn() { return (Battle() && !OpenWindow::Uppermost() && AutoFight::Act(*Battle())) || Close(); }

/// A question is answered, anything else closed.
bool Wanderer::Close() {
    const auto free = FreeButtons();
    if (free.empty()) {
        const Vec2 middle = engine::Screen::Area().Center();
        hasPulledUp = !hasPulledUp;
        return Driver::Drag(middle, middle + Vec2(0, hasPulledUp ? -400 : 400)), false;  // an arrow to be drawn
    }
    if (free.size() > 3) return Driver::Back(), true;
    const std::string& one =
        *std::ranges::min_element(free, {}, [this](const auto& button) { return pressed[button]; });
    return ++pressed[one], Driver::Press(one);
}

bool Wanderer::IsHome() const {
    return IsAt("Home") && Driver::Shows("questButton") && Driver::Shows("worldButton") && !OpenWindow::Uppermost() &&
           !CommonUI::Instance()->InputMask()->IsMaskActive();
}

// --- what he sees

std::span<const Wanderer::Rule> Wanderer::Rules() {
    static constexpr Rule all[] = {
        {"no error is caught", &Wanderer::CaughtError},
        {"what a screen offers isn't impossible", &Wanderer::ImpossibleRequest},
        {"no text has an open place", &Wanderer::OpenPlace},
        {"on a good day nobody is told a code", &Wanderer::CodeWithoutReason},
        {"what should pass has passed", &Wanderer::LastingState},
        {"whoever paid for his life keeps it for a while", &Wanderer::NoShield},
        {"mobs hunt whom they can aim at", &Wanderer::WrongPrey},
        {"nobody is there twice", &Wanderer::Twin},
        {"no text is missing", &Wanderer::MissingText},
        {"everybody brings home what he won, once", &Wanderer::LostHaul},
    };
    return all;
}

std::string Wanderer::Ask() {
    if (wakesAt != 0) return "";
    if (world.IsQuitting()) Begin(Now());
    for (const Rule& rule : Rules())
        if (const std::string breach = (this->*rule.breach)(); !breach.empty())
            return rule.name + std::string(": ") + engine::ReplaceAll(breach, "\n", " / ");
    return "";
}

std::string Wanderer::CaughtError() {
    if (engine::CaughtErrors() == 0) return "";
    return complaints.empty() ? "unknown" : complaints.back();
}

std::string Wanderer::LastRequest() const {
    std::string last;
    for (const std::string& line : engine::Split(engine::Trail(), '\n'))
        if (const auto at = line.find(" request "); at != line.npos) last = line.substr(at + 9);
    return last;
}

std::string Wanderer::ImpossibleRequest() {
    using Ostravins::WebApi::WebApiClient;
    return WebApiClient::LastErrorCode() == localworld::notPossible ? LastRequest() : "";
}

/// The line in which that stands.
std::string Wanderer::ShownLine(const std::string& part) {
    const std::string shown = Driver::Describe();
    const auto at = shown.find(part);
    if (at == shown.npos) return "";
    const std::size_t first = shown.rfind('\n', at) + 1;
    return shown.substr(first, shown.find('\n', at) - first);
}

std::string Wanderer::OpenPlace() {
    const std::string line = ShownLine("{0}");
    return line.find(typedMark) == line.npos ? line : "";
}

std::string Wanderer::MissingText() { return ShownLine("\"Msg_"); }

/// He has lost his place in a battle, though he hears of it only once no other question is open.
bool Wanderer::IsCutOff() {
    const auto* relay = Quon::Sys::RelayManager::Client();
    return Battle() && relay && relay->State() == Ostravins::Relay::ClientState::Disconnected;
}

/// Into his room, after his line has broken.
bool Wanderer::IsReturning() {
    const auto* relay = Quon::Sys::RelayManager::Client();
    return relay && relay->State() == Ostravins::Relay::ClientState::Joining;
}

std::string Wanderer::CodeWithoutReason() {
    const std::string line = ShownLine("Code: ");
    const bool isNoEntry = Now() < noEntryUntil && line.find("Code: 403") != line.npos;
    isLossExcused = IsCutOff() && (isLossExcused || Now() < excusedUntil);
    const bool isOldNews = isLossExcused && line.find("Code: 600") != line.npos;
    if (line.empty() || isNoEntry || isOldNews || Now() < excusedUntil) excusedCode = line;
    return line == excusedCode ? "" : line + " after " + LastRequest();
}

/// What should pass by itself and is still so after all that time.
std::string Wanderer::Lasting(const std::vector<std::string>& states) {
    constexpr int longest = 20'000;
    std::map<std::string, int> now;
    for (const std::string& state : states) now[state] = Now();
    for (auto& [state, since] : now)
        if (const auto before = lastingSince.find(state); before != lastingSince.end()) since = before->second;
    lastingSince = std::move(now);
    for (const auto& [state, since] : lastingSince)
        if (Now() - since > longest) return state;
    return "";
}

/// By a mob that is strong enough, and has noticed him.
static bool CanBeHuntedBy(const Enemy& enemy) {
    const Player& own = *InBattle::Own();
    HateParameter hate;
    return !enemy.IsBoss() && enemy.StrengthType() != OstravinsBattleUtil::EnemyStrengthType::Weak &&
           own.IsTargetable() && own.IsAffectToTarget(enemy.AreaId()) &&
           engine::Distance(own.Position(), enemy.Position()) < enemy.SearchDestination() &&
           enemy.HateController().TryGetParameter(hate, own.ActorType(), own.ActorId()) && hate.Value > 0;
}

std::string Wanderer::LastingState() {
    std::vector<std::string> states;
    const auto isOutOfReach = [](const ActorBase& actor) {
        const HitCollisionController* hits = actor.HitCollisionController();
        return hits && !hits->DefenseHitTriggers().empty() &&
               std::ranges::none_of(
                   hits->DefenseHitTriggers(), [](const auto& trigger) { return trigger && trigger->IsEnabled(); });
    };
    const auto look = [&](const std::string& name, const ActorBase& actor) {
        if (actor.IsDead()) return;
        if (actor.IsInvincible()) states.push_back(name + " is invincible");
        // Whoever is felled again and again was hit meanwhile.
        if (isOutOfReach(actor))
            states.push_back(name + " is out of reach at " + std::to_string(actor.ActorParameter()->Hp) + " HP");
    };
    // Nothing passes any more for whoever is cut off, until he has read it and goes.
    if (IsFighting() && IsCutOff()) {
        if (!AppDelegator::IsNoticeOpen()) states.emplace_back("nobody tells him that he is cut off");
    } else if (IsFighting() && Own()) {
        look("player", *Own());
        for (const auto& enemy : Battle()->EnemyManager()->GetActiveActors()) {
            const std::string name = "enemy " + std::to_string(enemy->ActorId());
            look(name, *enemy);
            const ActorBase* prey = Battle()->PlayerManager()->GetActor(enemy->TargetActorId());
            if (!enemy->IsDead() && prey && prey->IsDead() && enemy->TargetActorType() == prey->ActorType())
                states.push_back(name + " hunts the dead");
            if (!enemy->IsDead() && enemy->TargetActorId() == 0 && CanBeHuntedBy(*enemy))
                states.push_back(name + " hunts nobody");
        }
        const auto* socket = dynamic_cast<Ostravins::Relay::OstravinsSocket*>(Quon::Sys::RelayManager::Client());
        const auto* room = socket ? socket->LocalRoom() : nullptr;
        for (const auto& player : Battle()->PlayerManager()->GetActiveActors())
            if (room && !room->Players.contains(static_cast<std::int32_t>(player->ActorId())))
                states.push_back("player " + std::to_string(player->ActorId()) + " is here, though he has left");
        // The game server tells who comes, and as long as he is asked whether to try again it hasn't.
        if (!Driver::Shows("Try again?") && !BattleDataContainer::IsWorldMode() &&
            !Battle()->PlayerManager()->GetActor(Battle()->HostActorId()))
            states.push_back("the leader isn't here");
    }
    return Lasting(states);
}

/// Over a broken line some things are told twice.
std::string Wanderer::Twin() {
    std::set<std::pair<Ostravins::ActorType, std::uint32_t>> all;
    std::string twin;
    const auto look = [&](const auto& actors) {
        for (const auto& actor : actors)
            if (!all.insert({actor->ActorType(), actor->ActorId()}).second)
                twin = "type " + std::to_string(static_cast<int>(actor->ActorType())) + ", " +
                       std::to_string(actor->ActorId());
    };
    if (!IsFighting()) return "";
    look(Battle()->PlayerManager()->GetActiveActors()), look(Battle()->EnemyManager()->GetActiveActors());
    look(Battle()->BattleBuildingManager()->GetActiveActors());
    look(Battle()->SummonMonsterManager()->GetActiveActors());
    return twin;
}

std::string Wanderer::WrongPrey() {
    if (!IsFighting()) return "";
    for (const auto& enemy : Battle()->EnemyManager()->GetActiveActors())
        if (const ActorBase* prey =
                EnemyMisc::GetStandardHateActor(*Battle(), *enemy, enemy->AreaId(), 0, enemy->SearchDestination());
            prey && !prey->IsTargetable() && !enemy->IsBoss())
            return "enemy " + std::to_string(enemy->ActorId()) + " goes for " + std::to_string(prey->ActorId());
    return "";
}

std::string Wanderer::NoShield() {
    constexpr std::int64_t shielded = 8 * OstravinsSharedUtil::FramePerSecond;
    if (!IsFighting() || !Own()) return "";
    const bool isUp = !Own()->IsDead() && Own()->CurState() != ::Player::State::Revive;
    // In the battle's time: after a broken line it catches up.
    const bool isShielded = lifeBought != 0 && Count(Battle()->ClientRoomFrame()) < lifeBought + shielded;
    return isShielded && isUp && !Own()->IsInvincible() ? "he can be hit" : "";
}

/// How many of each thing, by its number; 0 is gold.
std::map<std::uint32_t, std::int64_t> Wanderer::Possessions() {
    const localworld::Account mine = Mine();
    std::map<std::uint32_t, std::int64_t> all{{0, mine.golds.Total()}};
    for (const auto& item : mine.items) all[item.iID] += item.num;
    for (const auto& piece : mine.equipments) ++all[piece.iID];
    for (const auto& rune : mine.srunes) ++all[rune.iID];
    return all;
}

/// At most, of those who are hurt: whoever leaves as they fall is paid for them, but isn't shown it any more.
static std::int64_t GoldOfTheHurt() {
    std::int64_t all = 0;
    for (const auto& enemy : InBattle::Battle()->EnemyManager()->GetActiveActors())
        if (enemy->IsDead() || enemy->ActorParameter()->Hp < enemy->ActorParameter()->MaxHp)
            all += localworld::Number("enemy/EnemyTuningData", {enemy->MasterId(), enemy->Level()}, "MaxGold");
    return all;
}

/// Of quests.
static std::uint32_t Victories(const localworld::Account& account) {
    std::uint32_t all = 0;
    for (const auto& quest : account.quests) all += quest.clears;
    return all;
}

static localworld::Container::Job PresentJob() {
    localworld::Container::Job job;
    localworld::Container::UserMain user;
    const auto* me = Ostravins::Database::ClientDatabase::MyAccount();
    if (me->GetUserMain(user)) me->GetFittingJob(user.jID, job);
    return job;
}

void Wanderer::CountHaul() {
    // In a world crystals are paid for nothing but another life.
    const std::uint32_t crystals = Mine().gems.Total();
    const std::int64_t looked = std::exchange(lookedAt, IsFighting() ? Count(Battle()->ClientRoomFrame()) : 0);
    if (crystals < std::exchange(crystalsSeen, crystals) && IsFighting() && BattleDataContainer::IsWorldMode())
        lifeBought = looked, Note("life bought");
    if (!IsFighting()) {
        lifeBought = 0;
    } else {
        if (!haul.isOut)
            haul = {.isOut = true, .before = Possessions(), .job = PresentJob(), .victories = Victories(Mine())};
        const BattleTreasureManager& treasures = *Battle()->BattleTreasureManager();
        const std::int64_t gold = treasures.ZellAmount();
        haul.gold += std::max<std::int64_t>(0, gold - std::exchange(haul.shownGold, gold));
        haul.unseenGold = GoldOfTheHurt();
        haul.things.clear(), haul.missions.clear();
        const localworld::Account mine = Mine();
        const auto isPacked = [&](std::uint32_t id) {
            return std::ranges::count(mine.portables, id, &localworld::Container::PortableItem::iID) > 0;
        };
        for (const auto& reward : treasures.RewardList())
            // Keys may have been used again, and what is drunk comes from the store again.
            if (reward->Category != Ostravins::RewardCategory::Special && !isPacked(reward->ItemId))
                haul.things[reward->ItemId] += reward->Amount;
        if (const auto* missions = Battle()->DailyMissionManager(); missions && BattleDataContainer::IsWorldMode())
            for (const auto& one : missions->MissionDataList()) haul.missions[one->MissionId()] = one->CurCount();
    }
    if (haul.isOut && Battle()) haul.isWorld = BattleDataContainer::IsWorldMode();
    // What he found after his line broke for good, the room never heard of.
    if (haul.isOut && Battle() && BattleDataContainer::IsEndByRelayError) haul.isSure = false;
    if (haul.isOut && Battle() && !haul.isWorld)
        haul.isWon |= BattleDataContainer::battleType == Ostravins::BattleType::Quest &&
                      Battle()->BattleResult() == Ostravins::BattleResultType::Win;
    if (!haul.isOut || !IsHome()) return;
    haul.isOut = false;
    Note(haul.isSure ? "haul looked at" : "haul looked at, unsure");
    haul.difference = Unpack();
}

/// What he lacks at home of all that he was shown on the way.
std::string Wanderer::Unpack() const {
    const auto now = Possessions();
    const auto gained = [&](std::uint32_t thing) {
        const auto find = [&](const auto& all) { return all.contains(thing) ? all.at(thing) : 0; };
        return find(now) - find(haul.before);
    };
    const localworld::Account mine = Mine();
    if (haul.isWorld && gained(0) > haul.gold + haul.unseenGold)
        return std::to_string(gained(0)) + " gold for " + std::to_string(haul.gold);
    if (!haul.isSure) return "";
    if (gained(0) < haul.gold) return std::to_string(gained(0)) + " gold for " + std::to_string(haul.gold);
    for (const auto& [thing, count] : haul.things)
        if (gained(thing) < count)
            return std::to_string(gained(thing)) + " of " + std::to_string(thing) + " for " + std::to_string(count);
    for (const auto& [number, count] : haul.missions)
        for (const auto& mission : mine.dmissions)
            if (mission.dmID == number && mission.num < count)
                return "mission " + std::to_string(number) + " counts " + std::to_string(mission.num) + " for " +
                       std::to_string(count);
    const localworld::Container::Job job = PresentJob();
    std::uint32_t points = haul.job.sPoint;
    for (std::uint32_t level = haul.job.jLV + 1; level <= job.jLV; ++level)
        points += localworld::Number("JobLevelTable", {job.jID, level}, "SPointAtLvup");
    if (job.jID == haul.job.jID && job.sPoint < points)
        return std::to_string(job.sPoint) + " skill points for " + std::to_string(points) + " at level " +
               std::to_string(job.jLV);
    // Whoever gives up while his party wins has won with it.
    if (const std::uint32_t won = Victories(mine) - haul.victories; won > 1 || (won == 0 && haul.isWon))
        return std::to_string(Victories(mine) - haul.victories) + " victories for " + std::to_string(haul.isWon);
    return "";
}

std::string Wanderer::LostHaul() { return haul.difference; }

static const Ostravins::Relay::OstravinsSocket* Joined() {
    const auto* socket = dynamic_cast<Ostravins::Relay::OstravinsSocket*>(Quon::Sys::RelayManager::Client());
    return socket && socket->IsJoined() ? socket : nullptr;
}

/// Who waits for a quest, by the plates over their seats.
static Facts SeenInLobby() {
    Facts facts;
    const engine::SceneObject* lobby = Driver::Find("HomeQuestLobby");
    if (!lobby || !Joined()) return facts;
    facts["room"] = "lobby of " + Joined()->LocalRoom()->Name;
    facts["leader"] = std::to_string(Joined()->HostActorNr());
    for (const auto* plate : lobby->AllInChildren<HomeQuestLobbyPlayerFloating>()) {
        if (plate->ViewerId() == 0) continue;
        const std::string name = "member " + std::to_string(plate->ViewerId());
        facts[name] = "stands";
        facts[name + " seat"] = plate->Object()->Name();
        facts[name + " number"] = std::to_string(plate->ActorId());
        facts[name + " ready"] = std::to_string(plate->IsReady());
        facts[name + " name"] = plate->UserData().uName.Get();
        facts[name + " level"] = std::to_string(plate->UserData().jLV);
        facts[name + " meal"] = Driver::Shows(plate->Object()->Name() + "/playerObject/buffIcon") ? "yes" : "no";
    }
    return facts;
}

/// Who is in his lobby, by their numbers at the game server. Nobody when he is in none.
Facts Wanderer::Company() {
    Facts facts;
    if (!Joined() || !Driver::Find("HomeQuestLobby")) return facts;
    facts["room"] = std::to_string(OstravinsSharedUtil::GetRoomIdFromRoomName(Joined()->LocalRoom()->Name));
    for (const auto& [number, player] : Joined()->LocalRoom()->Players)
        facts["member " + std::to_string(Ostravins::Relay::ViewerIdOf(*player))] = "is in";
    return facts;
}

/// What another player beside him must see, too.
Facts Wanderer::Seen() {
    Facts facts = SeenInLobby();
    using Data = BattleDataContainer;
    if (!IsFighting() || Data::IsEndByRelayError || IsCutOff()) return facts;
    facts["room"] = Battle()->RoomName();
    for (const auto& player : Battle()->PlayerManager()->GetActiveActors()) {
        const std::string name = "player " + std::to_string(player->ActorId());
        facts[name] = player->IsDead() ? "lies" : "stands";
        facts[name + " HP"] = std::to_string(player->ActorParameter()->Hp);
        if (const auto* member = Battle()->PlayerManager()->GetQuestUserDataByActorId(player->ActorId());
            member && Data::battleType == Ostravins::BattleType::Quest)
            facts[name + " seat"] = std::to_string(member->Index);
        facts[name + " most HP"] = std::to_string(player->ActorParameter()->MaxHp);
        facts[name + " level"] = std::to_string(player->ParamContainer()->Level());
        if (player->IsDead()) continue;  // where he fell is told when he gets up
        facts[name + " x"] = std::to_string(player->Position().x);
        facts[name + " z"] = std::to_string(player->Position().z);
    }
    for (const auto& enemy : Battle()->EnemyManager()->GetActiveActors()) {
        const std::string name = "enemy " + std::to_string(enemy->ActorId());
        facts[name + " HP"] = std::to_string(enemy->ActorParameter()->Hp);
        if (enemy->IsDead()) continue;
        facts[name + " prey"] = std::to_string(enemy->TargetActorId());
        if (!enemy->IsBoss()) continue;  // mobs find their own ways on each device
        facts[name + " x"] = std::to_string(enemy->Position().x);
        facts[name + " z"] = std::to_string(enemy->Position().z);
    }
    for (const auto& building : Battle()->BattleBuildingManager()->GetActiveActors()) {
        const std::string name = "building " + std::to_string(building->ActorId());
        if (building->IsDead()) continue;
        facts[name] = "stands";
        facts[name + " x"] = std::to_string(building->Position().x);
        facts[name + " z"] = std::to_string(building->Position().z);
    }
    if (!Data::IsWorldMode()) facts["seconds left"] = std::to_string(Battle()->QuestRemainTime());
    constexpr float framesPerSecond = 300;
    facts["clock"] = std::to_string(static_cast<float>(Count(Battle()->ClientRoomFrame())) / framesPerSecond);
    facts["lives"] = std::to_string(Battle()->PartyLife());
    if (Data::IsWorldMode()) facts["me"] = Own() ? std::to_string(Own()->ActorId()) : "nobody";
    else facts["leader"] = std::to_string(Battle()->HostActorId());
    facts["result"] = std::to_string(static_cast<int>(Battle()->BattleResult()));
    std::erase_if(facts, [](const auto& fact) { return IsAvoided(fact.first); });
    return facts;
}

/// By the object below which they hang.
Facts Wanderer::CountObjects() const {
    std::map<std::string, int> counts;
    const std::function<void(engine::SceneObject&)> add = [&](engine::SceneObject& object) {
        if (object.Parent()) ++counts[object.Parent()->Path()];
        for (std::size_t i = 0; i < object.ChildCount(); ++i) add(*object.Child(i));
    };
    for (engine::SceneObject* root : world.AllRoots()) add(*root);
    Facts facts;
    for (const auto& [name, count] : counts) facts[name] = std::to_string(count);
    return facts;
}
