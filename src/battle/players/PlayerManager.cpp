#include "battle/players/PlayerManager.h"

#include "framework/AssetFileInfo.h"
#include "battle/actors/TimeLineData.h"
#include "battle/scene/BattleSceneManager.h"
#include "engine/Unbuilt.h"

PlayerManager::PlayerManager(BattleSceneManager& bsm) : bsm(&bsm) {}
PlayerManager::~PlayerManager() = default;

const std::vector<Quon::AssetFileInfo>& PlayerManager::AssetFileInfos() {
    static const std::vector<Quon::AssetFileInfo> files{
        {"character", "Assets/AssetBundle/Character/PlayerRootPrefab.prefab", engine::IsA<engine::Template>}};
    return files;
}
std::vector<Quon::AssetFileInfo> PlayerManager::GetTimeLineBundleInfos() {
    engine::Unbuilt();
    return {};
}
std::string PlayerManager::GetTimeLineAssetName(const std::string&) {
    engine::Unbuilt();
    return {};
}
void PlayerManager::Init(const LoadedAssetBundles&, const std::string&) { engine::Unbuilt(); }
void PlayerManager::UpdateLogic(RoomFrame) { engine::Unbuilt(); }
::Player* PlayerManager::CreatePlayer(std::uint32_t, std::unique_ptr<Ostravins::ActorParamContainer>,
                                      const PlayerAvatarData&, ::AvatarFactory&, std::uint8_t, engine::Vec3) {
    engine::Unbuilt();
    return nullptr;
}
void PlayerManager::RemoveActor(std::uint32_t) { engine::Unbuilt(); }
void PlayerManager::HideAllPlayer() { engine::Unbuilt(); }
void PlayerManager::OnResult(BattleResultType) { engine::Unbuilt(); }
void PlayerManager::ClearBossActionCount() { engine::Unbuilt(); }
void PlayerManager::HealAtHome(std::uint32_t) { engine::Unbuilt(); }
PlayerManager::TimeLinePtr PlayerManager::GetAttackTimeLineFlowData(std::uint32_t) const {
    engine::Unbuilt();
    return {};
}
PlayerManager::TimeLinePtr PlayerManager::GetSkillTimeLineFlowData(std::uint32_t) const {
    engine::Unbuilt();
    return {};
}
PlayerManager::TimeLinePtr PlayerManager::GetItemTimeLineFlowData(std::uint32_t) const {
    engine::Unbuilt();
    return {};
}
PlayerManager::TimeLinePtr PlayerManager::GetTimeLineFlowData(const TimeLineIndexData&) const {
    engine::Unbuilt();
    return {};
}
std::map<std::uint32_t, PlayerManager::TimeLinePtr> PlayerManager::GetAllSkillTimeLine() const {
    engine::Unbuilt();
    return {};
}
void PlayerManager::SkillCameraStart(::Player&, std::int16_t) { engine::Unbuilt(); }
void PlayerManager::SkillCameraFinish(::Player&) { engine::Unbuilt(); }
