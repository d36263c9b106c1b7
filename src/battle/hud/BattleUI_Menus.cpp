// What the rest of the battle asks of single widgets: windows, map, palette and messages.

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "app/UserDataContainer.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/BattleGuideArrow.h"
#include "battle/hud/messages/EnemySkillMessageDraw.h"
#include "battle/hud/messages/BattleInstanceMessageController.h"
#include "battle/hud/messages/BattleInstanceWindowController.h"
#include "battle/hud/messages/BattleMarker.h"
#include "battle/hud/messages/BattlePartyLifeUI.h"
#include "battle/hud/messages/BattleScreenTapAction.h"
#include "battle/hud/messages/BattleTimerUI.h"
#include "battle/hud/messages/BattleUIActionMsgManager.h"
#include "battle/hud/minimap/Minimap.h"
#include "battle/hud/missions/BattleMissionUI.h"
#include "battle/hud/palette/BattlePaletteManager.h"
#include "battle/hud/plates/BattleUISinglePlayerTarget.h"
#include "battle/menus/BattleMenuQuest.h"
#include "battle/menus/BattleMenuWorld.h"
#include "battle/menus/BattleTreasureWindow.h"
#include "battle/menus/SkillSelectWindow.h"
#include "battle/menus/board/BoardEditUI.h"
#include "battle/menus/buttons/SkillButton.h"
#include "battle/scene/BattleChatManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleTreasureManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/List.h"
#include "gameplay_common/MessageText.h"
#include "story/daily/DailyMissionManager.h"
#include "social/ChatManager.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "realtime/SocialMessages.h"
#include "ui/CustomVideoPlayer.h"
#include "ui/FlipButton.h"
#include "ui/UISafeAreaManager.h"
#include "webapi/PlayerRecords.h"
#include "webapi/SocialRecords.h"

// --- party, menus and windows

void BattleUI::MakeWindows(BattleSceneManager& bsm) {
    boardEditUI = OstravinsBattleUtil::InstantiateUIObj<BoardEditUI>("UI/BoardEdit/BoardEdit2", Object(), true);
    boardEditUI->Init();
    boardEditUI->SetSpriteDatas(GetIconScriptable(AssetType::SkillIcon), GetIconScriptable(AssetType::SkillName),
                                GetIconScriptable(AssetType::ItemIcon));
    boardEditUI->Close();
    const auto make = [&]<class T>(engine::Ref<T>& window, const char* resource) {
        window = OstravinsBattleUtil::InstantiateUIObj<T>(resource, windowRoot, true);
        window->Init(bsm);
    };
    make(treasureWindow, "UI/Battle/BattleTreasureWindow");
    make(treasureOrganizeWindow, "UI/Battle/BattleTreasureOrganizeWindow");
    make(skillSelectWindow, "UI/Battle/SkillSelectWindow");
    skillSelectWindow->SetSelectCallback(engine::Bind(this, &BattleUI::SetSkillInSlot));
    MakePartyWindows(bsm);
    if (IsWorldMode()) {
        auto* menu =
            OstravinsBattleUtil::InstantiateUIObj<BattleMenuWorld>("UI/Battle/BattleMenuWorld", windowRoot, true);
        menu->Init(bsm, BattleDataContainer::QuestId, GetIconScriptable(AssetType::WorldMapArea));
        battleMenu = menu;
        if (const auto* missions = bsm.DailyMissionManager()) {
            menu->SetupDailyMission(missions->MissionDataList());
            if (!BattleDataContainer::IsWorldRecovery)
                missionUIController->SetupMission(missions->MissionDataList(), false);
        }
    } else {
        auto* menu =
            OstravinsBattleUtil::InstantiateUIObj<BattleMenuQuest>("UI/Battle/BattleMenuQuest", windowRoot, true);
        menu->Init(bsm, BattleDataContainer::QuestId, GetIconScriptable(AssetType::MonsterIcon));
        battleMenu = menu;
        if (BattleDataContainer::battleType == Ostravins::BattleType::Quest) missionUIController->SetupGoal(bsm);
    }
}

