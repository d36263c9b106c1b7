#include "gameplay_common/EquipmentModelController.h"

#include "app/AssetBundleLoadOperation.h"
#include "app/AssetBundleManager.h"
#include "battle/players/AvatarData.h"
#include "battle/players/AvatarGenerator.h"
#include "battle/players/PlayerAnimatorContainer.h"
#include "battle/players/PlayerHomeAnimationController.h"
#include "engine/Dressing.h"
#include "engine/Log.h"
#include "engine/Tween.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"

REGISTER_TEMPLATE("UI/EquipmentModel", EquipmentModelController)

using namespace Ostravins;
using AssetBundles::AssetBundleManager, AssetBundles::VariantNames;

namespace {

constexpr const char *ModelLayerName = "Water", *ModelObjectName = "equip_model",
                     *EffectAssetBundleName = "equipmenteffects", *ModelFileEndText = "_asset",
                     *SkeletonAssetBundleName = "avatar00", *SkeletonObjectName = "Chr_ply_man_skeleton_asset",
                     *PlayerMotionAssetBundleName = "playermotion",
                     *PlayerAnimatorContainerName = "PlayerAnimatorContainer";
constexpr float TurnOfOneFrame = 1;  // degrees

using Kind = AvatarGenerator::AvatarPartsKind;

/// None for what is not worn on head or body.
Kind KindOf(EquipmentType type) {
    switch (type) {
        case EquipmentType::Robe:
        case EquipmentType::Cloth:
        case EquipmentType::HeavyArmor:
        case EquipmentType::LightArmor: return Kind::Body;
        case EquipmentType::Hat:
        case EquipmentType::HeavyHelm:
        case EquipmentType::Circlet:
        case EquipmentType::LightHelm: return Kind::Hacs;
        default: return Kind::None;
    }
}

}  // namespace

void EquipmentModelController::Setup(TableContainer& container, const Master::EquipList& equipData,
                                     std::uint32_t awakeLevel, bool isEffect, engine::Action callback,
                                     bool ignoreObjectSettings) {
    if (isSetup) return;
    DeleteModel();
    PositionReset();
    isCreateEffect = isEffect;
    isSetup = true;
    const std::uint32_t id = equipData.Id;
    CreateEquipModel(
        equipData.AssetBundleNameValue(container.EquipmentAccessor()),
        equipData.AvatarPartsValue(container.EquipmentAccessor()),
        OstravinsSystemUtil::GetAuraModelName(container, id, awakeLevel),
        static_cast<EquipmentType>(equipData.EquipType),
        engine::Bind(this, [this, tables = engine::Ref(&container), id, callback,
                            ignoreObjectSettings](engine::SceneObject* model) {
            isSetup = false;  // also without a model: the next one must not wait for ever
            if (model) {
                equipModel = model;
                model->SetParent(Object(), false);
                OstravinsSystemUtil::SetLayer(model, ModelLayerName, true);
                if (!ignoreObjectSettings && tables) OstravinsSystemUtil::SetObjectSettings(*tables, false, id, model);
                isModelCreateComplete = true;
            }
            callback();
        }));
}

void EquipmentModelController::CreateEquipModel(std::string assetBundleName, std::string modelName,
                                                std::string effectName, EquipmentType equipType, ModelAction callback) {
    StartRoutine(Build(std::move(assetBundleName), std::move(modelName), std::move(effectName), equipType,
                       std::move(callback), ++builds));
}

