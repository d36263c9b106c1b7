// What stands in the palette, what could stand there, and the rules by which it changes.

#include <algorithm>

#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/palette/HomePaletteEditCtrl.h"
#include "home/town/HomeShare.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "webapi/ClientDatabase.h"

using namespace Ostravins;
using WebApi::Container::Launcher;

namespace {

// Upper end of the weapon types that have motions and a bit in a job's EquipType.
constexpr std::uint8_t lastWeaponType = static_cast<std::uint8_t>(WeaponType::Rod);

// Gives an iterator to the first slot with this id, or end. Among palette slots an id of 0 finds
// an empty one, so callers must rule out 0 where that would be wrong.
template <class Slots>
auto FindSlotData(Slots& slots, std::uint32_t id) {
    return std::ranges::find(slots, id, [](const auto& slot) { return slot.ID; });
}

/// Lists may be shorter than the palette.
template <class T>
T At(const engine::List<T>& list, std::size_t index) {
    // Past the end it gives a default value, so a launcher with two skills reads as id 0 for the
    // third and fourth slot.
    return index < list.size() ? list[index] : T{};
}

}  // namespace

const TableContainer& HomePaletteEditCtrl::Tables() const { return *HomeShare::Tables(); }

HomePaletteEditCtrl::SkillTargetType HomePaletteEditCtrl::GetTargetType(std::uint32_t id) {
    using enum SkillTargetType;
    // Compared one by one instead of cast, so an unlisted number can't become an enum value
    // without a name: 2 gives Armor, 4 gives None.
    for (const SkillTargetType type : {Weapon, Armor, Accessory, Job, SkillRune})
        if (id == static_cast<std::uint32_t>(type)) return type;
    return None;
}

std::uint8_t HomePaletteEditCtrl::WeaponTypeToMotionType(std::uint8_t type) {
    // Weapon types and motion types share their numbers up to the last weapon type; above it there
    // is no motion to match.
    return type <= lastWeaponType ? type : 0;
}

// --- skills

void HomePaletteEditCtrl::SetupSkillData(const DBMyAccount& account) {
    WebApi::Container::UserMain user;
    Fitting worn{};
    engine::List<WebApi::Container::Skill> skills{};
    engine::List<Launcher> launchers{};
    account.GetUserMain(user);
    account.GetFittingEquipments(worn);
    account.GetActiveSkills(skills);
    account.GetLaunchers(launchers);
    const UserData userData = MakeUserData(user.jID, worn);
    allSkillSlotDatas.clear();
    // Equipment is offered before the job. OfferSkill replaces an entry only for a higher level,
    // so at equal levels the skill stays tied to the equipment.
    MakeEquipSkillSlotData(worn, userData);
    MakeJobSkillSlotData(skills, userData);

    // Emptied before the search, so a job without a saved launcher shows four empty slots and not
    // those of the job before.
    skillSlotDatas = {};
    const auto launcher = std::ranges::find(launchers, user.jID, &Launcher::jID);
    if (launcher == launchers.end()) return;
    for (std::size_t i = 0; i < maxSlotCount; ++i) {
        const auto skill = FindSlotData(allSkillSlotDatas, At(launcher->sID, i));
        // A saved skill appears only if it is still among the candidates and fits the weapon in
        // hand; otherwise its slot stays empty.
        if (skill != allSkillSlotDatas.end() && skill->IsWeaponMatch) skillSlotDatas[i] = *skill;
    }
}

HomePaletteEditCtrl::UserData HomePaletteEditCtrl::MakeUserData(std::uint32_t jobId, const Fitting& worn) const {
    UserData user;
    user.JobID = jobId;
    Master::JobList job{};
    if (Tables().GetJobList(jobId, job)) {
        user.EquipType = job.EquipmentType;
        // The remainder keeps the shift below 32: job number 5 gives 32, the sixth bit. For an
        // unknown job the mask stays 0, and MakeJobSkillSlotData then lets no skill through.
        user.JobBit = 1u << job.JobNumber % 32;
    }
    Master::EquipList row{};
    // The first piece worn is the one in the weapon hand. Without it WeaponType stays 0, and only
    // skills with motion type 0 match.
    if (Tables().GetEquipment(At(worn, 0).iID, row)) user.WeaponType = WeaponTypeToMotionType(row.EquipType);
    // The second place can hold other things than a shield, so only a piece of the Armor group
    // counts. The lookup comes first because row still holds the weapon.
    user.HasShield =
        Tables().GetEquipment(At(worn, 1).iID, row) && static_cast<EquipGroup>(row.EquipGroup) == EquipGroup::Armor;
    return user;
}

