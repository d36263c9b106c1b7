#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "gameplay_common/ServerCall.h"
#include "home/myroom/storage/HomeMyRoomMixingListItem.h"
#include "home/town/ListScreenCtrl.h"

class HomeMyRoomMixingCountWindow;

/// The recipes that the player knows. A mix ends when both its answer and its show are over.
class HomeMyRoomMixing : public HomeBaseUI {
public:
    using RecipeItem = HomeMyRoomMixingRecipeItem;

    PROPERTY(std::shared_ptr<engine::Template>, CountWindowResource)
    PROPERTY(std::shared_ptr<engine::Template>, ItemSetIconResource)

public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void CloseWindow(engine::SceneObject* window, bool) override { HomeBaseUI::CloseWindow(window, false); }

    void SelectRecipe(std::uint32_t recipeId, const RecipeItem& result, const RecipeItem& material1,
                      const RecipeItem& material2);
    void MixedItem(std::uint32_t count);
    std::uint32_t GetPossessionItemCount(std::uint32_t itemId) const;
    void ResetRecipeList();
    bool IsOpenCountWindow() const;
    void CloseCountWindow();
    void ApiFinish();
    void PerformanceFinish();
    /// How many more frames of the storage the result would take.
    static std::uint32_t AddFrameCount(const RecipeItem& item, std::uint32_t count);
    LimitedScrollList* ScrollList() const { return scrollList; }

private:
    void ReadRecipes();
    void GetMyAccountItems();
    void MixEnd();

    PART(LimitedScrollList, scrollList);

    engine::Ref<SceneHome> home;
    engine::Ref<HomeMyRoomMixingListItem> mixingRecipe;
    engine::Ref<HomeMyRoomMixingCountWindow> countWindow;
    std::vector<Ostravins::Master::MixedItemRecipe> recipeArray;
    std::unordered_map<std::uint32_t, std::uint32_t> itemDictionary;  // how many of each item the player holds
    std::uint32_t selectRecipeId = 0, shownChanges = 0;
    bool isApi = false, isAnim = false;
    ServerCall mix;
    InputMask::Lock lock;
};

class HomeMyRoomMixingCtrl : public ListScreenCtrl<HomeMyRoomMixing> {
public:
    HomeMyRoomMixingCtrl();
    void HandOver(HomeMyRoomMixing& ui) override;
};
