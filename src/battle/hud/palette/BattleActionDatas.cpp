#include "battle/hud/palette/BattleActionDatas.h"

#include <algorithm>

#include "engine/List.h"
#include "engine/Log.h"
#include "gameplay_common/EquipmentType.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableDefines.h"
#include "webapi/ClientDatabase.h"

namespace Rows = Ostravins::Master;
using Ostravins::EquipGroup, Ostravins::TableDefines, Ostravins::WeaponType;
using Ostravins::WebApi::Container::Equipment;
using Data = BattleActionButtonData;

namespace {

constexpr std::uint8_t isActiveSkill = 1;

template <class Row>
bool Find(const BattleActionDatas::Master& master, std::uint32_t sheet, std::uint32_t id, Row& row) {
    const auto rows = master.GetAccessor<Row>(sheet);
    return rows && rows->FindUInt32(id, row);
}

template <class T>
T At(const engine::List<T>& list, std::size_t index) {
    return index < list.size() ? list[index] : T();
}

/// What the player holds, which decides what he can do with it.
struct Hands {
    std::uint32_t motion;
    bool hasShield = false;

    Hands(const BattleActionDatas::Master& master, const engine::List<Equipment>& fitted, std::uint32_t bareMotion)
        : motion(bareMotion) {
        Rows::EquipList row{};
        if (!fitted.empty() && Find(master, TableDefines::EquipmentListNameCrc32, fitted[0].iID, row))
            motion = OstravinsBattleUtil::GetMotionTypeFromWeaponType(
                static_cast<WeaponType>(row.EquipType), WeaponType::None);
        if (fitted.size() > 1 && fitted[1].iID != 0 &&
            Find(master, TableDefines::EquipmentListNameCrc32, fitted[1].iID, row))
            hasShield = static_cast<EquipGroup>(row.EquipGroup) == EquipGroup::Armor;
    }
    bool Serve(const Rows::SkillMasterData& skill) const {
        return (!skill.IsNeedShd || hasShield) && (skill.MotionType == 0 || skill.MotionType == motion);
    }
};

std::uint32_t SourceOf(EquipGroup group) {
    switch (group) {
        case EquipGroup::Weapon: return BattleActionButtonType::WeaponSkill;
        case EquipGroup::Armor: return BattleActionButtonType::ArmorSkill;
        case EquipGroup::Accessory: return BattleActionButtonType::AccessorySkill;
        default: return 0;
    }
}

/// The skills that one piece of equipment gives.
std::vector<Data> SkillsOf(const BattleActionDatas::Master& master, const Equipment& piece) {
    const auto equipments = master.GetAccessor<Rows::EquipList>(TableDefines::EquipmentListNameCrc32);
    const auto upgrades = master.GetAccessor<Rows::EquipUpgradeMaterial>(TableDefines::EquipUpgradeMaterialCrc32);
    const auto skills = master.GetAccessor<Rows::SkillUpgradeData>(TableDefines::SkillUpgradeDataNameCrc32);
    Rows::EquipList row{};
    Rows::EquipUpgradeMaterial upgrade{};
    if (piece.iID == 0 || !equipments || !upgrades || !skills || !equipments->FindUInt32(piece.iID, row)) return {};
    const auto group = static_cast<EquipGroup>(row.EquipGroup);
    const std::uint32_t source = SourceOf(group);
    const std::uint32_t level = group == EquipGroup::Accessory ? piece.syLV : piece.eLV;
    if (source == 0 || !upgrades->FindCompositeKey(piece.iID, level, upgrade)) return {};

    std::vector<Data> found;
    const auto types = row.SkillTypesValue(*equipments);
    const auto ids = row.SkillGroupIdsValue(*equipments);
    const auto levels = upgrade.SkillLevelsValue(*upgrades);
    for (std::size_t i = 0; i < std::min({types.size(), ids.size(), levels.size()}); ++i) {
        Rows::SkillUpgradeData skill{};
        if (types[i] != isActiveSkill || ids[i] == 0 || levels[i] == 0 ||
            !skills->FindCompositeKey(ids[i], levels[i], skill))
            continue;
        Data& data = found.emplace_back();
        data.ActionTypeId = source;
        data.SourceId = piece.eAid;
        data.Id = ids[i];
        data.Level = levels[i];
    }
    return found;
}

/// The best of each that the whole equipment gives, in the order in which they are first met.
std::vector<Data> SkillsOf(const BattleActionDatas::Master& master, const engine::List<Equipment>& fitted) {
    std::vector<Data> all;
    for (const Equipment& piece : fitted)
        for (const Data& skill : SkillsOf(master, piece)) {
            const auto same = std::ranges::find(all, skill.Id, &Data::Id);
            if (same == all.end()) all.push_back(skill);
            else if (skill.Level > same->Level) *same = skill;
        }
    return all;
}

BattleActionShortCutData ReadShortCut(const Ostravins::WebApi::Container::Launcher& launcher, std::size_t slot) {
    using Type = BattleActionButtonType;
    BattleActionShortCutData shortCut;
    shortCut.ActionTypeId = At(launcher.type, slot);
    shortCut.Id = At(launcher.sID, slot);
    switch (shortCut.ActionTypeId) {
        case Type::WeaponSkill:
        case Type::ArmorSkill:
        case Type::AccessorySkill: shortCut.SourceId = At(launcher.eAid, slot); break;
        case Type::RuneSkill: shortCut.SourceId = At(launcher.srAid, slot); break;
        case Type::JobSkill: break;
        default: shortCut.SetEmpty();  // items have a palette of their own
    }
    return shortCut;
}

}  // namespace

