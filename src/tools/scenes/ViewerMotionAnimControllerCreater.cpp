/*
 * Turns weapon, gender and enemy names into asset paths and loads the animator overrides found
 * there. Both Create methods ask a Get method for each entry, and every load ends in
 * GetOverrideController(), whose null result means that nothing was loaded.
 */
#include "tools/scenes/ViewerMotionAnimControllerCreater.h"

#include "engine/Animation.h"
#include "engine/Assets.h"
#include "engine/Strings.h"

using Creater = ViewerMotionAnimControllerCreater;

std::map<std::string, std::map<std::string, Creater::Controller>> Creater::CreatePlayerAnimController(
    const std::vector<std::string>& weaponNames) {
    std::map<std::string, std::map<std::string, Controller>> found;
    // A weapon gets an outer entry only once one of its genders has loaded, so look it up before
    // indexing.
    for (const std::string& weapon : weaponNames)
        for (const char* gender : {"Man", "Wom"})
            if (const Controller controller = GetPlayerOverrideController(weapon, gender))
                found[weapon][gender] = controller;
    return found;
}

auto Creater::GetPlayerOverrideController(const std::string& weaponName, const std::string& gender) -> Controller {
    // Weapon "Sword" and gender "Man" give "Body/Sword/Body_Sword_Man.overrideController" below
    // the base path.
    return GetOverrideController(assetBasePath + engine::FormatText(assetPath, "Body", weaponName, gender));
}

std::map<std::string, Creater::Controller> Creater::CreateEnemyAnimController(
    const std::vector<std::string>& enemyDirNames, const std::vector<std::uint32_t>& enemyIds) {
    std::map<std::string, Controller> found;
    // Names and ids are paired by index: three names with two ids yield two entries.
    for (std::size_t i = 0; i < std::min(enemyDirNames.size(), enemyIds.size()); ++i)
        found[enemyDirNames[i]] = GetEnemyOverrideController(enemyDirNames[i], enemyIds[i]);
    return found;
}

auto Creater::GetEnemyOverrideController(const std::string& dirName, std::uint32_t enemyId) -> Controller {
    return GetOverrideController(engine::FormatText(enemyAssetPath, dirName, enemyId));
}

auto Creater::GetOverrideController(const std::string& path) -> Controller {
    return engine::Resources::Load<engine::AnimatorOverride>(path);
}
