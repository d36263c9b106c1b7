#pragma once

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/EquipCompositeData.h"

class FlipButton;
class ParameterUI;
class SceneHome;
namespace Ostravins {
enum class EquipGroup : int;
}

/// What the materials chosen so far would make of the piece.
class CompositeMaterialSelectMenuUI : public Tavro::CustomBehaviour {
public:
    void Init(SceneHome* homeScene, engine::Action toOkCallback, engine::Action toResetCallback);
    /// How many pieces can be chosen, of how many that fit into the player's box.
    void SetAmount(Ostravins::EquipGroup equipGroup, std::uint32_t amount);
    void Set(const Ostravins::EquipCompositeData& data, const Ostravins::EquipCompositeData::Result& result,
             std::uint32_t maxLevel, bool isAnim);
    void SetStorageUIActive(bool isActive) { storageRoot->SetActive(isActive); }
    void SetButton(bool isEnable);

private:
    PART(engine::Text, title);
    PART(engine::SceneObject, storageRoot);
    PART(engine::Text, storageName, "storageRoot/");
    PART(engine::Text, storageValue, "storageRoot/");
    PART(engine::Text, levelText);
    PART(engine::Slider, expGauge);
    PART(engine::Text, statusText);
    PARTS(ParameterUI, paramList);
    PART(engine::Text, gainExp);
    PART(engine::Text, gainExpValue);
    PART(engine::Image, needGoldImg);
    PART(engine::Text, needGold);
    PART(engine::Text, needGoldValue);
    PART(FlipButton, resetBtn);
    PART(FlipButton, okBtn);
    engine::Ref<SceneHome> home;
};
