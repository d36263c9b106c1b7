#pragma once

#include <cstdint>
#include <string>

#include "engine/Assets.h"
#include "home/town/HomeBaseIconButton.h"

class ChangeSpriteImage;
namespace Ostravins {
enum class EquipmentType : int;
}

/// A piece of equipment to tap or to hold, with its level, rarity and type.
class HomeEquipmentButton : public HomeBaseIconButton {
public:
    void SetEquip(engine::SpritePtr sprite, engine::MaterialPtr mat, int rarity, std::uint32_t enhanceLv,
                  std::uint32_t awakingLevel, std::uint32_t maxEnhanceLevel, Ostravins::EquipmentType equipmentType);
    void SetIcon(engine::SpritePtr sprite, engine::MaterialPtr mat);
    void SetRare(int rarity);
    /// A place for a material that isn't chosen yet.
    void SetupMaterialEmpty();
    void SetSelect(bool isSelect) { selectFrame->Object()->SetActive(isSelect); }
    void SetEquipMark(bool isEquip);
    void SetTakeOff(engine::SpritePtr takeOffSprite) { SetIcon(std::move(takeOffSprite), nullptr); }

private:
    void SetEnhanceLevel(std::uint32_t level, bool isMax);

    PART(ChangeSpriteImage, iconSprites, "button/image");
    PART(engine::Image, selectFrame, "button/");
    PART(engine::SceneObject, partsRoot, "button/");
    PART(ChangeSpriteImage, rare, "partsRoot/", engine::Optional);
    PART(ChangeSpriteImage, type, "partsRoot/");
    PART(engine::Image, equipMark, "partsRoot/", engine::Optional);
    PART(ChangeSpriteImage, enhanceLvBg, "partsRoot/", engine::Optional);
    PART(engine::Text, enhanceLvLabel, "enhanceLvBg/", engine::Optional);
    PART(ChangeSpriteImage, awakingImage, "partsRoot/", engine::Optional);
};

/// An element, and how strong it is in something.
class HomeEquipmentElementParamater : public Tavro::CustomBehaviour {
public:
    /// `format` takes the number.
    void SetParam(int now, const std::string& format);

private:
    PART(engine::Image, iconImage);
    PART(engine::Image, arrow);
    PART(engine::Text, param, engine::Optional);
};
