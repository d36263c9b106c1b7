#pragma once
// The values of templates and classes: templates*.json of every folder of src, read once.

//
// By template name or class name, a base's included, then by field or by the path of a child:
//   { "UI/Home/HomeMissionList": { "Items": 3, "fadeTime": 0.2, "panel/title": "hidden" }, "HomeBadge": "covers" }
//
// An object also takes these; "hidden" and "covers" stand alone as well:
//   "hidden": true            until somebody opens it
//   "covers": true            all of its parent, or [left, right, top, bottom]: all but so much
//   "at": "top right"         hangs from that edge or corner of its parent, else from the middle
//   "place": [x, y]           from there; "size": [x, y]; "pivot": [0.5, 0.5]
//   "column": [2, 3]          the second of three columns, as far from its parent's edges and from each other as all is
//                             by the theme; [2, 3, 2] takes the third one too, true takes all
//   "blocks": true            what lies behind it is dimmed and takes no press, as behind all that has a close button;
//                             false: not even so
//   "label": "HP"             stands on what has neither text nor picture, and on one whose picture is blackened
//   "whyOff": "None chosen"   stands small on a key while it can't be used
//   "look": "panel"           a part of the theme, or what Look.h tells of; {"part": "mainKey", "icon": "📜"} is a key
//                             with a picture, {"part": "plate", "around": [left, right, top, bottom]} reaches beyond
//                             its object; "paper": "#f2e2bf" is the colour that words on a picture stand on
//   "behind": [{"look": "panel", "place": [x, y], "size": [x, y]}, {"text": "Total", "place": [x, y]}]
//                             only adorns it, below its parts
//   "margins": [l, r, t, b]   room to leave around what is arranged in it; "grows": true takes the room that is left
//   "position": [x, y, z], "yaw": degrees, "pitch": degrees, "layer": "Building"     for what stands in space
// Distances are those of the theme: "gap": true between the parts of a list, a row or a column, "wide" where they don't
// belong together, and "padding": true around them.
// A part that is "none" isn't made, optional or not; "in": "panel" puts it below another part. What has no place is
// arranged so that it can be read: a title on top, buttons at the bottom, lists between them.

#include <string>
#include <string_view>
#include <vector>

#include <nlohmann/json_fwd.hpp>

namespace engine {

/// What the data files say of a template; its name or the last part of it will do on both sides. None if they say
/// nothing.
const nlohmann::json* TemplateData(std::string_view name);
/// The same of a class, with or without its namespace.
const nlohmann::json* ClassData(std::string_view name);

/// Adds the content of such a file. What one file said already holds. `from` names it in the log.
void AddTemplateData(std::string_view text, const std::string& from);

/// The blocks whose name no template and no class has, or that stand twice in a file; mistyped ones leave a screen
/// undrawn. Those of clips don't count.
std::vector<std::string> StrayTemplateData();

}  // namespace engine
