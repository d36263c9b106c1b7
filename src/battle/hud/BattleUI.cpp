#include "battle/hud/BattleUI.h"

#include "app/AppDelegator.h"
#include "app/AssetBundleLoadOperation.h"
#include "app/Config.h"
#include "app/UserDataContainer.h"
#include "battle/actors/ActorBase.h"
#include "battle/actors/StAilmentController.h"
#include "battle/enemies/Enemy.h"
#include "battle/hud/BattleAnim.h"
#include "battle/hud/messages/BattleBossStagingName.h"
#include "battle/hud/messages/BattleGuideArrow.h"
#include "battle/hud/messages/BattleInstanceMessageController.h"
#include "battle/hud/messages/BattleInstanceWindowController.h"
#include "battle/hud/messages/BattleLevelUp.h"
#include "battle/hud/messages/BattleMarker.h"
#include "battle/hud/messages/BattlePartyLifeUI.h"
#include "battle/hud/messages/BattleQuestions.h"
#include "battle/hud/messages/BattleTimerUI.h"
#include "battle/hud/messages/BattleUIActionMsgManager.h"
#include "battle/hud/messages/EnemySkillMessageDraw.h"
#include "battle/hud/minimap/Minimap.h"
#include "battle/hud/missions/BattleMissionUI.h"
#include "battle/hud/palette/BattlePaletteManager.h"
#include "battle/hud/palette/BattlePaletteUI.h"
#include "battle/hud/plates/BattleActorNavigator.h"
#include "battle/hud/plates/BattleDamageUIManager.h"
#include "battle/hud/plates/BattleFloatingManager.h"
#include "battle/hud/plates/BattleTargetMarker.h"
#include "battle/hud/plates/BattleUIPlayer.h"
#include "battle/hud/plates/BattleUISinglePlayerTarget.h"
#include "battle/menus/BattleTreasureWindow.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleCameraManager.h"
#include "battle/scene/BattleChatManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/BattleStaging.h"
#include "battle/scene/FollowCamera.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Camera.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "framework/AssetFileInfo.h"
#include "framework/CRC32.h"
#include "framework/FadeController.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableDefines.h"
#include "social/ChatManager.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputMask.h"
#include "ui/LimitedEffectsView.h"
#include "ui/OnlyKey.h"
#include "ui/OpenWindow.h"
#include "ui/SpriteScriptableObject.h"
#include "ui/UISafeAreaManager.h"
#include "webapi/ClientDatabase.h"

REGISTER_COMPONENT(BattleUI)

using Ostravins::BattleType, Ostravins::GameSound, Ostravins::TableDefines;

namespace {

constexpr float canvasResolutionX = 1080;

}  // namespace

BattleUI::BattleUI() : questions(engine::MakeOwn<BattleQuestions>()) {}
BattleUI::~BattleUI() = default;
void BattleUI::OnDestroy() { questions->Drop(); }

const std::vector<Quon::AssetFileInfo>& BattleUI::AssetFileInfos() {
    static const auto infos = [] {
        std::vector<Quon::AssetFileInfo> all;
        for (const char* name : {"StatusIconAtlas", "SkillIconAtlas", "SkillNameAtlas", "ItemIconAtlas", "JobIconAtlas",
                                 "ChatStampAtlas", "MaterialIconAtlas", "EquipmentIconAtlas", "MonsterIconAtlas",
                                 "EquipTypeIconAtlas", "WorldImageAtlas", "AwardIconAtlas", "FoodIconAtlas"})
            all.push_back({"icon", name, engine::IsA<SpriteScriptableObject>});
        return all;
    }();
    return infos;
}

// --- set-up

template <class T>
T* BattleUI::MakeWidget(const char* resource, engine::SceneObject* parent, bool isActive) const {
    return OstravinsBattleUtil::InstantiateObj<T>(resource, parent, isActive);
}

