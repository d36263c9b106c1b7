#pragma once

#include <cstdint>
#include <string>

#include "battle/hud/plates/StatusEffectUi.h"

class HpBar;
class LongPressButton;

/// Name, HP and what affects an actor, wherever they stand together.
class BattleUIActor : public Tavro::CustomBehaviour {
public:
    virtual ~BattleUIActor() = default;
    virtual void Init(std::uint32_t actorId, const std::string& name, int hp, int maxHp);
    virtual void SetName(const std::string& name);
    virtual void UpdateHp(int hp);
    virtual void InitHp(int hp, int maxHp);
    virtual void UpdateStatusIcon(const ActorBase& actor, const StatusEffectUi::Tables& tables);
    void SetStatusIconSprite(std::shared_ptr<SpriteScriptableObject> sprites);
    PROPERTY(std::uint32_t, ActorId, 0)

private:
    PART(engine::Text, playerName);
    PART(HpBar, hpBar);
    PART(StatusEffectUi, ailmentBuffIcons);
};

class BattleUIBoss : public BattleUIActor {
public:
    using BattleUIActor::Init;
    void Init(std::uint32_t actorId, std::uint32_t bossMasterId, int maxHp, int hp, const std::string& name);
    void SetPortrait(engine::SpritePtr sprite);
    void UpdateStatusIcon(const ActorBase& actor, const StatusEffectUi::Tables& tables) override;
    PROPERTY(bool, IsDeath, false)

private:
    PART(engine::Image, portrait);
};

/// An item and how many there are.
class BattleUIItemButton : public Tavro::CustomBehaviour {
public:
    void SetItemButton(std::uint32_t battleItemId, const std::string& itemName, int itemAmount,
                       const engine::SpritePtr& sprite, const engine::MaterialPtr& material);
    void CantUseItem();
    void SetEmpty();

private:
    PART(LongPressButton, button, ".");
    PART(engine::Image, itemImg);
    PART(engine::Text, nameText);
};

/// Fills while something recovers.
class BattleUIPlayerCoolTimeMarker : public Tavro::CustomBehaviour {
public:
    void Init() { Enable(false); }
    void Enable(bool on);
    /// What is left, from 1 to 0.
    void UpdateCoolTime(float ratio);

private:
    PART(engine::Image, frameImage);
    FIELD(engine::Vec3, dispPosition, 0, 0, 0);
    FIELD(engine::Vec3, outPosition, 2000, 0, 0);
    bool isEnabled = false;
};
