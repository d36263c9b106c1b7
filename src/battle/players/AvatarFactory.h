#pragma once

#include <memory>

#include "battle/players/AvatarPartsContainer.h"
#include "engine/Callback.h"
#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/GameResourceManager.h"

class PlayerAnimatorContainer;
class TableContainer;
struct PlayerAvatarData;
namespace engine {
class Template;
}
namespace Quon::BinarySheet {
class GroupAccessorManager;
}
namespace Ostravins::WebApi::Container {
struct UserData;
}

/// Builds the models of players, each over some frames. Whatever shows some owns one; what is still being built goes
/// with it.
class AvatarFactory : public Tavro::CustomBehaviour {
public:
    using Callback = engine::Callback<void(engine::SceneObject* model, const AvatarPartsContainer& parts)>;

    static AvatarFactory* CreateInstance(engine::SceneObject* parent);
    static PlayerAvatarData CreateAvatarData(const Ostravins::WebApi::Container::UserData& data,
                                             const TableContainer& tableContainer);
    /// Tells the model once, whatever it lacks. It stands in the scene; who asked for it places it. One with a
    /// silhouette shines through what hides it.
    void CreatePlayer(const Quon::BinarySheet::GroupAccessorManager* accessorManager,
                      const PlayerAvatarData& avatarData, bool isUseSilhouette, bool isUseHomeMotion,
                      bool isIgnoreProbe, Callback callback);
    /// A head of the program's own models, laid upon these. Says whether there is such a one.
    static void CreateHeadParts(GameResourceManager::ModelType modelType, Ostravins::GenderType gender,
                                std::uint32_t id, engine::SceneObject* neckParent, engine::SceneObject* headParent,
                                const engine::Callback<void(bool)>& callback);
    static void CreateWeaponEffectModel(const engine::Template& prefab, engine::SceneObject* parent);
    static engine::SceneObject* CreateModel(const engine::Template& prefab, engine::SceneObject* parent);

private:
    engine::Routine CreatePlayerAvatar(std::shared_ptr<const PlayerAvatarData> avatarData, bool isUseSilhouette,
                                       bool isUseHomeMotion, bool isIgnoreProbe, Callback callback);
    std::string ChooseMotions(std::uint32_t motionType, Ostravins::GenderType gender, bool isUseHomeMotion) const;

    std::shared_ptr<PlayerAnimatorContainer> playerAnimatorContainer;  // loaded by the first build
};
