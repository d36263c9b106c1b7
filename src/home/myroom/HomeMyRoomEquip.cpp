#include "home/myroom/HomeMyRoomEquip.h"

#include "battle/players/PlayerAvatarData.h"
#include "engine/Assets.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/HomeMyRoomEquipParts.h"
#include "home/myroom/SubEquipManager.h"
#include "home/town/FunctionRestrictionManager.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/LockedFeature.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeUIController.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeMyRoomEquip", HomeMyRoomEquip)

using Ostravins::DeckManager, Ostravins::EquipGroup, Ostravins::EquipParts, Ostravins::GameSound,
    Ostravins::OstravinsSystemUtil;
using FuncType = FunctionRestrictionManager::FuncType;

namespace {

constexpr engine::Color Grey{0.5f, 0.5f, 0.5f, 1}, White{1, 1, 1, 1};

EquipParts PartsOf(std::size_t index) { return static_cast<EquipParts>(index); }

void PlaySound(std::uint32_t id) {
    if (auto* player = GameSound::FindSoundPlayer(GameSound::PlayerType::Common)) player->Request(id);
}

}  // namespace

void HomeMyRoomEquip::SetTemplates(TemplatePtr equipmentIcon, TemplatePtr skillRuneIcon) {
    EquipmentIconResource = std::move(equipmentIcon);
    SkillRuneIconResource = std::move(skillRuneIcon);
}

void HomeMyRoomEquip::Init(SceneHome* homeScene) {
    home = homeScene;
    uiGroup = home->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>();
    SetHeaderProfileActive();
    const auto* functions = home->FunctionRestrictionManager();
    DeckManager& decks = *home->DeckManager();
    isHacesEnabled = !decks.GetCurrentDeck().IsHideHacs();
    if (std::exchange(isChangedHacs, false)) decks.SetHacsEnable(isHacesEnabled = true);

    SetEquipmentData();
    SetAccessoryButton();
    isShowUI = true;
    InitMovingUIPos(0);
    SetDisp(0);
    if (decks.IsAvatarUpdate()) {
        CreateDeckModelData();
        decks.ResetAvatarUpdate();
    }
    if (uiGroup) uiGroup->SetSimpleStatusUI(true);

    runeSetButton->SetButtonText(MessageText("Msg_MyRoom_10015000"));
    runeSetButton->Setup(engine::Bind(this, [this] {
        OstravinsSystemUtil::TutorialTips(Ostravins::TipsGuideCategory::Rune, *home->TableContainer());
        SetIsDispType(false);
        SetDisp(actionDuration);
    }));
    SetRuneButtonLock(!functions->IsReleaseFunction(FuncType::RuneEquip));

    engine::List<Ostravins::WebApi::Container::DeckSrune> all{};
    Ostravins::Database::ClientDatabase::MyAccount()->GetDeckSrunes(all);
    isSetSruneCheck = !decks.IsRuneResetAll() && std::ranges::any_of(all, [&](const auto& slot) {
        return slot.jID != decks.Job().jID && (slot.sr1 > 0 || slot.sr2 > 0 || slot.sr3 > 0);
    });
    runeResetAllButton->SetButtonText(MessageText("Msg_MyRoom_10016202"));
    runeResetAllButton->Setup(engine::Bind(this, [this] {
        AskRuneReset("Msg_MyRoom_10016703", engine::Bind(this, [this] {
                         home->DeckManager()->ResetDeckEquipSrune();
                         isSetSruneCheck = false;
                         ShowChangedRunes();
                     }));
    }));
    SetRuneResetAllButton();
    SetSubEquipButtonLock(!functions->IsReleaseFunction(FuncType::SubEquip));
    SetSideInStartPosition();
}

void HomeMyRoomEquip::SetRuneButtonLock(bool isLock) {
    ButtonActive(runeSetButton, !isLock);
    LockedFeature::Set(runeSetButton, LockedFeature::FuncType::RuneEquip, isLock);
    runeSetLockImage->Object()->SetActive(isLock);
}

void HomeMyRoomEquip::Finish(SceneHome*) {
    SetOriginalPosition();
    Object()->SetActive(false);
}

// --- what is worn

