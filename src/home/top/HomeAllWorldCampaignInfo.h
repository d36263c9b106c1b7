#pragma once

#include <memory>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "masterdata/QuestRows.h"

class ChangeSpriteImage;
class SpriteScriptableObject;
class TableContainer;

/// A campaign that runs in the worlds.
class HomeAllWorldCampaignObject : public Tavro::CustomBehaviour {
public:
    using Row = Ostravins::Master::CampaignMasterData;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    enum class InfoType : int { Small, Large };

    void Setup(const Row& row, const TableContainer& tables, InfoType type, const SpriteTable& iconSprites);
    void UpdateTimer(std::int64_t nowTicks);
    static std::string GetTimerText(std::int64_t restTicks);
    /// One that is years away says nothing to a player.
    static bool IsEndInSight(std::int64_t restTicks) { return restTicks < 365 * 24 * 3600 * engine::TicksPerSecond; }

private:
    PART(ChangeSpriteImage, bg);
    PART(engine::Image, icon);
    PART(engine::Text, descText);
    PART(engine::Text, timeText, engine::Optional);
    std::int64_t limit = 0;
};

/// Tells of the campaigns in the worlds; when there are more than it has room for, in turn.
class HomeAllWorldCampaignInfo : public Tavro::CustomBehaviour {
public:
    using Row = Ostravins::Master::CampaignMasterData;
    using SpriteTable = HomeAllWorldCampaignObject::SpriteTable;
    using InfoType = HomeAllWorldCampaignObject::InfoType;

    void SetCampaign(const TableContainer& tables, SpriteTable iconSprites);
    void UpdateLogic();
    void ShowCampaign();
    void HideCampaign() { Object()->SetActive(false); }

private:
    /// Moves on those that began or ended since. Whether what the slots show has changed.
    bool UpdateCampaigns(std::int64_t now);
    void SetUpObjects();
    void SetupCampaignObject();
    void SwitchShowCampaign();

    FIELD(InfoType, type, InfoType::Small);
    PARTS(HomeAllWorldCampaignObject, campaignObjects);
    std::vector<Row> scheduledOpenCampaigns, openCampaigns;
    std::size_t firstIndex = 0;  // of the one in the first slot
    const TableContainer* tableContainer = nullptr;
    SpriteTable iconSprites;
    float timeDt = 0;
};
