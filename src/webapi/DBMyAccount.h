/*
 * Gives the player's stored state a typed interface over the numbered properties of DBCell. Plain
 * values and lists are declared through the DB_ macros, while equipment and items have written-out
 * setters, because each change to them must also redo the lists and counts sorted from them. The
 * deck methods combine several stored lists when called, helped by two id indexes that are the
 * only data members added here.
 */
#pragma once

#include <unordered_map>

#include "webapi/DBCell.h"
#include "webapi/PlayerRecords.h"
#include "webapi/ProgressRecords.h"
#include "webapi/ResultRecords.h"
#include "webapi/SocialRecords.h"

namespace Ostravins::Database {

/// The signed-in player's own state, as the server last told it. Besides plain lists it keeps items and equipment
/// sorted by their use, with the storage frames they take.
class DBMyAccount : public DBCell {
public:
    // The position of a name is its property number, so a value put in the middle shifts all after
    // it. Num has to stay last, as the constructor passes it on as the count. ConsumptionItems to
    // AccessoryCount are worked out from Items and Equipments.
    enum class PropertyType : std::uint32_t {
        UserMain, UserInfo, Gold, Gem, Jobs, Skills, ActiveSkills, PassiveSkills, Launchers, Equipments, SkillRunes,
        Decks, SubDecks, DeckSrunes, Items, PortableItems, Stories, Histories, ShopPurchases, ShopMenu,
        CompoundRecipes, LimitedEffects, LoginData, LoginBonus, WeeklyLoginBonus, LoginPackBonus, CampaignLoginBonus,
        Announce, DailyMissions, Missions, Medals, Achivements, News, Matching, MatchingPoint, FittingEquipments,
        ConsumptionItems, MaterialItems, SpecialItems, NotSpecialItems, CompoundItems, StrengthItems, SaleItems,
        ItemFrameCount, WeaponList, WeaponCount, ArmorList, ArmorCount, Accessory, AccessoryCount, Num
    };
    using Equipment = WebApi::Container::Equipment;
    using Item = WebApi::Container::Item;

    explicit DBMyAccount(std::uint32_t id) : DBCell(id, 0, static_cast<int>(PropertyType::Num)) {}

    DB_RECORD(UserMain, UserMain, UserMain)
    DB_RECORD(UserInfo, UserInfo, UserInfo)
    DB_RECORD(Gold, Gold, Gold)
    DB_RECORD(Gem, Gem, Gem)
    DB_MERGED_LIST(Job, Jobs, Jobs)
    DB_MERGED_LIST(Skill, Skills, Skills)
    DB_MERGED_LIST(Skill, ActiveSkills, ActiveSkills)
    DB_MERGED_LIST(Skill, PassiveSkills, PassiveSkills)
    DB_MERGED_LIST(Launcher, Launchers, Launchers)
    DB_MERGED_LIST(SkillRune, SkillRunes, SkillRunes)
    DB_DELETE(SkillRune, SkillRunes, SkillRunes, std::int64_t)
    DB_MERGED_LIST(Deck, Decks, Decks)
    DB_MERGED_LIST(SubDeck, SubDecks, SubDecks)
    DB_MERGED_LIST(DeckSrune, DeckSrunes, DeckSrunes)
    DB_MERGED_LIST(PortableItem, PortableItems, PortableItems)
    DB_MERGED_LIST(Story, Stories, Stories)
    DB_MERGED_LIST(History, Histories, Histories)
    DB_MERGED_LIST(ShopPurchase, ShopPurchases, ShopPurchases)
    DB_MERGED_LIST(ShopMenu, ShopMenuPurchases, ShopMenu)
    DB_MERGED_LIST(CompoundRecipe, CompoundRecipes, CompoundRecipes)
    DB_LIST(LimitedEffect, LimitedEffects, LimitedEffects)
    DB_RECORD(LoginData, LoginData, LoginData)
    DB_RECORD(LoginBonus, LoginBonus, LoginBonus)
    DB_LIST(WeeklyLoginBonus, WeeklyLoginBonus, WeeklyLoginBonus)
    DB_LIST(LoginPackageBonus, LoginPackBonus, LoginPackBonus)
    DB_LIST(CampaignLoginBonus, CampaignLoginBonus, CampaignLoginBonus)
    DB_MERGED_LIST(Announce, Announce, Announce)
    DB_MERGED_LIST(DailyMission, DailyMissions, DailyMissions)
    DB_MERGED_LIST(Mission, Missions, Missions)
    DB_MERGED_LIST(Medal, Medals, Medals)
    DB_MERGED_LIST(Achivement, Achivements, Achivements)
    DB_MERGED_LIST(News, News, News)
    DB_MERGED_LIST(Matching, Matchings, Matching)
    DB_RECORD(MatchingPoint, MatchingPoint, MatchingPoint)
    DB_LIST(Equipment, FittingEquipments, FittingEquipments)

