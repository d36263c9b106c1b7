#include "home/temple/job/HomeTempleBackground.h"

#include "battle/players/AvatarFactory.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerAvatarData.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "home/hall/HomeActorPoint.h"
#include "home/hall/HomeCamera.h"
#include "home/hall/TownNpc.h"
#include "home/town/SceneHome.h"
#include "webapi/PlayerRecords.h"

REGISTER_COMPONENT(HomeTempleBackground)

void HomeTempleBackground::Init(SceneHome* home) {
    if (!avatarFactory) avatarFactory = AvatarFactory::CreateInstance(Object());
    beforePlayer->Object()->SetActive(false);
    afterPlayer->Object()->SetActive(false);
    HomeBaseBackground::Init(home);
}

void HomeTempleBackground::CreateNpc() {
    if (priestPos->ActorObject()) return TownNpcZoomOutIdle(priestPos);
    if (!priestPrefab) return;
    priestPos->InstantiateActor(*priestPrefab);
    priestController = priestPos->ActorObject()->Get<TownNpc>();
}

void HomeTempleBackground::ZoomPriest() {
    constexpr int priest = 0;  // among the places that the camera flies to
    if (homeCamera && !homeCamera->CheckZoomIndex(priest)) homeCamera->ZoomHomeCamera(priest, nullptr, nullptr);
}

void HomeTempleBackground::PriestAction(int state) {
    if (priestController) priestController->PlayAction(state);
}

void HomeTempleBackground::SetPriestActive(bool isActive) { priestPos->Object()->SetActive(isActive); }

std::uint32_t HomeTempleBackground::SetPriestEffect(std::uint32_t effect) {
    constexpr std::uint32_t tag = 1;
    return Ostravins::GameEffectPlayer::Instance()->Play(
        effect, tag, priestEffectStart->Position(), priestEffectStart->Rotation());
}

// --- the change of a job

void HomeTempleBackground::InitJobChange(SceneHome* home, const Job& beforeJob, const Job& afterJob) {
    jobDatas = {{beforeJob.jID, {}}, {afterJob.jID, {}}};
    beforeJobId = beforeJob.jID;
    InitPlayerModel(beforeJob.jID, beforePlayer, home->CreateJobAvatarData(beforeJob));
    InitPlayerModel(afterJob.jID, afterPlayer, home->CreateJobAvatarData(afterJob));
    PutPriest(priestEffectStart);
}

void HomeTempleBackground::InitPlayerModel(std::uint32_t jobId, HomeActorPoint* actorPoint,
                                           const PlayerAvatarData& avatarData) {
    avatarFactory->CreatePlayer(
        nullptr, avatarData, false, false, false,
        engine::Bind(this, [this, jobId, mine = jobChanges, point = engine::Ref(actorPoint)](
                               engine::SceneObject* model, const AvatarPartsContainer& parts) {
            if (mine != jobChanges) return engine::Destroy(model);
            PlayerJobData& data = jobDatas[jobId];
            data.isDone = true;
            if (!model) return;
            point->SetActor(model);
            data.animCtrl = model->Add<PlayerAnimationController>();
            data.animCtrl->Setup();
            data.animCtrl->SetBody(model, parts.MotionType);
        }));
}

bool HomeTempleBackground::IsDoneJobChange() const {
    for (const auto& [id, data] : jobDatas)
        if (!data.isDone) return false;
    return Ostravins::GameEffectPlayer::Instance()->IsReady();
}

void HomeTempleBackground::ChangeJobAvatar(bool isAfter) {
    beforePlayer->Object()->SetActive(!isAfter);
    afterPlayer->Object()->SetActive(isAfter);
    if (PlayerAnimationController* before = isAfter ? nullptr : GetAnimController(beforeJobId)) before->HIdle();
}

engine::Vec3 HomeTempleBackground::GetPlayerPos(bool isAfter) const {
    return (isAfter ? afterPlayer : beforePlayer)->Object()->Position();
}

PlayerAnimationController* HomeTempleBackground::GetAnimController(std::uint32_t jobId) const {
    const auto data = jobDatas.find(jobId);
    return data == jobDatas.end() ? nullptr : data->second.animCtrl.Get();
}

void HomeTempleBackground::SetPlayerAction(std::uint32_t jobId) {
    if (PlayerAnimationController* model = GetAnimController(jobId)) model->Win();
}

void HomeTempleBackground::DeletePlayerObject() {
    for (HomeActorPoint* point : {beforePlayer.Get(), afterPlayer.Get()}) {
        point->Object()->SetActive(false);
        point->DeleteActor();
    }
    jobDatas.clear();
    ++jobChanges;
}

void HomeTempleBackground::PutPriest(engine::SceneObject* place) {
    engine::SceneObject* priest = priestPos->ActorObject();
    if (!priest) return;
    priest->SetParent(place, false);
    priest->SetLocalPosition({0, 0, 0});
    priest->SetLocalRotation(engine::NoRotation);
}

void HomeTempleBackground::PriestSetFirstPosition() { PutPriest(priestPos->Object()); }

void HomeTempleBackground::OnDestroy() {
    HomeBaseBackground::OnDestroy();
    for (HomeActorPoint* point : {priestPos.Get(), beforePlayer.Get(), afterPlayer.Get()})
        if (point) point->DeleteActor();
}
