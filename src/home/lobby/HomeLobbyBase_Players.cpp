// The party at its table: its models, and what it eats and drinks.

#include <algorithm>

#include "battle/hud/messages/BattleUIActionMsgManager.h"
#include "battle/players/AvatarPartsContainer.h"
#include "battle/players/NodeData.h"
#include "battle/players/PlayerAvatarData.h"
#include "battle/players/PlayerHomeAnimationController.h"
#include "engine/Assets.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/hall/HomeActorPoint.h"
#include "home/hall/HomeTopBackground.h"
#include "home/lobby/HomeLobbyAnimEventListener.h"
#include "home/lobby/HomeLobbyBase.h"
#include "home/quest/orders/FoodItemData.h"
#include "home/town/SceneHome.h"

REGISTER_COMPONENT(HomeLobbyAnimEventListener)

namespace {

void PlaySound(std::uint32_t sound, std::size_t seat) {
    using Ostravins::GameSound;
    if (auto* player = GameSound::CreateSoundPlayer(GameSound::PlayerType::Home))
        player->Request(sound, static_cast<std::uint32_t>(seat));
}

}  // namespace

HomeActorPoint* HomeLobbyBase::PointOf(std::size_t seat) const {
    return backGround && seat < backGround->RobbyPlayers().size() ? backGround->RobbyPlayers()[seat].Get() : nullptr;
}

void HomeLobbyBase::CreatePlayer(std::size_t seat, const PlayerAvatarData& avatarData, bool isNeedDrinkObject) {
    HomeActorPoint* point = PointOf(seat);
    if (!point) return;
    DeletePlayer(seat);
    point->CreateAvatar(avatarFactory, avatarData, true, false,
                        engine::Bind(this, [=, this](engine::SceneObject* model, const AvatarPartsContainer* parts) {
                            if (!model) return;
                            if (!foodInstances[seat] && foodPrefab && seat < backGround->FoodPositions().size())
                                foodInstances[seat] = foodPrefab->Make(backGround->FoodPositions()[seat]);
                            HideFood(seat);
                            auto* listener = model->Add<HomeLobbyAnimEventListener>();
                            if (isNeedDrinkObject && drinkPrefab && parts->NodeData) {
                                engine::SceneObject* drink = drinkPrefab->Make(parts->NodeData->RightHandRoot);
                                drink->SetActive(false);
                                listener->SetAttachment(drink);
                            }
                            listener->SetOnFinishedCallback(engine::Bind(
                                this, [this, seat] { ShowFood(seat, false, foodEndEffectId, foodEndSeRequestId); }));
                            model->Add<PlayerHomeAnimationController>()->SetBody(model);
                        }));
}

bool HomeLobbyBase::IsSeated(std::size_t seat) const {
    const HomeActorPoint* point = PointOf(seat);
    return point && point->IsCreate();
}

void HomeLobbyBase::DeletePlayer(std::size_t seat) {
    if (HomeActorPoint* point = PointOf(seat)) point->DeleteActor();
    HideFood(seat);
}

void HomeLobbyBase::DeleteAllPlayers() {
    for (std::size_t seat = 0; seat < PartyMax; ++seat) DeletePlayer(seat);
}

void HomeLobbyBase::HideFood(std::size_t seat) {
    if (foodInstances[seat]) foodInstances[seat]->SetActive(false);
}

void HomeLobbyBase::ShowFood(std::size_t seat, bool isShown, std::uint32_t effect, std::uint32_t sound) {
    const auto& food = foodInstances[seat];
    if (!food) return;
    food->SetActive(isShown);
    const HomeActorPoint* point = PointOf(seat);
    const engine::SceneObject* eater = isShown || !point ? nullptr : point->ActorObject();
    sceneHome->EffectPlayer()->Play(effect, static_cast<std::uint32_t>(seat), (eater ? eater : food.Get())->Position());
    PlaySound(sound, seat);
}

bool HomeLobbyBase::Act(std::size_t seat, EatType type, std::uint32_t sound) {
    HomeActorPoint* point = PointOf(seat);
    auto* model = point && point->ActorObject() ? point->ActorObject()->Get<PlayerHomeAnimationController>() : nullptr;
    if (!model) return false;
    model->PlayActionMotion(static_cast<std::uint32_t>(type), 0);
    PlaySound(sound, seat);
    return true;
}

void HomeLobbyBase::CheckRegistFoodActAppointment(std::uint32_t viewerId) {
    if (std::ranges::find(foodActedViewerIdList, viewerId) != foodActedViewerIdList.end()) return;
    foodActedViewerIdList.push_back(viewerId);
    if (isEntered) foodActAppointmentList.push_back(viewerId);
}

void HomeLobbyBase::PlayAppointmentFoodAct() {
    std::erase_if(foodActAppointmentList, [this](std::uint32_t viewerId) {
        const int seat = GetViewerIdToActorIndex(viewerId);
        if (seat < 0) return true;
        if (!Act(static_cast<std::size_t>(seat), EatType::Food, eatingSeRequestId)) return false;
        ShowFood(static_cast<std::size_t>(seat), true, foodEffectId, foodPopSeRequestId);
        if (viewerId == Ostravins::OstravinsSystemUtil::GetUserId()) SetFoodEffectLog();
        return true;
    });
}

void HomeLobbyBase::SetFoodEffectLog() {
    if (!msgManager) return;
    const auto icons = [this](SceneHome::IconType type) { return sceneHome->GetSpriteScriptable(type); };
    const auto meals = OrderDataFactory::MakeFoodDatas(
        *sceneHome->TableContainer(), *icons(SceneHome::IconType::FoodIcon),
        *icons(SceneHome::IconType::BuffStAilmentIcon));
    const auto meal = std::ranges::find(meals, activeFoodId, &FoodItemData::FoodId);
    if (meal == meals.end()) return;
    std::vector<std::string> effects;
    for (const auto& effect : meal->StatusEffectDatas) effects.push_back(effect.Name);
    msgManager->RegisterMessage(effects, true);
}

void HomeLobbyBase::PlayDrinkAction() {
    if (!sceneHome || !sceneHome->DoDrink()) return;
    const int seat = GetViewerIdToActorIndex(Ostravins::OstravinsSystemUtil::GetUserId());
    // His model may still be on its way.
    if (seat < 0 || Act(static_cast<std::size_t>(seat), EatType::Drink, drinkingSeRequestId))
        sceneHome->SetDoDrink(false);
}
