/*
 * Turns a score into 16-bit stereo samples with FluidSynth, which is opened at run time, so that a
 * machine without it gets null from Make and not a program that won't start. Begin sets up one
 * channel for each player and flattens the notes into one sorted list of timed actions; Render
 * walks that list and does what is due before each stretch of up to 64 frames. Both work on the
 * shared State, whose clock counts grains. A piece needs its Begin before its first Render.
 */
#include "engine/Synthesizer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <string>
#include <vector>

#include <dlfcn.h>
#include <fluidsynth.h>

#include "engine/Score.h"

namespace engine {

namespace {

// Render moves its clock by one for each 64 frames, so a song keeps its tempo if Score::Grain is
// 64 / Rate seconds, about 1.45 ms.
constexpr int Grain = 64;  // samples between two looks at what to play, as the library counts
constexpr int SlideRange = 24, SlideSteps = 24, Tremble = 1, Volume = 7, Pan = 10, Echo = 91;
constexpr double Loudness = 0.6;
constexpr const char* instruments = "/usr/share/sounds/sf2/TimGM6mb.sf2";

// The library brings sixty others with it, which those who don't listen shall not wait for.
#define FUNCTIONS(F)                                                                                                 \
    F(new_fluid_settings) F(delete_fluid_settings) F(fluid_settings_setint) F(fluid_settings_setnum)                 \
    F(new_fluid_synth) F(delete_fluid_synth) F(fluid_synth_sfload) F(fluid_synth_system_reset)                       \
    F(fluid_synth_set_gain) F(fluid_synth_set_channel_type) F(fluid_synth_bank_select) F(fluid_synth_program_change) \
    F(fluid_synth_cc) F(fluid_synth_pitch_wheel_sens) F(fluid_synth_pitch_bend) F(fluid_synth_noteon)                \
    F(fluid_synth_noteoff) F(fluid_synth_write_s16) F(fluid_set_log_function)
struct Library {
// The types come from the header and the addresses from dlsym. A function that is to be called
// must stand in the list above, or it has no field here.
#define DECLARE(name) decltype(&::name) name = nullptr;
    FUNCTIONS(DECLARE)
#undef DECLARE
    bool isWhole = false;

    Library() {
        // The handle is never closed, as the addresses found through it are used until the program
        // ends.
        void* file = dlopen("libfluidsynth.so.3", RTLD_NOW | RTLD_LOCAL);
        if (!file) return;
        isWhole = true;
// One missing function makes the whole library count as absent, so whoever has seen isWhole needs
// no check of a single pointer.
#define FIND(name) isWhole &= (name = reinterpret_cast<decltype(&::name)>(dlsym(file, #name))) != nullptr;
        FUNCTIONS(FIND)
#undef FIND
        if (!isWhole) return;
        for (const int level : {FLUID_PANIC, FLUID_ERR, FLUID_WARN, FLUID_INFO, FLUID_DBG})
            fluid_set_log_function(level, nullptr, nullptr);
    }
    static const Library& Get() {
        static const Library library;
        return library;
    }
};

std::int64_t ToGrains(double seconds) { return std::llround(seconds / Score::Grain); }

}  // namespace

struct Synthesizer::Action {
    std::int64_t at;  // in grains
    // The order of the kinds is the order within one grain: a note ends before the same key starts
    // again, and bend and tremble are set before the note that needs them.
    enum Kind { Silence, Slide, Sing, Start } kind;
    int player, key, value;
};

struct Synthesizer::State {
    const Library& library;
    fluid_settings_t* settings;
    fluid_synth_t* synth;
    std::vector<Action> actions;  // in their order
    std::size_t next = 0;
    std::int64_t now = 0, end = 0, again = -1;

