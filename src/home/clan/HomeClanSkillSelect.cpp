/*
 * Shows the skills that a clan can learn as a scrolling list. Init copies the learning skill table
 * into a vector and then fills the list, which calls back with a row and an index. The row looks
 * up name, description and cost in the master data, by a way that depends on the skill's category.
 */
#include "home/clan/HomeClanSkillSelect.h"

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "engine/Translated.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/SkillLevel.h"
#include "home/town/HomeUIClanGroup.h"
#include "home/town/SceneHome.h"
#include "masterdata/Accessor.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeClanSkillSelect", HomeClanSkillSelect)
REGISTER_TEMPLATE("UI/Home/ClanSkillListItem", ClanSkillListItem)

using namespace Ostravins;

namespace {
constexpr const char* rowName = "UI/Home/ClanSkillListItem";
}

void ClanSkillListItem::SetData(const TableContainer& tables, std::uint32_t id, std::uint32_t level,
                                ClanLearningSkillCategory category) {
    // Shared by both branches below, so that clan skills and ordinary skills look alike. The cost
    // is written with grouped digits: 1500 becomes "1,500".
    const auto show = [this](const std::string& name, const std::string& desc, std::uint32_t cost) {
        skillName->SetText(name);
        skillDesc->SetText(desc);
        needCsp->SetText(engine::FormatText("{0:N0}", cost));
    };
    // Clan skills have tables of their own. Everything else goes through SkillLevel, where any
    // category but ActiveSkill is taken as passive.
    if (category == ClanLearningSkillCategory::ClanSkill) {
        Master::ClanSkillData skill;
        Master::ClanSkillUpgradeData row;
        // Both lookups must succeed before anything is shown, as the name comes from the first row
        // and the description and cost from the second.
        if (tables.GetClanSkillData(id, skill) && tables.GetClanSkillUpgradeData(id, level, row))
            show(OstravinsSystemUtil::GetDataName(tables, DataCategory::ClanSkill, skill.NameId, MsgAttribute::Indent),
                 OstravinsSystemUtil::GetClanSkillDesc(tables, row), row.RequireSkillPoint);
    } else {
        const SkillLevel skill(
            tables, category == ClanLearningSkillCategory::ActiveSkill ? SkillKind::Active : SkillKind::Passive, id,
            level);
        show(skill.Name, skill.Desc, skill.Cost);
    }
    // These texts are set for every category, even when the clan skill rows above were not found.
    levelText->SetText(std::to_string(level));
    requestText->SetText(engine::Translated("リクエスト数"));
    requestCount->SetText("0");
}

void HomeClanSkillSelect::Init(SceneHome* homeScene) {
    ClanScreen::Init(homeScene);
    home->SetCommonBackground(SceneHome::CommonBgType::HideBlack, true);
    cspText->SetText("CSP");
    cspValue->SetText("1000");
    resetButton->SetButtonText(engine::Translated("CSP\nリセット"));
    OstravinsSystemUtil::SetButtonEnabled(*resetButton, false);
    // Must come before Fill, which takes its row count from learningSkillList and whose callback
    // reads from it.
    SetLearningSkillList(*home->TableContainer());
    skillList->Fill<ClanSkillListItem>(
        *engine::Resources::Load<engine::Template>(rowName), static_cast<int>(learningSkillList.size()),
        engine::Bind(this, &HomeClanSkillSelect::SettingLearningSkill));
    skillList->SetListOutPos();
}

void HomeClanSkillSelect::SetLearningSkillList(const TableContainer& container) {
    learningSkillList.clear();
    // Each id gets an empty row first, which is then read in place, so the vector keeps the order
    // in which the table gives its ids. Clearing beforehand keeps a second Init from doubling the
    // rows.
    for (const std::uint32_t id :
         container.ClanLearningSkillListAccessor()->GetAllIDs<std::uint32_t>(Quon::BinarySheet::DataType::UInt32))
        container.GetClanLearningSkillList(id, learningSkillList.emplace_back());
}

void HomeClanSkillSelect::SettingLearningSkill(ClanSkillListItem& listItem, int index) {
    // The index must lie below the size given to Fill; it is not checked here.
    const Master::ClanLearningSkillList& skill = learningSkillList[static_cast<std::size_t>(index)];
    listItem.SetData(*home->TableContainer(), skill.LearningSkillId, skill.LearningSkillLevel,
                     static_cast<ClanLearningSkillCategory>(skill.Category));
}

HomeClanSkillSelectCtrl::HomeClanSkillSelectCtrl()
    : ListScreenCtrl({.Place = GroupType::Clan,
                      .MainUI = "HomeClanSkillSelect",
                      .BgState = static_cast<std::uint32_t>(HomeUIClanGroup::BgState::ZoomSister),
                      .Title = "Msg_Temple_10003000",
                      .Templates = {rowName}}) {}
