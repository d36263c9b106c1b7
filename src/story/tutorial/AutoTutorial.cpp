#include "story/tutorial/AutoTutorial.h"

#include <algorithm>

#include "app/UserDataContainer.h"
#include "battle/scene/AutoFight.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/GameMain.h"
#include "engine/Driver.h"
#include "engine/World.h"
#include "home/town/SceneHome.h"
#include "story/AdvMessageWindow.h"
#include "story/tutorial/TutorialHomeSequencer.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"

using engine::Driver;
using Step = TutorialManager::Step;

namespace {

bool PressFirst(std::initializer_list<const char*> buttons) {
    return std::ranges::any_of(buttons, [](const char* button) { return Driver::Press(button); });
}

/// The name first, and the next time the looks that stand there.
bool MakeCharacter() {
    constexpr const char* decide = "inputDialog/baseRect/contentRect/button";
    if (Driver::Shows(decide)) return Driver::Type("inputField", "Robin") && Driver::Press(decide);
    return PressFirst({"jobSelect/okButton", "decideButton", "nextButton"});
}

/// The arrow is drawn back, and what was won is looked at.
bool Draw() {
    if (PressFirst({"HomeGachaConfirmPopup/dialog/okButton", "HomeGachaEffect/okBtn", "HomeGachaEffect/bgButton",
                    "EquipmentDetail/leftObj/backBtn", "HomeBlacksmithEquipCompositeEffect/button"}))
        return true;
    if (Driver::Find("GachaPullFontAnim")) return Driver::DragOn("arrowDrag", {0, -350});
    return false;
}

/// Whether the level that the town asks for was reached.
bool IsGoalReached(const BattleSceneManager& bsm) {
    const DailyMissionManager* goals = bsm.DailyMissionManager();  // quests have none
    return goals && std::ranges::any_of(goals->MissionDataList(), [](const auto& mission) {
               return mission->MissionId() == TutorialHomeSequencer::tutorialDailyMissionId && mission->IsCleared();
           });
}

bool Fight() {
    const GameMain* battle = engine::World::Get().Find<GameMain>();
    const BattleSceneManager* bsm = battle ? battle->BattleSceneManager() : nullptr;
    if (!bsm || PressFirst({"OK"})) return bsm != nullptr;
    // The tutorial's own battles lead on by themselves.
    const bool isLesson = UserDataContainer::Instance()->IsTutorialBattle();
    if (isLesson ? PressFirst({"BattleMenuWorld/bgRect/closeBtn"}) : PressFirst({"Go back", "worldBackBtn"}))
        return true;
    return IsGoalReached(*bsm) ? PressFirst({"menuButton"}) : AutoFight::Act(*bsm);
}

/// Until somebody has said something; the rest is skipped.
bool ReadStory() {
    const auto* window = engine::World::Get().Find<AdvMessageWindow>();
    const bool isRead = window && std::ranges::any_of(window->Object()->AllInChildren<engine::Text>(),
                                                      [](const engine::Text* text) { return !text->text.empty(); });
    return (!isRead && PressFirst({"canvasTransform/button"})) || PressFirst({"skipButton"});
}

/// While the player is free: into the world to grow, and then into a first quest.
bool SeekAdventure() {
    const SceneHome* home = engine::World::Get().Find<SceneHome>();
    if (!home || !home->IsStarted() || !home->GetUIManager()->IsIdleState()) return false;
    if (PressFirst({"doubleRect/doubleLeftButton"})) return true;  // back was one too many
    for (const char* notice : {"HomeCampeignBonus", "HomeLoginBonus", "HomeAnnounce", "ReleaseEffectUI"})
        if (Driver::Shows(notice)) return Driver::Back(), true;
    if (TutorialManager::Instance()->CurStep() != static_cast<std::uint32_t>(Step::CheckFristQuestClear))
        return PressFirst({"goButton", "decideButton", "worldButton"});
    return AutoTutorial::SeekQuest(true);
}

}  // namespace

bool AutoTutorial::SeekQuest(bool isToFight) {
    // The further a button leads, the earlier it stands.
    return (isToFight && PressFirst({"toQuestButton"})) ||
           PressFirst({"menuBg/recruitButton", "goQuestButton", "Trouble on the plain", "Chapter", "questButton"});
}

bool AutoTutorial::Act() {
    const CommonUI* common = CommonUI::Existing();
    if (!common) return false;
    if (PressFirst({"singleRect/singleButton"})) return true;  // a notice lies over all that follows
    if (common->IsOpenTips()) return Driver::Press("windowObjRoot/button");
    if (engine::SceneObject* target = common->ButtonFocusGuide()->Target()) {
        const auto* button = target->GetInChildren<engine::Button>();
        return Driver::Press("plusBtn") || Driver::Press(button ? button->Object() : target);
    }
    const std::string& scene = engine::World::Get().ActiveScene().Name();
    if (scene == "CharacterMaking") return MakeCharacter();
    if (scene == "Adventure") return ReadStory();
    if (scene == "GameBattle") return Fight();
    if (scene == "BattleResult") return AutoFight::LeafOn();
    return scene == "Home" && (Draw() || SeekAdventure());
}
