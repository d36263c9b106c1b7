/*
 * Lets the player turn through the areas of the open worlds, pick a map and go on to its lobby.
 * The controller loads the icon atlases, builds the areas from the client database and sets areas,
 * templates, missions and callbacks on the UI, whose Init then relies on them. In the UI the ring
 * list decides which area is current; SetupCurAreaView copies that choice to the panel and the
 * page indexer. Arrows and flicks both end in Move, and curIncr keeps a second move out until the
 * first is over. A server answer rebuilds the areas through the same SetAreas.
 */
#include "home/world/HomeWorldSelectUI.h"

#include <cmath>

#include "app/AssetLoadManager.h"
#include "app/UserDataContainer.h"
#include "battle/scene/BattleDataContainer.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "home/top/HomeAllWorldCampaignInfo.h"
#include "home/top/HomeGuildTopCtrl.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "home/world/HomeWorldAreaPanel.h"
#include "home/world/HomeWorldRoutableList.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/PageIndexer.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"
#include "webapi/World.h"

REGISTER_TEMPLATE("UI/Home/HomeWorldSelectUI", HomeWorldSelectUI)

using Ostravins::Database::ClientDatabase;

namespace {
constexpr const char *areaItemName = "HomeWorldRoutableListItem", *missionItemName = "UI/DailyMissionListItem",
                     *iconBundle = "icon", *iconsName = "WorldIconAtlas", *imagesName = "WorldImageAtlas";
}

void HomeWorldSelectUI::SetTemplates(TemplatePtr areaItem, TemplatePtr missionItem) {
    areaPrefab = std::move(areaItem);
    missionPrefab = std::move(missionItem);
}

void HomeWorldSelectUI::Init(SceneHome* home) {
    // Has to be read before sceneHome is set on the next line, as an unset sceneHome is what marks
    // the first Init.
    const bool isFirst = !sceneHome;
    sceneHome = home;
    // The action is captured by copy, because this lambda and its arguments are gone long before
    // the button is tapped.
    const auto setup = [](FlipButton* button, const char* text, engine::Action action) {
        button->SetButtonText(MessageText(text));
        button->Setup(engine::Bind(button, [action] { action(); }));
    };
    // The selected map is looked up at the tap, not now; with none selected the tap does nothing.
    setup(decideButton, "Msg_Guild_10028900", engine::Bind(this, [this] {
              if (const WorldMapData* map = areaPanel->GetSelectMapData()) decide(*map);
          }));
    setup(searchButton, "Msg_Guild_10017000", engine::Bind(this, [this] { sceneHome->ToWorldSearchPlayer(); }));
    setup(dailyMissionButton, "Msg_Guild_10032100", engine::Bind(this, &HomeWorldSelectUI::OpenDailyMission));
    for (const auto& button : leftButtons) button->Setup(engine::Bind(this, [this] { Move(-1); }));
    for (const auto& button : rightButtons) button->Setup(engine::Bind(this, [this] { Move(1); }));
    // Done once for the life of the UI. A second StartArrows would add another endless swing and
    // take its start from wherever the arrows happen to be.
    if (isFirst) {
        areaPanel->Init();
        pageIndexer->Init();
        StartArrows();
    }
    ShowAreas();
    missionPanel->SetPrefab(missionPrefab);
    missionPanel->Init();
    campaignInfo->SetCampaign(*home->TableContainer(), home->GetSpriteScriptable(SceneHome::IconType::WorldCampaign));
    SetSideInStartPosition();
}

void HomeWorldSelectUI::ShowAreas() {
    // With a single area there is nothing to turn to, so the arrows and the page marks are hidden;
    // Move and OnEndDrag refuse by the same count.
    const bool areMany = areaDatas.size() > 1;
    pageIndexer->Object()->SetActive(areMany);
    listArrows->SetActive(areMany);
    pageIndexer->Setup(static_cast<int>(areaDatas.size()));
    // areaPrefab is dereferenced, so SetTemplates must have been called before Init or ShowAreas.
    routableList->Show(*areaPrefab, areaDatas, RoutabaleIndex());
    SetupCurAreaView();
}

void HomeWorldSelectUI::UpdateLogic() { campaignInfo->UpdateLogic(); }

void HomeWorldSelectUI::Finish(SceneHome*) { routableList->DeleteItems(); }

// Left arrows swing 10 units towards larger x and right ones 10 towards smaller x, one second each
// way, without end.
void HomeWorldSelectUI::StartArrows() {
    constexpr float way = 10;
    constexpr double duration = 1;
    const auto swing = [&](const std::vector<engine::Ref<FlipButton>>& buttons, float by) {
        for (const auto& button : buttons) {
            engine::Vec2 to = button->Object()->AnchoredPosition();
            to.x += by;
            engine::Play(engine::MoveAnchored(button->Object(), to, duration).Repeat(-1, engine::Loop::Yoyo));
        }
    };
    swing(leftButtons, way);
    swing(rightButtons, -way);
}

// --- from area to area

