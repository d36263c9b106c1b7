/*
 * Builds trees of scene objects from registered component classes, guided by each class's field
 * layout and by JSON data that overrides it. Each way in makes or takes a component and hands it
 * to a Builder, which writes the plain values, then finds or makes the object and component behind
 * each reference field, and does the same for every component it makes. What the data says of
 * places is collected on the way and used once, in Arrange, after the whole tree stands. Objects
 * built loose are woken by whoever puts them into a scene; parts added to a living object are
 * woken by the Builder itself. Registered classes, finished templates, warnings already given and
 * data already used are kept for the whole process.
 */
#include "engine/TemplateBuilder.h"

#include <algorithm>
#include <cxxabi.h>

#include <cstdlib>
#include <cstring>
#include <map>
#include <set>
#include <unordered_set>

#include <nlohmann/json.hpp>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Curve.h"
#include "engine/Dressing.h"
#include "engine/FieldLayout.h"
#include "engine/Log.h"
#include "engine/ObjectTree.h"
#include "engine/Physics.h"
#include "engine/Strings.h"
#include "engine/TemplateData.h"
#include "engine/Theme.h"
#include "engine/World.h"

namespace engine {

namespace {

using Json = nlohmann::json;

// --- values of the data files

template <class... T>
bool WriteNumber(void* to, std::size_t size, const Json& value) {
    // As the first of the types that has the size; what doesn't fit is damaged.
    return ((size == sizeof(T) &&
             [&] {
                 // The range is checked in the signedness in which the JSON holds the number, so
                 // nothing wraps before the test: -1 for an unsigned field and 300 for one signed
                 // byte are both refused. So is 1.0 for a whole number.
                 if constexpr (!std::is_floating_point_v<T>) {
                     if (!value.is_number_integer()) return false;
                     if (value.is_number_unsigned() ? !std::in_range<T>(value.get<std::uint64_t>())
                                                    : !std::in_range<T>(value.get<std::int64_t>()))
                         return false;
                 }
                 const T number = value.get<T>();
                 // Of the field only size and kind are known here, not its exact type, so the
                 // bytes are copied and not assigned through a cast pointer.
                 std::memcpy(to, &number, sizeof(T));
                 return true;
             }()) ||
            ...);
}

// Filled aside and copied at the end, so a list of the wrong length or with something else than
// numbers in it leaves the field as it was.
template <class V>
bool WriteVector(void* to, const Json& value) {
    V vector;
    if (!value.is_array() || value.size() != static_cast<std::size_t>(V::length())) return false;
    for (int i = 0; i < V::length(); ++i) {
        if (!value[static_cast<std::size_t>(i)].is_number()) return false;
        vector[i] = value[static_cast<std::size_t>(i)].get<float>();
    }
    *static_cast<V*>(to) = vector;
    return true;
}

/// [[time, value], ...]: straight from key to key.
bool WriteCurve(void* to, const Json& value) {
    std::vector<Curve::Key> keys;
    if (!value.is_array()) return false;
    for (const Json& key : value) {
        Vec2 point;
        // Times must rise strictly, otherwise the slope below would divide by zero or run
        // backwards.
        if (!WriteVector<Vec2>(&point, key) || (!keys.empty() && point.x <= keys.back().time)) return false;
        keys.push_back({point.x, point.y, 0, 0});
        if (keys.size() < 2) continue;
        Curve::Key &last = keys[keys.size() - 2], &next = keys.back();
        // The slope is shared by both ends of the stretch: [[0, 1], [2, 5]] gives (5 - 1) / (2 -
        // 0) = 2 on leaving the first key and on reaching the second.
        last.outTangent = next.inTangent = (next.value - last.value) / (next.time - last.time);
    }
    *static_cast<Curve*>(to) = Curve(std::move(keys));
    return true;
}

// Returns false when the JSON doesn't suit the field, and the caller does the reporting. Assets
// and fields of unknown kind can't be written from data at all.
bool WriteValue(void* to, const ValueType& type, const Json& value) {
    using K = ValueType::Kind;
    switch (type.kind) {
        case K::Bool:
            if (!value.is_boolean()) return false;
            *static_cast<bool*>(to) = value.get<bool>();
            return true;
        case K::Int: return WriteNumber<std::int32_t, std::int64_t, std::int8_t, std::int16_t>(to, type.size, value);
        case K::UInt:
            return WriteNumber<std::uint32_t, std::uint64_t, std::uint8_t, std::uint16_t>(to, type.size, value);
        case K::Float: return value.is_number() && WriteNumber<float, double>(to, type.size, value);
        case K::Text:
            if (!value.is_string()) return false;
            *static_cast<std::string*>(to) = value.get<std::string>();
            return true;
        case K::Vec2: return WriteVector<Vec2>(to, value);
        case K::Vec3: return WriteVector<Vec3>(to, value);
        case K::Vec4: return WriteVector<Vec4>(to, value);
        case K::Curve: return WriteCurve(to, value);
        case K::Sprite:
            if (!value.is_string()) return false;
            *static_cast<SpritePtr*>(to) = std::make_shared<Sprite>(value.get<std::string>());
            return true;
        case K::List: {
            if (!value.is_array()) return false;
            // The element type is known only through its description, so the walk goes by bytes,
            // size by size. One bad element empties the list, since half of one would look like a
            // complete one; what the field held before is gone then too.
            auto* element = static_cast<char*>(type.resize(to, value.size()));
            for (std::size_t i = 0; i < value.size(); ++i, element += type.element->size)
                if (!WriteValue(element, *type.element, value[i])) return type.resize(to, 0), false;
            return true;
        }
        case K::Asset:
        case K::Other: break;
    }
    return false;
}

/// What is everywhere the same: true for a gap or for margins all around, "wide" for a gap between what differs.
bool WriteDistance(void* to, const ValueType& type, const Json& value) {
    using K = ValueType::Kind;
    // Anything else is left to WriteValue, which Build tries next. So are these two where the
    // field is no distance: true still reaches a truth value and "wide" a text.
    if (value != true && value != "wide") return false;
    const float gap = value == true ? Theme::Gap : Theme::Margin;
    if (type.kind == K::Float && type.size == sizeof(float)) *static_cast<float*>(to) = gap;
    else if (type.kind == K::Vec2) *static_cast<Vec2*>(to) = Vec2(gap);
    else if (type.kind == K::Vec4) *static_cast<Vec4*>(to) = Vec4(Theme::Margin);
    else return false;
    return true;
}

/// Nobody wants the same line for each copy.
std::set<std::string>& Told() {
    // Allocated and never freed, so it can still be used while other statics are being destroyed
    // at exit.
    static auto& told = *new std::set<std::string>;
    return told;
}
void WarnOnce(const std::string& line) {
    if (Told().insert(line).second) LogWarning(line);
}

/// What the data files say of one object, the more particular first.
class Settings {
public:
    // Sources added earlier win over later ones, so callers add the most particular first. Null is
    // allowed and adds nothing, and so does a plain value such as a count or "none", which is read
    // through Find on the parent instead. The JSON is only pointed to and must outlive the
    // settings.
    void Add(const Json* values, std::string_view from) {
        if (!values) return;
        static const Json hidden{{"hidden", true}}, covers{{"covers", true}};
        // The bare word is short for an object with that one key: "hidden" stands for {"hidden":
        // true}.
        if (*values == "hidden" || *values == "covers") values = *values == "hidden" ? &hidden : &covers;
        if (values->is_object()) sources.push_back({values, "", std::string(from)});
    }
    /// Both by the child's own key and by keys that are paths through it.
    Settings Below(std::string_view child) const {
        // From {"title": {...}, "title/icon": {...}}, going below "title" yields first the inner
        // object and then the same outer object with the prefix "title/". Going below "icon" from
        // there looks up "title/icon" in the outer one. Within one source, the child's own object
        // thus wins over paths.
        Settings below;
        for (const Source& source : sources) {
            const std::string key = source.prefix + std::string(child);
            below.Add(source.Find(key), source.from + ' ' + key);
            const auto& all = *source.values->get_ptr<const Json::object_t*>();
            // JSON objects are sorted by key, so if any key starts with this path, the first one
            // not less than it does.
            const auto next = all.lower_bound(key + '/');
            if (next != all.end() && next->first.starts_with(key + '/'))
                below.sources.push_back({source.values, key + '/', source.from});
        }
        return below;
    }
    void Add(const Settings& others) { sources.insert(sources.end(), others.sources.begin(), others.sources.end()); }
    /// Holds no longer than the settings and the key.
    struct Found {
        const Json* value = nullptr;
        std::string_view from, prefix, key;
        std::size_t rank = 0;  // the lower, the more particular
        explicit operator bool() const { return value != nullptr; }
        std::string Where() const { return std::string(from).append(" ").append(prefix).append(key); }
        void Damaged(std::string_view wanted) const {
            WarnOnce(Where() + ": " + value->dump() + " is no " + std::string(wanted));
        }
    };
    /// Also those that it overrides count as used.
    Found Find(std::string_view key) const {
        Found found;
        // The loop doesn't stop at the first hit, because looking a value up is what marks it as
        // used. The rank is the index of the winning source, by which ApplyWords weighs size
        // against covers.
        for (std::size_t i = 0; i < sources.size(); ++i)
            if (const Json* value = sources[i].Find(sources[i].prefix + std::string(key)); value && !found)
                found = {value, sources[i].from, sources[i].prefix, key, i};
        return found;
    }
    bool IsEmpty() const { return sources.empty(); }

