#include "webapi/ResultRecords.h"

namespace Ostravins::WebApi::Container {

RECORD_TABLE(ResultRewardParameter, RESULT_REWARD_PARAMETER_FIELDS,
             "jExp:{jExp}/jLV:{jLV}/sPoint:{sPoint}/gold:{gold}\n")
RECORD_TABLE(ResultRewardItem, RESULT_REWARD_ITEM_FIELDS, "cID:{cID}/ iID:{iID}/ num:{num}/ tAid:{tAid} \n")
RECORD_TABLE(ResultRewardBonusNum, RESULT_REWARD_BONUS_NUM_FIELDS,
             "boID:{boID}/ bType:{bType}/ cID:{cID}/ iID:{iID}/ num:{num} \n")
RECORD_TABLE(ResultRewardQuestClear, RESULT_REWARD_QUEST_CLEAR_FIELDS,
             "clearTime:{clearTime}/ bTimeUpdated:{bTimeUpdated}/ gold:{gold}/ gPoint:{gPoint}/"
             " endState:{endState}/ nu:{nu} \n")
RECORD_TABLE(ResultReceivePbox, RESULT_RECEIVE_PBOX_FIELDS, "cID:{cID}/ iID:{iID}/ num:{num} \n")
RECORD_TABLE(ResultReport, RESULT_REPORT_FIELDS, "uID:{uID}/rType:{rType}\n")
RECORD_TABLE(EquipmentUpgradeResult, EQUIPMENT_UPGRADE_RESULT_FIELDS, "iID:{iID}/ eLV:{eLV} \n")
RECORD_TABLE(EquipmentSynthesisResult, EQUIPMENT_SYNTHESIS_RESULT_FIELDS, "iID:{iID}/ syNum:{syNum}/ syLV:{syLV} \n")
RECORD_TABLE(EquipmentCompositeResult, EQUIPMENT_COMPOSITE_RESULT_FIELDS,
             "iID:{iID}/ coExp:{coExp}/ coLV:{coLV}/ success:{success} \n")
RECORD_TABLE(GachaMenu, GACHA_MENU_FIELDS, "gmID:{gmID} \n")
RECORD_TABLE(GachaResult, GACHA_RESULT_FIELDS, "iID:{iID}/ nu:{nu}/ grown:{grown}/ sOrb:{sOrb} \n")
RECORD_TABLE(GachaMergeResult, GACHA_MERGE_RESULT_FIELDS, "iID:{iID}/before:{before}/after:{after}/sOrb:{sOrb}\n")
RECORD_TABLE(FoodMenu, FOOD_MENU_FIELDS, "mNum:{mNum}/ effects:{effects}/ cost:{cost}/ gcost:{gcost} \n")
RECORD_TABLE(ShopMenu, SHOP_MENU_FIELDS,
             "shID:{shID}/ purcnt:{purcnt}/ purcntt:{purcntt}/ lastpur:{lastpur}/ so:{so} \n")
RECORD_TABLE(ShopMenuResult, SHOP_MENU_RESULT_FIELDS, "tEnd:{tEnd} \n")
RECORD_TABLE(PaymentResult, PAYMENT_RESULT_FIELDS,
             "result:{result}/ gemP:{gemP}/ gemF:{gemF}/ isID:{isID}/ itemID:{itemID}/"
             " transactionID:{transactionID}/ orderID:{orderID}/ productID:{productID} \n")
RECORD_TABLE(PboxBody, PBOX_BODY_FIELDS,
             "pAid:{pAid}/ iID:{iID}/ cID:{cID}/ num:{num}/ pState:{pState}/ tRcv:{tRcv}/ nu:{nu}/ msgID:{msgID}/"
             " msgP:{msgP}/ detail:{detail} \n")

}  // namespace Ostravins::WebApi::Container
