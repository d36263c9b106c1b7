// In a battle: opens the running quest to others.

#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/players/RoomMembers.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Clock.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/QuestData.h"
#include "realtime/OstravinsSocket.h"
#include "social/party/HomeQuestPartyRecruit.h"
#include "social/party/PartyRecruitPlayerInfo.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/HomeUIDialog.h"

namespace {

constexpr auto dispatch = static_cast<std::uint32_t>(Ostravins::RecruitCondition::Dispatch);

Ostravins::Relay::OstravinsSocket* JoinedRoom() {
    auto* client = dynamic_cast<Ostravins::Relay::OstravinsSocket*>(Quon::Sys::RelayManager::Client());
    return client && client->HasPlace() ? client : nullptr;
}

}  // namespace

void HomeQuestPartyRecruit::Init(BattleSceneManager* hub, engine::Action recruitCallback) {
    bsm = hub;
    Object()->SetActive(false);
    uiDialog = CommonUI::Instance()->Dialog();
    SetIsCreateRoom(false);
    SetPopUpRec({});
    isFirstOpen = true;
    blackBoard->Object()->SetActive(true);
    SetWindow(false);
    ToggleReset();  // who came alone has asked for nobody yet
    RecReset();
    roomId = OstravinsSharedUtil::GetRoomIdFromRoomName(bsm->RoomName());
    toQuest = engine::Bind(this, [this, recruitCallback] {
        if (!bsm->CheckQuestRecruitable()) return CloseInBattle();
        ToQuest(static_cast<std::uint32_t>(condition) | dispatch,
                engine::Bind(this, [this, recruitCallback](const RecruitInfo& sent) {
                    CloseInBattle();
                    bsm->BattleUI()->OpenOneButtonWindow(
                        MessageText("Msg_Battle_10012200"), MessageText("Msg_Public_10000100"), recruitCallback,
                        MessageText("Msg_Battle_10012100"), true);
                    if (auto* room = JoinedRoom()) room->SendRecruit(sent);
                }));
    });
}

void HomeQuestPartyRecruit::Open() {
    RecruitInfo said = PopUpRec();
    if (const auto* room = JoinedRoom(); room && std::exchange(isFirstOpen, false)) room->GetRecruit(said);
    said.condition &= ~dispatch;
    if (!said.jobs.empty()) PopUpRecruit(said);
    TableContainer* tables = bsm->TableContainer();
    quest = QuestData::CreateQuestData(
        BattleDataContainer::QuestId, *tables,
        static_cast<std::uint32_t>((bsm->QuestEndTime() - engine::TicksAtUnixEpoch) / engine::TicksPerSecond));

    CommonUIHeader* header = CommonUI::Instance()->CommonHeader();
    header->SetReturnButtonAction(engine::Bind(this, &HomeQuestPartyRecruit::OnBackKey));
    header->SetTitleActive(true, CommonHeaderTitle_TitleType::Normal);
    header->Title()->SetText(MessageText("Msg_Guild_10000800"));
    header->SetReturnButtonActive(true);
    header->SetOriginalPosition();
    Setup(tables, bsm->BattleUI()->GetIconScriptable(BattleUI::AssetType::JobIcon),
          engine::Bind(this, &HomeQuestPartyRecruit::CloseInBattle), true, true);
    overBattle =
        ::OpenWindow(Object(), engine::Bind(this, &HomeQuestPartyRecruit::OnBackKey),
                     engine::Bind(this, &HomeQuestPartyRecruit::CloseInBattle), ::OpenWindow::Layer::BelowHeader);
    InObjects(nullptr);
    ShowQuestMembers();
}

void HomeQuestPartyRecruit::CloseInBattle() {
    overBattle.Leave();
    CommonUIHeader* header = CommonUI::Instance()->CommonHeader();
    header->SetTitleActive(false, CommonHeaderTitle_TitleType::Normal);
    header->SetReturnButtonActive(false);
    Reset();
}

void HomeQuestPartyRecruit::ShowQuestMembers() {
    for (const auto& place : playersInfo) place->SetAnimActive(bsm->IsQuestRecruited());
    std::vector<const UserData*> members;
    for (const auto* member : bsm->PlayerManager()->GetActiveQuestMemberList()) members.push_back(&member->UserData());
    std::ranges::stable_sort(members, {}, [](const UserData* user) { return std::pair(user->tStart, user->slot); });
    ShowMembers(members);
}
