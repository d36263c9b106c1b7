#include "battle/players/AvatarData.h"

#include <array>
#include <map>

#include <nlohmann/json.hpp>

#include "battle/players/AvatarGenerator.h"

REGISTER_DATA_ASSET(AvatarData)

namespace {

constexpr std::string_view ModelFileEndText = "_asset";

std::shared_ptr<engine::Template> Find(const std::string& name) {
    return engine::Resources::Load<engine::Template>(name);
}

}  // namespace

AvatarData::AvatarData(std::string name, const std::string& description) : Asset(std::move(name)) {
    const auto file = nlohmann::json::parse(description);
    skeleton = file.value("skeleton", AvatarGenerator::TemplateName);
    pieces = file.value("pieces", std::vector<std::string>{AvatarPiece::TemplateName});
    bones = file.value("bones", bones);
    effects = file.value("effects", effects);
    part.Name = Name();
    if (part.Name.ends_with(ModelFileEndText)) part.Name.resize(part.Name.size() - ModelFileEndText.size());
    part.PartName = file.value("partName", "");
    if (file.contains("look")) part.Look = file["look"].dump();
    part.AnimatorControllers = file.value("motions", part.AnimatorControllers);
    const auto colors = file.value("textures", std::map<std::string, std::array<float, 4>>());
    for (const auto& [name, color] : colors) textures.push_back({name, {color[0], color[1], color[2], color[3]}});
    const auto hides = file.value("hides", std::map<std::string, std::vector<std::string>>());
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
