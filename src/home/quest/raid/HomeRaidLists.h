#pragma once

#include <memory>
#include <vector>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "ui/HomeBaseUI.h"
#include "ui/LimitedScrollItem.h"
#include "ui/ScalingWindow.h"
#include "webapi/Raid.h"

class TableContainer;
namespace Ostravins::Master {
struct RaidBattleList;
}

/// A boss whom the player can call to a raid.
class HomeRaidBossSelectListItem : public LimitedScrollItem {
public:
    void SetListItem(const Ostravins::Master::RaidBattleList& raid, const TableContainer& tables, engine::Action onTap);

private:
    PART(FlipButton, bgButton);
    PART(engine::Text, title, "bgButton/");
    PART(engine::Text, targetName, "bgButton/");
    PART(engine::Text, level, "bgButton/");
    PART(engine::Text, timeText, "bgButton/");
    PART(engine::Text, time, "bgButton/");
};

/// A raid that somebody else has opened.
class HomeRaidEntryListItem : public LimitedScrollItem {
public:
    using Participate = Ostravins::WebApi::Raid::List::Response::Participate;
    void SetListItem(const Participate& raid, const TableContainer& tables, engine::Action onTap);

private:
    PART(FlipButton, bgButton);
    PART(engine::Text, userName, "bgButton/");
    PART(engine::Text, greeting, "bgButton/");
    PART(engine::Text, targetName, "bgButton/");
    PART(engine::Text, level, "bgButton/");
    PART(engine::Text, timeText, "bgButton/");
    PART(engine::Text, time, "bgButton/");
    PART(engine::Text, hp, "bgButton/");
    PART(engine::Text, memberCount, "bgButton/");
};

/// A list over the raid screen, which unfolds and folds.
class HomeRaidListUI : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;

protected:
    PART(engine::Image, scrollFrame);
    PART(LimitedScrollList, scrollList, "scrollFrame/");
    PART(FlipButton, returnButton, "scrollFrame/");

private:
    ScalingWindow unfolding;
};

class HomeRaidBossSelectUI : public HomeRaidListUI {
public:
    void ListSetup(const engine::Template& row, SceneHome* home);
};

class HomeRaidEntryUI : public HomeRaidListUI {
public:
    using Participates = engine::List<HomeRaidEntryListItem::Participate>;
    void ListSetup(const engine::Template& row, const Participates& raids, SceneHome* home);
};
