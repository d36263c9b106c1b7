#include "home/quest/rooms/HomeQuestMultiRoomListItem.h"

#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/QuestData.h"
#include "home/quest/rooms/RoomState.h"
#include "home/town/HomeShare.h"
#include "social/FriendMark.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeQuestMultiRoomListItem", HomeQuestMultiRoomListItem)

using namespace Ostravins;

namespace {
constexpr std::uint32_t levelSize = 18, countSize = 22, limitSize = 16;
}

void HomeQuestMultiRoomListItem::SetActions(engine::Action onRoom, engine::Action onParty) {
    bgButton->Setup(engine::Bind(this, [onRoom] { onRoom(); }));
    partyButton->Setup(engine::Bind(this, [onParty] { onParty(); }));
}

void HomeQuestMultiRoomListItem::Show(const Room& room, SceneHome* home, bool isByPassword) {
    mask->Object()->SetActive(room.qState == 0);
    partyButton->SetButtonText(MessageText("Msg_Guild_10010900"));
    greeting->SetText(GameMessageUtil::GetReplaceRichTextString(room.greeting.Get(), ""));
    member->SetText(GameMessageUtil::GetFractionMessage(std::to_string(room.rMem), countSize, "4", limitSize));
    quick->SetActive(RoomState::IsUnderWay(room.rState));
    quickText->SetText(MessageText("Msg_Guild_10025100"));
    lock->SetActive(isByPassword || RoomState::IsLocked(room.rState));
    lockText->SetText(MessageText("Msg_Public_10002801"));
    ShowQuest(room);
    ShowHost(room, home);
}

void HomeQuestMultiRoomListItem::ShowQuest(const Room& room) {
    difficultyText->SetText(MessageText("Msg_Guild_10000711"));
    averageText->SetText(MessageText("Msg_Guild_10008300"));
    areaText->SetText(MessageText("Msg_Guild_10000712"));
    targetText->SetText(MessageText("Msg_Guild_10000713"));
    timeText->SetText(MessageText("Msg_Guild_10008600"));
    const QuestData::Ptr quest = QuestData::CreateQuestData(room.qID, *HomeShare::Tables());
    if (!quest) return;
    quest->SetDetailText(*HomeShare::Tables());
    for (const auto& background : backgrounds) background->SetImageSprite(quest->Type == QuestType::Event ? 1 : 0);
    questName->SetText(quest->Name);
    for (std::size_t i = 0; i < difficulty.size(); ++i)
        difficulty[i]->Object()->SetActive(static_cast<int>(i) < quest->Difficulty);
    average->SetText(MessageText("Msg_Guild_10008400", quest->AverageLevel));
    area->SetText(quest->Place);
    target->SetText(quest->Destination);
    time->SetText(MessageText("Msg_Guild_10008700", quest->Time / 60));
}

void HomeQuestMultiRoomListItem::ShowHost(const Room& room, SceneHome* home) {
    const TableContainer& tables = *HomeShare::Tables();
    userName->SetText(GameMessageUtil::GetReplaceRichTextString(room.uName.Get(), ""));
    level->SetText(MessageText("Msg_Public_10031300", levelSize, room.jLV));
    if (!friendMark) friendMark = OstravinsBattleUtil::CreateFriendMark(friendMarkRoot);
    const bool isFriend = room.fState == static_cast<std::uint32_t>(FriendDispType::List);
    friendBg->Object()->SetActive(isFriend);
    if (isFriend) friendBg->SetImageSprite(OstravinsSystemUtil::IsVemoFriend(room.userKey.Get()) ? 1 : 0);
    if (friendMark) {
        friendMark->Object()->SetActive(isFriend);
        friendMark->SetRank(OstravinsSharedUtil::GetFriendRank(tables, room.fPoint), room.userKey.Get());
    }
    OstravinsSystemUtil::SetJobIcon(*jobIcon, HomeShare::Icons(*home, HomeShare::IconType::JobIcon), tables, room.jID,
                                    static_cast<GenderType>(room.geID));
}
