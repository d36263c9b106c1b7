/*
 * Defines the record tables for data about players, quest rooms, worlds, chat and clans. Each
 * entry joins a struct, the field list that the struct is also built from, and a text template
 * whose names in braces are fields of that list. The templates are written by hand, so a field
 * added to a list does not show up in the text until it is added here as well.
 */
#include "webapi/SocialRecords.h"

namespace Ostravins::WebApi::Container {

// The text is a choice of fields, not a full dump: for UserData it leaves out flags, subdeckp,
// tStart, maps and slot, for UserSubDeck syLV and coLV, and for QuestBody rNum. Adjacent string
// literals are joined by the compiler with nothing between them, so separators and spaces must
// stand inside the quotes. A name in braces follows the field's spelling, not the label before it:
// in QuestRoom the label tStart stands before {tSatrt}, which is how that list spells the field.
RECORD_TABLE(UserData, USER_DATA_FIELDS,
             "\n    uID:{uID}/ uName:{uName}/ jID:{jID}/ jLV:{jLV}/ score:{score}/ gRank:{gRank}/"
             " gPoint:{gPoint}\n    geID:{geID}/ hID:{hID}/ hcID:{hcID}/ scID:{scID}/ ecID:{ecID}/ voID:{voID}/"
             " hidehelm:{hidehelm} \n    greeting:{greeting}\n    slot1:{slot1}/slot2:{slot2}/slot3:{slot3}/"
             "slot4:{slot4}\n    ac1:{ac1}/ac2:{ac2}/ac3:{ac3}\n    srunes1:{srunes1}/srunes2:{srunes2}/"
             "srunes3:{srunes3}/"
             "srunes4:{srunes4}\n    effects:{effects}\n    pskills:{pskills}\n    fState:{fState}/"
             " fPoint:{fPoint}/ nu:{nu}/ userKey:{userKey}/ tOL:{tOL}\n    lTime:{lTime}/ fmID:{fmID}/"
             " position:{position}/ tRcv:{tRcv} \n")
RECORD_TABLE(UserJob, USER_JOB_FIELDS, "uID:{uID}/ jID:{jID}/ jLV:{jLV} \n")
RECORD_TABLE(UserMedal, USER_MEDAL_FIELDS, "uID:{uID}/ mdID:{mdID} \n")
RECORD_TABLE(UserSubDeck, USER_SUB_DECK_FIELDS, "uID:{uID}/ iID:{iID}/ eLV:{eLV}\n")
RECORD_TABLE(UserSkill, USER_SKILL_FIELDS, "uID:{uID}/ jID:{jID}/ sID:{sID}/ sLV:{sLV}\n")
RECORD_TABLE(Relation, RELATION_FIELDS, "uID:{uID}/fState:{fState}\n")
RECORD_TABLE(Matching, MATCHING_FIELDS, "uID:{uID}/ mPoint:{mPoint} \n")
RECORD_TABLE(MatchingPoint, MATCHING_POINT_FIELDS,
             "mPointW:{mPointW}/ mPointD:{mPointD}/ mBonusIDD:{mBonusIDD}/ mBonusIDW:{mBonusIDW}/ mIsIDD:{mIsIDD}/"
             " mIsIDW:{mIsIDW} \n")
RECORD_TABLE(QuestBody, QUEST_BODY_FIELDS,
             "qID:{qID}/ qState:{qState}/ starts:{starts}/ clears:{clears}/ bTime:{bTime}/ tEnd:{tEnd} \n")
RECORD_TABLE(QuestRoom, QUEST_ROOM_FIELDS,
             "rNum:{rNum}/ rState:{rState}/ qState:{qState}/ rLV:{rLV}/ rFP:{rFP}/ rFlags:{rFlags}/ uID:{uID}/"
             " qID:{qID}/ uName:{uName}/ geID:{geID}/ jID:{jID}/ jLV:{jLV}/ fState:{fState}/ fPoint:{fPoint}/"
             " rMem:{rMem}/ tEnd:{tEnd}/ greeting:{greeting}/ slot:{slot}/ tStart:{tSatrt}/ userKey:{userKey}\n")
RECORD_TABLE(QuestRoomUser, QUEST_ROOM_USER_FIELDS,
             "rNum:{rNum}/ uID:{uID}/ uName:{uName}/ geID:{geID}/ jID:{jID}/ jLV:{jLV}/ fState:{fState}/"
             " fPoint:{fPoint}/ score:{score}/ slot:{slot}/ tStart:{tStart}/ userKey:{userKey}\n")
RECORD_TABLE(QuestRecruitRoom, QUEST_RECRUIT_ROOM_FIELDS, "rNum:{rNum} \n")
RECORD_TABLE(QuestExtra, QUEST_EXTRA_FIELDS, "uID:{uID}/ rNum:{rNum}/ rState:{rState}/ qID:{qID}\n")
RECORD_TABLE(WorldBody, WORLD_BODY_FIELDS,
             "wID:{wID}/ wState:{wState}/ rNum:{rNum}/ starts:{starts}/ rewards:{rewards}/ maps:{maps} \n")
RECORD_TABLE(WorldExtra, WORLD_EXTRA_FIELDS, "uID:{uID}/rNum:{rNum}/wID:{wID}/join:{join}\n")
RECORD_TABLE(ChatMessage, CHAT_MESSAGE_FIELDS,
             "cNum:{cNum}/uID:{uID}/csID:{csID}/tCH:{tCH}/message:{message}/target:{target}\n")
RECORD_TABLE(ClanDetail, CLAN_DETAIL_FIELDS,
             "clAid:{clAid}/ clName:{clName}/ emblem:{emblem}/ clType:{clType}/ greeting:{greeting}/"
             " members:{members}/ clLv:{clLv}/ clExp:{clExp}/ clGold:{clGold}/ csPoint:{csPoint} \n")
RECORD_TABLE(ClanList, CLAN_LIST_FIELDS,
             "clAid:{clAid}/ clName:{clName}/ emblem:{emblem}/ clType:{clType}/ greeting:{greeting}/"
             " members:{members} \n")
RECORD_TABLE(ClanMember, CLAN_MEMBER_FIELDS, "uID:{uID}/ position:{position} \n")
RECORD_TABLE(ClanSkill, CLAN_SKILL_FIELDS, "csID:{csID}/ csLv:{csLv} \n")

}  // namespace Ostravins::WebApi::Container
