#pragma once

#include "platform_sdk/SdkLibrary.h"

namespace Morvath {

/// As lists of kinds cross to the library.
template <class Kind>
std::vector<std::int32_t> NumbersOf(const std::vector<Kind>& kinds) {
    std::vector<std::int32_t> numbers;
    for (const Kind kind : kinds) numbers.push_back(static_cast<std::int32_t>(kind));
    return numbers;
}

/// A service of the SDK. What the game holds only knows it.
class Service : public SdkOwned<native::Service> {
public:
    using SdkOwned::SdkOwned;
    virtual ServiceType type() const { return Native().type(); }
};

/// `Instance` is the service as its own class has it.
template <class NativeService, ServiceType kind>
class ServiceOf : public Service {
public:
    using Instance = NativeService;
    static constexpr ServiceType serviceType() { return kind; }

    explicit ServiceOf(Instance* cPtr, bool cMemoryOwn = false) : Service(cPtr, cMemoryOwn), swigCPtr(cPtr) {}
    static Instance* getCPtr(const ServiceOf* service) { return service ? service->swigCPtr : nullptr; }
    void Dispose() override {
        Service::Dispose();  // refuses first, when it owns
        swigCPtr = nullptr;
    }
    void setDebugLevel(DebugLevel level) { Native().setDebugLevel(level); }

protected:
    Instance& Native() const { return Reach(swigCPtr); }

private:
    Instance* swigCPtr;
};

/// Finds the services that the SDK offers. What it lacks is none.
class ServiceManager : public SdkOwned<native::ServiceManager> {
public:
    using SdkOwned::SdkOwned;
    static std::optional<ServiceManager> getInstance() {
        const auto& library = SdkLibrary::Get();
        return ProxyOf<ServiceManager>(library ? library->Services() : nullptr);
    }

    std::vector<ServiceType> availableServices() const {
        std::vector<ServiceType> types;
        for (const std::int32_t type : Native().availableServices()) types.push_back(static_cast<ServiceType>(type));
        return types;
    }
    std::optional<Service> getService(ServiceType type) const { return ProxyOf<Service>(Native().getService(type)); }
    template <class T>
    std::optional<T> getService() const {
        if constexpr (requires { T::serviceType(); }) return getService<T>(T::serviceType());
        else return std::nullopt;
    }
    /// A type that is not T's own gives none: its object is another.
    template <class T>
    std::optional<T> getService(ServiceType type) const {
        return ProxyOf<T>(dynamic_cast<typename T::Instance*>(Native().getService(type)));
    }
};

}  // namespace Morvath
