#include "battle/players/AvatarTable.h"

#include <nlohmann/json.hpp>

REGISTER_DATA_ASSET(AvatarTable)
REGISTER_DATA_ASSET(AvatarTables)

namespace {

/// Each thing of a list, by its name and its text.
template <class T>
std::vector<std::unique_ptr<T>> ReadList(const std::string& description, const char* list) {
    std::vector<std::unique_ptr<T>> all;
    const auto text = nlohmann::json::parse(description, nullptr, false);
    for (const auto& one : text.value(list, nlohmann::json::array()))
        all.push_back(std::make_unique<T>(one.value("name", std::string()), one.dump()));
    return all;
}

}  // namespace

AvatarTable::AvatarTable(std::string name, const std::string& description)
    : Asset(std::move(name)), datas(ReadList<AvatarData>(description, "parts")) {
    for (const auto& data : datas) {
        const AvatarPart& part = data->AvatarPart();
        parts.push_back(&part);
        allParts[part.PartName].push_back(&part);
        allAvatarPartNames.emplace(part.Name, &part);
    }
}

AvatarTable::Parts AvatarTable::GetParts(const std::string& partName) const {
    const auto found = allParts.find(partName);
    return found == allParts.end() ? Parts() : found->second;
}

std::vector<std::string> AvatarTable::GetPartNames() const {
    std::vector<std::string> names;
    for (const auto& [partName, list] : allParts) names.push_back(partName);
    return names;
}

AvatarTables::AvatarTables(std::string name, const std::string& description)
    : Asset(std::move(name)), avatarTables(ReadList<AvatarTable>(description, "tables")) {}

const AvatarTable* AvatarTables::Item(int index) const {
    return index >= 0 && index < Count() ? avatarTables[static_cast<std::size_t>(index)].get() : nullptr;
}
