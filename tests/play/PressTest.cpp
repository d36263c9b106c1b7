/*
 * Walks through the town's screens theme by theme and records in a transcript what happens when a
 * finger presses, holds or drags the things on them, and where the back key leads. TouchAll goes
 * down recursively from a starting screen, asks NextTouches what to try, and has Go bring the game
 * back before the next try. Go relies on trail, the places seen after none, one and more touches,
 * and on kept copies of accounts and settings; it starts the town anew only when cheaper ways
 * fail. In the end the transcript must show no changes.
 */
#include <algorithm>
#include <map>
#include <set>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Clock.h"
#include "engine/Driver.h"
#include "engine/KeptFile.h"
#include "engine/Shown.h"
#include "engine/Storage.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/ItemCategory.h"
#include "gameplay_common/QuestType.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/town/ScreenModes.h"
#include "localworld/game/Account.h"
#include "localworld/game/GameServer.h"
#include "tests/support/TownTest.h"
#include "ui/LongPressButton.h"
#include "ui/OpenWindow.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Message.h"

namespace {

using engine::Driver;

/// A screen with its title, and how to come there.
struct Way {
    // Has to equal what ScreenAndTitle gives after go; HasWay looks screens up by it too.
    std::string name;
    void (*go)(SceneHome&);
};
// The keys become test names and are what GetParam is compared with, so renaming one can change
// its setup. The ways of a theme run in the order given and share what has been pressed: a button
// met on an earlier way isn't pressed again later unless it lies in a list under another title or
// confirms something.
const std::map<std::string, std::vector<Way>> themes{
    {"hall", {{"HomeMainUI", [](SceneHome&) {}}}},
    {"missions",
     {{"HomeMissionList, Missions", [](SceneHome& town) { town.ToMissionList(); }},
      {"HomeAchievementList, Feats", [](SceneHome& town) { town.ToAchievement(); }},
      {"HomeSystemLoginBonus, Login bonus", [](SceneHome& town) { town.ToLoginBonus(); }},
      {"HomeSystemMatchingBonus, Matching bonus", [](SceneHome& town) { town.ToMatching(); }}}},
    {"world",
     {{"HomeWorldSelectUI, Open world", [](SceneHome& town) { town.ToWorldMap(); }},
      {"HomeWorldSearchPlayerUI, Player search", [](SceneHome& town) { town.ToWorldSearchPlayer(); }}}},
    {"friends",
     {{"HomeFriendTop, Friends", [](SceneHome& town) { town.ToFirend(); }},
      {"HomeFriendList, Friends", [](SceneHome& town) { town.ToFriendList(Ostravins::FriendDispType::List); }},
      {"HomeFriendSearch, Search friends", [](SceneHome& town) { town.ToFriendSearch(); }}}},
    {"quests",
     {{"HomeFoodOrder, What would you like?", [](SceneHome& town) { town.ToFoodOrder(false); }},
      {"HomeQuestMultiSelect, Quest counter", [](SceneHome& town) { town.ToQuestMultiSelect(); }},
      {"HomeQuestChapterSelect, Quests",
       [](SceneHome& town) { town.ToQuestChapterSelect(Ostravins::QuestType::Main, false, false); }},
      {"HomeQuestMultiRoomSelect, Join party", [](SceneHome& town) { town.ToQuestMultiRoomList(); }}}},
    {"menu",
     {{"HomeSystemMenu, Menu", [](SceneHome& town) { town.ToSystemMenu(); }},
      {"HomeSystemOption, Options", [](SceneHome& town) { town.ToSystemOption(); }},
      {"HomeGameCreditsInfoWindow, Crystals and zell", [](SceneHome& town) { town.ToCrystalInfo(); }}}},
    {"my_room",
     {
         {"HomeMyRoomTop, My room", [](SceneHome& town) { town.ToMyRoom(); }},
         {"HomeMyRoomEquip, Equipment", [](SceneHome& town) { town.ToMyRoomEquip(); }},
     }},
    {"sub_equipment", {{"HomeMyRoomSubEquip, Sub-equipment", [](SceneHome& town) { town.ToMyRoomSubEquip(); }}}},
    {"palette",
     {{"HomePaletteEdit, Battle palette",
       [](SceneHome& town) { town.ToPalette(HomePaletteEditCtrl_ViewType::MyRoom, nullptr); }},
      {"HomeMyRoomMixing, Mix items", [](SceneHome& town) { town.ToMyRoomMixing(); }}}},
    {"storage",
     {{"HomeMyRoomStorageTop, Storage", [](SceneHome& town) { town.ToMyRoomStorageTop(); }},
      {"HomeMyRoomItemStorage, Items",
       [](SceneHome& town) { town.ToItemStorage(Ostravins::ItemCategory::All, Ostravins::StorageMenuType::Detail); }},
      {"HomeSkillRuneStorage, Skill runes",
       [](SceneHome& town) { town.ToSkillRuneStorage(Ostravins::StorageMenuType::Detail); }}}},
    {"equipment",
     {{"HomeBlacksmithEquipSelect, Weapons",
       [](SceneHome& town) {
           town.ToMyRoomStorageEquip(Ostravins::EquipFuncType::Detail, Ostravins::EquipGroup::Weapon);
       }}}},
    {"sorting",
     {{"HomeBlacksmithEquipSelect, Weapons",
       [](SceneHome& town) {
           // The same way as in equipment, but on the bare screen IsLeftToOthers lets just the
           // sort button through here, and after it whatever it opens.
           town.ToMyRoomStorageEquip(Ostravins::EquipFuncType::Detail, Ostravins::EquipGroup::Weapon);
       }}}},
    {"collection",
     {{"HomeCollectionTop, Collection", [](SceneHome& town) { town.ToCollectionTop(); }},
      {"HomeCollectionSelect, Weapons",
       [](SceneHome& town) { town.ToCollectionSelect(Ostravins::CollectionType::Weapon); }}}},
    {"smith", {{"HomeBlacksmith, Blacksmith", [](SceneHome& town) { town.ToBlacksmith(); }}}},
    {"temple",
     {{"HomeTemple, Temple", [](SceneHome& town) { town.ToTemple(); }},
      {"HomeTempleJobSelect, Jobs", [](SceneHome& town) { town.ToTempleJobSelect(); }}}},
    {"shop",
     {{"HomeShopTop, Shop", [](SceneHome& town) { town.ToShop(); }},
      {"HomeShopCrystal, Zell", [](SceneHome& town) { town.ToShopGold(); }},
      {"HomeShopItem, Zell shop", [](SceneHome& town) { town.ToShopItem(Ostravins::ShopType::Zell); }},
      {"HomeShopItem, Orb shop", [](SceneHome& town) { town.ToShopItem(Ostravins::ShopType::Orb); }},
      {"HomeShopItem, Crystal shop", [](SceneHome& town) { town.ToShopItem(Ostravins::ShopType::Gem); }},
      {"HomeShopCrystal, Crystals", [](SceneHome& town) { town.ToShopCrystal(); }},
      {"HomeShopBoxExtension, Extend boxes", [](SceneHome& town) { town.ToShopBox(); }}}},
    {"draws", {{"HomeGachaTop, Draw", [](SceneHome& town) { town.ToGacha(); }}}},
    {"clan",
     {{"HomeClanRoom, Clan room", [](SceneHome& town) { town.ToClan(); }},
      {"HomeClanInfo, Clan info", [](SceneHome& town) { town.ToClanInfo(); }},
      {"HomeClanManage, Members", [](SceneHome& town) { town.ToClanManage(); }},
      {"HomeClanShopTop, Clan shop", [](SceneHome& town) { town.ToClanShop(); }}}},
    {"newcomer",
     {{"HomeClanEntry, Clan", [](SceneHome& town) { town.ToClanEntry(); }},
      {"HomeShopItem, Zell shop", [](SceneHome& town) { town.ToShopItem(Ostravins::ShopType::Zell); }},
      {"HomeShopItem, Orb shop", [](SceneHome& town) { town.ToShopItem(Ostravins::ShopType::Orb); }},
      {"HomeShopCrystal, Zell", [](SceneHome& town) { town.ToShopGold(); }},
      {"HomeShopBoxExtension, Extend boxes", [](SceneHome& town) { town.ToShopBox(); }},
      {"HomeGachaTop, Draw", [](SceneHome& town) { town.ToGacha(); }}}},
    {"frugal_shop",
     {{"HomeShopItem, Zell shop", [](SceneHome& town) { town.ToShopItem(Ostravins::ShopType::Zell); }},
      {"HomeShopItem, Orb shop", [](SceneHome& town) { town.ToShopItem(Ostravins::ShopType::Orb); }},
      {"HomeShopItem, Crystal shop", [](SceneHome& town) { town.ToShopItem(Ostravins::ShopType::Gem); }},
      {"HomeShopCrystal, Zell", [](SceneHome& town) { town.ToShopGold(); }},
      {"HomeShopBoxExtension, Extend boxes", [](SceneHome& town) { town.ToShopBox(); }}}},
    {"frugal_room",
     {{"HomeMyRoomMixing, Mix items", [](SceneHome& town) { town.ToMyRoomMixing(); }},
      {"HomeMyRoomItemStorage, Sell items",
       [](SceneHome& town) { town.ToItemStorage(Ostravins::ItemCategory::All, Ostravins::StorageMenuType::Sell); }},
      {"HomeSkillRuneStorage, Sell skill runes",
       [](SceneHome& town) { town.ToSkillRuneStorage(Ostravins::StorageMenuType::Sell); }},
      {"HomeFoodOrder, What would you like?", [](SceneHome& town) { town.ToFoodOrder(false); }},
      {"HomeBlacksmith, Blacksmith", [](SceneHome& town) { town.ToBlacksmith(); }},
      {"HomeTemple, Temple", [](SceneHome& town) { town.ToTemple(); }}}},
};

/// One of each thing in boxes that are exactly full, one step from the largest or at it, and a purse for one of the
/// cheapest.
void MakeFrugal(localworld::Account& player) {
    player.golds.goldF = 200, player.gems.gemF = 10, player.user.sOrb = 10;
    std::set<std::uint32_t> kinds;
    // A piece goes if its kind was seen before: 3'000'001 and 3'000'250 both divide to 3, so just
    // the first of them stays.
    localworld::Remove(player.equipments, [&](const auto& piece) {
        constexpr std::uint32_t kind = 1'000'000;
        return !kinds.insert(piece.iID / kind).second;
    });
    localworld::Remove(player.srunes, [&](const auto& rune) { return rune.srAid != player.srunes.front().srAid; });
    for (auto& item : player.items) item.num = 1;
    for (auto& job : player.jobs) job.sPoint = 2;
    player.info.maxC1 = player.info.maxC2 = 1, player.info.maxC3 = 290, player.info.maxC4 = 300;
}

// MakeKnown and the test dereference what ById finds for bors, tilde and ned, so these need
// accounts on the server.
constexpr std::uint32_t mira = 1001, bors = 1002, tilde = 1003, ned = 1004, quill = 1005, grim = 1006;

/// Friends of all kinds in worlds that are open to him and one that isn't, others who ask, and one he has blocked.
void MakeKnown(localworld::Account& player, localworld::Accounts& accounts) {
    enum State : std::uint32_t { Asking = 2, Friend = 3 };
    player.bonds = {{.uID = mira, .fState = Friend, .fPoint = 350, .tRcv = 1},
                    {.uID = bors, .fState = Friend, .fPoint = 299, .tRcv = 2, .nu = 1},
                    {.uID = tilde, .fState = Friend, .fPoint = 600, .tRcv = 3},
                    {.uID = ned, .fState = Asking, .tRcv = 4},
                    {.uID = quill, .fState = Asking, .tRcv = 5, .nu = 1}};
    player.blocked = {grim};
    for (const auto& [who, world] : {std::pair(bors, 4u), {tilde, 1u}})
        accounts.ById(who)->worlds = {{.wID = world, .wState = localworld::Started, .rNum = who}};
}

/// Rooms for each tab of their list.
void Gather(localworld::Town& town) {
    constexpr std::uint32_t forAll = 1, forFriends = 2, fromBattle = 16, forEvent = 32, trouble = 10100, feast = 120100;
    // The counter since lives in the lambda and goes on from call to call, numbering both members
    // and rooms. The calls below make rooms 901 (members 1 and 2), 903 (3), 904 (4 to 6) and 907
    // (7 and 8). A room needs at least one member, as empty braces have no type to loop over.
    auto open = [&town, since = 1u](std::uint32_t quest, std::uint32_t state, auto... members) mutable {
        const std::uint32_t number = 900 + since;
        localworld::QuestRoom& room = town.rooms[number];
        room.shown = {.rNum = number, .rState = state, .qID = quest, .greeting = "Come along"};
        for (const std::uint32_t uID : {members...}) room.members.push_back({uID, room.Count(), since++});
    };
    open(trouble, forAll, ned, tilde);
    open(trouble, forFriends, mira);
    open(trouble, forAll | fromBattle, bors, quill, ned);
    open(feast, forEvent, grim, quill);
}

std::vector<std::string> Themes() {
    std::vector<std::string> names;
    for (const auto& [name, ways] : themes) names.push_back(name);
    return names;
}

// Compares whole names, title included, over the ways of all themes. TouchAll uses it to stop at a
// screen that is explored from a starting point of its own.
bool HasWay(const std::string& screen) {
    return std::ranges::any_of(themes, [&](const auto& theme) {
        return std::ranges::find(theme.second, screen, &Way::name) != theme.second.end();
    });
}

// Looks at the last part of the path alone: window/okButton confirms, ok/list doesn't. Without a
// slash rfind gives npos, which plus one is 0, so the whole name counts.
bool Confirms(const std::string& button) {
    const std::string name = button.substr(button.rfind('/') + 1);
    return name.starts_with("ok") || name.starts_with("yes") || name == "doubleRightButton";
}

/// "sortButton", or with its row: "list/0/button".
std::string NameOf(const std::string& button) {
    const std::vector<std::string> parts = engine::Split(button, '/');
    const auto isDigit = [](char c) { return std::isdigit(c) != 0; };
    std::string name = parts.back();
    // Later parts with digits replace earlier ones: page/list/0/button gives list/0/button,
    // page/tab3/button gives tab3/button, and page/list/0/tab3 gives tab3. Counting starts at 1 so
    // that a bare number has a part before it to be named by.
    for (std::size_t i = 1; i < parts.size(); ++i)
        if (std::ranges::any_of(parts[i], isDigit))
            name = (std::ranges::all_of(parts[i], isDigit) ? parts[i - 1] + "/" : "") + parts[i] +
                   (i + 1 < parts.size() ? "/" + parts.back() : "");
    return name;
}

bool IsInList(const std::string& place) {
    return std::ranges::any_of(engine::Split(place, '/'), [](const std::string& part) {
        return std::ranges::all_of(part, [](char c) { return std::isdigit(c) != 0; });
    });
}

/// Of many alike the first, the middle and the last.
std::vector<std::string> Choose(const std::set<std::string>& buttons) {
    std::map<std::string, std::vector<std::string>> alike;
    for (const std::string& button : buttons) {
        std::string kind = button;
        std::erase_if(kind, [](char c) { return std::isdigit(c); });
        alike[kind].push_back(button);
    }
    std::vector<std::string> chosen;
    // Of ten the positions 0, 5 and 9 are taken; one or two are taken once each, since a single
    // condition covers the three cases. The order is that of strings, in which list/10 comes
    // before list/2.
    for (const auto& [kind, all] : alike)
        for (std::size_t i = 0; i < all.size(); ++i)
            if (i == 0 || i == all.size() / 2 || i + 1 == all.size()) chosen.push_back(all[i]);
    return chosen;
}

/// What a finger does with something on a screen.
struct Touch {
    // Name uses the value as an index into its suffixes, so both have to keep the same order.
    enum class Kind { Press, Hold, Drag };
    std::string place;
    Kind kind = Kind::Press;

