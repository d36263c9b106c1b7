#pragma once
// Everything flat: what is drawn on a canvas, what can be pressed, and in what order the pointer tells it.
// A class with a BareSize stands on a canvas; a template gives it that size where nothing else asks for another.

#include <functional>
#include <string>
#include <vector>

#include "engine/Assets.h"
#include "engine/Fields.h"
#include "engine/Input.h"
#include "engine/SceneObject.h"
#include "engine/Tween.h"

namespace engine {

class Camera;
class Selectable;
class ToggleGroup;

/// One touch tells it in this order: enter, down, (begin of drag, drags), up, click, end of drag, exit. A click comes
/// only when it is released over the pressed control and no other object has taken the drag.
struct PointerEvent {
    int id = 0;      // touches from 0; the mouse's left button -1, right -2, middle -3
    int button = 0;  // 0: the primary one
    Vec2 position{0, 0}, delta{0, 0}, pressPosition{0, 0};
    Vec2 scrollDelta{0, 0};
    Ref<SceneObject> entered, pressed, dragged;
    Ref<SceneObject> hit;  // what lies uppermost there
    double pressTime = 0;
    bool isDragging = false;
    bool mayClick = false;
    bool usesDragThreshold = true;
};

struct Pointer {
    static float DragThreshold();
    static void SetDragThreshold(float pixels);
    /// The control that keys and typed text go to.
    static SceneObject* Selected();
    static void Select(SceneObject* object);
    /// Moves a press over to another object, none included: the old one gets its up and end of drag, no click.
    static void GiveDragTo(PointerEvent& event, SceneObject* object);
    static void SendMove(MoveDirection direction);
};

/// Flat things need no canvas: what hangs under nothing flat lies in the whole screen, in units of the screen (see
/// Screen::UnitScale), and one unit of the world is a pixel there. A canvas lifts what is below it above others: higher
/// orders lie above lower ones, 0 leaves it in its place.
class Canvas : public Component {
public:
    static constexpr Vec2 BareSize{0, 0};
    FIELD(int, order, 0);
    FIELD(bool, takesPointer, true);
    /// While it plays, what is below still covers all that lies lower, but hears no finger any more.
    TweenHandle closing;
    std::string sortingLayer;
    Ref<Camera> camera;
    void OnMade();
};

/// Alpha and input of all below it.
class CanvasGroup : public Component {
public:
    static constexpr Vec2 BareSize{0, 0};
    FIELD(float, alpha, 1);
    FIELD(bool, isInteractable, true);
    FIELD(bool, blocksPointer, true);
    FIELD(bool, ignoresParents, false);
};

class Graphic : public Component {
public:
    static constexpr Vec2 BareSize{100, 100};
    virtual ~Graphic() = default;
    Color GetColor() const { return color; }
    void SetColor(Color value) { color = value; }
    void SetAlpha(float value) { color.a = value; }
    FIELD(Color, color, 1, 1, 1, 1);
    FIELD(bool, takesPointer, true);
    MaterialPtr material;
    void OnMade();
};

enum class TextAlign {
    UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight
};

/// Sizes come from a fixed metric, so that they are the same everywhere: a character is as wide as the font is high,
/// an ASCII one half as wide; a line is 1.2 times as high. Tags such as <color=#ff0000> take no room.
/// An empty text has no size.
class Text : public Graphic {
public:
    static constexpr Vec2 BareSize{240, 32};
    const std::string& GetText() const { return text; }
    void SetText(std::string_view value) {
        if (text != value) text = value;
    }
    FIELD(std::string, text);
    FIELD(int, fontSize, 24);
    FIELD(TextAlign, align, TextAlign::MiddleCenter);
    FIELD(float, lineSpacing, 1);
    FIELD(bool, wraps, true);
    float PreferredWidth() const;
    float PreferredHeight() const;
    /// The lines as they stand in that width, tags left out.
    std::vector<std::string> Lines(float width) const;
    /// What is read of it.
    std::string PlainText() const;
};

class Image : public Graphic {
public:
    enum class Type { Simple, Sliced, Tiled, Filled };
    const SpritePtr& GetSprite() const { return sprite; }
    void SetSprite(SpritePtr value) { sprite = std::move(value); }
    FIELD(SpritePtr, sprite);
    FIELD(Type, type, Type::Simple);
    FIELD(float, fillAmount, 1);
    void SetNativeSize();  // the sprite's
};

/// A picture that is no sprite, by its name.
class RawImage : public Graphic {
public:
    FIELD(std::string, texture);
    Rect uv{0, 0, 1, 1};
};

/// Hides what lies outside its rectangle.
class Mask : public Component {
public:
    static constexpr Vec2 BareSize{0, 0};
    FIELD(bool, showsItself, true);
};

enum class SelectionState { Normal, Highlighted, Pressed, Disabled };

class Selectable : public Component {
public:
    static constexpr Vec2 BareSize{200, 60};
    virtual ~Selectable() = default;
    FIELD(bool, interactable, true);
    PART(Graphic, targetGraphic, ".");
    /// Its own switch and those of the canvas groups above it.
    bool IsInteractable() const;
    void SetInteractable(bool value);
    SelectionState State() const { return state; }
    void Select() { Pointer::Select(Object()); }

