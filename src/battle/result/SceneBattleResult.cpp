#include "battle/result/SceneBattleResult.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/Config.h"
#include "app/MaintenanceUI.h"
#include "app/UserDataContainer.h"
#include "battle/result/BattleResultRewardPanel.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Input.h"
#include "framework/CRC32.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/Accessor.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "platform_sdk/AttributionManager.h"
#include "story/QuestStory.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonUI.h"
#include "ui/FrontCanvasManager.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputMask.h"
#include "ui/OpenWindow.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"
#include "webapi/Quest.h"
#include "webapi/Raid.h"
#include "webapi/WebApiClient.h"
#include "webapi/WebApiError.h"
#include "webapi/World.h"

REGISTER_SCENE("BattleResult", SceneBattleResult)

using AssetBundles::AssetBundleManager;
using Ostravins::BattleType, Ostravins::GameSound;
using Quon::Sys::LevelManager;
namespace Master = Ostravins::Master;
using namespace Ostravins::Database;
using namespace Ostravins::WebApi;

namespace {

constexpr float fadeTime = 0.2f;
constexpr const char* iconNames[] = {
    "MonsterIconAtlas", "MaterialIconAtlas",  "ItemIconAtlas",       "EquipmentIconAtlas",
    "AccessoryAtlas",   "EquipTypeIconAtlas", "SkillIconAtlas",      "JobIconAtlas",
    "CommonIconAtlas",  "AwardIconAtlas",     "QuestSelectAreaAtlas"};

/// Figures and drops that both kinds of battle have.
template <class Answer>
void Take(BattleResultReward& reward, const Answer& answer) {
    reward.JobExp = answer.resultP.jExp;
    reward.JobLevel = answer.resultP.jLV;
    reward.SkillPoint = answer.resultP.sPoint;
    reward.DropGold = static_cast<std::int32_t>(answer.resultP.gold);
    reward.GatheringItems = answer.resultHM;
}

}  // namespace

::TableContainer* SceneBattleResult::TableContainer() const { return AppDelegator::Instance()->TableContainer(); }

void SceneBattleResult::OnMade() { AppDelegator::Create(false); }
void SceneBattleResult::OnStart() { StartRoutine(StartUp()); }

void SceneBattleResult::OnFrame() {
    if (!isStarted) return;
    resultPanel->UpdateLogic();
    const CommonUI* overlay = CommonUI::Instance();
    if (engine::Input::KeyPressed(engine::Key::Back) && !isNextScene && !overlay->InputMask()->IsMaskActive() &&
        overlay->FadeCtrl()->IsFadeState() == FadeController::FadeState::None && !OpenWindow::CloseUppermost())
        resultPanel->OnBackKey();
}