HomePaletteEditCtrl::SkillSlotData HomePaletteEditCtrl::MakeSkillSlotData(std::uint32_t id, std::uint32_t level,
                                                                          const UserData& user) const {
    SkillSlotData slot;
    Master::SkillMasterData row{};
    // An unknown skill comes back with ID 0, which MakeEquipSkillSlotData uses to leave it out.
    if (!Tables().GetSkill(id, row)) return slot;
    slot.ID = id;
    slot.WeaponType = row.MotionType;
    // With weapon type 3 in hand, skills of motion type 3 and 0 match and those of type 2 don't.
    slot.IsWeaponMatch = row.MotionType == 0 || row.MotionType == user.WeaponType;
    slot.Name = OstravinsSystemUtil::GetDataName(Tables(), DataCategory::Skill, id, MsgAttribute::None);
    OstravinsSystemUtil::GetIcon(Tables(), HomeShare::Icons(*Home(), HomeShare::IconType::Skill),
                                 IconCategory::ActiveSkill, id, slot.IconSprite, slot.IconMaterial);
    slot.SkillIconData = {
        .IconSprite = slot.IconSprite,
        .IconMaterial = slot.IconMaterial,
        .FrameType = SkillListItem::GetActiveSkillFrameType(row),
        .Name = slot.Name,
        .Level = level,
        .DedicatedType = SkillListItem::GetActiveSkillDedicatedType(row),
        .CoolTime = 0,
        .IsGrayOut = false,
        .HideFlg = static_cast<std::uint8_t>(SkillListItem::HideFlg::CoolTime)};
    return slot;
}

// Keeps one entry for each skill id. If level 3 is known and level 5 is offered, the whole entry
// is replaced, so TargetType and TargetID follow the better source; a second one of level 5 is
// ignored.
void HomePaletteEditCtrl::OfferSkill(SkillSlotData skill) {
    const auto known = FindSlotData(allSkillSlotDatas, skill.ID);
    if (known == allSkillSlotDatas.end()) allSkillSlotDatas.push_back(std::move(skill));
    else if (skill.SkillIconData.Level > known->SkillIconData.Level) *known = std::move(skill);
}

void HomePaletteEditCtrl::MakeEquipSkillSlotData(const Fitting& worn, const UserData& user) {
    const TableContainer& tables = Tables();
    for (const auto& equipment : worn) {
        Master::EquipList row{};
        Master::EquipUpgradeMaterial upgrade{};
        if (equipment.iID == 0 || !tables.GetEquipment(equipment.iID, row)) continue;
        // The upgrade row is chosen by syLV for an accessory and by eLV for other equipment. A
        // piece without such a row gives no skills.
        const bool isAccessory = static_cast<EquipGroup>(row.EquipGroup) == EquipGroup::Accessory;
        if (!tables.GetEquipmentUpgradeData(equipment.iID, isAccessory ? equipment.syLV : equipment.eLV, upgrade))
            continue;
        const auto types = row.SkillTypesValue(tables.EquipmentAccessor());
        const auto ids = row.SkillGroupIdsValue(tables.EquipmentAccessor());
        const auto levels = upgrade.SkillLevelsValue(tables.EquipmentUpgradeAccessor());
        // Type, id and level at the same index describe one skill, so the shortest of the three
        // lists sets the end.
        for (std::size_t i = 0; i < std::min({types.size(), ids.size(), levels.size()}); ++i) {
            // Level 0 means that the piece doesn't give the skill at its present upgrade.
            if (static_cast<SkillKind>(types[i]) != SkillKind::Active || levels[i] == 0) continue;
            SkillSlotData skill = MakeSkillSlotData(ids[i], levels[i], user);
            if (skill.ID == 0) continue;
            skill.TargetType = GetTargetType(row.EquipGroup);
            // The id of this very piece and not of its kind, since CallSetLauncherBag sends it
            // along with the skill.
            skill.TargetID = equipment.eAid;
            OfferSkill(std::move(skill));
        }
    }
}

