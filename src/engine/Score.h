#pragma once
// Written music, from a song to the click of a key, as data tell it:
//
//   { "bar": 2.4, "band": { "strings": { "from": "c3", "loud": 0.5 } },
//     "parts": { "A": { "chords": "C | Am", "flute": "e5 - g [f e] | c5 . e - ", "strings": "*", "bass": "i v" },
//                "B": { "like": "A", "flute": "…" } },
//     "order": "A A B", "again": 0 }
//
// A bar lasts so many seconds. What stands in it shares its time equally, and so does what stands in brackets. "-"
// holds the note before, "." is silent, "%" is the bar before once more. "c4+e4" sound together, "c4>g4" slides, and a
// capital letter is louder. A note without an octave has that of the note before. Lines shorter than their part begin
// anew. Of the chord of the moment, "*" is the whole, "1" to "9" its notes counted up from "from", and "i", "iii", "v"
// and "viii" count from its root. Drums have letters of their own, see Score.cpp. "=flute-12" is the flute's line, an
// octave lower. "again" is the entry of "order" where the song goes on when it is over; one without it ends. What needs
// no parts has its lines in "play".
//
// A part's "force" says how strongly all play: "p | mf | - | <" is soft, then middling, and grows a step in the last
// bar. "up": 2 moves the whole part by so many semitones. With "swing": 0.6 the first half of each beat takes 60% of
// it.

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

struct Score {
    struct Player {
        int program = 0;
        bool isDrums = false;
        float loud = 1, pan = 0, echo = 0.3f;
        bool sings = false;  // its long notes begin to tremble
    };
    struct Note {
        double at, lasts;  // seconds
        std::uint8_t player, key, force, slidesTo;
    };
    std::vector<Player> players;
    std::vector<Note> notes;        // in the order of their starts
    double length = 0, again = -1;  // below 0: it ends
    float loud = 1;

    /// Throws a std::runtime_error that tells the place when something can't be played.
    static Score Read(const std::string& description);

    /// Bars begin on whole grains of this many seconds, so that a loop ends exactly where it began.
    static constexpr double Grain = 64.0 / 44100;
};

}  // namespace engine
