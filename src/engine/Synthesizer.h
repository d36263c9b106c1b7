#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>

namespace engine {

struct Score;

/// Plays written music into samples, faster than it sounds. Its library and its instruments are loaded when the first
/// one is made. Any thread may have one.
class Synthesizer {
public:
    static constexpr int Rate = 44100;

    /// None where they are not installed.
    static std::unique_ptr<Synthesizer> Make();
    ~Synthesizer();
    Synthesizer(const Synthesizer&) = delete;

    /// The score must live as long as it is played.
    void Begin(const Score& score);
    /// Left and right in turn. A song that goes on does so for ever, others fall silent.
    void Render(std::span<std::int16_t> samples);

private:
    struct Action;
    struct State;
    explicit Synthesizer(std::unique_ptr<State> state);
    void LetEchoEnd();
    std::unique_ptr<State> state;
};

}  // namespace engine
