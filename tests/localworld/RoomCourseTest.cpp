#include <fmt/ranges.h>

#include "battle/enemies/EnemyAIData.h"
#include "engine/Clock.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/game/Progress.h"
#include "localworld/relay/BattleRoom.h"
#include "localworld/relay/Fighter.h"
#include "realtime/ActorSocketType.h"
#include "realtime/SpecialStateCommand.h"
#include "realtime/SyncBlob.h"
#include "tests/localworld/GameClient.h"
#include "tests/support/Chance.h"
#include "tests/support/RoomTalk.h"
#include "tests/support/Transcript.h"

namespace localworld {

namespace {

using namespace Ostravins;
using Keys = SocketConstants;

constexpr std::uint32_t magicKey = 30010001;
constexpr std::uint16_t findOre = 3, elsewhere = 4;  // missions
constexpr std::uint32_t swordStroke = 101, arrow = 501, smash = 1002, chill = 3002, takesAll = 0xFFFFFFFF;

/// All that a room says, with every number, held against a text of tests/play/messages.
class RoomCourseTest : public GameServerTest {
protected:
    void SetUp() override {
        SetChance(1);
        second = Play(2);
        first = Play(1);
    }
    /// Two players, of whom the first has more to lose.
    void Open(const std::string& name) {
        server->Change([&](Accounts& accounts, Town&) {
            Account& player = *accounts.ById(first);
            player.Give(static_cast<std::uint32_t>(RewardCategory::Special), magicKey, 2);
            player.user.fmID = 1;
            player.Learn(95);  // soon he reaches the next level
            accounts.ById(second)->decks[0].SetHacsEnable(false);
            player.dmissions = {{.dmID = findOre, .num = 1, .nummax = 2, .tEnd = Midnight(Now())},
                                {.dmID = elsewhere, .nummax = 3, .tEnd = Midnight(Now())}};
        });
        SetChance(2);  // the game server has drawn as many numbers as it liked
        room.emplace(RoomLink{
            .send = [this](auto receiver, auto code, const auto& data) { Hear(receiver, code, data); },
            .publish =
                [this](const Relay::Properties& changes) {
                    for (const auto& [key, value] : changes) {
                        Note(0, fmt::format("{} {}", key, value.ToText()));
                        properties[key] = value;
                    }
                },
            .name = name,
            .game = server.get(),
            .properties = &properties});
    }
    void Enter(std::int32_t member, std::int64_t viewer, BattleJoinType how = BattleJoinType::Normal) {
        ActorSocketType actor;
        actor.JoinType = how;
        actor.ViewerId = viewer;
        room->OnJoin(member);
        room->OnEvent(member, Keys::EvReadyBattleScene,
                      {{Keys::EvActor, Relay::CustomValue{Keys::ActorSocketType, actor.Serialize()}}});
    }
    template <class... Elements>
    void Say(std::int32_t member, const Elements&... elements) {
        engine::ByteWriter blob;
        (SyncBlob::Add(blob, elements), ...);
        room->OnEvent(member, Keys::EvSyncBattleScene, {{Keys::EvSyncBlob, blob.bytes}});
        room->Step();
    }
    void Hit(std::int32_t member, std::uint32_t offense, std::uint32_t defense, std::uint32_t attack) {
        ActorHitAttackElementSocketType hit;
        hit.OffenseActorNr = offense, hit.DefenseActorNr = defense;
        hit.ActionId = attack, hit.ActionLevel = 1;
        Say(member, hit);
    }
    void Wait(int seconds) {
        while (waited++ < seconds) engine::Clock::Get().Advance(engine::Time::Seconds(1)), room->Step();
        waited = 0;
    }
    void Hear(std::int32_t receiver, std::uint8_t code, const Relay::Parameters& data) {
        if (code == Keys::EvLobbyAction) Note(receiver, "lobby");
        if (code == Keys::EvCheckBattleRecovery)
            Note(receiver, *Relay::Find<bool>(data, Keys::EvBattleRecoverable) ? "it goes on" : "it is over");
        if (code == Keys::EvReadyBattleScene)
            Note(receiver,
                 fmt::format("host {}, place {}, campaigns {}", *Relay::Find<std::int32_t>(data, Keys::EvHostActorId),
                             *Relay::Find<std::uint8_t>(data, Keys::EvPartyMemberId),
                             *Relay::Find<std::vector<std::int32_t>>(data, Keys::EvCampaigns)));
        const auto* blob = Relay::Find<std::vector<std::uint8_t>>(data, Keys::EvSyncBlob);
        if (!blob) return;
        EXPECT_TRUE(SyncBlob::ReadAsClient(
            *blob, [&](const ElementSocketType& message) { Note(receiver, TellWhole(message)); }));
    }
    void Note(std::int32_t receiver, const std::string& line) {
        const auto at = std::ranges::find(told, line, &Word::line);
        (at == told.end() ? told.emplace_back(line, waited) : *at).hearers.insert(receiver);
    }
    void Tell(const std::string& title) {
        std::vector<std::string> lines;
        for (const auto& [line, when, hearers] : std::exchange(told, {}))
            lines.push_back(
                fmt::format("{}: {}{}", fmt::join(hearers, " "), line, when ? fmt::format(", after {} s", when) : ""));
        diary->Write(title, lines);
    }
    /// What the room has told the game server of its players.
    void TellReports() {
        std::vector<std::string> lines;
        const auto tell = [](const std::vector<BattleReport::Thing>& things) {
            std::vector<std::string> all;
            for (const auto& thing : things) all.push_back(fmt::format("{} of {}", thing.count, thing.id));
            return fmt::format("{}", fmt::join(all, ", "));
        };
        server->Change([&](Accounts&, const Town& town) {
            for (const auto& [player, report] : town.reports)
                lines.push_back(fmt::format(
                    "{}: {} in {} s, experience {}, gold {}, gathered {}, used {}, with {}, "
                    "continues {}, boxes {}, map {}, beaten {}, missions {}",
                    player, report.isWon ? "won" : "not won", report.seconds, report.experience, report.gold,
                    tell(report.gathered), tell(report.used), report.partners, report.continues, report.boxes,
                    report.maps, report.beaten, report.missions));
        });
        diary->Write("What the room reports", lines);
    }
    void TellPay(const Json& answer, const std::vector<std::string>& entries) {
        std::vector<std::string> lines;
        for (const std::string& entry : entries)
            if (answer.contains(entry)) lines.push_back(entry + " " + answer[entry].dump());
        diary->Write("What he gets", lines);
    }
    static std::uint32_t Id(std::uint32_t number, ActorType type = ActorType::Player) {
        return OstravinsSharedUtil::ConvertActorIdToWithType(number, type);
    }

