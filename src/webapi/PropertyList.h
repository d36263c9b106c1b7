#pragma once
// Values of several types under 32-bit ids. An id is unique within one type of value only.

#include <cstdint>
#include <functional>
#include <memory>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Quon {

class PropertyList;

using PropertyType = const void*;
namespace detail {
template <class T>
inline constexpr char propertyType = 0;
}
template <class T>
PropertyType PropertyTypeOf() {
    return &detail::propertyType<T>;
}

class IProperty {
public:
    virtual ~IProperty() = default;
    virtual std::uint32_t GetID() const = 0;
    virtual PropertyType GetPropertyType() const = 0;
};

/// One value, with callbacks that may take over its reading, writing and release.
template <class T>
class Property final : public IProperty, public std::enable_shared_from_this<Property<T>> {
public:
    using Getter = std::function<T(const Property&)>;
    using Setter = std::function<void(Property&, const T&)>;
    using Deleter = std::function<void(Property&)>;

    Property(std::uint32_t id, PropertyList* owner, bool writable) : id(id), owner(owner), writable(writable) {}
    ~Property() override { CallDeleter(); }

    std::uint32_t GetID() const override { return id; }
    PropertyType GetPropertyType() const override { return PropertyTypeOf<T>(); }
    PropertyList* Owner() const { return owner; }
    T Value() const { return CallGetter(); }
    /// Ignored when it is not writable. The deleter releases the old value first.
    void SetValue(const T& newValue) {
        if (!writable) return;
        CallDeleter();
        CallSetter(newValue);
    }
    const Getter& GetGetter() const { return getter; }
    void SetGetter(Getter callback) { getter = std::move(callback); }
    const Setter& GetSetter() const { return setter; }
    void SetSetter(Setter callback) { setter = std::move(callback); }
    const Deleter& GetDeleter() const { return deleter; }
    void SetDeleter(Deleter callback) { deleter = std::move(callback); }
    T CallGetter() const { return getter ? getter(*this) : value; }
    void CallSetter(const T& newValue) {
        if (setter) setter(*this, newValue);
        else value = newValue;
    }
    void CallDeleter() {
        if (deleter) deleter(*this);
    }
    /// Takes it out of its list; never one that has taken its place there.
    void Delete();

private:
    friend class PropertyList;
    T value{};
    std::uint32_t id;
    PropertyList* owner;
    bool writable;
    Getter getter;
    Setter setter;
    Deleter deleter;
};

class PropertyList {
public:
    class IGroup {
    public:
        virtual ~IGroup() = default;
        virtual PropertyType GetGroupType() const = 0;
        virtual void Clear() = 0;
        virtual IProperty* Get(std::uint32_t id) const = 0;
        virtual bool Contains(std::uint32_t id) const = 0;
        virtual bool Remove(std::uint32_t id) = 0;
        virtual void Collect(std::vector<IProperty*>& all) const = 0;
    };

    template <class T>
    class Group final : public IGroup {
    public:
        explicit Group(PropertyList* owner) : owner(owner) {}
        ~Group() override { Clear(); }
        PropertyList* Owner() const { return owner; }
        PropertyType GetGroupType() const override { return PropertyTypeOf<T>(); }
        void Clear() override {
            const auto gone = std::move(properties);
            properties.clear();
            for (const auto& [id, property] : gone) property->owner = nullptr;
        }
        Property<T>* Item(std::uint32_t id) const {
            const auto found = properties.find(id);
            return found == properties.end() ? nullptr : found->second.get();
        }
        void SetItem(std::uint32_t id, std::shared_ptr<Property<T>> property) {
            if (Item(id) != property.get()) Remove(id);
            properties[id] = std::move(property);
        }
        IProperty* Get(std::uint32_t id) const override { return Item(id); }
        bool Contains(std::uint32_t id) const override { return properties.contains(id); }
        bool Contains(const IProperty& property) const { return Contains(property.GetID()); }
        bool Remove(std::uint32_t id) override {
            const auto found = properties.find(id);
            if (found == properties.end()) return false;
            const auto gone = found->second;
            gone->owner = nullptr;
            properties.erase(found);
            return true;
        }
        bool Remove(const IProperty& property) { return Remove(property.GetID()); }
        void Collect(std::vector<IProperty*>& all) const override {
            for (const auto& [id, property] : properties) all.push_back(property.get());
        }

    private:
        friend class PropertyList;
        PropertyList* owner;
        std::unordered_map<std::uint32_t, std::shared_ptr<Property<T>>> properties;
    };

