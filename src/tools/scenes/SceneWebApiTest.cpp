/*
 * A menu that sends single calls to the game's web API and shows what comes back. Calls() holds
 * the catalogue; a button in OnGui leads to testApi, which finds the entry and runs its send with
 * ErrorAction for failures. The handlers of the answers go through Read, which tells the outcome,
 * and some of them keep what later calls need, such as testQuests, testQuestRooms and eAid. This
 * gives an order: ask for quests, rooms or equipment before using them. StartUp signs in by itself
 * when an install ID is stored.
 */
#include "tools/scenes/SceneWebApiTest.h"

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Gui.h"
#include "engine/Strings.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Deck.h"
#include "webapi/Equipment.h"
#include "webapi/Friend.h"
#include "webapi/Gacha.h"
#include "webapi/Home.h"
#include "webapi/Item.h"
#include "webapi/Job.h"
#include "webapi/Master.h"
#include "webapi/Message.h"
#include "webapi/Pbox.h"
#include "webapi/Player.h"
#include "webapi/Quest.h"
#include "webapi/Skill.h"
#include "webapi/User.h"
#include "webapi/Version.h"
#include "webapi/World.h"

REGISTER_SCENE("WebApiTest", SceneWebApiTest)

using engine::Gui;
using namespace Ostravins::WebApi;
using Ostravins::Database::ClientDatabase;

// One entry of the menu. Type and number together are the key that testApi searches for, so no
// pair may occur twice, or one press would send both. The numbers may have gaps: Skill starts at 1
// and Equipment has 0 and 2. As send is a plain function pointer, its lambda can't capture
// anything and gets the scene as an argument.
struct SceneWebApiTest::Call {
    TestApiType type;
    std::int32_t no;
    const char* name;
    /// False when something that it needs is not known yet.
    bool (*send)(SceneWebApiTest& test, Ostravins::WebApi::ErrorAction failed);
};

/// A call of the catalogue with its arguments, whose answer that handler of the scene gets.
#define SENDS(handler, Function, ...)                                                           \
    [](SceneWebApiTest& test, Ostravins::WebApi::ErrorAction failed) {                          \
        Function(__VA_ARGS__ __VA_OPT__(, ) engine::Bind(&test, &SceneWebApiTest::handler), failed); \
        return true;                                                                            \
    }
/// The same for the room that is selected.
#define SENDS_ROOM(handler, Function, ...)                                                      \
    [](SceneWebApiTest& test, Ostravins::WebApi::ErrorAction failed) {                          \
        const Container::QuestRoom* room = test.SelectedRoom();                                 \
        if (room) Function(__VA_ARGS__, engine::Bind(&test, &SceneWebApiTest::handler), failed); \
        return room != nullptr;                                                                 \
    }
/// The same for the piece of equipment that the storage told of.
#define SENDS_PIECE(handler, Function, ...)                                                             \
    [](SceneWebApiTest& test, Ostravins::WebApi::ErrorAction failed) {                                  \
        if (test.eAid != 0) Function(__VA_ARGS__, engine::Bind(&test, &SceneWebApiTest::handler), failed); \
        return test.eAid != 0;                                                                          \
    }