engine::Routine SceneBattleResult::StartUp() {
    CommonUI* overlay = CommonUI::Instance();
    overlay->FadeCtrl()->FadeOut(0);
    AppDelegator* app = AppDelegator::Instance();
    if (app->ConfigInstance()->ServerName().empty()) {
        while (app->InitStateValue() < AppDelegator::InitState::SelectServer) co_await engine::NextFrame();
        app->SetServer();
    }
    while (!app->IsReady()) co_await engine::NextFrame();

    const auto make = [](const char* name, engine::SceneObject* parent) {
        const auto piece = engine::Resources::Load<engine::Template>(name);
        engine::SceneObject* made = piece ? piece->Make(parent) : nullptr;
        if (made) made->SetActive(false);
        return made;
    };
    modelLight = make("UI/ModelLight", Object());
    questDetail = make("UI/Home/HomeQuestDetail", detailRoot);
    stamp = make("UI/Result/ResultStampAnim", stampRoot);
    sndBgmPlayer = GameSound::CreateSoundPlayer(GameSound::PlayerType::Bgm);
    GameSound::CreateSoundPlayer(GameSound::PlayerType::Common);
    GameSound::CreateSoundPlayer(GameSound::PlayerType::Home);
    resultPanel->Init();

    std::array<std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation>, std::size(iconNames)> loads;
    for (std::size_t i = 0; i < loads.size(); ++i)
        loads[i] = AssetBundleManager::LoadAssetAsync("icon", iconNames[i], engine::IsA<SpriteScriptableObject>);
    Report();
    app->ConfigInstance()->SaveUnfinishBattle(BattleType::None);
    for (std::size_t i = 0; i < loads.size(); ++i) {
        while (loads[i] && !loads[i]->IsDone()) co_await engine::NextFrame();
        if (loads[i]) icons[i] = loads[i]->GetAsset<SpriteScriptableObject>();
        AssetBundleManager::UnloadAssetBundle("icon");
    }
    while (!questEndApiFinish) co_await engine::NextFrame();

    // The tutorial and the notice of a maintenance lead on from here.
    if (UserDataContainer::Instance()->IsTutorialBattle()) {
        TutorialManager::Instance()->OnFinishBattle();
        co_return;
    }
    if (overlay->MaintenanceUI()->IsMaintenance()) co_return;

    resultPanel->SetQuestDetail(questDetail, stamp);
    resultPanel->SetQuestTitle(BattleDataContainer::QuestId, BattleDataContainer::IsWorldMode());
    overlay->SetHeaderActive(false);
    overlay->SetFooterActive(false);
    overlay->InputMask()->AllUnLockToTitle();
    isStarted = true;
    const bool isQuest = BattleDataContainer::battleType == BattleType::Quest;
    if (isQuest && isClear) OnQuestCleared();
    if (isQuest && BattleDataContainer::IsEndByRelayError) {
        // Who lost his line in the battle has read of it there.
        if (isClear || Quon::Sys::LevelManager::Instance()->LastSceneName() == "GameBattle") ToNextScene();
        else TellBrokenOff();
        co_return;
    }
    overlay->FadeCtrl()->FadeIn(fadeTime);
    while (overlay->FadeCtrl()->IsFadeState() != FadeController::FadeState::None) co_await engine::NextFrame();
    resultPanel->SetSpriteScriptable(
        MaterialIconScriptable(), ConsumIconScriptable(), EquipIconScriptable(), EquipTypeIconScriptable(),
        SkillIconScriptable(), JobIconScriptable(), CommonIconScriptable());
    resultPanel->Setup(
        *this, isClear, BattleDataContainer::QuestId, isNewRecode, clearTime, gPoint, gTotalPoint, reward,
        MonsterIconScriptable(), engine::Bind(this, &SceneBattleResult::ToNextScene), MapScriptable());
}

void SceneBattleResult::ShowModelView(bool isActive) {
    modelCamera->Object()->SetActive(isActive);
    if (isActive) fcm->FrontCanvasRect()->SetActive(true);
    SetModelLightActive(isActive);
}
void SceneBattleResult::SetModelLightActive(bool isActive) {
    if (modelLight) modelLight->SetActive(isActive);
}

// --- the outcome

/// Refused or not, the scene goes on with what it knows then. His rewards may be on his account all the same, and here
/// he sees none, so he is told.
void SceneBattleResult::Report() {
    const auto end = [this]<class Answer>(
                         const ServerCall::Request& send, void (SceneBattleResult::*take)(const Answer&)) {
        ServerCall::AskAndStore<Answer>(
            this, send,
            [this, take](const Answer* answer) {
                if (answer) (this->*take)(*answer);
                questEndApiFinish = true;
            },
            nullptr);
    };
    switch (BattleDataContainer::battleType) {
        case BattleType::Quest:
            return end([](auto received, auto failed) { Quest::End(BattleDataContainer::QuestId, received, failed); },
                       &SceneBattleResult::OnQuestEnd);
        case BattleType::World:
            return end([](auto received, auto failed) { World::End(BattleDataContainer::QuestId, received, failed); },
                       &SceneBattleResult::OnWorldEnd);
        case BattleType::Raid:
            reward.GatheringItems = BattleDataContainer::RaidRewards;
            reward.DropGold = static_cast<std::int32_t>(BattleDataContainer::RaidGold);
            return Raid::End::Send(BattleDataContainer::QuestRoomNumber,
                                   engine::Bind(this, [this] { questEndApiFinish = true; }), nullptr);
        default: questEndApiFinish = true;
    }
}

void SceneBattleResult::OnQuestEnd(const Quest::QuestEndResponse& answer) {
    const auto& clear = answer.resultQC;
    isClear = clear.endState == 1;
    isQuestClearAtFirstTime = clear.nu == 1;
    isNewRecode = clear.bTimeUpdated == 1;
    clearTime = clear.clearTime;
    gPoint = clear.gPoint;
    DBMyAccount* account = ClientDatabase::MyAccount();
    Container::UserMain user;
    account->GetUserMain(user);
    gTotalPoint = user.gPoint;

    Take(reward, answer);
    reward.RewardGold = static_cast<std::int32_t>(clear.gold);
    reward.FirstClearItems = answer.resultF;
    reward.BonusItems = answer.resultBN;
    reward.matchings = answer.matchings;
    if (answer.responsedresultMP) account->SetMatchingPoint(answer.resultMP);
    account->GetMatchingPoint(reward.matchingPoint);
    // What the account knew before may be of another day or week.
    reward.beforeMPoint = reward.matchingPoint;
    for (const auto& companion : answer.matchings)
        for (std::uint32_t* sum : {&reward.beforeMPoint.mPointD, &reward.beforeMPoint.mPointW})
            *sum -= std::min(*sum, companion.mPoint);
}

