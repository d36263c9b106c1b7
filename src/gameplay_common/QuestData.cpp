#include "gameplay_common/QuestData.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "engine/Clock.h"
#include "framework/TimeBase.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MasterManager.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "webapi/SocialRecords.h"

using namespace Ostravins;
using Master::QuestBattleList;

QuestData::Ptr QuestData::CreateQuestData(const WebApi::Container::QuestBody& body, const TableContainer& tables) {
    const Ptr quest = Create(body.qID, tables, body.clears);
    if (!quest) return nullptr;
    quest->IsNew = body.clears == 0;
    quest->QuestState = body.qState;
    quest->BestTime = body.bTime;
    quest->EndTime = body.tEnd;
    return quest;
}

QuestData::Ptr QuestData::CreateQuestData(std::uint32_t questId, const TableContainer& tables,
                                          std::uint32_t finishDate) {
    const Ptr quest = Create(questId, tables);
    if (quest) quest->FinishDate = finishDate;
    return quest;
}

QuestData::Ptr QuestData::Create(std::uint32_t id, const TableContainer& tables, std::uint32_t clears) {
    QuestBattleList row;
    if (!tables.Find(id, row)) return nullptr;
    const auto quest = std::make_shared<QuestData>();
    quest->ID = id;
    quest->ClearCount = clears;
    quest->SetQuestDetailText(row);
    quest->SetQuestData(row, tables);
    return quest;
}

void QuestData::SetQuestDetailText(const QuestBattleList& quest) {
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    const auto messages = sheets ? sheets->GetAccessor<Master::Message>(TableDefines::MessageQuestCrc32) : nullptr;
    const auto text = [&](std::uint32_t message) {
        Master::Message row;
        return messages && messages->FindUInt32(message, row)
                   ? OstravinsAccessorUtil::GetMessage(row, messages)
                   : "quest : " + std::to_string(ID);
    };
    Name = text(quest.MsgNameId);
    Content = text(quest.MsgDescId);
}

void QuestData::SetQuestData(const QuestBattleList& quest, const TableContainer& tables) {
    const auto* sheet = tables.Sheet<QuestBattleList>();
    Type = static_cast<QuestType>(quest.QuestType);
    Chapter = quest.Chapter;
    Difficulty = quest.Difficulty;
    ThumbnailName = quest.ThumbnailValue(sheet);
    Time = quest.LimitTime;
    SortId = quest.SortId;
    AverageLevel = quest.RecommendForcePower;
    if (Master::MapList map; tables.Find(quest.BaseMapId, map)) {
        MapImageName = map.QuestImageValue(tables.Sheet<Master::MapList>());
        if (const auto& names = tables.MapNameAccessor())
            Place = OstravinsAccessorUtil::GetMessage(map.MsgNameId, *names);
    }

    std::vector<Master::RewardData> box;  // only its first reward is told
    if (tables.GetRewardBoxData(quest.ClearReward, box)) Gold = box.front().Quantity;
    if (ClearCount != 0) return;  // what the first victory brings comes no more
    for (const std::uint32_t id : quest.FirstClearRewardValue(sheet)) {
        if (!tables.GetRewardBoxData(id, box)) continue;
        const Master::RewardData& reward = box.front();
        const auto category = static_cast<RewardCategory>(reward.CategoryID);
        if (category == RewardCategory::Gold) Gold += reward.Quantity;
        else if (category == RewardCategory::FreeCrystal) Crystal += reward.Quantity;
        else {
            FirstRewardCategory.push_back(category);
            FirstRewardParam.push_back(reward.ValueID);
            FirstRewardParamValue.push_back(reward.Quantity);
        }
    }
}

void QuestData::SetDetailText(const TableContainer& tables) {
    QuestBattleList quest;
    Master::QuestClearTarget target;
    Master::EnemyList boss;
    TargetDefeateNum = 1;
    tables.Find(ID, quest);
    const auto targets = quest.ClearTargetValue(tables.Sheet<QuestBattleList>());
    if (targets.empty() || !tables.Find(targets.front(), target)) return;
    BossLevel = target.AppearBossLevel;
    const auto& names = tables.EnemyNameAccessor();
    if (names && tables.GetEnemyListData(target.AppearBossID, boss))
        Destination = OstravinsAccessorUtil::GetMessage(boss.MsgNameId, *names);
}

int QuestData::GetClearRank(const TableContainer& tables) const {
    QuestBattleList quest;
    std::uint16_t levels[2]{};  // up to which the best and the middle rank go
    if (!tables.Find(ID, quest)) return 0;
    quest.ClearTimeLevelsValue(tables.Sheet<QuestBattleList>(), levels);
    return BestTime > levels[1] ? 0 : BestTime > levels[0] ? 1 : 2;
}

static std::int64_t SecondsUntil(std::uint32_t time) {
    return std::max<std::int64_t>(
        time - Quon::TimeBase::GetUnixTimeFromDateTime(AppDelegator::Instance()->ServerTime()), 0);
}

bool QuestData::EndsSoon(std::uint32_t endTime) {
    constexpr std::int64_t hundredDays = 100 * 24 * 3600;
    return endTime != 0 && SecondsUntil(endTime) < hundredDays;
}

std::string QuestData::GetRestTime(std::uint32_t endTime, bool inDays) {
    constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
    const std::int64_t rest = SecondsUntil(endTime);
    if (inDays && rest >= day) return MessageText("Msg_Guild_10009200", rest / day);
    return rest < hour ? MessageText("Msg_Guild_10009400", rest / minute)
                       : MessageText("Msg_Guild_10009300", rest / hour);
}
