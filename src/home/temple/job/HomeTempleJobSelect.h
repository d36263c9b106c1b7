#pragma once

#include <vector>

#include "home/temple/job/JobSelectItem.h"
#include "home/town/ListScreenCtrl.h"

/// The player's jobs, the present one first, and after them those that he could take one day.
class HomeTempleJobSelect : public HomeBaseUI {
public:
    using Job = Ostravins::WebApi::Container::Job;

    void SetResources(std::shared_ptr<engine::Template> item, std::shared_ptr<engine::Template> newIcon) {
        selectItemBase = std::move(item);
        NewIconBaseObj = std::move(newIcon);
    }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    LimitedScrollList* ScrollList() const { return jobList; }

private:
    enum class JobSortState : int { CurrentJob, ReleaseJob, UnReleaseJob };
    struct JobScrollDispItem {
        JobSortState SortState;
        std::uint32_t DispOrder;
        Job JobApiData;
    };
    void ReadJobs();
    void SetJobFromScrollIndex(JobSelectItem& row, int index);
    void SelectJob(const Job& job);

    PART(LimitedScrollList, jobList);
    PART(engine::SceneObject, newIconRoot);
    engine::Ref<SceneHome> home;
    std::shared_ptr<engine::Template> selectItemBase, NewIconBaseObj;
    engine::Ref<BattleAnim> newIconAnim;  // all new marks blink with it
    Ostravins::WebApi::Container::UserMain user;
    std::vector<JobScrollDispItem> jobScrollDispItems;
};

class HomeTempleJobSelectCtrl : public ListScreenCtrl<HomeTempleJobSelect> {
public:
    HomeTempleJobSelectCtrl();
    void HandOver(HomeTempleJobSelect& ui) override;
    void OnBackKey() override;
};