    std::string Name() const {
        static constexpr const char* kinds[]{"", " held", " dragged"};
        return NameOf(place) + kinds[static_cast<int>(kind)];
    }
    bool Do() const {
        constexpr double untilItOpens = 0.8;
        if (kind == Kind::Press) return Driver::Press(place);
        if (kind == Kind::Hold) return Driver::Hold(place, untilItOpens);
        // Find is dereferenced only where Shows has said yes. A vertical list is dragged by 300
        // along y; everything else, also what isn't a list, by -300 along x.
        const auto* list = Driver::Shows(place) ? Driver::Find(place)->Get<engine::ScrollRect>() : nullptr;
        return Driver::DragOn(place, list && list->vertical ? engine::Vec2(0, 300) : engine::Vec2(-300, 0), 0.5);
    }
};

/// Whoever has played for long, a newcomer without money or one who has just enough touches all that can be touched: on
/// each screen, and on what opens from there. Before each touch all looks as it did when he came.
class PressTest : public TownTest, public testing::WithParamInterface<std::string> {
protected:
    using Path = std::vector<Touch>;                                 // one after the other
    using Kept = std::map<std::int64_t, std::vector<std::uint8_t>>;  // by players
    /// What he sees, and what all have.
    struct Place {
        std::string name;
        std::vector<std::string> look, buttons;
        Kept kept;
        // All four members count: two places that look alike still differ if an account or a
        // setting has changed.
        bool operator==(const Place&) const = default;
    };
    // Stands among the players' viewerIDs as the key of the device's settings, so no player may
    // have it.
    static constexpr std::int64_t device = 0;

