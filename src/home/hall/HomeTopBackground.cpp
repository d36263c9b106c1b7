#include "home/hall/HomeTopBackground.h"

#include "app/AssetBundleManager.h"
#include "engine/Assets.h"
#include "engine/Crypto.h"
#include "framework/FXCamera.h"
#include "home/hall/HomeActorPoint.h"
#include "home/town/HomeUIGuildGroup.h"
#include "home/town/SceneHome.h"

REGISTER_COMPONENT(HomeExtraMovePath)
REGISTER_COMPONENT(HomeTopBackground)

using AssetBundles::AssetBundleManager;

namespace {
constexpr const char *npcBundle = "npc", *questMasterName = "Chr_Npc_0020", *chefName = "Chr_npc_0010";
}

// --- the people of the hall

void HomeTopBackground::LoadObject() {
    const auto load = [](const char* name) {
        return AssetBundleManager::LoadAssetAsync(npcBundle, name, engine::IsA<engine::Template>);
    };
    if (!questMasterOperation) questMasterOperation = load(questMasterName);
    if (!chefOperation) chefOperation = load(chefName);
}

bool HomeTopBackground::IsLoadComplete() const {
    const auto isDone = [](const Load& load) { return !load || load->IsDone(); };
    return isDone(questMasterOperation) && isDone(chefOperation);
}

void HomeTopBackground::Greet(HomeActorPoint* spot, const Load& load) {
    if (spot->ActorObject()) return TownNpcZoomOutIdle(spot);
    if (const auto person = load ? load->GetAsset<engine::Template>() : nullptr) spot->InstantiateActor(*person);
}

void HomeTopBackground::Init(SceneHome* homeScene) {
    home = homeScene;
    Greet(questMaster, questMasterOperation);
    Greet(chef, chefOperation);
    if (tweener.IsPlaying()) return;
    HomeBaseBackground::Init(home);
    if (!modelCamera->Object()->Get<FX::FXCamera>()) modelCamera->Object()->Add<FX::FXCamera>();
    StartCameraAnim(true);
}

void HomeTopBackground::Finish(SceneHome* homeScene) {
    UnloadObject();
    HomeBaseBackground::Finish(homeScene);
}

/// Whoever is called away from the town leaves the hall without an end.
HomeTopBackground::~HomeTopBackground() { UnloadObject(); }

void HomeTopBackground::UnloadObject() {
    for (Load* load : {&questMasterOperation, &chefOperation})
        if (std::exchange(*load, nullptr)) AssetBundleManager::UnloadAssetBundleOptional(npcBundle, true, true);
}

void HomeTopBackground::ZoomPerson(SceneHome* homeScene, HomeActorPoint* spot, float duration,
                                   engine::Vec3 screenPosition, engine::Action prevAction, engine::Action afterAction) {
    ZoomModel(homeScene, spot, duration, screenPosition, std::move(prevAction),
              engine::Bind(this, [spot = engine::Ref(spot), afterAction] {
                  if (spot) TownNpcZoomAction(spot, 1);
                  afterAction();
              }));
}

void HomeTopBackground::ZoomQuestMaster(SceneHome* homeScene, float duration, engine::Vec3 screenPosition,
                                        engine::Action prevAction, engine::Action afterAction) {
    homeScene->SetIsQuestMasterZoom(true);
    ZoomPerson(homeScene, questMaster, duration, screenPosition, std::move(prevAction), std::move(afterAction));
}
void HomeTopBackground::ZoomChef(SceneHome* homeScene, float duration, engine::Vec3 screenPosition,
                                 engine::Action prevAction, engine::Action afterAction) {
    homeScene->SetIsQuestMasterZoom(false);
    ZoomPerson(homeScene, chef, duration, screenPosition, std::move(prevAction), std::move(afterAction));
}
void HomeTopBackground::ZoomPlayers(SceneHome* homeScene, float duration, engine::Vec3 screenPosition,
                                    engine::Action prevAction, engine::Action afterAction) {
    homeScene->SetIsQuestMasterZoom(false);
    ZoomModel(homeScene, playersTable, duration, screenPosition, std::move(prevAction), std::move(afterAction));
}

// --- the look around

void HomeTopBackground::StartCameraAnim(bool isRandomStart) {
    if (cameraLookAtPoints.empty() || !home) return;
    constexpr float latestStart = 0.9f;
    home->SetIsQuestMasterZoom(false);
    engine::Stop(tweener);
    engine::SceneObject* camera = modelCamera->Object();
    const engine::Quat from = camera->Rotation(),
                       to = engine::LookRotation(
                           cameraLookAtPoints[cameraLookAtTargetIndex]->Position() - camera->Position());
    const float begun = isRandomStart ? static_cast<float>(engine::RandomNumber() % 1000) / 1000 * latestStart : 0;
    tweener = engine::Play(
        engine::Tween(camera, (1 - begun) * cameraLookAtDuration,
                      engine::Bind(camera,
                                   [camera, from, to, begun](float t) {
                                       camera->SetRotation(engine::Slerp(from, to, begun + (1 - begun) * t));
                                   }))
            .SetEase(engine::Ease::InOutQuad)
            .OnComplete(engine::Bind(this, [this] {
                cameraLookAtTargetIndex = (cameraLookAtTargetIndex + 1) % cameraLookAtPoints.size();
                StartCameraAnim(false);
            })));
}

void HomeTopBackground::KillCameraAnim() { engine::Stop(tweener); }
bool HomeTopBackground::IsStoppedCameraTween() const { return !tweener.IsPlaying(); }

void HomeTopBackground::UpdateStartCameraPosition() {
    cameraStartPosition->SetPosition(modelCamera->Object()->Position());
    cameraStartPosition->SetRotation(modelCamera->Object()->Rotation());
}

void HomeTopBackground::WorldCamera() {
    home->SetIsWorldModeCamera(true);
    KillCameraAnim();
    UpdateStartCameraPosition();
    if (auto* hall = home->GetUIManager()->GetCurGroup<HomeUIGuildGroup>()) hall->SuspendExtra();
}
