#pragma once

#include <array>
#include <cstdint>
#include <span>

#include "gameplay_common/BattleTime.h"

namespace Quon::BinarySheet {
template <class T>
class Accessor;
}
namespace Ostravins {
class OstravinsXorShift;
struct ActorParameter;
namespace Master {
struct StAilmentMasterData;
}
}  // namespace Ostravins

/// One ailment of an actor. It ends when the room says so; EndFrame is for the eye.
class StAilmentData {
public:
    explicit StAilmentData(std::uint32_t type) : Type(type) {}
    virtual ~StAilmentData() = default;

    std::uint32_t MasterId = 0;
    bool IsActive = false;
    RoomFrame StartFrame{};
    RoomFrame EndFrame{};
    std::int32_t Value = 0;
    std::uint32_t OwnerActorId = 0;  // who inflicted it
    std::uint32_t Type;
    std::int32_t interval = 0;

    /// The time is scaled by what `actorParameter` has for this ailment, and by `addTime` per cent.
    virtual void SetData(RoomFrame curRoomFrame, std::int32_t addTime, const Ostravins::ActorParameter& actorParameter,
                         const Ostravins::Master::StAilmentMasterData& masterData, std::uint32_t ownerActorId);
    virtual void UpdateLogic(RoomFrame, Ostravins::ActorParameter&) {}
    virtual void Reset() { IsActive = false; }
    void Activate() { IsActive = true; }

protected:
    StAilmentData(const StAilmentData&) = default;
};

class StAilmentPoisonData final : public StAilmentData {
public:
    StAilmentPoisonData();
    std::int32_t Damage = 0;  // of this frame
    RoomFrame PrevCalcFrame{};

    void SetData(RoomFrame curRoomFrame, std::int32_t addTime, const Ostravins::ActorParameter& actorParameter,
                 const Ostravins::Master::StAilmentMasterData& masterData, std::uint32_t ownerActorId) override;
    void UpdateLogic(RoomFrame curRoomFrame, Ostravins::ActorParameter& actorParameter) override;
    void Reset() override;
    void SetValue(std::int16_t value) { Value = value; }
    /// What the poison of an actor with these parameters does at a time.
    static std::int32_t GetValue(const Ostravins::ActorParameter& riseActorParameter,
                                 const Ostravins::Master::StAilmentMasterData& masterData);
};

class StAilmentBlindData final : public StAilmentData {
public:
    StAilmentBlindData();
    void SetData(RoomFrame curRoomFrame, std::int32_t addTime, const Ostravins::ActorParameter& actorParameter,
                 const Ostravins::Master::StAilmentMasterData& masterData, std::uint32_t ownerActorId) override;
    /// Draws one number.
    bool IsMiss(Ostravins::OstravinsXorShift& random) const;
};

/// The seven ailments that an actor can have. The room decides who gets them and when they end.
class StAilmentController {
public:
    StAilmentController();

    StAilmentData* GetStAilmentData(std::uint32_t type);
    const StAilmentPoisonData& Poison() const { return poison; }
    const StAilmentBlindData& Blind() const { return blind; }
    const StAilmentData& Paralysis() const { return paralysis; }
    const StAilmentData& Curse() const { return curse; }
    const StAilmentData& Silence() const { return silence; }
    const StAilmentData& Seal() const { return seal; }
    const StAilmentData& Faint() const { return faint; }
    /// All seven, by type.
    std::array<StAilmentData*, 7> StAilmentDatas() {
        return {&poison, &paralysis, &blind, &curse, &silence, &seal, &faint};
    }
    std::array<const StAilmentData*, 7> StAilmentDatas() const {
        return {&poison, &paralysis, &blind, &curse, &silence, &seal, &faint};
    }
    bool IsIgnoreActStAilment = false;

    void Apply(const Ostravins::Master::StAilmentMasterData& masterData,
               const Ostravins::ActorParameter& actorParameter, RoomFrame startRoomFrame, std::int32_t addTime,
               std::uint32_t ownerActorId, std::int16_t value);
    void Clear(std::uint32_t type);
    void Clear();
    void HealAll() { Clear(); }
    bool IsActive() const;
    bool IsActive(std::uint32_t type) const;
    /// Whether a new ailment may take the place of one of its type.
    static bool IsOverwriteStAilment(std::uint32_t type);
    void UpdateLogic(RoomFrame curRoomFrame, Ostravins::ActorParameter& actorParameter);

    // For clients that come to see the actor later.
    void SetSyncInfos(std::span<std::uint32_t> ids, std::span<std::uint32_t> startTimes) const;
    void ApplyFromServerSyncCommand(const Quon::BinarySheet::Accessor<Ostravins::Master::StAilmentMasterData>& accessor,
                                    const Ostravins::ActorParameter& actorParameter, std::span<const std::uint32_t> ids,
                                    RoomFrame startTime, std::int16_t poisonValue);

private:
    StAilmentPoisonData poison;
    StAilmentData paralysis;
    StAilmentBlindData blind;
    StAilmentData curse, silence, seal, faint;
};