BattleActionShortCutData* BattleActionDatas::FindShortCut(const Data& data) {
    const auto found = std::ranges::find_if(shortCuts, [&](const BattleActionShortCutData& shortCut) {
        return OstravinsBattleUtil::IsMatchButtonActionData(data, shortCut);
    });
    return found == shortCuts.end() ? nullptr : &*found;
}

Data& BattleActionDatas::AddSkill(const Master& master, const SkillTimeLines& skillTLDict, const Data& candidate) {
    auto record = std::make_shared<Data>();
    record->Copy(&candidate);
    record->SourceIndex = static_cast<std::int32_t>(skillList.size());
    const auto skills = master.GetAccessor<Rows::SkillMasterData>(TableDefines::SkillDataNameCrc32);
    const auto upgrades = master.GetAccessor<Rows::SkillUpgradeData>(TableDefines::SkillUpgradeDataNameCrc32);
    const auto names = master.GetAccessor<Rows::Message>(TableDefines::MessageNameSkillNameCrc32);
    const auto descriptions = master.GetAccessor<Rows::Message>(TableDefines::MessageDescSkillNameCrc32);
    if (skills && upgrades && names && descriptions)
        record->SetSkillData(*skills, *upgrades, *names, *descriptions, candidate.Id, candidate.Level,
                             candidate.ActionTypeId, candidate.SourceId);
    const auto heals = master.GetAccessor<Rows::HealParamMasterData>(TableDefines::HealParamDataNameCrc32);
    if (const auto timeLine = skillTLDict.find(record->Id);
        record->IsSingleTarget && heals && timeLine != skillTLDict.end() && timeLine->second)
        record->SetHealStAttribute(*heals, *timeLine->second, record->Level);
    return *skillList.emplace_back(std::move(record));
}

