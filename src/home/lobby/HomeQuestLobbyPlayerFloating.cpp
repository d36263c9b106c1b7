#include "home/lobby/HomeQuestLobbyPlayerFloating.h"

#include "battle/players/AvatarPicture.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Clock.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/lobby/HomeLobbyBase.h"
#include "home/town/HomeShare.h"
#include "home/town/SceneHome.h"
#include "masterdata/JobRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/SpriteScriptableObject.h"
#include "ui/WidgetSound.h"
#include "webapi/PlayerRecords.h"

REGISTER_COMPONENT(HomeQuestLobbyPlayerFloating)

using Ostravins::OstravinsSystemUtil;
using ReadyType = HomeLobbyBase::ReadyType;

void HomeQuestLobbyPlayerFloating::OnMade() {
    playerButton->OnClick().Add(engine::Bind(this, &HomeQuestLobbyPlayerFloating::OnPushFloating));
}

void HomeQuestLobbyPlayerFloating::OnPushFloating() {
    if (userData.uID == 0) return;
    Quon::UI::PlayWidgetSound(Quon::UI::TapSound);
    onPushFloating(userData, userJobs, userMedals);
}

void HomeQuestLobbyPlayerFloating::SetPlayerIndex(int index) {
    for (const auto& picture : playerIndex) picture->SetImageSprite(index);
}

void HomeQuestLobbyPlayerFloating::Init(SceneHome* homeScene, PushAction onPush) {
    home = homeScene;
    onPushFloating = std::move(onPush);
    playerObject->SetActive(false);
    if (offerObject) offerObject->SetActive(false);
    noneText->SetText(MessageText("Msg_Guild_10029300"));
    const auto& icons = HomeShare::Icons(*homeScene, HomeShare::IconType::BuffStAilmentIcon);
    buffIcon->SetSprite(icons->GetSprite(OstravinsSystemUtil::FoodIconName));
    SetFood(false);
    SetLeaderIocn(false, 0);
}

void HomeQuestLobbyPlayerFloating::SetOffer() {
    playerObject->SetActive(false);
    if (offerObject) offerObject->SetActive(true);
    userData = {};
    userJobs = engine::Absent;
    userMedals = engine::Absent;
    SetReady(0);
    SetActorId(0);
}

void HomeQuestLobbyPlayerFloating::SetReady(int ready) {
    isReady = ready;
    const auto show = [this](int picture, const char* text) {
        isReadyImage->SetImageSprite(picture);
        isReaderText->SetText(MessageText(text));
    };
    switch (static_cast<ReadyType>(ready)) {
        case ReadyType::Reserve: return show(1, "Msg_Guild_10014500");
        case ReadyType::Done: return show(0, "Msg_Guild_10014600");
        case ReadyType::ChangeEquip: return show(1, "Msg_Guild_10028600");
    }
}

void HomeQuestLobbyPlayerFloating::ShowWho(const std::string& name, std::uint32_t jobId, std::uint32_t gender,
                                           std::uint32_t jobLevel) {
    constexpr int levelSize = 25;
    playerObject->SetActive(true);
    if (offerObject) offerObject->SetActive(false);
    playerName->SetText(GameMessageUtil::GetReplaceRichTextString(name, ""));
    playerLevel->SetText(MessageText("Msg_Public_10031300", levelSize, jobLevel));
    const TableContainer& tables = *HomeShare::Tables();
    Ostravins::Master::JobList job;
    const bool hasJob = tables.Find(jobId, job);
    jobImage->SetEnabled(hasJob);
    if (hasJob)
        OstravinsAccessorUtil::SetJobSpriteAndMaterial(
            job, static_cast<Ostravins::GenderType>(gender), *tables.Sheet<Ostravins::Master::JobList>(),
            *HomeShare::Icons(*home, HomeShare::IconType::JobIcon), *jobImage, false);
}

void HomeQuestLobbyPlayerFloating::SetMyPlayer(const Ostravins::WebApi::Container::UserMain& user,
                                               const Ostravins::WebApi::Container::Job& job) {
    ShowWho(user.uName.Get(), user.jID, user.geID, job.jLV);
    face->Show(SceneHome::MakeMyAvatarData(*HomeShare::Tables()));
    SetFrineIcon(false);
}

void HomeQuestLobbyPlayerFloating::SetPlayer(const Data& user, const Jobs& jobs, const Medals& medals) {
    ShowWho(user.uName.Get(), user.jID, user.geID, user.jLV);
    face->Show(user, *HomeShare::Tables());
    SetFrineIcon(IsFriend(user.uID));
    if (friendImage) {
        const bool isOutside = OstravinsSystemUtil::IsVemoFriend(user.userKey.Get());
        friendImage->SetImageSprite(isOutside ? 1 : 0);
        friendText->SetText(MessageText(isOutside ? "Msg_Friend_10004102" : "Msg_Friend_10004101"));
    }
    userData = user;
    userJobs = jobs;
    userMedals = medals;
}

void HomeQuestLobbyPlayerFloating::SetLeaderIocn(bool isLeader, int owenerId) {
    if (leaderIcon) leaderIcon->Object()->SetActive(isLeader && owenerId == ActorId());
}

void HomeQuestLobbyPlayerFloating::SetFrineIcon(bool isFriend) {
    if (friendImage) friendImage->Object()->SetActive(isFriend);
}

void HomeQuestLobbyPlayerFloating::OnFrame() {
    if (!circle || !circle->IsActive()) return;
    engine::Vec3 turn = circle->LocalEuler();
    turn.z += OstravinsSystemUtil::CircleSpinSpeed * engine::Clock::Get().DeltaSeconds();
    circle->SetLocalEuler(turn);
}