// The entries appear in the menu in the order in which they stand here. The macros paste their
// arguments into the body of a lambda, so test and room in an entry name that lambda's own
// variables, and values such as test.eAid are read when the call is sent, not when the table is
// built.
const std::vector<SceneWebApiTest::Call>& SceneWebApiTest::Calls() {
    using Type = TestApiType;
    using Numbers = engine::List<std::uint32_t>;
    using Ids = engine::List<std::int64_t>;
    // Built once, at the first call, and kept; the references that testApi and OnGui hold into it
    // stay good.
    static const std::vector<Call> calls{
        {Type::Player, 0, "LoginOrCreate",
         SENDS(PlayerLoginOrCreateReceivedAction, Player::LoginOrCreate, 0,
               Ostravins::OstravinsSystemUtil::GetPlatform(), "", "", 0, "")},
        {Type::Player, 1, "Login", SENDS(PlayerLoginReceivedAction, Player::Login, test.testInstallID)},
        {Type::Player, 2, "Init", SENDS(ReceivedAction<Player::PlayerInitResponse>, Player::Init, 1, 0)},
        {Type::Player, 3, "Set",
         SENDS(ReceivedAction<Player::PlayerSetResponse>, Player::Set, "Player1", 0, 0, 0, 0, 0, 0, "greeting!!")},
        {Type::Player, 4, "Change", SENDS(ReceivedAction<Player::PlayerChangeResponse>, Player::Change, test.jID)},
        {Type::Player, 5, "CheckAll", SENDS(PlayerCheckReceivedAction, Player::CheckAll)},
        {Type::Player, 6, "SetRead", SENDS(ReceivedAction<Player::PlayerSetReadResponse>, Player::SetRead, 6553600)},
        // Not at the start: it buys room.
        {Type::Player, 7, "Storage", SENDS(ReceivedAction<Player::PlayerStorageResponse>, Player::Storage, 1, 1)},

        {Type::Quest, 0, "Check", SENDS(QuestCheckReceivedAction, Quest::Check)},
        {Type::Quest, 1, "Recruit",
         [](SceneWebApiTest& test, Ostravins::WebApi::ErrorAction failed) {
             // Without quests there is no qID to recruit for. False makes testApi tell the user to
             // send Quest Check first.
             if (test.testQuests.empty()) return false;
             // Without a password: whoever tests beside may join.
             Quest::Recruit(test.testQuests[0].qID, 0, Numbers{7, 7, 7}, 0, "", "come here join us.",
                            engine::Bind(&test, &SceneWebApiTest::ReceivedAction<Quest::QuestRecruitResponse>), failed);
             return true;
         }},
        {Type::Quest, 2, "Roomlist",
         SENDS(QuestRoomlistReceivedAction, Quest::Roomlist, engine::Absent, engine::Absent, engine::Absent)},
        {Type::Quest, 3, "Join", SENDS_ROOM(ReceivedAction<Quest::QuestJoinResponse>, Quest::Join, room->rNum, "")},
        {Type::Quest, 4, "Leave", SENDS_ROOM(ReceivedAction<Quest::QuestLeaveResponse>, Quest::Leave, room->rNum)},
        {Type::Quest, 5, "RoomMember",
         SENDS_ROOM(ReceivedAction<Quest::QuestRoomMemberResponse>, Quest::RoomMember, room->rNum)},
        {Type::Quest, 6, "Start", SENDS_ROOM(ReceivedAction<Quest::QuestStartResponse>, Quest::Start, room->qID)},
        {Type::Quest, 7, "UpdateJob",
         SENDS_ROOM(ReceivedAction<Quest::QuestUpdateJobResponse>, Quest::UpdateJob, room->rNum)},
        {Type::Quest, 8, "End", SENDS_ROOM(ReceivedAction<Quest::QuestEndResponse>, Quest::End, room->qID)},

        {Type::World, 0, "Check", SENDS(ReceivedAction<World::WorldCheckResponse>, World::Check)},
        {Type::World, 1, "CheckFriend", SENDS(ReceivedAction<World::WorldCheckFriendResponse>, World::CheckFriend)},
        {Type::World, 2, "Start", SENDS(ReceivedAction<World::WorldStartResponse>, World::Start, 1001)},
        {Type::World, 3, "Revive", SENDS(ReceivedAction<World::WorldReviveResponse>, World::Revive, 1001)},
        {Type::World, 4, "End", SENDS(ReceivedAction<World::WorldEndResponse>, World::End, 1001, engine::Absent)},
        {Type::World, 5, "RoomMember", SENDS(ReceivedAction<World::WorldRoomMemberResponse>, World::RoomMember, 1001)},

        {Type::Skill, 1, "Upgrade",
         SENDS(ReceivedAction<Skill::SkillUpgradeResponse>, Skill::Upgrade, 0, 110100, 1100400)},
        {Type::Skill, 2, "Reset", SENDS(ReceivedAction<Skill::SkillResetResponse>, Skill::Reset, 110100)},
        {Type::Job, 0, "SetDeck", SENDS(ReceivedAction<Job::JobSetDeckResponse>, Job::SetDeck, test.jID, 1)},
        {Type::Equipment, 0, "Upgrade",
         SENDS_PIECE(ReceivedAction<Equipment::EquipmentUpgradeResponse>, Equipment::Upgrade, test.eAid)},
        {Type::Equipment, 2, "Sell", SENDS_PIECE(EquipmentSellReceivedAction, Equipment::Sell, Ids{test.eAid})},
        {Type::Item, 1, "Use", SENDS(ReceivedAction<Item::ItemUseResponse>, Item::Use, 1001, 1)},
        {Type::Item, 2, "SetBag",
         SENDS(ReceivedAction<Item::ItemSetBagResponse>, Item::SetBag, (Numbers{62100100, 62100200, 62100300}),
               (Numbers{1, 1, 1}))},
        {Type::Deck, 0, "Set",
         SENDS(ReceivedAction<Deck::DeckSetResponse>, Deck::Set, (Container::Deck{.jID = test.jID, .dID = 1}))},
        {Type::Deck, 1, "SetSrune",
         SENDS(ReceivedAction<Deck::DeckSetSruneResponse>, Deck::SetSrune, test.jID, 1, Ids::Empty(), Ids::Empty(),
               Ids::Empty(), Ids::Empty())},
        {Type::Deck, 2, "SetDecks",
         SENDS(ReceivedAction<Deck::DeckSetDecksResponse>, Deck::SetDecks, test.jID, 0,
               engine::List<Container::DeckInput>(std::size_t{1}))},
        {Type::Pbox, 0, "List", SENDS(ReceivedAction<Pbox::PboxListResponse>, Pbox::List)},
        {Type::Pbox, 1, "Read", SENDS(ReceivedAction<Pbox::PboxReadResponse>, Pbox::Read, std::int64_t{15})},
        {Type::Pbox, 2, "Protect",
         SENDS(ReceivedAction<Pbox::PboxProtectResponse>, Pbox::Protect, std::int64_t{15}, false)},
        {Type::Pbox, 3, "Receive", SENDS(ReceivedAction<Pbox::PboxReceiveResponse>, Pbox::Receive, std::int64_t{15})},
        {Type::Pbox, 4, "Delete", SENDS(ReceivedAction<Pbox::PboxDeleteResponse>, Pbox::Delete, std::int64_t{15})},
        {Type::Friend, 0, "List", SENDS(ReceivedAction<Friend::FriendListResponse>, Friend::List)},
        {Type::Friend, 1, "Send", SENDS(ReceivedAction<Friend::FriendSendResponse>, Friend::Send, 10002, 1)},
        {Type::User, 0, "UserData", SENDS(ReceivedAction<User::UserUserDataResponse>, User::UserData)},
        {Type::User, 1, "Search", SENDS(ReceivedAction<User::UserSearchResponse>, User::Search, 10002)},
        {Type::User, 2, "Find", SENDS(ReceivedAction<User::UserFindResponse>, User::Find, std::int64_t{10002})},
        {Type::User, 3, "Actives", SENDS(ReceivedAction<User::UserActivesResponse>, User::Actives)},
        {Type::Gacha, 0, "Execute", SENDS(ReceivedAction<Gacha::GachaExecuteResponse>, Gacha::Execute, 0, 0)},
        {Type::Home, 0, "Checkmenu", SENDS(ReceivedAction<Home::HomeCheckMenuResponse>, Home::Checkmenu)},
        {Type::Master, 0, "Check",
         SENDS(ReceivedAction<Master::MasterCheckResponse>, Master::Check, std::uint32_t{100})},
        {Type::Version, 0, "GetCurrent",
         SENDS(ReceivedAction<Version::VersionGetCurrentResponse>, Version::GetCurrent)},
        {Type::Version, 1, "GetCurrentAll",
         SENDS(ReceivedAction<Version::VersionGetCurrentAllResponse>, Version::GetCurrentAll, "iOS")},
    };
    return calls;
}