    // Values are known by their address in the loaded data, which lets WarnOfUnused tell equal
    // values in different places apart.
    static std::unordered_set<const Json*>& Used() {
        static auto& used = *new std::unordered_set<const Json*>;
        return used;
    }

private:
    struct Source {
        const Json* values;
        std::string prefix, from;
        const Json* Find(const std::string& key) const {
            const auto found = values->find(key);
            if (found == values->end()) return nullptr;
            Used().insert(&*found);
            return &*found;
        }
    };
    std::vector<Source> sources;
};

// Makes sense only after the build, when every lookup has left its mark. It doesn't descend into
// an unused value, so a mistyped name gives one warning and not one for each key below it. The
// inside of "look" is skipped because it is handed on whole, as text.
void WarnOfUnused(const Json* values, std::string_view from) {
    if (!values || !values->is_object()) return;
    for (const auto& [key, value] : values->items()) {
        if (key == "clips" || key == "on") continue;  // what animations read
        if (!Settings::Used().contains(&value))
            WarnOnce(std::string(from) + ' ' + key + ": there is no such field or object");
        else if (value.is_object() && key != "look") WarnOfUnused(&value, std::string(from) + ' ' + key);
    }
}

// --- parts

/// The names of a component's class and of those that it derives from, the nearest first.
const std::vector<std::string>& ClassesOf(const Component& component) {
    static auto& known = *new std::unordered_map<const ComponentType*, std::vector<std::string>>;
    const auto [entry, isNew] = known.try_emplace(&component.Type());
    if (!isNew) return entry->second;
    // The list grows while it is walked, hence the index and not an iterator. A class C derived
    // from B, itself derived from Component, gives C and B.
    std::vector<const std::type_info*> classes{&typeid(component)};
    for (std::size_t i = 0; i < classes.size(); ++i) {
        // The demangled name is allocated with malloc and belongs to the caller, so it is freed
        // with free.
        char* name = abi::__cxa_demangle(classes[i]->name(), nullptr, nullptr, nullptr);
        entry->second.emplace_back(name ? name : "");
        std::free(name);
        // In the Itanium C++ ABI the type information of a class with one plain base and that of a
        // class with several or virtual bases are different types; a class with no base is
        // neither, and the walk ends there.
        if (const auto* one = dynamic_cast<const abi::__si_class_type_info*>(classes[i]))
            classes.push_back(one->__base_type);
        else if (const auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(classes[i]))
            for (unsigned j = 0; j < several->__base_count; ++j) classes.push_back(several->__base_info[j].__base_type);
        if (*classes.back() == typeid(Component)) classes.pop_back();
    }
    return entry->second;
}

// Serves one build: it gathers what the data says of places, and what was made on living objects,
// until Arrange and Wake use them.
class Builder {
public:
    explicit Builder(Form form) : form(form) {}

