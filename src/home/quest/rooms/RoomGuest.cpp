#include "home/quest/rooms/RoomGuest.h"

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/scene/BattleDataContainer.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/QuestData.h"
#include "gameplay_common/RecruitInfo.h"
#include "home/town/SceneHome.h"
#include "webapi/ClientDatabase.h"

using Ostravins::BattleType;
using Ostravins::Database::ClientDatabase;
using namespace Ostravins::WebApi;

std::string RoomGuest::RoomName(std::uint32_t roomNumber) {
    return OstravinsSharedUtil::MakeRoomName(
        AppDelegator::Instance()->ConfigInstance()->ServerName(), BattleType::Quest, roomNumber);
}

void RoomGuest::ToLobby(SceneHome* home, const Container::QuestRoom& room, std::uint32_t roomNumber,
                        const std::string& pass) {
    BattleDataContainer::battleType = BattleType::Quest;
    BattleDataContainer::IsIntermediatePlayer = false;
    Container::QuestBody own{.qID = room.qID};
    engine::List<Container::QuestBody> bodies{};
    ClientDatabase::GetDBQuest(Ostravins::Database::DBQuestGroup::Type::Default)->GetQuestBodys(bodies);
    for (const auto& body : bodies)
        if (body.qID == room.qID) own = body;
    const RecruitInfo recruit{
        .condition = room.rState,
        .jobs = std::vector(room.rFlags.begin(), room.rFlags.end()),
        .level = room.rFP,
        .isLock = !pass.empty(),
        .pass = pass,
        .comment = room.greeting.Get()};
    home->ToQuestLobby(QuestData::CreateQuestData(own, *home->TableContainer()), RoomName(roomNumber), roomNumber,
                       false, recruit, false);
}
