#pragma once

#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "framework/CustomBehaviour.h"

namespace engine {
class Camera;
}

/// A canvas in front of the 3D view. Screens register pieces of their interface under their own class and a name, and
/// place them over points of the view:
///   front->SetFrontUI(typeid(HomeCollectionCtrl), label, "NameLabel");
class FrontCanvasManager : public Tavro::CustomBehaviour {
public:
    using Object = engine::SceneObject;

    engine::Camera* FrontUiCamera() const { return frontUiCamera; }
    Object* FrontCanvasRect() const { return frontCanvasRect; }

    // --- registering; the object takes the name. One that stood under the same class and name is forgotten
    Object* SetFrontUI(std::type_index classType, Object* uiObj, const std::string& uiObjName);
    /// Below another registered object, if there is such a one.
    Object* SetFrontUI(std::type_index classType, Object* uiObj, const std::string& uiObjName,
                       std::type_index rootClassType, std::string_view rootObjName, bool isFirstSibling,
                       bool isLastSibling);
    Object* SetDialogUI(std::type_index classType, Object* uiObj, const std::string& uiObjName);
    Object* SetUI(std::type_index classType, Object* uiObj, const std::string& uiObjName);
    /// -1 when there is none.
    int GetFrontUiFindIndex(std::type_index classType, std::string_view uiObjName) const;
    Object* Get(std::type_index classType, std::string_view uiObjName) const;

    // --- placing
    /// Over a point of the 3D view, turned and scaled like it.
    void SetTransform(std::type_index classType, std::string_view uiObjName, const Object* root);
    void SetTransform(std::type_index classType, std::string_view uiObjName, const Object* root,
                      std::type_index rootClassType, std::string_view rootObjName);
    /// Over a point of the front camera's own world.
    void SetFrontTransform(std::type_index classType, std::string_view uiObjName, const Object* root);

    // --- showing
    void AllHideUI();
    /// False when nothing is registered there.
    bool SetActiveUI(std::type_index classType, bool isActive);
    bool SetActiveUI(std::type_index classType, std::string_view uiObjName, bool isActive);
    void SetFrontFxCameraEnable(bool isEnable);

private:
    struct FrontUIData {
        std::type_index classType;
        engine::Ref<Object> uiObj;
    };
    Object* RootOf(std::type_index rootClassType, std::string_view rootObjName) const;
    static void Place(Object* uiObj, const Object* rect, const Object* root, const engine::Camera* from,
                      const engine::Camera* to);

    PART(engine::Camera, mainUiCamera);
    PART(engine::Camera, frontUiCamera);
    PART(engine::Camera, frontFxCamera, engine::Optional);
    PART(engine::SceneObject, frontCanvasRect, ".");
    PART(engine::SceneObject, uiRoot);
    PART(engine::SceneObject, dialogRoot, engine::Optional);
    std::vector<FrontUIData> frontUiData;
};
