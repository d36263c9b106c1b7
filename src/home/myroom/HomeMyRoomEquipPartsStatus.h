#pragma once

#include <cstdint>
#include <string>

#include "engine/Canvas.h"
#include "engine/List.h"
#include "framework/CustomBehaviour.h"
#include "webapi/PlayerRecords.h"

class ChangeSpriteImage;
class ParameterUI;
class SkillRuneEquipIconController;
class TableContainer;
namespace Ostravins {
enum class ParamType : int;
}

/// What one part wears, in words and numbers: its values from the smallest up, and which rune slots are filled.
class HomeMyRoomEquipPartsStatus : public Tavro::CustomBehaviour {
public:
    using Equipment = Ostravins::WebApi::Container::Equipment;

    void Init(const TableContainer& container, const Equipment& equipment, bool isTwoHand, bool isNotEquipped,
              const engine::List<std::int32_t>& sruneStatus);
    /// A text in the place of everything else; none brings it back.
    void SetExtraUI(const std::string& text);

private:
    struct EquipParamData {
        Ostravins::ParamType type;
        std::int32_t value;
    };
    void ShowParameters(const TableContainer& container, const Equipment& equipment);

    PART(ChangeSpriteImage, bg);
    PART(engine::Text, extraText);
    PART(engine::SceneObject, statusFeild);
    PART(engine::Text, equipName, "statusFeild/");
    PARTS(ParameterUI, paramUiList, "statusFeild/");
    PART(engine::Text, equipDesc, "statusFeild/");
    PART(SkillRuneEquipIconController, runeIndexer, "statusFeild/");
};
