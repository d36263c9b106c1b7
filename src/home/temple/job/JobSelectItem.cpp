#include "home/temple/job/JobSelectItem.h"

#include <algorithm>

#include "battle/hud/BattleAnim.h"
#include "engine/Assets.h"
#include "gameplay_common/BaseParameter.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ParameterUI.h"
#include "home/town/HomeShare.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/JobSelectItem", JobSelectItem)

using namespace Ostravins;

namespace {
std::string NameOf(const TableContainer& tables, const Master::JobList& row) {
    return OstravinsSystemUtil::GetDataName(tables, DataCategory::Job, row.NameMsgID, MsgAttribute::None);
}
}  // namespace

void JobSelectItem::Setup(SceneHome* homeScene, const engine::Template& newIconAnimObj,
                          engine::Callback<void(const Job&)> select) {
    home = homeScene;
    button->Setup(engine::Bind(this, [this, select] { select(job); }));
    nowJobMark->SetText(MessageText("Msg_Temple_10002100"));
    subEquip->SetText(MessageText("Msg_MyRoom_10011900"));
    warningText->SetText(MessageText("Msg_Temple_10004300"));
    spText->SetText(MessageText("Msg_Public_10012700"));
    if (newIconAnim) return;
    newIconAnim = newIconAnimObj.Make<BattleAnim>(newIconRoot);
    newIconAnim->Init();
}

void JobSelectItem::SetJob(const Job& value, const WebApi::Container::UserMain& user, bool isNew,
                           float newIconAnimTime) {
    enum Background { Owned, Current, NotOwned };
    job = value;
    const TableContainer& tables = *HomeShare::Tables();
    Master::JobList row;
    if (!tables.GetJobList(job.jID, row)) return;
    newIconRoot->SetActive(isNew);
    if (isNew) newIconAnim->SetTimeStartAnim(newIconAnimTime, false);
    const bool isOwned = job.jLV != 0, isNow = job.jID == user.jID;
    bgImage->SetImageSprite(!isOwned ? NotOwned : isNow ? Current : Owned);
    nowJobMark->Object()->Parent()->SetActive(isNow);
    jobStatusRoot->SetActive(isOwned);
    jobChangeConditionRoot->SetActive(!isOwned);
    jobImage->Object()->SetActive(isOwned);
    if (!isOwned) return ShowCondition(row);
    if (const auto& icons = HomeShare::Icons(*home, HomeShare::IconType::JobIcon))
        OstravinsAccessorUtil::SetJobSpriteAndMaterial(
            row, static_cast<GenderType>(user.geID), tables.JobAccessor(), *icons, *jobImage, false);
    ShowStatus(row);
    ShowExperience(row);
}

void JobSelectItem::ShowStatus(const JobRow& row) {
    const TableContainer& tables = *HomeShare::Tables();
    jobName->SetText(NameOf(tables, row));
    spValue->SetText(GameMessageUtil::FormatColorMessage(
        MsgColorCode::Yellow, GameMessageUtil::GetDigitSeparator(OstravinsSystemUtil::SpCounterStopCheck(job.sPoint))));
    subEquipCount->SetText(std::to_string(OstravinsSystemUtil::GetSubDeckCount(tables, job.jID, job.jLV)));
    Master::JobLevelTable level;
    Master::MasterParameter values;
    tables.GetJobLevelData(job.jID, job.jLV, level);
    tables.GetMasterParameter(level.Level, values);
    BaseParameter parameter;
    parameter.SetFromMaster(values);
    jobParamUiCtrl->SetParmater(parameter, false);
}

void JobSelectItem::ShowExperience(const JobRow& row) {
    const TableContainer& tables = *HomeShare::Tables();
    const bool isMax = job.jLV >= row.MaxLevel;
    const std::string level = std::to_string(job.jLV);
    levelText->SetText(MessageText("Msg_Public_10012000") +
                       GameMessageUtil::GetFractionMessage(
                           isMax ? GameMessageUtil::FormatColorMessage(MsgColorCode::Yellow, level) : level, 30,
                           std::to_string(row.MaxLevel), 20));
    std::uint32_t gained = 0, needed = 0;
    OstravinsAccessorUtil::GetJobExp(row, job.jExp, tables, gained, needed);
    nextLevelExp->SetText(isMax ? MessageText("Msg_Temple_10004100")
                                : MessageText("Msg_MyRoom_10011800", 14, needed - std::min(gained, needed)));
    expSlider->SetValue(isMax ? 1 : needed == 0 ? 0 : static_cast<float>(gained) / static_cast<float>(needed));
}

void JobSelectItem::ShowCondition(const JobRow& row) {
    const TableContainer& tables = *HomeShare::Tables();
    conditionTitle->SetText(MessageText("Msg_Temple_10004200", NameOf(tables, row)));
    const auto jobs = row.RequiredJobValue(tables.JobAccessor()), levels = row.RequiredLvValue(tables.JobAccessor());
    std::vector<std::string> lines;
    for (std::size_t i = 0; i < std::min(jobs.size(), levels.size()); ++i) {
        Master::JobList required;
        if (!tables.GetJobList(jobs[i], required)) continue;
        Job own;
        Database::ClientDatabase::MyAccount()->GetFittingJob(jobs[i], own);
        const std::string line = MessageText("Msg_Temple_10002400", NameOf(tables, required), levels[i]);
        lines.push_back(own.jLV < levels[i] ? GameMessageUtil::FormatColorMessage(MsgColorCode::Gray, line) : line);
    }
    conditionDetail->SetText(engine::Join(lines, "\n"));
}
