/*
 * Lets a component draw its controls by plain calls in each frame, while real scene objects stand
 * behind them from frame to frame. DrawGui opens a root sheet and runs the component's hook; each
 * control call asks the innermost level for room and takes over a matching child of the sheet, or
 * makes one. Scopes push levels and, when they end, charge the room they used to the level around
 * them. Children that no call asked for are destroyed at the end of their sheet, and EndGui
 * removes the roots of components that were not drawn in this frame. Levels and sheets live only
 * during one DrawGui, drawings longer.
 */
#include "engine/Gui.h"

#include <algorithm>
#include <deque>
#include <numeric>

#include "engine/Canvas.h"
#include "engine/FrameParts.h"
#include "engine/Translated.h"
#include "engine/World.h"

namespace engine {

namespace {

/// What a control remembers from one frame to the next.
template <class Control>
class Clicked : public Control {
public:
    // Clicks arrive between two draws, so the click is kept here until the next draw takes it and
    // sets it back.
    bool isClicked = false;
    // Does not call the handler of the base class: Gui::Toggle changes the caller's value itself.
    void OnPointerClick(PointerEvent& event) {
        isClicked = isClicked || (event.button == 0 && this->IsActiveAndEnabled() && this->IsInteractable());
    }
};
using GuiButton = Clicked<Button>;
using GuiToggle = Clicked<Toggle>;
class GuiDropDown : public GuiButton {
public:
    bool isOpen = false;
    // How far its list of lines is scrolled. It lives here because the list refers to it while it
    // is drawn, and the next draw needs it again.
    Vec2 position{0, 0};
};
class GuiField : public InputField {
public:
    std::string known;  // to both it and its caller
};
class GuiList : public ScrollRect {
public:
    // NaN equals nothing, itself included, so the first draw takes the caller's position and not
    // that of the new content.
    Vec2 known{NAN, NAN};  // how far it was scrolled
};
// A type of its own, as is GuiLabel, so that Element does not take another Image or Text for one
// of these.
class GuiBox : public Image {};
class GuiLabel : public Text {};

constexpr float BarWidth = 10;  // of a list

/// An object whose children are controls, in the order of the calls.
struct Sheet {
    SceneObject* object;
    // Children before this index are already used in this draw; those from it on are still free to
    // be matched.
    std::size_t next = 0;
};

// A stretch of a sheet that is being filled. Left and top count from the sheet's upper left
// corner, with y downwards.
struct Level {
    enum class Kind { Column, Row, List } kind;
    Sheet* sheet;
    float left, top, width;
    std::vector<float> shares;  // of a row's cells; they add up to 1
    float used = 0;             // downwards
    std::size_t cell = 0;
    float cellLeft = 0, tallest = 0;
    bool isEnabled = true;
    float shownFrom = -INFINITY, shownTo = INFINITY;  // what lies outside needs no element
    GuiList* list = nullptr;
    // The caller's variable, which must outlive the scope: the end of the list reads it to place
    // the content.
    Vec2* position = nullptr;
    float height = 0;       // of the list's view
    bool takesRoom = true;  // of the level around it
};

/// What one component draws.
struct Drawing {
    Ref<Component> component;
    Ref<SceneObject> root;
    std::uint64_t drawnIn = 0;
};
std::vector<Drawing> drawings;

// A deque, because adding at its end leaves pointers to its elements valid.
std::deque<Sheet> sheets;  // levels point to them
std::vector<Level> levels;

// The reference holds only until the next level is pushed or popped, since the vector may move its
// elements.
Level& Current() {
    if (levels.empty()) throw std::logic_error("controls are drawn in OnGui only");
    return levels.back();
}

/// Upper left and width of what comes next.
struct Room {
    float left, top, width;
};
// Only looks; Take moves on. In a row 310 wide with two equal cells, and supposing a Gap of 10,
// each cell is (310 - 10) * 0.5 = 150 wide and the second starts at 160.
Room NextRoom() {
    const Level& level = Current();
    Room room{level.left, level.top + level.used, level.width};
    if (level.kind == Level::Kind::Row) {
        const float gaps = Gui::Gap * static_cast<float>(level.shares.size() - 1);
        room.left += level.cellLeft;
        room.width = (level.width - gaps) * level.shares[level.cell];
    }
    return room;
}

// In a row this uses up one cell. After the last cell the row starts a new line below its tallest
// one, so more controls than cells wrap: heights of 20 and 30 move the next line down by 30 and a
// Gap.
void Take(float height) {
    Level& level = Current();
    if (level.kind != Level::Kind::Row) {
        level.used += height + Gui::Gap;
        return;
    }
    // The width must be read before the cell is counted up, as it is that of the cell being left.
    level.cellLeft += NextRoom().width + Gui::Gap;
    level.tallest = std::max(level.tallest, height);
    if (++level.cell < level.shares.size()) return;
    level.used += level.tallest + Gui::Gap;
    level.cell = 0;
    level.cellLeft = level.tallest = 0;
}

// Fixes the object to its parent's upper left corner. Sheets count y downwards and anchored
// positions upwards, hence the minus: y 50 becomes -50.
void PutAt(SceneObject& object, Rect place) {
    RectPlace& rect = object.Place();
    rect.anchorMin = rect.anchorMax = rect.pivot = {0, 1};
    rect.anchoredPosition = {place.x, -place.y};
    rect.sizeDelta = place.Size();
}

/// The element of this place. One of its kind that stands further on moves up: what was before it is gone.
template <class T>
T* Element(Sheet& sheet, std::string_view name, Rect place) {
    constexpr bool isNamed = std::is_same_v<T, GuiField> || std::is_same_v<T, GuiList> ||
                             std::is_same_v<T, GuiDropDown>;  // they have a state of their own
    T* element = nullptr;
    for (std::size_t i = sheet.next; i < sheet.object->ChildCount() && !element; ++i) {
        SceneObject* child = sheet.object->Child(i);
        // Controls with a state are matched by name too, so that one field never takes over
        // another's text. Two of the same name are told apart by their order. The other kinds are
        // matched by type alone and renamed below.
        if (isNamed && child->Name() != name) continue;
        element = child->Get<T>();
        if (element && i != sheet.next) child->SetSiblingIndex(static_cast<int>(sheet.next));
    }
    if (!element) {
        SceneObject* object = SceneObject::Make(std::string(name), sheet.object);
        PutAt(*object, place);
        element = object->Add<T>();
        object->SetSiblingIndex(static_cast<int>(sheet.next));
    }
    ++sheet.next;
    if (element->Object()->Name() != name) element->Object()->SetName(std::string(name));
    PutAt(*element->Object(), place);
    return element;
}

/// A text such as "name : value" is put together of words that are translated by themselves.
std::string InPlayersLanguage(std::string_view text) {
    constexpr std::string_view colon = " : ";
    const std::size_t end = std::min(text.find(colon), text.size());
    const std::string first = Translated(std::string(text.substr(0, end)).c_str());
    return end == text.size() ? first : first + std::string(colon) + InPlayersLanguage(text.substr(end + colon.size()));
}

void Write(SceneObject& object, std::string_view words, TextAlign align = TextAlign::MiddleCenter) {
    SceneObject* child = object.Find("Text");
    if (!child) {
        child = SceneObject::Make("Text", &object);
        child->Add<Text>()->fontSize = Gui::FontSize;
        child->Stretch();
        child->SetOffsetMin({4, 0}), child->SetOffsetMax({-4, 0});
    }
    auto* text = child->Get<Text>();
    text->SetText(words);
    text->align = align;
}

/// None where nobody would see it.
template <class T>
T* Control(std::string_view name, float height) {
    const Level& level = Current();
    const Room room = NextRoom();
    Take(height);
    if (room.top + height < level.shownFrom || room.top > level.shownTo) return nullptr;
    T* control = Element<T>(*level.sheet, name, {room.left, room.top, room.width, height});
    if constexpr (std::is_base_of_v<Selectable, T>) control->SetInteractable(level.isEnabled);
    return control;
}

// Relies on DestroyNow taking the child out of its parent at once; otherwise the loop would not
// end.
void DropUnused(Sheet& sheet) {
    while (sheet.object->ChildCount() > sheet.next) DestroyNow(sheet.object->Child(sheet.next));
}

// Starts a level in the next free room but does not take that room: the height is known only when
// the scope ends, and ~Scope takes it then.
Level Inner(Level::Kind kind) {
    const Level& outer = Current();
    const Room room = NextRoom();
    Level level{kind, outer.sheet, room.left, room.top, room.width, {}};
    level.isEnabled = outer.isEnabled;
    level.shownFrom = outer.shownFrom, level.shownTo = outer.shownTo;
    return level;
}

void Begin(Drawing& drawing) {
    const std::string_view name = drawing.component->Type().name;
    if (!drawing.root) {
        // The class name without its namespaces: "game::Shop" gives "Shop". Without a colon, rfind
        // gives npos, which plus 1 is 0, so the whole name stays.
        drawing.root = SceneObject::Make(std::string(name.substr(name.rfind(':') + 1)));
        drawing.root->Place();
    }
    drawing.root->Stretch();
    drawing.drawnIn = Clock::Get().FrameCount();
    sheets.push_back({drawing.root});
    Level level{Level::Kind::Column, &sheets.back(), 0, 0, Gui::Size().x, {}};
    levels.push_back(level);
}

}  // namespace

// The component must have the gui hook, as it is called unchecked.
void DrawGui(Component* component) {
    auto drawing = std::ranges::find_if(drawings, [&](const Drawing& one) { return one.component.Get() == component; });
    if (drawing == drawings.end()) drawing = drawings.insert(drawing, {component});
    // A destructor does the cleaning so that it also happens when the hook throws. Only the root
    // sheet is left to it, since lists clear their own sheets in ~Scope.
    struct End {
        ~End() {
            if (!sheets.empty()) DropUnused(sheets.front());
            levels.clear(), sheets.clear();
        }
    } end;
    Begin(*drawing);
    component->Type().gui(component);
}

// Must run in the same frame as the DrawGui calls and after all of them, because a drawing with
// another frame number counts as given up.
void EndGui() {
    std::erase_if(drawings, [](const Drawing& drawing) {
        const bool isOver = drawing.drawnIn != Clock::Get().FrameCount();
        if (isOver && drawing.root) DestroyNow(drawing.root.Get());
        return isOver;
    });
}

// In layout units: 1080 pixels at a scale of 2 are 540.
Vec2 Gui::Size() { return Screen::Area().Size() / Screen::UnitScale(); }

// --- scopes

Gui::Area::Area(Rect place) {
    Level level = Inner(Level::Kind::Column);
    level.left = place.x, level.top = place.y, level.width = place.width;
    level.takesRoom = false;
    levels.push_back(level);
}

Gui::Row::Row(int cells) : Row(std::vector<float>(static_cast<std::size_t>(std::max(cells, 1)), 1.0f)) {}

// Shares are relative: {1, 3} becomes 0.25 and 0.75. They must not be empty, and their sum must be
// above zero.
Gui::Row::Row(std::vector<float> shares) {
    Level level = Inner(Level::Kind::Row);
    const float all = std::accumulate(shares.begin(), shares.end(), 0.0f);
    for (float& share : shares) share /= all;
    level.shares = std::move(shares);
    levels.push_back(std::move(level));
}

// Inside a row, a column lets several controls stand in one cell.
Gui::Column::Column() { levels.push_back(Inner(Level::Kind::Column)); }

// Can only switch off further: Enabled(true) within Enabled(false) stays off. It must end on the
// level where it began, since the destructor writes to the innermost one.
Gui::Enabled::Enabled(bool isEnabled) : before(Current().isEnabled) { levels.back().isEnabled = before && isEnabled; }
Gui::Enabled::~Enabled() {
    if (!levels.empty()) levels.back().isEnabled = before;
}

Gui::ScrollList::ScrollList(std::string_view name, float height, Vec2& position) {
    Level level = Inner(Level::Kind::List);
    level.position = &position;
    level.height = height;
    level.list = Element<GuiList>(*level.sheet, name, {level.left, level.top, level.width, height});
    level.list->viewport->Stretch();
    if (level.list->horizontalScrollbar) level.list->horizontalScrollbar->Object()->SetActive(false);
    if (level.list->verticalScrollbar)
        PutAt(*level.list->verticalScrollbar->Object(), {level.width - BarWidth, 0, BarWidth, height});
    // An unchanged position means that the caller did not move the list, so the player's scrolling
    // is taken over; a changed one wins over the scrolling. Content at (0, 120) gives position (0,
    // 120); x has its sign turned, as PutAt turns only y.
    if (position == level.list->known) position = Vec2(-1, 1) * level.list->content->AnchoredPosition();
    level.list->known = position;
    // The content is a sheet of its own, so from here on places count from its corner and scroll
    // along with it.
    sheets.push_back({level.list->content});
    level.sheet = &sheets.back();
    level.left = level.top = Gap;
    level.width -= 2 * Gap + BarWidth;
    // In the content's coordinates: scrolled by 200 with a height of 300, only controls touching
    // 200 to 500 are made.
    level.shownFrom = position.y, level.shownTo = position.y + height;
    levels.push_back(level);
}

Gui::Scope::~Scope() {
    // The lowest level belongs to DrawGui and is not popped here.
    if (levels.size() < 2) return;
    Level level = std::move(levels.back());
    // Popped before any Take, so that the room is charged to the level around it.
    levels.pop_back();
    // A row that ended before its last cell has not yet counted its open line.
    if (level.kind == Level::Kind::Row && level.cell > 0) level.used += level.tallest + Gap;
    if (level.kind == Level::Kind::List) {
        DropUnused(*level.sheet);
        // Adding 2 * Gap undoes the inset of the controls, and the Gap in the height is the one
        // above the first control. The outer level is charged the height of the view, however long
        // the content is.
        PutAt(*level.list->content, {-level.position->x, -level.position->y, level.width + 2 * Gap, level.used + Gap});
        Take(level.height);
    } else if (level.takesRoom && level.used > 0) {
        // Take adds a Gap again, so the one after the last control comes off. An empty scope takes
        // nothing, and in a row the next control then gets its cell.
        Take(level.used - Gap);
    }
}

// --- controls

void Gui::Box(Rect place, std::string_view typed) {
    const std::string text = InPlayersLanguage(typed);
    static const SpritePtr paper = std::make_shared<Sprite>("#E8ECF0FF");
    auto* box = Element<GuiBox>(*Current().sheet, text.empty() ? "Box" : text, place);
    box->SetSprite(paper);
    Write(*box->Object(), text, TextAlign::UpperCenter);
}

bool Gui::Button(std::string_view typed, float height) {
    const std::string text = InPlayersLanguage(typed);
    auto* button = Control<GuiButton>(text, height);
    if (!button) return false;
    Write(*button->Object(), text);
    // Reading the click also clears it, so one click gives true in a single draw.
    return std::exchange(button->isClicked, false);
}

bool Gui::RepeatButton(std::string_view typed, float height) {
    const std::string text = InPlayersLanguage(typed);
    auto* button = Control<GuiButton>(text, height);
    if (!button) return false;
    Write(*button->Object(), text);
    // True in each draw while the button is held down, unlike Button, which waits for the click.
    return button->State() == SelectionState::Pressed;
}

bool Gui::Toggle(std::string_view typed, bool& isOn) {
    const std::string text = InPlayersLanguage(typed);
    auto* toggle = Control<GuiToggle>(text, ButtonHeight);
    if (!toggle) return false;
    const bool isChanged = std::exchange(toggle->isClicked, false);
    if (isChanged) isOn = !isOn;
    // The caller's variable decides what is shown, so a change made elsewhere appears at the next
    // draw.
    toggle->SetIsOnQuietly(isOn);
    if (toggle->graphic) toggle->graphic->Object()->SetActive(false);  // the frame tells
    Write(*toggle->Object(), text);
    return isChanged;
}

void Gui::Label(std::string_view typed, int fontSize) {
    const std::string text = InPlayersLanguage(typed);
    // Its lines depend on the width, so it is measured before it is placed.
    static engine::Text& measure = *new engine::Text;
    const float size = static_cast<float>(fontSize);
    measure.text = text, measure.fontSize = fontSize;
    // An empty text still counts as one line. Three lines at size 20 take 3 * 20 * 1.2 = 72.
    const float lines = static_cast<float>(std::max<std::size_t>(measure.Lines(NextRoom().width).size(), 1));
    auto* label = Control<GuiLabel>("Label", lines * size * 1.2f);
    if (!label) return;
    label->fontSize = fontSize;
    label->align = TextAlign::MiddleLeft;
    label->SetText(text);
}

bool Gui::TextField(std::string_view name, std::string& text) {
    auto* field = Control<GuiField>(name, ButtonHeight);
    if (!field) return false;
    for (engine::Text* words : {field->textComponent.Get(), field->placeholder.Get()}) {
        words->Object()->Stretch();
        words->Object()->SetOffsetMin({6, 0});
        words->fontSize = FontSize, words->align = TextAlign::MiddleLeft;
    }
    field->placeholder->SetText(name);
    // The caller's own change counts more than what was typed meanwhile.
    if (text != field->known) field->SetText(text);
    // Compared before the next line makes them equal. If both knew "ab" and the player typed
    // "abc", the caller gets "abc" and true; if the caller set "x" instead, the field takes it
    // over.
    const bool isChanged = field->GetText() != text;
    text = field->known = field->GetText();
    return isChanged;
}

// In a row this leaves one cell empty, whatever the length; elsewhere a Gap is added to the
// length.
void Gui::Space(float length) { Take(length); }

int Gui::Choice(std::span<const std::string> lines, float height) {
    int pressed = -1;
    // Goes on after a press, because lines not drawn would lose their elements. Gives -1 when none
    // was pressed.
    for (std::size_t i = 0; i < lines.size(); ++i)
        if (Button(lines[i], height)) pressed = static_cast<int>(i);
    return pressed;
}

// True only when the choice became another one; picking the same line again just closes the list.
// A choice outside the lines, such as -1, shows the name instead.
bool Gui::DropDown(std::string_view name, std::span<const std::string> lines, int& chosen) {
    auto* button = Control<GuiDropDown>(name, ButtonHeight);
    if (!button) return false;
    const bool isKnown = chosen >= 0 && static_cast<std::size_t>(chosen) < lines.size();
    Write(*button->Object(), (isKnown ? lines[static_cast<std::size_t>(chosen)] : std::string(name)) + " ▼");
    if (std::exchange(button->isClicked, false)) button->isOpen = !button->isOpen;
    if (!button->isOpen) return false;
    // The open list takes the next room, so it pushes down what follows instead of covering it. It
    // is ten buttons high, however many lines there are.
    const ScrollList list(std::string(name) + " lines", 10 * (ButtonHeight + Gap), button->position);
    const int line = Choice(lines);
    if (line < 0) return false;
    button->isOpen = false;
    return std::exchange(chosen, line) != line;
}

}  // namespace engine