    // --- these rebuild the sorted lists
    bool GetEquipments(List<Equipment>& value) const { return GetProperty(Id(PropertyType::Equipments), value); }
    void SetEquipments(const List<Equipment>& value);
    // Sorts from the merged list, so value may hold changed pieces alone.
    void OverwriteEquipments(const List<Equipment>& value);
    // Stores what is left through SetEquipments, even when that is nothing, so no deleted piece
    // stays in a sorted list.
    void DeleteEquipments(const List<std::int64_t>& deleteKeys);
    bool GetItems(List<Item>& value) const { return GetProperty(Id(PropertyType::Items), value); }
    void SetItems(const List<Item>& value);
    void OverwriteItems(const List<Item>& value);

    // --- sorted by use
    bool GetConsumptionItems(List<Item>& value) const { return GetProperty(Id(PropertyType::ConsumptionItems), value); }
    // Holds every material; the compound, strength and sale lists are parts of it.
    bool GetMaterialItems(List<Item>& value) const { return GetProperty(Id(PropertyType::MaterialItems), value); }
    bool GetSpecialItems(List<Item>& value) const { return GetProperty(Id(PropertyType::SpecialItems), value); }
    // Battle items and materials together, the two categories that take storage frames.
    bool GetNotSpecialItems(List<Item>& value) const { return GetProperty(Id(PropertyType::NotSpecialItems), value); }
    bool GetCompoundItems(List<Item>& value) const { return GetProperty(Id(PropertyType::CompoundItems), value); }
    bool GetStrengthItems(List<Item>& value) const { return GetProperty(Id(PropertyType::StrengthItems), value); }
    bool GetSaleItems(List<Item>& value) const { return GetProperty(Id(PropertyType::SaleItems), value); }
    // Counts frames, not items: a stack above the limit of one frame takes several. Gives false
    // and 0 until items have been sorted once.
    bool GetItemFrameCount(std::uint32_t& value) const { return GetProperty(Id(PropertyType::ItemFrameCount), value); }
    // Simply the length of the weapon list, one frame a piece; armors and accessories are counted
    // the same way.
    bool GetWeaponFrameCount(std::uint32_t& value) const { return GetProperty(Id(PropertyType::WeaponCount), value); }
    bool GetArmorFrameCount(std::uint32_t& value) const { return GetProperty(Id(PropertyType::ArmorCount), value); }
    bool GetAccessoryFrameCount(std::uint32_t& value) const {
        return GetProperty(Id(PropertyType::AccessoryCount), value);
    }

    // --- decks
    /// What the current job's current deck holds; call it after jobs, decks and equipment of one answer are stored.
    void SetFittingEquipments();
    /// Seven pieces, zeroed where nothing is fitted.
    List<Equipment> GetDeckEquipments(const WebApi::Container::Deck& deck) const;
    // The result has the length and order of eAids, with a blank piece where an id isn't owned.
    void GetFittingEquipments(const List<std::int64_t>& eAids, List<Equipment>& fittingEquipments) const;
    // With no stored job of that jID, job comes back as a default one.
    void GetFittingJob(std::uint32_t jID, WebApi::Container::Job& job) const;
    // subDeckIds gets subDeckNum entries, indexed by slot from 0; sub-decks of a higher slot are
    // left out.
    void GetSubDeckIds(std::uint32_t jID, std::uint32_t dID, std::uint32_t subDeckNum,
                       List<std::int64_t>& subDeckIds) const;
    /// Absent when no sub-decks are stored.
    void GetSubEquips(std::uint32_t jID, std::uint32_t dID, List<Equipment>& subEquips) const;
    // Four sets for slots 1 to 4, in that order; one that isn't stored carries its jID, dID and
    // slot but no runes.
    List<WebApi::Container::DeckSrune> GetDeckSrune(std::uint32_t jID, std::uint32_t dID) const;
    // Three runes in the order sr1, sr2, sr3, blank where the id is 0 or not owned.
    List<WebApi::Container::SkillRune> GetSkillRune(const WebApi::Container::DeckSrune& deckSrune) const;
    List<std::uint32_t> GetSkillRuneIds(const WebApi::Container::DeckSrune& deckSrune) const;

    /// The player as others see him; fields of other origin stay as they are.
    void GetMyUserData(WebApi::Container::UserData& myUserData) const;
    // Absent when no jobs are stored; otherwise one entry for each job, in stored order.
    void GetMyUserJobs(List<WebApi::Container::UserJob>& userJobs) const;

private:
    static constexpr std::uint32_t Id(PropertyType type) { return static_cast<std::uint32_t>(type); }
    // Has to be given the full item list, since it rewrites every sorted item list from what it
    // gets.
    void ItemFiltering(const List<Item>& items);
    void EquipmentFiltering(const List<Equipment>& equipments);

    /// Places of a list's records by their own id, made when first asked for and again when the list is another one.
    template <class R>
    struct OwnIds {
        // The list that places was made from, kept to notice when another one comes in.
        List<R> list{};
        // Positions instead of pointers, because Find applies them to the list it is handed.
        std::unordered_map<std::int64_t, std::size_t> places;
        // Null when no record has the wanted id.
        const R* Find(const List<R>& now, std::int64_t R::*id, std::int64_t wanted);
    };
    // Mutable because const lookups fill them, so even a const call on this class can write.
    mutable OwnIds<Equipment> equipmentIds;
    mutable OwnIds<WebApi::Container::SkillRune> skillRuneIds;
};

}  // namespace Ostravins::Database
