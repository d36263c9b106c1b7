/*
 * Writes down what the screen shows as lines of text and compares them with a file kept from
 * before. Look gathers the visible objects and figures into a Seen, and Note or NoteNews sets that
 * against an earlier Seen, so that just the new lines and the uppermost vanished paths are added
 * under a title. The Seen is then kept in notes for later comparisons. Note also gathers where
 * things stand, in lines of their own. Changes comes last: it holds both sets of lines against
 * their files, or writes these anew first if the environment asks for it.
 */
#include "tests/support/Transcript.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <set>
#include <span>

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Dressing.h"
#include "engine/Shown.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "engine/TextTints.h"
#include "engine/World.h"
#include "tests/support/Figures.h"
#include "tests/support/ScreenFaults.h"

using namespace engine;

namespace {

// What is fainter than this counts as not seen, for whole items as well as for pictures and signs.
constexpr float leastAlpha = 0.02f;

// Opaque white is the plain case and gives nothing. The parts are rounded, not cut off: an opaque
// grey of 0.5 gives 0.5 * 255 + 0.5 = 128, so " #808080ff".
std::string Hex(Color color) {
    const auto part = [](float value) { return static_cast<int>(value * 255 + 0.5f); };
    return color == Color{1, 1, 1, 1}
               ? ""
               : fmt::format(" #{:02x}{:02x}{:02x}{:02x}", part(color.r), part(color.g), part(color.b), part(color.a));
}

/// Empty for what only holds others.
std::string Tell(const SceneObject& object) {
    std::string line;
    if (const auto* text = object.Get<Text>(); text && text->IsEnabled() && !text->text.empty()) {
        line += " \"" + ReplaceAll(Trim(text->PlainText()), "\n", " / ") + '"' + Hex(text->GetColor());
        // The tints are looked up in the raw text, while the words above come from PlainText.
        for (const TextTint& tint : TintsOf(text->text))
            if (const std::string color = Hex(tint.color); !color.empty()) line += " with" + color;
    }
    if (const auto* image = object.Get<Image>();
        image && image->IsEnabled() && image->GetSprite() && image->GetColor().a >= leastAlpha)
        line += ' ' + image->GetSprite()->Name() + Hex(image->GetColor()) +
                (image->fillAmount < 1 ? fmt::format(" {:.0f}%", image->fillAmount * 100) : "");
    const auto* label = object.Get<Label>();  // stands where nothing else is seen
    // This has to come before the toggle, slider and lock: their words would fill the line, and
    // the label would be left out.
    if (label && line.empty() && object.ChildCount() == 0 && !Trim(label->label).empty())
        line += " \"" + label->label + '"';
    if (const auto* toggle = object.Get<Toggle>()) line += toggle->IsOn() ? " on" : " off";
    if (const auto* slider = object.Get<Slider>()) line += fmt::format(" {:.0f}%", slider->NormalizedValue() * 100);
    if (const auto* control = object.Get<Selectable>(); control && !control->IsInteractable()) line += " locked";
    return line;
}

/// People in passing say what they like, who fights goes where he likes, time passes, a download is as long as its
/// files, tips come by chance, and some lights come and go.
bool IsTold(const Shown& item) {
    // The names are sought anywhere in the path, so one of them also rules out whatever lies below
    // an object so called.
    const std::string path = item.object->Path();
    const Rect bounds = item.Bounds();
    return !item.backdrop && item.alpha >= leastAlpha && bounds.width > 0 && bounds.height > 0 &&
           std::ranges::none_of(
               std::array{"talkText", "HomeFloating", "FloatingObjectRoot", "mapTypeRoots", "digitTime",
                          "countDownTime", "progressSlider", "percentText", "tipsBg", "anim/light"},
               [&](const char* part) { return path.find(part) != path.npos; });
}

/// A banner slides on by itself, and some marks turn.
bool Stands(const Shown& item) {
    // The slash at the end matters: the banner itself still stands, while what it holds does not.
    return IsTold(item) && item.object->Name() != "TargetLockOnPlayerAnim" &&
           item.object->Path().find("HomeBanner/") == std::string::npos;
}

/// With its parent's name.
std::string NameOf(const std::string& path) { return path.substr(path.rfind('/', path.rfind('/') - 1) + 1); }

/// What shows something, maybe in a list's row.
struct Piece {
    std::string path, told, list;
    int row = 0;

