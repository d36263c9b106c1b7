#include "engine/Trail.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <iterator>

#include "engine/Clock.h"

namespace engine {

namespace {

struct TrailEvent {
    std::array<char, 16> what{};
    std::array<char, 64> name{};
    std::int64_t number = 0;
    std::int64_t frame = 0;
};

std::array<TrailEvent, 200> events;
std::size_t count = 0;

template <std::size_t N>
void Copy(std::array<char, N>& to, std::string_view text) {
    const std::size_t length = std::min(text.size(), N - 1);
    std::copy_n(text.begin(), length, to.begin());
    to[length] = 0;
}

}  // namespace

void Trace(std::string_view what, std::string_view name, std::int64_t number) {
    TrailEvent& event = events[count++ % events.size()];
    Copy(event.what, what);
    Copy(event.name, name);
    event.number = number;
    event.frame = Clock::Get().FrameCount();
}

std::string Trail() {
    std::string text;
    for (std::size_t i = count - std::min(count, events.size()); i < count; ++i) {
        const TrailEvent& event = events[i % events.size()];
        fmt::format_to(std::back_inserter(text), "frame {} {} {} {}\n", event.frame, event.what.data(),
                       event.name.data(), event.number);
    }
    return text;
}

void ForgetTrail() { count = 0; }

}  // namespace engine
