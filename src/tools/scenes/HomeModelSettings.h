#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"
#include "masterdata/ItemRows.h"

class EquipmentModelController;
class TableContainer;
namespace engine {
class Camera;
class PictureArea;
}  // namespace engine

/// Shows the model of any weapon or armour as the town shows it, and tells its place, turn and size.
class HomeModelSettings : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void OnStart();
    void OnFrame();
    void OnGui();
    void OnPicture(engine::PictureArea& area);
    void OnDestroy();

private:
    using EquipList = Ostravins::Master::EquipList;
    engine::Routine StartUp();
    std::string GetOptionTitle(const EquipList& row) const;
    void OnValueChanged();
    void DrawValues() const;

    PART(EquipmentModelController, equipModelCtrl);
    PART(engine::Camera, MainCamera);
    PARTS(engine::SceneObject, equipModelFrames);
    engine::Ref<TableContainer> container;
    std::vector<EquipList> equipList;
    std::vector<std::string> titles;  // of the same
    int selected = 0;
    bool isEquipModelFrameOnOff = true, isAutoRotateOnOff = false;
};
