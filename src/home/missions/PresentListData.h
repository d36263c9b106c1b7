#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/List.h"
#include "framework/CustomBehaviour.h"

class TableContainer;
namespace Ostravins {
enum class RewardCategory : int;
namespace WebApi::Container {
struct PboxBody;
struct ResultReceivePbox;
}  // namespace WebApi::Container
}  // namespace Ostravins

/// A present as its box shows it.
struct PresentListData {
    using RewardCategory = Ostravins::RewardCategory;
    using ResultReceivePbox = Ostravins::WebApi::Container::ResultReceivePbox;

    PresentListData(const Ostravins::WebApi::Container::PboxBody& present, const TableContainer& tables);
    void OnReceived() {
        IsReceived = true;
        IsNew = false;
    }

    std::int64_t PresentId = 0;
    RewardCategory Category{};
    std::uint32_t ItemId = 0, Num = 0, ReceivedTime = 0;
    bool IsReceived = false, IsNew = false;
    std::string Title, Description, ItemNameWithNum;
    std::uint32_t eLV = 1, coLV = 1, syLV = 1;  // of equipment: upgraded, composed, awakened

    void SetItemNameWithNum(const TableContainer& tables);
    /// A line of the summary.
    static std::string ResultText(const TableContainer& tables, const ResultReceivePbox& result);
    /// What can be counted stands once, with all that came of it.
    static std::vector<ResultReceivePbox> AllReceiveResultBlend(const engine::List<ResultReceivePbox>& results);
};

/// How far a piece of equipment has come, on its icon.
class PresentLevels : public Tavro::CustomBehaviour {
public:
    void Show(const PresentListData& present, const TableContainer& tables);

private:
    PART(engine::Text, levelLabel);
    PART(engine::Image, maxIcon);
    PART(engine::Text, upgradeRank);
};
