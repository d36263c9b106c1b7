// Lays out what nobody drew: rows below one another, headings on top, buttons at the bottom, and the room that is left
// for lists. It goes by what a thing is and what its name says, as whoever looks at the screen does.

#include <algorithm>
#include <cmath>

#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Dressing.h"
#include "engine/Media.h"
#include "engine/ObjectTree.h"
#include "engine/Physics.h"
#include "engine/Strings.h"
#include "engine/TemplateBuilder.h"
#include "engine/Theme.h"

namespace engine {

namespace {

constexpr float Gap = Theme::Gap, WidestPanel = 656;
/// The widest of the screens that the game is played on shows so little; on others the lists grow.
constexpr Vec2 LeastScreen{720, 960};
constexpr float LeastGrowing = 120;
const int plainFontSize = Text().fontSize;

bool Says(std::string_view name, std::initializer_list<std::string_view> words) {
    const std::string lower = ToLower(name);
    return std::ranges::any_of(words, [&](std::string_view word) { return lower.find(word) != lower.npos; });
}

/// "levelBg" lies behind and "levelMask" before "level": the name without its last part, empty when it is no such
/// thing.
std::string WhatItIsFor(std::string_view name, std::initializer_list<std::string_view> endings) {
    const std::string lower = ToLower(name);
    for (const std::string_view ending : endings)
        if (lower.ends_with(ending)) return lower.substr(0, lower.size() - ending.size()) + '*';
    return "";
}
std::string WhatItLiesBehind(std::string_view name) {
    return WhatItIsFor(name, {"background", "base", "bg", "bgimage"});
}
std::string WhatItLiesBefore(std::string_view name) { return WhatItIsFor(name, {"frame", "mask", "cover"}); }

bool StandsInSpace(const SceneObject& object) {
    const bool isPutThere = !object.IsRect() && object.LocalPosition() != Vec3(0);
    return isPutThere || object.Get<Collider>() || object.Get<Body>() || object.Get<Renderer>() || object.Get<Camera>();
}

/// What has something flat on it or below it is flat, but for things that stand in space.
bool FindFlat(SceneObject& object) {
    bool isFlat =
        object.IsRect() ||
        std::ranges::any_of(object.Components(), [](const auto& component) { return component->Type().bareSize; });
    for (std::size_t i = 0; i < object.ChildCount(); ++i) isFlat |= FindFlat(*object.Child(i));
    isFlat = isFlat && !StandsInSpace(object);
    if (isFlat) object.Place();
    return isFlat;
}

bool Covers(const SceneObject& object) { return object.Place().anchorMax != object.Place().anchorMin; }

/// A picture of words or of an amount is as large as what it shows usually needs.
Vec2 TextSize(const SceneObject& object) {
    const std::string& name = object.Name();
    if (Says(name, {"title", "headline"})) return {560, 44};
    if (Says(name, {"message", "desc", "detail", "explain", "comment", "caution", "warning", "body", "notice"}))
        return {560, 72};
    if (Says(name, {"num", "count", "level", "lv", "value", "amount", "percent"})) return {120, 32};
    return Text::BareSize;
}
Vec2 ImageSize(const SceneObject& object) {
    const std::string& name = object.Name();
    if (Says(name, {"gauge", "line", "separator"})) return {400, 16};
    if (Says(name, {"banner"})) return {600, 160};
    if (Says(name, {"mark", "badge", "arrow", "star", "lock"})) return {40, 40};
    if (Says(name, {"icon"})) return {72, 72};
    return Graphic::BareSize;
}

Vec2 BareSize(const SceneObject& object) {
    // A control's picture is as large as the control.
    if (const auto* control = object.Get<Selectable>(); control && control->Type().bareSize)
        return *control->Type().bareSize;
    Vec2 size{0, 0};
    for (const auto& component : object.Components()) {
        const Vec2* bare = component->Type().bareSize;
        if (!bare) continue;
        const bool isPlain = *bare == Graphic::BareSize && dynamic_cast<const Graphic*>(component.get());
        size = glm::max(size, dynamic_cast<const Text*>(component.get()) ? TextSize(object)
                              : isPlain                                  ? ImageSize(object)
                                                                         : *bare);
    }
    return size;
}

struct Cell {
    SceneObject* object;
    Vec2 size;
    bool grows = false;              // takes the room that is left
    std::vector<SceneObject*> with;  // what lies behind or before it, as large as it
};
struct Row {
    std::vector<Cell> cells;
    Vec2 size{0, 0};
    bool grows = false;
};

Vec2 SizeOf(const std::vector<Row>& rows) {
    Vec2 size{0, rows.empty() ? 0 : -Gap};
    for (const Row& row : rows) size = Vec2(std::max(size.x, row.size.x), size.y + row.size.y + Gap);
    return size;
}

std::vector<Row> MakeRows(const std::vector<Cell>& cells, float width) {
    std::vector<Row> rows;
    bool isClosed = true;
    for (const Cell& cell : cells) {
        const bool isAlone = cell.grows || Says(cell.object->Name(), {"title"});
        if (isClosed || isAlone || rows.back().size.x + Gap + cell.size.x > width) rows.emplace_back();
        Row& row = rows.back();
        row.size = {row.size.x + cell.size.x + (row.cells.empty() ? 0 : Gap), std::max(row.size.y, cell.size.y)};
        row.cells.push_back(cell);
        row.grows = cell.grows;
        isClosed = isAlone;
    }
    return rows;
}

/// Texts stay as large as they are; whoever draws them makes them fit.
void Shrink(SceneObject& object, float factor) {
    if (!object.IsRect()) return;
    object.SetSizeDelta(object.SizeDelta() * factor);
    object.SetAnchoredPosition(object.AnchoredPosition() * factor);
    for (std::size_t i = 0; i < object.ChildCount(); ++i) Shrink(*object.Child(i), factor);
}

class Arranger {
public:
    explicit Arranger(const SaidPlaces& said) : said(said) {}

