#include "home/blacksmith/parts/HomeEquipSortFilter.h"

#include <algorithm>
#include <span>

#include "app/AppDelegator.h"
#include "engine/Strings.h"
#include "gameplay_common/EquipParameter.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/BaseToggle.h"

REGISTER_TEMPLATE("UI/Home/HomeEquipSortFilter", HomeEquipSortFilter)

using Ostravins::BaseParameter, Ostravins::Config;
namespace Master = Ostravins::Master;

namespace {

using Row = HomeEquipSortFilter::FillterType;
using SortType = HomeEquipSortFilter::SortType;
using EquipData = HomeEquipSortFilter::EquipData;

constexpr std::size_t Grd = 7;  // among the parameters; only armour has it

std::span<const Row> RowsOf(Ostravins::EquipGroup group) {
    static constexpr Row weapon[] = {Row::RareType, Row::Param, Row::MatAtk, Row::Slot};
    static constexpr Row armor[] = {Row::RareType, Row::Param, Row::MatDef, Row::BadStatus, Row::Armor, Row::Slot};
    switch (group) {
        case Ostravins::EquipGroup::Weapon: return weapon;
        case Ostravins::EquipGroup::Armor: return armor;
        case Ostravins::EquipGroup::Accessory: return std::span(armor).first(4);
        case Ostravins::EquipGroup::None: break;
    }
    return {};
}

constexpr const char* sortCaptions[] = {
    "Msg_Public_10016700", "Msg_Public_10016900", "Msg_Public_10017000", "Msg_Public_10017100", "Msg_Public_10017200",
    "Msg_Public_10017300", "Msg_Public_10017400", "Msg_Public_10017500", "Msg_Public_10017600", "Msg_Public_10017700",
    "Msg_Public_10017701", "Msg_Public_10017800", "Msg_Public_10017900", "Msg_Public_10018000"};

bool IsOffered(Ostravins::EquipGroup group, SortType sort) {
    using enum SortType;
    static constexpr std::initializer_list<SortType> weaponNotSort{HP, DEF, MND, TEC, CRI, GRD},
        armorNotSort{HP, STR, INT, TEC, CRI}, accNotSort{GRD, Mix, Enchant};
    switch (group) {
        case Ostravins::EquipGroup::Weapon: return !std::ranges::count(weaponNotSort, sort);
        case Ostravins::EquipGroup::Armor: return !std::ranges::count(armorNotSort, sort);
        case Ostravins::EquipGroup::Accessory: return !std::ranges::count(accNotSort, sort);
        case Ostravins::EquipGroup::None: break;
    }
    return true;
}

/// By the numbers of the status effects that change them; 0 for those that equipment lacks.
std::int64_t ParameterOf(const BaseParameter& param, std::uint16_t type) {
    switch (type) {
        case 1: return param.Hp;
        case 2: return param.Str;
        case 3: return param.Int;
        case 4: return param.Tec;
        case 5: return param.Cri;
        case 6: return param.Def;
        case 7: return param.Mnd;
        case 9: return param.FireAttack;
        case 10: return param.WaterAttack;
        case 11: return param.WindAttack;
        case 12: return param.EarthAttack;
        case 13: return param.LightAttack;
        case 14: return param.DarkAttack;
        case 16: return param.FireResist;
        case 17: return param.WaterResist;
        case 18: return param.WindResist;
        case 19: return param.EarthResist;
        case 20: return param.LightResist;
        case 21: return param.DarkResist;
        case 105: return param.Grd;
        default: return 0;
    }
}

struct SortKeys {
    int rank;                           // the lower, the earlier
    std::int64_t first, second, third;  // the higher, the earlier
    std::size_t index;
    bool operator<(const SortKeys& other) const {
        return std::tie(rank, other.first, other.second, other.third) < std::tie(other.rank, first, second, third);
    }
};
SortKeys KeysOf(const EquipData& data, SortType sort) {
    const std::int64_t id = data.equip.eAid, place = data.equipList.SortID;
    switch (sort) {
        case SortType::Category: return {0, place, 0, data.equip.iID, 0};
        case SortType::Rare: return {0, data.equipList.Rarity, place, id, 0};
        case SortType::Mix: return {0, data.equip.coLV, place, id, 0};
        case SortType::Enchant: return {0, data.equip.eLV, place, id, 0};
        case SortType::Awake: return {0, data.equip.syLV, place, id, 0};
        case SortType::New: return {0, id, place, data.equip.iID, 0};
        default: return {0, data.value, place, id, 0};
    }
}

}  // namespace

