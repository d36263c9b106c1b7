#pragma once
// What a player's looks are put together from, and where it lies.

#include <memory>
#include <string>
#include <vector>

#include "battle/players/AvatarGenerator.h"

namespace AssetBundles {
class AssetBundleLoadAssetOperation;
}

struct AvatarPartFile {
    static constexpr const char* OwnBundle = "avatar00";  // of what everybody has: skeleton, eyes and hair
    std::string bundle, name;
    AvatarGenerator::AvatarPartsKind kind;
    std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation> Load() const;
};

std::vector<AvatarPartFile> ListAvatarParts(const PlayerAvatarData& looks);
