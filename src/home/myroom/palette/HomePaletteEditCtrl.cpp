/*
 * Runs the screen where the player fills four skill slots and four item slots. HandOver reads both
 * sets from the account and gives them to the view. A tap on a slot opens the list of candidates,
 * which leaves its choice in changingSelectId; OnResumeStart then applies it and redraws, and the
 * sound waits for the end of the enter animation. Edits stay in the slot arrays until the exit
 * sends all four slots at once.
 */
#include "home/myroom/palette/HomePaletteEditCtrl.h"

#include "app/AppDelegator.h"
#include "engine/Assets.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/HomeItemDetailPopup.h"
#include "gameplay_common/ItemCategory.h"
#include "home/myroom/palette/HomePaletteEdit.h"
#include "home/myroom/palette/HomePaletteSelectList.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Job.h"

using Ostravins::GameSound;
using namespace Ostravins::WebApi::Job;

namespace {
constexpr const char* ItemDetailResourceName = "HomeItemDetailPopup";
constexpr std::uint32_t changeSlotSeRequestId = 1100090;
}  // namespace

HomePaletteEditCtrl::HomePaletteEditCtrl()
    : HomeScreenCtrl({.MainUI = "HomePaletteEdit",
                      .BgState = BgStateOfEntry,
                      .Title = "Msg_MyRoom_10017400",
                      .Mask = MaskType::Alpha60,
                      .Templates = {ItemDetailResourceName}}) {}

// CallSetLauncherBag clears isChanged, so a screen that saved on its normal exit sends nothing
// more from here. town is set in HandOver, so a screen that was never shown has nothing to send.
HomePaletteEditCtrl::~HomePaletteEditCtrl() {
    // Dropped while the list of candidates was in front: no other operation runs then.
    if (isChanged && town) CallSetLauncherBag(false);
}

void HomePaletteEditCtrl::SetViewType(ViewType value) {
    viewType = value;
    // The lobby view has its own close button instead, switched on in HandOver.
    headerSetting->ReturnActive = viewType == ViewType::MyRoom;
}

void HomePaletteEditCtrl::HandOver(HomePaletteEdit& ui) {
    town = Home();
    const DBMyAccount& account = *Ostravins::Database::ClientDatabase::MyAccount();
    SetupSkillData(account);
    SetupItemData(account);
    ui.SetController(this);
    ui.SetupSkillView(skillSlotDatas);
    ui.SetupItemView(itemSlotDatas);
    ui.SetCloseButton(viewType == ViewType::Lobby, engine::Bind(this, &HomePaletteEditCtrl::OkButtonAction));
    // The popup is made once and stays hidden until a long press; a further HandOver keeps the one
    // it has.
    if (itemDetailPopup) return;
    itemDetailPopup = Template(ItemDetailResourceName)->Make<HomeItemDetailPopup>(ui.DialogRoot());
    itemDetailPopup->Object()->SetActive(false);
}

void HomePaletteEditCtrl::OkButtonAction() { OnBackKey(); }

// --- slots

void HomePaletteEditCtrl::OnClickSlot(TargetType targetType, std::size_t index) {
    // The answer comes back only in OnResumeStart, so the slot that asked is remembered here. The
    // id is reset to 0 so that leaving the list without a choice changes nothing.
    changingTargetType = targetType;
    changingSlotIndex = index;
    changingSelectId = 0;
    // The callback borrows the two parameters by reference, so it has to run before this method
    // returns.
    Home()->ToPaletteSelect(GetBgState(), [&](HomePaletteSelectListCtrl& list) {
        if (targetType == TargetType::Item) list.SetItemDatas(index, itemSlotDatas, repositoryItemDataList);
        else list.SetSkillDatas(index, skillSlotDatas, allSkillSlotDatas);
    });
}

void HomePaletteEditCtrl::OnLongPress(TargetType targetType, std::size_t index) {
    if (targetType == TargetType::Skill) {
        if (skillSlotDatas[index].ID != 0) OpenSkillDetailPopup(skillSlotDatas[index]);
    } else if (itemSlotDatas[index].ID != 0) {
        OpenItemDetailPopup(itemSlotDatas[index].ID);
    }
}