BattleActionDatas BattleActionDatas::CreateButtonActionDatasFromAPIResponse(const Master& master,
                                                                            const SkillTimeLines& skillTLDict) {
    using namespace Ostravins::WebApi::Container;
    const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    UserMain user;
    engine::List<Equipment> fitted;
    engine::List<Launcher> launchers;
    engine::List<Skill> skills;
    engine::List<PortableItem> items;
    account->GetUserMain(user);
    account->GetFittingEquipments(fitted);
    account->GetLaunchers(launchers);
    account->GetActiveSkills(skills);
    account->GetPortableItems(items);

    BattleActionDatas datas;
    for (const Launcher& launcher : launchers)
        if (launcher.jID == user.jID) {
            for (std::size_t slot = 0; slot < ShortCutNum; ++slot) datas.shortCuts[slot] = ReadShortCut(launcher, slot);
            break;
        }

    std::vector<Data> candidates;
    for (const Skill& skill : skills) {
        if (skill.sLV == 0) continue;
        // Several jobs may teach the same one; the best of them counts.
        const auto known = std::ranges::find(candidates, skill.sID, &Data::Id);
        if (known != candidates.end() && known->Level >= static_cast<std::int32_t>(skill.sLV)) continue;
        Data& data = known == candidates.end() ? candidates.emplace_back() : *known;
        data.ActionTypeId = BattleActionButtonType::JobSkill;
        data.SourceId = skill.jID;
        data.Id = skill.sID;
        data.Level = static_cast<std::int32_t>(skill.sLV);
    }
    std::ranges::copy(SkillsOf(master, fitted), std::back_inserter(candidates));

    const Hands hands(master, fitted, 1);
    Rows::JobList job{};
    Find(master, TableDefines::JobListCrc32, user.jID, job);
    const std::uint32_t jobBit = 1u << (job.JobNumber % 32);
    for (Data& candidate : candidates) {
        Rows::SkillMasterData row{};
        if (!Find(master, TableDefines::SkillDataNameCrc32, candidate.Id, row)) continue;
        candidate.MaxLevel = row.MaxLevel;
        if (!hands.Serve(row) || (row.TargetJobs != 0 && !(row.TargetJobs & jobBit))) continue;
        const Data& record = datas.AddSkill(master, skillTLDict, candidate);
        if (auto* shortCut = datas.FindShortCut(record)) shortCut->SetFromActionData(record);
    }
    // What names no skill that he has, or one that has its place already, would stand for the first one.
    for (auto shortCut = datas.shortCuts.begin(); shortCut != datas.shortCuts.end(); ++shortCut)
        if (std::find_if(datas.shortCuts.begin(), shortCut,
                         [&](const auto& other) { return other.Id == shortCut->Id; }) != shortCut ||
            std::ranges::none_of(datas.skillList, [&](const auto& skill) {
                return OstravinsBattleUtil::IsMatchButtonActionData(*skill, *shortCut);
            }))
            shortCut->SetEmpty();

    for (const PortableItem& item : items) {
        auto record = std::make_shared<Data>();
        record->SourceIndex = static_cast<std::int32_t>(datas.portableList.size());
        record->SetItemData(master, item.iID, item.num, BattleActionButtonType::Item);
        datas.portableList.push_back(std::move(record));
    }
    return datas;
}

const Data* BattleActionDatas::Learn(const Master& master, const SkillTimeLines& skillTLDict, std::uint32_t skillId) {
    Rows::SkillMasterData row{};
    if (!Find(master, TableDefines::SkillDataNameCrc32, skillId, row)) {
        engine::LogError("Not Fount. : " + std::to_string(skillId));
        return nullptr;
    }
    // A battle taken up again tells of it once more.
    if (std::ranges::any_of(skillList, [&](const auto& skill) { return skill->Id == skillId; })) return nullptr;
    const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    Ostravins::WebApi::Container::UserMain user;
    engine::List<Equipment> fitted;
    account->GetUserMain(user);
    account->GetFittingEquipments(fitted);
    if (!Hands(master, fitted, 0).Serve(row)) return nullptr;

    Data learned;
    learned.ActionTypeId = BattleActionButtonType::JobSkill;
    learned.SourceId = user.jID;
    learned.Id = skillId;
    learned.Level = 1;
    learned.MaxLevel = row.MaxLevel;
    const Data& record = AddSkill(master, skillTLDict, learned);
    const auto free = std::ranges::find(shortCuts, 0u, &BattleActionShortCutData::Id);
    if (free != shortCuts.end()) free->SetFromActionData(record);
    return &record;
}

std::vector<std::uint32_t> BattleActionDatas::LevelsOfNextSkills(const Master& master) const {
    const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    Ostravins::WebApi::Container::UserMain user;
    engine::List<Ostravins::WebApi::Container::Skill> known;
    account->GetUserMain(user);
    account->GetActiveSkills(known);
    const auto rows = master.GetAccessor<Rows::JobLevelTable>(TableDefines::JobLevelTableCrc32);
    std::vector<std::uint32_t> levels;
    Rows::JobLevelTable row{};
    for (std::uint32_t level = 1; rows && rows->FindCompositeKey(user.jID, level, row); ++level) {
        const auto types = row.LearnSkillTypeValue(*rows);
        const auto ids = row.LearnSkillIdValue(*rows);
        for (std::size_t i = 0; i < std::min(types.size(), ids.size()); ++i) {
            const auto isIt = [&](const auto& id) { return id == ids[i]; };
            if (types[i] == isActiveSkill &&
                std::ranges::none_of(known, isIt, &Ostravins::WebApi::Container::Skill::sID) &&
                std::ranges::none_of(skillList, isIt, &Data::Id))
                levels.push_back(level);
        }
    }
    return levels;
}
