#include "localworld/game/GachaOdds.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "localworld/data/SheetRows.h"
#include "localworld/data/SheetWriter.h"
#include "localworld/game/SheetNumbers.h"

namespace localworld {

namespace {
constexpr std::int64_t boxes = 500;  // a page's reward box is this plus its number
}

std::vector<std::vector<std::int64_t>> OddsOf(std::int64_t view) {
    std::vector<std::vector<std::int64_t>> rows = SheetKeyPairs("RewardData");
    std::erase_if(rows, [view](const auto& row) { return row[0] != boxes + view; });
    return rows;
}

std::string OddsPage(const std::string& path) {
    const std::int64_t view = std::atoll(path.substr(path.find('/') + 1).c_str());
    if (path != fmt::format("gacha/{}_odds.html", view)) return "";
    const auto odds = OddsOf(view);
    const auto rate = [](const auto& row) { return Number("RewardData", row, "EmissionRate"); };
    double sum = 0;
    for (const auto& row : odds) sum += rate(row);
    const auto pieces = SheetRows("EquipList", SheetFolder()), names = SheetRows("MessageNameEquipment", SheetFolder());
    std::string lines;
    for (const auto& row : odds)
        for (const auto& piece : pieces)
            if (piece.at("Id") == Number("RewardData", row, "ValueID"))
                lines += fmt::format("<p>{}: {:.3g} %</p>\n", names.value(piece.at("NameMsgId").get<std::string>(), ""),
                                     100 * rate(row) / sum);
    if (lines.empty()) return "";
    return "<!doctype html>\n<meta charset=\"utf-8\">\n<title>Chances</title>\n<h1>Chances</h1>\n" + lines;
}

}  // namespace localworld