void BattleUI::ReadIcons(const LoadedAssetBundles& loadAssetBundles) {
    for (std::size_t i = 0; i < iconScriptables.size(); ++i)
        if (const auto load = loadAssetBundles.find(AssetFileInfos()[i].AssetName);
            load != loadAssetBundles.end() && load->second)
            iconScriptables[i] = load->second->GetAsset<SpriteScriptableObject>();
}

bool BattleUI::IsWorldMode() { return BattleDataContainer::IsWorldMode(); }

void BattleUI::Init(BattleSceneManager& bsm, int maxPlayerCount, const LoadedAssetBundles& loadAssetBundles,
                    engine::Action onRetire, engine::Action, engine::Action changeTargetCallback,
                    engine::Action onToHome) {
    const BattleType battleType = BattleDataContainer::battleType;
    hub = &bsm;
    tableContainer = bsm.TableContainer();
    retireCallback = std::move(onRetire);
    toHomeCallback = std::move(onToHome);
    if (CommonUI* overlay = CommonUI::Existing()) {  // the town's bars would lie over the palette
        overlay->SetHeaderActive(false);
        overlay->SetFooterActive(false);
    }
    ReadIcons(loadAssetBundles);
    const auto* master = bsm.TableAccessorManager();
    statusIconTables = engine::MakeOwn<StatusEffectUi::Tables>(StatusEffectUi::Tables{
        master->GetAccessor<Ostravins::Master::StAilmentIconMasterData>(TableDefines::StAilmentIconMasterDataNameCrc32),
        master->GetAccessor<Ostravins::Master::BuffIconMasterData>(TableDefines::BuffIconMasterDataNameCrc32),
        &bsm.BattleDefine()});

    actionMsgManager = engine::MakeOwn<BattleUIActionMsgManager>();
    actionMsgManager->Init(actionMessageRoot);
    levelUp->Init();
    levelUp->Hide();
    levelUp->Object()->SetAsFirstSibling();  // whatever the player opens lies over it
    infoRoot->SetActive(!IsWorldMode());
    limitedEffectView = MakeWidget<LimitedEffectsView>("UI/LimitedEffectsView", limitedEffectRoot);
    if (limitedEffectView) {
        limitedEffectView->Init(GetIconScriptable(AssetType::FoodIcon), true);
        limitedEffectView->UpdateLimtedEffectStatus();
    }
    buildMarker = MakeWidget<BattleMarker>("Proto/Marker/BattleMarker", nullptr);
    buildMarker->Init();
    targetMarker = MakeWidget<BattleTargetMarker>("UI/Battle/BattleTargetMarker", nullptr);
    targetMarker->Init();
    if (battleType == BattleType::Quest) {
        partyLifeUI = MakeWidget<BattlePartyLifeUI>("UI/Battle/BattlePartyLifeUI", partyLifeRoot);
        partyLifeUI->Init(bsm);
    }
    battleStartAnim = MakeWidget<BattleAnim>(
        battleType == BattleType::Quest ? "UI/Battle/StartAnim" : "UI/Battle/StartAnimWorld", startAnimRoot, false);
    instanceMsgController->Init(canvasResolutionX, GetIconScriptable(AssetType::SkillIcon), tableContainer,
                                GetIconScriptable(AssetType::JobIcon));
    instanceWndController->Init(bsm);
    playerUis.resize(static_cast<std::size_t>(std::max(maxPlayerCount, 0)));
    targetEnemyNavigator->Init();
    selectPlayerTarget->Init(
        GetIconScriptable(AssetType::JobIcon), GetIconScriptable(AssetType::SkillIcon), tableContainer);
    selectPlayerTarget->Close();
    MakeWindows(bsm);
    MakePalette(bsm);
    InitChat();
    InitFooterItems(std::move(changeTargetCallback));
    TakeSidesOut();
    ChangeUIType(UIType::Battle);
    tapToNextText->Object()->SetActive(false);
    tapToNextText->SetText(MessageText("Msg_Battle_10025800"));
    questions->SetTimeLimit(OstravinsBattleUtil::GetContinueFlowLimitTime(bsm.BattleDefine(), battleType));
    safeArea = Object()->GetInParents<UISafeAreaScaler>();
}