    // The settings passed in belong to the particular place and come first; those of the class and
    // its bases are added behind them and fill what is left. Values are written before the parts
    // are made, and Refer calls back here for each component it makes, so the tree grows depth
    // first.
    void Build(Component& component, Settings settings) {
        const ComponentType& type = component.Type();
        const FieldLayout& layout = type.fields();
        for (const std::string& name : ClassesOf(component)) settings.Add(ClassData(name), name);
        if (layout.parts.empty() && settings.IsEmpty()) return;

        ApplyWords(*component.Object(), settings);
        for (const auto& value : layout.values) {
            auto set = settings.Find(value.name);
            // "gap" is a second name for a field called spacing, asked for only when the field's
            // own name isn't set.
            if (!set && value.name == std::string_view("spacing")) set = settings.Find("gap");
            if (set) {
                // Two numbers are the size of the flat object itself, also where a box in space has one of its own.
                const bool isFlatSize = value.name == std::string_view("size") && set.value->size() == 2 &&
                                        value.type->kind == ValueType::Kind::Vec3;
                if (!isFlatSize && !WriteDistance(value.In(component), *value.type, *set.value) &&
                    !WriteValue(value.In(component), *value.type, *set.value))
                    set.Damaged(Describe(*value.type));
                if (value.name == std::string_view("takesPointer")) said[component.Object()].hasFinger = true;
            }
        }

        // Refer looks through this chain to stop a class from containing itself, so each type must
        // be taken off again once its parts are done.
        chain.push_back(&type);
        // The states get their full number at once and never move, since Resolve holds a reference
        // to one while it resolves others.
        Parts parts{component,
                    layout,
                    {component.Object(), std::move(settings)},
                    std::vector<Parts::State>(layout.parts.size())};
        for (std::size_t i = 0; i < layout.parts.size(); ++i) Resolve(parts, i);
        chain.pop_back();
        WarnOfUnused(ClassData(type.name), type.name);
    }

    void Arrange(SceneObject& root, bool isScene = false) {
        // Somebody gave a living one its size.
        if (root.GetScene() && root.SizeDelta() != RectPlace().sizeDelta) said[&root].hasSize = true;
        ArrangeTemplate(root, said, isScene);
    }

