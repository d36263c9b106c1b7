#pragma once
// What sounds and effects share: what was asked for in a frame, the ids of what plays, and a fixed number of players
// that are taken and given back.

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/SceneObject.h"
#include "framework/CRC32.h"
#include "framework/TimeBase.h"

namespace Quon {

/// The id of a name within its kind, whatever the letter case of the name.
inline std::uint32_t MakePlayID(std::string_view kind, std::string_view name) {
    return Tavro::CRC32::Compute(std::string(kind) + engine::ToLower(name), Tavro::CRC32::Crc32Mask);
}

/// An id for what is about to play: never 0, which means that nothing will, and never one that is in use.
template <class F>
std::uint32_t MakePlayHandle(std::string_view kind, int slot, F isUsed) {
    for (std::uint32_t tick = TimeBase::CurrentTick();; ++tick) {
        std::uint32_t crc = Tavro::CRC32::Crc32Mask;
        char digits[24];
        const int length = std::snprintf(digits, sizeof digits, "%d%u", slot, tick);
        for (const char c : kind) crc = Tavro::CRC32::Step(crc, static_cast<std::uint8_t>(c));
        for (int i = 0; i < length; ++i) crc = Tavro::CRC32::Step(crc, static_cast<std::uint8_t>(digits[i]));
        if (const std::uint32_t id = ~crc; id != 0 && !isUsed(id)) return id;
    }
}

/// What was asked for since the last step, and what plays under which id. An Entry has a HandleId.
template <class Entry, class T>
class PlayNotes {
public:
    void Setup(int size) {
        entrySize = static_cast<std::size_t>(size);
        entries.reserve(entrySize);
        working.reserve(entrySize);
    }
    void Clear() {
        entries.clear();
        entrySize = 0;
        active.clear();
    }
    /// None when the frame takes no more.
    Entry* Append() { return entries.size() < entrySize ? &entries.emplace_back() : nullptr; }
    /// The entry noted last gets an id; `isUsed` tells of those that play.
    template <class F>
    std::uint32_t GiveHandle(std::string_view kind, F isUsed) {
        const std::uint32_t id = MakePlayHandle(kind, static_cast<int>(entries.size()) - 1, [&](std::uint32_t other) {
            return isUsed(other) || FindNoted(other);
        });
        return entries.back().HandleId = id;
    }
    Entry& Last() { return entries.back(); }
    const Entry* FindNoted(std::uint32_t handleId) const {
        const auto entry = std::ranges::find(entries, handleId, &Entry::HandleId);
        return handleId && entry != entries.end() ? &*entry : nullptr;
    }
    /// In order. What callbacks note meanwhile waits for the next step.
    template <class F>
    void CarryOut(F act) {
        std::swap(entries, working);
        for (const Entry& entry : working) act(entry);
        working.clear();
    }

    // --- from when it starts until it is back in its pool
    void AddActive(std::uint32_t handleId, T* player) { active[handleId] = player; }
    void RemoveActive(std::uint32_t handleId) { active.erase(handleId); }
    T* FindActive(std::uint32_t handleId) const {
        const auto found = active.find(handleId);
        return found == active.end() ? nullptr : found->second.Get();
    }

private:
    std::vector<Entry> entries, working;
    std::size_t entrySize = 0;
    std::unordered_map<std::uint32_t, engine::Ref<T>> active;
};

/// A fixed number of players, each on an object of its own below `parent`. The one returned last goes out first.
template <class T>
class PlayPool {
public:
    /// `setUp` completes each player before its object sleeps.
    template <class F>
    PlayPool(engine::SceneObject* parent, const char* prefix, int size, F setUp) {
        for (int i = 0; i < size; ++i) {
            auto* object = engine::SceneObject::Make(prefix + std::to_string(i), parent);
            T* player = object->template Add<T>();
            player->Index = i;
            setUp(*player);
            object->SetActive(false);
            pool.push_back(player);
        }
        active.reserve(pool.size());
        now.reserve(pool.size());
        Clear();
    }

    /// Where none is free, the one that is nearest to its end ends at once. `owner`: as its OnSync takes it.
    template <class Owner>
    T* Pop(Owner& owner) {
        if (emptys.empty()) {
            const auto next =
                std::ranges::max_element(active, {}, [](const auto& player) { return player->Leaving(); });
            if (next == active.end() || (*next)->Leaving() == 0) return nullptr;
            T* const player = *next;
            player->SetCommand(T::Command::Stop);
            player->OnMove(0);
            player->OnSync(owner);
            if (emptys.empty()) return nullptr;
        }
        active.push_back(emptys.back());
        emptys.pop_back();
        return active.back();
    }
    /// False for one that is not out.
    bool Put(T* player) {
        const auto out =
            std::ranges::find_if(active, [player](const engine::Ref<T>& known) { return known.Get() == player; });
        if (out == active.end()) return false;
        emptys.push_back(*out);
        active.erase(out);
        return true;
    }
    void Clear() {
        active.clear();
        emptys.clear();
        for (auto player = pool.rbegin(); player != pool.rend(); ++player) emptys.push_back(*player);
    }
    void Destroy() {
        for (T* player : pool)
            if (player) player->Destroy();
        pool.clear();
        active.clear();
        emptys.clear();
    }

    int Size() const { return static_cast<int>(pool.size()); }
    int ActiveCount() const { return static_cast<int>(active.size()); }
    int EmptyCount() const { return static_cast<int>(emptys.size()); }
    T* AtActive(int index) const { return active[static_cast<std::size_t>(index)]; }
    /// One that is out, if it has begun to play or not.
    T* Find(std::uint32_t handleId) const {
        const auto found = std::ranges::find_if(
            active, [handleId](const engine::Ref<T>& player) { return player && player->HandleId == handleId; });
        return found == active.end() ? nullptr : found->Get();
    }
    /// All, out or not.
    const std::vector<engine::Ref<T>>& ToArray() const { return pool; }

    /// Those that are out when it begins; they may come back meanwhile.
    template <class F>
    void ForEachActive(F act) {
        now.assign(active.begin(), active.end());
        for (T* player : now)
            if (player) act(*player);
    }

private:
    std::vector<engine::Ref<T>> pool, emptys, active, now;
};

/// Stops players until one more may play: the largest priority first, the earliest of equals, 0 never. `playing` are
/// those that count. False: the new one is refused.
template <class T, class F>
bool MakeRoom(std::vector<T*>& playing, std::uint32_t limits, std::uint32_t prioMode, F priorityOf) {
    if (limits == 0) return true;
    if (prioMode == 1 && playing.size() >= limits) return false;
    while (playing.size() >= limits) {
        const auto chosen = std::ranges::max_element(playing, {}, priorityOf);
        if (priorityOf(*chosen) == 0) return false;
        (*chosen)->SetCommand(T::Command::Stop);
        *chosen = playing.back();
        playing.pop_back();
    }
    return true;
}

}  // namespace Quon
