#pragma once

#include <cstdint>
#include <memory>

#include "engine/Assets.h"
#include "ui/LimitedScrollItem.h"

class ResultAnim;
class SpriteScriptableObject;
class TableContainer;
class itemSetIcon;
namespace Ostravins {
enum class IconCategory : int;
namespace Master {
struct CrystalPointItem;
}
}  // namespace Ostravins

/// A reward for the points that come with crystals, with a stamp once there are enough of them.
class HomeShopPointItem : public LimitedScrollItem {
public:
    using CrystalPointItem = Ostravins::Master::CrystalPointItem;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    void SetUp(TableContainer& tables, const engine::Template& iconTemplate, std::uint32_t points,
               engine::Callback<CrystalPointItem(int)> getItem,
               engine::Callback<SpriteTable(Ostravins::IconCategory)> getSpriteTable);
    void UpdateItem(int index) override;
    void SetData(const CrystalPointItem& row);
    /// The stamp comes down after that time; the callback runs when it begins to.
    void GetAnimation(float delay, engine::Action callback);

    PROPERTY(std::uint32_t, NowPoint, 0)
    PROPERTY(std::uint32_t, ReqPoint, 0)
    PROPERTY(bool, IsGet, false)

private:
    PART(engine::Text, title);
    PART(engine::SceneObject, iconRoot);
    PART(engine::Text, word);
    PART(ResultAnim, stamp);
    engine::Ref<itemSetIcon> itemSet;
    engine::Ref<TableContainer> container;
    engine::Callback<CrystalPointItem(int)> getPointItem;
    engine::Callback<SpriteTable(Ostravins::IconCategory)> getSprite;
};
