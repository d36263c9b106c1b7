#pragma once

#include "engine/Record.h"

namespace Ostravins::WebApi::Container {

using engine::List;
using engine::MaybeText;

#define USER_MAIN_FIELDS(F) \
    F(MaybeText, uName) F(uint32_t, jID) F(uint32_t, geID) F(uint32_t, hID) F(uint32_t, hcID) F(uint32_t, scID) \
    F(uint32_t, ecID) F(uint32_t, voID) F(uint32_t, sOrb) F(uint32_t, score) F(uint32_t, gRank) F(uint32_t, gPoint) \
    F(uint32_t, lTime) F(uint32_t, cPoint) F(uint32_t, fmID) F(MaybeText, greeting) F(uint32_t, clAid)
struct UserMain {
    RECORD(UserMain, USER_MAIN_FIELDS)
};

#define USER_INFO_FIELDS(F) \
    F(MaybeText, uCode) F(uint32_t, maxC1) F(uint32_t, maxC2) F(uint32_t, maxC3) F(uint32_t, maxC4) \
    F(uint32_t, maxC6) F(uint32_t, platform)
struct UserInfo {
    RECORD(UserInfo, USER_INFO_FIELDS)
};

#define LOGIN_DATA_FIELDS(F) \
    F(uint32_t, lastlogin) F(uint32_t, logins) F(uint32_t, slogins)
struct LoginData {
    RECORD(LoginData, LOGIN_DATA_FIELDS)
};

#define GOLD_FIELDS(F) \
    F(uint32_t, goldP) F(uint32_t, goldF)
struct Gold {
    RECORD(Gold, GOLD_FIELDS)
    std::uint32_t Total() const { return goldP + goldF; }
};

#define GEM_FIELDS(F) \
    F(uint32_t, gemP) F(uint32_t, gemF)
struct Gem {
    RECORD(Gem, GEM_FIELDS)
    std::uint32_t Total() const { return gemP + gemF; }
};

#define JOB_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint32_t, dID) F(uint32_t, jLV) F(uint32_t, jExp) F(uint32_t, sPoint) F(uint32_t, score) \
    F(uint32_t, nu)
struct Job {
    RECORD(Job, JOB_FIELDS)
};

#define SKILL_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint32_t, sID, Key2) F(uint32_t, sLV) F(uint32_t, nu)
struct Skill {
    RECORD(Skill, SKILL_FIELDS)
};

#define LAUNCHER_FIELDS(F) \
    F(uint32_t, jID, Key) F(List<uint32_t>, type) F(List<uint32_t>, sID) F(List<uint32_t>, iID) \
    F(List<int64_t>, eAid) F(List<int64_t>, srAid)
struct Launcher {
    RECORD(Launcher, LAUNCHER_FIELDS)
};

#define EQUIPMENT_FIELDS(F) \
    F(int64_t, eAid, Key) F(uint32_t, iID) F(uint32_t, eLV) F(uint32_t, syNum) F(uint32_t, syLV) F(uint32_t, coExp) \
    F(uint32_t, coLV) F(uint32_t, flags)
struct Equipment {
    RECORD(Equipment, EQUIPMENT_FIELDS)
    bool IsLock() const { return flags & 1; }
};

#define SKILL_RUNE_FIELDS(F) \
    F(int64_t, srAid, Key) F(uint32_t, iID) F(uint32_t, srLV) F(uint32_t, flags)
struct SkillRune {
    RECORD(SkillRune, SKILL_RUNE_FIELDS)
    bool IsLock() const { return flags & 1; }
};

#define DECK_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint32_t, dID, Key2) F(MaybeText, dName) F(int64_t, slot1) F(int64_t, slot2) \
    F(int64_t, slot3) F(int64_t, slot4) F(int64_t, ac1) F(int64_t, ac2) F(int64_t, ac3) F(uint32_t, flags)
struct Deck {
    RECORD(Deck, DECK_FIELDS)
    /// Bit 0 of the flags hides the head accessory.
    void SetHacsEnable(bool isEnable) { flags = static_cast<decltype(flags)>(isEnable ? flags & ~1u : flags | 1u); }
    bool IsHideHacs() const { return flags & 1; }
};

#define DECK_INPUT_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint32_t, dID, Key2) F(MaybeText, dName) F(int64_t, slot1) F(int64_t, slot2) \
    F(int64_t, slot3) F(int64_t, slot4) F(int64_t, ac1) F(int64_t, ac2) F(int64_t, ac3) F(List<int64_t>, srunes1) \
    F(List<int64_t>, srunes2) F(List<int64_t>, srunes3) F(List<int64_t>, srunes4) F(uint32_t, hidehelm)
struct DeckInput {
    RECORD(DeckInput, DECK_INPUT_FIELDS)
};

#define SUB_DECK_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint32_t, dID, Key2) F(uint32_t, slot, Key3) F(int64_t, eAid)
struct SubDeck {
    RECORD(SubDeck, SUB_DECK_FIELDS)
};

#define SUB_DECK_INPUT_FIELDS(F) \
    F(uint32_t, jID) F(uint32_t, dID) F(List<int64_t>, eAid)
struct SubDeckInput {
    RECORD(SubDeckInput, SUB_DECK_INPUT_FIELDS)
};

#define DECK_SRUNE_FIELDS(F) \
    F(uint32_t, jID, Key) F(uint32_t, dID, Key2) F(uint32_t, slot, Key3) F(int64_t, sr1) F(int64_t, sr2) \
    F(int64_t, sr3)
struct DeckSrune {
    RECORD(DeckSrune, DECK_SRUNE_FIELDS)
};

#define ITEM_FIELDS(F) \
    F(uint32_t, iID, Key) F(uint32_t, num)
struct Item {
    RECORD(Item, ITEM_FIELDS)
};

#define PORTABLE_ITEM_FIELDS(F) \
    F(uint32_t, slot, Key) F(uint32_t, iID) F(uint32_t, num)
struct PortableItem {
    RECORD(PortableItem, PORTABLE_ITEM_FIELDS)
};

#define COMPOUND_RECIPE_FIELDS(F) \
    F(uint32_t, rcID, Key)
struct CompoundRecipe {
    RECORD(CompoundRecipe, COMPOUND_RECIPE_FIELDS)
};

#define STORY_FIELDS(F) \
    F(uint32_t, evID, Key) F(uint32_t, steps)
struct Story {
    RECORD(Story, STORY_FIELDS)
};

#define HISTORY_FIELDS(F) \
    F(uint32_t, hiID, Key) F(uint32_t, num)
struct History {
    RECORD(History, HISTORY_FIELDS)
};

#define NEWS_FIELDS(F) \
    F(uint32_t, naID, Key) F(uint32_t, num)
struct News {
    RECORD(News, NEWS_FIELDS)
};

#define SHOP_PURCHASE_FIELDS(F) \
    F(uint16_t, shID, Key) F(uint32_t, purcnt) F(uint32_t, purcntt) F(uint32_t, lastpur)
struct ShopPurchase {
    RECORD(ShopPurchase, SHOP_PURCHASE_FIELDS)
};

#define LIMITED_EFFECT_FIELDS(F) \
    F(uint32_t, leID, Key) F(uint32_t, tEnd)
struct LimitedEffect {
    RECORD(LimitedEffect, LIMITED_EFFECT_FIELDS)
};

#define RCODE_INFO_FIELDS(F) \
    F(MaybeText, rcode, Key) F(MaybeText, pass) F(uint32_t, tEnd)
struct RcodeInfo {
    RECORD(RcodeInfo, RCODE_INFO_FIELDS)
};

#define RCODE_RESULT_FIELDS(F) \
    F(int64_t, installID, Key) F(int64_t, viewerID) F(MaybeText, pcode) F(MaybeText, pass)
struct RcodeResult {
    RECORD(RcodeResult, RCODE_RESULT_FIELDS)
};

}  // namespace Ostravins::WebApi::Container