void SceneBattleResult::OnWorldEnd(const World::WorldEndResponse& answer) { Take(reward, answer); }

// --- what a cleared quest opens

void SceneBattleResult::OnQuestCleared() {
    Quests quests;
    ClientDatabase::GetDBQuest(DBQuestGroup::Type::Default)->GetQuestBodys(quests);
    auto* session = UserDataContainer::Instance();
    if (Master::WorldBattleList world{}; CheckReleaseWorld(BattleDataContainer::QuestId, quests, world))
        session->SetReleaseWorldId(world.Id);
    if (session->IsTutorialPlaying()) {
        AttributionManager::MeasureEvent(AttributionManager::EventType::FirstQuestFinish);
        TutorialManager::Instance()->OnLogicEvent(Tavro::NameId("QuestClear"));
    }
    CheckPlayAdventure(BattleDataContainer::QuestId, isQuestClearAtFirstTime);
}

std::uint32_t SceneBattleResult::GetQuestClearCount(const Quests& quests, std::uint32_t questId) {
    std::uint32_t count = 0;
    for (const auto& quest : quests)
        if (quest.qID == questId) count = quest.clears;
    return count;
}

bool SceneBattleResult::CheckReleaseWorld(std::uint32_t nowQuestId, const Quests& quests,
                                          Master::WorldBattleList& row) const {
    const auto& worlds = TableContainer()->WorldBattleAccessor();
    for (int i = 0; worlds && worlds->GetRow(i, row); ++i) {
        const auto required = row.RequireClearQuestsValue(worlds);
        const auto numbers = row.RequireClearNumberValue(worlds);
        if (std::ranges::find(required, nowQuestId) == required.end() || numbers.size() < 2) continue;
        const std::int64_t times = numbers[1];
        // Only the clear that reaches the number opens it, no later one.
        const auto isDone = [&](std::uint32_t id) {
            const std::int64_t clears = GetQuestClearCount(quests, id);
            return id == nowQuestId ? times >= 0 && clears == times : times < 0 || clears >= times;
        };
        const auto needed = numbers[0] == 0 ? static_cast<std::ptrdiff_t>(required.size()) : numbers[0];
        if (std::ranges::count_if(required, isDone) >= needed) return true;
    }
    row = {};
    return false;
}

void SceneBattleResult::CheckPlayAdventure(std::uint32_t questId, bool isFirst) {
    Master::QuestBattleList quest{};
    if (!TableContainer()->Find(questId, quest)) return;
    constexpr int firstChapter = 1, storyQuest = 2;
    if (isFirst && quest.Chapter == firstChapter && quest.QuestType == storyQuest)
        AttributionManager::MeasureEvent(AttributionManager::EventType::OR1Clear);

    playEventStoryId = QuestStory::DueAfter(questId);
}

// --- leaving

void SceneBattleResult::TellBrokenOff() {
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("MsgQuestEnded"), MessageText("MsgQuestBrokenOff"), MessageText("Msg_Public_10000100"),
        engine::Bind(this, &SceneBattleResult::ToNextScene));
}

void SceneBattleResult::ToNextScene() {
    if (!std::exchange(isNextScene, true)) StartRoutine(Leave());
}

engine::Routine SceneBattleResult::Leave() {
    constexpr float musicFadeTime = 0.5f;
    FadeController* fade = CommonUI::Instance()->FadeCtrl();
    while (fade->IsFadeState() != FadeController::FadeState::Fading) {
        if (fade->IsFadeState() == FadeController::FadeState::None) fade->FadeOut(fadeTime);
        co_await engine::NextFrame();
    }
    if (sndBgmPlayer) sndBgmPlayer->FadeOut(musicFadeTime);
    BattleDataContainer::Reset();
    if (playEventStoryId != 0) co_await QuestStory::Tell(this, playEventStoryId);
    LevelManager::JumpScene("Home", false, true, true);
}
