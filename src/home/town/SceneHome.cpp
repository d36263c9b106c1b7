#include "home/myroom/shared/BoxExtension.h"
#include "home/town/SceneHome.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/AssetLoadManager.h"
#include "app/Config.h"
#include "app/HWProperty.h"
#include "app/MaintenanceUI.h"
#include "app/UserDataContainer.h"
#include "battle/actors/ActorParamContainer.h"
#include "engine/Input.h"
#include "framework/FXCamera.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/shop/HomeShopTop.h"
#include "home/town/FunctionRestrictionManager.h"
#include "home/town/HomeCommonUI.h"
#include "home/town/HomeUIFooter.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/HomeUIManager.h"
#include "masterdata/TableContainer.h"
#include "social/GameInvitation.h"
#include "social/ReleaseEffect.h"
#include "social/party/LobbyRoom.h"
#include "story/QuestStory.h"
#include "story/TipsUI.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/CommonUIProfile.h"
#include "ui/FrontCanvasManager.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputMask.h"
#include "ui/OnlyKey.h"
#include "ui/OpenWindow.h"
#include "webapi/ClientDatabase.h"

REGISTER_SCENE("Home", SceneHome)

using Ostravins::GameEffectPlayer;
using Ostravins::GameSound;

namespace {
constexpr const char* dialogName = "UI/HomeDialog";
constexpr const char* scrollMaskName = "UI/ScrollMask";
constexpr float soundFadeTime = 0.5f;

/// What belongs to no screen can be closed while the tutorial leads, too.
bool LiesOverScreens(const engine::SceneObject& window) {
    return window.GetInParents<HomeUIDialog>() || window.GetInParents<::BoxExtension>() ||
           window.GetInParents<::ReleaseEffect>() || window.GetInParents<CommonUIProfile>() ||
           window.GetInParents<TipsUI>() || window.GetInParents<MaintenanceDialog>();
}
}  // namespace

SceneHome::SceneHome() = default;
SceneHome::~SceneHome() = default;

::TableContainer* SceneHome::TableContainer() const { return AppDelegator::Instance()->TableContainer(); }
GameEffectPlayer* SceneHome::EffectPlayer() const { return GameEffectPlayer::Instance(); }

void SceneHome::OnMade() { AppDelegator::Create(false); }
void SceneHome::OnStart() { StartRoutine(StartUp()); }

