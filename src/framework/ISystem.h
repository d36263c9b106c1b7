#pragma once

class AppDelegator;

namespace Quon {

class Signal;

/// A module that lives for the whole run; the application root drives all of them in a fixed order.
class ISystem {
public:
    virtual ~ISystem() = default;
    virtual void OnSignal(const Signal& signal) = 0;
    virtual void OnInit(AppDelegator* app) = 0;
    virtual void OnStart() = 0;
    virtual void OnDestroy() = 0;
    virtual void OnUpdate() = 0;
};

}  // namespace Quon
