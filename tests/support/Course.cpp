#include "tests/support/Course.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include <fmt/format.h>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Strings.h"

using namespace engine;

namespace {

using Values = std::array<int, 3>;

int Rounded(float value) { return static_cast<int>(std::floor(value + 0.51f)); }
int Percent(float value) { return Rounded(value * 100); }

std::string Join(const Values& values, int count) {
    std::string text = std::to_string(values[0]);
    for (int i = 1; i < count; ++i) text += ' ' + std::to_string(values[static_cast<std::size_t>(i)]);
    return text;
}

/// One thing about an object that changes for a while.
struct Change {
    int start = 0, end = 0;     // frames
    std::vector<Values> turns;  // where it began, turned back, and ended
    Values last{}, way{};
};

struct Kind {
    const char* word;
    int count;  // of its values
};
constexpr Kind kinds[]{
    {"slides", 2}, {"stretches", 2}, {"grows", 2}, {"turns", 1}, {"fades", 1}, {"is tinted", 3}, {"fills", 1}};
using State = std::array<Values, std::size(kinds)>;

State StateOf(const SceneObject& object) {
    const auto* group = object.Get<CanvasGroup>();
    const auto* graphic = object.Get<Graphic>();
    const auto* image = dynamic_cast<const Image*>(graphic);
    const auto* slider = object.Get<Slider>();
    const bool isFlat = object.IsRect();  // or a clip that only tells its time
    const Vec2 place = isFlat ? object.AnchoredPosition() : Vec2(0), size = isFlat ? object.SizeDelta() : Vec2(0);
    const Vec3 scale = object.LocalScale();
    const Color color = graphic ? graphic->GetColor() : White;
    return {{{Rounded(place.x), Rounded(place.y)},
             {Rounded(size.x), Rounded(size.y)},
             {Percent(scale.x), Percent(scale.y)},
             {Rounded(std::remainder(object.LocalEuler().z, 360.0f))},
             {Percent((group ? group->alpha : 1) * color.a)},
             {Percent(color.r), Percent(color.g), Percent(color.b)},
             {slider  ? Percent(slider->NormalizedValue())
              : image ? Percent(image->fillAmount)
                      : 0}}};
}

std::string WordsOf(const SceneObject& object) {
    std::vector<std::string> all;
    for (const Text* text : object.AllInChildren<Text>())
        if (text->IsEnabled() && !text->text.empty()) all.push_back(ReplaceAll(text->PlainText(), "\n", " / "));
    return all.empty() ? "" : " \"" + engine::Join(all, " | ") + '"';
}

}  // namespace

/// Looks after all else of a frame.
class CourseEyes : public Component {
public:
    void Watch(SceneObject& object, std::vector<std::string> names) {
        watched = &object, except = std::move(names);
        Look();
        Tell();  // what shows already
    }
    void OnLateFrame() { Look(); }
    std::vector<std::string> Tell() {
        for (auto& [key, part] : parts) End(part);
        std::ranges::stable_sort(told, {}, &Told::when);
        std::vector<std::string> lines;
        for (const Told& one : told) lines.push_back(one.text);
        told.clear();
        start = frame;
        return lines;
    }

private:
    struct Part {
        std::string name;
        Ref<SceneObject> object;  // keeps its key from those who come after it
        const void* holder = nullptr;
        int seen = 0, order = 0;
        int shown = 0;  // since that frame
        std::string words;
        struct {
            int start = 0, end = 0, count = 0;
            std::string first, last;
        } reading;
        State state;
        std::array<Change, std::size(kinds)> changes;
    };
    struct Told {
        std::pair<int, int> when;  // and the place in the tree
        std::string text;
    };

    std::string At(int when) const {
        constexpr int perSecond = 60;
        return fmt::format("{:.1f}", std::floor(static_cast<double>(when - start) * 10 / perSecond + 0.51) / 10);
    }
    void Add(const Part& part, const std::string& text) {
        told.push_back({{frame, part.order}, At(frame) + ' ' + text});
    }