    // The first part of the path made of digits alone gives the row, and what comes before it the
    // list: "shop/scroll/12/name" has list "shop/scroll/" and row 12. A number further down isn't
    // looked at. Without a number, list stays empty and row 0.
    Piece(const std::string& itsPath, const std::string& words) : path(itsPath), told(words) {
        for (std::size_t begin = 0, end; list.empty() && begin < path.size(); begin = end + 1) {
            end = std::min(path.find('/', begin), path.size());
            if (std::all_of(path.begin() + begin, path.begin() + end, [](char c) { return c >= '0' && c <= '9'; }))
                list = path.substr(0, begin), row = std::atoi(path.c_str() + begin);
        }
    }
};

/// A list's cells go round as it moves.
void PutRowsInOrder(std::vector<Piece>& pieces) {
    // Sorts within each run of neighbours of the same list, so lists keep their order among
    // themselves. Rows 3, 4, 1, 2 become 1, 2, 3, 4. The sort must be stable, since the pieces of
    // one row, and those of no list at all, compare as equal and are to stay as they were.
    for (auto first = pieces.begin(); first != pieces.end();) {
        const auto last =
            std::find_if(first, pieces.end(), [&](const Piece& piece) { return piece.list != first->list; });
        std::stable_sort(first, last, [](const Piece& a, const Piece& b) { return a.row < b.row; });
        first = last;
    }
}

std::vector<Piece> WhatIsTold() {
    std::vector<Piece> pieces;
    for (const Shown& item : WhatShows()) {
        if (!IsTold(item)) continue;
        // Of signs that are only drawn, their names tell enough.
        const auto* graphic = item.object->Get<Graphic>();
        // A childless graphic that isn't a text is kept even when Tell has no words for it; its
        // path is then the whole line.
        const bool isSign = item.object->ChildCount() == 0 && graphic && graphic->IsEnabled() &&
                            graphic->GetColor().a >= leastAlpha && !dynamic_cast<const Text*>(graphic);
        const std::string told = Tell(*item.object);
        if (!told.empty() || isSign) pieces.emplace_back(item.object->Path(), told);
    }
    PutRowsInOrder(pieces);
    return pieces;
}

/// All but the most that stands in both in the same order: also what has changed its place, or is there once more.
std::vector<std::string> NewLines(std::span<const std::string> before, std::span<const std::string> now) {
    // An equal beginning can't bring anything new, and the table below grows with the product of
    // both lengths, so it is cut off first.
    while (!before.empty() && !now.empty() && before.front() == now.front())
        before = before.subspan(1), now = now.subspan(1);
    const std::size_t width = now.size() + 1;
    std::vector<int> shared((before.size() + 1) * width);  // by the rest of both
    // Each field holds how many lines the rest of before from i and the rest of now from j can
    // share in order. It needs the fields to its right and below, hence the way from the end, with
    // a spare row and column of zeros.
    for (std::size_t i = before.size(); i-- > 0;)
        for (std::size_t j = now.size(); j-- > 0;)
            shared[i * width + j] =
                before[i] == now[j] ? shared[(i + 1) * width + j + 1] + 1
                                    : std::max(shared[(i + 1) * width + j], shared[i * width + j + 1]);
    std::vector<std::string> added;
    for (std::size_t i = 0, j = 0; j < now.size();) {
        // With before A B C and now A C B, the A is cut off above, B is passed over in before, C
        // is shared, and B is left as added: it has changed its place.
        if (i < before.size() && before[i] == now[j]) ++i, ++j;
        else if (i < before.size() && shared[(i + 1) * width + j] >= shared[i * width + j + 1]) ++i;
        else added.push_back(now[j++]);
    }
    return added;
}

/// The uppermost of what showed before.
std::string WhatIsGone(const std::set<std::string>& before, const std::set<std::string>& now) {
    std::string names;
    // A vanished path is named if the one above it still shows or there is none above. If
    // "shop/list" and "shop/list/0" are gone but "shop" stays, only "shop/list" is told.
    for (const std::string& place : before)
        if (const std::string above = place.find('/') == place.npos ? "" : place.substr(0, place.rfind('/'));
            !now.contains(place) && (above.empty() || now.contains(above)))
            names += (names.empty() ? "  without " : ", ") + NameOf(place);
    return names;
}

/// Line by line, as in a patch. Writes the file anew if that is asked for.
std::string Compare(const std::string& path, const std::vector<std::string>& lines) {
    if (std::getenv("OSTRAVINS_TRANSCRIPTS")) {
        std::string text;
        for (const std::string& line : lines) text += line + '\n';
        WriteFileWhole(path, text);  // at once, since other tests read the town's frame meanwhile
    }
    // After a rewrite this reads back what was just written. A file that can't be opened gives no
    // known lines, so that everything comes out as added.
    std::ifstream file(path);
    std::vector<std::string> known;
    for (std::string line; std::getline(file, line);) known.push_back(line);
    constexpr int readable = 40;
    int left = readable;
    std::string changes, title;
    // Both go on together from the next line that they share.
    for (std::size_t own = 0, old = 0; own < lines.size() || old < known.size();) {
        if (own < lines.size() && old < known.size() && lines[own] == known[old]) {
            // A line without an indent is a title. It is held back until something below it
            // differs, and printed once.
            if (!lines[own].starts_with(' ')) title = lines[own];
            ++own, ++old;
            continue;
        }
        // Changed lines count here, titles don't: after 40 of them the rest is cut short.
        if (left-- == 0) return changes + "... and more";
        if (!title.empty()) changes += std::exchange(title, "") + '\n';
        const auto next =
            own < lines.size() ? std::find(known.begin() + static_cast<std::ptrdiff_t>(old), known.end(), lines[own])
                               : known.end();
        // If our line comes later in the file, the file's lines before it are gone; if it doesn't,
        // it is new. With A B C known and A X C now, this gives "+X", then "-B", and both go on at
        // C.
        if (old < known.size() && (own == lines.size() || next != known.end())) changes += "-" + known[old++] + '\n';
        else changes += "+" + lines[own++] + '\n';
    }
    return changes;
}

}  // namespace

