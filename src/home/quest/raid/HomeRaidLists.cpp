#include "home/quest/raid/HomeRaidLists.h"

#include "engine/Strings.h"
#include "gameplay_common/MessageText.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"
#include "ui/LimitedScrollList.h"

REGISTER_TEMPLATE("UI/Home/HomeRaidBossSelect", HomeRaidBossSelectUI)
REGISTER_TEMPLATE("UI/Home/HomeRaidBossSelectListItem", HomeRaidBossSelectListItem)
REGISTER_TEMPLATE("UI/Home/HomeRaidEntry", HomeRaidEntryUI)
REGISTER_TEMPLATE("UI/Home/HomeRaidEntryListItem", HomeRaidEntryListItem)

using engine::FormatText;
using Ostravins::Master::RaidBattleList;
using Ostravins::Master::RaidItemToID;
using Scene = LevelHomeRaidSelect_Scene;

namespace {

constexpr const char *minutes = "{0}分", *levels = "推奨LV{0}～{1}";
constexpr int lowestLevel = 10, highestLevel = 15;

auto Then(FlipButton* button, engine::Action onTap) {
    return engine::Bind(button, [onTap] { onTap(); });
}

}  // namespace

// --- rows

std::string HomeRaidBossSelectUI::BossOf(const RaidBattleList& raid, const TableContainer& tables) {
    const auto targets = raid.ClearTargetValue(tables.Sheet<RaidBattleList>());
    Ostravins::Master::RaidClearTarget target;
    Ostravins::Master::EnemyList boss;
    if (targets.empty() || !tables.Find(targets.front(), target) ||
        !tables.GetEnemyListData(target.AppearBossID, boss) || !tables.EnemyNameAccessor())
        return "";
    return MessageText("Msg_Guild_10021200",
                       OstravinsAccessorUtil::GetMessage(boss.MsgNameId, *tables.EnemyNameAccessor()),
                       target.AppearBossLevel);
}

void HomeRaidBossSelectListItem::SetListItem(const RaidBattleList& raid, const TableContainer& tables,
                                             engine::Action onTap) {
    title->SetText(FormatText("sortID:{0}", raid.SortId));
    targetName->SetText(FormatText("target:{0}", HomeRaidBossSelectUI::BossOf(raid, tables)));
    level->SetText(FormatText(levels, lowestLevel, highestLevel));
    timeText->SetText(MessageText("Msg_Public_10002606"));
    time->SetText(FormatText(minutes, raid.LimitTime / 60));
    bgButton->Setup(Then(bgButton, std::move(onTap)));
}

void HomeRaidEntryListItem::SetListItem(const Participate& raid, const TableContainer& tables, engine::Action onTap) {
    constexpr int mostMembers = 20, fullHp = 10000;
    const auto plain = [](const engine::MaybeText& text) {
        return GameMessageUtil::GetReplaceRichTextString(text.Get(), "");
    };
    RaidBattleList row;
    userName->SetText(plain(raid.uName));
    greeting->SetText(plain(raid.greeting));
    targetName->SetText(tables.Find(raid.rb_id, row) ? HomeRaidBossSelectUI::BossOf(row, tables) : "");
    level->SetText(FormatText(levels, lowestLevel, highestLevel));
    timeText->SetText(MessageText("Msg_Public_10002606"));
    time->SetText(FormatText(minutes, raid.time / 60));
    hp->SetText(FormatText("{0}/{1}", raid.hp, fullHp));
    memberCount->SetText(FormatText("{0}/{1}", raid.members, mostMembers));
    bgButton->Setup(Then(bgButton, std::move(onTap)));
}

// --- lists

void HomeRaidListUI::Init(SceneHome*) {
    SetHeaderProfileActive();
    Object()->SetActive(true);
    MaskScrollOpen();
    returnButton->SetButtonText(MessageText("Msg_Public_10002500"));
    returnButton->Setup(engine::Bind(this, [this] {
        MaskScrollClose(nullptr);
        ScalingItemsClose();
    }));
}

void HomeRaidBossSelectUI::ListSetup(const engine::Template& row, SceneHome* home) {
    std::vector<RaidBattleList> raids;
    for (const RaidItemToID& item : home->TableContainer()->All<RaidItemToID>()) {
        RaidBattleList raid;
        if (!home->TableContainer()->Find(item.RaidId, raid)) return;
        raids.push_back(raid);
    }
    const int count = static_cast<int>(raids.size());
    scrollList->Fill<HomeRaidBossSelectListItem>(
        row, count, engine::Bind(this, [raids = std::move(raids), home](HomeRaidBossSelectListItem& item, int index) {
            item.SetListItem(raids[static_cast<std::size_t>(index)], *home->TableContainer(),
                             engine::Bind(home, [home, index] { home->ChangeCurrentUILevel(Scene::Config, index); }));
        }));
    ScalingItemsOpen();
}

void HomeRaidEntryUI::ListSetup(const engine::Template& row, const Participates& raids, SceneHome* home) {
    scrollList->Fill<HomeRaidEntryListItem>(
        row, static_cast<int>(raids.size()), engine::Bind(this, [raids, home](HomeRaidEntryListItem& item, int index) {
            item.SetListItem(raids[static_cast<std::size_t>(index)], *home->TableContainer(),
                             engine::Bind(home, [home, index] { home->ChangeCurrentUILevel(Scene::Detail, index); }));
        }));
    ScalingItemsOpen();
}
