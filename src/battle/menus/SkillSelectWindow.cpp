/*
 * Lets the player choose a skill for one palette slot. Setup sorts the skills, turns each into
 * cell data at the same index, and hands the count to the scroll list, whose cells then read their
 * data back from the window. Presses travel the other way, from the icon through its cell to
 * OnPush or the balloon methods. A choice empties the skill list, which also stops scrolling and
 * further presses until the next Setup.
 */
#include "battle/menus/SkillSelectWindow.h"

#include <algorithm>

#include "battle/hud/palette/BattleActionButtonData.h"
#include "battle/menus/PressUpWindow.h"
#include "battle/scene/BattleSceneManager.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "ui/LimitedScrollListGrid.h"
#include "ui/LongPressButton.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_COMPONENT(SkillListButton)
REGISTER_TEMPLATE("UI/Battle/SkillSelectWindow", SkillSelectWindow)

namespace {

std::string Message(std::string_view name) { return MessageText(name); }

SkillListItem::FrameType GetIconFrameType(const BattleActionButtonData& skill) {
    using Frame = SkillListItem::FrameType;
    return skill.IsBuildSkill ? Frame::Built : skill.IsMagic ? Frame::Magic : Frame::Stunt;
}
SkillListItem::DedicatedType GetIconDedicatedType(const BattleActionButtonData& skill) {
    return skill.IsBuildSkill ? SkillListItem::DedicatedType::Quest : SkillListItem::DedicatedType::None;
}
// Building skills cannot be chosen in world mode; the flag both tints the icon and disables its
// button.
bool IsGrayOut(const BattleActionButtonData& skill) { return skill.IsBuildSkill && BattleSceneManager::IsWorldMode(); }

/// In another slot than the one that is chosen for.
bool InPalette(std::uint32_t skillId, int selectedIndex, std::span<const BattleActionShortCutData> shortCuts) {
    // Id 0 marks an empty slot and matches nothing. With slots 5, 8, 5 and slot 0 being chosen
    // for, skill 5 still counts because of slot 2.
    for (int i = 0; const auto& shortCut : shortCuts)
        if (i++ != selectedIndex && skillId != 0 && shortCut.Id == skillId) return true;
    return false;
}

}  // namespace

// --- a skill in the list

void SkillListButton::Init(int maxItemCount) {
    LimitedScrollItem::Init(maxItemCount);
    selectedLabelText->SetText(Message("Msg_Public_10026100"));
    registedText->SetText(Message("Msg_Public_10013001"));
    using Skill = SkillListItem::Skill;
    // The icon is a part here and not a list cell, so its own Init and UpdateItem are not used.
    // That is why it gets no getSkill function, and why the handlers ignore their skill argument
    // and go by ItemIndex.
    skillIcon->Initialize();
    skillIcon->SetUseFunc(
        nullptr, engine::Bind(this, [this](const Skill&, SkillListItem*) { parentWindow->OnPush(ItemIndex()); }),
        engine::Bind(
            this, [this](const Skill&, SkillListItem*) { parentWindow->OpenPressUpWindow(ItemIndex(), Object()); }),
        engine::Bind(this, [this](const Skill&, SkillListItem*) { parentWindow->ClosePressUpWindow(); }));
}

void SkillListButton::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (!Object()->IsActiveSelf()) return;
    const Data& data = parentWindow->GetData(index);
    skillIcon->SetSkill(data.IconData);
    skillIcon->SetButtonEnable(!data.IconData.IsGrayOut);
    selectedBgRoot->Object()->SetActive(data.IsSelect);
    registedRoot->SetActive(data.InPalette);
}

// --- the window

void SkillSelectWindow::Init(BattleSceneManager& hub) {
    BattleWindowBase::Init(hub);
    title->SetText(Message("Msg_Battle_10022200"));
    // Closed directly, since ClosePressUpWindow does nothing while its flag is false.
    pressUpWindow->Close();
    // The original serves only as the pattern that Setup gives to the list.
    origItem->Object()->SetActive(false);
    scrollList->Init();
}

