#include "battle/scene/OstravinsBattleUtil.h"

#include <algorithm>
#include <array>

int OstravinsBattleUtil::GetDropBonusRank(float rate) {
    static constexpr std::array<float, 6> DropBonusRankRate{3, 6, 9, 12, 16, 20};
    const auto* rank = std::ranges::find_if(DropBonusRankRate, [rate](float most) { return rate <= most; });
    return rank == DropBonusRankRate.end() ? 0 : static_cast<int>(rank - DropBonusRankRate.begin());
}
