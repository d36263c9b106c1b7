#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/ServerCall.h"
#include "webapi/PlayerRecords.h"

class FlipButton;
class SceneHome;

/// An item chosen for the pouch, with the number that its cell shows.
struct SelectPouchInItem {
    Ostravins::WebApi::Container::Item item;
    int index = 0;
    int entry = 0;  // which cell it was taken from
};

/// Packs what the player carries into battle.
class HomeMyRoomStoragePouchSelect : public Tavro::CustomBehaviour {
public:
    using Item = Ostravins::WebApi::Container::Item;
    static constexpr int MaxSlot = 5;

    void Init(SceneHome* homeScene);
    void SetResetButton(engine::Action resetAction);
    void SetSelectNum(int count);
    void SetActiveResetbutton(int count);
    void Reset();
    /// Sends them in that order, and leaves the storage when that is done.
    void SetPouchItem(const std::vector<Item>& items);
    PROPERTY(std::vector<SelectPouchInItem>, PouchInItems)

private:
    PART(engine::Text, selectNum);
    PART(FlipButton, resetButton);
    PART(FlipButton, entryButton);
    engine::Ref<SceneHome> home;
    ServerCall call;
};
