/*
 * Fills the three button areas of the board editor, skills, items and shortcuts, and the window
 * with details. The areas share the marks for seals and shortcuts, which are worked out from the
 * data each button holds. During a drag, CheckOnDropIndexChanged tracks the slot under the finger
 * and SwapShortCut carries out the drop. Shortcut changes go through SetData, which keeps the
 * button and its record in afterShortCutDatas in step.
 */
#include "battle/menus/board/BoardEditAreas.h"

#include <algorithm>

#include "battle/menus/board/BoardEditUI.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "ui/SpriteScriptableObject.h"
#include "ui/UIScrollRectEx.h"

REGISTER_COMPONENT(BoardEditUISkillArea)
REGISTER_COMPONENT(BoardEditUIItemArea)
REGISTER_COMPONENT(BoardEditUIShortCutArea)
REGISTER_TEMPLATE("UI/Battle/BoardEditDetailWindow", BoardEditDetailWindow)

using ActionType = BattleActionButtonData::Type;

namespace {

void Draw(BoardEditButton& button, const SkillButtonBase::Data& data, const BoardEditUIArea::SpriteTable& sprites,
          float scale) {
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    // Without a sprite table the button still gets its data, only with an empty sprite and
    // material.
    if (sprites) sprites->GetSpriteAndMaterial(data->Image, sprite, material);
    button.SetSkillInfo(data, true, sprite, material, scale);
}

void ShowShortCut(BoardEditButton& button, bool isSet) {
    if (isSet) button.SetShortCut();
    else button.UnsetShortCut();
}

// Number and seal are cleared separately, so that nothing of the former content stays on a reused
// button.
void Empty(BoardEditButton& button) {
    button.SetEmpty();
    button.DisableNumText();
    button.SealInactivate();
}

}  // namespace

// --- what they share

bool BoardEditUIArea::IsBlocked(const BattleActionButtonData& data) const { return data.IsMagic ? isSilence : isSeal; }

void BoardEditUIArea::ShowSeal(BoardEditButton& button) const {
    const BattleActionButtonData* data = button.SkillData().get();
    // Only skills can be sealed; an item or a button without data has its seal taken off.
    if (data && data->ActionType == ActionType::Skill && IsBlocked(*data)) button.SealActivate();
    else button.SealInactivate();
}

void BoardEditUIArea::ChangeSeal() {
    for (const auto& button : AllButtons())
        if (!button->IsEmpty()) ShowSeal(*button);
}

// Works out the mark of each filled button anew by comparing Ids with the filled shortcut buttons.
// SetShortcut and UnsetShortcut change the mark for a single Id instead.
void BoardEditUIArea::CheckShortcut(Buttons shortCutButtons) {
    for (const auto& button : AllButtons()) {
        if (button->IsEmpty()) continue;
        ShowShortCut(*button, std::ranges::any_of(shortCutButtons, [&](const auto& shortCut) {
            return !shortCut->IsEmpty() && shortCut->SkillData()->Id == button->SkillData()->Id;
        }));
        ShowSeal(*button);
    }
}

void BoardEditUIArea::SetShortcut(const BattleActionButtonData& checkData) {
    for (const auto& button : AllButtons())
        if (!button->IsEmpty() && button->SkillData()->Id == checkData.Id) button->SetShortCut();
}
void BoardEditUIArea::UnsetShortcut(const BattleActionButtonData& checkData) {
    for (const auto& button : AllButtons())
        if (!button->IsEmpty() && button->SkillData()->Id == checkData.Id) button->UnsetShortCut();
}

// --- skills

void BoardEditUISkillArea::Init() { skillScrollView->horizontal = false; }
void BoardEditUISkillArea::EnableScrollView(bool isEnabled) { skillScrollView->SetEnabled(isEnabled); }

