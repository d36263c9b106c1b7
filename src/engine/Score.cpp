#include "engine/Score.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>
#include <string_view>

#include <nlohmann/json.hpp>

namespace engine {

namespace {

using Json = nlohmann::json;

// The description may come from the network.
constexpr std::size_t MostNotes = 40'000, MostPlayers = 15;
constexpr double LongestSong = 600;
constexpr int DeepestGroup = 4;

/// The sounds of the General MIDI set that the game's music uses, by its numbers.
const std::map<std::string, int, std::less<>> instruments{
    {"piano", 0},          {"celesta", 8},        {"glockenspiel", 9},  {"music box", 10},   {"vibraphone", 11},
    {"marimba", 12},       {"xylophone", 13},     {"bells", 14},        {"dulcimer", 15},    {"church organ", 19},
    {"accordion", 21},     {"guitar", 24},        {"bass", 32},         {"violin", 40},      {"viola", 41},
    {"cello", 42},         {"double bass", 43},   {"tremolo", 44},      {"pizzicato", 45},   {"harp", 46},
    {"timpani", 47},       {"strings", 48},       {"slow strings", 49}, {"choir", 52},       {"voice", 53},
    {"orchestra hit", 55}, {"trumpet", 56},       {"trombone", 57},     {"tuba", 58},        {"horn", 60},
    {"brass", 61},         {"oboe", 68},          {"english horn", 69}, {"bassoon", 70},     {"clarinet", 71},
    {"piccolo", 72},       {"flute", 73},         {"recorder", 74},     {"pan flute", 75},   {"bottle", 76},
    {"whistle", 78},       {"ocarina", 79},       {"warm pad", 89},     {"glass", 92},       {"crystal", 98},
    {"goblin", 101},       {"kalimba", 108},      {"fiddle", 110},      {"tinkle", 112},     {"agogo", 113},
    {"wood block", 115},   {"taiko", 116},        {"tom", 117},         {"synth drum", 118}, {"reverse cymbal", 119},
    {"fret noise", 120},   {"breath noise", 121}, {"seashore", 122},    {"bird", 123},       {"applause", 126},
    {"gun shot", 127}};
const std::map<std::string, int, std::less<>> drumKits{
    {"drums", 0}, {"big drums", 16}, {"brushes", 40}, {"orchestra drums", 48}};
const std::map<char, int> drumKeys{{'k', 36}, {'x', 37}, {'s', 38}, {'p', 39}, {'l', 41}, {'h', 42},
                                   {'m', 45}, {'o', 46}, {'t', 48}, {'c', 49}, {'r', 51}, {'j', 54},
                                   {'q', 70}, {'w', 76}, {'n', 81}};  // kick, stick, snare, clap, low tom, hat, middle
                                                                      // tom, open hat, tom, crash, ride, tambourine,
                                                                      // shaker, wood, triangle

/// In semitones above the root.
const std::map<std::string, std::vector<int>, std::less<>> chordKinds{
    {"", {0, 4, 7}},         {"m", {0, 3, 7}},        {"7", {0, 4, 7, 10}},    {"m7", {0, 3, 7, 10}},
    {"maj7", {0, 4, 7, 11}}, {"sus2", {0, 2, 7}},     {"sus4", {0, 5, 7}},     {"7sus4", {0, 5, 7, 10}},
    {"6", {0, 4, 7, 9}},     {"m6", {0, 3, 7, 9}},    {"add9", {0, 4, 7, 14}}, {"madd9", {0, 3, 7, 14}},
    {"dim", {0, 3, 6}},      {"m7b5", {0, 3, 6, 10}}, {"dim7", {0, 3, 6, 9}},  {"aug", {0, 4, 8}}};

/// From soft to loud, a step each. Without a mark all play "mf".
constexpr std::string_view marks[] = {"pp", "p", "mp", "mf", "f", "ff"};
constexpr int MarkStep = 10, Middle = 3;

/// Bowed and blown ones sing their long notes.
bool Sings(int program) { return (program >= 40 && program <= 42) || (program >= 68 && program <= 75); }

[[noreturn]] void Refuse(std::string_view what, std::string_view where) {
    throw std::runtime_error(std::string(what) + ": \"" + std::string(where) + '"');
}

int Fold(int key, int lowest) { return lowest + ((key - lowest) % 12 + 12) % 12; }

/// Takes "f#" or "Bb" off the front; below 0 when there is none.
int TakePitch(std::string_view& text) {
    constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};
    const char letter = text.empty() ? ' ' : static_cast<char>(text[0] | 0x20);
    if (letter < 'a' || letter > 'g') return -1;
    int pitch = steps[letter - 'a'] + 12;
    text.remove_prefix(1);
    if (text.starts_with('#') || text.starts_with('b')) {
        pitch += text[0] == '#' ? 1 : -1;
        text.remove_prefix(1);
    }
    return pitch % 12;
}

struct Chord {
    int root = 0, bass = 0;
    std::vector<int> tones;

