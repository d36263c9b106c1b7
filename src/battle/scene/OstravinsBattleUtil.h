#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "engine/Math.h"
#include "gameplay_common/GameSound.h"

class BattleUI;
class FlipButton;
class FriendMark;
class SpriteScriptableObject;
struct BattleActionButtonData;
struct BattleActionShortCutData;
struct PlayerManager_Member;
namespace engine {
class Camera;
class SceneObject;
}  // namespace engine
namespace Ostravins {
struct OstravinsBattleDefine;
enum class AttackAttribute : int;
enum class BattleType : int;
enum class RewardCategory : int;
enum class WeaponType : int;
}  // namespace Ostravins

/// Constants and small rules that battles share.
class OstravinsBattleUtil {
public:
    using Vec3 = engine::Vec3;
    using BattleType = Ostravins::BattleType;
    using WeaponType = Ostravins::WeaponType;
    enum class CameraType : int { Game, Demo, Clear };
    enum class BattleActionButtonType : int { Skill, Item, None };
    enum class EnemyStrengthType : int { Weak, Normal, Strong, Violent };
    enum class RelationType : int { Friend, VemoFriend, MyParty, OtherParty };  // the bits of a relation
    enum class WorldBattleState : int { Closed, Open, Unfinished };
    enum class QuestBattleState : int { Closed, Open, Unfinished };
    enum class ParalysiseEffectTrigger : std::uint32_t { Finish = 7, PlayNormal, PlayTall, PlayWide };
    enum class EnemySizeType : int { Normal, Tall, Wide };

    // Layers of bodies and triggers
    static constexpr int LayerDefault = 0, LayerPlayer = 8, LayerPlayerAttack = 9, LayerPlayerDefense = 10,
                         LayerEnemyZ = 11, LayerEnemyAttack = 12, LayerEnemyDefense = 13, LayerBuilding = 14,
                         LayerBuildingAttack = 15, LayerBuildingDefense = 16, LayerSMonster = 17,
                         LayerEnemyMoveOption = 22, LayerEnemyB = 23, LayerGimmick = 24, LayerGimmickDefense = 25,
                         LayerBuildingDestroyer = 27, LayerDummy = 28, LayerMapObstacle = 30, LyaerMapGround = 31;
    // Sets of them, a bit for each
    static constexpr std::uint32_t EnemyCheckLayer = 1u << LayerEnemyZ | 1u << LayerEnemyB;
    static constexpr std::uint32_t BuildingPutonCheckLayer =
        EnemyCheckLayer | 1u << LayerPlayer | 1u << LayerBuilding | 1u << LayerMapObstacle;
    static constexpr std::uint32_t PlayerPositionCheckLayer =
        EnemyCheckLayer | 1u << LayerDefault | 1u << LayerBuilding | 1u << LayerEnemyMoveOption;
    static constexpr std::uint32_t EnemySpawnCheckLayer =
        1u << LayerDefault | 1u << LayerPlayer | 1u << LayerEnemyZ | 1u << LayerBuilding | 1u << LayerSMonster |
        1u << LayerMapObstacle;
    static constexpr std::uint32_t BuildingPutonCheckMapLayer = 1u << LayerDefault,
                                   EnemySpawnCheckMapLayer = 1u << LayerDefault;

    static constexpr float TargetMarkerBaseScale = 1.2f, TargetMarkerMinScale = 0.5f;
    static constexpr std::uint32_t ParabolicBulletDefaultSpeed = 400, ParabolicBulletDefaultDistance = 10;
    static constexpr float EnemyMoveColliderHeight = 5, EnemyMoveColliderRadisuScale = 0.5f;
    static constexpr int BackAttackAngle = 90;
    static constexpr const char *UserNameColorCodeSolo = "#ffffff", *UserNameColorCodeMyParty = "#00ff00",
                                *UserNameColorCodeOtherParty = "#ffb43e", *UserNameColorCodeFriend = "#5cadff";
    static constexpr const char *BreakCode = "\r\n", *FriendMarkResourceName = "UI/FriendMark";
    static constexpr int ChatLogMaxNum = 100, ChatInputCharMax = 48;
    static constexpr std::uint32_t TreasureBoxOpenEffectId = 409, QuestClearBgmId = 3100080, QuestRetireBgmId = 3500160,
                                   QuestTimeOverBgmId = 3500160, QuestTimeOverSeId = 1600980,
                                   TutorialClearSeId = 1100710, LevelUpSoundReqId = 1600010,
                                   LearnSkillSoundReqId = 1601280, TutorialWorldId = 1;
    static constexpr float ReviveFlowBGMVolume = 0.5f, BattleCommonFadeTime = 0.5f;
    static constexpr int LobbyHeartBeatInterval = 3;                          // seconds
    static constexpr int RevivePlayerFrame = 150, TeleportPlayerFrame = 300;  // room frames
    static constexpr std::uint32_t StagingBossLevel = 1;
    static constexpr std::uint8_t StagingBossArea = 1, StagingBossTimeLineId = 255;
    static constexpr int FloatingObjBuffer1 = 1, FloatingObjBuffer2 = 2;
    static constexpr int QuestPlayerMax = 4, QuestZakoMaxAtOneArea = 7, QuestBossMax = 1, QuestBuildingMax = 9,
                         QuestSMonsterMax = 18, WorldPlayerMax = 9, WorldZakoMax = 12, WorldGGMax = 1;

