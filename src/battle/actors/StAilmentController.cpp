/*
 * Keeps the running state of an actor's ailments: when each began, when it is shown to end and
 * what it does meanwhile. Apply finds the slot for the row's type, lets it work out its frames in
 * SetData and then marks it active. UpdateLogic passes the frame to the active slots, of which
 * only poison acts, taking HP at intervals. Reaching EndFrame ends nothing here; that takes a call
 * of Clear. SetSyncInfos writes the slots out in order of type, and ApplyFromServerSyncCommand
 * rebuilds them from master ids through Clear and Apply.
 */
#include "battle/actors/StAilmentController.h"

#include <algorithm>

#include "battle/actors/ActorParameter.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsXorShift.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"

using Ostravins::ActorParameter;
using Ostravins::Master::StAilmentMasterData;
using Type = Ostravins::Master::StAilmentType;

namespace {
// Per cent of the normal duration. A type without a coefficient of its own gets 100, which changes
// nothing in SetData.
std::int32_t TimeCoefficient(const ActorParameter& actor, std::uint32_t type) {
    switch (type) {
        case Type::Poison: return actor.PoisonTimeCoefficient;
        case Type::Paralysis: return actor.ParalysisTimeCoefficient;
        case Type::Drakness: return actor.DarknessTimeCoefficient;
        case Type::Curse: return actor.CurseTimeCoefficient;
        case Type::Silence: return actor.SilenceTimeCoefficient;
        case Type::Seal: return actor.SealTimeCoefficient;
        case Type::Faint: return actor.FaintTimeCoefficient;
        default: return 100;
    }
}
}  // namespace

void StAilmentData::SetData(RoomFrame curRoomFrame, std::int32_t addTime, const ActorParameter& actorParameter,
                            const StAilmentMasterData& masterData, std::uint32_t ownerActorId) {
    MasterId = masterData.StAilmentId;
    StartFrame = curRoomFrame;
    // Both are percentages around 100 whose deviations are added, not multiplied: addTime 150 with
    // a coefficient of 120 gives 170, and 120 with 80 gives 100.
    const std::int32_t percent = addTime + TimeCoefficient(actorParameter, Type) - 100;
    // The division comes last so that parts of a second survive: 50 per cent of a Time of 3, at 60
    // frames a second, is 50 * 3 * 60 / 100 = 90 frames.
    EndFrame = curRoomFrame + percent * masterData.Time * OstravinsSharedUtil::FramePerSecond / 100;
    interval = masterData.Interval * OstravinsSharedUtil::FramePerSecond;
    OwnerActorId = ownerActorId;
}

StAilmentPoisonData::StAilmentPoisonData() : StAilmentData(::Type::Poison) {}

void StAilmentPoisonData::SetData(RoomFrame curRoomFrame, std::int32_t addTime, const ActorParameter& actorParameter,
                                  const StAilmentMasterData& masterData, std::uint32_t ownerActorId) {
    StAilmentData::SetData(curRoomFrame, addTime, actorParameter, masterData, ownerActorId);
    // Counting from the start makes the first damage fall due one full interval later.
    PrevCalcFrame = curRoomFrame;
}

void StAilmentPoisonData::UpdateLogic(RoomFrame curRoomFrame, ActorParameter& actor) {
    // Cleared before the early returns, so that a frame without a tick does not show the damage of
    // the last one.
    Damage = 0;
    if (actor.Hp <= 0) return;  // the last HP that poison leaves must not bring the dead back
    if (curRoomFrame - PrevCalcFrame < interval) return;
    // Capped so that 1 HP remains: at 30 HP a Value of 50 does 29, and at 1 HP it does 0.
    Damage = static_cast<std::int32_t>(std::min<std::int64_t>(actor.Hp - 1, Value));
    actor.ApplyDamage(Damage, std::max<std::int64_t>(1, actor.Hp - Damage), false, 0);
    // Moves on by one interval, not to the current frame, so that a late update does not shift the
    // rhythm. With an interval of 60 and the last tick at 100, an update at 165 sets 160, and the
    // next tick is due at 220. After a longer gap each call makes up one tick.
    PrevCalcFrame += interval;
}

void StAilmentPoisonData::Reset() {
    IsActive = false;
    Damage = 0;
}

// A flat Value3 plus Value per cent of Int and Value2 per cent of Tec. With 10, 50 and 20, an Int
// of 40 and a Tec of 30 give 10 + 20 + 6 = 36.
std::int32_t StAilmentPoisonData::GetValue(const ActorParameter& rise, const StAilmentMasterData& masterData) {
    return masterData.Value3 + masterData.Value * rise.Int / 100 + masterData.Value2 * rise.Tec / 100;
}

