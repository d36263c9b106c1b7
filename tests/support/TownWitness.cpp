/*
 * Turns what goes on in the town into one line of words. A component looks at the scene in each
 * late frame, walks the active objects under three roots and keeps a record of each by the key of
 * its life, while sounds pile up beside them. Tell holds what showed at the latest look against
 * what showed at the last Tell, adds the calls taken from the server, and then makes the present
 * state the new start. So looks gather and Tell empties: two questions in a row don't bring the
 * same news twice.
 */
#include "tests/support/TownWitness.h"

#include <unordered_map>

#include "engine/Canvas.h"
#include "engine/Strings.h"
#include "home/town/SceneHome.h"
#include "localworld/game/GameServer.h"
#include "tests/support/Senses.h"
#include "ui/CommonUI.h"

/// Looks after all else of a frame.
class TownEyes : public engine::Component {
public:
    // The Tell in here makes what already stands there count as showed, so that the first question
    // from outside brings only news. The server is held by a plain pointer and must be there for
    // as long as Tell is asked.
    void Watch(SceneHome& town, localworld::GameServer& answering) {
        home = &town, server = &answering;
        Look();
        Tell();  // what went on before
    }
    void OnLateFrame() { Look(); }
    std::string Tell() {
        std::vector<std::string> all;
        const auto add = [&](const char* what, const std::vector<std::string>& names) {
            if (!names.empty()) all.push_back(what + engine::Join(names, ", "));
        };
        // Those of one parent stand together: "scrollList/0 1 2".
        const auto addParts = [&](const char* what, std::vector<std::pair<std::string, std::string>>& names) {
            // Sorting brings the parts of one parent side by side, on which both unique and the
            // joining below rely. They go by names, not by objects: (scrollList, 0), (scrollList,
            // 1), (scrollList, 1) becomes "scrollList/0 1".
            std::ranges::sort(names);
            names.erase(std::unique(names.begin(), names.end()), names.end());
            std::vector<std::string> together;
            for (std::size_t i = 0; i < names.size(); ++i) {
                if (i && names[i].first == names[i - 1].first) together.back() += " " + names[i].second;
                else together.push_back(names[i].first + "/" + names[i].second);
            }
            add(what, together);
        };
        std::vector<std::pair<std::string, std::string>> come, gone, slid, grown, faded;
        std::vector<std::string> heard;
        for (auto& [object, part] : parts) {
            // Both are measured from the last Tell, so a window that opened and closed again since
            // then is neither new nor gone.
            const bool isNew = part.shows && !part.showed, isGone = !part.shows && part.showed;
            const auto above = parts.find(part.parent);
            const Part* parent = above == parts.end() ? nullptr : &above->second;
            // A branch is told by its uppermost part: a child is passed over if its parent came,
            // or went, along with it.
            if (isNew && !(parent && parent->shows && !parent->showed)) come.push_back(part.name);
            if (isGone && !(parent && !parent->shows && parent->showed)) gone.push_back(part.name);
            if (!part.shows) continue;
            // What moves on and on belongs to the picture.
            if (part.slides.Has(frame)) slid.push_back(part.name);
            if (part.grows.Has(frame)) grown.push_back(part.name);
            if (part.fades.Has(frame)) faded.push_back(part.name);
        }
        for (const std::uint32_t sound : sounds) heard.push_back(std::to_string(sound));
        addParts("shows ", come), addParts("hides ", gone), addParts("slides ", slid), addParts("grows ", grown);
        addParts("fades ", faded);
        add("sounds ", heard);
        std::vector<std::string> asked = server->TakeCalls();
        std::erase_if(asked, [](const std::string& call) {  // lobbies ask these from time to time
            return call == "quest/getmessage" || call == "quest/roommember";
        });
        add("asks ", asked);
        // Once told as gone, a part is dropped. If it shows again later, it gets a fresh entry and
        // is told as new.
        std::erase_if(parts, [](const auto& entry) { return !entry.second.shows; });
        for (auto& [object, part] : parts) part.showed = true, part.slides = part.grows = part.fades = {};
        sounds.clear();
        return engine::Join(all, "; ");
    }

private:
    struct Change {
        int frames = 0, last = 0;
        void Note(bool isChanged, int frame) {
            if (isChanged) ++frames, last = frame;
        }
        // Counts a movement that took more than one look and has come to rest: changes at looks 5,
        // 6 and 7 are told at look 8, but not at 7. A single jump isn't told.
        bool Has(int now) const { return frames > 1 && last < now; }
    };
    struct Part {
        std::pair<std::string, std::string> name;  // its parent's and its own
        const void* parent = nullptr;
        engine::Life life;  // keeps its key from those who come after it
        bool shows = false, showed = false;
        engine::Vec2 place{};
        engine::Vec3 scale{};
        float alpha = 1;
        Change slides, grows, fades;
    };

