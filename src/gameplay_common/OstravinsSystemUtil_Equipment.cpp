// Equipment, runes, skills and elements: what fits where, how it is called, what its rows show.

#include <bit>

#include "app/AppDelegator.h"
#include "engine/Strings.h"
#include "engine/Translated.h"
#include "framework/CRC32.h"
#include "gameplay_common/BaseParameter.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"

namespace Ostravins {

using Database::ClientDatabase;
using engine::List;
using Tavro::NameId;
using namespace WebApi;

namespace {

// One key per equipment type, at index EquipType - 1, so the order must follow the type numbers.
// IconColor fills the placeholder with two digits: type 1 with colour 3 gives
// kx_common_icon_sword_03. GetAwakeIcon takes its upper limit for EquipType from the size of this
// table.
constexpr const char* iconNameFormat[] = {
    "kx_common_icon_sword_{0:D2}",     "kx_common_icon_big_sword_{0:D2}",   "kx_common_icon_lance_{0:D2}",
    "kx_common_icon_axe_{0:D2}",       "kx_common_icon_bow_{0:D2}",         "kx_common_icon_rod_{0:D2}",
    "kx_common_icon_shield_{0:D2}",    "kx_common_icon_robe_{0:D2}",        "kx_common_icon_triangular_hat_{0:D2}",
    "kx_common_icon_vestments_{0:D2}", "kx_common_icon_armor_{0:D2}",       "kx_common_icon_light_helmet_{0:D2}",
    "kx_common_icon_cireclet_{0:D2}",  "kx_common_icon_light_armor_{0:D2}", "kx_common_icon_hat_{0:D2}",
    "kx_common_icon_accesorie_{0:D2}"};

// Indexed by type - 1 like the icons, but one entry shorter: GetEquipmentTypeName answers for
// accessories before it looks here. The first six are the weapons, and GetSkillUseWeaponName
// counts on that.
constexpr std::uint32_t equipmentTypeNames[] = {
    NameId("Msg_Public_10022700"), NameId("Msg_Public_10022800"), NameId("Msg_Public_10022900"),
    NameId("Msg_Public_10023200"), NameId("Msg_Public_10023000"), NameId("Msg_Public_10023100"),
    NameId("Msg_Public_10023600"), NameId("Msg_Public_10022300"), NameId("Msg_Public_10021800"),
    NameId("Msg_Public_10022200"), NameId("Msg_Public_10022000"), NameId("Msg_Public_10021600"),
    NameId("Msg_Public_10010300"), NameId("Msg_Public_10022100"), NameId("Msg_Public_10021700")};
// Indexed directly by EquipParts, without the shift by one that the type tables need.
constexpr std::uint32_t partNames[] = {
    NameId("Msg_MyRoom_10012000"), NameId("Msg_MyRoom_10012100"), NameId("Msg_MyRoom_10012200"),
    NameId("Msg_MyRoom_10012300"), NameId("Msg_MyRoom_10012400"), NameId("Msg_MyRoom_10012500"),
    NameId("Msg_MyRoom_10012600")};
// Must stay as long as partNames and in the same order, because GetEquipPartsName checks the index
// against partNames only.
constexpr std::uint32_t shortPartNames[] = {
    NameId("Msg_MyRoom_10014000"), NameId("Msg_MyRoom_10014100"), NameId("Msg_MyRoom_10014200"),
    NameId("Msg_MyRoom_10014300"), NameId("Msg_MyRoom_10014400"), NameId("Msg_MyRoom_10014500"),
    NameId("Msg_MyRoom_10014600")};
// In the order of ElementalType. GetElementDefine walks its list of resistances with the same
// index, so the two orders have to agree.
constexpr std::uint32_t elementNames[] = {
    NameId("Msg_Public_10029500"), NameId("Msg_Public_10029600"), NameId("Msg_Public_10029700"),
    NameId("Msg_Public_10029800"), NameId("Msg_Public_10029900"), NameId("Msg_Public_10030000")};

// Makes a mask in which the bit number is the type number itself: Sword, type 1, gives 0x2 and
// Shield, type 7, gives 0x80. The equipment mask of a job is different, there the bit is type - 1.
constexpr std::uint32_t Types(std::initializer_list<EquipmentType> types) {
    std::uint32_t bits = 0;
    for (const EquipmentType type : types) bits |= 1u << static_cast<int>(type);
    return bits;
}

/// Where a rune can be set, by its condition.
struct RuneCondition {
    // `fits` has a bit per equipment type as made by Types. `name` is the message for what the
    // rune can be set on, 0 when there is nothing to restrict and so nothing to say.
    std::uint32_t fits, name;
};
// The index is SetCondition from the rune's row, so entries can't be reordered or removed without
// changing what the rows mean. The order isn't that of the types: condition 4 is the bow and 6 the
// axe, while as types the axe is 4 and the bow 5. 0x7E covers types 1 to 6 and 0xFF80 types 7 to
// 15; type 16 fits only the first entry, which takes everything.
constexpr RuneCondition runeConditions[] = {
    {~0u, 0},
    {Types({EquipmentType::Sword}), NameId("Msg_Public_10022700")},
    {Types({EquipmentType::Blade}), NameId("Msg_Public_10022800")},
    {Types({EquipmentType::Lance}), NameId("Msg_Public_10022900")},
    {Types({EquipmentType::Bow}), NameId("Msg_Public_10023000")},
    {Types({EquipmentType::Rod}), NameId("Msg_Public_10023100")},
    {Types({EquipmentType::Axe}), NameId("Msg_Public_10023200")},
    {0x7E, NameId("Msg_Public_10023300")},  // every weapon
    {Types({EquipmentType::Hat, EquipmentType::HeavyHelm, EquipmentType::Circlet, EquipmentType::LightHelm}),
     NameId("Msg_Public_10023400")},
    {Types({EquipmentType::Robe, EquipmentType::Cloth, EquipmentType::HeavyArmor, EquipmentType::LightArmor}),
     NameId("Msg_Public_10023500")},
    {Types({EquipmentType::Shield}), NameId("Msg_Public_10023600")},
    {0xFF80, NameId("Msg_Public_10023700")},  // all that protects
};

// Short form for the many lookups by message id below.
std::string Message(std::uint32_t id) { return GameMessageUtil::GetMessage(id); }

// Puts the name into the common sentence for usable equipment. A name of 0, as for the rune
// condition without restriction, gives no text rather than a sentence with a gap.
std::string UseEquipName(std::uint32_t name) {
    return name == 0 ? "" : engine::FormatText(Message(NameId("Msg_Public_10010601")), Message(name));
}

// Both results are cleared before the lookup, so an icon that the caller still held from an
// earlier call doesn't survive when there is no table.
void GetSprite(const OstravinsSystemUtil::SpriteTable& sprites, const std::string& key,
               OstravinsSystemUtil::SpritePtr& sprite, OstravinsSystemUtil::MaterialPtr& material) {
    sprite = nullptr;
    material = nullptr;
    if (sprites) sprites->GetSpriteAndMaterial(key, sprite, material);
}

// Goes from equipment to rarity, from the rarity's rules and syLv to an icon id, and from there to
// the icon's row. The order of the conditions matters: row.Rarity has a meaning only after the row
// was found, and the rules answer only after Init. The last checks keep EquipType within 1 to 16,
// so a caller may use EquipType - 1 as an index into iconNameFormat once this returns true.
bool GetAwakeIcon(std::uint32_t id, std::uint32_t syLv, Master::EquipList& row, Master::EquipAwakeIconData& icon) {
    const AppDelegator* app = AppDelegator::Instance();
    if (!app) return false;
    // The tables come from the running application because the public icon methods that lead here
    // take none as a parameter.
    const TableContainer& tables = *app->TableContainer();
    EquipRarityDefineMng rules;
    return tables.GetEquipment(id, row) && rules.Init(tables, row.Rarity) &&
           tables.GetEquipAwakeIconData(rules.GetAwakeIconDataID(syLv), icon) && row.EquipType >= 1 &&
           row.EquipType <= std::size(iconNameFormat);
}

// Gives the passed list, or what the player has fitted when the list is absent. The question is
// IsAbsent and not whether there are elements. The result is a copy, so a caller that needs
// iterators has to keep it in a variable.
List<Container::Equipment> OrFitting(const List<Container::Equipment>& equipments) {
    if (!equipments.IsAbsent()) return equipments;
    List<Container::Equipment> fitting{};
    ClientDatabase::MyAccount()->GetFittingEquipments(fitting);
    return fitting;
}

// Read from the account at each call, so a change of job counts at once.
std::uint32_t CurrentJob() {
    Container::UserMain user;
    ClientDatabase::MyAccount()->GetUserMain(user);
    return user.jID;
}

// Common to skills, passives and clan skills, whose rows all have a DescId and a list of values. A
// row without values returns its text as it stands, without going through the formatter.
template <class Row, class Sheet>
std::string FillDesc(const TableContainer& tables, DataCategory category, const Row& row, const Sheet& sheet,
                     std::span<const std::int16_t> prevValues) {
    const std::string text = OstravinsSystemUtil::GetDataDesc(tables, category, row.DescId);
    const auto values = row.DescValuesValue(sheet);
    return values.empty() ? text : OstravinsSystemUtil::DescFormat(text, values, prevValues);
}

}  // namespace

// Same lookup as with the background, whose two results are dropped here.
void OstravinsSystemUtil::GetEquipTypeIcon(std::uint32_t id, std::uint32_t syLv, const SpriteTable& sprites,
                                           SpritePtr& sprite, MaterialPtr& material) {
    SpritePtr bgSprite;
    MaterialPtr bgMaterial;
    GetEquipTypeIconAndBackground(id, syLv, sprites, sprite, material, bgSprite, bgMaterial);
}

void OstravinsSystemUtil::GetEquipTypeIconAndBackground(
    std::uint32_t id, std::uint32_t syLv, const SpriteTable& sprites, SpritePtr& sprite, MaterialPtr& material,
    SpritePtr& bgSprite, MaterialPtr& bgMaterial) {
    // Cleared before the lookup, as the early return below must leave all four results empty.
    sprite = bgSprite = nullptr;
    material = bgMaterial = nullptr;
    Master::EquipList row;
    Master::EquipAwakeIconData icon;
    if (!GetAwakeIcon(id, syLv, row, icon)) return;
    // Colour and frame come from the same awakening row: the colour picks the type's picture, the
    // frame the one behind it.
    GetSprite(sprites, engine::FormatText(iconNameFormat[row.EquipType - 1], icon.IconColor), sprite, material);
    GetSprite(sprites, engine::FormatText(awakeningIconBgFormat, icon.IconFrame), bgSprite, bgMaterial);
}

void OstravinsSystemUtil::GetJobPictogramIcon(const SpriteTable& sprites, std::uint32_t jobId, SpritePtr& sprite,
                                              MaterialPtr& material) {
    GetSprite(sprites, engine::FormatText(JobPictogramIconName, jobId), sprite, material);
}

void OstravinsSystemUtil::GetAccessoryLargeIcon(const TableContainer& tables, const SpriteTable& sprites,
                                                std::uint32_t id, SpritePtr& sprite, MaterialPtr& material) {
    Master::EquipList row;
    const bool isFound = tables.GetEquipment(id, row);
    // When the row is missing, GetSprite gets no table and only clears the results. That way the
    // image name is never read from a row that wasn't filled.
    GetSprite(
        isFound ? sprites : nullptr,
        isFound ? engine::FormatText(accessoryLargeIconNameFormat, row.UiImageValue(tables.EquipmentAccessor())) : "",
        sprite, material);
}

// An offset for the few types whose picture needs one; all other types stay at zero.
engine::Vec3 OstravinsSystemUtil::RepositionEquipTypeIcon(EquipmentType type) {
    if (type == EquipmentType::Shield) return {-0.5f, -1, 0};
    return {0, type == EquipmentType::LightHelm || type == EquipmentType::Circlet ? -2.0f : 0.0f, 0};
}

// Goes together with ItemTypeIconScale: types 1 to 3 have their own offset and size, all others
// get no offset and the scale 0.35. A new type with its own picture needs an entry in both.
engine::Vec3 OstravinsSystemUtil::ItemTypeIconPosition(std::uint8_t type) {
    return type == 1   ? engine::Vec3{0, 2.5f, 0}
           : type == 2 ? engine::Vec3{-4, -1, 0}
           : type == 3 ? engine::Vec3{-1, -1, 0}
                       : engine::Vec3{};
}

float OstravinsSystemUtil::ItemTypeIconScale(std::uint8_t type) {
    return type == 1 ? 0.3f : type == 2 ? 0.4f : type == 3 ? 0.45f : 0.35f;
}

std::string OstravinsSystemUtil::GetEquipmentTypeName(EquipmentType type) {
    if (type == EquipmentType::Accessory) return engine::Translated("アクセ");
    // The subtraction is done unsigned, so type 0 wraps to the largest value and fails the range
    // check below instead of reading before the table.
    const auto index = static_cast<std::size_t>(type) - 1;
    return index < std::size(equipmentTypeNames) ? Message(equipmentTypeNames[index]) : "";
}

// Either table may be read after the one check, since both have seven entries. A part beyond them
// gives an empty text.
std::string OstravinsSystemUtil::GetEquipPartsName(EquipParts parts, bool isShort) {
    const auto index = static_cast<std::size_t>(parts);
    return index < std::size(partNames) ? Message((isShort ? shortPartNames : partNames)[index]) : "";
}

std::string OstravinsSystemUtil::GetElementName(ElementalType type) {
    // A negative value becomes a huge index here, so the one comparison below covers both ends.
    const auto index = static_cast<std::size_t>(type);
    return index < std::size(elementNames) ? Message(elementNames[index]) : "";
}

// Lists the elements against which the resistance is above zero. Fire 10, water 0 and wind 5 give
// the names of fire and wind with the separator message between them, set into the surrounding
// sentence.
std::string OstravinsSystemUtil::GetElementDefine(const BaseParameter& param) {
    // Same order as elementNames, which the loop reads with the same index.
    const std::int32_t resists[] = {
        param.FireResist, param.WaterResist, param.WindResist, param.EarthResist, param.LightResist, param.DarkResist};
    std::string names;
    for (std::size_t i = 0; i < std::size(resists); ++i) {
        if (resists[i] <= 0) continue;
        // The separator goes before each name but the first, so that a skipped element leaves no
        // double or trailing one.
        if (!names.empty()) names += Message(NameId("Msg_Public_10011700"));
        names += Message(elementNames[i]);
    }
    // Without any resistance the surrounding sentence is left out as well.
    return names.empty() ? "" : engine::FormatText(Message(NameId("Msg_Public_10030200")), names);
}

int OstravinsSystemUtil::GetKillerType(std::uint16_t killerType) {
    // Only the thirteen lowest bits are species. 0x0028 has bits 3 and 5 and gives 3; 0x2000 lies
    // above the mask and gives -1. The test for zero is needed because countr_zero would answer 16
    // for it, which looks like a species.
    const auto known = static_cast<std::uint16_t>(killerType & 0x1FFF);
    return known == 0 ? -1 : std::countr_zero(known);
}

// `addText` is used only by event and collaboration missions, whose messages have a place for it.
// A number outside the enum gives an empty text.
std::string OstravinsSystemUtil::GetMissionTypeText(MissionType type, std::string_view addText) {
    switch (type) {
        case MissionType::Ostravins: return Message(NameId("Msg_Guild_10006300"));
        case MissionType::Weekly: return Message(NameId("Msg_Guild_10006400"));
        case MissionType::Event: return engine::FormatText(Message(NameId("Msg_Guild_10006600")), addText);
        case MissionType::Collaboration: return engine::FormatText(Message(NameId("Msg_Guild_10006500")), addText);
    }
    return "";
}

bool OstravinsSystemUtil::GetWorldAreaName(const TableContainer& tables, std::uint16_t wID, std::string& areaName,
                                           std::string& levelName) {
    // Cleared first, so both names are empty whenever the result is false.
    areaName.clear();
    levelName.clear();
    Master::WorldBattleList world;
    Master::WorldBattleAreaList area;
    const auto& worlds = tables.WorldBattleAccessor();
    const auto& areas = tables.WorldBattleAreaAccessor();
    const auto& texts = tables.WorldBattleMsgAccessor();
    // The battle's row has to be found before its AreaId can lead to the area; the short-circuit
    // keeps that order and also protects the accessors that may be missing.
    if (!worlds || !areas || !texts || !worlds->FindUInt32(wID, world) || !areas->FindUInt32(world.AreaId, area))
        return false;
    const std::string name = GameMessageUtil::GetMessage(*texts, area.AreaName),
                      level = GameMessageUtil::GetMessage(*texts, world.NameMsg);
    // Half a result counts as none: the parameters are written only when both texts exist.
    if (name.empty() || level.empty()) return false;
    areaName = name;
    levelName = level;
    return true;
}

// A condition beyond the table gives an empty text, the same as the condition without restriction,
// so the name alone can't tell the two apart.
std::string OstravinsSystemUtil::GetSkillRuneUseEquipName(const Master::SkillRuneList& rune) {
    return rune.SetCondition < std::size(runeConditions) ? UseEquipName(runeConditions[rune.SetCondition].name) : "";
}

void OstravinsSystemUtil::GetSkillRuneUseEquip(const Master::SkillRuneList& rune, int equipType,
                                               std::string& useEquipName, bool& isEnable) {
    useEquipName = GetSkillRuneUseEquipName(rune);
    // An unknown condition fits nothing, so such a rune is masked for every type.
    const std::uint32_t fits =
        rune.SetCondition < std::size(runeConditions) ? runeConditions[rune.SetCondition].fits : 0;
    // The range check stands first because a shift by a negative number or by 32 and more is
    // undefined. For condition 7, mask 0x7E, type 6 finds its bit set and gives false, while type
    // 7 finds none and gives true.
    isEnable = equipType < 0 || equipType > 31 || !(fits >> equipType & 1);
}

void OstravinsSystemUtil::GetSkillRuneUseEquip(const TableContainer& tables, const Container::SkillRune& rune,
                                               int equipType, std::string& useEquipName, bool& isEnable) {
    // These values stay when the rune has no row: no name and no mask.
    useEquipName.clear();
    isEnable = false;
    Master::SkillRuneList row;
    if (tables.GetSkillRune(rune.iID, row)) GetSkillRuneUseEquip(row, equipType, useEquipName, isEnable);
}

// The six motion types have the numbers of the six weapon types, so 4 names the axe. Anything else
// gives an empty text.
std::string OstravinsSystemUtil::GetSkillUseWeaponName(std::uint8_t motionType) {
    return motionType >= 1 && motionType <= 6 ? UseEquipName(equipmentTypeNames[motionType - 1]) : "";
}

// Active skills are looked up first, so an id present in both tables counts as active.
SkillKind OstravinsSystemUtil::IsSkillKindCheck(const TableContainer& tables, std::uint32_t id) {
    Master::SkillMasterData skill;
    Master::PassiveMasterData passive;
    return tables.GetSkill(id, skill)       ? SkillKind::Active
           : tables.GetPassive(id, passive) ? SkillKind::Passive
                                            : SkillKind::None;
}

// Empty without a synthesis row for that equipment and level.
std::string OstravinsSystemUtil::GetAuraModelName(const TableContainer& tables, std::uint32_t eId, std::uint32_t syLv) {
    Master::EquipSynthesisMaterial row;
    return tables.GetEquipmentSynthesisData(eId, syLv, row)
               ? row.AuraModelValue(tables.EquipmentSynthesisAccessor())
               : "";
}

// The result has one entry per slot, in the order in which they open. Rows that allow 0, 1, 1 and
// 3 slots at levels 1 to 4 give 2, 4, 4: the first slot opens at level 2, the other two together
// at level 4. The list is empty for accessories and for a rarity without rules.
std::vector<std::int8_t> OstravinsSystemUtil::GetEquipSruneReleaseLevels(const TableContainer& tables, std::uint32_t id,
                                                                         std::uint8_t group, std::uint16_t rare) {
    std::vector<std::int8_t> levels;
    EquipRarityDefineMng rules;
    if (group == static_cast<std::uint8_t>(EquipGroup::Accessory) || !rules.Init(tables, rare)) return levels;
    for (int level = 1; level <= rules.SynthesisLvMax(); ++level) {
        Master::EquipSynthesisMaterial row;
        // The row tells the total number of slots at this level, not how many are new, so the list
        // is filled up to that total. A level with no more slots than the one before adds nothing.
        tables.GetEquipmentSynthesisData(id, static_cast<std::uint32_t>(level), row);
        while (levels.size() < row.RuneSlot) levels.push_back(static_cast<std::int8_t>(level));
    }
    return levels;
}

// True when the job is known and its mask has no shield; an unknown job gives false. A jId of 0
// stands for the player's current job.
bool OstravinsSystemUtil::IsLeftHandEquipCheck(const TableContainer& tables, std::uint32_t jId) {
    // In a job's mask the bit is type - 1, so the shield is bit 6 here but bit 7 in the masks of
    // the rune conditions.
    constexpr std::uint32_t shieldBit = 1u << (static_cast<int>(EquipmentType::Shield) - 1);
    Master::JobList job;
    return tables.GetJobList(jId != 0 ? jId : CurrentJob(), job) && !(job.EquipmentType & shieldBit);
}

bool OstravinsSystemUtil::IsUseShield(const TableContainer& tables, const List<Container::Equipment>& equipments) {
    // Pieces without a row are passed over, they don't end the search.
    for (const Container::Equipment& piece : OrFitting(equipments)) {
        Master::EquipList row;
        if (tables.GetEquipment(piece.iID, row) && row.EquipType == static_cast<std::uint8_t>(EquipmentType::Shield))
            return true;
    }
    return false;
}

// Finds the place of the piece among the equipment and takes the rune set at the same place of the
// deck. The sets come from the current job's fitted deck even when a list is passed in, so that
// list must have its pieces in the order of the deck.
List<Container::SkillRune> OstravinsSystemUtil::IsUseEquipSkillRunes(std::int64_t eAid,
                                                                     const List<Container::Equipment>& equipments) {
    // Kept in a variable because the search and begin() below must refer to the same list.
    const List<Container::Equipment> worn = OrFitting(equipments);
    const auto place = std::ranges::find(worn, eAid, &Container::Equipment::eAid) - worn.begin();
    constexpr std::ptrdiff_t slotsWithRunes = 4;
    // Only the first four places can have runes. A piece that isn't in the list gets the list's
    // size as its place, which the second comparison turns away.
    if (place >= slotsWithRunes || place >= std::ssize(worn)) return engine::Absent;
    const auto* account = ClientDatabase::MyAccount();
    Container::Job job;
    account->GetFittingJob(CurrentJob(), job);
    const List<Container::DeckSrune> sets = account->GetDeckSrune(job.jID, job.dID);
    // The deck may have fewer rune sets than places, so the index is checked once more against the
    // sets.
    return place < std::ssize(sets) ? account->GetSkillRune(sets[static_cast<std::size_t>(place)]) : engine::Absent;
}

// Sorts the ids of all decks into four lists: equipped and sub equipment, each for the current job
// and for the other jobs. Previous contents of the lists are dropped.
void OstravinsSystemUtil::GetUseEquipment(const TableContainer& tables, std::vector<std::int64_t>& mainJobEquippedIds,
                                          std::vector<std::int64_t>& mainJobSubEquippedIds,
                                          std::vector<std::int64_t>& otherJobEquippedIds,
                                          std::vector<std::int64_t>& otherJobSubEquippedIds) {
    for (auto* ids : {&mainJobEquippedIds, &mainJobSubEquippedIds, &otherJobEquippedIds, &otherJobSubEquippedIds})
        ids->clear();
    const auto* account = ClientDatabase::MyAccount();
    List<Container::Deck> decks{};
    List<Container::Job> jobs{};
    account->GetDecks(decks);
    account->GetJobs(jobs);
    const std::uint32_t current = CurrentJob();
    // A job can have several decks, told apart by dID, and each adds to the same pair of lists.
    for (const Container::Deck& deck : decks) {
        const bool isMain = deck.jID == current;
        auto& equipped = isMain ? mainJobEquippedIds : otherJobEquippedIds;
        // Ids of 0 and below are empty places. Duplicates are kept here, so a piece worn in two
        // decks of other jobs appears twice in that list.
        for (const std::int64_t id : {deck.slot1, deck.slot2, deck.slot3, deck.slot4, deck.ac1, deck.ac2, deck.ac3})
            if (id > 0) equipped.push_back(id);
        const auto job = std::ranges::find(jobs, deck.jID, &Container::Job::jID);
        List<std::int64_t> subIds{};
        // The number of sub places depends on the job's level; a deck whose job isn't among the
        // player's asks with 0.
        account->GetSubDeckIds(
            deck.jID, deck.dID, job == jobs.end() ? 0 : GetSubDeckCount(tables, job->jID, job->jLV), subIds);
        auto& subEquipped = isMain ? mainJobSubEquippedIds : otherJobSubEquippedIds;
        // Unlike the equipped ids, these are added only once per list. The same id can still be in
        // the lists of both the current and the other jobs.
        for (const std::int64_t id : subIds)
            if (id > 0 && std::ranges::find(subEquipped, id) == subEquipped.end()) subEquipped.push_back(id);
    }
}

// Goes through the whole sheet and collects each row whose three conditions accept the equipment,
// in the order of the sheet. An unknown equipment or a missing sheet gives an empty list.
std::vector<std::uint32_t> OstravinsSystemUtil::GetUseAbrasiveIDs(const TableContainer& tables, std::uint32_t equipId) {
    std::vector<std::uint32_t> ids;
    Master::EquipList equip;
    const auto& sheet = tables.EquipCompositeAbrasivesAccessor();
    if (!sheet || !tables.GetEquipment(equipId, equip)) return ids;
    const auto has = [](const auto& list, auto value) { return std::ranges::find(list, value) != list.end(); };
    Master::EquipCompositeAbrasives row;
    for (int i = 0; sheet->GetRow(i, row); ++i) {
        const auto groups = row.SupportGroupValue(sheet), types = row.SupportTypeValue(sheet);
        const auto items = row.SupportItemIdsValue(sheet);
        // An empty list sets no condition, and a 0 among the groups accepts every group. Types
        // have no such wildcard: groups {0} with types {1, 2} take type 2 of any group but refuse
        // type 3.
        if (!groups.empty() && !has(groups, 0) && !has(groups, equip.EquipGroup)) continue;
        if (!types.empty() && !has(types, equip.EquipType)) continue;
        // The list of ids narrows further and doesn't replace the checks above: an equipment named
        // here is still refused when its group or type doesn't match.
        if (items.empty() || has(items, equipId)) ids.push_back(row.Id);
    }
    return ids;
}

// Chooses which parameters a piece shows and in what order: rods put Int before Str, other weapons
// the reverse, and Grd appears only with armor. A rod with Int 40, Str 0 and Hp 12 and nothing
// else gives Int, Hp. A group other than these three gives an empty list.
std::vector<ParamType> OstravinsSystemUtil::SortEquipParamType(EquipGroup group, EquipmentType type,
                                                               const BaseParameter& param) {
    using enum ParamType;
    static const std::vector<ParamType> weapon{Str, Int, Hp, Def, Mnd, Tec, Cri}, rod{Int, Str, Hp, Def, Mnd, Tec, Cri},
        armor{Def, Mnd, Hp, Str, Int, Tec, Cri, Grd}, accessory{Hp, Str, Def, Int, Mnd, Tec, Cri};
    // In the order of ParamType, since the enum value is the index below.
    const std::int64_t values[] = {
        param.Hp, param.Str, param.Def, param.Int, param.Mnd, param.Tec, param.Cri, param.Grd};
    std::vector<ParamType> rows;
    if (group == EquipGroup::Weapon) rows = type == EquipmentType::Rod ? rod : weapon;
    if (group == EquipGroup::Armor) rows = armor;
    if (group == EquipGroup::Accessory) rows = accessory;
    // Works on a copy, so the static orders stay whole for the next call.
    std::erase_if(rows, [&](ParamType row) { return values[static_cast<std::size_t>(row)] <= 0; });
    return rows;
}

// From 100 to 130 gives 130 and 30; a loss gives a negative difference.
void OstravinsSystemUtil::SetValue(int baseParam, int afterParam, int& paramValue, int& addParamValue) {
    paramValue = afterParam;
    addParamValue = afterParam - baseParam;
}

std::string OstravinsSystemUtil::GetSkillDesc(const TableContainer& tables, const Master::SkillUpgradeData& row,
                                              std::span<const std::int16_t> prevValues) {
    return FillDesc(tables, DataCategory::Skill, row, tables.SkillUpgradeAccessor(), prevValues);
}

std::string OstravinsSystemUtil::GetPassiveDesc(const TableContainer& tables, const Master::PassiveUpgradeData& row,
                                                std::span<const std::int16_t> prevValues) {
    return FillDesc(tables, DataCategory::Passive, row, tables.PassiveUpgradeAccessor(), prevValues);
}

std::string OstravinsSystemUtil::GetClanSkillDesc(const TableContainer& tables, const Master::ClanSkillUpgradeData& row,
                                                  std::span<const std::int16_t> prevValues) {
    return FillDesc(tables, DataCategory::ClanSkill, row, tables.ClanSkillUpgradeAccessor(), prevValues);
}

// Puts the values into the text by their position. Values 120 and 5 after 100 and 5 show 120 in
// green and 5 plain.
std::string OstravinsSystemUtil::DescFormat(std::string_view format, std::span<const std::int16_t> descValues,
                                            std::span<const std::int16_t> prevValues) {
    std::vector<std::string> texts;
    for (std::size_t i = 0; i < descValues.size(); ++i) {
        const std::string text = std::to_string(descValues[i]);
        // Previous values are compared by index and may be fewer or none; a value without a
        // counterpart stays plain, as does one that fell or stayed equal.
        const bool isBetter = i < prevValues.size() && prevValues[i] < descValues[i];
        texts.push_back(isBetter ? GameMessageUtil::FormatColorMessage(MsgColorCode::Green, text) : text);
    }
    const std::vector<engine::FormatValue> values(texts.begin(), texts.end());
    return engine::FormatWith(format, values);
}

}  // namespace Ostravins
