#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/BattleTime.h"

class ActorBase;
class BattleFloatingInfoObject;
class Enemy;
class SpriteScriptableObject;
class StAilmentController;
class StatusEffectUi;
class TableContainer;
namespace Ostravins {
enum class PartyPlayStyle : int;
struct OstravinsBattleDefine;
}  // namespace Ostravins

/// The plate over an actor: name, HP and what affects it. Pooled; its kind never changes.
class BattleFloating : public Tavro::CustomBehaviour {
public:
    enum class FloatingType : int { Player, Zako, Boss, Other, GO };
    static constexpr int ClosedPartyIconSpriteId = 3;

    void Init(FloatingType kind, engine::Camera* uiCamera, engine::Camera* battleCamera, engine::Vec3 scale,
              engine::SceneObject* parent, float uiPosZ, const std::shared_ptr<SpriteScriptableObject>& sprites);

    // --- by the kind of actor
    void SetPlayer(const std::string& name, std::int64_t hp, std::int64_t maxHp, int playerIndex,
                   engine::Color nameColor, Ostravins::PartyPlayStyle playStyle);
    void SetEnemy(const std::string& name, std::int64_t hp, std::int64_t maxHp, std::uint32_t level, int strengthType);
    void SetBoss(const std::string& name, std::int64_t hp, std::int64_t maxHp, std::uint32_t level);
    void SetBuilding(std::int64_t hp, std::int64_t maxHp);
    void SetGimmick(std::int64_t hp, std::int64_t maxHp);
    void SetSummonMonster(std::int64_t hp, std::int64_t maxHp);
    void SetGateOstravin(const std::string& name, const std::string& message);

    void SetTarget(engine::SceneObject* target);
    void SetTarget(engine::SceneObject* target, engine::SceneObject* infoRoot, engine::SceneObject* markerRoot,
                   float offsetHeight);
    void UpdatePosition();
    /// Where a point of the battle stands on the canvas of the plate.
    engine::Vec3 WorldToCanvasPoint(engine::Vec3 position) const;
    void InitHp(std::int64_t hp, std::int64_t maxHp, const StAilmentController* ailments);
    void UpdateHp(std::int64_t hp);
    void SetName(const std::string& name);
    void SetPlayerName(const std::string& name);
    void SetNameColor(engine::Color color);
    void SetRelationFlag(std::uint16_t relation);
    void SetPlayStyle(Ostravins::PartyPlayStyle style, bool inParty);
    void SetMessage(const std::string& text);
    void SetMessageActive(bool on);
    void UpdateStatusIcon(ActorBase& actor, const TableContainer& tables,
                          const Ostravins::OstravinsBattleDefine& battleDefine);
    void UpdateLogic(RoomFrame curRoomFrame);
    /// Hides the plate of a boss that goes from area to area.
    void SetIsAreaChanging(const Enemy& enemy);
    void SetParent(engine::SceneObject* parent);
    engine::SceneObject* ChatBalloonRoot() const;
    PROPERTY(FloatingType, Type, FloatingType::Player)
};
