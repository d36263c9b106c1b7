#pragma once

#include <memory>

#include "framework/Singleton.h"
#include "masterdata/MasterSet.h"

namespace Quon {

/// Holds the master data of the running game.
class MasterManager : public Tavro::Singleton<MasterManager> {
public:
    bool HasCurrent() const { return masterSet != nullptr; }
    bool IsInitialized() const { return masterSet && masterSet->IsDone(); }
    /// None without a set.
    BinarySheet::AccessorManager* Current() const { return masterSet ? masterSet->AccessorManager() : nullptr; }
    BinarySheet::GroupAccessorManager* CurrentGroup() const {
        return masterSet ? masterSet->GroupAccessorManager() : nullptr;
    }

    /// The former set is let go; sheets that others still hold stay usable.
    void Attach(std::shared_ptr<MasterSet> set) { masterSet = std::move(set); }
    void Update() {
        if (masterSet) masterSet->Update();
    }
    void Dispose() {
        if (masterSet) masterSet->Dispose();
        masterSet.reset();
    }

private:
    std::shared_ptr<MasterSet> masterSet;
};

}  // namespace Quon
