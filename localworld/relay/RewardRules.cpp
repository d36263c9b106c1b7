#include "localworld/relay/RewardRules.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "localworld/game/GameServer.h"
#include "localworld/game/SheetNumbers.h"
#include "localworld/relay/PlayerRules.h"
#include "localworld/relay/RoomTables.h"
#include "localworld/relay/WorldRules.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/QuestRows.h"
#include "realtime/SocialMessages.h"

using namespace Ostravins;

namespace localworld {

namespace {

/// What a small goal of the day asks for, as DailyMissionList says it.
enum class Goal : std::uint32_t { BeatThatEnemy = 25, BeatAnyEnemy, FindThatItem };

void SetThings(ActorGetRewardSocketType& reward, const std::vector<BattleReport::Thing>& things) {
    const std::size_t count = std::min<std::size_t>(things.size(), 255);
    reward.ItemNum = static_cast<std::uint8_t>(count);
    reward.ItemCategories = engine::List<std::uint8_t>(count);
    reward.ItemNums = engine::List<std::uint8_t>(count);
    reward.ItemIds = engine::List<std::uint32_t>(count);
    for (std::size_t i = 0; i < count; ++i) {
        reward.ItemCategories[i] = static_cast<std::uint8_t>(things[i].category);
        reward.ItemIds[i] = things[i].id;
        reward.ItemNums[i] = static_cast<std::uint8_t>(things[i].count);
    }
}

void SetList(const std::vector<BattleReport::Thing>& things, auto& ids, auto& numbers) {
    ids = engine::List<std::uint32_t>(things.size());
    numbers = engine::List<std::uint32_t>(things.size());
    for (std::size_t i = 0; i < things.size(); ++i) ids[i] = things[i].id, numbers[i] = things[i].count;
}

/// Fewer for each when more share it.
std::uint32_t Share(std::uint32_t amount, std::size_t players) {
    const auto& constants = RoomConstants();
    const std::int32_t ratios[] = {constants.EnemyDropPartyRatio1, constants.EnemyDropPartyRatio2,
                                   constants.EnemyDropPartyRatio3, constants.EnemyDropPartyRatio4};
    const std::int32_t ratio = ratios[std::clamp<std::size_t>(players, 1, 4) - 1];
    return ratio > 0 ? amount * static_cast<std::uint32_t>(ratio) / 100 : amount;
}

}  // namespace

RewardRules::RewardRules(BattleRoom& battle) : RoomRules(battle) {
    room.On<ActorPickingSocketType>([this](std::int32_t member, const auto& place) {
        Take(member, &Gain::pickings, {place.AreaId, place.PointId});
    });
    room.On<ActorTreasureBoxSocketType>([this](std::int32_t member, const auto& place) {
        Take(member, &Gain::boxes, {place.AreaId, place.PointId});
    });
    room.On<ActorUseItemElementSocketType>([this](std::int32_t member, const auto& use) {
        if (UseItem(member, use.ItemMasterId)) room.Tell(use);
    });
    room.On<ActorDiscardTreasureSocketType>([this](std::int32_t member, const auto& thing) { Discard(member, thing); });
}

std::vector<BattleReport::Thing> RewardRules::Draw(std::int64_t box) {
    std::vector<Thing> things;
    for (std::int64_t row = 1; box != 0 && Number("RewardData", {box, row}, "CategoryID") != 0; ++row) {
        const auto cell = [&](const char* column) { return Number("RewardData", {box, row}, column); };
        if (room.random.RandRange(0, 100) < static_cast<std::int32_t>(cell("EmissionRate")))
            things.push_back({cell("CategoryID"), cell("ValueID"), cell("Quantity")});
    }
    return things;
}

/// What he says of himself is not enough: the report would take the place of the other's pay.
bool RewardRules::IsHimself(std::int64_t viewerID) const {
    const auto isHis = [&](const auto& gain) { return gain.second.isReady && gain.second.report.viewerID == viewerID; };
    const std::uint32_t number = OstravinsSharedUtil::GetRoomIdFromRoomName(room.link.name);
    return std::ranges::none_of(gains, isHis) &&
           (!room.link.game || room.link.game->FindBattle(room.Type(), number, viewerID) != 0);
}

void RewardRules::OnReady(std::int32_t member, const ActorSocketType& actor) {
    if (!IsHimself(actor.ViewerId)) return;
    // Who comes back of his own accord has been paid for his first visit.
    if (auto before = gone.extract(actor.ViewerId); before && actor.JoinType == BattleJoinType::WorldRecovery) {
        gains[member] = std::move(before.mapped());
        gains[member].isReported = false;
        return ShowPickings(member, gains[member]);
    }
    Gain& gain = gains[member];
    gain.isReady = true;
    gain.report.viewerID = actor.ViewerId;
    gain.report.isWorld = room.Type() == BattleType::World;
    gain.report.battleID = room.BattleID();
    if (room.Type() != BattleType::Raid) OpenPlaces(member, gain);
    if (!gain.report.beaten.empty()) {  // while his device loaded
        room.players->Learn(member, gain.report.experience);
        // Whoever joins a running fight isn't told what came before.
        if (actor.JoinType != BattleJoinType::Normal) TellAll(member, gain.report.gathered, gain.report.gold);
    }
    if (room.IsOver()) Report(member, room.ResultOf(member) == BattleResultType::Win);
}

/// Each player has pickings and boxes of his own. What the chests of a world hold, the game server keeps.
void RewardRules::OpenPlaces(std::int32_t member, Gain& gain) {
    const bool isWorld = room.Type() == BattleType::World;
    const nlohmann::json& script = room.Script();
    for (const nlohmann::json& row : script[isWorld ? "worldPickings" : "pickings"])
        if (const auto things = Draw(row["reward"]); !things.empty())
            gain.pickings[{row["area"], row["point"]}] = {things};
    ShowPickings(member, gain);
    if (isWorld) return;
    for (const nlohmann::json& row : script["boxes"]) {
        const auto things = Draw(row["reward"]);
        if (things.empty()) continue;
        MapActivateQuestTreasureBoxSocketType open;
        open.TargetActorId = static_cast<std::uint32_t>(member);
        open.AreaId = row["area"], open.PointId = row["point"];
        open.IsNeedKey = row.value("key", false);
        open.ItemListLength = static_cast<std::uint8_t>(things.size());
        SetList(things, open.ItemIdList, open.ItemNumList);
        open.ItemCategoryList = engine::List<std::uint8_t>(things.size());
        for (std::size_t i = 0; i < things.size(); ++i)
            open.ItemCategoryList[i] = static_cast<std::uint8_t>(things[i].category);
        room.Tell(open, member);
        gain.boxes[{open.AreaId, open.PointId}] = {things, open.IsNeedKey};
    }
}

void RewardRules::ShowPickings(std::int32_t member, const Gain& gain) {
    for (const auto& [place, hoard] : gain.pickings) {
        MapActivatePickingPointSocketType open;
        open.TargetActorId = static_cast<std::uint32_t>(member);
        open.AreaId = place.first, open.PointId = place.second;
        open.ItemListLength = static_cast<std::uint8_t>(hoard.things.size());
        SetList(hoard.things, open.ItemIdList, open.ItemNumList);
        room.Tell(open, member);
    }
}

/// The client has shown and taken it already.
void RewardRules::Take(std::int32_t member, std::map<Place, Hoard> Gain::*places, Place place) {
    const auto at = gains.find(member);
    if (at == gains.end()) return;
    Gain& gain = at->second;
    const bool isBox = places == &Gain::boxes;
    if (isBox && room.Type() == BattleType::World) return OpenOfWorld(member, gain, place.second);
    const auto found = (gain.*places).extract(place);
    if (!found) return;
    const Hoard& hoard = found.mapped();
    std::ranges::copy(hoard.things, std::back_inserter(gain.report.gathered));
    if (isBox) gain.openedPoints.push_back(place.second);
    if (hoard.isLocked) UseKey(member, gain);
    for (const Thing& thing : hoard.things)
        if (thing.category == static_cast<std::uint32_t>(RewardCategory::Material))
            CountForMissions(member, gain, false, thing.id, thing.count);
}

/// What is in it, the game server draws when it pays.
void RewardRules::OpenOfWorld(std::int32_t member, Gain& gain, std::size_t point) {
    const auto boxes = SheetNumbers("WorldBattleList", {room.BattleID()}, "TreasureList"),
               keys = SheetNumbers("WorldBattleList", {room.BattleID()}, "TreasureKeyList");
    if (point == 0 || point > boxes.size()) return;
    const auto box = static_cast<std::uint32_t>(boxes[point - 1]);
    if (std::ranges::find(gain.report.boxes, box) != gain.report.boxes.end()) return;
    gain.report.boxes.push_back(box);
    gain.openedPoints.push_back(static_cast<std::uint8_t>(point));
    if (point <= keys.size() && keys[point - 1] != 0) UseKey(member, gain);
    for (std::int64_t row = 1; Number("RewardData", {box, row}, "CategoryID") != 0; ++row) {
        const auto cell = [&](const char* column) { return Number("RewardData", {box, row}, column); };
        if (cell("CategoryID") == static_cast<std::uint32_t>(RewardCategory::Material))
            CountForMissions(member, gain, false, cell("ValueID"), cell("Quantity"));
    }
}

bool RewardRules::CountUse(Gain& gain, RewardCategory category, std::uint32_t item, std::uint32_t owned) {
    auto used = std::ranges::find(gain.report.used, item, &Thing::id);
    if (used == gain.report.used.end())
        used = gain.report.used.insert(used, {static_cast<std::uint32_t>(category), item, 0});
    if (used->count >= owned) return false;
    ++used->count;
    return true;
}

bool RewardRules::UseItem(std::int32_t member, std::uint32_t battleItem) {
    const PlayerFighter* player = room.players->Of(member);
    const auto gain = gains.find(member);
    if (!player || gain == gains.end()) return false;
    for (const auto& packed : player->who.portables)
        if (packed.num > 0 && Number("ItemList", {packed.iID}, "BattleItemId") == battleItem)
            return CountUse(gain->second, RewardCategory::ConsumableItem, packed.iID, packed.num);
    return false;
}

void RewardRules::UseKey(std::int32_t member, Gain& gain) {
    const PlayerFighter* player = room.players->Of(member);
    if (player && player->who.magicKeys > 0)
        CountUse(
            gain, RewardCategory::Special, Number("SystemDefinesMaster", {1}, "MagicKeyID"), player->who.magicKeys);
}

void RewardRules::CountForMissions(std::int32_t member, Gain& gain, bool isEnemy, std::uint32_t id,
                                   std::uint32_t count) {
    const PlayerFighter* player = room.players->Of(member);
    // Lessons leave the day's missions to the first visit of one's own, which would have no goal otherwise.
    if (!player || player->who.isLearning || room.Type() != BattleType::World) return;
    for (const auto& mission : player->who.missions) {
        const auto cell = [&](const char* column) { return Number("DailyMissionList", {mission.dmID}, column); };
        const std::uint32_t area = cell("MissionArea"), target = cell("CheckX");
        const auto goal = static_cast<Goal>(cell("CheckType"));
        const bool isMeant =
            isEnemy ? goal == Goal::BeatThatEnemy || goal == Goal::BeatAnyEnemy : goal == Goal::FindThatItem;
        if (!isMeant || mission.dmState != 0 || (area != 0 && area != room.BattleID()) || (target != 0 && target != id))
            continue;
        const auto [at, isNew] = gain.report.missions.try_emplace(mission.dmID, mission.num);
        gain.report.missionsEnd = mission.tEnd;
        if (at->second >= mission.nummax) continue;
        at->second = std::min(at->second + count, mission.nummax);
        if (at->second < mission.nummax) continue;
        if (room.link.game && !room.link.game->ReportMission(player->viewerID, mission.dmID)) continue;
        DailyMissionClearSocketType clear;
        clear.ActorNr = member;
        clear.MissionId = mission.dmID;
        room.Tell(clear, member);
        if (cell("RewardType") != static_cast<std::uint32_t>(RewardCategory::Exp)) continue;
        gain.report.experience += cell("RewardValue");
        room.players->Learn(member, cell("RewardValue"));
    }
}

void RewardRules::Discard(std::int32_t member, const ActorDiscardTreasureSocketType& thing) {
    const auto gain = gains.find(member);
    if (gain == gains.end()) return;
    std::uint32_t left = thing.Num;
    for (Thing& held : gain->second.report.gathered) {
        if (held.id != thing.ItemId || held.category != thing.CategoryId) continue;
        const std::uint32_t taken = std::min(left, held.count);
        held.count -= taken, left -= taken;
    }
    std::erase_if(gain->second.report.gathered, [](const Thing& held) { return held.count == 0; });
}

void RewardRules::GiveForEnemy(std::uint32_t master, std::uint16_t level, std::uint32_t id, std::uint32_t box,
                               std::int32_t lastAttacker, const std::map<std::int32_t, std::int32_t>& dealt) {
    const bool isWorld = room.Type() == BattleType::World;
    const auto between = [&](const char* least, const char* most) {
        const auto cell = [&](const char* column) {
            return static_cast<std::int32_t>(Number("enemy/EnemyTuningData", {master, level}, column));
        };
        return static_cast<std::uint32_t>(room.random.RandRangeIncludeMax(cell(least), cell(most)));
    };
    // Whose device still loads has come to fight, too.
    for (const std::int32_t member : room.Members())
        if (!isWorld && !room.HasFinished(member)) gains.try_emplace(member);
    const auto hasShare = [&](const auto& one) {
        return !one.second.isReported &&
               (!isWorld || dealt.contains(one.first) || room.world->StandsBy(one.first, dealt));
    };
    const auto fighters = static_cast<std::size_t>(std::ranges::count_if(gains, hasShare));
    const auto times = [campaigns = RoomCampaigns()](std::uint16_t type) -> std::uint32_t {
        return std::ranges::find(campaigns, type, &Master::CampaignMasterData::Type) == campaigns.end() ? 1 : 2;
    };
    const std::uint32_t plain = Share(between("MinExp", "MaxExp"), fighters),
                        experience = plain * times(Master::CampaignType::WorldIncreaseExp),  // promised for quests, too
        gold = Share(between("MinGold", "MaxGold"), fighters) *
               (isWorld ? times(Master::CampaignType::WorldIncreaseZell) : 1);
    for (auto& one : gains) {
        if (!hasShare(one)) continue;
        auto& [member, gain] = one;
        auto things = Draw(box);
        ActorGetRewardSocketType reward;
        reward.ActorNr = member;
        reward.EnemyMasterId = master;
        reward.EnemyActorId = OstravinsSharedUtil::ConvertActorIdToWithoutType(id);
        reward.Exp = experience, reward.BonusExp = static_cast<std::int32_t>(experience - plain);
        reward.Gold = gold;
        reward.FinalAttackerId = static_cast<std::uint32_t>(lastAttacker);
        SetThings(reward, things);
        room.Tell(reward, member);
        gain.report.experience += experience;
        gain.report.gold += gold;
        gain.report.beaten.push_back(master);
        std::ranges::copy(things, std::back_inserter(gain.report.gathered));
        CountForMissions(member, gain, true, master, 1);
        room.players->Learn(member, experience);
    }
}

void RewardRules::Recall(std::int32_t member, std::int64_t viewerID) {
    const auto gain = gone.find(viewerID);
    if (gain == gone.end()) TellAll(member, {}, 0);
    else TellAll(member, gain->second.report.gathered, gain->second.report.gold);
}

/// Into his bag, without a word.
void RewardRules::TellAll(std::int32_t member, const std::vector<Thing>& things, std::uint32_t gold) {
    ActorGetRewardSocketType all;
    all.ActorNr = member;
    all.IsBackGround = true;
    SetThings(all, things);
    all.Gold = gold;
    room.Tell(all, member);
}

void RewardRules::Recall(std::int64_t viewerID, std::uint32_t magicKeys, RecoverPlayerSocketType& state) const {
    const auto at = gone.find(viewerID);
    if (at == gone.end()) return;
    const Gain& gain = at->second;
    state.TreasureBoxPointIds = gain.openedPoints;
    state.TreasureBoxPointNum = static_cast<std::uint8_t>(gain.openedPoints.size());
    std::vector<std::uint32_t> ids, counts;
    for (const Thing& used : gain.report.used) {
        if (used.category == static_cast<std::uint32_t>(RewardCategory::Special)) {  // tells what is left
            state.UsedSpItemNum = 1;
            state.UsedSpItemIds = std::vector{used.id}, state.UsedSpItemAmounts = std::vector{magicKeys - used.count};
        } else {
            ids.push_back(used.id), counts.push_back(used.count);
        }
    }
    state.UsedPortableNum = static_cast<std::uint8_t>(ids.size());
    state.UsedPortableIds = ids, state.UsedPortableAmounts = counts;
    state.DailyMissionIds = engine::List<std::uint32_t>(std::size_t{3});
    state.DailyMissionProgress = engine::List<std::uint32_t>(std::size_t{3});
    std::size_t next = 0;
    for (const auto& [mission, progress] : gain.report.missions) {
        if (next == state.DailyMissionIds.size()) break;
        state.DailyMissionIds[next] = mission, state.DailyMissionProgress[next++] = progress;
    }
}

void RewardRules::CountContinue() {
    for (auto& [member, gain] : gains) ++gain.report.continues;
}

void RewardRules::Report(std::int32_t member, bool isWon) {
    const auto gain = gains.find(member);
    if (gain == gains.end() || !gain->second.isReady) return;
    if (std::exchange(gain->second.isReported, true) || !room.link.game) return;
    std::vector<Thing> prizes = room.link.game->Report(Sum(member, gain->second, isWon));
    std::uint32_t gold = 0;
    std::erase_if(prizes, [&](const Thing& prize) {
        const bool isGold = prize.category == static_cast<std::uint32_t>(RewardCategory::Gold);
        if (isGold) gold += prize.count;
        return isGold;
    });
    if (gold != 0 || !prizes.empty()) TellAll(member, prizes, gold);
}

BattleReport RewardRules::Sum(std::int32_t member, const Gain& gain, bool isWon) const {
    BattleReport report = gain.report;
    report.isWon = isWon;
    report.seconds = static_cast<std::uint32_t>(Count(room.Now()) / OstravinsSharedUtil::FramePerSecond);
    const bool isToTheEnd = report.isWorld || room.IsOver();
    for (const auto& [other, partner] : gains)
        if (isToTheEnd && other != member && partner.isReady) report.partners.push_back(partner.report.viewerID);
    if (const PlayerFighter* player = room.players->Of(member); player && report.isWorld)
        report.maps.assign(std::begin(player->explored), std::end(player->explored));
    return report;
}

/// A visit to the open world is long, and this program may be ended in the middle of it.
void RewardRules::OnStep() {
    constexpr std::int32_t pause = 30 * OstravinsSharedUtil::FramePerSecond;
    if (room.Type() != BattleType::World || Count(room.Now()) < Count(nextWord)) return;
    nextWord = RoomFrame{Count(room.Now()) + pause};
    for (const auto& [member, gain] : gains) ReportSoFar(member, gain);
}

void RewardRules::ReportSoFar(std::int32_t member, const Gain& gain) const {
    if (room.link.game && gain.isReady && !gain.isReported) room.link.game->Report(Sum(member, gain, false), false);
}

/// He may give up meanwhile, which nobody hears here, and is paid before his place is given away.
void RewardRules::OnAway(std::int32_t member) {
    const auto gain = gains.find(member);
    if (gain != gains.end() && room.Type() != BattleType::Raid) ReportSoFar(member, gain->second);
}

void RewardRules::OnEnd(BattleResultType result) {
    for (const auto& [member, gain] : gains) Report(member, result == BattleResultType::Win);
    if (room.Type() == BattleType::Quest)
        for (const auto& [member, gain] : gains) TellOfFriends(member);
}

/// Who has fought beside him may be a closer friend now. The game server books it with the results.
void RewardRules::TellOfFriends(std::int32_t member) {
    const PlayerFighter* player = room.players->Of(member);
    if (!player) return;
    for (const auto& [other, partner] : gains) {
        const auto bond = player->who.friends.find(partner.report.viewerID);
        if (bond == player->who.friends.end() || !partner.isReady) continue;
        const std::uint32_t points = bond->second + matchingPoints;
        if (OstravinsSharedUtil::GetFriendRank(RoomTables(), points) ==
            OstravinsSharedUtil::GetFriendRank(RoomTables(), bond->second))
            continue;
        FriendRankUpSocketType closer;
        closer.ActorNr = member;
        closer.TargetActorId = static_cast<std::uint32_t>(other);
        closer.Point = static_cast<std::uint16_t>(points);
        room.Tell(closer, member);
    }
}

void RewardRules::OnLeave(std::int32_t member) {
    Report(member, false);  // it may be for good
    const auto gain = gains.find(member);
    if (gain == gains.end()) return;
    gone[gain->second.report.viewerID] = std::move(gain->second);
    gains.erase(gain);
}

}  // namespace localworld
