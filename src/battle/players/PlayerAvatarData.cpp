#include "battle/players/PlayerAvatarData.h"

#include <nlohmann/json.hpp>

#include "battle/actors/PlayerWeaponInfo.h"
#include "engine/ColorCode.h"
#include "engine/Log.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/AvatarRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "realtime/WorldSyncMessages.h"
#include "webapi/SocialRecords.h"

namespace Master = Ostravins::Master;
using Ostravins::OstravinsSystemUtil;

template <>
struct nlohmann::adl_serializer<engine::Color> {
    static void from_json(const json& from, engine::Color& color) {
        color = {from.value("r", 0.0f), from.value("g", 0.0f), from.value("b", 0.0f), from.value("a", 0.0f)};
    }
};

#define PLAYER_AVATAR_FIELDS(F) \
    F(UserName) F(HacsId) F(HacsLevel) F(HacsPartAssetBundleName) F(HacsPartName) F(BodyId) F(BodyLevel) \
    F(BodyPartAssetBundleName) F(BodyPartName) F(RightWeaponId) F(RightWeaponLevel) F(RightWeaponType) \
    F(RightWeaponPartAssetBundleName) F(RightWeaponPartName) F(RightWeaponEffectName) F(RightWeaponAwakeLevel) \
    F(LeftWeaponId) F(LeftWeaponLevel) F(LeftWeaponType) F(LeftWeaponPartAssetBundleName) F(LeftWeaponPartName) \
    F(LeftWeaponEffectName) F(LeftWeaponAwakeLevel) F(FaceId) F(HairId) F(HairPartName) F(HairColorId) F(HairColor) \
    F(HairTintColor) F(HairEmissiveColor) F(HairRimColor) F(SkinColorId) F(SkinColor) F(SkinTintColor) \
    F(SkinEmissiveColor) F(SkinRimColor) F(EyeId) F(EyePartName) F(VoiceId) F(Gender) F(IsHideHacs)

namespace {

using Parts = std::shared_ptr<Quon::BinarySheet::Accessor<Master::AvatarPartsData>>;

std::string GetPartNameFromMaster(std::uint32_t id, const Parts& accessor, std::string defaultName) {
    Master::AvatarPartsData row;
    return accessor && accessor->FindUInt32(id, row) ? row.ModelValue(accessor) : std::move(defaultName);
}

/// Its row, if it is worn in a level that exists.
bool FindWorn(const TableContainer& table, std::uint32_t id, std::uint32_t level, Master::EquipList& row) {
    Master::EquipUpgradeMaterial upgrade;
    return id != 0 && table.GetEquipment(id, row) && table.GetEquipmentUpgradeData(id, level, upgrade);
}

void SetPartNames(const TableContainer& table, const Master::EquipList& row, std::string& bundle, std::string& part) {
    bundle = row.AssetBundleNameValue(table.EquipmentAccessor());
    part = row.AvatarPartsValue(table.EquipmentAccessor());
}

/// Id, level and awakening level. What the server leaves out of it stays.
void TakeSlot(const engine::List<std::uint32_t>& slot, std::uint32_t& id, std::uint32_t& level,
              std::uint32_t* awakeLevel = nullptr) {
    id = slot.size() > 0 ? slot[0] : 0;
    if (slot.size() > 1) level = slot[1];
    if (awakeLevel && (slot.size() > 2 || id == 0)) *awakeLevel = slot.size() > 2 ? slot[2] : 0;
}

}  // namespace

