#include "home/shop/draw/HomeGachaBackground.h"

#include <numeric>

#include "engine/Assets.h"
#include "framework/FXCamera.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsXorShift.h"
#include "home/hall/HomeActorPoint.h"
#include "home/hall/TownNpc.h"
#include "home/shop/draw/GachaObjects.h"
#include "home/town/SceneHome.h"

REGISTER_COMPONENT(GachaNpc)
REGISTER_COMPONENT(HomeGachaBackground)

using Ostravins::GachaNpcExpectationType;

namespace {
constexpr engine::Vec3 resultOutPos{-2000, 0, 0}, preEffectPos{2000, 2000, 2000}, maskScale{4.7f, 3, 7};
constexpr std::uint32_t maskEffect = 591, crystalEffects[] = {501, 503, 505};
constexpr int resultCameraState = 10, mostRareNpcs = 3;
}  // namespace

// --- those who look on

void GachaNpc::Init(const engine::Template& normalPrefab, const engine::Template& rarePrefab,
                    const engine::SceneObject* target) {
    if (npcDatas.empty())
        for (const engine::Template* prefab : {&normalPrefab, &rarePrefab})
            npcDatas.emplace_back(prefab->Make(Object())->GetInChildren<TownNpc>(true));
    const engine::Vec3 looksAt = target->Position();
    Object()->LookAt({looksAt.x, Object()->Position().y, looksAt.z});
    HideNpcObject();
}

void GachaNpc::HideNpcObject() {
    for (const auto& npc : npcDatas)
        if (npc) npc->Object()->SetActive(false);
}

void GachaNpc::SetNpc(int type) {
    HideNpcObject();
    if (type < 0 || type >= static_cast<int>(npcDatas.size())) return;
    npcType = type;
    if (const auto& npc = npcDatas[static_cast<std::size_t>(type)]) npc->Object()->SetActive(true);
}

engine::Animator* GachaNpc::GetNpcAnimator() const {
    const auto at = static_cast<std::size_t>(npcType);
    return at < npcDatas.size() && npcDatas[at] ? npcDatas[at]->GetAnimator() : nullptr;
}

void GachaNpc::PlayAction(int state) {
    const auto at = static_cast<std::size_t>(npcType);
    if (at < npcDatas.size() && npcDatas[at]) npcDatas[at]->PlayAction(state);
}

// --- the stage

void HomeGachaBackground::Init(SceneHome* home) {
    mayaCamera = gachaCamera;
    if (playerPoint) InitPlayerAvatar(playerPoint);
    HomeBaseBackground::Init(home);
    crystalInitialParents.clear();
    crystalPlaces.clear();
    for (const auto& crystal : crystalObjects) {
        crystalInitialParents.emplace_back(crystal->Object()->Parent());
        crystalPlaces.push_back(crystal->Object()->LocalPosition());
    }
    if (!modelCamera->Object()->Get<FX::FXCamera>()) modelCamera->Object()->Add<FX::FXCamera>();
    resultCrystalPosition = resultCrystalParent->Position();
}

void HomeGachaBackground::Finish(SceneHome* home) {
    if (auto* effects = home->EffectPlayer()) UnloadPreEffect(*effects);
    HomeBaseBackground::Finish(home);
}

void HomeGachaBackground::ZoomPlayer(SceneHome* home, float duration, engine::Vec3 screenPosition,
                                     engine::Action prevAction, engine::Action afterAction) {
    ZoomModel(home, playerPoint, duration, screenPosition, std::move(prevAction), std::move(afterAction));
}

void HomeGachaBackground::ZoomMixingPot(SceneHome* home, float duration, engine::Vec3 screenPosition,
                                        engine::Action prevAction, engine::Action afterAction) {
    ZoomModel(home, mixingPot, duration, screenPosition, std::move(prevAction), std::move(afterAction));
}

void HomeGachaBackground::IsCrystalActive(bool isActive) {
    for (const auto& crystal : crystalObjects) crystal->Object()->SetActive(isActive);
}