SkillListItem::IconData SkillSelectWindow::ConvertIconData(const BattleActionButtonData& skill) const {
    SkillListItem::IconData data;
    // Setup stores the table before it converts skills; without a table the icon stays without
    // sprite and material.
    if (cacheIconSSO) cacheIconSSO->GetSpriteAndMaterial(skill.Image, data.IconSprite, data.IconMaterial);
    data.FrameType = GetIconFrameType(skill);
    data.Name = skill.Name;
    data.Level = static_cast<std::uint32_t>(skill.Level);
    data.DedicatedType = GetIconDedicatedType(skill);
    data.IsGrayOut = IsGrayOut(skill);
    data.HideFlg = static_cast<std::uint8_t>(SkillListItem::HideFlg::CoolTime);
    return data;
}

void SkillSelectWindow::Setup(int selectIndex, std::span<const BattleActionShortCutData> shourtCuts,
                              std::vector<SkillData> skillList, const SpriteTable& iconSSO) {
    cacheIconSSO = iconSSO;
    const auto slot = static_cast<std::size_t>(selectIndex);
    // A negative index turns into a huge one, fails the range test and counts as an empty slot.
    const std::uint32_t selected = slot < shourtCuts.size() ? shourtCuts[slot].Id : 0;
    skills = std::move(skillList);
    // That of the slot first, then the newest.
    if (selected != 0)
        std::ranges::stable_sort(skills, std::greater<>(), [&](const SkillData& skill) {
            // Pairs are compared in descending order, so true comes before false and then the
            // higher Id first. With 7 selected, 3, 9, 7 becomes 7, 9, 3. For an empty slot the
            // given order stays.
            return std::pair(skill->Id == selected, skill->Id);
        });
    buttonDataList.clear();
    // Built after the sort, because cells use one index for both lists.
    for (const SkillData& skill : skills) {
        buttonDataList.push_back(
            {ConvertIconData(*skill), skill->Id == selected, InPalette(skill->Id, selectIndex, shourtCuts)});
    }
    scrollList->SetIsScrollPos(false);
    scrollList->Setup(origItem, static_cast<int>(skills.size()));
    for (int i = 0; const auto& item : scrollList->ScrollItems()) {
        auto* cell = static_cast<SkillListButton*>(item.Get());
        // The window must be known before UpdateItem, which reads its data from it.
        cell->SetParentWindow(this);
        cell->UpdateItem(i++);
    }
}

void SkillSelectWindow::OnFrame() {
    if (!skills.empty()) scrollList->UpdateLogic();
}

void SkillSelectWindow::OnPush(int index) {
    // While the balloon is open, a push only closes it and chooses nothing.
    if (isOpenPressUpWindow) return ClosePressUpWindow();
    if (skills.empty()) return;
    // The pointer is copied so that the skill outlives the emptied list.
    const SkillData skill = skills[static_cast<std::size_t>(index)];
    std::exchange(skills, {});  // one choice
    callback(skill);
    Close(false);
}

void SkillSelectWindow::OpenPressUpWindow(int index, const engine::SceneObject* cell) {
    if (skills.empty()) return;
    const BattleActionButtonData& skill = *skills[static_cast<std::size_t>(index)];
    pressUpWindow->SetSkillUI(*bsm->TableContainer(), skill.Id, static_cast<std::uint32_t>(skill.Level),
                              Ostravins::SkillKind::Active, cacheIconSSO);
    pressUpWindow->SlipWidthPostion(cell, bgRect->Size().x);
    pressUpWindow->Open();
    isOpenPressUpWindow = true;
}
void SkillSelectWindow::ClosePressUpWindow() {
    // The flag is cleared as it is read, so repeated calls close the balloon once.
    if (std::exchange(isOpenPressUpWindow, false)) pressUpWindow->Close();
}