    std::int64_t first = 0, second = 0;
    Relay::Properties properties;
    std::optional<BattleRoom> room;
    std::optional<Transcript> diary;
    struct Word {
        std::string line;
        int when;  // seconds, while he waits
        std::set<std::int32_t> hearers = {};
    };
    std::vector<Word> told;
    int waited = 0;
};

TEST_F(RoomCourseTest, AQuest) {
    diary.emplace("room_of_a_quest", "messages");
    const std::string name = OpenRoom(10100, 2);
    Get("quest/start", {{"qID", 10100}});
    Open(name);
    const std::uint32_t he = Id(1), she = Id(2), mob = Id(1, ActorType::Enemy), other = Id(2, ActorType::Enemy);
    Enter(1, first);
    Tell("He comes");
    Enter(2, second, BattleJoinType::QuestIntermediate);
    room->Step();
    Tell("She comes later");

    for (const std::uint32_t attack : {swordStroke, chill, chill, chill, smash}) Hit(1, he, mob, attack);
    Tell("He strikes");
    SpawnActorElementSocketType shot;
    shot.SpawnActorId = Id(5, ActorType::Bullet), shot.SpawnActorMasterId = arrow, shot.SpawnActorLevel = 1;
    shot.SpawnOwenerId = she, shot.AreaId = 1;
    Say(2, shot);
    for (int i = 0; i < 4; ++i) Hit(2, shot.SpawnActorId, other, smash);
    Wait(4);
    Tell("She shoots");

    ActorUseSkillElementSocketType kennel;
    kennel.SkillId = 6004, kennel.SkillLevel = 1, kennel.SpawnStartId = 77, kennel.TargetPosition = {2, 0, 3};
    kennel.ActionRiseFrame = room->Now();
    SpawnActorElementSocketType hound;
    hound.SpawnActorId = Id(9, ActorType::SummonMonster), hound.SpawnActorMasterId = 9001, hound.SpawnActorLevel = 1;
    hound.SpawnOwenerId = Id(77, ActorType::Building), hound.AreaId = 1, hound.Position = {3, 0, 3};
    hound.SpawnFrame = room->Now();
    Say(1, kennel, hound);
    Hit(1, hound.SpawnActorId, Id(3, ActorType::Enemy), swordStroke);
    Hit(1, Id(3, ActorType::Enemy), hound.SpawnActorId, swordStroke);
    Tell("He builds a kennel");
    ActorBuffRequestElementSocketType strength;
    strength.BuffMasterId = strength.BuffLevel = 1;
    strength.OwnerActorId = strength.TargetActorId = he;
    ActorStAilmentRequestElementSocketType poison;
    poison.StAilmentMasterId = 1, poison.OwnerActorId = mob, poison.TargetActorId = he;
    Say(1, strength, poison, poison, poison, poison, poison, poison);
    Wait(1);
    Enter(3, 0, BattleJoinType::QuestIntermediate);
    Wait(3);
    Tell("He is strong, but poisoned, when a third one comes");
    Wait(45);
    Tell("It passes");

    ActorAreaChangeElementSocketType way;
    way.ChangeActorId = he, way.AreaId = 2;
    Say(1, way);
    Wait(4);
    for (const std::uint32_t attack : {swordStroke, smash, smash, smash}) Hit(1, he, Id(11, ActorType::Enemy), attack);
    BossActionDecideElementSocketType done;
    done.BossActorId = 11, done.ActionNumber = 1;
    done.PathNum = 1, done.Paths = {engine::Vec3{104, 0, 3}};
    Say(1, done);
    Wait(1);
    done.ActionNumber = 2, done.ActionType = AIShared::BehaviorActionType::Routing;
    EnemySpecialActionSocketType howl;
    howl.TargetActorId = 11, howl.PlayTimeLineId = 2;
    Say(1, done, howl);
    way.AreaId = 3;
    Say(1, way);
    Wait(45);
    Tell("He strikes the boss and flees, and it follows him");

    ActorPickingSocketType herbs;
    herbs.AreaId = 2, herbs.PointId = 1;
    ActorTreasureBoxSocketType box, further;
    box.AreaId = box.PointId = further.PointId = 1, further.AreaId = 2;
    ActorUseItemElementSocketType potion;
    potion.ItemMasterId = 10010001;
    ActorDiscardTreasureSocketType thrown;
    thrown.ItemId = 20010003, thrown.CategoryId = 4, thrown.Num = 1;
    Say(1, herbs, herbs, box, further, thrown);
    for (int i = 0; i < 7; ++i) Say(1, potion);  // more than he has
    for (std::uint32_t enemy = 3; enemy <= 4; ++enemy) Hit(1, he, Id(enemy, ActorType::Enemy), takesAll);
    Tell("He gathers, drinks and fells two");
    const std::uint32_t foe = Id(5, ActorType::Enemy);
    strength.OwnerActorId = strength.TargetActorId = she;
    Say(2, strength);
    Hit(2, foe, she, takesAll);
    Hit(1, foe, he, smash);
    ActorHitAttackElementSocketType cure;
    cure.IsHeal = true, cure.OffenseActorNr = cure.DefenseActorNr = he, cure.ActionId = 4001, cure.ActionLevel = 1;
    Say(1, cure);
    ActorContinueSocketType onwards;
    onwards.IsContinue = true;
    const ActorReviveSocketType up;
    for (int life = 0; life < 3; ++life) Say(2, up), Hit(2, foe, she, takesAll);
    Say(room->Host(), onwards);
    Say(2, up);
    Tell("She falls, he cures himself, and they go on");

    const auto comeBack = [&](const char* title) {
        room->OnLeave(1);
        Enter(1, first, BattleJoinType::WorldRecovery);
        Wait(1);
        Tell(title);
    };
    comeBack("His line broke, and he is back");
    Hit(1, foe, he, takesAll);
    Say(1, ActorReviveSocketType());
    Hit(1, foe, he, swordStroke);
    Wait(60);
    Tell("He falls and gets up, without his meal");
    comeBack("His line broke once more");
    ActorBattleFinishSocketType end;
    Say(2, end);
    Tell("She gives up, who leads them now");
    room->OnLost(99);
    room->OnEvent(1, Keys::EvCheckBattleRecovery, {});
    Tell("The third one is lost");
    Hit(1, he, Id(11, ActorType::Enemy), takesAll);
    room->OnEvent(1, Keys::EvCheckBattleRecovery, {});
    Tell("He wins");
    TellReports();
    TellPay(Get("quest/end", {{"qID", 10100}}), {"resultQC", "resultP", "resultHM"});
    EXPECT_EQ(diary->Changes(), "");
}

TEST_F(RoomCourseTest, ABossWaitsBeforeAnAreaThatIsClosedToIt) {
    constexpr std::uint32_t deepestGallery = 20200;
    server->Change([&](Accounts& accounts, Town&) {
        for (const std::uint32_t former : {10100u, 10200u, 20100u}) accounts.ById(first)->Did(Deed::QuestWon, former);
    });
    const std::string name = OpenRoom(deepestGallery, 2);
    Get("quest/start", {{"qID", deepestGallery}});
    Open(name);
    Enter(1, first);
    const localworld::Fighter* wyvern = nullptr;
    for (std::uint32_t id = 1; id < 99 && !wyvern; ++id)
        if (auto* enemy = room->Find(Id(id, ActorType::Enemy)); enemy && enemy->area == 2) wyvern = enemy;
    ASSERT_TRUE(wyvern);
    ActorAreaChangeElementSocketType way;
    way.ChangeActorId = Id(1);
    for (const std::uint8_t area : {2, 1}) {
        way.AreaId = area;
        Say(1, way);
        Wait(4);
        if (area == 2) Hit(1, Id(1), wyvern->id, swordStroke);
    }
    Wait(45);
    EXPECT_EQ(wyvern->area, 2);
}

TEST_F(RoomCourseTest, AWorld) {
    diary.emplace("room_of_a_world", "messages");
    int number = 0;
    for (const int player : {2, 1}) Play(player), Get("home/check"), number = Get("world/start", {{"wID", 1}})["rNum"];
    Open("S1_w_" + std::to_string(number));
    Enter(1, first);
    Tell("He comes");
    UpdatePartySettingSocketType open;
    open.PlayStyle = PartyPlayStyle::PartyWisher;
    MappingDataUpdateSocketType map;
    map.MappingData = std::vector<std::int64_t>{1, 2, 3, 4};
    ActorCoordinateForMySelfElementSocketType place;
    place.CurrentPosition = {5, 0, -7};
    ActorGoSpecialStateSocketType rest;
    rest.StateType = static_cast<std::uint8_t>(ActorSpecialState::PlayerAutoHealStart);
    rest.IntParamNum = 1, rest.IntParams = std::vector{1};
    Say(1, open, map, place);
    for (int blow = 0; blow < 8; ++blow) Hit(1, Id(1, ActorType::Enemy), Id(1), smash);
    Say(1, rest);
    Enter(2, second);
    WorldRequestSyncActorSocketType who;
    who.ActorId = Id(1, ActorType::Enemy);
    WorldPartyOrderSocketType order;
    order.OrderType = PartyOrderType::Join, order.TargetActorId = 1;
    Say(2, who, order, order);  // she is there already
    Tell("She comes later");
    Hit(1, Id(1), Id(1, ActorType::Enemy), swordStroke);
    Hit(2, Id(2), Id(1, ActorType::Enemy), takesAll);
    for (const std::uint32_t enemy : {8, 11}) Hit(1, Id(1), Id(enemy, ActorType::Enemy), takesAll);
    for (std::uint8_t point = 1; point <= 3; ++point) {
        ActorTreasureBoxSocketType box;
        box.AreaId = 1, box.PointId = point;
        Say(1, box);
    }
    Tell("They fell one together, and he others");
    for (int blow = 0; blow < 6; ++blow) Hit(1, Id(2, ActorType::Enemy), Id(1), smash);
    rest.ClientRoomFrame = Count(room->Now());
    Say(1, rest);
    Hit(1, Id(2, ActorType::Enemy), Id(1), swordStroke);
    who.ActorId = Id(1);
    Say(2, who);
    Tell("His rest is cut short");
    Wait(25);
    Tell("Somebody rare comes");
    room->OnLeave(1);
    Enter(1, first, BattleJoinType::WorldRecovery);
    room->Step();
    Tell("His line broke, and he is back");
    ActorBattleFinishSocketType end;
    Say(1, end);
    Tell("He goes home");
    TellReports();
    TellPay(Get("world/end", {{"wID", 1}}), {"worlds", "resultP", "resultHM", "portables"});
    EXPECT_EQ(diary->Changes(), "");
}

TEST_F(RoomCourseTest, ARaid) {
    diary.emplace("room_of_a_raid", "messages");
    constexpr std::uint32_t horn = 30010004;
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).Give(10, horn, 1); });
    const int number = Get("raid/start", {{"iID", horn}, {"rLV", 1}})["rNum"];
    Open("S1_r_" + std::to_string(number));
    Enter(1, first);
    Enter(2, second);
    room->Step();
    Tell("Two come");
    const std::uint32_t boss = Id(1, ActorType::Enemy);
    Hit(1, Id(1), boss, smash);
    Wait(8);
    Tell("He strikes it");
    Hit(1, boss, Id(1), takesAll);
    Hit(2, boss, Id(2), takesAll);
    Tell("Both fall");
    ActorBattleFinishSocketType end;
    Say(1, end);
    Say(2, end);
    Tell("They go, the host first");
    EXPECT_EQ(diary->Changes(), "");
}

}  // namespace

}  // namespace localworld