    /// Places all below it and gives the size that it needs. `room`: what it has, or could have at most.
    Vec2 Arrange(SceneObject& object, Vec2 room) {
        const SaidPlace own = Said(object);
        const bool isFixed = Covers(object) || own.hasSize;
        if (own.hasSize) room = object.SizeDelta();
        room -= Vec2(own.margins.x + own.margins.y, own.margins.z + own.margins.w);

        if (const auto* scroll = object.Get<ScrollRect>()) PlaceContent(*scroll), PlaceBars(*scroll);
        Dress(object);
        LeaveToFingers(object);
        const auto* group = object.Get<LayoutGroup>();
        if (group || object.Get<ScrollRect>()) {  // they place what they hold themselves
            for (std::size_t i = 0; i < object.ChildCount(); ++i) Arrange(*object.Child(i), room);
            const Vec2 size = group ? group->PreferredSize() : Vec2(0);
            if (!isFixed) object.SetSizeDelta(glm::max(BareSize(object), size));
            return object.SizeDelta();
        }
        std::vector<Cell> cells, buttons;
        Collect(object, room, isFixed, cells, buttons);
        if (isFixed) {
            Fill(room, own.margins, cells, buttons);
            return object.SizeDelta();
        }
        cells.insert(cells.end(), buttons.begin(), buttons.end());
        const Vec2 size = glm::max(BareSize(object), Pack(cells, room.x));
        object.SetSizeDelta(size);
        return size;
    }

private:
    SaidPlace Said(const SceneObject& object) const {
        const auto found = said.find(&object);
        return found == said.end() ? SaidPlace() : found->second;
    }

