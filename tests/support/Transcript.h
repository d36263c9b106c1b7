#pragma once

#include <set>
#include <string>
#include <vector>

#include "tests/support/Places.h"

/// What a player sees, screen by screen, held against a file of tests/play/screens, or any other course of things told
/// line by line, in a folder beside it. Whoever changes it on purpose lets the test write the file anew, with
/// OSTRAVINS_TRANSCRIPTS=1, and reads the difference before he keeps it.
///
///   Transcript transcript("town");
///   transcript.Note("Shop");
///   EXPECT_EQ(transcript.Changes(), "");
class Transcript {
public:
    explicit Transcript(const std::string& name, const std::string& folder = "screens");
    /// What shows now and didn't at the last note: names with their texts, pictures and colours, and what is switched
    /// on or off, and who stands there in what; then, in one line, what has gone. Where all of it stands is held
    /// against a file in tests/play/places; Places.h tells how to read it.
    void Note(const std::string& title);
    /// What is other than at the note that it is most like, or nothing if it is just as it was; without the places.
    /// Below it stands what else was noticed.
    void NoteNews(const std::string& title, const std::string& noticed = "");
    void Write(const std::string& title, const std::vector<std::string>& told);
    /// What shows now, as it would be noted.
    static std::vector<std::string> Lines() { return Look("").lines; }
    /// The same with full paths, but for people.
    static std::vector<std::string> Paths();
    /// Line by line, as in a patch; none when all is as it was.
    std::string Changes() const;

private:
    struct Seen {
        std::string title;
        std::vector<std::string> lines;
        std::set<std::size_t> marks;    // one for each line, which is compared sooner
        std::set<std::string> holders;  // paths of all that shows something, and of what holds it

        void Add(const std::string& path, const std::string& told);
    };
    static Seen Look(const std::string& title);
    /// What stands around most screens of the town, as tests/play/screens/frame.txt has it. A first note tells only
    /// what is other than there.
    static Seen Frame();
    void Tell(Seen seen, const Seen& before);

    std::string folder, name, kind;
    std::vector<std::string> lines, placeLines;
    std::vector<Seen> notes;
    Places places;
};
