#include "home/top/HomeTopUI.h"

#include "app/AppDelegator.h"
#include "app/UserDataContainer.h"
#include "engine/Clock.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/clan/ClanRequests.h"
#include "home/hall/HomeTopBackground.h"
#include "home/myroom/shared/BoxExtension.h"
#include "home/notices/HomeLoginPackBonus.h"
#include "home/top/HomeAllWorldCampaignInfo.h"
#include "home/top/HomeBanner.h"
#include "home/town/HomeAnnounce.h"
#include "home/town/HomeUIGuildGroup.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/LockedFeature.h"
#include "home/town/SceneHome.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableContainer.h"
#include "platform_sdk/MorvathUtil.h"
#include "social/GameInvitation.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/ResultAnim.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Home.h"
#include "webapi/Pbox.h"
#include "webapi/WebApiManager.h"

REGISTER_TEMPLATE("UI/Home/HomeMainUI", HomeTopUI)

using Ostravins::OstravinsSystemUtil;
using News = OstravinsSystemUtil::NewsCategory;
using namespace Ostravins::WebApi;

void HomeTopUI::Init(SceneHome* homeScene) {
    home = homeScene;
    CommonUI* common = CommonUI::Instance();
    const bool isInvited = AppDelegator::Instance()->Invitation()->IsInvitation();
    common->SetFooterActive(!isInvited);
    common->SetHeaderActive(!isInvited);
    common->SetLimitedEffectStatusActive(true);
    HomeUIHeader* header = common->Header();
    header->SetToShopButton(true);
    SetHeaderProfileActive();
    common->BoxExtension()->Init(home);
    Ostravins::Master::SystemDefinesMaster defines;
    home->TableContainer()->GetSystemDefines(defines);
    routineInterval = defines.RoutineConnectionInterval;
    if (auto* background = home->GetUIManager()->GetBackground<HomeTopBackground>()) {
        background->Object()->SetActive(true);
        background->BlackBoardActive(false);
    }
    Object()->SetActive(true);

    menuButton->Setup(engine::Bind(home, &SceneHome::ToSystemMenu));
    friendButton->Setup(engine::Bind(home, &SceneHome::ToFirend));
    recodeButton->Setup(engine::Bind(home, &SceneHome::ToAchievement));
    presentboxButton->Setup(engine::Bind(this, &HomeTopUI::OpenPresents));
    missionButton->Setup(engine::Bind(this, &HomeTopUI::OpenMissions));
    clanButton->Setup(engine::Bind(this, [this] {
        Container::ClanDetail clan;
        Ostravins::Database::ClientDatabase::MyClan()->GetClanDetail(clan);
        if (clan.clAid != 0) home->ToClan();
        else home->ToClanEntry();
    }));
    SetupPacks();

    if (Announce()) Announce()->Init(home, engine::Bind(this, &HomeTopUI::SetNewsBatch));
    if (Banner()) {
        Banner()->SetOutObjects(engine::Bind(this, [this] { OutObjects(nullptr); }));
        Banner()->Init(home, home->GetHomeBannerScriptable());
    }
    headerSides = {header->LtdRect(), header->PlayerRoot()};
    AddLeftSideObjects(headerSides);
    SetSideInStartPosition();
    SetNewsBatch();
    ClanRequests::Instance()->Read();
    SetupCharaTapMode();
    campaignInfo->SetCampaign(
        *home->TableContainer(), home->GetSpriteScriptable(LevelHome::IconScriptableType::WorldCampaign));
}

void HomeTopUI::Finish(SceneHome*) {
    if (auto* hall = home->GetUIManager()->GetCurGroup<HomeUIGuildGroup>()) hall->SuspendExtra();
    SetOriginalPosition();
    MoveTriggerButton(Object());  // who goes on from the free view leaves it here
    Object()->SetActive(false);
    RemoveLeftSideObjects(headerSides);
    CommonUI* common = CommonUI::Instance();
    common->SetLimitedEffectStatusActive(false);
    common->Header()->SetPlayerInfoActive(false);
    common->CommonHeader()->SetReturnButtonActive(false);
}

// --- buttons

namespace {
void SetAction(FlipButton* button, engine::Action action) {
    button->Setup(engine::Bind(button, [action = std::move(action)] { action(); }));
}
}  // namespace

void HomeTopUI::SetQuestButtonCallback(engine::Action action) { SetAction(questButton, std::move(action)); }
void HomeTopUI::SetWorldButtonCallback(engine::Action action) { SetAction(worldButton, std::move(action)); }
void HomeTopUI::SetNewsButtonCallback(engine::Action action) { SetAction(newsButton, std::move(action)); }
void HomeTopUI::SetCharaTapModeButtonCallback(engine::Action action) {
    SetAction(charaTapModeTriggerButton, std::move(action));
}

void HomeTopUI::ShowGoal(const std::string& goal) {
    goalText->Object()->SetActive(!goal.empty());
    goalText->SetText(goal);
}

void HomeTopUI::SetupQuestLock(bool isLock) {
    questLockImageObj->SetActive(isLock);
    ButtonActive(questButton, !isLock);
    LockedFeature::Set(questButton, LockedFeature::FuncType::Quest, isLock);
}

