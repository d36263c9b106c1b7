#include "home/myroom/storage/HomeMyRoomMixingListItem.h"

#include "engine/Assets.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeMyRoomMixingListItem", HomeMyRoomMixingListItem)

void HomeMyRoomMixingListItem::Init(SceneHome* homeScene, const std::shared_ptr<engine::Template>& iconPrefab) {
    home = homeScene;
    selectButton->SetButtonText(MessageText("Msg_MyRoom_10009500"));
    if (!icon) icon = iconPrefab->Make<itemSetIcon>(iconRoot);
}

void HomeMyRoomMixingListItem::SetCallback(engine::Callback<Recipe(int)> getRecipe, SelectRecipeDelegate selectRecipe,
                                           engine::Callback<std::uint32_t(std::uint32_t)> getItemNum) {
    getRecipeFunc = std::move(getRecipe);
    selectRecipeAction = std::move(selectRecipe);
    getItemNumFunc = std::move(getItemNum);
    selectButton->Setup(
        engine::Bind(this, [this] { selectRecipeAction(recipeId, resultItem, material1Item, material2Item); }));
}

void HomeMyRoomMixingListItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (!Object()->IsActiveSelf()) return;
    const Recipe recipe = getRecipeFunc(index);
    recipeId = recipe.ID;
    CommonUIHeader::SetButtonEnable(selectButton, SetFromRecipe(recipe));
}

bool HomeMyRoomMixingListItem::SetFromRecipe(const Recipe& recipe) {
    constexpr int countSize = 20;
    const auto side = [this](std::uint8_t type, std::uint32_t id, std::uint32_t count) {
        return RecipeItem::Make(*home, type, id, count, getItemNumFunc(id));
    };
    resultItem = side(recipe.ResultItemType, recipe.ResultItemId, recipe.ResultItemNum);
    resultItem.desc = Ostravins::OstravinsSystemUtil::GetDataDesc(
        *HomeShare::Tables(), Ostravins::DataCategory::Recipe, recipe.DescMsgId);
    material1Item = side(recipe.Item1Type, recipe.Item1Id, recipe.Item1Num);
    material2Item = side(recipe.Item2Type, recipe.Item2Id, recipe.Item2Num);
    icon->SetItemIcon(home, resultItem.id, static_cast<Ostravins::RewardCategory>(resultItem.category));
    nameCountText->SetText(MessageText("Msg_MyRoom_10009700", resultItem.name, resultItem.count));
    descText->SetText(resultItem.desc);
    possessionText->SetText(MessageText("Msg_Public_10011900", GameMessageUtil::GetSizeAdjustMessage(
                                                                   std::to_string(resultItem.possession), countSize)));
    bool isEnough = resultItem.id != 0;  // one that nobody knows makes nothing
    for (const auto& [row, item] :
         {std::pair(material1.Get(), &material1Item), std::pair(material2.Get(), &material2Item)}) {
        row->SetMaterialItem(item->sprite, item->material, item->name, item->count, item->possession);
        isEnough = isEnough && item->possession >= item->count;
    }
    return isEnough;
}
