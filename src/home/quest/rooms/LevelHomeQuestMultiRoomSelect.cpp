#include "home/quest/rooms/LevelHomeQuestMultiRoomSelect.h"

#include "ui/UIControllerBase.h"

LevelHomeQuestMultiRoomSelect::LevelHomeQuestMultiRoomSelect() : HomeUILevel("HomeQuestMultiRoomSelect") {}

HomeQuestMultiRoomSelect* LevelHomeQuestMultiRoomSelect::Ui() const {
    return static_cast<HomeQuestMultiRoomSelect*>(MainUI());
}

void LevelHomeQuestMultiRoomSelect::OnLoadStart() {
    HomeUILevel::OnLoadStart();
    SetResourceRequest(HomeQuestMultiRoomSelect::ListItemResourceName, false);
}

void LevelHomeQuestMultiRoomSelect::OnLoading() {
    if (!Rooms().IsAbsent()) HomeUILevel::OnLoading();
}

void LevelHomeQuestMultiRoomSelect::InitObjects(SceneHome* home) {
    Ui()->SetTemplate(GetResource(HomeQuestMultiRoomSelect::ListItemResourceName));
    Ui()->SetRooms(Rooms(), Users());
    HomeUILevel::InitObjects(home);
}

void LevelHomeQuestMultiRoomSelect::SetQuestFilter(const HomeQuestMultiRoomSelect::Quest& data) {
    Ui()->SetFilterQuestSelect(data, true);
}

void LevelHomeQuestMultiRoomSelect::PushFooterButton(engine::Action footerAction) {
    Ui()->Reset();
    HomeUILevel::PushFooterButton(std::move(footerAction));
}