    void Look() {
        if (!home) return;
        ++frame;
        // What the walk below doesn't reach stays false, which is how closed and destroyed objects
        // alike are found to be gone.
        for (auto& [object, part] : parts) part.shows = false;
        for (const engine::SceneObject* root :
             {home->MainUiRoot(), home->SystemUiRoot(), CommonUI::Instance()->Object()})
            for (std::size_t i = 0; i < root->ChildCount(); ++i) LookAt(*root->Child(i), nullptr);
        for (const std::uint32_t sound : ears.Listen(true))
            if (!Ears::IsPress(sound)) sounds.push_back(sound);
    }
    void LookAt(const engine::SceneObject& object, const void* parent) {
        // The walk ends at an inactive object, so what lies below it isn't marked as showing
        // either.
        if (!object.IsActiveSelf()) return;
        const auto* group = object.Get<engine::CanvasGroup>();
        const engine::Vec2 place = object.AnchoredPosition();
        const engine::Vec3 scale = object.LocalScale();
        const float alpha = group ? group->alpha : 1;
        engine::Life life = object.GetLife();
        const void* key = life.Key();
        const auto [entry, isNew] = parts.try_emplace(key);
        Part& part = entry->second;
        part.life = std::move(life);
        // Under a new parent the old place says nothing, so the values are just taken as a start,
        // without noting a change.
        if (isNew || part.parent != parent) {
            part.name = {object.Parent() ? object.Parent()->Name() : "", object.Name()};
            part.parent = parent;
        } else {
            part.slides.Note(place != part.place, frame);
            part.grows.Note(scale != part.scale, frame);
            part.fades.Note(alpha != part.alpha, frame);
        }
        part.shows = true, part.place = place, part.scale = scale, part.alpha = alpha;
        // The object itself is recorded by now; what is left out is what lies below it.
        if (object.Name() == "HomeBanner" || object.Name() == "HomeFloating") return;  // go on by themselves
        for (std::size_t i = 0; i < object.ChildCount(); ++i) LookAt(*object.Child(i), key);
    }

    engine::Ref<SceneHome> home;
    localworld::GameServer* server = nullptr;
    std::unordered_map<const void*, Part> parts;  // by the keys of their lives
    Ears ears;
    std::vector<std::uint32_t> sounds;
    int frame = 0;
};
REGISTER_COMPONENT(TownEyes)

TownWitness::TownWitness(SceneHome& home, localworld::GameServer& server)
    : eyes(engine::SceneObject::Make("TownWitness")) {
    eyes->Add<TownEyes>()->Watch(home, server);
}
TownWitness::~TownWitness() {
    // eyes can be empty by now, if its object was destroyed before the witness; Tell has an answer
    // of its own for that.
    if (eyes) engine::Destroy(eyes);
}
std::string TownWitness::Tell() { return eyes ? eyes->Get<TownEyes>()->Tell() : "the town is gone"; }