void BattleUI::OpenBattleMenu() { battleMenu->Open(false, nullptr); }
bool BattleUI::IsOpenBattleMenu() const { return battleMenu && battleMenu->IsOpen(); }
void BattleUI::CloseBattleMenu() {
    if (battleMenu) battleMenu->Close(false);
}
void BattleUI::OpenTreasureWindow() { treasureWindow->Open(false, nullptr); }
void BattleUI::CloseTreasureWindow() {
    if (IsTreasureWindowOpen()) treasureWindow->Close(false);
}
bool BattleUI::IsTreasureWindowOpen() const { return treasureWindow && treasureWindow->IsOpen(); }
void BattleUI::OpenTreasureOrganizeWindow() {
    if (IsTreasureOrganizeWindowOpen()) return;
    treasureWindow->OnOverLimit();
    tapAction->OnPointerUp();  // the finger would walk on below the window
    treasureOrganizeWindow->Open(false, nullptr);
    RaisePartyWindows();  // it opened by itself, perhaps in the middle of something
}
bool BattleUI::IsTreasureOrganizeWindowOpen() const {
    return treasureOrganizeWindow && treasureOrganizeWindow->IsOpen();
}

/// A bag that is overfull keeps the mark as it was.
void BattleUI::UpdateTreasureLimitMark(BattleSceneManager& bsm) {
    const std::size_t rewards = bsm.BattleTreasureManager()->RewardList().size();
    const std::size_t limit = bsm.BattleDefine().TreasureLimit1;
    if (rewards <= limit) treasureLimitMark->Object()->SetActive(rewards == limit);
}
void BattleUI::OnGetTreasure(BattleSceneManager& bsm) {
    bagButton->OnUIEvent(Quon::UI::UIEventGetItem());
    UpdateTreasureLimitMark(bsm);
}

void BattleUI::OpenSkillSelectWindow(int slotIndex, std::span<const BattleActionShortCutData> skillShortCuts,
                                     const BattleActionButtonDatas& skillList, const SpriteTable&) {
    skillSelectWindow->Setup(slotIndex, skillShortCuts, skillList, GetIconScriptable(AssetType::SkillIcon));
    skillSelectWindow->Open(true, nullptr);
}
void BattleUI::CloseSkillSelectWindow() {
    if (skillSelectWindow && skillSelectWindow->IsOpen()) skillSelectWindow->Close(false);
}
void BattleUI::SetSkillInSlot(const std::shared_ptr<BattleActionButtonData>& data) {
    paletteManager->SetSkillInSlot(data);
}
void BattleUI::OnOptionWindowClose() {
    if (!chatManager) return;
    const AppDelegator* app = AppDelegator::Instance();
    const bool isWanted = app && app->ConfigInstance()->OptionChatUIVisibleIsOn();
    if (isWanted == chatManager->IsChatVisible()) return;
    if (isWanted) chatManager->ViewInputArea(false);
    else chatManager->HideInputArea();
}
void BattleUI::OpenSingleTarget(int ailmentAttribute, const std::string& spriteName, const std::string& skillName,
                                const std::string& skillDesc) {
    selectPlayerTarget->Open(
        engine::Bind(this,
                     [this](std::uint32_t actorId) {
                         if (paletteManager->OnChoiceTargetPlayerId(actorId) || !selectPlayerTarget->HasChoice())
                             CloseSingleTarget();
                     }),
        ailmentAttribute, spriteName, skillName, skillDesc);
}
void BattleUI::CloseSingleTarget() {
    if (!selectPlayerTarget->IsOpen()) return;
    paletteManager->OnCloseTargetSelect();
    selectPlayerTarget->Close();
}
void BattleUI::ClosePortableItem() { paletteManager->ClosePortableItem(); }

void BattleUI::SetButtonActive(bool active) {
    for (FlipButton* button : {menuButton.Get(), bagButton.Get(), mapButton.Get(), partyButton.Get()})
        SetButtonActive(button, active);
}
void BattleUI::SetButtonActive(FlipButton* btn, bool active) { OstravinsBattleUtil::SetButtonActive(*btn, active); }
void BattleUI::ActivateMenuButton() { SetButtonActive(menuButton, true); }
engine::Vec3 BattleUI::GetBagButtonPos() const { return bagButton->Object()->Position(); }

// --- map

