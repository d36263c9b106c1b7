#include "battle/hud/BattleUI.h"
#include "engine/List.h"
#include "engine/Unbuilt.h"
#include "webapi/PlayerRecords.h"
#include "webapi/SocialRecords.h"

using engine::Unbuilt;

void BattleUI::OpenPartyMenu() { Unbuilt(); }
void BattleUI::OpenPartyMemberMenu(engine::Action backCallback) {
    Unbuilt();
    backCallback();
}
bool BattleUI::IsOpenPartyWindow() const { return false; }
void BattleUI::BackPartyWindow() { Unbuilt(); }
void BattleUI::ClosePartyWindow() { Unbuilt(); }
void BattleUI::SwitchLayoutPartyMenu(const PlayerManager_UserInfo&) { Unbuilt(); }
void BattleUI::OpenBattleMenu() { Unbuilt(); }
bool BattleUI::IsOpenBattleMenu() const { return false; }
void BattleUI::CloseBattleMenu() { Unbuilt(); }
void BattleUI::OpenTreasureWindow() { Unbuilt(); }
void BattleUI::CloseTreasureWindow() { Unbuilt(); }
bool BattleUI::IsTreasureWindowOpen() const { return false; }
void BattleUI::OpenTreasureOrganizeWindow() { Unbuilt(); }
bool BattleUI::IsTreasureOrganizeWindowOpen() const { return false; }
void BattleUI::UpdateTreasureLimitMark(BattleSceneManager&) { Unbuilt(); }
void BattleUI::OnGetTreasure(BattleSceneManager&) { Unbuilt(); }
void BattleUI::OpenSkillSelectWindow(int, std::span<const BattleActionShortCutData>,
                                     const std::vector<std::shared_ptr<BattleActionButtonData>>&, const SpriteTable&) {
    Unbuilt();
}
void BattleUI::CloseSkillSelectWindow() { Unbuilt(); }
void BattleUI::SetSkillInSlot(const std::shared_ptr<BattleActionButtonData>&) { Unbuilt(); }
void BattleUI::OpenSearchPlayerView(BattleSearchPlayerView_ListType, engine::Action backCallback) {
    Unbuilt();
    backCallback();
}
void BattleUI::CloseSearchPlayerView() { Unbuilt(); }
void BattleUI::UpdateSearchPlayerView() { Unbuilt(); }
void BattleUI::OpenUserProfileWindow(const PlayerManager_UserInfo&, engine::Action closeCallbak) {
    Unbuilt();
    closeCallbak();
}
void BattleUI::OpenUserProfileWindow(std::uint32_t) { Unbuilt(); }
void BattleUI::OpenUserProfileWindow(const UserData&, const Medals&, engine::Action closeCallbak,
                                     engine::Callback<void(const UserData&)>) {
    Unbuilt();
    closeCallbak();
}
void BattleUI::OpenProfileFriendAction(const UserData&, const Medals&, Ostravins::BattleFriendActionType,
                                       engine::Callback<void(bool)> closeCallbak,
                                       engine::Callback<void(const UserData&)>) {
    Unbuilt();
    closeCallbak(false);
}
void BattleUI::OpenQuestRecruit(BattleSceneManager&) { Unbuilt(); }
void BattleUI::OpenOptionWindow(bool, engine::Action backCallback) {
    Unbuilt();
    backCallback();
}
void BattleUI::OnOptionWindowClose() { Unbuilt(); }
void BattleUI::OpenFriendList(Ostravins::FriendDispType, engine::Action closeCallback) {
    Unbuilt();
    closeCallback();
}
void BattleUI::CloseFriendList() { Unbuilt(); }
void BattleUI::OpenSingleTarget(int, const std::string&, const std::string&, const std::string&) { Unbuilt(); }
void BattleUI::CloseSingleTarget() { Unbuilt(); }
void BattleUI::ClosePortableItem() { Unbuilt(); }
void BattleUI::SetButtonActive(bool) { Unbuilt(); }
void BattleUI::SetButtonActive(FlipButton*, bool) { Unbuilt(); }
void BattleUI::ActivateMenuButton() { Unbuilt(); }
engine::Vec3 BattleUI::GetBagButtonPos() const {
    Unbuilt();
    return {0, 0, 0};
}
bool BattleUI::MinimapLoadComlete() const { return true; }
bool BattleUI::MinimapInit() const { return true; }
void BattleUI::SetMapData(MapRoot*, std::uint32_t, engine::Vec3, std::uint8_t, std::uint32_t) { Unbuilt(); }
void BattleUI::OnMapOpen() { Unbuilt(); }
void BattleUI::OpenMap() { Unbuilt(); }
void BattleUI::CloseLargeMap() { Unbuilt(); }
void BattleUI::ForceSetMiniMapState(Minimap_MiniMapState) { Unbuilt(); }
int BattleUI::GetWorldMapComplate() const {
    Unbuilt();
    return 0;
}
bool BattleUI::GetWorldMapPassData(std::vector<std::int64_t>&) {
    Unbuilt();
    return false;
}
void BattleUI::ReadySkill(SkillButton*) { Unbuilt(); }
void BattleUI::ReadyPaletteSlot(int) { Unbuilt(); }
void BattleUI::ReadyPaletteItemSlot() { Unbuilt(); }
void BattleUI::ReadyBuildingPaletteSlot(int) { Unbuilt(); }
void BattleUI::ExecuteSkill() { Unbuilt(); }
void BattleUI::ExecuteReadyBuilding() { Unbuilt(); }
void BattleUI::CancelSkill() { Unbuilt(); }
void BattleUI::CancelBuilding() { Unbuilt(); }
void BattleUI::ResetSkillCoolTimeAll() { Unbuilt(); }
void BattleUI::ResetPaletteManager() { Unbuilt(); }
void BattleUI::SetLearningSkill(std::span<const std::uint8_t>, std::span<const std::uint32_t>, bool) { Unbuilt(); }
void BattleUI::UpdateCoolTimeBuff(int, int, int) { Unbuilt(); }
void BattleUI::EnableBuildMarker() { Unbuilt(); }
void BattleUI::DisableBuildMarker() { Unbuilt(); }
void BattleUI::UpdateBuildMarker(engine::Vec3, bool) { Unbuilt(); }
void BattleUI::RegisterInstanceMessage(const std::string&, engine::Action endCallback) {
    Unbuilt();
    endCallback();
}
void BattleUI::RegisterInstanceSkillMsg(Ostravins::IconCategory, std::uint32_t, const std::string&,
                                        engine::Action endCallback) {
    Unbuilt();
    endCallback();
}
void BattleUI::RegisterInstanceJobMsg(std::uint32_t, int, const std::string&, engine::Action endCallback) {
    Unbuilt();
    endCallback();
}
void BattleUI::StopInstanceMessage() { Unbuilt(); }
void BattleUI::RegisterInstanceWindow(const InstanceWindowData&) { Unbuilt(); }
void BattleUI::StopInstanceWindow() { Unbuilt(); }
void BattleUI::RegisterCommonMessages(const std::vector<std::string>&, bool) { Unbuilt(); }
void BattleUI::ShowEnemySkillMessage(const std::string&, std::int32_t, std::int32_t, std::int32_t) { Unbuilt(); }
void BattleUI::AddMessageChatLog(const std::shared_ptr<ChatManager_MessageData>&) { Unbuilt(); }
void BattleUI::UpdateOwnChatMessage(Ostravins::ChatTargetType, std::uint32_t, const std::string&) { Unbuilt(); }
void BattleUI::DisplayEventMessage(BattleSceneManager&, NoticeEventType, std::span<const std::int32_t>) { Unbuilt(); }
void BattleUI::SetTimer(std::int64_t) { Unbuilt(); }
void BattleUI::StartTimer() { Unbuilt(); }
void BattleUI::SetRemainSec(float) { Unbuilt(); }
void BattleUI::SetPartyLife(int) { Unbuilt(); }
void BattleUI::OnDecreasePartyLife(int) { Unbuilt(); }
void BattleUI::ResetPartyLife() { Unbuilt(); }
void BattleUI::ResetDailyMission(const DailyMissions&, bool) { Unbuilt(); }
void BattleUI::UpdateDailyMission(const DailyMissionManager_DailyMissionData&) { Unbuilt(); }
void BattleUI::StartTutorialGuide(Transform, engine::Vec3) { Unbuilt(); }
void BattleUI::CreateVideoPlayer() { Unbuilt(); }
void BattleUI::DestroyVideoPlayer() { Unbuilt(); }
void BattleUI::HideSafeAreaOutside() { Unbuilt(); }
void BattleUI::ShowSafeAreaOutside() { Unbuilt(); }
