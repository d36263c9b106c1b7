#include "localworld/game/Account.h"

#include <array>
#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/Crypto.h"
#include "engine/Log.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/IconCategory.h"
#include "localworld/data/JsonFile.h"
#include "localworld/data/SheetWriter.h"
#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Message.h"

namespace localworld {

RECORD_TABLE(DeedCount, DEED_COUNT_FIELDS, nullptr)
RECORD_TABLE(Bond, BOND_FIELDS, nullptr)
RECORD_TABLE(Order, ORDER_FIELDS, nullptr)
RECORD_TABLE(Account, ACCOUNT_FIELDS, nullptr)

namespace {

constexpr std::uint32_t ownSkill = 10;  // on the palette: of the job, not of a piece of equipment

bool Read(std::span<const std::uint8_t> bytes, Account& account) {
    const auto message = Quon::Serialization::Message::Parse(bytes);
    return message && Quon::Serialization::ReadMap(message->Root(), Account::Table(), &account);
}

bool ReadText(std::span<const std::uint8_t> text, Account& account) {
    const auto bytes = Quon::Serialization::FromJson(engine::AsText(text));
    return bytes && Read(*bytes, account);
}

std::unique_ptr<Account> NewPlayer() {
    auto account = std::make_unique<Account>();
    const auto file = engine::ReadFile(SheetFolder() + "/../game/newplayer.json");
    if (!file || !ReadText(*file, *account)) throw std::runtime_error("there is no new player to copy");
    return account;
}

/// Free ones go first, as players expect of a currency they also buy.
bool Pay(std::uint32_t& freeOnes, std::uint32_t& paidOnes, std::uint32_t amount) {
    if (std::uint64_t{freeOnes} + paidOnes < amount) return false;
    const std::uint32_t fromFree = std::min(freeOnes, amount);
    freeOnes -= fromFree;
    paidOnes -= amount - fromFree;
    return true;
}

}  // namespace

std::uint32_t Account::Count(std::uint32_t itemId) const {
    const auto* item = Find(items, [&](const auto& owned) { return owned.iID == itemId; });
    return item ? item->num : 0;
}

bool Account::TakeItem(std::uint32_t itemId, std::uint32_t count) {
    if (count == 0) return true;
    auto* item = Find(items, [&](const auto& owned) { return owned.iID == itemId; });
    if (!item || item->num < count) return false;
    item->num -= count;
    if (item->num == 0) Remove(items, [&](const auto& owned) { return owned.iID == itemId; });
    return true;
}

bool Account::PayGold(std::uint32_t amount) { return Pay(golds.goldF, golds.goldP, amount); }
bool Account::PayGems(std::uint32_t amount) { return Pay(gems.gemF, gems.gemP, amount); }

std::int64_t Account::Give(std::uint32_t category, std::uint32_t id, std::uint32_t count, EquipmentLevels levels) {
    const auto next = [](const auto& list, auto field) {
        std::int64_t last = 0;
        for (const auto& record : list) last = std::max(last, record.*field);
        return last + 1;
    };
    using enum Ostravins::RewardCategory;
    switch (static_cast<Ostravins::RewardCategory>(category)) {
        case Gold: golds.goldF += count; return 0;
        case FreeCrystal: gems.gemF += count; return 0;
        case Orb: user.sOrb += count; return 0;
        case Exp: Learn(count); return 0;
        case SkillPoint:
            if (Container::Job* job = PresentJob()) job->sPoint += count;
            return 0;
        case Recipe: Get(recipes, [&](const auto& known) { return known.rcID == id; }, {.rcID = id}); return 0;
        case SkillRune:
            for (; count > 0; --count)
                Append(srunes, {.srAid = next(srunes, &Container::SkillRune::srAid), .iID = id, .srLV = 1});
            return srunes.back().srAid;
        case Weapon:
        case Armor:
        case Accessory:
            for (; count > 0; --count)
                Append(equipments, {.eAid = next(equipments, &Container::Equipment::eAid),
                                    .iID = id,
                                    .eLV = levels.upgrade,
                                    .syLV = levels.synthesis,
                                    .coLV = levels.composite});
            return equipments.back().eAid;
        default: Get(items, [&](const auto& owned) { return owned.iID == id; }, {.iID = id}).num += count; return 0;
    }
}

namespace {

struct SetEntry {
    std::uint32_t category, id, count;
    EquipmentLevels levels;
};

std::vector<SetEntry> ItemSet(std::uint32_t itemSetId) {
    const auto column = [&](const char* name) { return SheetNumbers("ItemSetData", {itemSetId}, name); };
    const auto categories = column("Category"), ids = column("ItemId"), counts = column("ItemQuantity"),
               upgrades = column("UpgradeLV"), syntheses = column("SynthesisLV"), composites = column("CompositeLV");
    std::vector<SetEntry> entries;
    for (std::size_t i = 0; i < std::min({categories.size(), ids.size(), counts.size()}); ++i) {
        const auto number = [i](const std::vector<std::int64_t>& numbers) {
            return static_cast<std::uint32_t>(i < numbers.size() ? numbers[i] : 1);
        };
        entries.push_back({number(categories),
                           number(ids),
                           number(counts),
                           {number(upgrades), number(syntheses), number(composites)}});
    }
    return entries;
}

}  // namespace

void Account::GiveItemSet(std::uint32_t itemSetId) {
    for (const SetEntry& entry : ItemSet(itemSetId)) Give(entry.category, entry.id, entry.count, entry.levels);
}

void Account::Send(std::uint32_t itemSetId, std::uint32_t now, std::uint32_t title, std::uint32_t word) {
    std::int64_t last = 0;
    for (const auto& present : pboxes) last = std::max(last, present.pAid);
    for (const SetEntry& entry : ItemSet(itemSetId))
        Append(pboxes, {.pAid = ++last,
                        .cID = entry.category,
                        .iID = entry.id,
                        .num = entry.count,
                        .tRcv = now,
                        .nu = 1,
                        .msgID = {title, word},
                        .detail = {entry.levels.upgrade, entry.levels.composite, entry.levels.synthesis}});
}

Container::Job* Account::PresentJob() {
    return Find(jobs, [&](const auto& job) { return job.jID == user.jID; });
}

void Account::Learn(std::uint32_t experience) {
    Container::Job* job = PresentJob();
    if (!job) return;
    const auto level = [&](const char* column) { return Number("JobLevelTable", {job->jID, job->jLV}, column); };
    const auto taught = [&](const char* column) { return SheetNumbers("JobLevelTable", {job->jID, job->jLV}, column); };
    const std::uint32_t last = Number("JobList", {job->jID}, "MaxLevel");
    job->jExp += experience;
    job->jLV = std::min(job->jLV, last);  // nobody is anything beyond it
    for (std::uint32_t needed = level("RequestExp"); job->jLV < last && needed > 0 && job->jExp >= needed;
         needed = level("RequestExp")) {
        ++job->jLV;
        job->sPoint += level("SPointAtLvup");
        const auto types = taught("LearnSkillType"), skills = taught("LearnSkillId"), first = taught("InitialSkillLv");
        for (std::size_t i = 0; i < std::min({types.size(), skills.size(), first.size()}); ++i) {
            const auto sID = static_cast<std::uint32_t>(skills[i]);
            const bool isPassive = types[i] == 2;
            // Active ones are used from the battle on in which the level came; the temple teaches the others.
            Get(isPassive ? pskills : askills,
                [&](const auto& skill) { return skill.jID == job->jID && skill.sID == sID; },
                {.jID = job->jID, .sID = sID, .sLV = isPassive ? 0 : static_cast<std::uint32_t>(first[i]), .nu = 1});
            if (!isPassive) PutOnPalette(sID);
        }
        Did(Deed::LevelReached, job->jID, job->jLV);
    }
    for (const std::int64_t row : SheetKeys("JobList")) {
        const auto jID = static_cast<std::uint32_t>(row);
        const bool isOwned = Find(jobs, [&](const auto& own) { return own.jID == jID; }) != nullptr;
        if (!isOwned && !SheetNumbers("JobList", {row}, "RequiredJob").empty() && MayBegin(jID)) Begin(jID);
    }
}

void Account::PutOnPalette(std::uint32_t sID) {
    constexpr auto armor = static_cast<std::uint32_t>(Ostravins::EquipGroup::Armor);
    const Container::Job* job = PresentJob();
    const auto* deck = Find(decks, [&](const auto& one) { return one.jID == job->jID && one.dID == job->dID; });
    auto* launcher = Find(launchers, [&](const auto& one) { return one.jID == job->jID; });
    if (!deck || !launcher || std::ranges::count(launcher->sID, sID) > 0) return;
    const auto held = [&](std::int64_t eAid, const char* column) {
        const auto* piece = Find(equipments, [&](const auto& one) { return one.eAid == eAid; });
        return piece ? Number("EquipList", {piece->iID}, column) : 0u;
    };
    const auto canUse = [&](std::uint32_t skill) {
        const std::uint32_t motion = Number("SkillMasterData", {skill}, "MotionType");
        return (motion == 0 || motion == held(deck->slot1, "EquipType")) &&
               (Number("SkillMasterData", {skill}, "IsNeedShd") == 0 || held(deck->slot2, "EquipGroup") == armor);
    };
    const std::array worn{deck->slot1, deck->slot2, deck->slot3, deck->slot4, deck->ac1, deck->ac2, deck->ac3};
    const auto isLent = [&](std::uint32_t skill) {
        return std::ranges::any_of(equipments, [&](const auto& piece) {
            return std::ranges::count(worn, piece.eAid) > 0 &&
                   std::ranges::count(SheetNumbers("EquipList", {piece.iID}, "SkillGroupIds"), skill) > 0;
        });
    };
    const auto isFree = [&](std::size_t button) {
        const std::uint32_t skill = launcher->sID[button];
        return skill == 0 || !canUse(skill) || (launcher->eAid[button] != 0 && !isLent(skill));
    };
    std::size_t button = 0;
    while (button < launcher->sID.size() && !isFree(button)) ++button;
    if (!canUse(sID) || button == launcher->sID.size()) return;
    launcher->sID[button] = sID;
    launcher->type[button] = ownSkill;
    launcher->iID[button] = 0;
    launcher->eAid[button] = launcher->srAid[button] = 0;
}

bool Account::MayBegin(std::uint32_t jID) const {
    const auto required = SheetNumbers("JobList", {jID}, "RequiredJob"),
               levels = SheetNumbers("JobList", {jID}, "RequiredLv");
    for (std::size_t i = 0; i < std::min(required.size(), levels.size()); ++i)
        if (!Find(jobs, [&](const auto& job) { return job.jID == required[i] && job.jLV >= levels[i]; })) return false;
    return Number("JobList", {jID}, "MaxLevel") != 0;
}

void Account::Begin(std::uint32_t jID) {
    constexpr std::uint32_t isNew = 3;  // in the list, and not celebrated yet
    constexpr std::size_t buttons = 4;
    const auto wear = [&](const char* slot) -> std::int64_t {
        const std::uint32_t iID = Number("JobInitialDefineList", {jID}, slot);
        return iID == 0 ? 0 : Give(Number("EquipList", {iID}, "EquipGroup"), iID, 1);
    };
    const auto numbers = [&](const char* column) { return SheetNumbers("JobInitialDefineList", {jID}, column); };
    Append(jobs, {.jID = jID, .dID = 1, .jLV = 1, .nu = isNew});
    Append(decks, {.jID = jID,
                   .dID = 1,
                   .dName = "Set 1",
                   .slot1 = wear("Slot1"),
                   .slot2 = wear("Slot2"),
                   .slot3 = wear("Slot3"),
                   .slot4 = wear("Slot4"),
                   .ac1 = wear("Acc1"),
                   .ac2 = wear("Acc2"),
                   .ac3 = wear("Acc3")});
    const auto items = numbers("InitItems"), counts = numbers("InitItemQuantitys");
    for (std::size_t i = 0; i < std::min(items.size(), counts.size()); ++i)
        Give(static_cast<std::uint32_t>(Ostravins::RewardCategory::ConsumableItem),
             static_cast<std::uint32_t>(items[i]), static_cast<std::uint32_t>(counts[i]));
    Container::Launcher launcher{
        .jID = jID,
        .type = List<std::uint32_t>(buttons),
        .sID = List<std::uint32_t>(buttons),
        .iID = List<std::uint32_t>(buttons),
        .eAid = List<std::int64_t>(buttons),
        .srAid = List<std::int64_t>(buttons)};
    std::size_t button = 0;
    for (const std::int64_t id : numbers("InitActiveSkills")) {
        const auto sID = static_cast<std::uint32_t>(id);
        Append(askills, {.jID = jID, .sID = sID, .sLV = 1, .nu = 1});
        if (button < buttons) launcher.type[button] = ownSkill, launcher.sID[button++] = sID;
    }
    for (const std::int64_t id : numbers("InitPassiveSkills"))
        Append(pskills, {.jID = jID, .sID = static_cast<std::uint32_t>(id), .sLV = 1, .nu = 1});
    Append(launchers, launcher);
}

void Account::Did(Deed deed, std::uint32_t what, std::uint32_t times) {
    const auto id = static_cast<std::uint32_t>(deed);
    const auto count = [&](std::uint32_t& num) {
        num = deed == Deed::LevelReached || deed == Deed::FriendWon ? std::max(num, times) : num + times;
    };
    const auto isMeant = [&](const char* sheet, std::uint32_t row) {
        const std::uint32_t only = Number(sheet, {row}, "CheckX");
        return Number(sheet, {row}, "CheckType") == id && (only == 0 || only == what);
    };
    for (const std::uint32_t of : {0u, what}) {
        count(Get(deeds, [&](const auto& done) { return done.deed == id && done.what == of; }, {.deed = id, .what = of})
                  .num);
        if (what == 0) break;
    }
    for (auto& mission : missions) {
        if (mission.msState != Running || !isMeant("MissionList", mission.msID)) continue;
        count(mission.num);
        if (mission.num < mission.nummax) continue;
        mission.num = mission.nummax;
        mission.msState = Done, mission.nu = 1;
    }
    for (auto& achievement : achievements)
        if (isMeant("AchievementList", achievement.acID)) count(achievement.num);
    for (const std::int64_t row : SheetKeys("MedalList")) {
        const auto mdID = static_cast<std::uint8_t>(row);
        if (!isMeant("MedalList", mdID) || Find(medals, [&](const auto& medal) { return medal.mdID == mdID; }))
            continue;
        // Two marks: it is new in the list, and nobody has been congratulated yet.
        if (Times(deed, Number("MedalList", {row}, "CheckX")) >= Number("MedalList", {row}, "CheckY"))
            Append(medals, {.mdID = mdID, .mdState = Done, .nu = 3});
    }
}

std::uint32_t Account::Times(Deed deed, std::uint32_t what) const {
    const auto* done =
        Find(deeds, [&](const auto& one) { return one.deed == static_cast<std::uint32_t>(deed) && one.what == what; });
    return done ? done->num : 0;
}

Accounts::Accounts(std::string path) : folder(std::move(path)) {
    std::filesystem::create_directories(folder);
    const auto newcomer = NewPlayer();
    std::set<std::int64_t> players;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        const std::string name = file.path().filename();  // of a player, his copy, or what was put aside
        std::int64_t viewerID = 0;
        if (engine::ParseNumber(name.substr(0, name.find('.')), viewerID)) players.insert(viewerID);
    }
    for (const std::int64_t viewerID : players) {
        lastID = std::max(lastID, viewerID);  // also of those who can't be read: nobody gets their number
        std::unique_ptr<Account> account;
        const auto read = [&](std::span<const std::uint8_t> text) {
            account = std::make_unique<Account>();
            return ReadText(text, *account) && account->viewerID == viewerID;
        };
        if (FileOf(viewerID).Read(read)) {
            // Whoever began with an earlier version can be what new players can.
            for (const auto& job : newcomer->jobs) {
                if (account->IsResident() ||
                    localworld::Find(account->jobs, [&](const auto& own) { return own.jID == job.jID; }))
                    continue;
                account->Begin(job.jID);
                account->jobs.back().sPoint = job.sPoint;
            }
            Add(std::move(account));
            continue;
        }
        // What was damaged has been put aside. A file that is still there may be whole, and without it he would be
        // asked to begin anew.
        for (const char* kind : {".json", ".copy.json"})
            if (const std::string file = folder + "/" + std::to_string(viewerID) + kind;
                std::filesystem::is_regular_file(file))
                throw std::runtime_error(file + " can't be read, so its player would be missing");
        engine::LogError("the game server cannot read its player " + std::to_string(viewerID));
    }
    AddResidents();
}

