#include "battle/enemies/PathFinderManager.h"

#include <algorithm>

void PathFinderManager::Init() {
    pathDatas.clear();
    pathFindId = 0;
}

std::int32_t PathFinderManager::AddPath(std::span<const engine::Vec3> path) {
    if (path.empty()) return -1;
    auto entry = std::ranges::find(pathDatas, -1, &PathData::PathId);
    if (entry == pathDatas.end()) entry = pathDatas.emplace(pathDatas.end());
    entry->PathId = ++pathFindId;
    entry->Path.assign(path.begin(), path.end());
    return entry->PathId;
}

const PathFinderManager::PathData* PathFinderManager::GetPath(std::int32_t pathId) const {
    const auto entry = std::ranges::find(pathDatas, pathId, &PathData::PathId);
    return pathId == -1 || entry == pathDatas.end() ? nullptr : &*entry;
}

void PathFinderManager::ClearPath(std::int32_t pathId) {
    // Its points stay until the entry is used again, so that a new path finds their memory.
    if (const auto entry = std::ranges::find(pathDatas, pathId, &PathData::PathId); entry != pathDatas.end())
        entry->PathId = -1;
}
