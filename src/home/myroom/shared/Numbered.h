#pragma once

#include <utility>
#include <vector>

/// Takes those out of a choice whose entries are numbered from 1 on; the rest closes up. False if there is none.
template <class Entry, class IsGone>
bool RemoveNumbered(std::vector<Entry>& entries, IsGone isGone) {
    if (std::erase_if(entries, isGone) == 0) return false;
    int number = 0;
    for (Entry& entry : entries) entry.index = ++number;
    return true;
}

/// Takes it in as the last, or out if it is chosen already. False where no more may be chosen.
template <class Entry, class IsSame>
bool ToggleNumbered(std::vector<Entry>& entries, Entry entry, IsSame isSame, std::size_t most) {
    if (RemoveNumbered(entries, isSame)) return true;
    if (entries.size() >= most) return false;
    entry.index = static_cast<int>(entries.size()) + 1;
    entries.push_back(std::move(entry));
    return true;
}
