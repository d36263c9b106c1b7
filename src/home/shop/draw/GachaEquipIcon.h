#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "webapi/PlayerRecords.h"

class EquipmentListItem;
class NewMark;
class SpriteScriptableObject;
namespace Ostravins {
enum class EquipmentType : int;
}

/// A cell of the results of ten draws.
class GachaEquipIcon : public Tavro::CustomBehaviour {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using EquipmentAction = engine::Callback<void(const Equipment&)>;

    /// Makes what it is filled with.
    void SetObject();
    void Setup(const Equipment& equipment, int rarity, Ostravins::EquipmentType type, engine::SpritePtr sprite,
               engine::MaterialPtr material, const std::shared_ptr<SpriteScriptableObject>& typeIcons,
               EquipmentAction toDetail);
    void SetMask(bool isActive) { equipIconMask->Object()->SetActive(isActive); }
    void SetAlpha(float alpha) { canvas->alpha = alpha; }
    void InitScale() { Object()->SetLocalScale({0, 0, 0}); }
    void SetButtonEnable(bool isEnable);
    /// With the time of the first badge all blink in step.
    void SetNewIcon(bool isActive, float startTime);
    float GetNewIconAnimTime() const;

private:
    PART(engine::CanvasGroup, canvas, ".");
    PART(engine::SceneObject, equipIconRoot);
    PART(EquipmentListItem, equipIcon, "equipIconRoot/");
    PART(engine::Image, equipIconMask);
    PART(engine::SceneObject, newIconRoot);
    PART(NewMark, newIconAnim, "newIconRoot/");
};
