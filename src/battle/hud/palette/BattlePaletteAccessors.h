#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "battle/hud/palette/BattleActionButtonData.h"
#include "engine/Ref.h"

class BattleSceneManager;
class BattleUI;
class SpriteScriptableObject;

/// What the palette asks of the battle's interface.
class BattlePaletteBattleUIAccessor {
public:
    explicit BattlePaletteBattleUIAccessor(BattleUI* battleUI);
    virtual ~BattlePaletteBattleUIAccessor();
    virtual void OpenSingleTarget(std::int32_t ailmentAttribute, const std::string& spriteName,
                                  const std::string& skillName, const std::string& skillDesc);
    virtual void CloseSingleTarget();
    virtual void OpenSkillSelectWindow(std::int32_t slotIndex, std::span<const BattleActionShortCutData> skillShortCuts,
                                       const BattleActionButtonDatas& skillList,
                                       const std::shared_ptr<SpriteScriptableObject>& skillSSO);

private:
    engine::Ref<BattleUI> battleUI;
};

/// What the palette asks of the battle. It answers inside the call, if it accepts.
class BattlePaletteBSMAccessor {
public:
    explicit BattlePaletteBSMAccessor(BattleSceneManager* bsm);
    virtual ~BattlePaletteBSMAccessor();
    virtual void DeclareUseSkill(const BattleActionButtonData& skillData, std::int32_t slotIndex,
                                 std::uint32_t targetPlayerId);
    virtual bool DeclareUseItem(const BattleActionButtonData& itemData);
    virtual void DeclareCancelBuilding();

private:
    engine::Ref<BattleSceneManager> bsm;
};