void BoardEditUISkillArea::SetSkillIcons(const BattleActionButtonDatas& skillDatas, const SpriteTable& sprites,
                                         const BoardEditButton::LongPressCallback& longPressCallback) {
    engine::SceneObject* grid = skillScrollView->content;
    // Buttons are only ever added. Surplus ones are emptied and hidden below, then used again when
    // the list grows.
    while (skillButtons.size() < skillDatas.size()) {
        auto* made =
            OstravinsBattleUtil::InstantiateObj<BoardEditButton>("UI/BoardEdit/BoardEditSkillButton2", grid, true);
        // Anchored to the top centre of the content, which is what the positions below count from.
        made->Object()->Place().anchorMin = made->Object()->Place().anchorMax = {0.5f, 1};
        skillButtons.push_back(made);
    }
    for (std::size_t i = 0; i < skillButtons.size(); ++i) {
        BoardEditButton& button = *skillButtons[i];
        button.Object()->SetActive(i < skillDatas.size());
        if (i >= skillDatas.size()) {
            Empty(button);
            continue;
        }
        const BattleActionButtonData& skill = *skillDatas[i];
        const int column = static_cast<int>(i) % SkillIconXNum, row = static_cast<int>(i) / SkillIconXNum;
        // The column numbered SkillIconXNum / 2 lies at x 0. Rows go downwards by their centres:
        // row 0 at half a height below the top, row 1 at one and a half.
        button.Object()->SetAnchoredPosition({(static_cast<float>(column) - SkillIconXNum / 2) * SkillIconWidth,
                                              -(static_cast<float>(row) + 0.5f) * SkillIconHeight});
        Draw(button, skillDatas[i], sprites, SkillIconAdjustScale);
        button.SetSkillLevel(skill.Level, skill.MaxLevel);
        ShowShortCut(button, skill.IsSetShortCut);
        ShowSeal(button);
        button.SetLongPressCallback(longPressCallback);
    }
    // The division drops the remainder and the added one covers a partly filled last row; an empty
    // list still gets one row of height.
    const auto rows = static_cast<float>(skillDatas.size() / SkillIconXNum + 1);
    grid->SetSize({grid->Size().x, rows * SkillIconHeight});
}

// --- items

void BoardEditUIItemArea::SetItemIcons(const BattleActionButtonDatas& itemDatas, const SpriteTable& sprites,
                                       const BoardEditButton::LongPressCallback& longPressCallback) {
    for (std::size_t i = 0; i < itemButtons.size(); ++i) {
        BoardEditButton& button = *itemButtons[i];
        // Items keep their places: with Ids 4, 0, 6 the first and third buttons show and the
        // second is hidden. Data beyond the last button is not drawn.
        const bool isThere = i < itemDatas.size() && itemDatas[i]->Id != 0;
        button.Object()->SetActive(isThere);
        if (!isThere) {
            Empty(button);
            continue;
        }
        Draw(button, itemDatas[i], sprites, ItemIconAjustScale);
        button.SetLongPressCallback(longPressCallback);
        ShowShortCut(button, itemDatas[i]->IsSetShortCut);
        button.UpdateNumText();
    }
}

// --- shortcuts

void BoardEditUIShortCutArea::SetShortCutIcons(BoardEditUI& rootUI, const BattleActionButtonDatas& skillList,
                                               const BattleActionButtonDatas& portableList,
                                               const ShortCuts& shortCutDatas) {
    for (std::size_t i = 0; i < shortCutButtons.size(); ++i) {
        // There must be an entry for each button.
        const BattleActionShortCutData& shortCut = shortCutDatas.at(i);
        const auto& list = shortCut.ActionType == ActionType::Skill ? skillList : portableList;
        // The index counts within the list picked by ActionType, so both lists must be in the
        // order it was recorded for. A negative one becomes huge and leaves the slot empty.
        const auto source = static_cast<std::size_t>(shortCut.IndexAtSourceList);
        shortCutButtons[i]->SetLongPressCallback(engine::Bind(&rootUI, &BoardEditUI::DragShortCut));
        SetData(rootUI, shortCut.Id != 0 && source < list.size() ? list[source] : nullptr, static_cast<int>(i));
    }
}

