/*
 * Keeps a cell's values in plist, each under a property number and a type. Lists go through the
 * one form ListBase and can be replaced, merged or thinned out by keys; other values use the
 * templates below. The first write creates plist, so the readers and removers accept a null one.
 * Writers call Touch, while a read sets lastAccess.
 */
#include "webapi/ClientDatabase.h"
#include "webapi/PropertyList.h"

namespace Ostravins::Database {

using engine::ListBase;

bool DBCell::GetList(std::uint32_t property, ListBase& value) const { return GetProperty<ListBase>(property, value); }

void DBCell::SetList(std::uint32_t property, const ListBase& value) { SetProperty<ListBase>(property, value); }

void DBCell::OverwriteList(std::uint32_t property, const engine::RecordTable& table, const ListBase& value) {
    // With nothing stored there is nothing to merge into, so value becomes the whole list.
    const auto* stored = plist ? plist->GetProperty<ListBase>(property) : nullptr;
    if (!stored) return SetList(property, value);
    ListBase merged;
    // The result is built apart in merged and stored only if Overwrite returns true; Touch runs
    // either way.
    if (Overwrite(table, stored->Value(), value, merged)) plist->SetProperty(property, merged);
    Touch();
}

void DBCell::DeleteFromList(std::uint32_t property, const engine::RecordTable& table,
                            std::span<const std::int64_t> keys) {
    const auto* stored = plist ? plist->GetProperty<ListBase>(property) : nullptr;
    // Leaves without Touch, since there is nothing to remove.
    if (!stored || stored->Value().empty()) return;
    ListBase left;
    if (Delete(table, stored->Value(), keys, left)) plist->SetProperty(property, left);
    Touch();
}

void DBCell::RemoveProperty(std::uint32_t property) {
    if (!plist) return;
    Touch();
    plist->RemoveProperty(property);
}

template <class T>
bool DBCell::GetProperty(std::uint32_t property, T& value) const {
    // Cleared first, so a caller that ignores a false result reads a default value and not its old
    // one.
    value = T{};
    if (!plist) return false;
    // A miss counts as an access too, as long as plist exists.
    lastAccess = GetCurrentTime();
    const auto* found = plist->GetProperty<T>(property);
    if (found) value = found->Value();
    return found != nullptr;
}

template <class T>
void DBCell::SetProperty(std::uint32_t property, const T& value) {
    if (!plist) plist = std::make_unique<Quon::PropertyList>(maxPropertyTypes);
    plist->SetProperty<T>(property, value);
    Touch();
}

// Unlike GetProperty this leaves lastAccess alone.
template <class T>
bool DBCell::IsContainsProperty(std::uint32_t property) const {
    return plist && plist->ContainsProperty<T>(property);
}

// A type that is missing here doesn't link.
#define HOLDS(Type)                                                \
    template bool DBCell::GetProperty(std::uint32_t, Type&) const; \
    template void DBCell::SetProperty(std::uint32_t, const Type&); \
    template bool DBCell::IsContainsProperty<Type>(std::uint32_t) const;
HOLDS(std::uint32_t)
HOLDS(WebApi::Container::ClanDetail)
HOLDS(WebApi::Container::Gem)
HOLDS(WebApi::Container::Gold)
HOLDS(WebApi::Container::LoginBonus)
HOLDS(WebApi::Container::LoginData)
HOLDS(WebApi::Container::MatchingPoint)
HOLDS(WebApi::Container::UserData)
HOLDS(WebApi::Container::UserInfo)
HOLDS(WebApi::Container::UserMain)

}  // namespace Ostravins::Database
