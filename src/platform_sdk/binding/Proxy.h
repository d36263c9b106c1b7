#pragma once
// The game holds objects of the publisher's libraries by proxies. There are two kinds:
//
// A record belongs to whoever made it. Copying a record copies the library's object; one that does not own is a view of
// an object inside another, and ends with it. Its fields stand in one list:
//
//   #define APP_INFO_FIELDS(F) F(std::string, Version) F(StringStringMap, Extras)
//   namespace native { struct AppInfo { SDK_FIELDS(AppInfo, APP_INFO_FIELDS) }; }             // the library's own
//   class AppInfo : public Record<native::AppInfo> { SDK_RECORD(AppInfo, APP_INFO_FIELDS) };  // getVersion, setVersion
//
// Services and instances belong to the library for good; their proxies only know them.

#include <optional>
#include <type_traits>
#include <utility>

#include "platform_sdk/binding/SdkException.h"

namespace Morvath {

/// What a handle leads to; a proxy that was released has none.
template <class Held>
Held& Reach(Held* cPtr) {
    if (!cPtr) throw SdkException(SdkErrorKind::NullReference, "the proxy was released");
    return *cPtr;
}

template <class HeldType>
class Record {
public:
    using Held = HeldType;

    Record() : Record(new Held(), true) {}
    Record(Held* cPtr, bool cMemoryOwn) : Record(cPtr, cMemoryOwn ? &Delete<Held> : nullptr) {}
    Record(const Record& other) : Record(new Held(other.Native()), true) {}
    Record(Record&& other) noexcept
        : swigCPtr(std::exchange(other.swigCPtr, nullptr)), swigCMemOwn(std::exchange(other.swigCMemOwn, nullptr)) {}
    /// Turns to another object: its own copy, if the other is a view. CopyData writes into the present one.
    Record& operator=(Record other) {
        if (!other.Owns() && other.swigCPtr) return *this = Record(std::as_const(other));
        std::swap(swigCPtr, other.swigCPtr);
        std::swap(swigCMemOwn, other.swigCMemOwn);
        return *this;
    }
    ~Record() { Dispose(); }

    static Held* getCPtr(const Record* record) { return record ? record->swigCPtr : nullptr; }
    bool Owns() const { return swigCMemOwn != nullptr; }
    void Dispose() {
        if (const End end = std::exchange(swigCMemOwn, nullptr)) end(swigCPtr);
        swigCPtr = nullptr;
    }

    Held& Native() const { return Reach(swigCPtr); }

protected:
    using End = void (*)(Held*);
    template <class Made>
    static void Delete(Held* object) {
        delete static_cast<Made*>(object);
    }
    Record(Held* cPtr, End end) : swigCPtr(cPtr), swigCMemOwn(end) {}

private:
    Held* swigCPtr;
    End swigCMemOwn;  // none: it does not own
};

/// A record of a class that derives from another record's class.
template <class Base, class HeldType>
class DerivedRecord : public Base {
public:
    using Held = HeldType;

    DerivedRecord() : DerivedRecord(new Held(), true) {}
    DerivedRecord(Held* cPtr, bool cMemoryOwn) : Base(cPtr, cMemoryOwn ? &Base::template Delete<Held> : nullptr) {}
    DerivedRecord(const DerivedRecord& other) : DerivedRecord(new Held(other.Native()), true) {}
    DerivedRecord(DerivedRecord&&) noexcept = default;
    DerivedRecord& operator=(DerivedRecord other) {
        if (!other.Owns() && Base::getCPtr(&other)) return *this = DerivedRecord(std::as_const(other));
        Base::operator=(std::move(other));
        return *this;
    }
    static Held* getCPtr(const DerivedRecord* record) { return static_cast<Held*>(Base::getCPtr(record)); }
    Held& Native() const { return static_cast<Held&>(Base::Native()); }
};

template <class T>
concept IsRecord = requires {
    typename T::Held;
};

/// What the library has where the game has a T.
template <class T>
struct HeldFor {
    using Type = T;
};
template <IsRecord T>
struct HeldFor<T> {
    using Type = typename T::Held;
};
template <class T>
using HeldBy = typename HeldFor<T>::Type;

/// Views of records, values of everything else.
template <class T>
T FromNative(HeldBy<T>& held) {
    if constexpr (IsRecord<T>) return T(&held, false);
    else return held;
}
template <class T>
const HeldBy<T>& ToNative(const T& value) {
    if constexpr (IsRecord<T>) return value.Native();
    else return value;
}

/// Something that the library keeps for ever.
template <class HeldType>
class SdkOwned {
public:
    using Instance = HeldType;

    explicit SdkOwned(Instance* cPtr, bool cMemoryOwn = false) : swigCPtr(cPtr), swigCMemOwn(cMemoryOwn) {}
    virtual ~SdkOwned() = default;
    static Instance* getCPtr(const SdkOwned* proxy) { return proxy ? proxy->swigCPtr : nullptr; }
    virtual void Dispose() {
        if (swigCPtr && std::exchange(swigCMemOwn, false))
            throw SdkException(SdkErrorKind::MethodAccess, "C++ destructor does not have public access");
        swigCPtr = nullptr;
    }

protected:
    Instance& Native() const { return Reach(swigCPtr); }

private:
    Instance* swigCPtr;
    bool swigCMemOwn;
};

/// A proxy that does not own; none for an object that the library lacks.
template <class Proxy, class Object>
std::optional<Proxy> ProxyOf(Object* cPtr) {
    if (!cPtr) return std::nullopt;
    return std::optional<Proxy>(std::in_place, cPtr, false);
}

}  // namespace Morvath

#define SDK_FIELD_(type, Name) ::Morvath::HeldBy<type> Name{};
#define SDK_FIELDS(Class, FIELDS) \
    FIELDS(SDK_FIELD_)            \
    friend bool operator==(const Class&, const Class&) = default;

#define SDK_READ_(type, Name) \
    type get##Name() const { return ::Morvath::FromNative<type>(Native().Name); }
#define SDK_ACCESS_(type, Name) \
    SDK_READ_(type, Name)       \
    void set##Name(const type& value) { Native().Name = ::Morvath::ToNative(value); }
/// Setters of a configuration return it, so that they can be chained.
#define SDK_CHAIN_(type, Name)                      \
    SDK_READ_(type, Name)                           \
    Self set##Name(const type& value) {             \
        Native().Name = ::Morvath::ToNative(value); \
        return Self(&Native(), false);              \
    }

#define SDK_RECORD_WITH_(Class, FIELDS, ACCESS) \
public:                                         \
    using Self = Class;                         \
    using Record::Record;                       \
    Self CopyData(const Self& rhs) {            \
        Native() = rhs.Native();                \
        return Self(&Native(), false);          \
    }                                           \
    FIELDS(ACCESS)
#define SDK_RECORD(Class, FIELDS) SDK_RECORD_WITH_(Class, FIELDS, SDK_ACCESS_)
#define SDK_CONFIGURATION(Class, FIELDS)        \
    SDK_RECORD_WITH_(Class, FIELDS, SDK_CHAIN_) \
    SDK_COMPARISON(Class)
#define SDK_COMPARISON(Class)                                                \
    bool Equals(const Class& rhs) const { return Native() == rhs.Native(); } \
    bool OpNotEqual(const Class& rhs) const { return !Equals(rhs); }
