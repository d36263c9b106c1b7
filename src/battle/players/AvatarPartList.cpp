#include "battle/players/AvatarPartList.h"

#include "battle/players/AvatarData.h"
#include "battle/players/AvatarUtil.h"
#include "battle/players/PlayerAvatarData.h"

using Kind = AvatarGenerator::AvatarPartsKind;

namespace {
constexpr const char *HideHacPartName = "Chr_ply_cmn_hacs_000000", *ModelFileEndText = "_asset";
}

std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation> AvatarPartFile::Load() const {
    return AvatarUtil::GetAvatarAssetBundle(bundle, name + ModelFileEndText, engine::IsA<AvatarData>);
}

std::vector<AvatarPartFile> ListAvatarParts(const PlayerAvatarData& looks) {
    std::vector<AvatarPartFile> parts;
    const auto add = [&](const std::string& bundle, const std::string& name, Kind kind) {
        if (!bundle.empty() && !name.empty()) parts.push_back({bundle, name, kind});
    };
    const std::string own = AvatarPartFile::OwnBundle;
    add(looks.LeftWeaponPartAssetBundleName, looks.LeftWeaponPartName, Kind::LeftWeapon);
    add(looks.RightWeaponPartAssetBundleName, looks.RightWeaponPartName, Kind::RightWeapon);
    if (looks.IsHideHacs || looks.HacsPartName.empty()) add(own, HideHacPartName, Kind::Hacs);
    else add(looks.HacsPartAssetBundleName, looks.HacsPartName, Kind::Hacs);
    add(looks.BodyPartAssetBundleName, looks.BodyPartName, Kind::Body);
    add(own, looks.EyePartName, Kind::Face);
    add(own, looks.HairPartName, Kind::Hair);
    return parts;
}
