#include "webapi/ProgressRecords.h"

namespace Ostravins::WebApi::Container {

RECORD_TABLE(CollectionEquipment, COLLECTION_EQUIPMENT_FIELDS, "colID:{colID}/ iID:{iID}/ syLV:{syLV}/ eLV:{eLV} \n")
RECORD_TABLE(CollectionItem, COLLECTION_ITEM_FIELDS, "colID:{colID}/ iID:{iID}/ num:{num} \n")
RECORD_TABLE(CollectionEnemy, COLLECTION_ENEMY_FIELDS, "colID:{colID}/ enID:{enID}/ num:{num} \n")
RECORD_TABLE(DailyMission, DAILY_MISSION_FIELDS,
             "jID:{jID}/ dmID:{dmID}/ dmState:{dmState}/ num:{num}/ nummax:{nummax}/ tEnd:{tEnd}/ nu:{nu} \n")
RECORD_TABLE(DailyMissionInput, DAILY_MISSION_INPUT_FIELDS, "jID:{jID}/ dmID:{dmID}/ \n")
RECORD_TABLE(Mission, MISSION_FIELDS, "msID:{msID}/ msState:{msState}/ num:{num}/ nummax:{nummax}/ nu:{nu} \n")
RECORD_TABLE(Medal, MEDAL_FIELDS, "mdID:{mdID}/ mdState:{mdState}/ nu:{nu} \n")
RECORD_TABLE(Achivement, ACHIVEMENT_FIELDS, "acID:{acID}/ num:{num} \n")
RECORD_TABLE(Campaign, CAMPAIGN_FIELDS, "caID:{caID}/ tStart:{tStart}/ tEnd:{tEnd} \n")
RECORD_TABLE(Announce, ANNOUNCE_FIELDS,
             "anAid:{anAid}/ anType:{anType}/ baID:{baID}/ title:{title}/ url:{url}/ detail:{detail}/"
             " tStart:{tStart}/ tEnd:{tEnd}/ sort:{sort}/ nu:{nu} \n")
RECORD_TABLE(Banner, BANNER_FIELDS, "baID:{baID}/ tEnd:{tEnd}/ soID:{soID}/ flags:{flags} \n")
RECORD_TABLE(LoginBonus, LOGIN_BONUS_FIELDS, "lbID:{lbID}/ num:{num}/ day:{day}/ next:{next}/ isID:{isID} \n")
RECORD_TABLE(WeeklyLoginBonus, WEEKLY_LOGIN_BONUS_FIELDS, "lbID:{lbID}/ tStart:{tStart}/ tEnd:{tEnd} \n")
RECORD_TABLE(LoginPackageBonus, LOGIN_PACKAGE_BONUS_FIELDS,
             "lpID:{lpID}/ day:{day}/ isID:{isID}/ tEnd:{tEnd}/ nu:{nu}/ received:{received} \n")
RECORD_TABLE(CampaignLoginBonus, CAMPAIGN_LOGIN_BONUS_FIELDS, "lcID:{lcID}/ day:{day}/ isID:{isID} \n")

}  // namespace Ostravins::WebApi::Container