void SceneWebApiTest::OnMade() { AppDelegator::Create(false); }
// An answer to Equipment Sell in which piece 116 is deleted. StartUp dereferences the parsed
// result straight away, so the text has to stay valid JSON.
static constexpr std::string_view soldPiece =
    R"({"res": {"equipments": {"deleted": [116]}, "user": {"uName": "Tester", "jID": 110100, "geID": 2, "hID": 2,
        "gold": 100, "gem": 0, "sOrb": 0, "greeting": "This is a test2.", "score": 4}}, "time": 1499329734})";

void SceneWebApiTest::OnStart() { StartRoutine(StartUp()); }

engine::Routine SceneWebApiTest::StartUp() {
    AppDelegator* app = AppDelegator::Instance();
    co_await app->WaitUntilReady("Dev08");
    // Whoever works on the reading of answers can follow this one, which needs no server.
    Equipment::EquipmentSellResponse sold;
    auto message = Quon::Serialization::Message::Keep(*Quon::Serialization::FromJson(soldPiece));
    const Reply reply{
        .Message = std::make_shared<Quon::Serialization::Message>(std::move(*message)), .IsRefused = false};
    // The result stays in this local: no handler runs, so the account keeps its equipment and the
    // menu shows nothing of it.
    Equipment::EquipmentSellResponse::Deserialize(sold, reply);
    // Without an account the server's refusal would lead to the title; the menu can make one.
    if (const std::int64_t stored = app->ConfigInstance()->InstallID(); stored != 0) {
        // Has to be set before the call, because the Login entry reads testInstallID when it is
        // sent.
        testInstallID = stored;
        testApi(TestApiType::Player, 1);
    }
}