    static engine::KeptFile Settings() { return engine::KeptFile(engine::Folders::Persistent() + "/settings.json"); }
    /// What the game server has of everybody, but for when he was last there, and what the device has.
    Kept Keep() {
        Kept all;
        local.Game().Change([&](localworld::Accounts& accounts, auto&) {
            for (const auto& account : accounts.All()) {
                // A copy, so the server keeps the true login time. With arrival in its place, a
                // new login alone doesn't make two results differ.
                localworld::Account player = *account;
                player.login.lastlogin = arrival;
                all[player.viewerID] = Quon::Serialization::WriteMap(localworld::Account::Table(), &player);
            }
        });
        // Brings the file up to date with the settings in memory before it is read.
        AppDelegator::Instance()->ConfigInstance()->Save();
        Settings().Read([&](auto text) { return all[device].assign(text.begin(), text.end()), true; });
        return all;
    }
    // The dearest way back: ends the game, sets the clock to morning and the settings and accounts
    // to first, and comes to town again. The data has to be in place before ToTown. A failed
    // ASSERT just returns from here, so callers have to look for fatal failures.
    void Restore() {
        End();
        engine::Clock::Get().SetWall(morning);
        Settings().Write(engine::AsText(first.at(device)));
        local.Game().Change([&](localworld::Accounts& accounts, localworld::Town& town) {
            // Assigns just the Gatherings part of the town and leaves its other members as they
            // are.
            static_cast<localworld::Gatherings&>(town) = {};
            // Starts the draws over at 37, 74, 111, so the same touches meet the same luck after
            // each Restore.
            town.random = [drawn = 0u]() mutable { return drawn += 37; };
            if (hasCompany) Gather(town);
            for (const auto& account : accounts.All()) {
                // Throws for a player who wasn't there when first was taken. The account is
                // emptied before it is read, so no later value stays where the map has no entry.
                const auto message = Quon::Serialization::Message::Parse(first.at(account->viewerID));
                *account = {};
                ASSERT_TRUE(Quon::Serialization::ReadMap(message->Root(), localworld::Account::Table(), account.get()));
                accounts.Save(*account);
            }
        });
        ASSERT_TRUE(ToTown());
        ASSERT_TRUE(CloseNotices());
        // Taken anew, because coming to town may itself change accounts or settings; Go compares
        // with this state, not with first.
        arrived = Keep();
    }

