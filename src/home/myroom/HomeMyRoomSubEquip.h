/*
 * Declares the screen that lays out a deck's sub-equipment and the controller that opens it. The
 * controller fetches the template for a list cell and gives it to the screen in HandOver; the
 * screen keeps it beside its own copies of the equipment records. Going back and the end of the
 * enter animation reach the controller first, as overrides of its base.
 */
#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "home/town/HomeScreenCtrl.h"
#include "webapi/PlayerRecords.h"

class EquipmentListItem;
class FlipButton;
class HomeRecommendedPopup;
class HomeUIMyRoomGroup;
class LimitedScrollListGrid;

/// The sub-equipment of the current deck: its slots, and those that the job opens later.
class HomeMyRoomSubEquip : public HomeBaseUI {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;

    // The screen shares ownership of the template, so it stays alive for as long as the screen
    // holds it, even if the giver drops its own pointer.
    void SetEquipListItemObj(std::shared_ptr<engine::Template> value) { equipListItemObj = std::move(value); }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void OnBackKey();

private:
    static constexpr int molecule = 30, denominator = 25;

    void ReadReleaseLevels();
    /// The slots and all that depends on them.
    void ShowSlots();
    void ShowChanged();
    void SetSubEquipData(const Equipment& equipment, EquipmentListItem* cell);
    void SelectSubEquip(const Equipment& equipment, EquipmentListItem* cell);
    void ToSubEquipDetail(const Equipment& equipment);
    void AskReset();
    void OpenRecommended();

    PART(engine::Image, panel);
    PART(engine::Text, amountTitle);
    PART(engine::Text, amountText);
    PART(LimitedScrollListGrid, scrollContent);
    PART(FlipButton, resetButton);
    PART(FlipButton, recommendButton);
    PART(FlipButton, allSetButton);
    PART(HomeRecommendedPopup, recommendedPopup);

    std::shared_ptr<engine::Template> equipListItemObj;
    std::vector<Equipment> subEquipments;             // by slot
    // One byte per slot: a level above 255 would not fit.
    std::vector<std::uint8_t> subEquipReleaseLevels;  // of the slots that follow
    engine::Ref<SceneHome> home;
    engine::Ref<HomeUIMyRoomGroup> myroomGroup;
};

class HomeMyRoomSubEquipCtrl : public HomeScreenCtrl<HomeMyRoomSubEquip> {
public:
    HomeMyRoomSubEquipCtrl();
    void HandOver(HomeMyRoomSubEquip& ui) override { ui.SetEquipListItemObj(Template("HomeEquipListItemObj")); }
    void OnEnterAnimateFinish() override;
    void OnBackKey() override;
};
