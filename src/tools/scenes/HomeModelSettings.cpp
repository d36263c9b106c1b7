/*
 * Lets the user pick a weapon or armour from a drop-down and look at its model with its position,
 * rotation and scale. StartUp fills equipList and titles from the master data and sets up the
 * first model; each later choice goes through OnValueChanged, which replaces it. Until StartUp is
 * done equipList is empty, and OnGui shows only a waiting line. The controller owns the model, so
 * the drawing methods ask it for the transform each time and accept that there is none.
 */
#include "tools/scenes/HomeModelSettings.h"

#include <fmt/format.h>

#include <set>

#include "app/AppDelegator.h"
#include "battle/scene/BattlePicture.h"
#include "engine/Camera.h"
#include "engine/Gui.h"
#include "gameplay_common/EquipmentModelController.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/TableContainer.h"
#include "tools/PreparePreview.h"

REGISTER_SCENE("HomeModelSettings", HomeModelSettings)

using engine::Gui;
using engine::Vec3;
using Ostravins::DataCategory;
using Ostravins::EquipGroup;

namespace {
constexpr float frameSize = 1.5f;
}

void HomeModelSettings::OnMade() { AppDelegator::Create(false); }
void HomeModelSettings::OnStart() { StartRoutine(StartUp()); }

engine::Routine HomeModelSettings::StartUp() {
    co_await PreparePreview();
    container = AppDelegator::Instance()->TableContainer();
    std::set<std::uint32_t> known;
    EquipList row;
    // Ends at the first index for which GetRow gives no row. The group is tested first, so
    // accessories never enter the set; of several rows with the same Id only the first is kept.
    for (int i = 0; container->EquipmentAccessor()->GetRow(i, row); ++i) {
        if (row.EquipGroup == static_cast<int>(EquipGroup::Accessory) || !known.insert(row.Id).second) continue;
        equipList.push_back(row);
        // Both lists grow together: the drop-down gives an index into titles, and OnValueChanged
        // uses the same index in equipList.
        titles.push_back(GetOptionTitle(row));
    }
    if (!equipList.empty()) equipModelCtrl->Setup(*container, equipList.front(), 0, true, nullptr, false);
}

std::string HomeModelSettings::GetOptionTitle(const EquipList& row) const {
    // A group that is neither armour nor accessory is looked up as a weapon.
    const auto category =
        row.EquipGroup == static_cast<int>(EquipGroup::Armor) ? DataCategory::Armor
        : row.EquipGroup == static_cast<int>(EquipGroup::Accessory)
            ? DataCategory::Accessory
            : DataCategory::Weapon;
    return fmt::format(
        "{} {} {}", row.Id,
        Ostravins::OstravinsSystemUtil::GetDataName(*container, category, row.NameMsgId, Ostravins::MsgAttribute::None),
        row.AvatarPartsValue(container->EquipmentAccessor()));
}

void HomeModelSettings::OnValueChanged() {
    equipModelCtrl->DeleteModel();  // one that is still being built would keep its place
    equipModelCtrl->Setup(*container, equipList[static_cast<std::size_t>(selected)], 0, false, nullptr, false);
    // The toggle outlives the model, so its state is handed over again after each Setup.
    equipModelCtrl->SetAutoRotate(isAutoRotateOnOff);
}

void HomeModelSettings::OnFrame() {
    if (equipModelCtrl && equipModelCtrl->IsActiveAndEnabled()) equipModelCtrl->UpdateLogic();
}

void HomeModelSettings::OnGui() {
    const Gui::Area area({8, 8, Gui::Size().x - 16, 500});
    if (equipList.empty()) return Gui::Label("The equipment is looked up...");
    if (Gui::DropDown("equipDropdown", titles, selected)) OnValueChanged();
    {
        const Gui::Row row(3);
        if (Gui::Toggle("Frames", isEquipModelFrameOnOff))
            for (const auto& frame : equipModelFrames) frame->SetActive(isEquipModelFrameOnOff);
        // Greys out the two controls below until the controller is active; the frames toggle
        // stands before it and works at any time.
        const Gui::Enabled enabled(equipModelCtrl && equipModelCtrl->IsActiveAndEnabled());
        if (Gui::Toggle("Turn by itself", isAutoRotateOnOff)) equipModelCtrl->SetAutoRotate(isAutoRotateOnOff);
        if (Gui::Button("Reset")) {
            equipModelCtrl->PositionReset();
            // Clears the toggle as well as the rotation, or the box would still be ticked over a
            // model that stands still.
            equipModelCtrl->SetAutoRotate(isAutoRotateOnOff = false);
        }
    }
    DrawValues();
}

void HomeModelSettings::DrawValues() const {
    const engine::SceneObject* model = equipModelCtrl->GetEquipModelTransform();
    if (!model) return Gui::Label("No model yet");
    const auto line = [](const char* name, Vec3 value) {
        // Whole numbers of tenths are shown: a scale of 1 reads as 10, a position of 0.5 as 5.
        value *= 10;
        Gui::Label(fmt::format(
            "{}  x {}  y {}  z {}", name, engine::ToInt(value.x), engine::ToInt(value.y), engine::ToInt(value.z)));
    };
    line("Position * 10", model->LocalPosition());
    line("Rotation * 10", model->LocalEuler());
    line("Scale * 10", model->LocalScale());
}

/// Its axes, as nobody draws its art.
void HomeModelSettings::OnPicture(engine::PictureArea& area) {
    // A frame that the toggle has hidden gets no ring either.
    for (const auto& frame : equipModelFrames)
        if (frame->IsActive()) BattlePicture::DrawRing(area, frame->Position(), frameSize, engine::Grey);
    const engine::SceneObject* model = equipModelCtrl ? equipModelCtrl->GetEquipModelTransform() : nullptr;
    if (!model) return;
    const Vec3 middle = model->Position();
    BattlePicture::DrawLine(area, middle, middle + model->Right(), {0.8f, 0.1f, 0.1f, 1});
    BattlePicture::DrawLine(area, middle, middle + model->Up(), {0.1f, 0.6f, 0.2f, 1});
    BattlePicture::DrawLine(area, middle, middle + model->Forward(), {0.1f, 0.2f, 0.9f, 1});
}

// Lets go of the table container and tells the controller to finish, if there is one.
void HomeModelSettings::OnDestroy() {
    container = nullptr;
    if (equipModelCtrl) equipModelCtrl->Finish();
}
