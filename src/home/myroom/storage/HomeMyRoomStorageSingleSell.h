#pragma once

#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/ItemRows.h"
#include "ui/ScalingWindow.h"
#include "webapi/PlayerRecords.h"

class FlipButton;
class HomeStorageItemListItem;
class SceneHome;
namespace engine {
class Template;
}

/// Sells some of one item: first how many, then whether really.
class HomeMyRoomStorageSingleSell : public Tavro::CustomBehaviour {
public:
    void Init(SceneHome* homeScene, engine::Action refresh, const std::shared_ptr<engine::Template>& iconPrefab);
    /// False, and nothing is chosen, for an item that is not in stock any more.
    bool SetItemData(std::uint32_t itemId);
    /// `onBackKey`: what the back key does meanwhile.
    void Open(engine::Action onBackKey);
    void Close(engine::Action callback);
    bool IsOpen() const { return scaling.IsOpen(); }
    /// `isSelect`: back to the number.
    void ChangeWindow(bool isSelect);

private:
    static constexpr std::uint32_t sellSE = 1600070, se = 1100140;
    static constexpr engine::Vec2 bgDefSize{640, 760}, bgCompSize{640, 670};

    void ShowView(bool isSelect);
    void OnChangeValue(std::uint32_t value);
    void SetTotalGold(std::uint32_t price, std::uint32_t count);
    void SetCheck();
    void SellItem();

    PART(engine::SceneObject, scaleObj);
    PART(engine::Image, bg, "scaleObj/");
    PART(engine::Text, title, "bg/");
    PART(engine::Text, subTitle, "bg/");
    PART(HomeStorageItemListItem, sellItem, "bg/");
    PART(engine::Text, itemNameText, "bg/");
    PART(engine::Text, ownedText, "bg/");
    PART(engine::SceneObject, sellSelect, "bg/");
    PART(engine::Text, minText, "sellSelect/");
    PART(engine::Text, maxText, "sellSelect/");
    PART(engine::Text, selectText, "sellSelect/");
    PART(FlipButton, minus, "sellSelect/");
    PART(engine::Slider, slider, "sellSelect/");
    PART(FlipButton, plus, "sellSelect/");
    PART(engine::Image, coin, "sellSelect/");
    PART(engine::Text, totalGold, "sellSelect/");
    PART(FlipButton, cancelButton, "sellSelect/");
    PART(FlipButton, okButton, "sellSelect/");
    PART(engine::SceneObject, check, "bg/");
    PART(engine::Text, checkCount, "check/");
    PART(engine::Text, checkTop, "check/");
    PART(engine::Text, checkGold, "check/");
    PART(engine::Text, checkBottom, "check/");
    PART(FlipButton, noButton, "check/");
    PART(FlipButton, yesButton, "check/");
    FIELD(engine::Vec2, selectPos, 0, 160);  // of the item's cell
    FIELD(engine::Vec2, checkPos, 0, 160);

    engine::Ref<SceneHome> home;
    Ostravins::WebApi::Container::Item item;  // with how many are owned
    Ostravins::Master::ItemList itemRow{};
    std::uint32_t num = 0, gold = 0;
    engine::Action initAction;
    ScalingWindow scaling;
    ServerCall sale;
};
