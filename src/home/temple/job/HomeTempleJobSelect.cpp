#include "home/temple/job/HomeTempleJobSelect.h"

#include <algorithm>
#include <tuple>

#include "battle/hud/BattleAnim.h"
#include "engine/Assets.h"
#include "home/town/HomeUITempleGroup.h"
#include "home/town/SceneHome.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeTempleJobSelect", HomeTempleJobSelect)

using namespace Ostravins;

namespace {
constexpr const char *itemName = "JobSelectItem", *NewIconResourceName = "UI/CommonNewAnim";
}

// --- the controller

HomeTempleJobSelectCtrl::HomeTempleJobSelectCtrl()
    : ListScreenCtrl({.Place = GroupType::Temple,
                      .MainUI = "HomeTempleJobSelect",
                      .BgState = 1,
                      .Title = "Msg_Temple_10002000",
                      .Templates = {itemName, NewIconResourceName}}) {}

void HomeTempleJobSelectCtrl::HandOver(HomeTempleJobSelect& ui) {
    ui.SetResources(Template(itemName), Template(NewIconResourceName));
}

void HomeTempleJobSelectCtrl::OnBackKey() {
    const engine::Action goBack = engine::Bind(Home(), &SceneHome::ReturnUILevel);
    if (auto* temple = UIManager->GetCurGroup<HomeUITempleGroup>()) temple->ClearNewJobAPI(goBack);
    else goBack();
}

// --- the screen

void HomeTempleJobSelect::Init(SceneHome* homeScene) {
    home = homeScene;
    Object()->SetActive(true);
    SetHeaderProfileActive();
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    if (auto* temple = home->GetUIManager()->GetCurGroup<HomeUITempleGroup>()) temple->SetNewJobClear(true);
    if (!newIconAnim) {
        newIconAnim = NewIconBaseObj->Make<BattleAnim>(newIconRoot);
        newIconAnim->Init();
    }
    newIconAnim->RestartAnim(false);
    ReadJobs();
    jobList->Fill<JobSelectItem>(*selectItemBase, static_cast<int>(jobScrollDispItems.size()),
                                 engine::Bind(this, &HomeTempleJobSelect::SetJobFromScrollIndex));
    jobList->SetListOutPos();
    SetSideInStartPosition();
}

void HomeTempleJobSelect::ReadJobs() {
    const auto& account = *Database::ClientDatabase::MyAccount();
    const TableContainer& tables = *home->TableContainer();
    engine::List<Job> jobs{};
    account.GetUserMain(user);
    account.GetJobs(jobs);
    const auto find = [&](std::uint32_t id) {
        const auto* job = std::ranges::find(jobs, id, &Job::jID);
        return job == jobs.end() ? nullptr : job;
    };
    jobScrollDispItems.clear();
    for (const Master::JobList& row : tables.All<Master::JobList>()) {
        if (const Job* own = find(row.Id)) {
            const auto state = row.Id == user.jID ? JobSortState::CurrentJob : JobSortState::ReleaseJob;
            jobScrollDispItems.push_back({state, row.DispOrder, *own});
            continue;
        }
        const auto required = row.RequiredJobValue(tables.JobAccessor());
        const auto levels = row.RequiredDispLvValue(tables.JobAccessor());
        bool isShown = !required.empty();
        for (std::size_t i = 0; i < std::min(required.size(), levels.size()); ++i)
            isShown &= find(required[i]) && find(required[i])->jLV >= levels[i];
        if (isShown) jobScrollDispItems.push_back({JobSortState::UnReleaseJob, row.DispOrder, {.jID = row.Id}});
    }
    std::ranges::stable_sort(
        jobScrollDispItems, {}, [](const auto& item) { return std::tuple(item.SortState, item.DispOrder); });
}

void HomeTempleJobSelect::SetJobFromScrollIndex(JobSelectItem& row, int index) {
    const Job& job = jobScrollDispItems[static_cast<std::size_t>(index)].JobApiData;
    const auto* temple = home->GetUIManager()->GetCurGroup<HomeUITempleGroup>();
    row.Setup(home, *NewIconBaseObj, engine::Bind(this, &HomeTempleJobSelect::SelectJob));
    row.SetJob(job, user, temple && temple->CheckNewJob(job.jID), newIconAnim->GetAnimTime());
}

void HomeTempleJobSelect::SelectJob(const Job& job) {
    home->ToTempleJobChange(job);
    if (auto* temple = home->GetUIManager()->GetCurGroup<HomeUITempleGroup>()) temple->ClearNewJob(job.jID);
}

void HomeTempleJobSelect::UpdateLogic() { jobList->UpdateLogic(); }

void HomeTempleJobSelect::Finish(SceneHome*) {
    SetOriginalPosition();
    Object()->SetActive(false);
}
