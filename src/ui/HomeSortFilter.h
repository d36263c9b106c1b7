#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "ui/OpenWindow.h"

class BaseToggle;
class FlipButton;
class UIScrollRectEx;

namespace Ostravins {
class GameSoundPlayer;
}

/// Base of the panels that sort and filter a list.
class HomeSortFilter : public Tavro::CustomBehaviour {
public:
    enum class Mode : int { Sort, Filter };
    struct StatusData {
        std::uint16_t Type;
        std::int8_t ValueType;
        std::int32_t Value;
    };
    // What a stored filter holds.
    enum class ParamType : std::uint32_t { HP = 1, STR = 2, DEF = 4, INT = 8, MND = 16, TEC = 32, CRI = 64, GRD = 128 };
    enum class MatType : std::uint32_t { Fire = 1, Water = 2, Earth = 4, Wind = 8, Shine = 16, Dark = 32 };
    enum class BadType : std::uint32_t {
        Silence = 1,
        Sealed = 2,
        Blindness = 4,
        Curse = 8,
        Paralysis = 16,
        Poison = 32,
        Faint = 64
    };

    virtual void Init();
    /// The list goes, and takes an open panel along.
    virtual void Finish() { CloseNow(); }
    virtual void SetMode(Mode mode, bool isFilterActive);
    virtual void OnExecute() { Close(nullptr); }
    virtual void OnReset() {}
    virtual void Open();
    virtual void Close(engine::Action callback);
    /// Closes it with what was chosen when it opened.
    virtual void Cancel();
    virtual void OnDestory();
    void OnMade();
    PROPERTY(bool, IsOpen, false)

public:
    /// For a list with the highest first: below 0 when x1 is higher than y1; if they are equal, by the next pair.
    static int Sort(int x1, int y1, int x2, int y2, int x3, int y3);

protected:
    /// The tabs that lead from one mode to the other.
    void SetUpModes(const std::function<bool()>& isFilterActive);
    void UpdateResetButton(bool isFilterActive);
    /// The window is no higher than what it has to show; its tabs stay where they are.
    void FitHeight();
    /// Each mode has its own place in the list of choices.
    void SetScrollPos(Mode mode);
    void SetupScrollPos(Mode mode);
    static void SetNullCallback(const std::vector<engine::Ref<BaseToggle>>& tgl);

    // The bit of a filter's toggle, and the code of the status that passes it.
    static constexpr std::array<std::uint32_t, 8> paramBit{1, 2, 4, 8, 16, 32, 64, 128};
    static constexpr std::array<std::uint16_t, 8> paramTypes{1, 2, 6, 3, 7, 4, 5, 105};
    static constexpr std::array<std::uint32_t, 6> matBit{1, 2, 4, 8, 16, 32};
    static constexpr std::array<std::uint16_t, 6> matAtkTypes{9, 10, 11, 12, 13, 14},
        matDefTypes{16, 17, 18, 19, 20, 21};
    static constexpr std::array<std::uint32_t, 7> badBit{1, 2, 4, 8, 16, 32, 64};
    static constexpr std::array<std::uint16_t, 7> badTypes{35, 31, 33, 34, 32, 30, 80};

    PART(engine::Image, bg);
    PART(engine::ToggleGroup, modeGroup, "bg");
    PARTS(engine::Toggle, sortTgl, "bg/");
    PART(engine::Text, sortToggleText, "bg/sortTgl0/");
    PART(engine::Text, refineToggleText, "bg/sortTgl1/");
    PART(engine::Text, numText, "bg/");
    PART(engine::Text, num, "bg/");
    PART(UIScrollRectEx, scrollRect, "bg/", engine::Optional);
    PART(engine::LayoutGroup, listRows, "scrollRect/Viewport/Content");
    PART(engine::ContentSizeFitter, listSize, "listRows");
    PARTS(engine::SceneObject, sortListItems, "listRows/");
    PARTS(engine::SceneObject, filerListItems, "listRows/");  // panels put their toggles into these
    PARTS(engine::Text, titleTexts, "filerListItems/title");
    PART(FlipButton, resetButton, "bg/");
    PART(FlipButton, cancelBtn, "bg/");
    PART(FlipButton, okButton, "bg/");

    Mode curMode = Mode::Sort;
    std::vector<float> scrollPos;
    engine::Ref<Ostravins::GameSoundPlayer> sndCmnPlayer;

private:
    /// Nothing new is taken over.
    void CloseNow();

    engine::Vec2 wholeSize, wholePlace;  // of the window when it is full
    engine::TweenHandle scaling;
    OpenWindow open;
    std::vector<std::pair<engine::Ref<BaseToggle>, bool>> choice;  // when it opened
};
