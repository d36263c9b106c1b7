#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class AnimatorOverride;
}

/// Finds motions among the files of the development project. A running game has none of them.
struct ViewerMotionAnimControllerCreater {
    using Controller = std::shared_ptr<engine::AnimatorOverride>;
    static constexpr const char* assetBasePath = "Assets/Avatar/Motion/Player/";
    static constexpr const char* assetPath = "{0}/{1}/{0}_{1}_{2}.overrideController";
    static constexpr const char* enemyAssetPath = "Assets/SourceAssets/enemy/{0}/Anims/Enm_{1}.overrideController";

    /// By weapon, then by gender: only what is there.
    static std::map<std::string, std::map<std::string, Controller>> CreatePlayerAnimController(
        const std::vector<std::string>& weaponNames);
    static Controller GetPlayerOverrideController(const std::string& weaponName, const std::string& gender);
    /// By folder, also what is not there.
    static std::map<std::string, Controller> CreateEnemyAnimController(const std::vector<std::string>& enemyDirNames,
                                                                       const std::vector<std::uint32_t>& enemyIds);
    static Controller GetEnemyOverrideController(const std::string& dirName, std::uint32_t enemyId);
    static Controller GetOverrideController(const std::string& path);
};