engine::Routine EquipmentModelController::Build(std::string assetBundleName, std::string modelName,
                                                std::string effectName, EquipmentType equipType, ModelAction callback,
                                                int build) {
    std::shared_ptr<engine::Template> effect;
    if (isCreateEffect && !effectName.empty()) {
        const auto load = AssetBundleManager::LoadAssetAsync(EffectAssetBundleName, effectName);
        while (!load->IsDone()) co_await engine::NextFrame();
        effect = load->GetAsset<engine::Template>();
    }
    AssetBundles::AssetBundleVariantsManager::SetVariant(VariantNames::hd, false, false);
    std::shared_ptr<AvatarData> equipment;
    if (assetBundleName.empty()) {
        co_await engine::NextFrame();  // a piece that the sheets don't know: a load from no bundle would never end
    } else {
        const auto load = AssetBundleManager::LoadAssetAsync(assetBundleName, modelName + ModelFileEndText);
        while (!load->IsDone()) co_await engine::NextFrame();
        equipment = load->GetAsset<AvatarData>();
    }
    const Kind kind = KindOf(equipType);
    std::shared_ptr<AvatarData> mannequin;
    std::shared_ptr<PlayerAnimatorContainer> motions;
    if (equipment && kind != Kind::None) {
        const auto skeleton = AssetBundleManager::LoadAssetAsync(SkeletonAssetBundleName, SkeletonObjectName);
        const auto container =
            AssetBundleManager::LoadAssetAsync(PlayerMotionAssetBundleName, PlayerAnimatorContainerName);
        while (!skeleton->IsDone() || !container->IsDone()) co_await engine::NextFrame();
        mannequin = skeleton->GetAsset<AvatarData>();
        motions = container->GetAsset<PlayerAnimatorContainer>();
    }
    if (build != builds) co_return;  // its page was closed meanwhile
    if (!equipment || (kind != Kind::None && (!mannequin || !mannequin->AvatarPart().Skeleton))) {
        engine::LogWarning("the model " + modelName + " can't be shown");
        callback(nullptr);
        co_return;
    }

    engine::SceneObject* model = engine::SceneObject::Make(ModelObjectName);
    if (kind == Kind::None) {
        for (const auto& data : equipment->AvatarPart().ModelDatas) {
            engine::SceneObject* piece = data.renderer ? data.renderer->Make(model) : nullptr;
            if (!piece || !piece->GetInChildren<engine::Renderer>()) continue;
            piece->Add<engine::Appearance>()->look = equipment->AvatarPart().Look;
            // The first piece has the aura.
            if (effect) auraEffect = std::exchange(effect, nullptr)->Make(piece);
        }
    } else {
        engine::SceneObject* body = mannequin->AvatarPart().Skeleton->Make(model);
        body->SetLocalRotation(engine::FromEuler({0, 180, 0}));  // its front is seen first
        auto* animator = body->Get<engine::Animator>();
        if (motions && animator) animator->controller = motions->GetHomeBodyAnimatorController(GenderType::Male);
        modelAnimCtrl = body->Add<PlayerHomeAnimationController>();
        modelAnimCtrl->SetBody(body);
        const AvatarPart* const parts[] = {&equipment->AvatarPart()};
        const Kind kinds[] = {kind};
        if (auto* generator = body->Get<AvatarGenerator>()) {
            generator->Build(parts, kinds, 0);
            generator->SetAvatarColorData({.SkinTint = engine::Black,
                                           .SkinEmissive = engine::Black,
                                           .SkinRim = engine::Black,
                                           .Skin = engine::Black});
        }
        modelAnimCtrl->PlayActionMotion(ModelAnimation, 0);
    }
    callback(model);
}

void EquipmentModelController::UpdateLogic() {
    if (isAutoRotate && isModelCreateComplete)
        Object()->SetLocalRotation(Object()->LocalRotation() * engine::FromEuler({0, TurnOfOneFrame, 0}));
}

void EquipmentModelController::SetAnimation(std::uint32_t actionId, float fadeDuration) {
    if (modelAnimCtrl) modelAnimCtrl->PlayActionMotion(actionId, fadeDuration);
}

engine::Vec3 EquipmentModelController::FullScale() const {
    return engine::Vec3(Object()->Parent() && Object()->Parent()->IsRect() ? UnitsOfAMetre : 1);
}

void EquipmentModelController::SetScaleCustomAction(float duration, engine::Action callback) {
    Object()->SetLocalScale({0, 0, 0});
    engine::Play(engine::Scale(Object(), FullScale(), duration).SetEase(customEasing).OnComplete(std::move(callback)));
}

void EquipmentModelController::IsAuraEffect(bool isActive) {
    if (isCreateEffect && auraEffect) auraEffect->SetActive(isActive);
}

void EquipmentModelController::PositionReset() {
    Object()->SetLocalPosition({0, 0, 0});
    Object()->SetLocalRotation(engine::NoRotation);
    Object()->SetLocalScale(FullScale());
}

void EquipmentModelController::DeleteModel() {
    ++builds;
    isSetup = false;
    if (engine::SceneObject* model = equipModel) engine::Destroy(model);
    equipModel = nullptr;
    auraEffect = nullptr;
    isModelCreateComplete = isAutoRotate = false;
}

void EquipmentModelController::Finish() {
    PositionReset();
    DeleteModel();
}
