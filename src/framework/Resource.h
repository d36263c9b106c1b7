#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Assets.h"

namespace Quon {

enum ResourceState : std::uint32_t { LOADED = 1, FAILED = 2, CANCEL = 4 };

class IResource {
public:
    virtual ~IResource() = default;
    virtual std::uint64_t GetID() const = 0;
    virtual const std::string& GetName() const = 0;
    /// Whether any of the flags is set.
    virtual bool GetState(std::uint32_t state) const = 0;
    virtual void SetState(std::uint32_t state, bool bOn) = 0;
    /// Endings of the files it can come from.
    virtual std::vector<std::string> Exts() const = 0;
};

/// Something loaded, with a name, an id and the state of its load.
class Resource : public IResource {
public:
    std::string Name;
    std::uint64_t ID = 0;

    std::uint64_t GetID() const override { return ID; }
    const std::string& GetName() const override { return Name; }
    bool GetState(std::uint32_t state) const override { return resState & state; }
    void SetState(std::uint32_t state, bool bOn) override { resState = bOn ? resState | state : resState & ~state; }
    std::vector<std::string> Exts() const override { return {}; }
    bool IsLoaded() const { return GetState(LOADED); }
    bool IsFailed() const { return GetState(FAILED); }
    bool IsCancel() const { return GetState(CANCEL); }

    virtual void Dispose() {
        bDisposing = true;
        Destroy();
    }
    bool IsDisposing() const { return bDisposing; }
    virtual engine::AssetPtr GetData() const { return nullptr; }
    virtual bool Load(engine::AssetPtr) { return false; }
    virtual void Clear() {}
    virtual void Destroy() {}

private:
    std::uint32_t resState = 0;
    bool bDisposing = false;
};

namespace Res {

/// Holds one of the engine's assets.
class EngineAsset : public Resource {
public:
    engine::AssetPtr GetData() const override { return myObject; }
    bool Load(engine::AssetPtr obj) override {
        if (myObject) Destroy();
        myObject = std::move(obj);
        return myObject != nullptr;
    }
    void Destroy() override { myObject = nullptr; }
    std::vector<std::string> Exts() const override;

private:
    engine::AssetPtr myObject;
};

class EngineResource : public EngineAsset {};

}  // namespace Res
}  // namespace Quon