    bool IsInTown() const { return world.Find<SceneHome>() == home; }
    /// Until all has come to rest, also what counts up.
    void Rest() {
        constexpr int frames = 20;  // a second
        // A step is 1/20 of a second. The loop ends after 15 calm frames in a row, which is 0.75
        // seconds, or after 200 frames whether calm or not; one restless frame sets the count back
        // to 0.
        for (int calm = 0, all = 0; calm < frames * 3 / 4 && all < 10 * frames; ++all) {
            world.Step(engine::Time::Seconds(1.0 / frames));
            if (auto* banner = Driver::Find("HomeBanner")) banner->SetActive(false);  // it goes on by itself
            // Looks for free objects at counts 0, 7 and 14 only. As 15 ends the loop, the last
            // frame before that is checked too.
            const auto isFree = [calm] { return calm % 7 != 0 || !Driver::FreeObjects().empty(); };  // it takes a while
            calm = !IsInTown() || (IsSettled() && isFree()) ? calm + 1 : 0;
        }
    }
    void Back() {
        Driver::Back();
        Rest();
    }
    // Tells whether the touch itself landed, not whether it changed anything. After a drag another
    // 10 steps of 0.3 seconds go by, 3 seconds together.
    bool Do(const Touch& touch) {
        const bool isDone = touch.Do();
        Rest();
        constexpr int longEnough = 10;  // for a list to glide on
        for (int i = 0; touch.kind == Touch::Kind::Drag && i < longEnough; ++i) world.Step(engine::Time::Seconds(0.3));
        return isDone;
    }
    // The number in from says how many touches are already done; if it equals the path's length,
    // nothing is left to do and the result is true. The first touch that fails ends it.
    bool Follow(const Path& path, std::size_t from = 0) {
        return std::all_of(path.begin() + static_cast<std::ptrdiff_t>(from), path.end(),
                           [this](const Touch& touch) { return Do(touch); });
    }
    bool Walk(const Way& way, const Path& path) {
        way.go(*home);
        Rest();
        // Unchecked on the first visits, while header is still unset. Afterwards a difference
        // makes Go turn to Restore.
        if (!header.empty() && StateOf("commonHeader") != header) return false;  // it remembers how it was sorted
        return Follow(path);
    }
    static bool IsPassing(const std::string& button) { return button.find("HomeFloating") != button.npos; }
    /// The screen, and what lies open over it.
    static std::string WhereHeIs() {
        const engine::SceneObject* window = OpenWindow::Uppermost();
        return ScreenAndTitle() + (window ? ", " + window->Name() : "");
    }
    Place Here() {
        Place here{WhereHeIs(), Transcript::Lines(), Driver::FreeButtons(), Keep()};
        // The keys of a page lie beside it.
        if (const engine::SceneObject* window = OpenWindow::Uppermost(); window && window->Name() != "WebView")
            EXPECT_TRUE(std::ranges::any_of(
                here.buttons, [path = window->Path()](const std::string& button) { return button.starts_with(path); }))
                << "only the back key closes " << window->Path();
        // They come and go by themselves and would make two equal places differ.
        std::erase_if(here.buttons, &IsPassing);
        return here;
    }
    /// If he stands at a place of the path that is as it was, he goes on from there.
    bool GoOn(const Path& path) {
        Place here = Here();
        // The entry trail[n] is the place after n touches, so trail[path.size()] is the goal. From
        // one touch beyond it a single back key may be enough.
        if (trail.size() > path.size() + 1 && here == trail[path.size() + 1]) Back(), here = Here();
        // Tries the deepest place first. With two touches to do and the game at trail[1], Follow
        // does just the second, and the result must equal trail[2]. The first match decides;
        // shallower places aren't tried after it.
        for (std::size_t done = std::min(path.size() + 1, trail.size()); done-- > 0;)
            if (here == trail[done]) return Follow(path, done) && Here() == trail[path.size()];
        return false;
    }
    /// As if he had done nothing else.
    void Go(const Way& way, const Path& path) {
        // Three ways, the cheapest first: go on from where he is, walk again from the hall, or
        // Restore.
        if (IsInTown() && GoOn(path)) return;
        if (IsInTown()) {
            OpenWindow::TakeAwayAll();
            home->ToHomeMain(true);
            Rest();
        }
        // Walking from the hall will do only while nobody's data has changed since he arrived. The
        // screen may still show something left from before, which TellWhatStayed then reports.
        if (IsInTown() && !OpenWindow::Uppermost() && Keep() == arrived && Walk(way, path)) return TellWhatStayed(path);
        Restore();
        ASSERT_TRUE(Walk(way, path)) << (path.empty() ? way.name : path.back().place);
    }