    /// What is to be laid out in rows; all else has its place already or gets it here.
    void Collect(SceneObject& object, Vec2 room, bool isFixed, std::vector<Cell>& cells, std::vector<Cell>& buttons) {
        const bool isControl = object.Get<Selectable>() != nullptr;
        std::vector<SceneObject*> layers, windows, closable, grounds;
        for (std::size_t i = 0; i < object.ChildCount(); ++i) {
            SceneObject& child = *object.Child(i);
            const bool isHolder = !child.IsRect();
            if (isHolder && StandsInSpace(child)) continue;
            child.Place();
            const SaidPlace place = Said(child);
            if (isControl && !place.hasPlace && !place.hasSize && LiesOnAll(child, object)) child.Stretch();
            const bool isLeaf = child.ChildCount() == 0;
            if (isLeaf && !place.hasPlace && !place.hasSize && !Covers(child)) {
                if (isHolder && !IsSection(child)) child.Stretch();
                else if (child.Get<Image>() &&
                         !(WhatItLiesBehind(child.Name()) + WhatItLiesBefore(child.Name())).empty()) {
                    layers.push_back(&child);
                    LeaveToFingers(child);
                    continue;
                }
            }
            Vec2 size = Arrange(child, Covers(child) ? room : glm::min(room, Vec2(WidestPanel, room.y)));
            if (isLeaf && Covers(child) && child.Get<Graphic>() && !WhatItLiesBehind(child.Name()).empty())
                grounds.push_back(&child);
            const bool canBeClosed = CanBeClosed(child);
            if (canBeClosed) closable.push_back(&child);
            if (Covers(child) || place.hasPlace) continue;
            if (isFixed && !isLeaf && (canBeClosed || Says(child.Name(), {"window", "dialog", "popup"}))) {
                windows.push_back(&child);
                continue;
            }
            if (isHolder && isLeaf && !place.hasSize) child.SetSizeDelta(size = HolderSize(child));
            const bool grows = isFixed && !place.hasSize && (place.grows || (isHolder && isLeaf && size.x > 200));
            const bool isButton = child.Get<Button>() && !place.hasSize;
            (isButton ? buttons : cells).push_back({&child, size, grows});
        }
        for (SceneObject* ground : grounds) ground->SetAsFirstSibling();
        for (SceneObject* layer : layers) PutWith(*layer, cells);
        for (SceneObject* window : windows) MakeWindow(*window, !cells.empty() || !buttons.empty());
        for (SceneObject* window : closable) MakeGround(*window, true);
        // A heading stands above what it heads.
        std::ranges::stable_partition(
            cells, [](const Cell& cell) { return ToLower(cell.object->Name()).starts_with("title"); });
    }

    /// A control's label and mark; a button may also hold other things, side by side.
    static bool LiesOnAll(const SceneObject& part, const SceneObject& control) {
        return control.ChildCount() == 1 || !control.Get<Button>() || part.Name() == "buttonText";
    }

    /// What a heading or a gauge looks like.
    static void Dress(SceneObject& object) {
        if (auto* text = object.Get<Text>(); text && text->fontSize == plainFontSize && Says(object.Name(), {"title"}))
            text->fontSize = ToLower(object.Name()).starts_with("title") ? 34 : 28;
        auto* image = object.Get<Image>();
        if (!image || image->type != Image::Type::Simple || image->GetColor() != White) return;
        const std::string name = ToLower(object.Name());
        if (name.ends_with("gauge") || name.ends_with("bar")) image->type = Image::Type::Filled;
        else if (name.ends_with("mask") && !image->GetSprite()) image->SetColor({0, 0, 0, 0.4f});
    }

    /// Pictures and texts take no finger from what lies behind them. Grounds do, and what holds others, and all that
    /// listens.
    void LeaveToFingers(SceneObject& object) const {
        auto* graphic = object.Get<Graphic>();
        const bool isGround = !WhatItLiesBehind(object.Name()).empty() || Says(object.Name(), {"mask"});
        if (graphic && object.ChildCount() == 0 && !isGround && !Said(object).hasFinger) graphic->takesPointer = false;
    }

    /// What can be closed lies over something else.
    static bool CanBeClosed(const SceneObject& object) {
        for (std::size_t i = 0; i < object.ChildCount(); ++i)
            if (object.Child(i)->Get<Button>() && Says(object.Child(i)->Name(), {"close"})) return true;
        return false;
    }

