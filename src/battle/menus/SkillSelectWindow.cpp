#include "battle/menus/SkillSelectWindow.h"

#include <algorithm>

#include "app/UserDataContainer.h"
#include "battle/hud/palette/BattleActionButtonData.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/tutorial/TutorialManager.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/LimitedScrollListGrid.h"
#include "ui/LongPressButton.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_COMPONENT(SkillListButton)
REGISTER_COMPONENT(SkillPressUpWindow)
REGISTER_TEMPLATE("UI/Battle/SkillSelectWindow", SkillSelectWindow)

using Ostravins::OstravinsSystemUtil;
namespace Master = Ostravins::Master;

namespace {

std::string Message(std::string_view name) { return GameMessageUtil::GetMessage(Tavro::NameId(name)); }

}  // namespace

// --- a skill in the list

void SkillListButton::Init(int maxItemCount) {
    LimitedScrollItem::Init(maxItemCount);
    selectedLabelText->SetText(Message("Msg_Public_10026100"));
    registedText->SetText(Message("Msg_Public_10013001"));
    using Skill = SkillListItem::Skill;
    skillIcon->Initialize();
    skillIcon->SetUseFunc(
        nullptr, engine::Bind(this, [this](const Skill&, SkillListItem*) { parentWindow->OnPush(ItemIndex()); }),
        engine::Bind(this,
                     [this](const Skill&, SkillListItem*) { parentWindow->OpenPressUpWindow(ItemIndex(), Object()); }),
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

// --- the balloon

void SkillPressUpWindow::SetSkillUI(const TableContainer& tables, std::uint32_t id, std::uint32_t level,
                                    const std::shared_ptr<SpriteScriptableObject>& sprites) {
    using Frame = SkillListItem::FrameType;
    constexpr int plainPlate = 2;  // the plates of the kinds follow it
    Frame frame = Frame::Stunt;
    std::string desc, weapon;
    std::uint8_t coolTime = 0;
    Master::SkillMasterData skill{};
    Master::SkillUpgradeData upgrade{};
    if (tables.GetSkill(id, skill)) {
        frame = SkillListItem::GetActiveSkillFrameType(skill);
        weapon = OstravinsSystemUtil::GetSkillUseWeaponName(skill.MotionType);
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
        OstravinsSystemUtil::GetIcon(tables, sprites, Ostravins::IconCategory::ActiveSkill, id, sprite, material);
        if (sprite && material) skillIcon->SetImageSpriteAndMaterial(std::move(sprite), std::move(material));
        levelBg->SetImageSprite(tables.GetSkillUpgradeData(id, level + 1, upgrade) ? 0 : 1);
        if (tables.GetSkillUpgradeData(id, level, upgrade)) {
            desc = OstravinsSystemUtil::GetSkillDesc(tables, upgrade);
            coolTime = static_cast<std::uint8_t>(upgrade.CoolTime / 1000);
        }
    }
    skillIconFrame->SetImageSprite(static_cast<int>(frame));
    itemNameBg->SetImageSprite(plainPlate + static_cast<int>(frame));
    itemName->SetText(OstravinsSystemUtil::GetDataName(tables, Ostravins::DataCategory::Skill, id,
                                                       Ostravins::MsgAttribute::Indent));
    itemDesc->SetText(desc);
    equipText->SetText(weapon);
    levelBg->Object()->SetActive(level != 0);
    levelText->SetText(std::to_string(level));
    coolTimeImage->Object()->SetActive(coolTime != 0);
    coolTimeValue->SetText(coolTime == 0 ? "" : std::to_string(coolTime));
}

void SkillPressUpWindow::SlipWidthPostion(const engine::SceneObject* cell, float width) {
    Object()->SetPosition(cell->Position());
    Object()->SetAnchoredPosition(Object()->AnchoredPosition() + engine::Vec2(cell->Size().x / 2, 0));
    const float room = (width - bgRect->Size().x) / 2, place = Object()->AnchoredPosition().x;
    if (room >= 0) bgRect->SetAnchoredPosition({std::clamp(place, -room, room) - place, bgRect->AnchoredPosition().y});
}

// --- the window

void SkillSelectWindow::Init(BattleSceneManager& hub) {
    BattleWindowBase::Init(hub);
    title->SetText(Message("Msg_Battle_10022200"));
    pressUpWindow->Close();
    origItem->Object()->SetActive(false);
    scrollList->Init();
}

SkillListItem::IconData SkillSelectWindow::ConvertIconData(const BattleActionButtonData& skill) const {
    using Frame = SkillListItem::FrameType;
    using Dedicated = SkillListItem::DedicatedType;
    SkillListItem::IconData data;
    if (cacheIconSSO) cacheIconSSO->GetSpriteAndMaterial(skill.Image, data.IconSprite, data.IconMaterial);
    data.FrameType = skill.IsBuildSkill ? Frame::Built : skill.IsMagic ? Frame::Magic : Frame::Stunt;
    data.Name = skill.Name;
    data.Level = static_cast<std::uint32_t>(skill.Level);
    data.DedicatedType = skill.IsBuildSkill ? Dedicated::Quest : Dedicated::None;
    data.IsGrayOut = skill.IsBuildSkill && BattleSceneManager::IsWorldMode();
    data.HideFlg = static_cast<std::uint8_t>(SkillListItem::HideFlg::CoolTime);
    return data;
}

void SkillSelectWindow::Setup(int selectIndex, std::span<const BattleActionShortCutData> shourtCuts,
                              std::vector<SkillData> skillList, const SpriteTable& iconSSO) {
    cacheIconSSO = iconSSO;
    const auto slot = static_cast<std::size_t>(selectIndex);
    const std::uint32_t selected = slot < shourtCuts.size() ? shourtCuts[slot].Id : 0;
    skills = std::move(skillList);
    // That of the slot first, then the newest.
    if (selected != 0)
        std::ranges::stable_sort(skills, std::greater<>(), [&](const SkillData& skill) {
            return std::pair(skill->Id == selected, skill->Id);
        });
    buttonDataList.clear();
    for (const SkillData& skill : skills) {
        bool isElsewhere = false;
        for (std::size_t i = 0; i < shourtCuts.size(); ++i)
            isElsewhere |= i != slot && skill->Id != 0 && shourtCuts[i].Id == skill->Id;
        buttonDataList.push_back({ConvertIconData(*skill), skill->Id == selected, isElsewhere});
    }
    scrollList->SetIsScrollPos(false);
    scrollList->Setup(origItem, static_cast<int>(skills.size()));
    for (int i = 0; const auto& item : scrollList->ScrollItems()) {
        auto* cell = static_cast<SkillListButton*>(item.Get());
        cell->SetParentWindow(this);
        cell->UpdateItem(i++);
    }
}

void SkillSelectWindow::Open(bool doImmediate, engine::Action backCallback) {
    BattleWindowBase::Open(doImmediate, std::move(backCallback));
    if (!doImmediate && UserDataContainer::Instance()->IsTutorialPlaying())
        engine::After(openCloseDuration, engine::Bind(this, [] {
            constexpr std::uint32_t opened = 3401018305;
            TutorialManager::Instance()->OnLogicEvent(opened);
        }));
}

void SkillSelectWindow::OnFrame() {
    if (!skills.empty()) scrollList->UpdateLogic();
}

void SkillSelectWindow::OnPush(int index) {
    if (isOpenPressUpWindow) return ClosePressUpWindow();
    if (skills.empty()) return;
    const SkillData skill = skills[static_cast<std::size_t>(index)];
    std::exchange(skills, {});  // one choice
    callback(skill);
    Close(false);
}

void SkillSelectWindow::OpenPressUpWindow(int index, const engine::SceneObject* cell) {
    if (skills.empty()) return;
    const BattleActionButtonData& skill = *skills[static_cast<std::size_t>(index)];
    pressUpWindow->SetSkillUI(*bsm->TableContainer(), skill.Id, static_cast<std::uint32_t>(skill.Level), cacheIconSSO);
    pressUpWindow->SlipWidthPostion(cell, bgRect->Size().x);
    pressUpWindow->Open();
    isOpenPressUpWindow = true;
}
void SkillSelectWindow::ClosePressUpWindow() {
    if (std::exchange(isOpenPressUpWindow, false)) pressUpWindow->Close();
}
