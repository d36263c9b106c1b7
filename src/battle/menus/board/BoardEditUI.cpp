#include "battle/menus/board/BoardEditUI.h"

#include "app/AppDelegator.h"
#include "battle/menus/PressUpWindow.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Input.h"
#include "engine/List.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/Job.h"

REGISTER_TEMPLATE("UI/BoardEdit/BoardEdit2", BoardEditUI)

using ActionType = BattleActionButtonData::Type;

namespace {

constexpr engine::Vec2 parked{2000, 0};  // off the screen

/// Where a balloon at the finger stays within the screen.
Ostravins::PositionType BalloonPlace(engine::Vec2 finger) {
    using enum Ostravins::PositionType;
    constexpr float beside = 100, high = 200;
    if (finger.y > high) return finger.x > beside ? LeftBottom : finger.x < -beside ? RightBottom : Bottom;
    return finger.x > beside ? LeftTop : finger.x < -beside ? RightTop : Top;
}

}  // namespace

void BoardEditUI::Init() {
    decideButton->Setup(engine::Bind(this, &BoardEditUI::OnPushDecideButton));
    skillArea->Init();
    pressupWindow =
        OstravinsBattleUtil::InstantiateObj<PressUpWindow>("UI/Home/PressUpWindow", dragItem->Object(), false);
    titleText->SetText(MessageText("Msg_MyRoom_10010100"));
    skillLabelText->SetText(MessageText("Msg_MyRoom_10010200"));
    itemLabelText->SetText(MessageText("Msg_MyRoom_10010300"));
    decideButton->SetButtonText(MessageText("Msg_MyRoom_10010400"));
}

void BoardEditUI::SetSpriteDatas(SpriteTable skillIcon, SpriteTable skillName, SpriteTable itemIcon) {
    skillSpriteScriptable = std::move(skillIcon);
    skillNameSpriteScriptable = std::move(skillName);
    itemSpriteScriptable = std::move(itemIcon);
}

void BoardEditUI::DataSetup(BattleActionButtonDatas skillList, BattleActionButtonDatas portableList,
                            const ShortCuts& shortCuts) {
    skillDatas = std::move(skillList);
    portableItemDatas = std::move(portableList);
    shortCutDatas = shortCuts;
}

void BoardEditUI::Open(BoardType type, CloseCallback callback) {
    boardType = type;
    closeCallback = std::move(callback);
    dragState = DragState::None;
    dragItem->Object()->SetAnchoredPosition(parked);
    rootObject->SetActive(true);
    maskObject->Object()->SetActive(true);
    const auto showDetail = engine::Bind(this, &BoardEditUI::OpenDetailWindow);
    skillArea->SetSkillIcons(skillDatas, skillSpriteScriptable, showDetail);
    itemArea->SetItemIcons(portableItemDatas, itemSpriteScriptable, showDetail);
    shortCutArea->SetShortCutIcons(*this, skillDatas, portableItemDatas, shortCutDatas);
    skillArea->CheckShortcut(shortCutArea->GetShortcutButtons());
    itemArea->CheckShortcut(shortCutArea->GetShortcutButtons());
}

void BoardEditUI::Close() {
    dragState = DragState::None;
    onDropIndex = dragSourceIndex = -1;
    rootObject->SetActive(false);
    maskObject->Object()->SetActive(false);
    closeCallback(GetAfterShortCutDatas());
}

void BoardEditUI::SetSeal(bool isActive) {
    skillArea->SetSeal(isActive);
    shortCutArea->SetSeal(isActive);
}
void BoardEditUI::SetSilence(bool isActive) {
    skillArea->SetSilence(isActive);
    shortCutArea->SetSilence(isActive);
}
void BoardEditUI::ChangeSeal() {
    skillArea->ChangeSeal();
    shortCutArea->ChangeSeal();
}

void BoardEditUI::SetImageAndMaterial(const BattleActionButtonData& data) {
    const auto read = [](const SpriteTable& table, const std::string& key, auto& sprite, auto& material) {
        sprite = nullptr;
        material = nullptr;
        if (table) table->GetSpriteAndMaterial(key, sprite, material);
    };
    const bool isItem = data.ActionType == ActionType::Item;
    read(isItem ? itemSpriteScriptable : skillSpriteScriptable, data.Image, image, imageMaterial);
    read(isItem ? nullptr : skillNameSpriteScriptable, data.NameImage, nameImage, nameMaterial);
}

void BoardEditUI::SetSkillInfo(BoardEditButton& editButton, const SkillButtonBase::Data& sourceData, float scale) {
    SetImageAndMaterial(*sourceData);
    editButton.SetSkillInfo(sourceData, true, image, imageMaterial, scale);
}

// --- reading and lifting

engine::Vec2 BoardEditUI::ConvertPositionToUIScreenPos() const {
    engine::Vec2 local{0, 0};
    engine::ScreenToRect(rootObject, engine::Input::MousePosition(), nullptr, local);
    return local;
}

void BoardEditUI::OnFrame() {
    if (dragState == DragState::ShortcutDrag) UpdateDragShortcutLogic();
    else if (dragState != DragState::None) UpdateDragLogic();
}

