// What each state of the tool does: it loads what was chosen, then shows it.

#include "battle/actors/ActorParameter.h"
#include "battle/enemies/Enemy.h"
#include "battle/players/Player.h"
#include "battle/world/BattleBuilding.h"
#include "battle/world/SummonMonster.h"
#include "engine/Log.h"
#include "masterdata/TableContainer.h"
#include "tools/timeline_preview/BuildingTimeLinePreviewPlayer.h"
#include "tools/timeline_preview/EnemyTimeLinePreviewPlayer.h"
#include "tools/timeline_preview/PlayerTimeLinePreviewPlayer.h"
#include "tools/timeline_preview/SummonMonsterTimeLinePreviewPlayer.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"

namespace {
constexpr std::int32_t startHp = 1;  // without any it would lie there dead
}

// Switches the whole tool by giving four machines their function for the new state: logic, late
// update, physics and drawing. The load states share one screen and the previews another.
void TimeLinePreviewManager::TransitionSystemState(SystemState state) {
    using Self = TimeLinePreviewManager;
    using Function = bool (Self::*)(Signal);
    struct Row {
        Function logic, late, physics, gui;
    };
    // Indexed by the value of SystemState, so the rows have to keep the order of that enum: index
    // 2 is the enemy preview. A new state needs its row at the matching place.
    static constexpr Row states[] = {
        {&Self::LogicStateMainMenu, nullptr, nullptr, &Self::GUIStateMainMenu},
        {&Self::LogicStateEnemyAssetLoad, nullptr, nullptr, &Self::GUIStateAssetLoad},
        {&Self::LogicStateEnemyPreview, &Self::LateUpdateLogicStateEnemyPreview,
         &Self::FixedUpdateLogicStateEnemyPreview, &Self::GUIStatePreview},
        {&Self::LogicStateSMonsterAssetLoad, nullptr, nullptr, &Self::GUIStateAssetLoad},
        {&Self::LogicStateSMonsterPreview, nullptr, &Self::FixedUpdateLogicStateSummonMonsterPreview,
         &Self::GUIStatePreview},
        {&Self::LogicStatePlayerTimeLineLoad, nullptr, nullptr, &Self::GUIStateAssetLoad},
        {&Self::LogicStatePlayerAssetLoad, nullptr, nullptr, &Self::GUIStateAssetLoad},
        {&Self::LogicStatePlayerPreview, nullptr, &Self::FixedUpdateLogicStatePlayerPreview, &Self::GUIStatePreview},
        {&Self::LogicStateBuildingAssetLoad, nullptr, nullptr, &Self::GUIStateAssetLoad},
        {&Self::LogicStateBuildingPreview, nullptr, nullptr, &Self::GUIStatePreview}};
    const auto go = [this](Quon::BattleFSM& machine, Function next) {
        // An empty cell still causes a transition, to an empty state. Skipping it would leave the
        // former state's function running, for example the enemy's late update in the main menu.
        machine.Transition(next ? State(this, next) : State());
    };
    // A value without a row leaves the four machines as they are instead of reading past the
    // table.
    if (const auto index = static_cast<std::size_t>(state); index < std::size(states)) {
        go(updateLogicFSM, states[index].logic);
        go(lateUpdateLogicFSM, states[index].late);
        go(fixedUpdateLogicFSM, states[index].physics);
        go(drawFSM, states[index].gui);
    }
    curSystemState = state;
}

// The common way out of a failed load or setup. The reason goes to the engine's log and to the
// tool's own, so it can be read in the option panel. Callers have to return right after it, or a
// later transition would replace the one to the main menu.
void TimeLinePreviewManager::GiveUp(const std::string& reason) {
    engine::LogWarning("the timeline tool can't show it: " + reason);
    AddLog(reason);
    TransitionSystemState(SystemState::MainMenu);
}

bool TimeLinePreviewManager::LogicStateMainMenu(Signal) { return true; }

// --- enemies, summoned monsters, buildings

void TimeLinePreviewManager::LoadActor(Signal signal, const ResourceDataBase& choice, const char* folder,
                                       SystemState next) {
    // Used twice, on entering to request the file and on completion to find it, so both have to be
    // built from the same choice.
    const std::string path = GetTimeLinePath(folder, choice.TimeLineName());
    if (signal == Signal::Enter) {
        std::vector<Quon::AssetFileInfo> files;
        // Only what isn't cached is requested. Showing the same actor a second time requests
        // nothing, and the state then moves on as soon as nothing else is pending.
        if (!timeLineDict.contains(choice.TimeLineName())) files.push_back(GetTimeLineAssetFileInfo(path));
        if (!loadModelDict.contains(choice.ModelName())) files.push_back(choice.GetModelAssetFileInfo());
        AddLoadAssetBundles(files);
    }
    // Leaving the state releases its bundles, whether it ended in the preview or in giving up.
    if (signal == Signal::Exit) UnloadAssetBundles();
    if (signal != Signal::Execute || !IsDoneLoad()) return;
    // Has to come before the lookups below, which read the caches, and before any transition,
    // since Exit drops the loads it takes from.
    AddModelResource(path, choice.TimeLineName(), choice.GetModelPath(), choice.ModelName());
    curTimeLine = FindTimeLine(choice.TimeLineName());
    // A finished load may still have brought nothing. Both parts are checked here, so the monster
    // and building previews can use their model without asking again.
    if (!curTimeLine) return GiveUp("no timelines " + choice.TimeLineName());
    if (!GetModel(choice.ModelName())) return GiveUp("no model " + choice.ModelName());
    TransitionSystemState(next);
}