// Sends the entry with this type and number; a pair that isn't in the catalogue does nothing. When
// send returns false, the message names the call that has to come first. It is chosen by type and
// number alone: both Equipment entries need a piece, Quest 1 needs the quests, and what is left,
// Quest 3 to 8, needs a room. An entry with another kind of need has to get its own case here.
void SceneWebApiTest::testApi(TestApiType type, std::int32_t no) {
    for (const Call& call : Calls()) {
        if (call.type != type || call.no != no || call.send(*this, engine::Bind(this, &SceneWebApiTest::ErrorAction)))
            continue;
        Tell(type == TestApiType::Equipment ? "Ask for the equipment first: Player CheckAll"
             : no == 1                      ? "Ask for the quests first: Quest Check"
                                            : "Ask for the rooms first: Quest Roomlist");
    }
}

// Sends Quest Check only until one answer has brought quests; from then on this button does
// nothing, while the catalogue's own Check entry still sends.
void SceneWebApiTest::TestQuestCheck() {
    if (!isWebApiQuestCheck) testApi(TestApiType::Quest, 0);
}

// --- answers

template <class Answer>
bool SceneWebApiTest::Read(Answer& answer, const Reply& reply) {
    // Tells one of three things. A reply that can't be read as this answer shows the client's last
    // error code; an answer with a DebugString shows that text; a sign-in answer, or one without
    // DebugString, shows just "done". The requires test is made at compile time for each answer
    // type, so a type without DebugString still compiles.
    const bool isRead = Answer::Deserialize(answer, reply);
    // Who signs in is told by what he can do it again; that belongs on no screen.
    constexpr bool isSecret = std::is_same_v<Answer, Player::PlayerLoginOrCreateResponse> ||
                              std::is_same_v<Answer, Player::PlayerLoginResponse>;
    if (!isRead) Tell("refused, code " + std::to_string(WebApiClient::LastErrorCode()));
    else if constexpr (!isSecret && requires { answer.DebugString(); }) Tell(answer.DebugString());
    else Tell("done");
    // Handlers that keep something go on only when this is true, so a refused call leaves the
    // earlier state as it was.
    return isRead;
}

template <class Answer>
void SceneWebApiTest::ReceivedAction(const Reply& reply) {
    // For calls whose answer is only shown: it is gone when this returns.
    Answer answer;
    Read(answer, reply);
}

// Both ways of signing in end here. The install ID is kept for later Login calls; the viewer ID
// goes to the head of the menu and into the config.
void SceneWebApiTest::TakeAccount(std::int64_t installID, std::int64_t viewerID) {
    testInstallID = installID;
    testViewerID = viewerID;
    isLoginComplete = true;
    AppDelegator::Instance()->ConfigInstance()->SetViewerID(viewerID);
}

void SceneWebApiTest::PlayerLoginOrCreateReceivedAction(const Reply& reply) {
    Player::PlayerLoginOrCreateResponse answer;
    if (Read(answer, reply)) TakeAccount(answer.installID, answer.viewerID);
}

void SceneWebApiTest::PlayerLoginReceivedAction(const Reply& reply) {
    Player::PlayerLoginResponse answer;
    if (Read(answer, reply)) TakeAccount(answer.installID, answer.viewerID);
}

void SceneWebApiTest::PlayerCheckReceivedAction(const Reply& reply) {
    Player::PlayerCheckResponse answer;
    if (!Read(answer, reply)) return;
    ClientDatabase::MyAccount()->SetSkills(answer.skills);
    ClientDatabase::MyAccount()->SetEquipments(answer.equipments);
    // Comes after SetEquipments, because the choice is made from the account's list and not from
    // the answer.
    ChooseWeapon();
}

void SceneWebApiTest::EquipmentSellReceivedAction(const Reply& reply) {
    Equipment::EquipmentSellResponse answer;
    if (!Read(answer, reply)) return;
    ClientDatabase::MyAccount()->DeleteEquipments(answer.deletedequipments);
    // The piece has to leave the account first, or the one just sold could be chosen again.
    ChooseWeapon();
}

/// The last one: nobody wears it, and unlike an accessory it can be upgraded.
void SceneWebApiTest::ChooseWeapon() {
    // Item numbers below this count as weapons: 19999999 is one, 20000000 is not.
    constexpr std::uint32_t firstArmour = 20000000;
    engine::List<Container::Equipment> pieces{engine::Absent};
    ClientDatabase::MyAccount()->GetEquipments(pieces);
    // Each match overwrites the one before. With item numbers 11000000, 12000000 and 21000000 in
    // this order, the eAid of the second is left.
    for (const Container::Equipment& piece : pieces)
        if (piece.iID < firstArmour) eAid = piece.eAid;
}