void BattleUI::MakePalette(BattleSceneManager& bsm) {
    auto* palette =
        OstravinsBattleUtil::InstantiateUIObj<BattlePaletteUI>("UI/Battle/BattlePaletteUI", paletteUIRoot, true);
    BattlePaletteManager::InitializeResourcePackage package;
    package.BattleUIAccessor = std::make_unique<BattlePaletteBattleUIAccessor>(this);
    package.BSMAccessor = std::make_unique<BattlePaletteBSMAccessor>(&bsm);
    package.PaletteUI = palette;
    package.SkillSSO = GetIconScriptable(AssetType::SkillIcon);
    package.ItemSSO = GetIconScriptable(AssetType::ItemIcon);
    package.CommonSEPlayer = GameSound::FindSoundPlayer(GameSound::PlayerType::Common);
    package.BattleSEPlayer = GameSound::FindSoundPlayer(GameSound::PlayerType::Battle);
    package.Master = bsm.TableAccessorManager();
    if (const auto* players = bsm.PlayerManager()) package.SkillTLDict = players->GetAllSkillTimeLine();
    package.WorldMode = IsWorldMode();
    paletteManager = engine::MakeOwn<BattlePaletteManager>(std::move(package));
    paletteManager->SetPaletteInSkill();
}

void BattleUI::InitChat() {
    if (!chatManager) return;
    const auto closeOthers = engine::Bind(this, &BattleUI::CloseSmallThings);
    chatManager->SetUpObjects(
        {{paletteUIRoot, true}, {changeTargetButton->Object(), true}, {partyButton->Object(), true}});
    chatManager->Init(GetIconScriptable(AssetType::ChatStamp), GetIconScriptable(AssetType::JobIcon),
                      engine::Bind(this, &BattleUI::SendChat), engine::Bind(this, &BattleUI::SendStamp),
                      engine::Bind(this, [this](std::uint32_t viewerId) { OpenUserProfileWindow(viewerId); }), nullptr,
                      BattleDataContainer::battleType != BattleType::Quest, IsWorldMode(), closeOthers, closeOthers);
}

void BattleUI::SendChat(const std::string& message) {
    Ostravins::WebApi::Container::UserMain user;
    Ostravins::Database::ClientDatabase::MyAccount()->GetUserMain(user);
    const std::uint32_t ownId = chatManager->GetNewOwnMessageId();
    const auto* me = hub->PlayerManager()->MyUserInfo();
    const std::uint16_t relation = OstravinsBattleUtil::GetRelationFlag(false, false, me && me->PartyId() != 0, false);
    chatManager->SendMessage(user.uName, message, relation, ownId);
    const std::int32_t handle = hub->BattleChatManager()->RegisterMessage(message);
    hub->SendBattleChat(message, handle, 0, chatManager->TargetType(), ownId);
    chatManager->CloseInputArea();
}

void BattleUI::SendStamp(std::uint32_t stampId) {
    chatManager->StampSprite(myActorId, stampId, true);
    hub->SendBattleChat("", -1, stampId, chatManager->TargetType(), 0);
    chatManager->CloseInputArea();
}

void BattleUI::CloseSmallThings() {
    CloseSingleTarget();
    CloseLargeMap();
    ClosePortableItem();
}

