/*
 * Merges and cuts record lists by key, and keeps the tree of cells in order. For lists, KeyOf
 * turns a record into a RecordKey and KeyedRecords gathers one record per key, from which
 * Overwrite and Delete build their output. For cells, a parent owns its children through shared
 * pointers while a child points back with a plain one; AddChild and RemoveChild keep the child
 * list, the pool slot and that back pointer in step.
 */
#include "webapi/DBCell.h"

#include <algorithm>
#include <array>
#include <unordered_map>
#include <unordered_set>

#include "framework/ObjectPool.h"
#include "framework/TimeBase.h"
#include "webapi/PropertyList.h"

namespace Ostravins::Database {

namespace {

using engine::FieldInfo;
using engine::FieldKind;
using engine::ListBase;

/// The real values of the key fields: two different records must never pass for one.
struct RecordKey {
    // Places without a key field stay 0, so they never make two keys differ. The text is a view
    // into the record, so a key must not outlive its list.
    std::array<std::int64_t, 5> numbers{};
    std::string_view text;
    bool operator==(const RecordKey&) const = default;
};
struct KeyHash {
    std::size_t operator()(const RecordKey& key) const {
        std::uint64_t hash = std::hash<std::string_view>()(key.text);
        for (const std::int64_t number : key.numbers) {
            // The order counts, so 1, 2 and 2, 1 usually differ. Equal hashes do no harm, since
            // the full keys are compared as well.
            hash = (hash ^ static_cast<std::uint64_t>(number)) * 0x9E3779B97F4A7C15;
            hash ^= hash >> 29;
        }
        return hash;
    }
};

std::vector<const FieldInfo*> KeyFields(const engine::RecordTable& table) {
    std::vector<const FieldInfo*> fields;
    // Sorts the fields by their place in the key, not in the record; Delete reads its numbers in
    // this order.
    for (std::uint8_t place = 1; place <= 5; ++place)
        for (const FieldInfo& field : table.fields)
            if (field.key == place) fields.push_back(&field);
    return fields;
}

// Widened by value: a UInt32 of 4294967295 stays that number and doesn't turn into -1. Other kinds
// give 0 and so can't tell records apart.
std::int64_t Number(const FieldInfo& field, const void* record) {
    switch (field.type.kind) {
        case FieldKind::UInt8: return *field.In<std::uint8_t>(record);
        case FieldKind::UInt16: return *field.In<std::uint16_t>(record);
        case FieldKind::Int32: return *field.In<std::int32_t>(record);
        case FieldKind::UInt32: return *field.In<std::uint32_t>(record);
        case FieldKind::Int64: return *field.In<std::int64_t>(record);
        default: return 0;
    }
}

RecordKey KeyOf(std::span<const FieldInfo* const> fields, const void* record) {
    RecordKey key;
    for (std::size_t i = 0; i < fields.size(); ++i) {
        if (fields[i]->type.kind == FieldKind::MaybeText) key.text = fields[i]->In<engine::MaybeText>(record)->Get();
        else key.numbers[i] = Number(*fields[i], record);
    }
    return key;
}

const void* At(const ListBase& list, const engine::ElementType& type, std::size_t index) {
    return static_cast<const std::byte*>(list.Data()) + index * type.size;
}

/// Records in the order in which their keys first came; the last one of a key counts.
class KeyedRecords {
public:
    KeyedRecords(const engine::RecordTable& table, std::size_t most) : type(*table.element), fields(KeyFields(table)) {
        places.reserve(most);
        records.reserve(most);
    }
    bool HasKeys() const { return !fields.empty(); }
    void Add(const ListBase& list, const std::unordered_set<RecordKey, KeyHash>* without = nullptr) {
        for (std::size_t i = 0; i < list.size(); ++i) {
            const void* record = At(list, type, i);
            const RecordKey key = KeyOf(fields, record);
            if (without && without->contains(key)) continue;
            // The size is the index a new record will get. Base keys 1, 2 and then incoming 2, 3
            // give 1, 2, 3, where 2 has the incoming content.
            const auto [place, isNew] = places.try_emplace(key, records.size());
            if (isNew) records.push_back(record);
            else records[place->second] = record;
        }
    }
    ListBase Made() const {
        ListBase list(type, records.size());
        // The kept pointers lead into the lists given to Add, which must live until here. Casting
        // const away is allowed, as the target was just made.
        for (std::size_t i = 0; i < records.size(); ++i) type.copy(const_cast<void*>(At(list, type, i)), records[i]);
        return list;
    }
    std::size_t KeyCount() const { return fields.size(); }

private:
    const engine::ElementType& type;
    std::vector<const FieldInfo*> fields;
    std::unordered_map<RecordKey, std::size_t, KeyHash> places;
    std::vector<const void*> records;
};

}  // namespace

bool Overwrite(const engine::RecordTable& table, const ListBase& baseList, const ListBase& writeList,
               ListBase& output) {
    // Cleared before the inputs are read, so output must not be one of them.
    output = ListBase();
    KeyedRecords records(table, baseList.size() + writeList.size());
    if (!records.HasKeys()) return false;
    records.Add(baseList);
    records.Add(writeList);
    output = records.Made();
    return true;
}

bool Delete(const engine::RecordTable& table, const ListBase& baseList, std::span<const std::int64_t> deleteKeys,
            ListBase& output) {
    output = baseList;
    KeyedRecords records(table, baseList.size());
    const std::size_t count = records.KeyCount();
    // Testing for 0 first avoids a remainder by zero. With two key fields, 5, 1, 5, 2 names the
    // records (5, 1) and (5, 2); three numbers are refused.
    if (count == 0 || deleteKeys.size() % count != 0 || baseList.IsAbsent()) return false;
    std::unordered_set<RecordKey, KeyHash> gone;
    for (std::size_t i = 0; i < deleteKeys.size(); i += count) {
        RecordKey key;
        std::copy_n(deleteKeys.begin() + static_cast<std::ptrdiff_t>(i), count, key.numbers.begin());
        gone.insert(key);
    }
    records.Add(baseList, &gone);
    output = records.Made();
    return true;
}

// Without room for children there is no pool, and AddChild refuses every cell. lastUpdate copies
// lastAccess, which must stay declared before it.
DBCell::DBCell(std::uint32_t id, int maxChilds, int maxPropertyTypes)
    : id(id), maxPropertyTypes(maxPropertyTypes), lastAccess(GetCurrentTime()), lastUpdate(lastAccess) {
    if (maxChilds >= 1) childPool = std::make_unique<Tavro::ObjectPool<DBCell>>(maxChilds);
}

DBCell::~DBCell() { Release(); }

void DBCell::Dispose() {
    // Keeps the cell alive to the end, as RemoveChild may drop its last other owner. Without a
    // shared owner this is null and doesn't throw.
    const auto self = weak_from_this().lock();
    Release();
    if (parent) parent->RemoveChild(this);
}

void DBCell::Release() {
    // Children go first, since RemoveChild still needs the pool. A second call, as when Dispose
    // comes here again through RemoveChild, finds nothing left.
    RemoveChildsAll();
    childPool = nullptr;
    RemovePropertysAll();
    plist = nullptr;
}

int DBCell::ChildCount() const { return childPool ? childPool->Count() : 0; }

int DBCell::ChildCapacity() const { return childPool ? childPool->Capacity() : 0; }

DBCell* DBCell::FindChild(std::uint32_t childId) const {
    for (const Ptr& child : children)
        if (child->id == childId) return child.get();
    return nullptr;
}

DBCell* DBCell::Sibling(int step) const {
    if (!parent) return nullptr;
    const auto& all = parent->children;
    // Position in the parent's list plus the step: the last of three is 2, so its Next is 3, past
    // the end, and gives null.
    const auto own =
        std::ranges::find_if(all, [&](const Ptr& cell) { return cell.get() == this; }) - all.begin() + step;
    return own >= 0 && own < static_cast<std::ptrdiff_t>(all.size())
               ? all[static_cast<std::size_t>(own)].get()
               : nullptr;
}

bool DBCell::AddChild(Ptr target, bool overwrite) {
    // Removal leaves poolIndex as it was, and so a cell that was once a child is refused for good.
    if (!target || !childPool || target->parent || target->poolIndex >= 0) return false;
    const auto same = std::ranges::find_if(children, [&](const Ptr& cell) { return cell->id == target->id; });
    if (same != children.end() && !overwrite) return false;
    Ptr replaced;
    if (same != children.end()) {
        // The new cell takes the old one's position. The old slot is freed before one is asked
        // for, so a replacement needs no extra room.
        replaced = std::exchange(*same, target);
        replaced->parent = nullptr;
        childPool->Free(replaced->poolIndex);
    } else {
        children.push_back(target);
    }
    Tavro::ObjectPool<DBCell>::ObjectBag bag;
    childPool->TryAlloc(bag);
    bag.Obj() = target;
    target->poolIndex = bag.Index;
    target->parent = this;
    if (replaced) replaced->Release();
    return true;
}

void DBCell::RemoveChild(DBCell* target) {
    if (!IsChild(target)) return;
    const auto place = std::ranges::find_if(children, [&](const Ptr& cell) { return cell.get() == target; });
    // A copy, so that the cell outlives erase and can still be released below.
    const Ptr removed = *place;
    children.erase(place);
    removed->parent = nullptr;
    Tavro::ObjectPool<DBCell>::ObjectBag{childPool.get(), removed->poolIndex}.Obj() = nullptr;
    childPool->Free(removed->poolIndex);
    removed->Release();
}

void DBCell::RemoveChildsAll() {
    while (!children.empty()) RemoveChild(children.front().get());
}

void DBCell::RemovePropertysAll() {
    if (!plist) return;
    Touch();
    plist->Clear();
}

std::int64_t DBCell::GetCurrentTime() { return static_cast<std::int64_t>(Quon::TimeBase::CurrentTime()); }

float DBCell::GetElapsedTime(std::int64_t lastTime) {
    const std::int64_t passed = GetCurrentTime() - lastTime;
    // Divided as double and narrowed last, since a large tick count doesn't fit a float exactly.
    return passed < 0 ? -1 : static_cast<float>(static_cast<double>(passed) / engine::TicksPerSecond);
}

}  // namespace Ostravins::Database