bool HomePaletteEditCtrl::IsMatchJobEquipType(std::uint8_t weaponType, const UserData& user) {
    // Weapon type n is bit n - 1: an EquipType of 5 allows types 1 and 3 but not 2. Zero has to be
    // tested first, as it would make the shift negative, and the upper limit keeps the shift
    // within the known types.
    return weaponType == 0 || (weaponType <= lastWeaponType && (user.EquipType >> (weaponType - 1) & 1) != 0);
}

void HomePaletteEditCtrl::MakeJobSkillSlotData(const engine::List<WebApi::Container::Skill>& skills,
                                               const UserData& user) {
    for (const auto& learned : skills) {
        Master::SkillMasterData row{};
        if (learned.sLV == 0 || !Tables().GetSkill(learned.sID, row)) continue;
        // The skill must belong to the present job, use a weapon that the job can hold, and have
        // its shield if it needs one. The weapon in hand isn't asked for here: a skill for another
        // weapon of the job stays a candidate, with IsWeaponMatch false.
        if ((static_cast<std::uint32_t>(row.TargetJobs) & user.JobBit) == 0 ||
            !IsMatchJobEquipType(row.MotionType, user) || (row.IsNeedShd == 1 && !user.HasShield))
            continue;
        SkillSlotData skill = MakeSkillSlotData(learned.sID, learned.sLV, user);
        skill.TargetType = SkillTargetType::Job;
        skill.LearnLevel = GetLearnJobLevel(learned.sID, user.JobID);
        OfferSkill(std::move(skill));
    }
}

std::int32_t HomePaletteEditCtrl::GetLearnJobLevel(std::uint32_t skillId, std::uint32_t jobId) const {
    Master::JobLevelTable row{};
    // Climbs from level 1 until the table has no further row, so the first level that teaches the
    // skill wins. A skill that no level teaches gives -1 and sorts ahead of level 1 among the
    // job's skills.
    for (std::uint32_t level = 1; Tables().GetJobLevelData(jobId, level, row); ++level) {
        const auto learned = row.LearnSkillIdValue(Tables().JobLevelAccessor());
        if (std::ranges::find(learned, skillId) != learned.end()) return static_cast<std::int32_t>(level);
    }
    return -1;
}

bool HomePaletteEditCtrl::ChangeSkillSlot() {
    SkillSlotData& slot = skillSlotDatas[changingSlotIndex];
    if (slot.ID == changingSelectId) return false;
    // Swapping keeps a skill from standing in two slots: with 11 in the first slot and 13 in the
    // third, choosing 13 for the first leaves 13 and 11. If the asking slot was empty, the other
    // becomes empty. OnResumeStart stops an id of 0, which would find an empty slot here.
    if (const auto other = FindSlotData(skillSlotDatas, changingSelectId); other != skillSlotDatas.end())
        return std::swap(slot, *other), true;
    const auto chosen = FindSlotData(allSkillSlotDatas, changingSelectId);
    if (chosen == allSkillSlotDatas.end()) return false;
    slot = *chosen;
    return true;
}

// --- items

bool HomePaletteEditCtrl::ReadItem(std::uint32_t id, SlotData& slot, std::uint32_t& maxNum) const {
    Master::ItemList row{};
    // Set before the lookup, so the id survives when the item is unknown; MakeItemSlotData relies
    // on that. maxNum is then left as it was.
    slot.ID = id;
    if (!Tables().GetItemList(id, row)) return false;
    slot.SortID = row.SortId;
    maxNum = row.BringLimit;
    slot.Name = OstravinsSystemUtil::GetDataName(Tables(), DataCategory::Item, row.NameMsgId, MsgAttribute::None);
    OstravinsSystemUtil::GetIcon(Tables(), HomeShare::Icons(*Home(), HomeShare::IconType::ItemIcon),
                                 IconCategory::ConsumptionItem, id, slot.IconSprite, slot.IconMaterial);
    return true;
}

