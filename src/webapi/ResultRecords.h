#pragma once

#include "webapi/WireRecord.h"

namespace Ostravins::WebApi::Container {

#define RESULT_REWARD_PARAMETER_FIELDS(F) \
    F(uint32_t, jExp) F(uint32_t, jLV) F(uint32_t, sPoint) F(uint32_t, gold)
struct ResultRewardParameter {
    WIRE_RECORD(ResultRewardParameter, RESULT_REWARD_PARAMETER_FIELDS)
};

#define RESULT_REWARD_ITEM_FIELDS(F) \
    F(uint32_t, cID) F(uint32_t, iID) F(uint32_t, num) F(int64_t, tAid)
struct ResultRewardItem {
    WIRE_RECORD(ResultRewardItem, RESULT_REWARD_ITEM_FIELDS)
};

#define RESULT_REWARD_BONUS_NUM_FIELDS(F) \
    F(uint32_t, boID) F(uint32_t, bType) F(uint32_t, cID) F(uint32_t, iID) F(uint32_t, num)
struct ResultRewardBonusNum {
    WIRE_RECORD(ResultRewardBonusNum, RESULT_REWARD_BONUS_NUM_FIELDS)
};

#define RESULT_REWARD_QUEST_CLEAR_FIELDS(F) \
    F(uint32_t, clearTime) F(uint32_t, bTimeUpdated) F(uint32_t, gold) F(uint32_t, gPoint) F(uint32_t, endState) \
    F(uint32_t, nu)
struct ResultRewardQuestClear {
    WIRE_RECORD(ResultRewardQuestClear, RESULT_REWARD_QUEST_CLEAR_FIELDS)
};

#define RESULT_RECEIVE_PBOX_FIELDS(F) \
    F(uint32_t, cID) F(uint32_t, iID) F(uint32_t, num)
struct ResultReceivePbox {
    WIRE_RECORD(ResultReceivePbox, RESULT_RECEIVE_PBOX_FIELDS)
};

#define RESULT_REPORT_FIELDS(F) \
    F(uint32_t, uID, Key) F(uint32_t, rType)
struct ResultReport {
    WIRE_RECORD(ResultReport, RESULT_REPORT_FIELDS)
};

#define EQUIPMENT_UPGRADE_RESULT_FIELDS(F) \
    F(uint32_t, iID) F(uint32_t, eLV)
struct EquipmentUpgradeResult {
    WIRE_RECORD(EquipmentUpgradeResult, EQUIPMENT_UPGRADE_RESULT_FIELDS)
};

#define EQUIPMENT_SYNTHESIS_RESULT_FIELDS(F) \
    F(uint32_t, iID) F(uint32_t, syNum) F(uint32_t, syLV)
struct EquipmentSynthesisResult {
    WIRE_RECORD(EquipmentSynthesisResult, EQUIPMENT_SYNTHESIS_RESULT_FIELDS)
};

#define EQUIPMENT_COMPOSITE_RESULT_FIELDS(F) \
    F(uint32_t, iID) F(uint32_t, coExp) F(uint32_t, coLV) F(uint32_t, success)
struct EquipmentCompositeResult {
    WIRE_RECORD(EquipmentCompositeResult, EQUIPMENT_COMPOSITE_RESULT_FIELDS)
};

#define GACHA_MENU_FIELDS(F) \
    F(List<int64_t>, gmID)
struct GachaMenu {
    WIRE_RECORD(GachaMenu, GACHA_MENU_FIELDS)
};

#define GACHA_RESULT_FIELDS(F) \
    F(List<uint32_t>, iID) F(List<uint32_t>, nu) F(uint32_t, grown) F(uint32_t, sOrb)
struct GachaResult {
    WIRE_RECORD(GachaResult, GACHA_RESULT_FIELDS)
};

#define GACHA_MERGE_RESULT_FIELDS(F) \
    F(uint32_t, iID) F(List<uint32_t>, before) F(List<uint32_t>, after) F(uint32_t, sOrb)
struct GachaMergeResult {
    WIRE_RECORD(GachaMergeResult, GACHA_MERGE_RESULT_FIELDS)
};

#define FOOD_MENU_FIELDS(F) \
    F(uint32_t, mNum) F(List<uint32_t>, effects) F(List<uint32_t>, cost) F(uint32_t, gcost)
struct FoodMenu {
    WIRE_RECORD(FoodMenu, FOOD_MENU_FIELDS)
};

#define SHOP_MENU_FIELDS(F) \
    F(uint16_t, shID, Key) F(uint32_t, purcnt) F(uint32_t, purcntt) F(uint32_t, lastpur) F(uint32_t, so)
struct ShopMenu {
    WIRE_RECORD(ShopMenu, SHOP_MENU_FIELDS)
};

#define SHOP_MENU_RESULT_FIELDS(F) \
    F(uint32_t, tEnd)
struct ShopMenuResult {
    WIRE_RECORD(ShopMenuResult, SHOP_MENU_RESULT_FIELDS)
};

#define PAYMENT_RESULT_FIELDS(F) \
    F(uint32_t, result) F(uint32_t, gemP) F(uint32_t, gemF) F(List<uint32_t>, isID) F(uint32_t, itemID) \
    F(MaybeText, transactionID) F(MaybeText, orderID) F(MaybeText, productID)
struct PaymentResult {
    WIRE_RECORD(PaymentResult, PAYMENT_RESULT_FIELDS)
};

#define PBOX_BODY_FIELDS(F) \
    F(int64_t, pAid) F(uint32_t, cID) F(uint32_t, iID) F(uint32_t, num) F(uint32_t, tRcv) F(uint32_t, pState) \
    F(uint32_t, nu) F(List<uint32_t>, msgID) F(List<MaybeText>, msgP) F(List<uint32_t>, detail)
struct PboxBody {
    WIRE_RECORD(PboxBody, PBOX_BODY_FIELDS)
};

}  // namespace Ostravins::WebApi::Container
