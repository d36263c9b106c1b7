/*
 * Runs the temple of the town and keeps the news about jobs and about the skills of the current
 * job. On start TempleNewInit copies it from the local account into two maps, which drive the
 * footer's badge from OnMain. Taking an entry out stays local; the server is told on exit, and
 * just for a kind whose clear flag has been raised. That flag falls in the request's callback,
 * which is what lets OnExitConnecting end. Loading also brings in the job pictures and hands the
 * priest to the background, if there is one.
 */
#include "home/town/HomeUITempleGroup.h"

#include "app/AssetLoadManager.h"
#include "framework/CRC32.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/temple/job/HomeTempleBackground.h"
#include "home/town/HomeUIFooter.h"
#include "home/town/HomeUIManager.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"

using Ostravins::OstravinsSystemUtil;

namespace {
constexpr const char *jobImageBundleName = "jobimage", *jobImageAtlasName = "JobImageAtlas",
                     *priestResourceName = "Chr_npc_0050";
}

HomeUITempleGroup::HomeUITempleGroup()
    : TownPlace({"5010300", Tavro::NameId("Msg_System_10011200"), 1100980, {priestResourceName}}) {}

void HomeUITempleGroup::OnLoadStart() {
    TownPlace::OnLoadStart();
    // Just the atlas is asked for here; the priest's name went to TownPlace in the constructor,
    // and OnLoadFinish takes him from npcBundleName.
    assetLoadManager->LoadAsyncFromAssetBundle(
        jobImageBundleName, jobImageAtlasName, engine::IsA<SpriteScriptableObject>);
}

void HomeUITempleGroup::OnLoadFinish() {
    jobImage = assetLoadManager->GetResource<SpriteScriptableObject>(jobImageBundleName, jobImageAtlasName);
    if (auto* hall = uiManager->GetBackground<HomeTempleBackground>()) {
        hall->SetPriestPrefab(assetLoadManager->GetResource<engine::Template>(npcBundleName, priestResourceName));
        hall->CreateNpc();
    }
}

void HomeUITempleGroup::OnStartBgState(std::uint32_t state) {
    TownPlace::OnStartBgState(state);
    auto* hall = uiManager->GetBackground<HomeTempleBackground>();
    if (hall && static_cast<BgState>(state) == BgState::ZoomPriest) hall->ZoomPriest();
}

void HomeUITempleGroup::OnStart() {
    TempleNewInit();
    TownPlace::OnStart();
}

void HomeUITempleGroup::TempleNewInit() {
    const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    Ostravins::WebApi::Container::UserMain user;
    Jobs jobs{};
    Skills skills{};
    account->GetUserMain(user);
    account->GetJobs(jobs);
    account->GetSkills(skills);
    // Must be set before SetNewSkills, which filters by it. The other way round, the skills would
    // be picked by the previous job, or by job 0 the first time.
    myJobId = user.jID;
    SetNewJobs(jobs);
    SetNewSkills(skills);
}

/// The server hears of what he has looked at only as he leaves.
void HomeUITempleGroup::OnMain() { CommonUI::Instance()->Footer()->SetTempleNewBatch(GetTempleNewBatch()); }

void HomeUITempleGroup::SetNewJobs(const Jobs& jobs) {
    newJobs.clear();
    // Jobs without news are left out, so being in the map already means new: of three jobs with nu
    // 0, 1 and 3, two are kept.
    for (const auto& job : jobs)
        if (job.nu != 0) newJobs.emplace(job.jID, job.nu);
    // A clear that was asked for earlier belonged to the old list and must not be sent for this
    // one.
    isNewJobClear = false;
}

void HomeUITempleGroup::SetNewSkills(const Skills& skills) {
    newSkills.clear();
    for (const auto& skill : skills)
        if (skill.jID == myJobId && skill.nu != 0) newSkills.emplace(skill.sID, skill.nu);
    isNewSkillClear = false;
}

std::vector<std::uint32_t> HomeUITempleGroup::GetNewJobIds() const {
    std::vector<std::uint32_t> ids;
    // Tests a single bit, so other news may be set beside it: 3 & 2 gives 2 and the id is taken, 1
    // & 2 gives 0 and it is passed over. The ids come out in ascending order, as the map keeps
    // them.
    for (const auto& [id, news] : newJobs)
        if (news & FirstViewFlag) ids.push_back(id);
    return ids;
}

void HomeUITempleGroup::ClearNewJobAPI(engine::Action callback) {
    // Without a raised flag no request goes out, and the callback runs at once.
    if (!isNewJobClear) return callback();
    OstravinsSystemUtil::ClearNewsApi(OstravinsSystemUtil::NewsCategory::Job, engine::Bind(this, [this, callback] {
                                          // The whole list goes, not just single entries, since
                                          // the request names a category and no job.
                                          newJobs.clear();
                                          isNewJobClear = false;
                                          callback();
                                      }));
}

void HomeUITempleGroup::ClearNewSkillAPI(engine::Action callback) {
    if (!isNewSkillClear) return callback();
    // Unlike the one for jobs, this request carries myJobId, to match a list that holds the skills
    // of that job alone.
    OstravinsSystemUtil::ClearNewsApi(
        OstravinsSystemUtil::NewsCategory::Skill,
        engine::Bind(this,
                     [this, callback] {
                         newSkills.clear();
                         isNewSkillClear = false;
                         callback();
                     }),
        myJobId);
}

void HomeUITempleGroup::OnExitConnectStart() {
    // Neither request waits for the other; OnExitConnecting stays true until both flags are down.
    ClearNewJobAPI(nullptr);
    ClearNewSkillAPI(nullptr);
}

void HomeUITempleGroup::OnFinalize() {
    uiManager->GetSceneHome()->CommonBackgroundSetActive(false);
    // Pairs with the load in OnLoadStart, so both need the same two names.
    assetLoadManager->UnloadAssetBundle(jobImageBundleName, jobImageAtlasName);
    jobImage = nullptr;
    TownPlace::OnFinalize();
}