// The parameters hide the members of the same name here: kind takes the folder that was passed in,
// while the member folder holds the common base. Changes puts them together, as in
// "tests/play/screens/town.txt".
Transcript::Transcript(const std::string& name, const std::string& folder)
    : folder(ProgramFolder() + "/tests/play/"), name('/' + name + ".txt"), kind(folder) {}

void Transcript::Seen::Add(const std::string& path, const std::string& told) {
    lines.push_back("  " + ReplaceAll(NameOf(path) + told, "\n", " / "));
    // Puts in the path and then its holders upwards: "a/b/c", "a/b", "a". Where one is already in,
    // those above it are too, so the climb can stop. WhatIsGone relies on holders being complete
    // in this way.
    for (std::size_t end = path.size(); end != path.npos && end > 0; end = path.rfind('/', end - 1))
        if (!holders.insert(path.substr(0, end)).second) break;
}

Transcript::Seen Transcript::Look(const std::string& title) {
    // Every look is a check as well: unreadable texts fail the test under this title.
    EXPECT_EQ(UnreadableTexts(), "") << title;
    Seen seen{title};
    for (const Piece& piece : WhatIsTold()) seen.Add(piece.path, piece.told);
    for (const std::string& figure : FiguresSeen()) {
        seen.lines.push_back("  " + figure);
        // Figures have no path, so they get one below "people", and one who leaves is told as gone
        // like any object.
        seen.holders.insert({"people", "people/" + figure.substr(0, figure.find(':'))});
    }
    for (const std::string& line : seen.lines) seen.marks.insert(std::hash<std::string>()(line));
    return seen;
}

Transcript::Seen Transcript::Frame() {
    Seen frame;
    if (!World::Get().IsLoaded("Home")) return frame;
    std::ifstream file(ProgramFolder() + "/tests/play/screens/frame.txt");
    // The first word is the path, and the rest of the line stays as it is, with its leading blank,
    // just as Tell puts it. Lines whose first word has no slash are passed over.
    for (std::string path, told; file >> path && std::getline(file, told);)
        if (path.find('/') != path.npos) frame.Add(path, told);
    return frame;
}

std::vector<std::string> Transcript::Paths() {
    std::vector<std::string> paths;
    for (const Piece& piece : WhatIsTold()) paths.push_back(piece.path + piece.told);
    return paths;
}

void Transcript::Tell(Seen seen, const Seen& before) {
    std::ranges::copy(NewLines(before.lines, seen.lines), std::back_inserter(lines));
    if (const std::string gone = WhatIsGone(before.holders, seen.holders); !gone.empty()) lines.push_back(gone);
    // Both callers choose between Frame() and a note, which makes a copy, so before doesn't point
    // into notes. Whoever passes a note itself must still keep this push last, as it can move the
    // notes.
    notes.push_back(std::move(seen));
}

void Transcript::Note(const std::string& title) {
    lines.push_back(title);
    Tell(Look(title), notes.empty() ? Frame() : notes.back());
    placeLines.push_back(title);
    for (const std::string& line : places.Look(Stands)) placeLines.push_back("  " + ReplaceAll(line, "\n", " / "));
}

void Transcript::NoteNews(const std::string& title, const std::string& noticed) {
    Seen seen = Look(title);
    // Nothing new since the last note: no new Seen is kept, and the title is written only if there
    // is something noticed to put below it.
    if (!notes.empty() && notes.back().lines == seen.lines) {
        if (!noticed.empty()) Write(title, {noticed});
        return;
    }
    const auto differences = [&seen](const Seen& note) {
        std::vector<std::size_t> different;
        // Counts the lines that one has and the other hasn't, by their hashes. Both sets are
        // sorted, as the algorithm requires; a line that stands there twice counts once.
        std::ranges::set_symmetric_difference(seen.marks, note.marks, std::back_inserter(different));
        return different.size();
    };
    const auto nearest = std::ranges::min_element(notes, {}, differences);
    lines.push_back(title);
    // Names the note only if it isn't the last one, which a reader would take for granted. This
    // must come before Tell, whose push into notes makes nearest invalid. Of equally near notes
    // the earliest is taken.
    if (nearest != notes.end() && nearest + 1 != notes.end()) lines.push_back("  as at \"" + nearest->title + "\"");
    Tell(std::move(seen), nearest == notes.end() ? Frame() : *nearest);
    if (!noticed.empty()) lines.push_back("  " + noticed);
}

// Leaves notes alone, so the next note is compared as if this had not been written.
void Transcript::Write(const std::string& title, const std::vector<std::string>& told) {
    lines.push_back(title);
    for (const std::string& line : told) lines.push_back("  " + line);
}

std::string Transcript::Changes() const {
    // The places have a file to be held against only if Note was called; NoteNews and Write don't
    // fill them.
    return Compare(folder + kind + name, lines) +
           (placeLines.empty() ? "" : Compare(folder + "places" + name, placeLines));
}
