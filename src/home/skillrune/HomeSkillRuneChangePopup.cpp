#include "home/skillrune/HomeSkillRuneChangePopup.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/skillrune/SkillRuneListItem.h"
#include "home/town/SceneHome.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"

REGISTER_TEMPLATE("UI/Home/HomeSkillRuneSmallDetail", HomeSkillRuneSmallDetail)
REGISTER_TEMPLATE("UI/Home/HomeSkillRuneChangePopup", HomeSkillRuneChangePopup)

using Ostravins::DataCategory, Ostravins::OstravinsSystemUtil;

// --- one rune

void HomeSkillRuneSmallDetail::Setup(SceneHome* home, const SkillRune& rune, ChangeType changeType,
                                     const SkillRuneListItem* baseSkillRuneListItemObj) {
    SetChangeUI(changeType);
    if (!runeListItem) {
        engine::SceneObject* made = engine::Instantiate(baseSkillRuneListItemObj->Object(), iconRoot);
        runeListItem = made->Get<SkillRuneListItem>();
        made->Place() = {
            {0, 1}, {0, 1}, {0.5f, 0.5f}, made->SizeDelta() * engine::Vec2(0.5f, -0.5f), made->SizeDelta()};
        made->SetActive(true);
    }
    const TableContainer& tables = *home->TableContainer();
    Ostravins::Master::SkillRuneList row;
    tables.GetSkillRune(rune.iID, row);
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    OstravinsSystemUtil::GetIcon(home, Ostravins::IconCategory::SkillRune, rune.iID, sprite, material);
    runeListItem->SetRune(std::move(sprite), std::move(material), "", false, "");
    runeListItem->SetLock(rune.IsLock());
    runeListItem->SetEquipPartsUseMark(false, Ostravins::EquipParts::RightHand);
    runeListItem->SetEquipType(OstravinsSystemUtil::GetSkillRuneUseEquipName(row), false);
    runeName->SetText(OstravinsSystemUtil::GetDataName(
        tables, DataCategory::SkillRune, row.NameMsgID, Ostravins::MsgAttribute::Indent));
    runeDesc->SetText(OstravinsSystemUtil::GetDataDesc(tables, DataCategory::SkillRune, rune.iID));
}

void HomeSkillRuneSmallDetail::SetChangeUI(ChangeType type) {
    ChangeUIColor(type == ChangeType::Before ? UIColorType::Gray : UIColorType::Green);
    titleBg->SetActive(type != ChangeType::None);
    titleText->SetText(type == ChangeType::None
                           ? ""
                           : MessageText(type == ChangeType::Before ? "Msg_Public_10002700" : "Msg_Public_10002701"));
}

void HomeSkillRuneSmallDetail::ChangeUIColor(UIColorType type) {
    for (const auto& image : changeSpriteList) image->SetImageSprite(static_cast<int>(type));
    runeNameBg->SetImageSprite(static_cast<int>(type));
}

// --- the question

void HomeSkillRuneChangePopup::Init(const engine::Template& baseSkillRuneSmallDetailObj,
                                    SkillRuneListItem* baseSkillRuneListItem) {
    baseSkillRuneListItemObj = baseSkillRuneListItem;
    if (prevRuneSmallDetail) return;
    prevRuneSmallDetail = baseSkillRuneSmallDetailObj.Make<HomeSkillRuneSmallDetail>(panels->Object());
    nextRuneSmallDetail = baseSkillRuneSmallDetailObj.Make<HomeSkillRuneSmallDetail>(panels->Object());
    prevRuneSmallDetail->Object()->SetSiblingIndex(0);  // the arrow stands between them
}

void HomeSkillRuneChangePopup::Setup(SceneHome* homeScene, const SkillRune& prevRune, const SkillRune& nextRune,
                                     engine::Action okAction, engine::Action cancelAction) {
    using ChangeType = HomeSkillRuneSmallDetail::ChangeType;
    constexpr float heightOfOne = 414, heightOfTwo = 700;
    home = homeScene;
    okButton->Setup(
        engine::Bind(this, [this, nextRune, okAction, cancelAction] { Confirm(nextRune, okAction, cancelAction); }));
    const auto cancelled = engine::Bind(this, [this, cancelAction] { Close(cancelAction); });
    cancelButton->Setup(cancelled);
    cancel = cancelled;
    const bool hasPrev = prevRune.srAid > 0, hasNext = nextRune.srAid > 0, isReplacing = hasPrev && hasNext;
    okButton->SetButtonText(MessageText(isReplacing ? "Msg_MyRoom_10015700" : "Msg_Public_10000200"));
    cancelButton->SetButtonText(MessageText(isReplacing ? "Msg_Public_10008800" : "Msg_Public_10000300"));
    nextRuneSmallDetail->Object()->SetActive(isReplacing);
    arrow->Object()->SetActive(isReplacing);
    message->Object()->SetActive(!isReplacing);
    for (engine::SceneObject* part : {background->Object(), canvas->Object()})
        part->SetSizeDelta({part->SizeDelta().x, isReplacing ? heightOfTwo : heightOfOne});
    if (isReplacing) {
        prevRuneSmallDetail->Setup(home, prevRune, ChangeType::Before, baseSkillRuneListItemObj);
        nextRuneSmallDetail->Setup(home, nextRune, ChangeType::After, baseSkillRuneListItemObj);
        return;
    }
    prevRuneSmallDetail->Setup(home, hasNext ? nextRune : prevRune, ChangeType::None, baseSkillRuneListItemObj);
    message->SetText(MessageText(hasNext ? "Msg_MyRoom_10016301" : "Msg_MyRoom_10016302"));
}

void HomeSkillRuneChangePopup::Confirm(const SkillRune& nextRune, const engine::Action& okAction,
                                       const engine::Action& cancelAction) {
    Ostravins::Master::SkillRuneList row;
    const auto worn = home->DeckManager()->GetDeckEquipSruneIds();
    if (!home->TableContainer()->GetSkillRune(nextRune.iID, row) || row.OverlapPropriety == 0 ||
        !std::ranges::count(worn, nextRune.iID))
        return Close(okAction);
    const auto close = [this](const engine::Action& action) {
        return engine::Bind(this, [this, action] { Close(action); });
    };
    CommonUI::Instance()->SetFixedDialogRoot();
    CommonUI::Instance()->Dialog()->OpenMessageDoubleDialogAfterCloseMessage(
        MessageText("Msg_MyRoom_10016701"), MessageText("Msg_MyRoom_10016702"), MessageText("Msg_Public_10000200"),
        close(okAction), MessageText("Msg_Public_10000300"), close(cancelAction));
}

void HomeSkillRuneChangePopup::Open(engine::Action callback) {
    engine::Complete(fading);
    isOpen = true;
    open = OpenWindow(Object(), cancel);
    Object()->SetActive(true);
    background->Object()->SetActive(true);
    canvas->Object()->SetActive(true);
    canvas->alpha = 0;
    fading = engine::Play(engine::Fade(canvas, 1, tweenDuration).OnComplete(std::move(callback)));
}

void HomeSkillRuneChangePopup::Close(engine::Action callback) {
    if (!std::exchange(isOpen, false)) return;  // one answer for each question
    open.Leave();
    engine::Complete(fading);
    lock = InputMask::Lock(InputMask::LockType::NoneImage);  // nobody leaves before his choice holds
    fading = engine::Play(
        engine::Fade(canvas, 0, tweenDuration).OnComplete(engine::Bind(this, [this, callback = std::move(callback)] {
            Object()->SetActive(false);
            callback();
            lock.Release();
        })));
}
