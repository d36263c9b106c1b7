#include "ui/ItemButton.h"

#include "engine/Strings.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/LongPressButton.h"

REGISTER_COMPONENT(ItemButton)

void ItemButton::Setup(std::uint32_t itemId, int amount, engine::SpritePtr sprite, engine::MaterialPtr material) {
    SetItemId(itemId);
    if (itemImage) itemImage->SetImageSpriteAndMaterial(std::move(sprite), std::move(material));
    if (itemId != 0) {
        SetAmount(amount);
    } else {
        itemAmount = -1;
        if (itemAmountText) itemAmountText->SetText("");
    }
}

void ItemButton::SetAmount(int value) {
    itemAmount = value;
    if (value >= 0 && itemAmountText) itemAmountText->SetText(engine::FormatText("x{0}", value));
}

void ItemButton::SetCallback(Callback callback) {
    if (button)
        button->SetPushAction(
            engine::Bind(this, [this, callback = std::move(callback)] { callback(this, ItemId(), itemAmount); }));
}

void ItemButton::SetAmountColor(engine::Color color) {
    if (itemAmountText) itemAmountText->SetColor(color);
}
