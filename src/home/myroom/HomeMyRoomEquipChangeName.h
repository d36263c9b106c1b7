#pragma once

#include <string>

#include "home/town/HomeBasePopup.h"
#include "ui/LimitedScrollListGrid.h"

/// Asks for the name of a deck.
class HomeMyRoomEquipChangeName : public HomeBasePopup {
public:
    using HomeBasePopup::Setup;
    using NameAction = engine::Callback<void(const std::string&)>;
    /// The callback gets the old name when the player changes his mind.
    void Setup(const std::string& text, const std::string& defaultInput, float resolution, NameAction closedCallback);

private:
    PART(engine::Text, msg);
    PART(engine::InputField, inputField);
};

/// Each cell stands in the middle of its place; entries always go on from left to right.
class HomeMyRoomEquipList : public LimitedScrollListGrid {
public:
    engine::Vec2 GetItemPos(int index) const override;
};