void HomeGachaBackground::ChangeCrystalParentsRunMode() {
    for (const auto& crystal : crystalObjects) crystal->Object()->SetParent(crystalRunParent);
}

void HomeGachaBackground::ResetCrystalParents() {
    for (std::size_t i = 0; i < crystalInitialParents.size(); ++i) {
        crystalObjects[i]->Object()->SetParent(crystalInitialParents[i]);
        crystalObjects[i]->Object()->SetLocalPosition(crystalPlaces[i]);
    }
}

void HomeGachaBackground::SetResultCrystalOutSideMode(bool isOutSide) {
    resultCrystalParent->SetPosition(isOutSide ? resultOutPos : resultCrystalPosition);
}

void HomeGachaBackground::SetResultModelMode() {
    gachaCamera->CameraAnimator()->SetInt("State", resultCameraState);
    gachaCamera->CameraAnimator()->SetTrigger("Next");
}

void HomeGachaBackground::Reset() {
    ResetCrystalParents();
    gachaCamera->CameraAnimator()->SetInt("State", 0);
    gachaCamera->ResetTransform();
    gachaCamera->CameraAnimator()->SetTrigger("Start");
}

void HomeGachaBackground::CreateNpc() {
    if (!normalNpcPrefab || !rareNpcPrefab) return;
    for (const auto& npc : gachaNpcs) npc->Init(*normalNpcPrefab, *rareNpcPrefab, arrowObject->Object());
}

void HomeGachaBackground::SetNpc(GachaNpcExpectationType type) {
    std::vector<int> figures(gachaNpcs.size(), type == GachaNpcExpectationType::Extreme ? 1 : 0);
    if (type == GachaNpcExpectationType::Rare) {
        Ostravins::OstravinsXorShift random(OstravinsSharedUtil::GetRandSeed());
        const auto rare = static_cast<std::size_t>(random.RandRange(1, mostRareNpcs + 1));
        std::fill_n(figures.begin(), std::min(rare, figures.size()), 1);
        for (std::size_t left = figures.size(); left > 1; --left)
            std::swap(figures[static_cast<std::size_t>(random.RandRange(0, static_cast<std::int32_t>(left)))],
                      figures[left - 1]);
    }
    for (std::size_t i = 0; i < figures.size(); ++i) gachaNpcs[i]->SetNpc(figures[i]);
}

void HomeGachaBackground::SetNpcPlayAnimation(int state) {
    for (const auto& npc : gachaNpcs) npc->PlayAction(state);
}

bool HomeGachaBackground::CheckNpcAnimState(int index, std::string_view name) const {
    const engine::Animator* animator = gachaNpcs.at(static_cast<std::size_t>(index))->GetNpcAnimator();
    return animator && CheckAnimState(*animator, name);
}

bool HomeGachaBackground::CheckAnimState(const engine::Animator& animator, std::string_view name) {
    return animator.IsState(name);
}

void HomeGachaBackground::MaskEffect(Ostravins::GameEffectPlayer& effects, bool isPlay) {
    if (isPlay)
        maskEffectHandle =
            effects.Play(maskEffect, 0, maskRoot, {0, 0, 0}, engine::NoRotation, maskScale, true, false, true);
    else effects.StopHandleID(std::exchange(maskEffectHandle, 0));
}

void HomeGachaBackground::PreLoadEffect(Ostravins::GameEffectPlayer& effects) {
    if (!preLoadEffectHandleIds.empty()) return;
    for (const std::uint32_t effect : crystalEffects)
        preLoadEffectHandleIds.push_back(effects.Play(effect, 0, preEffectPos));
}

void HomeGachaBackground::UnloadPreEffect(Ostravins::GameEffectPlayer& effects) {
    for (const std::uint32_t handle : std::exchange(preLoadEffectHandleIds, {})) effects.StopHandleID(handle);
}
