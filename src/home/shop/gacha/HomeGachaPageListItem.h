#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "webapi/PlayerRecords.h"

class CaptionParamUI;
class ChangeSpriteImage;
class ElementUI;
class ElementUIController;
class EquipmentModelController;
class FlipButton;
class FrontCanvasManager;
class KillerUI;
class ParameterUI;
class SceneHome;
class SkillItemUI;
class SpriteScriptableObject;
class TableContainer;
namespace engine {
class Template;
}
namespace Ostravins {
class GameEffectPlayer;
struct BaseParameter;
struct GachaViewData;
enum class EquipGroup : int;
namespace Master {
struct EquipList;
}
}  // namespace Ostravins

/// A page of a gacha: a picture, or a piece of equipment as good as it can become.
class HomeGachaPageListItem : public Tavro::CustomBehaviour {
public:
    using PageAction = engine::Callback<void(int page)>;
    using Equipment = Ostravins::WebApi::Container::Equipment;

    void Init(const engine::Template& baseEquipModelCtrlObj, SceneHome* home, const Ostravins::GachaViewData& viewData,
              int viewNum, PageAction callback);
    void SetCharacteristic(Ostravins::EquipGroup equipGroup, const Ostravins::BaseParameter& param,
                           const Ostravins::BaseParameter& prevParam, std::uint16_t killerType);
    void SetSkill(const TableContainer& container, std::uint32_t id, std::uint32_t lv,
                  const std::shared_ptr<SpriteScriptableObject>& sprites);
    void UpdateLogic();
    void SetForntUIActive(bool isActive);
    void CheckForntUIActive(int index) { SetForntUIActive(viewNum == index); }
    void SetModelActive(bool isActive);
    bool IsModelCreateComplete() const;
    void BackEffectPlay();
    void BackEffectStop();
    void Finish();
    PROPERTY(int, Index, 0)

private:
    using EquipList = Ostravins::Master::EquipList;
    void Clear();
    void RegisterFront();
    void ShowPicture(const Ostravins::GachaViewData& viewData);
    /// Gives the piece at its highest levels.
    Equipment ShowEquipment(const TableContainer& tables, const EquipList& row);
    void ShowModel(const engine::Template& baseEquipModelCtrlObj, const Ostravins::GachaViewData& viewData,
                   const EquipList& row, std::uint32_t awakeLevel);

    PART(FlipButton, button);
    PART(engine::Image, backgraound);
    PART(engine::Image, bgFrameImg);
    PART(engine::SceneObject, frontUI);
    PART(engine::SceneObject, frontUIRoot);
    PART(engine::SceneObject, modelRoot);
    PART(engine::SceneObject, modelBgEffectRoot, "modelRoot/");
    PART(engine::Image, accImg);
    PART(engine::Image, equipNameImg);
    PARTS(engine::Text, itemTextList);
    PART(engine::SceneObject, compatibilityRoot);
    PART(ChangeSpriteImage, compatibilityIcon, "compatibilityRoot/");
    PART(engine::Text, compatibilityText, "compatibilityRoot/");
    PART(engine::SceneObject, characteristicRoot);
    PART(ElementUI, elemAtkUI, "characteristicRoot/");
    PART(KillerUI, killerUI, "characteristicRoot/");
    PART(engine::SceneObject, defenseRoot, "characteristicRoot/");
    PART(ElementUIController, elemCtrlUI, "defenseRoot/");
    PART(engine::Image, rarityImg);
    PART(engine::SceneObject, skillRoot);
    PARTS(SkillItemUI, skillItemUI, "skillRoot/");
    PART(engine::SceneObject, paramRoot);
    PART(CaptionParamUI, captionParamUI, "paramRoot/");
    PARTS(ParameterUI, paramUIList, "paramRoot/");
    PART(engine::Text, warningText, "paramRoot/");
    PART(engine::SceneObject, descriptRoot);
    PART(engine::Text, descriptText, "descriptRoot/");

    int viewNum = 0;
    std::string frontUiName;
    engine::Ref<SceneHome> homeScene;
    engine::Ref<EquipmentModelController> equipmentModelCtrl;
    engine::Ref<FrontCanvasManager> frontCanvasManager;
    engine::Ref<Ostravins::GameEffectPlayer> effectPlayer;
    std::uint32_t modelBgEffectHandle = 0;
    std::uint8_t equipRarity = 0;
    bool isModelActive = false;
};