void Accounts::Add(std::unique_ptr<Account> account) {
    saved[account->viewerID] = Quon::Serialization::WriteMap(Account::Table(), account.get());
    all.push_back(std::move(account));
}

void Accounts::AddResidents() {
    for (const auto& resident : ReadJson(SheetFolder() + "/../game/residents.json")) {
        auto account = std::make_unique<Account>();
        if (!Read(nlohmann::json::to_msgpack(resident), *account))
            throw std::runtime_error("a resident cannot be read");
        if (!ById(account->viewerID)) Add(std::move(account));
    }
    std::ranges::sort(all, {}, [](const auto& one) { return std::pair(one->IsResident(), one->viewerID); });
}

Account& Accounts::Create(std::int64_t installID) {
    auto account = NewPlayer();
    account->viewerID = ++lastID;
    account->installID = installID;
    account->info.uCode = std::to_string(account->viewerID);
    for (auto& present : account->pboxes) present.tRcv = Now();
    former[account->viewerID] = {};
    const auto residents = std::ranges::find_if(all, [](const auto& one) { return one->IsResident(); });
    return **all.insert(residents, std::move(account));
}

engine::KeptFile Accounts::FileOf(std::int64_t viewerID) const {
    return engine::KeptFile(folder + "/" + std::to_string(viewerID) + ".json");
}

bool Accounts::Save(const Account& account) {
    engine::Bytes bytes = Quon::Serialization::WriteMap(Account::Table(), &account);
    engine::Bytes& last = saved[account.viewerID];
    if (bytes == last && !unsure.contains(account.viewerID)) return true;  // most calls only look
    former.try_emplace(account.viewerID, last);
    // People can read it.
    unsure.insert(account.viewerID);
    if (!FileOf(account.viewerID).Write(nlohmann::ordered_json::from_msgpack(bytes).dump(1))) return false;
    unsure.erase(account.viewerID);
    last = std::move(bytes);
    return true;
}

void Accounts::Restore(Account& account) const {
    Account last;
    if (const auto bytes = saved.find(account.viewerID); bytes != saved.end() && Read(bytes->second, last))
        account = last;
}

void Accounts::Undo() {
    for (const auto& [viewerID, bytes] : std::exchange(former, {})) {
        if (bytes.empty()) {
            FileOf(viewerID).Remove();
            saved.erase(viewerID);
            std::erase_if(all, [id = viewerID](const auto& one) { return one->viewerID == id; });
            continue;
        }
        Account before;
        if (Read(bytes, before)) Save(*ById(viewerID) = before);
    }
}

}  // namespace localworld
