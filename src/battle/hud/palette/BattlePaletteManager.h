#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "battle/hud/palette/BattleActionDatas.h"
#include "battle/hud/palette/BattlePaletteAccessors.h"

class BattlePaletteItemController;
class BattlePaletteSlot;
class BattlePaletteUI;
namespace Ostravins {
class GameSoundPlayer;
}

/// Decides what a tap on the palette does: whether a skill may be used now, what is shown of it, and when it may be
/// used again.
class BattlePaletteManager : public engine::Referable {
public:
    static constexpr std::int32_t MaxSlotNum = 4, itemSlotIndex = 4;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    struct StateFlg {
        static constexpr std::uint32_t ReadyLock = 1,  // the battle has accepted an action that hasn't run yet
            ReadyBuild = 2,                            // a building waits for its place
            TargetSelect = 4,                          // the player chooses whom a skill serves
            Silence = 8, Seal = 16, WorldMode = 32;
    };
    struct InitializeResourcePackage {
        std::unique_ptr<BattlePaletteBattleUIAccessor> BattleUIAccessor;
        std::unique_ptr<BattlePaletteBSMAccessor> BSMAccessor;
        BattlePaletteUI* PaletteUI = nullptr;
        SpriteTable SkillSSO, ItemSSO;
        Ostravins::GameSoundPlayer *CommonSEPlayer = nullptr, *BattleSEPlayer = nullptr;  // may be none
        const BattleActionDatas::Master* Master = nullptr;
        BattleActionDatas::SkillTimeLines SkillTLDict;
        bool WorldMode = false;
    };

    explicit BattlePaletteManager(InitializeResourcePackage package);
    ~BattlePaletteManager() override;

    /// Shows the arrangement in the slots.
    void SetPaletteInSkill();
    void UpdateLogic(float battleDeltaTime);
    void SetStAilment(bool seal, bool silence);
    /// How quickly skills come back, in per cent.
    void SetBuff(std::int32_t ctBuff, std::int32_t magicCTBuff, std::int32_t buildingCTBuff);
    /// The choice for the slot whose skill is being changed.
    void SetSkillInSlot(const std::shared_ptr<BattleActionButtonData>& data);
    void SetLearningSkill(std::span<const std::uint8_t> skillTypes, std::span<const std::uint32_t> skillIDs,
                          bool isRecovery);

    // --- what the battle tells
    void OnReadySkill(std::int32_t slotIndex);
    void OnReadyItem();
    void OnExecuteBuilding();
    void OnExecuteSkill();
    void OnCancelBuilding() { OnCancelSkill(); }
    void OnCancelSkill();
    /// False while he can't act: the choice stays open until he is on his feet.
    bool OnChoiceTargetPlayerId(std::uint32_t targetPlayerId);
    void OnCloseTargetSelect();
    void OnReset();
    void ResetAllCoolTime();

    bool IsOpenPortableItem() const;
    void ClosePortableItem();
    void SetPortableItemNum(std::span<const std::uint32_t> portableIds, std::span<const std::uint32_t> portableNums);

    // --- what the player does
    void OnSlotPush(std::int32_t index) { SkillInvoke(index); }
    void OnSlotLongPress(std::int32_t index) { InvokeOpenSkillSelect(index); }
    void OnSlotFlick(std::int32_t index) { OnSlotLongPress(index); }
    void SkillInvoke(std::int32_t slotIndex);
    void InvokeItem(const BattleActionButtonData& data);
    void InvokeOpenSkillSelect(std::int32_t slotIndex);
    bool IsStateFlgActive(std::uint32_t bits) const { return stateFlg & bits; }

private:
    BattleActionButtonData* GetActionData(std::int32_t slotIndex) const;
    BattlePaletteSlot& Slot(std::int32_t index) const;
    void StateFlgOn(std::uint32_t bits) { stateFlg |= bits; }
    void StateFlgOff(std::uint32_t bits) { stateFlg &= ~bits; }
    bool IsBlocked(const BattleActionButtonData& data) const;
    void UseSkill(std::int32_t slotIndex, std::uint32_t targetPlayerId);
    void Declare(engine::Action action);
    void SetAllSlotView();
    void SetSlotView(const BattleActionButtonData& data, std::int32_t index);
    void UpdateCoolTimer(float battleDeltaTime);
    void OpenSingleTarget(std::int32_t slotIndex);
    void PlayCommonSE(std::uint32_t id);

    engine::Ref<BattlePaletteUI> paletteUI;
    BattleActionDatas datas;
    std::int32_t readySlotIndex = -1, changingSlotIndex = -1, readyBuildingSlotIndex = -1, targetSelectSlotIndex = -1;
    std::uint32_t stateFlg = 0;
    engine::Action pressed;
    float pressTime = 0;  // seconds for which the last press still counts
    std::unique_ptr<BattlePaletteBattleUIAccessor> battleUIAccessor;
    std::unique_ptr<BattlePaletteBSMAccessor> bsmAccessor;
    const BattleActionDatas::Master* master;
    BattleActionDatas::SkillTimeLines skillTLDictCache;
    SpriteTable skillSSO;
    engine::Ref<Ostravins::GameSoundPlayer> commonSEPlayer;
    std::int32_t skillCTBuffPer = 100, magicCTBuffPer = 100, buildingCTBuffPer = 100;
    engine::Own<BattlePaletteItemController> itemController;
};