bool HomeMyRoomEquip::IsNotEquipped(EquipParts parts) const {
    const DeckManager& decks = *home->DeckManager();
    return parts == EquipParts::LeftHand &&
           (decks.IsTwoHand() || OstravinsSystemUtil::IsLeftHandEquipCheck(*home->TableContainer(), decks.Job().jID));
}

void HomeMyRoomEquip::SetEquipmentData() {
    const HomeMyRoomEquipPartsActions actions{
        engine::Bind(this, [this](EquipParts parts) { ChangeEquipment(parts); }),
        engine::Bind(this, [this](EquipParts parts) { ResetEquipPartsSkillRune(parts); }),
        engine::Bind(this, [this] { ChangeHacsEnable(); })};
    for (std::size_t i = 0; i < equipments.size(); ++i)
        equipments[i]->Init(home, PartsOf(i), IsNotEquipped(PartsOf(i)), *EquipmentIconResource, *SkillRuneIconResource,
                            actions, isHacesEnabled);
}

void HomeMyRoomEquip::SetAccessoryButton() {
    const TableContainer& tables = *home->TableContainer();
    const DeckManager& decks = *home->DeckManager();
    Ostravins::Master::JobList row{};
    tables.GetJobList(decks.Job().jID, row);
    const auto openLevels = row.AccessorySlotOpenLevelValue(tables.JobAccessor());
    for (std::size_t i = 0; i < accessorys.size(); ++i) {
        const EquipParts parts = PartsOf(equipments.size() + i);
        accessorys[i]->Init(home, parts, decks.GetDeckEquipParts(static_cast<int>(parts)), false,
                            *EquipmentIconResource, engine::Bind(this, [this](EquipParts p) { ChangeEquipment(p); }),
                            decks.Job().jLV, i < openLevels.size() ? openLevels[i] : 0);
    }
}

void HomeMyRoomEquip::ChangeEquipment(EquipParts parts) {
    if (IsNotEquipped(parts) || !IsDispType()) return;
    const EquipGroup group =
        parts == EquipParts::RightHand ? EquipGroup::Weapon
        : parts >= EquipParts::Acc1    ? EquipGroup::Accessory
                                       : EquipGroup::Armor;
    home->ToMyRoomEquipSelect(Ostravins::EquipFuncType::ChangeEquip, parts, group,
                              home->DeckManager()->GetDeckEquipParts(static_cast<int>(parts)),
                              engine::Bind(this, &HomeMyRoomEquip::OnChangedEquipment));
}

void HomeMyRoomEquip::OnChangedEquipment(EquipParts parts) {
    if (parts == EquipParts::Head) isChangedHacs = true;
}

void HomeMyRoomEquip::ChangeHacsEnable() {
    isHacesEnabled = !isHacesEnabled;
    home->DeckManager()->SetHacsEnable(isHacesEnabled);
    CreateDeckModelData();
    equipments[static_cast<std::size_t>(EquipParts::Head)]->EquipPartsButton()->SetHacsChangeImage(isHacesEnabled);
}

void HomeMyRoomEquip::CreateDeckModelData() {
    constexpr std::uint32_t dressed = 1100040;
    const DeckManager& decks = *home->DeckManager();
    if (uiGroup)
        uiGroup->ShowAvatar(home->GetAvatarData(decks.Job(), decks.GetCurrentDeckEquip(), !isHacesEnabled),
                            engine::Bind(this, [] { PlaySound(dressed); }));
}

// --- the deck or its runes

void HomeMyRoomEquip::SetDisp(float duration) {
    using engine::Ease;
    const bool isDeck = IsDispType();
    if (!std::exchange(isShowUI, true)) InitMovingUIPos(duration);  // he had looked at himself
    SetHeaderTitleMsg(MessageText(isDeck ? "Msg_MyRoom_10013800" : "Msg_Public_10000800"));
    if (isDeck) CloseEquipPartsButton(duration);
    else OpenEquipPartsButton(duration);
    for (const auto& panel : equipments) panel->EquipPartsButton()->SetButtonEnable(isDeck);
    equipments[static_cast<std::size_t>(EquipParts::Head)]->EquipPartsButton()->HacsChangeBtnSetActive(isDeck);
    runeSetBtnMoveCtrl->MovePosition(isDeck ? 0 : 1, duration, isDeck ? Ease::OutQuad : Ease::InQuad);
    runeResetAllBtnMoveCtrl->MovePosition(isDeck ? 0 : 1, duration, isDeck ? Ease::InQuad : Ease::OutQuad);
    grayOutMask->Object()->SetActive(!isDeck);
    SetHeaderReturnActive(true);
}