    /// What was made on living objects begins to take part, in the order in which it was made.
    void Wake(Component& first) {
        // Everything new enters the scene before anything wakes, so code that runs on waking finds
        // its neighbours there. New objects stand in the order of their making, parents before
        // children. The first component's own object wakes first, and a reference that has become
        // empty by its turn is skipped.
        touched.insert(touched.begin(), first.Object());
        for (SceneObject* object : newObjects) ObjectTree::EnterScene(*object, object->Parent()->GetScene());
        for (const Ref<SceneObject>& object : touched)
            if (object) ObjectTree::Wake(*object);
    }

private:
    struct Place {
        SceneObject* object = nullptr;
        Settings settings;
    };
    /// The parts of one component, while they are made.
    struct Parts {
        struct State {
            bool begun = false;
            std::vector<Place> places;  // of each of its references
        };
        Component& component;
        const FieldLayout& layout;
        Place own;
        std::vector<State> states;
    };

    // The words are picked by the number of the kind, so they must stand in the order of
    // ValueType::Kind, and a new kind needs its words at the same index.
    static const char* Describe(const ValueType& type) {
        static constexpr const char* words[] = {
            "truth value", "whole number that fits", "whole number that fits", "number",
            "text",        "pair of numbers",        "three numbers",          "four numbers",
            "curve",       "sprite's name",          "value for an asset",     "list of such values",
            "value for it"};
        return words[static_cast<int>(type.kind)];
    }

    // Can run more than once on one object: when Child makes it, when Resolve adds what is said
    // under the field's name, and when a component on it is built. So each step either sets a
    // value again or first looks whether its component or child is already there.
    void ApplyWords(SceneObject& object, const Settings& settings) {
        if (settings.IsEmpty()) return;
        // An object that is already in a scene is not switched off.
        if (const auto hidden = settings.Find("hidden"); hidden && *hidden.value == true && !object.GetScene())
            object.SetActive(false);
        if (const auto blocks = settings.Find("blocks")) {
            said[&object].blocksNothing = *blocks.value == false;
            if (*blocks.value == true && !object.Get<Backdrop>()) ObjectTree::Attach(object, TypeOf<Backdrop>());
        }
        for (const auto& [key, words] : {std::pair("label", &Label::label), std::pair("whyOff", &Label::whyOff)})
            if (const auto set = settings.Find(key); set && set.value->is_string()) {
                if (!object.Get<Label>()) ObjectTree::Attach(object, TypeOf<Label>());
                object.Get<Label>()->*words = set.value->get<std::string>();
            }
        if (const auto look = settings.Find("look")) Dress(object, look.value->dump());
        if (const auto behind = settings.Find("behind")) Adorn(object, behind);
        // Both are looked up before either is chosen, so that the one that loses still counts as
        // used. When both come from the same source, covers wins.
        const auto size = settings.Find("size"), covers = settings.Find("covers");
        // The more particular of the two holds.
        if (covers && *covers.value != false && (!size || covers.rank <= size.rank)) Cover(object, covers);
        else if (Vec2 value; size && size.value->size() != 3 && Read(size, value)) {  // a box in space has three
            // An earlier pass may have stretched the object, and a size on stretched anchors would
            // mean something else, so it starts again from the plain place.
            if (covers) object.Place() = RectPlace();
            object.SetSizeDelta(value);
            said[&object].hasSize = true;
        }
        if (const auto at = settings.Find("at")) Hang(object, at);
        if (Vec2 value; const auto place = settings.Find("place"))
            if (Read(place, value)) {
                object.SetAnchoredPosition(value);
                said[&object].hasPlace = true;
            }
        if (Vec2 value; const auto pivot = settings.Find("pivot"))
            if (Read(pivot, value)) object.Place().pivot = value;
        // Must come after "at" and "pivot", because the position of a column is reckoned from the
        // pivot that they set.
        if (const auto column = settings.Find("column")) StandInColumn(object, column);
        if (Vec4 value; const auto margins = settings.Find("margins"))
            if (Read(margins, value)) said[&object].margins = value;
        if (const auto grows = settings.Find("grows")) said[&object].grows = *grows.value == true;
        PlaceInSpace(object, settings);
    }

    // Below a living parent the child is only noted here; it enters the scene and wakes in Wake,
    // once all parts are made.
    SceneObject* AddTo(SceneObject& parent, std::string name) {
        SceneObject* child = ObjectTree::AddChild(parent, ObjectTree::MakeLoose(std::move(name)));
        child->SetLayer(parent.Layer());
        if (!parent.GetScene()) return child;
        newObjects.push_back(child);
        touched.push_back(child);
        return child;
    }

    /// With things that no code knows of, the first one farthest behind.
    void Adorn(SceneObject& object, const Settings::Found& behind) {
        if (!behind.value->is_array()) return behind.Damaged("list of things");
        if (object.Find("behind0")) return;  // more than one field may speak of the object
        // Runs from last to first, and each thing becomes the first sibling in its turn: of three,
        // number 2 goes in first and number 0 last, which leaves 0, 1, 2 before the other
        // children.
        for (std::size_t i = behind.value->size(); i-- > 0;) {
            Settings settings;
            settings.Add(&(*behind.value)[i], behind.Where());
            SceneObject* thing = AddTo(object, "behind" + std::to_string(i));
            thing->SetAsFirstSibling();
            ApplyWords(*thing, settings);
            if (settings.Find("text")) Build(*ObjectTree::Attach(*thing, TypeOf<Text>()), settings);
        }
    }