engine::Routine SceneHome::StartUp() {
    CommonUI* common = CommonUI::Instance();
    if (common->FadeCtrl()->IsFadeState() == FadeController::FadeState::None) common->FadeCtrl()->FadeOut(0);
    AppDelegator* app = AppDelegator::Instance();
    if (app->ConfigInstance()->ServerName().empty()) {
        while (app->InitStateValue() < AppDelegator::InitState::SelectServer) co_await engine::NextFrame();
        app->SetServer();
    }
    while (!app->IsReady()) co_await engine::NextFrame();

    using MemoryMode = AssetLoadManager::MemoryMode;
    assetLoadManager = engine::MakeOwn<AssetLoadManager>(
        app->HWPropertyInstance()->IsLowMemory() ? MemoryMode::Low : MemoryMode::Rich);
    std::vector<engine::Ref<Ostravins::GameSoundPlayer>> players;
    for (const auto type : {GameSound::PlayerType::Bgm, GameSound::PlayerType::Common, GameSound::PlayerType::Home,
                            GameSound::PlayerType::Voice, GameSound::PlayerType::Battle})
        players.push_back(GameSound::CreateSoundPlayer(type));
    sndBgmPlayer = players.front();
    GameEffectPlayer::Instance()->LoadFxAsync("Home");
    for (const auto& player : players)
        while (player && !player->IsReady()) co_await engine::NextFrame();

    common->HomeInit();
    common->CommonHeader()->SetReturnButtonAction(engine::Bind(this, &SceneHome::OnBackKey));
    common->CommonHeader()->SetSortButtonAction(engine::Bind(this, &SceneHome::OnSort));
    common->CommonHeader()->SetInfoButtonAction(engine::Bind(this, &SceneHome::OnInfo));
    SetActiveToModelCamera(false, 1, false);
    SetHeaderGradation(false);
    SetAspectScale();
    auto lock = InputMask::Lock(InputMask::LockType::NowLoadingImage);
    if (app->ConfigInstance()->ViewerID() <= 0) co_await LogIn();
    co_await AskServer();
    if (const std::uint32_t story = UserDataContainer::Instance()->IsTutorialPlaying() ? 0 : QuestStory::Due())
        co_await QuestStory::Tell(this, story);
    while (!GameEffectPlayer::Instance()->IsReady()) co_await engine::NextFrame();

    OnChangedJob();
    uiManager = engine::MakeOwn<HomeUIManager>();
    uiManager->Init(this, assetLoadManager.Get());
    while (!uiManager->IsInit()) {
        uiManager->UpdateLogic();
        co_await engine::NextFrame();
    }
    assetLoadManager->LoadAsyncFromResources(dialogName, true);
    assetLoadManager->LoadAsyncFromResources(scrollMaskName, true);
    while (!assetLoadManager->IsFinish()) co_await engine::NextFrame();
    dialog = assetLoadManager->GetResource(dialogName)->Make<HomeUIDialog>(mainUiRoot);
    dialog->Init();
    dialog->Object()->SetActive(false);
    scrollMask = assetLoadManager->GetResource(scrollMaskName)->Make(mainUiRoot);
    scrollMask->SetActive(false);

    homeLevel = Quon::Sys::LevelManager::AddLevel<LevelHome>("Home");
    while (!homeLevel->IsLoadComplete()) co_await engine::NextFrame();
    common->Header()->InitLimitedEffectView(GetSpriteScriptable(LevelHome::IconScriptableType::FoodIcon));
    lock.Release();
    homeUI->Init(this);
    functionRestriction = engine::MakeOwn<::FunctionRestrictionManager>();
    engine::List<Ostravins::WebApi::Container::Story> stories{};
    Ostravins::Database::ClientDatabase::MyAccount()->GetStories(stories);
    if (const auto& sheet = TableContainer()->FunctionRestrictionAccessor())
        functionRestriction->Setup(*sheet, stories);
    common->Footer()->SetButtonLock(*functionRestriction);
    isStarted = true;
    EnterFirstScreen();
}

void SceneHome::EnterFirstScreen() {
    using ReturnType = OstravinsSystemUtil_FacilityAdvType;
    UserDataContainer* run = UserDataContainer::Instance();
    if (run->IsTutorialPlaying()) TutorialManager::Instance()->SetSceneHome(this);
    const ReturnType from = run->HomeReturnType();
    run->SetHomeReturnType(ReturnType::None);
    if (from == ReturnType::Temple) return ToTempleReturn();
    if (from == ReturnType::Shop) return static_cast<void>(EntryTop<HomeShopTopCtrl>());
    if (from != ReturnType::None) return;
    // The tutorial opens its screens itself.
    if (run->IsTutorialPlaying() && run->IsTutorialSequencing())
        return AppDelegator::Instance()->Invitation()->NoneInvitation(false);
    homeUI->SetFooterActive(false);
    homeUI->SetHeaderActive(false);
    ToHomeMain(false);
}

/// The screens of the town are made for this height; on a lower screen they shrink.
static constexpr float ReferenceHeight = 1280;

void SceneHome::SetAspectScale() {
    const auto height = [](const engine::SceneObject* object) { return object->Size().y * object->LocalScale().y; };
    const float frame =
        height(CommonUI::Instance()->Header()->Object()) + height(CommonUI::Instance()->Footer()->Object());
    const float reference = ReferenceHeight - frame, actual = mainUiRoot->Size().y - frame;
    aspectScale = reference > actual && reference > 0 ? actual / reference : 1;
}

void SceneHome::OnFrame() {
    // Once the player is on his way to another scene, no screen begins any more.
    if (!isStarted || !homeLevel || homeLevel->IsDestroyed()) return;
    uiManager->UpdateLogic();
    assetLoadManager->UpdateLoading();
    const bool isFading = CommonUI::Instance()->FadeCtrl()->IsFadeState() != FadeController::FadeState::None;
    if (engine::Input::KeyPressed(engine::Key::Back) && !CommonUI::Instance()->InputMask()->IsMaskActive() && !isFading)
        BackKeyAction();
}

void SceneHome::BackKeyAction() {
    const engine::SceneObject* window = OpenWindow::Uppermost();
    if ((window && LiesOverScreens(*window)) || BackKeyFilter()) OnBackKey();
    else PressOnlyKey();  // which a finger could do as well
}

