#pragma once

#include <array>

#include "engine/Math.h"
#include "engine/Ref.h"
#include "gameplay_common/ActorType.h"
#include "gameplay_common/BattleTime.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsBattleDefine.h"

class ActorBase;
class ActorSource;
class BattleCameraManager;
class MapManager;
class TableContainer;
namespace Ostravins {
class GameEffectPlayer;
}
namespace Quon::FX {
class FxExpression;
}
namespace engine {
class SceneObject;
}

/// The hub of a battle: its clocks, its constants, its actors and what they need of each other.
class BattleSceneManager : public engine::Referable {
public:
    using ActorType = Ostravins::ActorType;

    BattleSceneManager();
    ~BattleSceneManager() override;

    PROPERTY(RoomFrame, ClientRoomFrame, {})
    PROPERTY(BattleStep, GameFrame, {})
    PROPERTY(bool, IsWorldMode, false)
    PROPERTY(Ostravins::OstravinsBattleDefine, BattleDefine)
    PROPERTY(engine::Ref<ActorBase>, ControlPlayer)  // the player of this device
    PROPERTY(engine::Ref<Ostravins::GameEffectPlayer>, EfxPlayerBattle)
    PROPERTY(engine::Ref<::TableContainer>, TableContainer)
    PROPERTY(engine::Ref<::BattleCameraManager>, BattleCameraManager)  // none in battles without a camera
    ::MapManager& MapManager() const { return *mapManager; }

    /// Who has the actors of a type.
    void SetActorSource(ActorType type, ActorSource* source);
    ActorBase* GetActor(std::uint32_t actorId) const;
    ActorBase* GetActor(ActorType actorType, std::uint32_t actorId) const;

    /// What happens far away is neither heard nor seen; then the handle is 0.
    std::uint32_t PlaySe(Ostravins::GameSound::PlayerType soundPlayerType, std::uint32_t reqNo, std::uint8_t riseAreaId,
                         float delay);
    std::uint32_t PlayEffect(const ActorBase* playActor, Ostravins::GameEffectPlayer* effectPlayer,
                             std::uint32_t playEffectId, std::uint32_t thisId, engine::SceneObject* targetTransform,
                             engine::Vec3 position, engine::Quat rotation, engine::Vec3 scale, bool isFollowPosition,
                             bool isFollowRotate, bool isFollowPositionOffset,
                             const Quon::FX::FxExpression* expression);

private:
    std::array<engine::Ref<ActorSource>, 8> actorSources;
    engine::Ref<::MapManager> mapManager;
};