    /// By an actor's size rank; what is beyond the table is meant in per cent.
    static float GetEffectAdjustScale(std::uint8_t scaleType);
    static float GetFollowCameraFocusAdjustScale(std::uint8_t scaleType);
    static bool IsBackAttack(Vec3, Vec3, Vec3) { return false; }
    /// The set of motions of what the hands hold: a weapon's type, or 7 for two weapons.
    static std::uint32_t GetMotionTypeFromWeaponType(WeaponType rightWeaponType, WeaponType leftWeaponType);
    static bool IsMatchButtonActionData(const BattleActionButtonData& buttonData,
                                        const BattleActionShortCutData& shortCutData);
    static bool IsMatchButtonActionData(const BattleActionShortCutData& a, const BattleActionShortCutData& b);
    /// How strong an enemy is for a player, by their levels.
    static EnemyStrengthType GetStrengthType(int baseLevel, int targetLevel);
    /// First amount, growth, wait and interval; fewer when the battle has none.
    static std::span<const std::uint16_t> GetAutoHealParams(const Ostravins::OstravinsBattleDefine& battleDefine,
                                                            bool isBasePoint, BattleType battleType);
    static std::int64_t GetContinueFlowLimitTime(const Ostravins::OstravinsBattleDefine& battleDefine,
                                                 BattleType battleType);

    static void GetRelationFromFlag(std::uint16_t relation, bool& isFriend, bool& isVemoFriend, bool& isMyParty,
                                    bool& isOtherParty);
    static std::uint16_t GetRelationFlag(bool isFriend, bool isVemoFriend, bool isMyParty, bool isOtherParty);
    static std::uint16_t GetRelationFlag(const PlayerManager_Member& myUserInfo, const PlayerManager_Member& userInfo);
    static engine::Color GetUserNameColor(std::uint16_t relation);
    static std::string GetUserNameByRelation(const std::string& name, std::uint16_t relation);

    static void SetButtonActive(FlipButton& button, bool isActive);
    static std::string GetEnemyTimeLineFileName(std::uint32_t id);
    static FriendMark* CreateFriendMark(engine::SceneObject* parent);
    static void PlaySE(std::uint32_t id, Ostravins::GameSound::PlayerType type);
    /// Within the view, depth included.
    static bool CheckInCamera(const engine::Camera& camera, Vec3 position);
    static std::uint32_t GetEffectTrigger(Ostravins::AttackAttribute attribute) {
        return static_cast<std::uint32_t>(attribute);
    }
    /// Only the six elements have one.
    static std::uint32_t GetKickTriggerNoFromAttackAttribute(Ostravins::AttackAttribute attackAttribute);
    static std::shared_ptr<SpriteScriptableObject> GetRewardIconScriptable(const BattleUI& battleUI,
                                                                           Ostravins::RewardCategory category);
    /// Of the drop bonus in percent, 0 to 5; what is beyond the table counts as 0.
    static int GetDropBonusRank(float rate);

    /// A new instance of a built-in template, at its parent's place.
    template <class T>
    static T* InstantiateObj(const std::string& resourceName, engine::SceneObject* parent, bool isActive) {
        return ComponentOf<T>(Place(Resource(resourceName), parent, isActive));
    }
    template <class T>
    static T* InstantiateObj(const engine::SceneObject* prefab, engine::SceneObject* parent, bool isActive) {
        return ComponentOf<T>(Place(prefab, parent, isActive));
    }
    /// The same, filling its parent; it is shown as the template is.
    template <class T>
    static T* InstantiateUIObj(const std::string& resourceName, engine::SceneObject* parent, bool) {
        return ComponentOf<T>(Stretch(Resource(resourceName), parent));
    }
    template <class T>
    static T* InstantiateUIObj(const engine::SceneObject* prefab, engine::SceneObject* parent, bool) {
        return ComponentOf<T>(Stretch(prefab, parent));
    }

private:
    template <class T>
    static T* ComponentOf(auto* object) {
        return object ? object->template Get<T>() : nullptr;
    }
    static const engine::SceneObject* Resource(const std::string& name);
    static engine::SceneObject* Place(const engine::SceneObject* prefab, engine::SceneObject* parent, bool isActive);
    static engine::SceneObject* Stretch(const engine::SceneObject* prefab, engine::SceneObject* parent);
};
