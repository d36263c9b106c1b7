#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "engine/Math.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/GenderType.h"

class TableContainer;
struct PlayerWeaponInfo;
namespace Ostravins {
struct WorldSyncPlayerSocketType;
namespace WebApi::Container {
struct UserData;
}
}  // namespace Ostravins

/// How a character looks, and all that its model is built from.
struct PlayerAvatarData {
    using Color = engine::Color;
    using GenderType = Ostravins::GenderType;
    using WeaponType = Ostravins::WeaponType;

    std::string UserName;
    std::uint32_t HacsId = 0, HacsLevel = 0;  // head gear
    std::string HacsPartAssetBundleName, HacsPartName;
    std::uint32_t BodyId = 0, BodyLevel = 0;
    std::string BodyPartAssetBundleName, BodyPartName;
    std::uint32_t RightWeaponId = 0, RightWeaponLevel = 0;
    WeaponType RightWeaponType{};
    std::string RightWeaponPartAssetBundleName, RightWeaponPartName, RightWeaponEffectName;
    std::uint32_t RightWeaponAwakeLevel = 0;
    std::uint32_t LeftWeaponId = 0, LeftWeaponLevel = 0;
    WeaponType LeftWeaponType{};
    std::string LeftWeaponPartAssetBundleName, LeftWeaponPartName, LeftWeaponEffectName;
    std::uint32_t LeftWeaponAwakeLevel = 0;
    std::uint32_t FaceId = 0, HairId = 0;
    std::string HairPartName;
    std::uint32_t HairColorId = 0;
    Color HairColor{0, 0, 0, 0}, HairTintColor{0, 0, 0, 0}, HairEmissiveColor{0, 0, 0, 0}, HairRimColor{0, 0, 0, 0};
    std::uint32_t SkinColorId = 0;
    Color SkinColor{0, 0, 0, 0}, SkinTintColor{0, 0, 0, 0}, SkinEmissiveColor{0, 0, 0, 0}, SkinRimColor{0, 0, 0, 0};
    std::uint32_t EyeId = 0;
    std::string EyePartName;
    std::uint32_t VoiceId = 0;
    GenderType Gender{};
    bool IsHideHacs = false;

    /// By the names of the fields; what the text leaves out is empty.
    void CreateFromJson(const std::string& jsonStr);
    void SetBaseParts(const std::string& userName, GenderType genderType, std::uint32_t faceId, std::uint32_t hairId,
                      std::uint32_t hairColorId, std::uint32_t skinColorId, std::uint32_t eyeId, std::uint32_t voiceId,
                      const TableContainer& table);
    /// Right hand, left hand, head and body.
    void SetWeapons(std::span<const PlayerWeaponInfo> weaponInfos, const TableContainer& table);
    void CreateFromRelayCommand(const Ostravins::WorldSyncPlayerSocketType& command, const TableContainer& table);
    void CreateFromAPIDatas(const Ostravins::WebApi::Container::UserData& data, const TableContainer& table);
    /// The names that follow from the ids.
    void Recreate(const TableContainer& table);
    void CreateDatas(const TableContainer& table) { Recreate(table); }
    void ClearWeaponData();
    void SetDummyData();
    void SetHairColorFromMaster(std::uint32_t id, const TableContainer& table);
    void SetSkinColorFromMaster(std::uint32_t id, const TableContainer& table);
    std::string GetDefaultHairName() const;
    std::string GetDefaultEyeName() const;
    /// White for what is no colour code.
    static Color ParseHtmlString(const std::string& colorCode);
};
