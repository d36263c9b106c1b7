#pragma once

#include <memory>
#include <vector>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "home/quest/UnfoldingListUI.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/Raid.h"

class TableContainer;
namespace Ostravins::Master {
struct RaidBattleList;
}

/// A boss whom the player can call to a raid.
class HomeRaidBossSelectListItem : public LimitedScrollItem {
public:
    /// `callItem` calls the boss.
    void SetListItem(const Ostravins::Master::RaidBattleList& raid, std::uint32_t callItem,
                     const TableContainer& tables, engine::Action onTap);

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

/// A list over the raid screen.
class HomeRaidListUI : public UnfoldingListUI {
public:
    void Init(SceneHome* homeScene) override;
    FlipButton* ReturnButton() const { return returnButton; }

private:
    PART(engine::Image, scrollFrameBg, "scrollFrame");
    PART(FlipButton, returnButton, "scrollFrame/");

protected:
    PART(engine::Text, emptyText, "scrollFrame/");
};

class HomeRaidBossSelectUI : public HomeRaidListUI {
public:
    /// Name and level.
    static std::string BossOf(const Ostravins::Master::RaidBattleList& raid, const TableContainer& tables);
    /// From which on one is a match for it.
    static std::uint32_t LevelOf(const Ostravins::Master::RaidBattleList& raid, const TableContainer& tables);
    /// What calls a boss, and how many of it the player has.
    static std::string CallText(std::uint32_t callItem, const TableContainer& tables);
    static std::uint32_t HeldCalls(std::uint32_t callItem);
    void ListSetup(const engine::Template& row, SceneHome* home);
};

class HomeRaidEntryUI : public HomeRaidListUI {
public:
    using Participates = engine::List<HomeRaidEntryListItem::Participate>;
    void ListSetup(const engine::Template& row, const Participates& raids, SceneHome* home);
};
