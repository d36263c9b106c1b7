#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "masterdata/AccessorManager.h"

class SpriteScriptableObject;
class TableContainer;

namespace engine {
class Image;
}

namespace Ostravins {

enum class GenderType : int;
namespace Master {
struct JobList;
struct Message;
}  // namespace Master

}  // namespace Ostravins

struct OstravinsAccessorUtil {
    template <class T>
    using Accessor = Quon::BinarySheet::Accessor<T>;
    using AccessorManager = Quon::BinarySheet::AccessorManager;

    /// A text of a sheet; "" when it has none of that id.
    static std::string GetMessage(std::uint32_t msgId, const Accessor<Ostravins::Master::Message>& msgAccessor);
    static std::string GetMessage(const Ostravins::Master::Message& msg, Quon::BinarySheet::SheetRef msgAccessor);
    static std::string GetJobSpriteName(Quon::BinarySheet::SheetRef jobAccessor, const Ostravins::Master::JobList& job,
                                        Ostravins::GenderType genderType);
    /// `isMono` takes the grey form of the icon.
    static void SetJobSpriteAndMaterial(const Ostravins::Master::JobList& job, Ostravins::GenderType genderType,
                                        Quon::BinarySheet::SheetRef jobAccessor,
                                        const SpriteScriptableObject& jobSpriteScriptable, engine::Image& jobImage,
                                        bool isMono);
    /// How far `exp` reaches into the present level, and how far the level goes; all of it and 0 at the highest.
    static void GetJobExp(const Ostravins::Master::JobList& job, std::uint32_t exp, const TableContainer& container,
                          std::uint32_t& curExp, std::uint32_t& targetExp);
    static std::string GetWorldBattleQuestName(std::string_view areaName, std::string_view stageName);
    /// What its players are asked to do.
    static std::string GetRaidName(std::uint32_t raidId, const AccessorManager* sheets);

    /// The row of that id in the sheet `crc32`, with its sheet; or zeros and none.
    template <class T>
    static bool TryGetAnyMasterData(std::uint32_t id, std::uint32_t crc32, const AccessorManager* manager, T& data,
                                    std::shared_ptr<Accessor<T>>& accessor) {
        accessor.reset();
        data = {};
        const auto sheet = manager ? manager->GetAccessor<T>(crc32) : nullptr;
        if (!sheet || !sheet->FindUInt32(id, data)) return false;
        accessor = sheet;
        return true;
    }
    /// All of the ids, or nothing.
    template <class T>
    static bool TryGetAnyMasterDatasStrict(std::span<const std::uint32_t> ids, std::uint32_t crc32,
                                           const AccessorManager* manager, std::vector<T>& datas,
                                           std::shared_ptr<Accessor<T>>& accessor) {
        datas.clear();
        accessor.reset();
        const auto sheet = manager ? manager->GetAccessor<T>(crc32) : nullptr;
        if (!sheet) return false;
        std::vector<T> found(ids.size());
        for (std::size_t i = 0; i < ids.size(); ++i)
            if (!sheet->FindUInt32(ids[i], found[i])) return false;
        datas = std::move(found);
        accessor = sheet;
        return true;
    }
};
