#pragma once

#include <cstdint>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
class LongPressButton;

/// An item's icon with its amount.
class ItemButton : public Tavro::CustomBehaviour {
public:
    using Callback = engine::Callback<void(ItemButton*, std::uint32_t itemId, int amount)>;

    /// The item 0 is none: no amount is shown.
    void Setup(std::uint32_t itemId, int amount, engine::SpritePtr sprite, engine::MaterialPtr material);
    int Amount() const { return itemAmount; }
    /// A negative one leaves the label as it is.
    void SetAmount(int value);
    void SetCallback(Callback callback);
    void SetAmountColor(engine::Color color);
    PROPERTY(std::uint32_t, ItemId, 0)

private:
    PART(LongPressButton, button, ".");
    PART(ChangeSpriteImage, itemImage);
    PART(engine::Text, itemAmountText);
    int itemAmount = -1;
};
