#include "battle/scene/OstravinsBattleUtil.h"

#include <fmt/format.h>

#include <algorithm>

#include "battle/hud/BattleUI.h"
#include "battle/hud/palette/BattleActionButtonData.h"
#include "battle/players/RoomMembers.h"
#include "engine/Camera.h"
#include "engine/ColorCode.h"
#include "engine/SceneObject.h"
#include "engine/TemplateBuilder.h"
#include "gameplay_common/ActorType.h"
#include "gameplay_common/BattleType.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "social/FriendMark.h"
#include "ui/FlipButton.h"

namespace {

constexpr const char* EnemyTimeLineFileNameFormat = "TimeLine_E_{}";
// By size
constexpr std::array<float, 5> effectAdjustScales{1, 0.5f, 1.5f, 2, 2.5f};
constexpr std::array<float, 5> followCameraFocusAdjustScales{1, 0.5f, 1.25f, 1.5f, 1.75f};

float ScaleOf(const std::array<float, 5>& scales, std::uint8_t scaleType) {
    return scaleType < scales.size() ? scales[scaleType] : static_cast<float>(scaleType) / 100;
}

const char* ColorCodeOf(std::uint16_t relation) {
    using Util = OstravinsBattleUtil;
    bool isFriend = false, isVemoFriend = false, isMyParty = false, isOtherParty = false;
    Util::GetRelationFromFlag(relation, isFriend, isVemoFriend, isMyParty, isOtherParty);
    if (isMyParty) return Util::UserNameColorCodeMyParty;
    if (isOtherParty) return Util::UserNameColorCodeOtherParty;
    return isFriend || isVemoFriend ? Util::UserNameColorCodeFriend : Util::UserNameColorCodeSolo;
}

}  // namespace

float OstravinsBattleUtil::GetEffectAdjustScale(std::uint8_t scaleType) {
    return ScaleOf(effectAdjustScales, scaleType);
}

float OstravinsBattleUtil::GetFollowCameraFocusAdjustScale(std::uint8_t scaleType) {
    return ScaleOf(followCameraFocusAdjustScales, scaleType);
}

std::uint32_t OstravinsBattleUtil::GetMotionTypeFromWeaponType(WeaponType rightWeaponType, WeaponType leftWeaponType) {
    constexpr std::uint32_t TwoWeapons = 7;
    switch (leftWeaponType) {
        case WeaponType::None:
        case WeaponType::Shield: return static_cast<std::uint32_t>(rightWeaponType);
        case WeaponType::Bow: return static_cast<std::uint32_t>(WeaponType::Bow);
        default: return TwoWeapons;
    }
}

bool OstravinsBattleUtil::IsMatchButtonActionData(const BattleActionButtonData& buttonData,
                                                  const BattleActionShortCutData& shortCutData) {
    return buttonData.Id == shortCutData.Id && buttonData.ActionType == shortCutData.ActionType &&
           buttonData.ActionTypeId == shortCutData.ActionTypeId;
}

bool OstravinsBattleUtil::IsMatchButtonActionData(const BattleActionShortCutData& a,
                                                  const BattleActionShortCutData& b) {
    return a.Id == b.Id && a.ActionType == b.ActionType && a.ActionTypeId == b.ActionTypeId && a.SourceId == b.SourceId;
}

OstravinsBattleUtil::EnemyStrengthType OstravinsBattleUtil::GetStrengthType(int baseLevel, int targetLevel) {
    const int difference = baseLevel - targetLevel;
    if (difference >= 10) return EnemyStrengthType::Violent;
    if (difference >= 5) return EnemyStrengthType::Strong;
    return difference >= -4 ? EnemyStrengthType::Normal : EnemyStrengthType::Weak;
}

std::span<const std::uint16_t> OstravinsBattleUtil::GetAutoHealParams(
    const Ostravins::OstravinsBattleDefine& battleDefine, bool isBasePoint, BattleType battleType) {
    const auto& parameters =
        !isBasePoint                      ? battleDefine.AutoHealParamsDefault
        : battleType == BattleType::Quest ? battleDefine.AutoHealParamsQuestBase
                                          : battleDefine.AutoHealParamsWorldBase;
    return {parameters.begin(), parameters.end()};
}

std::int64_t OstravinsBattleUtil::GetContinueFlowLimitTime(const Ostravins::OstravinsBattleDefine& battleDefine,
                                                           BattleType battleType) {
    const auto& limits = battleDefine.ContinueFlowLimitTime;
    const auto index = static_cast<std::size_t>(battleType);
    return index < limits.size() ? limits[index] : 0;
}

void OstravinsBattleUtil::GetRelationFromFlag(std::uint16_t relation, bool& isFriend, bool& isVemoFriend,
                                              bool& isMyParty, bool& isOtherParty) {
    const auto has = [relation](RelationType type) { return (relation >> static_cast<int>(type) & 1) != 0; };
    isFriend = has(RelationType::Friend), isVemoFriend = has(RelationType::VemoFriend);
    isMyParty = has(RelationType::MyParty), isOtherParty = has(RelationType::OtherParty);
}