bool SceneHome::BackKeyFilter() {
    const UserDataContainer* run = UserDataContainer::Instance();
    const auto screen = uiManager->GetCurController<UIControllerBase>();
    return !run->IsTutorialSequencing() || run->IsTutorialBackKeyEnable() || (screen && screen->IsBackKeyAlwaysFree());
}

void SceneHome::OnBackKey() {
    if (!OpenWindow::CloseUppermost()) uiManager->OnBackKey();
}
void SceneHome::OnSort() { uiManager->OnSort(); }
void SceneHome::OnInfo() { uiManager->OnInfo(); }

void SceneHome::SetRoom(engine::Own<LobbyRoom> value) { room = std::move(value); }
std::string SceneHome::RoomName() const { return room ? room->Name : ""; }
std::uint32_t SceneHome::RoomNumber() const { return room ? room->Number : 0; }

void SceneHome::ReturnUILevel() {
    uiManager->ReturnUI();
    ResetDialog();
    ScrollMaskReset();
}

const LevelHome::SpriteTable& SceneHome::GetSpriteScriptable(LevelHome::IconScriptableType type) const {
    static const LevelHome::SpriteTable none;
    return homeLevel ? homeLevel->GetIconScriptable(type) : none;
}
const LevelHome::SpriteTable& SceneHome::GetSpriteIconCategory(Ostravins::IconCategory category) const {
    return GetSpriteScriptable(LevelHome::ConvertIcon(category));
}

void SceneHome::SetCommonBackground(CommonBgType index, bool isActive) {
    if (!commonBg) return;
    // The common sheet comes first, then one for each place.
    const int place =
        static_cast<int>(uiManager->GetCurGroupType()) - static_cast<int>(HomeUIManager::GroupType::Guild);
    commonBg->SetImageSprite(index == CommonBgType::General ? 0 : 1 + std::max(place, 0));
    commonBg->Object()->SetActive(isActive);
}
void SceneHome::CommonBackgroundSetActive(bool isActive) {
    if (commonBg) commonBg->Object()->SetActive(isActive);
}
void SceneHome::SetHeaderGradation(bool isActive) {
    if (!headerGradation) return;
    headerGradation->SetActive(isActive);
    CommonUI::Instance()->Header()->SetGradation(!isActive);
}

void SceneHome::DialogSetParent(engine::SceneObject* parent) {
    dialog->Object()->SetParent(parent, false);
    dialog->Object()->SetLocalPosition({0, 0, 0});
}

void SceneHome::ResetDialog() {
    if (!dialog->IsOpen()) DialogSetParent(mainUiRoot);  // nothing will close, and the screen it lies under may go
    dialog->CloseAll(engine::Bind(this, [this] { DialogSetParent(mainUiRoot); }));
    if (CommonUI::Instance()->IsDialog()) CommonUI::Instance()->Dialog()->CloseMessageDialog();
    if (CommonUI::Instance()->IsBoxExtension()) CommonUI::Instance()->BoxExtension()->Close();
}

void SceneHome::ScrollMaskSetParent(engine::SceneObject* parent) {
    scrollMask->SetParent(parent, false);
    scrollMask->SetLocalPosition({0, 0, 0});
    scrollMask->SetActive(false);
}
void SceneHome::SetScrollMask(engine::SceneObject* rect) {
    scrollMask->SetLocalPosition(rect->LocalPosition());
    scrollMask->SetActive(true);
}
void SceneHome::ScrollMaskReset() { ScrollMaskSetParent(mainUiRoot); }

void SceneHome::RequestPlayBgm(std::uint32_t bgmId) {
    if (bgmId == 0 || bgmId == nowBgmId || !sndBgmPlayer) return;
    sndBgmPlayer->FadeOut(soundFadeTime);
    sndBgmPlayer->Request(bgmId);
    nowBgmId = bgmId;
}

void SceneHome::OnDestroy() {
    if (uiManager) uiManager->Destroy();
    if (assetLoadManager) assetLoadManager->UnloadAll();
    if (homeLevel && Quon::Sys::LevelManager::IsValid()) homeLevel->Destroy();
    GameEffectPlayer::Instance()->Stop();
}
