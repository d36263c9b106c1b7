#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/InputMask.h"
#include "ui/OpenWindow.h"
#include "webapi/PlayerRecords.h"

class EquipSkillDetailDialog;
class EquipmentStatusUI;
class FlipButton;
class SceneHome;
class TableContainer;
namespace engine {
class Template;
}
namespace Ostravins {
struct BaseParameter;
}

/// Shows what a change of equipment does, and asks for it: the piece in the slot beside the chosen one, or one of them
/// alone when the slot is empty or gets empty.
class HomeChangeEquipmentPopup : public Tavro::CustomBehaviour {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;
    using BaseParameter = Ostravins::BaseParameter;

    virtual void Open(engine::Action callback);
    virtual void Close(engine::Action callback);
    void Init(std::shared_ptr<engine::Template> equipIcon, std::shared_ptr<engine::Template> slot,
              EquipSkillDetailDialog* skillDialog);
    /// A piece without `eAid` is none. `isSubEquipped`: the chosen one serves as sub-equipment, which asks once more.
    void Setup(SceneHome* home, const Equipment& before, const Equipment& after, bool isSubEquipped,
               engine::Action okAction, engine::Action cancelAction);
    void SetMessage(const TableContainer& container, std::uint32_t id, bool isEquipped);
    void SetStatusUI(EquipmentStatusUI* statusUI, SceneHome* home, const Equipment& equip,
                     const BaseParameter& beforeParam, const BaseParameter& afterParam, const std::string& title);

    void OnMade();

private:
    void ScaleContents(bool isOpening, engine::Action callback);

    PART(engine::Image, background);
    PART(engine::Image, contents);
    PART(engine::Text, message, "contents/");
    PART(EquipmentStatusUI, beforeUI, "contents/");
    PART(engine::Image, arrow, "contents/");
    PART(EquipmentStatusUI, afterUI, "contents/");
    PART(FlipButton, cancelButton, "contents/");
    PART(FlipButton, okButton, "contents/");
    FIELD(float, tweenDuration, 0.2f);
    engine::Vec2 afterPlace;  // below the piece in the slot; alone it stands where that would be
    std::shared_ptr<engine::Template> EquipIconPrefab, SlotPrefab;
    engine::Ref<EquipSkillDetailDialog> dialog;
    InputMask::Lock lock;
    engine::Action cancel;
    OpenWindow open;
};
