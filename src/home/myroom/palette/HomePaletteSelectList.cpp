/*
 * Shows what can go into one palette slot and hands the chosen id back to the editor.
 * SetSkillDatas or SetItemDatas first turns the editor's data into sorted candidates, marked as
 * selected, in the palette or greyed; HandOver then fills the list from them. Rows know only their
 * index, which the controller uses to find the candidate again on a tap or long press. Nothing is
 * changed here: the editor applies the choice after it resumes.
 */
#include "home/myroom/palette/HomePaletteSelectList.h"

#include <algorithm>
#include <tuple>

#include "engine/Assets.h"
#include "gameplay_common/HomeItemDetailPopup.h"
#include "gameplay_common/ItemCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/SceneHome.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "home/town/HomeUIFooter.h"
#include "ui/HomeUIDialog.h"
#include "ui/LimitedScrollListGrid.h"
#include "ui/LongPressButton.h"
#include "ui/UIScrollRectSizeController.h"

REGISTER_TEMPLATE("UI/Home/HomePaletteSelectListItem", HomePaletteSelectListItem)
REGISTER_TEMPLATE("UI/Home/HomePaletteSelectList", HomePaletteSelectList)

namespace {

constexpr const char *ItemDetailResourceName = "HomeItemDetailPopup", *SkillIconResourceName = "HomeSkillListItemObj",
                     *RowResourceName = "HomePaletteSelectListItem";

template <class Slots>
std::vector<std::uint32_t> IdsIn(const Slots& slots) {
    // The result is a working copy, from which IsFindSlotData strikes each id it finds.
    std::vector<std::uint32_t> ids;
    for (const auto& slot : slots) ids.push_back(slot.ID);
    return ids;
}

/// Each slot counts once: a skill that the job and a weapon give has two rows, but is registered in one.
bool IsFindSlotData(std::uint32_t id, std::vector<std::uint32_t>& slots) {
    const auto found = std::ranges::find(slots, id);
    // Empty slots put zeros into the list, so 0 must not count as found.
    if (id == 0 || found == slots.end()) return false;
    slots.erase(found);
    return true;
}

}  // namespace

// --- a row

void HomePaletteSelectListItem::Setup(const engine::Template& skillIconPrefab, engine::Callback<void(int)> tap,
                                      engine::Callback<void(int)> longPress) {
    // Setup can run again on the same row, so the icon is made only the first time, while the
    // actions are set anew.
    if (!skillIcon) {
        skillIcon = skillIconPrefab.Make<SkillListItem>(skillIconRoot);
        skillIcon->SetButtonEnable(false);
        constexpr float inTheRow = 0.8f;
        skillIcon->Object()->SetLocalScale(engine::Vec3(inTheRow));
        // The row is its ground, and says its name.
        if (auto* card = skillIcon->Object()->Get<engine::Image>()) card->SetEnabled(false);
    }
    // The index is asked for at the moment of the tap, so a row that was given another place
    // reports the present one.
    button->SetPushAction(engine::Bind(this, [this, tap = std::move(tap)] {
        if (!button->IsLongPressed()) tap(ItemIndex());  // the release after a long press clicks as well
    }));
    button->SetLongPressAction(
        engine::Bind(this, [this, longPress = std::move(longPress)] { longPress(ItemIndex()); }));
}

void HomePaletteSelectListItem::Show(const PaletteCandidate& candidate, HomePaletteEditCtrl::TargetType type) {
    // Each part is set for both kinds and both states, since a row may have shown another
    // candidate before.
    const bool isSkill = type == HomePaletteEditCtrl::TargetType::Skill;
    skillIconRoot->SetActive(isSkill);
    itemIconRoot->SetActive(!isSkill);
    numText->Object()->SetActive(!isSkill);
    nameText->SetText(candidate.data.Name);
    nameText->SetColor(candidate.isGrayOut ? engine::Grey : engine::White);
    registedIconBg->SetImageSprite(isSkill ? 0 : 1);
    registedIconBg->Object()->SetActive(candidate.inPalette);
    selectedFrame->SetImageSprite(isSkill ? 0 : 1);
    selectedFrame->Object()->SetActive(candidate.isSelect);
    isSkill ? UpdateTypeSkill(candidate) : UpdateTypeItem(candidate);
}

void HomePaletteSelectListItem::UpdateTypeSkill(const PaletteCandidate& candidate) {
    // The icon gets its grey through the skill data, whereas UpdateTypeItem has to colour its
    // image itself.
    skillIcon->SetSkill(candidate.skill);
    skillIcon->SetNameActive(false);
    registedText->SetText(MessageText("Msg_Public_10013001"));
}

