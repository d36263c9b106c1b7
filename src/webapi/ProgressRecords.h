#pragma once

#include "webapi/WireRecord.h"

namespace Ostravins::WebApi::Container {

#define COLLECTION_EQUIPMENT_FIELDS(F) \
    F(uint32_t, colID, Key) F(uint32_t, iID) F(uint32_t, syLV) F(uint32_t, eLV)
struct CollectionEquipment {
    WIRE_RECORD(CollectionEquipment, COLLECTION_EQUIPMENT_FIELDS)
};

#define COLLECTION_ITEM_FIELDS(F) \
    F(uint32_t, colID, Key) F(uint32_t, iID) F(uint32_t, num)
struct CollectionItem {
    WIRE_RECORD(CollectionItem, COLLECTION_ITEM_FIELDS)
};

#define COLLECTION_ENEMY_FIELDS(F) \
    F(uint32_t, colID, Key) F(uint32_t, enID) F(uint32_t, num)
struct CollectionEnemy {
    WIRE_RECORD(CollectionEnemy, COLLECTION_ENEMY_FIELDS)
};

#define DAILY_MISSION_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint16_t, dmID, Key2) F(uint32_t, dmState) F(uint32_t, num) F(uint32_t, nummax) \
    F(uint32_t, tEnd) F(uint32_t, nu)
struct DailyMission {
    WIRE_RECORD(DailyMission, DAILY_MISSION_FIELDS)
};

#define DAILY_MISSION_INPUT_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint16_t, dmID, Key2)
struct DailyMissionInput {
    WIRE_RECORD(DailyMissionInput, DAILY_MISSION_INPUT_FIELDS)
};

#define MISSION_FIELDS(F) \
    F(uint8_t, msID, Key) F(uint32_t, msState) F(uint32_t, num) F(uint32_t, nummax) F(uint32_t, nu)
struct Mission {
    WIRE_RECORD(Mission, MISSION_FIELDS)
};

#define MEDAL_FIELDS(F) \
    F(uint8_t, mdID, Key) F(uint32_t, mdState) F(uint32_t, nu)
struct Medal {
    WIRE_RECORD(Medal, MEDAL_FIELDS)
};

#define ACHIVEMENT_FIELDS(F) \
    F(uint8_t, acID, Key) F(uint32_t, num)
struct Achivement {
    WIRE_RECORD(Achivement, ACHIVEMENT_FIELDS)
};

#define CAMPAIGN_FIELDS(F) \
    F(uint32_t, caID, Key) F(uint32_t, tStart) F(uint32_t, tEnd)
struct Campaign {
    WIRE_RECORD(Campaign, CAMPAIGN_FIELDS)
};

#define ANNOUNCE_FIELDS(F) \
    F(uint32_t, anAid, Key) F(uint32_t, anType) F(uint32_t, baID) F(MaybeText, title) F(MaybeText, url) \
    F(MaybeText, detail) F(uint32_t, tStart) F(uint32_t, tEnd) F(uint32_t, sort) F(uint32_t, nu)
struct Announce {
    WIRE_RECORD(Announce, ANNOUNCE_FIELDS)
};

#define BANNER_FIELDS(F) \
    F(uint32_t, baID, Key) F(uint32_t, tEnd) F(uint32_t, soID) F(uint32_t, flags)
struct Banner {
    WIRE_RECORD(Banner, BANNER_FIELDS)
};

#define LOGIN_BONUS_FIELDS(F) \
    F(uint32_t, lbID, Key) F(uint32_t, num) F(uint32_t, day) F(uint32_t, next) F(List<uint32_t>, isID)
struct LoginBonus {
    WIRE_RECORD(LoginBonus, LOGIN_BONUS_FIELDS)
};

#define WEEKLY_LOGIN_BONUS_FIELDS(F) \
    F(uint32_t, lbID, Key) F(uint32_t, tStart) F(uint32_t, tEnd)
struct WeeklyLoginBonus {
    WIRE_RECORD(WeeklyLoginBonus, WEEKLY_LOGIN_BONUS_FIELDS)
};

#define LOGIN_PACKAGE_BONUS_FIELDS(F) \
    F(uint32_t, lpID, Key) F(uint32_t, day) F(uint32_t, isID) F(uint32_t, tEnd) F(uint32_t, nu) \
    F(uint32_t, received)
struct LoginPackageBonus {
    WIRE_RECORD(LoginPackageBonus, LOGIN_PACKAGE_BONUS_FIELDS)
};

#define CAMPAIGN_LOGIN_BONUS_FIELDS(F) \
    F(uint32_t, lcID, Key) F(uint32_t, day) F(uint32_t, isID)
struct CampaignLoginBonus {
    WIRE_RECORD(CampaignLoginBonus, CAMPAIGN_LOGIN_BONUS_FIELDS)
};

}  // namespace Ostravins::WebApi::Container
