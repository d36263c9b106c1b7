#include "home/lobby/HomeQuestLobbyCtrl.h"

#include "app/AssetLoadManager.h"
#include "engine/Assets.h"
#include "gameplay_common/QuestType.h"
#include "home/town/SceneHome.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Home.h"

namespace {
constexpr const char *detailName = "HomeQuestDetail", *rewardName = "HomeQuestRewardItem",
                     *itemSetName = "UI/Item/ItemSetIcon", *propsBundle = "bar", *foodName = "Chr_obj_0120",
                     *drinkName = "Chr_obj_0110";
}

HomeQuestLobbyCtrl::HomeQuestLobbyCtrl()
    : HomeScreenCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomeQuestLobby",
                      .BgState = 3,
                      .HasReturn = false,
                      .Templates = {detailName, rewardName, itemSetName}}) {}

void HomeQuestLobbyCtrl::SetQuest(const HomeQuestLobbyUI::Quest& questData, const std::string& name,
                                  std::uint32_t number, bool isRoomHost) {
    quest = questData;
    roomName = name;
    roomNumber = number;
    isHost = isRoomHost;
}

void HomeQuestLobbyCtrl::SetRecruit(const RecruitInfo& recruit, bool isChanged) {
    info = recruit;
    isChange = isChanged;
}

void HomeQuestLobbyCtrl::OnLoadStart() {
    using namespace Ostravins::WebApi::Home;
    HomeScreenCtrl::OnLoadStart();
    for (const char* name : {foodName, drinkName})
        assetLoadManager->LoadAsyncFromAssetBundle(propsBundle, name, engine::IsA<engine::Template>);
    medalCall.Send<HomeCheckMedalResponse>(this, CheckMedal, [](const HomeCheckMedalResponse* answer) {
        if (answer && !answer->medals.IsAbsent())
            Ostravins::Database::ClientDatabase::MyAccount()->SetMedals(answer->medals);
    });
}

void HomeQuestLobbyCtrl::HandOver(HomeQuestLobbyUI& ui) {
    Home()->SetPlayMode(Ostravins::QuestPlayMode::Multi);
    Home()->SetRoomName(roomName);
    Home()->SetRoomNumber(roomNumber);
    ui.SetIconPrefab(Template(itemSetName));
    ui.CreateWindows(*Template(detailName), Template(rewardName));
    ui.SetQuest(quest, roomName, roomNumber, isHost);
    ui.SetRecruit(info, isChange);
    ui.SetFoodPefab(assetLoadManager->GetResource(propsBundle, foodName));
    ui.SetDrinkPrefab(assetLoadManager->GetResource(propsBundle, drinkName));
}

void HomeQuestLobbyCtrl::OnDelete() {
    for (const char* name : {foodName, drinkName}) assetLoadManager->UnloadAssetBundle(propsBundle, name);
    HomeScreenCtrl::OnDelete();
}