StAilmentBlindData::StAilmentBlindData() : StAilmentData(::Type::Drakness) {}

void StAilmentBlindData::SetData(RoomFrame curRoomFrame, std::int32_t addTime, const ActorParameter& actorParameter,
                                 const StAilmentMasterData& masterData, std::uint32_t ownerActorId) {
    StAilmentData::SetData(curRoomFrame, addTime, actorParameter, masterData, ownerActorId);
    Value = masterData.Value;
}

bool StAilmentBlindData::IsMiss(Ostravins::OstravinsXorShift& random) const {
    // Value is the highest draw that still misses: with 30, a draw of 30 misses and one of 31 does
    // not.
    return Value >= random.RandRange(1, 101);
}

StAilmentController::StAilmentController()
    : paralysis(Type::Paralysis), curse(Type::Curse), silence(Type::Silence), seal(Type::Seal), faint(Type::Faint) {}

StAilmentData* StAilmentController::GetStAilmentData(std::uint32_t type) {
    // The index type - 1 relies on the types being numbered from Poison as 1 in the order of
    // StAilmentDatas(). Anything outside the range gives null, which Apply and Clear take as
    // nothing to do.
    return type >= Type::Poison && type <= Type::Faint ? StAilmentDatas()[type - 1] : nullptr;
}

void StAilmentController::Apply(const StAilmentMasterData& masterData, const ActorParameter& actorParameter,
                                RoomFrame startRoomFrame, std::int32_t addTime, std::uint32_t ownerActorId,
                                std::int16_t value) {
    StAilmentData* const ailment = GetStAilmentData(masterData.Type);
    if (!ailment) return;
    // IsOverwriteStAilment is not asked here: an ailment that is already active gets new times and
    // a new owner.
    ailment->SetData(startRoomFrame, addTime, actorParameter, masterData, ownerActorId);
    ailment->IsActive = true;
    // Must follow SetData, which leaves the poison's Value alone. Blind has taken its own from the
    // row there, and the others ignore the argument.
    if (ailment == &poison) poison.SetValue(value);
}

void StAilmentController::Clear(std::uint32_t type) {
    if (StAilmentData* ailment = GetStAilmentData(type)) ailment->Reset();
}

void StAilmentController::Clear() {
    for (StAilmentData* ailment : StAilmentDatas()) ailment->Reset();
}

bool StAilmentController::IsActive() const { return std::ranges::any_of(StAilmentDatas(), &StAilmentData::IsActive); }

bool StAilmentController::IsActive(std::uint32_t type) const {
    return type >= Type::Poison && type <= Type::Faint && StAilmentDatas()[type - 1]->IsActive;
}

bool StAilmentController::IsOverwriteStAilment(std::uint32_t type) { return type != Type::Paralysis; }

void StAilmentController::UpdateLogic(RoomFrame curRoomFrame, ActorParameter& actorParameter) {
    for (StAilmentData* ailment : StAilmentDatas())
        if (ailment->IsActive) ailment->UpdateLogic(curRoomFrame, actorParameter);
}

void StAilmentController::SetSyncInfos(std::span<std::uint32_t> ids, std::span<std::uint32_t> startTimes) const {
    const auto ailments = StAilmentDatas();
    // Ends with the shortest of the three, so short buffers receive the first ailments by type. An
    // inactive one is written as 0, an id that ApplyFromServerSyncCommand skips.
    for (std::size_t i = 0; i < ids.size() && i < startTimes.size() && i < ailments.size(); ++i) {
        ids[i] = ailments[i]->IsActive ? ailments[i]->MasterId : 0;
        startTimes[i] = ailments[i]->IsActive ? static_cast<std::uint32_t>(Count(ailments[i]->StartFrame)) : 0;
    }
}

void StAilmentController::ApplyFromServerSyncCommand(
    const Quon::BinarySheet::Accessor<StAilmentMasterData>& accessor, const ActorParameter& actorParameter,
    std::span<const std::uint32_t> ids, RoomFrame startTime, std::int16_t poisonValue) {
    // What has ended is not named. A faint never is.
    for (std::uint32_t type = Type::Poison; type < Type::Faint; ++type) Clear(type);
    // The place of an id in the list does not matter, since its row names the type. An addTime of
    // 100 leaves just the actor's own coefficient, as in 100 + 80 - 100 = 80. All ailments get the
    // same start time, and 0 as their owner.
    for (const std::uint32_t id : ids) {
        StAilmentMasterData row;
        if (id != 0 && accessor.FindUInt32(id, row)) Apply(row, actorParameter, startTime, 100, 0, poisonValue);
    }
}