    template <class V>
    static bool Read(const Settings::Found& found, V& value) {
        const bool isGood = WriteVector<V>(&value, *found.value);
        if (!isGood) found.Damaged(std::to_string(V::length()) + " numbers");
        return isGood;
    }

    /// All of its parent, or all but so much at its edges.
    void Cover(SceneObject& object, const Settings::Found& covers) {
        Vec4 edges{0, 0, 0, 0};  // left, right, top, bottom
        if (*covers.value != true && !Read(covers, edges)) return;
        object.Stretch();
        // [10, 20, 30, 40] leaves 10 at the left, 20 right, 30 top and 40 bottom: the lower left
        // corner moves by (10, 40) and the upper right one by (-20, -30).
        object.SetOffsetMin({edges.x, edges.w});
        object.SetOffsetMax({-edges.y, -edges.z});
        said[&object].hasPlace = true;
    }

    /// [2, 3]: the second of three columns, [2, 3, 2]: that one and the next; true: all of them.
    void StandInColumn(SceneObject& object, const Settings::Found& column) {
        Vec3 value(1);
        Vec2 single;
        // Two numbers are tried first and without a warning; only if three don't fit either is the
        // value reported. For true, the value stays 1, 1, 1: the first of one column, which is the
        // whole room.
        if (WriteVector<Vec2>(&single, *column.value)) value = Vec3(single, 1);
        else if (*column.value != true && !Read(column, value)) return;
        const float count = value.y, first = value.x - 1, last = first + value.z;
        // A count of zero is refused here as well, since the last column would lie beyond it, so
        // the division below is sound.
        if (first < 0 || value.z < 1 || last > count) return column.Damaged("column");
        // Columns and the gaps between them fill the room exactly. With a margin of 30 and a gap
        // of 12, say, a width of 720 leaves 660, three columns have a step of 672 / 3 = 224 and a
        // width of 212, and the second starts at 224 - 330 = -106 from the middle, so it is
        // centred.
        const float room = WidthOf(object.Parent()) - 2 * Theme::Margin, step = (room + Theme::Gap) / count;
        RectPlace& place = object.Place();
        place.anchorMin.x = place.anchorMax.x = 0.5f;
        place.sizeDelta.x = value.z * step - Theme::Gap;
        place.anchoredPosition.x = first * step - room / 2 + place.sizeDelta.x * place.pivot.x;
        said[&object].hasPlace = said[&object].hasSize = true;
    }

    /// What is as wide as the screen has its columns where the narrowest one shows them.
    static float WidthOf(const SceneObject* object) {
        constexpr float narrowest = 720;
        if (!object) return narrowest;
        // Where the anchors span a part of the parent, sizeDelta is added to that part: stretched
        // over a parent of 720 with -40 gives 680. Where they don't, sizeDelta is the width
        // itself.
        const RectPlace& place = object->Place();
        const float part = place.anchorMax.x - place.anchorMin.x;
        return part > 0 ? part * WidthOf(object->Parent()) + place.sizeDelta.x : place.sizeDelta.x;
    }

    /// "top right": its own edge or corner hangs at that of its parent.
    void Hang(SceneObject& object, const Settings::Found& at) {
        const std::string words = at.value->is_string() ? at.value->get<std::string>() : "";
        // A direction that isn't named stays in the middle: "top" gives (0.5, 1) and "top right"
        // gives (1, 1). Anchors and pivot all take this corner, so edge meets edge.
        Vec2 corner{0.5f, 0.5f};
        for (const std::string& word : Split(words, ' ')) {
            if (word == "left" || word == "right") corner.x = word == "left" ? 0 : 1;
            else if (word == "top" || word == "bottom") corner.y = word == "top" ? 1 : 0;
            else if (word != "middle") return at.Damaged("edge or corner");
        }
        RectPlace& place = object.Place();
        place.anchorMin = place.anchorMax = place.pivot = corner;
        said[&object].hasPlace = true;
    }

    static void PlaceInSpace(SceneObject& object, const Settings& settings) {
        Vec3 position;
        Vec3 turn(0);
        if (const auto set = settings.Find("position")) {
            const bool isField = set.value->is_array() && !set.value->empty() && set.value->front().is_array();
            if (WriteVector<Vec3>(&position, *set.value)) object.SetLocalPosition(position);
            else if (!isField) set.Damaged("three numbers");  // a list of places belongs to a component's own field
        }
        // Both angles go into the same turn, so the second call sets yaw without losing pitch.
        for (const auto& [key, degrees] : {std::pair("pitch", &turn.x), std::pair("yaw", &turn.y)})
            if (const auto set = settings.Find(key)) {
                if (set.value->is_number()) *degrees = *set.value, object.SetLocalEuler(turn);
                else set.Damaged("number");
            }
        if (const auto set = settings.Find("layer")) {
            const int layer = set.value->is_string() ? LayerByName(set.value->get<std::string>()) : -1;
            if (layer >= 0) object.SetLayer(layer);
            else set.Damaged("layer's name");
        }
    }

