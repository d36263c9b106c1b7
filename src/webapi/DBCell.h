#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/Record.h"

namespace Quon {
class PropertyList;
}
namespace Tavro {
template <class T>
class ObjectPool;
}

namespace Ostravins::Database {

using engine::List;

/// Merges by the key fields of the records: a stored one keeps its place and takes the content of the incoming one of
/// the same key; new ones follow. False, and `output` absent, for records without keys.
bool Overwrite(const engine::RecordTable& table, const engine::ListBase& baseList, const engine::ListBase& writeList,
               engine::ListBase& output);
/// Without the records of those keys, which come one record after the other in the order of the key fields. False, and
/// `output` the old list, when their number doesn't fit.
bool Delete(const engine::RecordTable& table, const engine::ListBase& baseList,
            std::span<const std::int64_t> deleteKeys, engine::ListBase& output);

/// A node of the client database: holds values by kind, and children by id. Whoever keeps a cell that was removed can
/// still read it; it is empty and can't be added again.
class DBCell : public std::enable_shared_from_this<DBCell> {
public:
    using Ptr = std::shared_ptr<DBCell>;

    DBCell(std::uint32_t id, int maxChilds, int maxPropertyTypes);
    virtual ~DBCell();
    DBCell(const DBCell&) = delete;
    void Dispose();

    std::uint32_t ID() const { return id; }
    int PoolIndex() const { return poolIndex; }
    DBCell* Parent() const { return parent; }
    DBCell* Prev() const { return Sibling(-1); }
    DBCell* Next() const { return Sibling(1); }
    int ChildCount() const;
    int ChildCapacity() const;
    DBCell* FindChild(std::uint32_t childId) const;
    /// With `overwrite` it takes the place of the child of the same id, which is released.
    bool AddChild(Ptr target, bool overwrite);
    void RemoveChild(DBCell* target);
    void RemoveChild(std::uint32_t childId) { RemoveChild(FindChild(childId)); }
    void RemoveChildsAll();
    bool IsChild(const DBCell* target) const { return target && target->parent == this; }

    /// Rises with each change, for whoever shows what is here.
    std::uint32_t Changes() const { return changes; }
    std::int64_t LastAccess() const { return lastAccess; }
    std::int64_t LastUpdate() const { return lastUpdate; }
    static std::int64_t GetCurrentTime();
    /// Seconds; -1 for a time to come.
    static float GetElapsedTime(std::int64_t lastTime);
    float GetElapsedAccessTime() const { return GetElapsedTime(lastAccess); }
    float GetElapsedUpdateTime() const { return GetElapsedTime(lastUpdate); }

protected:
    // --- what the cell classes are made of; `id` is a number of their PropertyType
    template <class R>
    bool GetProperty(std::uint32_t property, List<R>& value) const {
        return GetList(property, value);
    }
    template <class R>
    void SetProperty(std::uint32_t property, const List<R>& value) {
        SetList(property, value);
    }
    template <class R>
    void OverwriteProperty(std::uint32_t property, const List<R>& value) {
        OverwriteList(property, R::Table(), value);
    }
    template <class R, class K>
    void DeleteProperty(std::uint32_t property, const List<K>& deleteKeys) {
        if (!deleteKeys.IsAbsent())
            DeleteFromList(property, R::Table(), std::vector<std::int64_t>(deleteKeys.begin(), deleteKeys.end()));
    }
    void RemoveProperty(std::uint32_t property);
    // Single values. The bodies are made in DBCellProperties.cpp, for each type that a cell holds: here every source
    // that includes the database would make them all.
    template <class T>
    bool GetProperty(std::uint32_t property, T& value) const;
    template <class T>
    void SetProperty(std::uint32_t property, const T& value);
    template <class T>
    bool IsContainsProperty(std::uint32_t property) const;
    void RemovePropertysAll();
    const std::vector<Ptr>& Children() const { return children; }

private:
    bool GetList(std::uint32_t property, engine::ListBase& value) const;
    void SetList(std::uint32_t property, const engine::ListBase& value);
    void OverwriteList(std::uint32_t property, const engine::RecordTable& table, const engine::ListBase& value);
    void DeleteFromList(std::uint32_t property, const engine::RecordTable& table, std::span<const std::int64_t> keys);
    DBCell* Sibling(int step) const;
    void Touch() {
        lastAccess = lastUpdate = GetCurrentTime();
        ++changes;
    }
    void Release();

    std::uint32_t id;
    int maxPropertyTypes;
    DBCell* parent = nullptr;
    int poolIndex = -1;
    std::unique_ptr<Tavro::ObjectPool<DBCell>> childPool;
    std::vector<Ptr> children;
    std::unique_ptr<Quon::PropertyList> plist;
    mutable std::int64_t lastAccess;
    std::int64_t lastUpdate;
    std::uint32_t changes = 0;
};

/// A cell whose children, the members, are of one class.
template <class T>
class DBGroup : public DBCell {
public:
    DBGroup(std::uint32_t id, int membersLimit) : DBCell(id, membersLimit, 0) {}
    int CurrentMembersCount() const { return ChildCount(); }
    int MembersLimit() const { return ChildCapacity(); }
    /// Whoever keeps it can read it after the group was emptied.
    std::shared_ptr<T> GetMember(std::uint32_t memberId) const {
        DBCell* member = FindChild(memberId);
        return member ? std::static_pointer_cast<T>(member->shared_from_this()) : nullptr;
    }
    bool SetMember(std::shared_ptr<T> value) { return AddChild(std::move(value), true); }
    void RemoveMember(std::uint32_t memberId) { RemoveChild(memberId); }
    void RemoveMember(T* value) { RemoveChild(value); }
    void RemoveMembersAll() { RemoveChildsAll(); }
    /// In the order in which they came; members may be removed while walking them.
    std::vector<std::shared_ptr<T>> Members() const {
        std::vector<std::shared_ptr<T>> members;
        for (const Ptr& child : Children()) members.push_back(std::static_pointer_cast<T>(child));
        return members;
    }
};

}  // namespace Ostravins::Database

// Families of a cell: DB_RECORD(UserMain, UserMain) gives GetUserMain(out) and SetUserMain(v) over the property
// UserMain; lists add OverwriteJobs(list), which merges by key.
#define DB_VALUE_(Type, Name, id)                                                                              \
    bool Get##Name(Type& value) const { return GetProperty(static_cast<std::uint32_t>(PropertyType::id), value); } \
    void Set##Name(const Type& value) { SetProperty(static_cast<std::uint32_t>(PropertyType::id), value); }
#define DB_RECORD(Record, Name, id) DB_VALUE_(::Ostravins::WebApi::Container::Record, Name, id)
#define DB_LIST(Record, Name, id) DB_VALUE_(::engine::List<::Ostravins::WebApi::Container::Record>, Name, id)
#define DB_MERGED_LIST(Record, Name, id)                                                     \
    DB_LIST(Record, Name, id)                                                                \
    void Overwrite##Name(const ::engine::List<::Ostravins::WebApi::Container::Record>& value) { \
        OverwriteProperty(static_cast<std::uint32_t>(PropertyType::id), value);              \
    }
#define DB_DELETE(Record, Name, id, Key) \
    void Delete##Name(const ::engine::List<Key>& deleteKeys) { \
        DeleteProperty<::Ostravins::WebApi::Container::Record>(static_cast<std::uint32_t>(PropertyType::id), \
                                                               deleteKeys); \
    }
