#pragma once

#include <string>

#include "engine/Curve.h"
#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"

class PlayerHomeAnimationController;
class TableContainer;
namespace Ostravins {
enum class EquipmentType : int;
namespace Master {
struct EquipList;
}
}  // namespace Ostravins

/// The model of a piece of equipment, large and turning. Weapons lie there by themselves; what is worn stands on a
/// mannequin.
class EquipmentModelController : public Tavro::CustomBehaviour {
public:
    static constexpr std::uint32_t ModelAnimation = 100;
    /// How many units of a flat screen stand for a metre of a model there.
    static constexpr float UnitsOfAMetre = 220;
    using ModelAction = engine::Callback<void(engine::SceneObject* model)>;

    /// While one is being built, another one is not begun. The callback runs when it is over, with or without a model.
    void Setup(TableContainer& container, const Ostravins::Master::EquipList& equipData, std::uint32_t awakeLevel,
               bool isEffect, engine::Action callback, bool ignoreObjectSettings);
    /// The callback gets none when the equipment's model can't be loaded.
    void CreateEquipModel(std::string assetBundleName, std::string modelName, std::string effectName,
                          Ostravins::EquipmentType equipType, ModelAction callback);
    void UpdateLogic();
    void SetAutoRotate(bool value) { isAutoRotate = value; }
    void SetAnimation(std::uint32_t actionId, float fadeDuration);
    void SetScaleCustomAction(float duration, engine::Action callback);
    void IsAuraEffect(bool isActive);
    void PositionReset();
    /// Also ends a build that is under way.
    void DeleteModel();
    void Finish();
    engine::SceneObject* GetEquipModelTransform() const { return equipModel; }
    bool IsSetup() const { return isSetup; }
    bool IsModelCreateComplete() const { return isModelCreateComplete; }

private:
    /// The scale at which it stands where it was put.
    engine::Vec3 FullScale() const;
    engine::Routine Build(std::string assetBundleName, std::string modelName, std::string effectName,
                          Ostravins::EquipmentType equipType, ModelAction callback, int build);

    FIELD(engine::Curve, customEasing, engine::Curve::Linear(0, 0, 1, 1));
    engine::Ref<engine::SceneObject> equipModel, auraEffect;
    engine::Ref<PlayerHomeAnimationController> modelAnimCtrl;
    int builds = 0;
    bool isSetup = false, isCreateEffect = false, isModelCreateComplete = false, isAutoRotate = false;
};
