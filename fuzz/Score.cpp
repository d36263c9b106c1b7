// The notes of a sound.
// needs src/engine/Score.cpp

#include "engine/Score.h"

#include <nlohmann/json.hpp>

// The input is read first as a whole score, then as the notes of one player within a score, which
// reaches the note reader without having to guess the JSON around it.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string line(data, data + size);
    try {
        engine::Score::Read(line);
    } catch (const std::exception&) {}
    for (const char* player : {"chords", "flute", "drums"}) {
        const nlohmann::json play{{"chords", "C | Am7/G"}, {"harp", "1 *"}, {player, line}};
        try {
            // Input that isn't UTF-8 would make dump throw before Read is reached, so bad bytes
            // are replaced.
            engine::Score::Read(nlohmann::json{{"bar", 1}, {"play", play}}.dump(
                -1, ' ', false, nlohmann::json::error_handler_t::replace));
        } catch (const std::exception&) {}
    }
    return 0;
}