    void Look() {
        if (!watched) return;
        ++frame, count = 0;
        if (watched->IsActive()) LookAt(*watched, nullptr, true);
        const auto isGone = [this](const auto& entry) { return entry.second.seen != frame; };
        for (auto& [key, part] : parts) {
            if (part.seen == frame) continue;
            End(part);
            const auto holder = parts.find(part.holder);
            if (holder == parts.end() || !isGone(*holder)) Add(part, "hides " + part.name);
        }
        std::erase_if(parts, isGone);
    }
    /// Whoever came along with what holds him isn't told.
    void LookAt(SceneObject& object, const void* holder, bool isHolderKnown) {
        const void* key = object.GetLife().Key();
        const auto [entry, isNew] = parts.try_emplace(key);
        Part& part = entry->second;
        const State state = StateOf(object);
        const auto* text = object.Get<Text>();
        part.order = ++count;
        if (isNew) {
            part.name = (object.Parent() ? object.Parent()->Name() + '/' : "") + object.Name();
            part.object = &object, part.holder = holder, part.shown = frame;
            if (isHolderKnown) Add(part, "shows " + part.name + WordsOf(object));
        } else {
            for (std::size_t i = 0; i < std::size(kinds); ++i) Note(part, i, state[i]);
            if (text) Read(part, *text);
        }
        part.state = state, part.seen = frame;
        if (text) part.words = text->text;
        for (std::size_t i = 0; i < object.ChildCount(); ++i) {
            SceneObject& child = *object.Child(i);
            if (child.IsActiveSelf() && std::ranges::find(except, child.Name()) == except.end())
                LookAt(child, key, !isNew);
        }
    }
    void Read(Part& part, const Text& text) {
        auto& reading = part.reading;
        if (text.text == part.words) {
            if (reading.count && frame - reading.end > rest) EndReading(part);
            return;
        }
        if (!reading.count++) reading.start = frame, reading.first = text.PlainText();
        reading.end = frame, reading.last = text.PlainText();
    }
    void Note(Part& part, std::size_t kind, const Values& now) {
        Change& change = part.changes[kind];
        const Values& before = part.state[kind];
        if (now == before) {
            if (!change.turns.empty() && frame - change.end > rest) End(part, kind);
            return;
        }
        if (change.turns.empty()) change.start = frame - 1, change.turns = {before}, change.way = {};
        Values way;
        int along = 0;
        for (std::size_t i = 0; i < way.size(); ++i) way[i] = now[i] - before[i], along += way[i] * change.way[i];
        if (along < 0) change.turns.push_back(before);
        change.way = way, change.last = now, change.end = frame;
    }
    void End(Part& part) {
        for (std::size_t i = 0; i < std::size(kinds); ++i) End(part, i);
        EndReading(part);
    }
    void EndReading(Part& part) {
        auto& reading = part.reading;
        if (!reading.count) return;
        std::string text = At(reading.start) + (reading.count > 1 ? ".." + At(reading.end) : "") + ' ' + part.name +
                           " reads \"" + reading.first + '"';
        if (reading.count > 1) text += " to \"" + reading.last + '"';
        told.push_back({{reading.start, part.order}, std::move(text)});
        reading.count = 0;
    }
    void End(Part& part, std::size_t kind) {
        Change& change = part.changes[kind];
        if (change.turns.empty()) return;
        constexpr std::size_t readable = 4;
        std::string way;
        if (change.turns.size() < readable) {
            for (const Values& turn : change.turns) way += Join(turn, kinds[kind].count) + ", ";
            way += Join(change.last, kinds[kind].count);
        } else if (kind == 0) {
            way = "to and fro, and rests at " + Join(change.last, kinds[kind].count);  // how far is left to chance
        } else {
            way = fmt::format("{} times between {} and {}", (change.turns.size() + 1) / 2,
                              Join(std::ranges::min(change.turns), kinds[kind].count),
                              Join(std::ranges::max(change.turns), kinds[kind].count));
        }
        const bool isJump = change.end - change.start == 1;
        if (isJump && change.start == part.shown) return change.turns.clear();  // it was put in order
        told.push_back({{change.start, part.order},
                        At(isJump ? change.end : change.start) + (isJump ? "" : ".." + At(change.end)) + ' ' +
                            part.name + ' ' + kinds[kind].word + ' ' + way});
        change.turns.clear();
    }

    static constexpr int rest = 15;  // frames, which what swings slowly may seem to stand
    Ref<SceneObject> watched;
    std::vector<std::string> except;
    std::unordered_map<const void*, Part> parts;  // by the keys of their lives
    std::vector<Told> told;
    int frame = 0, start = 0, count = 0;
};
REGISTER_COMPONENT(CourseEyes)

Course::Course(SceneObject& watched, std::vector<std::string> except) : eyes(SceneObject::Make("Course")) {
    eyes->Add<CourseEyes>()->Watch(watched, std::move(except));
}
Course::~Course() {
    if (eyes) Destroy(eyes);
}
std::vector<std::string> Course::Tell() {
    return eyes ? eyes->Get<CourseEyes>()->Tell() : std::vector<std::string>{"all of it is gone"};
}