bool BattleUI::MinimapLoadComlete() const { return minimap->IsLoadComplete(); }
bool BattleUI::MinimapInit() const { return minimap->IsInit(); }
void BattleUI::SetMapData(MapRoot* mapRoot, std::uint32_t minimapId, engine::Vec3 basePoint, std::uint8_t baseArea,
                          std::uint32_t baseMapId) {
    minimap->Init(
        IsWorldMode(), mapRoot, minimapId, basePoint, baseArea, baseMapId, engine::Bind(this, &BattleUI::OnMapOpen));
}
void BattleUI::OnMapOpen() {
    CloseBattleMenu();
    CloseTreasureWindow();
    ClosePartyWindow();
    if (!chatManager) return;
    chatManager->CloseSomething();
    chatManager->CloseInputArea();
}
void BattleUI::OpenMap() {
    if (minimap->MapState() == Minimap::MiniMapState::Mini) minimap->ChangeState(false, Minimap::MiniMapState::Full);
}
void BattleUI::CloseLargeMap() { minimap->Hide(); }
void BattleUI::ForceSetMiniMapState(Minimap_MiniMapState mapState) { minimap->ChangeState(true, mapState); }
int BattleUI::GetWorldMapComplate() const { return minimap->GetWorldMapComplete(); }
bool BattleUI::GetWorldMapPassData(std::vector<std::int64_t>& passData) {
    return minimap->GetWorldMapPassData(passData);
}

// --- palette and buildings

void BattleUI::ReadySkill(SkillButton* button) { button->ReadySkill(); }
void BattleUI::ReadyPaletteSlot(int slotIndex) { paletteManager->OnReadySkill(slotIndex); }
void BattleUI::ReadyPaletteItemSlot() { paletteManager->OnReadyItem(); }
void BattleUI::ReadyBuildingPaletteSlot(int slotIndex) {
    EnableBuildMarker();
    paletteManager->OnReadySkill(slotIndex);
}
void BattleUI::ExecuteSkill() {
    paletteManager->OnExecuteSkill();
    DisableBuildMarker();
}
void BattleUI::ExecuteReadyBuilding() { paletteManager->OnExecuteBuilding(); }
void BattleUI::CancelSkill() {
    paletteManager->OnCancelSkill();
    DisableBuildMarker();
}
void BattleUI::CancelBuilding() {
    paletteManager->OnCancelBuilding();
    DisableBuildMarker();
}
void BattleUI::ResetSkillCoolTimeAll() { paletteManager->ResetAllCoolTime(); }
void BattleUI::ResetPaletteManager() { paletteManager->OnReset(); }
void BattleUI::SetLearningSkill(std::span<const std::uint8_t> skillTypes, std::span<const std::uint32_t> skillIDs,
                                bool isRecovery) {
    paletteManager->SetLearningSkill(skillTypes, skillIDs, isRecovery);
}
void BattleUI::UpdateCoolTimeBuff(int skillPerValue, int magicPerValue, int buildingPerValue) {
    paletteManager->SetBuff(skillPerValue, magicPerValue, buildingPerValue);
}
void BattleUI::EnableBuildMarker() { buildMarker->Object()->SetActive(true); }
void BattleUI::DisableBuildMarker() { buildMarker->Object()->SetActive(false); }
void BattleUI::UpdateBuildMarker(engine::Vec3 pos, bool canBuild) {
    if (!buildMarker->Object()->IsActiveSelf()) return;
    buildMarker->SetSprite(canBuild ? BattleMarker::Type::AbleToBuild : BattleMarker::Type::UnableToBuild);
    buildMarker->UpdatePosition(pos.x, pos.y, pos.z);
}

// --- messages