    // Settings are gathered for a child that is there and for a new one alike, but the words among
    // them are applied here only to one made just now.
    Place Child(const Place& parent, std::string_view name) {
        Place child{parent.object->Find(name), parent.settings.Below(name)};
        if (child.object) return child;
        child.object = AddTo(*parent.object, std::string(name));
        ApplyWords(*child.object, child.settings);
        return child;
    }

    /// The places of the part by whose name a path begins, if there is one.
    const std::vector<Place>* PlacesOf(Parts& parts, std::string_view name, std::size_t asker) {
        // Resolving the other part first lets fields refer to each other in whatever order they
        // are declared. If two refer to each other in a circle, the one already begun has no
        // places yet, and the name is then taken as that of a child.
        for (std::size_t i = 0; i < parts.states.size(); ++i) {
            if (i == asker || parts.layout.parts[i].name != name) continue;
            Resolve(parts, i);
            if (!parts.states[i].places.empty()) return &parts.states[i].places;
        }
        return nullptr;
    }

    Place Walk(Place from, std::string_view path) {
        while (!path.empty()) {
            const std::size_t slash = path.find('/');
            from = Child(from, path.substr(0, slash));
            path = slash == path.npos ? "" : path.substr(slash + 1);
        }
        return from;
    }

    /// Where a part's references point, one place for each.
    std::vector<Place> FindPlaces(Parts& parts, std::size_t index, std::string_view path, int count) {
        // An empty path or one that ends in a slash names the holder, and the child in it is
        // called like the field: title with "panel/" is panel/title, with "panel" it is the panel
        // itself. A list of three called rows in "panel/" becomes rows0, rows1 and rows2.
        const FieldLayout::Part& part = parts.layout.parts[index];
        if (path == ".") return {parts.own};
        const bool isHolder = path.empty() || path.ends_with('/');
        if (!path.empty() && isHolder) path.remove_suffix(1);

        // If the path begins with the name of another part, the walk starts at that part's places
        // and not at the component's own object.
        std::vector<Place> starts{parts.own};
        if (const std::size_t slash = path.find('/'); !path.empty())
            if (const auto* others = PlacesOf(parts, path.substr(0, slash), index)) {
                starts = *others;
                path = slash == path.npos ? "" : path.substr(slash + 1);
            }
        std::vector<Place> places;
        for (const Place& start : starts) {
            const Place at = Walk(start, path);
            if (!isHolder) places.push_back(at);
            else if (!part.list) places.push_back(Child(at, part.name));
            else
                for (int i = 0; i < count; ++i) places.push_back(Child(at, part.name + std::to_string(i)));
            // Only a list with a full path goes through all the starts: with "rows/icon" and three
            // rows it gets the icon of each. Everything else is looked for below the first start.
            if (isHolder || !part.list) break;
        }
        return places;
    }

    void Resolve(Parts& parts, std::size_t index) {
        Parts::State& state = parts.states[index];
        // Set before any work, so a part that PlacesOf has already resolved isn't made again, and
        // a circle of references ends here.
        if (std::exchange(state.begun, true)) return;
        const FieldLayout::Part& part = parts.layout.parts[index];
        const auto set = parts.own.settings.Find(part.name);
        const Settings byName = parts.own.settings.Below(part.name);
        if (set && *set.value == "none") return;
        // A part that the data mentions in any way is made even if it is optional, except that
        // "none" has already left it out. In the bare form, optional parts that nobody mentions
        // are skipped.
        const bool isAsked = !part.options.optional || set || !byName.IsEmpty();
        if (!isAsked && form == Form::Bare) return;

        int count = 1;
        if (part.list && set) {
            // The number of elements is either the value itself or "count" in an object, so 3 and
            // {"count": 3} mean the same. An object without a count gives one element.
            const auto inner = byName.Find("count");
            const Json& value = inner ? *inner.value : *set.value;
            if (value.is_number_integer() && value >= 0 && value <= 10000) count = value.get<int>();
            else if (!value.is_object() && !value.is_string()) set.Damaged("number of elements");
        }
        std::string path = part.options.path ? part.options.path : "";
        // "in" puts a holder before the path: with "panel", the path "icon" becomes "panel/icon",
        // and an empty path becomes "panel/", a child of the panel named like the field.
        if (const auto in = byName.Find("in"); in && in.value->is_string())
            path = in.value->get<std::string>() + '/' + path;
        state.places = FindPlaces(parts, index, path, count);
        if (!path.empty() || part.list)  // else the child's own name is the field's
            for (Place& place : state.places) {
                ApplyWords(*place.object, byName);
                // Added behind what was found by the names of the objects, which therefore wins
                // when the component is built.
                place.settings.Add(byName);
            }

        const auto refs = part.Refs(parts.component, part.list ? static_cast<int>(state.places.size()) : -1);
        // What may lie on the object itself is found there, not made.
        const bool mayMake = isAsked || path != ".";
        // Refs must give no more entries than there are places, as both are read by the same
        // index.
        for (std::size_t i = 0; i < refs.size(); ++i) refs[i] = Refer(parts, part, state.places[i], mayMake);
    }

