#include "battle/players/AvatarData.h"

#include <nlohmann/json.hpp>

#include "battle/players/AvatarGenerator.h"

REGISTER_DATA_ASSET(AvatarData)

namespace {

nlohmann::json Parse(const std::string& description) { return nlohmann::json::parse(description, nullptr, false); }

}  // namespace

AvatarData::AvatarData(std::string name, const std::string& description)
    : Asset(std::move(name)),
      skeleton(Parse(description).value("skeleton", AvatarGenerator::TemplateName)),
      pieces(Parse(description).value("pieces", std::vector<std::string>{AvatarPiece::TemplateName})) {
    part.Name = Name();
    part.PartName = Parse(description).value("partName", std::string());
}

const ::AvatarPart& AvatarData::AvatarPart() const {
    if (isFound) return part;
    isFound = true;
    part.Skeleton = engine::Resources::Load<engine::Template>(skeleton);
    for (const std::string& piece : pieces)
        part.ModelDatas.push_back({engine::Resources::Load<engine::Template>(piece)});
    return part;
}