    /// It opens over the rest, in the middle.
    void MakeWindow(SceneObject& object, bool isOverOthers) const {
        object.SetAsLastSibling();
        MakeGround(object, isOverOthers);
    }
    /// So that it can be read, and nothing behind it is pressed by mistake.
    void MakeGround(SceneObject& object, bool isOverOthers) const {
        if (object.GetScene()) return;
        if (!object.Get<Graphic>()) ObjectTree::Attach(object, TypeOf<Image>());
        if (isOverOthers && !Said(object).blocksNothing && !object.GetInParents<Backdrop>())
            ObjectTree::Attach(object, TypeOf<Backdrop>());
    }

    /// An empty object that something is put into later; others only hold what covers all.
    static bool IsSection(const SceneObject& object) {
        return !Says(object.Name(), {"dialog", "scrollmask", "effect", "fx", "canvas", "model", "popup", "window"});
    }
    static Vec2 HolderSize(const SceneObject& object) {
        if (Says(object.Name(), {"icon", "badge", "mark"})) return {100, 100};
        if (Says(object.Name(), {"position", "pos", "point"})) return {10, 10};
        return {400, 100};
    }

    /// Behind or before the thing whose name it carries, or else all of its parent.
    static void PutWith(SceneObject& layer, std::vector<Cell>& cells) {
        std::string what = WhatItLiesBehind(layer.Name());
        if (!what.empty()) layer.SetAsFirstSibling();
        else what = WhatItLiesBefore(layer.Name());
        what.pop_back();
        if (!what.empty())
            for (Cell& cell : cells)
                if (ToLower(cell.object->Name()).starts_with(what)) return cell.with.push_back(&layer);
        layer.Stretch();
    }

    /// As many rows as make a panel that is wider than high.
    Vec2 Pack(const std::vector<Cell>& cells, float most) {
        if (cells.empty()) return {0, 0};
        float area = 0, width = 0;
        for (const Cell& cell : cells) {
            area += (cell.size.x + Gap) * (cell.size.y + Gap);
            width = std::max(width, cell.size.x);
        }
        const auto rows = MakeRows(cells, std::max(width, std::min(std::sqrt(area * 2.5f), most - 2 * Gap)));
        const Vec2 size = SizeOf(rows);
        float top = size.y / 2;
        for (const Row& row : rows) {
            PutRow(row, 0, top, 0.5f, 0.5f);
            top -= row.size.y + Gap;
        }
        return size + 2 * Gap;
    }

    /// Over the whole of an object whose size is given. Each edge hangs at a part of its height, so that it also holds
    /// on higher screens.
    void Fill(Vec2 room, Vec4 margins, const std::vector<Cell>& cells, const std::vector<Cell>& buttons) {
        // What doesn't fit gets smaller, and then more of it stands side by side.
        std::vector<Row> rows;
        float fixed = 0, growing = 0, factor = 1;
        for (;; factor *= 0.9f) {
            rows = MakeRows(cells, (room.x - 2 * Gap) / factor);
            const auto last = MakeRows(buttons, (room.x - 2 * Gap) / factor);
            if (!rows.empty() && !last.empty() && std::ranges::none_of(rows, &Row::grows))
                rows.push_back({{}, {0, 0}, true});
            rows.insert(rows.end(), last.begin(), last.end());
            if (rows.empty()) return;
            growing = static_cast<float>(std::ranges::count_if(rows, &Row::grows));
            fixed = Gap;
            for (const Row& row : rows) fixed += Gap + (row.grows ? 0 : row.size.y * factor);
            if (fixed + growing * LeastGrowing * factor <= room.y || factor < 0.2f) break;
        }
        for (Row& row : rows) {
            if (factor == 1) break;
            row.size = {0, row.size.y * factor};
            for (Cell& cell : row.cells) {
                row.size.x += (row.size.x > 0 ? Gap : 0) + (cell.size.x *= factor);
                cell.size.y *= factor;
                if (!cell.grows) Shrink(*cell.object, factor);
            }
        }
        // From here down, as a part of the height and so many units besides.
        float part = 1, top = -margins.z - Gap;
        if (growing == 0) part = 0.5f, top = (margins.w - margins.z + fixed) / 2 - Gap;
        const float step = growing > 0 ? 1 / growing : 0, rest = (fixed + margins.z + margins.w) * step;
        const float middle = (margins.x - margins.y) / 2;
        for (const Row& row : rows) {
            if (!row.grows) {
                PutRow(row, middle, top, part, part);
                top -= row.size.y + Gap;
                continue;
            }
            const float nextPart = part - step, nextTop = top + rest;
            for (const Cell& cell : row.cells) {
                RectPlace& place = cell.object->Place();
                place.anchorMin = {0, nextPart};
                place.anchorMax = {1, part};
                cell.object->SetOffsetMin({margins.x + Gap, nextTop});
                cell.object->SetOffsetMax({-margins.y - Gap, top});
            }
            part = nextPart;
            top = nextTop - Gap;
        }
    }

