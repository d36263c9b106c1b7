#pragma once

#include "webapi/WireRecord.h"

namespace Ostravins::WebApi::Container {

#define USER_MAIN_FIELDS(F) \
    F(MaybeText, uName) F(uint32_t, jID) F(uint32_t, geID) F(uint32_t, hID) F(uint32_t, hcID) F(uint32_t, scID) \
    F(uint32_t, ecID) F(uint32_t, voID) F(uint32_t, sOrb) F(uint32_t, score) F(uint32_t, gRank) F(uint32_t, gPoint) \
    F(uint32_t, lTime) F(uint32_t, cPoint) F(uint32_t, fmID) F(MaybeText, greeting) F(uint32_t, clAid)
struct UserMain {
    WIRE_RECORD(UserMain, USER_MAIN_FIELDS)
};

#define USER_INFO_FIELDS(F) \
    F(MaybeText, uCode) F(uint32_t, maxC1) F(uint32_t, maxC2) F(uint32_t, maxC3) F(uint32_t, maxC4) \
    F(uint32_t, maxC6) F(uint32_t, platform)
struct UserInfo {
    WIRE_RECORD(UserInfo, USER_INFO_FIELDS)
};

#define LOGIN_DATA_FIELDS(F) \
    F(uint32_t, lastlogin) F(uint32_t, logins) F(uint32_t, slogins)
struct LoginData {
    WIRE_RECORD(LoginData, LOGIN_DATA_FIELDS)
};

#define GOLD_FIELDS(F) \
    F(uint32_t, goldP) F(uint32_t, goldF)
struct Gold {
    WIRE_RECORD(Gold, GOLD_FIELDS)
    std::uint32_t Total() const { return goldP + goldF; }
};

#define GEM_FIELDS(F) \
    F(uint32_t, gemP) F(uint32_t, gemF)
struct Gem {
    WIRE_RECORD(Gem, GEM_FIELDS)
    std::uint32_t Total() const { return gemP + gemF; }
};

#define JOB_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint32_t, dID) F(uint32_t, jLV) F(uint32_t, jExp) F(uint32_t, sPoint) F(uint32_t, score) \
    F(uint32_t, nu)
struct Job {
    WIRE_RECORD(Job, JOB_FIELDS)
};

#define SKILL_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint32_t, sID, Key2) F(uint32_t, sLV) F(uint32_t, nu)
struct Skill {
    WIRE_RECORD(Skill, SKILL_FIELDS)
};

#define LAUNCHER_FIELDS(F) \
    F(uint32_t, jID, Key) F(List<uint32_t>, type) F(List<uint32_t>, sID) F(List<uint32_t>, iID) \
    F(List<int64_t>, eAid) F(List<int64_t>, srAid)
struct Launcher {
    WIRE_RECORD(Launcher, LAUNCHER_FIELDS)
};

#define EQUIPMENT_FIELDS(F) \
    F(int64_t, eAid, Key) F(uint32_t, iID) F(uint32_t, eLV) F(uint32_t, syNum) F(uint32_t, syLV) F(uint32_t, coExp) \
    F(uint32_t, coLV) F(uint32_t, flags)
struct Equipment {
    WIRE_RECORD(Equipment, EQUIPMENT_FIELDS)
    bool IsLock() const { return flags & 1; }
};

#define SKILL_RUNE_FIELDS(F) \
    F(int64_t, srAid, Key) F(uint32_t, iID) F(uint32_t, srLV) F(uint32_t, flags)
struct SkillRune {
    WIRE_RECORD(SkillRune, SKILL_RUNE_FIELDS)
    bool IsLock() const { return flags & 1; }
};

#define DECK_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint32_t, dID, Key2) F(MaybeText, dName) F(int64_t, slot1) F(int64_t, slot2) \
    F(int64_t, slot3) F(int64_t, slot4) F(int64_t, ac1) F(int64_t, ac2) F(int64_t, ac3) F(uint32_t, flags)
struct Deck {
    WIRE_RECORD(Deck, DECK_FIELDS)
    /// Bit 0 of the flags hides the head accessory.
    void SetHacsEnable(bool isEnable) { flags = static_cast<decltype(flags)>(isEnable ? flags & ~1u : flags | 1u); }
    bool IsHideHacs() const { return flags & 1; }
};

#define DECK_INPUT_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint32_t, dID, Key2) F(MaybeText, dName) F(int64_t, slot1) F(int64_t, slot2) \
    F(int64_t, slot3) F(int64_t, slot4) F(int64_t, ac1) F(int64_t, ac2) F(int64_t, ac3) F(List<int64_t>, srunes1) \
    F(List<int64_t>, srunes2) F(List<int64_t>, srunes3) F(List<int64_t>, srunes4) F(uint32_t, hidehelm)
struct DeckInput {
    WIRE_RECORD(DeckInput, DECK_INPUT_FIELDS)
};

#define SUB_DECK_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint32_t, dID, Key2) F(uint32_t, slot, Key3) F(int64_t, eAid)
struct SubDeck {
    WIRE_RECORD(SubDeck, SUB_DECK_FIELDS)
};

#define SUB_DECK_INPUT_FIELDS(F) \
    F(uint32_t, jID) F(uint32_t, dID) F(List<int64_t>, eAid)
struct SubDeckInput {
    WIRE_RECORD(SubDeckInput, SUB_DECK_INPUT_FIELDS)
};

#define DECK_SRUNE_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint32_t, dID, Key2) F(uint32_t, slot, Key3) F(int64_t, sr1) F(int64_t, sr2) \
    F(int64_t, sr3)
struct DeckSrune {
    WIRE_RECORD(DeckSrune, DECK_SRUNE_FIELDS)
};

#define ITEM_FIELDS(F) \
    F(uint32_t, iID, Key) F(uint32_t, num)
struct Item {
    WIRE_RECORD(Item, ITEM_FIELDS)
};

#define PORTABLE_ITEM_FIELDS(F) \
    F(uint32_t, slot, Key) F(uint32_t, iID) F(uint32_t, num)
struct PortableItem {
    WIRE_RECORD(PortableItem, PORTABLE_ITEM_FIELDS)
};

#define COMPOUND_RECIPE_FIELDS(F) \
    F(uint32_t, rcID, Key)
struct CompoundRecipe {
    WIRE_RECORD(CompoundRecipe, COMPOUND_RECIPE_FIELDS)
};

#define STORY_FIELDS(F) \
    F(uint32_t, evID, Key) F(uint32_t, steps)
struct Story {
    WIRE_RECORD(Story, STORY_FIELDS)
};

#define HISTORY_FIELDS(F) \
    F(uint32_t, hiID, Key) F(uint32_t, num)
struct History {
    WIRE_RECORD(History, HISTORY_FIELDS)
};

#define NEWS_FIELDS(F) \
    F(uint32_t, naID, Key) F(uint32_t, num)
struct News {
    WIRE_RECORD(News, NEWS_FIELDS)
};

#define SHOP_PURCHASE_FIELDS(F) \
    F(uint16_t, shID, Key) F(uint32_t, purcnt) F(uint32_t, purcntt) F(uint32_t, lastpur)
struct ShopPurchase {
    WIRE_RECORD(ShopPurchase, SHOP_PURCHASE_FIELDS)
};

#define LIMITED_EFFECT_FIELDS(F) \
    F(uint32_t, leID, Key) F(uint32_t, tEnd)
struct LimitedEffect {
    WIRE_RECORD(LimitedEffect, LIMITED_EFFECT_FIELDS)
};

#define RCODE_INFO_FIELDS(F) \
    F(MaybeText, rcode, Key) F(MaybeText, pass) F(uint32_t, tEnd)
struct RcodeInfo {
    WIRE_RECORD(RcodeInfo, RCODE_INFO_FIELDS)
};

#define RCODE_RESULT_FIELDS(F) \
    F(int64_t, installID, Key) F(int64_t, viewerID) F(MaybeText, pcode) F(MaybeText, pass)
struct RcodeResult {
    WIRE_RECORD(RcodeResult, RCODE_RESULT_FIELDS)
};

}  // namespace Ostravins::WebApi::Container