// --- what the owner of the list tells it

void HomeEquipSortFilter::SetSortFilterPrefs(SortFilterType type) {
    using Index = Config::SortFilterNameIndex;
    constexpr Index none = Index::Max;
    static constexpr std::array<Index, 3> records[] = {
        {Index::StorageWeapon, Index::StorageArmor, Index::StorageAccessory},
        {Index::EquipRight, none, none},
        {none, Index::EquipLeft, none},
        {none, Index::EquipHead, none},
        {none, Index::EquipBody, none},
        {none, none, Index::EquipAccessory},
        {Index::SubEquipWeapon, Index::SubEquipArmor, none},
        {Index::BlacksmithBaseWeapon, Index::BlacksmithBaseArmor, Index::BlacksmithBaseAccessory},
        {Index::BlacksmithCompositeWeapon, Index::BlacksmithCompositeArmor, none}};
    const auto kind = static_cast<std::size_t>(type);
    if (kind >= std::size(records)) return;
    groupPrefs = {};
    curSortPrefs = nullptr;
    for (std::size_t i = 0; i < records[kind].size(); ++i) {
        if (records[kind][i] == none) continue;
        groupPrefs[i + 1] = &AppDelegator::Instance()->ConfigInstance()->GetSortFilterPrefs(records[kind][i]);
        if (!curSortPrefs) curSortPrefs = groupPrefs[i + 1];
    }
}

void HomeEquipSortFilter::SelectEquipGroupSortFilter(EquipGroup value) {
    if (SortFilterPrefs* record = groupPrefs.at(static_cast<std::size_t>(value))) curSortPrefs = record;
}

void HomeEquipSortFilter::SetSceneHome(SceneHome* homeScene) { home = homeScene; }

void HomeEquipSortFilter::SetGroup(EquipGroup value) {
    if (value != group) chosen.clear();
    group = value;
    SetGroupMode();
}

void HomeEquipSortFilter::SetGroupMode() {
    SelectEquipGroupSortFilter(group);
    SetMode(curMode, IsFilterActive());
    SetupToggleObj();
    if (!HasOwner()) return;
    UpdateFilter();
    OnExecute();
}

void HomeEquipSortFilter::SetEquip(std::vector<Equipment> list) {
    equipment = std::move(list);
    maxNum = static_cast<int>(equipment.size());
    isRead = false;
}

void HomeEquipSortFilter::SetEquippedData(const std::vector<std::int64_t>& mainEquipped,
                                          const std::vector<std::int64_t>& subEquipped) {
    ranks.clear();
    for (std::size_t i = 0; i < mainEquipped.size(); ++i) ranks.try_emplace(mainEquipped[i], static_cast<int>(i));
    lastRank = static_cast<int>(mainEquipped.size());
    for (const std::int64_t eAid : subEquipped) ranks.try_emplace(eAid, lastRank);
    ++lastRank;
}

// --- the list