void SceneWebApiTest::QuestCheckReceivedAction(const Reply& reply) {
    Quest::QuestCheckResponse answer;
    // An answer without a quest list changes nothing, and isWebApiQuestCheck stays as it was.
    if (!Read(answer, reply) || answer.quests.IsAbsent()) return;
    auto* group = ClientDatabase::QuestGroup();
    // Member 0 is made for the first answer and used again for later ones, which only replace its
    // quests.
    if (!group->GetMember(0)) group->SetMember(std::make_shared<Ostravins::Database::DBQuest>(0));
    group->GetMember(0)->SetQuestBodys(answer.quests);
    testQuests = answer.quests;
    isWebApiQuestCheck = true;
}

// Replaces the rooms but leaves selectRoomNo alone. If the new list is shorter, the number may lie
// behind its end, and SelectedRoom then gives null until a press of "<" or ">" brings it back into
// range.
void SceneWebApiTest::QuestRoomlistReceivedAction(const Reply& reply) {
    Quest::QuestRoomlistResponse answer;
    if (Read(answer, reply) && !answer.partyN.IsAbsent()) testQuestRooms = answer.partyN;
}

// For a call that failed without an answer to read; a refusal that did arrive is told by Read.
// Only the code is shown, not the text that comes with it.
void SceneWebApiTest::ErrorAction(std::int64_t code, const std::string&) {
    Tell("no answer, code " + std::to_string(code));
}

// The room at selectRoomNo, or null when the list is empty or too short: with three rooms, 2 gives
// the last one and 3 gives null. The pointer leads into testQuestRooms, so it should not be kept
// past the next Roomlist answer.
const Container::QuestRoom* SceneWebApiTest::SelectedRoom() const {
    const auto index = static_cast<std::size_t>(selectRoomNo);
    return selectRoomNo >= 0 && index < testQuestRooms.size() ? &testQuestRooms[index] : nullptr;
}

// --- the menu

void SceneWebApiTest::Tell(const std::string& text) {
    // OnGui draws one label for each line, so the text is split here once and not in every frame.
    told = engine::Split(text, '\n');
    // Scrolls back to the top, or a new answer would open wherever the last one was left.
    toldPosition = {0, 0};
}

void SceneWebApiTest::OnGui() {
    // Indexed by the value of TestApiType, so the names have to stand in the order of that enum,
    // and a new type needs its name here.
    static constexpr const char* types[] = {"Player", "Quest",  "World", "Skill", "Job",  "Equipment", "Item",   "Deck",
                                            "Pbox",   "Friend", "User",  "Gacha", "Home", "Master",    "Version"};
    const engine::Vec2 screen = Gui::Size();
    const Gui::Area area({8, 8, screen.x - 16, screen.y - 16});
    Gui::Label(!AppDelegator::Instance()->IsReady() ? "The game starts..."
               : isLoginComplete                    ? "Signed in as " + std::to_string(testViewerID)
                                                    : "Not signed in. Player LoginOrCreate makes an account.");
    if (!AppDelegator::Instance()->IsReady()) return;
    {
        const Gui::Row row({3, 1, 1});
        const Container::QuestRoom* room = SelectedRoom();
        Gui::Label(room ? "Selected room: " + std::to_string(room->rNum) : "No room is selected");
        // Both buttons keep the number within the list: with three rooms it stays from 0 to 2.
        // With none, the upper bound would be -1 and is raised to 0, which SelectedRoom still
        // answers with null.
        if (Gui::Button("<")) selectRoomNo = std::max(selectRoomNo - 1, 0);
        if (Gui::Button(">"))
            selectRoomNo = std::min(selectRoomNo + 1, std::max(static_cast<int>(testQuestRooms.size()) - 1, 0));
    }
    const Gui::Row row({2, 3});
    const float height = screen.y - 110;
    {
        // The braces end this list before the one for the answer begins; each has its own name and
        // its own scroll position.
        const Gui::ScrollList list("calls", height, callPosition);
        if (Gui::Button("TestQuestCheck")) TestQuestCheck();
        for (const Call& call : Calls())
            if (Gui::Button(std::string(types[static_cast<int>(call.type)]) + ' ' + call.name)) {
                // Comes before testApi, which may tell at once that another call is needed first;
                // the other way round, this line would overwrite that hint.
                Tell("Sent, no answer yet");
                testApi(call.type, call.no);
            }
    }
    const Gui::ScrollList list("answer", height, toldPosition);
    for (const std::string& line : told) Gui::Label(line, 16);
}
