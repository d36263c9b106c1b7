/*
 * Declares row types for equipment, items, food and the collection book, each as a column list
 * plus a struct whose body ROW builds from that list. A list is a macro that takes four other
 * macros, so the code that passes in KEY, COLUMN, TEXT and ARRAY decides what each column turns
 * into. Each list opens with its single KEY, and the columns expand in the order written. Rows
 * refer to one another by id values and hold no pointers, so a lookup goes from an id column to
 * the key of another type. Keys differ in width and in spelling, Id or ID, from type to type.
 */
#pragma once
// Equipment, items, food and the collection book.

#include "masterdata/Row.h"

namespace Ostravins::Master {

// The key width sets what can refer to this row: equipment ids need 32 bits here and become the
// upper part of the 64-bit keys of the per-level rows below. SkillTypes and SkillGroupIds are
// separate arrays, and nothing in the list ties their lengths together.
#define EQUIP_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, NameMsgId) COLUMN(uint32_t, DescMsgId) TEXT(AssetBundleName) \
    TEXT(AvatarParts) TEXT(UiImage) TEXT(UiIcon) COLUMN(uint8_t, EquipGroup) COLUMN(uint8_t, EquipCategory) \
    COLUMN(uint8_t, EquipType) COLUMN(uint8_t, Rarity) ARRAY(uint8_t, SkillTypes) ARRAY(uint32_t, SkillGroupIds) \
    COLUMN(uint16_t, GainOrbs) COLUMN(uint16_t, RequireCompositeExpType) COLUMN(uint32_t, SortID) \
    COLUMN(uint32_t, SellPriceBase) COLUMN(uint16_t, AttributeFlag)
struct EquipList { ROW(EquipList, EQUIP_LIST_COLUMNS) };

// SynthesisLvMax is one cap for the rarity, while UpgradeLvMax and CompositeLvMax are arrays and
// can hold several. All three are bytes, so no cap can pass 255 although the level part of the
// composite keys has 16 bits. EquipAwakeIconDataIds has the same 16-bit width as the key of
// EquipAwakeIconData.
#define EQUIP_RARITY_DEFINE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, Id) COLUMN(uint8_t, SynthesisLvMax) ARRAY(uint16_t, EquipAwakeIconDataIds) \
    ARRAY(uint8_t, UpgradeLvMax) ARRAY(uint8_t, CompositeLvMax) COLUMN(uint32_t, CompositeRequireGoldBase) \
    COLUMN(uint16_t, CompositeRequireGoldAdjust) COLUMN(uint16_t, CompositeGainExpAdjust) \
    COLUMN(uint32_t, CompositeGainExpBase)
struct EquipRarityDefine { ROW(EquipRarityDefine, EQUIP_RARITY_DEFINE_COLUMNS) };

// Key: equipment id << 16 | level.
#define EQUIP_UPGRADE_MATERIAL_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(uint32_t, UpgradePrice) ARRAY(uint32_t, UpgradeMaterialItemId) \
    ARRAY(uint8_t, UpgradeMaterialItemNumber) ARRAY(uint16_t, SkillLevels)
// Widen the equipment id to 64 bits before shifting it. Id 110100 at level 5 gives 110100 * 65536
// + 5 = 7215513605, which is more than 32 bits can hold, so a 32-bit shift would drop the upper
// bits and look up another key. The level must stay below 65536 or it runs into the id.
struct EquipUpgradeMaterial { ROW(EquipUpgradeMaterial, EQUIP_UPGRADE_MATERIAL_COLUMNS) };

// Key: equipment id << 16 | level.
#define EQUIP_SYNTHESIS_MATERIAL_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(int32_t, HP) COLUMN(int32_t, Str) COLUMN(int32_t, Def) COLUMN(int32_t, Int) \
    COLUMN(int32_t, Mnd) COLUMN(int32_t, Tec) COLUMN(int32_t, Cri) COLUMN(int16_t, GuardRatio) \
    COLUMN(uint8_t, RequireQuantity) COLUMN(uint8_t, RuneSlot) COLUMN(uint32_t, RequireGold) TEXT(AuraModel)
// One row stands for one level of one equipment, so consecutive levels have consecutive keys. The
// stat columns are signed and may hold negative values, whereas the quantity, rune slot and gold
// columns are unsigned.
struct EquipSynthesisMaterial { ROW(EquipSynthesisMaterial, EQUIP_SYNTHESIS_MATERIAL_COLUMNS) };

// Key: equipment id << 16 | level.
#define EQUIP_COMPOSITE_MATERIAL_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(int32_t, MaxHP) COLUMN(int32_t, MaxStr) COLUMN(int32_t, MaxDef) COLUMN(int32_t, MaxInt) \
    COLUMN(int32_t, MaxMnd) COLUMN(int32_t, MaxTec)
struct EquipCompositeMaterial { ROW(EquipCompositeMaterial, EQUIP_COMPOSITE_MATERIAL_COLUMNS) };

// GainExpSuccessfulRatio and GainExpSuccessfulBonus are independent arrays. Code that pairs them
// by index has to keep within the shorter one.
#define EQUIP_COMPOSITE_DEFINE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint8_t, SelectableMax) COLUMN(uint16_t, GainExpBonusByType) \
    ARRAY(uint16_t, GainExpSuccessfulRatio) ARRAY(uint16_t, GainExpSuccessfulBonus)
struct EquipCompositeDefine { ROW(EquipCompositeDefine, EQUIP_COMPOSITE_DEFINE_COLUMNS) };

// The Support and Exclude columns mirror each other: a group, a type and an item id array on each
// side. Groups and types are bytes like EquipGroup and EquipType in EquipList, while the ids take
// the full 32 bits.
#define EQUIP_COMPOSITE_ABRASIVES_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, RequireGoldBase) COLUMN(uint32_t, GainExpBase) ARRAY(uint8_t, SupportGroup) \
    ARRAY(uint8_t, SupportType) ARRAY(uint32_t, SupportItemIds) ARRAY(uint8_t, ExcludeGroup) \
    ARRAY(uint8_t, ExcludeType) ARRAY(uint32_t, ExcludeItemIds)
struct EquipCompositeAbrasives { ROW(EquipCompositeAbrasives, EQUIP_COMPOSITE_ABRASIVES_COLUMNS) };

// Key: id << 16 | level.
#define EQUIP_COMPOSITE_REQUIRE_EXP_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint64_t, Id) COLUMN(uint32_t, RequireExp)
// Uses the same key layout as the equipment rows: key >> 16 gives back the id, and key & 0xFFFF
// the level.
struct EquipCompositeRequireExpData { ROW(EquipCompositeRequireExpData, EQUIP_COMPOSITE_REQUIRE_EXP_DATA_COLUMNS) };

#define EQUIP_COMPOSITE_AWAKEN_STONE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, AwakenTargetFlag)
struct EquipCompositeAwakenStone { ROW(EquipCompositeAwakenStone, EQUIP_COMPOSITE_AWAKEN_STONE_COLUMNS) };

#define EQUIP_AWAKE_ICON_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, Id) COLUMN(uint8_t, IconColor) COLUMN(uint8_t, IconFrame)
struct EquipAwakeIconData { ROW(EquipAwakeIconData, EQUIP_AWAKE_ICON_DATA_COLUMNS) };

// The three arrays hold signed 16-bit whole numbers, from -32768 to 32767. A fraction can't be
// stored directly, and ARRAY states no element count, so check the length before reading
// components.
#define EQUIP_OBJECT_SETTINGS_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) ARRAY(int16_t, Position) ARRAY(int16_t, Rotation) ARRAY(int16_t, Scale)
struct EquipObjectSettings { ROW(EquipObjectSettings, EQUIP_OBJECT_SETTINGS_COLUMNS) };

// The alignas(4) is part of the type argument and moves Category and Type to 4-byte boundaries. If
// Rarity sits at offset n, with n a multiple of 4, BringLimit is at n + 1, Category at n + 4 and
// Type at n + 8. Dropping it would pack the two bytes right after BringLimit and change the
// layout. Such an argument is valid only where it starts a declaration, not as a template argument
// or inside sizeof.
#define ITEM_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, Id) COLUMN(uint32_t, NameMsgId) COLUMN(uint32_t, DescMsgId) COLUMN(uint8_t, Rarity) \
    COLUMN(uint8_t, BringLimit) COLUMN(alignas(4) uint8_t, Category) COLUMN(alignas(4) uint8_t, Type) \
    COLUMN(uint32_t, SellPrice) TEXT(Thumbnail) COLUMN(uint32_t, BattleItemId) COLUMN(uint32_t, SortId)
struct ItemList { ROW(ItemList, ITEM_LIST_COLUMNS) };

// The contents of a set are spread over parallel arrays instead of a nested type, so one entry is
// read at the same index in each. Category is 32 bits wide here but a byte in ItemList, so widen
// before comparing.
#define ITEM_SET_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) TEXT(Icon) COLUMN(uint32_t, NameMsgId) COLUMN(uint32_t, DescMsgId) ARRAY(uint32_t, Category) \
    ARRAY(uint32_t, ItemId) ARRAY(uint32_t, ItemQuantity) ARRAY(uint8_t, CompositeLV) ARRAY(uint8_t, UpgradeLV) \
    ARRAY(uint8_t, SynthesisLV)
struct ItemSetData { ROW(ItemSetData, ITEM_SET_DATA_COLUMNS) };

// The two ingredients are fixed columns, not arrays, so a third would need new columns. Ingredient
// counts are bytes and stop at 255, while ResultItemNum has 32 bits. The counts come before the
// types and ids, so go by column name and not by position.
#define MIXED_ITEM_RECIPE_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(uint16_t, SortID) COLUMN(uint32_t, NameMsgId) COLUMN(uint32_t, DescMsgId) \
    COLUMN(uint16_t, MixedCost) COLUMN(uint8_t, Item1Num) COLUMN(uint8_t, Item2Num) COLUMN(uint8_t, Item1Type) \
    COLUMN(uint32_t, Item1Id) COLUMN(uint8_t, Item2Type) COLUMN(uint32_t, Item2Id) COLUMN(uint8_t, ResultItemType) \
    COLUMN(uint32_t, ResultItemId) COLUMN(uint32_t, ResultItemNum) COLUMN(uint8_t, RecipeRequired)
struct MixedItemRecipe { ROW(MixedItemRecipe, MIXED_ITEM_RECIPE_COLUMNS) };

// PassiveIDs are 32-bit ids, as wide as the key of PassiveMasterData. They are too narrow for the
// 64-bit id and level key of PassiveUpgradeData.
#define FOOD_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(uint16_t, SortID) COLUMN(uint8_t, ReleaseGR) COLUMN(uint32_t, NameMsgID) TEXT(Icon) \
    TEXT(GrayOutIcon) COLUMN(uint32_t, Price) ARRAY(uint32_t, PassiveIDs) ARRAY(uint32_t, PassiveDescMsgIDs)
struct FoodData { ROW(FoodData, FOOD_DATA_COLUMNS) };

// The byte-wide key allows at most 256 different rows. Values is signed, so an entry may lower
// something as well as raise it.
#define DRINK_EFFECT_MASTER_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint8_t, ID) COLUMN(uint16_t, RequireTicketNum) COLUMN(uint32_t, NameMsgId) COLUMN(uint32_t, DescMsgId) \
    TEXT(IconImageName) TEXT(GrayOutIconName) COLUMN(uint32_t, DrinkTicketID) COLUMN(uint32_t, DurationTime) \
    COLUMN(uint32_t, ResetAvailableTime) ARRAY(int32_t, Values)
struct DrinkEffectMasterData { ROW(DrinkEffectMasterData, DRINK_EFFECT_MASTER_DATA_COLUMNS) };

// CollectionNumber is a column of its own beside the key, so don't use one in place of the other.
#define COLLECTION_WEAPON_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(uint16_t, CollectionNumber) COLUMN(uint32_t, CollectionTargetId) \
    COLUMN(uint32_t, MsgDescId)
struct CollectionWeaponList { ROW(CollectionWeaponList, COLLECTION_WEAPON_LIST_COLUMNS) };

#define COLLECTION_ARMOR_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(uint16_t, CollectionNumber) COLUMN(uint32_t, CollectionTargetId) \
    COLUMN(uint32_t, MsgDescId)
struct CollectionArmorList { ROW(CollectionArmorList, COLLECTION_ARMOR_LIST_COLUMNS) };

// Accessories, consumables and materials share one column layout, which adds SourceType and
// SourceMessageId arrays to the weapon and armor columns. A column added to one of the three has
// to be added to the others if they are to stay alike.
#define COLLECTION_ACCESSORY_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(uint16_t, CollectionNumber) COLUMN(uint32_t, CollectionTargetId) \
    ARRAY(uint8_t, SourceType) ARRAY(uint32_t, SourceMessageId) COLUMN(uint32_t, MsgDescId)
struct CollectionAccessoryList { ROW(CollectionAccessoryList, COLLECTION_ACCESSORY_LIST_COLUMNS) };

#define COLLECTION_CONSUMPTION_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(uint16_t, CollectionNumber) COLUMN(uint32_t, CollectionTargetId) \
    ARRAY(uint8_t, SourceType) ARRAY(uint32_t, SourceMessageId) COLUMN(uint32_t, MsgDescId)
struct CollectionConsumptionList { ROW(CollectionConsumptionList, COLLECTION_CONSUMPTION_LIST_COLUMNS) };

#define COLLECTION_MATERIAL_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(uint16_t, CollectionNumber) COLUMN(uint32_t, CollectionTargetId) \
    ARRAY(uint8_t, SourceType) ARRAY(uint32_t, SourceMessageId) COLUMN(uint32_t, MsgDescId)
struct CollectionMaterialList { ROW(CollectionMaterialList, COLLECTION_MATERIAL_LIST_COLUMNS) };

// Here CollectionTargetId is an array, unlike in the other collection lists, so one entry can
// cover several targets. Code shared between the lists can't treat it as a single value. TribeType
// has 32 bits, the width of the word constants in TribeTypeEnumerate.
#define COLLECTION_ENEMY_LIST_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint16_t, ID) COLUMN(uint16_t, CollectionNumber) ARRAY(uint32_t, CollectionTargetId) TEXT(IconName) \
    COLUMN(uint32_t, MsgDescId) COLUMN(uint32_t, TribeType) COLUMN(uint16_t, Size) COLUMN(uint32_t, HabitatMsgId)
struct CollectionEnemyList { ROW(CollectionEnemyList, COLLECTION_ENEMY_LIST_COLUMNS) };

}  // namespace Ostravins::Master