void BattleUI::RegisterInstanceMessage(const std::string& message, engine::Action endCallback) {
    instanceMsgController->RegisterMessage(message, std::move(endCallback));
}
void BattleUI::RegisterFirstInstanceMessage(const std::string& message, engine::Action endCallback) {
    instanceMsgController->RegisterFirst(message, std::move(endCallback));
}
void BattleUI::RegisterInstanceSkillMsg(Ostravins::IconCategory category, std::uint32_t skillId,
                                        const std::string& message, engine::Action endCallback) {
    instanceMsgController->RegisterSkill(category, skillId, message, std::move(endCallback));
}
void BattleUI::RegisterInstanceJobMsg(std::uint32_t jobId, int genderId, const std::string& message,
                                      engine::Action endCallback) {
    instanceMsgController->RegisterJob(jobId, genderId, message, std::move(endCallback));
}
void BattleUI::StopInstanceMessage() { instanceMsgController->Stop(); }
void BattleUI::RegisterInstanceWindow(const InstanceWindowData& data) { instanceWndController->RegisterWindow(data); }
void BattleUI::StopInstanceWindow() { instanceWndController->Stop(); }
void BattleUI::RegisterCommonMessages(std::span<const std::string> messages, bool insertBlankAtTop) {
    actionMsgManager->RegisterMessage(messages, insertBlankAtTop);
}
void BattleUI::ShowEnemySkillMessage(const std::string& msg, std::int32_t dispTime, std::int32_t priority,
                                     std::int32_t msgType) {
    enemySkillMessageDraw->Draw(msg, static_cast<std::uint32_t>(dispTime), static_cast<std::uint8_t>(priority),
                                static_cast<std::uint8_t>(msgType));
}
void BattleUI::AddMessageChatLog(const std::shared_ptr<ChatManager_MessageData>& data) {
    if (chatManager) chatManager->AddMessageToLog(data);
}
void BattleUI::UpdateOwnChatMessage(Ostravins::ChatTargetType targetType, std::uint32_t messageId,
                                    const std::string& message) {
    if (chatManager) chatManager->UpdateOwnMessage(targetType, messageId, message);
}
void BattleUI::DisplayEventMessage(BattleSceneManager& bsm, NoticeEventType type,
                                   std::span<const std::int32_t> paramList) {
    Ostravins::Master::EnemyList enemy{};
    const auto& names = bsm.TableContainer()->EnemyNameAccessor();
    if (type != NoticeEventType::AppearSpcialEnemy || paramList.empty() || !names ||
        !bsm.TableContainer()->GetEnemyListData(static_cast<std::uint32_t>(paramList[0]), enemy))
        return;
    const std::string name = OstravinsAccessorUtil::GetMessage(enemy.MsgNameId, *names);
    if (name.empty()) return;
    bsm.BattleChatManager()->ReceiveEventMessage(
        bsm, MessageText("Msg_Battle_10028500"), MessageText("Msg_Battle_10028600", name));
}

// --- timer, lives, missions, tutorial, video

void BattleUI::SetTimer(std::int64_t endTime) { timer->SetTimer(endTime); }
void BattleUI::StartTimer() { timer->StartTimer(); }
void BattleUI::SetRemainSec(float time) { timer->SetRemainSec(time); }
void BattleUI::SetPartyLife(int max) {
    if (partyLifeUI) partyLifeUI->SetLife(max);
}
void BattleUI::OnDecreasePartyLife(int partyLife) {
    if (partyLifeUI) partyLifeUI->DecreaseLife(partyLife);
}
void BattleUI::ResetPartyLife() {
    if (partyLifeUI) partyLifeUI->ResetLife();
}
void BattleUI::ResetDailyMission(const DailyMissions& missionList, bool isAnim) {
    if (auto* menu = dynamic_cast<BattleMenuWorld*>(battleMenu.Get())) menu->ResetMission(missionList);
    missionUIController->SetupMission(missionList, isAnim);
}
void BattleUI::UpdateDailyMission(const DailyMissionManager_DailyMissionData& data) {
    auto* menu = dynamic_cast<BattleMenuWorld*>(battleMenu.Get());
    if (menu && !UserDataContainer::Instance()->IsTutorialBattle()) menu->UpdateMission(data);
    missionUIController->UpdateDailyMission(data);
}

void BattleUI::StartTutorialGuide(Transform playerTrans, engine::Vec3 destination) {
    if (!tutorialGuideArrow) {
        tutorialGuideArrow =
            OstravinsBattleUtil::InstantiateObj<BattleGuideArrow>("UI/Battle/BattleGuideArrow", nullptr, false);
        tutorialGuideArrow->Init();
    }
    tutorialGuideArrow->StartNavitate(playerTrans, destination);
}

void BattleUI::CreateVideoPlayer() {
    if (VideoPlayer()) return;
    SetVideoPlayer(OstravinsBattleUtil::InstantiateObj<CustomVideoPlayer>("UI/CustomVideoPlayer", Object(), true));
    VideoPlayer()->SetCamera(UICamera);
}
void BattleUI::DestroyVideoPlayer() {
    if (VideoPlayer()) engine::Destroy(VideoPlayer()->Object());
    SetVideoPlayer(nullptr);
}
void BattleUI::HideSafeAreaOutside() {
    if (safeArea) safeArea->Hide();
}
void BattleUI::ShowSafeAreaOutside() {
    if (safeArea) safeArea->Show();
}