    void Do(const Action& action) const {
        if (action.kind == Action::Start) library.fluid_synth_noteon(synth, action.player, action.key, action.value);
        else if (action.kind == Action::Silence) library.fluid_synth_noteoff(synth, action.player, action.key);
        else if (action.kind == Action::Slide) library.fluid_synth_pitch_bend(synth, action.player, action.value);
        else library.fluid_synth_cc(synth, action.player, Tremble, action.value);
    }
};

Synthesizer::Synthesizer(std::unique_ptr<State> state) : state(std::move(state)) {}
Synthesizer::~Synthesizer() {
    // The synth uses its settings as long as it lives, so it goes first.
    state->library.delete_fluid_synth(state->synth);
    state->library.delete_fluid_settings(state->settings);
}

std::unique_ptr<Synthesizer> Synthesizer::Make() {
    const Library& library = Library::Get();
    if (!library.isWhole) return nullptr;
    fluid_settings_t* settings = library.new_fluid_settings();
    library.fluid_settings_setnum(settings, "synth.sample-rate", Rate);
    library.fluid_settings_setint(settings, "synth.dynamic-sample-loading", 1);
    library.fluid_settings_setint(settings, "synth.lock-memory", 0);
    library.fluid_settings_setint(settings, "synth.chorus.active", 0);
    for (const auto& [name, value] : {std::pair{"room-size", 0.65}, {"damp", 0.3}, {"width", 1.0}, {"level", 0.6}})
        library.fluid_settings_setnum(settings, (std::string("synth.reverb.") + name).c_str(), value);
    // The owner is made before anything is checked, so that its destructor cleans up when the
    // instruments can't be loaded.
    std::unique_ptr<Synthesizer> made(
        new Synthesizer(std::unique_ptr<State>(new State{library, settings, library.new_fluid_synth(settings), {}})));
    const bool isReady = made->state->synth && library.fluid_synth_sfload(made->state->synth, instruments, 1) >= 0;
    return isReady ? std::move(made) : nullptr;
}

/// A reset ends the notes of the piece before, not their echo, which would make the next one louder.
void Synthesizer::LetEchoEnd() {
    // A block is about 93 ms long. Blocks are rendered and thrown away until one has no sample
    // beyond 4 either way, out of 32767.
    constexpr int frames = 4096, inaudible = 4;
    std::array<std::int16_t, 2 * frames> rest;
    do {
        state->library.fluid_synth_write_s16(state->synth, frames, rest.data(), 0, 2, rest.data(), 1, 2);
    } while (std::ranges::any_of(rest, [](std::int16_t sample) { return std::abs(sample) > inaudible; }));
}

void Synthesizer::Begin(const Score& score) {
    const Library& library = state->library;
    fluid_synth_t* synth = state->synth;
    library.fluid_synth_system_reset(synth);
    LetEchoEnd();
    library.fluid_synth_set_gain(synth, static_cast<float>(Loudness) * score.loud);
    for (int i = 0; i < static_cast<int>(score.players.size()); ++i) {
        const Score::Player& player = score.players[static_cast<std::size_t>(i)];
        const auto control = [&](int number, float share) {
            library.fluid_synth_cc(synth, i, number, std::clamp(static_cast<int>(share * 127), 0, 127));
        };
        // Type and bank come before the program, which is looked up in the bank chosen by then.
        // 128 is the bank of the drum kits in sound fonts.
        library.fluid_synth_set_channel_type(synth, i, player.isDrums ? CHANNEL_TYPE_DRUM : CHANNEL_TYPE_MELODIC);
        library.fluid_synth_bank_select(synth, i, player.isDrums ? 128 : 0);
        library.fluid_synth_program_change(synth, i, player.program);
        library.fluid_synth_pitch_wheel_sens(synth, i, SlideRange);
        // The synth takes volume roughly as a square, so the root is sent: a loudness of 0.25
        // becomes 0.5, which is 63 of 127.
        control(Volume, std::sqrt(player.loud));
        control(Pan, (player.pan + 1) / 2);
        control(Echo, player.echo);
    }

    state->next = 0;
    state->now = 0;
    state->end = ToGrains(score.length);
    state->again = score.again < 0 ? -1 : ToGrains(score.again);
    state->actions.clear();
    // A slide leaves the wheel bent, so each note of a player who slides anywhere first centres
    // it. Other players never move the wheel.
    std::vector<bool> slides(score.players.size());
    for (const Score::Note& note : score.notes)
        if (note.slidesTo != note.key) slides[note.player] = true;
    for (const Score::Note& note : score.notes) {
        constexpr int middle = 8192;
        // In a song of 1000 grains, a note from 990 that lasts 30 stops at 999, because Render
        // jumps back at 1000 before it does what is due there. The shortest note lasts one grain.
        const std::int64_t start = ToGrains(note.at);
        // What still sounds at the end must be silenced before the song goes on.
        const std::int64_t stop =
            std::clamp(ToGrains(note.at + note.lasts), start + 1, std::max(state->end, start + 2) - 1);
        // 8192 is the wheel at rest and its full turn is 24 keys: 12 keys up give 12 * 8192 / 24 =
        // 4096, so the last step sends 12288. A full 24 up would reach 16384, one more than the
        // wheel takes, hence the clamp below.
        const int to = (note.slidesTo - note.key) * middle / SlideRange;
        if (slides[note.player]) state->actions.push_back({start, Action::Slide, note.player, 0, middle});
        for (int step = 1; to != 0 && step <= SlideSteps; ++step)
            state->actions.push_back({start + (stop - start) * step / SlideSteps, Action::Slide, note.player, 0,
                                      std::clamp(middle + to * step / SlideSteps, 0, 2 * middle - 1)});
        if (score.players[note.player].sings) {
            // A sung note begins straight and trembles after a quarter of a second; one that is
            // over by then stays straight.
            const std::int64_t later = start + ToGrains(0.25);
            state->actions.push_back({start, Action::Sing, note.player, 0, 0});
            if (later < stop) state->actions.push_back({later, Action::Sing, note.player, 0, 30});
        }
        state->actions.push_back({start, Action::Start, note.player, note.key, note.force});
        state->actions.push_back({stop, Action::Silence, note.player, note.key, 0});
    }
    // Stable, since the last step of a slide and the centring for the next note can share grain
    // and kind. They stay as pushed, so the centring wins if the score lists that note later.
    std::ranges::stable_sort(
        state->actions, [](const Action& a, const Action& b) { return a.at != b.at ? a.at < b.at : a.kind < b.kind; });
}

void Synthesizer::Render(std::span<std::int16_t> samples) {
    State& s = *state;
    while (!samples.empty()) {
        // The jump comes before the actions of the grain, and the search finds the first one at or
        // after the return point. A return point at or behind the end is ignored, and the clock
        // then just runs on.
        if (s.now == s.end && s.again >= 0 && s.again < s.end) {
            s.now = s.again;
            s.next = static_cast<std::size_t>(
                std::ranges::lower_bound(s.actions, s.again, {}, &Action::at) - s.actions.begin());
        }
        for (; s.next < s.actions.size() && s.actions[s.next].at <= s.now; ++s.next) s.Do(s.actions[s.next]);
        const std::size_t count = std::min(samples.size() / 2, std::size_t{Grain});
        if (count == 0) return;
        s.library.fluid_synth_write_s16(s.synth, static_cast<int>(count), samples.data(), 0, 2, samples.data(), 1, 2);
        samples = samples.subspan(count * 2);
        // A last stretch of fewer than 64 frames counts as a whole grain too, so buffers of a
        // multiple of 128 samples keep exact time.
        ++s.now;
    }
}

}  // namespace engine
