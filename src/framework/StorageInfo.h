#pragma once

#include <cstdint>
#include <string>

namespace Tavro {

/// Room on the volume of a folder, which need not exist yet.
class StorageInfo {
public:
    static void GetAndroidStatFs(const std::string& path, std::int64_t& availableBlocks, std::int64_t& blockCount,
                                 std::int64_t& blockSize, std::int64_t& freeBlocks);
    static std::int64_t GetFreeSpace(const std::string& path);
};

}  // namespace Tavro
