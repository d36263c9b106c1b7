#include "webapi/PlayerRecords.h"

namespace Ostravins::WebApi::Container {

RECORD_TABLE(UserMain, USER_MAIN_FIELDS,
             "\n    uName:{uName}/ jID:{jID}/ sOrb:{sOrb}/ score:{score}/ gRank:{gRank}/ gPoint:{gPoint}/"
             " cPoint:{cPoint}/ lTime:{lTime}/ fmID:{fmID}/ clAid:{clAid} \n    geID:{geID}/ hID:{hID}/"
             " hcID:{hcID}/ scID:{scID}/ ecID:{ecID}/ voID:{voID} \n    greeting:{greeting} \n")
RECORD_TABLE(UserInfo, USER_INFO_FIELDS,
             "uCode:{uCode}/ maxC1:{maxC1}/ maxC2:{maxC2}/ maxC3:{maxC3}/ maxC4:{maxC4}/ maxC6:{maxC6}/"
             " platform:{platform} \n")
RECORD_TABLE(LoginData, LOGIN_DATA_FIELDS, "lastlogin:{lastlogin}/ logins:{logins}/ slogins:{slogins} \n")
RECORD_TABLE(Gold, GOLD_FIELDS, "goldP:{goldP}/ goldF:{goldF} \n")
RECORD_TABLE(Gem, GEM_FIELDS, "gemP:{gemP}/ gemF:{gemF} \n")
RECORD_TABLE(Job, JOB_FIELDS, "jID:{jID}/ dID:{dID}/ jLV:{jLV}/ jExp:{jExp}/ sPoint:{sPoint}/ score:{score}/ nu:{nu}\n")
RECORD_TABLE(Skill, SKILL_FIELDS, "jID:{jID}/ sID:{sID}/ sLV:{sLV}/ nu:{nu} \n")
RECORD_TABLE(Launcher, LAUNCHER_FIELDS, "jID:{jID}/ type:{type}/ sID:{sID}/ iID:{iID}/ eAid:{eAid}/ srAid:{srAid}\n")
RECORD_TABLE(Equipment, EQUIPMENT_FIELDS,
             "eAid:{eAid}/ iID:{iID}/ eLV:{eLV}/ syNum:{syNum}/ syLV:{syLV}/ coExp:{coExp}/ coLV:{coLV}/"
             " flags:{flags} \n")
RECORD_TABLE(SkillRune, SKILL_RUNE_FIELDS, "srAid:{srAid}/ iID:{iID}/ srLV:{srLV}/ flags:{flags}\n")
RECORD_TABLE(Deck, DECK_FIELDS,
             "jID:{jID}/dID:{dID}/dName:{dName}/slot1:{slot1}/slot2:{slot2}/slot3:{slot3}/slot4:{slot4}/ac1:{ac1}/"
             "ac2:{ac2}/ac3:{ac3}/flags:{flags} \n")
RECORD_TABLE(DeckInput, DECK_INPUT_FIELDS,
             "\n    jID:{jID}/dID:{dID}/dName:{dName}/slot1:{slot1}/slot2:{slot2}/slot3:{slot3}/slot4:{slot4}/"
             "ac1:{ac1}/ac2:{ac2}/ac3:{ac3}\n    srunes1:{srunes1}/srunes2:{srunes2}/srunes3:{srunes3}/"
             "srunes4:{srunes4}\n")
RECORD_TABLE(SubDeck, SUB_DECK_FIELDS, "jID:{jID}/ dID:{dID}/ slot:{slot}/ eAid:{eAid}\n")
RECORD_TABLE(SubDeckInput, SUB_DECK_INPUT_FIELDS, "jID:{jID}/ dID:{dID}/ eAid:{eAid}\n")
RECORD_TABLE(DeckSrune, DECK_SRUNE_FIELDS, "jID:{jID}/dID:{dID}/slot:{slot}/sr1:{sr1}/sr2:{sr2}/sr3:{sr3}\n")
RECORD_TABLE(Item, ITEM_FIELDS, "iID:{iID}/num:{num}\n")
RECORD_TABLE(PortableItem, PORTABLE_ITEM_FIELDS, "slot:{slot}/iID:{iID}/num:{num}\n")
RECORD_TABLE(CompoundRecipe, COMPOUND_RECIPE_FIELDS, "rcID:{rcID}\n")
RECORD_TABLE(Story, STORY_FIELDS, "evID:{evID}/ steps:0x{steps:x}\n")
RECORD_TABLE(History, HISTORY_FIELDS, "hiID:{hiID}/ num:{num}\n")
RECORD_TABLE(News, NEWS_FIELDS, "naID:{naID}/ num:{num} \n")
RECORD_TABLE(ShopPurchase, SHOP_PURCHASE_FIELDS,
             "shID:{shID}/ purcnt:{purcnt}/ purcntt:{purcntt}/ lastpur:{lastpur} \n")
RECORD_TABLE(LimitedEffect, LIMITED_EFFECT_FIELDS, "leID:{leID}/ tEnd:{tEnd}\n")
RECORD_TABLE(RcodeInfo, RCODE_INFO_FIELDS, "rcode:{rcode}/ tEnd:{tEnd} \n")
RECORD_TABLE(RcodeResult, RCODE_RESULT_FIELDS, "installID:{installID}/ viewerID:{viewerID}/ pcode:{pcode}/ \n")

}  // namespace Ostravins::WebApi::Container