void BattleUI::InitFooterItems(engine::Action changeTargetCallback) {
    constexpr std::uint32_t changeTargetSe = 1600080;
    const auto setUp = [this](FlipButton* button, auto action) {
        button->Setup(engine::Bind(this, std::move(action)));
    };
    setUp(partyButton, [this] {
        CloseSmallThings();
        if (IsWorldMode()) OpenPartyMenu();
        else OpenPartyMemberMenu(nullptr);
    });
    setUp(menuButton, [this] {
        CloseSingleTarget();
        CloseLargeMap();
        ToMenuCallback();
    });
    setUp(bagButton, [this] {
        CloseSingleTarget();
        CloseLargeMap();
        ToTreasureCallback();
    });
    setUp(mapButton, [this] { OpenMap(); });
    setUp(changeTargetButton, [changeTarget = std::move(changeTargetCallback)] {
        OstravinsBattleUtil::PlaySE(changeTargetSe, GameSound::PlayerType::Battle);
        changeTarget();
    });
    setUp(screenBtn, [this] {
        const engine::Action callback = screenBtnCallback;
        callback();
    });
    screenBtn->Object()->SetActive(false);
    treasureLimitText->SetText(MessageText("Msg_Battle_10025700"));
    treasureLimitMark->Object()->SetActive(false);
    OnOptionWindowClose();
}

/// They come in when the battle starts.
void BattleUI::TakeSidesOut() {
    leftSidePosition = leftSideRoot->AnchoredPosition();
    rightSidePosition = rightSideRoot->AnchoredPosition();
    bottomSidePosition = bottomSideRoot->AnchoredPosition();
    leftSideRoot->SetAnchoredPosition({leftSideOutPosition->AnchoredPosition().x, leftSidePosition.y});
    rightSideRoot->SetAnchoredPosition({rightSideOutPosition->AnchoredPosition().x, rightSidePosition.y});
    bottomSideRoot->SetAnchoredPosition({bottomSidePosition.x, bottomSideOutPosition->AnchoredPosition().y});
}

void BattleUI::SetMainCamera(engine::Camera* mainCamera) {
    damageUIManager = engine::MakeOwn<BattleDamageUIManager>();
    damageUIManager->Init(damageUIRoot);
    const auto load = [](const char* name) { return engine::Resources::Load<engine::Template>(name); };
    BattleFloatingManager::BattleFloatingSet set;
    set.SetFromSyncSettings(BattleDataContainer::BattleSyncSettings);
    set.PlayerPrefab = load("UI/Battle/BattleFloatingPlayer");
    set.ZakoPrefab = load("UI/Battle/BattleFloatingZako");
    if (IsWorldMode()) {
        set.GOPrefab = load("UI/Battle/BattleFloatingGO");
    } else {
        set.OtherPrefab = load("UI/Battle/BattleFloatingOther");
        set.BossPrefab = load("UI/Battle/BattleFloatingBoss");
    }
    staging = engine::MakeOwn<BattleStaging>();
    floatingManager = engine::MakeOwn<BattleFloatingManager>();
    floatingManager->Init(set, floatingObjectRoot, activeFloatingObjectRoot, UICamera, mainCamera, {1, 1, 1},
                          Object()->LocalPosition().z, GetIconScriptable(AssetType::StatusIcon));
}

void BattleUI::ChangeUIType(UIType type) {
    for (std::size_t i = 0; i < UITypeRoots.size(); ++i) UITypeRoots[i]->SetActive(i == static_cast<std::size_t>(type));
    SetFloatingVisivle(type == UIType::Battle);
}
void BattleUI::SetFloatingVisivle(bool isVisible) { activeFloatingObjectRoot->SetActive(isVisible); }

BattleUI::SpriteTable BattleUI::GetIconScriptable(AssetType type) const {
    const auto index = static_cast<std::size_t>(type);
    return index < iconScriptables.size() ? iconScriptables[index] : nullptr;
}
void BattleUI::SetWorldMimimapMode(bool flag) {
    isWorldMimimapMode = flag;
    minimap->SetWorldMimimapMode(flag);
}

// --- each step of the battle, of which a drawn frame holds several or none

