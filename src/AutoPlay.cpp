#include "AutoPlay.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>

#include "app/UserDataContainer.h"
#include "battle/scene/AutoFight.h"
#include "battle/scene/GameMain.h"
#include "engine/Driver.h"
#include "engine/Picture.h"
#include "engine/World.h"
#include "framework/FadeController.h"
#include "home/quest/QuestShortcut.h"
#include "home/town/HomeUIManager.h"
#include "home/town/SceneHome.h"
#include "localworld/Stay.h"
#include "story/tutorial/AutoTutorial.h"
#include "ui/CommonUI.h"
#include "ui/InputMask.h"
#include "ui/UIControllerManager.h"

using engine::Driver;
using engine::World;

namespace {

constexpr int calmFramesToSettle = 40, strokesOfAPicture = 12;
constexpr std::chrono::minutes patience{20};
// One that isn't open never begins; a line that breaks on the way ends an attempt.
constexpr int framesToTheQuest = 1800, framesOfAnAttempt = 600;

/// The town's front screen; "" elsewhere.
std::string FrontScreen() {
    const SceneHome* home = World::Get().Find<SceneHome>();
    if (!home || !home->IsStarted()) return "";
    const auto current = home->GetUIManager()->GetFrontLayer().ControllerManager->Current();
    return current ? current->GetMainUIName() : "";
}

}  // namespace

AutoPlay::AutoPlay(localworld::Stay& stay, std::string folder, std::uint32_t questId)
    : stay(stay), shots(std::move(folder)), quest(questId), fights(questId != 0) {
    if (!shots.empty()) std::filesystem::create_directories(shots);
}

void AutoPlay::Tell(std::string& last, const std::string& kind, const std::string& name) {
    if (name.empty() || name == last) return;
    last = name;
    std::printf("%s %s\n", kind.c_str(), name.c_str());
    std::fflush(stdout);
}

bool AutoPlay::IsSettled() {
    using Fade = FadeController::FadeState;
    const CommonUI* overlay = CommonUI::Existing();
    const Fade fade = overlay ? overlay->FadeCtrl()->IsFadeState() : Fade::None;
    const bool isBusy =
        (overlay && overlay->InputMask()->IsMaskActive()) || fade == Fade::FadeOut || fade == Fade::FadeIn;
    std::string now = Driver::Describe();
    calmFrames = now == look && !isBusy ? calmFrames + 1 : 0;
    look = std::move(now);
    if (calmFrames < calmFramesToSettle) return false;
    if (look != pictured) TakePicture();
    pictured = look;
    isQuestOpen = FrontScreen() != "HomeQuestChapterSelect" || Driver::Shows("Chapter") ||
                  Driver::Shows("singleRect/singleButton");  // of a notice that the list didn't come
    return true;
}

void AutoPlay::TakePicture() {
    const CommonUI* overlay = CommonUI::Existing();
    const bool isCovered = overlay && overlay->FadeCtrl()->IsFadeState() != FadeController::FadeState::None;
    if (shots.empty() || isCovered) return;
    char name[128];
    std::snprintf(
        name, sizeof name, "%02d-%s.png", ++pictures, (scene == "Home" && !screen.empty() ? screen : scene).c_str());
    engine::Picture::Save(shots + "/" + name);
}

void AutoPlay::CountDialog() {
    ++answeredDialogs;
    calmFrames = 0;  // it still closes
}

bool AutoPlay::Act() {
    // A notice on the way is read and closed, as a player would.
    if (Driver::Press("singleRect/singleButton")) return CountDialog(), false;
    if (scene == "Home" && World::Get().Find<SceneHome>()->IsStarted()) {
        // What has opened shines over everything until it is tapped, also over a battle.
        if (Driver::Press("ReleaseEffectUI/tapButton")) return false;
        if (fights && !hasFought) {
            // What greets a player in the town would bar the way.
            for (const char* notice : {"HomeCampeignBonus", "HomeLoginBonus", "HomeAnnounce"})
                if (Driver::Shows(notice)) return Driver::Back(), false;
            if (framesOnTheWay++ % framesOfAnAttempt == 0) QuestShortcut::Take(quest);
            return false;
        }
        // Going back from the town's front asks whether to leave: the journey's end.
        if (Driver::Shows("doubleRect/doubleRightButton")) return true;
        // Without a quest to fight it looks into the lobby, and goes.
        if (!hasFought && AutoTutorial::SeekQuest(fights)) return false;
        return Driver::Back(), false;
    }
    if (Driver::Press("doubleRect/doubleRightButton")) return CountDialog(), false;
    if (scene == "Title") framesOnTheWay = 0, Driver::Press("uiTitle/screenButton");
    if (scene == "Adventure") AutoTutorial::Act();
    if (scene == "BattleResult") hasFought = true, AutoFight::LeafOn();
    return false;
}

void AutoPlay::PlayTutorial() {
    constexpr int framesOfAMove = 5;
    // A battle never stands still.
    if (scene != "GameBattle") {
        if (IsSettled() && !AutoTutorial::Act()) Driver::Press("singleRect/singleButton");
    } else if (++strokes % framesOfAMove == 0 && AutoTutorial::Act() &&
               strokes % (framesOfAMove * strokesOfAPicture) == 0) {
        TakePicture();
    }
}

int AutoPlay::Run() {
    const auto start = std::chrono::steady_clock::now();
    while (std::chrono::steady_clock::now() - start < patience && answeredDialogs < 10 &&
           framesOnTheWay < framesToTheQuest && isQuestOpen) {
        World::Get().Step();
        stay.KeepUp();
        Tell(scene, "scene", World::Get().ActiveScene().Name());
        Tell(screen, "screen", FrontScreen());
        if (UserDataContainer::Instance()->IsTutorialPlaying()) {
            PlayTutorial();
            continue;
        }
        const GameMain* battle = scene == "GameBattle" ? World::Get().Find<GameMain>() : nullptr;
        hasFought |= battle && framesOnTheWay > 0;  // also when it is lost
        if (battle && battle->BattleSceneManager() && AutoFight::Act(*battle->BattleSceneManager())) {
            if (strokes++ % strokesOfAPicture == 0) TakePicture();
            continue;
        }
        if (IsSettled() && Act()) return 0;
    }
    if (!isQuestOpen) {
        std::fputs("there is no quest at this date\n", stderr);
        return 1;
    }
    std::fprintf(stderr, "the journey stopped in the scene %s, where it looked like this:\n%s\n", scene.c_str(),
                 Driver::Describe().c_str());
    return 1;
}
