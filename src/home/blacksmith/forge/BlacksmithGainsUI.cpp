/*
 * Queues the gains of an upgraded piece as lists of text rows and plays them one after another.
 * Clear comes first, then the Set methods in the order wanted; each takes ready-made rows through
 * Next and queues them through Add. ShowInfo starts the first list. UpdateLogic must then be
 * called regularly, as each update starts one row, and the last row's arrival leads, after a
 * pause, back to ShowInfo.
 */
#include "home/blacksmith/forge/BlacksmithGainsUI.h"

#include <algorithm>

#include "engine/Tween.h"
#include "gameplay_common/ElementUI.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ParameterUI.h"
#include "home/blacksmith/forge/BlacksmithTextAnimUI.h"
#include "home/town/HomeShare.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"

REGISTER_COMPONENT(BlacksmithGainsUI)

using namespace Ostravins;

namespace {
constexpr float SlideTextAnimHeightSpace = 10, SlideActionDuration = 0.5f, SlideActionDelay = 0.2f,
                SlideActionFinishDelayCall = 1;
constexpr std::uint32_t SlideText = 1100570;

EquipGroup GroupOf(const Master::EquipList& row) { return static_cast<EquipGroup>(row.EquipGroup); }
}  // namespace

// Finish must run before the lists are emptied, because it finds the rows to stop through them.
// Every row is hidden here, and Next shows again those that are used.
void BlacksmithGainsUI::Clear() {
    Finish();
    lists.clear();
    nextList = 0;
    for (engine::SceneObject* root :
         {paramTextRoot.Get(), elemTextRoot.Get(), skillTextRoot.Get(), awakeTextRoot.Get()}) {
        root->SetActive(false);
        for (std::size_t i = 0; i < root->ChildCount(); ++i) root->Child(i)->SetActive(false);
    }
}

// The number of rows used so far is the index of the next free one. Each Set method starts with an
// empty `used`, so calling the same one twice without Clear would hand out the same rows again.
template <class Row>
Row* BlacksmithGainsUI::Next(const std::vector<engine::Ref<Row>>& all, Rows& used) {
    // Null once the rows run out; callers then drop the remaining gains.
    if (used.size() == all.size()) return nullptr;
    Row* row = all[used.size()];
    row->Object()->SetActive(true);
    used.push_back(row);
    return row;
}

void BlacksmithGainsUI::Add(engine::SceneObject* root, Rows rows, float gap) {
    // A list without gains is not queued, so it costs no empty step in the show.
    if (rows.empty()) return;
    const float height = rows.front()->Object()->Size().y + gap;
    // Centres the rows around 0, taking the first one's height for all. Three rows 44 high with a
    // gap of 10 stand at 54, 0 and -54.
    float y = height * static_cast<float>(rows.size() - 1) / 2;
    for (const auto& row : rows) {
        row->Object()->SetAnchoredPosition({outPosition, y});
        y -= height;
    }
    lists.push_back({root, std::move(rows)});
}

void BlacksmithGainsUI::SetParameterText(const EquipList& row, const BaseParameter& before,
                                         const BaseParameter& after) {
    Rows rows;
    for (const ParamType type :
         OstravinsSystemUtil::SortEquipParamType(GroupOf(row), static_cast<EquipmentType>(row.EquipType), after)) {
        // Each type returned by the sort gets a row, even if it gained nothing; the row then
        // leaves its gain text empty.
        const int value = ParameterUI::ValueOf(after, type);
        if (ParameterAnimUI* text = Next(paramTextUIList, rows))
            text->SetParam(type, value, value - ParameterUI::ValueOf(before, type));
    }
    Add(paramTextRoot, std::move(rows), SlideTextAnimHeightSpace);
}

void BlacksmithGainsUI::SetElemParamText(const EquipList& row, const BaseParameter& before,
                                         const BaseParameter& after) {
    using enum ElementalType;
    // Weapons show elemental attack, all other groups resistance.
    const bool isAttack = GroupOf(row) == EquipGroup::Weapon;
    Rows rows;
    for (const ElementalType type : {Fire, Water, Wind, Earth, Light, Dark}) {
        const int value = ElementUI::ValueOf(after, type, isAttack),
                  gain = value - ElementUI::ValueOf(before, type, isAttack);
        // The gain is tested before Next is called, so an element that gained nothing uses up no
        // row.
        if (ElementAnimUI* text = gain > 0 ? Next(elemTextUIList, rows) : nullptr)
            text->SetElemData(type, isAttack, value, gain);
    }
    Add(elemTextRoot, std::move(rows), RowGap());
}