void BattleUI::UpdateLogic(BattleSceneManager& bsm) {
    const ActorBase* me = bsm.GetActor(myActorId);
    if (me) {
        const ::StAilmentController& ailments = *me->StAilmentController();
        paletteManager->SetStAilment(ailments.Seal().IsActive, ailments.Silence().IsActive);
        paletteManager->UpdateLogic(bsm.GameDeltaTime());
    }
    enemySkillMessageDraw->UpdateLogic(bsm.GameDeltaTime());
    questions->UpdateLogic();
    if (std::exchange(drawnFrame, engine::Clock::Get().FrameCount()) != engine::Clock::Get().FrameCount())
        UpdateDrawn(bsm);
}

/// What is only seen or pressed.
void BattleUI::UpdateDrawn(BattleSceneManager& bsm) {
    const ActorBase* me = bsm.GetActor(myActorId);
    if (bsm.PlayerManager()) ShowPartyNumbers(*bsm.PlayerManager());
    for (const auto& [id, panel] : playerObjectIndex)
        if (const ActorBase* actor = bsm.GetActor(id)) {
            panel->UpdateStatusIcon(*actor, *statusIconTables);
            if (me) selectPlayerTarget->UpdateLogic(*actor, me->AreaId());
        }
    for (const auto& [key, plate] : floatingObjects) {
        const ActorBase* actor = bsm.GetActor(key);
        if (!actor) continue;
        if (plate->Type() == BattleFloating::FloatingType::Boss)
            plate->SetIsAreaChanging(static_cast<const Enemy&>(*actor));
        if (!plate->Object()->IsActiveSelf()) continue;
        ChooseWhatShows(key, *plate);
        plate->UpdateStatusIcon(*actor, *statusIconTables);
        plate->UpdateLogic(bsm.ClientRoomFrame());
    }
    UpdateBossTarget(bsm);
    minimap->UpdateActorPositions(bsm, engine::Clock::Get().DeltaSeconds(), myActorId);
    if (const ActorBase* target = targetActorId != 0 ? bsm.GetActor(targetActorId) : nullptr)
        minimap->UpdateActorPosition(Minimap::LockKey, *target, 0, false);
    minimap->UpdateLogic();
    for (const auto& panel : playerUis)
        if (panel) panel->UpdateLogic(bsm.ClientRoomFrame());
    ArrangeFight(bsm);
    timer->UpdateTime();
    treasureWindow->UpdateLogic();
    treasureOrganizeWindow->UpdateLogic();
    actionMsgManager->UpdateLogic();
    if (limitedEffectView) {
        const Player* player = bsm.PlayerManager() ? bsm.PlayerManager()->GetControlPlayer() : nullptr;
        limitedEffectView->UpdateLogic(player ? player->GetSurvivalSecondTime(bsm.GameTime()) : 0);
    }
    if (tutorialGuideArrow) tutorialGuideArrow->UpdateLogic();
    UpdateNavigator(bsm);
    if (chatManager) {
        const auto* user = bsm.PlayerManager() ? bsm.PlayerManager()->MyUserInfo() : nullptr;
        if (IsWorldMode()) chatManager->SetIsParty(user && user->PartyId() != 0);
        chatManager->UpdateLogic();
    }
    damageUIManager->UpdateLogic();
}

/// Also in frames without a step: a key counts as pressed in one frame only.
void BattleUI::OnFrame() {
    if (drawnFrame == 0) return;  // the battle is still to begin
    const CommonUI* overlay = CommonUI::Existing();
    if (overlay && overlay->FadeCtrl()->IsFadeState() != FadeController::FadeState::None) return;
    instanceMsgController->UpdateLogic();
    if (!overlay || !overlay->InputMask()->IsMaskActive()) UpdateBackKey();
}

