#include "gameplay_common/StoreAnswer.h"

#include <string>

#include "home/town/HomeUIHeader.h"
#include "ui/CommonUI.h"
#include "webapi/ClientDatabase.h"

namespace Container = Ostravins::WebApi::Container;
using Ostravins::Database::DBMyAccount;

namespace {

/// One of the player's own records or lists, by its name in answers.
struct Kept {
    const char* name;
    const engine::RecordTable& (*record)();
    void (*store)(DBMyAccount& account, std::uint32_t updated, const void* value);
    void (*erase)(DBMyAccount& account, const void* keys) = nullptr;
};

#define OWN_RECORD(name, Record, Name)                                                                 \
    {name, &Container::Record::Table, [](DBMyAccount& account, std::uint32_t isSent, const void* value) { \
         if (isSent != 0) account.Set##Name(*static_cast<const Container::Record*>(value));        \
     }}
#define OWN_LIST_STORE(Record, Name)                                                                  \
    [](DBMyAccount& account, std::uint32_t updated, const void* value) {                          \
        Ostravins::Database::StoreList(&account, updated,                                         \
                                       *static_cast<const engine::List<Container::Record>*>(value), \
                                       &DBMyAccount::Set##Name, &DBMyAccount::Overwrite##Name);   \
    }
#define OWN_LIST(name, Record, Name) \
    { name, &Container::Record::Table, OWN_LIST_STORE(Record, Name) }
#define OWN_DELETED_LIST(name, Record, Name)                                       \
    {name, &Container::Record::Table, OWN_LIST_STORE(Record, Name),                \
     [](DBMyAccount& account, const void* keys) {                              \
         account.Delete##Name(*static_cast<const engine::List<std::int64_t>*>(keys)); \
     }}
/// Always sent whole.
#define OWN_WHOLE_LIST(name, Record, Name)                                                                   \
    {name, &Container::Record::Table, [](DBMyAccount& account, std::uint32_t, const void* value) {       \
         const auto& list = *static_cast<const engine::List<Container::Record>*>(value);                 \
         if (!list.IsAbsent()) account.Set##Name(list);                                                  \
     }}

void StoreClan(DBMyAccount&, std::uint32_t isSent, const void* value) {
    if (isSent != 0)
        Ostravins::Database::ClientDatabase::MyClan()->SetClanDetail(*static_cast<const Container::ClanDetail*>(value));
}

constexpr Kept keptParts[] = {
    {"clandetail", &Container::ClanDetail::Table, StoreClan}, OWN_RECORD("user", UserMain, UserMain),
    OWN_RECORD("info", UserInfo, UserInfo), OWN_RECORD("golds", Gold, Gold), OWN_RECORD("gems", Gem, Gem),
    OWN_LIST("jobs", Job, Jobs), OWN_LIST("skills", Skill, Skills), OWN_LIST("askills", Skill, ActiveSkills),
    OWN_LIST("pskills", Skill, PassiveSkills), OWN_LIST("launchers", Launcher, Launchers),
    OWN_DELETED_LIST("equipments", Equipment, Equipments), OWN_DELETED_LIST("srunes", SkillRune, SkillRunes),
    OWN_LIST("decks", Deck, Decks), OWN_LIST("subdecks", SubDeck, SubDecks),
    OWN_LIST("decksrunes", DeckSrune, DeckSrunes), OWN_LIST("items", Item, Items),
    OWN_LIST("portables", PortableItem, PortableItems), OWN_LIST("recipes", CompoundRecipe, CompoundRecipes),
    OWN_LIST("recipess", CompoundRecipe, CompoundRecipes), OWN_LIST("stories", Story, Stories),
    OWN_LIST("histories", History, Histories), OWN_WHOLE_LIST("leffects", LimitedEffect, LimitedEffects),
    OWN_LIST("news", News, News), OWN_LIST("announces", Announce, Announce), OWN_LIST("medals", Medal, Medals),
    OWN_LIST("missions", Mission, Missions), OWN_LIST("dmissions", DailyMission, DailyMissions),
    OWN_LIST("achievements", Achivement, Achivements), OWN_LIST("matchings", Matching, Matchings),
    OWN_LIST("purchases", ShopPurchase, ShopPurchases), OWN_LIST("purchases", ShopMenu, ShopMenuPurchases),
    OWN_WHOLE_LIST("wbonuses", WeeklyLoginBonus, WeeklyLoginBonus),
    OWN_WHOLE_LIST("lpbonuses", LoginPackageBonus, LoginPackBonus),
    OWN_WHOLE_LIST("lcbonuses", CampaignLoginBonus, CampaignLoginBonus)};

/// What the answer says of one of its parts under "updated" or "responsed" and its name.
std::uint32_t Mark(const engine::RecordTable& table, const void* answer, const char* prefix, std::string_view name) {
    const engine::FieldInfo* mark = table.Find(prefix + std::string(name));
    return mark ? *mark->In<std::uint32_t>(answer) : 0;
}

void StorePart(DBMyAccount& account, const engine::RecordTable& table, const void* answer,
               const engine::FieldInfo& field) {
    const std::string name = field.name;
    // After a sale a list only tells what is gone, and nothing of the rest.
    if (table.Find("deleted" + name) && !table.Find("updated" + name)) return;
    for (const Kept& kept : keptParts)
        if (kept.record == field.type.record && std::string_view(kept.name) == field.name)
            kept.store(account, Mark(table, answer, field.type.isList ? "updated" : "responsed", field.name),
                       field.In(answer));
}

void RefreshHeader(const DBMyAccount& account) {
    CommonUI* common = CommonUI::Existing();
    if (!common || !common->IsHomeCommonUI()) return;
    Container::UserMain user;
    Container::Gold gold;
    Container::Gem gem;
    engine::List<Container::Job> jobs{};
    account.GetJobs(jobs);
    HomeUIHeader* header = common->Header();
    if (account.GetGold(gold)) header->UpdateGold(gold.Total());
    if (account.GetGem(gem)) header->UpdateDiamond(gem.gemP + gem.gemF);
    if (account.GetUserMain(user)) {
        header->UpdateSkillOrb(user.sOrb);
        header->UpdatePayerInfo(user, jobs);
    }
    header->SetNewsBatch();
    common->SetNewBatch();
}

}  // namespace

void Ostravins::StoreAnswer(const engine::RecordTable& table, const void* answer) {
    DBMyAccount& account = *Database::ClientDatabase::MyAccount();
    for (const engine::FieldInfo& field : table.fields)
        if (field.type.kind == engine::FieldKind::Record) StorePart(account, table, answer, field);
    for (const Kept& kept : keptParts)
        if (const auto* keys = kept.erase ? table.Find("deleted" + std::string(kept.name)) : nullptr)
            kept.erase(account, keys->In(answer));
    account.SetFittingEquipments();
    RefreshHeader(account);
}
