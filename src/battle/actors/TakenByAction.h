#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "framework/StateMachine.h"

/// What the present action has taken from its actor: that it can be hit, bumped into, seen. However the action ends,
/// all of it is given back.
class TakenByAction {
public:
    /// A method of whoever it belongs to: true takes it, false gives it back.
    using Switch = Quon::StateFunction<void(bool)>;

    /// What lasts stays taken when the action has come to its own end: it is for the next one to give back. Only when a
    /// blow or the like breaks in does it come back at once.
    void Take(Switch what, bool isLasting = false) {
        taken.push_back({what, isLasting});
        what(true);
    }
    /// Nothing when it was not taken, or is back already.
    void GiveBack(Switch what) {
        const auto entry = std::ranges::find(taken, what, &Entry::what);
        if (entry == taken.end()) return;
        taken.erase(entry);
        what(false);
    }
    bool Has(Switch what) const { return std::ranges::find(taken, what, &Entry::what) != taken.end(); }
    void End() {
        GiveBackIf([](const Entry& entry) { return !entry.isLasting; });
    }
    void BreakOff() {
        GiveBackIf([](const Entry&) { return true; });
    }

private:
    struct Entry {
        Switch what;
        bool isLasting;
    };
    /// Those given back may take and give, too.
    template <class F>
    void GiveBackIf(F isMeant) {
        for (auto entry = std::ranges::find_if(taken, isMeant); entry != taken.end();
             entry = std::ranges::find_if(taken, isMeant)) {
            const Switch what = entry->what;
            taken.erase(entry);
            what(false);
        }
    }

    std::vector<Entry> taken;
};
