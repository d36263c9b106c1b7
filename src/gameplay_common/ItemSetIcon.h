#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
class SceneHome;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
enum class EquipmentType : int;
enum class RewardCategory : int;
namespace Master {
struct ItemSetData;
}
}  // namespace Ostravins

/// The icon of anything that can be given: equipment, items, runes, currencies.
class itemSetIcon : public Tavro::CustomBehaviour {
public:
    static constexpr engine::Vec2 BareSize{100, 100};
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    using RewardCategory = Ostravins::RewardCategory;
    /// Its backgrounds and frames.
    enum class Category : int {
        EquipN,
        EquipHN,
        EquipR,
        EquipSR,
        EquipSSR,
        Mat,
        BattleItem,
        SpecialItem,
        Rune,
        Gold,
        Gem,
        SP,
        CompoundItem,
        StrengItem,
        SaleItem
    };

    /// The first entry of the set.
    void SetIcon(const SceneHome* home, const Ostravins::Master::ItemSetData& itemSet);
    void SetIcon(const TableContainer& tableContainer, const SpriteTable& itemSprite,
                 const SpriteTable& equipTypeSprite, std::uint32_t id, RewardCategory category, std::uint32_t syLv);
    /// From the tables of the town.
    void SetItemIcon(const SceneHome* home, std::uint32_t id, RewardCategory category, std::uint32_t syLv = 1);
    void SetEquipIcon(const SceneHome* home, std::uint32_t id, std::uint32_t syLV, RewardCategory category);
    /// Looks like the other one.
    void SetIcon(const itemSetIcon& item);

    void SetActiveFrame(bool isActive);
    void SetBgAndFrame(int index);
    void SetIconScale(bool isRune);
    void SetEquipTypeIcon(std::uint32_t id, std::uint32_t syLv, Ostravins::EquipmentType type,
                          const SpriteTable& spriteObj);
    void SetItemTypeIcon(RewardCategory category, std::uint8_t type);
    static std::uint8_t GetMaterialType(const TableContainer& container, std::uint32_t id);
    static int GetMaterialTypeiconIndex(std::uint8_t type);
    std::uint32_t GetNum() const { return num; }
    PROPERTY(int, TypeIconIndex, 0)

private:
    struct Picture {
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
    };
    /// Background, frame and marks. False for what has no look of its own.
    bool Fill(const TableContainer& container, const SpriteTable& equipTypeSprite, std::uint32_t id,
              RewardCategory category, std::uint32_t syLv);
    void Show(const Picture& picture, bool isRune);

    PART(ChangeSpriteImage, iconBg);
    PART(ChangeSpriteImage, icon);
    PART(ChangeSpriteImage, iconFrame);
    PART(ChangeSpriteImage, runeFrame);
    PART(ChangeSpriteImage, itemTypeIcon);
    PART(engine::Image, equipTypeIcon, engine::Optional);
    FIELD(engine::Vec3, iconRuneScale, 0.8f, 0.8f, 1);
    FIELD(engine::Vec3, iconScale, 0.9f, 0.9f, 1);
    std::uint32_t num = 1;
};