// LoadActor returns nothing, so the comma supplies the true that the machine expects. The two
// states below do the same.
bool TimeLinePreviewManager::LogicStateEnemyAssetLoad(Signal signal) {
    return LoadActor(signal, choiceEnemyData, "Enemy", SystemState::EnemyPreview), true;
}
bool TimeLinePreviewManager::LogicStateSMonsterAssetLoad(Signal signal) {
    return LoadActor(signal, choiceSummonData, "SummonMonster", SystemState::SummonPreview), true;
}
bool TimeLinePreviewManager::LogicStateBuildingAssetLoad(Signal signal) {
    return LoadActor(signal, choiceBuildingData, "Building", SystemState::BuildingPreview), true;
}

// One step of a preview. StepFrameAdvance comes first, so that the frame it may move on to is the
// one given to both the timeline and the actor. The timeline goes before the actor, which then
// updates with what was set off in this frame. The preview player must exist by now.
template <class Actor>
void TimeLinePreviewManager::StepPreview(Actor& actor) {
    StepFrameAdvance();
    previewPlayer->UpdateLogic(ClientRoomFrame());
    actor.UpdatePreview(ClientRoomFrame());
}

bool TimeLinePreviewManager::LogicStateEnemyPreview(Signal signal) {
    constexpr std::uint32_t level = 1;
    constexpr std::uint8_t areaId = 1;
    if (signal == Signal::Enter) {
        enemyRoot->Object()->SetActive(true);
        // Drops the player of an earlier preview, so that null reliably means this setup failed.
        // The three enemy functions all test for it.
        previewPlayer = nullptr;
        if (enemyRoot->SetupPreview(*this, 0, choiceEnemyData.MasterId(), level, {0, 0, 0}, engine::NoRotation,
                                    {1, 1, 1}, startHp, areaId, false))
            previewPlayer = engine::MakeOwn<EnemyTimeLinePreviewPlayer>(*this, *enemyRoot);
    }
    if (signal == Signal::Execute) {
        // A failure in Enter is answered here, on the first Execute, before anything uses the
        // missing player.
        if (!previewPlayer)
            return GiveUp("enemy " + std::to_string(choiceEnemyData.MasterId()) + " lacks rows or parts"), true;
        StepPreview(*enemyRoot);
        DragPlayerEvent();
    }
    // Also removes the dummy player, or stops his loading if he isn't ready yet.
    if (signal == Signal::Exit) ClearRootObjects();
    return true;
}

bool TimeLinePreviewManager::LateUpdateLogicStateEnemyPreview(Signal signal) {
    // The late update has a machine of its own and would run for an enemy whose setup failed,
    // hence the test. The physics function below has it for the same reason.
    if (signal == Signal::Execute && previewPlayer) enemyRoot->LateUpdateLogic();
    return true;
}
bool TimeLinePreviewManager::FixedUpdateLogicStateEnemyPreview(Signal signal) {
    if (signal == Signal::Execute && previewPlayer) enemyRoot->FixedUpdateLogic();
    return true;
}

bool TimeLinePreviewManager::LogicStateSMonsterPreview(Signal signal) {
    if (signal == Signal::Enter) {
        sMonsterRoot->Object()->SetActive(true);
        // LoadActor has already made sure that this model is there. The enemy differs: it is set
        // up from its master id, which can fail, and so needs a check.
        sMonsterRoot->SetupPreview(*this, GetModel(choiceSummonData.ModelName()));
        // This setup takes no hit points, unlike the enemy's, so they are given separately.
        sMonsterRoot->ActorParameter()->Hp = startHp;
        previewPlayer = engine::MakeOwn<SummonMonsterTimeLinePreviewPlayer>(*this, *sMonsterRoot);
    }
    if (signal == Signal::Execute) {
        StepPreview(*sMonsterRoot);
        DragPlayerEvent();
    }
    if (signal == Signal::Exit) ClearRootObjects();
    return true;
}

bool TimeLinePreviewManager::FixedUpdateLogicStateSummonMonsterPreview(Signal signal) {
    // Needs no test for a preview player, as Enter makes one in any case.
    if (signal == Signal::Execute) sMonsterRoot->FixedUpdateLogic();
    return true;
}

