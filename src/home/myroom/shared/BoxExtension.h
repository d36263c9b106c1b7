/*
 * Declares the window that sells storage room, together with the checks for boxes that are too
 * full. What Open reads about the box and the player stays fixed while the window is up, whereas
 * the choice is not stored at all: it is read from the slider whenever it is needed. The checks do
 * not use that state, so they work with the window closed, but they need the scene given to Init
 * for their dialog.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/QuestRows.h"
#include "ui/HomeUIDialog.h"
#include "ui/ScalingWindow.h"

class FlipButton;
class SceneHome;
class TableContainer;
enum class BoxCategory : int;
namespace Ostravins {
class GameSoundPlayer;
namespace Database {
class DBMyAccount;
}
}  // namespace Ostravins

/// Buys more room in a storage box, and stops what would put more into a full one.
class BoxExtension : public Tavro::CustomBehaviour {
public:
    using DBMyAccount = Ostravins::Database::DBMyAccount;

    /// By every screen that opens it.
    void Init(SceneHome* homeScene);
    void Open(BoxCategory category, bool isBigResolution, engine::Action extensionAction);
    void Close();
    bool IsPlay() const { return window.IsOpen(); }

    // --- true when the box holds too much; the player is told and offered ways out
    bool IsCheckExcessWeapon(const DBMyAccount* account = nullptr);
    // As with the other checks that take an account, null means the stored one.
    bool IsCheckExcessArmor(const DBMyAccount* account = nullptr);
    bool IsCheckExcessAccessory(const DBMyAccount* account = nullptr);
    bool IsCheckExcessItem(const DBMyAccount* account = nullptr);
    bool IsCheckExcessRune(const DBMyAccount* account = nullptr);
    bool IsCheckExcessAll();
    /// Of the box that the set's first reward goes into.
    bool IsItemSetCheckExcess(const TableContainer& container, std::uint32_t id);
    // Here num is how far the box is over its capacity, not how many it holds.
    void OpneExcess(BoxCategory category, std::uint32_t num);

private:
    bool IsExcess(BoxCategory category, std::uint32_t held);
    // CountSlider::Bind makes the slider keep whole numbers, so the cast cuts nothing off.
    std::uint32_t Steps() const { return static_cast<std::uint32_t>(slider->Value()); }
    // Steps of 5 frames for 10 gems with the slider at 3 make 15 frames here and 30 gems in
    // Crystal.
    std::uint32_t FrameNum() const { return Steps() * set.ExpandSize; }
    std::uint32_t Crystal() const { return Steps() * set.ExpandCost; }
    void ShowChoice();
    void OnChangeValue();
    void Confirm();
    void Extension();

    PART(engine::Image, bg);
    PART(engine::Text, title, "bg/");
    PART(engine::Text, word, "bg/");
    PART(engine::Text, nowBoxWord, "bg/");
    PART(engine::Text, nowBoxNum, "bg/");
    PART(engine::Text, needWord, "bg/");
    PART(engine::Text, needNum, "bg/");
    PART(engine::Text, selectNum, "bg/");
    PART(FlipButton, dec, "bg/");
    PART(engine::Text, min, "bg/");
    PART(engine::Slider, slider, "bg/");
    PART(engine::Text, max, "bg/");
    PART(FlipButton, add, "bg/");
    PART(FlipButton, cansel, "bg/");
    PART(FlipButton, ok, "bg/");

    engine::Ref<SceneHome> home;
    engine::Ref<Ostravins::GameSoundPlayer> sndCmnPlayer;
    BoxCategory category{};
    Ostravins::Master::StorageSettings set{};
    std::string boxName, frameFormat, needText;
    // Both are as of the last Open and are not read again while the window is up.
    std::uint32_t nowBox = 0, nowCrystal = 0;
    // Kept past Open because it runs when the server has answered.
    engine::Action extensionAction;
    ScalingWindow window;
    HomeUIDialog::Question question;
    // While it waits for an answer, Extension sends nothing further.
    ServerCall call;
};
