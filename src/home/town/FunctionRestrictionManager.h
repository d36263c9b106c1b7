#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/List.h"

namespace Quon::BinarySheet {
template <class T>
class Accessor;
}
namespace Ostravins::Master {
struct FunctionRestriction;
}
namespace Ostravins::WebApi::Container {
struct Story;
}

/// Which features of the town the player's story has opened.
class FunctionRestrictionManager {
public:
    enum class FuncType : int {
        Wotld,
        Food,
        Temple,
        Shop,
        BlackSmith,
        Quest,
        SubEquip,
        ItemMixing,
        RuneEquip,
        WeaponPowerup,
        Max
    };
    using Accessor = Quon::BinarySheet::Accessor<Ostravins::Master::FunctionRestriction>;

    void Setup(const Accessor& accessor, const engine::List<Ostravins::WebApi::Container::Story>& stories);
    bool IsReleaseFunction(FuncType type) const { return releaseFunctionFlg >> (static_cast<int>(type) & 31) & 1; }
    void ReleaseFunction(std::uint32_t eventStoryId, const Accessor& accessor);
    /// What the step releases, a message a line; "" when there is no row for it.
    std::string GetReleaseFunctionMsg(std::uint32_t eventStoryId, const Accessor& accessor) const;
    static std::string GetFunctionName(FuncType type);

private:
    std::uint32_t releaseFunctionFlg = 0;
};
