#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "ui/ScalingWindow.h"
#include "webapi/PlayerRecords.h"

class EquipmentListItem;
class FlipButton;
class LimitedScrollListGrid;
class SceneHome;
class SkillRuneListItem;

namespace Ostravins {
/// What a list sells.
enum class SellCategory : int { Equip, Item, SkillRune };
}  // namespace Ostravins

/// A piece chosen for sale, with the number that its cell shows.
struct SellEquipment {
    Ostravins::WebApi::Container::Equipment equip;
    int index = 0;
};
struct SellRune {
    Ostravins::WebApi::Container::SkillRune rune;
    int index = 0;
};

/// What lists that sell several things at once have in common: a footer with their number and price, and a window that
/// lists them once more. The list keeps the choice, prices it, and sends the sale.
class HomeMyRoomStorageSellMenu : public Tavro::CustomBehaviour {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using SkillRune = Ostravins::WebApi::Container::SkillRune;
    using SellCategory = Ostravins::SellCategory;
    using EquipCellAction = engine::Callback<void(const Equipment&, EquipmentListItem*)>;
    using RuneCellAction = engine::Callback<SkillRune(int, SkillRuneListItem*)>;

    // --- by the list, when it opens
    void SetEquipListItem(EquipmentListItem* listItem);
    void SetRuneListItem(SkillRuneListItem* listItem);
    void Init(SceneHome* home, SellCategory category);
    void SetSellItemListData(EquipCellAction data) { setSellItemListData = std::move(data); }
    void SetSellRuneListData(RuneCellAction data) { setSellRuneListData = std::move(data); }
    void SetFooterResetButton(engine::Action resetAction);
    PROPERTY(engine::Action, PopupDecisionAction)
    /// Whether the window is open.
    PROPERTY(engine::Callback<void(bool)>, FooterDecisionCallback)

    // --- whenever the choice changes
    void ShowChoice(std::vector<SellEquipment> chosen, std::uint32_t gold);
    void ShowChoice(std::vector<SellRune> chosen, std::uint32_t gold);

    PROPERTY(std::uint32_t, TotalGold, 0)
    PROPERTY(std::vector<SellEquipment>, SellEquips)
    PROPERTY(std::vector<SellRune>, SellRunes)

public:
    void FooterEnable();
    /// Greys the buttons when nothing is chosen.
    void FooterDisable(int count);
    void SetFooterTotalGoldOrb(std::uint32_t gold);
    void FooterSelectValue(int count);
    void Reset();

    void OpenFooter();
    void CloseFooter();
    void OpenPopup();
    void ClosePopup(engine::Action callback);
    /// Each frame, by the list.
    void UpdateLogic();

private:
    void ShowTotal(std::size_t count, std::uint32_t gold);
    void FooterChangeDisp(bool isEnable, engine::Color color);
    void Decide();
    void SetSellEquip();
    void SetSellRune();
    void ShowPrice();
    void ReturnFromPopup();
    void Slide(float to, engine::Action callback);

    PART(engine::SceneObject, footer);
    PART(engine::SceneObject, footerRect, "footer/");
    PART(engine::Text, footerSelectText, "footerRect/");
    PART(engine::Text, footerSelectValue, "footerRect/");
    PART(engine::Text, footerGoldText, "footerRect/");
    PART(engine::Image, footerGoldIcon, "footerRect/");
    PART(engine::Text, footerTotalGold, "footerRect/");
    PART(FlipButton, footerSellResetButton, "footerRect/");
    PART(FlipButton, footerSellDecisionButton, "footerRect/");
    PART(engine::SceneObject, popup);
    PART(engine::SceneObject, popupRect, "popup/");
    PART(engine::Text, popUpTitle, "popupRect/");
    PART(LimitedScrollListGrid, scrollContent, "popupRect/");
    PART(engine::Text, notOrbTopText, "popupRect/");
    PART(engine::Image, goldNotIcon, "popupRect/");
    PART(engine::Text, notOrbZellText, "popupRect/");
    PART(engine::Text, notOrbBottomText, "popupRect/");
    PART(FlipButton, sellPopUpReturnButton, "popupRect/");
    PART(FlipButton, sellPopUpDecisionButton, "popupRect/");

    engine::Ref<EquipmentListItem> scrollEquipList;
    engine::Ref<SkillRuneListItem> scrollRuneList;
    EquipCellAction setSellItemListData;
    RuneCellAction setSellRuneListData;
    SellCategory sellCategory = SellCategory::Equip;
    ScalingWindow popupWindow;
    engine::TweenHandle sliding;
};
