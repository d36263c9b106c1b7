/*
 * Places a map object's model beneath it and plays the chest animations by name. The base class
 * handles size and position, and the chest adds its animator and a shadow.
 */
#include "battle/world/TreasureBoxObject.h"

#include <fmt/format.h>

#include "engine/Animation.h"
#include "engine/TemplateBuilder.h"
#include "framework/AssetFileInfo.h"

namespace {

class TreasureBoxModel : public Tavro::CustomBehaviour {
    PART(engine::Animator, animator, ".");
};

}  // namespace

REGISTER_TEMPLATE("Assets/AssetBundle/mapobjects/TreasureBoxObject.prefab", TreasureBoxObject)
REGISTER_TEMPLATE("TreasureBoxModel", TreasureBoxModel)

void MapObject::Init() {
    // A repeated call changes nothing, so an object that is already active is not switched off by
    // it.
    if (IsInit()) return;
    SetIsInit(true);
    SetIsActive(false);
}

void MapObject::SetupModel(engine::SceneObject* model, int xSize, int ySize, int zSize, int zOffset) {
    modelRoot = model;
    if (!model) return;
    model->SetParent(Object());
    // Sizes are hundredths: 150 gives a scale of 1.5, and a zOffset of 50 moves the model by 0.5.
    model->SetLocalScale(Vec3(xSize, ySize, zSize) / 100.0f);
    model->SetLocalPosition({0, 0, static_cast<float>(zOffset) / 100});
    model->SetLocalRotation(engine::NoRotation);
}

void MapObject::Clear() {
    if (modelRoot) engine::Destroy(modelRoot);
    SetIsActive(false);
}

std::vector<Quon::AssetFileInfo> TreasureBoxObject::GetResourceBundleInfos() {
    return {{"mapobjects", PrefabName}, {"mapobjects", ModelName1}, {"mapobjects", ModelName2}};
}

void TreasureBoxObject::SetupModel(engine::SceneObject* model) {
    // The qualified name is needed, as a plain call would come back to this override without end.
    MapObject::SetupModel(model);
    animator = model ? model->GetInChildren<engine::Animator>(true) : nullptr;
    const auto shadow = engine::FindTemplate("Proto/Shadow/PlayerShadow");
    if (auto* made = shadow ? engine::Instantiate(shadow->Root(), Object()) : nullptr)
        made->SetLocalPosition({0, 0.01f, 0});
}

void TreasureBoxObject::Play(int state) {
    // The key setting picks the number and the state fills two digits: a common chest that opens
    // plays Anm_obj_0010_01, an open one that needs a key rests in Anm_obj_0011_02.
    if (animator) animator->Play(fmt::format("Anm_obj_{}_{:02}", isNeedKey ? "0011" : "0010", state));
}