void HomeWorldSelectUI::SetupCurAreaView() {
    // GetAreaData divides by the number of areas, so an empty list must stop here.
    if (areaDatas.empty()) return;
    const int index = routableList->GetCenterItemIndex();
    // Remembered so that the next ShowAreas opens the list at the area the player was looking at.
    SetRoutabaleIndex(index);
    areaPanel->Setup(GetAreaData(index));
    pageIndexer->ActivateIndex(index);
}

const HomeWorldSelectUI::WorldAreaData& HomeWorldSelectUI::GetAreaData(int index) const {
    // An index past the end comes round again: with 3 areas, index 4 gives area 1.
    return areaDatas[static_cast<std::size_t>(index) % areaDatas.size()];
}

// Slides the panel out to one side while it fades, swaps its content, and brings it in from the
// other side. With sign 1 it leaves towards x - 100 and returns from x + 100.
void HomeWorldSelectUI::Move(int sign) {
    constexpr float side = 100;
    // The panel's present position is taken as its centre below, so a move begun during another
    // would leave it off centre for good.
    if (IsTweening() || areaDatas.size() < 2) return;
    // From here IsTweening() is true; only the sequence's OnComplete sets it back to 0.
    curIncr = sign;
    routableList->Move(sign);
    engine::SceneObject* panel = areaPanel->Object();
    const engine::Vec3 centre = panel->LocalPosition();
    const auto at = [&](float x) { return engine::Vec3{centre.x + x, centre.y, centre.z}; };
    // The way out and the way in take half each, so the panel finishes together with the list.
    const double half = routableList->GetAnimDuration() / 2;
    const engine::Vec3 from = at(sign * side);
    engine::Play(engine::Sequence()
                     .Append(engine::Move(panel, at(-sign * side), half).SetEase(engine::Ease::InQuad))
                     .Join(engine::Fade(areaPanel->Group(), 0, half).SetEase(engine::Ease::InQuad))
                     .Then(engine::Bind(this,
                                        [this, panel, from] {
                                            // Runs between the halves, when the panel is fully
                                            // faded, so neither the new content nor the jump to
                                            // the other side is seen. The list must already report
                                            // the new centre item by then.
                                            SetupCurAreaView();
                                            panel->SetLocalPosition(from);
                                        }))
                     .Append(engine::Move(panel, centre, half).SetEase(engine::Ease::OutQuad))
                     .Join(engine::Fade(areaPanel->Group(), 1, half).SetEase(engine::Ease::OutQuad))
                     .OnComplete(engine::Bind(this, [this] { curIncr = 0; })));
}

void HomeWorldSelectUI::OnBeginDrag(engine::PointerEvent& event) { startDragX = event.position.x; }

void HomeWorldSelectUI::OnEndDrag(engine::PointerEvent& event) {
    using Ostravins::GameSound;
    constexpr std::uint32_t flickSound = 1100060;
    // Positive when the pointer went left: from 500 to 400 gives 100, which is beyond the default
    // 60 and moves on by 1.
    const float way = startDragX - event.position.x;
    // A way of exactly flickJudgeDistance is still no flick. The check for a running move is
    // repeated here so that the sound is not played for a flick that Move would ignore.
    if (IsTweening() || areaDatas.size() < 2 || std::abs(way) <= flickJudgeDistance) return;
    Move(way > 0 ? 1 : -1);
    // Without a common sound player the flick still works, only silently.
    if (auto* player = GameSound::FindSoundPlayer(GameSound::PlayerType::Common)) player->Request(flickSound);
}

// --- the day's missions

void HomeWorldSelectUI::OpenDailyMission() {
    const WorldMapData* map = areaPanel->GetSelectMapData();
    // Id 0 stands in when no map is selected, the same id with which the controller first builds
    // the list.
    DailyMissionManager::UpdateMissionDataList(missionDataList, map ? map->MapID : 0);
    missionPanel->Setup(missionDataList);
    // Reported before the window opens, and reported as false by the closing callback, so the
    // controller can take the tutorial guide away in between.
    missionPanelChanged(true);
    missionPanel->SetClosedCallback(engine::Bind(this, [this] { missionPanelChanged(false); }));
    missionPanel->Open(false);
}

void HomeWorldSelectUI::SetDailyMissionPanelParent(engine::SceneObject* parent) {
    missionPanel->Object()->SetParent(parent, false);
}

engine::SceneObject* HomeWorldSelectUI::DecideButtonObj() const { return decideButton->Object(); }

// --- its controller

HomeWorldSelectUICtrl::HomeWorldSelectUICtrl()
    : HomeScreenCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomeWorldSelectUI",
                      .BgState = 4,
                      .Title = "Msg_Guild_10016900",
                      .Mask = MaskType::Alpha60,
                      .Templates = {areaItemName, missionItemName}}) {}

void HomeWorldSelectUICtrl::OnLoadStart() {
    HomeScreenCtrl::OnLoadStart();
    // SetAreas fetches these two by the same names when the screen is handed over, and OnDelete
    // unloads them.
    for (const char* name : {iconsName, imagesName})
        assetLoadManager->LoadAsyncFromAssetBundle(iconBundle, name, engine::IsA<SpriteScriptableObject>);
}