void BoardEditUIShortCutArea::SetData(BoardEditUI& rootUI, const SkillButtonBase::Data& sourceData, int index) {
    BoardEditButton& button = Button(index);
    BattleActionShortCutData& shortCut = afterShortCutDatas.at(static_cast<std::size_t>(index));
    // Reset first, so that an emptied slot leaves a blank record.
    shortCut = {};
    // Removes the grey that a drag may have left on the slot.
    button.UnsetGray();
    if (sourceData && sourceData->Id != 0) {
        shortCut.SetFromActionData(*sourceData);
        rootUI.SetSkillInfo(button, sourceData, 1);
        // Comes after SetSkillInfo, because the index is written into the data that the button now
        // holds.
        button.SkillData()->Index = index;
        if (sourceData->ActionType == ActionType::Item) button.UpdateNumText();
        else button.DisableNumText();
        ShowSeal(button);
    } else {
        Empty(button);
    }
}

void BoardEditUIShortCutArea::SwapShortCut(BoardEditUI& rootUI, int dropIndex, int sourceIndex) {
    // -1 is what CheckOnDropIndexChanged returns when there is no slot to drop on.
    if (dropIndex == -1 || dropIndex == sourceIndex) return;
    const auto copyOf = [](const SkillButtonBase::Data& data) {
        return data ? std::make_shared<BattleActionButtonData>(*data) : nullptr;
    };
    // Both are copied before either slot is written, and each slot gets an object of its own, so
    // the Index set by SetData does not reach the other. Dragging from slot 0 to an empty slot 2
    // puts the skill on 2 and empties 0.
    const auto dropped = copyOf(GetShortCutDataByIndex(dropIndex)),
               lifted = copyOf(GetShortCutDataByIndex(sourceIndex));
    SetData(rootUI, lifted, dropIndex);
    SetData(rootUI, dropped, sourceIndex);
}

int BoardEditUIShortCutArea::CheckOnDropIndexChanged(int prevIndex, engine::Vec2 checkPosition) {
    int found = -1;
    // Only a slot nearer than 100 counts. Distances of 120, 60 and 40 skip the first, take the
    // second and end with the third; on a tie the earlier slot stays.
    float nearest = 100;
    for (std::size_t i = 0; i < shortCutButtons.size(); ++i) {
        const float distance = engine::Length(shortCutButtons[i]->Object()->AnchoredPosition() - checkPosition);
        if (distance >= nearest) continue;
        nearest = distance;
        found = static_cast<int>(i);
    }
    if (found >= 0 && !Button(found).IsEmpty()) {
        const BattleActionButtonData& data = *Button(found).SkillData();
        // A sealed skill cannot be replaced by a drop, and the next nearest slot is not tried
        // instead.
        if (data.ActionType == ActionType::Skill && IsBlocked(data)) found = -1;
    }
    // The caller passes the last result back as prevIndex, so the grey moves only when the slot
    // changes.
    if (found == prevIndex) return found;
    if (found >= 0) Button(found).SetGray();
    if (prevIndex >= 0) Button(prevIndex).UnsetGray();
    return found;
}

// --- details

void BoardEditDetailWindow::Set(const engine::SpritePtr& imageSprite, const engine::MaterialPtr& imageMaterial,
                                const engine::SpritePtr& nameSprite, const engine::MaterialPtr& nameMaterial,
                                const std::string& desc) {
    image->SetSprite(imageSprite);
    image->material = imageMaterial;
    // Without a name picture the image is switched off, so that the former name does not stay
    // visible.
    nameImage->SetEnabled(nameSprite != nullptr);
    if (nameSprite) {
        nameImage->SetSprite(nameSprite);
        nameImage->material = nameMaterial;
        // Follows SetSprite, since the size is taken from the new sprite.
        nameImage->SetNativeSize();
    }
    descText->SetText(desc);
}
void BoardEditDetailWindow::Open(engine::Vec2 pos) {
    // Moved while still hidden, so it does not appear at its former place first.
    Move(pos);
    Object()->SetActive(true);
}