void HomeMyRoomEquip::OpenEquipPartsButton(float duration) {
    for (const auto& panel : equipments) panel->OpenAddInfo(duration);
}
void HomeMyRoomEquip::CloseEquipPartsButton(float duration) {
    for (const auto& panel : equipments) panel->CloseAddInfo(duration);
}

void HomeMyRoomEquip::InitMovingUIPos(float duration) {
    const int place = uiGroup && uiGroup->IsChatUI() ? 1 : 0;
    runeSetBtnMoveCtrl->MovePosition(IsDispType() ? 0 : 1, duration, engine::Ease::Linear);
    equipRootMoveCtrl->MovePosition(place, duration, engine::Ease::Linear);
    rightUiRootMoveCtrl->MovePosition(place, duration, engine::Ease::Linear);
}

void HomeMyRoomEquip::MoveUIAction() {
    isShowUI = !isShowUI;
    SetHeaderReturnActive(isShowUI);
    if (isShowUI) return InitMovingUIPos(actionDuration);
    const float width = Object()->Size().x;
    runeSetBtnMoveCtrl->MovePosition(1, actionDuration, engine::Ease::OutQuad);
    for (UIMoveController* side : {equipRootMoveCtrl.Get(), rightUiRootMoveCtrl.Get()}) {
        const engine::Vec2 place = side->UIRect()->AnchoredPosition();
        side->MovePosition({place.x + (side == rightUiRootMoveCtrl ? width : -width), place.y, 0}, actionDuration,
                           engine::Ease::Linear);
    }
}

void HomeMyRoomEquip::AskRuneReset(const char* question, engine::Action reset) {
    home->Dialog()->OpenMessageDoubleDialogAfterCloseMessage(
        MessageText("Msg_MyRoom_10000100"), MessageText(question), MessageText("Msg_Public_10000200"), std::move(reset),
        MessageText("Msg_Public_10000300"), nullptr);
}

void HomeMyRoomEquip::ResetEquipPartsSkillRune(EquipParts parts) {
    static constexpr const char* questions[] = {
        "Msg_MyRoom_10016400", "Msg_MyRoom_10016500", "Msg_MyRoom_10016600", "Msg_MyRoom_10016700"};
    AskRuneReset(questions[static_cast<std::size_t>(parts)], engine::Bind(this, [this, parts] {
                     home->DeckManager()->ResetDeckEquipPartsSrune(parts);
                     ShowChangedRunes();
                 }));
}

void HomeMyRoomEquip::ShowChangedRunes() {
    SetEquipmentData();
    SetDisp(0);
    if (uiGroup) uiGroup->UpdateSimpleStatusParam(true);
    SetRuneResetAllButton();
}

void HomeMyRoomEquip::SetRuneResetAllButton() {
    bool isAny = isSetSruneCheck;
    for (int part = 0; part < DeckManager::runeParts; ++part) isAny |= home->DeckManager()->IsDeckUseSruneCheck(part);
    ButtonActive(runeResetAllButton, isAny);
}

void HomeMyRoomEquip::SetSubEquipButtonLock(bool isLock) {
    const Ostravins::SubEquipManager& subEquip = *home->DeckManager()->GetCurrentSubEquipManager();
    subEquipSetCount->SetText(GameMessageUtil::GetFractionMessage(
        std::to_string(subEquip.GetSubEquipped()), SubEquipMoleculeSize, std::to_string(subEquip.GetSubEquipAmount()),
        SubEquipDenominatorSize));
    subEquipSetCount->SetColor(isLock ? Grey : White);
    subEquipButton->Setup(engine::Bind(home, &SceneHome::ToMyRoomSubEquip));
    ButtonActive(subEquipButton, !isLock);
    LockedFeature::Set(subEquipButton, LockedFeature::FuncType::SubEquip, isLock);
    subEquipLockImage->Object()->SetActive(isLock);
}