// Reads worlds and campaigns from the client database, so it serves both the first display and the
// refresh after a server answer.
void HomeWorldSelectUICtrl::SetAreas(HomeWorldSelectUI& ui) {
    using namespace Ostravins::Database;
    const auto sprites = [this](const char* name) {
        return assetLoadManager->GetResource<SpriteScriptableObject>(iconBundle, name);
    };
    HomeWorldSelectUI::WorldAreaData::Bodies worlds{};
    HomeWorldSelectUI::WorldAreaData::Campaigns campaigns{};
    const auto* open = ClientDatabase::GetDBWorld(DBWorldGroup::Type::Default);
    open->GetWorldBodys(worlds);
    open->GetCampaigns(campaigns);
    ui.SetAreaDatas(HomeWorldSelectUI::WorldAreaData::MakeWorldData(
        worlds, campaigns, *Home()->TableContainer(), sprites(iconsName), sprites(imagesName)));
}

// Gives the UI everything its Init reads. The area index goes back to 0, so a newly handed over
// screen begins at the first area.
void HomeWorldSelectUICtrl::HandOver(HomeWorldSelectUI& ui) {
    SetAreas(ui);
    ui.SetTemplates(Template(areaItemName), Template(missionItemName));
    ui.SetRoutabaleIndex(0);
    engine::List<Ostravins::WebApi::Container::DailyMission> missions{};
    ClientDatabase::MyAccount()->GetDailyMissions(missions);
    ui.SetMissions(DailyMissionManager::MakeDailyMissionDataList(0, missions, *Home()->TableContainer()));
    ui.SetDecideCallback(engine::Bind(this, &HomeWorldSelectUICtrl::ToLoddy));
    ui.SetMissionPanelCallback(engine::Bind(this, [this](bool isOpen) {
        if (isOpen) HideTutorialGuide();
        else ShowTutorialGuide();
    }));
}

void HomeWorldSelectUICtrl::CallWorldCheck() {
    using namespace Ostravins::WebApi;
    worldCall.SendAndStore<World::WorldCheckResponse>(
        this, World::Check, [this](const World::WorldCheckResponse* answer) {
            // A missing answer leaves the areas as they are. The UI may also not exist when the
            // answer comes, and then there is nothing to refresh.
            if (!answer || !mainUI) return;
            SetAreas(*MainUI());
            // SetAreas only replaces the data; the list, arrows and panel follow here. The area
            // index is kept, not reset as in HandOver.
            MainUI()->ShowAreas();
        });
}

void HomeWorldSelectUICtrl::OnActivating() {
    HomeScreenCtrl::OnActivating();
    CommonUI* common = CommonUI::Instance();
    common->Header()->SetPlayerInfoActive(false);
    // The missions' window hangs under the shared front root only while this screen is active;
    // OnDeactivating takes it back.
    MainUI()->SetDailyMissionPanelParent(common->GetUiRoot(CommonUI::UIRoot::Front));
}

void HomeWorldSelectUICtrl::OnDeactivating() {
    // Back under the UI's own object, so the window does not stay behind on the root that other
    // screens share.
    MainUI()->SetDailyMissionPanelParent(MainUI()->Object());
    if (UserDataContainer::Instance()->isGuideWorldMode()) CommonUI::Instance()->ButtonFocusGuide()->ReleaseFucusObj();
}

void HomeWorldSelectUICtrl::OnBackKey() { Home()->ReturnUI<HomeGuildTopCtrl>(); }

void HomeWorldSelectUICtrl::OnDelete() {
    // Matches the two loads in OnLoadStart, name for name.
    for (const char* name : {iconsName, imagesName}) assetLoadManager->UnloadAssetBundle(iconBundle, name);
    HomeScreenCtrl::OnDelete();
}

void HomeWorldSelectUICtrl::ToLoddy(const HomeWorldSelectUI::WorldMapData& data) {
    // ToWorldLobby is told only the map id and the room number, so the ways are left in the static
    // BattleDataContainer before the screen changes. assign replaces those of an earlier choice.
    BattleDataContainer::WorldMapWayData.assign(data.MapWayDatas.begin(), data.MapWayDatas.end());
    Home()->ToWorldLobby(data.MapID, 0);  // in whichever room the server finds
}

void HomeWorldSelectUICtrl::ShowTutorialGuide() {
    // Nothing is shown outside the guide mode. Called when the screen starts and again when the
    // missions' window closes.
    if (UserDataContainer::Instance()->isGuideWorldMode())
        CommonUI::Instance()->ButtonFocusGuide()->PointAt(MainUI()->DecideButtonObj());
}

void HomeWorldSelectUICtrl::HideTutorialGuide() {
    if (UserDataContainer::Instance()->isGuideWorldMode()) CommonUI::Instance()->ButtonFocusGuide()->ReleaseFucusObj();
}
