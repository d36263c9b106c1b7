#include "home/myroom/storage/HomeMyRoomMixing.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/shared/BoxExtension.h"
#include "home/myroom/storage/HomeMyRoomMixingCountWindow.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/SceneHome.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/LimitedScrollList.h"
#include "ui/Visit.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Item.h"

REGISTER_TEMPLATE("UI/Home/HomeMyRoomMixing", HomeMyRoomMixing)

using Ostravins::GameSound, Ostravins::Database::ClientDatabase;
namespace Container = Ostravins::WebApi::Container;

static constexpr const char *ItemSetName = "UI/Item/ItemSetIcon",
                            *countWindowResourceName = "HomeMyRoomMixingCountWindow";

HomeMyRoomMixingCtrl::HomeMyRoomMixingCtrl()
    : ListScreenCtrl({.Place = GroupType::MyRoom,
                      .MainUI = "HomeMyRoomMixing",
                      .BgState = static_cast<std::uint32_t>(HomeUIMyRoomGroup::BgState::ZoomMixer),
                      .Title = "Msg_MyRoom_10009600",
                      .Templates = {ItemSetName, countWindowResourceName}}) {}

void HomeMyRoomMixingCtrl::HandOver(HomeMyRoomMixing& ui) {
    ui.SetItemSetIconResource(Template(ItemSetName));
    ui.SetCountWindowResource(Template(countWindowResourceName));
}

// --- the list

void HomeMyRoomMixing::Init(SceneHome* homeScene) {
    SetHeaderProfileActive();
    home = homeScene;
    if (auto* room = home->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>()) room->SetSimpleStatusUI(false);
    if (!mixingRecipe) {
        mixingRecipe = engine::Resources::Load<engine::Template>("UI/Home/HomeMyRoomMixingListItem")
                           ->Make<HomeMyRoomMixingListItem>(Object());
        mixingRecipe->Object()->SetActive(false);
    }
    ReadRecipes();
    Object()->SetActive(true);
    ResetRecipeList();
    scrollList->SetScrollPos(1);
    SetSideInStartPosition();
    if (!countWindow) {
        countWindow = CountWindowResource()->Make<HomeMyRoomMixingCountWindow>(DialogRoot());
        countWindow->SetCallback(
            engine::Bind(this, &HomeMyRoomMixing::MixedItem), engine::Bind(this, &HomeMyRoomMixing::CloseCountWindow));
    }
    countWindow->Object()->SetActive(false);
    countWindow->Init(home, ItemSetIconResource());
    Ostravins::OstravinsSystemUtil::TutorialTips(Ostravins::TipsGuideCategory::Mixing, *home->TableContainer());
    scrollList->SetListOutPos();
}

void HomeMyRoomMixing::ReadRecipes() {
    engine::List<Container::CompoundRecipe> learned;
    ClientDatabase::MyAccount()->GetCompoundRecipes(learned);
    recipeArray.clear();
    for (const Container::CompoundRecipe& recipe : learned)
        home->TableContainer()->Find(recipe.rcID & 0xFFFF, recipeArray.emplace_back());
    std::ranges::sort(
        recipeArray, [](const auto& a, const auto& b) { return std::tie(a.SortID, a.ID) < std::tie(b.SortID, b.ID); });
}

void HomeMyRoomMixing::GetMyAccountItems() {
    engine::List<Container::Item> items;
    ClientDatabase::MyAccount()->GetItems(items);
    itemDictionary.clear();
    for (const Container::Item& item : items) itemDictionary[item.iID] = item.num;
}

std::uint32_t HomeMyRoomMixing::GetPossessionItemCount(std::uint32_t itemId) const {
    const auto found = itemDictionary.find(itemId);
    return found == itemDictionary.end() ? 0 : found->second;
}

void HomeMyRoomMixing::ResetRecipeList() {
    if (!home) return;
    GetMyAccountItems();
    scrollList->Setup(mixingRecipe->Object(), static_cast<int>(recipeArray.size()), 8);
    int index = 0;
    for (const auto& item : scrollList->ScrollItems()) {
        auto* row = static_cast<HomeMyRoomMixingListItem*>(item.Get());
        row->Init(home, ItemSetIconResource());
        row->SetCallback(engine::Bind(this, [this](int i) { return recipeArray.at(static_cast<std::size_t>(i)); }),
                         engine::Bind(this, &HomeMyRoomMixing::SelectRecipe),
                         engine::Bind(this, &HomeMyRoomMixing::GetPossessionItemCount));
        row->UpdateItem(index++);
    }
}

/// Of what was mixed, some may go into the bag for battles a moment later.
void HomeMyRoomMixing::UpdateLogic() {
    if (!home) return;
    const std::uint32_t changes = ClientDatabase::MyAccount()->Changes();
    if (std::exchange(shownChanges, changes) != changes) {
        GetMyAccountItems();
        scrollList->RefreshItems();
    }
    scrollList->UpdateLogic();
}

void HomeMyRoomMixing::Finish(SceneHome*) {
    SetOriginalPosition();
    Object()->SetActive(false);
    home = nullptr;
}

// --- mixing

void HomeMyRoomMixing::SelectRecipe(std::uint32_t recipeId, const RecipeItem& result, const RecipeItem& material1,
                                    const RecipeItem& material2) {
    BoxExtension* box = CommonUI::Instance()->BoxExtension();
    box->Init(home);
    if (box->IsCheckExcessItem()) return;
    selectRecipeId = recipeId;
    countWindow->Open(result, material1, material2);
}

bool HomeMyRoomMixing::IsOpenCountWindow() const { return countWindow && countWindow->Object()->IsActiveSelf(); }
void HomeMyRoomMixing::CloseCountWindow() {
    if (countWindow) countWindow->Close();
}

void HomeMyRoomMixing::MixedItem(std::uint32_t count) {
    using Answer = Ostravins::WebApi::Item::ItemMixResponse;
    constexpr std::uint32_t mixSound = 1100290;
    if (mix.IsWaiting() || lock.IsHeld()) return;
    isApi = isAnim = false;
    lock = InputMask::Lock(InputMask::LockType::ConnectingImage, VisitOf(this));
    countWindow->PlayMix(engine::Bind(this,
                                      [] {
                                          if (auto* sounds = GameSound::FindSoundPlayer(GameSound::PlayerType::Home))
                                              sounds->Request(mixSound);
                                      }),
                         engine::Bind(this, &HomeMyRoomMixing::PerformanceFinish));
    mix.SendAndStore<Answer>(
        this,
        [this, count](auto received, auto failed) {
            Ostravins::WebApi::Item::Mix(selectRecipeId, count, received, failed);
        },
        [this](const Answer*) { ApiFinish(); });
}

void HomeMyRoomMixing::ApiFinish() {
    isApi = true;
    MixEnd();
}
void HomeMyRoomMixing::PerformanceFinish() {
    isAnim = true;
    MixEnd();
}
void HomeMyRoomMixing::MixEnd() {
    if (!isApi || !isAnim) return;
    isApi = isAnim = false;
    lock.Release();
    CloseCountWindow();
}

std::uint32_t HomeMyRoomMixing::AddFrameCount(const RecipeItem& item, std::uint32_t count) {
    constexpr std::uint32_t frame = OstravinsSharedUtil::ItemOneFrameMaxNum;
    const auto frames = [](std::uint32_t number) { return (number + frame - 1) / frame; };
    return frames(item.possession + item.count * count) - frames(item.possession);
}
