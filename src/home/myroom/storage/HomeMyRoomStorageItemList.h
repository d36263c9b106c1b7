#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "webapi/PlayerRecords.h"

class ChangeSpriteImage;
class FlipButton;
class SpriteScriptableObject;
class TableContainer;

/// A slot of the pouch with what lies in it.
class HomeMyRoomStorageItemList : public Tavro::CustomBehaviour {
public:
    using PortableItem = Ostravins::WebApi::Container::PortableItem;

    void Init();
    void SetUp(const PortableItem& packed, const TableContainer& tables,
               const std::shared_ptr<SpriteScriptableObject>& sprites);
    void SetNum(const PortableItem& packed);
    /// Told of the slot's content and number.
    void SetButtonAction(engine::Callback<void(const PortableItem&, std::uint32_t slot)> action);

private:
    PART(FlipButton, button, ".");
    PART(ChangeSpriteImage, icon);
    PART(engine::Image, frame);
    PART(engine::Text, itemName);
    PART(engine::Text, storageCount);
    PART(engine::Text, pouchCount);
    PART(engine::Text, emptyText);
    FIELD(std::uint32_t, slot, 0);
    PortableItem item;
    std::uint32_t limit = 0;
};