void HomePaletteSelectListItem::UpdateTypeItem(const PaletteCandidate& candidate) {
    variableImage->SetSprite(candidate.data.IconSprite);
    variableImage->material = candidate.data.IconMaterial;
    variableImage->SetColor(candidate.isGrayOut ? engine::Grey : engine::White);
    // The number in this row's stack, not all that is in storage.
    numText->SetText(MessageText("Msg_Public_10011900", candidate.num));
    registedText->SetText(MessageText("Msg_Public_10013000"));
}

// --- the list

void HomePaletteSelectList::Init(SceneHome*) {
    // The footer is looked at only here; the list reaches further down when there is none.
    const bool hasFooter = CommonUI::Instance()->Footer()->Object()->IsActive();
    scrollRectSizeCtrl->SetScrollListSize(nullptr, hasFooter ? listBottom : expandListBottom);
    SetSideInStartPosition();
}
void HomePaletteSelectList::UpdateLogic() { list->UpdateLogic(); }
void HomePaletteSelectList::Finish(SceneHome*) { SetOriginalPosition(); }

HomePaletteSelectListCtrl::HomePaletteSelectListCtrl()
    : HomeScreenCtrl({.MainUI = "HomePaletteSelectList",
                      .BgState = BgStateOfEntry,
                      .Title = "Msg_MyRoom_10018400",
                      .Mask = MaskType::Alpha60,
                      .Templates = {ItemDetailResourceName, SkillIconResourceName, RowResourceName}}) {}

void HomePaletteSelectListCtrl::SetSkillDatas(std::size_t slotIndex, const HomePaletteEditCtrl::SkillSlots& slots,
                                              const std::vector<HomePaletteEditCtrl::SkillSlotData>& allSkills) {
    target = TargetType::Skill;
    // This is 0 for an empty slot, and then no skill is marked as selected.
    const std::uint32_t current = slots[slotIndex].ID;
    struct Skill {
        const HomePaletteEditCtrl::SkillSlotData* data;
        bool inPalette;
    };
    std::vector<Skill> sorted;
    // The marks are set in the order of allSkills, before sorting, and the sorted entries only
    // point into that list. It has to stay unchanged until the candidates are copied below.
    for (std::vector<std::uint32_t> left = IdsIn(slots); const auto& skill : allSkills)
        sorted.push_back({&skill, IsFindSlotData(skill.ID, left)});
    // What the job teaches comes before what equipment lends.
    std::ranges::stable_sort(sorted, {}, [current](const Skill& skill) {
        const auto& data = *skill.data;
        // False sorts before true, so the slot's present skill comes first. The negated source
        // puts higher numbers ahead: SkillRune at -20, Job at -10, Accessory at -3, Weapon at -1.
        // Within a source a skill learned at level 4 stands before one learned at level 7, then
        // motion type and id decide.
        return std::tuple(
            data.ID != current, -static_cast<std::int64_t>(data.TargetType), data.LearnLevel, data.WeaponType, data.ID);
    });
    candidates.clear();
    for (const auto& [skill, inPalette] : sorted) {
        candidates.push_back({.data = *skill,
                              .skill = skill->SkillIconData,
                              .inPalette = inPalette,
                              .isSelect = skill->ID == current,
                              .isGrayOut = !skill->IsWeaponMatch});
        // The name takes its grey from the candidate and the icon from its own data, so both must
        // be set.
        candidates.back().skill.IsGrayOut = !skill->IsWeaponMatch;
    }
}

