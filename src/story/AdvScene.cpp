#include "story/AdvScene.h"

#include "app/AppDelegator.h"
#include "app/UserDataContainer.h"
#include "engine/Assets.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Tween.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "gameplay_common/CameraShaker.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/MasterSet.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableContainer.h"
#include "story/AdvCharacterManager.h"
#include "story/AdvLogWindow.h"
#include "story/AdvMessageWindow.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonButton.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIStatusBarCtrl.h"
#include "ui/InputMask.h"
#include "ui/OpenWindow.h"
#include "webapi/ClientDatabase.h"

REGISTER_SCENE("Adventure", AdvScene)

using Ostravins::AdventureEndActionType;

namespace {
constexpr double scenarioFramesPerSecond = 300;
constexpr float lastFadeTime = 1;
constexpr std::uint32_t scenarioSheet = 1;
}  // namespace

AdvScene::AdvScene() = default;
AdvScene::~AdvScene() = default;

const TableContainer& AdvScene::Tables() const { return *AppDelegator::Instance()->TableContainer(); }

void AdvScene::OnStart() {
    // In space, not in the window.
    charModelRoot = engine::SceneObject::Make("charModelRoot");
    cameraShaker = engine::SceneObject::Make("cameraRig")->Add<::CameraShaker>();
    bgCamera = engine::SceneObject::Make("MainCamera", cameraShaker->Object())->Add<engine::Camera>();
    StartRoutine(StartUp());
}

engine::Routine AdvScene::StartUp() {
    CommonUI* common = CommonUI::Instance();
    common->FadeCtrl()->FadeOut(0);
    common->StatusBarCtrl()->Disp();
    logWindow->Init();
    logButton->SetButtonText(MessageText("Msg_Public_10025800"));

    const std::string sheetName = "AdvScenario" + std::to_string(UserDataContainer::Instance()->AdvId());
    Quon::MasterSet sheets(
        {{scenarioSheet, sheetName, &Quon::BinarySheet::rowType<Ostravins::Master::AdvScenarioMaster>}});
    while (!sheets.IsDone()) {
        sheets.Update();
        co_await engine::NextFrame();
    }
    const auto rows = sheets.AccessorManager()->GetAccessor<Ostravins::Master::AdvScenarioMaster>(scenarioSheet);
    sheets.Dispose();
    if (!rows) {
        engine::LogWarning("there is no story " + sheetName);
        Leave();
        co_return;
    }
    const auto scenario = std::make_shared<AdvScenario>();
    scenario->Setup(*rows);

    characterManager = engine::MakeOwn<AdvCharacterManager>();
    characterManager->Init(*AppDelegator::Instance()->TableContainer(), charModelRoot);
    characterManager->Load(scenario->GetUseCharacterIds());
    while (!characterManager->IsFinishLoadModel()) co_await engine::NextFrame();
    characterManager->Instanciate();

    Ostravins::WebApi::Container::UserMain user;
    Ostravins::Database::ClientDatabase::MyAccount()->GetUserMain(user);
    messageWindow->Init(user.uName.Get());
    SetLogButtonEnable(false);
    using Ostravins::GameSound;
    for (const auto type : {GameSound::PlayerType::Bgm, GameSound::PlayerType::Common, GameSound::PlayerType::Voice,
                            GameSound::PlayerType::Battle})
        GameSound::CreateSoundPlayer(type);
    startTime = engine::Clock::Get().RealNow();
    Play(scenario);
}

void AdvScene::Play(std::shared_ptr<const AdvScenario> scenario) {
    player = std::make_unique<AdvScenarioPlayer>(*this);
    InitButton();
    player->StartScenario(std::move(scenario), 0);
    isInit = true;
}

void AdvScene::InitButton() {
    button->Setup(engine::Bind(player.get(), &AdvScenarioPlayer::OnInput));
    skipButton->Setup(engine::Bind(player.get(), &AdvScenarioPlayer::OnSkip));
    logButton->Setup(engine::Bind(logWindow, &AdvLogWindow::Show));
}

void AdvScene::SetLogButtonEnable(bool enable) { Ostravins::OstravinsSystemUtil::SetButtonEnabled(*logButton, enable); }

void AdvScene::OnFrame() {
    if (!isInit || !enableUpdate) return;
    const double seconds = (engine::Clock::Get().RealNow() - startTime).InSeconds();
    player->UpdateLogic(static_cast<int>(seconds * scenarioFramesPerSecond));
    if (player->IsFinish()) OnFinish();
    else if (engine::Input::KeyPressed(engine::Key::Back)) OnBackKey();
}

void AdvScene::OnBackKey() {
    const CommonUI* common = CommonUI::Instance();
    if (common->InputMask()->IsMaskActive() || common->FadeCtrl()->IsFadeState() != FadeController::FadeState::None)
        return;
    if (!OpenWindow::CloseUppermost()) player->OnInput();
}

void AdvScene::OnFinish() {
    enableUpdate = false;
    CommonUI::Instance()->FadeCtrl()->FadeOut(lastFadeTime, engine::Bind(this, &AdvScene::Leave));
}

void AdvScene::Leave() {
    engine::StopTweensOf(messageWindow->Object());
    messageWindow->HideGlyph();
    switch (UserDataContainer::Instance()->AdvEndActionType()) {
        case AdventureEndActionType::None: break;
        case AdventureEndActionType::ToHome: Quon::Sys::LevelManager::JumpScene("Home", false, true, false); break;
        case AdventureEndActionType::Tutorial: TutorialManager::Instance()->OnFinishAdv(); break;
    }
}