    AnyRef Refer(const Parts& parts, const FieldLayout::Part& part, const Place& place, bool mayMake) {
        if (part.type.isObject) return {place.object->GetLife(), place.object};
        const auto declared = *part.type.type;
        const auto where = [&] { return std::string(parts.component.Type().name) + "::" + part.name; };
        if (!declared) {
            WarnOnce(where() + ": " + part.ClassName() + " is not registered as a component");
            return {};
        }
        // A component that is already there and fits the declared type is shared, not made twice,
        // so several fields may point to one. It is taken as it is: the settings of this place are
        // not applied to its fields.
        for (const auto& present : place.object->Components())
            if (void* target = declared().cast(present.get())) return {present->GetLife(), target};
        if (!mayMake) return {};

        const ComponentType& type = Concrete(declared(), place.settings);
        // If a panel has a button as a part and the button has a panel, the second panel is
        // refused here and its reference stays empty.
        if (std::ranges::find(chain, &type) != chain.end()) {
            WarnOnce(where() + ": " + type.name + " would contain itself for ever; it is left out");
            return {};
        }
        if (!type.make) {
            WarnOnce(where() + ": " + type.name + " can't be made");
            return {};
        }
        Component* made = ObjectTree::Attach(*place.object, type);
        if (place.object->GetScene()) touched.push_back(place.object);
        Build(*made, place.settings);
        // The reference holds a pointer to the declared type, which can lie at another address
        // than the component itself, hence the cast.
        return {made->GetLife(), declared().cast(made)};
    }

    /// A graphic that may be any is an image: the plain one shows nothing. A collider that may be any has the shape
    /// whose values it is given.
    static const ComponentType& Concrete(const ComponentType& type, const Settings& settings) {
        if (&type == &TypeOf<Graphic>()) return TypeOf<Image>();
        if (&type != &TypeOf<Collider>()) return type;
        // Height is asked first, so data with both height and size gives a capsule.
        if (settings.Find("height")) return TypeOf<CapsuleCollider>();
        return settings.Find("size") ? TypeOf<BoxCollider>() : TypeOf<SphereCollider>();
    }