void HomePaletteEditCtrl::SetupItemData(const DBMyAccount& account) {
    engine::List<WebApi::Container::Item> stored{};
    engine::List<WebApi::Container::PortableItem> portables{};
    account.GetConsumptionItems(stored);
    account.GetPortableItems(portables);
    // Storage is read before the carried items, because MakeItemSlotData looks up there how many
    // are left.
    repositoryItemDataList.clear();
    for (const auto& item : stored)
        if (auto entry = MakeRepositoryItemData(item)) repositoryItemDataList.push_back(std::move(*entry));
    itemSlotDatas = {};
    for (const auto& carried : portables)
        if (carried.slot < maxSlotCount && carried.iID != 0) itemSlotDatas[carried.slot] = MakeItemSlotData(carried);
}

std::optional<HomePaletteEditCtrl::RepositoryItemData> HomePaletteEditCtrl::MakeRepositoryItemData(
    const WebApi::Container::Item& item) const {
    RepositoryItemData entry;
    entry.Num = item.num;
    // Unlike a carried item, a stored one without master data is dropped and can't be chosen.
    if (!ReadItem(item.iID, entry, entry.MaxNum)) return std::nullopt;
    return entry;
}

HomePaletteEditCtrl::ItemSlotData HomePaletteEditCtrl::MakeItemSlotData(
    const WebApi::Container::PortableItem& carried) {
    // One that the master data don't know stays in its slot: saving would take it away.
    ItemSlotData slot;
    ReadItem(carried.iID, slot, slot.MaxNum);
    slot.Num = carried.num;
    if (const auto* entry = GetRepositoryItemData(carried.iID)) slot.RepositoryNum = entry->Num;
    return slot;
}

// The pointer leads into repositoryItemDataList and is good only until the list grows. Id 0 gives
// null.
HomePaletteEditCtrl::RepositoryItemData* HomePaletteEditCtrl::GetRepositoryItemData(std::uint32_t itemId) {
    const auto found = FindSlotData(repositoryItemDataList, itemId);
    return itemId == 0 || found == repositoryItemDataList.end() ? nullptr : &*found;
}

void HomePaletteEditCtrl::MoveItemSlotToRepository(const ItemSlotData& slot) {
    // Puts back what the slot held. An item with no entry in storage gets a new one, while an
    // empty slot has neither id nor number and adds nothing.
    if (auto* entry = GetRepositoryItemData(slot.ID)) entry->Num += slot.Num;
    else if (slot.Num != 0) repositoryItemDataList.push_back({slot, slot.Num, slot.MaxNum});
}

bool HomePaletteEditCtrl::ChangeItemSlot() {
    ItemSlotData& slot = itemSlotDatas[changingSlotIndex];
    if (slot.ID == changingSelectId) return false;
    if (const auto other = FindSlotData(itemSlotDatas, changingSelectId); other != itemSlotDatas.end())
        return std::swap(slot, *other), true;
    // Checked before anything moves, so an item that isn't in storage leaves both the slot and the
    // storage as they were.
    if (!GetRepositoryItemData(changingSelectId)) return false;
    MoveItemSlotToRepository(slot);
    // Looked up again, because MoveItemSlotToRepository may have added an entry and so moved the
    // others in memory.
    RepositoryItemData& entry = *GetRepositoryItemData(changingSelectId);
    // With 30 in storage and a limit of 20, the slot takes 20 and 10 stay behind; with 8 it takes
    // them all, and the entry remains with 0. These numbers stay on this side, as the save sends
    // only the item ids.
    const std::uint32_t taken = std::min(entry.MaxNum, entry.Num);
    entry.Num -= taken;
    slot = {entry, taken, entry.MaxNum, entry.Num};
    return true;
}
