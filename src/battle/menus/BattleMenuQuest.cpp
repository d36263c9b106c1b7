#include "battle/menus/BattleMenuQuest.h"

#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Clock.h"
#include "engine/Translated.h"
#include "gameplay_common/BattleType.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/quest/raid/HomeRaidLists.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/Battle/BattleMenuQuest", BattleMenuQuest)

using Ostravins::TableDefines;
namespace Master = Ostravins::Master;

void BattleMenuQuest::Init(BattleSceneManager& hub, std::uint32_t stageId, const SpriteTable& monsterIconScriptable) {
    BattleWindowBase::Init(hub);
    title->SetText(MessageText("Msg_Battle_10005200"));
    questOptionBtn->SetButtonText(MessageText("Msg_Battle_10005100"));
    target->SetText(MessageText("Msg_Battle_10005302"));
    infoHeaderText->SetText(MessageText("Msg_Battle_10013000"));
    retireBtn->SetButtonText(MessageText("Msg_Battle_10006000"));
    bestTimeTitle->SetText(MessageText("Msg_Battle_10022000"));
    diffText->SetText(MessageText("Msg_Battle_10005300"));
    limitTimeTitle->SetText(MessageText("Msg_Public_10002606"));
    if (BattleDataContainer::battleType == Ostravins::BattleType::Raid) {
        if (Master::RaidBattleList raid{}; hub.TryGetRaidBattleList(stageId, raid))
            ShowRaid(raid, monsterIconScriptable);
    } else if (Master::QuestBattleList quest{}; hub.TryGetQuestBattleList(stageId, quest)) {
        ShowQuest(quest, monsterIconScriptable);
    }

    questOptionBtn->Setup(engine::Bind(this, [this] {
        Close(true);
        const auto* me = bsm->PlayerManager()->MyUserInfo();
        bsm->BattleUI()->OpenOptionWindow(
            me && me->PartyId() != 0, engine::Bind(this, [this] { Open(true, nullptr); }));
    }));
    retireBtn->Setup(engine::Bind(this, [this] {
        Close(false);
        bsm->BattleUI()->RetireQuestBattle();
    }));
}

void BattleMenuQuest::ShowQuest(const Master::QuestBattleList& quest, const SpriteTable& monsterIcons) {
    const auto* sheets = bsm->TableAccessorManager();
    if (const auto names = sheets->GetAccessor<Master::Message>(TableDefines::MessageQuestCrc32))
        stageName->SetText(OstravinsAccessorUtil::GetMessage(quest.MsgNameId, *names));
    for (std::size_t i = quest.Difficulty; i < difficulty.size(); ++i) difficulty[i]->Object()->SetActive(false);
    limitTime->SetText(MessageText("Msg_Public_10002605", quest.LimitTime / 60));
    targetBody->SetText(TargetName(quest));
    suggestedLevel->SetText(MessageText("Msg_Battle_10005301"));
    suggestedLevelBody->SetText(MessageText("Msg_Guild_10008400", quest.RecommendForcePower));

    const auto& record = bsm->CurQuestData();
    bestTime->SetText(
        record.clears == 0
            ? ""
            : engine::FormatDate(std::int64_t{record.bTime} * engine::TicksPerSecond, engine::Translated("mm分ss秒")));
    if (const auto quests = sheets->GetAccessor<Master::QuestBattleList>(TableDefines::QuestBattleListCrc32))
        ShowPicture(quest.ThumbnailValue(*quests), monsterIcons);
    if (record.starts == 0) icon->SetColor(Ostravins::OstravinsSystemUtil::QuestMonsterHideColor());
}

/// Nobody keeps how well a raid went, or says how hard it is.
void BattleMenuQuest::ShowRaid(const Master::RaidBattleList& raid, const SpriteTable& monsterIcons) {
    const auto* sheets = bsm->TableAccessorManager();
    stageName->SetText(OstravinsAccessorUtil::GetRaidName(raid.Id, sheets));
    targetBody->SetText(HomeRaidBossSelectUI::BossOf(raid, *bsm->TableContainer()));
    limitTime->SetText(MessageText("Msg_Public_10002605", raid.LimitTime / 60));
    if (const auto raids = sheets->GetAccessor<Master::RaidBattleList>(TableDefines::RaidBattleListCrc32))
        ShowPicture(raid.ThumbnailValue(*raids), monsterIcons);
    for (engine::Text* text :
         {bestTimeTitle.Get(), bestTime.Get(), suggestedLevel.Get(), suggestedLevelBody.Get(), diffText.Get()})
        text->Object()->SetActive(false);
    for (const auto& star : difficulty) star->Object()->SetActive(false);
}

void BattleMenuQuest::ShowPicture(const std::string& name, const SpriteTable& monsterIcons) {
    engine::SpritePtr sprite;
    if (monsterIcons) monsterIcons->GetSpriteAndMaterial(name, sprite, icon->material);
    if (!sprite) return;
    icon->SetSprite(std::move(sprite));
    icon->SetNativeSize();
}

std::string BattleMenuQuest::TargetName(const Master::QuestBattleList& quest) const {
    std::vector<Master::QuestClearTarget> targets;
    Master::EnemyList enemy{};
    const TableContainer& tables = *bsm->TableContainer();
    const auto& names = tables.EnemyNameAccessor();
    if (!names || !bsm->TryGetQuestClearTargetArray(quest, targets) || targets.empty() ||
        !tables.GetEnemyListData(targets[0].AppearBossID, enemy))
        return "";
    return OstravinsAccessorUtil::GetMessage(enemy.MsgNameId, *names);
}
