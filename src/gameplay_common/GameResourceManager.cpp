#include "gameplay_common/GameResourceManager.h"

#include "engine/Assets.h"
#include "engine/Strings.h"

namespace {

void Load(const std::string& path, const GameResourceManager::Loaded& callback) {
    callback(path.empty() ? nullptr : engine::Resources::Load<engine::Template>(path));
}

}  // namespace

GameResourceManager* GameResourceManager::Instance() {
    static GameResourceManager instance;
    return &instance;
}

void GameResourceManager::LoadPlayerModel(ModelType modelType, Ostravins::GenderType genderType, std::uint32_t id,
                                          const Loaded& callback) {
    static constexpr struct {
        const char *folder, *part;
    } parts[] = {{"Armo", "armo"}, {"Face", "face"}, {"Hair", "hair"}, {"Hacs", "hacs"}};
    const auto index = static_cast<std::size_t>(modelType);
    if (index >= std::size(parts)) return Load({}, callback);
    const std::string name = engine::FormatText(
        "Chr_ply_{0}_{1}_{2:D4}", genderType == Ostravins::GenderType::Male ? "man" : "wom", parts[index].part, id);
    Load(engine::FormatText("Proto/Actor/Models/Avatar/{0}/{1}/Prefab/{1}", parts[index].folder, name), callback);
}

void GameResourceManager::LoadMonsterModel(std::uint32_t id, const Loaded& callback) {
    Load(engine::FormatText("Proto/Actor/Models/Monster/Monster{0:D5}/Monster{0:D5}", id), callback);
}
void GameResourceManager::LoadSummonMonsterModel(std::uint32_t id, const Loaded& callback) {
    Load(engine::FormatText("Proto/Actor/Models/SummonMonster/SummonMonster{0:D5}/SummonMonster{0:D5}", id), callback);
}
