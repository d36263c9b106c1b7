#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Ref.h"
#include "framework/StateMachine.h"

namespace Quon {

namespace Sys {
class LevelManager;
}

class ILevel {
public:
    virtual ~ILevel() = default;
    virtual int StateInitialize(int signal) = 0;
    virtual int StateLoading(int signal) = 0;
    virtual int StateMain(int signal) = 0;
    virtual int StateFinalize(int signal) = 0;
    virtual bool IsLoadComplete() const = 0;
};

/// A part of a scene with a life of its own: it initialises, loads over several frames, runs, and is finalised. The
/// level manager owns and steps it.
class Level : public Tavro::StateMachine, public ILevel, public engine::Referable {
public:
    Level();

    std::uint32_t ID() const { return id; }
    const std::string& Name() const { return name; }
    Level* Parent() const { return parent; }
    std::vector<Level*> Children() const { return {children.begin(), children.end()}; }
    float LoadElapsedTime() const { return loadElapsedTime; }
    bool IsFinished() const { return bFinished; }
    bool IsDestroyed() const { return bDestroyed; }
    void SetDestroyed(bool value) { bDestroyed = value; }
    bool IsLoadComplete() const override { return bLoadComplete; }
    void SetLoadComplete() { bLoadComplete = true; }

    /// Asks the manager to delete it and all below it; once.
    void Destroy();
    virtual void Dispose() { Destroy(); }
    /// Takes the child away from its present parent.
    void AddChild(Level* child);
    void RemoveChild(Level* child);

    int StateInitialize(int signal) override;
    int StateLoading(int signal) override;
    int StateMain(int signal) override;
    int StateFinalize(int signal) override;

protected:
    virtual void OnInitialize() {}
    virtual void OnLoadStart() {}
    /// Each step until SetLoadComplete was called.
    virtual void OnLoading() {}
    virtual void OnLoadEnd() {}
    virtual void OnMain() {}
    virtual void OnFinalize() {}

private:
    friend class Sys::LevelManager;
    std::uint32_t id = 0;
    std::string name;
    bool bLoadComplete = false, bFinished = false, bDestroyed = false;
    engine::Ref<Level> parent;
    std::vector<engine::Ref<Level>> children;
    std::uint32_t loadStartTime = 0, loadEndTime = 0;
    float loadElapsedTime = 0;
};

}  // namespace Quon
