#pragma once

#include "home/quest/rooms/HomeQuestMultiRoomSelect.h"
#include "home/town/HomeUILevel.h"

/// The list of rooms inside another level. Whoever hosts it brings the rooms; until then it loads.
class LevelHomeQuestMultiRoomSelect : public HomeUILevel {
public:
    LevelHomeQuestMultiRoomSelect();
    void SetQuestFilter(const HomeQuestMultiRoomSelect::Quest& data);
    void InitObjects(SceneHome* home) override;
    void PushFooterButton(engine::Action footerAction) override;
    PROPERTY(engine::List<HomeQuestMultiRoomSelect::Room>, Rooms, engine::Absent)
    PROPERTY(engine::List<HomeQuestMultiRoomSelect::RoomUser>, Users, engine::Absent)

protected:
    void OnLoadStart() override;
    void OnLoading() override;

private:
    HomeQuestMultiRoomSelect* Ui() const;
};
