#pragma once

#include <algorithm>
#include <vector>

#include "engine/Ref.h"

namespace engine {

/// Those who take part in an update. They may join, leave and die while it runs.
template <class T>
class Roster {
public:
    void Add(T& member) {
        if (std::ranges::none_of(members, [&](const Ref<T>& known) { return known.Get() == &member; }))
            members.push_back(&member);
    }
    void Clear() { members.clear(); }
    /// `step` tells whether the member stays. Who joins meanwhile is stepped from the next time on.
    template <class F>
    void Update(F step) {
        for (std::size_t i = 0, count = members.size(); i < count; ++i)
            if (T* member = members[i]; !member || !step(*member)) members[i] = nullptr;
        std::erase_if(members, [](const Ref<T>& member) { return !member; });
    }
    const std::vector<Ref<T>>& All() const { return members; }

private:
    std::vector<Ref<T>> members;
};

}  // namespace engine
