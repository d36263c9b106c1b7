#pragma once

#include <string>

#include "engine/Assets.h"

namespace Quon {

/// An asset that somebody wants loaded before he begins.
struct AssetFileInfo {
    std::string AssetBundleName, AssetName;
    engine::AssetType Type = engine::IsA<engine::Template>;
};

}  // namespace Quon
