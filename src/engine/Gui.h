#pragma once
// Controls made by calls, for whoever works on the game. A component draws its own, once a frame, in its hook OnGui:
//
//   void OnGui() {
//       const Gui::Area menu({8, 8, 300, 500});
//       if (Gui::Button("Shake")) camera->Shake(0.5f);
//       Gui::Toggle("hide while it plays", isHiding);
//       const Gui::Row row(2);
//       if (Gui::Button("<")) Turn(-1);
//       if (Gui::Button(">")) Turn(1);
//   }
//
// Each call finds or makes the canvas element of its place, so that it is drawn and a finger or Driver::Press reaches
// it. Elements are named by their text. Lengths are units of the screen (see Screen::UnitScale) from its upper left.

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/SceneObject.h"

namespace engine {

class Gui {
public:
    static constexpr float ButtonHeight = 34, Gap = 4;
    static constexpr int FontSize = 20;
    /// Of the screen.
    static Vec2 Size();

    // --- what lies in a scope; each ends with its C++ block
    class Scope {
    public:
        Scope(const Scope&) = delete;
        ~Scope();

    protected:
        Scope() = default;
    };
    /// Controls one below another, in a place of the screen.
    struct Area : Scope {
        explicit Area(Rect place);
    };
    /// Controls side by side. Beyond the number of cells a new row begins.
    struct Row : Scope {
        explicit Row(int cells);
        /// Each as wide as its share.
        explicit Row(std::vector<float> shares);
    };
    /// One below another again, within a cell of a row.
    struct Column : Scope {
        Column();
    };
    /// Cuts off what is longer and lets it be dragged and wheeled. `position` says how far; the caller keeps it.
    struct ScrollList : Scope {
        ScrollList(std::string_view name, float height, Vec2& position);
    };
    /// While it lives, what can't be pressed now is greyed out. It ends before the scope that it stands in.
    class Enabled {
    public:
        explicit Enabled(bool isEnabled);
        Enabled(const Enabled&) = delete;
        ~Enabled();

    private:
        bool before;
    };

    // --- controls
    /// A panel behind what follows.
    static void Box(Rect place, std::string_view text = "");
    /// True in the frame in which it was pressed.
    static bool Button(std::string_view text, float height = ButtonHeight);
    /// True in each frame in which it is held.
    static bool RepeatButton(std::string_view text, float height = ButtonHeight);
    /// True when it was changed.
    static bool Toggle(std::string_view text, bool& isOn);
    static void Label(std::string_view text, int fontSize = FontSize);
    /// True when it was changed.
    static bool TextField(std::string_view name, std::string& text);
    static void Space(float length);
    /// A button for each line; gives the one that was pressed, or -1.
    static int Choice(std::span<const std::string> lines, float height = ButtonHeight);
    /// Shows the chosen line; a press opens the list of all. True when another one was chosen.
    static bool DropDown(std::string_view name, std::span<const std::string> lines, int& chosen);
};

}  // namespace engine
