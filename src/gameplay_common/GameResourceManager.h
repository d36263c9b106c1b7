#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/Callback.h"
#include "gameplay_common/GenderType.h"

namespace engine {
class Template;
}

/// Finds the character models that come with the program.
class GameResourceManager : public engine::Referable {
public:
    enum class ModelType : int { AvatarBody, AvatarFace, AvatarHair, AvatarHelmet, Weapon, Monster, SummonMonster };
    using Loaded = engine::Callback<void(std::shared_ptr<engine::Template>)>;

    static GameResourceManager* Instance();
    /// Each calls back at once, with none when there is no such model. Players have bodies, faces, hair and helmets.
    void LoadPlayerModel(ModelType modelType, Ostravins::GenderType genderType, std::uint32_t id,
                         const Loaded& callback);
    void LoadMonsterModel(std::uint32_t id, const Loaded& callback);
    void LoadSummonMonsterModel(std::uint32_t id, const Loaded& callback);
};