void HomeTopUI::OpenPresents() {
    lists.Send<Pbox::PboxListResponse>(this, Pbox::List, [this](const Pbox::PboxListResponse* answer) {
        if (answer) home->ToPresentBox(answer->pboxes);
    });
}

void HomeTopUI::OpenMissions() {
    lists.SendAndStore<Home::HomeCheckMissionResponse>(
        this, [](ReceivedAction received, ErrorAction failed) { Home::CheckMission(received, failed); },
        [this](const Home::HomeCheckMissionResponse* answer) {
            if (answer) home->ToMissionList();
        });
}

// --- badges

void HomeTopUI::SetBadge(engine::Text* text, std::uint32_t count) {
    text->Object()->Parent()->SetActive(count > 0);
    if (count > 0) text->SetText(std::to_string(count));
}

void HomeTopUI::SetNewsBatch() {
    SetBadge(presentBatch, OstravinsSystemUtil::GetNewBatch(News::Message));
    SetBadge(friendBatch, OstravinsSystemUtil::GetNewBatch(News::Friend));
    const auto mark = [](engine::Text* text, bool isNew) { text->Object()->Parent()->SetActive(isNew); };
    mark(missionBatch,
         OstravinsSystemUtil::GetNewBatch(News::Mission) + OstravinsSystemUtil::GetNewBatch(News::DailyMission) > 0);
    mark(announsBatch, OstravinsSystemUtil::GetNewBatch(News::Announce) > 0);
}

void HomeTopUI::SetupPacks() {
    for (engine::SceneObject* object : {packButton->Object(), packFrash->Object(), packStar->Object()})
        object->SetActive(false);
    engine::List<Container::LoginPackageBonus> packs{};
    Ostravins::Database::ClientDatabase::MyAccount()->GetLoginPackBonus(packs);
    std::uint32_t open = 0;
    const auto start = [](ResultAnim* animation) {
        animation->Object()->SetActive(true);
        animation->StartAnim(false);
    };
    for (const Container::LoginPackageBonus& pack : packs) {
        if (pack.lpID != 0) packButton->Object()->SetActive(true);
        if (pack.received != 0) continue;
        ++open;
        start(packFrash);
        if (pack.day == 1) start(packStar);
    }
    SetBadge(packBatch, open);
    packButton->Setup(engine::Bind(this, [this] {
        for (engine::SceneObject* object : {packFrash->Object(), packStar->Object(), packBatch->Object()->Parent()})
            object->SetActive(false);
        PackViewCallback()();
    }));
}

void HomeTopUI::PackButtonNotActive() { packButton->Object()->SetActive(false); }

// --- a free view of the hall

void HomeTopUI::MoveTriggerButton(engine::SceneObject* parent) {
    charaTapModeTriggerButton->Object()->SetParent(parent, false);
    charaTapModeTriggerButton->Object()->SetSiblingIndex(0);
}

void HomeTopUI::ToCharaTapMode() {
    SetIsCharaTapMode(true);
    SetupCharaTapMode();
    OutObjects(nullptr);
}

void HomeTopUI::OutCharaTapMode() {
    MoveTriggerButton(Object());
    if (Banner()) Banner()->Show();
    InObjects(engine::Bind(this, [this] { SetIsCharaTapMode(false); }));
}

void HomeTopUI::SetupCharaTapMode() {
    if (!IsCharaTapMode()) return;
    MoveTriggerButton(home->MainUiRoot());
    if (Banner()) Banner()->Hide();
}

// --- each frame

void HomeTopUI::UpdateLogic() {
    KeepAlive();
    // The way to the shop would leave an open greeting lying over it.
    if (!OpenWindow::Uppermost() &&
        (purchaseCheck || (!purchaseDialogFlg && MorvathUtil::Instance()->doPurchaseCallback)))
        AskForPurchase();
    if (Banner()) Banner()->UpdateLogic();
    if (LoginPack()) LoginPack()->UpdateLogic();
    campaignInfo->UpdateLogic();
    const std::uint32_t changes = Ostravins::Database::ClientDatabase::MyAccount()->Changes();
    if (std::exchange(shownChanges, changes) != changes) SetNewsBatch();
}

void HomeTopUI::KeepAlive() {
    const auto now = static_cast<std::int64_t>(engine::Clock::Get().Now().InSeconds());
    UserDataContainer* run = UserDataContainer::Instance();
    if (purchaseDialogFlg || Quon::WebApiManager::IsHeldUp() || now - run->HomeRoutineConnectTicks() <= routineInterval)
        return;
    run->SetHomeRoutineConnectTicks(now);
    ClanRequests::Instance()->Read();
    ServerCall::Ask<Home::HomeRoutineResponce>(this, Home::routine, [this](const auto* answer) {
        if (!answer) return;
        // What the shop got refused waits for the next start: he couldn't stay in the hall.
        purchaseCheck =
            answer->purchaseCheck && !purchaseDialogFlg && !UserDataContainer::Instance()->IsDeliveryRefused();
    });
}

void HomeTopUI::AskForPurchase() {
    purchaseDialogFlg = true;
    purchaseCheck = false;
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Shop_10008900"), MessageText("Msg_System_10005700"), MessageText("Msg_Public_10000200"),
        engine::Bind(this, [this] {
            home->ToShopCrystal();
            purchaseDialogFlg = false;
            MorvathUtil::Instance()->doPurchaseCallback = true;  // the shop takes the purchase up
        }));
}
