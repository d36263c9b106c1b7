#include "home/quest/orders/FoodItemData.h"

#include <algorithm>

#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"

using namespace Ostravins;

namespace {

/// The name of the icon of what the passive skill does first; "" where a row is missing on the way to it.
std::string IconOf(const TableContainer& tables, std::uint32_t passiveId) {
    Master::PassiveMasterData passive;
    Master::PassiveUpgradeData level;
    Master::StatusEffectMaster effect;
    Master::BuffIconMasterData icon;
    const auto first = [](const auto& values) { return values.empty() ? 0 : values.front(); };
    if (!tables.GetPassive(passiveId, passive) || !tables.GetPassiveUpgradeData(passive.GroupId, 1, level) ||
        !tables.GetStatusEffect(first(level.StatusEffectIdsValue(tables.PassiveUpgradeAccessor())), effect) ||
        !tables.Find(first(effect.TypesValue(tables.StatusEffectAccessor())), icon))
        return "";
    const auto names = icon.SkillValue(tables.BuffIconAccessor());
    return names.empty() ? "" : names.front();
}

}  // namespace

std::vector<FoodItemData> OrderDataFactory::MakeFoodDatas(
    const TableContainer& tables, const SpriteScriptableObject& foodIcons, const SpriteScriptableObject& statusIcons) {
    WebApi::Container::UserMain user;
    WebApi::Container::Gold gold;
    Database::ClientDatabase::MyAccount()->GetUserMain(user);
    Database::ClientDatabase::MyAccount()->GetGold(gold);
    const auto& sheet = tables.FoodDataAccessor();
    std::vector<FoodItemData> meals;
    for (const Master::FoodData& row : tables.All<Master::FoodData>()) {
        if (row.ReleaseGR > user.gRank) continue;
        FoodItemData meal{.FoodId = row.ID, .Price = row.Price, .SortId = row.SortID};
        if (const auto& names = tables.FoodNameAccessor())
            meal.Name = OstravinsAccessorUtil::GetMessage(row.NameMsgID, *names);
        meal.EnoughGold = row.Price <= gold.Total();
        foodIcons.GetSpriteAndMaterial(
            meal.EnoughGold ? row.IconValue(sheet) : row.GrayOutIconValue(sheet), meal.IconSprite, meal.IconMaterial);
        const auto passives = row.PassiveIDsValue(sheet), texts = row.PassiveDescMsgIDsValue(sheet);
        for (std::size_t i = 0; i < std::min(passives.size(), texts.size()); ++i) {
            FoodItemData::StatusEffectData& effect = meal.StatusEffectDatas.emplace_back();
            if (Master::Message text; tables.GetFoodEffectMessage(texts[i], text))
                effect.Name = OstravinsAccessorUtil::GetMessage(text, tables.FoodEffectNameAccessor());
            statusIcons.GetSpriteAndMaterial(IconOf(tables, passives[i]), effect.IconSprite, effect.IconMaterial);
        }
        meals.push_back(std::move(meal));
    }
    std::ranges::stable_sort(meals, std::greater(), &FoodItemData::SortId);
    return meals;
}