/// Of common enemies and of things only the one at which the player aims is named, the others show what they have lost.
/// The player's own HP stand in his panel; once they are few he sees them here, too.
void BattleUI::ChooseWhatShows(std::uint32_t typedActorId, BattleFloating& plate) const {
    using Kind = BattleFloating::FloatingType;
    using Rank = BattleFloating::Rank;
    using Shows = BattleFloating::Shows;
    const bool isMine = typedActorId == myActorId, isAim = typedActorId == targetActorId;
    const bool isOneOfMany = plate.Type() == Kind::Zako || plate.Type() == Kind::Other;
    plate.SetShows(isMine ? Shows::Danger : isOneOfMany && !isAim ? Shows::Wounds : Shows::All);
    const Rank ofOthers = plate.Type() == Kind::Boss ? Rank::Boss : Rank::Others;
    plate.SetRankOfActor(isAim ? Rank::Target : isMine ? Rank::Mine : ofOthers);
}

/// Who fights and what is told of him, clear of each other and of the keys.
void BattleUI::ArrangeFight(BattleSceneManager& bsm) {
    staging->Arrange(bsm, targetActorId != 0 ? bsm.GetActor(targetActorId) : nullptr);
    std::vector<engine::Rect> keys;
    const auto add = [&](const engine::SceneObject* part) {
        if (!part->IsActive()) return;
        engine::Vec3 corners[4];
        part->WorldCorners(corners);
        const engine::Vec2 low(activeFloatingObjectRoot->PointToLocal(corners[0])),
            high(activeFloatingObjectRoot->PointToLocal(corners[2]));
        keys.push_back({low.x, low.y, high.x - low.x, high.y - low.y});
    };
    for (const engine::SceneObject* part : {minimap->Object(), infoRoot.Get(), menuButton->Object(),
                                            bagButton->Object(), mapButton->Object(), bottomSideRoot.Get()})
        add(part);
    missionUIController->ForEachPanel(add);
    floatingManager->UpdateLogic(keys, damageUIManager->Shown());
    missionUIController->SetIsFight(targetActorId != 0);
    missionUIController->UpdateGoal(bsm);
}

void BattleUI::UpdateNavigator(BattleSceneManager& bsm) {
    const Player* player = bsm.PlayerManager() ? bsm.PlayerManager()->GetControlPlayer() : nullptr;
    if (!player) return;
    const engine::Vec3 target = targetMarker->Object()->Position();
    const auto& camera = *bsm.BattleCameraManager()->GetFollowCamera()->GetCamera();
    targetEnemyNavigator->UpdateLogic(IsUseTargetMarker() && targetMarker->CurType() == BattleTargetMarker::Type::Lock,
                                      *player->Object(), OstravinsBattleUtil::CheckInCamera(camera, target), target);
    SetIsPlayerAtBasePoint(player->IsBasePoint());
}

// --- the back key closes one thing, the uppermost

void BattleUI::UpdateBackKey() {
    if (!engine::Input::KeyPressed(engine::Key::Back)) return;
    if (UserDataContainer::Instance()->IsTutorialBattle()) OnBackKeyForTutorial();
    else OnBackKey();
}

/// What lies over the battle itself can be closed in the tutorial, too.
bool BattleUI::IsUnderOverlay() {
    CommonUI* overlay = CommonUI::Existing();
    return overlay && (overlay->SystemDialog()->IsOpen() || (overlay->IsDialog() && overlay->Dialog()->IsOpen()) ||
                       overlay->IsOpenTips());
}

void BattleUI::OnBackKeyForTutorial() {
    if (IsUnderOverlay()) OpenWindow::CloseUppermost();
    else if (instanceWndController->IsWndActivating()) instanceWndController->OnBackKey();
    else PressOnlyKey();
}

void BattleUI::OnBackKey() {
    if (OpenWindow::CloseUppermost()) return;
    if (minimap->MapState() == Minimap::MiniMapState::Full) CloseLargeMap();
    else if (paletteManager->IsOpenPortableItem()) ClosePortableItem();
    else OpenBattleMenu();
}
