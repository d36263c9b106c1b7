#include "home/lobby/HomeQuestLobbyCtrl.h"

#include "engine/Assets.h"
#include "gameplay_common/QuestType.h"
#include "home/town/SceneHome.h"

namespace {
constexpr const char *detailName = "HomeQuestDetail", *rewardName = "HomeQuestRewardItem",
                     *recruitName = "HomeQuestPartyRecruit", *itemSetName = "UI/Item/ItemSetIcon";
}

HomeQuestLobbyCtrl::HomeQuestLobbyCtrl()
    : HomeScreenCtrl({.Place = GroupType::Guild,
                      .MainUI = "HomeQuestLobby",
                      .BgState = 3,
                      .HasReturn = false,
                      .Templates = {detailName, rewardName, recruitName, itemSetName}}) {}

void HomeQuestLobbyCtrl::SetQuest(const HomeQuestLobbyUI::Quest& questData, const std::string& name,
                                  std::uint32_t number, bool isRoomHost) {
    quest = questData;
    room = engine::MakeOwn<LobbyRoom>(name, number);
    room->isRoomCreate = isRoomHost;
}

void HomeQuestLobbyCtrl::SetRecruit(const RecruitInfo& recruit, bool isChanged) {
    info = recruit;
    isChange = isChanged;
}

void HomeQuestLobbyCtrl::OnLoadStart() {
    HomeScreenCtrl::OnLoadStart();
    loads.Start(*assetLoadManager);
}

void HomeQuestLobbyCtrl::HandOver(HomeQuestLobbyUI& ui) {
    Home()->SetPlayMode(Ostravins::QuestPlayMode::Multi);
    Home()->SetRoom(std::move(room));
    ui.SetIconPrefab(Template(itemSetName));
    ui.CreateDetail(*Template(detailName), Template(rewardName));
    ui.CreateRecruit(*Template(recruitName));
    ui.SetQuest(quest, Home()->Room());
    ui.SetRecruit(info, isChange);
    LobbyLoads::HandOver(*assetLoadManager, ui);
}

void HomeQuestLobbyCtrl::OnDelete() {
    if (MainUI()) MainUI()->GiveUpSeat();
    LobbyLoads::GiveBack(*assetLoadManager);
    HomeScreenCtrl::OnDelete();
}