void HomePaletteEditCtrl::OpenSkillDetailPopup(const SkillSlotData& skill) {
    Home()->Dialog()->OpenSkillDetailDialog(
        *Home()->TableContainer(), Home()->SkillIconScriptable(), skill.ID, skill.SkillIconData.Level, nullptr, 0);
}
void HomePaletteEditCtrl::OpenItemDetailPopup(std::uint32_t id) {
    itemDetailPopup->SetItemDetail(
        id, *Home()->TableContainer(), Home()->ConsumptionIconScriptable(), Ostravins::ItemCategory::Battle, true, 0);
}

void HomePaletteEditCtrl::OnResumeStart() {
    HomeScreenCtrl::OnResumeStart();
    if (changingSelectId == 0) return;
    isPlayChangeSeRequest = changingTargetType == TargetType::Item ? ChangeItemSlot() : ChangeSkillSlot();
    // Added with |= because a later choice that changes nothing must not hide an earlier change
    // that still has to be saved.
    isChanged |= isPlayChangeSeRequest;
    MainUI()->SetupSkillView(skillSlotDatas);
    MainUI()->SetupItemView(itemSlotDatas);
}

void HomePaletteEditCtrl::OnEnterAnimateFinish() {
    // Reading the request also clears it, so each change sounds once.
    if (!std::exchange(isPlayChangeSeRequest, false)) return;
    if (auto* player = GameSound::FindSoundPlayer(GameSound::PlayerType::Common))
        player->Request(changeSlotSeRequestId);
}

// --- leaving

void HomePaletteEditCtrl::OnBackKey() {
    // The callback is taken out of its field before it is called, so coming back here from inside
    // it can't run it twice.
    std::exchange(onBackCallback, nullptr)();
    HomeScreenCtrl::OnBackKey();
}

void HomePaletteEditCtrl::OnExitAnimateStart() {
    HomeScreenCtrl::OnExitAnimateStart();
    if (itemDetailPopup) itemDetailPopup->Close();
    if (Status() == UIStatus::Inactive && viewType == ViewType::Lobby) UIManager->SetFrontLayerMaskType(MaskType::None);
}

// Sent on each exit, changed or not; OnExitConnecting then reports true while the answer is
// awaited.
void HomePaletteEditCtrl::OnExitConnectStart() { CallSetLauncherBag(true); }

void HomePaletteEditCtrl::CallSetLauncherBag(bool isWaitedFor) {
    // Index i means the same slot in all four lists. Empty slots are sent as zeros, so the others
    // keep their positions.
    engine::List<std::uint32_t> type(maxSlotCount), sID(maxSlotCount), iID(maxSlotCount);
    engine::List<std::int64_t> tAid(maxSlotCount);
    for (std::size_t i = 0; i < maxSlotCount; ++i) {
        type[i] = static_cast<std::uint32_t>(skillSlotDatas[i].TargetType);
        sID[i] = skillSlotDatas[i].ID;
        tAid[i] = skillSlotDatas[i].TargetID;
        iID[i] = itemSlotDatas[i].ID;
    }
    isChanged = false;
    // It borrows the local lists, so it has to be called before this method returns.
    const auto send = [&](auto received, auto failed) { SetLauncherBag(type, sID, tAid, iID, received, failed); };
    // saving is a member and needs a living screen; the destructor therefore takes the other
    // branch, which uses nothing of this object for the answer.
    if (isWaitedFor) saving.SendAndStore<JobSetLauncherBagResponse>(this, send, nullptr);
    else ServerCall::AskAndStore<JobSetLauncherBagResponse>(send);
}

void HomePaletteEditCtrl::OnDelete() {
    if (itemDetailPopup) engine::Destroy(itemDetailPopup->Object());
    itemDetailPopup = nullptr;
    HomeScreenCtrl::OnDelete();
}
