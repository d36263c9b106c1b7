#pragma once

#include "webapi/WebApiClient.h"

/// Rows of the master data as the game server holds them.
namespace Ostravins::WebApi::Master {

#define JOB_LIST_FIELDS(F) \
    F(uint32_t, jID) F(MaybeText, developName) F(uint32_t, NameMsgID) F(uint32_t, DescMsgID) F(uint32_t, Role) \
    F(uint32_t, Tier) F(uint32_t, PreviousJob) F(bool, TwoHand) F(List<uint8_t>, EquipAffinity) \
    F(uint32_t, JobChangeLv) F(List<uint32_t>, LearnSkillId) F(List<uint32_t>, LearnSkillLv) \
    F(List<uint8_t>, SuccessionSkill)
struct JobList {
    RECORD(JobList, JOB_LIST_FIELDS)
};

#define PIECE_FIELDS(F) \
    F(uint32_t, iID) F(uint32_t, NameMsgId) F(uint32_t, DescMsgId) F(MaybeText, Model) F(MaybeText, UiModel) \
    F(uint8_t, EquipCategory) F(uint8_t, EquipType) F(uint8_t, Rarity) F(List<uint32_t>, EquipStrength) \
    F(List<int32_t>, ElemArray) F(List<int32_t>, StateArray) F(List<uint32_t>, UniqueSkill) \
    F(List<uint8_t>, SkillReleaseLevel) F(List<uint8_t>, DescOpenLevel)
struct WeaponList {
    RECORD(WeaponList, PIECE_FIELDS)
};
struct ArmorList {
    RECORD(ArmorList, PIECE_FIELDS)
};

#define QUEST_BATTLE_LIST_FIELDS(F) \
    F(uint32_t, qID) F(uint8_t, Chapter) F(uint16_t, SortId) F(uint32_t, MsgNameId) F(uint32_t, MsgDescId) \
    F(uint8_t, QuestType) F(uint8_t, QuestCategory) F(uint8_t, PlayMode) F(uint8_t, Difficulty) F(int32_t, LimitTime) \
    F(uint8_t, PartyCost) F(List<uint32_t>, ClearTarget) F(List<uint8_t>, ClearCount) \
    F(List<uint32_t>, SpecialClearTarget) F(uint32_t, GoldReward) F(List<uint32_t>, RequireClearQuests) \
    F(List<int32_t>, RequireClearNumber) F(List<uint32_t>, EraseClearQuests) F(List<int32_t>, EraseClearNumber) \
    F(List<uint32_t>, EraseItemId) F(List<uint8_t>, EraseItemNumber) F(List<uint32_t>, RequireJob) \
    F(List<uint8_t>, RequireJobTier) F(List<uint8_t>, RequireJobRole) F(List<uint16_t>, RequireJobLv) \
    F(List<uint32_t>, RequireItemId) F(List<uint32_t>, RequireEquipId) F(List<uint8_t>, RequireWeaponRare) \
    F(List<uint8_t>, RequireArmorRare) F(List<uint8_t>, RequireAccessoryRare) F(List<uint8_t>, RequireEquipType) \
    F(uint8_t, RequireDisplayFlag) F(uint32_t, QuestStageId)
struct QuestBattleList {
    RECORD(QuestBattleList, QUEST_BATTLE_LIST_FIELDS)
};

#define MASTER_CHECK_REQUEST_FIELDS(F) F(List<uint32_t>, rID)
struct MasterCheckRequest {
    RECORD(MasterCheckRequest, MASTER_CHECK_REQUEST_FIELDS)
};

#define MASTER_CHECK_RESPONSE_FIELDS(F) \
    F(List<Master::JobList>, JobList) F(List<Master::WeaponList>, WeaponList) F(List<Master::ArmorList>, ArmorList) \
    F(List<Master::QuestBattleList>, QuestBattleList)
struct MasterCheckResponse {
    ANSWER(MasterCheckResponse, MASTER_CHECK_RESPONSE_FIELDS)
};

void Check(const engine::List<uint32_t>& rID, ReceivedAction receivedAction, ErrorAction errorAction);
void Check(uint32_t rID, ReceivedAction receivedAction, ErrorAction errorAction);

}  // namespace Ostravins::WebApi::Master
