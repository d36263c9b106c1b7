#include "framework/StorageInfo.h"

#include <sys/statvfs.h>

#include <filesystem>

#include "engine/Device.h"

namespace Tavro {

void StorageInfo::GetAndroidStatFs(const std::string& path, std::int64_t& availableBlocks, std::int64_t& blockCount,
                                   std::int64_t& blockSize, std::int64_t& freeBlocks) {
    struct statvfs volume{};
    std::filesystem::path folder = std::filesystem::absolute(path);
    while (statvfs(folder.c_str(), &volume) != 0 && folder.has_relative_path()) folder = folder.parent_path();
    availableBlocks = static_cast<std::int64_t>(volume.f_bavail);
    blockCount = static_cast<std::int64_t>(volume.f_blocks);
    blockSize = static_cast<std::int64_t>(volume.f_frsize);
    freeBlocks = static_cast<std::int64_t>(volume.f_bfree);
}

std::int64_t StorageInfo::GetFreeSpace(const std::string& path) {
    if (const std::int64_t told = engine::Device::Get().freeSpace; told >= 0) return told;
    std::int64_t availableBlocks = 0, blockCount = 0, blockSize = 0, freeBlocks = 0;
    GetAndroidStatFs(path, availableBlocks, blockCount, blockSize, freeBlocks);
    return availableBlocks * blockSize;
}

}  // namespace Tavro