std::shared_ptr<EquipData> HomeEquipSortFilter::CreateEquipData(const Equipment& piece) {
    // Many pieces are of one kind and level; what they have in common is read once a visit.
    const auto [found, isNew] = kinds.try_emplace({piece.iID, piece.eLV, piece.syLV, piece.coLV});
    if (isNew) {
        const TableContainer& tables = *HomeShare::Tables();
        auto kind = std::make_shared<EquipData>();
        Ostravins::EquipParameter parameter;
        if (!tables.GetEquipment(piece.iID, kind->equipList) ||
            !tables.GetEquipmentUpgradeData(piece.iID, piece.eLV, kind->upgrade) ||
            !tables.GetEquipmentSynthesisData(piece.iID, piece.syLV, kind->mixed) ||
            !OstravinsSharedUtil::GetEquipParameter(tables, piece.iID, piece.eLV, piece.syLV, piece.coLV, parameter))
            return nullptr;
        kind->param = parameter.BaseParameter;
        const auto skills = kind->equipList.SkillGroupIdsValue(tables.EquipmentAccessor());
        const auto levels = kind->upgrade.SkillLevelsValue(tables.EquipmentUpgradeAccessor());
        for (std::size_t i = 0; i < std::min(skills.size(), levels.size()); ++i)
            ReadStatus(tables, skills[i], levels[i], kind->status);
        found->second = std::move(kind);
    }
    if (!found->second) return nullptr;
    auto data = std::make_shared<EquipData>(*found->second);
    data->equip = piece;
    return data;
}

void HomeEquipSortFilter::ReadEquipment() {
    if (std::exchange(isRead, true)) return;
    datas.clear();
    datas.reserve(equipment.size());
    for (const Equipment& piece : equipment)
        if (auto data = CreateEquipData(piece)) datas.push_back(std::move(data));
}

bool HomeEquipSortFilter::Passes(Row row, std::size_t toggle, const EquipData& data) {
    static constexpr std::uint8_t armorTypes[] = {12, 15, 13, 9, 11, 14, 8, 10, 7};
    switch (row) {
        case Row::RareType: return data.equipList.Rarity == toggle + 1;
        case Row::Param: return ParameterOf(data.param, paramTypes.at(toggle)) > 0;
        case Row::MatAtk: return ParameterOf(data.param, matAtkTypes.at(toggle)) > 0;
        case Row::MatDef: return ParameterOf(data.param, matDefTypes.at(toggle)) > 0;
        case Row::BadStatus: return std::ranges::count(data.status, badTypes.at(toggle), &StatusData::Type) > 0;
        case Row::Armor: return data.equipList.EquipType == armorTypes[toggle];
        case Row::Slot: return data.mixed.RuneSlot == toggle;
    }
    return true;
}

HomeEquipSortFilter::EquipDatas HomeEquipSortFilter::FilteredList() {
    ReadEquipment();
    if (!IsFilterActive()) return datas;
    EquipDatas passed;
    std::ranges::copy_if(datas, std::back_inserter(passed), [&](const auto& data) {
        return Accepts([&](std::size_t row, std::size_t toggle) {
            return Passes(static_cast<Row>(row), toggle, *data);
        });
    });
    return passed;
}

HomeEquipSortFilter::EquipDatas HomeEquipSortFilter::GetSortList() {
    const EquipDatas passed = FilteredList();
    const SortType sort = CurrentSort();
    const bool isByParameter = sort >= SortType::HP && sort <= SortType::GRD;
    // HP to GRD stand in the order of the parameters' toggles.
    const std::uint16_t parameter =
        isByParameter ? paramTypes[static_cast<std::size_t>(sort) - static_cast<std::size_t>(SortType::HP)] : 0;
    std::vector<SortKeys> order;
    order.reserve(passed.size());
    for (std::size_t i = 0; i < passed.size(); ++i) {
        EquipData& data = *passed[i];
        data.value = static_cast<int>(ParameterOf(data.param, parameter));
        SortKeys& keys = order.emplace_back(KeysOf(data, sort));
        const auto rank = ranks.find(data.equip.eAid);
        keys.rank = rank == ranks.end() ? lastRank : rank->second;
        keys.index = i;
    }
    std::ranges::stable_sort(order, std::less<>());
    EquipDatas sorted;
    sorted.reserve(order.size());
    for (const SortKeys& keys : order) sorted.push_back(passed[keys.index]);
    return sorted;
}

// --- the toggles