void BlacksmithGainsUI::SetSkillText(SceneHome* home, const EquipList& row, std::uint32_t level) {
    const TableContainer& tables = *HomeShare::Tables();
    const auto levelsAt = [&](std::uint32_t upgrade) {
        Master::EquipUpgradeMaterial data;
        tables.GetEquipmentUpgradeData(row.Id, upgrade, data);
        return data.SkillLevelsValue(tables.EquipmentUpgradeAccessor());
    };
    // `level` is the level just reached and is compared with the one below, so it must be at least
    // 1.
    const auto now = levelsAt(level - 1), next = levelsAt(level);
    const auto kinds = row.SkillTypesValue(tables.EquipmentAccessor());
    const auto ids = row.SkillGroupIdsValue(tables.EquipmentAccessor());
    Rows rows;
    // The four lists may differ in length; only slots present in all of them are compared.
    for (std::size_t i = 0; i < std::min({kinds.size(), ids.size(), now.size(), next.size()}); ++i) {
        // Only a skill that was already there and rose gets a row: 1 to 2 does, while 0 to 1 and 2
        // to 2 do not.
        if (kinds[i] == 0 || ids[i] == 0 || now[i] == 0 || now[i] >= next[i]) continue;
        if (SkillAnimUI* text = Next(skillTextUIList, rows))
            text->SetSkillData(tables, HomeShare::Icons(*home, HomeShare::IconType::Skill), ids[i], next[i],
                               static_cast<SkillKind>(kinds[i]));
    }
    Add(skillTextRoot, std::move(rows), RowGap());
}

void BlacksmithGainsUI::SetAwakeText(const EquipList& row, std::uint32_t syLV) {
    const TableContainer& tables = *HomeShare::Tables();
    EquipRarityDefineMng rules;
    rules.Init(tables, row.Rarity);
    Rows rows;
    const auto addCap = [&](AwakeAnimUI::LevelCapType type, std::uint32_t before, std::uint32_t after) {
        // An unchanged cap takes no row, for the same reason as with the elements.
        if (AwakeAnimUI* text = before < after ? Next(awakeTextUIList, rows) : nullptr)
            text->SetLevelCapReleaseMessage(type, before, after);
    };
    addCap(
        AwakeAnimUI::LevelCapType::Composite, rules.GetCompositeMaxLevel(syLV - 1), rules.GetCompositeMaxLevel(syLV));
    addCap(AwakeAnimUI::LevelCapType::Powerup, rules.GetUpgradeMaxLevel(syLV - 1), rules.GetUpgradeMaxLevel(syLV));
    const auto slots = OstravinsSystemUtil::GetEquipSruneReleaseLevels(tables, row.Id, row.EquipGroup, row.Rarity);
    // The position in the list is the slot. With release levels 2, 4, 6 and syLV 4 the match is at
    // index 1, so slot 2 is announced.
    if (const auto opened = std::ranges::find(slots, static_cast<std::int8_t>(syLV)); opened != slots.end())
        if (AwakeAnimUI* text = Next(awakeTextUIList, rows))
            text->SetRuneSlotReleaseMessage(static_cast<int>(opened - slots.begin()) + 1);
    Add(awakeTextRoot, std::move(rows), SlideTextAnimHeightSpace);
}

void BlacksmithGainsUI::ShowInfo() {
    // After the last list nothing is left by transition, so it gets no Exit signal and stays on
    // screen.
    if (nextList == lists.size()) return;
    // The old list must be left before nextList moves on, because the Exit signal finds its list
    // through nextList - 1. In the other order the new list would slide out.
    fsm.Transition(nullptr);
    ++nextList;
    fsm.Transition({this, &BlacksmithGainsUI::TextAnimLogic});
}

void BlacksmithGainsUI::TextAnimLogic(Signal signal) {
    const List& list = lists[nextList - 1];
    if (signal == Signal::Enter) {
        list.root->SetActive(true);
        textAnimCount = 0;
    } else if (signal == Signal::Exit) {
        // All rows leave together to the side opposite the one they came from, without a callback.
        for (const auto& row : list.rows) row->Slide(-outPosition, SlideActionDuration, 0, nullptr);
    } else if (textAnimCount < list.rows.size()) {
        const bool isLast = textAnimCount + 1 == list.rows.size();
        // Only the last row carries this callback. The handle is kept in `pause` so that Finish
        // can cancel the wait.
        const engine::Action next = engine::Bind(this, [this] {
            pause = engine::After(SlideActionFinishDelayCall, engine::Bind(this, &BlacksmithGainsUI::ShowInfo));
        });
        // The delay grows with the index: rows 0, 1 and 2 wait 0, 0.2 and 0.4 seconds from the
        // update that starts them.
        list.rows[textAnimCount]->Slide(
            0, SlideActionDuration, SlideActionDelay * static_cast<float>(textAnimCount), isLast ? next : nullptr);
        if (auto* player = GameSound::FindSoundPlayer(GameSound::PlayerType::Home))
            player->Request(SlideText, static_cast<std::uint32_t>(textAnimCount));
        ++textAnimCount;
    }
}

void BlacksmithGainsUI::UpdateLogic() { fsm.UpdateLogic(); }

// Stops the state machine, the waiting pause and the row movements, so that nothing calls ShowInfo
// later. The lists and nextList are left as they are; Clear resets those.
void BlacksmithGainsUI::Finish() {
    fsm = Quon::FiniteStateMachine();
    engine::Stop(pause);
    for (const List& list : lists)
        for (const auto& row : list.rows) row->Stop();
}
