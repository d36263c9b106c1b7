#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/Callback.h"
#include "engine/List.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/BattleRows.h"
#include "webapi/PlayerRecords.h"

class TableContainer;

namespace Ostravins {

class ActorParamContainer;
class SubEquipManager;

/// The decks of one job while the player edits them: equipment, runes, sub-equipment, and the parameters that come of
/// it. SetDeckApi tells the server.
class DeckManager : public engine::Referable {
public:
    using Equipment = WebApi::Container::Equipment;
    using SkillRune = WebApi::Container::SkillRune;
    using DeckSrune = WebApi::Container::DeckSrune;
    static constexpr int deckCount = 1, runeParts = 4, runeSlots = 3;

    DeckManager();
    ~DeckManager() override;

    /// Loads that job's decks from the account; edits that were not sent are forgotten.
    void Set(std::uint32_t jID, TableContainer& container);
    /// Some were made since, and wait for the next save.
    bool HasEdits() const;
    /// Below 0: the current deck.
    void CalculationSubEquip(int index);
    ActorParamContainer& GetActorParameter(int index) { return *paramContainers[At(index)]; }
    std::uint32_t GetTotalParameter();

    PROPERTY(WebApi::Container::Job, Job)
    PROPERTY(int, Index, 0)
    bool IsRuneResetAll() const { return isRuneResetAll; }
    const std::array<WebApi::Container::Deck, deckCount>& Decks() const { return decks; }
    const std::array<engine::List<Equipment>, deckCount>& FittingLists() const { return fittingLists; }
    const std::array<engine::List<DeckSrune>, deckCount>& DeckSrunes() const { return deckSrunes; }

    // --- the current deck
    const WebApi::Container::Deck& GetCurrentDeck() const { return decks[Now()]; }
    const engine::List<Equipment>& GetCurrentDeckEquip() const { return fittingLists[Now()]; }
    const engine::List<DeckSrune>& GetCurrentDeckSrune() const { return deckSrunes[Now()]; }
    SubEquipManager* GetCurrentSubEquipManager() const { return subEquipManagers[Now()].get(); }
    Equipment GetDeckEquipParts(int parts) const;
    engine::List<SkillRune> GetDeckEquipPartsSrune(int parts) const;
    std::vector<SkillRune> GetDeckSkillRunes() const;
    std::vector<std::uint32_t> GetDeckEquipSruneIds() const;
    std::vector<std::int64_t> GetDeckEquipIds() const;
    std::int64_t GetDeckSruneAid(int parts, int slotNum) const;
    static engine::List<std::int64_t> GetSrune(const DeckSrune& deckSrune);
    /// By slot 1 where it holds a rune, else 0.
    engine::List<std::int32_t> GetSruneStatus(int parts) const;
    /// Of the weapon or armour with that id; absent when it is not worn.
    engine::List<std::int32_t> GetSruneStatus(std::int64_t id) const;
    bool IsDeckUseSruneCheck(int parts) const;
    bool IsTwoHand() const;
    bool IsAvatarUpdate() const { return isAvatarUpdate; }
    void ResetAvatarUpdate() { isAvatarUpdate = false; }

    // --- edits
    void ChangeEquipment(EquipParts parts, const Equipment& prevEquipment, const Equipment& nextEquipment);
    /// Swaps two accessories that are both worn.
    void ReplacementAccessory(EquipParts parts, const Equipment& prevEquipment, const Equipment& nextEquipment);
    void UpdateEquipment(const Equipment& equipment);
    void SetDeckName(const std::string& newDeckName);
    void SetHacsEnable(bool isEnable);
    /// The rune that is there already comes off.
    void ChangeSrune(int parts, int slotNum, const SkillRune& prev, const SkillRune& next);
    void SetSrune(int parts, int slotNum, std::int64_t srAid);
    /// Where the rune sits, -1 for nowhere.
    int UseCheck(std::int64_t target, bool isReset);
    void ResetSrune(int parts);
    void ResetDeckEquipPartsSrune(EquipParts parts);
    void ResetDeckEquipSrune();

    /// The callback runs in any case. `rNum`: the room where the player waits, if any.
    void SetDeckApi(engine::Action callback, std::uint32_t rNum);

private:
    std::size_t At(int index) const {
        return static_cast<std::size_t>(index < 0 || index >= deckCount ? Index() : index);
    }
    std::size_t Now() const { return static_cast<std::size_t>(Index()); }
    void Load(std::size_t i, const WebApi::Container::Deck& deck);
    void Fit(EquipParts parts, const Equipment& equipment);
    void Calculate();
    void SendRuneReset(engine::Action callback);
    void SendDecks(engine::Action callback, std::uint32_t rNum);

    Master::BattlePowerCalcParam currentJobBattlePowerCalcParam{};
    // By deck
    std::array<WebApi::Container::Deck, deckCount> decks;
    std::array<engine::List<Equipment>, deckCount> fittingLists;
    std::array<engine::List<DeckSrune>, deckCount> deckSrunes;
    std::array<std::unique_ptr<ActorParamContainer>, deckCount> paramContainers;
    std::array<std::unique_ptr<::Ostravins::SubEquipManager>, deckCount> subEquipManagers;
    engine::Ref<TableContainer> container;
    ServerCall call;
    bool isUpdate = false, isRuneResetAll = false, isAvatarUpdate = false;
};

}  // namespace Ostravins
