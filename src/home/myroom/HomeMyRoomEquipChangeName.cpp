#include "home/myroom/HomeMyRoomEquipChangeName.h"

REGISTER_TEMPLATE("UI/Home/HomeMyRoomEquipChangeName", HomeMyRoomEquipChangeName)
REGISTER_COMPONENT(HomeMyRoomEquipList)

void HomeMyRoomEquipChangeName::Setup(const std::string& text, const std::string& defaultInput, float resolution,
                                      NameAction closedCallback) {
    msg->SetText(text);
    inputField->SetText(defaultInput);
    SetupButtons(resolution, engine::Bind(this, [this, closedCallback] { closedCallback(inputField->GetText()); }),
                 engine::Bind(this, [closedCallback, defaultInput] { closedCallback(defaultInput); }));
}

engine::Vec2 HomeMyRoomEquipList::GetItemPos(int index) const {
    const float offset = centerAlignment ? CenterAlignmentOffset() : 0;
    const auto row = static_cast<float>(index / columnOrRowCount),
               column = static_cast<float>(index % columnOrRowCount);
    return {(column + 0.5f) * cellSize.x + offset, -(row + 0.5f) * cellSize.y};
}
