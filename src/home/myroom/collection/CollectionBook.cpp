/*
 * Turns the master data and the player's records of the collection book into plain pages and
 * entries. Both ReadAll functions choose a table or getter by the collection type, and a shared
 * template copies the rows, testing at compile time which fields a row type has. Pages and entries
 * are separate lists; an entry names its page and its item by id.
 */
#include "home/myroom/collection/CollectionBook.h"

#include <algorithm>

#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/ScreenModes.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/MessageRows.h"
#include "webapi/ClientDatabase.h"

using Ostravins::CollectionType, Ostravins::OstravinsSystemUtil;
namespace Master = Ostravins::Master;

namespace {

using Texts = std::shared_ptr<Quon::BinarySheet::Accessor<Master::Message>>;

// Row decides which fields are filled; those that it lacks keep their defaults. Without an
// accessor for the texts, the descriptions stay empty but the pages are still made.
template <class Row>
std::vector<CollectionPage> Read(const TableContainer& tables, const Texts& texts) {
    std::vector<CollectionPage> pages;
    for (const Row& row : tables.All<Row>()) {
        // Refers into the vector, so it holds only until the next emplace_back.
        CollectionPage& page = pages.emplace_back();
        page.id = row.ID;
        page.number = row.CollectionNumber;
        if (texts) page.desc = GameMessageUtil::GetMessage(*texts, row.MsgDescId);
        const auto* sheet = tables.Sheet<Row>();
        // Tells enemy rows from the rest by a field that just they need to have, so no type has to
        // be named here.
        if constexpr (requires { row.TribeType; }) {
            const auto targets = row.CollectionTargetIdValue(sheet);
            // The row can list several targets, of which the page takes the first; an empty list
            // gives 0.
            page.target = targets.empty() ? 0 : targets.front();
            page.iconName = row.IconNameValue(sheet);
            page.tribe = row.TribeType;
            page.habitat = row.HabitatMsgId;
            page.size = row.Size;
        } else {
            page.target = row.CollectionTargetId;
        }
        if constexpr (requires { row.SourceType; })
            page.sources =
                OstravinsSystemUtil::GetSourceInfo(tables, row.SourceTypeValue(sheet), row.SourceMessageIdValue(sheet));
    }
    // Stable, so pages with the same number keep the order of the table.
    std::ranges::stable_sort(pages, {}, &CollectionPage::number);
    return pages;
}

}  // namespace

// A type that no case names gives an empty list.
std::vector<CollectionPage> CollectionPage::ReadAll(const TableContainer& tables, CollectionType type) {
    switch (type) {
        case CollectionType::Weapon:
            return Read<Master::CollectionWeaponList>(tables, tables.CollectionWeaponDescAccessor());
        case CollectionType::Armor:
            return Read<Master::CollectionArmorList>(tables, tables.CollectionArmorDescAccessor());
        case CollectionType::Accessary:
            return Read<Master::CollectionAccessoryList>(tables, tables.CollectionAccessoryDescAccessor());
        case CollectionType::MaterialItem:
            return Read<Master::CollectionMaterialList>(tables, tables.CollectionMaterialDescAccessor());
        case CollectionType::ConsumptionItem:
            return Read<Master::CollectionConsumptionList>(tables, tables.CollectionConsumptionDescAccessor());
        case CollectionType::Enemy:
            return Read<Master::CollectionEnemyList>(tables, tables.CollectionEnemyDescAccessor());
    }
    return {};
}

std::vector<CollectionEntry> CollectionEntry::ReadAll(CollectionType type) {
    using namespace Ostravins::WebApi::Container;
    using Ostravins::Database::DBMyCollection;
    const DBMyCollection* book = Ostravins::Database::ClientDatabase::MyCollection();
    std::vector<CollectionEntry> entries;
    // The record type is deduced from the getter that is passed, so one body serves records with
    // different fields.
    const auto add = [&]<class Record>(bool (DBMyCollection::*get)(engine::List<Record>&) const) {
        engine::List<Record> records{};
        (book->*get)(records);
        for (const Record& record : records) {
            CollectionEntry& entry = entries.emplace_back();
            entry.page = record.colID;
            // Enemy records carry their id in enID, others in iID; both end up in item, which can
            // be compared with the id of a master row.
            if constexpr (requires { record.enID; }) entry.item = record.enID;
            else entry.item = record.iID;
            // Stays 0 for records that know no synthesis level.
            if constexpr (requires { record.syLV; }) entry.synthesisLv = record.syLV;
        }
    };
    switch (type) {
        case CollectionType::Weapon: add(&DBMyCollection::GetCollectionWeapons); break;
        case CollectionType::Armor: add(&DBMyCollection::GetCollectionArmors); break;
        case CollectionType::Accessary: add(&DBMyCollection::GetCollectionAccessories); break;
        case CollectionType::MaterialItem: add(&DBMyCollection::GetCollectionMaterials); break;
        case CollectionType::ConsumptionItem: add(&DBMyCollection::GetCollectionItems); break;
        case CollectionType::Enemy: add(&DBMyCollection::GetCollectionEnemies); break;
    }
    return entries;
}
