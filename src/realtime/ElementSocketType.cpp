#include "realtime/ElementSocketType.h"

#include "engine/Strings.h"
#include "gameplay_common/OstravinsSharedUtil.h"

namespace Ostravins {

void ElementSocketType::SetTimeLineTargetActor(std::uint32_t actorId) {
    TimeLineTargetActorType = OstravinsSharedUtil::GetTypeFromActorId(actorId);
    TimeLineTargetActorId = OstravinsSharedUtil::ConvertActorIdToWithoutType(actorId);
}

std::string ElementSocketType::ToString() const {
    return engine::FormatText(
        "kind {0}, ActorNr:{1}, ClientRoomFrame:{2}", static_cast<int>(Kind), ActorNr, ClientRoomFrame);
}

}  // namespace Ostravins