std::vector<StoredSortFilter::Filter> HomeEquipSortFilter::Filters() {
    const std::vector<const char*> elements{"Msg_Public_10020000", "Msg_Public_10020100", "Msg_Public_10020200",
                                            "Msg_Public_10020300", "Msg_Public_10020400", "Msg_Public_10020500"};
    using Prefs = SortFilterPrefs;
    return {
        {&rareTglList,
         {"Msg_Public_10018400", "Msg_Public_10018500", "Msg_Public_10018600", "Msg_Public_10018700",
          "Msg_Public_10018800"},
         &Prefs::RareFill,
         "Msg_Public_10018300"},
        {&paramTglList, {paramCaptions.begin(), paramCaptions.end()}, &Prefs::ParamFill, "Msg_Public_10019800"},
        {&matAtkTglList, elements, &Prefs::MatAtkFill, "Msg_Public_10019900"},
        {&matDefTglList, elements, &Prefs::MatDefFill, "Msg_Public_10020600"},
        {&badTglList, {badCaptions.begin(), badCaptions.end()}, &Prefs::BadFill, "Msg_Public_10020700"},
        {&armorTglList,
         {"Msg_Public_10021600", "Msg_Public_10021700", "Msg_Public_10021900", "Msg_Public_10021800",
          "Msg_Public_10022000", "Msg_Public_10022100", "Msg_Public_10022300", "Msg_Public_10022200",
          "Msg_Public_10022400"},
         &Prefs::TypeFill,
         "Msg_Public_10021500"},
        {&slotTglList,
         {"Msg_Public_10023900", "Msg_Public_10024000", "Msg_Public_10024100", "Msg_Public_10024200"},
         &Prefs::SlotFill,
         "Msg_Public_10023800"}};
}

std::span<const char* const> HomeEquipSortFilter::SortCaptions() const { return sortCaptions; }
bool HomeEquipSortFilter::HasFilter(std::size_t row) const {
    return std::ranges::count(RowsOf(group), static_cast<Row>(row)) > 0;
}
bool HomeEquipSortFilter::HasToggle(std::size_t row, std::size_t toggle) const {
    return static_cast<Row>(row) != Row::Param || toggle != Grd || group == EquipGroup::Armor;
}
bool HomeEquipSortFilter::HasSort(int sort) const { return IsOffered(group, static_cast<SortType>(sort)); }

void HomeEquipSortFilter::TakeSort(int value) {
    const auto sort = static_cast<SortType>(value);
    if (group == EquipGroup::Weapon) SetCurWeaponSort(sort);
    if (group == EquipGroup::Armor) SetCurArmorSort(sort);
    if (group == EquipGroup::Accessory) SetCurAccessorySort(sort);
}

std::string HomeEquipSortFilter::SortText() const {
    static constexpr const char* texts[] = {
        "Msg_Public_10014700", "Msg_Public_10014900", "Msg_Public_10015000", "Msg_Public_10015100",
        "Msg_Public_10015200", "Msg_Public_10015300", "Msg_Public_10015400", "Msg_Public_10015500",
        "Msg_Public_10015600", "Msg_Public_10015700", "Msg_Public_10015701", "Msg_Public_10015800",
        "Msg_Public_10015900", "Msg_Public_10016000"};
    return group == EquipGroup::None ? "" : MessageText(texts[static_cast<int>(CurrentSort())]);
}

SortType HomeEquipSortFilter::CurrentSort() const {
    switch (group) {
        case EquipGroup::Weapon: return CurWeaponSort();
        case EquipGroup::Armor: return CurArmorSort();
        case EquipGroup::Accessory: return CurAccessorySort();
        case EquipGroup::None: break;
    }
    return SortType::Category;
}

void HomeEquipSortFilter::Init() {
    SelectEquipGroupSortFilter(group);
    StoredSortFilter::Init();
}

void HomeEquipSortFilter::SetTutorialSortAndFilter() {
    chosen.clear();
    SetCurWeaponSort(SortType::Category);
    SetCurArmorSort(SortType::Category);
    SetCurAccessorySort(SortType::Category);
}

void HomeEquipSortFilter::Finish() {
    StoredSortFilter::Finish();
    groupPrefs = {};
    equipment.clear();
    datas.clear();
    kinds.clear();
}
