/*
 * Keeps a list of interface objects, found again by class and name, and moves them over points of
 * a world. The registering calls choose a parent and end in SetUI, and the lookups by name go
 * through GetFrontUiFindIndex. Placing turns a world position into a screen point with one camera
 * and into a local position with another. An object may be gone while its entry remains, so
 * entries are checked before use.
 */
#include "ui/FrontCanvasManager.h"

#include <algorithm>

#include "engine/Camera.h"
#include "engine/Canvas.h"

REGISTER_COMPONENT(FrontCanvasManager)

using engine::SceneObject;

SceneObject* FrontCanvasManager::SetFrontUI(std::type_index classType, Object* uiObj, const std::string& uiObjName) {
    uiObj->SetParent(uiRoot, false);
    return SetUI(classType, uiObj, uiObjName);
}

SceneObject* FrontCanvasManager::SetFrontUI(std::type_index classType, Object* uiObj, const std::string& uiObjName,
                                            std::type_index rootClassType, std::string_view rootObjName,
                                            bool isFirstSibling, bool isLastSibling) {
    // A root that is not found gives way to uiRoot. It has to be registered first, since
    // registering it later does not move this object.
    uiObj->SetParent(RootOf(rootClassType, rootObjName), false);
    // With both flags set, the last place wins.
    if (isFirstSibling) uiObj->SetAsFirstSibling();
    if (isLastSibling) uiObj->SetAsLastSibling();
    return SetUI(classType, uiObj, uiObjName);
}

SceneObject* FrontCanvasManager::SetDialogUI(std::type_index classType, Object* uiObj, const std::string& uiObjName) {
    uiObj->SetParent(dialogRoot ? dialogRoot : uiRoot, false);
    return SetUI(classType, uiObj, uiObjName);
}

SceneObject* FrontCanvasManager::SetUI(std::type_index classType, Object* uiObj, const std::string& uiObjName) {
    // Goes before the lookup, because erasing shifts the indices.
    std::erase_if(frontUiData, [](const FrontUIData& data) { return !data.uiObj; });
    // Looked up before it takes the name, or it might find itself under another class's entry.
    const int index = GetFrontUiFindIndex(classType, uiObjName);
    uiObj->SetName(uiObjName);
    // The object that stood here before is neither hidden nor destroyed by this, only no longer
    // found.
    if (index >= 0) frontUiData[static_cast<std::size_t>(index)].uiObj = uiObj;
    else frontUiData.push_back({classType, uiObj});
    return uiObj;
}

int FrontCanvasManager::GetFrontUiFindIndex(std::type_index classType, std::string_view uiObjName) const {
    const auto found = std::ranges::find_if(frontUiData, [&](const FrontUIData& data) {
        // The name is read from the object itself, so one renamed elsewhere is no longer found
        // under its old name.
        return data.classType == classType && data.uiObj && data.uiObj->Name() == uiObjName;
    });
    return found == frontUiData.end() ? -1 : static_cast<int>(found - frontUiData.begin());
}

SceneObject* FrontCanvasManager::Get(std::type_index classType, std::string_view uiObjName) const {
    const int index = GetFrontUiFindIndex(classType, uiObjName);
    return index < 0 ? nullptr : frontUiData[static_cast<std::size_t>(index)].uiObj.Get();
}

SceneObject* FrontCanvasManager::RootOf(std::type_index rootClassType, std::string_view rootObjName) const {
    SceneObject* root = Get(rootClassType, rootObjName);
    return root ? root : uiRoot.Get();
}

void FrontCanvasManager::Place(Object* uiObj, const Object* rect, const Object* root, const engine::Camera* from,
                               const engine::Camera* to) {
    engine::Vec2 local{0, 0};
    // The result is local to rect, so rect has to be the parent of uiObj for the position to fit.
    // Where the point can't be mapped, the object stays where it was.
    if (uiObj && root && engine::ScreenToRect(rect, engine::WorldToScreen(from, root->Position()), to, local))
        uiObj->SetLocalPosition({local.x, local.y, 0});
}

void FrontCanvasManager::SetTransform(std::type_index classType, std::string_view uiObjName, const Object* root) {
    SetTransform(classType, uiObjName, root, classType, "");  // nothing has no name: in the root of all
}

void FrontCanvasManager::SetTransform(std::type_index classType, std::string_view uiObjName, const Object* root,
                                      std::type_index rootClassType, std::string_view rootObjName) {
    SceneObject* uiObj = Get(classType, uiObjName);
    if (!uiObj || !root) return;
    // The root class and name have to be those the object was registered below, or the position is
    // worked out for another parent.
    Place(uiObj, RootOf(rootClassType, rootObjName), root, mainUiCamera, frontUiCamera);
    uiObj->SetLocalRotation(root->LocalRotation());
    uiObj->SetLocalScale(root->LocalScale());
}

void FrontCanvasManager::SetFrontTransform(std::type_index classType, std::string_view uiObjName, const Object* root) {
    // Fits objects directly under uiRoot, as the position is local to it. Unlike SetTransform it
    // leaves rotation and scale as they are.
    Place(Get(classType, uiObjName), uiRoot, root, frontUiCamera, frontUiCamera);
}

void FrontCanvasManager::AllHideUI() {
    // Hidden objects stay registered, so SetActiveUI can show them again.
    for (const FrontUIData& data : frontUiData)
        if (data.uiObj) data.uiObj->SetActive(false);
}

// Switches every living object of the class, whatever its name: with two labels registered under
// it, both change. The result tells that one was found, not that its state changed.
bool FrontCanvasManager::SetActiveUI(std::type_index classType, bool isActive) {
    bool any = false;
    for (const FrontUIData& data : frontUiData) {
        if (data.classType != classType || !data.uiObj) continue;
        data.uiObj->SetActive(isActive);
        any = true;
    }
    return any;
}

bool FrontCanvasManager::SetActiveUI(std::type_index classType, std::string_view uiObjName, bool isActive) {
    SceneObject* uiObj = Get(classType, uiObjName);
    if (uiObj) uiObj->SetActive(isActive);
    return uiObj != nullptr;
}

void FrontCanvasManager::SetFrontFxCameraEnable(bool isEnable) {
    if (frontFxCamera) frontFxCamera->SetEnabled(isEnable);
}