std::uint16_t OstravinsBattleUtil::GetRelationFlag(bool isFriend, bool isVemoFriend, bool isMyParty,
                                                   bool isOtherParty) {
    return static_cast<std::uint16_t>(
        isFriend << static_cast<int>(RelationType::Friend) |
        isVemoFriend << static_cast<int>(RelationType::VemoFriend) |
        isMyParty << static_cast<int>(RelationType::MyParty) |
        isOtherParty << static_cast<int>(RelationType::OtherParty));
}

std::uint16_t OstravinsBattleUtil::GetRelationFlag(const PlayerManager_Member& myUserInfo,
                                                   const PlayerManager_Member& userInfo) {
    const bool isInMine = userInfo.IsWith(myUserInfo);
    return GetRelationFlag(IsFriend(userInfo.ViewerId), false, isInMine, userInfo.PartyId() != 0 && !isInMine);
}

engine::Color OstravinsBattleUtil::GetUserNameColor(std::uint16_t relation) {
    engine::Color color = engine::White;
    engine::ParseColorCode(ColorCodeOf(relation), color);
    return color;
}

std::string OstravinsBattleUtil::GetUserNameByRelation(const std::string& name, std::uint16_t relation) {
    // Players choose their names: tags in them must not change the rest of the text.
    return fmt::format(
        "<color={}>{}</color>", ColorCodeOf(relation), GameMessageUtil::GetReplaceRichTextString(name, ""));
}

void OstravinsBattleUtil::SetButtonActive(FlipButton& button, bool isActive) {
    if (button.IsControllable() == isActive) return;
    button.SetControllable(isActive);
    isActive ? button.ToOnline() : button.ToOffline();
}

std::string OstravinsBattleUtil::GetEnemyTimeLineFileName(std::uint32_t id) {
    return fmt::format(EnemyTimeLineFileNameFormat, id);
}

FriendMark* OstravinsBattleUtil::CreateFriendMark(engine::SceneObject* parent) {
    return InstantiateObj<FriendMark>(FriendMarkResourceName, parent, true);
}

void OstravinsBattleUtil::PlaySE(std::uint32_t id, Ostravins::GameSound::PlayerType type) {
    if (auto* sounds = Ostravins::GameSound::FindSoundPlayer(type)) sounds->Request(id);
}

bool OstravinsBattleUtil::CheckInCamera(const engine::Camera& camera, Vec3 position) {
    const Vec3 seen = camera.WorldToViewport(position);
    if (seen.z == 0) return true;  // in the camera's own plane
    return seen.x >= 0 && seen.x <= 1 && seen.y >= 0 && seen.y <= 1 && seen.z >= camera.nearPlane &&
           seen.z <= camera.farPlane;
}

std::uint32_t OstravinsBattleUtil::GetKickTriggerNoFromAttackAttribute(Ostravins::AttackAttribute attackAttribute) {
    using Ostravins::AttackAttribute;
    const bool isElement =
        attackAttribute >= AttackAttribute::ElementalFire && attackAttribute <= AttackAttribute::ElementalDark;
    return isElement ? GetEffectTrigger(attackAttribute) : 0;
}

std::shared_ptr<SpriteScriptableObject> OstravinsBattleUtil::GetRewardIconScriptable(
    const BattleUI& battleUI, Ostravins::RewardCategory category) {
    using enum Ostravins::RewardCategory;
    switch (category) {
        case Weapon:
        case Armor:
        case Accessory: return battleUI.GetIconScriptable(BattleUI::AssetType::EquipmentIcon);
        case Material: return battleUI.GetIconScriptable(BattleUI::AssetType::MaterialIcon);
        case ConsumableItem:
        case Recipe:
        case Special: return battleUI.GetIconScriptable(BattleUI::AssetType::ItemIcon);
        case SkillRune: return battleUI.GetIconScriptable(BattleUI::AssetType::SkillIcon);
        default: return nullptr;
    }
}

int OstravinsBattleUtil::GetDropBonusRank(float rate) {
    static constexpr std::array<float, 6> DropBonusRankRate{3, 6, 9, 12, 16, 20};
    const auto* rank = std::ranges::find_if(DropBonusRankRate, [rate](float most) { return rate <= most; });
    return rank == DropBonusRankRate.end() ? 0 : static_cast<int>(rank - DropBonusRankRate.begin());
}

const engine::SceneObject* OstravinsBattleUtil::Resource(const std::string& name) {
    const auto resource = engine::FindTemplate(name);
    return resource ? resource->Root() : nullptr;
}

engine::SceneObject* OstravinsBattleUtil::Place(const engine::SceneObject* prefab, engine::SceneObject* parent,
                                                bool isActive) {
    engine::SceneObject* object = engine::Instantiate(prefab, parent);
    if (!object) return nullptr;
    object->SetLocalScale({1, 1, 1});
    object->SetLocalPosition({0, 0, 0});
    object->SetActive(isActive);
    return object;
}

engine::SceneObject* OstravinsBattleUtil::Stretch(const engine::SceneObject* prefab, engine::SceneObject* parent) {
    engine::SceneObject* object = engine::Instantiate(prefab, parent);
    if (!object) return nullptr;
    object->Stretch();
    object->SetLocalScale({1, 1, 1});
    return object;
}