    const Form form;
    SaidPlaces said;
    std::vector<const ComponentType*> chain;  // whose parts are being made
    std::vector<SceneObject*> newObjects;     // below living ones
    std::vector<Ref<SceneObject>> touched;
};

// --- templates

struct Registered {
    // A function and not the type itself, so registering, which runs among the static
    // initialisers, needn't touch a type that may not be set up yet.
    const ComponentType& (*root)();
    bool isScene;
};
/// Classes register before main begins.
std::map<std::string, Registered, std::less<>>& Registry() {
    static auto& registry = *new std::map<std::string, Registered, std::less<>>;
    return registry;
}
std::map<std::string, std::shared_ptr<Template>, std::less<>>& Templates() {
    static auto& templates = *new std::map<std::string, std::shared_ptr<Template>, std::less<>>;
    return templates;
}

// An empty "as" means that the class is registered under the name itself. Otherwise "as" is the
// name of the class's registration, whose data is added second and fills what the asset's own data
// leaves open.
std::unique_ptr<SceneObject> Build(std::string_view name, const ComponentType& root, std::string_view as, bool isScene,
                                   Form form = Form::Full) {
    // Without a slash, rfind gives npos, and npos + 1 is 0, so the whole name is kept: "ui/Shop"
    // and "Shop" both give "Shop".
    const std::string own(as.empty() ? name.substr(name.rfind('/') + 1) : NameOfAsset(name));
    auto object = ObjectTree::MakeLoose(own);
    const Json* values = TemplateData(as.empty() ? name : own);
    Settings settings;
    settings.Add(values, name);
    if (!as.empty()) settings.Add(TemplateData(as), as);
    Component* component = ObjectTree::Attach(*object, root);
    Builder builder(form);
    builder.Build(*component, std::move(settings));
    WarnOfUnused(values, name);
    builder.Arrange(*object, isScene);
    return object;
}

}  // namespace

void detail::RegisterTemplate(const char* name, const ComponentType& (*root)(), bool isScene) {
    const auto [at, isNew] = Registry().try_emplace(name, Registered{root, isScene});
    // Registering the same class twice under a name is harmless; a second class under it would
    // make the result depend on the order of initialisation, so the program ends.
    if (isNew || at->second.root == root) return;
    LogError(std::string("two classes are registered as ") + name + ": " + at->second.root().name + " and " +
             root().name);
    // Ends without running destructors or exit handlers, as main may not have begun and other
    // statics may be only half made.
    std::_Exit(EXIT_FAILURE);
}

std::unique_ptr<SceneObject> BuildScene(std::string_view name) {
    auto found = Registry().find(name);
    // The order of the two matters: TakeLook cuts the look off "as", which from then on holds just
    // the registered name.
    std::string as = SceneOfBundles(name), look = TakeLook(as);
    std::unique_ptr<SceneObject> scene;
    // A scene registered under its own name takes precedence, and "as" is emptied so that Build
    // reads the data of that name.
    if (found != Registry().end()) as.clear();
    else {
        found = Registry().find(as);
        if (found == Registry().end() && (!as.empty() || !look.empty()))
            scene = ObjectTree::MakeLoose(std::string(name));  // only a place
    }
    if (!scene && (found == Registry().end() || !found->second.isScene)) {
        LogWarning("there is no scene " + std::string(name));
        return nullptr;
    }
    if (!scene) scene = Build(name, found->second.root(), as, true);
    if (!look.empty()) Dress(*scene, std::move(look));
    return scene;
}

// Gives the object its Appearance if it has none; a second call replaces the look and doesn't add
// to it.
void Dress(SceneObject& object, std::string look) {
    if (!object.Get<Appearance>()) ObjectTree::Attach(object, TypeOf<Appearance>());
    object.Get<Appearance>()->look = std::move(look);
}

std::string TakeLook(std::string& registered) {
    // "Shop\nred" leaves "Shop" in the argument and returns "red". Without a line break, the end
    // is the size, so the name stays whole and the look is empty.
    const std::size_t end = std::min(registered.find('\n'), registered.size());
    std::string look = registered.substr(std::min(end + 1, registered.size()));
    registered.resize(end);
    return look;
}

std::shared_ptr<Template> FindTemplate(std::string_view name, std::string_view as, std::string look) {
    // Templates are kept by name alone, so once one is made, a different "as" or look for the same
    // name has no effect until ForgetTemplates.
    if (const auto made = Templates().find(name); made != Templates().end()) return made->second;
    auto found = Registry().find(name);
    if (found != Registry().end()) as = {};
    else found = Registry().find(as);
    if (found == Registry().end()) return nullptr;
    auto root = Build(name, found->second.root(), as, false);
    if (!look.empty()) Dress(*root, std::move(look));
    return Templates()[std::string(name)] = std::make_shared<Template>(std::string(name), std::move(root));
}

// Gathers the names under which data can be asked for: the registered ones, and the classes and
// bases of each component that can be reached from them through parts.
std::set<std::string, std::less<>> TakersOfData() {
    std::set<std::string, std::less<>> takers;
    std::vector<const ComponentType*> open;
    for (const auto& [name, registered] : Registry()) {
        takers.insert(name);
        open.push_back(&registered.root());
    }
    for (std::set<const ComponentType*> seen; !open.empty();) {
        const ComponentType& type = *open.back();
        open.pop_back();
        // Parts can lead back to a class already seen, so without the set the walk might never
        // end. A type that can't be made has no instance to ask and is passed over with its parts.
        if (!seen.insert(&type).second || !type.make) continue;
        // ClassesOf needs a real component, so one is made on a loose object that goes away at the
        // end of each turn; the list of names is cached and stays.
        const auto holder = ObjectTree::MakeLoose("");
        const auto& classes = ClassesOf(*ObjectTree::Attach(*holder, type));
        takers.insert(classes.begin(), classes.end());
        for (const FieldLayout::Part& part : type.fields().parts)
            if (const auto declared = part.type.isObject ? nullptr : *part.type.type) open.push_back(&declared());
    }
    return takers;
}

void ForgetTemplates() {
    Templates().clear();
    // Lets the same warnings be given again when templates are next built. The registry stays, as
    // classes register only at the start.
    Told().clear();
}

void BuildParts(Component& component) {
    const bool wasEmpty = component.Object()->ChildCount() == 0;
    Builder builder(Form::Full);
    builder.Build(component, {});
    // Arranged only if all children are new; otherwise children that were there before would be
    // moved as well.
    if (wasEmpty && component.Object()->ChildCount() > 0) builder.Arrange(*component.Object());
    builder.Wake(component);
}

SceneObject* detail::BuildObject(const ComponentType& root, SceneObject* parent, Form form) {
    const std::string_view name = root.name;
    // A type name such as "engine::Shop" gives "Shop" for the object and its data. The tree is
    // built loose, so its Builder has nothing to wake; WakeAll does that below, after the object
    // has entered the scene.
    SceneObject* made = ObjectTree::Enter(
        Build(name.substr(name.rfind(':') + 1), root, {}, false, form), parent, &World::Get().ActiveScene());
    ObjectTree::WakeAll(*made);
    return made;
}

}  // namespace engine