    /// Holds so many types of values at most.
    explicit PropertyList(int typesLimit) : limit(static_cast<std::size_t>(std::max(typesLimit, 0))) {}
    PropertyList(const PropertyList&) = delete;

    /// The property that already has the id keeps its callbacks where none are given. None when there is no room for
    /// the type.
    template <class T>
    Property<T>* SetProperty(std::uint32_t id, const T& value, typename Property<T>::Getter getter = nullptr,
                             typename Property<T>::Setter setter = nullptr,
                             typename Property<T>::Deleter deleter = nullptr, bool writable = true) {
        Group<T>* group = GetOrCreateGroup<T>();
        if (!group) return nullptr;
        if (Property<T>* known = group->Item(id)) {
            if (getter) known->SetGetter(std::move(getter));
            if (setter) known->SetSetter(std::move(setter));
            known->SetValue(value);
            if (deleter) known->SetDeleter(std::move(deleter));
            return known;
        }
        auto made = std::make_shared<Property<T>>(id, this, writable);
        made->SetGetter(std::move(getter));
        made->SetSetter(std::move(setter));
        made->SetDeleter(std::move(deleter));
        made->SetValue(value);
        group->SetItem(id, made);
        return made.get();
    }
    /// A property whose value its callbacks serve; nothing is written.
    template <class T>
    Property<T>* SetPropertyDynamic(std::uint32_t id, typename Property<T>::Getter getter,
                                    typename Property<T>::Setter setter, typename Property<T>::Deleter deleter,
                                    bool writable) {
        Group<T>* group = GetOrCreateGroup<T>();
        if (!group) return nullptr;
        Property<T>* property = group->Item(id);
        const bool isNew = !property;
        if (isNew) {
            auto made = std::make_shared<Property<T>>(id, this, writable);
            property = made.get();
            group->SetItem(id, std::move(made));
        }
        property->SetGetter(std::move(getter));
        property->SetSetter(std::move(setter));
        if (deleter || isNew) property->SetDeleter(std::move(deleter));
        return property;
    }

    template <class T>
    Property<T>* GetProperty(std::uint32_t id) const {
        const Group<T>* group = FindGroup<T>();
        return group ? group->Item(id) : nullptr;
    }
    /// The first one of that id, whatever its type.
    IProperty* GetProperty(std::uint32_t id) const {
        for (const auto& group : groups)
            if (IProperty* found = group->Get(id)) return found;
        return nullptr;
    }
    template <class T>
    bool ContainsProperty(std::uint32_t id) const {
        return GetProperty<T>(id) != nullptr;
    }
    bool ContainsProperty(std::uint32_t id) const { return GetProperty(id) != nullptr; }
    bool ContainsProperty(const IProperty& property) const {
        const IGroup* group = FindGroup(property.GetPropertyType());
        return group && group->Contains(property.GetID());
    }
    template <class T>
    void RemoveProperty(std::uint32_t id) {
        if (Group<T>* group = FindGroup<T>()) group->Remove(id);
    }
    void RemoveProperty(std::uint32_t id) {
        for (const auto& group : groups) group->Remove(id);
    }
    void RemoveProperty(const IProperty& property) {
        if (IGroup* group = FindGroup(property.GetPropertyType())) group->Remove(property.GetID());
    }
    template <class T>
    Group<T>* FindGroup() const {
        return static_cast<Group<T>*>(FindGroup(PropertyTypeOf<T>()));
    }
    /// None when every place is taken by another type.
    template <class T>
    Group<T>* GetOrCreateGroup() {
        if (Group<T>* known = FindGroup<T>()) return known;
        if (groups.size() >= limit) return nullptr;
        groups.push_back(std::make_unique<Group<T>>(this));
        return static_cast<Group<T>*>(groups.back().get());
    }
    bool TryGetGroup(PropertyType type, IGroup*& group) const { return (group = FindGroup(type)) != nullptr; }
    std::vector<IProperty*> All() const {
        std::vector<IProperty*> all;
        for (const auto& group : groups) group->Collect(all);
        return all;
    }
    void Clear() { const auto gone = std::exchange(groups, {}); }  // what a deleter stores meanwhile stays

private:
    IGroup* FindGroup(PropertyType type) const {
        for (const auto& group : groups)
            if (group->GetGroupType() == type) return group.get();
        return nullptr;
    }
    std::size_t limit;
    std::vector<std::unique_ptr<IGroup>> groups;
};

template <class T>
void Property<T>::Delete() {
    const auto self = this->weak_from_this().lock();  // it must outlive its own removal
    PropertyList* list = std::exchange(owner, nullptr);
    if (list && list->GetProperty<T>(id) == this) list->RemoveProperty<T>(id);
}

}  // namespace Quon
