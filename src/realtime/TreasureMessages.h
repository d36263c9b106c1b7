#pragma once
// Gathering points, treasure boxes and rewards. Entry i of a message's lists is item i.

#include "engine/List.h"
#include "realtime/ElementSocketType.h"

namespace Ostravins {

struct MapActivatePickingPointSocketType final : ElementSocketType {
    ELEMENT(MapActivatePickingPointSocketType)
    std::uint32_t TargetActorId = 0;  // the member who may gather there
    std::uint8_t AreaId = 0;
    std::uint8_t PointId = 0;
    std::uint8_t ItemListLength = 0;
    engine::List<std::uint32_t> ItemIdList{engine::Absent};
    engine::List<std::uint32_t> ItemNumList{engine::Absent};
};

struct MapActivateQuestTreasureBoxSocketType final : ElementSocketType {
    ELEMENT(MapActivateQuestTreasureBoxSocketType)
    std::uint32_t TargetActorId = 0;
    std::uint8_t AreaId = 0;
    std::uint8_t PointId = 0;
    bool IsNeedKey = false;
    std::uint8_t ItemListLength = 0;
    engine::List<std::uint32_t> ItemIdList{engine::Absent};
    engine::List<std::uint32_t> ItemNumList{engine::Absent};
    engine::List<std::uint8_t> ItemCategoryList{engine::Absent};
};

struct ActorPickingSocketType final : ElementSocketType {
    ELEMENT(ActorPickingSocketType)
    std::uint8_t AreaId = 0;
    std::uint8_t PointId = 0;
};

struct ActorGetRewardSocketType final : ElementSocketType {
    ELEMENT(ActorGetRewardSocketType)
    std::uint32_t EnemyMasterId = 0;
    std::uint32_t EnemyActorId = 0;
    std::uint32_t Exp = 0;
    std::int32_t BonusExp = 0;
    std::uint32_t Gold = 0;
    std::uint32_t FinalAttackerId = 0;
    bool IsRare = false;
    bool IsBackGround = false;
    std::uint8_t ItemNum = 0;
    engine::List<std::uint8_t> ItemCategories{engine::Absent};
    engine::List<std::uint32_t> ItemIds{engine::Absent};
    engine::List<std::uint8_t> ItemNums{engine::Absent};
};

struct ActorTreasureBoxSocketType final : ElementSocketType {
    ELEMENT(ActorTreasureBoxSocketType)
    std::uint8_t AreaId = 0;
    std::uint8_t PointId = 0;
};

struct ActorDiscardTreasureSocketType final : ElementSocketType {
    ELEMENT(ActorDiscardTreasureSocketType)
    std::uint32_t ItemId = 0;
    std::uint8_t CategoryId = 0;
    std::uint8_t Num = 0;
    std::uint32_t WorldTreasureId = 0;
};

}  // namespace Ostravins