void BoardEditUI::OpenDetailWindow(BoardEditButton* button) {
    if (dragState != DragState::None || button->IsEmpty()) return;  // another finger
    const BattleActionButtonData& data = *button->SkillData();
    reserveDragItem = button;
    dragState = DragState::ShowDetail;
    prevDragTime = engine::Clock::Get().RealNow();
    skillArea->EnableScrollView(false);
    SetImageAndMaterial(data);
    if (data.ActionType == ActionType::Item) pressupWindow->SetBattleItemUI(image, imageMaterial, data.Name, data.Desc);
    else
        pressupWindow->SetSkillUI(
            *AppDelegator::Instance()->TableContainer(), data.Id, static_cast<std::uint32_t>(data.Level),
            Ostravins::SkillKind::Active, skillSpriteScriptable);
    dragItem->SetEmpty();
    dragItem->DisableNumText();
    dragItem->Object()->SetAnchoredPosition(ConvertPositionToUIScreenPos());
    pressupWindow->Open();
    pressupWindow->SetPosition(dragItem->Object(), BalloonPlace(ConvertPositionToUIScreenPos()));
}

void BoardEditUI::UpdateDragLogic() {
    constexpr double liftTime = 0.3;
    const bool isHeld = engine::Input::MouseDown(0);
    if (dragState == DragState::Drag) {
        if (!isHeld) return DragFinish();
        MoveDragItem();
        const float scale = onDropIndex >= 0 ? 1.66f : 1;
        return dragItem->Object()->SetLocalScale({scale, scale, 1});
    }
    if (!isHeld) {
        skillArea->EnableScrollView(true);
        dragState = DragState::None;
        pressupWindow->Close();
        dragItem->Object()->SetAnchoredPosition(parked);  // it would cover the button
    } else if ((engine::Clock::Get().RealNow() - prevDragTime).InSeconds() > liftTime) {
        DragStart();
    }
}

void BoardEditUI::UpdateDragShortcutLogic() {
    if (engine::Input::MouseDown(0)) MoveDragItem();
    else DragFinish();
}

void BoardEditUI::MoveDragItem() {
    const engine::Vec2 position = ConvertPositionToUIScreenPos();
    dragItem->Object()->SetAnchoredPosition(position);
    onDropIndex = shortCutArea->CheckOnDropIndexChanged(onDropIndex, position);
}

void BoardEditUI::DragStart() {
    if (!reserveDragItem->SkillData()->IsSetShortCut) SetDragItem(*reserveDragItem, false);
}

void BoardEditUI::DragShortCut(BoardEditButton* button) {
    if (dragState != DragState::None || button->IsEmpty()) return;
    dragSourceIndex = button->SkillData()->Index;
    SetDragItem(*button, true);
}

void BoardEditUI::SetDragItem(BoardEditButton& button, bool isShortCut) {
    dragSourceItem = &button;
    dragState = isShortCut ? DragState::ShortcutDrag : DragState::Drag;
    if (!isShortCut) {
        button.SetDragMode();
        skillArea->EnableScrollView(false);
    }
    SetSkillInfo(*dragItem, button.SkillData(), 1);
    dragItem->Object()->SetLocalScale({1, 1, 1});
    if (button.SkillData()->ActionType == ActionType::Item) dragItem->UpdateNumText();
    else dragItem->DisableNumText();
}

// --- dropping

void BoardEditUI::DragFinish() {
    dragItem->Object()->SetAnchoredPosition(parked);
    if (dragState == DragState::Drag) DropAction();
    else shortCutArea->SwapShortCut(*this, onDropIndex, dragSourceIndex);
    if (onDropIndex >= 0) shortCutArea->CheckOnDropIndexChanged(onDropIndex, parked);  // no longer grey
    dragState = DragState::None;
    onDropIndex = dragSourceIndex = -1;
}

void BoardEditUI::DropAction() {
    skillArea->EnableScrollView(true);
    pressupWindow->Close();
    if (onDropIndex < 0) return dragSourceItem->SetNoDragMode();
    if (const auto& before = shortCutArea->GetShortCutDataByIndex(onDropIndex)) {
        if (before->ActionType == ActionType::Item) itemArea->UnsetShortcut(*before);
        else skillArea->UnsetShortcut(*before);
    }
    shortCutArea->SetData(*this, dragItem->SkillData(), onDropIndex);
    dragSourceItem->SetShortCut();
}

// --- the end

void BoardEditUI::OnPushDecideButton() {
    if (boardType == BoardType::Battle) Close();
    else Save();
}

void BoardEditUI::Save() {
    using Ostravins::WebApi::Job::JobSetLauncherResponse;
    using Kind = BattleActionButtonType;
    constexpr std::size_t count = BattleActionDatas::ShortCutNum;
    engine::List<std::uint32_t> type(count), sID(count), iID(count);
    engine::List<std::int64_t> eAid(count), srAid(count);
    for (std::size_t i = 0; i < count; ++i) {
        const BattleActionShortCutData& shortCut = GetAfterShortCutDatas()[i];
        if (shortCut.Id == 0) continue;
        type[i] = shortCut.ActionTypeId;
        (shortCut.ActionTypeId == Kind::Item ? iID : sID)[i] = shortCut.Id;
        if (shortCut.ActionTypeId == Kind::RuneSkill) srAid[i] = shortCut.SourceId;
        else if (shortCut.ActionTypeId <= Kind::AccessorySkill) eAid[i] = shortCut.SourceId;
    }
    saving.SendAndStore<JobSetLauncherResponse>(
        this,
        [&](auto received, auto failed) {
            Ostravins::WebApi::Job::SetLauncher(type, sID, iID, eAid, srAid, received, failed);
        },
        [this](const JobSetLauncherResponse* answer) {
            if (!answer) return;  // what isn't saved can be tried again
            Close();
        },
        nullptr, InputMask::LockType::NoneImage);
}
