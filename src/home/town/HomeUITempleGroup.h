/*
 * Declares the temple place with its record of unseen jobs and skills, held as two maps from id to
 * news bits. Callers ask whether an id is new, take out single entries, and raise a clear flag
 * when the server should be told. OnExitConnectStart then sends the requests through the two API
 * methods, and a raised flag holds up the exit until its callback has run.
 */
#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/Callback.h"
#include "engine/List.h"
#include "home/town/TownPlace.h"

class SpriteScriptableObject;
namespace Ostravins::WebApi::Container {
struct Job;
struct Skill;
}  // namespace Ostravins::WebApi::Container

/// The temple, which remembers the jobs and skills that the player hasn't looked at yet.
class HomeUITempleGroup : public TownPlace {
public:
    enum class BgState : std::uint32_t { Idle, ZoomPriest, None };
    using Jobs = engine::List<Ostravins::WebApi::Container::Job>;
    using Skills = engine::List<Ostravins::WebApi::Container::Skill>;
    // One bit of the news value; test it with & and don't compare, as other bits may be set beside
    // it.
    static constexpr std::uint32_t FirstViewFlag = 2;

    HomeUITempleGroup();
    std::uint32_t MyJobId() const { return myJobId; }
    const std::shared_ptr<SpriteScriptableObject>& JobImage() const { return jobImage; }

    void TempleNewInit();
    void SetNewJobs(const Jobs& jobs);
    void SetNewSkills(const Skills& skills);
    int GetNewJobCount() const { return static_cast<int>(newJobs.size()); }
    int GetNewSkillCount() const { return static_cast<int>(newSkills.size()); }
    // Any entry counts, whatever its bits, so FirstViewFlag plays no part here.
    bool GetTempleNewBatch() const { return !newJobs.empty() || !newSkills.empty(); }
    /// Those that are to be celebrated.
    std::vector<std::uint32_t> GetNewJobIds() const;
    bool CheckNewJob(std::uint32_t jobId) const { return newJobs.contains(jobId); }
    bool CheckNewSkill(std::uint32_t skillId) const { return newSkills.contains(skillId); }
    // Changes the local map alone; the server is told when SetNewJobClear(true) is followed by
    // ClearNewJobAPI. An id that isn't there is ignored.
    void ClearNewJob(std::uint32_t jobId) { newJobs.erase(jobId); }
    void ClearNewSkill(std::uint32_t skillId) { newSkills.erase(skillId); }
    /// Whether the server is to forget that they are new.
    void SetNewJobClear(bool isClear) { isNewJobClear = isClear; }
    void SetNewSkillClear(bool isClear) { isNewSkillClear = isClear; }
    void ClearNewJobAPI(engine::Action callback);
    void ClearNewSkillAPI(engine::Action callback);

    void OnLoadStart() override;
    void OnLoadFinish() override;
    void OnStartBgState(std::uint32_t state) override;
    void OnStart() override;
    void OnMain() override;
    void OnExitConnectStart() override;
    // Remains true after the requests are sent, because the flags fall in the callbacks and not at
    // the sending.
    bool OnExitConnecting() override { return isNewJobClear || isNewSkillClear; }
    void OnFinalize() override;

private:
    using News = std::map<std::uint32_t, std::uint32_t>;

    // 0 until TempleNewInit has read it from the account.
    std::uint32_t myJobId = 0;
    std::shared_ptr<SpriteScriptableObject> jobImage;
    News newJobs, newSkills;  // by id, with what is new about them
    bool isNewJobClear = false, isNewSkillClear = false;
};
