#include "home/missions/HomeMissionListDetailPopup.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "home/hall/HomeTopBackground.h"
#include "home/town/HomeUIGuildGroup.h"
#include "home/town/LockedFeature.h"
#include "home/town/SceneHome.h"
#include "masterdata/Keywords.h"
#include "ui/FlipButton.h"
#include "webapi/Home.h"

REGISTER_COMPONENT(HomeMissionListDetailPopup)

using State = MissionData::State;
namespace Pages = Ostravins::Master::MissionJoinPageEnumerate;
namespace Home = Ostravins::WebApi::Home;

void HomeMissionListDetailPopup::Init(SceneHome* homeScene, const engine::Template& iconPrefab) {
    home = homeScene;
    if (!icon) icon = iconPrefab.Make<itemSetIcon>(itemSetIconRoot);
    leftButton->SetButtonText(MessageText("Msg_Public_10002500"));
    leftButton->Setup(engine::Bind(this, &HomeMissionListDetailPopup::Close));
    rightButton->SetButtonText(MessageText("Msg_Guild_10007000"));
    rightButton->Setup(engine::Bind(this, &HomeMissionListDetailPopup::JoinCallBack));
    deluxeButton->SetButtonText(MessageText("Msg_Guild_10007100"));
    deluxeButton->Setup(engine::Bind(this, &HomeMissionListDetailPopup::MissionRewardApi));
}

void HomeMissionListDetailPopup::Setup(const MissionData& shown) {
    mission = shown;
    title->SetText(mission.Name);
    condText->SetText(mission.Condition);
    rewardText->SetText(mission.Reward);
    hintText->SetText(mission.Hint);
    mission.ShowReward(*icon, *home);
    expIcon->Object()->SetActive(!icon->Object()->IsActiveSelf());
    ShowStatus();
}

void HomeMissionListDetailPopup::ShowStatus() {
    const bool isOpen = mission.Status == State::Open,
               isReceived = mission.Status == State::Received || (mission.IsDaily && !isOpen);
    completeIcon->Object()->SetActive(!isOpen);
    getIcon->Object()->SetActive(isReceived);
    rightButton->Object()->SetActive(isOpen && mission.JoinPageId != Pages::None);
    deluxeButton->Object()->SetActive(!isOpen && !isReceived);
}

// --- to where it can be done

void HomeMissionListDetailPopup::JoinCallBack() {
    using FuncType = FunctionRestrictionManager::FuncType;
    static constexpr std::pair<std::uint32_t, FuncType> features[] = {
        {Pages::Temple, FuncType::Temple}, {Pages::Blacksmith, FuncType::BlackSmith}, {Pages::Quest, FuncType::Quest}};
    for (const auto& [page, feature] : features)
        if (mission.JoinPageId == page && !LockedFeature::LetsIn(*home->FunctionRestrictionManager(), feature)) return;
    Hide();
    switch (mission.JoinPageId) {
        case Pages::MyRoom: return home->ToMyRoom();
        case Pages::Temple: return home->ToTemple();
        case Pages::Blacksmith: return home->ToBlacksmith();
        case Pages::Gacha: return home->ToGacha();
        case Pages::Guild: return home->ToHomeMain(true);
        case Pages::Friend: home->ToFirend(); return ClearNews()();
        case Pages::World: JoinHomeTop(); return home->ToWorldMap();
        case Pages::Quest:
            JoinHomeTop();
            home->ToQuestMultiSelect();
            return ClearNews()();
    }
}

/// The hall stops behind the counter, as it does for those who come from its top screen.
void HomeMissionListDetailPopup::JoinHomeTop() {
    if (auto* background = home->GetUIManager()->GetBackground<HomeTopBackground>()) {
        background->KillCameraAnim();
        background->UpdateStartCameraPosition();
    }
    if (auto* hall = home->GetUIManager()->GetCurGroup<HomeUIGuildGroup>()) hall->SuspendExtra();
}

// --- the reward

void HomeMissionListDetailPopup::MissionRewardApi() {
    reward.SendAndStore<Home::HomeMissionRewardResponse>(
        this, [id = mission.Id](auto received, auto failed) { Home::MissionReward(id, received, failed); },
        [this](const Home::HomeMissionRewardResponse* answer) {
            if (answer) OnReceived(*answer);
        });
}

void HomeMissionListDetailPopup::OnReceived(const Home::HomeMissionRewardResponse& answer) {
    constexpr double stampDelay = 0.5, stampTime = 0.2;
    constexpr std::uint32_t stampSound = 1100750;
    const auto told = std::ranges::find(answer.missions, mission.Id, &Ostravins::WebApi::Container::Mission::msID);
    mission.Status = told == answer.missions.end() ? State::Received : static_cast<State>(told->msState);
    ShowStatus();
    UpdateDataCallback()();
    getIcon->Object()->SetActive(false);
    getIcon->Object()->SetLocalScale({2, 2, 1});
    engine::Play(engine::Scale(getIcon->Object(), {1, 1, 1}, stampTime)
                     .Delay(stampDelay)
                     .OnStart(engine::Bind(this, [this, id = mission.Id] {
                         if (id != mission.Id) return;  // the window shows another one by now
                         using Ostravins::GameSound;
                         if (auto* player = GameSound::FindSoundPlayer(GameSound::PlayerType::Home))
                             player->Request(stampSound);
                         getIcon->Object()->SetActive(true);
                     })));
}
