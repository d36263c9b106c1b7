#pragma once

#include "battle/hud/plates/BattleUISinglePlayerTarget.h"

class ChangeSpriteImage;
class FlipButton;
class HpBar;

/// A member of the party whom a skill could serve.
class BattleUISinglePlayerTargetObject : public Tavro::CustomBehaviour {
public:
    using SpriteTable = BattleUISinglePlayerTarget::SpriteTable;
    using AilmentIcons = BattleUISinglePlayerTarget::AilmentIcons;

    void Init();
    void SetStatusIconData(SpriteTable sprites) { statusIconSprite = std::move(sprites); }
    void SetStAilmentIconMaster(AilmentIcons rows) { stAilmentIconMaster = std::move(rows); }
    void SetPlayer(const TableContainer& tables, std::uint32_t jobId, int genderId, int playerIndex,
                   const std::string& name, const SpriteTable& jobSprite, engine::Action pressCallback,
                   bool isControllPlayer);
    /// The player himself stands on top.
    void UpdatePlayerIndex(int playerIndex, bool isControllPlayer);
    void UpdatePlayer(const ActorBase& actor, bool isOutArea, int healAilmentAttribute);
    /// The bit of the skills that cure it.
    static int GetHealStAilmentAttribute(std::uint32_t type);

private:
    void SetStAilment(engine::Image& icon, std::uint32_t type) const;

    PART(FlipButton, bgButton, ".");
    PART(ChangeSpriteImage, playerIndexImage);
    PART(engine::Image, jobImage);
    PART(engine::Text, nameText);
    PART(HpBar, hpBarObj);
    PARTS(engine::Image, ailmentImage);
    PART(engine::Image, cantSelect);  // covers the row, touches included

    SpriteTable statusIconSprite;
    AilmentIcons stAilmentIconMaster;
};