    void OnEnabled();
    void OnDisabled();
    /// Each of these is the base step of what a derived control makes of it.
    void OnPointerEnter(PointerEvent& event);
    void OnPointerExit(PointerEvent& event);
    void OnPointerDown(PointerEvent& event);
    void OnPointerUp(PointerEvent& event);
    void OnSelected();
    void OnDeselected();
    void OnMove(MoveDirection direction, Vec2 vector);

protected:
    /// Called for each change of the visual state, and when the same one is set again.
    virtual void DoStateTransition(SelectionState newState, bool instant);
    void UpdateState(bool instant);

private:
    SelectionState state = SelectionState::Normal;
    bool inside = false, pressed = false, selected = false;
};

class Button : public Selectable {
public:
    Event<>& OnClick() { return click; }
    void OnPointerClick(PointerEvent& event);

private:
    Event<> click;
};

class Toggle : public Selectable {
public:
    static constexpr Vec2 BareSize{60, 60};
    bool IsOn() const { return isOn; }
    /// Tells its listeners only of a real change.
    void SetIsOn(bool value);
    void SetIsOnQuietly(bool value);
    ToggleGroup* Group() const { return group; }
    void SetGroup(ToggleGroup* value);
    Event<bool>& OnValueChanged() { return changed; }
    void OnMade();
    void OnPointerClick(PointerEvent& event);
    FIELD(bool, isOn, false);
    PART(Graphic, graphic, "Checkmark");

private:
    void Change(bool value, bool quietly);
    void ShowGraphic();
    PART(ToggleGroup, group, Optional);
    Event<bool> changed;
};

/// At most one of its toggles is on, hidden ones included. The last one goes off only if all may be off.
class ToggleGroup : public Component {
public:
    FIELD(bool, allowsAllOff, false);
    std::vector<Toggle*> ActiveToggles() const;  // those that are on
    void SetAllOff();

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> toggles;
};

class Slider : public Selectable {
public:
    static constexpr Vec2 BareSize{240, 32};
    FIELD(float, minValue, 0);
    FIELD(float, maxValue, 1);
    FIELD(bool, wholeNumbers, false);
    float Value() const { return value; }
    void SetValue(float newValue);
    float NormalizedValue() const;
    void SetNormalizedValue(float newValue) { SetValue(minValue + (maxValue - minValue) * newValue); }
    Event<float>& OnValueChanged() { return changed; }
    void OnPointerDown(PointerEvent& event);
    void OnDrag(PointerEvent& event);
    FIELD(float, value, 0);

private:
    Event<float> changed;
};

/// Its scroll view keeps it, and follows when its value is changed.
class Scrollbar : public Selectable {
public:
    static constexpr Vec2 BareSize{240, 20};
    FIELD(float, value, 0);  // 0 at the left or at the bottom, 1 at the other end
    FIELD(float, size, 1);   // of what shows, as a part of the whole
    PART(Image, handle, "Handle");
    bool IsUpright() const;
    void OnDrag(PointerEvent& event);
};

class InputField : public Selectable {
public:
    static constexpr Vec2 BareSize{320, 48};
    enum class Keyboard { Default, Ascii, Number, Password };
    enum class Validation { None, Digits, LettersAndDigits };  // ASCII ones
    const std::string& GetText() const { return text; }
    void SetText(std::string_view value);
    FIELD(std::string, text);
    FIELD(int, characterLimit, 0);  // UTF-16 units; 0: none
    FIELD(Keyboard, keyboard, Keyboard::Default);
    FIELD(Validation, validation, Validation::None);
    FIELD(bool, multiline, false);
    PART(Text, textComponent, "Text");
    PART(Text, placeholder, "Placeholder");
    /// Asked for each typed character with the text and its place in UTF-16 units; gives the one to take or 0.
    Callback<char32_t(const std::string& text, int index, char32_t typed)> validator;
    Event<const std::string&> OnValueChanged, OnEndEdit;

