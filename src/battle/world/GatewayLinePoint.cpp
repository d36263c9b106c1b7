/*
 * Names the prefabs for the lines across exits, so that they can be loaded ahead.
 */
#include "battle/world/GatewayLinePoint.h"

#include "framework/AssetFileInfo.h"

REGISTER_COMPONENT(GatewayLinePoint)

const std::vector<Quon::AssetFileInfo>& GatewayLinePoint::GetResourceBundleInfos() {
    // The order matters, as the line type is the index: type 3 is Chr_obj_0030. The list is built
    // once and callers share it.
    static const std::vector<Quon::AssetFileInfo> infos{
        {"mapobjects", "Assets/AssetBundle/mapobjects/Chr_obj_0020.prefab"},
        {"mapobjects", "Assets/AssetBundle/mapobjects/Chr_obj_0021.prefab"},
        {"mapobjects", "Assets/AssetBundle/mapobjects/Chr_obj_0022.prefab"},
        {"mapobjects", "Assets/AssetBundle/mapobjects/Chr_obj_0030.prefab"},
        {"mapobjects", "Assets/AssetBundle/mapobjects/Chr_obj_0031.prefab"}};
    return infos;
}
