#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/Math.h"

/// The ways that enemies are told to go. Commands name one by its id.
class PathFinderManager {
public:
    struct PathData {
        std::int32_t PathId = -1;  // -1: free to be used again
        std::vector<engine::Vec3> Path;
        std::int32_t PathNum() const { return static_cast<std::int32_t>(Path.size()); }
    };

    void Init();
    /// Keeps a copy under a new id; -1 without points.
    std::int32_t AddPath(std::span<const engine::Vec3> path);
    /// None once it was cleared. Good until the next path is added.
    const PathData* GetPath(std::int32_t pathId) const;
    void ClearPath(std::int32_t pathId);

private:
    std::vector<PathData> pathDatas;
    std::int32_t pathFindId = 0;
};
