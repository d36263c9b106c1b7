#include "home/quest/raid/HomeRaidLists.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "engine/Strings.h"
#include "framework/TimeBase.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"
#include "ui/LimitedScrollList.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeRaidBossSelect", HomeRaidBossSelectUI)
REGISTER_TEMPLATE("UI/Home/HomeRaidBossSelectListItem", HomeRaidBossSelectListItem)
REGISTER_TEMPLATE("UI/Home/HomeRaidEntry", HomeRaidEntryUI)
REGISTER_TEMPLATE("UI/Home/HomeRaidEntryListItem", HomeRaidEntryListItem)

using engine::FormatText;
using Ostravins::Master::RaidBattleList;
using Ostravins::Master::RaidItemToID;
using Ostravins::WebApi::Container::Item;
using Scene = LevelHomeRaidSelect_Scene;

namespace {

bool FindTarget(const RaidBattleList& raid, const TableContainer& tables, Ostravins::Master::RaidClearTarget& target) {
    const auto targets = raid.ClearTargetValue(tables.Sheet<RaidBattleList>());
    return !targets.empty() && tables.Find(targets.front(), target);
}

std::string LevelsText(const RaidBattleList& raid, const TableContainer& tables) {
    const std::uint32_t level = HomeRaidBossSelectUI::LevelOf(raid, tables);
    return level != 0 ? MessageText("MsgRaidLevels", level) : "";
}
std::string MinutesText(std::uint32_t seconds) { return MessageText("Msg_Public_10002605", seconds / 60); }

auto Then(FlipButton* button, engine::Action onTap) {
    return engine::Bind(button, [onTap] { onTap(); });
}

}  // namespace

// --- rows

std::string HomeRaidBossSelectUI::BossOf(const RaidBattleList& raid, const TableContainer& tables) {
    Ostravins::Master::RaidClearTarget target;
    Ostravins::Master::EnemyList boss;
    if (!FindTarget(raid, tables, target) || !tables.GetEnemyListData(target.AppearBossID, boss) ||
        !tables.EnemyNameAccessor())
        return "";
    return MessageText(
        "Msg_Guild_10021200", OstravinsAccessorUtil::GetMessage(boss.MsgNameId, *tables.EnemyNameAccessor()),
        target.AppearBossLevel);
}

std::uint32_t HomeRaidBossSelectUI::LevelOf(const RaidBattleList& raid, const TableContainer& tables) {
    Ostravins::Master::RaidClearTarget target;
    return FindTarget(raid, tables, target) ? target.AppearBossLevel : 0;
}

std::uint32_t HomeRaidBossSelectUI::HeldCalls(std::uint32_t callItem) {
    engine::List<Item> owned{};
    Ostravins::Database::ClientDatabase::MyAccount()->GetItems(owned);
    const auto item = std::ranges::find(owned, callItem, &Item::iID);
    return item == owned.end() ? 0 : item->num;
}

std::string HomeRaidBossSelectUI::CallText(std::uint32_t callItem, const TableContainer& tables) {
    using Ostravins::OstravinsSystemUtil;
    Ostravins::Master::ItemList row;
    tables.GetItemList(callItem, row);
    return FormatText("{0} {1}/1",
                      OstravinsSystemUtil::GetDataName(
                          tables, Ostravins::DataCategory::Item, row.NameMsgId, Ostravins::MsgAttribute::None),
                      HeldCalls(callItem));
}

void HomeRaidBossSelectListItem::SetListItem(const RaidBattleList& raid, std::uint32_t callItem,
                                             const TableContainer& tables, engine::Action onTap) {
    title->SetText(HomeRaidBossSelectUI::BossOf(raid, tables));
    targetName->SetText(HomeRaidBossSelectUI::CallText(callItem, tables));
    level->SetText(LevelsText(raid, tables));
    timeText->SetText(MessageText("Msg_Public_10002606"));
    time->SetText(MinutesText(raid.LimitTime));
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
    const bool isKnown = tables.Find(raid.rb_id, row);
    targetName->SetText(isKnown ? HomeRaidBossSelectUI::BossOf(row, tables) : "");
    level->SetText(isKnown ? LevelsText(row, tables) : "");
    timeText->SetText(MessageText("Msg_Public_10002606"));
    const std::int64_t now = Quon::TimeBase::GetUnixTimeFromDateTime(AppDelegator::Instance()->ServerTime()),
                       left = std::max<std::int64_t>(std::int64_t{raid.start_at} + raid.time - now, 0);
    time->SetText(MessageText("Msg_Guild_10018500", (left + 59) / 60));
    hp->SetText(FormatText("HP {0}%", (raid.hp + fullHp / 100 - 1) / (fullHp / 100)));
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
    std::vector<std::pair<RaidBattleList, std::uint32_t>> raids;  // and what calls the boss
    for (const RaidItemToID& item : home->TableContainer()->All<RaidItemToID>()) {
        RaidBattleList raid;
        if (!home->TableContainer()->Find(item.RaidId, raid)) return;
        raids.emplace_back(raid, item.Id);
    }
    const int count = static_cast<int>(raids.size());
    scrollList->Fill<HomeRaidBossSelectListItem>(
        row, count, engine::Bind(this, [raids = std::move(raids), home](HomeRaidBossSelectListItem& item, int index) {
            const auto& [raid, callItem] = raids[static_cast<std::size_t>(index)];
            item.SetListItem(raid, callItem, *home->TableContainer(),
                             engine::Bind(home, [home, index] { home->ChangeCurrentUILevel(Scene::Config, index); }));
        }));
    ScalingItemsOpen();
}

void HomeRaidEntryUI::ListSetup(const engine::Template& row, const Participates& raids, SceneHome* home) {
    emptyText->SetText(raids.empty() ? MessageText("MsgRaidNone") : "");
    scrollList->Fill<HomeRaidEntryListItem>(
        row, static_cast<int>(raids.size()), engine::Bind(this, [raids, home](HomeRaidEntryListItem& item, int index) {
            item.SetListItem(raids[static_cast<std::size_t>(index)], *home->TableContainer(),
                             engine::Bind(home, [home, index] { home->ChangeCurrentUILevel(Scene::Detail, index); }));
        }));
    ScalingItemsOpen();
}