void HomePaletteSelectListCtrl::SetItemDatas(std::size_t slotIndex, const HomePaletteEditCtrl::ItemSlots& slots,
                                             const std::vector<HomePaletteEditCtrl::RepositoryItemData>& repository) {
    constexpr std::uint32_t stack = Ostravins::OstravinsSystemUtil::ItemMaxNum;
    constexpr std::size_t maxRows = 10000;  // a count can be anything
    target = TargetType::Item;
    const std::uint32_t current = slots[slotIndex].ID;
    std::vector<std::uint32_t> carried = IdsIn(slots);
    candidates.clear();
    for (const auto& item : repository) {
        const bool inPalette = IsFindSlotData(item.ID, carried);
        // An item used up in storage still needs its row while a slot carries it, or the present
        // choice would be missing from the list.
        if (item.Num == 0 && !inPalette) continue;
        std::uint32_t left = item.Num;
        // Splits the stored number into rows of one stack each. If a stack were 100, then 250
        // would give rows of 100, 100 and 50, the last two greyed. The first pass runs even with 0
        // left, which gives a carried item its row. The limit counts the rows of all items
        // together.
        for (bool isFirst = true; (isFirst || left > 0) && candidates.size() < maxRows; isFirst = false) {
            const std::uint32_t num = std::min(left, stack);
            candidates.push_back({.data = item,
                                  .num = num,
                                  .inPalette = inPalette,
                                  .isSelect = item.ID == current,
                                  .isGrayOut = !isFirst});
            left -= num;
        }
    }
    // Ids still in carried had no entry in storage; they get a row with the slot's own data.
    for (const auto& slot : slots)
        if (IsFindSlotData(slot.ID, carried))  // nothing of it is left in storage
            candidates.push_back({.data = slot, .inPalette = true, .isSelect = slot.ID == current});
    std::ranges::sort(candidates, {}, [](const PaletteCandidate& row) {
        // Inverting the bits of an unsigned number reverses its order, so a SortID of 9 comes
        // before 5 and fuller stacks before smaller ones. All rows of the selected item lead, and
        // the row that isn't grey comes before the further stacks of its item.
        return std::tuple(!row.isSelect, ~row.data.SortID, row.isGrayOut, ~row.num);
    });
}

void HomePaletteSelectListCtrl::HandOver(HomePaletteSelectList& ui) {
    // The constructor can name only one title, so the right one is set here, once target is known.
    SetHeaderTitleMsg(MessageText(target == TargetType::Item ? "Msg_MyRoom_10018600" : "Msg_MyRoom_10018400"));
    const auto skillIcon = Template(SkillIconResourceName);
    ui.List()->ScrollPosInit();
    ui.List()->Fill<HomePaletteSelectListItem>(
        *Template(RowResourceName), static_cast<int>(candidates.size()),
        engine::Bind(this, [this, skillIcon](HomePaletteSelectListItem& row, int index) {
            row.Setup(*skillIcon, engine::Bind(this, &HomePaletteSelectListCtrl::OnClick),
                      engine::Bind(this, &HomePaletteSelectListCtrl::OnLongPress));
            row.Show(candidates.at(static_cast<std::size_t>(index)), target);
        }));
    if (itemDetailPopup) return;
    itemDetailPopup = Template(ItemDetailResourceName)->Make<HomeItemDetailPopup>(ui.DialogRoot());
    itemDetailPopup->Object()->SetActive(false);
}

void HomePaletteSelectListCtrl::OnClick(int index) {
    const PaletteCandidate& chosen = candidates.at(static_cast<std::size_t>(index));
    // Grey means different things: a skill that doesn't fit the weapon can't be chosen, but a grey
    // item row is just another stack and chooses the same item.
    if (target == TargetType::Skill && chosen.isGrayOut) return;
    // Copied before ResumePalette, so nothing of this screen's candidates is needed after the
    // return has begun.
    const std::uint32_t id = chosen.data.ID;
    // The id has to reach the editor before its OnResumeStart runs, which takes 0 as no choice.
    if (const auto editor = Home()->ResumePalette()) editor->SetSelectID(id);
}

void HomePaletteSelectListCtrl::OnLongPress(int index) {
    // Grey rows open their details too, so the player can read about a skill that he can't choose
    // now.
    const PaletteCandidate& row = candidates.at(static_cast<std::size_t>(index));
    target == TargetType::Item ? OpenItemDetailPopup(row) : OpenSkillDetailPopup(row);
}

void HomePaletteSelectListCtrl::OpenSkillDetailPopup(const PaletteCandidate& row) {
    Home()->Dialog()->OpenSkillDetailDialog(
        *Home()->TableContainer(), Home()->SkillIconScriptable(), row.data.ID, row.skill.Level, nullptr, 0);
}
void HomePaletteSelectListCtrl::OpenItemDetailPopup(const PaletteCandidate& row) {
    itemDetailPopup->SetItemDetail(row.data.ID, *Home()->TableContainer(), Home()->ConsumptionIconScriptable(),
                                   Ostravins::ItemCategory::Battle, true, 0);
}

void HomePaletteSelectListCtrl::OnExitAnimateStart() {
    HomeScreenCtrl::OnExitAnimateStart();
    // Only closed here; the object itself lives until OnDelete.
    if (itemDetailPopup) itemDetailPopup->Close();
}

void HomePaletteSelectListCtrl::OnDelete() {
    if (itemDetailPopup) engine::Destroy(itemDetailPopup->Object());
    itemDetailPopup = nullptr;
    HomeScreenCtrl::OnDelete();
}