    static Chord Read(std::string_view name, int up) {
        std::string_view rest = name;
        Chord chord;
        chord.root = chord.bass = TakePitch(rest);
        const std::size_t slash = std::min(rest.find('/'), rest.size());
        const auto kind = chordKinds.find(rest.substr(0, slash));
        rest.remove_prefix(slash);
        if (rest.starts_with('/')) {
            rest.remove_prefix(1);
            chord.bass = TakePitch(rest);
        }
        if (chord.root < 0 || chord.bass < 0 || kind == chordKinds.end() || !rest.empty()) Refuse("no chord", name);
        chord.tones = kind->second;
        chord.root += up, chord.bass += up;
        return chord;
    }
    /// Its notes within the octave above `lowest`, upwards: neighbours in a song lie close together this way.
    std::vector<int> From(int lowest) const {
        std::vector<int> keys;
        for (const int tone : tones) keys.push_back(Fold(root + tone, lowest));
        std::ranges::sort(keys);
        return keys;
    }
};

std::vector<std::string_view> Split(std::string_view text, char mark) {
    std::vector<std::string_view> parts;
    for (std::size_t end; (end = text.find(mark)) != text.npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    parts.push_back(text);
    return parts;
}

/// What stands side by side in a bar or in a pair of brackets.
std::vector<std::string_view> Items(std::string_view text) {
    std::vector<std::string_view> items;
    int depth = 0;
    std::size_t start = text.npos;
    for (std::size_t i = 0; i <= text.size(); ++i) {
        const char c = i < text.size() ? text[i] : ' ';
        if (c == ' ' && depth == 0) {
            if (start != text.npos) items.push_back(text.substr(start, i - start));
            start = text.npos;
        } else if (start == text.npos) {
            start = i;
        }
        depth += c == '[' ? 1 : c == ']' ? -1 : 0;
    }
    if (depth != 0) Refuse("brackets that don't match", text);
    return items;
}

/// Calls `take(item, at, span)` for each, in parts of a bar.
template <class F>
void Share(std::string_view text, double at, double span, F take, int depth = 0) {
    const auto items = Items(text);
    if (depth > DeepestGroup) Refuse("too many brackets", text);
    for (const std::string_view item : items) {
        const double own = span / static_cast<double>(items.size());
        if (item.starts_with('[')) Share(item.substr(1, item.size() - 2), at, own, take, depth + 1);
        else take(item, at, own);
        at += own;
    }
}

std::vector<std::string_view> Bars(std::string_view line) {
    auto bars = Split(line, '|');
    for (std::size_t i = 0; i < bars.size(); ++i)
        if (const auto items = Items(bars[i]); items.size() == 1 && items[0] == "%") {
            if (i == 0) Refuse("no bar to repeat", line);
            bars[i] = bars[i - 1];
        }
    return bars;
}

class Reader {
public:
    explicit Reader(const Json& about) : about(about), band(about.value("band", Json::object())) {
        const double seconds = about.at("bar").get<double>();
        if (!(seconds > 0 && seconds < LongestSong)) Refuse("no length of a bar", about.at("bar").dump());
        bar = std::max(std::round(seconds / Score::Grain), 1.0) * Score::Grain;
        score.loud = about.value("loud", 1.0f);
        swing = about.value("swing", 0.5);
        if (!(swing > 0 && swing < 1)) Refuse("no swing", about.at("swing").dump());
    }

    Score Read() {
        if (about.contains("play")) {
            Play(about["play"]);
        } else {
            const auto order = about.at("order").get<std::string>();
            looseness = 0.01;
            const auto names = Items(order);
            const int again = about.value("again", -1);
            for (std::size_t i = 0; i < names.size(); ++i) {
                if (static_cast<int>(i) == again) score.again = score.length;
                Play(PartOf(std::string(names[i])));
            }
        }
        if (!about.contains("order") && about.contains("again")) score.again = 0;
        std::ranges::stable_sort(score.notes, {}, &Score::Note::at);
        return std::move(score);
    }

private:
    /// With "like" it has the lines of another one, but for its own; one that is null stays silent.
    Json PartOf(const std::string& name, int depth = 0) const {
        const Json& own = about.at("parts").at(name);
        if (!own.contains("like")) return own;
        if (depth > DeepestGroup) Refuse("too much alike", name);
        Json part = PartOf(own["like"], depth + 1);
        part.merge_patch(own);
        part.erase("like");
        return part;
    }

    /// One part, or all there is.
    void Play(const Json& lines) {
        std::size_t count = 1;
        for (const auto& [name, line] : lines.items())
            if (name != "up") count = std::max(count, Split(line.get_ref<const std::string&>(), '|').size());
        if (score.length + static_cast<double>(count) * bar > LongestSong) Refuse("too long", about.at("bar").dump());

        up = static_cast<int>(std::clamp(lines.value("up", 0.0), -24.0, 24.0));
        chords.clear();
        if (lines.contains("chords"))
            EachBar(lines["chords"], count, [&](std::string_view item, double at, double span) {
                if (item == "-" && !chords.empty()) chords.back().until = at + span;
                else chords.push_back({at + span, Chord::Read(item, up)});
            });
        swells.clear();
        if (lines.contains("force")) EachBar(lines["force"], count, [&](auto... entry) { Swell(entry...); });
        for (const auto& [name, line] : lines.items()) {
            if (name == "chords" || name == "force" || name == "up") continue;
            player = PlayerOf(name);
            octave = 4;
            held = score.notes.size();
            steps = up;
            EachBar(LineOf(line, lines), count,
                    [&](std::string_view item, double at, double span) { Take(item, at, span); });
        }
        score.length += static_cast<double>(count) * bar;
    }

    /// "=horn+12" is what the horn has, an octave higher.
    const Json& LineOf(const Json& line, const Json& lines) {
        const std::string& text = line.get_ref<const std::string&>();
        if (!text.starts_with('=')) return line;
        const std::size_t end = std::min(text.find_first_of("+-"), text.size());
        if (end < text.size()) steps += std::clamp(std::stoi(text.substr(end)), -36, 36);
        return lines.at(text.substr(1, end - 1));
    }

    /// "<" grows to the next mark, ">" falls to the one before, "-" stays.
    void Swell(std::string_view item, double at, double span) {
        const int before = swells.empty() ? 0 : swells.back().to;
        const auto mark = std::ranges::find(marks, item);
        if (mark != std::end(marks)) {
            const int force = (static_cast<int>(mark - marks) - Middle) * MarkStep;
            swells.push_back({at, span, force, force});
        } else if (item == "<" || item == ">" || item == "-") {
            swells.push_back({at, span, before, before + (item == "<" ? MarkStep : item == ">" ? -MarkStep : 0)});
        } else {
            Refuse("no mark", item);
        }
    }
    int SwellAt(double at) const {
        const auto next = std::ranges::find_if(swells, [at](const auto& swell) { return at < swell.at + swell.span; });
        if (next == swells.end()) return 0;
        return next->from + static_cast<int>((next->to - next->from) * std::max(at - next->at, 0.0) / next->span);
    }

    /// Of the two halves of a beat the first lasts longer when it swings.
    double Swung(double at) const {
        const double beat = std::floor(at * 4 + 1e-9), within = at * 4 - beat;
        return (beat + (within < 0.5 ? within * 2 * swing : swing + (within * 2 - 1) * (1 - swing))) / 4;
    }

    template <class F>
    void EachBar(const Json& line, std::size_t count, F take) {
        const auto bars = Bars(line.get_ref<const std::string&>());
        if (count % bars.size() != 0) Refuse("bars that don't fill their part", line.get_ref<const std::string&>());
        for (std::size_t i = 0; i < count; ++i) Share(bars[i % bars.size()], static_cast<double>(i), 1, take);
    }

    std::size_t PlayerOf(const std::string& name) {
        const auto known = std::ranges::find(names, name);
        if (known != names.end()) return static_cast<std::size_t>(known - names.begin());
        const Json own = band.value(name, Json::object());
        const std::string sound = own.value("plays", name);
        const auto drums = drumKits.find(sound);
        const auto instrument = instruments.find(sound);
        if (drums == drumKits.end() && instrument == instruments.end()) Refuse("no instrument", sound);
        if (names.size() == MostPlayers) Refuse("too many players", name);
        const bool isDrums = drums != drumKits.end();
        score.players.push_back(
            {.program = isDrums ? drums->second : instrument->second,
             .isDrums = isDrums,
             .loud = own.value("loud", 1.0f),
             .pan = own.value("pan", 0.0f),
             .echo = own.value("echo", about.value("echo", 0.3f)),
             .sings = !isDrums && Sings(instrument->second)});
        std::string from = own.value("from", "c4");
        styles.push_back({.lowest = KeyOf(from), .touch = own.value("touch", 0.96), .roll = own.value("roll", 0.0)});
        names.push_back(name);
        return names.size() - 1;
    }

    int KeyOf(std::string_view note) {
        std::string_view rest = note;
        const int pitch = TakePitch(rest);
        if (!rest.empty() && rest[0] >= '0' && rest[0] <= '9') {
            octave = rest[0] - '0';
            rest.remove_prefix(1);
        }
        if (pitch < 0 || !rest.empty()) Refuse("no note", note);
        return (octave + 1) * 12 + pitch;
    }

    const Chord& ChordAt(double at) const {
        const auto found = std::ranges::find_if(chords, [at](const auto& entry) { return at < entry.until - 1e-9; });
        if (found == chords.end()) Refuse("no chord to play", names[player]);
        return found->chord;
    }

    double ChangeWithin(double from, double to) const {
        constexpr double slack = 1e-9;
        const auto found = std::ranges::find_if(chords, [&](const auto& entry) { return from < entry.until - slack; });
        return found != chords.end() && found->until < to - slack ? found->until : 0;
    }

    /// The keys of what stands between two "+".
    std::vector<int> KeysOf(std::string_view tone, double at) {
        const int lowest = styles[player].lowest;
        if (score.players[player].isDrums && tone.size() == 1) {
            const auto drum = drumKeys.find(static_cast<char>(tone[0] | 0x20));
            if (drum == drumKeys.end()) Refuse("no drum", tone);
            return {drum->second};
        }
        if (tone == "*") return ChordAt(at).From(lowest);
        if (tone[0] >= '1' && tone[0] <= '9' && tone.size() == 1) {
            const auto keys = ChordAt(at).From(lowest);
            const auto step = static_cast<std::size_t>(tone[0] - '1');
            return {keys[step % keys.size()] + 12 * static_cast<int>(step / keys.size())};
        }
        constexpr std::string_view degrees[] = {"i", "iii", "v", "viii"};
        if (const auto degree = std::ranges::find(degrees, tone); degree != std::end(degrees)) {
            const Chord& chord = ChordAt(at);
            const int bass = Fold(chord.bass, lowest);
            if (tone == "i") return {bass};
            if (tone == "viii") return {bass + 12};
            return {Fold(chord.root + chord.tones[tone == "v" ? 2 : 1], bass + 1)};
        }
        return {KeyOf(tone) + steps};
    }

    /// What begins a bar or its middle is a little stronger, a line swells as it rises, and no two strokes are quite
    /// the same.
    std::uint8_t ForceOf(std::string_view item, double at, int key) const {
        const bool isLoud = item[0] >= 'A' && item[0] <= 'Z';
        const double inBar = at - std::floor(at + 1e-9);
        const int accent = inBar < 1e-6 ? 8 : std::abs(inBar - 0.5) < 1e-6 ? 4 : 0;
        const int rise = score.players[player].isDrums ? 0 : std::clamp((key - styles[player].lowest - 7) / 2, -6, 10);
        const int force =
            (isLoud ? 100 : 76) + accent + rise + SwellAt(at) + static_cast<int>(score.notes.size() * 5 % 7);
        return static_cast<std::uint8_t>(std::clamp(force, 1, 127));
    }

    void Take(std::string_view item, double at, double span) {
        const auto lasts = [&] { return (Swung(at + span) - Swung(at)) * bar; };
        if (item == "-") {
            for (std::size_t i = held; i < score.notes.size(); ++i) score.notes[i].lasts += lasts();
            return;
        }
        // The chord may change before the time of its notes is over.
        for (double next; (item == "*" || item == "i") && (next = ChangeWithin(at, at + span)) > 0; at = next) {
            Take(item, at, next - at);
            span -= next - at;
        }
        held = score.notes.size();
        if (item == ".") return;
        const Style& style = styles[player];
        const std::size_t slide = std::min(item.find('>'), item.size());
        const double begin = score.length + Swung(at) * bar;
        // Nobody in a band strikes quite at the same moment.
        double start = begin + looseness * static_cast<double>(score.notes.size() * 7 % 11) / 10;
        for (const std::string_view tone : Split(item.substr(0, slide), '+')) {
            if (tone.empty()) Refuse("no note", item);
            for (const int key : KeysOf(tone, at)) {
                const int to = slide < item.size() ? KeyOf(item.substr(slide + 1)) + steps : key;
                if (key < 0 || key > 127 || to < 0 || to > 127) Refuse("too high", item);
                if (score.notes.size() == MostNotes) Refuse("too many notes", names[player]);
                score.notes.push_back({start, std::max(begin + lasts() * style.touch - start, Score::Grain),
                                       static_cast<std::uint8_t>(player), static_cast<std::uint8_t>(key),
                                       ForceOf(item, at, key), static_cast<std::uint8_t>(to)});
                start += style.roll;
            }
        }
    }

    struct Style {
        int lowest;
        double touch;  // the share of its time that a note sounds
        double roll;   // seconds between the notes of a chord
    };
    struct Harmony {
        double until;  // in bars of the part
        Chord chord;
    };
    struct Force {
        double at, span;  // in bars of the part
        int from, to;
    };
    const Json& about;
    const Json band;
    Score score;
    double bar = 1, swing = 0.5, looseness = 0;  // the last in seconds
    std::vector<std::string> names;
    std::vector<Style> styles;
    std::vector<Harmony> chords;
    std::vector<Force> swells;
    std::size_t player = 0, held = 0;   // the first note that "-" holds
    int octave = 4, up = 0, steps = 0;  // semitones that the part is higher, and the line
};

}  // namespace

Score Score::Read(const std::string& description) {
    const Json about = Json::parse(description);
    return Reader(about).Read();
}

}  // namespace engine
