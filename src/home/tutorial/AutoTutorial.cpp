/*
 * Picks one touch per call from what is on display. An open tips window goes first, then the
 * button the focus guide points at, and after them a routine chosen by the active scene's name.
 * The driver's answer is handed straight up, so a call that finds nothing to press gives false and
 * the caller can ask again later.
 */
#include "home/tutorial/AutoTutorial.h"

#include <algorithm>
#include <array>

#include "engine/Driver.h"
#include "engine/World.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"

using engine::Driver;

namespace {

// The order of the list is its priority: any_of stops at the first button that Press accepts, so
// the later ones are left untouched.
bool PressFirst(std::initializer_list<const char*> buttons) {
    return std::ranges::any_of(buttons, [](const char* button) { return Driver::Press(button); });
}

/// The name first, and the next time the looks that stand there.
bool MakeCharacter() {
    constexpr const char* decide = "inputDialog/baseRect/contentRect/button";
    // The button is pressed only if the typing succeeded.
    if (Driver::Shows(decide)) return Driver::Type("inputField", "Mira") && Driver::Press(decide);
    return PressFirst({"jobSelect/okButton", "decideButton", "nextButton"});
}

/// The arrow is drawn back, and what was won is looked at.
bool Draw() {
    if (PressFirst({"HomeGachaEffect/okBtn"})) return true;
    if (Driver::Find("GachaPullFontAnim")) return Driver::DragOn("arrowDrag", {0, -350});
    return false;
}

}  // namespace

bool AutoTutorial::Act() {
    const CommonUI* common = CommonUI::Existing();
    if (!common) return false;
    if (common->IsOpenTips()) return Driver::Press("TipsUI/tipsRect/tipsBg/windowObjRoot/button");
    if (engine::SceneObject* target = common->ButtonFocusGuide()->Target()) return Driver::Press(target);
    const std::string& scene = engine::World::Get().ActiveScene().Name();
    if (scene == "CharacterMaking") return MakeCharacter();
    if (scene == "Adventure") return PressFirst({"skipButton"});
    return scene == "Home" && Draw();
}
