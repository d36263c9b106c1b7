#include "home/system/HomePlayerInit.h"

#include <algorithm>

#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "home/charamake/NameError.h"
#include "home/town/HomeCommonUI.h"
#include "home/town/SceneHome.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"

REGISTER_TEMPLATE("UI/Home/HomePlayerInit", HomePlayerInit)
REGISTER_COMPONENT(JobToggleButton)

using Ostravins::GameSound, Ostravins::GenderType, Ostravins::Master::JobList;
namespace Calls = Ostravins::WebApi::Player;

namespace {
/// By place; what comes after them has the last one.
constexpr engine::Color frameColors[] = {{1, 0, 0, 1}, {1, 0.92f, 0.016f, 1}, {0, 0, 1, 1}, {0.733f, 0.294f, 1, 1}};
}  // namespace

// --- a job

void JobToggleButton::SetJobId(std::uint32_t jobId, const std::string& name, std::string manImage,
                               std::string womanImage, SpriteTable sprite) {
    id = jobId;
    jobName->SetText(name);
    manSpriteName = std::move(manImage);
    womanSpriteName = std::move(womanImage);
    jobSprite = std::move(sprite);
}

void JobToggleButton::SetGender(GenderType gender) {
    const std::string& key = gender == GenderType::Female ? womanSpriteName : manSpriteName;
    jobImage->SetSprite(jobSprite->GetSprite(key));
    jobImage->material = jobSprite->GetMaterial(key);
}

void JobToggleButton::SetCallback(engine::ToggleGroup* group, Callback callback) {
    activeCallback = std::move(callback);
    toggle->SetGroup(group);
    toggle->OnValueChanged().Clear();
    toggle->OnValueChanged().Add(engine::Bind(this, &JobToggleButton::OnToggle));
}

void JobToggleButton::TurnOnQuietly() {
    canPlaySe = false;
    toggle->SetIsOn(true);
    canPlaySe = true;
}

void JobToggleButton::OnToggle(bool active) {
    Object()->SetLocalScale(engine::Vec3(active ? 1.2f : 1));
    if (!active) return;
    activeCallback(id);
    auto* player = canPlaySe ? GameSound::FindSoundPlayer(GameSound::PlayerType::Common) : nullptr;
    if (player) player->Request(1);
}

// --- the screen

void HomePlayerInit::Init(SceneHome* homeScene) {
    const bool isFirstVisit = !home;
    home = homeScene;
    SetHeaderProfileActive();
    MakeJobs();
    for (const auto& [toggle, gender] : {std::pair(man.Get(), GenderType::Male), {woman.Get(), GenderType::Female}})
        if (isFirstVisit)
            toggle->OnValueChanged().Add(
                engine::Bind(this, [this, gender](bool isOn) { SetGender(isOn ? gender : genderId); }));
    SetGender(genderId);
    decideButton->Setup(engine::Bind(this, &HomePlayerInit::CallSetPlayer));
    decideButton->Object()->SetActive(nowJobId != 0);
    Object()->SetActive(true);
}

void HomePlayerInit::MakeJobs() {
    engine::List<Ostravins::WebApi::Container::Job> owned{};
    Ostravins::Database::ClientDatabase::MyAccount()->GetJobs(owned);
    const TableContainer& tables = *home->TableContainer();
    std::vector<JobList> rows;
    for (const auto& job : owned)
        if (JobList row; tables.GetJobList(job.jID, row)) rows.push_back(row);
    std::ranges::sort(rows, {}, &JobList::DispOrder);
    jobToggle->Object()->SetActive(false);
    const float width = jobToggle->Object()->Size().x;
    for (const auto& button : jobs) engine::Destroy(button->Object());  // of the visit before
    jobs.clear();
    for (std::size_t i = 0; i < rows.size(); ++i) {
        JobToggleButton* button = jobs.emplace_back(engine::Instantiate(jobToggle.Get(), jobGroup->Object()));
        button->Object()->SetActive(true);
        button->Object()->SetAnchoredPosition(
            {width * (static_cast<float>(i) - static_cast<float>(rows.size()) * 0.5f + 0.5f), 0});
        const auto image = [&](GenderType gender) {
            return OstravinsAccessorUtil::GetJobSpriteName(*tables.JobAccessor(), rows[i], gender);
        };
        button->SetJobId(rows[i].Id, OstravinsAccessorUtil::GetMessage(rows[i].NameMsgID, *tables.JobNameAccessor()),
                         image(GenderType::Male), image(GenderType::Female),
                         home->GetSpriteScriptable(SceneHome::IconType::JobIcon));
        button->SetCallback(jobGroup, engine::Bind(this, [this](std::uint32_t id) { nowJobId = id; }));
        button->ChangeFrameColor(frameColors[std::min(i, std::size(frameColors) - 1)]);
    }
    if (!jobs.empty()) jobs.front()->TurnOnQuietly();
}

void HomePlayerInit::SetGender(GenderType gender) {
    genderId = gender;
    man->SetIsOnQuietly(gender == GenderType::Male);
    woman->SetIsOnQuietly(gender == GenderType::Female);
    ChangeJobIcon();
}

void HomePlayerInit::ChangeJobIcon() {
    for (const auto& button : jobs) button->SetGender(genderId);
}

void HomePlayerInit::CallSetPlayer() {
    setCall.SendAndStore<Calls::PlayerSetResponse>(
        this,
        [this](auto received, auto failed) {
            Calls::Set(nameInput->GetText(), static_cast<std::uint32_t>(genderId), 0, 0, 0, 0, 0,
                       MessageText("Msg_System_10001500"), received, failed);
        },
        [this](const Calls::PlayerSetResponse* answer) {
            if (answer) home->ToHomeMain(true);
        },
        [this] { return TellNameError(*nameInput); });
}

void HomePlayerInit::Finish(SceneHome* homeScene) {
    CommonUI::Instance()->SetHeaderActive(true);
    CommonUI::Instance()->SetFooterActive(true);
    homeScene->HomeUIObject()->Init(homeScene);
    Object()->SetActive(false);
}

// --- its controller

void HomePlayerInitCtrl::OnLoadStart() {
    HomeScreenCtrl::OnLoadStart();
    initCall.SendAndStore<Calls::PlayerInitResponse>(
        this, [](auto received, auto failed) { Calls::Init(1, 0, received, failed); },
        [](const Calls::PlayerInitResponse*) {});
}

void HomePlayerInitCtrl::OnExitConnectStart() { CallSetJob(); }

void HomePlayerInitCtrl::CallSetJob() {
    jobCall.SendAndStore<Calls::PlayerChangeResponse>(
        this, [this](auto received, auto failed) { Calls::Change(MainUI()->JobId(), received, failed); },
        [this](const Calls::PlayerChangeResponse* answer) {
            if (!answer) return;
            Home()->OnChangedJob();
        });
}
