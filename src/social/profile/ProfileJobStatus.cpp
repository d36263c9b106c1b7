/*
 * Fills the job page of a profile. Init sets the title and gives the scroll list a template, the
 * number of jobs and a binding, and that binding has Show write one job into the item it is
 * handed. Names and icons come from the master tables, the level from the user's own record.
 */
#include "social/profile/ProfileJobStatus.h"

#include "engine/Assets.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/LimitedScrollListGrid.h"

REGISTER_TEMPLATE("UI/Home/ProfileJobStatusListItem", ProfileJobStatusListItem)
REGISTER_COMPONENT(ProfileJobStatus)

using namespace Ostravins;

void ProfileJobStatusListItem::Show(const WebApi::Container::UserJob& job, GenderType gender,
                                    const TableContainer& tables,
                                    const std::shared_ptr<SpriteScriptableObject>& icons) {
    constexpr std::uint32_t smallText = 18;
    Master::JobList row{};
    tables.GetJobList(job.jID, row);
    OstravinsSystemUtil::SetJobIcon(*jobIcon, icons, tables, job.jID, gender);
    jobName->SetText(OstravinsSystemUtil::GetDataName(tables, DataCategory::Job, row.NameMsgID, MsgAttribute::None));
    // Only the label goes through the size adjustment; the number is appended afterwards, so level
    // 40 is the adjusted label followed by a plain "40".
    jobLvText->SetText(
        GameMessageUtil::GetSizeAdjustMessage(MessageText("Msg_Public_10012000"), smallText) + std::to_string(job.jLV));
}

void ProfileJobStatus::Init(TableContainer& container, std::uint32_t genderId, const UserJobs& userJobs,
                            const std::shared_ptr<SpriteScriptableObject>& jobIcon) {
    titleText->SetText(MessageText("Msg_Guild_10024300"));
    scrollList->Fill<ProfileJobStatusListItem>(
        *engine::Resources::Load<engine::Template>("UI/Home/ProfileJobStatusListItem"),
        static_cast<int>(userJobs.size()),
        engine::Bind(this, [tables = engine::Ref(&container), genderId, userJobs,
                            jobIcon](ProfileJobStatusListItem& item, int index) {
            item.Show(userJobs[static_cast<std::size_t>(index)], static_cast<GenderType>(genderId), *tables, jobIcon);
        }));
}