    static void PutRow(const Row& row, float middle, float top, float partMin, float partMax) {
        float left = middle - row.size.x / 2;
        for (const Cell& cell : row.cells) {
            std::vector<SceneObject*> all = cell.with;
            all.push_back(cell.object);
            for (SceneObject* object : all) {
                RectPlace& place = object->Place();
                place.anchorMin = {0.5f, partMin};
                place.anchorMax = {0.5f, partMax};
                place.sizeDelta = cell.size;
                place.anchoredPosition = Vec2(left, top - row.size.y / 2) + Vec2(cell.size.x, 0) * place.pivot +
                                         Vec2(0, cell.size.y) * (place.pivot - 0.5f);
            }
            left += cell.size.x + Gap;
        }
    }

    /// A view shows its content from the start, which hangs there and grows away from it.
    void PlaceContent(const ScrollRect& scroll) const {
        if (scroll.viewport && !Said(*scroll.viewport).hasPlace && !Said(*scroll.viewport).hasSize)
            scroll.viewport->Stretch();
        if (!scroll.content || !scroll.viewport || scroll.content->Parent() != scroll.viewport) return;
        RectPlace& place = scroll.content->Place();
        const Vec2 size = Said(*scroll.content).hasSize ? place.sizeDelta : scroll.BareSize;
        if (scroll.vertical) place = {{0, 1}, {1, 1}, {0.5f, 1}, {0, 0}, {0, size.y}};
        else place = {{0, 0}, {0, 1}, {0, 0.5f}, {0, 0}, {size.x, 0}};
    }

    /// A bar lies at the end of its view, and shows how far the list goes. Fingers move the list itself.
    void PlaceBars(const ScrollRect& scroll) const {
        constexpr float width = 10;
        const auto put = [&](const Scrollbar* bar, bool isUsed, const RectPlace& place) {
            if (!bar || bar->Object()->GetScene()) return;
            if (!isUsed) bar->Object()->SetActive(false);
            if (!Said(*bar->Object()).hasPlace) bar->Object()->Place() = place;
            ObjectTree::Attach(*bar->Object(), TypeOf<CanvasGroup>());
            bar->Object()->Get<CanvasGroup>()->blocksPointer = false;
        };
        put(scroll.verticalScrollbar, scroll.vertical, {{1, 0}, {1, 1}, {1, 0.5f}, {0, 0}, {width, 0}});
        put(scroll.horizontalScrollbar, scroll.horizontal, {{0, 0}, {1, 0}, {0.5f, 0}, {0, 0}, {0, width}});
    }

    const SaidPlaces& said;
};

}  // namespace

void ArrangeTemplate(SceneObject& root, const SaidPlaces& said, bool fillsScreen) {
    if (!FindFlat(root)) return;
    if (fillsScreen) root.Stretch();
    const Vec2 size = Arranger(said).Arrange(root, LeastScreen);
    if (const float factor = std::min(LeastScreen.x / size.x, LeastScreen.y / size.y); factor < 1 && !Covers(root))
        Shrink(root, factor);
}

}  // namespace engine