    /// Of his last touch: what shows there now and didn't when he first came.
    void TellWhatStayed(const Path& path) {
        if (trail.size() <= path.size()) return;
        const std::vector<std::string>& before = trail[path.size()].look;
        std::multiset<std::string> known(before.begin(), before.end());
        std::vector<std::string> news = Transcript::Lines();
        // One copy is taken out at a time, so a line that showed once and now shows twice is left
        // over once. Lines are compared before trimming, so a changed indent counts as news.
        std::erase_if(news, [&known](const std::string& line) { return !known.extract(line).empty(); });
        for (std::string& line : news) line = engine::Trim(line);
        if (!news.empty()) transcript.Write(lastTouch + ", the next time", news);
    }

    static std::string ScreenAndTitle() {
        // The title is what stands before the first bar: "Shop | 200" gives "Shop". Without a bar
        // find gives npos and the whole text stays.
        const std::string texts = StateOf("commonHeader");
        return Screen() + (texts.empty() ? "" : ", " + texts.substr(0, texts.find(" | ")));
    }
    /// Equipment is sorted alike wherever it is listed, and whoever has one of each has nothing to sort.
    bool IsLeftToOthers(const std::string& place, const Path& path) const {
        constexpr std::string_view sortButton = "/sortButton";
        if (isFrugal) return place.ends_with(sortButton);
        if (GetParam() == "sorting") return path.empty() && !place.ends_with(sortButton);
        // In the other themes the sort button is pressed too, but of the buttons behind it on this
        // screen just the confirming ones are.
        return !path.empty() && path.back().place.ends_with(sortButton) && !Confirms(place) &&
               Screen() == "HomeBlacksmithEquipSelect";
    }
    /// What he hasn't pressed yet, without who goes by, and what confirms his last choice.
    Path NextTouches(const Path& path) {
        const std::string title = ScreenAndTitle();  // the same list may stand for something else there
        std::set<std::string> next;
        for (const std::string& button : Driver::FreeButtons()) {
            if (IsPassing(button) || (button.find("HomeCommonUI/") != button.npos && GetParam() != "hall")) continue;
            const std::string place = button.substr(0, button.find(" \""));
            if (IsLeftToOthers(place, path)) continue;
            // The insert does the marking, and && keeps it from running at full depth, so a button
            // seen there stays new for a shorter path. In lists the title is part of the key;
            // elsewhere the same button under two titles counts once.
            const bool isNew = path.size() < depth && pressed.insert(IsInList(place) ? title + button : button).second;
            // What confirms is taken again even if it was pressed before, as it may now confirm
            // another choice.
            if (isNew || (!path.empty() && Confirms(place))) next.insert(place);
        }
        Path touches;
        for (const std::string& place : Choose(next)) {
            touches.push_back({place});
            const auto* button = Driver::Find(place)->Get<LongPressButton>();
            // Put right after its press, because TouchAll compares a hold with the touch before
            // it.
            if (button && IsFirst(place + " held")) touches.push_back({place, Touch::Kind::Hold});
        }
        if (!path.empty() && path.back().kind == Touch::Kind::Drag && !touches.empty())
            return {touches.back()};  // that was farther down
        for (const std::string& place : Dragged())
            if (IsFirst(place)) touches.push_back({place, Touch::Kind::Drag});
        return touches;
    }
    /// On a screen of that title, of all that are called so but for their numbers.
    bool IsFirst(std::string kind) {
        // Asking also marks: the second question about the same kind gets false. With the digits
        // gone, list/3/icon and list/14/icon are one kind under the same title.
        kind += ScreenAndTitle();
        std::erase_if(kind, [](char c) { return std::isdigit(c); });
        return kinds.insert(kind).second;
    }
    /// What a finger reaches and moves: whatever hears of it, but lists only if they have more than they show.
    static std::vector<std::string> Dragged() {
        std::vector<std::string> places;
        const auto& shown = engine::WhatShows();
        for (const engine::Shown& item : shown) {
            // What lies uppermost at the item's centre has to belong to the item, otherwise
            // something else covers it and would get the finger.
            const engine::Shown* hit = item.backdrop ? nullptr : engine::Uppermost(shown, item.Bounds().Center());
            if (!hit || hit->backdrop || !hit->object->IsBelow(item.object)) continue;
            const auto* list = item.object->Get<engine::ScrollRect>();
            // What isn't a list gets 1 by 1 and passes. A list 500 high in a view of 400 has 100
            // hidden; one of 300 has nothing hidden and is left out.
            const engine::Vec2 hidden = list ? list->content->Size() - list->View()->Size() : engine::Vec2(1, 1);
            if (hidden.x > 0 || hidden.y > 0)
                for (const auto& component : item.object->Components())
                    if (component->IsActiveAndEnabled() && component->Type().beginDrag)
                        places.push_back(item.object->Path());
        }
        return places;
    }
    /// From where he came here, without the ways on which he turned back.
    std::string WayBack() const {
        std::vector<std::string> way{hall};
        for (const Place& place : trail) {
            // Coming to a known place again cuts the loop: Shop, Crystals, Shop leaves the hall
            // and Shop, so the answer is the hall. For a new name find gives the end and nothing
            // is cut.
            way.erase(std::ranges::find(way, place.name), way.end());
            way.push_back(place.name);
        }
        return way.size() > 1 ? way[way.size() - 2] : hall;
    }
    /// Tells what the back key does, unless it leads him back or leaves a screen as it did before.
    void GoBack(const std::string& title) {
        const std::string screen = Screen(), from = ScreenAndTitle();
        // Skips the key where touches have led to the bare hall; as a starting point, with one
        // place in trail, the hall is still tried.
        if (from == hall && trail.size() > 1 && !OpenWindow::Uppermost()) return;
        Back();
        if (!IsInTown())
            return transcript.Write(title + ", back", {"leaves for " + std::string(world.ActiveScene().Name())});
        const std::string name = WhereHeIs();
        const bool isLeft = Screen() != screen && !OpenWindow::Uppermost();
        const bool isKnown = isLeft || std::ranges::find(trail, Transcript::Lines(), &Place::look) != trail.end();
        // After leaving a screen the start of the name is enough, since WayBack may carry the name
        // of a window that no longer lies open. On the same screen the whole name has to fit.
        if (isKnown && (isLeft ? WayBack().starts_with(name) : WayBack() == name)) return;
        if (!isLeft) transcript.NoteNews(title + ", back");
        else if (std::exchange(exits[from], name) != name) transcript.Write(title + ", back", {"leads to " + name});
    }
    // Expects the game to stand where path leads. Each touch that opens something new is followed
    // by a deeper call, and at the end the back key is tried from here.
    void TouchAll(const Way& way, const Path& path, const std::string& title) {
        const std::string screen = Screen();
        std::vector<std::string> last;
        // Cuts off deeper entries, so that the new one lands at trail[path.size()], where Go looks
        // for it.
        trail.resize(path.size());
        trail.push_back(Here());
        for (const Touch& touch : path.size() > depth ? Path() : NextTouches(path)) {
            Go(way, path);
            if (HasFatalFailure()) return;
            // After Go, not before: GoOn uses the entry beyond path to see whether one back key is
            // enough.
            trail.resize(path.size() + 1);
            const std::string name = title + ", " + touch.Name();
            lastTouch = name;
            const bool isDone = Do(touch);
            const auto look = Transcript::Lines();
            // A hold follows its press in the list, so last is what the press showed.
            if (touch.kind == Touch::Kind::Hold && look == last) continue;  // as if he had only pressed it
            last = look;
            if (!isDone) transcript.Write(name, {"can't be touched"});
            else if (!IsInTown()) transcript.Write(name, {"leaves for " + std::string(world.ActiveScene().Name())});
            else if (Screen() != screen && HasWay(ScreenAndTitle()) && !OpenWindow::Uppermost()) {
                transcript.Write(name, {"leads to " + ScreenAndTitle()});
                // A screen with a way of its own is noted and left by the back key, not explored
                // from here.
                trail.push_back(Here());
                GoBack(name);
            } else {
                transcript.NoteNews(name);
                Path next = path;
                next.push_back(touch);
                TouchAll(way, next, name);
            }
        }
        // The touches have moved the game, so it is brought back before the back key is tried for
        // this place.
        Go(way, path);
        trail.resize(path.size() + 1);
        GoBack(title);
    }

