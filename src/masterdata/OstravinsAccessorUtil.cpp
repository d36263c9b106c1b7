#include "masterdata/OstravinsAccessorUtil.h"

#include "engine/Canvas.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/JobRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "ui/SpriteScriptableObject.h"

using namespace Ostravins;

std::string OstravinsAccessorUtil::GetMessage(std::uint32_t msgId, const Accessor<Master::Message>& msgAccessor) {
    Master::Message msg;
    msgAccessor.FindUInt32(msgId, msg);
    return msg.jaValue(msgAccessor);
}

std::string OstravinsAccessorUtil::GetMessage(const Master::Message& msg, Quon::BinarySheet::SheetRef msgAccessor) {
    return msg.jaValue(msgAccessor);
}

std::string OstravinsAccessorUtil::GetJobSpriteName(Quon::BinarySheet::SheetRef jobAccessor, const Master::JobList& job,
                                                    GenderType genderType) {
    return genderType == GenderType::Male ? job.MaleIconIdValue(jobAccessor) : job.FemaleIconIdValue(jobAccessor);
}

void OstravinsAccessorUtil::SetJobSpriteAndMaterial(
    const Master::JobList& job, GenderType genderType, Quon::BinarySheet::SheetRef jobAccessor,
    const SpriteScriptableObject& jobSpriteScriptable, engine::Image& jobImage, bool isMono) {
    const std::string key = GetJobSpriteName(jobAccessor, job, genderType) + (isMono ? "_mono" : "");
    jobImage.SetSprite(jobSpriteScriptable.GetSprite(key));
    jobImage.material = jobSpriteScriptable.GetMaterial(key);
}

void OstravinsAccessorUtil::GetJobExp(const Master::JobList& job, std::uint32_t exp, const TableContainer& container,
                                      std::uint32_t& curExp, std::uint32_t& targetExp) {
    std::uint32_t reached = 0;  // the experience at which the level before ended
    for (std::uint32_t level = 1; level <= job.MaxLevel; ++level) {
        Master::JobLevelTable row;
        if (container.GetJobLevelData(job.Id, level, row) && row.RequestExp > exp) {
            curExp = exp - reached;
            targetExp = row.RequestExp - reached;
            return;
        }
        reached = row.RequestExp;
    }
    curExp = exp;
    targetExp = 0;
}

std::string OstravinsAccessorUtil::GetWorldBattleQuestName(std::string_view areaName, std::string_view stageName) {
    return MessageText("Msg_Public_10028200", areaName, stageName);
}

std::string OstravinsAccessorUtil::GetRaidName(std::uint32_t raidId, const AccessorManager* sheets) {
    Master::RaidBattleList raid;
    Master::RaidClearTarget target;
    Master::Message name;
    std::shared_ptr<Accessor<Master::RaidBattleList>> raids;
    std::shared_ptr<Accessor<Master::RaidClearTarget>> targets;
    std::shared_ptr<Accessor<Master::Message>> names;
    if (!TryGetAnyMasterData(raidId, TableDefines::RaidBattleListCrc32, sheets, raid, raids)) return "";
    const std::vector<std::uint32_t> first = raid.ClearTargetValue(*raids);
    const bool isNamed =
        !first.empty() && TryGetAnyMasterData(first[0], TableDefines::RaidClearTargetCrc32, sheets, target, targets) &&
        TryGetAnyMasterData(target.MsgNameId, TableDefines::MessageQuestCrc32, sheets, name, names);
    return isNamed ? name.jaValue(*names) : "";
}
