#include "localworld/content/FileServer.h"

#include <algorithm>
#include <thread>
#include <utility>

namespace localworld {

HttpAnswer FileServer::Answer(const std::string& path) {
    SharedBytes bytes = find(path);
    const std::lock_guard lock(mutex);
    if (requests.size() < 1000) requests.push_back(path);  // a world may run for months
    if (!isReachable)
        return {.body = std::make_shared<Bytes>(1), .flow = [](std::size_t) { return HttpAnswer::Break; }};
    if (!bytes) return {.status = 404};
    std::size_t length = bytes->size();
    if (const auto cut = std::ranges::find_if(breaks, [&](const auto& entry) { return path.ends_with(entry.first); });
        cut != breaks.end()) {
        length = std::min(length, cut->second);
        breaks.erase(cut);
    }
    if (const auto damage = std::ranges::find_if(damages, [&](const auto& ending) { return path.ends_with(ending); });
        damage != damages.end() && !bytes->empty()) {
        auto bent = std::make_shared<Bytes>(*bytes);
        (*bent)[bent->size() / 2] ^= 0x55;
        bytes = std::move(bent);
        damages.erase(damage);
    }
    const auto flow = [this, length, pause = pause](std::size_t gone) {
        if (isSilent) return HttpAnswer::None;
        if (gone >= length) return HttpAnswer::Break;
        if (pause.count() == 0) return length - gone;
        std::this_thread::sleep_for(pause);
        return std::min<std::size_t>(length - gone, 4096);
    };
    return {.body = bytes, .flow = flow};
}

void FileServer::BreakOnce(std::string_view ending, std::size_t after) {
    const std::lock_guard lock(mutex);
    breaks[std::string(ending)] = after;
}

void FileServer::DamageOnce(std::string_view ending) {
    const std::lock_guard lock(mutex);
    damages.emplace_back(ending);
}

void FileServer::SetReachable(bool value) {
    const std::lock_guard lock(mutex);
    isReachable = value;
}

void FileServer::SetPause(std::chrono::microseconds value) {
    const std::lock_guard lock(mutex);
    pause = value;
}

std::vector<std::string> FileServer::TakeRequests() {
    const std::lock_guard lock(mutex);
    return std::exchange(requests, {});
}

}  // namespace localworld
