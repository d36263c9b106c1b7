#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "battle/hud/palette/BattleActionButtonData.h"
#include "engine/Callback.h"

class BattlePaletteItemPortableSlot;
class BattlePaletteItemSlot;
class BattlePaletteItemUI;
class SpriteScriptableObject;
namespace Ostravins {
class GameSoundPlayer;
}

/// The items at hand: one is ready for use, a flick turns to the next, and a long press shows the other three.
class BattlePaletteItemController : public engine::Referable {
public:
    static constexpr std::size_t maxSlotNum = 4;
    struct StateFlg {
        static constexpr std::uint32_t FlickAnim = 1, PortableOpenAnim = 2, PortableCloseAnim = 4,
                                       SelectPortableItem = 8,  // the row is open
            ReadyLock = 16;                                     // the battle has accepted the item
    };
    struct InitializeResourcePackage {
        BattlePaletteItemUI* ItemUI = nullptr;
        BattleActionButtonDatas PortableList;
        engine::Callback<void(const BattleActionButtonData&)> DeclareItemCallback;
        std::shared_ptr<SpriteScriptableObject> ItemSSO;
        const char *RecastAnimResource = "", *ExecuteAnimResource = "";
        Ostravins::GameSoundPlayer *CommonSEPlayer = nullptr, *BattleSEPlayer = nullptr;  // may be none
    };

    explicit BattlePaletteItemController(InitializeResourcePackage package);

    void UpdateLogic(float battleDeltaTime);
    void OnReadyItem() { StateFlgOn(StateFlg::ReadyLock); }
    void OnExecuteItem();
    void OnCancelItem() { StateFlgOff(StateFlg::ReadyLock); }
    void ClosePortable();
    bool IsOpenPortable() const { return IsStateFlgActive(StateFlg::PortableOpenAnim | StateFlg::SelectPortableItem); }
    bool IsAtRest() const { return stateFlg == 0; }
    void ResetAllCoolTime();
    void OnReset();
    /// What was used before a battle was taken up again.
    void SetPortableItemNum(std::span<const std::uint32_t> portableIds, std::span<const std::uint32_t> portableNums);

    void OnPushMainSlot();
    void OnLongPressMainSlot();
    void OnFlickMainSlot(bool isUp);
    void OnPushPortableSlot(std::int32_t index);
    bool IsStateFlgActive(std::uint32_t bits) const { return stateFlg & bits; }

private:
    void StateFlgOn(std::uint32_t bits) { stateFlg |= bits; }
    void StateFlgOff(std::uint32_t bits) { stateFlg &= ~bits; }
    BattleActionButtonData& Entry(std::size_t index) const { return *portableList[index % maxSlotNum]; }
    BattleActionButtonData& MainEntry() const { return Entry(mainSlotDataIndex); }
    BattlePaletteItemSlot& MainSlot() const;
    /// Of an icon: how much of the cool-down is left.
    static float TimerOf(const BattleActionButtonData& data);
    static std::string GetValueMessage(std::uint32_t value);
    /// The next one in that direction that isn't empty; -1: there is no other.
    std::int32_t GetItemNextDataIndex(std::int32_t step) const;
    void OpenPortable();
    void SetupMainSlotMainIcon();
    void SetupMainSlotSubIcon();
    void SetupPortableSlotIcon(BattlePaletteItemPortableSlot& slot, std::size_t index);
    bool IsTouchedElsewhere() const;
    void UpdateAnimations();
    void UpdateCoolTime(float battleDeltaTime);

    engine::Ref<BattlePaletteItemUI> itemUI;
    BattleActionButtonDatas portableList;
    engine::Callback<void(const BattleActionButtonData&)> declareItemCallback;
    std::shared_ptr<SpriteScriptableObject> itemSSO;
    engine::Ref<Ostravins::GameSoundPlayer> commonSEPlayer, battleSEPlayer;
    std::size_t mainSlotDataIndex = 0;
    std::uint32_t stateFlg = 0;
};