    void Type(std::string_view typed);
    void Backspace();
    void EndEdit();
    bool IsFocused() const { return focused; }
    void OnEnabled();
    void OnDisabled();
    void OnPointerClick(PointerEvent& event);
    void OnDeselected();

private:
    char32_t Accept(char32_t typed) const;
    void ShowText();
    bool focused = false;
};

/// `normalized` = (view start - content start) / (content size - view size); when the content fits, 0 across and 1
/// down, and setting it moves nothing. What lies outside the viewport neither shows nor takes the pointer.
class ScrollRect : public Component {
public:
    static constexpr Vec2 BareSize{400, 300};
    virtual ~ScrollRect() = default;
    enum class Movement { Unrestricted, Elastic, Clamped };
    PART(SceneObject, viewport, "Viewport");
    PART(SceneObject, content, "Viewport/Content");
    FIELD(bool, horizontal, false);
    FIELD(bool, vertical, true);
    FIELD(Movement, movement, Movement::Elastic);
    FIELD(bool, hasInertia, true);
    FIELD(float, decelerationRate, 0.135f);
    FIELD(float, elasticity, 0.1f);
    FIELD(float, scrollSensitivity, 20);
    PART(Scrollbar, horizontalScrollbar, Optional);
    PART(Scrollbar, verticalScrollbar, Optional);

    Vec2 Normalized() const;
    void SetNormalized(Vec2 value);
    Vec2 Velocity() const { return velocity; }
    void SetVelocity(Vec2 value) { velocity = value; }
    void StopMovement() { velocity = {0, 0}; }
    bool IsDragging() const { return dragging; }
    Event<Vec2>& OnValueChanged() { return changed; }

    void OnBeginDrag(PointerEvent& event);
    void OnDrag(PointerEvent& event);
    void OnEndDrag(PointerEvent& event);
    void OnScroll(PointerEvent& event);
    void OnDisabled();
    void OnLateFrame();

    SceneObject* View() const;

private:
    Rect ContentRect() const;
    Vec2 Overshoot(Vec2 move) const;
    void MoveContent(Vec2 move);
    void Glide(float time);
    void FollowBars();
    void UpdateBars();
    Vec2 velocity{0, 0}, dragStart{0, 0}, contentStart{0, 0}, lastPosition{0, 0};
    Vec2 shownBars{-1, -1};
    bool dragging = false, settled = false;
    Event<Vec2> changed;
};

// --- layout: children one after the other. Laid out at the end of a frame in which something about them changed, or at
// once by Apply; in between, the game may move them.
class LayoutElement : public Component {
public:
    FIELD(bool, ignoresLayout, false);
    FIELD(float, minWidth, -1);
    FIELD(float, minHeight, -1);
    FIELD(float, preferredWidth, -1);
    FIELD(float, preferredHeight, -1);
    FIELD(float, flexibleWidth, -1);
    FIELD(float, flexibleHeight, -1);
};
class LayoutGroup : public Component {
public:
    static constexpr Vec2 BareSize{0, 0};
    enum class Direction { Horizontal, Vertical, Grid };
    FIELD(Direction, direction, Direction::Vertical);
    FIELD(Vec2, spacing, 0, 0);
    FIELD(Vec4, padding, 0, 0, 0, 0);  // left, right, top, bottom
    FIELD(Vec2, cellSize, 100, 100);
    FIELD(int, columns, 1);
    FIELD(TextAlign, align, TextAlign::UpperLeft);
    void Apply();
    Vec2 PreferredSize() const;
    void OnEnabled();
};
/// Gives its rectangle the size that its text, sprite or layout asks for.
class ContentSizeFitter : public Component {
public:
    static constexpr Vec2 BareSize{0, 0};
    FIELD(bool, fitsWidth, false);
    FIELD(bool, fitsHeight, true);
    void Apply();
    void OnEnabled();
};
/// What a rectangle would like to measure, by its layout element, text, layout group or sprite; 0 if nothing says so.
Vec2 PreferredSize(const SceneObject& rect);

/// Points of the screen in a rectangle's own coordinates, and back. Flat things lie in the plane of the screen,
/// whatever the camera; it counts for what stands in the world.
bool ScreenToRect(const SceneObject* rect, Vec2 screen, const Camera* camera, Vec2& local);
Vec2 WorldToScreen(const Camera* camera, Vec3 world);
bool RectContains(const SceneObject* rect, Vec2 screen, const Camera* camera = nullptr);

}  // namespace engine
