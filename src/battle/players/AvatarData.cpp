#include "battle/players/AvatarData.h"

#include <array>
#include <map>

#include <nlohmann/json.hpp>

#include "battle/players/AvatarGenerator.h"

REGISTER_DATA_ASSET(AvatarData)

namespace {

constexpr std::string_view ModelFileEndText = "_asset";

nlohmann::json Parse(const std::string& description) { return nlohmann::json::parse(description, nullptr, false); }

std::shared_ptr<engine::Template> Find(const std::string& name) {
    return engine::Resources::Load<engine::Template>(name);
}

}  // namespace

AvatarData::AvatarData(std::string name, const std::string& description)
    : Asset(std::move(name)),
      skeleton(Parse(description).value("skeleton", AvatarGenerator::TemplateName)),
      pieces(Parse(description).value("pieces", std::vector<std::string>{AvatarPiece::TemplateName})),
      bones(Parse(description).value("bones", std::vector<std::string>())),
      effects(Parse(description).value("effects", std::vector<std::string>())) {
    part.Name = Name();
    if (part.Name.ends_with(ModelFileEndText)) part.Name.resize(part.Name.size() - ModelFileEndText.size());
    part.PartName = Parse(description).value("partName", std::string());
    if (const auto look = Parse(description).value("look", nlohmann::json()); !look.is_null()) part.Look = look.dump();
    part.AnimatorControllers = Parse(description).value("motions", std::vector<std::string>());
    const auto colors = Parse(description).value("textures", std::map<std::string, std::array<float, 4>>());
    for (const auto& [name, color] : colors) textures.push_back({name, {color[0], color[1], color[2], color[3]}});
    const auto hides = Parse(description).value("hides", std::map<std::string, std::vector<std::string>>());
    for (const auto& [category, names] : hides) part.ExclusionParts.push_back({category, names});
}

const ::AvatarPart& AvatarData::AvatarPart() const {
    if (isFound) return part;
    isFound = true;
    part.Skeleton = Find(skeleton);
    for (const std::string& piece : pieces) part.ModelDatas.push_back({part.Name, Find(piece), textures});
    for (const std::string& bone : bones) part.AddBones.push_back(Find(bone));
    for (const std::string& effect : effects) part.Effects.push_back(Find(effect));
    return part;
}