// Follows the summoned monster step by step, but has no physics function in the table of states.
bool TimeLinePreviewManager::LogicStateBuildingPreview(Signal signal) {
    if (signal == Signal::Enter) {
        buildingRoot->Object()->SetActive(true);
        buildingRoot->SetupPreview(*this, GetModel(choiceBuildingData.ModelName()));
        buildingRoot->ActorParameter()->Hp = startHp;
        previewPlayer = engine::MakeOwn<BuildingTimeLinePreviewPlayer>(*this, *buildingRoot);
    }
    if (signal == Signal::Execute) {
        StepPreview(*buildingRoot);
        DragPlayerEvent();
    }
    if (signal == Signal::Exit) ClearRootObjects();
    return true;
}

// --- players

bool TimeLinePreviewManager::LogicStatePlayerTimeLineLoad(Signal signal) {
    // Players load in two stages. The timelines come first, because their motion type decides
    // which file describes the looks; PlayerAssetLoad then builds the avatar. The avatar page
    // enters at the second stage, so its choices aren't overwritten by the file.
    const std::string path = GetTimeLinePath("Player", choicePlayerTimeLineName);
    if (signal == Signal::Enter && !timeLineDict.contains(choicePlayerTimeLineName))
        AddLoadAssetBundles({GetTimeLineAssetFileInfo(path)});
    if (signal == Signal::Exit) UnloadAssetBundles();
    if (signal != Signal::Execute || !IsDoneLoad()) return true;
    AddModelResource(path, choicePlayerTimeLineName, "", "");
    curTimeLine = FindTimeLine(choicePlayerTimeLineName);
    if (!curTimeLine) return GiveUp("no timelines " + choicePlayerTimeLineName), true;
    // Fails if the motion type is beyond the table or its file has no text.
    if (!LoadAvatar(curTimeLine->PlayerMotionType()))
        return GiveUp("no looks for motion type " + std::to_string(curTimeLine->PlayerMotionType())), true;
    TransitionSystemState(SystemState::PlayerAssetLoad);
    return true;
}

bool TimeLinePreviewManager::LogicStatePlayerAssetLoad(Signal signal) {
    if (signal == Signal::Enter) {
        // Has to come before CreatePlayer, which passes avatarData on to the player and the avatar
        // factory.
        avatarData.Recreate(*TableContainer());
        CreatePlayer();
    }
    if (signal == Signal::Exit) UnloadAssetBundles();
    // The build ends at some later time, so this is asked at each update. Collision is set up only
    // once the avatar is there.
    if (signal == Signal::Execute && playerRoot->IsAvatarLoaded()) {
        playerRoot->SetupCollisionForPreview(*this);
        TransitionSystemState(SystemState::PlayerPreview);
    }
    return true;
}

bool TimeLinePreviewManager::LogicStatePlayerPreview(Signal signal) {
    if (signal == Signal::Enter) {
        // The same root serves as the dummy of the enemy preview, which puts it 10 units ahead and
        // turns it round. Position and rotation are therefore set back here.
        previewActorOriginPos = {0, 0, 0};
        playerRoot->SetPosition(previewActorOriginPos);
        playerRoot->Object()->SetRotation(engine::NoRotation);
        previewPlayer = engine::MakeOwn<PlayerTimeLinePreviewPlayer>(*this, *playerRoot);
    }
    if (signal == Signal::Execute) StepPreview(*playerRoot);
    if (signal == Signal::Exit) Hide(*playerRoot);
    return true;
}

bool TimeLinePreviewManager::FixedUpdateLogicStatePlayerPreview(Signal signal) {
    if (signal == Signal::Execute) playerRoot->FixedUpdateLogic();
    return true;
}

/// The dummy that an enemy acts against.
bool TimeLinePreviewManager::SubUpdateStatePlayerLoad(Signal signal) {
    if (signal == Signal::Enter) {
        // Takes the looks of motion type 0 and so overwrites avatarData. On failure it stops
        // before anything is built, and only the log tells of it.
        if (!LoadAvatar(0)) return AddLog("no looks for the dummy player"), false;
        avatarData.Recreate(*TableContainer());
        CreatePlayer();
        // The enemy stands at the origin without rotation, so 10 units ahead and a turn of 180
        // degrees put the two face to face. It follows CreatePlayer, which places him at the
        // origin.
        playerRoot->SetPosition(engine::Forward * 10.0f);
        playerRoot->SetRotationEuler({0, 180, 0});
    }
    if (signal == Signal::Execute && playerRoot->IsAvatarLoaded()) {
        playerRoot->SetupCollisionForPreview(*this);
        // Ends only the loading. The dummy stays in the scene until HidePlayer is called by the
        // option panel or when the preview ends.
        subUpdateLogicFSM.Transition(nullptr);
    }
    return true;
}