    const bool isFrugal = GetParam().starts_with("frugal");
    const bool hasCompany = GetParam() == "friends" || GetParam() == "world" || GetParam() == "quests";
    // With 3, new buttons are pressed after none, one or two touches. After three just confirming
    // buttons, their holds and drags of a new kind remain, and after four TouchAll tries nothing
    // more.
    const std::size_t depth = isFrugal ? 2 : 3;
    static constexpr std::uint32_t ownClan = 9;
    static constexpr const char* hall = "HomeMainUI";
    Transcript transcript{"press_" + GetParam()};
    // Shared by all ways of a theme, so earlier ways leave less for later ones.
    std::set<std::string> pressed, kinds;
    std::string lastTouch;
    std::string header;                        // of the screen, before he has pressed anything
    std::vector<Place> trail;                  // after none, one, two... touches
    std::map<std::string, std::string> exits;  // of screens from which the back key leads elsewhere
    // What Restore puts back is first; arrived is what Go compares with to see whether anything
    // has changed.
    Kept first, arrived;
    const std::int64_t morning = engine::Clock::Get().UtcTicks();
    const std::uint32_t arrival = localworld::Now();
};

TEST_P(PressTest, EachButtonDoesWhatItDid) {
    ASSERT_TRUE(ToTownWith([this](localworld::Account& player) {
        // Purses start empty in every theme; a newcomer's stays so, and the others are filled
        // again below.
        player.golds = {}, player.gems = {}, player.user.sOrb = 0;
        if (GetParam() == "newcomer") return;
        if (isFrugal) return MakeFrugal(player);
        PlayForLong(player);
        player.gems.gemF = 5000, player.user.sOrb = 900;
        if (GetParam() == "palette")
            for (auto& skill : player.askills) skill.sLV = 2;
        if (GetParam() != "clan") return;
        player.clan = {.clAid = ownClan, .clName = "Foxes", .emblem = 1, .clType = 1, .clLv = 2};
        player.user.clAid = ownClan;
    }));
    ASSERT_TRUE(CloseNotices());
    // The accounts are changed before first is taken, so Restore brings these changes back as
    // well. Rooms aren't part of the accounts, which is why Restore has to gather them anew.
    local.Game().Change([this](localworld::Accounts& accounts, localworld::Town& town) {
        accounts.ById(tilde)->clanAsked = ownClan;
        accounts.ById(ned)->user.clAid = ownClan;
        if (!hasCompany) return;
        MakeKnown(*accounts.ById(AppDelegator::Instance()->ConfigInstance()->ViewerID()), accounts);
        Gather(town);
    });
    first = arrived = Keep();
    for (const Way& way : themes.at(GetParam())) {
        // Neither is known yet for the new way: an empty trail rules out GoOn, and an empty header
        // lets Walk pass unchecked.
        header.clear(), trail.clear();
        Go(way, {});
        EXPECT_EQ(ScreenAndTitle(), way.name);
        transcript.NoteNews(way.name);
        while (Driver::Press("ReleaseEffectUI/tapButton")) Rest();
        first = arrived = Keep();  // what was new he has seen
        // Comes once more, so that header and trail are taken from the screen as later visits find
        // it.
        Go(way, {});
        header = StateOf("commonHeader");
        TouchAll(way, {}, way.name);
    }
    EXPECT_EQ(transcript.Changes(), "");
}

// GoogleTest takes letters, digits and underscores in these names, so the keys of themes have to
// keep to them.
INSTANTIATE_TEST_SUITE_P(Town, PressTest, testing::ValuesIn(Themes()), [](const auto& theme) { return theme.param; });

}  // namespace