void PlayerAvatarData::CreateFromJson(const std::string& jsonStr) {
    *this = {};
    engine::Guard("looks of a player", [&] {
        nlohmann::json from = nlohmann::json::parse(jsonStr);
        for (auto field = from.begin(); field != from.end();) field = field->is_null() ? from.erase(field) : ++field;
#define READ(Name) \
    if (from.contains(#Name)) from.at(#Name).get_to(Name);
        PLAYER_AVATAR_FIELDS(READ)
#undef READ
    });
}

void PlayerAvatarData::SetBaseParts(const std::string& userName, GenderType genderType, std::uint32_t faceId,
                                    std::uint32_t hairId, std::uint32_t hairColorId, std::uint32_t skinColorId,
                                    std::uint32_t eyeId, std::uint32_t voiceId, const TableContainer& table) {
    UserName = userName;
    Gender = genderType;
    FaceId = faceId;
    HairId = hairId;
    HairColorId = hairColorId;
    SkinColorId = skinColorId;
    EyeId = eyeId;
    VoiceId = voiceId;
    SetDummyData();
    HairPartName = GetPartNameFromMaster(HairId, table.AvatarHairDataAccessor(), GetDefaultHairName());
    EyePartName = GetPartNameFromMaster(EyeId, table.AvatarEyeColorDataAccessor(), GetDefaultEyeName());
    SetHairColorFromMaster(HairColorId, table);
    SetSkinColorFromMaster(SkinColorId, table);
}

void PlayerAvatarData::SetHairColorFromMaster(std::uint32_t id, const TableContainer& table) {
    const auto& accessor = table.AvatarHairColorDataAccessor();
    Master::AvatarHairColorData row;
    if (!accessor || !accessor->FindUInt32(id, row)) return;
    HairTintColor = ParseHtmlString(row.TintColorValue(accessor));
    HairEmissiveColor = ParseHtmlString(row.EmissiveColorValue(accessor));
    HairRimColor = ParseHtmlString(row.RimColorValue(accessor));
}

void PlayerAvatarData::SetSkinColorFromMaster(std::uint32_t id, const TableContainer& table) {
    const auto& accessor = table.AvatarSkinColorDataAccessor();
    Master::AvatarSkinColorData row;
    if (!accessor || !accessor->FindUInt32(id, row)) return;
    SkinTintColor = ParseHtmlString(row.TintColorValue(accessor));
    SkinEmissiveColor = ParseHtmlString(row.EmissiveColorValue(accessor));
    SkinRimColor = ParseHtmlString(row.RimColorValue(accessor));
    SkinColor = ParseHtmlString(row.SkinColorValue(accessor));
}

PlayerAvatarData::Color PlayerAvatarData::ParseHtmlString(const std::string& colorCode) {
    Color color = engine::White;
    engine::ParseColorCode(colorCode, color);
    return color;
}

std::string PlayerAvatarData::GetDefaultHairName() const {
    return Gender == GenderType::Male ? "Chr_ply_man_hair_0010" : "Chr_ply_wom_hair_0010";
}
std::string PlayerAvatarData::GetDefaultEyeName() const {
    return Gender == GenderType::Male ? "Chr_ply_man_face_0010" : "Chr_ply_wom_face_0010";
}

void PlayerAvatarData::SetWeapons(std::span<const PlayerWeaponInfo> weaponInfos, const TableContainer& table) {
    if (weaponInfos.size() >= 4) {
        Master::EquipList row;
        const auto set = [&](const PlayerWeaponInfo& info, std::uint32_t& id, std::uint32_t& level, std::string& bundle,
                             std::string& part) {
            id = info.Id;
            level = info.Lv;
            table.GetEquipment(id, row);  // zeros for an empty hand
            SetPartNames(table, row, bundle, part);
        };
        const PlayerWeaponInfo &right = weaponInfos[0], &left = weaponInfos[1];
        set(right, RightWeaponId, RightWeaponLevel, RightWeaponPartAssetBundleName, RightWeaponPartName);
        RightWeaponType = static_cast<WeaponType>(row.EquipType);
        RightWeaponEffectName = OstravinsSystemUtil::GetAuraModelName(table, right.Id, right.AwakeLv);
        set(left, LeftWeaponId, LeftWeaponLevel, LeftWeaponPartAssetBundleName, LeftWeaponPartName);
        LeftWeaponType = static_cast<WeaponType>(row.EquipType);
        LeftWeaponEffectName = OstravinsSystemUtil::GetAuraModelName(table, left.Id, left.AwakeLv);
        set(weaponInfos[2], HacsId, HacsLevel, HacsPartAssetBundleName, HacsPartName);
        set(weaponInfos[3], BodyId, BodyLevel, BodyPartAssetBundleName, BodyPartName);
    }
    SetDummyData();
}

void PlayerAvatarData::CreateFromRelayCommand(const Ostravins::WorldSyncPlayerSocketType& command,
                                              const TableContainer& table) {
    UserName = command.UserName;
    Gender = command.GenderId;
    LeftWeaponLevel = RightWeaponLevel = HacsLevel = BodyLevel = 1;
    LeftWeaponId = command.LeftHand;
    RightWeaponId = command.RightHand;
    HacsId = command.Head;
    BodyId = command.Body;
    CreateDatas(table);
}

void PlayerAvatarData::CreateFromAPIDatas(const Ostravins::WebApi::Container::UserData& data,
                                          const TableContainer& table) {
    SetBaseParts(std::string(data.uName), static_cast<GenderType>(data.geID), 0, data.hID, data.hcID, data.scID,
                 data.ecID, data.voID, table);
    TakeSlot(data.slot1, RightWeaponId, RightWeaponLevel, &RightWeaponAwakeLevel);
    TakeSlot(data.slot2, LeftWeaponId, LeftWeaponLevel, &LeftWeaponAwakeLevel);
    TakeSlot(data.slot3, HacsId, HacsLevel);
    TakeSlot(data.slot4, BodyId, BodyLevel);
    IsHideHacs = data.hidehelm == 1;
    CreateDatas(table);
}

void PlayerAvatarData::Recreate(const TableContainer& table) {
    constexpr std::uint8_t WeaponGroup = 1;
    Master::EquipList row;
    if (FindWorn(table, LeftWeaponId, LeftWeaponLevel, row)) {
        SetPartNames(table, row, LeftWeaponPartAssetBundleName, LeftWeaponPartName);
        if (row.EquipGroup != WeaponGroup) LeftWeaponType = WeaponType::Shield;
        LeftWeaponEffectName = OstravinsSystemUtil::GetAuraModelName(table, LeftWeaponId, LeftWeaponAwakeLevel);
    }
    if (FindWorn(table, RightWeaponId, RightWeaponLevel, row)) {
        SetPartNames(table, row, RightWeaponPartAssetBundleName, RightWeaponPartName);
        RightWeaponType = static_cast<WeaponType>(row.EquipType);
        RightWeaponEffectName = OstravinsSystemUtil::GetAuraModelName(table, RightWeaponId, RightWeaponAwakeLevel);
    }
    if (FindWorn(table, HacsId, HacsLevel, row)) SetPartNames(table, row, HacsPartAssetBundleName, HacsPartName);
    if (FindWorn(table, BodyId, BodyLevel, row)) SetPartNames(table, row, BodyPartAssetBundleName, BodyPartName);
    SetDummyData();
}

void PlayerAvatarData::ClearWeaponData() {
    LeftWeaponId = LeftWeaponLevel = RightWeaponId = RightWeaponLevel = 0;
    LeftWeaponPartName.clear();
    RightWeaponPartName.clear();
    LeftWeaponType = RightWeaponType = WeaponType::None;
}

void PlayerAvatarData::SetDummyData() {
    for (std::uint32_t* id : {&FaceId, &HairColorId, &SkinColorId}) *id = std::max(*id, 1u);
    for (std::uint32_t* id : {&EyeId, &HairId, &VoiceId})
        if (*id == 0) *id = Gender == GenderType::Male ? 101 : 201;
}
