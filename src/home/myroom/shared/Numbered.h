#pragma once

#include <vector>

/// Takes those out of a choice whose entries are numbered from 1 on; the rest closes up. False if there is none.
template <class Entry, class IsGone>
bool RemoveNumbered(std::vector<Entry>& entries, IsGone isGone) {
    if (std::erase_if(entries, isGone) == 0) return false;
    int number = 0;
    for (Entry& entry : entries) entry.index = ++number;
    return true;
}
