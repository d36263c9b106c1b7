#pragma once
// How a thing looks, as data beside it: "look" of a sprite, a model, or an object in templates*.json.
//
//   "🗡"                              a pictograph
//   "potion"                          a look that has a name, from data/builtin/looks*.json
//   ["potion", "🔥"]                  several, one over the other
//   {"look": "potion", "colors": ["#d04040"], "in": [0.5, 0, 0.5, 0.5], "turn": 30, "flip": true, "alpha": 0.5}
//                                     smaller, turned, with its colours "$1", "$2" ... given
//   {"glyph": "🗡", "tint": "#e07030"}                                   in shades of one colour
//   {"shape": "disc", "color": "#ffcc40"}                                disc, box, round, frame, ring, star, drop,
//   shield, gem, heart, glow
//   {"points": [[0.1, 0], [0.5, 1], [0.9, 0]], "color": "#...", "smooth": true}     any other shape
//   {"stroke": [[0, 0], [1, 1]], "width": 0.1, "color": "#..."}          "widths": [0.1, 0.02] for one that gets
//   thinner
//   {"word": "SSR", "color": "#...", "edge": "#..."}
//
// A look is measured in its own square, 0 to 1 from the lower left, which stands in the middle of the thing's box; a
// layer with "fills": true takes the whole box. A "color" of two runs from the bottom to the top.
// What has "moves": true is drawn anew in each frame.
// A layer with a "kind" is drawn by whoever registered that kind, and can say whatever he needs.

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include <nlohmann/json_fwd.hpp>

#include "engine/Math.h"

namespace engine {

class Look;
class PictureArea;
class SceneObject;

/// How a game draws things of its own: as a layer of a picture, and where the object that has the look stands in the
/// world, on the ground and among the others there.
struct LookKind {
    using InBox = void (*)(PictureArea&, const Look&, Rect box, float alpha);
    using InWorld = void (*)(PictureArea&, const Look&, const SceneObject&);
    LookKind(const char* name, InBox inBox, InWorld onGround = nullptr, InWorld standing = nullptr,
             bool fillsBox = false);
    /// None of a look that is of no kind.
    static const LookKind* Of(const Look& look);
    InBox inBox;
    InWorld onGround, standing;
    bool fillsBox;  // as a backdrop does, whatever the box's form
};

class Look {
public:
    /// From the data's text. It is read when somebody looks for the first time, and kept; a damaged one is drawn as
    /// nothing, with a log line.
    static const Look& Of(std::string_view text);
    /// That of a name in the program's own list; an empty one when there is none.
    static const Look& Named(std::string_view name);
    /// Out of texts by names: that of the key itself, else of the longest beginning with a "*" behind it; else "".
    static std::string Choose(const std::map<std::string, std::string, std::less<>>& texts, std::string_view key);
    ~Look();
    bool IsEmpty() const;
    /// What the data hold: `figures` with kinds of their own read them here. None of a text that is damaged or empty.
    const nlohmann::json& Data() const;
    const std::string& Text() const { return text; }
    /// Of "#rrggbb" or "#rrggbbaa" under that key, else `usual`.
    Color ColorOf(std::string_view key, Color usual) const;
    float NumberOf(std::string_view key, float usual) const;
    std::string TextOf(std::string_view key) const;

private:
    struct Inside;
    explicit Look(std::string_view text);
    std::string text;
    std::unique_ptr<Inside> inside;
};

}  // namespace engine
